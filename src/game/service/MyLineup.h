#pragma once
// What the boot may show before the title: an advert, or one of the maker's other games. Without either it goes on at once.

#include "core/Ref.h"
#include "native/InterstitialAd.h"
#include "online/LineupManager.h"

namespace lumistra {

class MyLineup : public LineupManager {
public:
    static Ptr<MyLineup> GetInstance() { return static_cast<MyLineup*>(LineupManager::GetInstance().Get()); }

    // On the boot's worker, which waits until the player has seen it. Nobody's very first start is interrupted.
    void Load_advertise(bool firstBoot);

private:
    static void ShowInterstitial();
    void ShowLineup();
};

} // namespace lumistra
