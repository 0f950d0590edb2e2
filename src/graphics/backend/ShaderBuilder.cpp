/*
 * Condenses a drawing call and the modes of its Graphics into flags, and derives from them a
 * shader's name, its blending, its use of depth and stencil, and its render queue. Init gathers
 * the flags and ends with Settle, which weighs them against each other and so must come last.
 * GetNameId then packs them into one number, and the static functions work from that number alone,
 * so that equal numbers give equal shaders.
 */
#include "graphics/backend/ShaderBuilder.h"

#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"
#include "services/Config.h"
#include "services/Log.h"

#include <algorithm>

namespace lumistra {

// maskMode and useBlendColor read setClip, which works only because the class declares setClip
// before them.
ShaderBuilder::ShaderBuilder(const Graphics& g)
    : setClip(g.IsSetFigureClip()), useClip(g.IsClipEnable()), maskMode(setClip && g.IsFigureClipMask()),
      useBlendColor(!setClip && g.GetBlendMode() == Graphics::BLEND_COLOR), isGUI(g.IsRenderGUIMode()),
      renderOperator(g.GetRenderModeOperator()), renderSrcAlpha(g.GetRenderModeSrcRatio()),
      renderDstAlpha(g.GetRenderModeDstRatio()) {}

void ShaderBuilder::Init(const Graphics& g, const DrawCall& call) {
    *this = ShaderBuilder(g);
    // The call can ask for a clip mark when the context does not, so the blend colour is judged
    // again. maskMode is not: a mark that only the call asks for cuts no hole.
    setClip = setClip || call.clipRegion;
    useBlendColor = useBlendColor && !setClip;
    useTexture = static_cast<bool>(call.image);
    clearDepth = call.clearDepth;
    clearColor = call.clearColor;
    clearStencil = call.clearStencil;
    if (call.image) alphaType = call.image->GetAlphaType();
    // Has to follow the image's own alpha type, which a half replaces.
    if (call.opaTransOrder != ALL_PIXELS) SetHalf(call.opaTransOrder);
    const bool isWhite =
        std::ranges::all_of(call.colors, [](const ColorF& color) { return color.r >= 1 && color.g >= 1 && color.b >= 1; });
    Settle(call.alpha, isWhite && g.GetBlendMode() == Graphics::BLEND_NONE);
}

void ShaderBuilder::Settle(float alpha, bool isPlain) {
    const bool isWhole = renderSrcAlpha >= WHOLE;
    // Adding the whole source to nothing of the picture is replacing it. This comes first because
    // the lines below depend on isReplace.
    if (renderOperator == Graphics::OP_ADD && isWhole && renderDstAlpha == 0) renderOperator = Graphics::OP_REPL;
    const bool isReplace = renderOperator == Graphics::OP_REPL, isTranslucent = alpha >= VISIBLE && alpha <= OPAQUE;
    untiColor = !setClip && useTexture && isPlain && alpha >= OPAQUE && isReplace && isWhole;
    // In replace mode an opaque image becomes transparent at alpha 0.5 and keeps its type at 1.
    if (!isReplace || isTranslucent) alphaType = Image::ALPHATYPE_TRANSPARENT;
    // Left opaque, a figure that is all but invisible would get NAMEBIT_OPAQUE and replace the
    // picture.
    if (alpha < VISIBLE && alphaType == Image::ALPHATYPE_OPAQUE) alphaType = Image::ALPHATYPE_ALPHATEST;
}

void ShaderBuilder::SetHalf(int order) {
    opaTransOrder = order;
    // Leads to queue 2450 for the opaque half and 3000 for the other, so that the opaque pixels
    // have written their depth before the rest is tested. Settle may still make the first half
    // transparent.
    alphaType = order == OPAQUE_HALF ? Image::ALPHATYPE_ALPHATEST : Image::ALPHATYPE_TRANSPARENT;
}

Material::Tint ShaderBuilder::GetTint(const Graphics& g, Ptr<Image> image) const {
    Material::Tint tint;
    if (!image) return tint;
    if (useBlendColor) {
        const ColorF blend = ArgbToColor(g.GetBlendColor());
        // The colour's alpha travels apart, as blendAlpha, so it is whole here.
        tint.blendColor = engine::ToPixel({blend.r, blend.g, blend.b, 1});
        tint.blendAlpha = blend.a;
    }
    if (g.GetBlendMode() == Graphics::BLEND_GRAYSCALE) tint.isGray = !image->GetImage() || !image->GetImage()->IsRenderTexture();
    return tint;
}

int ShaderBuilder::GetNameId() const {
    const int clears = (clearColor ? NAMEBIT_CLEAR_COLOR : 0) | (clearDepth ? NAMEBIT_CLEAR_DEPTH : 0) |
                       (clearStencil ? NAMEBIT_CLEAR_STENCIL : 0);
    if (clears) return clears;
    // An opaque image in its own colours, at full alpha in replace mode, without clip or GUI,
    // gives 16 + 65536 + 256 = 65808, which GetName spells Zelun/Unc/Texture-Opaque.
    int id = (isGUI ? NAMEBIT_GUI : 0) | (useTexture ? NAMEBIT_TEXTURE : 0);
    if (setClip) return id | NAMEBIT_SETCLIP | (maskMode ? NAMEBIT_MASKMODE : 0);
    if (useClip) id |= NAMEBIT_USECLIP;
    if (useBlendColor) id |= NAMEBIT_BLEND;
    if (untiColor) id |= NAMEBIT_UNTICOLOR;
    id |= GetOperatorBits();
    // GetState returns for GUI before it looks at the flags below, so they would only tell equal
    // shaders apart.
    if (isGUI) return id;
    if (alphaType == Image::ALPHATYPE_TRANSPARENT) id |= NAMEBIT_TRANSPARENT;
    if (alphaType == Image::ALPHATYPE_ALPHATEST) id |= NAMEBIT_ALPHATEST;
    if (opaTransOrder == OPAQUE_HALF) id |= NAMEBIT_OPATRANS1;
    if (opaTransOrder == OTHER_HALF) id |= NAMEBIT_OPATRANS2;
    return id;
}

int ShaderBuilder::GetOperatorBits() const {
    const bool isSub = renderOperator == Graphics::OP_SUB;
    if (!isSub && renderOperator != Graphics::OP_ADD) return alphaType == Image::ALPHATYPE_OPAQUE ? NAMEBIT_OPAQUE : 0;
    const int op = isSub ? NAMEBIT_SUB : NAMEBIT_ADD;
    // Ratios 100 and 155 make 255 and mix. With OP_ADD, 255 and 255 lead to INDEX1, and 0 and 100
    // to INDEX2.
    if (renderSrcAlpha + renderDstAlpha == WHOLE) return op | NAMEBIT_INDEX0;
    // Alike in the passes of Graphics, where src is 0 or dst is WHOLE.
    const bool onlyDarkens = isSub ? renderSrcAlpha < 1 : renderDstAlpha != WHOLE;
    return op | (onlyDarkens ? NAMEBIT_INDEX2 : NAMEBIT_INDEX1);
}

std::string ShaderBuilder::GetName(int nameBits) {
    struct Part {
        int bit;
        const char* text;
    };
    static constexpr Part CLEAR_PARTS[] = {
        {NAMEBIT_CLEAR_COLOR, "Color"}, {NAMEBIT_CLEAR_DEPTH, "Depth"}, {NAMEBIT_CLEAR_STENCIL, "Stencil"}};
    // Their order here is their order in the name: an added texture with index 2 ends in
    // Texture-Add2. operator== compares these names, so a changed text or order changes which
    // strings match.
    static constexpr Part MODIFIERS[] = {
        {NAMEBIT_BLEND, "Blend"},      {NAMEBIT_ADD, "-Add"},      {NAMEBIT_SUB, "-Sub"},       {NAMEBIT_INDEX0, "0"},
        {NAMEBIT_INDEX1, "1"},         {NAMEBIT_INDEX2, "2"},      {NAMEBIT_OPAQUE, "-Opaque"}, {NAMEBIT_TRANSPARENT, "-Trans"},
        {NAMEBIT_ALPHATEST, "-Alpha"}, {NAMEBIT_OPATRANS1, "OT1"}, {NAMEBIT_OPATRANS2, "OT2"}};
    std::string name = "Zelun/";
    const auto add = [&](const auto& parts) {
        for (const Part& part : parts) {
            if (nameBits & part.bit) name += part.text;
        }
    };
    if (nameBits & NAMEBIT_CLEAR) {
        name += "Clear/";
        add(CLEAR_PARTS);
        return name;
    }
    if (nameBits & NAMEBIT_GUI) name += "GUI/";
    if (nameBits & NAMEBIT_SETCLIP) name += nameBits & NAMEBIT_MASKMODE ? "Mask/" : "Clip/";
    if (nameBits & NAMEBIT_UNTICOLOR) name += "Unc/";
    if (nameBits & NAMEBIT_USECLIP) name += "Clipped";
    name += nameBits & NAMEBIT_TEXTURE ? "Texture" : "Shape";
    add(MODIFIERS);
    return name;
}

namespace {

engine::Blend BlendOf(int nameBits) {
    using engine::Blend;
    const bool isSub = nameBits & ShaderBuilder::NAMEBIT_SUB;
    if (nameBits & ShaderBuilder::NAMEBIT_INDEX0) return isSub ? Blend::SubtractMix : Blend::Alpha;
    if (nameBits & ShaderBuilder::NAMEBIT_INDEX1) return isSub ? Blend::Subtract : Blend::Add;
    if (nameBits & ShaderBuilder::NAMEBIT_INDEX2) return Blend::Darken;
    // In replace mode both halves of a pair end here with Blend::Alpha, which lets MeshManager
    // draw them as one.
    return nameBits & ShaderBuilder::NAMEBIT_OPAQUE ? Blend::Off : Blend::Alpha;
}

} // namespace

engine::DrawState ShaderBuilder::GetState(int nameBits) {
    engine::DrawState state;
    if (nameBits & NAMEBIT_CLEAR) {
        state.blend = nameBits & NAMEBIT_CLEAR_COLOR ? engine::Blend::Off : engine::Blend::Keep;
        state.depth = nameBits & NAMEBIT_CLEAR_DEPTH ? engine::Depth::WriteAlways : engine::Depth::Off;
        state.stencil = nameBits & NAMEBIT_CLEAR_STENCIL ? engine::Stencil::Clear : engine::Stencil::Off;
        return state;
    }
    const bool isGUI = nameBits & NAMEBIT_GUI;
    if (nameBits & NAMEBIT_SETCLIP) {
        state.stencil = nameBits & NAMEBIT_MASKMODE ? engine::Stencil::Unmark : engine::Stencil::Mark;
        state.blend = engine::Blend::Keep;
        state.depth = isGUI ? engine::Depth::Off : engine::Depth::Test;
        if (nameBits & NAMEBIT_TEXTURE) state.alphaMin = VISIBLE;
        return state;
    }
    state.blend = BlendOf(nameBits);
    if (isGUI) return state;
    state.depth = nameBits & NAMEBIT_TRANSPARENT ? engine::Depth::Test : engine::Depth::TestAndWrite;
    // Both halves are cut at the same alpha, 0.99, one from below and one from above, so that
    // together they make up the image.
    if (nameBits & NAMEBIT_OPATRANS1)
        state.alphaMin = OPAQUE;
    else if (nameBits & NAMEBIT_OPATRANS2)
        state.alphaMax = OPAQUE;
    else if ((nameBits & NAMEBIT_ALPHATEST) && !(nameBits & NAMEBIT_TRANSPARENT))
        state.alphaMin = VISIBLE;
    return state;
}

int ShaderBuilder::GetRenderQueue(int nameBits) {
    if (nameBits & NAMEBIT_SETCLIP) return Shader::QUEUE_TRANSPARENT;
    if (nameBits & (NAMEBIT_GUI | NAMEBIT_CLEAR)) return Shader::QUEUE_GEOMETRY;
    // TRANSPARENT wins over ALPHATEST when both are set, as in GetState; with INDEX2 its 3000
    // becomes 2999.
    int queue = Shader::QUEUE_GEOMETRY;
    if (nameBits & NAMEBIT_ALPHATEST) queue = Shader::QUEUE_ALPHATEST;
    if (nameBits & NAMEBIT_TRANSPARENT) queue = Shader::QUEUE_TRANSPARENT;
    return nameBits & NAMEBIT_INDEX2 ? queue - 1 : queue; // a figure darkens the picture before it adds its colour
}

Ref<const Shader> ShaderBuilder::ToShader(int nameBits) {
    const Ref<Shader> shader = New<Shader>();
    shader->name = GetName(nameBits);
    if (Config::PRINT) Log::Info("ｼｪｰﾀﾞｰのﾗﾝﾀｲﾑ生成:" + shader->name);
    shader->renderQueue = GetRenderQueue(nameBits);
    shader->state = GetState(nameBits);
    shader->useClip = nameBits & NAMEBIT_USECLIP;
    shader->untiColor = nameBits & NAMEBIT_UNTICOLOR;
    // Tells MeshManager::Render that the shader was made of flags; with NO_BITS it would keep the
    // alpha limits of a half.
    shader->nameBits = nameBits;
    return shader;
}

} // namespace lumistra
