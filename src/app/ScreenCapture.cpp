#include "app/ScreenCapture.h"

#include "app/IApplication.h"
#include "base/Hooks.h"
#include "base/StringUtil.h"
#include "core/IntMath.h"
#include "core/Rgb.h"
#include "engine/Files.h"
#include "engine/Screen.h"
#include "graphics/image/Image.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/SurfaceBase.h"
#include "native/ZelunPlugin.h"
#include "services/Config.h"
#include "services/EngineUtil.h"
#include "services/Log.h"

#include <utility>

namespace lumistra {

using engine::Files;
using util::StringUtil;

namespace {

constexpr int PAUSE = 10;        // milliseconds between two looks at frames or files
constexpr float ROUNDING = 0.1f; // for ratios: 240 pixels are not to become 239

void AwaitFile(const std::string& path) {
    constexpr int LONGEST_WAIT = 10'000;
    for (int waited = 0; Files::Length(path) < 0; waited += PAUSE) {
        if (waited >= LONGEST_WAIT) throw IOException("the screen was not written to " + path);
        JThread::Sleep(PAUSE);
    }
}

} // namespace

ScreenCapture::ScreenCapture(Ptr<SurfaceBase> view, bool saveToTmpDirectory)
    : view_(view), saveToTmpDirectory_(saveToTmpDirectory), stopFrame_(IApplication::TotalFrames()) {}

std::vector<std::string> ScreenCapture::StoreSizes() {
    if (Config::LANDSCAPE_GAME) return {"2688:1242,_i65", "2208:1242,_i55", "2732:2048,_iPro", "2796:1290,_i67"};
    return {"1242:2688,_i65", "1242:2208,_i55", "2048:2732,_iPro", "1290:2796,_i67"};
}

std::vector<std::string> ScreenCapture::Run(const std::vector<std::string>& captureTables) {
    for (const std::string& entry : captureTables) Take(Parse(entry));
    return std::move(files_);
}

ScreenCapture::Entry ScreenCapture::Parse(std::string_view text) {
    const std::vector<std::string> parts = StringUtil::Split(text, ",");
    Entry entry;
    if (!parts.empty() && !parts[0].empty()) {
        const std::vector<std::int32_t> size = StringUtil::SplitIntegers(parts[0], ":");
        if (size.size() < 2) throw ArgumentException("no size of a picture: " + parts[0]);
        entry.width = size[0];
        entry.height = size[1];
    }
    if (parts.size() > 1) entry.suffix = parts[1];
    return entry;
}

void ScreenCapture::Take(const Entry& entry) {
    constexpr int ATTEMPTS = 10;
    for (int i = 0; i < ATTEMPTS; ++i) {
        const std::string path = WriteScreen(entry);
        AwaitFile(path);
        if (OnUiThread([&] { return Process(path, entry); })) return;
    }
    throw InvalidOperationException("the screen is too small for a picture");
}

std::string ScreenCapture::WriteScreen(const Entry& entry) {
    const std::string name = "temporary_screenshot" + std::to_string(captureCount_++) + ".png";
    const std::string path = engine::Screen::CapturePath(name);
    WhenSettled([&] { // the window takes the proportions of the picture
        if (entry.width > 0) Canvas::SetAspectRatio(entry.width, entry.height);
    });
    WhenSettled([&] {
        Files::Delete(path); // a run that was broken off may have left one
        EngineUtil::CaptureScreenshot(path);
    });
    return path;
}

// The forms, which stand still, must have been drawn anew before the screen shows what the last step changed.
void ScreenCapture::WhenSettled(const std::function<void()>& step) {
    constexpr int FRAMES = 9;
    while (IApplication::TotalFrames() - stopFrame_ <= FRAMES) JThread::Sleep(PAUSE);
    OnUiThread([&] {
        stopFrame_ = IApplication::TotalFrames();
        step();
    });
}

// False: the screen was not there yet, and has to be taken again. A picture that cannot be saved is given up.
bool ScreenCapture::Process(const std::string& path, const Entry& entry) {
    constexpr int LEAST_SIDE = 100;
    stopFrame_ = IApplication::TotalFrames();
    const Bytes file = IApplication::LoadBytes(path);
    Files::Delete(path);
    Ref<Image> picture = Image::Load(file, Image::Format::ARGB32, Image::Filter::Trilinear);
    const bool isScreen = picture->Width() >= LEAST_SIDE || picture->Height() >= LEAST_SIDE;
    try {
        if (isScreen) {
            if (entry.width > 0)
                Fit(picture, entry);
            else
                CutOutView(*picture);
            Save(*picture, entry.suffix);
        }
    } catch (const std::exception&) {
        Log::Info(std::current_exception());
    }
    picture->Dispose();
    return isScreen;
}

// In the resolution in which the game is made, without the lowest row of the screen.
void ScreenCapture::CutOutView(Image& picture) const {
    const float scale = IApplication::instance_->GetScaleRatio(false);
    const auto unscaled = [scale](int size) { return static_cast<float>(size) * 100 / scale; };
    const int width = view_->GetWidth(), height = view_->GetHeight();
    picture.Resize(ToInt(unscaled(width) + ROUNDING), ToInt(unscaled(height) - 1 + ROUNDING), view_->GetX(), view_->GetY(), width,
                   height - 1);
}

// The whole width of the screen. Where the screen is too low for the asked proportions, the picture ends in black.
void ScreenCapture::Fit(Ref<Image>& picture, const Entry& entry) {
    constexpr int BLACK = Rgb(0x000000);
    const int width = picture->Width(), height = picture->Height();
    const int fitting =
        ToInt(static_cast<float>(width) * static_cast<float>(entry.height) / static_cast<float>(entry.width) + ROUNDING);
    if (fitting > height) {
        const Ref<Image> longer = Image::CreateImage(width, fitting, Image::Format::ARGB32, Image::Filter::Trilinear);
        longer->Clear(BLACK);
        longer->SetARGBPixels(0, 0, width, height, picture->GetARGBPixels(0, 0, width, height));
        std::exchange(picture, longer)->Dispose();
    }
    picture->Resize(entry.width, entry.height, 0, 0, width, fitting);
}

void ScreenCapture::Save(const Image& picture, const std::string& suffix) {
    const std::string name = "{date}_gm" + StringUtil::Format(Config::PID, 3, U'0') + suffix + ".png";
    const Bytes data = EngineUtil::EncodeToPNG(*picture.GetNativeTexture());
    const OptText saved =
        saveToTmpDirectory_ ? ZelunPlugin::SaveToTmpCaptureDirectory(name, data) : ZelunPlugin::SaveToSd(name, data);
    if (saved) files_.push_back(*saved);
}

} // namespace lumistra
