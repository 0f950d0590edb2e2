// Device facts. System level, release and depth steer branches of the whole program; see what their callers compare them with
// before changing one.

#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Screen.h"
#include "native/ZelunPlugin.h"
#include "native/desktop/DesktopPlugin.h"
#include "native/desktop/NativeArguments.h"

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <fstream>
#include <map>
#include <memory>

namespace lumistra::native {

using engine::NativeClass;
using engine::Screen;

namespace {

constexpr int GL_EXTENSIONS_NAME = 7939;
constexpr long long BATTERY_INTERVAL = 30000; // milliseconds
constexpr int CHARGING = 2, DISCHARGING = 3;

std::atomic<std::int64_t> clockOffset{0}; // trusted time minus the time since the machine's start

// Percent. Below an upright window's picture stands an advert, whose height comes as a negative bottom.
float ScaleRatio(int designWidth, int designHeight, int /*top*/, int bottom) {
    const auto percent = [](int pixels, int design) { return static_cast<float>(pixels) * 100 / static_cast<float>(design); };
    const int width = Screen::WindowWidth(), height = Screen::WindowHeight();
    return std::min(percent(width, designWidth), percent(width < height ? height + bottom : height, designHeight));
}

std::string FirstLine(const std::filesystem::path& file) {
    std::string line;
    std::getline(std::ifstream(file), line);
    return line;
}

// {state, percent}; without a battery a full one on the charger.
Array<std::int32_t> ReadBattery() {
    std::error_code ignored;
    for (const auto& supply : std::filesystem::directory_iterator("/sys/class/power_supply", ignored)) {
        // Mice and pads have one of their own.
        if (FirstLine(supply.path() / "type") != "Battery" || FirstLine(supply.path() / "scope") == "Device") continue;
        const std::string level = FirstLine(supply.path() / "capacity");
        if (level.empty()) continue;
        return {FirstLine(supply.path() / "status") == "Discharging" ? DISCHARGING : CHARGING, std::atoi(level.c_str())};
    }
    return {CHARGING, 100};
}

Array<std::int32_t> BatteryInfo() {
    static Array<std::int32_t> known;
    static long long readAt = 0;
    const long long now = engine::Clock::BootMillis();
    if (known.IsEmpty() || now - readAt > BATTERY_INTERVAL) {
        known = ReadBattery();
        readAt = now;
    }
    return known;
}

} // namespace

void DesktopPlugin::InstallDevice() {
    NativeClass::Define("android.os.Build$VERSION").Field("SDK_INT", std::int32_t(33)).Field("RELEASE", std::string("13"));
    NativeClass::Define("android.os.Build").Field("MODEL", std::string(engine::Device::Model()));
    NativeClass::Define("android.opengl.GLES20")
        .Field("GL_EXTENSIONS", std::int32_t(GL_EXTENSIONS_NAME))
        .Method("glGetString", Always(std::string("GL_OES_depth24"))); // every picture of this engine has 24 bits of depth

    const auto params = std::make_shared<std::map<std::string, std::string>>();
    NativeClass::Find("zelun.android.plugin.Utility")
        ->Method("setParam", Typed([params](const std::string& key, const std::string& value) { (*params)[key] = value; }))
        .Method("getParam", Typed([params](const std::string& key) { return (*params)[key]; }))
        .Method("isTablet", Always(false))
        .Method("getSystemBarHeight", Always(std::int32_t(0)))
        .Method("getStatusBarHeight", Always(std::int32_t(0)))
        .Method("getStatusBarPosition", Always(std::int32_t(0)))
        .Method("fullscreen", &Nothing)
        .Method("vibrator", &Nothing)
        .Method("getAppWidth", Typed(&Screen::WindowWidth))
        .Method("getAppHeight", Typed(&Screen::WindowHeight))
        .Method("getScaleRatio", Typed(&ScaleRatio))
        .Method("getPackageName", Always(std::string("omvara.lumistra")))
        .Method("setClockTime", Typed([](std::int64_t time) { clockOffset = time - engine::Clock::BootMillis(); }))
        .Method("getClockTime", Typed([] { return std::int64_t(engine::Clock::BootMillis() + clockOffset); }))
        .Method("getBatteryInfo", Typed(&BatteryInfo));

    // The layout reads the sizes of before until it is told.
    Screen::OnSizeChanged([] {
        if (ZelunPlugin::IsInitialised()) ZelunPlugin::ResetAppSize();
    });
}

} // namespace lumistra::native
