/*
 * Spends items on a clerk or on the objects around the cursor of the shop that is shown. IsUseItem
 * is the one test for objects: IsPutItemUse asks it whether a use would do anything,
 * ReflectionItemUseEff before each effect, and Update_buildable_itemUse for the marks.
 * ReflectionItemUseEff takes a piece even if nothing was reached, so IsPutItemUse should be asked
 * first.
 */
#include "world/company/ItemUse.h"

#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/shop/Placing.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/TrophyData.h"

#include <algorithm>

namespace lumistra {

// The piece is taken before the kind is looked at, so an item that has no effect on a clerk is
// used up as well.
void ItemUse::GiveTo(GuestData& clerk, ItemData& item) {
    item.SubItem();
    const int value = item.useValue_;
    switch (item.useType_) {
    case ItemData::USETYPE_CHANGE_GROWTYPE:
        clerk.lv_ = GuestData::LV_MIN; // begins anew, but keeps what the levels have brought
        clerk.exp_ = 0;
        clerk.growType_ = value;
        // Comes last, when level, experience and growth type have their new values.
        return clerk.Update_param();
    case ItemData::USETYPE_STREN_SATISFACTION: return clerk.AddSatisfaction(GuestData::SATISFY_ITEM, value);
    case ItemData::USETYPE_STREN_RECOVER: return clerk.RecoverPhysical(value);
    case ItemData::USETYPE_STREN_AURA: return clerk.SetAura();
    default: return;
    }
}

int ItemUse::StrengthOf(const ItemData& refreshment, const GuestData& clerk) {
    constexpr int WHOLE = 100;
    // useValue_ is a percentage: 30 of a physical value of 250 gives 75. Multiplying first
    // matters, as 30 / 100 alone would be 0 in whole numbers.
    return clerk.GetParam(GuestData::PARAM_PHYSICAL) * refreshment.useValue_ / WHOLE;
}

// --- What it reaches

// A sale is held at one object; everything else works on the neighbours, too.
std::vector<HalfTile> ItemUse::GetItemUseEffAddressList(const ItemData& item) {
    const HalfTile cursor = Camera::camera_address2;
    if (item.useType_ == ItemData::USETYPE_SALE) return {cursor};
    std::vector<HalfTile> places;
    const Map& map = *AppData::GetInstance().world.GetNowMap();
    // Up to nine half tiles, the cursor's own among them; those outside the map are left out.
    for (int dy = -1; dy <= 1; ++dy)
        for (int dx = -1; dx <= 1; ++dx)
            if (const HalfTile place = {cursor.x + dx, cursor.y + dy}; map.IsInMap2(place)) places.push_back(place);
    return places;
}

namespace {

constexpr int STOCK_LIMIT = 98;                                     // up to which more can be put on display
constexpr int SPEED_UP_TIME = 24 * GameConstants::ONEHOUR_FRAMENUM; // steps

void UseOn(Map& map, Shelf& shelf, const ItemData& item) {
    constexpr int SALE_PULL = 20;
    const auto tell = [&shelf](std::string_view message, int bubble, int value = 0) {
        ShelfData::SetHelpMsg(message);
        shelf.RegistFukidashi(bubble, value, 0);
    };
    switch (item.useType_) {
    case ItemData::USETYPE_SALE:
        // Flag and hours are set before the two updates, so that these already run on a shelf with
        // a sale.
        shelf.flag_ |= Shelf::FLG_SALE;
        shelf.saleHourCnt_ = Shelf::SALE_HOUR_TIME;
        shelf.Update_param(map);
        ShelfData::Update_shelfSurroundEff(map);
        UserData::GetInstance().company.AddFullCustomerValue(SALE_PULL);
        UserData::GetInstance().reputation.AddFame(TrophyData::REPUTATION_ADD_SALE);
        return tell("SALE開催!", Shelf::FUKIDASHIID_FIREWORK00);
    case ItemData::USETYPE_DISPLAY_UP:
        // Bonuses add up over several uses, until IsUseItem finds the limit passed.
        shelf.goods_.bonus += item.useValue_;
        return tell("陳列数がUPしました!", Shelf::FUKIDASHIID_STOCK_UP, item.useValue_);
    case ItemData::USETYPE_DISPLAY_MAX:
        shelf.goods_.count = shelf.GetStockMax();
        return tell("陳列数がMAXになりました!", Shelf::FUKIDASHIID_STOCK_MAX);
    case ItemData::USETYPE_BARKER_SPEED_UP:
        // Sets the time instead of adding to it, so a second use only fills it up to 24 hours
        // again.
        shelf.itemUseChageSpeedUpCnt_ = SPEED_UP_TIME;
        return tell("客引きスピードUP!", Shelf::FUKIDASHIID_FIREWORK01);
    default: return;
    }
}

} // namespace

bool ItemUse::IsUseItem(const Shelf& shelf, const ItemData& item) {
    const ShelfData& type = shelf.GetShelfData();
    const bool hasStock = type.Check(ShelfData::FLAG_STOCKSHELF);
    switch (item.useType_) {
    case ItemData::USETYPE_SALE: return hasStock && (shelf.flag_ & Shelf::FLG_SALE) == 0;
    // A maximum of 98 still passes and 99 does not. The limit is tested before the bonus is added,
    // so one use may go beyond it.
    case ItemData::USETYPE_DISPLAY_UP: return hasStock && shelf.GetStockMax() <= STOCK_LIMIT;
    case ItemData::USETYPE_DISPLAY_MAX: return hasStock && shelf.goods_.count < shelf.GetStockMax();
    // Refused only while the full time is left, so a speed-up that has run for a while can be
    // renewed.
    case ItemData::USETYPE_BARKER_SPEED_UP: return Placing::HasRange(type) && shelf.itemUseChageSpeedUpCnt_ != SPEED_UP_TIME;
    default: return true; // nothing else is used in a shop
    }
}

// One object within reach that would change is enough.
bool ItemUse::IsPutItemUse(const ItemData& item) {
    const Map& map = *AppData::GetInstance().world.GetNowMap();
    return std::ranges::any_of(GetItemUseEffAddressList(item), [&](const HalfTile& place) {
        return std::ranges::any_of(map.ShelvesAt(place), [&](const Shelf* shelf) { return IsUseItem(*shelf, item); });
    });
}

// --- What it does

// A large object that is reached in several places profits several times.
void ItemUse::ReflectionItemUseEff(ItemData& item) {
    // IsUseItem is asked again at each place. A filled shelf or a fresh speed-up fails it the
    // second time, so of these effects it is the display bonus that can repeat on one object.
    Map& map = *AppData::GetInstance().world.GetNowMap();
    for (const HalfTile& place : GetItemUseEffAddressList(item))
        for (Shelf* const shelf : map.ShelvesAt(place))
            if (IsUseItem(*shelf, item)) UseOn(map, *shelf, item);
    // Follows the effects, because objects that have just been served may no longer pass IsUseItem
    // and must lose their marks.
    Update_buildable_itemUse(item);
    item.SubItem();
}

// Covers the whole shop, not just the surroundings of the cursor, and marks each half tile that a
// usable object stands on.
void ItemUse::Update_buildable_itemUse(const ItemData& item) {
    Map& map = *AppData::GetInstance().world.GetNowMap();
    Placing::ClearMarks(map);
    for (const Ref<Shelf>& shelf : map.shelfList_)
        if (IsUseItem(*shelf, item))
            for (const HalfTile& place : shelf->GetBelongAddress2()) Placing::Mark(map, place, Mapchip::FLAG_BUILD_ABLE0);
}

} // namespace lumistra
