#pragma once
// A half-tile as people walk on it: what lies there, what a step onto it costs, and the work state of the route search.

#include "world/tables/Names.h"
#include "world/tables/Places.h"

#include <array>

namespace lumistra {

class MiniNode {
public:
    HalfTile address2_;
    int roadDataId_ = -1;      // chip of the road piece that lies here
    int shelfDirectInfo_ = -1; // facing of the outdoor object that stands here or on both sides

    std::array<bool, FACINGS> isNotRoute_{};                         // nobody leaves in this direction
    std::array<int, FACINGS> haveCost_base{}, haveCost_base_clerk{}; // to come here in this direction, for guests and staff

    // Of the search with this number, see Routes.
    int search_ = 0;
    int cost = 0;
    int order_ = 0; // among those that the search has reached
    bool done = false;
    MiniNode* from = nullptr;

    bool chChain = false; // while chains of neighbouring objects are collected
};

} // namespace lumistra
