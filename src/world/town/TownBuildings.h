#pragma once
// The buildings of the town by kind, and what the town takes from them in a year.

#include "core/Ref.h"
#include "world/tables/Names.h"

#include <vector>

namespace lumistra {

class TownBuildings {
public:
    struct Kind {
        Ptr<const TownTenantData> tenant;
        std::vector<Ptr<const MapchipTown>> buildings; // their first tiles

        int Count() const { return static_cast<int>(buildings.size()); }
        int GetTax() const;
    };

    TownBuildings(); // as they stand now

    const std::vector<Kind>& Kinds() const { return kinds_; } // in the order of the tables
    int CountWithoutRoads() const;
    int GetMayorWindowTax() const; // with the mayor's bonus: next year's budget

private:
    std::vector<Kind> kinds_;
};

} // namespace lumistra
