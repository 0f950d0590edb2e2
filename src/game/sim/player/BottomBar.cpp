/*
 * Draws the information strip at the bottom of the picture and tells other drawing how far up it
 * must stay. The bar is stretched from three parts of one image, then filled either with the shop
 * under the town cursor or with the month's totals of all shops; a menu window always gets the
 * totals, plus a fame plate that slides in. The drawing helpers share a Strip whose y is the lower
 * edge, so their offsets count upward. Nothing is stored here: the figures are read from the
 * game's shared objects on each draw, and movement follows from counters.
 */
#include "game/sim/player/BottomBar.h"

#include "ContentIds.h"
#include "game/form/frame/WindowTools.h"
#include "game/main/AppData.h"
#include "game/sim/player/Overlay.h"
#include "game/sim/player/UserData.h"
#include "game/sim/shop/Map.h"
#include "game/sim/town/MapTown.h"
#include "game/sim/town/MapchipTown.h"
#include "game/sim/town/Store.h"
#include "graphics/context/Graphics.h"

#include <algorithm>

namespace lumistra {

namespace {

using namespace content;

constexpr int HEIGHT = 20, CAP = 10, SHEET_WIDTH = 240;
constexpr int LIGHT = RESCOM_SEB_NUMBER08, SMALL = RESCOM_SEB_NUMBER23, RED = RESCOM_SEB_NUMBER12, GUESTS = RESCOM_SEB_NUMBER05,
              FAME = RESCOM_SEB_NUMBER09;
constexpr int SLASH = 20; // a frame of the light digits
constexpr int RIGHT = Graphics::ANCHOR_RIGHT;

// Eight pixels per digit and no room for a sign, so an amount that may be negative is passed as
// its absolute value.
int Width(std::int64_t value) {
    return 8 * AppData::GetFig(value);
}

struct Strip {
    int x, y, right; // y is its lower edge
};

// What is under the cursor in town, when it is a shop.
Store* ShopAtCursor() {
    if (!UserData::GetInstance().isTownField_) return nullptr;
    const MapchipTown* tile = MapTown::GetMapchip(Camera::camera_address);
    Store* store = tile ? tile->store_.Get() : nullptr;
    // Any other type of store counts as nothing under the cursor, and the bar then shows the month
    // instead.
    return store && (store->type_ == Store::TYPE_STORE_MY || store->type_ == Store::TYPE_STORE_RIVAL) ? store : nullptr;
}

void DrawShop(Graphics& g, const Strip& at, const Store& store) {
    WindowTools::DrawLabel(g, store.type_ == Store::TYPE_STORE_MY ? "自店舗" : store.name_, at.x + 9, at.y - 15,
                           WindowTools::SC_WINDOW_WHITE);
    const int most = store.GetRivalBattleParam(Store::RIVALBATTLEPID_PHYSICAL_MAX);
    const bool hasFought = store.rivalBattleP_[Store::RIVALBATTLEP_BATTLENUM] > 0;
    // Before the first battle the current stamina is not read; the shop is shown at its maximum.
    const int now = hasFought ? store.GetRivalBattleParam(Store::RIVALBATTLEPID_PHYSICAL_NOW) : most;
    // The layout is worked out from the right edge. For 85 of 120 the left number starts 18 + 16 +
    // 13 = 47 pixels before it, the slash follows 16 pixels later and the small maximum ends at
    // the edge.
    const int x = at.right - 6 * AppData::GetFig(most) - Width(now) - 13;
    WindowTools::DrawLabel(g, "経営体力", x - 2, at.y - 15, WindowTools::SC_WINDOW_WHITE, WindowTools::RIGHT);
    AppData::DrawNumImage(g, LIGHT, now, x, at.y - 14);
    AppData::DrawComSeb(g, x + Width(now), at.y - 14, LIGHT, SLASH);
    AppData::DrawNumImage(g, SMALL, most, at.right - 4, at.y - 11, 0, RIGHT);
}

void DrawMonthLabel(Graphics& g, const Strip& at) {
    // The second box lies one pixel further in on all sides, which leaves the first one visible as
    // a border.
    g.FillRect(at.x, at.y - 32, 92, 16, Graphics::GetColorOfRGB(255, 255, 254));
    g.FillRect(at.x + 1, at.y - 31, 90, 14, Graphics::GetColorOfRGB(224, 193, 176));
    WindowTools::DrawLabel(g, "今月の全店舗", at.x + 46, at.y - (AppData::IsJapaneseStyle() ? 30 : 28),
                           WindowTools::SC_WINDOW_BLACK, WindowTools::CENTERED, 87);
}

void DrawMonth(Graphics& g, const Strip& at, bool jumps) {
    const UserData& udat = UserData::GetInstance();
    int guests = 0, hearts = 0;
    // Added up anew on each draw. Every map in the list must have a store, as it is used without a
    // test.
    for (const Ref<Map>& map : AppData::GetInstance().maps_) {
        guests += map->store_->storeP_[Store::STOREP_MONTH_NUM_GUEST];
        hearts += map->store_->storeP_[Store::STOREP_MONTH_NUM_HEART];
    }
    const int treasures = static_cast<int>(udat.mainGetItemList_.size());
    const std::int64_t money = udat.shopManageP_[UserData::SHOPMANAGEP_MONTH_DISP_MONEY];
    // A figure that has just changed jumps.
    const auto lineOf = [&](UserData::ShopManagePIndex counter) {
        constexpr int TIME = Store::BTMBAR_EFF_JAMP_TIME;
        // The counter holds the time left, so TIME minus the counter is the time since the change.
        // Every figure has its own counter and jumps by itself; in a menu window they all stand
        // still.
        const int jump =
            jumps ? ToInt(AppData::GetParabolaValue(Store::BTMBAR_EFF_JAMP_H, TIME, TIME - udat.shopManageP_[counter])) : 0;
        return at.y - 13 - jump;
    };
    // With an amount of one or two digits, the treasure and heart icons stand 3 pixels further
    // left of their numbers.
    const int closer = std::abs(money) < 100 ? 3 : 0;
    AppData::DrawNumImage(g, GUESTS, guests, at.x + 29, lineOf(UserData::SHOPMANAGEP_MONTH_CNT_GUEST), 0, RIGHT);
    AppData::DrawSeb(g, at.x + 30, at.y - 12, RESCOM_SEB_MENURT01, RESCOM_IMG_MENURT01, 4);
    AppData::DrawNumImage(g, GUESTS, treasures, at.x + 80, lineOf(UserData::SHOPMANAGEP_MONTH_CNT_TRESURE), 0, RIGHT);
    AppData::DrawSeb(g, at.x + 70 - Width(treasures) - closer, at.y, RESCOM_SEB_GAME_TRESURE, RESCOM_IMG_GAME_TRESURE, 0);
    AppData::DrawNumImage(g, GUESTS, hearts, at.x + 119, lineOf(UserData::SHOPMANAGEP_MONTH_CNT_HEART), 0, RIGHT);
    AppData::DrawSeb(g, at.x + 111 - Width(hearts) - closer, at.y, RESCOM_SEB_GAME_TRESURE, RESCOM_IMG_GAME_TRESURE, 12);
    const int moneyX = at.right - Width(std::abs(money)) - 3, moneyY = lineOf(UserData::SHOPMANAGEP_MONTH_CNT_MONEY);
    // No minus sign is drawn; the red digits alone tell that the amount is negative.
    AppData::DrawNumImage(g, money < 0 ? RED : LIGHT, std::abs(money), moneyX, moneyY);
    UserData::Draw_icon(g, moneyX - 14, moneyY, UserData::ICON_MONEYBILL, 0);
}

void DrawFame(Graphics& g, const Strip& at, int cnt) {
    constexpr int SLIDE_TIME = 3;
    const int fame = UserData::GetInstance().shopManageP_[UserData::SHOPMANAGEP_STORE_REPUTATION];
    // The left edge slides from right - 3 to its final place in three counts. A fame of 250 needs
    // 30 + 28 pixels, so it stops at right - 58.
    const int x = RuleMath::RateConvert(cnt, 0, SLIDE_TIME, at.right - 3, at.right - 10 * AppData::GetFig(fame) - 28, true);
    g.FillRect(x - 3, at.y - 43, at.right - x + 3, 23, Graphics::GetColorOfRGB(254, 212, 80));
    g.FillRect(x - 2, at.y - 42, at.right - x + 1, 21, Graphics::GetColorOfRGB(255, 180, 41));
    // Picture and number wait until the plate is fully open.
    if (cnt < SLIDE_TIME) return;
    const bool isJapanese = AppData::IsJapaneseStyle();
    AppData::DrawComImage(g, RESCOM_IMG_EF_REPUTATIONUP, x, at.y - (isJapanese ? 37 : 40),
                          isJapanese ? Rect(0, 3, 23, 14) : Rect(0, 0, 23, 19));
    AppData::DrawNumImage(g, FAME, fame, at.right - 1, at.y - 36, 0, RIGHT);
}

} // namespace

// Starts from the height of the view that belongs to the form, or of the overlay for other forms,
// and takes off the bar and whatever stands on it.
int BottomBar::GetOyBtmBar(int, int fromForm) {
    const UserData& udat = UserData::GetInstance();
    int bottom = GetOverlayArea().height;
    if (fromForm == AppData::FORMID_GAME) bottom = Camera::floorView_.VIEW_H;
    if (fromForm == AppData::FORMID_TOWN) bottom = Camera::townView_.VIEW_H;
    bottom -= BOTTOM_INFO_BAR;
    // Research takes precedence over the quota: its 25 pixels replace the 20 and are not added to
    // them.
    if (udat.IsResearching()) return bottom - 25;
    const Ref<Map>& shop = AppData::GetInstance().GetNowMap();
    const bool hasQuota = fromForm == AppData::FORMID_GAME && shop && shop->store_ &&
                          shop->store_->quota_[Store::QUOTA_CLEAR] != Store::IS_QUOTACLEAR;
    return hasQuota ? bottom - 20 : bottom;
}

void BottomBar::Draw_btmCursor(Graphics& g, int dx, int dy, int frame) {
    constexpr int BLINK = 25, SHOWN = 15;
    // Visible for 15 frames out of 25: frame 39 is drawn, frame 40 is not.
    if (frame % BLINK < SHOWN) AppData::DrawSeb(g, dx, dy, RESCOM_SEB_ARROW01, RESCOM_IMG_ARROW01, 0);
}

void BottomBar::Draw_btmBarCommonStoreInfo(Graphics& g, int ox, int oy, bool isMenuWindow, int cnt) {
    constexpr int LABEL_TIME = 80;
    const OverlayArea area = GetOverlayArea();
    const Strip strip = {ox + area.Left(), oy + area.height, ox + area.Right()};
    const int top = strip.y - HEIGHT;
    // The caps keep their size and only the middle repeats, with a period of 220 pixels. A strip
    // of 500 has a middle of 480, drawn as 220, 220 and 40.
    Draw_repeatImg(g, *AppData::GetComImage(RESCOM_IMG_BUILD_BTMBAR), SHEET_WIDTH - 2 * CAP,
                   {{{strip.x, top, 0, 0, CAP, HEIGHT},
                     {strip.x + CAP, top, CAP, 0, strip.right - strip.x - 2 * CAP, HEIGHT},
                     {strip.right - CAP, top, SHEET_WIDTH - CAP, 0, CAP, HEIGHT}}});
    if (const Store* shop = isMenuWindow ? nullptr : ShopAtCursor()) {
        DrawShop(g, strip, *shop);
    } else {
        const int state = Camera::townView_.state_;
        const bool isChoosing = state == TownViewState::STATE_BUILD || state == TownViewState::STATE_FIRST_STORE ||
                                state == TownViewState::STATE_CHANGE_MAP;
        // The label goes away after 80 counts but stays in a menu window. While a place or a map
        // is being chosen it is hidden in both cases.
        if ((cnt < LABEL_TIME || isMenuWindow) && !isChoosing) DrawMonthLabel(g, strip);
        DrawMonth(g, strip, !isMenuWindow);
    }
    if (isMenuWindow) DrawFame(g, strip, cnt);
}

// Expects left cap, middle and right cap in this order. The repeat width must be above 0, or the
// loop over the middle would not end.
void BottomBar::Draw_repeatImg(Graphics& g, Image& img, int repeatImgW, const std::array<ImagePart, 3>& parts) {
    const auto draw = [&](const ImagePart& part, int from, int width) {
        g.DrawImage(&img, static_cast<float>(part.dx + from), static_cast<float>(part.dy), part.sx, part.sy, width, part.h);
    };
    draw(parts[0], 0, parts[0].w);
    for (int x = 0; x < parts[1].w; x += repeatImgW) draw(parts[1], x, std::min(repeatImgW, parts[1].w - x));
    draw(parts[2], 0, parts[2].w);
}

} // namespace lumistra
