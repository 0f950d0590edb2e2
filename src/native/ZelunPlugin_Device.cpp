// Device and screen: what the layout asks hundreds of times a frame is answered from values that are asked once.

#include "app/FormManagerBase.h"
#include "base/JSystem.h"
#include "base/StringEx.h"
#include "core/Lasting.h"
#include "engine/Device.h"
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "native/AdMobView.h"
#include "native/ZelunPlugin.h"
#include "services/ServiceHooks.h"
#include "text/widgets/FepPanel.h"

#include <algorithm>
#include <atomic>
#include <limits>
#include <mutex>

namespace lumistra {

using engine::NativeClass;
using engine::Screen;

namespace {

constexpr int UNKNOWN = std::numeric_limits<int>::max();

// A number that does not change while the program runs, asked of the platform at its first use.
class Cached {
public:
    template <class Ask>
    int Get(Ask ask) {
        const int known = value_;
        if (known != UNKNOWN) return known;
        return OnUiThread([&] { // kept there, where a change of the size forgets it
            const int answer = ask();
            value_ = answer;
            return answer;
        });
    }
    void Reset() { value_ = UNKNOWN; }
    std::atomic<int> value_{UNKNOWN};
};

class CachedText {
public:
    template <class Ask>
    std::string Get(Ask ask) {
        {
            const std::lock_guard guard(lock_);
            if (value_) return *value_;
        }
        const std::string answer = OnUiThread(ask);
        const std::lock_guard guard(lock_);
        value_ = answer;
        return answer;
    }

private:
    std::mutex lock_;
    OptText value_;
};

Cached sdk, isTablet, systemBarHeight, engineVersion, statusBarPosition, appWidth, appHeight, hasDepth24;

CachedText& Release() {
    static CachedText& text = Lasting(new CachedText);
    return text;
}
CachedText& PackageName() {
    static CachedText& text = Lasting(new CachedText);
    return text;
}

float ResolutionScale() {
    return serviceHooks.resolutionScale ? serviceHooks.resolutionScale() : 100.0f;
}

// The status bar is not reported from this system level on.
constexpr int FIRST_SDK_WITHOUT_STATUS_BAR = 26;
constexpr int FIRST_ENGINE_WITH_STATUS_BAR = 530;

bool ReportsStatusBar() {
    if (Config::APPLI_TYPE == Config::APPLITYPE_STEAM) return false;
    return Config::APPLI_TYPE != Config::APPLITYPE_ANDROID || ZelunPlugin::GetSDK() < FIRST_SDK_WITHOUT_STATUS_BAR;
}

// The last answer to the scale question and what it was asked for. One frame asks the platform once.
struct ScaleRatio {
    int width = 0, height = 0, appWidth = 0, appHeight = 0;
    long long frame = -1;
    float ratio = 100;
    float sideByRatio = 0; // the design's side * 100 / ratio, from which another design gets its own ratio
};

} // namespace

int native::ScaledPixels(int devicePixels) {
    return ToInt(ResolutionScale() * static_cast<float>(devicePixels) / 100.0f + 0.01f);
}

// Without a plugin the system counts as one of the level 21, which is release 5.0.
int ZelunPlugin::GetSDK() {
    return sdk.Get([] { return native::IsDevice() ? VERSION->Get<std::int32_t>("SDK_INT") : 21; });
}

std::string ZelunPlugin::GetRelease() {
    return Release().Get([] { return native::IsDevice() ? VERSION->Get<std::string>("RELEASE") : std::string("5.0"); });
}

std::string ZelunPlugin::GetReleaseNumber() {
    std::string release = GetRelease();
    std::erase_if(release, [](char sign) { return sign != '.' && (sign < '0' || sign > '9'); });
    return release.empty() ? "7.0" : release; // of a preview, which has only a name
}

bool ZelunPlugin::IsTablet() {
    return isTablet.Get([] { return static_cast<int>(native::Ask("isTablet", false)); }) != 0;
}

int ZelunPlugin::GetSystemBarHeight() {
    return systemBarHeight.Get([] { return native::ScaledPixels(native::Ask<std::int32_t>("getSystemBarHeight", 0)); });
}

int ZelunPlugin::GetStatusBarHeight() {
    if (!ReportsStatusBar() || GetEngineVersion() < FIRST_ENGINE_WITH_STATUS_BAR) return 0;
    return std::max(0, native::ScaledPixels(native::Ask<std::int32_t>("getStatusBarHeight", 0)));
}

int ZelunPlugin::GetStatusBarPosition() {
    if (!ReportsStatusBar()) return 0;
    return statusBarPosition.Get([] { return native::Ask<std::int32_t>("getStatusBarPosition", 0); });
}

int ZelunPlugin::GetEngineVersion() {
    return engineVersion.Get([] {
        int digits = 0;
        for (const char sign : engine::Device::Version()) {
            if (sign == '.') continue;
            if (sign < '0' || sign > '9') break;
            digits = digits * 10 + (sign - '0');
        }
        return digits;
    });
}

void ZelunPlugin::Fullscreen(bool enable) {
    if (lumistra::Config::FULLSCREEN) return;
    OnUiThread([enable] {
        Screen::SetFullscreen(enable);
        native::Call("fullscreen", enable);
    });
}

bool ZelunPlugin::IsFullscreen() {
    return Screen::IsFullscreen();
}

// While a text is entered the layout keeps the size it had.
int ZelunPlugin::GetWidth() {
    static std::atomic<int> last{Screen::Width()};
    if (!FepPanel::IsOpen()) last = Screen::Width();
    return last;
}

int ZelunPlugin::GetHeight() {
    static std::atomic<int> last{Screen::Height()};
    if (!FepPanel::IsOpen()) last = Screen::Height();
    return last;
}

int ZelunPlugin::GetAppWidth() {
    if (!native::IsDevice()) return Screen::Width();
    return appWidth.Get([] { return native::ScaledPixels(Utility->Ask<std::int32_t>("getAppWidth")); });
}

int ZelunPlugin::GetAppHeight() {
    if (!native::IsDevice()) return Screen::Height();
    return appHeight.Get([] {
        // This edition covers the whole screen of systems that report no status bar.
        const bool isWholeScreen =
            lumistra::Config::BUILD_TYPE == lumistra::Config::BUILDTYPE_SUGO && GetSDK() >= FIRST_SDK_WITHOUT_STATUS_BAR;
        return isWholeScreen ? Screen::Height() : native::ScaledPixels(Utility->Ask<std::int32_t>("getAppHeight"));
    });
}

void ZelunPlugin::UpdateAppSize() {
    const int width = appWidth.value_, height = appHeight.value_;
    if (width == UNKNOWN || height == UNKNOWN) return;
    if ((Screen::Width() < Screen::Height()) == (width < height)) return;
    appWidth.value_ = height;
    appHeight.value_ = width;
}

void ZelunPlugin::ResetAppSize() {
    ResetResolution();
    GetAppWidth();
    GetAppHeight();
}

void ZelunPlugin::ResetResolution() {
    appWidth.Reset();
    appHeight.Reset();
}

// The part of the screen that the game uses: neither too wide nor too high.
Size ZelunPlugin::GetSteamScreenSize() {
    constexpr int WIDEST = 250, HIGHEST = 75; // percent of the other side
    const int width = Screen::Width(), height = Screen::Height(), widest = height * WIDEST / 100;
    const bool isLimited = serviceHooks.hasScreenLimit && serviceHooks.hasScreenLimit();
    if (width > widest && isLimited) return Size(widest, height);
    return width < height * 100 / HIGHEST ? Size(width, width * HIGHEST / 100) : Size(width, height);
}

namespace {

// The ratio, asked of a phone or computed. Phones leave room for the advert.
float FittingRatio(int width, int height, int appWidth, int appHeight) {
    if (native::IsDevice()) {
        const int bottom = lumistra::Config::ADMOB_ENABLE ? -AdMobView::GetAdHeight() : 0;
        return native::Ask<float>("getScaleRatio", 100.0f, width, height, 0, bottom) * ResolutionScale() / 100;
    }
    return std::min(static_cast<float>(appWidth) * 100 / static_cast<float>(width),
                    static_cast<float>(appHeight) * 100 / static_cast<float>(height));
}

} // namespace

float ZelunPlugin::GetScaleRatio(int width, int height) {
    // Workers that lay out texts ask too. The lock is never held while the platform is asked.
    static std::mutex lock;
    static ScaleRatio shared;
    const ScaleRatio last = [] {
        const std::lock_guard guard(lock);
        return shared;
    }();
    const long long frame = engine::Engine::FrameCount();
    const int appWidth = GetAppWidth(), appHeight = GetAppHeight();
    const bool isSame = width == last.width && height == last.height && appWidth == last.appWidth && appHeight == last.appHeight;
    if (isSame && frame == last.frame) return last.ratio;
    const auto side = static_cast<float>((lumistra::Config::LANDSCAPE_GAME ? height : width) * 100);
    if (FepPanel::IsOpen() && last.sideByRatio > 0) return side / last.sideByRatio; // the layout keeps the size that it had

    const float ratio = FittingRatio(width, height, appWidth, appHeight);
    const std::lock_guard guard(lock);
    shared = {width, height, appWidth, appHeight, frame, ratio, side / ratio};
    return ratio;
}

std::string ZelunPlugin::GetPackageName() {
    return PackageName().Get([] { return native::Ask<std::string>("getPackageName", ""); });
}

// If a phone gets stuck here, its log tells in which step.
bool ZelunPlugin::SetClockTime(std::int64_t time, int precision) {
    LogAndroidOnly("[ZelunPlugin.SetClockTime] 1");
    const bool isSet = OnUiThread([&] {
        LogAndroidOnly("[ZelunPlugin.SetClockTime] [RunOnUiThread] 1-1");
        if (!native::IsDevice()) return false;
        LogAndroidOnly("[ZelunPlugin.SetClockTime] [RunOnUiThread] 1-2");
        Utility->Call("setClockTime", time, precision);
        LogAndroidOnly("[ZelunPlugin.SetClockTime] [RunOnUiThread] 1-3");
        return true;
    });
    LogAndroidOnly("[ZelunPlugin.SetClockTime] 2");
    return isSet;
}

// The plugin's clock may be read on any thread, so that nobody waits a frame for the time.
std::int64_t ZelunPlugin::GetClockTime() {
    return native::IsDevice() && Utility ? Utility->Ask<std::int64_t>("getClockTime") : JSystem::CurrentTimeMillis();
}

bool ZelunPlugin::SupportsDepth24() {
    return hasDepth24.Get([] {
        if (!native::IsDevice()) return 1;
        const Ptr<NativeClass> gl = NativeClass::Find("android.opengl.GLES20");
        const auto extensions = gl->Ask<std::string>("glGetString", gl->Get<std::int32_t>("GL_EXTENSIONS"));
        return static_cast<int>(StringEx::ToLowerCase(extensions).find("gl_oes_depth24") != std::string::npos);
    }) != 0;
}

std::string ZelunPlugin::GetModel() {
    if (lumistra::Config::HOST_EDITOR) return "Editor";
    if (!native::IsDevice()) return "Android";
    return OnUiThread([] { return NativeClass::Find("android.os.Build")->Get<std::string>("MODEL"); });
}

bool ZelunPlugin::IsBezelless() {
    constexpr int EDITOR_PIXELS = 1125 * 2436; // a window of this size stands for a phone with a notch
    if (!lumistra::Config::HOST_EDITOR) {
        static const bool isNotched = GetModel() == "CPH1851";
        return isNotched;
    }
    const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance();
    return Screen::Width() * Screen::Height() == EDITOR_PIXELS && !(forms && forms->IsCapturing());
}

std::optional<Array<std::int32_t>> ZelunPlugin::GetSafeArea(bool) {
    if (!IsBezelless()) return std::nullopt;
    const bool isUpright = Screen::Width() < Screen::Height();
    return isUpright ? Array<std::int32_t>{0, 44, 0, 34} : Array<std::int32_t>{44, 0, 44, 21}; // left, top, right, bottom
}

Alignment ZelunPlugin::GetSensorHousing() {
    if (!IsBezelless()) return Alignment::None;
    if (Screen::Width() <= Screen::Height()) return Alignment::Top;
    if (lumistra::Config::HOST_EDITOR) return sensorHousingAlignment_;
    return Screen::GetOrientation() == engine::Orientation::LandscapeLeft ? Alignment::Left : Alignment::Right;
}

bool ZelunPlugin::IsDeviceSoundStopOnResume() {
    static const bool stops = [] {
        for (const char* model : {"SC-56B", "SM-A226B", "SM-A225F", "SM-A225M", "SCV48", "SC-41A", "SM-A415x"}) {
            if (lumistra::Config::GetPlatform().find(model) != std::string::npos) return true;
        }
        return false;
    }();
    return stops;
}

} // namespace lumistra
