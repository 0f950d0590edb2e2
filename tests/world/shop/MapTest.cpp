/*
 * Checks the life of a shop's map: building it from its file, saving and loading it, walking
 * through it and closing it. The first tests compare one small shop with exact counts and bytes,
 * while the walking test goes through the maps named in the store form table. The closing tests
 * open three shops, because a map's index is also stored with staff, reports and the camera, and
 * these must follow when a shop in front disappears.
 */
#include "world/shop/Map.h"

#include "base/ByteArrayInputStream.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace lumistra {
namespace {

using test::TestWorld;

// A plain copy of what matters about an AutoDoor, with a comparison, so that a whole list can be
// held against the expected one.
struct Door {
    int frame, type;
    HalfTile first, second;
    friend bool operator==(const Door&, const Door&) = default;
};
std::vector<Door> DoorsOf(const Map& shop) {
    std::vector<Door> doors;
    for (const AutoDoor& door : shop.autoDoorList_) doors.push_back({door.frame, door.type, door.First(), door.Second()});
    // Sorted by row and then by column, so the test does not depend on the order in which the map
    // lists its doors.
    std::ranges::sort(doors, {}, [](const Door& door) { return std::pair(door.first.y, door.first.x); });
    return doors;
}

TEST(ShopMap, IsBuiltFromItsFile) {
    TestWorld world;
    const Map& shop = world.OpenShop();
    int tilesWithWalls = 0, pieces = 0;
    for (const Mapchip& tile : shop.mapchip_) {
        // HasWalls counts as 0 or 1 here, which gives the number of tiles, while the next line
        // counts the single pieces on them.
        tilesWithWalls += tile.HasWalls();
        pieces += static_cast<int>(std::ranges::count_if(tile.wallData_, [](int chip) { return chip != Mapchip::NO_WALL; }));
    }
    EXPECT_EQ(tilesWithWalls, 11);
    EXPECT_EQ(pieces, 34);
    // The front door covers two half tiles, {4, 2} and {5, 2}. The two inner doors have one place
    // each, and {-1, -1} stands for the missing second.
    EXPECT_EQ(DoorsOf(shop), (std::vector<Door>{{1, AutoDoor::AUTODOORTYPE_AUTODOOR, {4, 2}, {5, 2}},
                                                {0, AutoDoor::AUTODOORTYPE_INSTORE, {-1, 4}, {-1, -1}},
                                                {0, AutoDoor::AUTODOORTYPE_INSTORE, {1, 4}, {-1, -1}}}));
    EXPECT_EQ(shop.appearAddressList_clerk_, std::vector<HalfTile>{(HalfTile{-1, 4})});
    EXPECT_EQ(shop.clerkOutWorkAddressList_, std::vector<HalfTileRect>{(HalfTileRect{3, 1, 6, 0})});
    // The lists ending in All hold more than their partners: 5 of the 48 work places and 1 of the
    // 12 in the back yard are left out of the shorter ones.
    EXPECT_EQ(shop.clerkWorkAddressListAll_.size(), 48u);
    EXPECT_EQ(shop.clerkWorkAddressList_.size(), 43u);
    EXPECT_EQ(shop.backyardAddressListAll_.size(), 12u);
    EXPECT_EQ(shop.backyardAddressList_.size(), 11u);
    EXPECT_EQ(shop.appearAddressList_.size(), 4u);
    for (const Ref<Shelf>& shelf : shop.shelfList_)
        if (shelf->GetGoodsData()) {
            EXPECT_EQ(shelf->GetGoodsData()->state_, GoodsData::STATE_FINDED);
        }
}

TEST(ShopMap, ComesBackFromASavedGame) {
    TestWorld world;
    Map& shop = world.OpenShop();
    // A moving shutter and a changed road are put in first, so the saved bytes hold something a
    // freshly built shop would not have.
    shop.autoDoorList_[0].ChangeShutter(AutoDoor::AD_SHUTTERSTATE_TO_OPEN);
    shop.miniNode_[0][3].roadDataId_ = 97;
    const Bytes saved = TestWorld::Saved(shop);
    // The exact length pins the save format: a field added to or dropped from it shows up here,
    // even if writing and reading still agree.
    EXPECT_EQ(saved.Length(), 1125);
    // Loads into the same map three times, so a list that is added to instead of replaced makes
    // the next save longer.
    for (int load = 0; load < 3; ++load) {
        ByteArrayInputStream stream(saved);
        shop.Deserialize(stream);
        // The bytes are compared only after the final step and the walls have been redone, since
        // loading a map takes all three calls.
        shop.DeserializeFinal();
        shop.Set_wallInfo(true);
        EXPECT_FALSE(stream.HasMore());
        EXPECT_EQ(TestWorld::Saved(shop), saved) << load;
    }
    EXPECT_TRUE(shop.store_);
}

TEST(ShopMap, EveryPackedMapIsBuiltWholeAndCanBeWalked) {
    TestWorld world;
    const Array<StoreFormData>& forms = AppData::GetInstance().tables.storeFormData_;
    for (const StoreFormData& form : forms) {
        // A name of "-" ends the sizes of a form. The bound is tested first, so At is not asked
        // for a size past the last.
        for (int size = 0; size < StoreFormData::SCALES && form.mapFileName_.At(size) != "-"; ++size) {
            SCOPED_TRACE(form.mapFileName_.At(size));
            Map& shop = world.OpenPackedShop(form.id_, size);
            const Ref<Human> guest = world.AddGuest(shop, shop.appearAddressList_.at(0));
            const Ref<Human> clerk = world.AddClerk(shop, shop.appearAddressList_clerk_.at(0) + Tile{1, 0});
            // Tells whether a route to the shelf exists, without setting the person walking. The
            // goal list is closed by {-1, -1}, the end mark of the search.
            const auto gets = [&](const Ref<Human>& human, const Shelf& shelf) {
                const HalfTile goal[] = {shelf.address2_, {-1, -1}};
                return UserData::GetInstance()
                    .routes.RouteSearchMain_mn(*human, human->address2_, goal, Human::GOSTATE_SHELF, shop)
                    .has_value();
            };
            int goals = 0;
            for (const Ref<Shelf>& shelf : shop.shelfList_) {
                EXPECT_FALSE(shelf->flag_ & Shelf::FLG_IS_DIFFICULTPASSES) << shelf->address2_.x << " " << shelf->address2_.y;
                EXPECT_TRUE(gets(clerk, *shelf)) << "staff to " << shelf->GetShelfData().name_;
                // Guests need to reach what stands in the sales room except the till; staff must
                // reach every shelf in the list.
                const bool isForGuests = shelf->GetShelfData().setPlace_ == ShelfData::SETPLACE_INSTORE &&
                                         shelf->GetMapchipData().spShelfInfo_ != MapchipData::SPSHELFINFO_REGI;
                if (!isForGuests) continue;
                ++goals;
                EXPECT_TRUE(gets(guest, *shelf)) << "guests to " << shelf->GetShelfData().name_;
            }
            // Without this a map that lost its shelves would pass, as the loop above would have
            // nothing to check.
            EXPECT_GE(goals, 2);
        }
    }
}

TEST(ShopMap, ClosingAShopFreesWhatItHeld) {
    TestWorld world;
    world.OpenShop(), world.OpenShop(), world.OpenShop();
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
    // Holding a reference keeps the closed map and its clerk's surroundings readable after
    // DeleteMap.
    const Ref<Map> last = game.world.maps_[2];
    const Ref<Human> clerk = world.AddClerk(*last, {5, 5});
    // Takes the first shelf with goods; the shop must have one, as the result of the search is not
    // tested.
    const GoodsData& goods = *std::ranges::find_if(last->shelfList_.Elements(),
                                                   [](const Ref<Shelf>& shelf) { return shelf->GetGoodsData() != nullptr; })
                                  ->Get()
                                  ->GetGoodsData();
    const int before = goods.haveNum_;
    player.camera.nowMapIndex_ = 2;
    const int plots = player.town.storeList_.Size();
    Map::DeleteMap(last);
    // The camera looked at shop 2, which is gone, so it moves to 1, the last one left.
    EXPECT_EQ(player.camera.nowMapIndex_, 1);
    EXPECT_EQ(player.town.storeList_.Size(), plots - 1);
    EXPECT_FALSE(clerk->clerkData_->map_);
    EXPECT_GT(goods.haveNum_, before);

    // Now the first shop is closed, and the one behind it has to move up and take the index 0.
    Map::DeleteMap(game.world.maps_[0]);
    EXPECT_EQ(game.world.maps_[0]->mapIndex_, 0);
}

TEST(ShopMap, TheShopsBehindAClosedOneKeepWhatIsTheirs) {
    constexpr int MONTHS = 20;
    TestWorld world;
    UserData& player = UserData::GetInstance();
    std::vector<Ref<GuestData>> staff;
    for (int i = 0; i < 3; ++i) {
        Map& shop = world.OpenShop();
        staff.push_back(world.AddClerk(shop, {5, 5})->clerkData_);
        staff.back()->teamWork_ = {i, MONTHS};
        staff.back()->shopWorkMapIndex_ = i;
        player.report.mainGetItemList_.push_back({i, 0, 0, 0});
    }
    player.camera.nowMapIndex_ = 2;
    // A reference, so the later checks see what DeleteMap writes into the report.
    int& record = player.report.monthReport_.topRecordShop = 2;
    const Ref<Map> last = AppData::GetInstance().world.maps_[2];
    Map::DeleteMap(AppData::GetInstance().world.maps_[1]);
    EXPECT_EQ(last->mapIndex_, 1);
    EXPECT_EQ(player.camera.nowMapIndex_, 1);
    // The months of team work were noted for index 2. They still count after the shop became 1, so
    // that index must have been changed along with the shop's own.
    EXPECT_EQ(last->GetTeamWorkValue(), MONTHS);
    // Closing shop 1 leaves 0 as it is, turns 1 into -1 for no shop, and moves 2 down to 1.
    const int places[] = {0, -1, 1};
    for (std::size_t i = 0; i < staff.size(); ++i) {
        EXPECT_EQ(staff[i]->shopWorkMapIndex_, places[i]);
        EXPECT_EQ(player.report.mainGetItemList_[i].mapId, places[i]);
    }
    EXPECT_EQ(record, 1);
    Map::DeleteMap(last);
    EXPECT_GE(record, 1) << "the other shop has none, but it was one";
}

} // namespace
} // namespace lumistra
