/*
 * Weighs what money could buy next in the running game against a month's income. Attractions,
 * Things and Shops list wishes with their prices, while CanGrow, CanInvent and CanTrain only
 * answer yes or no. HasChoice counts the kinds within reach, and NextWish seeks the cheapest wish
 * still out of reach. Nothing is kept between calls, as the state is read from AppData each time.
 */
#include "benchmarks/years/Wishes.h"

#include "tests/game/ScriptedPlayer.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsCombiData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/ItemData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownTenantData.h"
#include "world/town/MapchipTown.h"
#include "world/town/Plots.h"
#include "world/town/Store.h"

#include <algorithm>
#include <vector>

namespace lumistra::bench {

namespace {

// Both count months of income: the reach of a choice, and how far NextWish looks ahead.
constexpr int MONTHS = 3, FAR = 24;

// With an income of 50'000, prices from 5'000 to 150'000 pass. After a loss the upper bound is
// negative, so no price from zero up does.
bool IsWorthSaving(std::int64_t price, std::int64_t income) {
    constexpr int TRIFLE = 10; // so many of them cost a month's income
    return price * TRIFLE >= income && price <= MONTHS * income;
}

bool AnyShop(auto test) {
    return std::ranges::any_of(AppData::GetInstance().world.maps_, test);
}

bool CanGrow(std::int64_t income) {
    const AppData& app = AppData::GetInstance();
    int smallest = -1; // there is room for one more
    // Once the limit is reached, only a site larger than the smallest shop counts as growth.
    if (app.world.maps_.size() >= GameConstants::MAP_MAX) {
        const auto sizeOf = [](const Ref<Map>& map) { return StoreFormData::GetMapFileIndex(map->store_->GetMapchipTown()); };
        smallest = sizeOf(*std::ranges::min_element(app.world.maps_, {}, sizeOf));
    }
    return std::ranges::any_of(app.tables.storeFormData_, [&](const StoreFormData& form) {
        if (form.state_ == StoreFormData::STATE_UNFINDED) return false;
        // FindSite gets what the opening leaves of three months' income: 180'000 with 100'000 a
        // month and an opening cost of 120'000. Opening and land are then weighed together.
        const Ptr<const MapchipTown> site = test::ScriptedPlayer::FindSite(MONTHS * income - form.openingCost_);
        return site && StoreFormData::GetMapFileIndex(*site) > smallest &&
               IsWorthSaving(form.openingCost_ + site->GetLandPriceQuotaCost_openStore(false), income);
    });
}

std::vector<Wish> Attractions() {
    std::vector<Wish> wishes;
    for (const TownTenantData& tenant : AppData::GetInstance().tables.townTenantData_)
        if (tenant.CanAttract()) wishes.push_back({tenant.name_, tenant.GetAttractionCost()});
    return wishes;
}

// Kinds of things that no shop has yet, and one has a use and room for; those that a lock keeps from all shops cost more.
std::vector<Wish> Things() {
    const auto isThere = [](const Ref<Map>& map, const ShelfData& type) {
        return std::ranges::any_of(map->shelfList_.Elements(),
                                   [&](const Ref<Shelf>& shelf) { return shelf->shelfDataId_ == type.id_; });
    };
    // With 50 points at most and 42 used, a type of 8 still fits, but one of 9 does not.
    const auto fits = [](const Ref<Map>& map, const ShelfData& type) {
        return type.IsCanAppear(map->store_->GetStoreFormData()) &&
               type.buildCostPt_ <= map->GetStoreBuildCostMax() - map->GetStoreBuildCost();
    };
    std::vector<Wish> wishes;
    // Locked types are listed at their unlock cost without a look at the shops. Types with
    // FLAG_SHELF_NUMBER need one in stock.
    for (const ShelfData& type : AppData::GetInstance().tables.shelfData_)
        if (type.state_ == ShelfData::STATE_FINDED_KEY)
            wishes.push_back({type.name_, type.unlockCost_});
        else if (type.state_ == ShelfData::STATE_FINDED && (!type.Check(ShelfData::FLAG_SHELF_NUMBER) || type.haveNum_ > 0) &&
                 !AnyShop([&](const Ref<Map>& map) { return isThere(map, type); }) &&
                 AnyShop([&](const Ref<Map>& map) { return fits(map, type); }))
            wishes.push_back({type.name_, type.buildCost_});
    return wishes;
}

// One more, or the first of its kind in the place of another.
std::vector<Wish> Shops() {
    std::vector<Wish> wishes;
    // Without room for a further shop, only forms that the company does not run yet remain.
    for (const StoreFormData& form : AppData::GetInstance().tables.storeFormData_)
        if (form.state_ != StoreFormData::STATE_UNFINDED && (Plots::HasRoomForStore() || !test::ScriptedPlayer::HasShopOf(form)))
            wishes.push_back({form.name_, form.openingCost_});
    return wishes;
}

// New goods for a shop of the company. Research costs hearts, too, so what its items cost may be a trifle.
bool CanInvent(std::int64_t income) {
    const MasterData& tables = AppData::GetInstance().tables;
    const auto isKnown = [&](int goods) { return tables.goodsData_[goods].state_ == GoodsData::STATE_FINDED; };
    return std::ranges::any_of(tables.goodsCombiData_, [&](const GoodsCombiData& recipe) {
        // The test for a negative material must come first, since the number is an index into the
        // goods table.
        if (recipe.goods_material_ < 0 || !isKnown(recipe.goods_material_) || isKnown(recipe.goods_product_)) return false;
        std::int64_t price = 0;
        for (const int item : recipe.itemList_) price += tables.itemData_[item].GetPrice(ItemData::PRICE_BUY);
        return price <= MONTHS * income && AnyShop([&](const Ref<Map>& map) {
                   return GoodsData::IsCanAppear(map->store_->GetStoreFormData(), tables.goodsData_[recipe.goods_product_]);
               });
    });
}

bool CanTrain(std::int64_t income) {
    return std::ranges::any_of(ItemData::PUP_CART_COST, [&](int cost) { return IsWorthSaving(cost, income); });
}

} // namespace

bool HasChoice(std::int64_t income) {
    const auto isWorthSaving = [&](const Wish& wish) { return IsWorthSaving(wish.price, income); };
    // Each any_of adds one at most, so ten affordable attractions are still one kind, and two of
    // the five kinds must pass.
    int wishes = std::ranges::any_of(Attractions(), isWorthSaving) + std::ranges::any_of(Things(), isWorthSaving);
    for (const auto wish : {CanGrow, CanInvent, CanTrain}) wishes += wish(income);
    return wishes > 1;
}

Wish NextWish(std::int64_t income) {
    const std::int64_t money = AppData::GetInstance().save.Long(GameSave::SAVEL_MONEY);
    Wish next;
    // With 100'000 in hand and 10'000 a month, prices above 100'000 and up to 340'000 count. A
    // price of 0 in next means that nothing is found yet, and on a tie the earlier wish stays.
    for (const auto kind : {Shops, Attractions, Things})
        for (const Wish& wish : kind())
            if (wish.price > money && wish.price <= money + FAR * income && (next.price == 0 || wish.price < next.price))
                next = wish;
    return next;
}

bool IsOnlyManagerMissing() {
    const auto canPay = [](const Wish& shop) { return AppData::GetInstance().save.ChPayMoney(shop.price); };
    // With room for a shop, Shops lists all forms found so far, and one whose opening cost can be
    // paid is enough.
    return Plots::HasRoomForStore() && !Plots::IsNumManagerOpenStore() && std::ranges::any_of(Shops(), canPay);
}

} // namespace lumistra::bench
