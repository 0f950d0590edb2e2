// Render modes, blend modes and what they make of a figure's colours.

#include "core/Errors.h"
#include "graphics/backend/MaterialManager.h"
#include "graphics/backend/MeshManager.h"
#include "graphics/backend/ShaderBuilder.h"
#include "graphics/context/Brush.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"

namespace lumistra {

void Graphics::SetRenderMode(int op, int srcRatio, int dstRatio) {
    if (op == OP_ADD && srcRatio + dstRatio == 256) --dstRatio; // halves that are meant to make a whole
    renderMode_ = {op, srcRatio, dstRatio};
    ResetRenderCache();
}

void Graphics::PushRenderMode(int op, int srcRatio, int dstRatio) {
    PushRenderMode();
    SetRenderMode(op, srcRatio, dstRatio);
}

void Graphics::PopRenderMode() {
    if (Restore(renderMode_, renderModeStack_)) ResetRenderCache();
}

void Graphics::SetBlendMode(int mode, int color) {
    if (mode < BLEND_NONE || mode > BLEND_GRAYSCALE) throw ArgumentException("there is no blend mode " + std::to_string(mode));
    blendMode_ = {mode, color};
    ResetRenderCache();
}

void Graphics::PushBlendMode(int mode, int color) {
    PushBlendMode();
    SetBlendMode(mode, color);
}

void Graphics::PopBlendMode() {
    if (Restore(blendMode_, blendModeStack_)) ResetRenderCache();
}

void Graphics::PushRenderQueue(int queue) {
    PushRenderQueue();
    renderQueue_ = queue;
}

void Graphics::SetMaterial(const Ref<Material>& material) {
    renderForceMaterial_ = material;
    ResetRenderCache();
}

void Graphics::ResetRenderCache() {
    renderCache_->key = {};
}

// One pass is enough where the colour replaces the picture, or the two ratios make a whole. Otherwise the first pass darkens the
// picture to dst, and the second adds the colour to it or takes it away. OP_REPL darkens the colour itself.
RenderPasses Graphics::GetRenderPass() const {
    const auto [op, src, dst] = renderMode_;
    const bool isBlended = (op == OP_ADD || op == OP_SUB) && !renderMode_.IsReplace();
    RenderPasses passes;
    if (renderForceMaterial_) {
        passes.Add({.op = OP_REPL, .src = 255, .dst = 0});
    } else if (setFigureClip_ || !isBlended) {
        passes.Add({.op = op, .src = src, .dst = dst, .colorRatio = src});
    } else if (src + dst == 255) {
        if (src != 0) passes.Add({.op = op, .src = src, .dst = dst, .alphaRatio = src});
    } else {
        if (dst < 255) passes.Add({.op = op, .src = 0, .dst = dst, .alphaRatio = 255 - dst});
        if (src > 0) passes.Add({.op = op, .src = src, .dst = 255, .alphaRatio = src});
    }
    return passes;
}

ColorF Graphics::GetShapeColor(const RenderPass& pass, ColorF color) const {
    if (blendMode_.mode == BLEND_COLOR && !pass.IsDarkening()) {
        const ColorF blend = ArgbToColor(blendMode_.color);
        const auto mix = [&](float part, float other) { return other * blend.a + part * (1 - blend.a); };
        color = {mix(color.r, blend.r), mix(color.g, blend.g), mix(color.b, blend.b), color.a};
    }
    return GetImageColor(pass, color);
}

ColorF Graphics::GetImageColor(const RenderPass& pass, ColorF color) const {
    const float ratio = static_cast<float>(pass.colorRatio) / 255;
    color = {color.r * ratio, color.g * ratio, color.b * ratio, color.a * static_cast<float>(pass.alphaRatio) / 255};
    if (blendMode_.mode == BLEND_LIGHT) {
        const ColorF light = ArgbToColor(blendMode_.color);
        color = {color.r * light.r * light.a, color.g * light.g * light.a, color.b * light.b * light.a, color.a};
    }
    return color;
}

Brush Graphics::MakeBrush(const RenderPass& pass, const Picture& picture, const ColorF& color, bool isPlain) {
    const Ptr<Image>& image = picture.image;
    const Ref<Material>& forced = renderForceMaterial_;
    ShaderBuilder shader(*this);
    shader.useTexture = static_cast<bool>(image);
    shader.useBlendColor = shader.useBlendColor && !pass.IsDarkening();
    shader.renderOperator = pass.op;
    shader.renderSrcAlpha = pass.src;
    shader.renderDstAlpha = pass.dst;
    shader.alphaType = picture.alphaType;
    shader.Settle(color.a, isPlain && blendMode_.mode == BLEND_NONE);

    Brush brush;
    brush.color = engine::ToPixel(color);
    brush.tint = forced ? forced->GetTint() : shader.GetTint(*this, image);
    if (shader.isGUI) { // to be drawn at once
        brush.state = forced ? forced->GetMaterial() : ShaderBuilder::GetState(shader.GetNameId());
        brush.state.depth = engine::Depth::Off;
        brush.state.texture = image ? image->GetImage().Get() : nullptr;
        brush.tint.Apply(brush.state);
        const bool useClip = forced ? forced->UseClip() : shader.useClip && !shader.setClip;
        if (useClip) Clip(brush.state, clipRegion_, useFigureClip_);
    } else {
        brush.mesh = &GetMeshBuilder(shader, picture);
    }
    return brush;
}

MeshBuilder& Graphics::GetMeshBuilder(ShaderBuilder& shader, const Picture& picture) const {
    MaterialManager& materials = MaterialManager::GetInstance();
    if (renderForceMaterial_) return GetMeshManager().GetMeshBuilder(materials.GetMaterial(*renderForceMaterial_, picture.image));
    const auto getMaterial = [&] { return materials.GetMaterial(shader.GetNameId(), picture.image, picture.renderQueue); };
    if (shader.alphaType != Image::ALPHATYPE_OPATRANS || shader.setClip) return GetMeshManager().GetMeshBuilder(getMaterial());
    // The opaque pixels hide what lies behind them, the translucent ones are drawn over it later.
    shader.SetHalf(ShaderBuilder::OPAQUE_HALF);
    const Ref<Material> opaque = getMaterial();
    shader.SetHalf(ShaderBuilder::OTHER_HALF);
    return GetMeshManager().GetMeshBuilder(opaque, getMaterial());
}

// Where the clip is switched off on the screen, plain images keep to it nevertheless, as what the engine's GUI draws does.
// Transformed, coloured and blended ones are free.
bool Graphics::IsGroupClipped() const {
    const bool isTransformed = !localMatrixStack_.empty() || flipmode_ != FLIP_NONE;
    const bool isColored = blendMode_.mode != BLEND_NONE && blendMode_.mode != BLEND_GRAYSCALE;
    const bool hasFigureClip = setFigureClip_ || useFigureClip_;
    return IsRenderGUIMode() && renderMode_.IsReplace() && !isTransformed && !isColored && !hasFigureClip &&
           !renderForceMaterial_;
}

} // namespace lumistra
