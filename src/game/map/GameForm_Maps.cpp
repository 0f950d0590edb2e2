// The way from one shop to another, to the town or to a person.

#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/map/CameraControl.h"
#include "game/map/GameForm.h"
#include "game/map/TownForm.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/town/MapTown.h"

#include <utility>

namespace lumistra {

void GameForm::ChangeMap(bool isGoTownField, int oldMapIndex, int initChangeState) {
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
    const auto leave = [&] {
        CameraControl::StopFollowing(player.camera);
        const Ref<Map>& map = game.world.GetMap(oldMapIndex);
        if (!map) return; // the last one has just closed
        map->SetSaveCameraPos(Camera::camera_pos);
        map->SetSaveCursorPos(Camera::camera_cursor_pos);
    };
    if (isGoTownField && player.camera.isTownField_) {
        if (initChangeState != NO_STATE) Screens::GetInstance().frmTown_->ChangeState(initChangeState);
    } else if (isGoTownField) {
        leave();
        player.camera.isTownField_ = true;
        Camera::camera_pos = game.world.mapTown_->BackSaveCameraPos();
        Camera::camera_cursor_pos = game.world.mapTown_->BackSaveCursorPos();
        Screens::GetInstance().frmTown_->SetScale(MapTown::BackSaveScale());
        if (initChangeState != NO_STATE) Screens::GetInstance().frmTown_->initChangeState_ = initChangeState;
    } else {
        leave();
        const Map& map = *game.world.GetNowMap();
        Camera::camera_pos = map.BackSaveCameraPos();
        Camera::camera_cursor_pos = map.BackSaveCursorPos();
        SetScale(map.BackSaveScale());
    }
    if (isGoTownField) FormManager::GetInstance()->ChangeView(Screens::GetInstance().frmTown_);
    player.camera.UpdateCameraRect();
}

void GameForm::Follow(const Ref<Human>& person) {
    UserData& player = UserData::GetInstance();
    const int shop = person->map_->mapIndex_;
    if (player.camera.isTownField_) {
        Screens::GetInstance().frmTown_->GoMainForm(shop, STATE_CHASE_CHARA);
    } else {
        const int oldMapIndex = std::exchange(player.camera.nowMapIndex_, shop);
        if (oldMapIndex != shop) ChangeMap(false, oldMapIndex);
        ChangeState(STATE_CHASE_CHARA);
    }
    player.camera.ChangeState_camera(Camera::CAMERASTATE_CHASE);
    player.camera.camera_subPlayer_ = person;
}

} // namespace lumistra
