// The search for the cheapest way. It spreads from the start, always from the cheapest half-tile that it has reached, until no
// goal can be reached more cheaply; each half-tile remembers from which one it was reached, and so the way is read backwards.

#include "world/shop/Routes.h"

#include "world/GameConstants.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <limits>
#include <utility>

namespace lumistra {

// One search: over which floor, where to, for whom.
struct Routes::Walk {
    Map& map;
    std::span<const HalfTile> goals;
    bool isClerk, staysOutside;
    std::array<const MiniNode*, 2> crowded; // in front of the objects at start and goal

    int CostOf(const MiniNode& node, int direction) const {
        constexpr int COST_IN_FRONT_OF_SHELF = 10000; // those who use the object stand there
        const bool isCrowded = &node == crowded[0] || &node == crowded[1];
        const auto& costs = isClerk ? node.haveCost_base_clerk : node.haveCost_base;
        return costs[direction] + (isCrowded ? COST_IN_FRONT_OF_SHELF : 0);
    }
    bool IsOpen(const MiniNode& node) const {
        if (!staysOutside) return true;
        const MapchipData* ground = map.GetMapchipData(node.address2_.InTile());
        return ground && ground->Check(MapchipData::FLAG_OUT_MAPCHIP);
    }
    bool IsGoal(const MiniNode& node) const { return std::find(goals.begin(), goals.end(), node.address2_) != goals.end(); }
    // What the last step to any goal costs at least.
    int LastStep() const {
        int least = std::numeric_limits<int>::max();
        for (const HalfTile& goal : goals) {
            const MiniNode* node = map.miniNode_.Find(goal);
            for (int d = 0; node && d < FACINGS; ++d) least = std::min(least, CostOf(*node, d));
        }
        return least;
    }
};

namespace {

// The half-tile from which a simple object of a single cell is used, or none.
const MiniNode* FrontOfShelf(const Map& map, const HalfTile& place) {
    const auto shelves = map.ShelvesAt(place);
    if (shelves.empty()) return nullptr;
    const ShelfData& type = shelves.front()->GetShelfData();
    const bool isSimple = type.setType_ == ShelfData::SETTYPE_SHELF && type.setPlace_ == ShelfData::SETPLACE_INSTORE &&
                          type.useDirect_ == ShelfData::USE_DIRECT_SHELF &&
                          type.mapchipPattern_ == ShelfData::MAPCHIPPATTERN_1MATH;
    return isSimple ? map.miniNode_.Find(place + GameConstants::DIRECT[shelves.front()->direct_]) : nullptr;
}

std::span<const HalfTile> UpToEnd(std::span<const HalfTile> goals) {
    const auto end = std::find_if(goals.begin(), goals.end(), [](const HalfTile& goal) { return goal.x == -1; });
    return goals.first(end - goals.begin());
}

} // namespace

void Routes::Create_miniNode(int mapchipWNum2, int mapchipHNum2, Map& map) {
    map.miniNode_ = Grid<MiniNode>(mapchipWNum2, mapchipHNum2);
    for (int y = 0; y < mapchipHNum2; ++y)
        for (int x = 0; x < mapchipWNum2; ++x) map.miniNode_[y][x].address2_ = {x, y};
}

std::optional<HalfTile> Routes::RouteSearchMain_mn(Human& human, const HalfTile& start_address2,
                                                   std::span<const HalfTile> goal_address2, int goMode, Map& map) {
    human.routeData_.clear();
    human.routeIndex_ = 0;
    MiniNode* start = map.miniNode_.Find(start_address2);
    const auto goals = UpToEnd(goal_address2);
    if (!start || goals.empty()) return std::nullopt;

    open_.clear();
    reached_ = 0;
    ++search_;
    Reach(*start, 0, nullptr);
    return SearchMain_mn({.map = map,
                          .goals = goals,
                          .isClerk = human.GetGuestData().charaType_ == GuestData::CHARATYPE_CLERK,
                          .staysOutside = goMode == Human::GOSTATE_PASSER || human.seb_ == Human::SEB_H_BICYCLE_MOVE,
                          .crowded = {FrontOfShelf(map, start_address2), FrontOfShelf(map, goals.front())}});
}

std::optional<HalfTile> Routes::SearchMain_mn(const Walk& walk) {
    const int lastStep = walk.LastStep();
    const MiniNode* best = nullptr; // the cheapest goal so far
    while (MiniNode* node = TakeCheapest()) {
        // From here on no goal can be reached more cheaply, so the rest of the floor need not be looked at.
        if (best && std::int64_t{node->cost} + lastStep > best->cost) return best->address2_;
        if (walk.IsGoal(*node)) return node->address2_;
        for (int d = 0; d < FACINGS; ++d) {
            MiniNode* next = Step(walk, *node, d);
            if (!next || !walk.IsGoal(*next)) continue;
            const bool isCheaper = !best || next->cost < best->cost || (next->cost == best->cost && next->order_ < best->order_);
            if (isCheaper) best = next;
        }
    }
    return std::nullopt;
}

MiniNode* Routes::TakeCheapest() {
    while (!open_.empty()) {
        std::pop_heap(open_.begin(), open_.end());
        MiniNode* node = open_.back().node_;
        open_.pop_back();
        if (!std::exchange(node->done, true)) return node;
    }
    return nullptr;
}

// The neighbour in this direction when this is the cheapest way to it so far, else none.
MiniNode* Routes::Step(const Walk& walk, MiniNode& from, int direction) {
    if (from.isNotRoute_[direction]) return nullptr;
    MiniNode* node = walk.map.miniNode_.Find(from.address2_ + GameConstants::DIRECT[direction]);
    if (!node || !walk.IsOpen(*node)) return nullptr;
    const bool isReached = node->search_ == search_;
    const std::int64_t cost = std::int64_t{from.cost} + walk.CostOf(*node, direction);
    if ((isReached && node->done) || cost >= (isReached ? node->cost : std::numeric_limits<int>::max())) return nullptr;
    Reach(*node, static_cast<int>(cost), &from);
    return node;
}

void Routes::Reach(MiniNode& node, int cost, MiniNode* from) {
    if (node.search_ != search_) {
        node.search_ = search_;
        node.order_ = reached_++;
        node.done = false;
    }
    node.cost = cost;
    node.from = from;
    open_.push_back({cost, node.order_, &node});
    std::push_heap(open_.begin(), open_.end());
}

bool Routes::SetRouteData_mn(Human& human, const HalfTile& start_address2, const HalfTile& goal_address2, Map& map) {
    auto& route = human.routeData_;
    for (const MiniNode* node = &map.miniNode_.At(goal_address2); node->address2_ != start_address2; node = node->from) {
        route.insert(route.begin(), node->address2_);
        if (node->search_ != search_ || !node->from) return false;
    }
    if (!route.empty() && !map.ShelvesAt(goal_address2).empty()) route.pop_back();
    if (!route.empty()) human.routeLastAddress_ = route.back();
    return true;
}

} // namespace lumistra
