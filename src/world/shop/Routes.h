#pragma once
// The ways of people through a shop and around it: what each half-tile costs and the cheapest way over them. Names with _mn
// are about the mini nodes, one for each half-tile.

#include "world/tables/Names.h"
#include "world/tables/Places.h"

#include <optional>
#include <span>
#include <vector>

namespace lumistra {

class Routes {
public:
    static void Create_miniNode(int mapchipWNum2, int mapchipHNum2, Map& map);
    // Costs anew after anything that stands, lies or opens has changed, and each hour for the road outside. Blocked sides only
    // ever grow.
    static void Update_miniNodeInfo(Map& map);

    // The goal that the person reaches most cheaply, or none. A place with x = -1 ends the goals.
    std::optional<HalfTile> RouteSearchMain_mn(Human& human, const HalfTile& start_address2,
                                               std::span<const HalfTile> goal_address2, int goMode, Map& map);
    // Gives the person the way that was found last, without its start and without a goal on which something stands.
    bool SetRouteData_mn(Human& human, const HalfTile& start_address2, const HalfTile& goal_address2, Map& map);

private:
    struct Walk;
    struct Entry {
        int cost_, order_;
        MiniNode* node_;
        // The heap has its greatest entry on top: the cheapest place, of equally cheap ones that which was reached first.
        bool operator<(const Entry& other) const { return cost_ != other.cost_ ? cost_ > other.cost_ : order_ > other.order_; }
    };

    std::optional<HalfTile> SearchMain_mn(const Walk& walk);
    MiniNode* TakeCheapest();
    MiniNode* Step(const Walk& walk, MiniNode& from, int direction);
    void Reach(MiniNode& node, int cost, MiniNode* from);

    std::vector<Entry> open_; // a heap
    int reached_ = 0;
    inline static int search_ = 0; // nodes that carry another number are untouched
};

} // namespace lumistra
