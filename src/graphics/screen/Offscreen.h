#pragma once
// A picture that is drawn into with the ordinary drawing interface, and drawn on the screen like any image. So far only what
// the drawing context needs of it.

#include "engine/Renderer.h"
#include "graphics/image/Image.h"

#include <memory>

namespace lumistra {

class Graphics;

class Offscreen {
public:
    explicit Offscreen(const Ref<Image>& image);
    ~Offscreen();

    const Ref<Image>& GetImage() const { return image_; }
    Graphics& GetDynamicGraphics() const { return *graDynamics_; }
    void Flush(); // draws what the dynamic layer has collected

    bool UseLowDepthScaling() const { return useLowDepthScaling_; }
    inline static int DepthBits = 0; // of all targets; 0 is not known yet
    static void SetLowDepthScaling(float scale) { lowDepthScaling_ = scale; }
    static float GetLowDepthScaling() { return lowDepthScaling_; }
    static bool IsRendering() { return false; }

private:
    inline static float lowDepthScaling_ = 1;

    const Ref<Image> image_;
    engine::Matrix4 dynamicTransform_ = engine::View().matrix;
    bool useLowDepthScaling_ = true;
    std::unique_ptr<Graphics> graDynamics_;
};

} // namespace lumistra
