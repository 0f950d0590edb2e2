// Short scenes in town. The camera jumps to a place, a sign drops, the building changes, and the view rests for a moment.

#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/map/GameForm.h"
#include "game/map/TownForm.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/tables/MapchipTownData.h"
#include "world/town/BuildingInvitation.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Plots.h"

namespace lumistra {

void TownForm::ShowScene(int state, const Tile& place) {
    // A scene has to wait only if the town is on view and another scene is running.
    const bool waits = udat_->camera.isTownField_ && Traits(GetState()).isScene;
    // The running scene looks up removalStoreAddress_ at every step. Writing a new place into it
    // now would move that scene, so the pair is queued instead.
    if (waits)
        nextScenes_.push_back({state, place});
    else
        udat_->town.removalStoreAddress_ = place;
    // The floor's ChangeMap also leads to the town, and tells it the state if it shows already.
    Screens::GetInstance().frmGame_->ChangeMap(true, udat_->camera.nowMapIndex_, waits ? NO_STATE : state);
}

MapForm::Next TownForm::StepScene() {
    // If the address is off the map, the scene is dropped and the town returns to STATE_MAIN.
    if (MapchipTown* const place = MapTown::GetMapchip(udat_->town.removalStoreAddress_))
        StepSceneAt(*place);
    else
        ChangeState(STATE_MAIN);
    while (GetState() == STATE_MAIN && !nextScenes_.empty()) { // some only show the town: then comes the next one
        // Copied, since the entry is erased before its place and state are used.
        const Scene next = nextScenes_.front();
        nextScenes_.erase(nextScenes_.begin());
        udat_->town.removalStoreAddress_ = next.place;
        ChangeState(next.state);
    }
    return Next::Common;
}

void TownForm::StepSceneAt(MapchipTown& place) {
    // Counted before the step runs, so the first call within a step sees 1. The sounds below rely
    // on this to be played once.
    ++processStepCnt_;
    switch (GetState()) {
    case STATE_WITHDRAWAL:
    case STATE_COMPANYTRIP_CLEAR: StepWithdrawal(place); break;
    case STATE_ATTRACTION_SUCCESS: StepAttraction(place, true); break;
    case STATE_ATTRACTION_FAIL: StepAttraction(place, false); break;
    case STATE_GETCHANCE_APPEAR:
        // These two have no steps: the camera moves and the town is back in STATE_MAIN at once, so
        // a waiting scene can start in the same call.
        LookAt(place, 20, -11);
        ChangeState(STATE_MAIN);
        break;
    case STATE_RIVAL_APPEAR:
        LookAt(place, 20, -14);
        ChangeState(STATE_MAIN);
        udat_->town.Reset_townWindowSee();
        Push(SubForm::Make(SubForm::TYPE_EVENT_RIVALAPPEAR));
        break;
    default: break;
    }
}

// Moves the camera to the tile on the screen plus an offset in pixels, which brings the building
// and not its corner to the middle.
void TownForm::LookAt(const MapchipTown& chip, int dx, int dy) {
    const ScreenPoint point = MapTown::MAPCHIP_SPOS(chip.address_);
    Camera::camera_spos = {point.x + dx, point.y + dy};
    SetCameraPosition(Camera::camera_spos);
}
void TownForm::NextStep() {
    ++processStep_;
    processStepCnt_ = 0;
}
// False until the step has lasted long enough, then true exactly once, as NextStep sets the count
// back. With 12, the first eleven calls fail and the twelfth succeeds. Callers hang on it what may
// happen only once.
bool TownForm::EndStepAfter(int steps) {
    if (processStepCnt_ < steps) return false;
    NextStep();
    return true;
}

// --- A shop leaves, or a park has no more treasures

void TownForm::StepWithdrawal(MapchipTown& place) {
    switch (processStep_) {
    case SCENE_CAMERA:
        LookAt(place, 20, -6);
        NextStep();
        break;
    case SCENE_SIGN:
        // The building goes when the sign has had its time, just before the dust begins.
        if (EndStepAfter(SIGN_TIME)) Plots::Withdraw(place);
        break;
    case SCENE_EFFECT:
        if (processStepCnt_ == 1) apdat_->sound.PlaySe(GameConstants::RESSOUND_SND_SE_07);
        EndStepAfter(DUST_TIME);
        break;
    default:
        if (processStepCnt_ < REST_TIME) break;
        // Must be read before ChangeState overwrites it. An emptied park shares this scene but has
        // no withdrawal to finish.
        const bool isShop = GetState() == STATE_WITHDRAWAL;
        ChangeState(STATE_MAIN);
        if (isShop) Plots::FinishWithdrawal();
    }
}

// --- An attracted building opens, or does not

void TownForm::StepAttraction(MapchipTown& place, bool isSuccess) {
    // The last of three fireworks starts after two waits and then needs its full time.
    constexpr int ALL_FIREWORKS = FIREWORK_TIME + 2 * FIREWORK_WAIT, CLEARING = 12; // the dust has settled before
    // Sets the state of every tile of the building, not just of the one the scene was given.
    const auto changeState = [&place](int state) {
        for (MapchipTown* const tile : BuildingInvitation::TilesOf(place)) tile->ChangeState(state);
    };
    switch (processStep_) {
    case SCENE_CAMERA: {
        // The offset of the last tile tells how large the building is; for a single tile it is (0,
        // 0).
        const Tile last = MapchipTownData::DRAWTYPE_ADDRESS_DATAINDEX[place.GetMapchipTownData().drawType_].back();
        changeState(MapchipTown::STATE_MAIN);
        // A last tile at (1, 1) gives 20 + 10 + 5 = 35 and -6 - 10 + 5 = -11, while a single tile
        // keeps 20 and -6.
        LookAt(place, 20 + 10 * last.x + 5 * last.y, -6 - 10 * last.x + 5 * last.y); // near the middle of a large building
        NextStep();
        break;
    }
    case SCENE_SIGN:
        if (processStepCnt_ == 1)
            apdat_->sound.PlayJingle(isSuccess ? GameConstants::RESSOUND_SND_SE_YOROKOBI
                                               : GameConstants::RESSOUND_SND_SE_KANASHIMI);
        // EndStepAfter has to stand first, since it also moves the scene on. On success nothing
        // else happens here.
        if (EndStepAfter(SIGN_TIME) && !isSuccess) changeState(MapchipTown::STATE_ATTRACTION_NONE);
        break;
    case SCENE_EFFECT:
        if (!isSuccess && processStepCnt_ == 1) apdat_->sound.PlaySe(GameConstants::RESSOUND_SND_SE_07);
        // A failed site is cleared only once its dust is over. The place is looked up again at the
        // next step.
        if (EndStepAfter(isSuccess ? ALL_FIREWORKS : CLEARING) && !isSuccess) BuildingInvitation::ClearSite(place);
        break;
    default:
        if (processStepCnt_ < REST_TIME) break;
        ChangeState(STATE_MAIN);
        // Runs for both outcomes, after the rest and with the town already back in STATE_MAIN.
        BuildingInvitation::Finish(place, isSuccess);
    }
}

} // namespace lumistra
