// Scroll bars with a background: a touch on the background moves the bar there and goes on dragging it.

#include "app/FormBase.h"
#include "app/FormManagerBase.h"
#include "core/IntMath.h"
#include "graphics/screen/UIComponent.h"
#include "input/surface/SurfaceBase.h"
#include "input/surface/TouchValueAccessor.h"

#include <algorithm>

namespace lumistra {

void SurfaceBase::SetScrollComponent(int bgId, const TouchOption::Numbers& barIds) {
    scrollBgComponent_ = bgId;
    scrollBarComponents_ = barIds;
}
Ptr<TouchComponent> SurfaceBase::GetScrollBarComponent() const {
    return FirstArea([this](const TouchComponent& component) {
        return std::ranges::find(scrollBarComponents_, component.id) != scrollBarComponents_.end();
    });
}

// Stretches the area over the bar's whole track. The option's args become the bar's unit and whether it lies.
Ptr<TouchOption> SurfaceBase::PrepareScrollBg(Box& area, Ptr<TouchOption> option) const {
    const bool isHorizontal = area.width > area.height;
    if (!option) option = TouchOption::Create();
    option->args = {option->args.IsEmpty() ? 1 : option->args[0], isHorizontal};
    const Ptr<TouchComponent> bar = GetScrollBarComponent();
    if (touch_ || !bar) return option;
    if (area.width < area.height) {
        area.x = bar->x;
        area.width = bar->width;
    } else { // also a square one
        area.y = bar->y;
        area.height = bar->height;
    }
    return option;
}

void SurfaceBase::OnScrollBg(const TouchEvent& event) {
    if (event.type != TouchEvent::TYPE_DOWN) return;
    const TouchComponent& background = *event.component;
    const Ptr<TouchComponent> bar = GetScrollBarComponent();
    if (!bar || !bar->option || bar->option->args.IsEmpty()) return;
    const TouchOption::Numbers& args = bar->option->args;
    const int total = args[0], visible = args[1], secondaryType = args.Length() > 2 ? args[2] : -1;
    if (visible >= total) return;

    const int unit = background.option->args[0];
    const bool isHorizontal = background.option->args[1] == 1;
    const int offset = isHorizontal ? event.x - background.x : event.y - background.y;
    const int length = isHorizontal ? background.width : background.height;
    const int position = std::clamp(DivOrZero(total * offset, length) - visible / 2, 0, total - visible);
    if (secondaryType != -1) KeepVisible(*bar, TouchSetting::KindOf(secondaryType), unit, position);
    SetTouchValue(*bar, TouchSetting::KindOf(bar->value), position);
    TouchDown(bar->id);
}

// The second value, like a selected entry, moves into the lines that the bar now shows, and keeps its column. The unit is the
// number of columns: with 4 of them and lines 5 to 7 in view, a selection at 9 moves to 21.
void SurfaceBase::KeepVisible(const TouchComponent& bar, int type, int unit, int position) {
    const int total = bar.option->args[0], visible = bar.option->args[1];
    const int value = GetTouchValue(bar, type);
    if (value >= unit * position && value < unit * (visible + position)) return;
    const int last = unit * total - 1;
    const int rest = unit == 0 ? value : Mod(value, unit);
    SetTouchValue(bar, type, std::min(std::min(unit * position, last) + rest, last));
}

int SurfaceBase::GetTouchValue(const TouchComponent& component, int type) {
    if (component.component) {
        if (const TouchValue value = component.component->DoGetTouchValue(type, 0)) return value.Value;
    }
    return FormManagerBase::GetInstance()->GetTopForm()->DoGetTouchValue(type, 0);
}
void SurfaceBase::SetTouchValue(const TouchComponent& component, int type, int value) {
    if (component.component && component.component->DoSetTouchValue(type, value)) return;
    FormManagerBase::GetInstance()->GetTopForm()->DoSetTouchValue(type, value);
}

} // namespace lumistra
