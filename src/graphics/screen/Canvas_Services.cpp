// The canvas as the way to the device's browser, vibration and advertising banner.

#include "app/IApplication.h"
#include "engine/UrlOpener.h"
#include "graphics/screen/Canvas.h"
#include "native/AdMobView.h"
#include "native/ZelunPlugin.h"

namespace lumistra {

bool Canvas::OpenBrowser(const std::string& url) {
    lastOpenBrowserFrame_ = IApplication::TotalFrames();
    return engine::UrlOpener::Open(url);
}

void Canvas::Vibrator(std::int64_t ms) {
    Vibrator(Array<std::int64_t>{0, ms});
}
void Canvas::Vibrator(const Array<std::int64_t>& pattern) {
    ZelunPlugin::Vibrator(pattern);
}

void Canvas::RemoveAdMobView() {
    admobView_.reset();
}

} // namespace lumistra
