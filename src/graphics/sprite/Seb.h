#pragma once

namespace lumistra {

// A sprite animation. Not built yet.
class Seb {
public:
    static bool IsAutoAnimation() { return false; } // what was drawn goes on by itself
    static void ThisFrameRenderAnimation() {}
    static void ResetThisFrameRender() {}
};

} // namespace lumistra
