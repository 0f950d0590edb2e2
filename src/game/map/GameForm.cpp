// What the player does on the shop floor while it lives: looking around, following people, opening their cards.

#include "game/map/GameForm.h"

#include "EventIds.h"
#include "game/build/BuildWindows.h"
#include "game/frame/SubForm.h"
#include "game/goods/GoodsWindows.h"
#include "game/guests/GuestWindows.h"
#include "game/map/CameraControl.h"
#include "game/staff/StaffWindows.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/shop/Placing.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"

#include <array>

namespace lumistra {

// The unary plus turns the enumerators into integers, since two different enum types are compared.
// A state inserted ahead of one of these in only one of the enums stops the build here, before
// rules read a wrong state.
static_assert(+FloorViewState::STATE_MAIN == +GameForm::STATE_MAIN && +FloorViewState::STATE_BUILD == +GameForm::STATE_BUILD &&
                  +FloorViewState::STATE_ITEMUSE == +GameForm::STATE_ITEMUSE,
              "rules know these states by the same numbers");

GameForm::GameForm()
    : MapForm(GameConstants::FORMID_GAME, Camera::floorView_, {SubForm::TYPE_MAIN_MENU, STATE_CHANGE_MAP, STATE_CAPTURE}) {}

const MapForm::StateTraits& GameForm::Traits(int state) const {
    constexpr int NONE = GameConstants::SOFT_NONE, BACK = GameConstants::SOFT_MODORU, CHANGE = GameConstants::SOFT_CHANGE;
    constexpr bool MOVES_CAMERA = true, RESTS = false, UNTOUCHED = false;
    static constexpr std::array<StateTraits, STATE_END> TRAITS = [] {
        // Rows are set by state and may stand in any order, but a new state without a line here
        // silently gets the default traits. So do the values that a row leaves out at its end.
        std::array<StateTraits, STATE_END> traits = {};
        traits[STATE_MAIN] = {CHANGE, GameConstants::SOFT_MENU, MOVES_CAMERA};
        traits[STATE_BUILD] = {NONE, BACK, MOVES_CAMERA};
        traits[STATE_USER] = {NONE, BACK};
        traits[STATE_CHASE_CHARA] = {NONE, NONE, RESTS, UNTOUCHED};
        traits[STATE_EXTENSION] = {NONE, NONE};
        traits[STATE_CHANGE_MAP] = {CHANGE, BACK, RESTS, UNTOUCHED};
        traits[STATE_ITEMUSE] = {NONE, BACK, MOVES_CAMERA};
        traits[STATE_FADEOUT] = {NONE, NONE, RESTS, UNTOUCHED};
        traits[STATE_BUILD_RETURNWINDOW] = {NONE, NONE, RESTS, UNTOUCHED};
        traits[STATE_BUILD_STARTWINDOW] = {NONE, NONE};
        traits[STATE_CAPTURE] = {NONE, BACK};
        return traits;
    }();
    // The range is checked: a number outside the table throws instead of reading beyond it.
    return TRAITS.at(state);
}

void GameForm::EnterView() {
    udat_->music.Change_bgm(Music::TOWN_MUSIC);
    ChangeState(STATE_MAIN);
}

void GameForm::EnterState(int state) {
    // Otherwise a glide or a chase would go on pulling the cursor away from the place the player
    // aims at.
    if (state == STATE_BUILD || state == STATE_ITEMUSE)
        CameraControl::StopFollowing(udat_->camera); // the player points at places now
    if (state == STATE_BUILD) ShowBuildKeys();
}

// --- A step

MapForm::Next GameForm::StepState() {
    constexpr int BEFORE_RETURN = 11;
    switch (GetState()) {
    case STATE_MAIN: return StepMain();
    // The world goes on during the fade, but without the selection and the map keys that StepMain
    // adds.
    case STATE_FADEOUT: return StepWorld();
    case STATE_BUILD: return StepBuild();
    case STATE_CHASE_CHARA: return StepChase();
    case STATE_CHANGE_MAP: return StepChangeMap();
    case STATE_ITEMUSE: return StepItemUse();
    case STATE_BUILD_RETURNWINDOW:
        // The window opens once the count reaches 12. Proc_returnStateBuild leaves this state, so
        // it opens once.
        if (stateCnt_ > BEFORE_RETURN) Proc_returnStateBuild(ShelfData::buildGameDataIndex);
        return Next::Common;
    case STATE_BUILD_STARTWINDOW:
        // The state changes before the window is pushed, so this case doesn't run again and push a
        // second one.
        ChangeState(STATE_MAIN);
        Push(SubForm::Make(SubForm::TYPE_BUILD));
        return Next::EndFrame;
    case STATE_CAPTURE: return StepCapture();
    default: return Next::Common;
    }
}

namespace {

// Whoever has reviewed the game gets a present, once.
bool ThankForReview() {
    AppData& game = AppData::GetInstance();
    if (!UserData::Is_review() || UserData::Is_review_getPrezent()) return false;
    game.system.Int(SystemSave::SYSSAVEI_REVIEWED_GET_PREZENT) = 0;
    game.events.ExecEvent(EventIds::EVENT_REVIEW_RECEIVE);
    return true;
}

} // namespace

MapForm::Next GameForm::StepMain() {
    // The event takes the whole step: the world stands still and no key is read meanwhile.
    if (ThankForReview()) return Next::EndStep;
    // If the world's step ends with something other than Common, the press is not looked at in
    // this step.
    if (const Next next = StepWorld(); next != Next::Common) return next;
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return PlaySoundIfChosen([this] { return SelectAtCursor(); });
    return ReadMapKeys();
}

MapForm::Next GameForm::SelectAtCursor() {
    const Ref<Map>& map = apdat_->world.GetNowMap();
    // Outside the map, or without a tile under the cursor, a press selects nothing.
    if (!map || !map->GetMapchip(Camera::camera_address) || !map->IsInMap2(Camera::camera_address2)) return Next::EndStep;
    const Weak<Human>& person = udat_->camera.camera_subPlayer_;
    const auto shelves = map->ShelvesAt(Camera::camera_address2);
    // A person goes before the objects at the same spot.
    if (person) { // whom the first press follows; the next one opens the card
        if (udat_->camera.camera_state_ == Camera::CAMERASTATE_NORMAL) {
            ChangeState(STATE_CHASE_CHARA);
            // The form only glides there; the camera's own chase state outlasts that glide. After
            // StepChase returns to STATE_MAIN the camera still follows, and the next press
            // therefore takes the branch that opens the card.
            udat_->camera.ChangeState_camera(Camera::CAMERASTATE_CHASE);
        } else {
            OpenCard(ThisRef(person.Get()));
        }
    } else if (shelves.size() > 1) {
        OpenPicker(SubForm::TYPE_SELECT_SHELFINFO);
    } else if (!shelves.empty() && shelves.front()->GetShelfData().HasCard()) {
        // A single object without a card leaves the press without effect.
        OpenCard(*shelves.front());
    }
    return Next::Common;
}

void GameForm::OpenCard(const Ref<Human>& person) {
    if (person->IsPasser()) return;
    // Whoever is neither a passer nor a guest is taken for staff, and the card is made from
    // clerkData_.
    Push(person->IsGuest() ? MakeGuestCard(person) : MakeStaffCard(person->clerkData_));
}
// A staff room that nobody has yet asks for its owner.
void GameForm::OpenCard(Shelf& shelf) {
    // Once clerkRoomData_ is set, the room gets the same card as other objects.
    const bool isFreeRoom = shelf.IsKind(MapchipData::SPSHELFINFO_CLERKROOM) && !shelf.clerkRoomData_;
    const Ref<Map>& map = apdat_->world.GetNowMap();
    Push(isFreeRoom ? MakeStaffRoom(map, ThisRef(&shelf)) : MakeShelfCard(map, ThisRef(&shelf)));
}

// Several objects stand at the cursor: which of them is meant?
void GameForm::OpenPicker(int type) {
    constexpr std::size_t MOST = 3;
    std::vector<Ptr<const ShelfData>> kinds;
    // The kinds keep the order of ShelvesAt, so the row that is chosen is also the index into that
    // list. ReadAnswer relies on this; sorting or skipping kinds here would make it act on the
    // wrong object.
    for (const Shelf* const shelf : apdat_->world.GetNowMap()->ShelvesAt(Camera::camera_address2))
        if (kinds.size() < MOST) kinds.push_back(&shelf->GetShelfData());
    Push(subForm_ = MakeStackedObjects(type, kinds));
}
bool GameForm::ReadAnswer(const SubForm& window) {
    const Ref<Map>& map = apdat_->world.GetNowMap();
    const auto shelves = map->ShelvesAt(Camera::camera_address2);
    // The list is fetched anew, so the answer is checked against what stands there now. A negative
    // result, or one past the end, does nothing.
    if (window.result_ < 0 || window.result_ >= static_cast<int>(shelves.size())) return false;
    Shelf& shelf = *shelves[window.result_];
    switch (window.type_) {
    // True is returned here alone, where a further window has been pushed; a move or a removal
    // leaves the player on the floor.
    case SubForm::TYPE_SELECT_SHELFINFO: OpenCard(shelf); return true;
    case SubForm::TYPE_SELECT_BUILDMOVE: TakeForMove(ThisRef(&shelf)); return false;
    case SubForm::TYPE_SELECT_DESTRUCT: Placing::Remove(*map, ThisRef(&shelf)); return false;
    default: return false;
    }
}

MapForm::Next GameForm::StepChase() {
    const Weak<Human>& person = udat_->camera.camera_subPlayer_;
    // The reference is weak, so the person can vanish during the glide; the floor then returns to
    // its normal state.
    if (!person) {
        ChangeState(STATE_MAIN);
        return Next::EndStep;
    }
    // Read again at each step, because the person walks on while the view is on its way.
    const ScreenPoint goal = person->screen_pos_; // where the cursor stays if the person leaves on the way
    Camera::camera_cursor_pos.x_ = static_cast<float>(goal.x);
    Camera::camera_cursor_pos.y_ = static_cast<float>(goal.y);
    if (StepGlide(goal)) ChangeState(STATE_MAIN);
    return Next::Common;
}

} // namespace lumistra
