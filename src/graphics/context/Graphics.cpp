/*
 * Sets up a drawing context for the screen, an image or an offscreen layer, and manages its
 * settings, collectors and state brackets. The public constructors go through the private one,
 * which makes the first collector and the text state, and then Init takes the size from the
 * target. ResetRender restores settings without touching the collectors. BeginState records stack
 * sizes, and EndState pops back down to them. Collectors sit in numbered slots, and meshId_
 * selects the one in use.
 */
#include "graphics/context/Graphics.h"

#include "engine/Screen.h"
#include "graphics/backend/MeshManager.h"
#include "graphics/backend/MeshRecord.h"
#include "graphics/context/Brush.h"
#include "graphics/context/TextState.h"
#include "graphics/image/Image.h"
#include "graphics/screen/Offscreen.h"

#include <algorithm>

namespace lumistra {

// How many entries each stack had when the state was opened.
struct Graphics::StackState {
    std::size_t clip, renderMode, matrix, blendMode, clipEnable, origin, renderQueue, imageClip, culling, imageExpand;
    int font;
};

Graphics::Graphics() : Graphics(nullptr, nullptr, true) {
    isGUI_ = true;
    Init(nullptr);
}

Graphics::Graphics(const Ref<Image>& image) : Graphics(nullptr, nullptr, true) {
    Init(image);
}

Graphics::Graphics(Ptr<Offscreen> offscreen, bool dynamic) : Graphics(dynamic ? offscreen : nullptr, offscreen, dynamic) {
    Init(offscreen->GetImage());
}

// Slot 0 and text_ must be filled here, before the public constructors call Init, because
// FindBottom asks the present collector whether it is dynamic.
Graphics::Graphics(Ptr<Offscreen> ownLayer, Ptr<Offscreen> offscreen, bool dynamic)
    : offscreen_(ownLayer), renderCache_(std::make_unique<RenderCache>()), text_(std::make_unique<TextState>()) {
    meshManList_.push_back(std::make_unique<MeshManager>(*this, offscreen, dynamic));
    ClearImageClip();
}

Graphics::~Graphics() {
    // Another context may have become current since, and that one must stay.
    if (current_ == this) current_ = nullptr;
}

void Graphics::Init(const Ref<Image>& image) {
    // Held weakly, so the context does not keep its image alive.
    render_ = image;
    width_ = image ? image->Width() : engine::Screen::Width();
    height_ = image ? image->Height() : engine::Screen::Height();
    renderRect_ = {0, 0, width_, height_};
    // Needs the new height_. The later mapping to lower left positions subtracts from this value.
    bottom_ = FindBottom();
    InitText();
    linearFilter_ = true;
    scale_ = 100;
    localMatrixStack_.clear();
    localCoordinates_.clear();
    figurePlaces_.clear();
    ClearGravityPoints();
    UpdateWorldMatrix();
    SetRenderMode();
    SetImageExpand(DefaultImageExpand);
}

// A layer that is kept is moved up by its height when it is drawn. An edge that would run through the middle of a row of
// pixels runs just above it: some targets have their rows upside down, and there such a row would fall to the other side.
float Graphics::FindBottom() const {
    constexpr float JUST_ABOVE = 1.0f / 256;
    // With a height of 480, a dynamic layer gets 480.0039 and a kept one 0.0039. A point at y 100
    // then lies at 380.0039 or at -99.9961, and moving the latter up by 480 makes both agree.
    return JUST_ABOVE + (GetMeshManager().IsDynamic() ? static_cast<float>(height_) : 0);
}

// The stacks are emptied, not popped, so brackets left open by the last picture have no effect on
// the next.
void Graphics::ResetRender() {
    ResetText();
    for (auto* stack : {&clipStack_, &cullingStack_, &imageClipStack_}) stack->clear();
    // A loop of its own, because these stacks hold floats and a braced list needs a single type.
    for (auto* stack : {&depthOffsetStack_, &imageExpandStack_}) stack->clear();
    renderModeStack_.clear();
    blendModeStack_.clear();
    renderQueueStack_.clear();
    originStack_.clear();
    clipEnableStack_.clear();
    stackState_.clear();

    SetColor(BLACK);
    SetRenderMode();
    SetBlendMode(BLEND_NONE, 0);
    // This setting is static, so the reset reaches every context.
    SetImageExpand(DefaultImageExpand);
    renderQueue_ = 0;
    flipmode_ = FLIP_NONE;
    ClearImageClip();
    ClearCulling();

    beginFillCount_ = 0;
    setFigureClip_ = useFigureClip_ = false;
    clipEnable_ = isGUI_;
    isClipRegionGL_ = false;

    localMatrixStack_.clear();
    localCoordinates_.clear();
    figurePlaces_.clear();
    scale_ = 100;
    ClearRenderRect();

    meshId_ = 0;
    depthOffset_ = 0;
    cameraDepth_ = 0;
}

// Clears the collectors from last to first, then leaves one empty slot, so GetMeshManager(0) gives
// none afterwards.
void Graphics::Dispose(bool keep) {
    if (keep) return;
    for (auto meshMan = meshManList_.rbegin(); meshMan != meshManList_.rend(); ++meshMan) {
        if (*meshMan) (*meshMan)->Clear();
    }
    meshManList_.clear();
    meshManList_.emplace_back();
}

// Slots are filled on first use: with one slot present, id 3 makes four, and 1 and 2 stay empty.
// Slot 0 must hold a collector, as the new one is made from it.
void Graphics::SetCurrentMeshManager(int id) {
    const auto slot = static_cast<std::size_t>(id);
    if (meshManList_.size() <= slot) meshManList_.resize(slot + 1);
    if (!meshManList_[slot]) {
        meshManList_[slot] = GetMeshManager(0)->MakeSibling();
        meshManList_[slot]->BeginMesh();
    }
    meshId_ = id;
    // The cache key does not contain the collector's number, so the same picture would otherwise
    // reuse brushes made for the previous collector.
    ResetRenderCache();
}

// The list keeps ownership. The form without a number dereferences the result, so the slot in
// meshId_ must be filled.
Ptr<MeshManager> Graphics::GetMeshManager(int id) const {
    CheckIndex(id, meshManList_.size());
    return meshManList_[id];
}

// Goes to the present collector, as EndMeshRecord does, so the same one must be selected at both
// calls.
void Graphics::BeginMeshRecord() {
    GetMeshManager().BeginMeshRecord();
}

Ref<MeshRecord> Graphics::EndMeshRecord() {
    return GetMeshManager().EndMeshRecord();
}

void Graphics::BeginState() {
    stackState_.push_back({.clip = clipStack_.size(),
                           .renderMode = renderModeStack_.size(),
                           .matrix = localMatrixStack_.size(),
                           .blendMode = blendModeStack_.size(),
                           .clipEnable = clipEnableStack_.size(),
                           .origin = originStack_.size(),
                           .renderQueue = renderQueueStack_.size(),
                           .imageClip = imageClipStack_.size(),
                           .culling = cullingStack_.size(),
                           .imageExpand = imageExpandStack_.size(),
                           .font = FontCount()});
}

// Settings changed without a push keep their new values. A stack with 2 entries at BeginState and
// 4 now is popped twice; one that has become shorter is left alone.
void Graphics::EndState() {
    if (stackState_.empty()) return;
    // A copy, because pop_back destroys the entry whose counts the loops still need.
    const StackState state = stackState_.back();
    stackState_.pop_back();
    while (clipStack_.size() > state.clip) PopClip();
    while (FontCount() > state.font) PopFont();
    while (renderModeStack_.size() > state.renderMode) PopRenderMode();
    while (localMatrixStack_.size() > state.matrix) PopMatrix();
    while (blendModeStack_.size() > state.blendMode) PopBlendMode();
    while (clipEnableStack_.size() > state.clipEnable) PopClipEnable();
    while (originStack_.size() > state.origin) PopOrigin();
    while (renderQueueStack_.size() > state.renderQueue) PopRenderQueue();
    while (imageClipStack_.size() > state.imageClip) PopImageClip();
    while (cullingStack_.size() > state.culling) PopCulling();
    while (imageExpandStack_.size() > state.imageExpand) PopImageExpand();
}

void Graphics::SetColor(int c) {
    color_ = c;
    textColor_ = ArgbToColor(c);
}

int Graphics::GetColorOfRGB(int r, int g, int b, int a) {
    // Clamping keeps a part from spilling into its neighbour: 300 becomes 255. The shift is
    // unsigned because 255 << 24 does not fit an int. Opaque red gives 0xFFFF0000, which is RED as
    // an int.
    const auto part = [](int value, int shift) { return static_cast<std::uint32_t>(std::clamp(value, 0, 255)) << shift; };
    return static_cast<int>(part(a, 24) | part(r, 16) | part(g, 8) | part(b, 0));
}

namespace {

template <class T>
T AnchorOffset(T size, bool isMiddle, bool isEnd) {
    // The middle wins if both flags are set, and neither gives 0. For x 100 and width 40 the box
    // begins at 80 when centred, at 60 when anchored right, and otherwise at 100.
    return isMiddle ? static_cast<T>(ToInt(size * 0.5)) : isEnd ? size : T();
}

} // namespace

Point Graphics::GetAnchorPosition(int x, int y, int width, int height, int anchor) {
    return {x - AnchorOffset(width, anchor & ANCHOR_CENTER, anchor & ANCHOR_RIGHT),
            y - AnchorOffset(height, anchor & ANCHOR_MIDDLE, anchor & ANCHOR_BOTTOM), 0};
}

// Centred boxes still move by a whole number, while right and bottom anchors keep the fraction of
// the size.
PointF Graphics::GetAnchorPositionF(float x, float y, float width, float height, int anchor) {
    return {x - AnchorOffset(width, anchor & ANCHOR_CENTER, anchor & ANCHOR_RIGHT),
            y - AnchorOffset(height, anchor & ANCHOR_MIDDLE, anchor & ANCHOR_BOTTOM), 0};
}

} // namespace lumistra
