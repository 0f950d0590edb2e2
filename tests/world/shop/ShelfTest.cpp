/*
 * Checks what a shelf computes from its surroundings, its sales, its quality and its use, and what
 * it passes on when it is moved or removed. The tests work on one rack of an open shop: they write
 * its fields directly, call the update in question and read the values back. Moving means building
 * the new shelf, copying the old one into it and then tearing the old one down, in this order.
 */
#include "world/shop/Shelf.h"

#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/person/Human.h"
#include "world/shop/Group.h"
#include "world/shop/Map.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/TownTenantData.h"
#include "world/time/GameClock.h"
#include "world/town/Store.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

class ShelfTest : public testing::Test {
protected:
    Ref<Shelf> Rack() { return shop.ShelvesAt({3, 7})[0] ? ThisRef(shop.ShelvesAt({3, 7})[0]) : nullptr; }

    test::TestWorld world;
    Map& shop = world.OpenShop();
    // Declared after shop, which Rack reads. The reference keeps the shelf alive after
    // DestructShelf, so tests can still compare with it.
    const Ref<Shelf> rack = Rack();
};

TEST_F(ShelfTest, NeighboursAndFameChangeItsValues) {
    // Effects of the real neighbours are removed, so plain holds the values without any influence.
    rack->surroundEffList_.clear();
    rack->Update_param(shop);
    const Ints<int, Shelf::PARAM_NUM> plain = rack->param_;
    // Puts a single effect on the rack, recomputes it and returns how far the charm moved from the
    // plain value.
    const auto charmWith = [&](int type, int value, int distance) {
        rack->surroundEffList_ = {{0, 0, type, value, distance}};
        rack->Update_param(shop);
        return rack->param_[ShelfData::PARAM_CHARM] - plain[ShelfData::PARAM_CHARM];
    };
    EXPECT_EQ(charmWith(ShelfData::SURROUNDEFFTYPE_NOT_POPULAR, -20, 0), -20);
    // Distance weakens an effect: 20 counts as 10 at distance 3, and 3 counts as 1 at distance 4,
    // always as a whole number.
    EXPECT_EQ(charmWith(ShelfData::SURROUNDEFFTYPE_CHARM, 20, 3), 10);
    EXPECT_EQ(charmWith(ShelfData::SURROUNDEFFTYPE_CHARM, 3, 4), 1);
    EXPECT_EQ(Shelf::ValueOfEffect({0, 0, ShelfData::SURROUNDEFFTYPE_SALE, 0, 0}), 0);

    rack->surroundEffList_ = {{0, 0, ShelfData::SURROUNDEFFTYPE_CHAIN, 0, 0}};
    rack->chain_.count = 5;
    rack->Update_param(shop);
    // A chain of 5 adds a tenth to the price, rounded down: 250 would become 275, and 55 would
    // become 60.
    EXPECT_EQ(rack->param_[ShelfData::PARAM_PRICE], plain[ShelfData::PARAM_PRICE] * 110 / 100);
}

TEST_F(ShelfTest, NeighboursNoticeOtherGoods) {
    const Ref<Shelf> neighbour = ThisRef(shop.ShelvesAt({5, 7})[0]);
    for (GoodsData& goods : AppData::GetInstance().tables.goodsData_) {
        rack->ChangeGoods(goods, shop);
        const Ints<int, Shelf::PARAM_NUM> now = neighbour->param_;
        // Recomputing everything must change nothing, which shows that ChangeGoods had already
        // told the neighbour.
        ShelfData::Update_shelfSurroundEff(shop);
        EXPECT_EQ(neighbour->param_, now) << goods.name_;
    }
}

TEST_F(ShelfTest, ASaleHalvesThePriceDownToTen) {
    rack->surroundEffList_.clear();
    // Without goods, the price comes from the shelf's own table row, which the loop sets.
    rack->goods_.id = -1;
    rack->flag_ |= Shelf::FLG_SALE;
    // Half of 100 is 50, but half of 15 would be 7, so the lower limit of 10 applies.
    constexpr struct { int full, onSale; } CASES[] = {{100, 50}, {15, 10}};
    for (const auto& [full, onSale] : CASES) {
        rack->GetShelfData().xlsInitParam_[ShelfData::PARAM_PRICE] = {full, full};
        rack->Update_param(shop);
        EXPECT_EQ(rack->param_[ShelfData::PARAM_PRICE], onSale);
    }
}

TEST_F(ShelfTest, ASaleEndsWithItsLastHour) {
    // The clock fits the 24 hours of a day into one month.
    constexpr int HOUR = GameConstants::MONTH_SECOND / 24;
    rack->Update_param(shop);
    const int price = rack->param_[ShelfData::PARAM_PRICE];
    rack->flag_ |= Shelf::FLG_SALE;
    rack->saleHourCnt_ = 1;
    rack->Update_param(shop);
    // Makes sure the sale did lower the price, as the last check would otherwise prove nothing.
    ASSERT_LT(rack->param_[ShelfData::PARAM_PRICE], price);
    AppData::GetInstance().save.InitSaveData("");
    AppData::GetInstance().save.Int(GameSave::SAVEI_TIME) = 11 * HOUR;
    // Steps from hour 11 to 12, which uses up the one hour left. The price must return without a
    // call to Update_param here.
    GameClock::Proc_hourUpdate(HOUR);
    EXPECT_EQ(rack->param_[ShelfData::PARAM_PRICE], price);
}

TEST_F(ShelfTest, ASaleMovesWithIt) {
    rack->surroundEffList_.clear();
    rack->flag_ |= Shelf::FLG_SALE;
    rack->saleHourCnt_ = 10;
    rack->Update_param(shop);
    const int price = rack->param_[ShelfData::PARAM_PRICE];
    const Ref<Shelf> moved = world.Build(shop, "rack", {5, 4}, 3);
    Shelf::Copy_shelfInfo(*rack, *moved, shop);
    ShelfData::DestructShelf(rack, false, shop, true);
    // The new shelf takes over the uid, so whoever remembers the old one by it, such as a guest in
    // a line, finds the new one.
    EXPECT_EQ(moved->uid_, rack->uid_);
    EXPECT_EQ(moved->saleHourCnt_, 10);
    EXPECT_EQ(moved->goods_, rack->goods_);
    EXPECT_EQ(moved->param_[ShelfData::PARAM_PRICE], price);
    EXPECT_EQ(shop.ShelvesAt({3, 7}).size(), 0u);
    EXPECT_EQ(shop.ShelvesAt({5, 4})[0], moved.Get());
}

TEST_F(ShelfTest, ALineStandsNoCloserThanPeopleAreWide) {
    const Ref<Shelf> till = ThisRef(shop.ShelvesAt({6, 3})[0]);
    till->userGroupList_.AddElement(world.AddGuest(shop, {9, 1})->group_); // out on the pavement
    // Enough steps for the line to close up as far as it will; it has to stop at 40 rather than go
    // on shrinking.
    for (int step = 0; step < 1000; ++step) till->Update(shop);
    EXPECT_EQ(till->olderLenShortRate, 40);
}

TEST_F(ShelfTest, ItsWorthForTheTownGoesWithIt) {
    rack->landP_[TownTenantData::TP01_BUSINESS] = 100;
    shop.store_->Update_townPoint(&shop);
    const int before = shop.store_->townPoint_[TownTenantData::TP01_BUSINESS];
    ShelfData::DestructShelf(rack, false, shop, false);
    // The store is not updated again here, so tearing the rack down must do it. The loss may
    // exceed 100 if the rack gave more than that.
    EXPECT_LE(shop.store_->townPoint_[TownTenantData::TP01_BUSINESS], before - 100);
}

TEST_F(ShelfTest, TheMovedRoomKeepsWhoRestsThere) {
    const Ref<Shelf> room = ThisRef(shop.ShelvesAt({0, 7})[0]);
    const Ref<Human> clerk = world.AddClerk(shop, {1, 5});
    room->clerkRoomData_ = clerk->clerkData_;
    // Room and clerk point at each other, and a move has to change both ends.
    clerk->clerkData_->clerkRoom_ = room;
    const Ref<Shelf> moved = world.Build(shop, "staff_room", {0, 3});
    Shelf::Copy_shelfInfo(*room, *moved, shop);
    // Tearing down the old room must not cut the clerk's link, which by now leads to the new one.
    ShelfData::DestructShelf(room, false, shop, true);
    EXPECT_EQ(moved->clerkRoomData_, clerk->clerkData_.Get());
    EXPECT_EQ(clerk->clerkData_->clerkRoom_, moved.Get());
}

TEST_F(ShelfTest, ThrowsAHeartWhenItsTimeHasCome) {
    const Ref<Human> guest = world.AddGuest(shop, {3, 6});
    rack->goods_.count = 1;
    rack->Update(shop);
    // The first update throws a heart at once, as a guest stands next to the stocked rack.
    ASSERT_EQ(shop.effHeartList_.size(), 1u);
    EXPECT_EQ(shop.effHeartList_[0].flight_.humanUid, guest->uid_);

    const int interval = rack->GetEffRangeIntervalFrame();
    // A whole interval passes without a second heart, so the next one is due only afterwards.
    for (int i = 0; i < interval; ++i) rack->Update(shop);
    EXPECT_EQ(shop.effHeartList_.size(), 1u);
    rack->userGroupList_.AddElement(guest->group_);
    for (int i = 0; i < 10; ++i) rack->Update(shop);
    EXPECT_EQ(shop.effHeartList_.size(), 1u) << "while it is used it saves its hearts";
    rack->userGroupList_.RemoveAllElements();
    // Use holds the due heart back without starting the pause anew, so it flies with the first
    // update after the rack is free.
    rack->Update(shop);
    EXPECT_EQ(shop.effHeartList_.size(), 2u);
}

TEST_F(ShelfTest, QualityShortensThePauseBetweenHearts) {
    // The pause falls from 120 frames to 57 at quality 1000. Speeding up brings that to 30, the
    // same as a quality of 9999 alone.
    const struct { int quality, speedUp, frames; } cases[] = {{49, 0, 120}, {1000, 0, 57}, {1000, 1, 30}, {9999, 0, 30}};
    for (const auto& [quality, speedUp, frames] : cases) {
        rack->param_[ShelfData::PARAM_QUALITY] = quality;
        rack->itemUseChageSpeedUpCnt_ = speedUp;
        EXPECT_EQ(rack->GetEffRangeIntervalFrame(), frames) << quality;
    }
}

TEST_F(ShelfTest, MonthsTellWhichOnesArePopular) {
    // Eight more racks, so that at least ten shelves take part in the ranking.
    for (const HalfTile& place : {HalfTile{3, 3}, {4, 5}, {5, 5}, {6, 5}, {7, 5}, {4, 7}, {6, 7}, {7, 7}})
        world.Build(shop, "rack", place);
    int uses = 0;
    std::vector<Shelf*> racks;
    for (const Ref<Shelf>& shelf : shop.shelfList_) {
        // The uses grow along the list, so there are no ties: the first counted shelf has the
        // fewest and the last one the most.
        shelf->use_.monthUses = uses++;
        if (shelf->GetShelfData().Check(ShelfData::FLAG_OLDER_COUNT)) racks.push_back(shelf.Get());
    }
    Shelf::Update_allShelfMangeP();
    ASSERT_GE(racks.size(), 10u);
    EXPECT_EQ(racks.back()->use_.popularMonths, 1);
    EXPECT_EQ(racks.front()->use_.unpopularMonths, 1);
    // The month's count starts again at 0 once it has been judged.
    EXPECT_EQ(racks.front()->use_.monthUses, 0);
}

} // namespace
} // namespace lumistra
