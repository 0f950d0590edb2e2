/*
 * Draws the strip along the lower edge of the screen and answers how far down the space above it
 * reaches. Draw_btmBarCommonStoreInfo lays the background first, then puts on it either the shop
 * under the cursor or the month's sums, and in a menu window the fame last. The figures hop by
 * counters that are only read here. GetOyBtmBar also serves the strip itself, since messages above
 * that line keep the month's label away.
 */
#include "game/draw/BottomBar.h"

#include "ContentIds.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/Overlay.h"
#include "game/draw/TextDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/FameSign.h"
#include "game/frame/WindowTools.h"
#include "graphics/context/Graphics.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <algorithm>
#include <cstdlib>
#include <string>

namespace lumistra {

namespace {

using namespace content;

// Of the sheet's 240 pixels, 10 at either end are drawn once, and the 220 between them are
// repeated.
constexpr int HEIGHT = 20, CAP = 10, SHEET_WIDTH = 240;
constexpr int FAME = RESCOM_SEB_NUMBER09;
constexpr int RIGHT = Graphics::ANCHOR_RIGHT;

// Eight pixels a digit: 1500 takes 32.
int Width(std::int64_t value) { // in LIGHT_DIGITS
    return 8 * NumberDrawing::GetFig(value);
}

struct Strip {
    int x, y, right; // y is its lower edge
};

// What is under the cursor in town, when it is a shop.
Store* ShopAtCursor() {
    // The cursor's address is looked up in the town, so it counts only while the camera is there.
    if (!UserData::GetInstance().camera.isTownField_) return nullptr;
    const MapchipTown* tile = MapTown::GetMapchip(Camera::camera_address);
    Store* store = tile ? tile->store_.Get() : nullptr;
    return store && (store->type_ == Store::TYPE_STORE_MY || store->type_ == Store::TYPE_STORE_RIVAL) ? store : nullptr;
}

void DrawShop(Graphics& g, const Strip& at, const Store& store) {
    constexpr int NAME = 9, GAP = 8, SLASH = 9, EDGE = 4;
    const bool isOwn = store.type_ == Store::TYPE_STORE_MY;
    const std::string name = isOwn ? TextDrawing::LT("自店舗") : store.GetName();
    WindowTools::DrawLabel(g, name, at.x + NAME, at.y - 15, WindowTools::SC_WINDOW_WHITE);

    // From the right: its strength as "now/most", and before it the caption, as wide as the name leaves room.
    const int most = store.GetRivalBattleParam(Store::RIVALBATTLEPID_PHYSICAL_MAX);
    const bool hasFought = store.battle_.battles > 0; // before that a rival may have no present strength
    const int now = hasFought ? store.GetRivalBattleParam(Store::RIVALBATTLEPID_PHYSICAL_NOW) : most;
    // With right at 240, 850 of 1000 left gives 240 - 4 - 32 - 9 - 24 = 171: the present value
    // fills 171 to 195, the slash follows, and the maximum ends at 236.
    const int x = at.right - EDGE - Width(most) - SLASH - Width(now);
    // In the same example, with the strip starting at 0 and a name 60 wide, 92 remain for the
    // caption. A long name can bring this below zero, hence the lower limit of 1 in the next call.
    const int room = x - 2 - at.x - NAME - g.StringWidth(name) - GAP;
    WindowTools::DrawLabel(g, "経営体力", x - 2, at.y - 15, WindowTools::SC_WINDOW_WHITE, WindowTools::RIGHT, std::max(room, 1));
    NumberDrawing::DrawNumImage(g, LIGHT_DIGITS, now, x, at.y - 14);
    WindowDrawing::DrawComSeb(g, x + Width(now), at.y - 14, LIGHT_DIGITS, NumberDrawing::SLASH_FRAME);
    NumberDrawing::DrawNumImage(g, LIGHT_DIGITS, most, at.right - EDGE, at.y - 14, 0, RIGHT);
}

// Messages stand where the label would.
bool HasNews() {
    // y grows downwards, so a top edge smaller than this line means that a message stands there.
    const int bottom = BottomBar::GetOyBtmBar(0, GameConstants::FORMID_TOWN);
    return AppData::GetInstance().popups.GetPopupMessageTopY(bottom) < bottom;
}

bool IsPlacing() {
    const int state = Camera::townView_.state_;
    return state == TownViewState::STATE_BUILD || state == TownViewState::STATE_FIRST_STORE ||
           state == TownViewState::STATE_CHANGE_MAP;
}

void DrawMonthLabel(Graphics& g, const Strip& at) {
    g.FillRect(at.x, at.y - 32, 92, 16, Graphics::GetColorOfRGB(255, 255, 254));
    g.FillRect(at.x + 1, at.y - 31, 90, 14, Graphics::GetColorOfRGB(224, 193, 176));
    WindowTools::DrawLabel(g, "今月の全店舗", at.x + 46, at.y - (WindowDrawing::IsJapaneseStyle() ? 30 : 28),
                           WindowTools::SC_WINDOW_BLACK, WindowTools::CENTERED, 87);
}

// Guests and hearts are added up over the maps, treasures are the length of a list, and money
// comes ready from the bar's figures. Each is paired with the counter of its hop.
BottomBar::Month SumUpMonth() {
    const UserData& player = UserData::GetInstance();
    int guests = 0, hearts = 0;
    for (const Ref<Map>& map : AppData::GetInstance().world.maps_) {
        guests += map->store_->figures_.guests;
        hearts += map->store_->figures_.hearts;
    }
    const BarFigures& bar = player.company.figures_.bar;
    return {{guests, bar.guestsHop},
            {static_cast<int>(player.report.mainGetItemList_.size()), bar.treasuresHop},
            {hearts, bar.heartsHop},
            {bar.money, bar.moneyHop}};
}

// The sign of fame over the bar's right end; it slides in from there.
void DrawFame(Graphics& g, const Strip& at, int cnt) {
    constexpr int SLIDE_TIME = 3;
    const int fame = UserData::GetInstance().company.figures_.fame;
    // A fame of 250 has three digits, so the sign slides from 3 to 58 pixels left of the edge.
    const int x = RuleMath::RateConvert(cnt, 0, SLIDE_TIME, at.right - 3, at.right - 10 * NumberDrawing::GetFig(fame) - 28);
    g.FillRect(x - 3, at.y - 43, at.right - x + 3, 23, Graphics::GetColorOfRGB(254, 212, 80));
    g.FillRect(x - 2, at.y - 42, at.right - x + 1, 21, Graphics::GetColorOfRGB(255, 180, 41));
    // While it slides, the box is too narrow for the number, so sign and digits wait for the end.
    if (cnt < SLIDE_TIME) return;
    DrawFameSign(g, x, at.y - 40);
    NumberDrawing::DrawNumImage(g, FAME, fame, at.right - 1, at.y - 36, 0, RIGHT);
}

} // namespace

// The result is a y in the view of the given form; a form other than these two is measured by the
// overlay area. The first argument has no influence.
int BottomBar::GetOyBtmBar(int, int fromForm) {
    const UserData& player = UserData::GetInstance();
    int bottom = GetOverlayArea().height;
    if (fromForm == GameConstants::FORMID_GAME) bottom = Camera::floorView_.VIEW_H;
    if (fromForm == GameConstants::FORMID_TOWN) bottom = Camera::townView_.VIEW_H;
    bottom -= BOTTOM_INFO_BAR;
    constexpr int RESEARCH_PANEL = 25, QUOTA_LINE = 20; // what they take above the bar
    // Research goes first: while it runs, 25 are taken off and the quota is not looked at, so the
    // two never add up.
    if (player.research.IsResearching()) return bottom - RESEARCH_PANEL;
    const Ref<Map>& shop = AppData::GetInstance().world.GetNowMap();
    // Only the shop's own view has a quota line, and only until the quota is met.
    const bool hasQuota =
        fromForm == GameConstants::FORMID_GAME && shop && shop->store_ && shop->store_->quota_.isMet != Store::IS_QUOTACLEAR;
    return hasQuota ? bottom - QUOTA_LINE : bottom;
}

// cnt is the age of the display in steps; it ends the label in town and drives the slide of the
// fame in a menu.
void BottomBar::Draw_btmBarCommonStoreInfo(Graphics& g, bool isMenuWindow, int cnt) {
    constexpr int LABEL_TIME = 80;
    const OverlayArea area = GetOverlayArea();
    const Strip strip = {area.Left(), area.height, area.Right()};
    Draw_bar(g, strip.x, strip.right, strip.y);
    if (const Store* shop = isMenuWindow ? nullptr : ShopAtCursor()) {
        DrawShop(g, strip, *shop);
    } else {
        const bool isNew = cnt < LABEL_TIME; // then the label goes, and no longer hides the town
        // A menu keeps the label for good. In town it shows in steps 0 to 79, unless something is
        // being placed or a message needs its space.
        if (isMenuWindow || (isNew && !IsPlacing() && !HasNews())) DrawMonthLabel(g, strip);
        Draw_month(g, strip.x, strip.right, strip.y, SumUpMonth());
    }
    if (isMenuWindow) DrawFame(g, strip, cnt);
}

void BottomBar::Draw_bar(Graphics& g, int left, int right, int bottom) {
    const int top = bottom - HEIGHT;
    Draw_repeatImg(g, *WindowDrawing::GetComImage(RESCOM_IMG_BUILD_BTMBAR), SHEET_WIDTH - 2 * CAP,
                   {{{left, top, 0, 0, CAP, HEIGHT},
                     {left + CAP, top, CAP, 0, right - left - 2 * CAP, HEIGHT},
                     {right - CAP, top, SHEET_WIDTH - CAP, 0, CAP, HEIGHT}}});
}

// Gives the height in pixels by which a figure is lifted at this moment.
int BottomBar::GetJump(int counter) {
    if (!IsMapViewAtRest()) return 0; // the counter rests, and the figure would hang in the air
    constexpr int TIME = BarFigures::HOP_TIME;
    // The counter holds the steps left, so TIME - counter is how far along the arc the hop is.
    return ToInt(RuleMath::GetParabolaValue(Store::BTMBAR_EFF_JAMP_H, TIME, TIME - counter));
}

void BottomBar::Draw_month(Graphics& g, int left, int right, int bottom, const Month& month) {
    // The hop is subtracted, as up is the smaller y. Only numbers use this line; the icons stay on
    // the ground.
    const auto lineOf = [bottom](const Figure& figure) { return bottom - 13 - GetJump(figure.counter); };
    const auto draw = [&](const Figure& figure, int x) {
        NumberDrawing::DrawNumImage(g, LIGHT_DIGITS, figure.value, left + x, lineOf(figure), 0, RIGHT);
    };
    const auto drawIcon = [&](const Figure& figure, int x, int frame) {
        // The icon moves with the width of the number. 45 hearts put it at 119 - 8 - 16 - 3 = 92,
        // and 145 hearts at 119 - 8 - 24 = 87.
        const int closer = figure.value < 100 ? 3 : 0; // small numbers leave a gap
        WindowDrawing::DrawComSeb(g, left + x - Width(figure.value) - closer, bottom, RESCOM_SEB_GAME_TRESURE, frame);
    };
    constexpr int TREASURE = 0, HEART = 12, PERSON = 4;      // frames
    constexpr int GUESTS = 29, TREASURES = 80, HEARTS = 119; // where the figures end
    draw(month.guests, GUESTS);
    WindowDrawing::DrawComSeb(g, left + GUESTS + 1, bottom - 12, RESCOM_SEB_MENURT01, PERSON);
    draw(month.treasures, TREASURES);
    drawIcon(month.treasures, TREASURES - 10, TREASURE);
    draw(month.hearts, HEARTS);
    drawIcon(month.hearts, HEARTS - 8, HEART);
    const int money = month.money.value;
    // The colour stands for the minus sign: -500 is drawn as 500 in red. Money hangs on the right
    // edge and the other figures on the left, so a wider bar only widens the gap between them.
    NumberDrawing::Draw_moneyBill(g, money < 0 ? RED_ON_DARK : LIGHT_DIGITS, right - 3, lineOf(month.money), std::abs(money), 1,
                                  RIGHT);
}

// The ends are drawn once, and the middle is filled with copies from the same source position.
// repeatImgW must be above zero, or the loop would not advance.
void BottomBar::Draw_repeatImg(Graphics& g, Image& img, int repeatImgW, const std::array<ImagePart, 3>& parts) {
    const auto draw = [&](const ImagePart& part, int from, int width) {
        g.DrawImage(&img, part.dx + from, part.dy, part.sx, part.sy, width, part.h);
    };
    draw(parts[0], 0, parts[0].w);
    // The last copy is cut to what remains: a middle of 460 with a repeat of 220 is drawn as 220,
    // 220 and 20, so it doesn't run into the right end.
    for (int x = 0; x < parts[1].w; x += repeatImgW) draw(parts[1], x, std::min(repeatImgW, parts[1].w - x));
    draw(parts[2], 0, parts[2].w);
}

} // namespace lumistra
