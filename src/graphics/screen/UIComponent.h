#pragma once
// A named part of a form, or of another component, that is updated and drawn with it. A component overrides what it needs:
//
//     class Lamp : public UIComponent {
//     public:
//         Lamp() : UIComponent("lamp") { Enable = true; }
//         const char* ClassName() const override { return "Lamp"; }
//         void OnDraw(Graphics& g, float x, float y, float width, float height) override { g.FillRect(x, y, width, height); }
//     };
//     form.AddComponent(New<Lamp>())->SetPosition(10, 10, 40, 20);
//
// It lives until its last container lets it go. It can draw into an offscreen picture of its own.

#include "base/Point.h"
#include "base/Size.h"
#include "core/Ref.h"
#include "graphics/screen/HostComponent.h"
#include "graphics/screen/IComponentContainer.h"
#include "graphics/screen/Offscreen.h"
#include "graphics/screen/UIOffscreen.h"
#include "input/keys/Keypad.h"
#include "input/surface/TouchValue.h"

#include <any>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace lumistra {

class FormBase;
class Graphics;
class SurfaceBase;
class TouchEvent;

enum class KeyInputModes {
    Disable = 0,
    Modeless = 1,
    Modal = 2 // takes the keys for itself
};

class UIComponent : public Object, public IComponentContainer {
public:
    using PreUpdateDelegate = std::function<void(UIComponent&)>;
    using PreDrawDelegate = std::function<void(UIComponent&, Graphics&, Ptr<SurfaceBase>)>;

    explicit UIComponent(std::string name);
    ~UIComponent() override;

    virtual const char* ClassName() const { return "UIComponent"; }

    // --- What a component overrides
    virtual void OnPreUpdate() {}
    virtual void OnUpdate() {} // while it is enabled, visible, and was drawn at least once
    virtual void OnPreDraw(Graphics&, Ptr<SurfaceBase>) {}
    virtual void OnDraw(Graphics&, float /*x*/, float /*y*/, float /*width*/, float /*height*/) {}
    virtual void PositionChanged() {}
    virtual void SizeChanged() {}
    virtual void VisibleChanged() {}
    virtual void OnAddComponent(IComponentContainer& /*parent*/) {}
    virtual void OnRemoveComponent(IComponentContainer& /*parent*/) {}
    virtual void OnDispose() {}
    virtual bool OnTouchEvent(TouchEvent&) { return true; }
    virtual TouchValue GetTouchValue(int /*type*/, int /*index*/) { return 0; }
    virtual bool SetTouchValue(int /*type*/, int /*value*/) { return false; }
    // The layers of its offscreen picture
    virtual void OnOffscreenLayout(Offscreen::Layout&) {}
    virtual void OnStaticRender(Graphics&, Offscreen&) {}
    virtual void OnPreDynamicRender(Graphics&, Offscreen&) {}
    virtual void OnDynamicRender(Graphics&, Offscreen&) {}

    // --- What its container calls
    void Update(bool forceUpdate = false);
    void Draw(Graphics& g);
    void Draw(Graphics& g, float x, float y, float width, float height); // at a place that it keeps
    void InvokeAddComponent(Ptr<IComponentContainer> container);
    void InvokeRemoveComponent(Ptr<IComponentContainer> container);
    void Forget(Ptr<IComponentContainer> container); // it is gone

    // Leaves its containers. A component to keep stays as it is otherwise, until all those are disposed.
    void Dispose();
    bool IsDispose() const { return isDispose_; }
    void SetKeep(bool keep);
    bool Keep() const { return keep_; }
    static void RemoveKeepComponents();

    // --- Children
    const std::vector<Ref<UIComponent>>& Components() const override { return components_; }

    // --- Place and look
    const PointF& Position() const { return position_; }
    const SizeF& Size() const { return size_; }
    void SetPosition(const PointF& position);
    void SetSize(const SizeF& size);
    void SetPosition(float x, float y, float width, float height);
    bool Visible() const { return visible_; }
    void SetVisible(bool visible);
    int Alpha = 255;
    int BackColor = 0, ForeColor = 0; // packed; the first clears the offscreen picture
    bool Origin = true;               // false: drawn from the surface's corner, wherever its container is

    // --- Keys and touches
    bool Enable = false; // takes part in updates, keys and touches
    KeyInputModes KeyInputMode = KeyInputModes::Disable;
    Ptr<Keypad> GetKeypad() { return KeyInputMode == KeyInputModes::Modal ? &keypad_ : nullptr; }
    bool DoTouchEvent(TouchEvent& e) { return !Enable || OnTouchEvent(e); }
    // The settings behind the touch areas that the component drew.
    TouchValue DoGetTouchValue(int type, int index) { return IsActive() ? GetTouchValue(type, index) : TouchValue(0); }
    bool DoSetTouchValue(int type, int value) { return IsActive() && SetTouchValue(type, value); }

    inline static Weak<UIComponent> Current; // that is being drawn or updated

    // --- Its offscreen picture. Components of the top form draw theirs in every frame, others when they are asked to.
    UIOffscreen& GetOffscreen() { return offscreen_; }
    void Refresh(bool dynamicOnly = false);
    inline static bool RefreshLock = false; // nobody is asked
    bool RenderEnable = true;
    void SetBlur(bool blur);
    bool GetBlur() const;
    Offscreen::Layout OffscreenLayout();
    bool StaticRender(Graphics& g, Offscreen& offscreen);
    bool DynamicRender(Graphics& g, Offscreen& offscreen);

    std::string Name;
    Ptr<FormBase> Form; // to which it belongs, directly or through its parents
    Ptr<UIComponent> Parent;
    DisplayModes DisplayMode = DisplayModes::Form, DefaultDisplayMode = DisplayModes::Form;
    int Layer = 0, DefaultLayer = 0;
    std::vector<Ptr<IComponentContainer>> ParentContainers;
    std::any Tag, Option; // the owner's
    PreUpdateDelegate PreUpdate;
    PreDrawDelegate PreDraw;
    std::unique_ptr<HostComponent> HostObject; // in the editor, while a container holds it
    static void AddComponentHierarchy(UIComponent& component);

protected:
    void Add(const Ref<UIComponent>& component, DisplayModes mode, int layer) override;
    void Drop(const UIComponent& component) override;
    std::vector<Ref<UIComponent>> All(const Test& test) const override;

private:
    bool IsActive() const { return Enable || Current == this; }
    bool IsOfTopForm() const;
    bool IsRenderNeeded(const Offscreen& offscreen) const;
    void DrawContent(Graphics& g, float x, float y, float width, float height);

    PointF position_;
    SizeF size_;
    bool visible_ = true, keep_ = false, isDispose_ = false;
    int drawCall_ = 0;
    Keypad keypad_{Ptr<const UIComponent>(this)};
    std::vector<Ref<UIComponent>> components_;

    UIOffscreen offscreen_{*this};
    enum class Refreshes { None, Dynamic, All } refresh_ = Refreshes::None; // what was asked for
    bool forceRender_ = false;
};

} // namespace lumistra
