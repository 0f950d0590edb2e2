#pragma once
// What the party has taken out of the boxes, as one window hands it to the next.

#include "world/company/Treasures.h"

#include <vector>

namespace lumistra {

struct FoundTreasures {
    std::vector<Treasure> found_;
};

} // namespace lumistra
