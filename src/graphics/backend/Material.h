#pragma once
// A way of drawing together with the image that is drawn: what collected drawing is sorted and joined by.

#include "core/Ref.h"
#include "engine/Renderer.h"

namespace lumistra {

class Image;

class Material : public Object {
public:
    // nameBits are those of ShaderBuilder.
    Material(int nameBits, const Ref<Image>& image, int renderQueueOffset);

    int GetNameBits() const { return nameBits_; }
    const Ref<Image>& GetImage() const { return image_; }
    int RenderQueueOffset() const { return renderQueueOffset_; }
    int RenderQueue() const { return renderQueue_; }
    bool UseClip() const;

    // With the image's present texture.
    engine::DrawState GetState() const;

    // It or its image was disposed: what was collected for it cannot be drawn any more.
    bool IsBroken() const;
    void Dispose() { isDisposed_ = true; }
    void Touch(); // the image counts as drawn in this picture

private:
    const int nameBits_;
    const Ref<Image> image_;
    const int renderQueueOffset_, renderQueue_;
    bool isDisposed_ = false;
};

} // namespace lumistra
