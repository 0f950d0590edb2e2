// What shows over a person's head: gauges, money, and the small effects of buying and working.

#include "ContentIds.h"
#include "app/ResourceManager.h"
#include "core/Rgb.h"
#include "game/data/GoodsData.h"
#include "game/data/GuestData.h"
#include "game/form/frame/WindowTools.h"
#include "game/main/AppData.h"
#include "game/main/NumberDrawing.h"
#include "game/main/RuleMath.h"
#include "game/main/WindowDrawing.h"
#include "game/sim/person/Human.h"
#include "game/sim/player/UserData.h"
#include "game/sim/shop/Map.h"
#include "game/sim/town/Store.h"

#include <algorithm>

namespace lumistra {
namespace {

using namespace content;
constexpr int CENTER = Graphics::ANCHOR_CENTER, RIGHT = Graphics::ANCHOR_RIGHT;

// An empty gauge arrives here with width 0 and simply draws nothing.
void Fill(Graphics& g, int x, int y, int width, int height, int color) {
    if (width <= 0) return;
    g.FillRect(x, y, width, height, color);
}

// A piece of a common picture, repeated over a width.
void DrawStrip(Graphics& g, int img, Rect piece, int x, int y, int width) {
    for (const int longest = piece.Width; width > 0; width -= longest, x += longest) {
        // The last piece is cut to what is left: a width of 30 with a piece of 14 is drawn as 14,
        // 14 and 2.
        piece.Width = std::min(longest, width);
        WindowDrawing::DrawComImage(g, img, x, y, piece);
    }
}

// --- Effects, at the person's drawing point. Those that rise or hop begin quickly and stop.

void DrawHeart(Graphics& g, int count, int kind, int x, int y) {
    constexpr int HOP = 30, TIME = AppData::EFTIME_HEART[0];
    // The parabola is stretched so that TIME is about 70 per cent of its length, and the count
    // stops at TIME. The heart therefore hangs where it is at that moment instead of coming back
    // to its start.
    const int lift = static_cast<int>(RuleMath::GetParabolaValue(HOP, TIME * 100 / 70, std::min(count, TIME)));
    WindowDrawing::DrawSeb(g, x, y - lift - 10, RESCOM_SEB_HEART_FLYING, RESCOM_IMG_HEART_FLYING, kind);
}

int RiseOf(int height, int count) {
    constexpr int TIME = AppData::EFF_MINISTATISFYPOINT_TIEM[0];
    // The parabola lasts twice TIME, so only its rising half is used; after that the full height
    // is returned and the picture stays there.
    return count < TIME ? static_cast<int>(RuleMath::GetParabolaValue(static_cast<float>(height), 2 * TIME, count)) : height;
}

void DrawPoints(Graphics& g, int count, int points, int x, int y) {
    constexpr int DIGIT = 7, HEART = 19;
    const int rise = RiseOf(10, count);
    // Half the width of heart and number together, which centres the pair on x. Three digits give
    // (21 + 19) / 2 = 20: the heart is drawn at x - 12 and the number ends at x + 20.
    const int half = (DIGIT * NumberDrawing::GetFig(points) + HEART) / 2;
    WindowDrawing::DrawSeb(g, x - half + 8, y - rise - 23, RESCOM_SEB_HEART_FLYING, RESCOM_IMG_HEART_FLYING, 0);
    NumberDrawing::DrawNumImage(g, RESCOM_SEB_NUMBER04, points, x + half, y - rise - 28, 0, RIGHT);
}

void DrawInterestHeart(Graphics& g, int count, int color, int x, int y) {
    constexpr int FIRST_SET = 3; // colours in it
    // The height comes from this effect's own table entry, while the timing is the one RiseOf
    // shares with the points.
    const int rise = RiseOf(AppData::EFFECT_DATA[AppData::EFID_NOTEONESELF].distance, count);
    // The colours are split over two pictures, so the second one counts from 0 again: colour 4 is
    // its frame 1.
    if (color < FIRST_SET)
        WindowDrawing::DrawSeb(g, x - 7, y - rise - 32, RESCOM_SEB_EFF_NOTE2, RESCOM_IMG_EFF_NOTE2, color);
    else
        WindowDrawing::DrawSeb(g, x - 7, y - rise - 32, RESCOM_SEB_EFF_NOTE4, RESCOM_IMG_EFF_NOTE4, color - FIRST_SET);
}

void DrawWalletItem(Graphics& g, int count, int x, int y) {
    const AppData& sets = AppData::GetInstance();
    const int step = AppData::FrameAt(AppData::EFF_WALLETITEM_TIME, count);
    // The step found from the time table indexes the frame table, so the two must keep matching
    // lengths. The effect resources have to be loaded before this is drawn.
    WindowDrawing::DrawSeb(g, x, y - 8, sets.resEffect_->seb[RESEFFECT_SEB_EFF_WALLETITEM],
                           (*sets.resEffect_->img)[RESEFFECT_IMG_EFF_WALLETITEM],
                           AppData::EFF_WALLETITEM_FRAME[static_cast<std::size_t>(step)]);
}

} // namespace

// Each effect is a row of numbers: v[0] is its kind and v[1] its running count, while v[5] or v[6]
// carries the value to show, depending on the kind.
void Human::DrawEffect(Graphics& g, int ox, int oy) const {
    for (const HumanEffect& effect : effect_) {
        const auto& v = effect.v;
        const int count = v[1];
        // A negative count keeps an effect in the list without drawing it.
        if (count < 0) continue;
        switch (v[0]) {
        case AppData::EFID_GETMONEY: NumberDrawing::Draw_moneyBill(g, RESCOM_SEB_NUMBER08, ox, oy - 36, v[6], 1, CENTER); break;
        case AppData::EFID_HEART: DrawHeart(g, count, v[5], ox, oy); break;
        case AppData::EFID_DAMAGE:
            // Three frames of two counts each: 0 and 1 show frame 0, 2 and 3 show frame 1, and
            // from 4 on frame 2 stays.
            WindowDrawing::DrawSeb(g, ox, oy - 14, RESCOM_SEB_EFF_DAMAGE, RESCOM_IMG_EFF_DAMAGE, std::min(count / 2, 2));
            break;
        case AppData::EFID_MISS:
            WindowDrawing::DrawSeb(g, ox, oy - 14, RESCOM_SEB_EFF_MISS, RESCOM_IMG_EFF_MISS, std::min(count / 2, 2));
            break;
        case AppData::EFID_MINISATISFYPOINT: DrawPoints(g, count, v[6], ox, oy); break;
        case AppData::EFID_NOTEONESELF: DrawInterestHeart(g, count, v[6], ox, oy); break;
        case AppData::EFID_WALLETITEM: DrawWalletItem(g, count, ox, oy); break;
        default: break;
        }
    }
}

// --- Gauges of guests

int Human::GetWalletBarWidth() const {
    // The length depends on the money a guest came with, not on what is left, so the frame does
    // not shrink during shopping. Sums from 100 to 100000 map to 10 to 30 pixels, worked out in 64
    // bits.
    return static_cast<int>(RuleMath::RateConvert<std::int64_t>(haveMoneyInit_, 100, 100000, 10, 30, true));
}

void Human::Draw_walletBar(Graphics& g, int dx, int dy) const {
    constexpr int IMG = RESCOM_IMG_WALLETBAR, PIECE = 14;
    const int width = GetWalletBarWidth(), left = dx - width / 2;
    // The filling is measured against the starting money and fits between the two end caps. With a
    // width of 20 the inside is 19 pixels, from dx - 9 to dx + 9, and the caps stand at dx - 10
    // and dx + 10.
    const int filled = RuleMath::RateConvert(walletValue_, 0, haveMoneyInit_, 0, width - 1, true);
    DrawStrip(g, IMG, {1, 0, PIECE, 4}, left + 1, dy, width - 1);
    DrawStrip(g, IMG, {1, 4, PIECE, 2}, left + 1, dy + 1, filled);
    WindowDrawing::DrawComImage(g, IMG, left, dy, {0, 0, 1, 4});
    WindowDrawing::DrawComImage(g, IMG, dx + width / 2, dy, {15, 0, 1, 4});
}

// Static, so it can be drawn for any value without a person. Each hundred fills the column anew in
// the next colour, and above 500 the last colour stays full.
void Human::Draw_buyInterestMeter(Graphics& g, int dx, int dy, int interestValue) {
    constexpr int IMG = RESCOM_IMG_INTEREST, FULL = 10, BANDS = 10, BAND = 9, LAST_BAND = 46; // a colour for each hundred
    int height = FULL, sx = LAST_BAND;
    if (interestValue <= 100) {
        height = RuleMath::RateConvert(interestValue, 0, 100, 0, FULL, true);
        sx = BANDS;
    } else if (interestValue <= 500) {
        // Subtracting 1 makes a round hundred the full end of its band and not the start of the
        // next: 200 gives height 10 at sx 19, while 201 gives height 1 at sx 28.
        height = RuleMath::RateConvert((interestValue - 1) % 100, 0, 99, 1, FULL, true);
        sx = BANDS + BAND * ((interestValue - 1) / 100);
    }
    WindowDrawing::DrawComImage(g, IMG, dx, dy, {0, 0, 9, 13});
    // Source and target both move up by the height, so the column grows from a fixed lower edge at
    // dy + 11. At height 0 there is nothing to cut out.
    if (height > 0) WindowDrawing::DrawComImage(g, IMG, dx + 1, dy - height + 11, {sx, 11 - height, 7, height});
}

void Human::Draw_inviteHeart(Graphics& g, int ox, int oy) const {
    // The heart must exist; DrawOverlays checks that before calling, and draws the empty heart
    // itself for HEARTSTATE_0_NONE.
    const auto& heart = *inviteHeart_;
    const int from = heart[HEART_VALUE_START], to = heart[HEART_VALUE_END];
    int value = 0;
    switch (heart[HEART_STATE]) {
    case HEARTSTATE_1_WAIT: value = from; break;
    // The value climbs from start to end while the state count goes from 0 to 15; the waiting
    // states on either side show the two ends.
    case HEARTSTATE_2_ADDANIME: value = RuleMath::RateConvert(heart[HEART_STATECNT], 0, 15, from, to, true); break;
    case HEARTSTATE_3_WAIT: value = to; break;
    default: break;
    }
    NumberDrawing::Draw_heart02(g, ox, oy - 40, value, GetGuestData().GetInviteExp(), CENTER);
}

// The face that tells how a guest liked the shop.
int Human::GetNicoIconIndex() const {
    constexpr int OTHER_TASTE = 30;
    int content = RuleMath::RateConvert(inShopGetExp_, 0, GetGuestData().GetInviteExp(), 0, 100, true);
    // A guest in a shop that is not to their taste loses 30 points before the face is chosen: 60
    // becomes 30, which is NICO_CONTENT instead of NICO_HAPPY. The floor of 0 keeps low values in
    // range.
    if (map_ && map_->store_ && !IsUsingStoreFavor()) content = std::max(content - OTHER_TASTE, 0);
    if (content <= 10) return NICO_UNHAPPY;
    return content <= 40 ? NICO_CONTENT : content <= 70 ? NICO_HAPPY : NICO_DELIGHTED;
}

void Human::Draw_exp(Graphics& g, int ox, int oy) const {
    constexpr int FULL = 34, YELLOW = Rgb(0xFFFF00), MAX_LEVEL = 999;
    const GuestData& data = GetGuestData();
    // At the highest level the bar is simply full and no amount for a next level is asked for.
    const int width = data.lv_ >= MAX_LEVEL
                          ? FULL
                          : RuleMath::RateConvert(exp_[EXP_VALUE_NOW], 0, data.GetFavorLvUpExp(data.lv_), 0, FULL, true);
    WindowDrawing::DrawComImage(g, RESCOM_IMG_WND_EXP, ox - 24, oy - 47);
    Fill(g, ox - 22, oy - 30, width, 4, YELLOW);
    Icons::Draw_icon(g, ox - 3, oy - 47, Icons::ICON_NICO, GetNicoIconIndex());
    // The gain still in stock is printed beside the bar only during this one state.
    if (exp_[EXP_STATE] == EXPSTATE_3_DISPADD)
        NumberDrawing::Draw_plusValue(g, ox + 18, oy - 34, exp_[EXP_VALUE_STOCK], RESCOM_SEB_NUMBER05, RIGHT);
}

// --- Gauges of resting staff

void Human::Draw_recoverPhysicalMeter(Graphics& g, int dx, int dy, int updateCnt) const {
    constexpr int PINK = Rgb(0xFF5398);
    const std::array<int, 5> times = GetClerkRoomRecoverTime();
    // Up to times[0] the rest itself is shown as a growing pink bar of up to 30 pixels. Only
    // afterwards does the stamina meter take its place.
    if (updateCnt < times[0]) {
        WindowDrawing::DrawComImage(g, RESCOM_IMG_RESTBAR00, dx - 24, dy - 5);
        Fill(g, dx - 8, dy + 8, RuleMath::RateConvert(updateCnt, 0, times[0], 0, 30, true), 2, PINK);
        WindowTools::Draw_charaClip2(g, dx - 23, dy - 7, clerkData_, 1, 15, 18);
        return;
    }
    const int most = clerkRecover_[CLERKRECOVER_ADD];
    const int shown = RuleMath::RateConvert(updateCnt, times[2], times[3], clerkRecover_[CLERKRECOVER_INIT], most, true);
    // The meter expects a count that starts with the recovery, hence the subtraction of times[0].
    // The shown amount becomes a length out of 26 pixels.
    Draw_recoverPhysicalMeter2(g, dx - 5, dy + 6, updateCnt - times[0], most, RuleMath::RateConvert(shown, 0, most, 0, 26, true));
}

// Shared by the window's meter and the one over a clerk's head. The caller passes the finished
// length, which must lie between 0 and 26, since the dark rest of the bar is 26 minus that length.
void Human::Draw_recoverPhysicalMeter2(Graphics& g, int px, int py, int updateCnt, int recoverPhysical,
                                       int meterPhysical_w) const {
    constexpr int FULL = 26;
    constexpr int RIM = Rgb(0xF6F6F6), FRAME = Rgb(0x27354A), GREEN = Rgb(0x53FF00), EMPTY = Rgb(0x446468);
    WindowDrawing::DrawComImage(g, RESCOM_IMG_RESTBAR00, px - 19, py - 11, {0, 0, 17, 17});
    NumberDrawing::DrawNumImage(g, RESCOM_SEB_NUMBER11, recoverPhysical, px + 14, py - 10, 0, CENTER);
    // Each box covers the middle of the one before it: 30 by 6, then 28 by 4, which leaves 26 by 2
    // for the bar. Changing their order would hide the bar.
    Fill(g, px - 1, py - 1, FULL + 4, 6, RIM);
    Fill(g, px, py, FULL + 2, 4, FRAME);
    Fill(g, px + 1, py + 1, meterPhysical_w, 2, GREEN);
    Fill(g, px + meterPhysical_w + 1, py + 1, FULL - meterPhysical_w, 2, EMPTY);
    WindowTools::Draw_charaClip2(g, px - 18, py - 13, clerkData_, 1, 15, 18);

    // The sparkle ends with its time table, while the meter goes on. Anything that should outlast
    // it has to be drawn above this return.
    if (updateCnt >= AppData::EFF_RECOVER01_TIME.back()) return;
    const AppData& sets = AppData::GetInstance();
    WindowDrawing::DrawSeb(g, px - 9, py + 9, sets.resEffect_->seb[RESEFFECT_SEB_EFF_RECOVER01],
                           (*sets.resEffect_->img)[RESEFFECT_IMG_EFF_RECOVER01],
                           AppData::FrameAt(AppData::EFF_RECOVER01_TIME, updateCnt));
}

// --- Everything that hangs over a person, in its order

namespace {

void DrawInterest(Graphics& g, const Human& human, int x, int y) {
    // The meter is 9 pixels wide, so 5 and -14 place it at the same distance on either side of the
    // person.
    constexpr HumanTables::Offset PLACES[FACINGS] = {{5, -28}, {5, -28}, {-14, -28}, {-14, -28}};
    constexpr int HOP = 3, HOP_TIME = Human::BUYINTERESTMETER_ANIME[0];
    const int count = human.buyInterestMeter_[Human::BUYINTERESTMETER_STATECNT];
    // The meter hops once as it appears and then stands still.
    const int lift = count < HOP_TIME ? static_cast<int>(RuleMath::GetParabolaValue(HOP, HOP_TIME, count)) : 0;
    const HumanTables::Offset place = PLACES[human.direct_];
    Human::Draw_buyInterestMeter(g, x + place.x, y + place.y - lift, human.buyInterestMeter_[Human::BUYINTERESTMETER_VALUE]);
}

// The dish that a waiter brings, and how many of it.
void DrawDish(Graphics& g, const Human& clerk, int x, int y) {
    // Needs clerkWork_ to be set, which the caller checks. Balloon, icon and count all widen with
    // the digits: two digits give a balloon of 46, an icon at x - 23 and a count that ends at x +
    // 24.
    const int portions = (*clerk.clerkWork_)[Human::CLERKWORK_COOKBRING_NUM], digits = NumberDrawing::GetFig(portions);
    const GoodsData& dish = AppData::GetInstance().goodsData_[(*clerk.clerkWork_)[Human::CLERKWORK_COOKBRING_DATA]];
    const auto icon = dish.GetIconDrawInfo(false);
    NumberDrawing::Draw_fukidashiBack(g, 8 * digits + 30, x, y - 38);
    Icons::Draw_icon(g, x - (4 * digits + 15), y - 38, icon[GoodsData::ICONINFOIDX_ICONID], icon[GoodsData::ICONINFOIDX_INDEX]);
    NumberDrawing::Draw_multiValue(g, x + 4 * digits + 16, y - 34, portions, RESCOM_SEB_NUMBER08, RIGHT);
}

// Stamina that an object of the back yard gives back.
void DrawRecovery(Graphics& g, const Human& clerk, int x, int y) {
    const std::array<int, 5> times = clerk.GetClerkRoomRecoverTime();
    const auto& recover = clerk.clerkRecover_;
    const int count = recover[Human::CLERKRECOVER_STATECNT];
    // The state count begins with the recovery, whereas the times include the wait before it, so
    // times[0] is taken off both ends.
    const int shown = RuleMath::RateConvert(count, times[2] - times[0], times[3] - times[0], recover[Human::CLERKRECOVER_INIT],
                                            recover[Human::CLERKRECOVER_GOAL], true);
    // The bar's full length stands for the clerk's whole stamina, while the printed number is just
    // the amount added.
    const int width = RuleMath::RateConvert(shown, 0, clerk.GetGuestData().GetParam(GuestData::PARAM_PHYSICAL), 0, 26, true);
    clerk.Draw_recoverPhysicalMeter2(g, x - 5, y - 27, count, recover[Human::CLERKRECOVER_ADD], width);
}

} // namespace

// Later pictures cover earlier ones, so the order of the calls is the order of the layers, with
// the effects on top. Gauges hang from the body's point, while money, recovery and dishes hang
// from the face and follow its movement.
void Human::DrawOverlays(Graphics& g, const DrawParam& figure, int x, int y) const {
    constexpr int EXCITED = 7;
    const int bodyX = x + figure.body.ox, bodyY = y + figure.body.oy;
    const int faceX = x + figure.face.ox, faceY = y + figure.face.oy;
    const auto& interest = buyInterestMeter_;

    if (interest[BUYINTERESTMETER_VALUE] > 499 || interest[BUYINTERESTMETER_UKIUKI_STATE] != 0)
        WindowDrawing::DrawSeb(g, bodyX, bodyY - 26, RESCOM_SEB_FUKIDASHI_FEELING, RESCOM_IMG_FUKIDASHI_FEELING, EXCITED);
    if (IsGuest()) Draw_walletBar(g, bodyX, bodyY - 1);
    // Passers-by have a guest's record, and show it too.
    if (!IsClerk() && interest[BUYINTERESTMETER_STATE] == BUYINTERESTMETERSTATE_MAIN) DrawInterest(g, *this, bodyX, bodyY);
    if (inviteHeart_) {
        if ((*inviteHeart_)[HEART_STATE] == HEARTSTATE_0_NONE)
            WindowDrawing::DrawComImage(g, RESCOM_IMG_HEART_EMPTY, bodyX - 14, bodyY - 40);
        else
            Draw_inviteHeart(g, bodyX, bodyY);
    }
    // A negative purse is shown as 0.
    if (flag_ & FLG_DISP_WALLET)
        NumberDrawing::Draw_moneyBill(g, RESCOM_SEB_NUMBER05, faceX, faceY - 38, std::max(haveMoney_, 0), 1, CENTER);
    if (IsClerk()) {
        if (clerkRecover_[CLERKRECOVER_STATE] == CLERKRECOVERSTATE_RECOVER) DrawRecovery(g, *this, faceX, faceY);
        // Clerks without current work have no clerkWork_, so it is tested before its state is
        // read.
        if (clerkWork_ && (*clerkWork_)[CLERKWORK_COOKBRING_STATE] == CLERKWORKCOOKBRINGSTATE_DISP)
            DrawDish(g, *this, faceX, faceY);
    }
    DrawEffect(g, bodyX, bodyY);
}

} // namespace lumistra
