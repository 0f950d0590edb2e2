#pragma once
// All tables of the game, as the boot reads them. Rows stay where they are for as long as the program runs, also when they are
// read again in another language; a game changes only their state.

#include "core/Array.h"
#include "core/Ref.h"
#include "world/tables/Names.h"

#include <functional>
#include <string>

namespace lumistra {

class JarInflater;

class MasterData {
public:
    MasterData();
    ~MasterData();

    // A place among the country's companies, and the year's profit that brings it.
    struct YearRank {
        int rank = 0, profit = 0, bonus = 0;
    };

    static constexpr int TABLES = 26;
    // Fills all tables and tells of each one before it does. A wrong row is a failure that names its place.
    void LoadTables(const JarInflater& archive, const std::function<void()>& onTable = {});

    Array<MapchipData> mapchipData_;
    Array<MapchipTownData> mapchipTownData_;
    Array<ShelfData> shelfData_;
    Array<Ref<GuestData>> guestData_; // whoever takes a person takes a row, too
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
    Array<Ref<EventData>> eventData_; // by event id; none where there is no event
    Array<std::string> eventMsgs_;
    Array<int> guestDataFaceImgY_; // how far down a body's face sits
    Array<YearRank> yearRanking_;
    Array<std::string> townPointExplain_;
};

// The record behind an entry of a table, which some tables hold by reference.
auto& RowOf(auto& entry) {
    if constexpr (requires { entry.Get(); })
        return *entry;
    else
        return entry;
}

} // namespace lumistra
