#include "benchmarks/years/Wishes.h"

#include "tests/game/ScriptedPlayer.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownTenantData.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra::bench {

namespace {

constexpr int MONTHS = 3;

bool IsWorthSaving(std::int64_t price, std::int64_t income) {
    constexpr int TRIFLE = 10; // so many of them cost a month's income
    return price * TRIFLE >= income && price <= MONTHS * income;
}

bool CanGrow(std::int64_t income) {
    const AppData& app = AppData::GetInstance();
    int smallest = -1; // there is room for one more
    if (app.world.maps_.size() >= GameConstants::MAP_MAX) {
        const auto sizeOf = [](const Ref<Map>& map) {
            return StoreFormData::GetMapFileIndex(*MapTown::GetMapchip(map->store_->address_));
        };
        smallest = sizeOf(*std::ranges::min_element(app.world.maps_, {}, sizeOf));
    }
    return std::ranges::any_of(app.tables.storeFormData_, [&](const StoreFormData& form) {
        if (form.state_ == StoreFormData::STATE_UNFINDED) return false;
        const Ptr<const MapchipTown> site = test::ScriptedPlayer::FindSite(MONTHS * income - form.openingCost_);
        return site && StoreFormData::GetMapFileIndex(*site) > smallest &&
               IsWorthSaving(form.openingCost_ + site->GetLandPriceQuotaCost_openStore(false), income);
    });
}

bool HasBuilt(const ShelfData& type) {
    return std::ranges::any_of(AppData::GetInstance().world.maps_, [&](const Ref<Map>& map) {
        return std::ranges::any_of(map->shelfList_.Elements(),
                                   [&](const Ref<Shelf>& shelf) { return shelf->shelfDataId_ == type.id_; });
    });
}

} // namespace

bool HasWish(std::int64_t income) {
    const AppData& app = AppData::GetInstance();
    return CanGrow(income) ||
           std::ranges::any_of(app.tables.townTenantData_,
                               [&](const TownTenantData& tenant) {
                                   return tenant.CanAttract() && IsWorthSaving(tenant.GetAttractionCost(), income);
                               }) ||
           std::ranges::any_of(app.tables.shelfData_, [&](const ShelfData& type) {
               return type.state_ == ShelfData::STATE_FINDED && IsWorthSaving(type.buildCost_, income) && !HasBuilt(type);
           });
}

} // namespace lumistra::bench
