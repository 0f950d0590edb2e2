/*
 * Holds what screens have in common: their link to the form manager, their soft key labels, their
 * components and the keys behind controller buttons. Push and Pop only hand over to the manager.
 * Components are updated from the last to the first and drawn from the first to the last, and both
 * loops leave out those that float. All is the one place that also looks into the other forms on
 * the stack.
 */
#include "app/FormBase.h"

#include "app/FormManagerBase.h"
#include "app/IApplication.h"
#include "engine/Keys.h"
#include "graphics/screen/Canvas.h"
#include "graphics/screen/UIComponent.h"
#include "input/keys/Joystick.h"
#include "services/Config.h"

#include <algorithm>

namespace lumistra {

namespace keys = engine::keys;

// Components that others still hold must not look for the form.
FormBase::~FormBase() {
    for (const Ref<UIComponent>& component : components_) component->Forget(this);
}

bool FormBase::CheckMainWindow() const {
    return !Config::FRAMEWORK;
}
bool FormBase::IsSubFormEx() const {
    return Config::USE_FORMEDITOR && std::string_view(ClassName()) == "SubFormEx";
}
bool FormBase::CheckUsable() const {
    return formManager_ && FormManagerBase::CheckUsable(*this);
}
bool FormBase::IsAlive() const {
    // Depends on the numeric order of the modes: whatever lies between these two counts as alive.
    return formProcMode_ >= FormManagerBase::MODE_PREUPDATE && formProcMode_ <= FormManagerBase::MODE_DRAW;
}

bool FormBase::Push(const Ref<FormBase>& form) {
    // Without a manager nothing is pushed, yet the answer is still true.
    if (formManager_) formManager_->Push(this, form);
    return true;
}
bool FormBase::Pop() {
    if (formManager_) formManager_->Pop(this);
    return true;
}

void FormBase::SetSoftLabel(const OptText& left, const OptText& right, const OptText& soft3, const OptText& soft4) {
    if (!CheckUsable()) return;
    softLabels_ = {left, right, soft3, soft4};
    Canvas::GetInstance().SetSoftLabel(left, right, soft3, soft4);
}

void FormBase::SetFrameRate(int frameRate, int updateFrameRate, bool frameSkip) {
    frameRate_ = frameRate;
    // A rate of 30 with -1 for the updates gives 30 updates as well.
    updateFrameRate_ = updateFrameRate == -1 ? frameRate : updateFrameRate;
    frameSkip_ = frameSkip;
}

// --- Components

void FormBase::Add(const Ref<UIComponent>& component, DisplayModes mode, int layer) {
    component->DisplayMode = mode;
    component->Layer = layer;
    components_.push_back(component);
    component->Form = this;
    // Comes last, so that the component already finds its mode, layer and form set.
    component->InvokeAddComponent(this);
}

void FormBase::Drop(const UIComponent& component) {
    // Compares addresses and removes the form's reference, which may be the last one to the
    // component.
    std::erase_if(components_, [&](const Ref<UIComponent>& each) { return each.Get() == &component; });
}

std::vector<Ref<UIComponent>> FormBase::All(const Test& test) const {
    std::vector<Ref<UIComponent>> found;
    std::ranges::copy_if(components_, std::back_inserter(found), [&](const auto& component) { return test(*component); });
    for (int i = 0; formManager_ && i < formManager_->GetFormsNum(); ++i) {
        const Ref<FormBase> other = formManager_->GetForm(i);
        // The form's own components were taken above in every mode; a second visit would list the
        // floating ones twice.
        if (other.Get() == this) continue;
        std::ranges::copy_if(other->components_, std::back_inserter(found), [&](const auto& component) {
            return component->DisplayMode == DisplayModes::Float && test(*component);
        });
    }
    return found;
}

void FormBase::UpdateComponents() {
    // Going backwards, a component that removes itself shifts only those already updated, so none
    // is skipped. If the update at index 4 of 5 removes three, indexes 3 and 2 are passed over and
    // the loop goes on at 1.
    for (std::size_t i = components_.size(); i-- > 0;) {
        if (i >= components_.size()) continue; // an update has removed components
        // The local reference keeps the component alive if it is removed during its own update.
        const Ref<UIComponent> component = components_[i];
        if (component->DisplayMode != DisplayModes::Float) component->Update();
    }
}

void FormBase::DrawComponents(Graphics& g) {
    DrawComponents(g, std::numeric_limits<int>::min(), std::numeric_limits<int>::max());
}
void FormBase::DrawComponents(Graphics& g, int beginLayer, int lastLayer) {
    for (std::size_t i = 0; i < components_.size(); ++i) {
        const Ref<UIComponent> component = components_[i];
        const bool isInside = component->Layer >= beginLayer && component->Layer <= lastLayer;
        if (component->DisplayMode == DisplayModes::Form && isInside) component->Draw(g);
    }
}

// --- Controller buttons

std::array<FormBase::JoystickButton, FormBase::JOYIDX_END> FormBase::DefaultJoystick() {
    return {{{keys::KeypadEnter}, {keys::Backspace}, {'m'}, {keys::KeypadEnter}}};
}

int FormBase::GetJoystickKeycode(int button) const {
    constexpr int FRAMES_WITHOUT_KEY = 5;
    // An index outside the four buttons throws here, while SetAutoCancelJoystick ignores it.
    const JoystickButton& assigned = joystick_.at(button);
    // Cancelled in frame 100, the button gives 0 up to frame 104 and its key again from 105.
    const bool isCancelled = Joystick::AutoDisplayAssign && !assigned.isAssigned &&
                             IApplication::TotalFrames() - assigned.cancelFrame < FRAMES_WITHOUT_KEY;
    return isCancelled ? 0 : assigned.keyCode;
}
void FormBase::SetJoystickKeycode(int button, int keyCode) {
    JoystickButton& assigned = joystick_.at(button);
    assigned.keyCode = keyCode;
    // From now on the button is exempt from cancelling, as nothing here takes the mark back.
    assigned.isAssigned = true;
}
void FormBase::SetAutoCancelJoystick(int button) {
    if (!Joystick::AutoDisplayAssign || button < 0 || button >= JOYIDX_END) return;
    JoystickButton& cancelled = joystick_[button];
    if (!cancelled.isAssigned) cancelled.cancelFrame = IApplication::TotalFrames();
}

} // namespace lumistra
