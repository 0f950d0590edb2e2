// What shows over a person's head: gauges, money, and the small effects of buying and working.

#include "game/draw/Person.h"

#include "ContentIds.h"
#include "core/Rgb.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/SpeechBalloon.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/WindowTools.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"

#include <algorithm>

namespace lumistra {
namespace {

using namespace content;
constexpr int CENTER = Graphics::ANCHOR_CENTER, RIGHT = Graphics::ANCHOR_RIGHT;

// A piece of a common picture, repeated over a width.
void DrawStrip(Graphics& g, int img, Rect piece, int x, int y, int width) {
    // The last piece is cut to what remains: a piece of 14 over a width of 25 gives 14 and then
    // 11. A width of 0 or less paints nothing.
    for (const int longest = piece.Width; width > 0; width -= longest, x += longest) {
        piece.Width = std::min(longest, width);
        WindowDrawing::DrawComImage(g, img, x, y, piece);
    }
}

// --- Effects, at the person's drawing point. Those that rise or hop begin quickly and stop.

void DrawHeart(Graphics& g, int count, int kind, int x, int y) {
    constexpr int HOP = 30, TIME = MapEffects::EFTIME_HEART[0];
    // The arc is laid out for longer than TIME and the count is held at TIME, so the heart stops
    // at about 70 percent of its hop and stays there instead of landing.
    const int lift = static_cast<int>(RuleMath::GetParabolaValue(HOP, TIME * 100 / 70, std::min(count, TIME)));
    WindowDrawing::DrawComSeb(g, x, y - lift - 10, RESCOM_SEB_HEART_FLYING, kind);
}

int RiseOf(int height, int count) {
    constexpr int TIME = MapEffects::EFF_MINISTATISFYPOINT_TIEM[0];
    // Of an arc twice as long as TIME only the rising half is used. It reaches its top just when
    // the fixed height takes over, so there is no jump.
    return count < TIME ? static_cast<int>(RuleMath::GetParabolaValue(static_cast<float>(height), 2 * TIME, count)) : height;
}

void DrawPoints(Graphics& g, int count, int points, int x, int y) {
    constexpr int DIGIT = 7, HEART = 19;
    const int rise = RiseOf(10, count);
    // Number and heart are centred together. Three digits take 3 * 7 + 19 = 40, so half is 20: the
    // heart goes to x - 12 and the number ends at x + 20.
    const int half = (DIGIT * NumberDrawing::GetFig(points) + HEART) / 2;
    WindowDrawing::DrawComSeb(g, x - half + 8, y - rise - 23, RESCOM_SEB_HEART_FLYING, 0);
    NumberDrawing::DrawNumImage(g, RESCOM_SEB_NUMBER04, points, x + half, y - rise - 28, 0, RIGHT);
}

void DrawInterestHeart(Graphics& g, int count, int color, int x, int y) {
    const int rise = RiseOf(MapEffects::EFFECT_DATA[MapEffects::EFID_NOTEONESELF].distance, count);
    Icons::Draw_icon(g, x - 7, y - rise - 32, Icons::ICON_NOTE, color);
}

void DrawWalletItem(Graphics& g, int count, int x, int y) {
    const int step = MapEffects::FrameAt(MapEffects::EFF_WALLETITEM_TIME, count);
    WindowDrawing::DrawEffectSeb(g, x, y - 8, RESEFFECT_SEB_EFF_WALLETITEM, MapEffects::EFF_WALLETITEM_FRAME[step]);
}

void DrawEffects(Graphics& g, const Human& human, int x, int y) {
    for (const HumanEffect& effect : human.effect_) {
        // Names are bound to the slots by position, so the order and number of elements in v must
        // match this list. Which of heart and value matters depends on the kind.
        const auto [kind, count, fromX, fromY, speed, heart, value, value2, value3] = effect.v;
        // An effect with a negative count stays in the list but does not show yet.
        if (count < 0) continue;
        switch (kind) {
        case MapEffects::EFID_GETMONEY: NumberDrawing::Draw_moneyBill(g, DARK_DIGITS, x, y - 36, value, 1, CENTER); break;
        case MapEffects::EFID_HEART: DrawHeart(g, count, heart, x, y); break;
        case MapEffects::EFID_DAMAGE:
            // Two counts for each frame, then the last one is held: 0 and 1 give frame 0, 2 and 3
            // give 1, and 4 or more give 2.
            WindowDrawing::DrawComSeb(g, x, y - 14, RESCOM_SEB_EFF_DAMAGE, std::min(count / 2, 2));
            break;
        case MapEffects::EFID_MISS: WindowDrawing::DrawComSeb(g, x, y - 14, RESCOM_SEB_EFF_MISS, std::min(count / 2, 2)); break;
        case MapEffects::EFID_MINISATISFYPOINT: DrawPoints(g, count, value, x, y); break;
        case MapEffects::EFID_NOTEONESELF: DrawInterestHeart(g, count, value, x, y); break;
        case MapEffects::EFID_WALLETITEM: DrawWalletItem(g, count, x, y); break;
        default: break;
        }
    }
}

// --- Gauges

// It fills anew, in another colour, for each hundred of interest, and stays full beyond the last one.
void DrawInterestMeter(Graphics& g, int x, int y, int interest) {
    constexpr int IMG = RESCOM_IMG_INTEREST, FULL = 10;
    constexpr int BANDS = 10, BAND = 9, LAST_BAND = 46; // where the colours lie in the picture
    // These values stand for interest above 500: a full meter in the colour of the fifth band,
    // which begins at 10 + 9 * 4 = 46.
    int height = FULL, sx = LAST_BAND;
    // Only the first hundred can show an empty meter; the later ones start with a height of 1.
    if (interest <= 100) {
        height = RuleMath::RateConvert(interest, 0, 100, 0, FULL);
        sx = BANDS;
    } else if (interest <= 500) {
        // Subtracting 1 keeps a full hundred in its own band. 200 gives 99 and thus the full
        // height at sx 19, while 201 gives 0, so height 1 at sx 28.
        height = RuleMath::RateConvert((interest - 1) % 100, 0, 99, 1, FULL);
        sx = BANDS + BAND * ((interest - 1) / 100);
    }
    WindowDrawing::DrawComImage(g, IMG, x, y, {0, 0, 9, 13});
    // The slice is taken from the lower end of the band and its bottom stays at y + 11, so the
    // meter fills upwards. A height of 4 copies rows 7 to 10.
    if (height > 0) WindowDrawing::DrawComImage(g, IMG, x + 1, y - height + 11, {sx, 11 - height, 7, height});
}

void DrawInterest(Graphics& g, const Human& human, int x, int y) {
    // The meter is 9 wide, so 5 and -14 are mirror images: it covers 5 to 14 on one side of the
    // person or -14 to -5 on the other.
    constexpr HumanTables::Offset PLACES[FACINGS] = {{5, -28}, {5, -28}, {-14, -28}, {-14, -28}};
    constexpr int HOP = 3, HOP_TIME = Human::BUYINTERESTMETER_ANIME[0];
    const int count = human.interest_.stateCount;
    // Hops once when the count starts; afterwards the lift is 0 and the meter stands still.
    const int lift = count < HOP_TIME ? static_cast<int>(RuleMath::GetParabolaValue(HOP, HOP_TIME, count)) : 0;
    const HumanTables::Offset place = PLACES[human.direct_];
    DrawInterestMeter(g, x + place.x, y + place.y - lift, human.interest_.value);
}

void DrawInviteHeart(Graphics& g, const Human& human, int x, int y) {
    const auto& heart = *human.inviteHeart_;
    // The number shows the old value until the animation starts, runs from old to new during it,
    // and stays at the new one while waiting. DrawOverlays has checked that the heart exists.
    int value = heart.state == Human::HEARTSTATE_3_WAIT ? heart.to : heart.from;
    if (heart.state == Human::HEARTSTATE_2_ADDANIME)
        value = RuleMath::RateConvert(heart.stateCount, 0, Human::HEART_ANIME[heart.state], heart.from, heart.to);
    NumberDrawing::Draw_heart02(g, x, y - 40, value, human.GetGuestData().GetInviteExp(), CENTER);
}

// The dish that a waiter brings, and how many of it.
void DrawDish(Graphics& g, const Human& clerk, int x, int y) {
    // The balloon grows by 8 for each digit, and icon and number move apart by 4 each. Two digits
    // give a width of 46, the icon at x - 23 and the number's right edge at x + 24. The caller
    // makes sure that cookBring_ is set.
    const int portions = clerk.cookBring_->count, digits = NumberDrawing::GetFig(portions);
    const GoodsData& dish = AppData::GetInstance().tables.goodsData_[clerk.cookBring_->dish];
    const auto icon = dish.GetIconDrawInfo(GoodsData::IN_WINDOWS);
    NumberDrawing::Draw_fukidashiBack(g, 8 * digits + 30, x, y - 38);
    Icons::Draw_icon(g, x - (4 * digits + 15), y - 38, icon[GoodsData::ICONINFOIDX_ICONID], icon[GoodsData::ICONINFOIDX_INDEX]);
    NumberDrawing::Draw_multiValue(g, x + 4 * digits + 16, y - 34, portions, DARK_DIGITS, RIGHT);
}

// The inner length of the bar. Callers scale to it, and a larger width would make the empty part
// negative.
constexpr int STAMINA_WIDTH = 26;

// The clerk's face with a bar that is filled up to a width, the gain, and sparkles for as long as the count is low.
void DrawStamina(Graphics& g, const Ref<GuestData>& clerk, int x, int y, int count, int gain, int width) {
    constexpr int RIM = Rgb(0xF6F6F6), FRAME = Rgb(0x27354A), GREEN = Rgb(0x53FF00), EMPTY = Rgb(0x446468);
    WindowDrawing::DrawComImage(g, RESCOM_IMG_RESTBAR00, x - 19, y - 11, {0, 0, 17, 17});
    NumberDrawing::DrawNumImage(g, RESCOM_SEB_NUMBER11, gain, x + 14, y - 10, 0, CENTER);
    // Each rectangle leaves a border of the one before: 30 by 6, then 28 by 4, then two rows of 26
    // shared by the green and the empty part. A width of 10 leaves 16 empty.
    g.FillRect(x - 1, y - 1, STAMINA_WIDTH + 4, 6, RIM);
    g.FillRect(x, y, STAMINA_WIDTH + 2, 4, FRAME);
    g.FillRect(x + 1, y + 1, width, 2, GREEN);
    g.FillRect(x + width + 1, y + 1, STAMINA_WIDTH - width, 2, EMPTY);
    WindowTools::Draw_charaClip2(g, x - 18, y - 13, clerk, TO_THE_RIGHT, 15, 18);

    if (count >= MapEffects::EFF_RECOVER01_TIME.back()) return;
    WindowDrawing::DrawEffectSeb(g, x - 9, y + 9, RESEFFECT_SEB_EFF_RECOVER01,
                                 MapEffects::FrameAt(MapEffects::EFF_RECOVER01_TIME, count));
}

// Stamina that an object of the back yard gives back, as a share of the most that the clerk can have.
void DrawRecovery(Graphics& g, const Human& clerk, int x, int y) {
    const auto [rested, appeared, fills, full, end] = clerk.GetClerkRoomRecoverTime();
    const auto& recover = clerk.recovery_;
    const int count = recover.stateCount; // begins when the rest is over, at `rested`
    // The marks are counted from the start of the rest but this count from its end, so `rested` is
    // taken off. With marks 100, 120 and 160, the value moves from old to new between counts 20
    // and 60.
    const int shown = RuleMath::RateConvert(count, fills - rested, full - rested, recover.from, recover.to);
    // The most that the clerk can have fills the bar, so half of it gives 13 of 26.
    const int width = RuleMath::RateConvert(shown, 0, clerk.GetGuestData().GetParam(GuestData::PARAM_PHYSICAL), 0, STAMINA_WIDTH);
    DrawStamina(g, clerk.clerkData_, x - 5, y - 27, count, recover.added, width);
}

} // namespace

int WalletBarWidth(const Human& guest) {
    // A wallet that began with 100 gets a bar of 10, one with 100000 a bar of 30, and one with
    // 50050 lies halfway at 20. The starting sum counts, so the bar keeps its length while money
    // is spent.
    return static_cast<int>(RuleMath::RateConvert<std::int64_t>(guest.wallet_.initial, 100, 100000, 10, 30));
}

void DrawWalletBar(Graphics& g, const Human& guest, int x, int y) {
    constexpr int IMG = RESCOM_IMG_WALLETBAR, PIECE = 14;
    // A width of 20 puts the left end at x - 10, the strip from x - 9 to x + 9 and the right end
    // at x + 10.
    const int width = WalletBarWidth(guest), left = x - width / 2;
    const int filled = RuleMath::RateConvert(guest.wallet_.value, 0, guest.wallet_.initial, 0, width - 1);
    DrawStrip(g, IMG, {1, 0, PIECE, 4}, left + 1, y, width - 1);
    // Painted over the empty strip, one row lower, for the share of the starting sum that is left.
    DrawStrip(g, IMG, {1, 4, PIECE, 2}, left + 1, y + 1, filled);
    WindowDrawing::DrawComImage(g, IMG, left, y, {0, 0, 1, 4});
    WindowDrawing::DrawComImage(g, IMG, x + width / 2, y, {15, 0, 1, 4});
}

void DrawExperience(Graphics& g, const Human& human, int x, int y) {
    constexpr int FULL = 34, YELLOW = Rgb(0xFFFF00), MAX_LEVEL = 999;
    const GuestData& data = human.GetGuestData();
    // At the highest level the bar is simply full, and no experience for a next level is asked
    // for. Below it, the bar is the share of what the next level costs.
    const int width =
        data.lv_ >= MAX_LEVEL ? FULL : RuleMath::RateConvert(human.exp_.shown, 0, data.GetFavorLvUpExp(data.lv_), 0, FULL);
    WindowDrawing::DrawComImage(g, RESCOM_IMG_WND_EXP, x - 24, y - 47);
    g.FillRect(x - 22, y - 30, width, 4, YELLOW);
    Icons::Draw_icon(g, x - 3, y - 47, Icons::ICON_NICO, human.GetNicoIconIndex());
    if (human.exp_.state == Experience::EXPSTATE_3_DISPADD)
        NumberDrawing::Draw_plusValue(g, x + 18, y - 34, human.exp_.gathered, LIGHT_DIGITS, RIGHT);
}

// First the rest itself fills a bar, then the stamina that it gives back, as a share of the gain.
void DrawRest(Graphics& g, const Human& clerk, int x, int y, int count) {
    constexpr int PINK = Rgb(0xFF5398);
    const auto [rested, appeared, fills, full, end] = clerk.GetClerkRoomRecoverTime();
    // The count includes the rest itself, unlike the one in DrawRecovery. Up to `rested` a pink
    // bar grows to 30 and nothing about the gain is shown.
    if (count < rested) {
        WindowDrawing::DrawComImage(g, RESCOM_IMG_RESTBAR00, x - 24, y - 5);
        g.FillRect(x - 8, y + 8, RuleMath::RateConvert(count, 0, rested, 0, 30), 2, PINK);
        WindowTools::Draw_charaClip2(g, x - 23, y - 7, clerk.clerkData_, TO_THE_RIGHT, 15, 18);
        return;
    }
    const int most = clerk.recovery_.added;
    // `fills` and `full` are used as they are, because this count starts with the rest as they do.
    // The bar then compares the value with the gain and not with the clerk's maximum.
    const int shown = RuleMath::RateConvert(count, fills, full, clerk.recovery_.from, most);
    // Sparkles are timed from the end of the rest, so the rest is taken off for them.
    DrawStamina(g, clerk.clerkData_, x - 5, y + 6, count - rested, most, RuleMath::RateConvert(shown, 0, most, 0, STAMINA_WIDTH));
}

void DrawBubbles(Graphics& g, const Human& human, int x, int y) {
    constexpr int ABOVE_HEAD = 51, ICON_ABOVE_HEAD = 24, EXCLAMATION = 0;
    struct Hop {
        int height, time;
    };
    // Indexed by the hop of a bubble, which must be 0 to 2. Row 0 stands still, and its time of 0
    // is caught before the arc is worked out.
    constexpr Hop FUKIDASHI_JAMP_DATA[] = {{0, 0}, {8, 12}, {8, 8}};
    // Bubbles show only while the shop floor is in its main state.
    if (Camera::floorView_.state_ != FloorViewState::STATE_MAIN) return;

    for (const Human::Bubble& bubble : human.fukidashiList_) {
        if (bubble.count < 0) continue;
        const Hop hop = FUKIDASHI_JAMP_DATA[bubble.hop];
        const int lift =
            hop.time == 0 ? 0 : ToInt(RuleMath::GetParabolaValue(static_cast<float>(hop.height), hop.time, bubble.count));
        // This kind has one fixed picture close to the head; all others get a balloon with their
        // own id and index, higher up.
        if (bubble.kind == MapEffects::EFID_H_FUKIDASHI_ICON)
            WindowDrawing::DrawComSeb(g, x, y - lift - ICON_ABOVE_HEAD, RESCOM_SEB_FUKIDASHI_FEELING, EXCLAMATION);
        else
            DrawBubble(g, x, y - lift - ABOVE_HEAD, bubble.id, bubble.index);
    }
}

// Everything else that hangs over a person, in its order.
void DrawOverlays(Graphics& g, const Human& human, const Figure& figure, int x, int y) {
    constexpr int EXCITED_FRAME = 7, EXCITING = 500;
    // What is hung from these follows the head as the pose moves it; the rest keeps its distance
    // from the drawing point.
    const int faceX = x + figure.face.ox, faceY = y + figure.face.oy;
    const auto& interest = human.interest_;

    // Any joy is enough here, or interest from 500 on, the same value at which GlowOf gives a
    // guest the strong glow.
    if (interest.value >= EXCITING || interest.joy != 0)
        WindowDrawing::DrawComSeb(g, x, y - 26, RESCOM_SEB_FUKIDASHI_FEELING, EXCITED_FRAME);
    if (human.IsGuest()) DrawWalletBar(g, human, x, y - 1);
    // Passers-by have a guest's record, and show it too.
    if (!human.IsClerk() && interest.state == Interest::BUYINTERESTMETERSTATE_MAIN) DrawInterest(g, human, x, y);
    // Without a heart nothing is drawn. One that has not begun shows as an empty picture, without
    // a number.
    if (human.inviteHeart_) {
        if (human.inviteHeart_->state == Human::HEARTSTATE_0_NONE)
            WindowDrawing::DrawComImage(g, RESCOM_IMG_HEART_EMPTY, x - 14, y - 40);
        else
            DrawInviteHeart(g, human, x, y);
    }
    // A negative sum is shown as 0.
    if (human.flag_ & Human::FLG_DISP_WALLET)
        NumberDrawing::Draw_moneyBill(g, LIGHT_DIGITS, faceX, faceY - 38, std::max(human.wallet_.money, 0), 1, CENTER);
    if (human.IsClerk()) {
        if (human.recovery_.state == Human::CLERKRECOVERSTATE_RECOVER) DrawRecovery(g, human, faceX, faceY);
        // cookBring_ is tested before its state is read, since a clerk need not be bringing a
        // dish.
        if (human.cookBring_ && human.cookBring_->state == Human::CLERKWORKCOOKBRINGSTATE_DISP) DrawDish(g, human, faceX, faceY);
    }
    // Painted last, so effects cover the gauges.
    DrawEffects(g, human, x, y);
}

} // namespace lumistra
