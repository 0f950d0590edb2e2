#pragma once
// One screen of the program. It lies on the stack of the form manager, which calls it; a screen overrides what it needs:
//
//     #include "app/FormBase.h"
//     #include "app/FormManagerBase.h"
//     #include "graphics/context/Graphics.h"
//     #include "graphics/screen/Canvas.h"
//
//     class RulesForm : public FormBase {
//     public:
//         RulesForm() : FormBase(17) {}
//         const char* ClassName() const override { return "RulesForm"; }
//         bool Update() override {
//             if (Canvas::GetInstance().CheckKeyPulse(Canvas::KEY_SELECT)) Pop();
//             return true;
//         }
//         void Draw(Graphics& g) override { g.DrawString("...", 10, 10); }
//     };
//     FormManagerBase::GetInstance()->Push(New<RulesForm>());

#include "core/Ref.h"
#include "core/Utf8.h"
#include "graphics/screen/IComponentContainer.h"
#include "input/surface/TouchValueAccessor.h"

#include <array>
#include <atomic>
#include <optional>
#include <string>
#include <vector>

namespace lumistra {

class FormManagerBase;
class Graphics;
struct AppEvent;

class FormBase : public Object, public IComponentContainer, public TouchValueAccessor {
public:
    // Ids of the framework's own screens. Those of a game are small numbers, or 900 and above.
    static constexpr int FORMID_CONTROLLER = 200, FORMID_LANGUAGESELECT = 201, FORMID_GAMEOVER = 202, FORMID_DIALOG = 203,
                         FORMID_SPLASH = 204, FORMID_TROPHY = 205, FORMID_SOCIAL = 206, FORMID_TROPHY_MANAGER = 207,
                         FORMID_GRAPHICS_FONT = 208, FORMID_ACCOUNT_DELETE = 209, FORMID_REVIEW = 210;
    // Controller buttons.
    static constexpr int JOYIDX_A = 0, JOYIDX_B = 1, JOYIDX_X = 2, JOYIDX_Y = 3, JOYIDX_END = 4;

    explicit FormBase(int id) : id_(id) {}
    ~FormBase() override;

    // The class by its plain name, and the screen as error reports tell it.
    virtual const char* ClassName() const = 0;
    virtual std::string ToString() const { return ClassName(); }

    // --- What the manager calls. False from Init and Finish: not done yet, call again later.
    virtual bool Init() { return true; }   // after the push
    virtual void Draw(Graphics&) {}        // at every picture in which the form shows
    virtual bool Update() { return true; } // once a frame or more while it is the top form; false asks for another one at once
    virtual bool Resume() { return true; }
    virtual void Suspend() {}
    virtual bool Finish() { return true; } // before it leaves the stack

    // True: consumed, the forms below are not asked.
    virtual bool ProcessEvent(const AppEvent&) { return false; }
    virtual bool ProcessBackKey() { return !CheckMainWindow(); }

    // A main window, as every form of a game is by default, is always drawn; any other only on top, or below forms that show it.
    virtual bool CheckMainWindow() const;
    virtual bool IsFilledScreen() const { return CheckMainWindow(); }
    virtual bool IsShowLowerForm() const { return false; }

    // The settings behind the touch areas that the form drew.
    int GetTouchValue(int /*type*/, int /*index*/) override { return 0; }
    void SetTouchValue(int /*type*/, int /*value*/) override {}
    virtual int DoGetTouchValue(int type, int index) { return GetTouchValue(type, index); }
    virtual void DoSetTouchValue(int type, int value) { SetTouchValue(type, value); }

    int GetId() const { return id_; }
    int GetProcessMode() const { return formProcMode_; } // FormManagerBase::MODE_*
    void SetProcessMode(int mode) { formProcMode_ = mode; }
    bool CheckUsable() const; // on the stack, and not leaving it
    bool IsAlive() const;

    bool Push(const Ref<FormBase>& form); // right above this one
    bool Pop();                           // this one

    // Requests the labels of the soft keys, which show after the update. None is no label, an empty text a blank one.
    void SetSoftLabel(const OptText& left, const OptText& right, const OptText& soft3 = {}, const OptText& soft4 = {});
    const OptText& GetLeftSoftLabel() const { return softLabels_[0]; }
    const OptText& GetRightSoftLabel() const { return softLabels_[1]; }
    const OptText& GetSoftLabel3() const { return softLabels_[2]; }
    const OptText& GetSoftLabel4() const { return softLabels_[3]; }

    // Frames a second while the form is on top, -1 the manager's; updates a second, -1 one a frame. With frame skip it
    // catches up on updates when frames come late.
    void SetFrameRate(int frameRate, int updateFrameRate, bool frameSkip);
    void SetFrameRate(bool frameSkip) { frameSkip_ = frameSkip; }

    // The form's own components, and after them those that float over all forms.
    const std::vector<Ref<UIComponent>>& Components() const override { return components_; }
    void UpdateComponents();
    void DrawComponents(Graphics& g);
    void DrawComponents(Graphics& g, int layer) { DrawComponents(g, layer, layer); }
    void DrawComponents(Graphics& g, int beginLayer, int lastLayer);

    // The key that a controller button stands for; none right after its hint was cancelled.
    int GetJoystickKeycode(int button) const;
    void SetJoystickKeycode(int button, int keyCode);
    int GetJoystickAKeycode() const { return joystick_[JOYIDX_A].keyCode; }
    int GetJoystickBKeycode() const { return joystick_[JOYIDX_B].keyCode; }
    int GetJoystickXKeycode() const { return joystick_[JOYIDX_X].keyCode; }
    int GetJoystickYKeycode() const { return joystick_[JOYIDX_Y].keyCode; }
    void SetJoystickAKeycode(int keyCode) { SetJoystickKeycode(JOYIDX_A, keyCode); }
    void SetJoystickBKeycode(int keyCode) { SetJoystickKeycode(JOYIDX_B, keyCode); }
    void SetJoystickXKeycode(int keyCode) { SetJoystickKeycode(JOYIDX_X, keyCode); }
    void SetJoystickYKeycode(int keyCode) { SetJoystickKeycode(JOYIDX_Y, keyCode); }
    void SetAutoCancelJoystick(int button);

    // A form of the form editor; the classes derived from that one say so themselves.
    virtual bool IsSubFormEx() const;

protected:
    void Add(const Ref<UIComponent>& component, DisplayModes mode, int layer) override;
    void Drop(const UIComponent& component) override;
    std::vector<Ref<UIComponent>> All(const Test& test) const override;

private:
    friend class FormManagerBase;

    void MoveOn(int from, int to) { formProcMode_.compare_exchange_strong(from, to); } // unless it is elsewhere by now

    struct JoystickButton {
        int keyCode = 0, cancelFrame = 0;
        bool isAssigned = false;
    };

    const int id_;
    std::array<OptText, 4> softLabels_{"", "", std::nullopt, std::nullopt};
    std::atomic<int> formProcMode_{0};
    Ptr<FormManagerBase> formManager_;
    int continuousUpdate_ = 0; // update steps in a row as the top form, for a look in the debugger
    int frameRate_ = -1, updateFrameRate_ = -1;
    bool frameSkip_ = false;
    std::vector<Ref<UIComponent>> components_;
    std::array<JoystickButton, JOYIDX_END> joystick_ = DefaultJoystick();

    static std::array<JoystickButton, JOYIDX_END> DefaultJoystick();
};

} // namespace lumistra
