#pragma once
// A full-screen advert: loaded and shown by blocking calls on a worker thread, with a notice over the picture meanwhile.

#include "core/Utf8.h"
#include "native/AdMobPlugin.h"

#include <atomic>
#include <cstdint>
#include <string>

namespace lumistra {

class Graphics;

class InterstitialAd {
public:
    enum class State { None = -1, Load = 0, Loaded = 1, Show = 2, Close = 3, Error = 10 };
    static constexpr int COUNTDOWN_MILISECOND = 3000;

    InterstitialAd() { isEnabledCountDown_ = true; } // each new advert counts down, unless it is told not to afterwards
    ~InterstitialAd() { Dispose(); }
    InterstitialAd(const InterstitialAd&) = delete;

    void SetAdUnitId(const std::string& adUnitId) { adUnitId_ = UnitIdForLanguage(adUnitId); }
    bool Load(); // waits up to 20 seconds; true also for an advert that failed or is still loading
    State GetState() const { return static_cast<State>(AdMobPlugin::GetInterstitialAdState(object_)); }
    bool IsLoaded() const { return GetState() == State::Loaded || GetState() == State::Show; }
    void Show(); // waits until the player closes it
    void Dispose();

    // The id itself, or out of "@ja id @en id" that of the player's language.
    static std::string UnitIdForLanguage(const std::string& adUnitId);

    static void DisableShowLoading() { showLoading_ = false; }
    static void SetEnabledCountDown(bool enabled) { isEnabledCountDown_ = enabled; }
    static void DrawLoading(Graphics& g);

private:
    void AwaitLoading();

    OptText adUnitId_;
    AdMobPlugin::Object object_;

    // Written by the worker, read at every repaint.
    inline static std::atomic<bool> showLoading_{false}, showCountDown_{false}, isEnabledCountDown_{false};
    inline static std::atomic<std::int64_t> showCountBegin_{0};
};

} // namespace lumistra
