/*
 * Creates, sizes, places and disposes pictures that are drawn into a texture beside the screen.
 * CreateOffscreen sizes a picture first and then gives it a Camera, through which the engine asks
 * for the layout and has it drawn in each frame. Resize replaces the texture together with all
 * that refers to it. The list of live pictures holds a reference until Dispose, and destruction
 * waits while a callback runs. Drawing once into an image uses a temporary picture without a
 * camera and copies its pixels back.
 */
#include "graphics/screen/Offscreen.h"

#include "app/FormBase.h"
#include "app/FormManagerBase.h"
#include "app/IApplication.h"
#include "base/Hooks.h"
#include "core/Lasting.h"
#include "engine/Engine.h"
#include "engine/RenderTexture.h"
#include "graphics/backend/MeshManager.h"
#include "graphics/context/Graphics.h"
#include "graphics/screen/Blur.h"
#include "services/Config.h"
#include "services/Log.h"
#include "services/Profiler.h"

#include <algorithm>
#include <bit>
#include <utility>

namespace lumistra {

namespace {

constexpr int MIN_SIDE = 32;

constexpr auto& Live = Only<std::vector<Ref<Offscreen>>, Offscreen>; // in the order of their creation

// The GPU draws into whole bytes only.
void WarnOfFormat(engine::TextureFormat format) {
    using engine::TextureFormat;
    if (!Config::PRINT || (format != TextureFormat::ARGB4444 && format != TextureFormat::RGB565)) return;
    Log::Info(std::string(format == TextureFormat::RGB565 ? "RGB565" : "ARGB4444") + " は使用しないでください。");
}

} // namespace

// While a callback may run: what it disposes stays whole until the end.
Offscreen::Use::Use(Offscreen& offscreen) : offscreen_(ThisRef(&offscreen)) {
    offscreen.isBusy_ = true;
}
// A Dispose during the callback only marks the picture and takes it off the list. The rest happens
// here, while offscreen_ still keeps the object alive.
Offscreen::Use::~Use() {
    offscreen_->isBusy_ = false;
    if (offscreen_->dispose_) offscreen_->Destroy();
}

// What the engine calls in every frame.
class Offscreen::Camera final : public engine::ICamera {
public:
    Camera(Offscreen& target, int order) : target_(target), order_(order) { engine::Engine::AddCamera(this); }
    ~Camera() override { engine::Engine::RemoveCamera(this); }

    float Depth() const override { return static_cast<float>(order_); }
    void OnLateFrame() override {
        // When this ends it may run Destroy, which deletes this very Camera. Nothing that touches
        // a member may run after it.
        const Use use(target_);
        target_.postRenderLocK_ = false;
        if (target_.GetLayout) target_.AdjustLayout(false);
    }
    void Render() override { target_.PostRender(); }

private:
    Offscreen& target_;
    const int order_;
};

// --- Life

Offscreen::Offscreen(RenderMethod dynamicRender, RenderMethod staticRender, GetLayoutMethod layout, int density)
    : DynamicRender(std::move(dynamicRender)), StaticRedner(std::move(staticRender)), GetLayout(std::move(layout)),
      density_(std::max(density, 1)), useDensity_(density_), dynamicTransform_(engine::View().matrix),
      staticTransformGen_(dynamicTransform_) {}
Offscreen::~Offscreen() = default;

Ref<Offscreen> Offscreen::CreateOffscreen(RenderMethod dynamicRender, RenderMethod staticRender, GetLayoutMethod layout,
                                          int order, int density) {
    return OnUiThread([&] {
        const auto target = New<Offscreen>(std::move(dynamicRender), std::move(staticRender), std::move(layout), density);
        if (const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance()) target->form_ = forms->GetCurrentForm();
        // Calls the layout without testing it, so one must be given. The texture and image it
        // makes have to exist before the Camera lets the engine in.
        target->AdjustLayout(true);
        target->graStatics_ = std::make_unique<Graphics>(target, false);
        target->camera_ = std::make_unique<Camera>(*target, order);
        Live().push_back(target);
        return target;
    });
}

void Offscreen::Dispose() {
    OnUiThread([this] {
        // A second call finds the mark and does nothing.
        if (std::exchange(dispose_, true)) return;
        // The list may hold the last other reference; without this one, erasing it could free the
        // object in the middle of the method.
        const Ref<Offscreen> self = ThisRef(this);
        std::erase(Live(), self);
        if (!isBusy_) Destroy();
    });
}
void Offscreen::DisposeAll() {
    // Dispose erases its entry, so the loop takes the last one anew each time and holds a copy of
    // the reference rather than the entry itself.
    OnUiThread([] {
        while (!Live().empty()) Ref<Offscreen>(Live().back())->Dispose();
    });
}

bool Offscreen::ExistsFor(const FormBase& form) {
    // Disposed pictures have left the list and no longer count.
    return std::ranges::any_of(Live(), [&](const Ref<Offscreen>& target) { return target->form_ == &form; });
}

void Offscreen::Destroy() {
    // The camera goes first, so that the engine cannot call into a picture that is half taken
    // apart.
    camera_.reset();
    if (image_) image_->Dispose();
    graDynamics_.reset();
    graStatics_.reset();
    staticPicture_ = StaticPicture();
    lastRenderMaterials_.clear();
    lastTasks_.Clear();
    effects_.clear();
    // Letting the callbacks go also frees what they captured, which might otherwise keep a cycle
    // of references alive.
    DynamicRender = StaticRedner = nullptr;
    GetLayout = nullptr;
    isEmpty_ = true;
}

// --- Size

int Offscreen::AdjustDensity(int width, int height, int density) {
    constexpr int LARGEST = 8192;
    if (RESOLUTION_MAX == -1) {
        const auto largest = static_cast<unsigned>(std::min(engine::Renderer::MaxTextureSize(), LARGEST));
        // Rounded down to a power of two, as the sides of textures are powers of two: 5000 gives
        // 4096. Found once and kept for all pictures.
        RESOLUTION_MAX = static_cast<int>(std::bit_floor(largest));
    }
    // With a longest side of 1500, density 4 and a limit of 4096, 6000 and 4500 are too long and
    // 3000 fits, so the answer is 2. It never goes below 1.
    int fitting = density;
    while (fitting > 1 && std::max(width, height) * fitting > RESOLUTION_MAX) --fitting;
    if (fitting != density && Config::DEBUG && !std::exchange(WARNING, true)) {
        Log::Info("オフスクリーンの解像度が最大サイズを超えたため、density が " + std::to_string(density) + " から " +
                  std::to_string(fitting) + " へ低下しました。");
    }
    return fitting;
}

void Offscreen::AdjustLayout(bool force) {
    const Layout layout = GetLayout();
    useDensity_ = AdjustDensity(layout.width, layout.height, density_);
    Resize(useDensity_ * layout.width, useDensity_ * layout.height, layout.format, layout.filterMode, force);
    // Lets the image be measured in units of the layout: a texture 512 wide at density 2 counts as
    // 256.
    image_->SetStandardResolution(image_->Width() / useDensity_, image_->Height() / useDensity_);
}

bool Offscreen::Resize(int width, int height, Image::Format format, Image::Filter filterMode, bool force) {
    // The layout callback may have disposed the picture just before.
    if (dispose_) return false;
    if (format == Image::Format::Default) format = Image::Format::ARGB32;
    if (filterMode == Image::Filter::Default) filterMode = Image::DEFAULT_FILTER;
    const int w = std::max(Image::GetPowerOf2Value(width), MIN_SIDE), h = std::max(Image::GetPowerOf2Value(height), MIN_SIDE);
    const engine::TextureFormat textureFormat = Image::GetRenderTargetFormat(format);
    return OnUiThread([&] {
        // Filter and alpha are left out of the test because they can be changed on the same
        // texture below.
        const bool isFitting = image_ && image_->Width() == w && image_->Height() == h && texture_->Format() == textureFormat;
        const bool isNew = force || !isFitting;
        if (isNew) {
            if (image_) image_->Dispose();
            texture_ = New<engine::RenderTexture>(w, h, textureFormat);
            WarnOfFormat(textureFormat);
            image_ = New<Image>(texture_);
            image_->SetName("Offscreen");
            // Both layers must draw into the new image, and the static picture kept from the old
            // one is dropped. A picture made without CreateOffscreen has no static layer, hence
            // the test.
            graDynamics_ = std::make_unique<Graphics>(this, true);
            if (graStatics_) graStatics_->Init(image_);
            staticPicture_ = StaticPicture();
            isEmpty_ = clear_ = true;
        }
        // Also needed when the texture stays: a wanted width may go from 240 to 250 within the
        // same 256.
        SetArea(width, height);
        hasAlpha_ = Image::IsAlphaFormat(format);
        texture_->SetFilter(static_cast<engine::Filter>(filterMode));
        image_->SetAlphaType(hasAlpha_ ? Image::ALPHATYPE_ALPHATEST : Image::ALPHATYPE_OPAQUE);
        return isNew;
    });
}

// What lies beyond the wanted size is never shown, but a blur mixes some of it in.
void Offscreen::SetArea(int width, int height) {
    constexpr int MARGIN = 16;
    const Box all{0, 0, texture_->Width(), texture_->Height()};
    // The picture lies at the upper end of y. A wanted 240 by 280 in a texture of 256 by 512 gives
    // y 216, width 256 and height 296; the intersection cuts off a margin that has no room.
    const Box area = all.Intersection({0, all.height - height - MARGIN, width + MARGIN, height + MARGIN});
    // A larger area shows pixels that were not drawn before, so the old picture no longer counts.
    // A smaller one keeps it.
    if (area.width > area_.width || area.height > area_.height) isEmpty_ = true;
    area_ = area;
}

// --- Transforms

engine::Matrix4 Offscreen::MakeTransform(float x, float y, float depth, float scaleX, float scaleY) const {
    const auto density = static_cast<float>(useDensity_);
    // With density 2, x 10, y 5 and depth 3 the shifts are 20, -10 and -3; the scales are not
    // multiplied. The density is the one of this moment, and a stored matrix does not follow a
    // later change.
    return {scaleX, 0, 0, density * x, 0, scaleY, 0, -density * y, 0, 0, 1, -depth, 0, 0, 0, 1};
}
void Offscreen::SetDynamicsTransform(float x, float y, float depth, float scaleX, float scaleY) {
    SetDynamicsTransform(MakeTransform(x, y, depth, scaleX, scaleY));
}
void Offscreen::SetStaticsTransform(float x, float y, float depth, float scaleX, float scaleY) {
    SetStaticsTransform(MakeTransform(x, y, depth, scaleX, scaleY));
}
void Offscreen::SetStaticsTransform(const engine::Matrix4& matrix) {
    staticTransformGen_ = matrix;
    // Overwrites the places of all parts set so far, so a part's own place has to be set
    // afterwards.
    std::ranges::fill(staticTransform_, matrix);
}
void Offscreen::SetMultiStaticsTransform(int id, int x, int y, int depth, float scaleX, float scaleY) {
    SetMultiStaticsTransform(
        id, MakeTransform(static_cast<float>(x), static_cast<float>(y), static_cast<float>(depth), scaleX, scaleY));
}
void Offscreen::SetMultiStaticsTransform(int id, const engine::Matrix4& matrix) {
    const auto index = static_cast<std::size_t>(id);
    // Setting part 3 first makes four entries, and 0 to 2 take the general matrix. The number must
    // not be negative.
    if (index >= staticTransform_.size()) staticTransform_.resize(index + 1, staticTransformGen_);
    staticTransform_[index] = matrix;
}

// --- Inside of a callback, and the picture itself

void Offscreen::Render() {
    OnUiThread([this] {
        // Opens the lock that OnLateFrame opens once a frame, so that a picture already drawn in
        // this frame can be drawn again.
        postRenderLocK_ = false;
        PostRender();
    });
}

void Offscreen::Clear(int r, int g, int b, int a) {
    Clear(Graphics::GetColorOfRGB(r, g, b, a));
}
void Offscreen::Clear(int color) {
    if (dispose_) return;
    isEmpty_ = true;
    OnUiThread([&] {
        ColorF part = ArgbToColor(color);
        // A picture without alpha is cleared to an opaque color, whatever alpha was asked for.
        if (!hasAlpha_) part.a = 1;
        engine::Renderer::ClearColor(part);
    });
}

void Offscreen::Flush() {
    if (dispose_) return;
    const auto sample = Profiler::BeginSample("Offscreen.Flush");
    MeshManager& meshMan = graDynamics_->GetMeshManager();
    // The collected mesh must be closed before it is drawn, and a new one begun for what the
    // callback draws next.
    meshMan.EndMesh();
    meshMan.RenderMesh(dynamicTransform_);
    meshMan.BeginMesh();
}

// --- Once, into an image

void Offscreen::Render(const Ref<Image>& image, RenderMethod render) {
    OnUiThread([&] {
        const Ptr<IApplication> app = IApplication::GetCurrentApp();
        if (app && app->IsRendering()) // a warning to developers: the image is drawn all the same
            Log::Info("Offscreen#Render:アプリケーションがレンダリング中の為、この関数は実行出来ません。");
        const Ptr<engine::Texture> texture = image->GetNativeTexture();
        const int width = image->Width(), height = image->Height();
        // Made without a camera and outside the list: the engine does not draw it and DisposeAll
        // does not know it. It has no layout, so Resize sets its size here.
        const auto target = New<Offscreen>(std::move(render), nullptr, nullptr, 1);
        target->Resize(width, height, static_cast<Image::Format>(texture->Format()),
                       static_cast<Image::Filter>(texture->GetFilter()), true);
        target->image_->SetAlphaType(image->GetAlphaType());
        target->Render();
        // The image lies at the upper end of y, as in SetArea: 100 rows in a texture of 128 start
        // at 28.
        const Box picture{0, target->GetHeight() - height, width, height};
        image->SetNativePixels(0, 0, width, height, target->texture_->Read(picture));
        image->Apply();
        target->Dispose();
    });
}

// --- Blur

void Offscreen::SetBlur(bool blur) {
    if (std::exchange(blur_, blur) == blur) return;
    // Made on first use and then only switched on and off; it stays among the effects.
    if (!blurObject_) blurObject_ = AddBlurEffect();
    blurObject_->enabled = blur;
    blurFrame_ = 0;
    if (blur) image_->GetRenderTasks().Clear();
}
Ref<graphics::Blur> Offscreen::AddBlurEffect() {
    return effects_.emplace_back(New<graphics::Blur>());
}
void Offscreen::RemoveBlurEffect(const Ref<graphics::Blur>& effect) {
    std::erase(effects_, effect);
}

} // namespace lumistra
