/*
 * Passes advert calls by method name to two platform classes that Init looks up. Off a device the
 * platform is not asked, and the answers are null, false or -1, so callers need no test of their
 * own. On a device Init has to run first, as banners and interstitials are made straight through
 * the pointers it sets.
 */
#include "native/AdMobPlugin.h"

#include "engine/Screen.h"
#include "native/ZelunPlugin.h"
#include "services/Log.h"

namespace lumistra {

using engine::NativeClass;

namespace {

// The device is tested first, so off a device the banner is not touched and may be null.
bool AskBanner(const AdMobPlugin::Object& banner, std::string_view question) {
    return OnUiThread([&] { return native::IsDevice() && banner->Ask<bool>(question); });
}

void Tell(const AdMobPlugin::Object& object, std::string_view what) {
    OnUiThread([&] {
        if (native::IsDevice()) object->Call(what);
    });
}

} // namespace

void AdMobPlugin::Init() {
    if (!native::IsDevice()) return;
    AdMobView = NativeClass::Find("zelun.android.plugin.ad.AdMobView");
    Interstitial = NativeClass::Find("zelun.android.plugin.ad.Interstitial");
}

AdMobPlugin::Object AdMobPlugin::CreateAdMobView(int adSize, const std::string& adUnitId, int location) {
    if (Config::PRINT) Log::Info("AdMobPlugin CreateAdMobView(" + adUnitId + ")");
    return OnUiThread([&]() -> Object {
        // Set before the test for a device, so it holds the size last asked for even where no
        // banner comes of it.
        AdSize = adSize;
        if (!native::IsDevice()) return nullptr;
        ZelunPlugin::SetParam("ADMOB_SCREEN_HEIGHT", std::to_string(engine::Screen::Height()));
        return AdMobView->Ask<std::optional<Object>>("createAdMobView", adSize, adUnitId, Config::FULLSCREEN, location)
            .value_or(Object());
    });
}

// The argument is not looked at: the platform class is not told which banner to remove.
void AdMobPlugin::RemoveAdMobView(const Object&) {
    OnUiThread([] {
        if (native::IsDevice()) AdMobView->Call("removeAdMobView");
    });
}

void AdMobPlugin::Start(const Object& banner) {
    Tell(banner, "start");
}
bool AdMobPlugin::IsStart(const Object& banner) {
    return AskBanner(banner, "isStart");
}
bool AdMobPlugin::IsLoad(const Object& banner) {
    return AskBanner(banner, "isLoad");
}

// An exception while the advert is started becomes null, just like a platform that answers with no
// object. GetInterstitialAdState then gives -1 for it, which ends the waiting loops of
// InterstitialAd.
AdMobPlugin::Object AdMobPlugin::LoadInterstitialAd(const std::string& adUnitId) {
    if (!native::IsDevice()) return nullptr;
    return OnUiThread([&]() -> Object {
        try {
            return Interstitial->Ask<std::optional<Object>>("startInterstitialAd", adUnitId).value_or(Object());
        } catch (const std::exception&) {
            return nullptr;
        }
    });
}

int AdMobPlugin::GetInterstitialAdState(const Object& interstitial) {
    if (!native::IsDevice() || !interstitial) return -1;
    return OnUiThread([&] { return interstitial->Ask<std::int32_t>("getState"); });
}

void AdMobPlugin::ShowInterstitialAd(const Object& interstitial) {
    Tell(interstitial, "show");
}

} // namespace lumistra
