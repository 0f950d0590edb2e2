/*
 * Holds a tree of components and runs its frames. Children are held by reference, and their links
 * back up to parent, form and containers are cleared through Forget or Dispose. Losing the last
 * container disposes a component and its children, unless it is kept. Update and Draw both pass
 * from a component to its children, and drawCall_ ties them together: without force, OnUpdate
 * waits until the component has been drawn. While either runs, Current names the component at
 * work.
 */
#include "graphics/screen/UIComponent.h"

#include "app/FormBase.h"
#include "app/FormManagerBase.h"
#include "core/Finally.h"
#include "core/Lasting.h"
#include "graphics/context/Graphics.h"
#include "graphics/fonts/Font.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/SurfaceManagerBase.h"
#include "input/surface/TouchBlock.h"
#include "services/Config.h"

#include <algorithm>
#include <utility>

namespace lumistra {

constexpr auto& KeptComponents = Only<std::vector<Ref<UIComponent>>, UIComponent>;

UIComponent::UIComponent(std::string name) : Name(std::move(name)) {}
UIComponent::~UIComponent() {
    // Children may outlive this object through other references, so their links to it are cleared
    // here. This does not dispose them.
    for (const Ref<UIComponent>& component : components_) component->Forget(this);
}

// --- The tree

// A parent belongs to its form before it gets children that float or have a picture.
void UIComponent::Add(const Ref<UIComponent>& component, DisplayModes mode, int layer) {
    // The nearest ancestor with a form decides, as the own Form may still be null. A floating
    // component goes to that form and never enters components_; without a form it is stored here
    // like the others.
    Ptr<const UIComponent> owner = this;
    while (owner && !owner->Form) owner = owner->Parent;
    const Ptr<FormBase> form = owner ? owner->Form : nullptr;
    if (mode == DisplayModes::Float && form) {
        form->AddComponent(component, mode, layer);
        return;
    }
    component->DisplayMode = mode;
    component->Layer = layer;
    components_.push_back(component);
    // Both links are set before InvokeAddComponent, so OnAddComponent can already read them.
    component->Parent = this;
    component->Form = form;
    component->InvokeAddComponent(this);
}
void UIComponent::Drop(const UIComponent& component) {
    std::erase_if(components_, [&](const Ref<UIComponent>& each) { return each.Get() == &component; });
}
std::vector<Ref<UIComponent>> UIComponent::All(const Test& test) const {
    std::vector<Ref<UIComponent>> found;
    std::ranges::copy_if(components_, std::back_inserter(found), [&](const auto& component) { return test(*component); });
    return found;
}

void UIComponent::InvokeAddComponent(Ptr<IComponentContainer> container) {
    AddComponentHierarchy(*this);
    ParentContainers.push_back(container);
    OnAddComponent(*container);
    offscreen_.ResetOffscreen();
}
void UIComponent::InvokeRemoveComponent(Ptr<IComponentContainer> container) {
    // Comes first, so that the test below sees only the containers that remain: of two, the first
    // removal leaves one and the component stays, the second disposes it.
    Forget(container);
    OnRemoveComponent(*container);
    if (ParentContainers.empty()) Dispose();
    offscreen_.ResetOffscreen();
}
void UIComponent::Forget(Ptr<IComponentContainer> container) {
    const auto place = std::ranges::find(ParentContainers, container);
    if (place != ParentContainers.end()) ParentContainers.erase(place);
    if (container == Ptr<IComponentContainer>(Form)) Form = nullptr;
    if (container == Ptr<IComponentContainer>(Parent)) Parent = nullptr;
}

void UIComponent::Dispose() {
    // Drop may erase the last reference, so this one keeps the object alive until the end. The
    // list is emptied before the loop, which then walks a copy that no callback can change.
    const Ref<UIComponent> self = ThisRef(this);
    for (const Ptr<IComponentContainer>& container : std::exchange(ParentContainers, {})) container->Drop(*this);
    Form = nullptr;
    Parent = nullptr;
    HostObject.reset();
    offscreen_.ResetOffscreen();
    // A kept component returns before isDispose_ is set, so a later call can still finish the
    // work. Below, each child's Dispose drops it from components_, which ends the loop.
    if (keep_ || std::exchange(isDispose_, true)) return;
    while (!components_.empty()) Ref<UIComponent>(components_.back())->Dispose();
    OnDispose();
}

void UIComponent::AddComponentHierarchy(UIComponent& component) {
    if (Config::HOST_EDITOR) component.HostObject = std::make_unique<HostComponent>(component);
}

void UIComponent::SetKeep(bool keep) {
    std::vector<Ref<UIComponent>>& kept = KeptComponents();
    const Ref<UIComponent> self = ThisRef(this);
    // Switching keep off leaves the entry in the list, hence the search: on, off and on again must
    // not add a second one.
    if (keep && !keep_ && std::ranges::find(kept, self) == kept.end()) kept.push_back(self);
    keep_ = keep;
}
void UIComponent::RemoveKeepComponents() {
    for (std::vector<Ref<UIComponent>>& kept = KeptComponents(); !kept.empty();) {
        const Ref<UIComponent> last = kept.back();
        kept.pop_back();
        // Cleared before Dispose, which would otherwise return early and leave the children.
        last->keep_ = false;
        if (!last->isDispose_) last->Dispose();
    }
}

// --- Place

void UIComponent::SetPosition(const PointF& position) {
    position_ = position;
    // Called even when the value is the same, so in every visible Draw.
    PositionChanged();
}
void UIComponent::SetSize(const SizeF& size) {
    size_ = size;
    SizeChanged();
}
void UIComponent::SetPosition(float x, float y, float width, float height) {
    SetPosition({x, y, 0});
    SetSize({width, height});
}
void UIComponent::SetVisible(bool visible) {
    visible_ = visible;
    VisibleChanged();
}

// --- Frames

void UIComponent::Update(bool forceUpdate) {
    if (KeyInputMode == KeyInputModes::Modal) keypad_.DecideKeyState();
    OnPreUpdate();
    if (PreUpdate) PreUpdate(*this);
    // Force counts for this component only; the children are updated without it.
    if (!forceUpdate && !(Enable && visible_ && drawCall_ > 0)) return;
    {
        const Changed current(Current, ThisRef(this));
        Canvas& canvas = Canvas::GetInstance();
        // Restores the outer keypad before the children's turn, so a modal one serves only its own
        // OnUpdate.
        const Finally restore{[&canvas, &outer = canvas.CurrentKeypad()] { canvas.SetCurrentKeypad(&outer); }};
        if (const Ptr<Keypad> own = GetKeypad()) canvas.SetCurrentKeypad(own);
        OnUpdate();
    }
    for (std::size_t i = 0; i < components_.size(); ++i) {
        // An update may add or remove children: the index survives a reallocation, and the
        // reference keeps this child alive.
        const Ref<UIComponent> component = components_[i];
        if (component->DisplayMode != DisplayModes::Float) component->Update();
    }
}

bool UIComponent::IsOfTopForm() const {
    const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance();
    return forms && Form == Ptr<FormBase>(forms->GetTopForm());
}

void UIComponent::Draw(Graphics& g) {
    const Ptr<SurfaceBase> surface = SurfaceManagerBase::CurrentSurface();
    const Changed current(Current, ThisRef(this));
    // Restored only after the children are drawn, so they still read the temporary value from
    // their parent.
    const Changed enabled(Enable, Enable); // its container may switch it off for this picture
    g.BeginState();
    const Finally end{[&g] { g.EndState(); }};
    if (!Origin) g.PushOrigin(0, 0);
    g.PushFont(Font());
    OnPreDraw(g, surface);
    if (PreDraw) PreDraw(*this, g, surface);
    // Within a parent, a component is enabled as that one is, whatever its own setting.
    if (DisplayMode != DisplayModes::Float) Enable = Parent ? Parent->Enable : Enable && IsOfTopForm();
    // The two weights add up to 255: an Alpha of 64 gives 64 and 191.
    if (Alpha != 255) g.PushRenderMode(Graphics::OP_ADD, Alpha, 255 - Alpha);
    Draw(g, position_.X, position_.Y, size_.Width, size_.Height);
    if (HostObject) HostObject->position = position_;
}

void UIComponent::Draw(Graphics& g, float x, float y, float width, float height) {
    // A hidden component is not counted, so its first update and picture wait until it is shown.
    if (!visible_) return;
    SetPosition(x, y, width, height);
    if (drawCall_++ == 0) { // counted first: Update passes over what was never drawn
        Update();
        if (const Ref<Offscreen> picture = offscreen_.Object(); picture && offscreen_.Enable()) picture->Render();
    }
    // With an Alpha of 0 the place, the count and the first update still take effect, but the
    // children are skipped too.
    if (Alpha < 1) return;
    DrawContent(g, x, y, width, height);
    for (std::size_t i = 0; i < components_.size(); ++i) {
        const Ref<UIComponent> component = components_[i];
        if (component->DisplayMode == DisplayModes::Form) component->Draw(g);
    }
}

// What is not enabled cannot be touched.
void UIComponent::DrawContent(Graphics& g, float x, float y, float width, float height) {
    // Lasts for OnDraw alone; each child sets its own block.
    const TouchBlock block(!Enable);
    OnDraw(g, x, y, width, height);
}

} // namespace lumistra
