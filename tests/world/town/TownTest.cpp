// How a town is built, what its places are worth, and how it grows.

#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "tests/world/TestWorld.h"
#include "text/language/Language.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/tables/MapchipTownData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownMapData.h"
#include "world/tables/TownTenantData.h"
#include "world/town/BuildingInvitation.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Plots.h"
#include "world/town/Store.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace lumistra::test {
namespace {

class TownTest : public testing::Test {
protected:
    TestWorld world;
    AppData& apdat = AppData::GetInstance();
    UserData& player = UserData::GetInstance();

    // The map is indexed by its row first, so y comes before x.
    MapchipTown& At(int x, int y) const { return apdat.world.mapchipTown_[y][x]; }
    // This is the entry of the table itself and not a copy, so values set on it hold for what is
    // built from that row.
    TownTenantData& House() { return apdat.tables.townTenantData_[TestWorld::RowOf("townTenant", "house_0")]; }
    int Road(int x, int y) const { return At(x, y).GetMapchipTownData().roadInfo_; }
    // The numbers come in the order of the list, so a comparison checks that order as well.
    std::vector<int> NumbersOf(int storeType) const {
        std::vector<int> numbers;
        for (const Ref<Store>& store : player.town.storeList_)
            if (store->type_ == storeType) numbers.push_back(store->typeUId_);
        return numbers;
    }
};

TEST_F(TownTest, RoadsJoinTheirNeighbours) {
    // The first word is the row with the highest y, so its lone r stands at (0, 5). The road
    // number is a sum of bits: 1 for a road at y + 1, 2 at x + 1, 4 at y - 1 and 8 at x - 1. The
    // corner at (1, 3) joins (2, 3) and (1, 2), hence 2 + 4. A road without neighbours gets all
    // four bits.
    world.MakeTown("r...... ...h... .rrrrrr .r..... .r..... ......r");
    EXPECT_EQ(Road(0, 5), 15) << "a single piece";
    EXPECT_EQ(Road(1, 3), 2 | 4) << "a corner";
    EXPECT_EQ(Road(1, 2), 5);
    EXPECT_EQ(Road(2, 3), 10);
    // At every third tile people cross the street to a building.
    world.MakeTown("....... ....h.. rrrrrrr ....... ....... .......");
    const int straight = MapchipTownData::GetRoadDataFromInfo(10)->id_;
    EXPECT_EQ(At(3, 3).mapchipDataId_, straight);
    EXPECT_EQ(At(4, 3).mapchipDataId_, straight);
    // The same street one row higher. In both towns the house adjoins the road at x = 4, but only
    // at (4, 4) does the chip change, so the place decides along with the building.
    world.MakeTown("....h.. rrrrrrr ....... ....... ....... .......");
    EXPECT_EQ(At(3, 4).mapchipDataId_, straight);
    EXPECT_EQ(At(4, 4).mapchipDataId_, straight + 1);
}

TEST_F(TownTest, BuildingsSpreadTheirValues) {
    House().effAroundP_ = {1, 0, 0, 0, 0, 0, 0, 0};
    int own = 0;
    // The second house gains 2 points in every town and a third one by chance. Many towns are
    // built to measure that chance: more than 20 and fewer than 60 of 200 must reach 23.
    constexpr int TOWNS = 200;
    for (int i = 0; i < TOWNS; ++i) {
        world.MakeTown("hh");
        At(0, 0).townPoint_ = {100, 0, 0, 0, 0, 0, 0, 0};
        At(1, 0).townPoint_ = {20, 0, 0, 0, 0, 0, 0, 0};
        player.town.DistributeTownPoint();
        const int life = At(1, 0).townPoint_[TownTenantData::TP00_LIFE];
        ASSERT_TRUE(life == 22 || life == 23) << life;
        own += life == 23;
        EXPECT_GE(At(0, 0).townPoint_[TownTenantData::TP00_LIFE], 100);
    }
    EXPECT_GT(own, TOWNS / 10);
    EXPECT_LT(own, TOWNS * 3 / 10);
}

TEST_F(TownTest, PeopleMoveInWhereLifeIsGood) {
    House().population_ = {160, 900};
    world.MakeTown("h");
    MapchipTown& house = At(0, 0);
    house.townPoint_ = {500, 0, 0, 0, 200, 100, 0, 0};
    house.population_ = 160;
    house.Update_population();
    EXPECT_EQ(house.population_, 170);
    // This is far above both population values of the house, and still the update must not bring
    // it down.
    house.population_ = 5000; // nobody moves out
    house.Update_population();
    EXPECT_GE(house.population_, 5000);
}

TEST_F(TownTest, LandHasItsPrice) {
    world.MakeTown(".hv");
    // Clears what MakeTown may have left on the tiles, so that the prices below do not depend on
    // it.
    for (int x = 0; x < 3; ++x) At(x, 0).townPoint_ = {}, At(x, 0).population_ = 0;
    House().landPrice_ = {0, 1000};
    EXPECT_EQ(At(0, 0).GetLandPrice(), 15);
    EXPECT_EQ(At(1, 0).GetLandPriceQuotaCost(true), 50000);
    EXPECT_EQ(At(1, 0).GetLandPriceQuotaCost_openStore(true), 90000);
    EXPECT_EQ(At(1, 0).GetLandPriceQuotaCost_openStore(false), 0) << "the first shop costs no land";
    EXPECT_EQ(At(2, 0).GetLandPriceQuotaCost_openStore(true), 0) << "a free plot";
    EXPECT_EQ(At(0, 0).GetLandPriceQuotaValue(), 115000);
    // Only assets are taxed, by a mean that falls just short of small numbers.
    constexpr TownPointWeights ASSETS = {0, 0, 0, 0, 0, 0.9f, 0, 0};
    // With a single weight a mean would give the number back. That 3 becomes 2 pins down how the
    // result is cut to a whole number, and rounding to the nearest one would turn it into 3.
    EXPECT_EQ(MeanTownPoint({0, 0, 0, 0, 0, 3, 0, 0}, ASSETS), 2);
    EXPECT_EQ(MeanTownPoint({0, 0, 0, 0, 0, 1000, 0, 0}, ASSETS), 1000);
}

TEST_F(TownTest, WhoHasNoShopOpensOneForNothing) {
    apdat.save.NewGame(0, "Test"); // with money
    world.MakeTown("..");
    MapchipTown& site = At(1, 0);
    StoreFormData& form = apdat.tables.storeFormData_[0];
    EXPECT_EQ(form.GetCostAt(site, false), 0);
    // Without clerks the number of managers could not allow a shop, so the check has to make an
    // exception while the player owns none.
    player.staff.clerkDataList_.Clear();
    EXPECT_TRUE(Plots::IsNumManagerOpenStore()) << "nobody can be hired without a shop";
    EXPECT_EQ(Plots::BuildMyStore(At(0, 0), form, false)->store_->quota_.isMet, Store::IS_QUOTACLEAR);
    // The same site cost 0 a few lines above. Now that a first shop stands, it costs its land and
    // the opening, and the second shop also starts with a quota to meet.
    EXPECT_EQ(form.GetCostAt(site, false), site.GetLandPriceQuotaCost_openStore(false) + form.openingCost_);
    EXPECT_EQ(Plots::BuildMyStore(site, form, false)->store_->quota_.isMet, Store::ISNOT_QUOTACLEAR);
}

TEST_F(TownTest, AnAttractionDrawsNobodyBeforeItHasCome) {
    world.MakeTown("h.h");
    EXPECT_EQ(MapchipTown::GetGenerationPull({1, 0}).buildNum, 2);
    for (const int state : {MapchipTown::STATE_ATTRACTION_SUCCESS, MapchipTown::STATE_ATTRACTION_FAIL}) {
        // Only the house at (0, 0) changes its state. The one at (2, 0) must still count, so the
        // number falls from 2 to 1 and not to 0.
        At(0, 0).ChangeState(state);
        EXPECT_EQ(MapchipTown::GetGenerationPull({1, 0}).buildNum, 1);
    }
}

TEST_F(TownTest, RivalsHaveANameInEachLanguage) {
    Store rival(Store::TYPE_STORE_RIVAL, 0, 0);
    // The tab separates parts that are translated one by one and then joined with nothing between
    // them. That is why the English word for the second part brings its own space.
    rival.name_ = "ｺｽﾓ\t商会";
    EXPECT_EQ(rival.GetName(), "ｺｽﾓ商会");
    Language::SetTextTable({{"ｺｽﾓ", "Cosmo"}, {"商会", " Trading"}});
    EXPECT_EQ(rival.GetName(), "Cosmo Trading");
    // A name without a tab that the table does not know comes back as it is.
    rival.name_ = "Jet House"; // of an older game
    EXPECT_EQ(rival.GetName(), "Jet House");
}

TEST_F(TownTest, PlotsFollowTheTiles) {
    world.MakeTown("vPv .v.");
    // Each type counts for itself: the three plots have 0 to 2, and the park has a 0 of its own.
    EXPECT_EQ(NumbersOf(Store::TYPE_VACANT), (std::vector{0, 1, 2}));
    EXPECT_EQ(NumbersOf(Store::TYPE_PARK), (std::vector{0}));

    // A number that has become free is given again.
    const Ref<Store> second = player.town.storeList_.ElementAt(1);
    // The place is copied before the withdrawal, and the plot is held on to because its number is
    // compared further down.
    const Tile place = second->address_;
    player.battle.StoreWithdrawal(second, true);
    EXPECT_FALSE(At(place.x, place.y).store_);
    EXPECT_EQ(At(place.x, place.y).GetTenant(), nullptr);
    // The withdrawal has left the tile without a store. Once the tile is vacant again, the update
    // gives it a new plot, which must take the number that was given up and not go on with 3.
    At(place.x, place.y).SetMapchipDataId(TestWorld::RowOf("mapchip_town", "vacant"));
    player.town.Update_storeList();
    EXPECT_EQ(At(place.x, place.y).store_->typeUId_, second->typeUId_);
    EXPECT_EQ(Store::Build_store(Store::TYPE_NONE, 0, 0, nullptr), nullptr);

    // A shop takes the place of the plot under it.
    const int plots = player.town.storeList_.Size();
    // The shop has to take over the quota that the town has kept. The list stays as long as it
    // was, because one plot goes and one shop comes.
    player.town.save_quota = 123456;
    const Ref<Store> shop = Store::Build_store(Store::TYPE_STORE_MY, place.x, place.y, nullptr);
    EXPECT_EQ(player.town.storeList_.Size(), plots);
    EXPECT_EQ(shop->quotaSums_.value, 123456);
    EXPECT_EQ(shop->quota_.isMet, Store::IS_QUOTACLEAR) << "the first shop has no quota";
}

TEST_F(TownTest, PlotsAndTilesAreSavedToTheByte) {
    world.MakeTown("hv");
    const Ref<Store> plot = player.town.storeList_.ElementAt(0);
    plot->figures_.number = 7;
    plot->searchObjList_.push_back({1, 2, 3, 4, 5, 6, 7, 8});
    ByteArrayOutputStream stream;
    plot->Serialize(stream);
    // The object in the list adds 32 bytes, 4 for each of its eight numbers, and the name adds its
    // own length. A new field in Serialize changes the fixed 440, and with it the layout of saved
    // games.
    EXPECT_EQ(stream.ToByteArray().Length(), 440 + static_cast<int>(plot->name_.size()) + 32);
    Store loaded(0, 0, 0);
    const Bytes plotBytes = stream.ToByteArray();
    ByteArrayInputStream plotInput(plotBytes);
    loaded.Deserialize(plotInput);
    EXPECT_EQ(loaded.name_, plot->name_);
    EXPECT_EQ(loaded.figures_, plot->figures_);
    EXPECT_EQ(loaded.searchObjList_, plot->searchObjList_);

    MapchipTown& tile = At(1, 0);
    // Four different bytes show their order: a 1 at offset 16 means that the highest byte is
    // written first.
    tile.population_ = 0x01020304;
    ByteArrayOutputStream tileStream;
    tile.Serialize(tileStream);
    const Bytes tileBytes = tileStream.ToByteArray();
    EXPECT_EQ(tileBytes.Length(), 35);
    EXPECT_EQ(tileBytes[16], 1);
    ByteArrayInputStream tileInput(tileBytes);
    MapchipTown again;
    // Reading a tile takes these two calls in this order. Afterwards the tile must point to the
    // very plot in the player's list and not to an equal one.
    again.Deserialize(tileInput);
    again.DeserializeFinal();
    EXPECT_EQ(again.store_, plot.Get());
    EXPECT_EQ(again.mapchipDataId_, tile.mapchipDataId_);
}

TEST_F(TownTest, TheTrainStopsAtEachStation) {
    // Seven rows from y = 6 down to y = 0, so the two stations stand at y = 5 and y = 2. The list
    // has them in the order of rising y, which is also the order of the stops.
    world.MakeTown("..l. ..S. ..l. ..l. ..S. ..l. ..l.");
    EXPECT_EQ(player.train.trainStationAddressList_, (std::vector<Tile>{{2, 2}, {2, 5}}));
    std::vector<int> stops;
    int steps = 0;
    // A stop lasts for many updates, so a state is looked at only when it differs from the last
    // one. The limit of 2000 steps ends the loop even if the train does not leave.
    for (int last = player.train.run_.state; steps < 2000; ++steps) {
        player.train.Update_train();
        const int state = player.train.run_.state;
        if (state == last) continue;
        last = state;
        if (state == Train::TRAINPSTATE_02_STATION) stops.push_back(player.train.run_.y);
        if (state == Train::TRAINPSTATE_00_NOTAPPEAR) break;
    }
    // One tile is 5000 units of the train's way, and the same 8500 is added at each station: the
    // stops are at 18500 and 33500.
    EXPECT_EQ(stops, (std::vector{2 * 5000 + 8500, 5 * 5000 + 8500}));
    EXPECT_LT(steps, 2000) << "it leaves the town";
    EXPECT_EQ(player.train.run_.y, 0);

    world.MakeTown("... LTL ...");
    EXPECT_EQ(player.train.trainStationAddressList_, (std::vector<Tile>{{1, 1}}));
    // Without a railway startX is -1. AllTownsGrow relies on this to tell that a town has one.
    world.MakeTown("... ...");
    EXPECT_EQ(player.train.run_.startX, -1);
}

TEST_F(TownTest, TheTrainRunsOnWhateverIsInvitedToItsRailway) {
    world.MakeTown(".l.. .l.. .l.. .l..");
    const auto& station = apdat.tables.townTenantData_[TestWorld::RowOf("townTenant", "grand_station_y")];
    const Tile top = {1, 0};
    ASSERT_TRUE(Plots::ChBuild_townTenant(&station, top));
    TownTenantData::Build(top, station);
    BuildingInvitation::Finish(At(1, 0), true);
    EXPECT_EQ(player.train.trainStationAddressList_, (std::vector{top}));
    EXPECT_FALSE(player.train.IsTrainHorizontal());

    // The second Finish gets false. The station must then be gone from the list, while startX
    // still names column 1, so the railway under the site has to be there again.
    BuildingInvitation::ClearSite(At(1, 0));
    BuildingInvitation::Finish(At(1, 0), false);
    EXPECT_TRUE(player.train.trainStationAddressList_.empty());
    EXPECT_EQ(player.train.run_.startX, 1);
}

TEST_F(TownTest, RoadsLeaveWhatThePlayerHas) {
    const auto& tenants = apdat.tables.townTenantData_;
    // Each call makes a fresh town, so the cases do not influence one another. The tenant is put
    // at (1, 1) between the roads at (0, 1) and (2, 1), where closing the gap would need just this
    // tile.
    const auto becomesRoad = [&](std::string_view tenant, int state, int storeType) {
        world.MakeTown(".... rhrr ...."); // a gap
        TownTenantData::Build({1, 1}, tenants[TestWorld::RowOf("townTenant", tenant)],
                              {.initState = state, .storeType = storeType});
        player.mayor.MayorAutoBuildRoad();
        return At(1, 1).IsRoad();
    };
    EXPECT_TRUE(becomesRoad("house_0", MapchipTown::STATE_MAIN, Store::TYPE_NONE));
    EXPECT_FALSE(becomesRoad("lookout", MapchipTown::STATE_MAIN, Store::TYPE_NONE));
    EXPECT_FALSE(becomesRoad("park", MapchipTown::STATE_ATTRACTION_SUCCESS, Store::TYPE_NONE)) << "it was invited";
    EXPECT_FALSE(becomesRoad("park", MapchipTown::STATE_MAIN, Store::TYPE_PARK));
}

TEST_F(TownTest, NothingIsInvitedOntoTheParkOfATrip) {
    world.MakeTown("P.");
    // Asked once before the trip begins, so that the refusal below is due to the trip and not to
    // the park as such.
    EXPECT_TRUE(Plots::ChBuild_townTenant(&House(), {0, 0}));
    player.exploration.trip_.state = Exploration::SEARCHSTATE_WALK;
    player.exploration.trip_.parkX = player.exploration.trip_.parkY = 0;
    EXPECT_FALSE(Plots::ChBuild_townTenant(&House(), {0, 0}));
    EXPECT_TRUE(Plots::ChBuild_townTenant(&House(), {1, 0}));
}

// Every town of the game, as a new game builds it and ten years later.
TEST_F(TownTest, AllTownsGrow) {
    for (const TownMapData& town : apdat.tables.townMapData_) {
        SCOPED_TRACE(town.fileName_);
        // All towns share one player, so what the town before has left must be gone before the
        // next map is created.
        player.Clear();
        player.company.figures_.townMap = town.id_;
        MapTown::CreateMap(town.id_);
        const Tile shop = MapTown::MYSTORE_INIT_ADDRESS;
        // Counts the vacant plots around the first shop, close by and in the area for rivals.
        // Steps that lead off the map give no tile and are skipped, and each condition adds 0 or
        // 1.
        int plotsBeside = 0, plotsNear = 0;
        for (const Tile& step : GameConstants::DIRECT)
            if (const MapchipTown* next = MapTown::GetMapchip(shop + step))
                plotsBeside += next->store_ && next->store_->type_ == Store::TYPE_VACANT;
        for (const Tile& step : TownGrowth::RIVAL_AREA)
            if (const MapchipTown* near = MapTown::GetMapchip(shop + step))
                plotsNear += near->store_ && near->store_->type_ == Store::TYPE_VACANT;
        EXPECT_GE(plotsBeside, 1);
        EXPECT_GE(plotsNear, 4);
        EXPECT_NE(player.train.run_.startX, -1);
        EXPECT_FALSE(player.train.trainStationAddressList_.empty());

        const auto countWater = [&] {
            return std::ranges::count_if(apdat.world.mapchipTown_, [](const MapchipTown& tile) {
                return tile.GetMapchipTownData().Check(MapchipTownData::FLAG_SEA);
            });
        };
        const auto water = countWater();
        const int buildings = player.town.Get_townBuildNum();
        // Both switches are static. They are set back as soon as the 120 months are over, or they
        // would carry over to the next town and to other tests.
        TownTenantData::TOWNBUILD_PROCESS = false, TownTenantData::TOWNBUILD_EXTENSIONOK = true;
        for (int month = 0; month < 120; ++month) player.town.DistributeTownPoint();
        TownTenantData::TOWNBUILD_PROCESS = true, TownTenantData::TOWNBUILD_EXTENSIONOK = false;
        // Brings the list in line with the tiles after the growth. Only then can each store be
        // expected to be the one that its own tile points to.
        player.town.Update_storeList();
        EXPECT_GT(player.town.Get_townBuildNum(), buildings);
        EXPECT_EQ(countWater(), water);
        for (const Ref<Store>& store : player.town.storeList_)
            EXPECT_EQ(MapTown::GetMapchip(store->address_)->store_, store.Get());
        for (const MapchipTown& mapchip : apdat.world.mapchipTown_) {
            // ASSERT ends the test at the first bad tile, where EXPECT could report a failure for
            // thousands of them.
            ASSERT_GE(mapchip.mapchipDataId_, 0);
            for (const int point : mapchip.townPoint_) ASSERT_TRUE(point >= 0 && point <= 9999);
        }
    }
}

} // namespace
} // namespace lumistra::test
