#pragma once
// How the town grows by itself: each month every building spreads its values to its neighbours, people move in, rich places get
// better buildings, and the list of plots follows. Building a new town is the same, run many times before play.

#include "base/FastVector.h"
#include "core/Ref.h"
#include "world/tables/Names.h"
#include "world/tables/Places.h"

#include <array>
#include <cstdint>
#include <vector>

namespace lumistra {

class TownGrowth {
public:
    struct Growth { // saved in this order
        int buildings = 0, lastQuotaStore = 0;
    };

    // The neighbourhood of a shop, in which rivals open and people count.
    static constexpr auto RIVAL_AREA = StepsWithin<4>();

    // The mean of a place's points, weighted by what a tenant needs, above which it gets a better building; by its rank. The
    // same values tell how large a shop may be there.
    static constexpr std::array<int, 7> EXTENSION_LVUP_TERM = {37, 122, 270, 500, 1000, 2000, 3500};
    static constexpr std::array<int, 5> EXTENSION_LVUP_TERM_STATION = {300, 700, 1000, 3000, 5000};

    FastVector<Ref<Store>> storeList_; // every plot of the town
    Growth growth_;
    std::vector<Ptr<TownTenantData>> townTenant_buildList_; // finished since the player was last told

    // --- What the town view tells the rules
    std::vector<Ptr<MapchipTown>> vacantList_; // plots or parks on offer
    std::int64_t save_quota = 0;               // the income that the site of a new shop asks for
    Tile removalStoreAddress_;                 // the place that the next scene in town is about

    // --- Growth
    void DistributeTownPoint(); // one month
    void UpdateTenantExtension();
    void Update_storeList(); // plots as the tiles say
    // What the mayor may build on: bare ground, free plots, forest and nature.
    static bool ChBuild_mayor(const Tile& address);

    // --- News of finished buildings
    void Finish_townTenantBuild(TownTenantData& townTenantData) { townTenant_buildList_.push_back(&townTenantData); }
    int Get_townBuildNum() const;
    void Proc_townWindowSee();
    void Reset_townWindowSee();

private:
    void SpreadTownPoint(MapchipTown& mapchip);
};

} // namespace lumistra
