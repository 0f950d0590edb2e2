#pragma once
// Base of the framework's own screens. A touch area tells which setting it changes: the upper half of its value is the kind of
// the setting, the lower half the new value. Lifting the finger from a command area also presses the select key, so that the
// screen decides in one way, whatever the player uses.

#include "app/FormBase.h"
#include "base/Size.h"
#include "core/Ref.h"
#include "core/Rgb.h"
#include "input/surface/TouchOption.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class Canvas;
class IApplication;
class SurfaceBase;
class TouchComponent;
class TouchEvent;

class LibraryFormBase : public FormBase {
public:
    static constexpr int ID_DLGCMD = 2, ID_ARROW = 18, ID_SWITCH = 31; // of touch areas; a modal form has no arrows
    static constexpr int VALUE_KEY = 0x10000, VALUE_SELECT = 0x20000, VALUE_BOOL = 0x50000; // kinds of settings

    // A modal one keeps all touches from the game's view.
    explicit LibraryFormBase(int id, bool isModal = false) : FormBase(id), isModal_(isModal) {}

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;
    int GetTouchValue(int type, int index) override;
    void SetTouchValue(int type, int value) override;

protected:
    // While this is the top form it hears of touches before the game's view does. False: the view does not hear of this one.
    virtual bool OnTouchEvent(TouchEvent& e);
    void OnTouchDlgCmd(int type, int v, const TouchEvent& e); // chooses, and confirms when the finger is lifted
    void OnTouchArrow(int type, int v, const TouchEvent& e);

    // Changes a setting of the top form, or of another one, and those that the area changes with it.
    void Set(int value, Ptr<const TouchComponent> c) const;
    static void Set(TouchValueAccessor& va, int type, int value, Ptr<const TouchComponent> c);
    int Get(int type) const;
    static Ref<FormBase> GetTouchValueAccessor();
    static int GetKey(const TouchComponent& c, int defaultKey);
    // The key, or the soft key that shows the label, went down. With 0 for the key, only the soft key counts.
    bool IsPushSoftLabel(std::string_view softlabel, int key) const;
    // Two arrow keys move a choice, from the last one on to the first and back. True when it has moved.
    static bool Step(int& choice, int count, int backKey, int onKey);

    // Only while the form that draws is the top one.
    static void AddTouch(int ID, int x, int y, int w, int h, int value = 0, Ptr<TouchOption> option = nullptr);
    static void AddTouch(Graphics& g, int ID, int x, int y, int w, int h, int value = 0, Ptr<TouchOption> option = nullptr);
    static void AddTouch(int ID, Ptr<TouchOption> option = nullptr); // the whole screen

    // --- The look of the framework's screens
    static constexpr int TEXT_COLOR = Rgb(0x2C150A), SELECTED_COLOR = Rgb(0x30B5EC), TITLE_COLOR = Rgb(0xFAFAE1);
    static constexpr int TITLE_HEIGHT = 24;      // of a window, whose content begins below
    static SizeF GetScreenSize();                // the whole screen in the form's own pixels
    static SizeF GetViewSize(const Graphics& g); // the game's view, which may be smaller
    static void DrawWindow(Graphics& g, float x, float y, int width, int height,
                           std::string_view title); // the frame lies outside
    static void DrawButton(Graphics& g, std::string_view label, float x, float y, int width, bool isSelected);
    // A row of buttons around the place where a single one begins. Touches choose among them; a single one is touched anywhere.
    static constexpr int BUTTON_PADING = 6;                           // between two of them
    static constexpr int BUTTON_REACH = 12, BUTTON_TOUCH_HEIGHT = 40; // the touch area begins above a button
    void DrawButtonRow(Graphics& g, const std::vector<std::string>& labels, int x, int y, int width, int touchId) const;

    static std::string LT(std::string_view text);
    static std::string LT(std::string_view text, std::string_view arg);
    static std::string LT(std::string_view text, std::int64_t arg) { return LT(text, std::to_string(arg)); }
    static std::string Replace(std::string_view text, std::string_view arg);
    static std::string Replace(std::string_view text, std::string_view oldStr, std::string_view newStr);

    static Canvas& GetCanvas();

    const bool isModal_;
    Ptr<IApplication> app_;
    Ptr<SurfaceBase> view_;     // the game's main view, if there is one
    int update_ = 0, draw_ = 0; // how often each was called
    int select_ = 0;
};

} // namespace lumistra
