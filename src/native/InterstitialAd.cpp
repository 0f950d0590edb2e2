/*
 * Loads and shows a full-screen advert by polling its state on the calling thread, while notices
 * about it are drawn at repaints. Load and Show set static atomic flags around their waits, and
 * DrawLoading reads them to choose between countdown, loading notice and nothing. An id has to be
 * set before Load, which throws without one. Show waits for loading still under way, counts down
 * if that is enabled, and disposes of the advert when it is no longer shown.
 */
#include "native/InterstitialAd.h"

#include "app/IApplication.h"
#include "base/Hooks.h"
#include "base/JSystem.h"
#include "base/JThread.h"
#include "engine/DebugLog.h"
#include "graphics/context/Graphics.h"
#include "graphics/fonts/Font.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/SurfaceBase.h"
#include "input/surface/SurfaceManagerBase.h"
#include "text/language/Language.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr int LONGEST_LOADING = 20000; // ms
constexpr int POLL_INTERVAL = 10;      // ms

// Puts font and scale back, whatever happens while the notice is drawn: what follows it counts in pixels of the screen.
class NoticeScope {
public:
    // The old scale is read in the initialiser list, before the body changes it.
    NoticeScope(Graphics& g, float scale, int fontSize) : g_(g), scale_(g.GetScale()) {
        g_.Scale(scale);
        g_.PushFont(fontSize);
    }
    ~NoticeScope() {
        g_.PopFont();
        g_.Scale(scale_);
    }

private:
    Graphics& g_;
    const float scale_;
};

// A dark field for a text, with a white frame that lies so far around it.
void DrawField(Graphics& g, float x, float y, int width, int height, int margin) {
    constexpr std::int32_t SHADE = static_cast<std::int32_t>(0x80000000);
    const auto around = static_cast<float>(margin);
    const auto fullWidth = static_cast<float>(width), fullHeight = static_cast<float>(height);
    g.FillRect(x, y, fullWidth, fullHeight, SHADE);
    g.DrawRect2(x - around, y - around, fullWidth + 2 * around, fullHeight + 2 * around, Graphics::WHITE);
}

// Of the game's own surface, in screen pixels.
int SurfaceBottom(const Canvas& canvas) {
    const Ptr<SurfaceBase> surface = SurfaceManagerBase::FirstSurface();
    return surface ? surface->GetY() + surface->GetHeight() : canvas.GetHeight();
}

// Both notices are drawn at the game's scale, which is in percent: pixels of the screen are divided by it.

// In the lower right corner of the game; its right edge lies outside.
void DrawCountDown(Graphics& g, std::int64_t elapsed) {
    constexpr int FONT = 9, HEIGHT = 17, BELOW = 5, OUTSIDE = 10, AROUND_TEXT = 20, TEXT_LEFT = 5, TEXT_TOP = 4, SECOND = 1000;
    const float scale = IApplication::instance_->GetScaleRatio(false);
    const NoticeScope scope(g, scale, FONT);
    // A begun second counts as a whole one: after 1500 ms (3000 - 1500 + 1000) / 1000 gives 2,
    // after 2999 ms it gives 1. The lower bound of 0 keeps a late repaint from showing a negative
    // number.
    const auto seconds = std::max<std::int64_t>(0, (InterstitialAd::COUNTDOWN_MILISECOND - elapsed + SECOND) / SECOND);
    const std::string text = Language::LT("広告まで <0>秒", seconds);
    const Canvas& canvas = Canvas::GetInstance();
    const int width = g.StringWidth(text) + AROUND_TEXT;
    // At a scale of 200 a canvas 1280 pixels wide measures 1280 * 100 / 200 = 640. A field 100
    // wide then starts at 640 - 90 = 550 and ends 10 beyond the edge.
    const float x = static_cast<float>(canvas.GetWidth()) * 100 / scale - static_cast<float>(width - OUTSIDE);
    const float y = static_cast<float>(SurfaceBottom(canvas)) * 100 / scale - (HEIGHT + BELOW);
    DrawField(g, x, y, width, HEIGHT, 0);
    g.DrawString(text, x + TEXT_LEFT, y + TEXT_TOP, Graphics::ANCHOR_LEFT_TOP, Graphics::WHITE);
}

// In the middle of the screen, with 0 to 3 dots that come and go.
void DrawLoadingNotice(Graphics& g, std::int64_t now) {
    constexpr int FONT = 10, BESIDE = 12, ABOVE = 2, DOT_MILLIS = 200, DOTS = 4;
    const float scale = IApplication::instance_->GetScaleRatio(false);
    const NoticeScope scope(g, scale, FONT);
    const std::string text = Language::LT("広告読み込み中", "");
    // Measured with all three dots, so that field and text keep their place while the dots change.
    const int width = g.StringWidth(text + "..."), height = g.GetFont().GetHeight();
    const Canvas& canvas = Canvas::GetInstance();
    const float x = static_cast<float>(canvas.GetWidth()) * 50 / scale - static_cast<float>(width / 2);
    const float y = static_cast<float>(canvas.GetHeight()) * 50 / scale - static_cast<float>(height / 2);
    DrawField(g, x - BESIDE, y - ABOVE, width + 2 * BESIDE, height + 2 * ABOVE, 1);
    // One dot more every 200 ms: at 450 ms 450 / 200 % 4 gives 2, and at 800 ms 4 % 4 starts again
    // with none.
    const auto dots = static_cast<std::size_t>(now / DOT_MILLIS % DOTS);
    g.DrawString(text + std::string(dots, '.'), x, y, Graphics::ANCHOR_LEFT_TOP, Graphics::WHITE);
}

} // namespace

std::string InterstitialAd::UnitIdForLanguage(const std::string& adUnitId) {
    if (adUnitId.find('@') == std::string::npos) return adUnitId;
    constexpr std::string_view BLANKS = " \t\r\n";
    const std::string tag = IsJapanese() ? "@ja" : "@en";
    // Looks at each place where the tag stands, since an earlier one may be the start of a longer
    // tag or have no id behind it.
    for (std::size_t at = adUnitId.find(tag); at != std::string::npos; at = adUnitId.find(tag, at + 1)) {
        const std::size_t tagEnd = at + tag.size(), begin = adUnitId.find_first_not_of(BLANKS, tagEnd);
        const bool isLongerTag = begin == tagEnd; // such as "@jap"
        const bool hasNoId = begin == adUnitId.npos || adUnitId[begin] == '@';
        if (isLongerTag || hasNoId) continue;
        // For "@ja abc @en xyz" and a Japanese player begin is 4 and the next blank is at 7, so
        // "abc" comes out. An id at the very end finds no stop, and substr then takes all that is
        // left.
        return adUnitId.substr(begin, adUnitId.find_first_of(std::string(BLANKS) + "@", begin) - begin);
    }
    // There are tags, but no id for this language: the answer is empty, not the raw text.
    return {};
}

// Ends as soon as the state is anything but Load. That includes an error and a missing object,
// whose state is -1, so callers have to look at the outcome themselves.
void InterstitialAd::AwaitLoading() {
    const std::int64_t start = JSystem::CurrentTimeMillis();
    while (GetState() == State::Load && JSystem::CurrentTimeMillis() - start <= LONGEST_LOADING) JThread::Sleep(POLL_INTERVAL);
}

bool InterstitialAd::Load() {
    if (!adUnitId_) throw ArgumentException("広告IDが未設定");
    showLoading_ = true;
    object_ = AdMobPlugin::LoadInterstitialAd(*adUnitId_);
    AwaitLoading();
    showLoading_ = false;
    return object_ != nullptr;
}

void InterstitialAd::Show() {
    // Load may have given up after its 20 seconds with the advert still loading. Then the notice
    // comes up again and the wait starts anew; otherwise neither happens.
    showLoading_ = GetState() == State::Load;
    AwaitLoading();
    showLoading_ = false;
    if (!object_) return;
    if (isEnabledCountDown_) {
        // Stored before the flag is raised, so a repaint that sees the flag does not reckon with
        // the start of an earlier countdown.
        showCountBegin_ = JSystem::CurrentTimeMillis();
        showCountDown_ = true;
        while (JSystem::CurrentTimeMillis() - showCountBegin_ < COUNTDOWN_MILISECOND) JThread::Sleep(POLL_INTERVAL);
        showCountDown_ = false;
    }
    AdMobPlugin::ShowInterstitialAd(object_);
    while (GetState() == State::Show) JThread::Sleep(POLL_INTERVAL);
    // Drops the object, so an advert is shown once and the next Show needs another Load.
    Dispose();
}

// The flags are static, so this takes down the notice of any other advert, too.
void InterstitialAd::Dispose() {
    showLoading_ = showCountDown_ = false;
    object_.Reset();
}

void InterstitialAd::DrawLoading(Graphics& g) {
    try {
        // The setting is asked again here: switching the countdown off midway hides the notice,
        // but Show still waits out its 3 seconds.
        if (isEnabledCountDown_ && showCountDown_)
            DrawCountDown(g, JSystem::CurrentTimeMillis() - showCountBegin_);
        else if (showLoading_)
            DrawLoadingNotice(g, JSystem::CurrentTimeMillis());
    } catch (const std::exception&) {
        engine::Failures::Report("drawing the notice of an advert");
    }
}

} // namespace lumistra
