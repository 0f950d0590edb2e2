#pragma once
// All tables of the game, as the boot reads them. Rows stay where they are for as long as the program runs; a game changes only
// their state.

#include "core/Array.h"
#include "core/Ref.h"
#include "game/data/Names.h"

#include <cstdint>
#include <string>

namespace lumistra {

class MasterData {
public:
    MasterData();
    ~MasterData();

    Array<Ref<EventData>> eventData_; // by event id; there may be gaps
    Array<std::string> eventMsgs_;
    Array<ShelfData> shelfData_;
    Array<MapchipData> mapchipData_;
    Array<MapchipTownData> mapchipTownData_;
    Array<Ref<GuestData>> guestData_;
    Array<GrowTypeData> growTypeData_;
    Array<ContestData> contestData_;
    Array<StoreFormData> storeFormData_;
    Array<ItemData> itemData_;
    Array<MaterialData> materialData_;
    Array<GoodsData> goodsData_;
    Array<GoodsCombiData> goodsCombiData_;
    Array<TrophyData> trophyData_;
    Array<RankUpPrizeData> rankUpPrizeData_;
    Array<LayoutData> layoutData_;
    Array<TownTenantData> townTenantData_;
    Array<TownTenantDataCategory> townTenantDataCategory_;
    Array<TownMapData> townMapData_;
    Array<PolicyData> policyData_;
    Array<OpeningHoursData> openingHoursData_;
    Array<RouletteData> rouletteData_;
    Array<BillingData> billingData_;
    Array<Array<std::int32_t>> yearRanking_;
    Array<std::string> townPointExplain_;
};

} // namespace lumistra
