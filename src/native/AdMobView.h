#pragma once
// The one banner of the program, and the height that it takes from the application.

#include "native/AdMobPlugin.h"

#include <memory>

namespace lumistra {

class AdMobView {
public:
    explicit AdMobView(const AdMobPlugin::Object& banner) { std::atomic_store(&admob_, banner.Shared()); }
    ~AdMobView() { Dispose(); }
    AdMobView(const AdMobView&) = delete;

    void Start() { AdMobPlugin::Start(Banner()); }
    bool IsStart() const { return AdMobPlugin::IsStart(Banner()); }
    bool IsLoad() const { return AdMobPlugin::IsLoad(Banner()); }
    void Dispose();

    static int GetAdHeight();              // pixels of the application's area; from any thread
    static void SetAdmobPosition(int pos); // of the next banner; the present one goes

private:
    static AdMobPlugin::Object Banner() { return AdMobPlugin::Object(std::atomic_load(&admob_)); }

    inline static std::shared_ptr<engine::NativeObject> admob_; // workers that lay out texts read it, too
};

} // namespace lumistra
