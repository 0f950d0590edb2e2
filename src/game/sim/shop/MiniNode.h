#pragma once
// A half-tile as people walk on it: what lies there, what a step from it costs, and the work state of the route search.

#include "game/data/Names.h"
#include "game/data/Places.h"

#include <array>

namespace lumistra {

class MiniNode {
public:
    HalfTile address2_;
    int roadDataId_ = -1;      // chip of the road piece that lies here
    int shelfDirectInfo_ = -1; // facing of the outdoor object that stands here or on both sides

    // For each direction in which a person may leave.
    std::array<bool, FACINGS> isNotRoute_{};
    std::array<int, FACINGS> haveCost{}, haveCost_base{}, haveCost_base_clerk{};
    int haveCost_add = 0;

    int cost = 0;
    bool done = false;
    MiniNode* from = nullptr;
    bool chChain = false; // while chains of neighbouring objects are collected

    void Serialize(OutputStream& stream) const;
    void Deserialize(InputStream& stream);
};

} // namespace lumistra
