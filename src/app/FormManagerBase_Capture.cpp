// Pictures of the screen, for sharing and for stores. The forms stand still while a worker takes them.

#include "app/FormManagerBase.h"
#include "app/IApplication.h"
#include "app/ScreenCapture.h"
#include "base/Hooks.h"
#include "graphics/screen/Canvas.h"
#include "native/ZelunPlugin.h"
#include "services/Config.h"

namespace lumistra {

void FormManagerBase::Capture(Ptr<SurfaceBase> view, const CaptureTables& captureTables, OnCaptureCompleted onCompleted,
                              bool saveToTmpDirectory, bool fullscreen) {
    const auto answer = [=, this](bool isGranted) {
        if (isGranted) Capture2(view, captureTables, onCompleted, saveToTmpDirectory, fullscreen);
        return false; // a refusal needs no explanation
    };
    IApplication::instance_->RequestPermission(IApplication::Permissions::WRITE_EXTERNAL_STORAGE, std::nullopt, false, answer);
}

void FormManagerBase::Capture2(Ptr<SurfaceBase> view, const CaptureTables& captureTables, OnCaptureCompleted onCompleted,
                               bool saveToTmpDirectory, bool fullscreen) {
    if (capturing_) return; // the two would change the screen under each other
    const bool wasPaused = pause_, hadAdverts = Config::ADMOB_ENABLE, wasFullscreen = Canvas::IsFullscreen();
    if (!wasPaused) SetPause(true);
    if (Config::HOST_EDITOR) Config::ADMOB_ENABLE = false;
    if (fullscreen) Canvas::Fullscreen(true);
    capturing_ = true; // from now on the canvas keeps its size
    const auto end = [=, this] {
        if (!wasPaused) SetPause(false);
        capturing_ = false;
        Canvas::Fullscreen(wasFullscreen);
        Canvas::SetAspectRatio();
        if (Config::HOST_EDITOR) Config::ADMOB_ENABLE = hadAdverts;
    };
    const auto take = [=, capture = ScreenCapture(view, saveToTmpDirectory),
                       entries = captureTables.value_or(ScreenCapture::StoreSizes())]() mutable {
        try {
            const std::vector<std::string> files = capture.Run(entries);
            if (onCompleted) onCompleted(files);
        } catch (const std::exception&) {
            ZelunPlugin::ShowToast(ErrorText(std::current_exception()));
        }
        OnUiThread(end);
    };
    JThread(take).Start();
}

} // namespace lumistra
