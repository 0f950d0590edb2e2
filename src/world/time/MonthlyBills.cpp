/*
 * Works out what the shops owe, books it shop by shop, and takes it from the player's money in one
 * sum for each kind of cost. PayRunningCosts settles upkeep and wages together, and
 * RestockMaterials fills the shelves that hold materials. Both go through Charge for the shop's
 * own books, which leaves the player's money to SubMoney at the end.
 */
#include "world/time/MonthlyBills.h"

#include "world/AppData.h"
#include "world/UserData.h"
#include "world/Words.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/tables/MaterialData.h"
#include "world/tables/ShelfData.h"
#include "world/town/Store.h"

#include <string>

namespace lumistra {

namespace {

// Shop and bottom bar learn of a cost. The player's money goes down once for all of them.
void Charge(Map& map, int cost) {
    map.store_->RecordSubMoney(cost);
    map.store_->Update_btmMoneyParam(-cost);
}

int PayUpkeep() {
    int upkeep = 0;
    for (const Ref<Map>& map : AppData::GetInstance().world.maps_)
        for (const Ref<Shelf>& shelf : map->shelfList_) {
            const int cost = shelf->param_.At(ShelfData::PARAM_UPKEEP);
            Charge(*map, cost);
            upkeep += cost;
        }
    return upkeep;
}

// Who had no work this month comes back to strength instead.
int PayWages() {
    const auto& maps = AppData::GetInstance().world.maps_;
    int wages = 0;
    for (const Ref<GuestData>& clerk : UserData::GetInstance().staff.clerkDataList_) {
        const int workplace = clerk->shopWorkMapIndex_;
        // The wage falls to the shop noted at the last settlement, wherever the clerk is now. The
        // note is then cleared, so that no shop pays twice for it.
        if (workplace >= 0 && workplace < static_cast<int>(maps.size())) {
            const int wage = clerk->GetSallary();
            Charge(*maps[workplace], wage);
            clerk->shopWorkMapIndex_ = -1;
            wages += wage;
        } else if (!clerk->map_ && workplace == -1) {
            clerk->RecoverPhysical(clerk->GetParam(GuestData::PARAM_PHYSICAL) * 30 / 100);
        }
    }
    return wages;
}

} // namespace

void MonthlyBills::PayRunningCosts() {
    AppData& game = AppData::GetInstance();
    const int upkeep = PayUpkeep(), wages = PayWages();
    // This has to follow PayWages, which reads the old notes and clears them.
    UserData::GetInstance().staff.Update_clerkShopWorkRegist(); // who works where now, for the next wages
    game.popups.AddPopuupMessageSpObj(PopupMessages::PUPID_KEEPCOST, Words::CommaSeparate(upkeep + wages) + "円",
                                      -(upkeep + wages));
    game.save.SubMoney(upkeep, Purse::RECORD_ID_BUILD);
    game.save.SubMoney(wages, Purse::RECORD_ID_CLERK);
}

void MonthlyBills::RestockMaterials() {
    AppData& game = AppData::GetInstance();
    int costs = 0, units = 0;
    for (const Ref<Map>& map : game.world.maps_)
        for (const Ref<Shelf>& shelf : map->shelfList_) {
            int& stock = shelf->material_.count;
            // A shelf without a material has a negative id and is passed over before its material
            // data is asked for.
            if (!shelf->GetShelfData().Check(ShelfData::FLAG_WAREHOUSE_SHELF) || shelf->material_.id < 0 ||
                stock >= Shelf::MATERIALNUM_MAX)
                continue;
            const int missing = Shelf::MATERIALNUM_MAX - stock;
            // The price of one unit is rounded down first and then multiplied by the missing
            // units.
            const int cost = shelf->GetMaterialData().stockCost_ / Shelf::MATERIALNUM_MAX * missing;
            stock = Shelf::MATERIALNUM_MAX;
            Charge(*map, cost);
            costs += cost;
            units += missing;
        }
    // Without costs there is neither a payment nor a message.
    if (costs <= 0) return;
    game.save.SubMoney(costs, Purse::RECORD_ID_GOODS);
    game.popups.AddPopuupMessageSpObj(PopupMessages::PUPID_SUPPOLEMENTATION_MATERIAL,
                                      std::to_string(units) + "\t-" + std::to_string(costs), -costs);
}

} // namespace lumistra
