#pragma once

#include "core/Ref.h"

namespace lumistra {

class Graphics;

// A set of pictures, animations and sounds. Not built yet.
class ResourceManager : public Object {
public:
    void DrawSeb(Graphics&, float /*x*/, float /*y*/, int /*seb*/) {}
    static void CloseJarCache() {}
};

} // namespace lumistra
