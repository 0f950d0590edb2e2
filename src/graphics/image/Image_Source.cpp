// How an image loads its texture when it is needed and gives it back when it was not drawn for a while.

#include "app/ResourceManager.h"
#include "base/Hooks.h"
#include "base/JSystem.h"
#include "base/JThread.h"
#include "core/Lasting.h"
#include "graphics/image/Image.h"
#include "graphics/image/ImageAtlasManager.h"
#include "services/AssetReader.h"
#include "services/Config.h"
#include "services/JarInflater.h"
#include "services/Log.h"

#include <atomic>
#include <mutex>

namespace lumistra {

namespace {

constexpr int ASYNC_BUDGET = 10, ASYNC_DELAY = 50; // milliseconds: of a frame, and before the first look at it

// The loaded images that may expire or be pushed out, the oldest first.
struct SourceImages {
    std::list<Ref<Image>> images;
    long long pixels = 0;
    int maxCount = 0, maxPixels = 0, validateFrames = 0; // 0: without limit

    bool AreTooMany() const {
        return (maxCount > 0 && static_cast<int>(images.size()) > maxCount) || (maxPixels > 0 && pixels > maxPixels);
    }
};

constexpr auto& TheSources = Only<SourceImages>;

std::mutex asyncLock;
std::atomic<std::int64_t> asyncTime{0};

// None also where the data is no picture.
Ref<engine::Texture> Decode(const OptBytes& data, Image::Format format, Image::Filter filter) {
    try {
        return data ? Image::DecodeByteArray(*data, format, filter) : nullptr;
    } catch (const FormatException&) {
        return nullptr;
    }
}

} // namespace

void Image::List() {
    if (sourcePlace_) return;
    SourceImages& sources = TheSources();
    expiry_.lastUse = Config::checkCount_;
    sourcePlace_ = sources.images.insert(sources.images.end(), ThisRef(this));
    CountPixels(width_ * height_);
}

void Image::Unlist() {
    if (!sourcePlace_) return;
    TheSources().images.erase(*sourcePlace_);
    CountPixels(0);
    sourcePlace_.reset();
}

// Its share of the pixels that may be loaded.
void Image::CountPixels(int pixels) {
    TheSources().pixels += pixels - std::exchange(listedPixels_, pixels);
}

void Image::Use() {
    if (!image_ && !ValidAtlasRegion() && source_) OnUiThread([this] { LoadSource(); });
}

void Image::UseOrLog() {
    if (hasFailed_) return;
    try {
        Use();
        hasFailed_ = source_ && !image_ && !ValidAtlasRegion();
    } catch (const std::exception&) {
        hasFailed_ = true;
        Log::Info("imageCheckUse", std::current_exception());
    }
}

// The bytes of the picture, and those of its packed form where there is one.
OptBytes Image::ReadSource(OptBytes& option) const {
    if (source_.picture) return *source_.picture;
    const JarInflater* const jar = source_.rsId == -1 ? nullptr : &ResourceManager::OpenJarCache(source_.rsId, source_.rcId);
    const auto read = [jar](const std::string& file) { return jar ? jar->GetData(file) : AssetReader::GetData(file); };
    OptBytes data = read(source_.file), palette;
    if (!source_.paletteFile.empty()) palette = read(source_.paletteFile);
    const std::string optionFile = GetOptionFile(source_.file);
    if (!source_.option && !optimize_ && (jar ? jar->Exist(optionFile) : AssetReader::Exist(optionFile)))
        option = read(optionFile);
    if (data && palette) OverwritePaletteData(*data, *palette);
    return data;
}

void Image::KeepSource() {
    if (source_.picture || source_.file.empty()) return;
    OptBytes option;
    OptBytes data = ReadSource(option);
    if (data) source_.picture = New<const Bytes>(std::move(*data));
    hasFailed_ = false;
    if (option) source_.option = New<const Bytes>(std::move(*option));
}

void Image::DropSource() {
    if (source_.file.empty()) return; // nothing else could bring it back
    source_.picture.Reset();
    source_.option.Reset();
    hasFailed_ = false;
}

void Image::LoadSource() {
    OptBytes option;
    const OptBytes data = ReadSource(option);
    const Ref<engine::Texture> texture = Decode(data, source_.format, source_.filter);
    if (!texture) {
        if (Config::PRINT) Log::Info("Image.use() 失敗 [" + name_ + "]" + (source_.file.empty() ? "" : " file=" + source_.file));
        return;
    }
    SetTexture(texture);
    Unlist(); // where it still stands after a release
    List();
    if (alphaType_ == -1) alphaType_ = GetAlphaType(*data);
    if (source_.option) option = *source_.option;
    if (option) LoadOptimize(*option, nullptr);

    KeepToLimits();
    ImageAtlasManager& atlases = ImageAtlasManager::GetInstance();
    if (imageAtlasId_ != -1 && atlases.IsEnabled()) atlases.ImageToAtlas(imageAtlasId_, *this);
}

// Long unused images go first, of equally old ones the smaller. The latest stays.
void Image::KeepToLimits() {
    const SourceImages& sources = TheSources();
    while (sources.images.size() >= 2 && sources.AreTooMany()) {
        Ref<Image> victim;
        long long best = 0;
        for (const Ref<Image>& image : sources.images) {
            if (image == sources.images.back()) break;
            if (image->expiry_.isBlank && image->expiry_.isLocked) continue; // what was drawn into it would be lost
            const long long score = (static_cast<long long>(Config::checkCount_) - image->expiry_.lastUse) * 1000 -
                                    image->width_ * image->height_ / 100;
            if (victim && score <= best) continue;
            victim = image;
            best = score;
        }
        if (!victim) return;
        if (Config::USE_UNUSE_CHECK && Config::PRINT && Config::checkCount_ - victim->expiry_.lastUse == 1)
            Log::Info("[" + victim->name_ + "] use-unuse");
        victim->Expire();
    }
}

void Image::Unuse() {
    if (!image_ || !(expiry_.isBlank || source_)) return;
    OnUiThread([this] {
        if (Config::COUNT_ENABLE) Config::createImageArea_ -= width_ * height_;
        Release();
        Unlist();
        if (atlasRegion_) ImageAtlasManager::GetInstance().RemoveAtlas(*this);
    });
}

void Image::Expire() {
    if (expiry_.isBlank || expiry_.isForced)
        Dispose();
    else
        Unuse();
    Unlist(); // Unuse leaves those in the list that are in an atlas or were released
}

void Image::SetExpiration(bool yes, int validateFrames) {
    if (!source_ && !expiry_.isBlank) {
        expiry_.isForced = true;
        if (yes && image_) List();
        if (!yes) Unlist();
    }
    expiry_.isLocked = !yes;
    validateFrames_ = validateFrames;
}

void Image::SetSourceImageMaxCount(int max) {
    TheSources().maxCount = max;
}
void Image::SetSourceImageMaxPixels(int max) {
    TheSources().maxPixels = max;
}
void Image::SetSourceImageValidateFrames(int frames) {
    TheSources().validateFrames = frames;
}

void Image::UnuseExpirationImages() {
    SourceImages& sources = TheSources();
    for (auto at = sources.images.begin(); at != sources.images.end();) {
        const Ref<Image>& image = *at++;
        const int local = image->validateFrames_;
        const int validity = local == -1 ? sources.validateFrames : local;
        if (validity <= 0 || image->expiry_.isLocked || Config::checkCount_ - image->expiry_.lastUse <= validity) continue;
        const Ref<Image> expired = image; // it leaves the list
        expired->Expire();
    }
}

// --- Images that are made a few milliseconds a frame

Ref<Image> Image::CreateAsyncImage(CreateAsyncMethod method) {
    Ref<Image> placeholder = New<Image>();
    JThread([placeholder, method = std::move(method)] {
        JThread::Sleep(ASYNC_DELAY);
        while (asyncTime >= ASYNC_BUDGET) JThread::Sleep(ASYNC_BUDGET);
        const std::lock_guard guard(asyncLock);
        OnUiThread([&] {
            const std::int64_t start = JSystem::CurrentTimeMillis();
            if (const Ref<Image> made = method()) placeholder->TakeOver(*made);
            asyncTime += std::max<std::int64_t>(0, JSystem::CurrentTimeMillis() - start);
        });
    }).Start();
    return placeholder;
}

void Image::ResetAsyncTime() {
    asyncTime = 0;
}

// Becomes the other image, which is disposed without its texture.
void Image::TakeOver(Image& other) {
    if (isDisposed_) return other.Dispose();
    ImageAtlasManager::GetInstance().AtlasToImage(other);
    image_ = std::exchange(other.image_, nullptr);
    source_ = other.source_;
    expiry_ = other.expiry_; // how long it stays without use is the placeholder's own matter
    width_ = other.width_;
    height_ = other.height_;
    standardWidth_ = other.standardWidth_;
    standardHeight_ = other.standardHeight_;
    alpha_ = other.alpha_;
    alphaType_ = other.alphaType_;
    imageAtlasId_ = other.imageAtlasId_;
    transparentColor_ = other.transparentColor_;
    renderQueue_ = other.renderQueue_;
    useBin_ = other.useBin_;
    Resource = other.Resource;
    name_ = other.name_;
    optimize_ = std::move(other.optimize_);
    images_ = other.images_;
    if (other.sourcePlace_) List();
    other.Dispose();
}

} // namespace lumistra
