#pragma once
// Base of every screen of the game: what they all reach for, windows and buttons, and the settings that touches change.

#include "app/FormBase.h"
#include "core/Array.h"
#include "core/Box.h"
#include "core/Ref.h"
#include "game/draw/TextDrawing.h"
#include "world/tables/Names.h"

#include <functional>
#include <string>
#include <string_view>

namespace lumistra {

class Canvas;
class FormManager;
class GamePad;
class GameView;
class IApplication;
class TouchEvent;

class MyFormBase : public FormBase, public TextDrawing {
public:
    explicit MyFormBase(int id) : FormBase(id) {}

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;
    // Hears of touches before the view acts on them. False: the screen has dealt with it.
    virtual bool OnTouchEvent(TouchEvent&) { return true; }

    // --- Settings by the kind of a touch value (GameView::VALUE_). Screens answer their own kinds and pass on the others.
    int GetTouchValue(int type, int index) override;
    void SetTouchValue(int type, int value) override;

    // --- Screens above this one
    using FormBase::Push;
    bool Push(std::string_view text); // a message
    bool Push(std::string_view text, std::string_view cmds,
              int defaultSelect = 0); // a question, kept in dialog_; tabs between answers
    using FormBase::Pop;
    bool Pop(int result);
    Ref<SubForm> dialog_;
    int result_ = -1; // what the screen tells its opener

    bool Active() const;    // on top, and the player is at the window
    bool IsTopForm() const; // it or another form with its id; for windows, SubForm asks for their number
    static bool Check(int flag, int bit) { return (flag & bit) != 0; }

    // --- A window that tells where its parts lie (menu/Settings.cpp). Others are drawn with WindowDrawing and WindowTools.
    enum { WNDFLAG_LEFT_ARW = 1, WNDFLAG_RIGHT_ARW = 2, WNDFLAG_BOX = 4 }; // the arrows are never drawn
    static constexpr int TITLE_HEIGHT = 16;
    enum WindowSides { // the right and the lower edge belong to the window
        WNDRET_TOP,
        WNDRET_RIGHT,
        WNDRET_BOTTOM,
        WNDRET_LEFT,
        WNDRET_WIDTH,
        WNDRET_HEIGHT,
        WNDRET_BOX_TOP,
        WNDRET_BOX_RIGHT,
        WNDRET_BOX_BOTTOM,
        WNDRET_BOX_LEFT,
        WNDRET_BOX_WIDTH,
        WNDRET_BOX_HEIGHT,
        WNDRET_BOX_END,
    };
    using WindowLayout = Ints<WindowSides, WNDRET_BOX_END>;
    struct BoxSpace { // between the window and its inner box
        int side = 0, top = 0, bottom = 0;
    };
    // With more than one page, the title tells which it is.
    const WindowLayout& DrawWindow(Graphics& g, int width, int height, std::string_view title, const BoxSpace& space, int flag,
                                   int page = 0, int pageMax = -1);
    // Instead of the bar below it, its body reaches lower.
    const WindowLayout& DrawWindow_notBtmBar(Graphics& g, int width, int height, std::string_view title, const BoxSpace& space,
                                             int flag, int page = 0, int pageMax = -1);
    WindowLayout drawWindow_tmp; // of the window that was drawn last
    static constexpr int GetBoxHeaderY(int boxTop) { return boxTop - 16; }
    static constexpr int GetBoxFooterY(int boxBottom) { return boxBottom + 4; }

    // --- Buttons in the view, as that for the speed (map/MapHud.cpp). Those of windows are in WindowTools.
    struct TouchCommand {
        int id; // GameView::ID_DLGSEL, ID_KEYCLICK or ID_KEYPRESS; any other registers nothing
        int value;
        bool mark = false;   // false: the whole rectangle lights up
        bool narrow = false; // without a margin
        int extra = 0;       // DLGSEL: a further touch value; KEYCLICK: 0 for the top priority; KEYPRESS: flags of the area
    };
    static TouchCommand Click(int keyID, bool narrow = false, bool mark = false, int extra = 0);
    static void AddTouch(Graphics& g, const Box& area, const TouchCommand& command);

    // Shrinks towards the middle of its lower edge while touched, is dim while not active. Its functions get Draw's object.
    class Button {
    public:
        std::function<Box(int object)> area_;
        std::function<void(Graphics& g, float x, float y, int object)> render_;
        std::function<void(bool& active, bool& highlight, int object)> active_;

        Box Draw(Graphics& g, float x, float y, const TouchCommand& command, int object, bool touchRegist = true) const;
    };

protected:
    static std::string WithPage(std::string_view title, int page, int pageMax);

    // Set by Init.
    Ptr<IApplication> app_;
    Ptr<AppData> apdat_;
    Ptr<UserData> udat_;
    Ptr<Canvas> canvas_;
    Ptr<FormManager> formMan_;
    Ptr<GameView> view_;
    Ptr<GamePad> pad_;
    int update_ = 0, draw_ = 0; // calls so far

private:
    static int OffsetY(int height);
    const WindowLayout& Layout(Graphics& g, int width, int height, int offsetY, int below, const BoxSpace& space, int flag);
    static void SetOrientation(int value);
};

} // namespace lumistra
