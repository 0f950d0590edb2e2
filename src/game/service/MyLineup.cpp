/*
 * Picks at random between an advert and the lineup screen at the boot, and logs a failure instead
 * of passing it on. On a first boot it does neither.
 */
#include "game/service/MyLineup.h"

#include "base/JThread.h"
#include "game/frame/FormManager.h"
#include "game/kit/Lib_Random.h"
#include "game/service/LineupForm.h"
#include "services/Log.h"
#include "services/ServiceSettings.h"

namespace lumistra {

void MyLineup::Load_advertise(bool firstBoot) {
    constexpr int ALL = 100, INTERSTITIALS = 66;
    if (firstBoot) return;
    Log::InfoOnFailure("the advert at the start", [this] {
        // With numbers from 0 to 99, 66 of 100 starts try the advert. If that has no id or does
        // not load, the lineup does not step in.
        if (Lib::Random(ALL) < INTERSTITIALS)
            ShowInterstitial();
        else
            ShowLineup();
    });
}

void MyLineup::ShowInterstitial() {
    if (service_settings::INTERSTITIAL_ID.empty()) return;
    InterstitialAd advert;
    InterstitialAd::SetEnabledCountDown(false); // after the constructor, which switches it on for all adverts
    advert.SetAdUnitId(std::string(service_settings::INTERSTITIAL_ID));
    if (advert.Load()) advert.Show();
}

void MyLineup::ShowLineup() {
    constexpr int PAUSE = 10;
    Start(1);
    if (!CheckShowableLineup()) return;
    const Ref<LineupForm> form = New<LineupForm>();
    // Blocks until the form has closed, so it must not run on the thread that steps the forms.
    FormManager::GetInstance()->Push(form);
    while (form->CheckUsable()) JThread::Sleep(PAUSE);
}

} // namespace lumistra
