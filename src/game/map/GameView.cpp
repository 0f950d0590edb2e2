// The registration of touch areas: how large they are, and how neighbours share the place between them.

#include "game/map/GameView.h"

#include "app/Dialog.h"
#include "app/FormBase.h"
#include "app/IApplication.h"
#include "game/frame/FormManager.h"
#include "graphics/context/Graphics.h"
#include "graphics/sprite/Seb.h"
#include "services/Config.h"
#include "world/UserData.h"

#include <algorithm>
#include <utility>

namespace lumistra {

GameView::GameView() {
    instance_ = this;
}
GameView::~GameView() {
    if (instance_ != this) return; // another one has taken its place, with the pictures
    instance_ = nullptr;
    // The pictures are static and would otherwise outlive the view.
    images_ = {};
}

// May be none, so callers test it before use.
Ref<FormBase> GameView::TopForm() {
    return FormManagerBase::GetInstance()->GetTopForm();
}

// --- The ways to register an area

GameView::Area GameView::AddTouch(int id, int value, Option option) {
    // Without a Graphics, Regist draws nothing, adds no origin and takes the view's own scale.
    if (!instance_) return nullptr;
    return instance_->Regist(nullptr, id, {0, 0, instance_->GetGameWidth(), instance_->GetGameHeight()}, value, option);
}
GameView::Area GameView::AddTouch(Graphics& g, int id, int x, int y, int w, int h, int value, Option option) {
    return instance_ ? instance_->Regist(&g, id, {x, y, w, h}, value, option) : nullptr;
}
GameView::Area GameView::AddTouch(Graphics& g, int id, Ptr<Image> image, int x, int y, int u, int v, int w, int h, int value,
                                  Option option) {
    // Drawn first and without a condition, so the picture appears even where no area can be
    // registered.
    g.DrawImage(image, x, y, u, v, w, h);
    return AddTouch(g, id, x, y, w, h, value, option);
}

void GameView::AddTouchDelay(Graphics& g, int id, int x, int y, const Ref<Seb>& seb, int frame, int value, Option option) {
    if (!instance_) return;
    instance_->DrawImage(g, id, x, y, frame, value);
    // The origin is added now, because the area is registered later, with whatever Graphics
    // AddDelayTouches is given.
    DelayedTouch touch{id, x + g.GetOriginX(), y + g.GetOriginY(), seb, frame, value, std::nullopt};
    if (option) touch.option = *option;
    instance_->delayTouches_.push_back(std::move(touch));
}
void GameView::AddDelayTouches(Graphics& g) {
    if (!instance_) return;
    // The list is emptied before the loop, so a touch is handed on once, even if Regist turns it
    // down.
    for (const DelayedTouch& touch : std::exchange(instance_->delayTouches_, {})) {
        // The bounds are relative to the point at which the frame was drawn, hence the sums below.
        const Rect bounds = touch.seb->GetBoundingRect(touch.frame);
        instance_->Regist(&g, touch.id, {touch.x + bounds.X, touch.y + bounds.Y, bounds.Width, bounds.Height}, touch.value,
                          touch.option ? TouchOption::Copy(*touch.option) : nullptr, WorldScale());
    }
}

float GameView::WorldScale() {
    // The camera keeps percent: 150 becomes 1.5.
    return static_cast<float>(UserData::GetInstance().camera.ShownView().scale_) / 100;
}

// --- Registration

namespace {

// The origin stays where it is and distances from it grow. With scale 1.5 and origin 100, a
// position of 140 becomes 160 and a width of 30 becomes 45.
Box Scaled(const Box& box, float scale, int originX, int originY) {
    const auto place = [scale](int origin, int position) {
        return origin + ToInt(scale * static_cast<float>(position - origin));
    };
    const auto size = [scale](int length) { return ToInt(scale * static_cast<float>(length)); };
    return {place(originX, box.x), place(originY, box.y), size(box.width), size(box.height)};
}

// Developers hear of a value that cannot be right, and the program ends.
void EndProgram(int value) {
    ui::Dialog box(ui::Dialog::DIALOG_WARNING, "GameTouch._addTouch");
    box.SetText("valueの値が不正です(value=" + std::to_string(value) + ")");
    box.Show();
    IApplication::GetCurrentApp()->Terminate();
}

} // namespace

// Draws what the area brings along. Then it gets its margin, is kept within the view, takes on the zoom of what it lies on, and
// is parted from its neighbours. worldScale: for what was drawn into the world's picture, which the view shows zoomed.
GameView::Area GameView::Regist(Ptr<Graphics> g, int id, Box area, int value, Option option, float worldScale) {
    // This comes before DrawControl, so while registration is off the control is not drawn from
    // here either.
    if (!IsTouchRegistEnable()) return nullptr;
    if (id == ID_DLGCMD) {
        if (!option) option = TouchOption::Create();
        option->flag |= TouchOption::FLAG_SAME_ID;
    }
    // Drawing may change both the area and the option, so all later steps must use what comes
    // back. The area is still relative to the origin here.
    if (g) area = DrawControl(*g, id, area, value, option);
    if (value < 0 && Config::PRINT) {
        EndProgram(value);
        return nullptr;
    }
    if (option && option->Check(TouchOption::FLAG_CANCEL_COMPONENT)) return nullptr; // it is only drawn

    const int originX = g ? g->GetOriginX() : 0, originY = g ? g->GetOriginY() : 0;
    area.x += originX;
    area.y += originY;
    // Remembers the drawn corner before margin, limit and zoom move the area away from it.
    const Point paint{area.x, area.y, 0};
    if (g && option) {
        const bool isMarked = option->Check(TouchOption::FLAG_MARKER) && CheckMarker(id, value) && !IsTouch();
        // Taken before the margin is added, so that the frame fits what was drawn and not the
        // larger touch area.
        if (isMarked) markers_.push_back({area, g->GetScale()});
        DrawLight(*g, area, value, *option);
    }

    area = AddMargin(id, area, value, option);
    const float scale = g ? g->GetScale() : GetScaleRatio(); // the view's own, but for BeginWindow
    // The margin is already in, so it is cut at the view's edge too. The limit must precede the
    // zoom below, as it reckons in the units of the Graphics.
    if (BEHAVIOURS[id].stays && !(option && option->Check(TouchOption::FLAG_CANCEL_SCREEN_LIMIT))) area = Limit(area, scale);
    // These two ids take the world's zoom whatever the caller passed.
    if (id == ID_TOWN_GETCHANCE || id == ID_TOWN_VACANT) worldScale = WorldScale();
    // Leads from the units of this Graphics to those of the view: a scale of 150 in a view of 100
    // gives a factor of 1.5.
    worldScale *= scale / GetScaleRatio();
    if (worldScale != 1) area = Scaled(area, worldScale, originX, originY);

    const Area component = AddTouchComponent(id, area.x, area.y, area.width, area.height, value, option);
    if (!component) return nullptr;
    component->SetPaint(paint.X, paint.Y);
    // Must come last, since it compares final places. It can also shrink areas registered earlier.
    Separate(*component);
    return component;
}

Box GameView::AddMargin(int id, const Box& area, int value, Option& option) {
    // A margin in the option replaces the one of the id; the two are not added.
    const Padding margin = option && option->margin ? *option->margin : BEHAVIOURS[id].margin;
    int left = area.x - margin.Left, right = area.Right() + margin.Right, top = area.y - margin.Top,
        bottom = area.Bottom() + margin.Bottom;
    constexpr int BESIDE_BAR = 120, AROUND_THUMB = 20;
    switch (id) {
    case ID_SUBMENU:
        // Works only if the main menu was registered before the submenu. It also overrides a left
        // margin from the option.
        if (GetComponentId(ID_MAINMENU)) left = area.x; // what lies there belongs to the main menu
        break;
    case ID_SLIST_NOTSELECT:
    case ID_SLIST_6LINE_NOTSELECT:
    case ID_SLIST:
    case ID_SLIST_2LINE:
    case ID_SLIST_4LINE:
    case ID_SLIST_6LINE:
        if (addScrollMargin_) right += BESIDE_BAR;
        break;
    case ID_VSCROLLBAR:
    case ID_VSCROLLBAR_2LINE:
    case ID_VSCROLLBAR_4LINE:
    case ID_VSCROLLBAR_6LINE:
        // The option must exist by now, as the flag is written into it. A held bar gets the
        // priority instead of the extra room around its thumb.
        if (CheckFirstTouch(id, value)) {
            option->flag |= TouchOption::FLAG_TOP_PRIORITY;
        } else {
            top -= AROUND_THUMB;
            bottom += AROUND_THUMB;
        }
        break;
    case ID_TRACKBAR: // once it is held, the finger may be anywhere
        if (CheckFirstTouch(id, value)) {
            option->flag |= TouchOption::FLAG_TOP_PRIORITY;
            return {0, 0, GetGameWidth(), GetGameHeight()};
        }
        break;
    default: break;
    }
    return {left, top, right - left, bottom - top};
}

Box GameView::Limit(const Box& area, float scale) const {
    // The scale is in percent: 480 pixels at 150 are 320 units. The 0.01 lifts a quotient that
    // falls a hair short of a whole number.
    const auto units = [scale](int pixels) { return ToInt(static_cast<float>(pixels) * 100 / scale + 0.01f); };
    const int left = std::max(area.x, 0), top = std::max(area.y, 0);
    // Sizes are measured from the corner already moved: x = -10 with width 50 becomes 0 with width
    // 40, and the right side stays at 40.
    return {left, top, std::min(area.Right(), units(GetWidth())) - left, std::min(area.Bottom(), units(GetHeight())) - top};
}

namespace {

bool AreTouching(const TouchComponent& a, const TouchComponent& b) {
    // Areas that share only an edge count as well; their overlap is 0, so parting them changes
    // nothing.
    return a.y + a.height >= b.y && a.x + a.width >= b.x && b.x + b.width >= a.x && b.y + b.height >= a.y;
}

// Neighbours in a row meet at their sides, others where they share less. An overlap of 5 takes 2 from the left or upper area and
// 3 from the other one.
void MeetInTheMiddle(TouchComponent& a, TouchComponent& b) {
    // On a tie, a is the upper and the left one. Separate passes the new area as a, so of two
    // equal areas the new one keeps the left half.
    TouchComponent &upper = b.y < a.y ? b : a, &lower = b.y < a.y ? a : b;
    TouchComponent &left = b.x < a.x ? b : a, &right = b.x < a.x ? a : b;
    const int vertical = upper.y + upper.height - lower.y, horizontal = left.x + left.width - right.x;
    const bool isColumn = a.x == b.x && a.width == b.width, isRow = a.y == b.y && a.height == b.height;
    // An overlap 6 wide and 20 high is parted at the sides. Equal x and width force a parting by
    // height, equal y and height one by width, however large the overlap is.
    if (isRow || (horizontal < vertical && !isColumn)) {
        left.width -= horizontal / 2;
        // Start and width change by the same amount, so the far side stays. If left covers 0 to 50
        // and right begins at 45, they meet at 48.
        right.x += horizontal - horizontal / 2;
        right.width -= horizontal - horizontal / 2;
    } else {
        upper.height -= vertical / 2;
        lower.y += vertical - vertical / 2;
        lower.height -= vertical - vertical / 2;
    }
}

} // namespace

// Areas that may not overlap share the place between them. Ids 32 apart count as one.
void GameView::Separate(TouchComponent& area) const {
    // For example ID_OVER, 36, shares its bit with ID_KEYCLICK, 4.
    const auto bit = [](const TouchComponent& component) { return 1 << (component.id & 31); };
    const auto excludes = [&bit](const TouchComponent& component, const TouchComponent& other) {
        // The table's flag concerns only areas with the same bit; other ids are named through
        // collisionBits in the option.
        const int own = BEHAVIOURS[component.id].separates ? bit(component) : 0;
        return ((own | (component.option ? component.option->collisionBits : 0)) & bit(other)) != 0;
    };
    for (int i = 0; i < GetComponentLength(); ++i) {
        TouchComponent& other = *GetComponent(i);
        // It is enough that one of the two excludes the other. Areas of different priority may go
        // on overlapping. The area may have shrunk in an earlier round, so the order of
        // registration affects the result.
        if (&other != &area && (excludes(area, other) || excludes(other, area)) && other.GetPriority() == area.GetPriority() &&
            AreTouching(area, other))
            MeetInTheMiddle(area, other);
    }
}

void GameView::EndTouchRegist(Graphics& g) {
    // Lists are finished while registration is still open; the base class closes it last.
    if (GetComponentLength() > 0) FinishLists();
    DrawMarkers(g);
    ++loopFrame_;
    SurfaceBase::EndTouchRegist(g);
}

void GameView::ClearMarker() {
    if (!instance_) return;
    // -1 stands for no marked row, so the next touch on a row counts as a first one again.
    instance_->markComponentKey_ = -1;
    instance_->markComponentFrame_ = 0;
}

// --- Values of the top screen

int GameView::Get(int type) {
    const Ref<FormBase> form = TopForm();
    // 0 is also the default that the other Get hands to a screen, so callers can't tell a missing
    // screen from a value of 0.
    return form ? Get(*form, type) : 0;
}
void GameView::Set(int type, int value, Ptr<const TouchComponent> area) {
    if (const Ref<FormBase> form = TopForm()) Set(*form, type, value, area);
}
void GameView::Set(TouchValueAccessor& screen, int type, int value, Ptr<const TouchComponent> area) {
    // Kind 0 is a plain key number and is not given to the screen, but the extra values below
    // still are.
    if (KindOf(type) != 0) screen.SetTouchValue(KindOf(type), value);
    if (!area || !area->option) return;
    // These follow the main value, so one of the same kind has the last word. VALUE_PAGE | 3 sets
    // VALUE_PAGE to 3.
    for (const int extra : area->option->extendValues) screen.SetTouchValue(KindOf(extra), NumberOf(extra));
}

} // namespace lumistra
