#pragma once

#include "core/Array.h"
#include "core/Ref.h"

#include <map>

namespace lumistra {

class Graphics;
class Image;

// A set of pictures, animations and sounds. Not built yet.
class ResourceManager : public Object {
public:
    Ref<Array<Ref<Image>>> img = New<Array<Ref<Image>>>();
    std::map<int, Ref<Image>> CustomImages; // that stand in for some of them

    Ptr<Image> GetImage(int texId) const;
    void DrawSeb(Graphics&, float /*x*/, float /*y*/, int /*seb*/) {}
    static void CloseJarCache() {}
};

} // namespace lumistra
