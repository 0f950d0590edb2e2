/*
 * Makes images from textures, pixels or files, keeps them in one list and takes them down again.
 * New images enter that list in AfterConstruction; those with a source get only their facts here
 * and wait for CheckUse to bring the texture. SetTexture is where a texture and the logical size
 * meet. Lists, textures and atlas moves are handled on the UI thread, while decoding may run on
 * the caller's. Dispose undoes all of it and leaves an empty image behind.
 */
#include "graphics/image/Image.h"

#include "app/ResourceManager.h"
#include "base/Hooks.h"
#include "core/Lasting.h"
#include "graphics/backend/MaterialManager.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/AtlasRegion.h"
#include "graphics/image/ImageAtlasManager.h"
#include "graphics/image/RenderTasks.h"
#include "services/AssetReader.h"
#include "services/Config.h"
#include "services/EngineUtil.h"
#include "services/StreamUtil.h"

namespace lumistra {

using engine::Texture;
using engine::TextureFormat;

namespace {

constexpr int UNKNOWN_SIZE = 240; // of a file that was not read yet
constexpr int MOST_TRIES = 3;     // to decode when memory runs out

engine::Filter ToEngine(Image::Filter filter) {
    return static_cast<engine::Filter>(filter == Image::Filter::Default ? Image::DEFAULT_FILTER : filter);
}

// The list holds references of its own, so an image that nobody else refers to lives on until
// Dispose takes it out.
constexpr auto& AllImages = Only<std::list<Ref<Image>>, Image>;

} // namespace

Ref<Texture> Image::NewTexture(int width, int height, Format format, Filter filter) {
    // Default is -1 and must be replaced before the cast, because the number goes to the engine as
    // it is.
    if (format == Format::Default) format = DEFAULT_FORMAT;
    Ref<Texture> texture = New<Texture>(width, height, static_cast<TextureFormat>(format));
    texture->SetFilter(ToEngine(filter));
    texture->SetWrap(engine::Wrap::Clamp);
    return texture;
}

Ref<Texture> Image::DecodeByteArray(std::span<const std::uint8_t> data, Format format, Filter filter) {
    // Only a lack of memory leads to another try: the first and second are swallowed, the third
    // goes to the caller. Data that is no picture fails at once.
    for (int tries = 1;; ++tries) {
        try {
            Ref<Texture> texture = NewTexture(1, 1, format, filter);
            if (!EngineUtil::LoadImage(*texture, data)) throw FormatException("this is no PNG or JPEG picture");
            return texture;
        } catch (const std::bad_alloc& error) {
            CopeOutOfMemory(tries, error);
            if (tries == MOST_TRIES) throw;
        }
    }
}

Image::Image() = default;

Image::Image(Ref<Texture> texture) {
    SetTexture(std::move(texture));
}

// Default means RGB24 here, not DEFAULT_FORMAT, as the pixels carry no alpha. The image is marked
// blank so that AfterConstruction lists it, and locked so that it stays.
Image::Image(const Array<std::int32_t>& rgb, int width, int height, Format format, Filter filter)
    : source_{.format = format, .filter = filter}, expiry_{.isBlank = true, .isLocked = true} {
    OnUiThread([&] { SetTexture(NewTexture(width, height, format == Format::Default ? Format::RGB24 : format, filter)); });
    SetRGBPixels(0, 0, width, height, rgb);
}

Image::Image(Ref<const Bytes> source, Format format, Filter filter)
    : source_{.format = format, .filter = filter, .picture = std::move(source)} {
    std::tie(width_, height_) = GetAreaSize(*source_.picture);
}

Image::Image(std::string file, std::string paletteFile, Format format, Filter filter)
    : Image(-1, -1, std::move(file), std::move(paletteFile), format, filter) {}

// Until the file is read the image claims to be 240 by 240; SetTexture puts the true size in
// place.
Image::Image(int rsId, int rcId, std::string file, std::string paletteFile, Format format, Filter filter)
    : width_(UNKNOWN_SIZE), height_(UNKNOWN_SIZE), source_{.format = format,
                                                           .filter = filter,
                                                           .file = std::move(file),
                                                           .paletteFile = std::move(paletteFile),
                                                           .rsId = rsId,
                                                           .rcId = rcId} {}

void Image::AfterConstruction() {
    OnUiThread([this] {
        // The iterator is kept so that Dispose can erase without a search. In a std::list it stays
        // valid while other images come and go.
        place_ = AllImages().insert(AllImages().end(), ThisRef(this));
        if (expiry_.isBlank) List();
    });
}

const std::list<Ref<Image>>& Image::All() {
    return AllImages();
}

// The texture must not be null. It also clears an earlier failure to load.
void Image::SetTexture(Ref<Texture> texture) {
    image_ = std::move(texture);
    width_ = image_->Width();
    height_ = image_->Height();
    hasFailed_ = false;
    if (Config::COUNT_ENABLE) Config::createImageArea_ += width_ * height_;
}

Ref<Image> Image::CreateImage(int width, int height, Format format, Filter filter) {
    return OnUiThread([&] {
        Ref<Image> image = New<Image>(NewTexture(width, height, format == Format::Default ? Format::RGB24 : format, filter));
        // AfterConstruction has already run within New, when isBlank was still false, so the image
        // has to be listed by hand here.
        image->expiry_.isBlank = image->expiry_.isLocked = true;
        image->List();
        return image;
    });
}

Ref<Image> Image::Load(std::span<const std::uint8_t> data, Format format, Filter filter) {
    // The picture is decoded and looked at here, on whatever thread this is; only the image is the UI thread's.
    Ref<Texture> texture = DecodeByteArray(data, format, filter);
    const int alphaType = GetAlphaType(*texture);
    return OnUiThread([&] {
        Ref<Image> image = New<Image>(std::move(texture));
        image->alphaType_ = alphaType;
        return image;
    });
}

Ref<Image> Image::Load(InputStream& stream, Format format, Filter filter) {
    return Load(StreamUtil::Read(stream), format, filter);
}

Ref<Image> Image::Load(std::string_view path, Format format, Filter filter) {
    const OptBytes data = AssetReader::GetData(path);
    if (!data) throw IOException("there is no picture " + std::string(path));
    return Load(*data, format, filter);
}

Texture* Image::GetNativeTexture() const {
    Texture* texture = image_.Get();
    if (texture && texture->IsRenderTexture()) throw InvalidOperationException("an offscreen target was used as a plain picture");
    return texture;
}

// Folder "ui" and name "a.png" give "ui/a.png". ImageAtlas finds its packing hints by this name,
// so another form of it would miss them.
std::string Image::GetFullName() const {
    const std::string folder = Resource ? Resource->GetFolderName().value_or("") : "";
    return folder.empty() ? name_ : folder + "/" + name_;
}

// Null without a texture of its own, which is also so while the pixels lie only in an atlas.
std::unique_ptr<Graphics> Image::GetGraphics() {
    return image_ ? std::make_unique<Graphics>(ThisRef(this)) : nullptr;
}

void Image::Apply() {
    OnUiThread([this] {
        if (Texture* texture = GetNativeTexture()) texture->Apply();
    });
}

// Changes just the present texture; source_ keeps the filter it was made with.
void Image::SetFilterMode(Filter filter) {
    OnUiThread([&] {
        if (Texture* texture = GetNativeTexture()) texture->SetFilter(ToEngine(filter));
    });
}

void Image::SetWrapMode(bool repeat) {
    OnUiThread([&] {
        if (Texture* texture = GetNativeTexture()) texture->SetWrap(repeat ? engine::Wrap::Repeat : engine::Wrap::Clamp);
    });
}

// The logical size stays, so an image that was released or moved into an atlas still measures the
// same.
void Image::Release() {
    if (image_) OnUiThread([this] { image_.Reset(); }); // which stays while others share it
}

void Image::Dispose() {
    if (isDisposed_) return;
    OnUiThread([this] {
        const Ref<Image> self = ThisRef(this); // the lists may hold the last references
        // Counted off first, as it needs the texture and the size that the next steps clear.
        if (Config::COUNT_ENABLE && image_) Config::createImageArea_ -= width_ * height_;
        Unlist();
        Release();
        if (atlasRegion_) ImageAtlasManager::GetInstance().RemoveAtlas(*this);
        MaterialManager::GetInstance().RemoveMaterials(*this);
        images_.Reset();
        optimize_.reset();
        source_ = {};
        renderTasks_.reset();
        width_ = height_ = 0;
        isDisposed_ = true;
        if (place_) AllImages().erase(*place_);
        place_.reset();
    });
}

// Alpha 0 to 2 counts as invisible, 3 to 254 as translucent. Alphas 0 and 255 give ALPHATEST, 0
// and 128 give TRANSPARENT, 255 and 128 give OPATRANS.
int Image::GetAlphaType(const Texture& texture) {
    if (!texture.HasAlpha()) return ALPHATYPE_OPAQUE;
    constexpr int INVISIBLE = 2; // up to this alpha
    int transparent = 0, translucent = 0;
    for (const Pixel& pixel : texture.Pixels()) {
        transparent += pixel.a <= INVISIBLE;
        translucent += pixel.a > INVISIBLE && pixel.a < 255;
    }
    if (translucent == 0) return transparent == 0 ? ALPHATYPE_OPAQUE : ALPHATYPE_ALPHATEST;
    return transparent + translucent == texture.Pixels().Length() ? ALPHATYPE_TRANSPARENT : ALPHATYPE_OPATRANS;
}

int Image::FindAlphaType() const {
    const Texture* texture = GetNativeTexture();
    // This answer is not stored: alphaType_ stays -1, and the pixels are looked at once they are
    // there.
    if (!texture) return ALPHATYPE_OPAQUE; // until there are pixels
    return alphaType_ = GetAlphaType(*texture);
}

Image::Result Image::SetImageAtlasId(int id) {
    ImageAtlasManager& manager = ImageAtlasManager::GetInstance();
    if (!manager.IsEnabled()) return Result::Failure;
    return OnUiThread([&] {
        CheckUse();
        // Leaving the old atlas comes before the new id is noted, because ImageAtlas::RemoveAtlas
        // sets imageAtlasId_ back to -1. CheckUse runs earlier still, so that an image with a
        // source has pixels to move.
        manager.AtlasToImage(*this);
        imageAtlasId_ = id;
        if (id == -1) return Result::Success;
        // An image whose source gave no texture fails here, but the id stays noted.
        return image_ ? manager.ImageToAtlas(id, *this) : Result::Failure;
    });
}

// Made on the first call, so HasRenderTasks stays false for images that never collected a task.
// Dispose drops them, so don't keep the reference beyond it.
RenderTasks& Image::GetRenderTasks() {
    if (!renderTasks_) renderTasks_ = std::make_shared<RenderTasks>();
    return *renderTasks_;
}
TextRenderTask& Image::AddTextRenderTask() {
    return GetRenderTasks().texts.Add();
}
BalloonRenderTask& Image::AddBalloonRenderTask() {
    return GetRenderTasks().balloons.Add();
}
void Image::AddTouchTask(SurfaceBase& surface, TouchComponent& component) {
    GetRenderTasks().AddTouchTask(surface, component);
}

} // namespace lumistra
