// Short scenes in town. The camera jumps to a place, a sign drops, the building changes, and the view rests for a moment.

#include "EventIds.h"
#include "game/data/MapchipTownData.h"
#include "game/data/TownTenantData.h"
#include "game/data/TrophyData.h"
#include "game/form/frame/SubForm.h"
#include "game/form/map/GameForm.h"
#include "game/form/map/TownForm.h"
#include "game/main/AppData.h"
#include "game/main/GameConstants.h"
#include "game/sim/player/UserData.h"
#include "game/sim/town/MapTown.h"
#include "game/sim/town/MapchipTown.h"
#include "game/sim/town/Store.h"

#include <algorithm>

namespace lumistra {

// Plays short scenes at places in town, one after another. ShowScene starts a scene, or puts it in
// nextScenes_ while another is running in town. StepScene advances the running one and, once the
// state is back at STATE_MAIN, takes the next from the queue. removalStoreAddress_ holds the place
// of the scene being played. Withdrawals and attractions go through the camera, sign, effect and
// rest steps, with processStep_ as the step and processStepCnt_ as the calls spent in it.
void TownForm::ShowScene(int state, const Tile& place) {
    const bool waits = udat_->isTownField_ && Traits(GetState()).isScene;
    if (waits)
        nextScenes_.push_back({state, place});
    else
        udat_->removalStoreAddress_ = place;
    // A waiting scene passes NO_STATE, so that the one being played is not cut short.
    apdat_->frmGame_->ChangeMap(true, udat_->nowMapIndex_, waits ? NO_STATE : state);
}

MapForm::Next TownForm::StepScene() {
    // If the place is not on the map, the scene ends at once and the queue can go on.
    if (MapchipTown* const place = MapTown::GetMapchip(udat_->removalStoreAddress_))
        StepScene(*place);
    else
        ChangeState(STATE_MAIN);
    // Loops because a queued state might leave the form in STATE_MAIN; such an entry is passed
    // over and does not hold up the rest.
    while (GetState() == STATE_MAIN && !nextScenes_.empty()) {
        // A copy, since erasing the front element would leave a reference dangling.
        const Scene next = nextScenes_.front();
        nextScenes_.erase(nextScenes_.begin());
        udat_->removalStoreAddress_ = next.place;
        ChangeState(next.state);
    }
    return Next::Common;
}

void TownForm::StepScene(MapchipTown& place) {
    // Counted before the step runs, so the first call in a step sees 1. The sounds that test for 1
    // therefore play once.
    ++processStepCnt_;
    switch (GetState()) {
    case STATE_WITHDRAWAL:
    case STATE_COMPANYTRIP_CLEAR: StepWithdrawal(place); break;
    case STATE_ATTRACTION_SUCCESS: StepAttraction(place, true); break;
    case STATE_ATTRACTION_FAIL: StepAttraction(place, false); break;
    case STATE_GETCHANCE_APPEAR:
        // This scene only moves the camera and is over within the same call.
        LookAt(place, 20, -11);
        ChangeState(STATE_MAIN);
        break;
    case STATE_RIVAL_APPEAR:
        LookAt(place, 20, -14);
        ChangeState(STATE_MAIN);
        udat_->Reset_townWindowSee();
        Push(SubForm::Make(SubForm::TYPE_EVENT_RIVALAPPEAR));
        break;
    default: break;
    }
}

// Puts the camera at the tile's screen position plus an offset, and also moves on to the next
// step. Callers must not advance it a second time.
void TownForm::LookAt(const MapchipTown& chip, int dx, int dy) {
    const ScreenPoint point = MapTown::MAPCHIP_SPOS(chip.address_);
    UserData::camera_spos = {point.x + dx, point.y + dy};
    SetCameraPosition(UserData::camera_spos);
    NextStep();
}
void TownForm::NextStep() {
    ++processStep_;
    processStepCnt_ = 0;
}
// More than a test: when the time is up it moves to the next step and resets the counter, so it is
// true once per step.
bool TownForm::IsStepOver(int steps) {
    if (processStepCnt_ < steps) return false;
    NextStep();
    return true;
}

// --- A shop leaves, or a park has no more treasures

void TownForm::Withdraw(MapchipTown& place) {
    // The win over a rival is recorded while the store is still there to be asked for its type.
    if (place.store_ && place.store_->type_ == Store::TYPE_STORE_RIVAL) {
        TrophyData::UpdateTermValue(TrophyData::TERMMODE_RIVAL_WINNUM, 1);
        TrophyData::ChTerm(TrophyData::TERMMODE_RIVAL_WINNUM);
        udat_->Regist_historyAchieveStoreReputation(TrophyData::REPUTATION_ADD_DATA[TrophyData::REPUTATION_ADD_RIVAL],
                                                    TrophyData::REPUTATION_ADD_RIVAL);
    }
    // A place without a store, such as a park without treasures, simply becomes plain ground.
    if (place.store_)
        udat_->StoreWithdrawal(ThisRef(&*place.store_), true);
    else
        place.SetMapchipDataId(MapchipTownData::mapchipTownData_plain->id_);
}

void TownForm::StepWithdrawal(MapchipTown& place) {
    switch (processStep_) {
    case SCENE_CAMERA: LookAt(place, 20, -6); break;
    case SCENE_SIGN:
        // The place changes between the sign and the dust, and just once, because IsStepOver moves
        // on when it returns true.
        if (IsStepOver(SIGN_TIME)) Withdraw(place);
        break;
    case SCENE_EFFECT:
        if (processStepCnt_ == 1) apdat_->PlaySe(GameConstants::RESSOUND_SND_SE_07);
        // Called only to move on when the dust has settled; the result is not needed.
        IsStepOver(DUST_TIME);
        break;
    default:
        if (processStepCnt_ < REST_TIME) break;
        // Both kinds of scene share the steps above and differ only in how they end.
        if (GetState() == STATE_WITHDRAWAL)
            FinishWithdrawal(place.address_);
        else
            ChangeState(STATE_MAIN);
    }
}

void TownForm::FinishWithdrawal(const Tile& address) {
    ChangeState(STATE_MAIN);
    udat_->isWithdrawalProc_ = false;
    // Entries whose store no longer exists are dropped along with those at this address.
    for (std::vector<Weak<Store>>& rivals : udat_->mrRivalStoreList_)
        std::erase_if(rivals, [&address](const Weak<Store>& rival) { return !rival || rival->address_ == address; });
    // Reads the flag and clears it in one go. A rival's departure comes first, so the event for
    // having no shops is not raised in that case.
    if (std::exchange(udat_->isWithdrawalProcRival_, false))
        apdat_->ExecEvent(EventIds::EVENT_RIVALMANAGER_APPEAR);
    else if (apdat_->maps_.empty())
        apdat_->ExecEvent(EventIds::EVENT_STORE_NO_LONGER);
}

// --- An attracted building opens, or does not

std::vector<MapchipTown*> TownForm::TilesOf(const MapchipTown& place) {
    // The offsets count from the first tile, so the place must be that one. Parts beyond the edge
    // of the map are left out.
    std::vector<MapchipTown*> tiles;
    for (const MapchipTownData::Part& part : MapchipTownData::DRAWTYPE_ADDRESS[place.GetMapchipTownData().drawType_])
        if (MapchipTown* const tile = MapTown::GetMapchip(place.address_ + part.offset)) tiles.push_back(tile);
    return tiles;
}

void TownForm::StepAttraction(MapchipTown& place, bool isSuccess) {
    // Applied to every tile, so that a large building changes as a whole.
    const auto changeState = [&place](int state) {
        for (MapchipTown* const tile : TilesOf(place)) tile->ChangeState(state);
    };
    switch (processStep_) {
    case SCENE_CAMERA: {
        const Tile last = MapchipTownData::DRAWTYPE_ADDRESS_DATAINDEX[place.GetMapchipTownData().drawType_].back();
        changeState(MapchipTown::STATE_MAIN);
        // Shifts the view towards the middle of the building, using the offset of its last tile.
        // For (0, 0) it gives 20 and -6, as for a withdrawal; for (1, 1) it gives 35 and -11.
        LookAt(place, 20 + 10 * last.x + 5 * last.y, -6 - 10 * last.x + 5 * last.y);
        break;
    }
    case SCENE_SIGN:
        if (processStepCnt_ == 1)
            apdat_->PlayJingle(isSuccess ? GameConstants::RESSOUND_SND_SE_YOROKOBI : GameConstants::RESSOUND_SND_SE_KANASHIMI);
        // IsStepOver has to stand first: with the operands swapped, a success would never leave
        // this step.
        if (IsStepOver(SIGN_TIME) && !isSuccess) changeState(MapchipTown::STATE_ATTRACTION_NONE);
        break;
    case SCENE_EFFECT:
        if (!isSuccess && processStepCnt_ == 1) apdat_->PlaySe(GameConstants::RESSOUND_SND_SE_07);
        // Here too the time is tested first, so that both outcomes move on. Success waits longer
        // for its fireworks, and only a failure clears the site.
        if (IsStepOver(isSuccess ? FIREWORK_TIME + 2 * FIREWORK_WAIT : FIREWORK_TIME) && !isSuccess) ClearSite(place);
        break;
    default:
        if (processStepCnt_ >= REST_TIME) FinishAttraction(place, isSuccess);
    }
}

// What was there before comes back where it was railway; the rest is bare ground.
void TownForm::ClearSite(const MapchipTown& place) {
    // The tiles are collected before the first one changes. Afterwards the place would have
    // another draw type, and the rest of the building could no longer be found from it.
    for (MapchipTown* const tile : TilesOf(place)) {
        const int before = tile->mapchipDataIdOld_;
        const bool wasRailway = AppData::GetInstance().mapchipTownData_[before].Check(MapchipTownData::FLAG_LINE);
        tile->SetMapchipDataId(wasRailway ? before : MapchipTownData::mapchipTownData_plain->id_);
        tile->ChangeState(MapchipTown::STATE_MAIN);
    }
}

void TownForm::FinishAttraction(const MapchipTown& place, bool isSuccess) {
    ChangeState(STATE_MAIN);
    udat_->Update_storeList(); // without a park that did not come
    if (!isSuccess) {
        udat_->trophyTermValue_.at(TrophyData::TERMMODE_ATTRACTION_SUCCESS) = 0; // only a row of successes counts
        return;
    }
    udat_->SetTrainAddressData(false);
    for (const Ref<Store>& store : udat_->storeList_) store->Update_popularGeneration();
    ++udat_->shopManageP_[UserData::SHOPMANAGEP_ATTRACTION_NUM];
    if (TownTenantData* const tenant = place.GetTenant()) ++tenant->buildNum_;
    TrophyData::UpdateTermValue(TrophyData::TERMMODE_ATTRACTION_SUCCESS, 1);
    TrophyData::ChTerm(TrophyData::TERMMODE_ATTRACTION_SUCCESS);
}

} // namespace lumistra
