/*
 * Searches the grid best first. The queue holds cells in the order of cost so far plus estimate;
 * FindBestGoal takes the front one, Expand improves its neighbours, and the From pointers lead
 * back from the goal to the start. Queue and From both point into route_, so its vectors may only
 * be replaced before a search fills the queue. Init has to come before Search.
 */
#include "base/spare/PassFinder.h"

#include "base/spare/Dir.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr int TURNS_PER_STEP = 10; // so many turns weigh as much as a further cell

// Never more than the way really costs, unless entering a cell costs nothing: each cell counts only as much as a turn.
int EstimateTo(std::span<const Location> goals, int x, int y) {
    // Needs at least one goal, or the multiplication below would overflow; Search returns early
    // without goals.
    int nearest = std::numeric_limits<int>::max();
    for (const Location& goal : goals) nearest = std::min(nearest, std::abs(x - goal.Xi) + std::abs(y - goal.Yi));
    return nearest * PassFinder::ONE_STEP_COST;
}

// How much a step deviates from the one before it, or the first one from the direction asked for.
int TurnsBefore(const PassNode& node, int dir, int priorityDir) {
    if (node.From) {
        const int lastDir = Dir::GetDirect(node.From->Xi, node.From->Yi, node.Xi, node.Yi, true);
        return dir == lastDir ? 0 : 1;
    }
    if (priorityDir == -1 || dir == priorityDir) return 0;
    // Opposite directions are both even or both odd: with UP asked for, DOWN counts 2 and RIGHT 1.
    return dir % 2 == priorityDir % 2 ? 2 : 1;
}

PassFinder::Route RouteTo(const PassNode& goal) {
    std::vector<Location> cells;
    int cost = 0;
    for (Ptr<const PassNode> node = &goal; node; node = node->From) {
        cells.emplace_back(node->Xi, node->Yi, 0);
        // Cost is a multiple of ONE_STEP_COST, so the division loses nothing.
        cost += node->Cost / PassFinder::ONE_STEP_COST;
    }
    std::ranges::reverse(cells);
    return {Array<Location>(std::span<const Location>(cells)), cost};
}

} // namespace

PassFinder::Route PassFinder::Search(const Location& start, const Rect& goal, int priorityDir) {
    std::vector<Location> goals;
    for (int row = 0; row < goal.Height; ++row)
        for (int column = 0; column < goal.Width; ++column) goals.emplace_back(goal.X + column, goal.Y + row, 0);
    return Search(start, goals, priorityDir);
}

PassFinder::Route PassFinder::Search(const Location& start, std::span<const Location> goals, int priorityDir) {
    if (!graph_) throw InvalidOperationException("グラフが設定されていません");
    if (goals.empty()) return Route();
    // Has to come before the goals are flagged, since it overwrites every node of the map.
    ResetNodes();
    for (const Location& goal : goals) NodeAt(goal).Flag |= PassNode::FLAG_GOAL;
    PassNode& first = NodeAt(start);
    // With both at 0 no way back can replace the start, so its From stays empty and ends the
    // route.
    first.Cost = first.Hcost = 0;
    routeQueue_.assign(1, &first);

    const Ptr<const PassNode> best = FindBestGoal(goals, priorityDir);
    return best ? RouteTo(*best) : Route();
}

void PassFinder::ResetNodes() {
    const std::size_t rows = graph_->size(), columns = (*graph_)[0].size();
    // The grid of nodes may stay larger than the map, so bounds are taken from graph_, not from
    // route_.
    if (route_.size() < rows || route_[0].size() < columns) route_.assign(rows, std::vector<PassNode>(columns));
    for (std::size_t y = 0; y < rows; ++y)
        for (std::size_t x = 0; x < columns; ++x) route_[y][x] = PassNode(static_cast<int>(x), static_cast<int>(y));
}

PassNode& PassFinder::NodeAt(const Location& cell) {
    (*graph_)[cell.Yi][cell.Xi]; // fails outside the map
    return route_[cell.Yi][cell.Xi];
}

Ptr<const PassNode> PassFinder::FindBestGoal(std::span<const Location> goals, int priorityDir) {
    Ptr<const PassNode> best;
    while (!routeQueue_.empty()) {
        PassNode& node = *routeQueue_.front();
        routeQueue_.pop_front();
        // With the queue flag cleared, a cheaper way found later can put the node in the queue
        // again.
        node.Flag = static_cast<std::int8_t>((node.Flag & ~PassNode::FLAG_QUEUE) | PassNode::FLAG_FIX);
        if (node.IsGoal() && (!best || node.Cost < best->Cost)) best = &node;
        // A goal's estimate is 0, so its Hcost is its full cost. Nodes that do not fall below it
        // are dropped, while the loop goes on to empty the queue.
        if (!best || node.Hcost < best->Hcost) Expand(node, goals, priorityDir);
    }
    return best;
}

void PassFinder::Expand(const PassNode& node, std::span<const Location> goals, int priorityDir) {
    const int rows = graph_->Length(), columns = (*graph_)[0].Length();
    for (int dir = 0; dir < Dir::END; ++dir) {
        const int x = node.Xi + Dir::CELL_OFFSET[dir][0], y = node.Yi + Dir::CELL_OFFSET[dir][1];
        if (x < 0 || x >= columns || y < 0 || y >= rows) continue;
        const int entryCost = (*graph_)[y][x];
        if (entryCost < 0) continue;

        // Entering a cell of cost 1 adds (10 + 0) * 10 = 100 straight on, and 110 with a turn.
        const int cost = node.Cost + (entryCost * TURNS_PER_STEP + TurnsBefore(node, dir, priorityDir)) * ONE_STEP_COST;
        const int estimate = cost + EstimateTo(goals, x, y);
        PassNode& neighbour = route_[y][x];
        // The estimate depends on the cell alone, so this compares the costs of two ways to it. At
        // a tie the later way wins.
        if (estimate > neighbour.Hcost) continue;
        neighbour.From = &node;
        neighbour.Cost = cost;
        neighbour.Hcost = estimate;
        neighbour.Dist = static_cast<std::int16_t>(node.Dist + 1);
        Enqueue(neighbour);
    }
}

// A node that waits already, whose Hcost has not risen, moves up in front of its equals; a new one goes behind them.
void PassFinder::Enqueue(PassNode& node) {
    const auto hcost = [](const Ptr<PassNode>& queued) { return queued->Hcost; };
    if (node.IsQueue()) {
        // The queue is still sorted enough for this search, as the node's Hcost can only have
        // fallen. With 120, 140, 150, where the last falls to 140, it moves to the second place.
        const auto place = std::ranges::lower_bound(routeQueue_, node.Hcost, {}, hcost);
        const auto oldPlace = std::find(place, routeQueue_.end(), Ptr<PassNode>(&node));
        std::rotate(place, oldPlace, oldPlace + 1);
    } else {
        routeQueue_.insert(std::ranges::upper_bound(routeQueue_, node.Hcost, {}, hcost), &node);
        node.Flag |= PassNode::FLAG_QUEUE;
    }
}

} // namespace lumistra
