#pragma once
// A named part of a form that is updated and drawn with it. So far it knows only its place among the others.

#include "core/Ref.h"
#include "graphics/screen/IComponentContainer.h"
#include "input/keys/Keypad.h"
#include "input/surface/TouchValue.h"

#include <string>
#include <utility>
#include <vector>

namespace lumistra {

class FormBase;
class Graphics;

enum class KeyInputModes {
    Disable = 0,
    Modeless = 1,
    Modal = 2 // takes the keys for itself
};

class UIComponent : public Object {
public:
    explicit UIComponent(std::string name) : Name(std::move(name)) {}

    virtual const char* ClassName() const { return "UIComponent"; }

    virtual void Update() {}
    virtual void Draw(Graphics&) {}

    // The settings behind the touch areas that the component drew.
    TouchValue DoGetTouchValue(int /*type*/, int /*index*/) { return 0; }
    bool DoSetTouchValue(int /*type*/, int /*value*/) { return false; }
    inline static Weak<UIComponent> Current; // that is being drawn or updated

    bool Visible() const { return visible_; }
    void SetVisible(bool visible) { visible_ = visible; }
    bool Enable = false; // takes keys and touches
    KeyInputModes KeyInputMode = KeyInputModes::Disable;
    Ptr<Keypad> GetKeypad() { return KeyInputMode == KeyInputModes::Modal ? &keypad_ : nullptr; }

    // The container tells the component that it holds it, or no longer does.
    void InvokeAddComponent(Ptr<IComponentContainer> container) { ParentContainers.push_back(container); }
    void InvokeRemoveComponent(Ptr<IComponentContainer> container) { std::erase(ParentContainers, container); }

    std::string Name;
    Ptr<FormBase> Form;
    DisplayModes DisplayMode = DisplayModes::Form, DefaultDisplayMode = DisplayModes::Form;
    int Layer = 0, DefaultLayer = 0;
    std::vector<Ptr<IComponentContainer>> ParentContainers;

private:
    Keypad keypad_{Ptr<const UIComponent>(this)};
    bool visible_ = true;
};

} // namespace lumistra
