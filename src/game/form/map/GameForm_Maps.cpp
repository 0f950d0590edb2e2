// The way from one shop to another or to the town, and the guest who was invited.

#include "EventIds.h"
#include "game/data/GuestData.h"
#include "game/form/FormManager.h"
#include "game/form/map/GameForm.h"
#include "game/form/map/TownForm.h"
#include "game/main/AppData.h"
#include "game/main/Chance.h"
#include "game/sim/person/Human.h"
#include "game/sim/player/UserData.h"
#include "game/sim/shop/Map.h"
#include "game/sim/town/MapTown.h"
#include "game/sim/town/Store.h"

#include <algorithm>
#include <utility>

namespace lumistra {

// Moves the view between shops and the town, and brings an invited guest into a shop. ChangeMap
// carries the camera over: it stores position and cursor on the shop being left, then loads those
// of the destination. When another shop is the destination, nowMapIndex_ must already name it,
// while oldMapIndex still names the one to save. InviteGuest picks a shop through ChooseShop, lets
// the guest appear there and then switches the view, either from town through GoMainForm or from
// shop to shop through ChangeMap.
void GameForm::ChangeMap(bool isGoTownField, int oldMapIndex, int initChangeState) {
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
    const auto leave = [&] {
        player.StopFollowing();
        const Ref<Map>& map = game.GetMap(oldMapIndex);
        if (!map) return; // the last one has just closed
        map->SetSaveCameraPos(UserData::camera_pos);
        map->SetSaveCursorPos(UserData::camera_cursor_pos);
    };
    // The town is already in view, so there is no shop camera to save or load and only the state
    // changes.
    if (isGoTownField && player.isTownField_) {
        if (initChangeState != NO_STATE) game.frmTown_->ChangeState(initChangeState);
    } else if (isGoTownField) {
        // Has to run before the camera is overwritten below, or the shop would keep the town's
        // position as its own.
        leave();
        player.isTownField_ = true;
        UserData::camera_pos = game.mapTown_->BackSaveCameraPos();
        UserData::camera_cursor_pos = game.mapTown_->BackSaveCursorPos();
        game.frmTown_->SetScale(MapTown::BackSaveScale());
        // Handed over as the form's initial state, since the view changes to the town only further
        // down.
        if (initChangeState != NO_STATE) game.frmTown_->initChangeState_ = initChangeState;
    } else {
        leave();
        const Map& map = *game.GetNowMap();
        UserData::camera_pos = map.BackSaveCameraPos();
        UserData::camera_cursor_pos = map.BackSaveCursorPos();
        SetScale(map.BackSaveScale());
    }
    if (isGoTownField) FormManager::GetInstance()->ChangeView(game.frmTown_);
    player.UpdateCameraRect();
}

namespace {

// A shop of the kind that the guest likes, or any that suits.
Ref<Map> ChooseShop(GuestData& guest) {
    const auto& maps = AppData::GetInstance().maps_;
    std::vector<Ref<Map>> shops;
    std::copy_if(maps.begin(), maps.end(), std::back_inserter(shops),
                 [&guest](const Ref<Map>& map) { return map->store_->ChAppearTerm(guest); });
    // If no shop accepts the guest, all of them become candidates, so nullptr comes back only when
    // there are no shops at all.
    if (shops.empty()) shops = maps;
    if (shops.empty()) return nullptr;
    // The favourite kind is sought only among the candidates; the first match wins, and without
    // one the choice is left to OneOf.
    const auto favourite = std::find_if(shops.begin(), shops.end(), [&guest](const Ref<Map>& map) {
        return map->store_->storeP_[Store::STOREP_FORMDATA] == guest.favorStoreForm_;
    });
    return favourite != shops.end() ? *favourite : OneOf(shops);
}

} // namespace

void GameForm::InviteGuest() {
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
    const Ref<GuestData>& guest = game.guestData_[player.invite_[UserData::INVITE_GUESTDATA]];
    const Ref<Map> map = ChooseShop(*guest);
    // Written before the early return, so an invitation that finds no shop ends as NONE.
    player.invite_[UserData::INVITE_STATE] = map ? UserData::INVITESTATE_INSHOP : UserData::INVITESTATE_NONE;
    if (!map) return;
    guest->flag_ |= GuestData::FLAG_GAME_ADVERTISE_SEE;
    const Ref<Human> person = UserData::AppearInvited(guest, map);
    game.ExecEvent(EventIds::EVENT_INVITE_GUEST_COME, GuestData::GetName1(*guest));
    constexpr int GUEST_SPEAKS = 1;
    game.ExecuteScript(guest->execsScript1_, game.Text(AppData::SAVES_NAME), {}, 0, {GUEST_SPEAKS, guest->id_});

    if (player.isTownField_) {
        game.frmTown_->GoMainForm(map->mapIndex_, STATE_CHASE_CHARA);
    } else {
        // The new index is stored first because ChangeMap loads the camera of the current map. The
        // old one is kept to save the shop being left. If the guest comes to the shop already
        // shown, there is nothing to swap.
        const int oldMapIndex = std::exchange(player.nowMapIndex_, map->mapIndex_);
        if (oldMapIndex != map->mapIndex_) ChangeMap(false, oldMapIndex);
        ChangeState(STATE_CHASE_CHARA);
    }
    // Comes after the change of map, because leaving a map calls StopFollowing.
    player.ChangeState_camera(UserData::CAMERASTATE_CHASE);
    player.camera_subPlayer_ = person;
}

} // namespace lumistra
