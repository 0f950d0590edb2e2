#pragma once

namespace lumistra {

// A picture that is drawn beside the screen, every frame. Not built yet.
class Offscreen {
public:
    static bool IsRendering() { return false; }
};

} // namespace lumistra
