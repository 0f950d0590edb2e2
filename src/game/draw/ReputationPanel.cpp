// The pictures of fame: a trophy that is won, and the bar that fills up.

#include "game/draw/Panels.h"

#include "ContentIds.h"
#include "core/Rgb.h"
#include "game/draw/BottomBar.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/Overlay.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/FameSign.h"
#include "game/frame/WindowTools.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/tables/TrophyData.h"

#include <algorithm>

namespace lumistra {

namespace {

using namespace content;

constexpr int FAME = RESCOM_SEB_NUMBER09;

// --- The bar that shows a gain

void DrawGauge(Graphics& g, int right, int top, int value, bool isNewRank, int count) {
    constexpr int HEIGHT = 15, BLINK = 12;
    const int rest = value % Reputation::CHREPUTATION_VALUE;
    const bool isFull = isNewRank || (rest == 0 && value != 0); // before the next hundred begins
    const int height = isFull ? HEIGHT : RuleMath::RateConvert(rest, 0, Reputation::CHREPUTATION_VALUE - 1, 0, HEIGHT);
    const bool isBright = isNewRank && count % BLINK < BLINK / 2;
    g.DrawRect(right - 6, top, 4, HEIGHT + 1, isBright ? Rgb(0x54FFFF) : Rgb(0x8000FF));
    g.FillRect(right - 5, top + 1, 3, HEIGHT, Graphics::BLACK);
    g.FillRect(right - 5, top + 1 + HEIGHT - height, 3, height, Graphics::YELLOW);
}

// Three slots that fill up to the next turn of the roulette.
void DrawTurns(Graphics& g, int right, int bottom, int value, bool isNewTurn) {
    constexpr int SLOT = 10, WIDTH = 18, HEIGHT = 7, FILL = 16;
    const int filled = isNewTurn ? Reputation::ROULETTE_VALUE : value % Reputation::ROULETTE_VALUE;
    for (int i = 0; i < 3; ++i) {
        const int x = right - 59 + 19 * i, y = bottom - 8;
        const int fill = RuleMath::RateConvert(filled - SLOT * i, 0, SLOT, 0, FILL);
        const bool isFull = filled >= SLOT * (i + 1);
        WindowDrawing::DrawComImage(g, RESCOM_IMG_METER_REPUTATION, x, y, {isFull ? WIDTH : 0, 0, WIDTH, HEIGHT});
        if (!isFull && fill > 0)
            WindowDrawing::DrawComImage(g, RESCOM_IMG_METER_REPUTATION, x + 1, y, {WIDTH + 1, 0, fill, HEIGHT});
    }
}

// The columns `from` to `to` of the trophy's own picture, added to it as light. Those outside the picture are left out.
void DrawShine(Graphics& g, int px, int py, const Seb& seb, const Ref<Image>& image, int frame, int from, int to, int alpha) {
    const Sprite sprite = seb.GetSprite(frame, 0);
    const int left = std::max(from, 0), width = std::min(to, static_cast<int>(sprite.W)) - left;
    if (width <= 0) return;
    g.PushRenderMode(Graphics::OP_ADD, alpha, 255);
    g.DrawImage(image, static_cast<float>(px) + sprite.X + static_cast<float>(left), static_cast<float>(py) + sprite.Y,
                static_cast<int>(sprite.U) + left, static_cast<int>(sprite.V), width, static_cast<int>(sprite.H));
    g.PopRenderMode();
}

// A stripe of light runs over the trophy from left to right, again and again: a wide faint band with a narrow bright one in it.
// Both are widest in the middle of the trophy.
void DrawShiningTrophy(Graphics& g, int px, int py, int updateCnt, int trophy_id) {
    struct Band {
        int narrowest, widest; // pixels
        int repeats, alpha;    // drawn several times it is brighter
    };
    constexpr Band BANDS[] = {{1, 4, 1, 128}, {1, 2, 5, 255}};
    constexpr int PAUSE = 20, PERIOD = 66, SPEED = 4; // steps before the first run and from run to run; pixels a step
    WindowDrawing::DrawComSeb(g, px, py, RESCOM_SEB_ICON_TROPHY, trophy_id);
    const Ref<Seb>& seb = WindowDrawing::GetComSeb(RESCOM_SEB_ICON_TROPHY);
    if (!seb) return;
    const int half = static_cast<int>(seb->GetSprite(trophy_id, 0).W) / 2;
    // The middle of the stripe, from the trophy's left edge. During the pauses it lies outside and nothing of it shows.
    const int light = (updateCnt - PAUSE) % PERIOD * SPEED - 2 * SPEED;
    for (const Band& band : BANDS) {
        const int width = light < half ? RuleMath::Easing(band.narrowest, band.widest, half, light, 0)
                                       : RuleMath::Easing(band.widest, band.narrowest, half, light - half, 0);
        for (int i = 0; i < band.repeats; ++i)
            DrawShine(g, px, py, *seb, WindowDrawing::GetComImage(RESCOM_IMG_ICON_TROPHY), trophy_id, light - width / 2,
                      light + width / 2, band.alpha);
    }
}

// The bar slides in from the right edge, and out again.
int SlideOf(int phase, int count) {
    constexpr int OUT = 63;
    if (phase == Reputation::STOREREPUTATIONANIME2_00_APPEAR)
        return RuleMath::RateConvert(count, 0, Reputation::STOREREPUTATION_ANIME2.front(), OUT, 0);
    if (phase == Reputation::STOREREPUTATIONANIME2_08_LEAVING)
        return RuleMath::RateConvert(count, 0, Reputation::STOREREPUTATION_ANIME2.back(), 0, OUT);
    return 0;
}

} // namespace

void DrawAchievement(Graphics& g, const Reputation& reputation, int top) {
    if (reputation.historyAchieveList_.empty()) return;
    const auto& banner = reputation.historyAchieveList_.front();
    const TrophyData& trophy = AppData::GetInstance().tables.trophyData_[banner.trophy];
    const int term = banner.term, count = banner.count;
    const std::string text = trophy.GetMessage(term);
    constexpr int CAP = 24, HEIGHT = 22, END = 2; // of the banner's picture
    const int body = WindowTools::Get_strLen(g, text, 12) + 10, width = CAP + body + END, right = GetOverlayArea().width;
    const auto& [arrival, departure, end] = Reputation::HA_ANIME;
    const int x = count < departure ? RuleMath::RateConvert(count, 0, arrival, right, right - width)
                                    : RuleMath::RateConvert(count, departure, end, right - width, right);
    BottomBar::Draw_repeatImg(
        g, *WindowDrawing::GetComImage(RESCOM_IMG_ACHIEVEMENT), CAP,
        {{{x, top, 0, 0, CAP, HEIGHT}, {x + CAP, top, CAP + 1, 0, body, HEIGHT}, {x + CAP + body, top, 72, 0, END, HEIGHT}}});
    WindowDrawing::DrawComImage(g, RESCOM_IMG_ACHIEVEMENT_LABEL, x, top - 7);
    DrawShiningTrophy(g, x + 12, top + 19, std::max(count - arrival, 0), TrophyData::TROPHYICON.at(trophy.GetTrophyIndex(term)));
    WindowDrawing::DrawComImage(g, RESCOM_IMG_WND_GET, x - 2, top + 17);
    g.DrawString2(text, x + 29, top + 5, WindowTools::LEFT, WindowTools::SC_WINDOW_BLACK);
    AddSkipTouch(g, x, top, body, HEIGHT, {10, 0, 10, 10});
}

void DrawReputationUp(Graphics& g, const Reputation& reputation, int bottom) {
    const auto& bar = reputation.rise_;
    if (bar.isShown != 1) return;
    constexpr int HEIGHT = 40, WITH_HOP = 51;
    const OverlayArea area = GetOverlayArea();
    const int phase = bar.animation, count = bar.animationCount;
    const int shown = bar.shown, start = bar.start, gain = bar.added;
    const int right = area.Right() + SlideOf(phase, count);
    const auto hasPassed = [&](int step) { return shown / step != start / step; };
    const bool isJumping =
        phase == Reputation::STOREREPUTATIONANIME2_02_JAMP || phase == Reputation::STOREREPUTATIONANIME2_04_JAMP;

    g.ClipRect(area.Left(), bottom - WITH_HOP, area.Right() - area.Left(), WITH_HOP);
    constexpr int DIGIT = 10, USUAL_DIGITS = 4, USUAL_WIDTH = 69;
    const int room = gain >= 100 ? DIGIT : 0; // for the third digit of the gain
    const int width = USUAL_WIDTH + std::max(DIGIT * (NumberDrawing::GetFig(shown) - USUAL_DIGITS) + room, 0);
    const int left = right - width, top = bottom - HEIGHT;
    g.DrawRect(left, top, width - 1, HEIGHT - 1, Rgb(0xFFD652));
    g.FillRect(left + 1, top + 1, width - 2, HEIGHT - 2, Rgb(0xFFB429));
    constexpr int SIGN = 49, STAR = 26, GAIN = 28, TOTAL = 29; // from the right edge
    DrawFameSign(g, right - SIGN, top);
    const int hop = isJumping ? ToInt(RuleMath::GetParabolaValue(5, 6, count)) : 0;
    WindowDrawing::DrawComImage(g, RESCOM_IMG_EF_REPUTATIONUP, right - STAR, top - hop, {23, 0, 18, 19});
    NumberDrawing::Draw_plusValue(g, right - GAIN - room, bottom - 19, gain, LIGHT_DIGITS, Graphics::ANCHOR_LEFT);
    NumberDrawing::DrawNumImage(g, FAME, shown, right - TOTAL - room, bottom - 20, 0, Graphics::ANCHOR_RIGHT);
    DrawGauge(g, right, top + 2, shown, hasPassed(Reputation::CHREPUTATION_VALUE), count);
    DrawTurns(g, right, bottom, shown, hasPassed(Reputation::ROULETTE_VALUE));
    g.PopClip();
}

} // namespace lumistra
