#pragma once
// Blurs the map for a moment when a menu opens over it.

#include "core/Ref.h"

namespace lumistra {

class Offscreen;
namespace graphics {
class Blur;
}

class BlurEffect {
public:
    static constexpr int BLUR_FRAME_COUNT = 3;

    explicit BlurEffect(const Ref<Offscreen>& offscreen); // without one it blurs nothing
    ~BlurEffect();
    BlurEffect(const BlurEffect&) = delete;

    void Reset(); // begins anew with the next update
    void Stop();
    void Update(); // once a frame

private:
    Ref<Offscreen> offscreen_;
    Ref<graphics::Blur> blur_;
    int frame_ = -1; // since it began
};

} // namespace lumistra
