#pragma once
// The framework's own pictures, animations and sounds, and the small things that several screens draw with them.

#include "app/ResourceManager.h"

namespace lumistra::R::Library {

class Vuvevuvu {
public:
    static constexpr int CONNECTING_ANIM = 2;

    static void Load(); // without them the program goes on
    static const Ref<ResourceManager>& GetResource() { return resource_; }

private:
    inline static Ref<ResourceManager> resource_;
};

} // namespace lumistra::R::Library
