// The ways of people: the quick search must find exactly what the plain one finds, down to the choice between equal ways.

#include "world/shop/Routes.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipData.h"

#include <gtest/gtest.h>

#include <limits>
#include <random>

namespace lumistra::test {
namespace {

// Marks a place without a known way. It is compared but never added to, since a place enters the
// open list only with a real cost.
constexpr int UNREACHED = std::numeric_limits<int>::max();

// Looks through the whole list for the cheapest place, and goes on until it takes a goal.
std::vector<HalfTile> PlainRoute(const Map& map, const HalfTile& start, const std::vector<HalfTile>& goals, bool isPasser) {
    // What the search knows of a half tile: the cheapest cost so far, whether it has been taken,
    // and the neighbour it was reached from.
    struct Place {
        int cost = UNREACHED;
        bool done = false;
        HalfTile from = {-1, -1};
    };
    Grid<Place> places(map.MAPCHIP_WNUM2, map.MAPCHIP_HNUM2);
    std::vector<HalfTile> open = {start};
    places.At(start).cost = 0;
    while (true) {
        std::size_t best = open.size();
        // The strict comparison keeps the earliest entry among equally cheap ones. This is the
        // rule for ties that the quick search must share. A place listed twice does no harm, as
        // its second taking finds no cheaper neighbour.
        for (std::size_t i = 0; i < open.size(); ++i)
            if (places.At(open[i]).cost < (best == open.size() ? UNREACHED : places.At(open[best]).cost)) best = i;
        // Nothing left to look at means no way. An empty route also comes back when the start
        // itself is a goal.
        if (best == open.size()) return {};
        const HalfTile taken = open[best];
        open.erase(open.begin() + static_cast<std::ptrdiff_t>(best));
        places.At(taken).done = true;
        if (std::ranges::find(goals, taken) != goals.end()) {
            std::vector<HalfTile> route;
            // Follows the links back from the goal and puts each place in front, so the route runs
            // forwards, includes the goal and leaves out the start.
            for (HalfTile at = taken; at != start; at = places.At(at).from) route.insert(route.begin(), at);
            return route;
        }
        for (int d = 0; d < FACINGS; ++d) {
            const HalfTile next = taken + GameConstants::DIRECT[d];
            const MiniNode* node = map.miniNode_.Find(next);
            // A closed side is looked up at the place being left, and Find gives null beyond the
            // edge of the map.
            if (map.miniNode_.At(taken).isNotRoute_[d] || !node || places.At(next).done) continue;
            // Passers may enter outdoor tiles only. The start is not checked, so they may begin
            // anywhere.
            if (isPasser && !map.GetMapchipData(next.InTile())->Check(MapchipData::FLAG_OUT_MAPCHIP)) continue;
            // The price is that of the place being entered, for the direction of the step.
            const int cost = places.At(taken).cost + node->haveCost_base[d];
            // An equally cheap way does not replace the first one found, which is the second half
            // of the rule for ties.
            if (cost >= places.At(next).cost) continue;
            places.At(next).cost = cost, places.At(next).from = taken;
            open.push_back(next);
        }
    }
}

// Makes random floors and places from a fixed seed, so a failure can be repeated.
class RoutesTest : public testing::Test {
protected:
    TestWorld world;
    Ref<Map> floor = New<Map>(0, 0);
    std::mt19937 random{7};

    int Draw(int n) { return static_cast<int>(random() % static_cast<unsigned>(n)); }
    HalfTile DrawPlace() {
        const int x = Draw(floor->MAPCHIP_WNUM2);
        return {x, Draw(floor->MAPCHIP_HNUM2)};
    }
    // Finds the first tile kind that has the flag or lacks it, as asked. The table must hold such
    // a row.
    int ChipOf(int flag, bool isSet) const {
        const auto chip = std::ranges::find_if(AppData::GetInstance().tables.mapchipData_,
                                               [&](const MapchipData& row) { return row.Check(flag) == isSet; });
        return chip->id_;
    }
    // Replaces the floor with one of the given size in tiles. The size in half tiles is twice that
    // and must be set before the nodes are made, because costs and closed sides are then drawn
    // onto them.
    void MakeFloor(int width, int height) {
        floor = New<Map>(0, 0);
        Map& map = *floor;
        map.MAPCHIP_WNUM = width, map.MAPCHIP_HNUM = height, map.MAPCHIP_WNUM2 = 2 * width, map.MAPCHIP_HNUM2 = 2 * height;
        map.mapchip_ = Grid<Mapchip>(width, height);
        for (int y = 0; y < height; ++y) {
            for (int x = 0; x < width; ++x) {
                map.mapchip_[y][x].address_ = {x, y};
                // Three of four tiles are outdoors on average, so passers often get through but
                // also meet obstacles.
                map.mapchip_[y][x].mapchipDataId_ = ChipOf(MapchipData::FLAG_OUT_MAPCHIP, Draw(4) != 0);
            }
        }
        Routes::Create_miniNode(2 * width, 2 * height, map);
        // 100 appears three times among seven, so ways of equal cost are common and the rule for
        // ties is really tested.
        constexpr int COSTS[] = {100, 100, 100, 50, 1050, 5000, 1000000};
        for (MiniNode& node : map.miniNode_) {
            node.haveCost_base.fill(COSTS[Draw(std::size(COSTS))]);
            // Each side is drawn for itself, so a step may be closed one way and open the other.
            for (bool& isClosed : node.isNotRoute_) isClosed = Draw(8) == 0;
        }
    }
};

TEST_F(RoutesTest, TheQuickSearchFindsWhatThePlainOneFinds) {
    Routes routes;
    Human& human = *world.AddGuest(world.OpenShop(), {9, 0});
    int found = 0;
    for (int n = 0; n < 100; ++n) {
        MakeFloor(3 + Draw(8), 3 + Draw(8));
        for (int i = 0; i < 20; ++i) {
            const HalfTile start = DrawPlace();
            std::vector<HalfTile> goals;
            for (int n = 1 + Draw(4); n > 0; --n) goals.push_back(DrawPlace());
            const bool isPasser = Draw(3) == 0;
            const std::vector<HalfTile> plain = PlainRoute(*floor, start, goals, isPasser);
            goals.push_back({-1, -1});
            // The search has to stop at the mark before. If it read on, the start would count as a
            // goal and the route would be empty.
            goals.push_back(start); // behind the end
            const auto reached = routes.RouteSearchMain_mn(human, start, goals, isPasser ? Human::GOSTATE_PASSER : 0, *floor);
            if (reached) {
                ASSERT_TRUE(routes.SetRouteData_mn(human, start, *reached, *floor));
            }
            // Also compared when nothing was reached: the route of the round before must then be
            // gone, as the plain search returns an empty one.
            ASSERT_EQ(human.routeData_, plain);
            found += !plain.empty();
        }
    }
    // More than half of the 2000 searches must yield a real way, or the comparison would mostly be
    // between empty lists.
    EXPECT_GT(found, 1000);
}

class WaysTest : public testing::Test {
protected:
    // Searches from where the person stands, stores the route and returns it. The costs of the
    // search stay in the shop's nodes until the next one, which the back yard test reads.
    std::vector<HalfTile> Way(const Ref<Human>& human, Map& shop, const HalfTile& goal, int goMode = 0) {
        const HalfTile start = human->address2_;
        const auto reached = routes.RouteSearchMain_mn(*human, start, std::vector{goal}, goMode, shop);
        EXPECT_EQ(reached, goal);
        EXPECT_TRUE(routes.SetRouteData_mn(*human, start, goal, shop));
        return human->routeData_;
    }
    // How many steps lead over the street, which is the last row below.
    int StepsOnStreet(Map& shop) {
        // The nodes have to be brought up to date first, because what the street costs depends on
        // the hour set before.
        Routes::Update_miniNodeInfo(shop);
        return static_cast<int>(std::ranges::count_if(Way(world.AddPasser(shop, {0, 2}), shop, {21, 2}, Human::GOSTATE_PASSER),
                                                      [](const HalfTile& place) { return place.y < 2; }));
    }

    TestWorld world;
    Routes routes;
};

TEST_F(WaysTest, GuestsWalkToARackAndStayOutOfTheBackYard) {
    Map& shop = world.OpenShop();
    // The way leaves out the start at {9, 0} and ends at {4, 7}, beside the rack at {3, 7}.
    const std::vector<HalfTile> toRack = {{9, 1}, {8, 1}, {7, 1}, {6, 1}, {5, 1}, {5, 2},
                                          {5, 3}, {5, 4}, {5, 5}, {5, 6}, {4, 6}, {4, 7}};
    EXPECT_EQ(Way(world.AddGuest(shop, {9, 0}), shop, {3, 7}), toRack);

    const HalfTile inside = {2, 5}, backYard = {0, 2};
    Way(world.AddGuest(shop, inside), shop, backYard);
    // The back yard is not closed to guests but dear: it costs them 10000400 where staff pay 500,
    // which matches five steps of 100. Read at once, since the next search overwrites it.
    EXPECT_EQ(shop.miniNode_.At(backYard).cost, 10000400);
    Way(world.AddClerk(shop, inside), shop, backYard);
    EXPECT_EQ(shop.miniNode_.At(backYard).cost, 500);
}

TEST_F(WaysTest, PassersByTakeTheStreetAtNight) {
    Map& shop = world.OpenPackedShop(0, 0);
    world.SetHour(12);
    EXPECT_EQ(StepsOnStreet(shop), 0);
    world.SetHour(0);
    // At least 21 steps are needed from {0, 2} to {21, 2}, so more than 15 on the street is most
    // of the shortest crossing.
    EXPECT_GT(StepsOnStreet(shop), 15);
}

} // namespace
} // namespace lumistra::test
