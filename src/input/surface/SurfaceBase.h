#pragma once
// A rectangle of the screen with a scale of its own, in which one part of the program draws and is touched. What draws there
// registers touch areas while it does so, at every repaint. In the next frame the surface makes touch events for these areas
// of what the pointers did, and gives them to the area's own callback, to the top form, or to OnTouchEvent.
//
// The Canvas hands on what the pointers do (OnReceiveTouchEvent); SurfaceManagerBase, which owns the surfaces, has them drawn and
// runs their touch frames (DoBegin, DoEvent, DoEnd).
//
// Surface units are the pixels in which the surface is drawn: one is GetScaleRatio() percent of a screen pixel.

#include "base/Alignment.h"
#include "base/Padding.h"
#include "base/Point.h"
#include "core/Ref.h"
#include "input/surface/MotionEvent.h"
#include "input/surface/PinchTracker.h"
#include "input/surface/TouchComponent.h"
#include "input/surface/TouchEvent.h"
#include "input/surface/TouchPool.h"

#include <cstddef>
#include <cstdint>
#include <deque>
#include <functional>
#include <initializer_list>
#include <mutex>
#include <vector>

namespace lumistra {

class FormBase;
class Graphics;
class KeyEvent;

class SurfaceBase {
public:
    SurfaceBase();
    virtual ~SurfaceBase();
    SurfaceBase(const SurfaceBase&) = delete;
    SurfaceBase& operator=(const SurfaceBase&) = delete;

    // --- What a surface defines
    virtual const char* ClassName() const = 0; // with "Pad" in it, the surface counts as a pad
    virtual void Draw(Graphics& g) = 0;
    virtual void OnTouchEvent(TouchEvent& e) = 0;
    virtual bool IsGameSurface() = 0;
    virtual void RotateClear() = 0;
    virtual void OnKeyDown(int /*key*/) {}
    virtual void OnKeyDown(int /*keyCode*/, const KeyEvent&) {}
    static void OnKeyUp(int /*key*/) {}
    virtual void OnKeyUp(int /*keyCode*/, const KeyEvent&) {}
    virtual int GetMouseWheelMode() { return 0; }        // Canvas::MOUSEWHEEL_*, 0: whatever the canvas thinks
    virtual int GetMouseWheelOrientation() { return 0; } // of arrow keys; 1: up and down, 2: left and right, 0: either
    virtual bool CanRegistComponent() { return true; }
    virtual bool CanForceRegistTouch(const FormBase&) { return false; } // also below the top form
    bool CanForceRegistTouch();                                         // the form that is being drawn
    virtual bool CanRegistTouch(const FormBase&) { return true; }       // nobody asks these two
    virtual bool CanRegistComponent(const FormBase&) { return false; }

    // --- Place on the screen, in screen pixels
    void SetLocation(int x, int y) { x_ = x, y_ = y; }
    void SetSize(int width, int height) { width_ = width, height_ = height; }
    void SetX(int x) { x_ = x; }
    void SetY(int y) { y_ = y; }
    void SetWidth(int width) { width_ = width; }
    void SetHeight(int height) { height_ = height; }
    int GetX() const { return x_; }
    int GetY() const { return y_; }
    int GetWidth() const { return width_; }
    int GetHeight() const { return height_; }
    void SetScaleRatio(float scale) { scaleRatio_ = scale; } // percent
    float GetScaleRatio() const { return scaleRatio_; }

    // The size in the units of what is being drawn, else in surface units.
    virtual int GetGameWidth() { return ToGameSize(width_); }
    virtual int GetGameHeight() { return ToGameSize(height_); }
    Point ScreenTouchToLocal(int x, int y) const;
    Point LocalTouchToScreen(int x, int y) const;

    // --- Drawing
    void OnDraw(Graphics& g);
    Ptr<Graphics> GetGraphics() const { return graphics_; } // while the surface draws
    // Shrinks what is drawn until a view of the given size fits into the surface; without a size, the game's own screen.
    // Not within another window: a view that fits begins none, and its EndWindow would end the outer one.
    void BeginWindow(Graphics& g, int viewWidth, int viewHeight);
    void BeginWindow(Graphics& g);
    void EndWindow();
    bool IsWindowMode() const { return !windows_.empty(); }

    // A screen with a notch.
    bool IsBezelless() const;
    Alignment GetSensorHousing() const;
    Padding GetBezellessSafeArea() const;

    Point GetMouseCursor() const; // empty without a mouse
    // The mouse on a zoomed and scrolled view; the given cursor without one.
    Point GetMouseCursor(int viewX, int viewY, int cursorX, int cursorY, int camX, int camY, int zoom) const;

    // --- Areas. Registration is open during the repaint, and always while an offscreen picture is drawn.
    virtual void BeginTouchRegist(Graphics& g);
    virtual void EndTouchRegist(Graphics& g);
    virtual void SetTouchRegistEnable(bool enable) { registTouch_ = enable; }
    bool IsTouchRegistEnable() const;
    // None while registration is closed.
    Ptr<TouchComponent> AddTouchComponent(int id, int x, int y, int width, int height, int value, Ptr<TouchOption> option);
    Ptr<TouchComponent> AddTouchComponent(const TouchComponent& component); // a copy
    void ClearTouchComponent() { components_.clear(); }

    // Those of the last repaint, in their order.
    int GetComponentLength() const { return static_cast<int>(components_.size()); }
    Ptr<TouchComponent> GetComponent(int index) const;
    Ptr<TouchComponent> GetComponent(int id, int value) const; // the first one, or none
    Ptr<TouchComponent> GetComponentId(int id) const;
    bool ExistTouchComponent(const TouchComponent& component) const {
        return GetComponent(component.id, component.value) != nullptr;
    }
    bool CheckTouchComponent(const TouchComponent& component, float x, float y) const; // lies under the screen pixel

    // A touch on the background of a scroll bar takes the bar there.
    void SetScrollComponent(int bgId, const TouchOption::Numbers& barIds);
    Ptr<TouchComponent> GetScrollBgComponent() const { return GetComponentId(scrollBgComponent_); }
    Ptr<TouchComponent> GetScrollBarComponent() const;

    // --- Touches
    virtual void OnReceiveTouchEvent(const MotionEvent& event); // from any thread
    static void OnReceiveTrackballEvent(const MotionEvent&) {}
    int GetTouchOffset() const; // is added to a finger's y, in screen pixels: negative, as it is read above its place
    const MotionEvent& Last() const { return last_.event; }

    // The touch frame, in which the manager offers the pointer to one area after the other. True: the area took it.
    virtual void DoBegin();
    virtual bool DoEvent(TouchComponent& component);
    virtual void DoEnd();
    void ProcessTouchDown();

    bool IsTouch() const { return touch_; }
    void SetTouch(bool touch) { touch_ = touch; }
    static constexpr bool IsMultiTouchEnable() { return true; }
    int lastTouchX = 0, lastTouchY = 0; // surface units
    bool touchCancelOnce = false;       // nothing is told before the next press, leave or cancel

    void ClearTouchEvent();          // forgets the touch that is under way; no effect on a pad
    void ClearTouchPoints();         // the same at once, without telling the areas
    void TouchDown(int componentId); // the pointer presses this area in the next frame

    // The area is touched now, or it is the one on which the touch began. By id alone, only areas of the component that is
    // being drawn count.
    bool CheckTouch(int id, int value) const { return HasPoint(lastTouchList_, id, value); }
    bool CheckTouch(int id) const { return HasPoint(lastTouchList_, id); }
    bool CheckFirstTouch(int id, int value) const { return HasPoint(startTouchList_, id, value); }
    bool CheckFirstTouch(int id) const { return HasPoint(startTouchList_, id); }

    // Events that are still to be told in this frame: the first of an area or with a flag, or none. -1 is every type.
    using TouchEvents = std::vector<Ptr<TouchEvent>>;
    TouchEvents GetTouchEventsId(int id, int type = -1) const;
    TouchEvents GetTouchEventsKey(std::int64_t key, int type = -1) const;
    TouchEvents GetTouchEventsFlag(int flag, int type = -1) const;
    Ptr<TouchEvent> GetTouchEventId(int id, int type = -1) const { return FirstOf(GetTouchEventsId(id, type)); }
    Ptr<TouchEvent> GetTouchEventKey(std::int64_t key, int type = -1) const { return FirstOf(GetTouchEventsKey(key, type)); }
    Ptr<TouchEvent> GetTouchEventFlag(int flag, int type = -1) const { return FirstOf(GetTouchEventsFlag(flag, type)); }

    // Sees the events before the surface while the form is the top one. False: the event ends there.
    using OnTouchEventDelegate = std::function<bool(TouchEvent&)>;
    void RegistTouchEventHook(const Ref<FormBase>& form, OnTouchEventDelegate method);
    void UnregistTouchEventHook(const FormBase& form);

private:
    friend class TouchBlock;

    // A pointer record with the offset that its touches have.
    struct MotionEventRecord {
        MotionEvent event;
        int touchOffset = 0;

        bool IsEmpty() const { return event.IsEmpty(); }
        float X() const { return event.GetX(); }
        float Y() const { return event.GetY() + static_cast<float>(touchOffset); }
    };
    struct TouchPoint {
        Ptr<TouchComponent> component;
        float x, y;                 // surface units
        float dragBaseX, dragBaseY; // from where the next step of a grid drag counts

        std::int64_t GetKey() const { return component->GetKey(); }
    };
    using TouchPoints = std::vector<TouchPoint>;
    struct TouchEventHook {
        Weak<FormBase> form_;
        OnTouchEventDelegate method_;
    };
    struct Window {
        Ptr<Graphics> g;
        float scale;
    };

    double GetScale() const { return static_cast<double>(scaleRatio_) / 100; }
    int ToGameSize(int size) const;
    Point ToLocal(float x, float y) const; // a screen pixel
    Point ToLocal(const MotionEventRecord& record) const { return ToLocal(record.X(), record.Y()); }

    // SurfaceBase_Areas.cpp
    TouchComponent& Copy(const TouchComponent& component);
    Ptr<TouchComponent> FirstArea(const std::function<bool(const TouchComponent&)>& isMeant) const;

    // SurfaceBase_Scroll.cpp
    Ptr<TouchOption> PrepareScrollBg(Box& area, Ptr<TouchOption> option) const;
    void OnScrollBg(const TouchEvent& event);
    static void KeepVisible(const TouchComponent& bar, int type, int unit, int position);
    static int GetTouchValue(const TouchComponent& component, int type);
    static void SetTouchValue(const TouchComponent& component, int type, int value);

    // SurfaceBase_Receive.cpp
    void Receive(const MotionEventRecord& record);
    void BeginFrame();
    void EndFrame();

    // SurfaceBase_Events.cpp
    Ptr<TouchEvent> CreateTouchEvent(int type, Ptr<TouchComponent> component);
    TouchEvent& AddTask(int type, TouchComponent& component);
    void AddTasks(std::initializer_list<int> types, TouchComponent& component);
    static TouchPoint MakeTouchPoint(TouchComponent& component, const Point& point);
    void AddStartPoint(TouchComponent& component, const Point& point);
    void CancelVanished(TouchPoints& points);

    bool IsPressedNow(const TouchComponent& component) const;
    void Press(TouchComponent& component, const Point& point);
    void Release(TouchComponent& component, const Point& point);
    void Move(TouchComponent& component, const Point& point);
    void Drag(TouchComponent& component, TouchPoint& start, const Point& point);
    bool DragByGrid(TouchComponent& component, TouchPoint& start, const Point& point);
    static void SetScrollLimits(const TouchComponent& component, const TouchPoint& start);
    void DragInCells(TouchComponent& component, const Point& point);
    void Pinch(TouchComponent& component, std::size_t firstTask);

    bool IsTouchedNow(const Ptr<TouchComponent>& component) const;
    void EndTouch();
    void Settle();
    void FindTouchedAreas();
    void ChooseEvents();
    void AddLeaves(bool isEnd);
    void AddStillTouched(std::size_t frameBegin);
    void PlaceEvents();

    // SurfaceBase_Delivery.cpp
    void Deliver();
    void Deliver(TouchEvent& event, const OnTouchEventDelegate& hook);
    void ForgetPressedId();
    TouchEvents EventsOf(int type, const std::function<bool(const TouchComponent&)>& isMeant) const;
    static Ptr<TouchEvent> FirstOf(const TouchEvents& events) { return events.empty() ? nullptr : events.front(); }
    bool HasPoint(const TouchPoints& points, int id, int value) const;
    bool HasPoint(const TouchPoints& points, int id) const;

    int x_ = 0, y_ = 0, width_ = 0, height_ = 0;
    float scaleRatio_ = 100;
    Ptr<Graphics> graphics_;
    std::vector<Window> windows_;

    // Areas
    TouchPool<TouchComponent> componentPool_;
    std::vector<Ptr<TouchComponent>> components_;
    bool registTouch_ = false;
    int scrollBgComponent_ = -1;
    TouchOption::Numbers scrollBarComponents_;

    // Records
    std::mutex receiveLock_;
    bool isBusy_ = false;                    // inside the touch frame
    MotionEventRecord start_, last_, last2_; // the frame's first and last one, and the last one of earlier frames
    std::vector<MotionEventRecord> delay_;   // came while the surface was busy
    PinchTracker pinch_;

    // Touches
    TouchPoints startTouchList_, lastTouchList_; // on which a touch began, and which were touched in the last frame
    std::deque<TouchEvent> eventPool_;
    std::size_t eventCount_ = 0;                  // of them in use
    TouchEvents taskBuffer_, touchEvents_;        // made in this frame, and to be told
    Ptr<TouchComponent> touchDownComponent_;      // to be pressed in the next frame, as TouchDown asked
    int touchDownComponentId_ = -1;               // on which the last press was; -1 again soon after the pointers are up
    bool delayEraseTouchDownComponentId_ = false; // in the next frame
    bool touch_ = false;                          // a pointer is down
    bool clearTouchEvent_ = false;                // ClearTouchEvent was called since the last frame
    int invalidTouchFrames_ = 0;                  // in which the pointers count for nothing
    std::vector<TouchEventHook> touchEventHooks_;
};

} // namespace lumistra
