#pragma once
// A new look for a shop: the player tries out roof, floor and walls, pays them together, and they change in the dark. What is
// tried out stands in Map::LAYOUT_CHANGEP.

#include "core/Ref.h"
#include "world/tables/Names.h"

#include <vector>

namespace lumistra {

class Remodelling {
public:
    static void Begin(const Ref<Map>& shop); // with its present look
    static std::vector<Ptr<const MapchipData>> GetLooks(const Map& shop, int part);
    static bool IsChanged(const Map& shop, int part);
    static int GetPrice(const Map& shop); // of all parts that change
    static bool Order(const Map& shop);   // pays; the secretary then announces the work. False: nothing happens
    static void Finish(Map& shop);
};

} // namespace lumistra
