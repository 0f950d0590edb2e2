#pragma once
// What a route search knows about one cell.

#include "base/BitUtil.h"
#include "core/Ref.h"

#include <cstdint>
#include <limits>

namespace lumistra {

struct PassNode {
    static constexpr int FLAG_FIX = 1, FLAG_QUEUE = 2, FLAG_GOAL = 4, FLAG_GOAL_GROUP = 8; // first and last: never read yet

    int Cost = 0;  // of the best route from the start that is known
    int Hcost = 0; // with the estimate to the nearest goal
    std::int16_t Xi = 0, Yi = 0;
    std::int16_t Dist = 0; // steps of that route; never read yet
    std::int8_t Flag = 0;
    Ptr<const PassNode> From; // the cell before this one

    PassNode() = default;
    PassNode(int xi, int yi)
        : Cost(std::numeric_limits<int>::max()), Hcost(Cost), Xi(static_cast<std::int16_t>(xi)),
          Yi(static_cast<std::int16_t>(yi)) {}

    bool IsFix() const { return BitUtil::Check(Flag, FLAG_FIX); }
    bool IsQueue() const { return BitUtil::Check(Flag, FLAG_QUEUE); }
    bool IsGoal() const { return BitUtil::Check(Flag, FLAG_GOAL); }
    bool IsGoalGroup() const { return BitUtil::Check(Flag, FLAG_GOAL_GROUP); }
};

} // namespace lumistra
