/*
 * Ends the one banner and tells its height through a pointer that is read and written atomically,
 * so GetAdHeight works on a copy that keeps the object alive while another thread disposes of it.
 */
#include "native/AdMobView.h"

#include "graphics/screen/Canvas.h"
#include "native/ZelunPlugin.h"
#include "services/DisplayMetrics.h"

namespace lumistra {

namespace {
constexpr int ADAPTIVE = 4;           // the banner tells its height
constexpr float FIXED_HEIGHT = 50.0f; // at a density of 1
} // namespace

void AdMobView::Dispose() {
    if (!Banner()) return;
    AdMobPlugin::RemoveAdMobView(Banner());
    std::atomic_store(&admob_, {});
}

int AdMobView::GetAdHeight() {
    if (Config::AD_SIZE == ADAPTIVE) {
        const AdMobPlugin::Object banner = Banner();
        return native::ScaledPixels(banner ? banner->Ask<std::int32_t>("getAdHeight") : 0);
    }
    // Worked out once, at the first call: a density of 2 gives 100 device pixels, which are scaled
    // anew each time.
    static const int height = ToInt(FIXED_HEIGHT * DisplayMetrics::Density);
    return native::ScaledPixels(height);
}

void AdMobView::SetAdmobPosition(int pos) {
    ZelunPlugin::PutPreference("ADMOB_POSITION", AsBytes(std::to_string(pos)));
    OnUiThread([] { Canvas::GetInstance().RemoveAdMobView(); });
}

} // namespace lumistra
