// The bar at the bottom of the shop floor tells of what is at the cursor, or of the shop. Above it: the quota of a new shop.

#include "ContentIds.h"
#include "game/draw/BottomBar.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/Overlay.h"
#include "game/draw/Person.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/ThingIcons.h"
#include "game/frame/WindowTools.h"
#include "game/map/GameForm.h"
#include "game/map/MapHud.h"
#include "graphics/context/Graphics.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/shop/Placing.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ShelfData.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

using namespace content;

namespace {

constexpr int WHITE = WindowTools::SC_WINDOW_WHITE, BLACK = WindowTools::SC_WINDOW_BLACK, RIGHT = Graphics::ANCHOR_RIGHT;

// The edges of the overlay area. Heights in the bar are counted upwards from bottom, so the
// painters below subtract from it.
struct Strip {
    int left, right, bottom;
};
Strip BottomStrip() {
    const OverlayArea area = GetOverlayArea();
    return {area.Left(), area.Right(), area.height};
}

// --- What is built

std::string NameOfWork() {
    const int index = ShelfData::buildGameDataIndex;
    // Asked before the object in hand, because tearing down needs none.
    if (index == ShelfData::TENANTID_DESTRUCT) return "撤去";
    const Ptr<ShelfData> type = Placing::GetObjectInHand(); // none before something is picked up to be moved
    // Any index other than the two special ones needs an object in hand, since its name is read
    // without a check. Only a move may come without one and then gets the general text.
    if (index != ShelfData::TENANTID_MOVE) return type->name_;
    return type ? TextDrawing::LT("<0>の移動", type->name_) : "設備の移動";
}

void DrawWork(Graphics& g, const Strip& at) {
    AppData& game = AppData::GetInstance();
    // Needs a current map, which Draw_bottomBar has made sure of before it comes here.
    const std::int64_t price = Placing::GetBuildPrice(*game.world.GetNowMap());
    WindowTools::DrawLabel(g, NameOfWork(), at.left + 8, at.bottom - 15, WHITE);
    NumberDrawing::Draw_moneyBill(g, PriceDigits(game.save.ChPayMoney(price), true), at.right - 7, at.bottom - 14, price, 1,
                                  RIGHT);
}

// --- A guest with what is in the basket

void DrawBasket(Graphics& g, const Strip& at, const Human& guest, int level) {
    constexpr int STEP = 17, NOTHING = -1, LONG_LEVEL = 100;
    const Map& map = *AppData::GetInstance().world.GetNowMap();
    const bool isNarrow = level >= LONG_LEVEL;
    // Six icons of 17 fill the room from right - 105 to right - 3. From level 100 the number needs
    // a third digit, so the icons begin one step later, and five of them end at the same place.
    int x = at.right - 105 + (isNarrow ? STEP : 0);
    const std::size_t shown = std::min<std::size_t>(guest.wallet_.buyList.size(), isNarrow ? 5 : 6);
    for (std::size_t i = 0; i < shown; ++i) {
        const BuyEntry& entry = guest.wallet_.buyList[i];
        const int goods = entry.goodsId;
        // Entries without goods, or whose shelf is no longer found on the map, are passed over. x
        // moves on only after an icon is painted, so they leave no gap.
        if (goods == NOTHING || !map.GetShlefFormUid(entry.shelfUid)) continue;
        DrawCountedIconOf(g, x, at.bottom - 18, AppData::GetInstance().tables.goodsData_[goods]);
        NumberDrawing::DrawNumImage(g, RESCOM_SEB_NUMBER20, entry.count, x + 12, at.bottom - 7, 0, Graphics::ANCHOR_CENTER);
        x += STEP;
    }
}

void DrawGuest(Graphics& g, const Strip& at, const Human& guest) {
    const GuestData& record = guest.GetGuestData();
    // The figure stands 6 below the bottom edge, and the clip keeps only what falls into a square
    // of 20. PopClip has to come before the name, which lies outside that square.
    g.PushClip(at.left + 5, at.bottom - 20, 20, 20);
    WindowTools::DrawPerson(g, at.left + 15, at.bottom + 6, AppData::GetInstance().tables.guestData_[guest.charaDataId_],
                            {.facing = TO_THE_RIGHT, .count = UserData::GetInstance().frame_});
    g.PopClip();
    WindowTools::DrawLabel(g, GuestData::GetName1(record), at.left + 24, at.bottom - 17, WHITE);
    DrawWalletBar(g, guest, at.left + 24 + WalletBarWidth(guest) / 2, at.bottom - 5);
    WindowDrawing::DrawComImage(g, RESCOM_IMG_WINOBJ_CLERK03, at.right - 138, at.bottom - 16);
    NumberDrawing::DrawNumImage(g, RESCOM_SEB_NUMBER09, record.lv_, at.right - 123, at.bottom - 17);
    DrawBasket(g, at, guest, record.lv_);
}

// --- An object

void DrawShelf(Graphics& g, const Strip& at, const Shelf& shelf) {
    const GoodsData* const goods = shelf.GetGoodsData();
    const ShelfData& type = shelf.GetShelfData();
    // An object without goods shows its own level and, further down, its own name. With goods on
    // it, both come from the goods.
    const int level = goods ? goods->lv_ : type.lv_;
    const bool isChinese = AppData::IsSC();
    if (isChinese)
        WindowTools::DrawString_colorAndFontSize(g, "Lv", at.left + 2, at.bottom - 14, WHITE, 10, WindowTools::LEFT);
    else
        WindowTools::DrawLabel(g, "Lv", at.left + 4, at.bottom - 15, WHITE);
    NumberDrawing::DrawNumImage(g, LIGHT_DIGITS, level, at.left + (isChinese ? 22 : 18), at.bottom - 14);
    constexpr int NAME = 40, STOCK = 118; // where they begin, from the left and from the right
    // A strip 240 wide leaves 240 - 40 - 118 = 82 for the name on a display shelf, so that it
    // doesn't run into the stock. Other objects show no stock and pass 0.
    const int room = type.IsDisplayShelfData() ? at.right - at.left - NAME - STOCK : 0;
    WindowTools::DrawLabel(g, goods ? goods->name_ : type.name_, at.left + NAME, at.bottom - 15, WHITE, WindowTools::LEFT, room);
    if (type.IsDisplayShelfData())
        NumberDrawing::Draw_div(g, at.right - 73, at.bottom - 14, shelf.goods_.count, shelf.GetStockMax(), LIGHT_DIGITS);
    NumberDrawing::DrawNumImageComma(g, LIGHT_DIGITS, shelf.use_.monthUses, at.right - 13,
                                     at.bottom - 13 - BottomBar::GetJump(shelf.monthCntGuest_), 0, 0, RIGHT);
    WindowDrawing::DrawComSeb(g, at.right - 12, at.bottom - 12, RESCOM_SEB_MENURT01, 4);
}

const Shelf* ShelfAtCursor() {
    const auto shelves = AppData::GetInstance().world.GetNowMap()->ShelvesAt(Camera::camera_address2);
    // Only the first object at the cursor counts. If there is none, or it belongs outside the
    // shop, the answer is null and the bar tells of the shop instead.
    const bool isShown = !shelves.empty() && shelves.front()->GetShelfData().setPlace_ != ShelfData::SETPLACE_OUTSTORE;
    return isShown ? shelves.front() : nullptr;
}

// --- The shop

void DrawShop(Graphics& g, const Strip& at, const Store& store, bool isExplained) {
    if (isExplained) WindowDrawing::DrawComImage(g, RESCOM_IMG_GAME_INFO_AGGREGATE, at.left - 1, at.bottom - 27);
    const Store::Figures& month = store.figures_;
    // Each pair is a figure with its hop. Guests, treasures and hearts are the month's own
    // numbers, while the money is taken from the values kept for the bar.
    BottomBar::Draw_month(g, at.left, at.right, at.bottom,
                          {{month.guests, month.bar.guestsHop},
                           {month.treasures, month.bar.treasuresHop},
                           {month.hearts, month.bar.heartsHop},
                           {month.bar.money, month.bar.moneyHop}});
}

} // namespace

void MapHud::Draw_bottomBar(Graphics& g, int stateCnt) {
    constexpr int EXPLAINED = 80; // steps
    const Ref<Map>& map = AppData::GetInstance().world.GetNowMap();
    const int state = Camera::floorView_.state_;
    const Strip at = BottomStrip();
    BottomBar::Draw_bar(g, at.left, at.right, at.bottom);
    // The empty bar is painted even without a map. What follows reads the map or its store and
    // relies on this return.
    if (!map) return;
    // A weak reference, so the person may be gone by the next repaint. It is tested each time
    // before use.
    const Weak<Human>& person = UserData::GetInstance().camera.camera_subPlayer_;
    // The order settles what wins: building comes before a guest, a guest before an object at the
    // cursor, and the shop is what remains.
    if (state == GameForm::STATE_BUILD)
        DrawWork(g, at);
    else if (person && person->IsGuest())
        DrawGuest(g, at, *person);
    else if (const Shelf* const shelf = ShelfAtCursor())
        DrawShelf(g, at, *shelf);
    else
        DrawShop(g, at, *map->store_, state != GameForm::STATE_MAIN || stateCnt < EXPLAINED);
}

void MapHud::Draw_quota(Graphics& g) {
    const Ref<Map>& map = AppData::GetInstance().world.GetNowMap();
    if (!map || map->store_->quota_.isMet == Store::IS_QUOTACLEAR) return;
    const Store& store = *map->store_;
    const Strip at = BottomStrip();
    // A box 20 high with an edge of 1, which ends 20 above the bottom, where the contents of the
    // bar begin.
    g.FillRect(at.left, at.bottom - 40, at.right - at.left, 20, Graphics::GetColorOfRGB(185, 177, 139));
    g.FillRect(at.left + 1, at.bottom - 39, at.right - at.left - 2, 18, Graphics::GetColorOfRGB(239, 228, 176));
    const auto say = [&](std::string_view text, int x) {
        WindowTools::DrawString_colorAndFontSize(g, text, x, at.bottom - 36, BLACK, 11, WindowTools::LEFT);
    };
    const bool isJapanese = TextDrawing::Jp();
    // With a quota of 5000 and 4200 earned, 800 is shown. With 5600 earned the difference is -600,
    // and the max below turns it into 0.
    const std::int64_t missing = store.quotaSums_.value - store.quotaSums_.sum;
    say("残りﾉﾙﾏ", at.left + (isJapanese ? 15 : 11));
    NumberDrawing::Draw_moneyBill(g, DARK_DIGITS, at.left + (isJapanese ? 130 : 135), at.bottom - 35,
                                  std::max<std::int64_t>(missing, 0), 3, RIGHT);
    // The months left: 12 given and 9 gone by leave 3.
    say(TextDrawing::LT("残り <0>ヶ月", store.quota_.months - store.quota_.monthCount), at.right - 85);
}

void MapHud::Draw_buildCost(Graphics& g, int ox, int oy, int mapIndex) {
    // The index has to belong to an existing map, since the result is used without a check.
    const Map& map = *AppData::GetInstance().world.GetMap(mapIndex);
    const int used = map.GetStoreBuildCost(), most = map.GetStoreBuildCostMax();
    WindowDrawing::DrawComImage(g, RESCOM_IMG_GAME_BUILDCOST, ox, oy);
    WindowDrawing::DrawComImage(g, RESCOM_IMG_BUILD_COST, ox + 8, oy + 4); // as on the things that take it
    // Red only above the limit: 30 of 30 is still dark, 31 of 30 is red. The number ends where the
    // slash begins, so it grows to the left and the limit behind the slash keeps its place.
    NumberDrawing::DrawNumImage(g, used > most ? RED_DIGITS : DARK_DIGITS, used, ox + 49, oy + 4, 0, RIGHT);
    WindowDrawing::DrawComSeb(g, ox + 49, oy + 4, DARK_DIGITS, NumberDrawing::SLASH_FRAME);
    NumberDrawing::DrawNumImage(g, DARK_DIGITS, most, ox + 56, oy + 4);
}

} // namespace lumistra
