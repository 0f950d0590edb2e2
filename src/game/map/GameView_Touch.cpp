// What a touch on the view does. The top screen hears of it first; then the area's id decides: most press a key or set a value
// of that screen, so that screens are written for keys alone.

#include "game/map/GameView.h"

#include "app/FormManagerBase.h"
#include "game/frame/MyFormBase.h"
#include "game/frame/SubForm.h"
#include "game/map/GamePad.h"
#include "game/map/TouchEffect.h"
#include "graphics/screen/Canvas.h"

#include <algorithm>

namespace lumistra {

namespace {

Canvas& Keyboard() {
    return Canvas::GetInstance();
}
int KeyOf(int value) {
    return 1 << (value & 31);
}
// What a button without a value stands for.
int OrSelect(int value) {
    return value != 0 ? value : Canvas::KEYID_SELECT;
}
bool HasKind(int value) {
    return GameView::KindOf(value) != 0;
}
bool IsOver(const TouchEvent& e) {
    return e.type == TouchEvent::TYPE_UP || e.type == TouchEvent::TYPE_ENTER;
}
bool IsEnd(const TouchEvent& e) {
    return e.type == TouchEvent::TYPE_LOST || e.type == TouchEvent::TYPE_CANCEL;
}

} // namespace

void GameView::OnTouchEvent(TouchEvent& e) {
    if (e.type == TouchEvent::TYPE_DOWN) BeginSwipe(e);
    const Ref<MyFormBase> form = As<MyFormBase>(TopForm());
    if (form && !form->OnTouchEvent(e)) return;
    const int id = e.component->id;
    if (id >= 0 && id < ID_END) (this->*BEHAVIOURS[id].onTouch)(e);
}

// --- Arrows

// Sets a value or presses a key.
void GameView::PressArrow(const TouchComponent& area) {
    Set(area.value, &area);
    if (!HasKind(area.value)) Keyboard().KeyClick(KeyOf(area.value));
}

// The arrow flies a little in its direction. Arrows that turn pages name their key among the arguments.
void GameView::ShowArrow(const TouchComponent& area, int key) {
    struct Flight {
        int key, picture;
        float vx, vy;
    };
    constexpr float SPEED = 10;
    static constexpr Flight FLIGHTS[] = {{Canvas::KEYID_LEFT, TEX_LEFT_ARW_L, -SPEED, 0},
                                         {Canvas::KEYID_UP, TEX_UP_ARW_L, 0, -SPEED},
                                         {Canvas::KEYID_RIGHT, TEX_RIGHT_ARW_L, SPEED, 0},
                                         {Canvas::KEYID_DOWN, TEX_DOWN_ARW_L, 0, SPEED}};
    if (KindOf(key) == VALUE_PAGE && area.option && !area.option->args.IsEmpty()) key = area.option->args[0];
    const auto flight = std::ranges::find(FLIGHTS, key, &Flight::key);
    if (flight == std::end(FLIGHTS)) return;
    const Ptr<TouchEffect> effect = AddEffect(TouchEffect::ID_BUTTON, area.paintX, area.paintY, flight->picture, &area);
    effect->vx_ = flight->vx;
    effect->vy_ = flight->vy;
}

void GameView::OnArrowClick(TouchEvent& e) {
    if (e.type != TouchEvent::TYPE_CLICK) return;
    PressArrow(*e.component);
    ShowArrow(*e.component, e.component->value);
}
// A drag that begins on a sign over the town chooses nothing.
void GameView::OnSign(TouchEvent& e) {
    if (e.type == TouchEvent::TYPE_CLICK) PressArrow(*e.component);
}
void GameView::OnArrow(TouchEvent& e) {
    if (e.type == TouchEvent::TYPE_CLICK) OnArrowClick(e);
    if (e.type == TouchEvent::TYPE_ON) PressArrow(*e.component);
}
void GameView::OnArrowUpDown(TouchEvent& e) {
    if (e.type == TouchEvent::TYPE_CLICK) {
        PressArrow(*e.component);
        // An upward arrow may press the right key, which adds one.
        ShowArrow(*e.component, e.component->value == Canvas::KEYID_RIGHT ? Canvas::KEYID_UP : e.component->value);
    }
    FormManagerBase::GetInstance()->DrawAllForms();
}

// --- Menus and lists

void GameView::OnTitleMenu(TouchEvent& e) {
    if (e.type == TouchEvent::TYPE_UP) Keyboard().KeyClick(Canvas::KEY_SELECT);
    if (e.type == TouchEvent::TYPE_ENTER) Set(VALUE_SELMENU, e.component->value, e.component);
}
void GameView::OnCommand(TouchEvent& e) {
    if (!IsOver(e) || IsSwipe(e)) return;
    Set(e.component->value, e.component);
    if (e.type == TouchEvent::TYPE_UP) Keyboard().KeyClick(Canvas::KEY_SELECT);
}
void GameView::OnMainMenu(TouchEvent& e) {
    const FormManagerBase& forms = *FormManagerBase::GetInstance();
    bool isOpen = false; // perhaps below another window
    for (int i = 0; i < forms.GetFormsNum(); ++i) {
        const Ref<SubForm> window = As<SubForm>(forms.GetForm(i));
        isOpen |= window && (window->type_ == SubForm::TYPE_MAIN_MENU || window->type_ == SubForm::TYPE_MAIN_MENU_TOWN);
    }
    if (!isOpen) return;
    if (IsOver(e) || e.type == TouchEvent::TYPE_DOWN) Set(e.component->value, e.component);
    if (e.type == TouchEvent::TYPE_CLICK) Keyboard().KeyClick(Canvas::KEY_SELECT);
}
void GameView::OnRow(TouchEvent& e) {
    if (!IsOver(e) || IsSwipe(e)) return;
    Set(e.component->value, e.component);
    if (e.type == TouchEvent::TYPE_UP && e.component->id != ID_RECT_NOTSELECT) MarkOrPass(*e.component);
}
void GameView::OnChoice(TouchEvent& e) {
    if (!IsOver(e) || IsSwipe(e)) return;
    Set(e.component->value, e.component);
    if (e.type != TouchEvent::TYPE_UP || !MarkOrPass(*e.component)) return;
    const auto& option = e.component->option;
    Keyboard().KeyClick(option && !option->keys.IsEmpty() ? option->keys[0] : Canvas::KEY_SELECT);
}
void GameView::OnOver(TouchEvent& e) {
    if (e.type == TouchEvent::TYPE_ON) Set(e.component->value, e.component);
}
void GameView::OnTrackBar(TouchEvent& e) {
    if (e.type == TouchEvent::TYPE_CELL_DRAG) Set(e.component->value, e.dx, e.component);
}

// The first touch only marks the row. True: it was marked already, or needs no mark.
bool GameView::MarkOrPass(const TouchComponent& area) {
    if (!area.Check(TouchOption::FLAG_MARKER) || markComponentKey_ == area.GetKey()) return true;
    markComponentKey_ = area.GetKey();
    return false;
}
// A touch elsewhere takes the mark away, but not one that scrolls the list.
void GameView::OnUnmarker(TouchEvent& e) {
    if (e.type == TouchEvent::TYPE_DOWN) markComponentFrame_ = 0;
    if (IsSwipe(e)) return Swipe(e);
    const bool counts = e.type == TouchEvent::TYPE_DOWN || e.type == TouchEvent::TYPE_UP || e.type == TouchEvent::TYPE_DRAG;
    if (!counts || markComponentKey_ == -1) return;
    for (int bar = ID_VSCROLLBAR; bar <= ID_VSCROLLBAR_6LINE && e.type != TouchEvent::TYPE_DRAG; ++bar)
        if (GetTouchEventId(bar, e.type)) return;
    if (!GetTouchEventKey(markComponentKey_, e.type)) ClearMarker();
}

// --- Keys

// Unlike an arrow, a button may have no value, and with a key it sets no further values.
void GameView::ClickKey(const TouchEvent& e) {
    const int value = OrSelect(e.component->value);
    if (HasKind(value))
        Set(value, e.component);
    else
        Keyboard().KeyClick(KeyOf(value));
}
void GameView::OnKeyClick(TouchEvent& e) {
    if (e.type == TouchEvent::TYPE_CLICK) ClickKey(e);
}
void GameView::OnKeyPress(TouchEvent& e) {
    const int value = OrSelect(e.component->value);
    const bool isDown = e.type == TouchEvent::TYPE_DOWN || e.type == TouchEvent::TYPE_ON;
    if (HasKind(value)) {
        if (isDown) Set(value, e.component);
    } else if (isDown) {
        Keyboard().KeyDown(KeyOf(value), e.type == TouchEvent::TYPE_DOWN);
    } else if (IsEnd(e)) {
        Keyboard().KeyUp(KeyOf(value));
    }
}
void GameView::OnKeyAtOnce(TouchEvent& e) {
    if (e.type != TouchEvent::TYPE_DOWN) return;
    Keyboard().KeyClick(Canvas::KEY_SELECT);
    Set(e.component->value, e.component);
}
void GameView::OnKeyRelease(TouchEvent& e) {
    if (e.type == TouchEvent::TYPE_UP) ClickKey(e);
}

// --- For developers. Their areas have whole keys as values.

void GameView::OnDeveloperKey(TouchEvent& e) {
    if (e.component->id != ID_DEBUG)
        GamePad::HoldKey(*this, e, true);
    else if (e.type == TouchEvent::TYPE_CLICK)
        Keyboard().KeyClick(e.component->value);
}
void GameView::OnDeveloperSwitch(TouchEvent& e) {
    if (e.type != TouchEvent::TYPE_CLICK) return;
    GamePad& pad = *GamePad::GetInstance();
    switch (e.component->id) {
    case ID_HITTEST: pad.visibleTouchRange_ = !pad.visibleTouchRange_; break;
    case ID_HIDE: pad.hide_ = !pad.hide_; break;
    default: FormManagerBase::GetInstance()->Capture(this, std::nullopt, {}, false, true);
    }
}

} // namespace lumistra
