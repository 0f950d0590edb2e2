/*
 * Keeps a trial layout beside the shop's own, prices the parts in which they differ and finally
 * puts the trial in place. Begin must come first: it fills the trial layout and notes the shop,
 * and the comparing methods read both. There is one trial layout for all shops, so a second Begin
 * replaces the first.
 */
#include "world/shop/Remodelling.h"

#include "EventIds.h"
#include "world/AppData.h"
#include "world/company/Cost.h"
#include "world/company/Purse.h"
#include "world/shop/Map.h"
#include "world/tables/LayoutData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/StoreFormData.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

void Remodelling::Begin(const Ref<Map>& shop) {
    Map::LAYOUT_CHANGEP = shop->layout_;
    Map::LAYOUT_CHANGE_MAP = shop;
}

// Stalls have looks of their own.
std::vector<Ptr<const MapchipData>> Remodelling::GetLooks(const Map& shop, int part) {
    const MasterData& tables = AppData::GetInstance().tables;
    const bool isStall = shop.store_->GetStoreFormData().regiType_ == StoreFormData::REGITYPE_FOODSTAND;
    std::vector<Ptr<const MapchipData>> looks;
    for (const LayoutData& layout : tables.layoutData_) {
        if (layout.state_ == LayoutData::STATE_UNFINDED || layout.Check(LayoutData::FLAG_FOODSTAND) != isStall) continue;
        const Ptr<const MapchipData> look = &tables.mapchipData_[layout.mapchipDataList_[part]];
        // Layouts can share a look for a part, so each is offered once, in table order.
        if (std::ranges::find(looks, look) == looks.end()) looks.push_back(look);
    }
    return looks;
}

bool Remodelling::IsChanged(const Map& shop, int part) {
    const auto i = static_cast<std::size_t>(part);
    return Map::LAYOUT_CHANGEP[i] != shop.layout_[i];
}

int Remodelling::GetPrice(const Map& shop) {
    int price = 0;
    // Unchanged parts cost nothing: two changed parts at 300 and 200 make 500.
    for (int part = 0; part < Map::LAYOUT_MAX; ++part)
        if (IsChanged(shop, part))
            price += AppData::GetInstance().tables.mapchipData_[Map::LAYOUT_CHANGEP[part]].layoutChangePrice_;
    return price;
}

bool Remodelling::Order(const Map& shop) {
    if (!Cost{.money = GetPrice(shop)}.Pay(Purse::RECORD_ID_ELSE)) return false;
    // Paying for an unchanged look still succeeds, but no work is announced.
    if (Map::LAYOUT_CHANGEP != shop.layout_)
        AppData::GetInstance().events.ExecEvent(EventIds::EVENT_CHANGE_LAYOUT1, std::to_string(shop.store_->figures_.number));
    return true;
}

// The choice is not saved: a game that was loaded meanwhile keeps the look that it had.
void Remodelling::Finish(Map& shop) {
    // Does nothing for any shop but the one noted in Begin.
    if (Map::LAYOUT_CHANGE_MAP == &shop) shop.ChangeLayout(Map::LAYOUT_CHANGEP);
}

} // namespace lumistra
