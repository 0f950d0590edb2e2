// What the scripted player does for one kind of shop only: a diner has a menu and larders, a museum its admission.

#include "tests/game/ScriptedPlayer.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/MaterialData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/town/Store.h"

#include <algorithm>
#include <set>
#include <vector>

namespace lumistra::test {

namespace {

int PriceOf(const GoodsData* dish) {
    return dish->GetParam(ShelfData::PARAM_PRICE, nullptr);
}

bool CanBeHad(int material) {
    return AppData::GetInstance().tables.materialData_[material].state_ == MaterialData::STATE_FINDED;
}

// What the kitchens of the shop can make, the dearest first.
std::vector<GoodsData*> DishesOf(const Map& map) {
    const auto canBeCooked = [&](const GoodsData& dish) {
        return std::ranges::any_of(map.shelfList_.Elements(), [&](const Ref<Shelf>& shelf) {
            const ShelfData& type = shelf->GetShelfData();
            return type.Check(ShelfData::FLAG_KITCHENSHELF) &&
                   std::ranges::find_first_of(type.setIcon_, dish.needCookIcon_) != type.setIcon_.end();
        });
    };
    std::vector<GoodsData*> dishes;
    for (GoodsData& goods : AppData::GetInstance().tables.goodsData_)
        if (goods.setGoodsType_ == GoodsData::SETGOODSTYPE_COOKING && goods.state_ == GoodsData::STATE_FINDED &&
            GoodsData::IsCanAppear(map.store_->GetStoreFormData(), goods) && canBeCooked(goods) &&
            std::ranges::all_of(goods.material_data_, CanBeHad))
            dishes.push_back(&goods);
    std::ranges::stable_sort(dishes, std::greater(), PriceOf);
    return dishes;
}

std::vector<Ref<Shelf>> LardersOf(const Map& map) {
    std::vector<Ref<Shelf>> larders;
    for (const Ref<Shelf>& shelf : map.shelfList_)
        if (shelf->GetShelfData().Check(ShelfData::FLAG_WAREHOUSE_SHELF)) larders.push_back(shelf);
    return larders;
}

} // namespace

// The larders keep what the dearest dish takes, and others as far as they go.
void ScriptedPlayer::FillLarders(Map& map) {
    const std::vector<GoodsData*> dishes = DishesOf(map);
    if (dishes.empty()) return;
    const auto isLarder = [](const ShelfData& type) { return type.Check(ShelfData::FLAG_WAREHOUSE_SHELF); };
    if (std::ssize(LardersOf(map)) < dishes.front()->material_data_.Length()) {
        const ShelfData& type = *std::ranges::find_if(app.tables.shelfData_, isLarder);
        Build(map, type);
    }

    const std::vector<Ref<Shelf>> larders = LardersOf(map);
    std::set<int> wanted;
    for (const GoodsData* dish : dishes) {
        std::set<int> together = wanted;
        together.insert(dish->material_data_.begin(), dish->material_data_.end());
        if (together.size() <= larders.size()) wanted = together;
    }
    std::vector<Ref<Shelf>> free;
    for (const Ref<Shelf>& larder : larders)
        if (wanted.erase(larder->material_.id) == 0) free.push_back(larder);
    for (const int material : wanted) {
        free.back()->ChangeMaterial(app.tables.materialData_[material]);
        free.pop_back();
    }
}

// What costs less than half as much as the best that every diner can make is not served.
void ScriptedPlayer::PlanMenu() {
    int best = 0;
    const std::vector<Ref<Map>> open = app.world.maps_;
    for (const Ref<Map>& map : open) {
        if (!IsOpen(*map) || !map->store_->GetStoreFormData().Check(StoreFormData::FLAG_REGI_COOK_STORE)) continue;
        FillLarders(*map);
        if (!IsOpen(*map)) continue;
        map->Update_provideMenuNum();
        int bestHere = 0;
        for (const GoodsData* dish : DishesOf(*map))
            if (dish->provideMenuInfo_ == GoodsData::PROVIDEMENUINFO_PROVIDE) bestHere = std::max(bestHere, PriceOf(dish));
        best = best == 0 ? bestHere : std::min(best, bestHere);
    }
    for (GoodsData& goods : app.tables.goodsData_) goods.isMenu_ = 2 * PriceOf(&goods) >= best;
    for (const Ref<Map>& map : app.world.maps_) map->Update_cookAbleShelf();
}

// As much as the exhibits are worth, and as the shop's name allows.
void ScriptedPlayer::SetAdmission(const Map& map) {
    constexpr int LEAST = 1000, MOST = 30000, FOR_EACH_RANK = 1000; // that the window allows
    if (map.store_->GetStoreFormData().regiType_ != StoreFormData::REGITYPE_ADMISSION) return;
    const int rank = UserData::GetInstance().company.figures_.rank;
    map.store_->figures_.fees =
        std::clamp(map.GetIdealAdmissionFees(), LEAST, std::min(LEAST + FOR_EACH_RANK * (rank + 1), MOST));
}

} // namespace lumistra::test
