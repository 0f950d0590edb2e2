// The building work on the shop floor: what each press of the player means.

#include "EventIds.h"
#include "game/build/BuildWindows.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/map/CameraControl.h"
#include "game/map/GameForm.h"
#include "game/map/GameView.h"
#include "game/map/TouchEffect.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/company/ItemUse.h"
#include "world/shop/Map.h"
#include "world/shop/Placing.h"
#include "world/shop/Shelf.h"
#include "world/tables/ItemData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"

namespace lumistra {

// Needs a current map. A press passes three gates in this order: the place must be allowed, the
// money must suffice, and only then does ProcBuild act, so a refused place never gets as far as
// the price.
MapForm::Next GameForm::StepBuild() {
    Map& map = *apdat_->world.GetNowMap();
    ShelfData::UpdateHelpMsg(Placing::GetSelectShelfData());
    // Set back at each step, so the cursor never counts as resting while something is being built.
    udat_->camera.cursorCnt_ = 0;
    ExplainBuilding();
    // Runs before the key is read, so that the test of the place and the building itself work with
    // the direction it leaves.
    Placing::TurnToWall(map);

    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        if (!Placing::ChBuild_shlef(map, true)) {
            apdat_->sound.PlaySe(GameConstants::RESSOUND_SND_SE_MISS);
            return Next::Common;
        }
        const std::int64_t price = Placing::GetBuildPrice(map);
        // A price of 0 or less skips the question of money, so such work can be done with an empty
        // purse.
        if (price > 0 && !apdat_->save.ChPayMoney(price)) {
            apdat_->events.ExecEvent(EventIds::EVENT_NONE_MONEY);
            return Next::EndStep;
        }
        CameraControl::StopFollowing(udat_->camera); // a glide that carried the cursor here ends
        ProcBuild(map);
    } else if (Screens::IsPushSoftLabel(GameConstants::SOFT_MODORU)) {
        StepBack(map);
    } else if (Screens::IsPushSoftLabel(GameConstants::SOFT_INVERSION)) {
        Placing::Turn();
        frame_ = 0; // the blinking picture shows at once
    }
    return Next::Common;
}

// --- Help, once in a game for each subject

void GameForm::ExplainBuilding() const {
    const Ptr<ShelfData> type = Placing::GetSelectShelfData();
    // The mode decides first. Moving has one help text for both of its steps, a new object or the
    // start of a road goes on to the help for its kind, and the other modes have none.
    switch (ShelfData::buildMode) {
    case ShelfData::TBMODE_M_TENANT1:
    case ShelfData::TBMODE_M_TENANT2: return apdat_->events.ExecEventOnce(EventIds::EVENT_INIT_BUILD_MOVE);
    case ShelfData::TBMODE_B_TENANT:
        // Leaves the switch without returning, so an object with a range can get the help for its
        // kind in the same step.
        if (type && Placing::HasRange(*type)) apdat_->events.ExecEventOnce(EventIds::EVENT_INIT_BUILD_INTEREST_SHELF);
        break;
    case ShelfData::TBMODE_B_ROAD1: break;
    default: return;
    }
    if (!type) return;
    const Ptr<MapchipData> chip = type->GetMapchipData();
    // An object without chip data counts as a normal one, for which only the outdoor test remains.
    switch (chip ? chip->spShelfInfo_ : MapchipData::SPSHELFINFO_NORMAL) {
    case MapchipData::SPSHELFINFO_CLERKROOM: return apdat_->events.ExecEventOnce(EventIds::EVENT_INIT_BUILD_RESTROOM);
    case MapchipData::SPSHELFINFO_BICYCLE_SHED: return apdat_->events.ExecEventOnce(EventIds::EVENT_INIT_BUILD_BICYCLE);
    case MapchipData::SPSHELFINFO_REGI: return apdat_->events.ExecEventOnce(EventIds::EVENT_INIT_BUILD_REGI);
    default:
        if (type->setPlace_ == ShelfData::SETPLACE_OUTSTORE) apdat_->events.ExecEventOnce(EventIds::EVENT_INIT_BUILD_OUT);
    }
}

// --- What the cursor does

void GameForm::ProcBuild(Map& map) {
    switch (ShelfData::buildMode) {
    case ShelfData::TBMODE_B_TENANT:
        // When BuildNew returns false, the floor waits a moment in this state and then goes back
        // to the build window; otherwise the mode stays and the next press builds again.
        if (!Placing::BuildNew(map)) ChangeState(STATE_BUILD_RETURNWINDOW);
        // The effect is added whatever BuildNew returned. It may be null, so the picture is set
        // only if there is one.
        if (const Ptr<TouchEffect> effect = view_->AddEffect(TouchEffect::ID_MAPCHIP, 0, 0, -1, nullptr))
            effect->mapchip_ = Placing::GetSelectShelfData()->mapchipDataId_;
        return;
    case ShelfData::TBMODE_B_ROAD1:
        // A road takes two presses: the first notes its place and changes the mode, the second
        // builds.
        ShelfData::firstSelectAddress2 = Camera::camera_address2;
        return ShelfData::ChangeTBMode(ShelfData::TBMODE_B_ROAD2, Placing::GetSelectShelfData());
    case ShelfData::TBMODE_B_ROAD2: return Placing::BuildRoad(map);
    case ShelfData::TBMODE_D_TENANT: return PickForRemoval(map);
    case ShelfData::TBMODE_D_ROAD2: return Placing::RemoveRoad(map);
    case ShelfData::TBMODE_M_TENANT1: return PickForMove(map);
    // Placing can change what is in hand, and the key for turning depends on that, so the labels
    // are set again.
    case ShelfData::TBMODE_M_TENANT2: Placing::PlaceMoved(map); return ShowBuildKeys();
    default: return;
    }
}

void GameForm::StepBack(Map& map) {
    switch (ShelfData::buildMode) {
    // The second step of a road goes back to its first step and keeps the chosen kind, so only the
    // starting point has to be picked again.
    case ShelfData::TBMODE_B_ROAD2: return ShelfData::ChangeTBMode(ShelfData::TBMODE_B_ROAD1, Placing::GetSelectShelfData());
    case ShelfData::TBMODE_D_ROAD2: return ShelfData::ChangeTBMode(ShelfData::TBMODE_D_TENANT, nullptr);
    case ShelfData::TBMODE_M_TENANT2: Placing::FinishMove(map); return ShowBuildKeys();
    // The modes without a step of their own to undo leave building altogether.
    default: Proc_returnStateBuild(ShelfData::buildGameDataIndex); Placing::ClearMarks(map);
    }
}
void GameForm::Proc_returnStateBuild(int buildShelfDataId) {
    // The form has already left its build state when the window lies on top of it.
    ChangeState(STATE_MAIN);
    Push(MakeBuildWindow(buildShelfDataId));
}

// --- What is removed or moved

void GameForm::PickForRemoval(Map& map) {
    const HalfTile place = Camera::camera_address2;
    const auto shelves = map.ShelvesAt(place);
    // Several objects are asked about, a single one is removed at once. A road is looked for only
    // where no object stands, so an object must go before the road at its place can be picked.
    if (shelves.size() > 1) {
        OpenPicker(SubForm::TYPE_SELECT_DESTRUCT);
    } else if (!shelves.empty()) {
        Placing::Remove(map, ThisRef(shelves.front()));
    } else if (const MiniNode* const node = map.miniNode_.Find(place); node && node->roadDataId_ != -1) {
        // As when building, the first press only notes where the road begins; the second one, in
        // the new mode, removes it.
        ShelfData::firstSelectAddress2 = place;
        ShelfData::ChangeTBMode(ShelfData::TBMODE_D_ROAD2, nullptr);
    }
}

void GameForm::PickForMove(Map& map) {
    // The same choice as for a removal, but roads are not considered.
    const auto shelves = map.ShelvesAt(Camera::camera_address2);
    if (shelves.size() > 1)
        OpenPicker(SubForm::TYPE_SELECT_BUILDMOVE);
    else if (!shelves.empty())
        TakeForMove(ThisRef(shelves.front()));
}
void GameForm::TakeForMove(const Ref<Shelf>& shelf) {
    // Both ways come through here, the direct pick and the answer from the picker, so the key for
    // turning appears in either case.
    Placing::TakeForMove(shelf);
    ShowBuildKeys();
}

void GameForm::ShowBuildKeys() {
    // The labels are not worked out each frame. Whatever changes the object in hand must call this
    // again, or the turning key would stay on show with nothing to turn.
    SetSoftLabel(
        GameConstants::softLabels_[Placing::GetObjectInHand() ? GameConstants::SOFT_INVERSION : GameConstants::SOFT_NONE],
        GameConstants::softLabels_[GameConstants::SOFT_MODORU]);
}

// --- Using an item

ItemData& GameForm::GetItemUseData() const {
    // value1_ must hold a valid row before the state is entered. The result is a reference into
    // the table, so a count read after a use is the current one.
    return apdat_->tables.itemData_[value1_];
}

MapForm::Next GameForm::StepItemUse() {
    // Done before the press is handled, so that the refusal set below is not replaced in the same
    // step.
    ShelfData::UpdateHelpMsg(nullptr);
    for (const Ref<Shelf>& shelf : apdat_->world.GetNowMap()->shelfList_) shelf->Update_fukidashi();
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        if (!ItemUse::IsPutItemUse(GetItemUseData())) {
            apdat_->sound.PlaySe(GameConstants::RESSOUND_SND_SE_MISS);
            ShelfData::SetHelpMsg("そこには使用できません");
            return Next::Common;
        }
        apdat_->sound.PlaySe(GameConstants::RESSOUND_SND_SE_KIRAN1);
        ItemUse::ReflectionItemUseEff(GetItemUseData());
        // Asked after the use has taken effect. While some are left the state stays, and the
        // player can use several in a row; with none left it ends.
        if (GetItemUseData().haveNum_ == 0) ChangeState(STATE_MAIN);
    } else if (Screens::IsPushSoftLabel(GameConstants::SOFT_MODORU)) {
        ChangeState(STATE_MAIN);
    }
    return Next::Common;
}

} // namespace lumistra
