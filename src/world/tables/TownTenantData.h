#pragma once
// A tenant, a kind of building in town: homes, companies, shops, parks. Building puts it onto the map.

#include "core/Ref.h"
#include "world/tables/FoundRow.h"
#include "world/tables/Names.h"
#include "world/tables/Places.h"
#include "world/tables/columns/TownTenantColumns.h"

#include <array>
#include <string_view>
#include <vector>

namespace lumistra {

// How a building comes onto the map.
struct TenantPlacement {
    int initState = 0;          // of its tiles, a MapchipTown::STATE_...; 0: it stands
    int storeType = -1;         // of the plot that goes with it, a Store::TYPE_...; -1: none
    Ref<Store> store = {};      // the plot that the player's new shop replaces
    bool mapRefresh = true;     // roads join it at once
    bool updatePopular = false; // people move in at once
    bool setInit8Point = false; // its tiles begin with the town points of the table
};

class TownTenantData : public FoundRow<TownTenantColumns, TownTenantData> {
public:
    enum {
        TP00_LIFE,
        TP01_BUSINESS,
        TP02_INDUSTRY,
        TP03_BUILD,
        TP04_ENVIRONMENT,
        TP05_ASSETS,
        TP06_POPULARITY,
        TP07_RESERVE,
        TP_MAX,
    };
    static constexpr int TP_POINT_MAX = 9999, TP_POINT_STOREEVA_MAX = 2500, TP_PUPBONUS_MIN = 1, TP_PUPBONUS_MAX = 10;
    static constexpr int BUILDDEMAND_DEFALUT = 10, BUILDDEMAND_POLICY = 50;
    static constexpr int GAMEFLAG_BUILD_NEW = 1; // the first one was announced
    static constexpr int HAVE_MAX = 99;

    // Special tenants
    inline static Ptr<TownTenantData> townTenantData_road, townTenantData_vacant, townTenantData_myStore;
    inline static std::vector<Ptr<TownTenantData>> townTenantData_parkList;
    inline static Ptr<TownTenantData> townTenantData_attraction; // the one that the player places next

    // Not constants, whatever their capitals say: the title turns these switches round while it lets a new town grow.
    inline static bool TOWNBUILD_PROCESS = true;      // buildings cost time and money
    inline static bool TOWNBUILD_RIVALAPPEAR = true;  // rivals come
    inline static bool TOWNBUILD_EXTENSIONOK = false; // buildings grow beyond the rank that technology allows

    // Roads around a place, for each direction: one that runs past it, one that leads up to it, and three tiles that would become
    // a square with it.
    static const std::array<std::array<Tile, 3>, FACINGS> CH_ROAD_CROSS;
    static const std::array<std::array<Tile, 2>, FACINGS> CH_ROAD_STRAIGHT;
    static const std::array<std::array<Tile, 3>, FACINGS> CH_ROAD_MASS4;

    inline static CameraPoint effect_pos; // where the town view shows that something was built

    TownTenantData() { Init(); }
    explicit TownTenantData(std::string_view line) : FoundRow(line) { Init(); }

    int buildDemand_ = 0;  // how much the mayor wants it among those of its category
    int haveNum_ = 0;      // that the player can place
    int buildNum_ = 0;     // finished since the start
    int gameFlag_ = 0;     // GAMEFLAG_...
    int initExistNum_ = 0; // in the new town

    void Init();
    void NewGame();
    void ChangeState(int state);
    bool IsOffered() const; // the player knows it; a station must fit the town's railway
    bool CanAttract() const { return IsOffered() && haveNum_ > 0; }
    void AddTenant(int num = 1) { haveNum_ = std::min(haveNum_ + num, HAVE_MAX); }
    void SubTenant(int num = 1) { haveNum_ = std::max(haveNum_ - num, 0); }

    TownTenantDataCategory& GetCategory() const;
    MapchipTownData& GetMapchipTownData() const;
    int GetAttractionCost() const;

    // Puts the building on its tiles, as far as they lie in town, and makes the plot that goes with it.
    static void Build(const Tile& address, const TownTenantData& townTenantData, const TenantPlacement& how = {});

    static void SavedFields(auto& io, auto& self) {
        io.Short(self.state_), io.Bool(self.new_), io.Short(self.buildDemand_), io.Short(self.haveNum_);
        io.Short(self.buildNum_), io.Int(self.gameFlag_);
    }
};

} // namespace lumistra
