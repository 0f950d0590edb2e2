/*
 * Checks how a shop pays for dishes out of kitchens and warehouses, and what the night does to
 * dishes in a kitchen. The fixture turns a plain piece of furniture into the kind a test needs;
 * the test fills it by hand, calls the shop and reads the result from the same objects. A flag on
 * the dish chooses between finished portions and raw materials.
 */
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/ShelfData.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

class KitchenTest : public testing::Test {
protected:
    Ref<Shelf> BuildAs(int kind, HalfTile place) {
        const Ref<Shelf> shelf = world.Build(shop, "flower_box", place);
        // The row changes before the flag is set, so the flag lands on the bench or the lamp and
        // not on the flower box.
        shelf->shelfDataId_ = test::TestWorld::RowOf("shelfData", kind == ShelfData::FLAG_KITCHENSHELF ? "bench" : "lamp");
        shelf->GetShelfData().flag_ |= kind;
        return shelf;
    }

    test::TestWorld world;
    Map& shop = world.OpenShop();
    GoodsData& dish = AppData::GetInstance().tables.goodsData_[test::TestWorld::RowOf("goods", "cake")];
};

TEST_F(KitchenTest, StockDishesAreTakenFromFinishedPortions) {
    dish.flag_ |= GoodsData::FLAG_STOCKMATERIAL_COOK;
    const Ref<Shelf> kitchen = BuildAs(ShelfData::FLAG_KITCHENSHELF, {5, 5});
    const Ref<CookEntry> cook = New<CookEntry>();
    cook->state = COOKSTATE_P1_GENERATE;
    cook->dish = dish.id_;
    cook->stock = 2;
    cook->portions = 3;
    kitchen->cookList_.push_back(cook);

    EXPECT_TRUE(shop.IsExistGoodsMaterial(dish));
    // Taking 3 from a stock of 2 uses up one portion: 3 become 2, and the stock then stands at 50.
    shop.ExpendGoodsMaterial(dish, 3, false);
    EXPECT_EQ(cook->stock, 50);
    EXPECT_EQ(cook->portions, 2);
    // 60 is more than the 50 in stock, so two such takes finish the two portions left, and the
    // entry goes with them.
    shop.ExpendGoodsMaterial(dish, 60, false);
    shop.ExpendGoodsMaterial(dish, 60, false);
    EXPECT_TRUE(kitchen->cookList_.empty());
    EXPECT_FALSE(shop.IsExistGoodsMaterial(dish));
}

TEST_F(KitchenTest, MaterialsNeverFallBelowNothing) {
    dish.flag_ &= ~GoodsData::FLAG_STOCKMATERIAL_COOK;
    dish.material_data_ = {1};
    dish.material_num_ = {2};
    const Ref<Shelf> warehouse = BuildAs(ShelfData::FLAG_WAREHOUSE_SHELF, {5, 5});
    warehouse->material_ = {1, 4};
    EXPECT_TRUE(shop.IsExistGoodsMaterial(dish));
    // Three dishes at two units need 6, but the warehouse holds 4, so the count stops at 0 instead
    // of -2.
    shop.ExpendGoodsMaterial(dish, 3, false);
    EXPECT_EQ(warehouse->material_.count, 0);
    EXPECT_FALSE(shop.IsExistGoodsMaterial(dish));
}

TEST_F(KitchenTest, AtNightDishesVanishExceptNewOnes) {
    const Ref<Shelf> kitchen = BuildAs(ShelfData::FLAG_KITCHENSHELF, {5, 5});
    for (const int state : {COOKSTATE_P0_GENERATEEFF, COOKSTATE_P1_GENERATE, COOKSTATE_P2_MOVE}) {
        kitchen->cookList_.push_back(New<CookEntry>());
        (*kitchen->cookList_.back()).state = state;
    }
    shop.SetCookStateDisappear();
    EXPECT_EQ((*kitchen->cookList_[0]).state, COOKSTATE_P0_GENERATEEFF);
    EXPECT_EQ((*kitchen->cookList_[1]).state, COOKSTATE_P4_DISAPPEAR);
    EXPECT_EQ((*kitchen->cookList_[2]).state, COOKSTATE_P5_DELETE);
}

} // namespace
} // namespace lumistra
