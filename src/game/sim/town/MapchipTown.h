#pragma once
// One tile of the town: what stands there, who lives there, what the place is worth.

#include "core/Ref.h"
#include "game/data/Names.h"
#include "game/data/Places.h"
#include "game/data/SavedFields.h"
#include "game/data/TownPoints.h"

#include <cstdint>

namespace lumistra {

class MapchipTown {
public:
    enum { STATE_MAIN, STATE_BUILD, STATE_ATTRACTION_SUCCESS, STATE_ATTRACTION_FAIL, STATE_ATTRACTION_NONE };
    static constexpr int BUILD_TIME = 200;
    static constexpr int POPULATION_MULTI_RATE = 10; // percent of the people that count
    static constexpr int GENERATIONS = 6;            // of visitors, GuestData::GENERATION_NAME

    MapchipTown() { Init(); }
    explicit MapchipTown(const Tile& address) : MapchipTown() { address_ = address; }
    void Init();

    TownPoints townPoint_;
    int population_ = 0;
    Weak<Store> store_; // the plot on this tile
    Weak<Map> map_;     // the player's shop on it
    int state_ = STATE_MAIN, stateCnt_ = 0;
    int attractionDataId_ = -1; // the tenant last built or attracted here
    int mapchipDataId_ = 0, mapchipDataIdOld_ = 0;
    int mapchipFrame_ = 0;
    bool isFestival_ = false;
    Tile address_;
    CameraPoint touchDrawPos_getChance_; // where its sign can be touched; (-1, -1) when it shows none
    Ints<int, GENERATIONS> popularGeneration_;

    // The mayor's scores while he looks for a site.
    TownPoints townPointEva_;
    int townPointEvaMapchip_ = 0, townRoadEva_ = 0;

    // --- What stands here
    MapchipTownData& GetMapchipTownData() const;
    TownTenantData* GetTenant() const; // of the chip; none on bare ground
    void SetMapchipDataId(int mapchipDataId);
    void ChangeState(int state);
    void Update(); // one step of building or attracting
    bool IsRoad() const;
    bool IsNormalPopulationMapchip() const;

    // --- Values of the place
    // With a shop its plot's points, else the tile's own: the very row, which spreading changes while it reads.
    TownPoints& GetTownPoint();
    const TownPoints& GetTownPoint() const { return const_cast<MapchipTown*>(this)->GetTownPoint(); }
    void SetTownPoint(const TownPoints& points) { townPoint_ = points; }
    TownPoints& GetTownPoint2() { return townPoint_; }
    int GetTownPointValue(int element) const { return townPoint_[element]; }
    static int GetTownPointValueStoreEva(int element); // of all own shops' tiles
    // 0 to 9999 points as a value from 0 to 1000 that rises quickly at first.
    static int GetTownPointEva(int points);

    // What counts at this place: its own people, or those of the neighbourhood where a plot is or when asked to investigate.
    int GetPopulation(bool isInvestigate = false) const;
    void Update_population();
    int GetLandPriceCommonProc() const;
    int GetLandPrice() const;
    std::int64_t GetLandPriceQuotaCost(bool isFirst) const;
    std::int64_t GetLandPriceQuotaCost_openStore(bool isFirst) const;
    std::int64_t GetLandPriceQuotaValue() const;
    int GetTownTenantTax() const;
    void Update_popularGeneration();

    void Serialize(OutputStream& stream) const;
    void Deserialize(InputStream& stream);
    void DeserializeFinal(); // when plots and shops are there

private:
    // Plot and shop as a saved game names them.
    struct SavedLinks {
        std::int16_t storeType = -1, storeUid = -1, map = -1;
    };
    static void SavedFields(auto& io, auto& self, auto& links);

    SavedLinks savedLinks_;
};

} // namespace lumistra
