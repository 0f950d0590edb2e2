// What the player does in town: looking around, choosing plots and parks, placing buildings.

#include "game/map/TownForm.h"

#include "EventIds.h"
#include "game/build/BuildWindows.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/map/CameraControl.h"
#include "game/map/GameForm.h"
#include "game/trip/TripWindows.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/tables/MapchipTownData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownMapData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TownTenantDataCategory.h"
#include "world/town/BuildingInvitation.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Plots.h"
#include "world/town/Store.h"

#include <algorithm>
#include <array>
#include <limits>
#include <utility>

namespace lumistra {

// The plus signs turn the enumerators into ints, because comparing two different enums directly is
// deprecated. A state inserted ahead of these in only one of the enums stops the build here.
static_assert(+TownViewState::STATE_MAIN == +TownForm::STATE_MAIN && +TownViewState::STATE_BUILD == +TownForm::STATE_BUILD &&
                  +TownViewState::STATE_CHANGE_MAP == +TownForm::STATE_CHANGE_MAP &&
                  +TownViewState::STATE_WITHDRAWAL == +TownForm::STATE_WITHDRAWAL &&
                  +TownViewState::STATE_COMPANYTRIP_CLEAR == +TownForm::STATE_COMPANYTRIP_CLEAR &&
                  +TownViewState::STATE_FIRST_STORE == +TownForm::STATE_FIRST_BUILD_MYSTORE,
              "rules know these states by the same numbers");

namespace {

// The middle of a plot's ground, as it is seen.
ScreenPoint MiddleOf(const Tile& plot) {
    // The corner is the left one of the tile, so the middle lies half a step to the right and half
    // a step up.
    const ScreenPoint corner = MapTown::MAPCHIP_SPOS(plot);
    return {corner.x + MapTown::STEP_W / 2, corner.y - MapTown::STEP_H / 2 - 1};
}

// What is on offer is chosen in a state of its own; on the way to the next one the camera glides, in another state.
int GlideOf(int selection) {
    // This and SelectionAfter are inverses of each other. Both let the default stand for the first
    // shop, so a new pair of states needs a case in each, or it would end up in the choice of the
    // first shop.
    switch (selection) {
    case TownForm::STATE_VACANT_SELECT: return TownForm::STATE_VACANT_MOVE;
    case TownForm::STATE_COMPANYTRIP_SELECT: return TownForm::STATE_COMPANYTRIP_MOVE;
    default: return TownForm::STATE_FIRST_BUILD_MYSTORE_MOVE;
    }
}
int SelectionAfter(int glide) {
    switch (glide) {
    case TownForm::STATE_VACANT_MOVE: return TownForm::STATE_VACANT_SELECT;
    case TownForm::STATE_COMPANYTRIP_MOVE: return TownForm::STATE_COMPANYTRIP_SELECT;
    default: return TownForm::STATE_FIRST_BUILD_MYSTORE_SELECT;
    }
}

} // namespace

TownForm::TownForm()
    : MapForm(GameConstants::FORMID_TOWN, Camera::townView_, {SubForm::TYPE_MAIN_MENU_TOWN, STATE_CHANGE_MAP, STATE_CAPTURE}) {}

const MapForm::StateTraits& TownForm::Traits(int state) const {
    constexpr int NONE = GameConstants::SOFT_NONE, BACK = GameConstants::SOFT_MODORU, CHANGE = GameConstants::SOFT_CHANGE;
    constexpr bool MOVES_CAMERA = true, RESTS = false, UNTOUCHED = false, IS_SCENE = true;
    static constexpr StateTraits SCENE = {NONE, NONE, RESTS, UNTOUCHED, IS_SCENE}, CHOICE = {CHANGE, BACK, RESTS, UNTOUCHED},
                                 PASSES = {NONE, NONE, RESTS, UNTOUCHED};
    // Filled by the names of the states, so their order in the enum is free. A state that gets no
    // line here silently keeps default traits.
    static constexpr std::array<StateTraits, STATE_END> TRAITS = [] {
        std::array<StateTraits, STATE_END> traits = {};
        traits[STATE_MAIN] = {CHANGE, GameConstants::SOFT_MENU, MOVES_CAMERA};
        traits[STATE_BUILD] = {NONE, BACK, MOVES_CAMERA};
        traits[STATE_USER] = {NONE, BACK, RESTS, UNTOUCHED};
        traits[STATE_CHASE_CHARA] = PASSES;
        traits[STATE_VACANT_SELECT] = CHOICE;
        traits[STATE_VACANT_MOVE] = PASSES;
        traits[STATE_CHANGE_MAP] = CHOICE;
        traits[STATE_WITHDRAWAL] = SCENE;
        traits[STATE_ATTRACTION_SUCCESS] = SCENE;
        traits[STATE_ATTRACTION_FAIL] = SCENE;
        traits[STATE_RIVAL_APPEAR] = SCENE;
        traits[STATE_COMPANYTRIP_SELECT] = CHOICE;
        traits[STATE_COMPANYTRIP_MOVE] = PASSES;
        traits[STATE_COMPANYTRIP_CLEAR] = SCENE;
        traits[STATE_FADEOUT] = PASSES;
        traits[STATE_FIRST_BUILD_MYSTORE] = {NONE, NONE, MOVES_CAMERA};
        traits[STATE_FIRST_BUILD_MYSTORE_SELECT] = {NONE, BACK, RESTS, UNTOUCHED};
        traits[STATE_FIRST_BUILD_MYSTORE_MOVE] = PASSES;
        traits[STATE_GETCHANCE_APPEAR] = SCENE;
        traits[STATE_FADEOUT_TOWN] = PASSES;
        traits[STATE_CAPTURE] = {NONE, BACK};
        return traits;
    }();
    // A number outside the table, such as STATE_END, throws instead of reading past the end.
    return TRAITS.at(state);
}

// A new game begins with the choice of a place for the first shop.
void TownForm::EnterView() {
    TownMapData& town = udat_->mayor.GetTownMapData();
    // The flag is set before the script starts, so even a script that led back here would not run
    // a second time.
    if (!std::exchange(town.isGameStart, true)) // the script runs once
        apdat_->events.ExecuteScript(town.execsScript1_, apdat_->save.Text(GameSave::SAVES_NAME));
    ShelfData::ChangeTBMode(ShelfData::TBMODE_B_FIRST_MYSTORE, nullptr);
    mapCreateStoreForm_ = apdat_->save.newGame_.newGameStoreFormData_;
    ChangeState(STATE_FIRST_BUILD_MYSTORE);
    LookAtFreePlot();
}
// While the town grew, somebody may have built where the first shop was to be.
void TownForm::LookAtFreePlot() {
    const Tile wanted = MapTown::MYSTORE_INIT_ADDRESS;
    // Occupied plots count as infinitely far, so any free one beats them. With an occupied plot at
    // distance 0 and free ones at 3 and 5, the one at 3 wins; among equals it is the first in the
    // list.
    const auto distance = [&wanted](const Ref<Store>& plot) {
        if (plot->type_ != Store::TYPE_VACANT) return std::numeric_limits<int>::max();
        return StepsBetween(plot->address_, wanted);
    };
    const auto& plots = udat_->town.storeList_.Elements();
    const auto nearest = std::ranges::min_element(plots, {}, distance);
    // If every plot is taken, min_element still answers one of them, so its type is checked again.
    // In that case, or with an empty list, the camera stays where it is.
    if (nearest == plots.end() || (*nearest)->type_ != Store::TYPE_VACANT) return;
    SetCameraPosition(MiddleOf((*nearest)->address_));
}

void TownForm::EnterState(int state) {
    // A scene counts its progress in these two, so each state has to begin at zero, which is
    // SCENE_CAMERA, whatever the previous one left behind.
    processStep_ = processStepCnt_ = 0;
    if (state == STATE_MAIN && apdat_->world.maps_.empty()) SetSoftLabel("", ""); // there is nothing to manage
}
void TownForm::MoveCamera() {
    CameraControl::Update_CameraPos_town(udat_->camera);
}

// Coming from the town, the camera has to change over to the shop's view, and the wanted state is
// left in initChangeState_. If a shop was already showing, the views stay as they are and the
// state changes at once. NO_STATE leaves the state of the shop's form alone either way.
void TownForm::GoMainForm(int mapIndex, int initChangeState) {
    const World& world = AppData::GetInstance().world;
    UserData& player = UserData::GetInstance();
    const bool wasTown = std::exchange(player.camera.isTownField_, false);
    player.camera.nowMapIndex_ = mapIndex;
    if (wasTown) {
        CameraControl::StopFollowing(player.camera);
        // The town's view is put away before the shop's is fetched. The index was set above, ahead
        // of the question for the current map.
        Camera::KeepViewIn(*world.mapTown_);
        Camera::TakeViewFrom(*world.GetNowMap());
        Screens::GetInstance().frmGame_->SetScale(Camera::floorView_.scale_);
        if (initChangeState != NO_STATE) Screens::GetInstance().frmGame_->initChangeState_ = initChangeState;
    } else if (initChangeState != NO_STATE) {
        Screens::GetInstance().frmGame_->ChangeState(initChangeState);
    }
    FormManager::GetInstance()->ChangeView(Screens::GetInstance().frmGame_);
}

// --- A step

MapForm::Next TownForm::StepState() {
    switch (GetState()) {
    case STATE_MAIN:
    case STATE_FADEOUT:
    case STATE_FIRST_BUILD_MYSTORE:
    case STATE_FADEOUT_TOWN: return StepTown();
    case STATE_BUILD: return StepBuild();
    case STATE_VACANT_SELECT:
    case STATE_COMPANYTRIP_SELECT:
    case STATE_FIRST_BUILD_MYSTORE_SELECT: return StepSelection();
    case STATE_VACANT_MOVE:
    case STATE_COMPANYTRIP_MOVE:
    case STATE_FIRST_BUILD_MYSTORE_MOVE: return StepGlideToPlot();
    case STATE_CHANGE_MAP: return StepChangeMap();
    case STATE_CAPTURE: return StepCapture();
    // Takes the states that Traits marks as scenes. A new state that is no scene needs a case of
    // its own above.
    default: return StepScene();
    }
}

// Runs the town in four states. In the two fade-outs the world goes on, but the player can't
// choose anything.
MapForm::Next TownForm::StepTown() {
    const int state = GetState();
    const bool canChoose = state == STATE_MAIN || state == STATE_FIRST_BUILD_MYSTORE;
    if (canChoose) udat_->camera.cursorCnt_ = 0; // the mark waits for the player
    if (state == STATE_MAIN) {
        udat_->town.Proc_townWindowSee();
        // As long as there is no shop and the event hasn't happened yet, it is started here and
        // the rest of the step is dropped.
        if (apdat_->world.maps_.empty() && !apdat_->events.CheckAlreadyEvent(EventIds::EVENT_INIT_MAP0)) {
            apdat_->events.ExecEvent(EventIds::EVENT_INIT_MAP0);
            return Next::EndStep;
        }
    }
    // The world moves before the keys are read. If StepWorld answers anything but Common, that
    // answer ends the step and a key pressed now is not looked at.
    if (const Next next = StepWorld(); next != Next::Common) return next;
    if (!canChoose) return Next::Common;
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return PlaySoundIfChosen([this] { return SelectAtCursor(); });
    // While the first shop is being placed, only the selection key works here; the other map keys
    // belong to STATE_MAIN.
    return state == STATE_MAIN ? ReadMapKeys() : Next::Common;
}

// The order of the tests matters. A tile that counts as a newly opening store is treated like a
// free plot, even if it has a tenant, so that question comes first. Parks come before the other
// tenants, which just open their window. A tile that is neither free nor has a tenant does
// nothing.
MapForm::Next TownForm::SelectAtCursor() {
    MapchipTown* const chip = MapTown::GetMapchip(Camera::camera_address);
    if (!chip) return Next::EndStep;
    if (chip->state_ != MapchipTown::STATE_MAIN) return Next::Common;
    const TownTenantData* const tenant = chip->GetTenant();
    if (chip->GetMapchipTownData().Check(MapchipTownData::FLAG_VACANT) || Plots::IsNewOpenStoreMapchip(chip))
        SelectPlot(*chip);
    else if (tenant && tenant->GetCategory().id_ == TownTenantDataCategory::ID_PARK)
        SelectPark(*chip);
    else if (tenant)
        PushMapchipInfo(*chip);
    return Next::Common;
}

// --- Plots and parks on offer

MapchipTown& TownForm::SelectedOffer() const {
    // at() throws when the index doesn't fit the list. Whoever rebuilds vacantList_ must therefore
    // set vacantIndex_ anew before the offer is used.
    return *udat_->town.vacantList_.at(vacantIndex_);
}
void TownForm::SelectOffer(const MapchipTown& chip, int glideState) {
    const auto& list = udat_->town.vacantList_;
    // Looks for the very same tile object, comparing pointers and not addresses on the map. If it
    // isn't on the list, the first offer is taken.
    const auto found = std::ranges::find(list, &chip, &Ptr<MapchipTown>::Get);
    vacantIndex_ = found == list.end() ? 0 : static_cast<int>(found - list.begin());
    page_ = 0;
    selectAddress_ = chip.address_;
    ChangeState(glideState);
}

void TownForm::SelectPlot(MapchipTown& chip) {
    // Remembered now, because SelectOffer changes the state. The offers are collected before that
    // call, since it searches them for the tile.
    const bool isFirst = GetState() == STATE_FIRST_BUILD_MYSTORE;
    Plots::OfferPlots(chip);
    SelectOffer(chip, isFirst ? STATE_FIRST_BUILD_MYSTORE_MOVE : STATE_VACANT_MOVE);
}

void TownForm::SelectPark(MapchipTown& chip) {
    // Trips need a shop to start from, so parks can't be chosen before the first one exists.
    if (GetState() == STATE_FIRST_BUILD_MYSTORE || apdat_->world.maps_.empty()) return;
    if (!chip.store_) { // nobody has been there yet
        // A trip goes to the store_ of the tile, so a park without one gets it here, and the store
        // list is brought up to date before the parks are offered.
        TownTenantData::Build(chip.address_, *chip.GetTenant(), {.storeType = Store::TYPE_PARK, .updatePopular = true});
        udat_->town.Update_storeList();
    }
    ShowPark(chip.address_);
}

// The index goes back to zero before any return, as the old one may lie beyond the end of the new
// list. With no such tile or no park on offer, the state stays as it is, because gliding needs at
// least one offer.
void TownForm::ShowPark(const Tile& address) {
    Plots::OfferParks();
    vacantIndex_ = 0;
    const MapchipTown* const chip = MapTown::GetMapchip(address);
    if (!chip || udat_->town.vacantList_.empty()) return;
    dispBackAllBalck_ = false;
    SelectOffer(*chip, STATE_COMPANYTRIP_MOVE);
}

// In a low view the plot stops above the buttons of its panel.
MapForm::Next TownForm::StepGlideToPlot() {
    constexpr int BUTTONS = 148; // their upper edge and half a plot, from below
    // The missing pixels are turned into units of the world by the percentage in scale_. A view
    // 240 high lacks 148 - 120 = 28 pixels, which at a scale of 200 makes 14 units; one 320 high
    // lacks nothing, and the result is 0.
    const int lift = std::max(BUTTONS - look_.VIEW_H / 2, 0) * 100 / look_.scale_;
    Camera::camera_spos = MiddleOf(SelectedOffer().address_);
    const bool isThere = StepGlide({Camera::camera_spos.x, Camera::camera_spos.y - lift});
    // The cursor goes to the plot itself and not to the lifted point. It is set before the address
    // is worked out from it, and the state changes last, so that the choice starts with both in
    // agreement.
    if (isThere) SetCursorPosition(Camera::camera_spos);
    Camera::camera_address = Camera::ConvertScreenToAddress_wm(Camera::ToScreenPoint(Camera::camera_cursor_pos));
    if (isThere) ChangeState(SelectionAfter(GetState()));
    return Next::Common;
}

// Left and right lead to the next plot or park, up and down to the other button or page.
MapForm::Next TownForm::StepSelection() {
    const int state = GetState(), count = static_cast<int>(udat_->town.vacantList_.size());
    const auto isRepeated = [this](int key) { return canvas_->CheckKeyRepeat(key) ? 1 : 0; };
    // Adding count keeps the sum from going negative. With 5 offers, left from 0 gives (0 + 5 - 1)
    // % 5 = 4, and right from 4 gives 10 % 5 = 0. Both keys together cancel out. The list must not
    // be empty, as this divides by its size.
    const int next = (vacantIndex_ + count + isRepeated(Canvas::KEY_RIGHT) - isRepeated(Canvas::KEY_LEFT)) % count;
    if (next != vacantIndex_) {
        vacantIndex_ = next;
        selectAddress_ = SelectedOffer().address_;
        // The glide leads back to the same kind of choice through SelectionAfter. Unlike in
        // SelectOffer, page_ is kept, so the same button stays selected on the next plot.
        ChangeState(GlideOf(state));
        return Next::Common;
    }
    // There are just two pages, so up and down do the same: 0 becomes 1 and 1 becomes 0.
    if (canvas_->CheckKeyRepeat(Canvas::KEY_UP | Canvas::KEY_DOWN)) page_ = 1 - page_;
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        if (state == STATE_COMPANYTRIP_SELECT) return StartTrip();
        // Of a plot's two buttons, 0 opens a shop and 1 shows the window of what stands there.
        if (page_ == 0) return OpenShop();
        PushMapchipInfo(SelectedOffer());
    } else if (Screens::IsPushSoftLabel(GameConstants::SOFT_MODORU)) {
        // Goes back to the state in which the plot was picked, so that a new game can't slip into
        // STATE_MAIN without its first shop.
        ChangeState(state == STATE_FIRST_BUILD_MYSTORE_SELECT ? STATE_FIRST_BUILD_MYSTORE : STATE_MAIN);
    } else if (Screens::IsPushSoftLabel(GameConstants::SOFT_CHANGE)) { // for plots the same as back
        if (state == STATE_COMPANYTRIP_SELECT)
            page_ = 1 - page_;
        else
            ChangeState(STATE_MAIN);
    }
    return Next::Common;
}

MapForm::Next TownForm::StartTrip() {
    // Locking the weak reference first keeps the park alive while the state changes. The choice is
    // over in either case; if a trip is already under way, only the event tells so and no call
    // window opens.
    const Ref<Store> park = SelectedOffer().store_.Lock();
    ChangeState(STATE_MAIN);
    if (udat_->exploration.IsUnderWay()) {
        apdat_->events.ExecEvent(EventIds::EVENT_NOTSELECT_TRAVEL);
        return Next::EndStep;
    }
    Push(MakeTripCall(park));
    return Next::Common;
}

// --- Placing an attracted building

MapForm::Next TownForm::StepBuild() {
    ShelfData::UpdateHelpMsg(nullptr);
    const Ptr<TownTenantData> tenant = TownTenantData::townTenantData_attraction;
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        // The place is checked before any money is asked for. After a miss the state stays
        // STATE_BUILD, so the player can try another tile.
        if (!tenant || !Plots::ChBuild_townTenant(tenant, Camera::camera_address)) {
            apdat_->sound.PlaySe(GameConstants::RESSOUND_SND_SE_MISS);
            ShelfData::SetHelpMsg(ShelfData::TBMODE_HELPMSG_NOBUILD_TOWNTENANT);
            return Next::Common;
        }
        const int cost = tenant->GetAttractionCost();
        // A building that costs nothing skips the payment. If the money is refused, the event
        // runs, nothing has been placed and the state is still STATE_BUILD.
        if (cost > 0 && !apdat_->save.ChPayMoney(cost)) {
            apdat_->events.ExecEvent(EventIds::EVENT_NONE_MONEY);
            return Next::EndStep;
        }
        // A copy, since camera_address is shared and may change before ShowBuilt needs the place.
        const Tile address = Camera::camera_address;
        BuildingInvitation::Begin(*tenant, address);
        // Comes before ShowBuilt, so that a state set in there would not be overwritten.
        ChangeState(STATE_MAIN);
        ShowBuilt(*tenant, address);
    } else if (Screens::IsPushSoftLabel(GameConstants::SOFT_MODORU)) {
        ChangeState(STATE_MAIN);
        Push(MakeTenantList(tenant));
    }
    return Next::Common;
}

} // namespace lumistra
