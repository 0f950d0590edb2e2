// The building work on the shop floor: placing, moving and removing objects and paths.

#include "EventIds.h"
#include "game/data/GoodsData.h"
#include "game/data/MapchipData.h"
#include "game/data/MaterialData.h"
#include "game/data/ShelfData.h"
#include "game/data/StoreFormData.h"
#include "game/data/TrophyData.h"
#include "game/form/frame/CarefulQuestion.h"
#include "game/form/frame/SubForm.h"
#include "game/form/map/GameForm.h"
#include "game/form/view/GameView.h"
#include "game/form/view/TouchEffect.h"
#include "game/main/AppData.h"
#include "game/main/GameConstants.h"
#include "game/sim/player/UserData.h"
#include "game/sim/shop/Map.h"
#include "game/sim/shop/Shelf.h"
#include "game/sim/town/Store.h"
#include "graphics/screen/Canvas.h"

#include <algorithm>

namespace lumistra {

// One step of the building work. A press goes through three gates in order: may it be done here,
// can it be paid for, and then ProcBuild does what the present mode asks for.
MapForm::Next GameForm::StepBuild() {
    Map& map = *apdat_->GetNowMap();
    ShelfData::UpdateHelpMsg(GetSelectShelfData());
    udat_->cursorCnt_ = 0;
    ExplainBuilding();
    TurnToWall(map);
    for (const Ref<Shelf>& shelf : map.shelfList_) shelf->Update_fukidashi();

    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        if (!ChBuild_shlef(map, true)) {
            apdat_->PlaySe(GameConstants::RESSOUND_SND_SE_MISS);
            return Next::Common;
        }
        // The price is only compared with the money here. BuildNew, BuildRoad and PlaceMoved take
        // the money themselves once the work is done, so subtracting it here as well would charge
        // twice.
        const std::int64_t price = GetBuildPrice(map);
        if (price > 0 && !apdat_->ChPayMoney(price)) {
            apdat_->ExecEvent(EventIds::EVENT_NONE_MONEY);
            return Next::EndStep;
        }
        ProcBuild(map);
    } else if (AppData::IsPushSoftLabel(GameConstants::SOFT_MODORU)) {
        StepBack(map);
    } else if (AppData::IsPushSoftLabel(GameConstants::SOFT_INVERSION)) {
        Turn();
    }
    return Next::Common;
}

// --- Help, once in a game for each subject

void GameForm::ExplainBuilding() const {
    // The mode is looked at first, then the kind of object. A new object whose hearts are felt can
    // therefore ask for two explanations in the same step, that of its range and that of its kind.
    const Ptr<ShelfData> type = GetSelectShelfData();
    switch (ShelfData::buildMode) {
    case ShelfData::TBMODE_M_TENANT1:
    case ShelfData::TBMODE_M_TENANT2: return apdat_->ExecEventOnce(EventIds::EVENT_INIT_BUILD_MOVE);
    case ShelfData::TBMODE_B_TENANT:
        if (type && HasRange(*type)) apdat_->ExecEventOnce(EventIds::EVENT_INIT_BUILD_INTEREST_SHELF);
        break;
    case ShelfData::TBMODE_B_ROAD1: break;
    default: return;
    }
    if (!type) return;
    const Ptr<MapchipData> chip = type->GetMapchipData();
    // An object without a map chip counts as a normal one, so it still reaches the default branch
    // and its hint for outdoor objects.
    switch (chip ? chip->spShelfInfo_ : MapchipData::SPSHELFINFO_NORMAL) {
    case MapchipData::SPSHELFINFO_CLERKROOM: return apdat_->ExecEventOnce(EventIds::EVENT_INIT_BUILD_RESTROOM);
    case MapchipData::SPSHELFINFO_BICYCLE_SHED: return apdat_->ExecEventOnce(EventIds::EVENT_INIT_BUILD_BICYCLE);
    case MapchipData::SPSHELFINFO_REGI: return apdat_->ExecEventOnce(EventIds::EVENT_INIT_BUILD_REGI);
    default:
        if (type->setPlace_ == ShelfData::SETPLACE_OUTSTORE) apdat_->ExecEventOnce(EventIds::EVENT_INIT_BUILD_OUT);
    }
}

// --- What the cursor does

std::int64_t GameForm::GetBuildPrice(Map& map) {
    const Ptr<ShelfData> type = GetSelectShelfData();
    switch (ShelfData::buildMode) {
    case ShelfData::TBMODE_M_TENANT1:
    case ShelfData::TBMODE_M_TENANT2: return ShelfData::COST_MOVE;
    case ShelfData::TBMODE_D_TENANT:
    case ShelfData::TBMODE_D_ROAD1:
    case ShelfData::TBMODE_D_ROAD2: return ShelfData::COST_DESTRUCT;
    case ShelfData::TBMODE_B_ROAD2:
        // With true as the last argument BuildRoad gives the number to be paid for without laying
        // the path; GameForm::BuildRoad passes false to lay it. The cost is widened before
        // multiplying: 3,000,000 for each of 1,000 pieces is 3,000,000,000, which no longer fits
        // into 32 bits.
        return std::int64_t{type->buildCost_} * ShelfData::BuildRoad(UserData::camera_address2, *type, map, true);
    // This also serves the first press for a path, so the player needs the money for one piece to
    // begin, although that press costs nothing. Without a type there is no price.
    default: return type ? type->buildCost_ : 0;
    }
}

void GameForm::Pay(std::int64_t price) {
    apdat_->SubMoney(price, UserData::RECORD_ID_BUILD);
}

// Expects that StepBuild has checked the place and the money. Paths and moves take two presses:
// the first remembers an end or an object and switches to the second mode, the next one does the
// work and switches back, ready for another round.
void GameForm::ProcBuild(Map& map) {
    const HalfTile place = UserData::camera_address2;
    switch (ShelfData::buildMode) {
    case ShelfData::TBMODE_B_TENANT: return BuildNew(map);
    case ShelfData::TBMODE_B_ROAD1:
        ShelfData::BuildRoadFirstSelect(place);
        return ShelfData::ChangeTBMode(ShelfData::TBMODE_B_ROAD2, GetSelectShelfData());
    case ShelfData::TBMODE_B_ROAD2: return BuildRoad(map);
    case ShelfData::TBMODE_D_TENANT: return PickForRemoval(map);
    case ShelfData::TBMODE_D_ROAD2:
        ShelfData::DestructRoad(map, place);
        ShelfData::ChangeTBMode(ShelfData::TBMODE_D_TENANT, nullptr);
        return FinishRemoval(map);
    case ShelfData::TBMODE_M_TENANT1: return PickForMove(map);
    case ShelfData::TBMODE_M_TENANT2: return PlaceMoved(map);
    default: return;
    }
}

void GameForm::Turn() {
    constexpr int TO_THE_RIGHT = 0, TO_THE_LEFT = 3;
    int& direct = ShelfData::buildMapchipDirect;
    const Ptr<ShelfData> type = GetObjectInHand();
    // Objects with two directions swap between 0 and 3, and any other value left over from an
    // earlier object becomes 0. The rest go through all facings and start again at 0 after FACINGS
    // - 1.
    if (type && type->Check(ShelfData::FLAG_2DIRECT))
        direct = direct == TO_THE_RIGHT ? TO_THE_LEFT : TO_THE_RIGHT;
    else
        direct = (direct + 1) % FACINGS;
    frame_ = 0;
}

// Takes back one press at a time: a path half chosen returns to its first press, and an object in
// hand is let go. Only from a first press does it leave for the build window, with the last object
// selected there.
void GameForm::StepBack(Map& map) {
    switch (ShelfData::buildMode) {
    case ShelfData::TBMODE_B_ROAD2: return ShelfData::ChangeTBMode(ShelfData::TBMODE_B_ROAD1, GetSelectShelfData());
    case ShelfData::TBMODE_D_ROAD2: return ShelfData::ChangeTBMode(ShelfData::TBMODE_D_TENANT, nullptr);
    case ShelfData::TBMODE_M_TENANT2: return FinishMove(map);
    default: Proc_returnStateBuild(ShelfData::buildGameDataIndex); ClearMarks(map);
    }
}
void GameForm::Proc_returnStateBuild(int buildShelfDataId) {
    ChangeState(STATE_MAIN);
    const Ref<SubForm> window = SubForm::Make(SubForm::TYPE_BUILD);
    // Set before the window is pushed, so that the selection is there when it opens.
    window->buildWindowFirstSelect_ = buildShelfDataId;
    Push(window);
}

// --- New objects

namespace {

// Reads marks that the shelves already carry, so it has to be called after the map has changed. It
// looks at all shelves, since a new object can block the way to another one.
void WarnOfBlockedWays(const Map& map) {
    const bool isBlocked = std::ranges::any_of(
        map.shelfList_.Elements(), [](const Ref<Shelf>& shelf) { return (shelf->flag_ & Shelf::FLG_IS_DIFFICULTPASSES) != 0; });
    if (isBlocked) AppData::GetInstance().ExecEventOnce(EventIds::EVENT_INIT_NOT_ROUTE);
}

} // namespace

// Neither checks the place nor takes money; both are up to the callers. It reads the cursor and
// the direction from the shared building state.
Ref<Shelf> GameForm::PlaceShelf(Map& map, ShelfData& type) {
    const HalfTile place = UserData::camera_address2;
    const Ref<Shelf> shelf = ShelfData::Build(map, place.InTile(), place, type, ShelfData::buildMapchipDirect, true, true);
    apdat_->PlaySe(GameConstants::RESSOUND_SND_SE_BU);
    return shelf;
}

void GameForm::BuildNew(Map& map) {
    constexpr int FEW = 2; // of which each earns fame
    ShelfData& type = *GetSelectShelfData();
    const Ref<Shelf> shelf = PlaceShelf(map, type);
    WarnOfBlockedWays(map);
    Pay(type.buildCost_);
    int& builtThisMonth = udat_->shopManageP_[UserData::SHOPMANAGEP_MONTH_BUILDNUM];
    if (builtThisMonth++ <= FEW)
        udat_->Regist_historyAchieveStoreReputation(TrophyData::REPUTATION_ADD_DATA[TrophyData::REPUTATION_ADD_SHELF],
                                                    TrophyData::REPUTATION_ADD_SHELF);
    type.UpdateNetSet();
    ShelfData::SetHelpMsg(ShelfData::TBMODE_HELPMSG_BUILD);
    // While another one like it can follow, the state stays and the next press places it.
    // Otherwise the player is taken back to the build window.
    if (!Stock(map, *shelf)) ChangeState(STATE_BUILD_RETURNWINDOW);
    Update_buildable();
    UserData::Update_miniNodeInfo(map);

    if (type.Check(ShelfData::FLAG_KITCHENSHELF) && map.store_->GetStoreFormData().Check(StoreFormData::FLAG_REGI_COOK_STORE)) {
        // Asked before the event runs, as the answer decides between the long first explanation
        // and the one for later kitchens. ExecEvent is used because the second may come again with
        // each further object.
        const bool isFirst = !apdat_->CheckAlreadyEvent(EventIds::EVENT_INIT_BUILD_KITCHEN);
        apdat_->ExecEvent(isFirst ? EventIds::EVENT_INIT_BUILD_KITCHEN : EventIds::EVENT_INIT_BUILD_KITCHEN2);
    }
    if (const Ptr<TouchEffect> effect = view_->AddEffect(TouchEffect::ID_MAPCHIP, 0, 0, -1, nullptr))
        effect->mapchip_ = type.mapchipDataId_;
}

// Gives a new object what it was chosen with. False: another one like it cannot follow.
bool GameForm::Stock(Map& map, Shelf& shelf) {
    ShelfData& type = shelf.GetShelfData();
    bool isMoreLeft = true;
    if (type.IsDisplayShelfData()) {
        // A display shelf must have been chosen together with goods, since the pointer is followed
        // unchecked. One unit is used up for the choice, yet the shelf itself starts with an
        // amount of 0.
        GoodsData& goods = *ShelfData::buildGoodsData;
        goods.SubGoods();
        shelf.goods_[Shelf::GOODS_ID] = goods.id_;
        shelf.goods_[Shelf::GOODS_NUM] = 0;
        shelf.Update_param(map);
        goods.UpdateNetSet();
        shelf.manageP_[Shelf::MANAGEP_SETMONTH_NUM] = 0;
        map.store_->Update_townPoint(&map);
        isMoreLeft = goods.haveNum_ > 0;
    } else if (type.Check(ShelfData::FLAG_WAREHOUSE_SHELF)) {
        shelf.material_[Shelf::MATERIAL_DATA] = ShelfData::buildMaterialData->id_;
        shelf.material_[Shelf::MATERIAL_NUM] = 0;
    }
    if (type.Check(ShelfData::FLAG_SHELF_NUMBER)) {
        type.AddShelf(-1);
        // Goods and objects can both run out, and either one ends the series. With 2 goods left
        // but the last object used, the result is false; goods that have run out are not
        // outweighed by objects still in stock.
        isMoreLeft = isMoreLeft && type.haveNum_ > 0;
    }
    return isMoreLeft;
}

void GameForm::BuildRoad(Map& map) {
    const ShelfData& type = *GetSelectShelfData();
    // The path is laid while the price is being worked out, so Pay charges for the number that
    // BuildRoad returns from the real work.
    Pay(std::int64_t{type.buildCost_} * ShelfData::BuildRoad(UserData::camera_address2, type, map, false));
    ShelfData::ChangeTBMode(ShelfData::TBMODE_B_ROAD1, &type);
    ShelfData::SetHelpMsg(ShelfData::TBMODE_HELPMSG_BUILD);
    apdat_->PlaySe(GameConstants::RESSOUND_SND_SE_BU);
    UserData::Update_miniNodeInfo(map);
}

// --- Removal

void GameForm::PickForRemoval(Map& map) {
    const HalfTile place = UserData::camera_address2;
    // Objects come before paths: several at the cursor open a picker, a single one is removed at
    // once, and only a place without any gives up its path. That takes a second press for the
    // other end. A place with neither leaves everything as it is.
    const auto shelves = map.ShelvesAt(place);
    if (shelves.size() > 1) {
        OpenPicker(SubForm::TYPE_SELECT_DESTRUCT);
    } else if (!shelves.empty()) {
        Remove(map, ThisRef(shelves.front()));
    } else if (const MiniNode* const node = map.miniNode_.Find(place); node && node->roadDataId_ != -1) {
        ShelfData::DestructRoadFirstSelect(place);
        ShelfData::ChangeTBMode(ShelfData::TBMODE_D_ROAD2, nullptr);
    }
}
// Nobody gets back what an object has cost.
void GameForm::Remove(Map& map, const Ref<Shelf>& shelf) {
    const ShelfData& type = shelf->GetShelfData();
    if (type.buildCost_ < DEAR) return RemoveNow(map, shelf);
    subForm_ =
        MakeCarefulQuestion(LT("<0>を撤去しますか<br>費用の<1>はもどりません", LT(type.name_) + "\t" + Comma(type.buildCost_)));
    // The window carries the object until the player has answered, as nothing has been removed
    // yet. Objects cheaper than DEAR never get here.
    subForm_->shelf_ = shelf;
    Push(subForm_);
}
void GameForm::RemoveNow(Map& map, const Ref<Shelf>& shelf) {
    ShelfData::DestructShelf(shelf, true, map, false);
    FinishRemoval(map);
}
// The common end for objects and paths. The way information is renewed last, when the map already
// has its new shape.
void GameForm::FinishRemoval(Map& map) {
    ShelfData::SetHelpMsg(ShelfData::TBMODE_HELPMSG_DESTRUCT);
    apdat_->PlaySe(GameConstants::RESSOUND_SND_SE_07);
    UserData::Update_miniNodeInfo(map);
}

// --- Moving

void GameForm::PickForMove(Map& map) {
    // Picks as PickForRemoval does, but a path cannot be moved, so an empty place does nothing.
    const auto shelves = map.ShelvesAt(UserData::camera_address2);
    if (shelves.size() > 1)
        OpenPicker(SubForm::TYPE_SELECT_BUILDMOVE);
    else if (!shelves.empty())
        TakeForMove(ThisRef(shelves.front()));
}
void GameForm::TakeForMove(const Ref<Shelf>& shelf) {
    // The object in hand is set before the mode and the marks, because Update_buildable works out
    // where that object may go. It takes over its present facing and stays on the map until
    // PlaceMoved, so letting go of it needs no repair.
    ShelfData::buildSelectShelf = shelf;
    ShelfData::MoveTenantFirstSelect(UserData::camera_address2);
    ShelfData::ChangeTBMode(ShelfData::TBMODE_M_TENANT2, nullptr);
    ShelfData::buildMapchipDirect = shelf->direct_;
    Update_buildable();
    EnterState(STATE_BUILD);
}

void GameForm::PlaceMoved(Map& map) {
    // The new object is built first, takes over the state of the old one, and only then is the old
    // one removed; the other way round there would be nothing left to copy. The blocked ways are
    // looked at after that, so that the old place no longer counts. The price is that of a move,
    // not of a new object.
    const Ref<Shelf> old = ThisRef(&*ShelfData::buildSelectShelf);
    const Ref<Shelf> shelf = PlaceShelf(map, old->GetShelfData());
    Shelf::Copy_shelfInfo(*old, *shelf, map);
    ShelfData::DestructShelf(old, false, map, true);
    WarnOfBlockedWays(map);
    Pay(ShelfData::COST_MOVE);
    FinishMove(map);
    UserData::Update_miniNodeInfo(map);
}
// Ends a move whether the object was placed or let go, so it must neither pay nor change the
// shelves. Afterwards nothing is in hand and the next press picks again.
void GameForm::FinishMove(Map& map) {
    ShelfData::buildSelectShelf = nullptr;
    ShelfData::ChangeTBMode(ShelfData::TBMODE_M_TENANT1, nullptr);
    ClearMarks(map);
    EnterState(STATE_BUILD);
}

} // namespace lumistra
