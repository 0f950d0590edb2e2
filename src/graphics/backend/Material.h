#pragma once
// A shader together with the image that is drawn. Collected figures of one material are drawn together: a MeshManager has a
// MeshBuilder for each. MaterialManager makes them.

#include "core/Ref.h"
#include "graphics/backend/Shader.h"

namespace lumistra {

class Image;

class Material : public Object {
public:
    using Tint = Shader::Tint;

    Material(const Ref<const Shader>& shader, const Ref<Image>& image, const Tint& tint = {});

    const Ref<const Shader>& GetShader() const { return shader_; }
    int GetNameBits() const { return shader_->nameBits; }
    const Ref<Image>& GetImage() const { return image_; }
    const Tint& GetTint() const { return tint_; }
    bool UntiColor() const { return shader_->untiColor; }
    bool UseClip() const { return shader_->useClip; }

    int RenderQueueOffset() const { return renderQueueOffset_; }
    void SetRenderQueueOffset(int offset) { renderQueueOffset_ = offset; }
    int RenderQueue() const { return shader_->renderQueue + renderQueueOffset_; }

    // What the renderer is given with the vertices, with the image's present texture. A disposed material can be used again
    // after this.
    engine::DrawState GetMaterial();
    engine::DrawState SetPass(int /*pass*/) { return GetMaterial(); } // there is one

    void Dispose() { isDisposed_ = true; }
    bool IsDisposed() const { return isDisposed_; }
    // It or its image was disposed: what was collected for it cannot be drawn any more.
    bool IsBroken() const;

    void Touch(); // it was drawn, and the image counts as drawn in this picture
    void LogDrawCall() const;
    int NotAccessFrame = 0; // how often RemoveInvalidMaterials was called since it was last used

private:
    const Ref<const Shader> shader_;
    const Ref<Image> image_;
    const Tint tint_;
    int renderQueueOffset_ = 0;
    bool isDisposed_ = false;
};

} // namespace lumistra
