#pragma once
// The advertising classes of the platform. On this desktop there is a banner without height and never an interstitial.

#include "core/Ref.h"
#include "engine/NativeClass.h"

#include <string>

namespace lumistra {

class AdMobPlugin {
public:
    using Object = Ref<engine::NativeObject>;

    inline static Ptr<engine::NativeClass> AdMobView, Interstitial;
    inline static int AdSize = 0; // of the last banner

    static void Init();

    static Object CreateAdMobView(int adSize, const std::string& adUnitId, int location);
    static void RemoveAdMobView(const Object& banner);
    static void Start(const Object& banner);
    static bool IsStart(const Object& banner);
    static bool IsLoad(const Object& banner);
    static void ResetAdMobView() {}
    static void SetWeakOmit(bool flag) { weakOmit_ = flag; }

    static Object LoadInterstitialAd(const std::string& adUnitId);
    static int GetInterstitialAdState(const Object& interstitial); // -1 without one
    static void ShowInterstitialAd(const Object& interstitial);

private:
    inline static bool weakOmit_ = false;
};

} // namespace lumistra
