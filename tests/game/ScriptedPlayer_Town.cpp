// What the scripted player does in town: shops are opened and handed over, buildings are invited.

#include "engine/Keys.h"
#include "game/build/BuildWindows.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/map/GameForm.h"
#include "game/map/TownForm.h"
#include "game/shops/ShopWindows.h"
#include "tests/game/GameRun.h"
#include "tests/game/ScriptedPlayer.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/tables/MapchipTownData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownTenantData.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Plots.h"
#include "world/town/Store.h"

#include <algorithm>
#include <cstdlib>
#include <tuple>

namespace lumistra::test {

namespace keys = engine::keys;

// Plays the town by the means a player has: the view goes to the town, the camera moves over a
// tile, and keys do the rest. Sites and buildings are chosen beforehand by plain searches over the
// town tiles that keep the best match so far. Success is read afterwards from the world, such as a
// larger number of shops, since a key press itself tells nothing. The order of camera, program
// step and key therefore counts.
bool ScriptedPlayer::GoToTown() {
    if (!udat.camera.isTownField_)
        Screens::GetInstance().frmGame_->ChangeMap(true, udat.camera.nowMapIndex_, TownForm::STATE_MAIN);
    return Until(
        [] { return GameRun::TopForm() == "TownForm" && Screens::GetInstance().frmTown_->GetState() == TownForm::STATE_MAIN; });
}

// Cursor and camera get the same point, 20 more in x and 11 less in y than the corner: a corner at
// (100, 50) puts both at (120, 39).
void ScriptedPlayer::LookAt(const Tile& address) {
    const ScreenPoint place = MapTown::MAPCHIP_SPOS(address);
    Camera::camera_cursor_pos = Vector3D(static_cast<float>(place.x + 20), static_cast<float>(place.y - 11), 0);
    Camera::camera_pos = Camera::camera_cursor_pos;
}

// --- Shops

Ptr<const MapchipTown> ScriptedPlayer::FindSite(std::int64_t money) {
    Ptr<const MapchipTown> best;
    // Tuples compare from the left: the map file index decides, and the population counts only
    // between sites of the same index.
    const auto worth = [](const MapchipTown& site) {
        return std::tuple(StoreFormData::GetMapFileIndex(site), site.GetPopulation());
    };
    for (const MapchipTown& site : AppData::GetInstance().world.mapchipTown_) {
        const bool isPlot = site.store_ && site.store_->type_ == Store::TYPE_VACANT;
        // A price equal to the money still passes. Of equally good sites the first one stays, and
        // without a match the result is null.
        if ((isPlot || Plots::IsNewOpenStoreMapchip(&site)) && site.GetLandPriceQuotaCost_openStore(false) <= money &&
            (!best || worth(site) > worth(*best)))
            best = &site;
    }
    return best;
}

// Compares addresses, so an equal copy of a map does not count as open.
bool ScriptedPlayer::IsOpen(const Map& map) {
    return std::ranges::any_of(AppData::GetInstance().world.maps_, [&](const Ref<Map>& open) { return open.Get() == &map; });
}

bool ScriptedPlayer::OpenShop(Ptr<StoreFormData> form) {
    for (const Ref<Store>& store : udat.town.storeList_)
        if (store->type_ == Store::TYPE_VACANT) return OpenShop(form, store->GetMapchipTown());
    return false;
}

bool ScriptedPlayer::OpenShop(Ptr<StoreFormData> form, const MapchipTown& site) {
    // The check comes first, so that a refusal leaves the view where it is.
    if (!Plots::IsNumManagerOpenStore() || !GoToTown()) return false;
    LookAt(site.address_);
    return OpenShopHere(form);
}

// By the keys of a player.
bool ScriptedPlayer::OpenShopHere(Ptr<StoreFormData> form) {
    // Counted before any key, as a new shop shows only by a larger number.
    const std::size_t shops = app.world.maps_.size();
    form_ = form;
    if (form) Screens::GetInstance().frmTown_->mapCreateStoreForm_ = form;
    constexpr int GLIDE = 60, PRESSES = 20;
    const int state = Screens::GetInstance().frmTown_->GetState();
    for (int i = 0; i < PRESSES && Screens::GetInstance().frmTown_->GetState() == state; ++i)
        Press(keys::Return); // first skips what is shown there
    for (int i = 0; i < GLIDE; ++i) StepProgram();
    Press(keys::Return); // a shop there
    const bool isOpen = Until([&] { return app.world.maps_.size() > shops; }, 200);
    if (!isOpen && shops > 0) Screens::GetInstance().frmTown_->GoMainForm(0, GameForm::STATE_MAIN);
    return isOpen;
}

bool ScriptedPlayer::HandOver(const Ref<Map>& map) {
    const std::size_t shops = app.world.maps_.size();
    Visit(MakeHandOver(map));
    // Coming to rest is not enough: the number of shops must have fallen, too.
    return Until([&] { return IsAtRest(); }) && app.world.maps_.size() < shops;
}

// --- Buildings

namespace {

// As near as can be, or none.
Ptr<const MapchipTown> PlaceFor(const TownTenantData& tenant, const Tile& center) {
    Ptr<const MapchipTown> best;
    const auto distance = [&](const MapchipTown& place) {
        return std::abs(place.address_.x - center.x) + std::abs(place.address_.y - center.y);
    };
    // Distance is checked first, which spares the costlier question for tiles that could not win.
    // It adds both axes: (3, 4) lies 2 + 3 = 5 from (1, 1).
    for (const MapchipTown& place : AppData::GetInstance().world.mapchipTown_)
        if ((!best || distance(place) < distance(*best)) && Plots::ChBuild_townTenant(&tenant, place.address_)) best = &place;
    return best;
}

} // namespace

// The dearest that may come, and for which there is a place, goes next to a shop.
void ScriptedPlayer::InviteAttraction(std::int64_t money) {
    constexpr int LEAST_CHANCE = 30;
    // Without a shop there is no center, and the random index below would have nothing to choose
    // from.
    if (udat.mayor.mayor_.isClerk != 1 || app.world.maps_.empty()) return;
    const Tile center = app.world.maps_[Random(static_cast<int>(app.world.maps_.size()))]->store_->address_;
    Ptr<TownTenantData> best;
    Ptr<const MapchipTown> place;
    for (TownTenantData& tenant : app.tables.townTenantData_) {
        if (!tenant.IsOffered() || tenant.haveNum_ == 0 || tenant.GetAttractionCost() > money ||
            udat.mayor.GetAttractionSuccessRate(tenant) < LEAST_CHANCE ||
            (best && tenant.GetAttractionCost() <= best->GetAttractionCost()))
            continue;
        // The place is looked for last, as that goes over the whole town. Both are set together,
        // so whenever there is a best tenant, its place is not null.
        if (const Ptr<const MapchipTown> free = PlaceFor(tenant, center)) best = &tenant, place = free;
    }
    if (!best || !GoToTown()) return;
    Screens::Push(MakeTenantList(best));
    if (Until([&] { return Screens::GetInstance().frmTown_->GetState() == TownForm::STATE_BUILD; }, 200)) {
        LetGo();
        LookAt(place->address_);
        // One step lets the program see the new camera position before the key acts on it.
        StepProgram();
        Press(keys::Return);
    }
    Until([&] { return IsAtRest(); });
}

} // namespace lumistra::test
