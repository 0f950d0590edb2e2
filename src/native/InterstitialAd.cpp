#include "native/InterstitialAd.h"

#include "app/IApplication.h"
#include "base/Hooks.h"
#include "base/JSystem.h"
#include "base/JThread.h"
#include "core/Errors.h"
#include "graphics/context/Graphics.h"
#include "graphics/fonts/Font.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/SurfaceBase.h"
#include "input/surface/SurfaceManagerBase.h"
#include "text/language/Language.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr int LONGEST_LOADING = 20000;
constexpr int POLL_INTERVAL = 10;
constexpr std::int32_t SHADE = static_cast<std::int32_t>(0x80000000), WHITE = -1;

// Puts font and scale back, whatever happens while the notice is drawn.
class NoticeScope {
public:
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

void DrawNotice(Graphics& g, int x, int y, int width, int height, int textX, int textY, const std::string& text) {
    g.SetColor(SHADE);
    g.FillRect(static_cast<float>(x), static_cast<float>(y), static_cast<float>(width), static_cast<float>(height));
    g.SetColor(WHITE);
    g.DrawString(text, static_cast<float>(textX), static_cast<float>(textY));
}

// Of the game's own surface, in screen pixels.
int SurfaceBottom(const Canvas& canvas) {
    const Ptr<SurfaceManagerBase> surfaces = canvas.GetSurfaceManager();
    if (!surfaces || surfaces->GetSurfaceList().empty()) return canvas.GetHeight();
    const SurfaceBase& first = *surfaces->GetSurfaceList().front();
    return first.GetY() + first.GetHeight();
}

} // namespace

std::string InterstitialAd::UnitIdForLanguage(const std::string& adUnitId) {
    if (adUnitId.find('@') == std::string::npos) return adUnitId;
    constexpr std::string_view BLANKS = " \t\r\n";
    const std::string tag = IsJapanese() ? "@ja" : "@en";
    for (std::size_t at = adUnitId.find(tag); at != std::string::npos; at = adUnitId.find(tag, at + 1)) {
        const std::size_t begin = adUnitId.find_first_not_of(BLANKS, at + tag.size());
        if (begin == std::string::npos || begin == at + tag.size() || adUnitId[begin] == '@') continue;
        return adUnitId.substr(begin, adUnitId.find_first_of(std::string(BLANKS) + "@", begin) - begin);
    }
    return {};
}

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
    showLoading_ = GetState() == State::Load;
    AwaitLoading();
    showLoading_ = false;
    if (!object_) return;
    if (isEnabledCountDown_) {
        showCountBegin_ = JSystem::CurrentTimeMillis();
        showCountDown_ = true;
        while (JSystem::CurrentTimeMillis() - showCountBegin_ < COUNTDOWN_MILISECOND) JThread::Sleep(POLL_INTERVAL);
        showCountDown_ = false;
    }
    AdMobPlugin::ShowInterstitialAd(object_);
    while (GetState() == State::Show) JThread::Sleep(POLL_INTERVAL);
    Dispose();
}

void InterstitialAd::Dispose() {
    showLoading_ = showCountDown_ = false;
    object_.Reset();
}

void InterstitialAd::DrawLoading(Graphics& g) {
    const bool isCounting = isEnabledCountDown_ && showCountDown_;
    if (!isCounting && !showLoading_) return;
    const float scale = IApplication::instance_->GetScaleRatio(false);
    const Canvas& canvas = Canvas::GetInstance();
    const int width = ToInt(static_cast<float>(canvas.GetWidth()) * 100 / scale);
    const auto now = JSystem::CurrentTimeMillis();
    try {
        if (isCounting) {
            const NoticeScope scope(g, scale, 9);
            const auto seconds = std::max<std::int64_t>(0, (showCountBegin_ - now + 4000) / 1000);
            const std::string text = Language::LT("広告まで <0>秒", seconds);
            const int boxWidth = g.StringWidth(text) + 20, x = width - boxWidth + 10;
            const int y = ToInt(static_cast<float>(SurfaceBottom(canvas)) * 100 / scale) - 17 - 5;
            DrawNotice(g, x, y, boxWidth, 17, x + 5, y + 4, text);
            g.DrawRect2(static_cast<float>(x), static_cast<float>(y), static_cast<float>(boxWidth), 17);
        } else {
            const NoticeScope scope(g, scale, 10);
            const std::string text = Language::LT("広告読み込み中", "");
            const int textWidth = g.StringWidth(text + "..."), size = g.GetFont().GetHeight();
            const int x = width / 2 - textWidth / 2, y = ToInt(static_cast<float>(canvas.GetHeight()) * 50 / scale) - size / 2;
            DrawNotice(g, x - 12, y - 2, textWidth + 24, size + 4, x, y,
                       text + std::string(static_cast<std::size_t>(now / 200 % 4), '.'));
            g.DrawRect2(static_cast<float>(x - 13), static_cast<float>(y - 3), static_cast<float>(textWidth + 26),
                        static_cast<float>(size + 6));
        }
    } catch (const std::exception&) {
        // The notice is not worth a lost picture.
    }
}

} // namespace lumistra
