#pragma once
// The surface that carries the game's picture. Whatever a screen draws on it can be touched: while it draws, it registers an area
// with an id, which says how the area behaves, and a value, which says what a touch means.
//
//     GameView::AddTouch(g, GameView::ID_LIST, 10, 40 + 20 * row, 220, 20, GameView::VALUE_SELECT | row);
//     GameView::AddTouch(g, GameView::ID_KEYCLICK, 0, 0, 30, 30, Canvas::KEYID_SOFT2);
//
// The upper half of a value is a VALUE_* kind, which the top screen answers through GetTouchValue and SetTouchValue; without one
// the value is the number of a key. Areas live until the next repaint. Some ids, kinds and pictures are not used by this game.

#include "core/Box.h"
#include "core/Ref.h"
#include "graphics/fonts/Font.h"
#include "input/surface/SurfaceBase.h"
#include "input/surface/TouchOption.h"
#include "input/surface/TouchValueAccessor.h"
#include "world/tables/Places.h"

#include <array>
#include <cstdint>
#include <optional>
#include <vector>

namespace lumistra {

class Image;
class JarInflater;
class Seb;
class TouchEffect;

class GameView : public SurfaceBase, public TouchSetting {
public:
    enum Ids {
        ID_TITLEMENU,
        ID_DLGPAGE,
        ID_DLGCMD, // over the whole window: a touch anywhere decides
        ID_DLGSEL,
        ID_KEYCLICK,
        ID_KEYPRESS,
        ID_KEYDOWN,
        ID_KEYUP,
        ID_MAINMENU,
        ID_SUBMENU,
        ID_LIST_NOTSELECT,
        ID_SLIST_NOTSELECT, // SLIST: the list has a scroll bar
        ID_SLIST_6LINE_NOTSELECT,
        ID_LIST,
        ID_SLIST,
        ID_SLIST_2LINE,
        ID_SLIST_4LINE,
        ID_SLIST_6LINE,
        ID_VSCROLLBAR, // args: rows, visible rows, the kind of the selection that moves along
        ID_VSCROLLBAR_2LINE,
        ID_VSCROLLBAR_4LINE,
        ID_VSCROLLBAR_6LINE,
        ID_VSCROLLBTN,
        ID_VSCROLLBTN_2LINE,
        ID_VSCROLLBTN_4LINE,
        ID_VSCROLLBTN_6LINE,
        ID_UNMARKER,
        ID_CAMERA,
        ID_ARROW,
        ID_ARROW_CLICK,
        ID_ARROW_UD,
        ID_BUILD_SELECTMARK,
        ID_BUILD_CLOSEMARK,
        ID_TRACKBAR, // dragCell: the track and its number of cells
        ID_PLUS,
        ID_MINUS,
        ID_OVER,
        ID_ARROWPRESS,
        ID_NOTES,
        ID_RECT,
        ID_RECT_NOTSELECT,
        ID_TOPBAR,
        ID_TOWN_GETCHANCE,
        ID_TOWN_VACANT,
        ID_DEBUG,
        ID_SKIP,
        ID_DIALOG,
        ID_HITTEST,
        ID_SLOW,
        ID_CAPTCHA,
        ID_HIDE,
        ID_END,
    };

    // Kinds of values.
    enum Values {
        VALUE_KEY = 1 << 16, // presses the key, also among extendValues and where an id expects a kind
        VALUE_SELECT = 2 << 16,
        VALUE_SELMENU = 3 << 16,
        VALUE_SCROLL = 4 << 16,
        VALUE_BUILDCATEGORY = 5 << 16,
        VALUE_QUALITY = 6 << 16,
        VALUE_GAMESPEED = 7 << 16,
        VALUE_BGM_VOLUME = 8 << 16,
        VALUE_SE_VOLUME = 9 << 16,
        VALUE_CURRENCY = 10 << 16,
        VALUE_ORIENTATION = 11 << 16,
        VALUE_PAGE = 12 << 16,
        VALUE_VALUE1 = 13 << 16,
        VALUE_VALUE2 = 14 << 16,
        VALUE_VALUE3 = 15 << 16,
        VALUE_SELECT2 = 16 << 16,
        VALUE_CLERK_WORKPOLICY1 = 17 << 16,
        VALUE_CLERK_WORKPOLICY2 = 18 << 16,
        VALUE_CLERK_WORKPOLICY3 = 19 << 16,
        VALUE_CLERK_WORKPOLICY4 = 20 << 16,
        VALUE_CLERK_WORKPOLICY5 = 21 << 16,
        VALUE_MAPINDEX = 22 << 16,
        VALUE_MAPINDEX_TOPBAR = 23 << 16,
        VALUE_REPORT = 24 << 16,
        VALUE_MINIMENU_STATE = 25 << 16,
        VALUE_MINIMENU_INDEX = 26 << 16,
        VALUE_GETCHANCE = 27 << 16,
        VALUE_VACANT = 28 << 16,
        VALUE_RETURN_MAINSTATE = 29 << 16,
        VALUE_WALL = 30 << 16,
        VALUE_BUILDWINDOW_MAPINDEX = 31 << 16,
        VALUE_PAGE2 = 32 << 16,
        VALUE_PAGE3 = 33 << 16,
        VALUE_PRESS_FAQ = 34 << 16,
        VALUE_PRESS_INSTALL_BONUS = 35 << 16,
    };

    // The pictures of buttons and marks; those with L are their pressed forms.
    enum Pictures {
        TEX_LEFT_ARW,
        TEX_RIGHT_ARW,
        TEX_LEFT_ARW_L,
        TEX_RIGHT_ARW_L,
        TEX_MINUS,
        TEX_PLUS,
        TEX_MINUS_L,
        TEX_PLUS_L,
        TEX_MARKER_LEFT,
        TEX_MARKER_CENTER,
        TEX_MARKER_RIGHT,
        TEX_TRACK_BAR,
        TEX_NOTES,
        TEX_UP_ARW,
        TEX_DOWN_ARW,
        TEX_UP_ARW_L,
        TEX_DOWN_ARW_L,
        TEX_SELECT_BUILDMARK,
    };

    GameView();
    ~GameView() override;
    const char* ClassName() const override { return "GameView"; }
    static Ptr<GameView> GetInstance() { return instance_; } // none before the surfaces are made

    // --- Areas. Each answers the area, or none where nothing was registered.
    using Area = Ptr<TouchComponent>;
    using Option = Ptr<TouchOption>;
    static Area AddTouch(int id, int value = 0, Option option = nullptr); // the whole view
    static Area AddTouch(int id, Option option) { return AddTouch(id, 0, option); }
    static Area AddTouch(Graphics& g, int id, int x, int y, int w, int h, int value = 0, Option option = nullptr);
    // These draw what is touched: a part of an image, or the frame of an animation by the view's own picture for the id.
    static Area AddTouch(Graphics& g, int id, Ptr<Image> image, int x, int y, int u, int v, int w, int h, int value = 0,
                         Option option = nullptr);
    static Area AddTouch(Graphics& g, int id, int x, int y, const Seb& seb, int frame, int value = 0, Option option = nullptr);
    // For pictures of the world, which are drawn before the screens: registered by AddDelayTouches.
    static void AddTouchDelay(Graphics& g, int id, int x, int y, const Ref<Seb>& seb, int frame, int value, Option option);
    static void AddDelayTouches(Graphics& g);

    // --- Values of the top screen, or of another one
    static int Get(int type);
    static void Set(int value, Ptr<const TouchComponent> area) { Set(KindOf(value), NumberOf(value), area); }
    static void Set(int type, int value, Ptr<const TouchComponent> area);
    static int Get(TouchValueAccessor& screen, int type) { return screen.GetTouchValue(KindOf(type), 0); }
    static void Set(TouchValueAccessor& screen, int value, Ptr<const TouchComponent> area) {
        Set(screen, KindOf(value), NumberOf(value), area);
    }
    static void Set(TouchValueAccessor& screen, int type, int value, Ptr<const TouchComponent> area);

    // --- The mark of the first touch on a row; the second one on the same row decides
    static bool CheckMarker(int id, int value) { return CheckMarker(TouchComponent::GetKey(id, value)); }
    static bool CheckMarker(std::int64_t key) { return instance_ && instance_->markComponentKey_ == key; }
    static void ClearMarker();

    // --- Drawing
    static void Load(const JarInflater& jar);
    void DrawImage(Graphics& g, int id, int x, int y, int frame, int value); // what stands for areas with this id, if anything
    void DrawImage(Graphics& g, float x, float y, int picture);
    void DrawScaledImage(Graphics& g, float x, float y, float w, float h, int picture);
    struct Thumb {
        int top, height;
    };
    static std::optional<Thumb> DrawVerticalScroll(Graphics& g, int x, int y, int w, int h, int value, int maximum,
                                                   int largeChange);
    CameraPoint buildSelectMark_;  // where the mark over the cursor was drawn last
    static constexpr int EDGE = 1; // who fills the view draws so much further right and down: the window may end within a unit
    static float WorldScale();     // by which the shown map view zooms the world's picture
    static int GetSideSoftWidth(); // what the soft keys cover at each side of the view, in its units
    static bool IsSideMode();      // the soft keys lie over the view

    // Never none. The picture swells and fades over the place where it stands; -1 for the kinds that draw something else.
    Ptr<TouchEffect> AddEffect(int id, int x, int y, int picture, Ptr<const TouchComponent> area);

    void Draw(Graphics& g) override;
    void EndTouchRegist(Graphics& g) override;
    void OnTouchEvent(TouchEvent& e) override;
    bool IsGameSurface() override { return true; }
    void RotateClear() override { ClearMarker(); }
    void OnKeyDown(int /*key*/) override { ClearMarker(); }
    using SurfaceBase::OnKeyDown;

private:
    // How the areas of an id behave (GameView_Ids.cpp).
    struct Behaviour {
        int id;
        Padding margin; // by which the area exceeds what was drawn
        bool separates; // two of them share no place
        bool stays;     // inside the view
        void (GameView::*onTouch)(TouchEvent& e);
    };
    static const std::array<Behaviour, ID_END> BEHAVIOURS;

    struct Marker { // the frame of a marked area, drawn when all areas are known
        Box area;
        float scale;
    };
    struct DelayedTouch {
        int id, x, y;
        Ref<Seb> seb;
        int frame, value;
        std::optional<TouchOption> option; // its own: the world is painted before the records of a repaint are handed out
    };

    // GameView.cpp
    Area Regist(Ptr<Graphics> g, int id, Box area, int value, Option option, float worldScale = 1);
    Box AddMargin(int id, const Box& area, int value, Option& option);
    Box Limit(const Box& area, float scale) const;
    void Separate(TouchComponent& area) const;
    static Ref<FormBase> TopForm();

    // GameView_Touch.cpp
    void OnNothing(TouchEvent&) {}
    void OnTitleMenu(TouchEvent& e);
    void OnArrowClick(TouchEvent& e);
    void OnSign(TouchEvent& e);
    void OnArrow(TouchEvent& e);
    void OnArrowUpDown(TouchEvent& e);
    void OnCommand(TouchEvent& e);
    void OnChoice(TouchEvent& e);
    void OnMainMenu(TouchEvent& e);
    void OnRow(TouchEvent& e);
    void OnOver(TouchEvent& e);
    void ClickKey(const TouchEvent& e);
    void OnKeyClick(TouchEvent& e);
    void OnKeyPress(TouchEvent& e);
    void OnKeyAtOnce(TouchEvent& e);
    void OnKeyRelease(TouchEvent& e);
    void OnUnmarker(TouchEvent& e);
    void OnTrackBar(TouchEvent& e);
    void OnDeveloperKey(TouchEvent& e);
    void OnDeveloperSwitch(TouchEvent& e);
    void PressArrow(const TouchComponent& area);
    void ShowArrow(const TouchComponent& area, int key);
    bool MarkOrPass(const TouchComponent& area);

    // GameView_Scroll.cpp
    Box DrawScrollBar(Graphics& g, int id, const Box& area, int value, TouchOption& option);
    void FinishLists();
    void AddScrollButtons(const TouchComponent& first, const TouchComponent& last, const TouchComponent& bar);
    void MoveList(const TouchComponent& bar, int rows);
    void OnScrollBar(TouchEvent& e);
    void OnScrollButton(TouchEvent& e);
    void BeginSwipe(const TouchEvent& e);
    Area FindScrollBar() const;
    bool IsShortTouch() const; // so far
    bool IsSwipe(const TouchEvent& e) const;
    void Swipe(const TouchEvent& e);

    // GameView_Draw.cpp
    Box DrawControl(Graphics& g, int id, const Box& area, int value, Option& option);
    Box DrawTrackBar(Graphics& g, const Box& area, int value, const TouchOption& option);
    void DrawLight(Graphics& g, const Box& area, int value, const TouchOption& option);
    void DrawMarkers(Graphics& g);
    void DrawForDevelopers(Graphics& g);

    inline static Ptr<GameView> instance_;
    static std::array<Ref<Image>, 2> images_;

    std::int64_t markComponentKey_ = -1;
    int markComponentFrame_ = 0, loopFrame_ = 0;
    bool addScrollMargin_ = false; // the last scroll bar asked for wider rows in the lists after it
    struct Swiped {                // the row of a list with a bar on which the last touch began
        int y = 0, height = 0;     // none: 0
        int frame = 0;
    } swiped_;
    std::vector<DelayedTouch> delayTouches_;
    std::vector<Marker> markers_;
    Font font_;
};

} // namespace lumistra
