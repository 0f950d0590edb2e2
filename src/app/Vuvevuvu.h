#pragma once
// The framework's own pictures, animations and sounds, and the small things that several screens draw with them.

#include "app/ResourceManager.h"

namespace lumistra {
class Graphics;
}

namespace lumistra::R::Library {

class Vuvevuvu {
public:
    static constexpr int CONNECTING_ANIM = 2;

    static void Load(); // without them the program goes on
    static const Ref<ResourceManager>& GetResource() { return resource_; }

    // The picture of a controller button, and a ripple under a finger. Not built yet.
    static void DrawButtons(Graphics&, int /*x*/, int /*y*/, int /*buttonFrame*/, int /*layer*/, bool /*autoKeyReverse*/) {}
    static void DrawTouchEffect(Graphics&, float /*x*/, float /*y*/, int /*frame*/, int /*maxFrame*/) {}
    static void DrawNewText(Graphics&, float /*x*/, float /*y*/, int /*frame*/, float /*scale*/) {}

private:
    inline static Ref<ResourceManager> resource_;
};

} // namespace lumistra::R::Library
