#pragma once
// Finds the cheapest route over a grid of cells with entry costs, in four directions and with as few turns as possible. A
// finder is kept and used again: it holds on to its memory.

#include "base/Location.h"
#include "base/Rect.h"
#include "base/spare/PassNode.h"
#include "core/Array.h"
#include "core/Ref.h"

#include <deque>
#include <span>
#include <vector>

namespace lumistra {

class PassFinder {
public:
    static constexpr int ONE_STEP_COST = 10; // of a turn, in PassNode::Cost

    // From the start to the goal, both included. Without cells, and with a cost of -1, when no goal can be reached.
    struct Route {
        Array<Location> cells;
        int cost = -1; // what it took to reach each cell, all added up: 0 + 10 + 20 + 30 for three straight steps of cost 1
    };

    // The costs of entering the cells, row by row; negative ones are walls. The map stays the caller's and must outlive the
    // searches.
    void Init(const Array<Array<int>>& map) { graph_ = &map; }

    // priorityDir is the direction that the first step should take, or -1.
    Route Search(const Location& start, std::span<const Location> goals, int priorityDir);
    Route Search(const Location& start, const Rect& goal, int priorityDir);
    Route Search(const Location& start, const Location& goal, int priorityDir) {
        return Search(start, std::span(&goal, 1), priorityDir);
    }
    Route Search(int xi, int yi, const Rect& goal, int priorityDir) { return Search(Location(xi, yi, 0), goal, priorityDir); }
    Route Search(int xi1, int yi1, int xi2, int yi2, int priorityDir) {
        return Search(Location(xi1, yi1, 0), Location(xi2, yi2, 0), priorityDir);
    }

private:
    void ResetNodes();
    PassNode& NodeAt(const Location& cell);
    Ptr<const PassNode> FindBestGoal(std::span<const Location> goals, int priorityDir);
    void Expand(const PassNode& node, std::span<const Location> goals, int priorityDir);
    void Enqueue(PassNode& node);

    Ptr<const Array<Array<int>>> graph_;
    std::deque<Ptr<PassNode>> routeQueue_; // in the order of Hcost
    std::vector<std::vector<PassNode>> route_;
};

} // namespace lumistra
