// What stands in town, and the player's new shops and buildings there.

#include "game/frame/SubForm.h"
#include "game/map/GameView.h"
#include "game/map/TouchEffect.h"
#include "game/map/TownForm.h"
#include "game/shops/ShopWindows.h"
#include "game/town/TownWindows.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/company/DelegatedShops.h"
#include "world/save/AutoSave.h"
#include "world/shop/Map.h"
#include "world/tables/MapchipTownData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TownTenantDataCategory.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Plots.h"
#include "world/town/Store.h"

namespace lumistra {

// Opens the window that fits the tile: the one for a delegated shop, the menu of an own shop, or
// else the card of the tile. A tile without a tenant goes straight to the card.
void TownForm::PushMapchipInfo(MapchipTown& chip) {
    MapchipTown* shown = &chip;
    if (const TownTenantData* const tenant = chip.GetTenant()) {
        const int category = tenant->GetCategory().id_;
        // Roads and the like open nothing, unless a building can be attracted to them.
        if ((category == TownTenantDataCategory::ID_ELSE || category == TownTenantDataCategory::ID_ROAD) &&
            !tenant->Check(TownTenantData::FLAG_BUILD_ATTRACTION))
            return;
        if (const Staff::StoreLeave* const shop = FindDelegatedShop(chip.address_)) {
            // The window is told the position in storeLeaveList_, reckoned from the address of the
            // entry. This holds only while the pointer leads into that very list.
            Push(MakeDelegatedShop(static_cast<int>(shop - UserData::GetInstance().staff.storeLeaveList_.data())));
            return;
        }
        if (chip.map_ && chip.store_ && chip.store_->type_ == Store::TYPE_STORE_MY) {
            Push(MakeShopMenu(chip.map_.Lock()));
            return;
        }
        // The first tile of a large building knows everything about it.
        const MapchipTownData& type = chip.GetMapchipTownData();
        // Where this tile lies within its building. Subtracting it leads to the first tile:
        // address (5, 3) with offset (1, 0) gives (4, 3). If that is off the map, the touched tile
        // itself is shown.
        const Tile offset = MapchipTownData::DRAWTYPE_ADDRESS_DATAINDEX[type.drawType_][type.dataIndex_];
        if (MapchipTown* const first = MapTown::GetMapchip(chip.address_ - offset)) shown = first;
    }
    Push(MakeTownTileCard(*shown));
}

void TownForm::ShowBuilt(const TownTenantData& tenant, const Tile& address) {
    ShelfData::SetHelpMsg(ShelfData::TBMODE_HELPMSG_BUILD);
    apdat_->sound.PlaySe(GameConstants::RESSOUND_SND_SE_BU);
    // The effect is created without its picture, which is set on the returned object.
    view_->AddEffect(TouchEffect::ID_MAPCHIPTOWN, address.x, address.y, -1, nullptr)->mapchip_ = tenant.mapchip_;
}

// --- A shop on the chosen plot

MapForm::Next TownForm::OpenShop() {
    // Read at the start, because BuildMyStore changes the state.
    const bool isFirst = GetState() == STATE_FIRST_BUILD_MYSTORE_SELECT;
    MapchipTown& plot = SelectedOffer();
    const std::int64_t cost = plot.GetLandPriceQuotaCost_openStore(isFirst);
    // Every refusal tells its reason through an event and ends with EndStep, while the other ways
    // out return Common.
    const auto refuse = [this](int event, const OptText& args = std::nullopt) {
        apdat_->events.ExecEvent(event, args);
        return Next::EndStep;
    };
    // The order decides which reason the player hears: first the number of shops, then the
    // managers, then the money. The first shop skips the check for managers.
    if (!Plots::HasRoomForStore()) return refuse(EventIds::EVENT_MANAGESTORE_UP_TO_3, std::to_string(GameConstants::MAP_MAX));
    if (!isFirst && !Plots::IsNumManagerOpenStore()) return refuse(EventIds::EVENT_NOTOPEN_MANAGER_NOTENOUGH);
    if (cost > 0 && !apdat_->save.ChPayMoney(cost)) return refuse(EventIds::EVENT_NONE_MONEY);
    if (isFirst) {
        // Copied, so that ShowBuilt has the address whatever building does to the plot.
        const Tile address = plot.address_;
        // If the building does not fit, only the help text changes and the choice stays open. The
        // game is saved only after a shop was really built.
        if (!Plots::ChBuild_townTenant(TownTenantData::townTenantData_myStore, address)) {
            ShelfData::SetHelpMsg(ShelfData::TBMODE_HELPMSG_NOBUILD_TOWNTENANT);
        } else if (BuildMyStore(plot, *mapCreateStoreForm_, true)) {
            ShowBuilt(*TownTenantData::townTenantData_myStore, address);
            AutoSave();
        }
        return Next::Common;
    }
    apdat_->events.ExecEvent(EventIds::EVENT_PRIPARE_SELECTSTOREFORM);
    // Later shops need a form first. Nothing is built yet: the answer of this window arrives in
    // ReadAnswer.
    Push(subForm_ = MakeShopFormChoice(plot));
    return Next::Common;
}

// The kind of the next shop was chosen in a window, which has put it into mapCreateStoreForm_.
bool TownForm::ReadAnswer(const SubForm& window) {
    // Only a result of 0, given while the plot is still being chosen and with a form set, leads to
    // building.
    if (window.result_ != 0 || GetState() != STATE_VACANT_SELECT || !mapCreateStoreForm_) return false;
    return BuildMyStore(SelectedOffer(), *mapCreateStoreForm_, false);
}

bool TownForm::BuildMyStore(MapchipTown& chip, StoreFormData& storeForm, bool isFirst) {
    const Ref<Map> map = Plots::BuildMyStore(chip, storeForm, isFirst);
    // No shop was made, so the state stays as it is and the caller learns of it by false.
    if (!map) return false;
    // The choice is ended first, then the view goes to the new map, and only then is the shop
    // opened there.
    ChangeState(STATE_MAIN);
    GoMainForm(map->mapIndex_, STATE_MAIN);
    Plots::OpenMyStore(map, isFirst);
    return true;
}

} // namespace lumistra
