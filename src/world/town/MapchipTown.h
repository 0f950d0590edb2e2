#pragma once
// One tile of the town: what stands there, who lives there, what the place is worth.

#include "core/Array.h"
#include "core/Ref.h"
#include "world/save/SavedFields.h"
#include "world/tables/Names.h"
#include "world/tables/Places.h"
#include "world/tables/TownPoints.h"

#include <cstdint>

namespace lumistra {

class MapchipTown {
public:
    // The last: the building has not come, and its site is about to be cleared.
    enum { STATE_MAIN, STATE_BUILD, STATE_ATTRACTION_SUCCESS, STATE_ATTRACTION_FAIL, STATE_ATTRACTION_NONE };
    static constexpr int BUILD_TIME = 200;
    static constexpr int POPULATION_MULTI_RATE = 10; // percent of the people that count
    static constexpr int GENERATIONS = 6;            // of visitors, GuestData::GENERATION_NAME

    MapchipTown(); // with a few people, drawn at random

    TownPoints townPoint_;
    int population_ = 0;
    Weak<Store> store_; // the plot on this tile
    Weak<Map> map_;     // the player's shop on it
    int state_ = STATE_MAIN, stateCnt_ = 0;
    int attractionDataId_ = -1; // the tenant last built or attracted here; -1: none
    int mapchipDataId_ = 0, mapchipDataIdOld_ = 0;
    int mapchipFrame_ = 0;
    bool isFestival_ = false; // set anew in each step, from Arrivals::eventPolicyList_
    Tile address_;
    CameraPoint touchDrawPos_getChance_ = {-1, -1}; // where its sign can be touched; without a sign -1
    Ints<int, GENERATIONS> popularGeneration_;      // the neighbourhood's pull on each; that of a plot is in its Store

    // The mayor's scores while he looks for a site.
    TownPoints townPointEva_;
    int townPointEvaMapchip_ = 0, townRoadEva_ = 0;

    // --- What stands here
    MapchipTownData& GetMapchipTownData() const;
    TownTenantData* GetTenant() const; // of the chip; none on bare ground
    void SetMapchipDataId(int mapchipDataId) { mapchipDataIdOld_ = std::exchange(mapchipDataId_, mapchipDataId); }
    void ChangeState(int state) { state_ = state, stateCnt_ = 0; }
    bool IsAwaited() const { return state_ == STATE_ATTRACTION_SUCCESS || state_ == STATE_ATTRACTION_FAIL; } // may still fail
    bool Update(); // one step of building or attracting; true when the town shows a scene about it
    bool IsRoad() const;
    bool IsNormalPopulationMapchip() const;

    // --- Values of the place
    // Where a shop of the player stands the points of its plot, otherwise those of the tile. The growth of the town changes them
    // while it reads them, so they are no copy.
    TownPoints& GetTownPoint();
    const TownPoints& GetTownPoint() const { return const_cast<MapchipTown*>(this)->GetTownPoint(); }
    void SetTownPoint(const TownPoints& points) { townPoint_ = points; } // unused, as the next two
    TownPoints& GetTownPoint2() { return townPoint_; }
    int GetTownPointValue(int element) const { return townPoint_[element]; }
    static int GetTownPointValueStoreEva(int element); // the sum over all own shops' tiles, each up to 1000

    // The people of the tile who count. On a plot, unless it is a park, and with isInvestigate those of the whole neighbourhood.
    int GetPopulation(bool isInvestigate = false) const;
    void Update_population();
    int GetTownTenantTax() const;
    void Update_popularGeneration();
    // How strongly the neighbourhood of a place draws each generation of visitors: the sum over its buildings. Many buildings
    // draw more than their share.
    struct GenerationPull {
        Ints<int, GENERATIONS> sum;
        int buildNum = 0, bonusRate = 100; // in percent
        int MeanOf(int value) const { return bonusRate * value / 100 / buildNum; }
    };
    static GenerationPull GetGenerationPull(const Tile& center);

    // --- Land price, and the quota of a shop that opens here (LandPrice.cpp)
    int GetLandPriceCommonProc() const; // rating of the place, 0 to 1000
    int GetLandPrice() const;
    std::int64_t GetLandPriceQuotaCost(bool isFirst) const;                                // only kept with the quota
    std::int64_t GetLandPriceQuotaCost_openStore(bool isFirst) const;                      // that the player pays for the land
    std::int64_t GetLandPriceQuotaValue() const { return GetLandPrice() * 1000 + 100000; } // that the shop has to sell for

    void Serialize(OutputStream& stream) const;
    void Deserialize(InputStream& stream);
    void DeserializeFinal(); // when plots and shops are there

private:
    bool IsSiteFree(bool isFirst) const;

    // Plot and shop as a saved game names them.
    struct SavedLinks {
        std::int16_t storeType = -1, storeUid = -1, map = -1;
    };
    static void SavedFields(auto& io, auto& self, auto& links);

    SavedLinks savedLinks_;
};

} // namespace lumistra
