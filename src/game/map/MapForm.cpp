// The frame and the step of both map views.

#include "game/map/MapForm.h"

#include "game/draw/WindowDrawing.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/map/CameraControl.h"
#include "game/service/TapjoyForm.h"
#include "graphics/screen/Canvas.h"
#include "graphics/screen/Offscreen.h"
#include "services/Config.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/time/GameClock.h"
#include "world/town/MapchipTown.h"

#include <utility>

namespace lumistra {

// Not only Init sets these: scenes and scripts may turn to a view before it has ever been shown.
MapForm::MapForm(int id, MapViewState& look, const Numbers& own) : MyFormBase(id), look_(look), own_(own) {
    apdat_ = &AppData::GetInstance();
    udat_ = &UserData::GetInstance();
}
MapForm::~MapForm() = default;

// --- Life

bool MapForm::Init() {
    MyFormBase::Init();
    SetScale(look_.scale_);
    if (std::exchange(isGameStart_, false)) {
        SetScale(100);
        initChangeState_ = NO_STATE;
        EnterView();
    } else {
        const int state = std::exchange(initChangeState_, NO_STATE);
        ChangeState(state == NO_STATE ? own_.changeMap : state);
    }
    udat_->camera.UpdateCameraRect();
    GameClock::UpdateTimeDay();
    Init_offscreen();
    return true;
}
bool MapForm::Finish() {
    Dispose_offscreen();
    return MyFormBase::Finish();
}

void MapForm::ChangeState(int state) {
    const StateTraits& traits = Traits(state);
    look_.state_ = state;
    stateCnt_ = 0;
    SetSoftLabel(GameConstants::softLabels_[traits.leftLabel], GameConstants::softLabels_[traits.rightLabel]);
    if (traits.isScene) SetScale(100);
    EnterState(state);
}

// --- A frame

bool MapForm::Update() {
    MyFormBase::Update();
    udat_->music.Update_bgm();
    if (const Ref<SubForm> window = std::exchange(subForm_, nullptr); window && ReadAnswer(*window)) return true;
    ++frame_;
    SubForm::StepFingers();
    const int steps = StepCount();
    if (Traits(look_.state_).movesCamera) {
        ZoomByKeys();
        MoveCamera();
    }
    for (int i = 0; i < steps && !RunStep(); ++i) {
    }
    return true;
}

int MapForm::StepCount() {
    constexpr int FASTER = 10, FASTEST = 20;
    if (Config::DEBUG_CMD && canvas_->CheckKeyState(Canvas::KEY_4 | Canvas::KEY_5)) return FASTEST;
    if (Config::DEBUG_CMD && canvas_->CheckKeyState(Canvas::KEY_6)) return FASTER;
    if (look_.state_ == STATE_MAIN && apdat_->save.Int(GameSave::SAVEI_GAME_SPEED) == 1) return 2;
    udat_->pace.CheckFpsBoost();
    return udat_->pace.GetFpsSkipNum();
}

// True: the frame has had its last step, because the player asked for something or a window opened. Then the clock rests, too.
bool MapForm::RunStep() {
    ++stateCnt_;
    apdat_->effects.UpdateEffect();
    if (look_.state_ == STATE_MAIN && TapjoyForm::AcquireBalance()) return true; // it has opened a report
    const Next next = StepState();
    const auto isCovered = [this] { return !WindowDrawing::IsTopForm(*this); };
    if (next == Next::EndFrame || isCovered()) return true;
    if (next == Next::EndStep) return false;
    if (!udat_->camera.ChOpenInfoWindow()) apdat_->popups.UpdatePopupMessage(); // in a low view they would be covered
    // ReadMapKeys has not seen the menu key where the select key was pressed in the same frame.
    if (Screens::IsPushSoftLabel(GameConstants::SOFT_MENU)) return PushMenu();
    if (look_.state_ == STATE_MAIN) GameClock::Step();
    return isCovered();
}

bool MapForm::PushMenu() {
    if (!menu_) menu_ = SubForm::Make(own_.menu);
    return Push(menu_);
}

// --- What states are made of

// The player's keys are for what has been seen, not for a scene or window that has begun in this very step.
MapForm::Next MapForm::StepWorld() {
    const int before = look_.state_;
    if (apdat_->events.StepEvents()) return Next::EndStep;
    udat_->Update();
    for (MapchipTown& tile : apdat_->world.mapchipTown_)
        if (tile.Update()) break; // one scene at a time
    return look_.state_ == before && WindowDrawing::IsTopForm(*this) ? Next::Common : Next::EndFrame;
}

// Lets the player choose what is at the cursor, with a sound if that opens a window or leads to another state.
MapForm::Next MapForm::PlaySoundIfChosen(const std::function<Next()>& choose) {
    const int before = look_.state_;
    const Next next = choose();
    if (look_.state_ != before || !WindowDrawing::IsTopForm(*this)) apdat_->sound.PlaySe(GameConstants::RESSOUND_SND_06DECIDE);
    return next;
}

MapForm::Next MapForm::ReadMapKeys() {
    Next next = Next::EndFrame;
    if (Screens::IsPushSoftLabel(GameConstants::SOFT_MENU)) {
        PushMenu();
    } else if (Screens::IsPushSoftLabel(GameConstants::SOFT_SAVE)) {
        Push(SubForm::Make(SubForm::TYPE_SAVE));
    } else if (Screens::IsPushSoftLabel(GameConstants::SOFT_CHANGE)) {
        ChangeState(own_.changeMap);
        next = Next::Common;
    } else if (canvas_->CheckKeyPulse(Canvas::KEY_2)) {
        std::int32_t& speed = apdat_->save.Int(GameSave::SAVEI_GAME_SPEED);
        speed = 1 - speed;
    } else {
        return Next::Common;
    }
    apdat_->sound.PlaySe(GameConstants::RESSOUND_SND_06DECIDE);
    return next;
}

// All shops and the town stand in a circle.
int MapForm::GetMapBeside(int step) {
    const Camera& camera = UserData::GetInstance().camera;
    const int shops = static_cast<int>(AppData::GetInstance().world.maps_.size());
    const int now = camera.isTownField_ ? shops : camera.nowMapIndex_, next = (now + step + shops + 1) % (shops + 1);
    return next == shops ? Camera::MAPINDEX_TOWN : next;
}
void MapForm::GoAround(int step) {
    if (!apdat_->world.maps_.empty()) udat_->camera.ChangeMap(udat_->camera.isTownField_, GetMapBeside(step));
}

MapForm::Next MapForm::StepChangeMap() {
    if (canvas_->CheckKeyPulse(Canvas::KEY_LEFT))
        GoAround(-1);
    else if (Screens::IsPushSoftLabel(GameConstants::SOFT_CHANGE, Canvas::KEY_RIGHT))
        GoAround(1);
    else if (canvas_->CheckKeyRepeat(Canvas::KEY_UP | Canvas::KEY_DOWN | Canvas::KEY_SELECT) ||
             Screens::IsPushSoftLabel(GameConstants::SOFT_MODORU))
        ChangeState(STATE_MAIN);
    return Next::Common;
}

bool MapForm::StepGlide(const ScreenPoint& goal) {
    constexpr int SLOW = 5, FAST = 26;
    const Vector3D target = Camera::OnScreen(goal.x, goal.y);
    const auto step = CameraControl::GlideStep(target - Camera::camera_pos, SLOW, FAST);
    if (!step) {
        Camera::camera_cursor_pos = Camera::camera_pos = target;
        return true;
    }
    udat_->camera.camera_v = *step;
    Camera::camera_pos = Camera::camera_pos + *step;
    Camera::camera_cursor_pos = Camera::camera_cursor_pos + *step;
    return false;
}

} // namespace lumistra
