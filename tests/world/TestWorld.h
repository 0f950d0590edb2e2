#pragma once
// A small world for tests: the packed tables, a town, shops and people, without a screen. Everything draws from one seed.
//
//     test::TestWorld world;                          // ten o'clock, shops are open
//     Map& shop = world.OpenShop();                   // the example, or a map as content/maps tells it
//     const Ref<Human> guest = world.AddGuest(shop, {9, 0});
//     shop.Update_autoDoor();
//
// Each test runs in a process of its own, so nothing has to be put back.

#include "core/Array.h"
#include "core/Ref.h"
#include "world/tables/Names.h"
#include "world/tables/Places.h"

#include <string>
#include <string_view>
#include <vector>

namespace lumistra::test {

class TestWorld {
public:
    explicit TestWorld(int seed = 1);

    // Five tiles by four: a back yard on the left, a till, two racks, and the pavement in front and on the right.
    static const char* const EXAMPLE_SHOP;

    // Another town, told in rows of tiles from its top down:
    //   . plain  r street  h small house  k office  f workshop  v free plot  P park  l L rails along y and x  S T their stations
    void MakeTown(const std::string& rows);

    // A new game as the player begins it, with the first shop, its staff and its first visitors to come. The whole program can
    // begin one, too.
    static Map& StartGame();
    static Map& OpenNextShop(MapchipTown& tile); // of the same game, still empty
    // A shop of the first shop form with a plot in town. The source is a map as in content/maps/shops.txt.
    Map& OpenShop(const std::string& source = EXAMPLE_SHOP);
    // The same from the packed maps, by the size of the plot.
    Map& OpenPackedShop(int form, int size);

    // People stand in the middle of the half-tile, alone in their party. A guest kind is a row of guestData.
    Ref<Human> AddGuest(Map& shop, HalfTile place, int kind = -1);
    Ref<Human> AddPasser(Map& shop, HalfTile place);
    Ref<Human> AddClerk(Map& shop, HalfTile place);
    void MoveTo(Human& human, HalfTile place);

    // An object that is finished at once, by the key of its row in shelfData.
    Ref<Shelf> Build(Map& shop, std::string_view key, HalfTile place, int direct = 0);

    static int RowOf(std::string_view table, std::string_view key); // number of a named row
    void SetHour(int hour);
    static void Steps(int count); // of the whole world and its clock

    static Bytes Saved(const Map& shop);
    // What links people, parties, objects and shops together is sound; otherwise it names what is not.
    static std::vector<std::string> Faults();

private:
    Map& Bind(const Ref<Map>& shop, int form);
    Ref<Human> AddHuman(Map& shop, HalfTile place, int charaType, int kind);

    int nextUid_ = 0;
};

} // namespace lumistra::test
