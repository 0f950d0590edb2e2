#pragma once
// The one banner of the program, and the height that it takes from the application.

#include "native/AdMobPlugin.h"

namespace lumistra {

class AdMobView {
public:
    explicit AdMobView(AdMobPlugin::Object banner) { admob_ = std::move(banner); }
    ~AdMobView() { Dispose(); }
    AdMobView(const AdMobView&) = delete;

    void Start() { AdMobPlugin::Start(admob_); }
    bool IsStart() const { return AdMobPlugin::IsStart(admob_); }
    bool IsLoad() const { return AdMobPlugin::IsLoad(admob_); }
    void Dispose();

    static int GetAdHeight(); // pixels of the application's area; from any thread
    // The next banner lies there.
    static void SetAdmobPosition(int pos);

private:
    inline static AdMobPlugin::Object admob_;
};

} // namespace lumistra
