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

namespace {

void LeaveShop(int mapIndex) {
    CameraControl::StopFollowing(UserData::GetInstance().camera);
    const Ref<Map>& map = AppData::GetInstance().world.GetMap(mapIndex);
    if (map) Camera::KeepViewIn(*map); // the last one may just have closed
}

} // namespace

// To a shop from another one; to the town from a shop; or in the town itself, which only gets another state.
void GameForm::ChangeMap(bool isGoTownField, int oldMapIndex, int initChangeState) {
    Camera& camera = UserData::GetInstance().camera;
    const World& world = AppData::GetInstance().world;
    TownForm& town = *Screens::GetInstance().frmTown_;
    if (!isGoTownField) {
        LeaveShop(oldMapIndex);
        Camera::TakeViewFrom(*world.GetNowMap());
        SetScale(Camera::floorView_.scale_);
        RenewPicture();
    } else if (!camera.isTownField_) {
        LeaveShop(oldMapIndex);
        camera.isTownField_ = true;
        Camera::TakeViewFrom(*world.mapTown_);
        town.SetScale(Camera::townView_.scale_);
        if (initChangeState != NO_STATE) town.initChangeState_ = initChangeState;
    } else if (initChangeState != NO_STATE) {
        town.ChangeState(initChangeState);
    }
    if (isGoTownField) FormManager::GetInstance()->ChangeView(Screens::GetInstance().frmTown_);
    camera.UpdateCameraRect();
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
