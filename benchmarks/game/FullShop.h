#pragma once
// A shop on a busy day, for measures of the simulated world.

#include "benchmarks/Bench.h"
#include "core/Ref.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Group.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/tables/StoreFormData.h"

namespace lumistra::bench {

// Racks with the goods of the last one, until the shop has so many objects.
inline void AddRacks(test::TestWorld& world, Map& shop, int objects) {
    constexpr HalfTile FIRST{10, 12};
    constexpr int COLUMNS = 12, WIDTH = 2, AISLE = 3;
    const auto goods = shop.shelfList_.ElementAt(shop.shelfList_.Size() - 1)->goods_;
    for (int i = 0; shop.shelfList_.Size() < objects; ++i) {
        const HalfTile place{FIRST.x + i % COLUMNS * WIDTH, FIRST.y + i / COLUMNS * AISLE};
        if (shop.ShelvesAt(place).empty()) world.Build(shop, "rack", place)->goods_ = goods;
    }
}

// The largest shop with a hundred objects and a dozen of staff, where as many guests as asked are always on their way in,
// through and out.
class FullShop {
public:
    FullShop(test::TestWorld& world, int guests)
        : world_(world), shop_(ThisRef(&world.OpenPackedShop(0, StoreFormData::SCALES - 1))), people_(STAFF + guests) {
        constexpr int NOBODY_ELSE = 1'000'000;
        shop_->appear_rate = NOBODY_ELSE;
        AddRacks(world, *shop_, OBJECTS);
        for (int i = 0; i < STAFF; ++i) world.AddClerk(*shop_, {12 + i, 10})->SetNormalWorkRandom();
    }

    const Ref<Map>& Get() const { return shop_; }

    void Fill() {
        const auto& streets = shop_->appearAddressList_;
        while (shop_->humans_.Size() < people_) {
            const int street = RuleMath::Random(static_cast<int>(streets.size()));
            const Ref<Human> guest = world_.AddGuest(*shop_, streets[street]);
            guest->group_->SetHaveMoney();
            guest->queue_.ActShopGoEntrance();
        }
    }

    // From the street to the far corner.
    void SearchWay() {
        const HalfTile goal[] = {{shop_->MAPCHIP_WNUM2 - 8, shop_->MAPCHIP_HNUM2 - 1}, {-1, -1}};
        Human& guest = *shop_->humans_.ElementAt(0);
        Keep(UserData::GetInstance().routes.RouteSearchMain_mn(guest, {0, 2}, goal, Human::GOSTATE_SHELF, *shop_).has_value());
    }

private:
    static constexpr int OBJECTS = 100, STAFF = 12;

    test::TestWorld& world_;
    const Ref<Map> shop_;
    const int people_;
};

} // namespace lumistra::bench
