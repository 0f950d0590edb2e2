#pragma once
// What the two views of the world have in common, the shop floor and the town. A view draws the world into a picture of its own
// and shows that at its zoom, and it drives the simulation: one or two steps a frame, in which its state says what happens.

#include "core/Ref.h"
#include "game/frame/MyFormBase.h"
#include "world/Camera.h"

#include <functional>
#include <optional>
#include <string>

namespace lumistra {

class Offscreen;

class MapForm : public MyFormBase {
public:
    static constexpr int STATE_MAIN = 0;
    static constexpr int NO_STATE = -1;
    int initChangeState_ = NO_STATE; // in which the next visit begins; without one it is the change of map
    bool isGameStart_ = true;        // the first visit of a play is still to come
    Ref<SubForm> subForm_;           // whose answer the next frame reads

    static int GetMapBeside(int step);        // the shop, or MAPINDEX_TOWN, that lies so far from the shown one
    void Init_param() { look_.scale_ = 100; } // not used by this game
    int GetState() const { return look_.state_; }
    std::string ToString() const override { return std::string(ClassName()) + ":" + std::to_string(look_.state_); }
    void ChangeState(int state);

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;
    bool OnTouchEvent(TouchEvent& e) override;
    int GetTouchValue(int type, int index) override;
    void SetTouchValue(int type, int value) override;

    // --- The picture (MapForm_Picture.cpp)
    void SetScale(int scale); // percent
    int GetScale() const { return look_.scale_; }
    static int GetScaleMin();
    static constexpr int GetScaleMax() { return 200; }
    int GetGameWidth() const; // what shows of the world, in its pixels
    int GetGameHeight() const;
    void Init_offscreen();
    void Dispose_offscreen();
    void RenewPicture() { isPictureOld_ = true; } // under a window, where the last one stays

    // --- Photos (MapForm_Capture.cpp)
    void CaptureMode();
    bool Is_captured() const { return captured_; } // not used by this game

protected:
    struct Numbers {
        int menu;               // the window of its menu
        int changeMap, capture; // its states
    };
    MapForm(int id, MapViewState& look, const Numbers& own);
    ~MapForm() override;

    // --- What a view says of itself
    struct StateTraits {
        int leftLabel, rightLabel; // SOFT_
        bool movesCamera = false;  // by keys and what is left of a drag
        bool takesTouches = true;  // the picture can be touched
        bool isScene = false;      // plays by itself, at zoom 100
    };
    virtual const StateTraits& Traits(int state) const = 0;
    enum class Next {
        Common,   // what ends every step: notices, the menu key and in the main state the clock
        EndStep,  // not even that
        EndFrame, // nor any further step of this frame
    };
    virtual Next StepState() = 0;
    virtual void EnterView() = 0; // for the first time in a play
    virtual void EnterState(int /*state*/) {}
    virtual bool ReadAnswer(const SubForm& /*window*/) { return false; } // true: the frame ends
    virtual void MoveCamera() = 0;
    virtual void DrawWorld(Graphics& g) = 0;   // at zoom 100, from the upper left corner of the picture
    virtual void DrawOverlay(Graphics& g) = 0; // over the picture, in the units of the view
    virtual void OnTouchDown(const ScreenPoint& world) = 0;
    virtual void OnTap(const ScreenPoint& world) = 0;
    virtual int TouchLift() const { return 0; } // by which touches count lower than they are

    // --- Steps that states are made of
    Next StepWorld();   // scripts, people, town; Common: nothing came in between
    Next ReadMapKeys(); // menu, save, change of map, speed
    Next PlaySoundIfChosen(const std::function<Next()>& choose);
    Next StepChangeMap();                    // the panel on which the player chooses a shop or the town
    Next StepCapture();                      // waits for the photo, or for the way back
    bool StepGlide(const ScreenPoint& goal); // camera and cursor; true: they are there

    void DrawCapturePrompt(Graphics& g);

    // --- What fingers do (MapForm_Touch.cpp)
    void SetCursorPosition(const ScreenPoint& world);
    void SetCameraPosition(const ScreenPoint& world);
    bool HasDragged() const { return lastDrag_.has_value(); }
    // What this touch was for has been done: from now on it counts as a drag, so that no tap follows.
    void IgnoreTap() {
        if (!lastDrag_) lastDrag_ = ScreenPoint{};
    }

    MapViewState& look_;
    int stateCnt_ = 0, frame_ = 0;                          // steps in this state; frames
    bool touchDragCamera_ = false, touchBuildDrag_ = false; // what a drag moves

private:
    const Numbers own_;

    int StepCount();
    bool RunStep();
    bool PushMenu();
    void GoAround(int step);
    bool DynamicRender(Graphics& g, const Offscreen& offscreen);
    void AddCameraTouch(Graphics& g);
    void Capture();
    void FinishCapture();
    ScreenPoint TouchedWorld(const TouchEvent& e) const;
    ScreenPoint ToWorldSize(int x, int y) const;
    void OnTouchCamera(TouchEvent& e);
    void OnDown(const TouchEvent& e);
    void OnUp();
    void OnDrag(const TouchEvent& e);
    void OnPinch(int pinch);
    void ZoomByKeys();

    Ref<SubForm> menu_; // made when it is first opened
    Ref<Offscreen> offscreen_;
    bool isPictureOld_ = false; // it shows another shop, or this one in its old look
    // The zoom that a pinch asks for. It rests at 100 while this moves through the dead zone above it:
    // 90 asks for 90, 120 for 100 and 150 for 110.
    static constexpr int PINCH_DEAD_ZONE = 40;
    int pinchScaleValue_ = 0;
    bool captured_ = false;  // the photo is being taken, without the prompt
    bool buildLock_ = false; // the finger has not left its place yet
    CameraPoint downPoint_;
    ScreenPoint touchStart_, cameraStart_; // where a drag began, in pixels of the world
    std::optional<ScreenPoint> lastDrag_;  // its last movement
};

} // namespace lumistra
