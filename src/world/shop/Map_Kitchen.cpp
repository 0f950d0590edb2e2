// What the shop can cook, what its kitchens cook next, and how materials and finished dishes are used up.

#include "world/AppData.h"
#include "world/Chance.h"
#include "world/RuleMath.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/town/Store.h"

#include <algorithm>
#include <array>

namespace lumistra {

namespace {

// How dishes share the cook's time where racks sell them: by how full the dish's racks are, the last for one without a rack.
enum { COOKGOODSRATEID_EMPTY, COOKGOODSRATEID_V1, COOKGOODSRATEID_V2, COOKGOODSRATEID_MAX, COOKGOODSRATEID_NOTMENU };
// StockClass supplies the index, so the order must match the enum above. A dish with an empty rack
// weighs 50, one with full racks 5, and one on no rack 2, before dishes of the same class share
// that value.
constexpr std::array<int, 5> COOKGOODSRATEVALUE = {50, 30, 15, 5, 2};

// True as soon as one icon is in both lists. An empty list on either side gives false, so callers
// must treat "needs no icon" themselves.
bool HasOneOf(const Array<std::int32_t>& icons, const Array<std::int32_t>& wanted) {
    return std::ranges::find_first_of(icons, wanted) != icons.end();
}

bool IsWarehouse(const Shelf& shelf) {
    return shelf.GetShelfData().Check(ShelfData::FLAG_WAREHOUSE_SHELF);
}

// Dishes lie on the stock shelves of a kitchen and also on the kitchen shelves that cook them, so
// both are searched for portions to sell.
bool KeepsDishes(const Shelf& shelf) {
    return shelf.GetShelfData().Check(ShelfData::FLAG_KITCHEN_STOCK) || shelf.GetShelfData().Check(ShelfData::FLAG_KITCHENSHELF);
}

// A finished portion from which the goods are sold.
bool IsInStock(const CookEntry& cook, const GoodsData& goods) {
    // An entry that is moving, vanishing or still at its first effect is not sold from, even if
    // its stock is above 0.
    return cook.dish == goods.id_ && cook.stock > 0 && (cook.state == COOKSTATE_P1_GENERATE || cook.state == COOKSTATE_P3_ARRIVE);
}

// 0 percent is a class of its own, 1 to 30 is V1, 31 to 99 is V2, and 100 is MAX. A lower class
// means a greater need, which StockClass relies on when it takes the minimum.
int StockClassOf(int percent) {
    if (percent == 0) return COOKGOODSRATEID_EMPTY;
    if (percent <= 30) return COOKGOODSRATEID_V1;
    return percent < 100 ? COOKGOODSRATEID_V2 : COOKGOODSRATEID_MAX;
}

// That of the emptiest rack with the dish.
int StockClass(const Map& map, const GoodsData& dish) {
    // Starts at the highest class, so a dish found on no rack keeps NOTMENU. With one rack at 0
    // percent and another at 100 the result is EMPTY.
    int lowest = COOKGOODSRATEID_NOTMENU;
    for (const Ref<Shelf>& shelf : map.shelfList_)
        if (shelf->goods_.id == dish.id_) lowest = std::min(lowest, StockClassOf(shelf->GetStockRate()));
    return lowest;
}

bool IsDishInStock(const Map& map, const GoodsData& goods) {
    return std::ranges::any_of(map.shelfList_.Elements(), [&](const Ref<Shelf>& shelf) {
        return KeepsDishes(*shelf) &&
               std::ranges::any_of(shelf->cookList_, [&](const Ref<CookEntry>& cook) { return IsInStock(*cook, goods); });
    });
}

void TakePortion(Shelf& shelf, const Ref<CookEntry> cook, int num) { // a Ref of its own: the one in the list may go
    // What num asks beyond the open portion is not taken from the next one: with stock 1 and num 3
    // the stock ends at 0, not below.
    cook->stock = std::max(cook->stock - num, 0);
    if (cook->stock > 0) return;
    // The entry goes with its last portion. With 3 portions left it is filled up to
    // COOKSTOCKNUM_MAX again and 2 remain.
    if (cook->portions < 2) {
        std::erase(shelf.cookList_, cook);
    } else {
        cook->stock = Shelf::COOKSTOCKNUM_MAX;
        --cook->portions;
    }
}

} // namespace

// With chNum a single warehouse shelf must hold the whole amount: two shelves with 3 each do not
// satisfy a need of 5. Without chNum the kind alone decides, so a shelf set to the material counts
// even at 0.
bool Map::HoldsMaterial(const GoodsData& goodsData, int index, bool chNum) const {
    return std::ranges::any_of(shelfList_.Elements(), [&](const Ref<Shelf>& shelf) {
        return IsWarehouse(*shelf) && shelf->material_.id == goodsData.material_data_[index] &&
               (!chNum || shelf->material_.count >= goodsData.material_num_[index]);
    });
}

bool Map::IsExistGoodsMaterial(const GoodsData& goodsData, bool chNum, bool isForceConsumeMaterial) const {
    // Goods of this kind are sold from cooked portions, so their raw materials do not matter here,
    // and neither does chNum. Force asks for the raw materials instead, as is needed before
    // cooking.
    if (goodsData.Check(GoodsData::FLAG_STOCKMATERIAL_COOK) && !isForceConsumeMaterial) return IsDishInStock(*this, goodsData);
    for (int i = 0; i < goodsData.material_data_.Length(); ++i)
        if (!HoldsMaterial(goodsData, i, chNum)) return false;
    // Goods that need no material get here without a single check and count as available.
    return true;
}

int Map::GetProvideMenuInfo(const GoodsData& goodsData) const {
    const auto hasIcon = [&](const Ref<Shelf>& shelf) {
        return HasOneOf(shelf->GetShelfData().setIcon_, goodsData.needCookIcon_);
    };
    // One shelf with one of the needed icons is enough. This is checked before the materials, so a
    // dish that lacks both is reported as short of a kitchen.
    if (!goodsData.needCookIcon_.IsEmpty() && std::ranges::none_of(shelfList_.Elements(), hasIcon))
        return GoodsData::PROVIDEMENUINFO_SHORTAGE_KITCHEN;
    constexpr bool ENOUGH = true, FROM_MATERIALS = true;
    // The materials are forced, or a dish sold from cooked portions would have to be in stock
    // before it could be cooked for the first time.
    return IsExistGoodsMaterial(goodsData, ENOUGH, FROM_MATERIALS) ? GoodsData::PROVIDEMENUINFO_PROVIDE
                                                                   : GoodsData::PROVIDEMENUINFO_SHORTAGE_MATERIAL;
}

void Map::Update_provideMenuNum() {
    if (!store_) return;
    const StoreFormData& form = store_->GetStoreFormData();
    provideMenuNum_ = 0;
    for (GoodsData& goods : AppData::GetInstance().tables.goodsData_) {
        // Goods that are no dish of this kind of store keep the provideMenuInfo_ they had and are
        // not counted.
        if (!goods.IsDishOf(form)) continue;
        goods.provideMenuInfo_ = GetProvideMenuInfo(goods);
        if (goods.provideMenuInfo_ == GoodsData::PROVIDEMENUINFO_PROVIDE) ++provideMenuNum_;
    }
}

// Besides making the list this refreshes provideMenuInfo_ of all goods in the shared table. The
// pointers lead into that table and own nothing. Without a store the list is empty and the table
// untouched.
std::vector<GoodsData*> Map::GetCookGoodsList(const Shelf& shelf) {
    std::vector<GoodsData*> dishes;
    if (!store_) return dishes;
    const StoreFormData& form = store_->GetStoreFormData();
    const Array<std::int32_t>& icons = shelf.GetShelfData().setIcon_;
    for (GoodsData& goods : AppData::GetInstance().tables.goodsData_) {
        goods.provideMenuInfo_ = GetProvideMenuInfo(goods);
        const bool isOffered =
            goods.provideMenuInfo_ == GoodsData::PROVIDEMENUINFO_PROVIDE && goods.isMenu_ && goods.IsDishOf(form);
        // A shelf without icons cooks nothing, not even dishes that need no icon. Otherwise one
        // shared icon will do.
        const bool canCookHere = !icons.IsEmpty() && (goods.needCookIcon_.IsEmpty() || HasOneOf(icons, goods.needCookIcon_));
        if (isOffered && canCookHere) dishes.push_back(&goods);
    }
    return dishes;
}

void Map::Update_cookAbleShelf() {
    for (const Ref<Shelf>& shelf : shelfList_)
        shelf->isCookAble_ = shelf->GetShelfData().Check(ShelfData::FLAG_KITCHENSHELF) && !GetCookGoodsList(*shelf).empty();
    Update_clerkWorkAddressList();
}

void Map::Update_menu() {
    Update_provideMenuNum();
    Update_cookAbleShelf();
}

// The three answers are cleared first and then only set, so one fitting shelf is enough for each,
// whatever the order of the shelves.
void Map::LookAtKitchens() {
    isExistKitchenShelf_nonCook_ = isExistCookShelfNonClerk_ = isExistShlefCook_ = false;
    for (const Ref<Shelf>& shelf : shelfList_) {
        const ShelfData& kind = shelf->GetShelfData();
        if (kind.Check(ShelfData::FLAG_KITCHENSHELF) && shelf->isCookAble_) {
            if (!shelf->IsExistOnCook()) isExistKitchenShelf_nonCook_ = true;
            // Stricter than the check before: the shelf must hold no dish in whatever state, and
            // nobody may be using it.
            if (shelf->cookList_.empty() && shelf->userGroupList_.IsEmpty()) isExistCookShelfNonClerk_ = true;
            if (std::ranges::any_of(shelf->cookList_, [](const auto& dish) { return dish->state == COOKSTATE_P1_GENERATE; }))
                isExistShlefCook_ = true;
        } else if (kind.Check(ShelfData::FLAG_KITCHEN_STOCK) && !shelf->cookList_.empty()) {
            // On a stock shelf any entry counts, whatever its state, while a kitchen shelf needs
            // one in P1_GENERATE.
            isExistShlefCook_ = true;
        }
    }
}

GoodsData* Map::GetCookGoodsData(const Shelf& shelf) {
    const std::vector<GoodsData*> dishes = GetCookGoodsList(shelf);
    // A map without a store also ends here, since its list is empty. That is why store_ can be
    // followed below without a check.
    if (dishes.empty()) return nullptr;
    if (!store_->GetStoreFormData().Check(StoreFormData::FLAG_REGI_COOK_SHELF_STORE)) return OneOf(dishes);

    std::vector<int> stock, weights;
    for (const GoodsData* dish : dishes) stock.push_back(StockClass(*this, *dish));
    for (const int one : stock) {
        const int sharing = static_cast<int>(std::ranges::count(stock, one));
        // Dishes of one class share its value. Two dishes with empty racks and one with full racks
        // weigh 25, 25 and 5. Three without a rack would get 2 / 3 = 0, so each is lifted to 1 and
        // keeps a chance.
        weights.push_back(std::max(1, COOKGOODSRATEVALUE[one] / sharing));
    }
    // The weights were added in the order of the dishes, so the index drawn from them fits both
    // lists.
    return dishes[RuleMath::GetAryRateIndex2(weights)];
}

void Map::ExpendGoodsMaterial(const GoodsData& goodsData, int num, bool isForceConsumeMaterial) {
    if (goodsData.Check(GoodsData::FLAG_STOCKMATERIAL_COOK) && !isForceConsumeMaterial) {
        for (const Ref<Shelf>& shelf : shelfList_) {
            if (!KeepsDishes(*shelf)) continue;
            const auto cook =
                std::ranges::find_if(shelf->cookList_, [&](const Ref<CookEntry>& entry) { return IsInStock(*entry, goodsData); });
            // The first portion found pays for the whole sale, and the search ends there.
            if (cook != shelf->cookList_.end()) return TakePortion(*shelf, *cook, num);
        }
        // With no cooked portion nothing is used up; the sale must not fall through to the raw
        // materials, which were spent on cooking.
        return;
    }
    for (int i = 0; i < goodsData.material_data_.Length(); ++i) {
        for (const Ref<Shelf>& shelf : shelfList_) {
            int& left = shelf->material_.count;
            // Empty shelves are passed over, so a drained one does not hide a later one with the
            // same material.
            if (!IsWarehouse(*shelf) || left == 0 || shelf->material_.id != goodsData.material_data_[i]) continue;
            // Selling 2 of something that needs 3 each takes 6. From 5 left this gives 0, and the
            // missing 1 is not taken from another shelf.
            left = std::max(left - num * goodsData.material_num_[i], 0);
            // Running out can take dishes off the list of a kitchen, so isCookAble_ is worked out
            // again at once.
            if (left == 0) Update_cookAbleShelf();
            break;
        }
    }
}

void Map::SetCookStateDisappear() {
    for (const Ref<Shelf>& shelf : shelfList_) {
        const MapchipData& chip = shelf->GetMapchipData();
        const bool isCounter = chip.spShelfInfo_ == MapchipData::SPSHELFINFO_SP_KITCHEN1 ||
                               chip.spShelfInfo_ == MapchipData::SPSHELFINFO_SP_KITCHEN2;
        if (isCounter || shelf->GetShelfData().Check(ShelfData::FLAG_KITCHENSHELF)) {
            for (const Ref<CookEntry>& cook : shelf->cookList_) {
                int& state = cook->state;
                // A dish still at its opening effect is left as it is, its step count included.
                if (state == COOKSTATE_P0_GENERATEEFF) continue;
                // A dish on the move is deleted straight away, while the others get the state in
                // which they disappear. Both begin it at step 0.
                state = state == COOKSTATE_P2_MOVE ? COOKSTATE_P5_DELETE : COOKSTATE_P4_DISAPPEAR;
                cook->stateCount = 0;
            }
        } else if (chip.IsTableObject() && shelf->itemParam_) {
            *shelf->itemParam_ = {};
        }
    }
}

} // namespace lumistra
