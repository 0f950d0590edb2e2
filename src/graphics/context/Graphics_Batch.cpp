// Collected drawing: the bracket on the screen, clearing, and depths.

#include "engine/Gui.h"
#include "engine/Renderer.h"
#include "graphics/backend/MaterialManager.h"
#include "graphics/backend/MeshManager.h"
#include "graphics/context/Graphics.h"
#include "graphics/context/TextState.h"
#include "graphics/screen/Offscreen.h"
#include "services/Log.h"
#include "services/Profiler.h"

namespace lumistra {

// Between a first begin and its last end, meshes and texts are collected and then drawn together,
// meshes first. A nested begin draws what is waiting before it stores the matrix of the view,
// because a flush draws with the one stored last. Each accepted begin also pushes the clip switch,
// which an end pops, so the two must stay paired. Depths go to the mesh manager at once, with an
// offset and a scale applied.
void Graphics::BeginGLRender(bool clipEnable) {
    if (!isGUI_) return;
    if (glRender_) {
        FlushGLRender(false);
    } else {
        for (const auto& meshMan : meshManList_) {
            if (meshMan) meshMan->BeginMesh();
        }
        text_->glTextCount_ = 0;
        glRender_ = true;
    }
    ++glRenderCount_;
    glMatrix_ = engine::View().matrix;
    PushClipEnable(clipEnable);
}

// An inner end draws nothing: after two begins, the first end takes the count from 2 to 1 and
// collecting goes on, unless force closes the whole bracket.
void Graphics::EndGLRender(bool force) {
    if (!glRender_) return;
    PopClipEnable();
    if (--glRenderCount_ < 1 || force) {
        FlushGLRender(false);
        glRenderCount_ = 0;
        glRender_ = false;
    }
    ResetRenderCache();
}

void Graphics::FlushGLRender(bool meshOnly) {
    if (!glRender_) return;
    const auto sample = Profiler::BeginSample("FlushGLRender");
    for (const auto& meshMan : meshManList_) {
        if (!meshMan) continue;
        meshMan->EndMesh();
        meshMan->RenderMesh(glMatrix_);
    }
    if (!meshOnly) DrawGLTexts();
    for (const auto& meshMan : meshManList_) {
        if (meshMan) meshMan->BeginMesh();
    }
}

void Graphics::DrawGLTexts() {
    if (text_->glTextCount_ == 0) return;
    const Rectangle region = clipRegion_;
    for (int i = 0; i < text_->glTextCount_; ++i) {
        const GLText& text = text_->glTextList_[i];
        // UpdateGUIGroup reads clipRegion_, so each text lends it its own clip; the former region
        // is put back after the loop.
        clipRegion_ = text.Clip;
        UpdateGUIGroup();
        engine::Gui::Label(text.X, text.Y, text.Text, text.Style);
        if (Log::IsLoggingDrawCall) Log::AddLogDrawCall("* DrawString", 1);
    }
    text_->glTextCount_ = 0;
    clipRegion_ = region;
    UpdateGUIGroup();
}

void Graphics::GLClear(bool clearDepth, bool clearColor, bool clearStencil, int color) {
    using engine::Renderer;
    if (clearDepth) Renderer::ClearDepth();
    constexpr int NO_COLOR = -1; // although WHITE is the same number
    if (clearColor) Renderer::ClearColor(ArgbToColor(color == NO_COLOR ? BLACK : color));
    if (clearStencil) Renderer::ClearStencil();
    if (!Log::IsLoggingDrawCall) return;
    if (isGUI_)
        Log::AddLogDrawCall("* GLClear", 1);
    else
        MaterialManager::GetInstance().GetMaterial(*this, clearDepth, clearColor, clearStencil)->LogDrawCall();
}

// setDepthValue_ keeps the depth without the offset: with an offset of 10, a depth of 2 passes 12
// on and stores 2.
void Graphics::SetDepth(float depth) {
    PassDepth(depthOffset_ + depth);
    setDepthValue_ = depth;
}

void Graphics::SetDepthOffset(float offset) {
    depthOffset_ = offset;
    PassDepth(offset);
    setDepthValue_ = 0;
}

void Graphics::PushDepthOffset(float offset) {
    PushDepthOffset();
    depthOffset_ += offset;
    PassDepth(depthOffset_);
}

void Graphics::PassDepth(float depth) {
    GetMeshManager().SetDepth(ToInt(depthScale_ * depth), false);
}

int Graphics::GetDepthBits() const {
    return isGUI_ ? DepthBits : Offscreen::DepthBits;
}

} // namespace lumistra
