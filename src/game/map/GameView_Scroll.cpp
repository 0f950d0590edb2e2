// Lists with a scroll bar: the bar itself, the strips above and below a list through which a held finger scrolls it, and quick
// swipes over its rows or pages.

#include "game/map/GameView.h"

#include "app/FormBase.h"
#include "core/IntMath.h"
#include "graphics/context/Graphics.h"

#include <algorithm>
#include <cstdlib>

namespace lumistra {

namespace {

constexpr int WITHOUT_SELECTION = -1;
constexpr int DOWN = 1; // the number of a button below its list; that of one above is 0

// The rows of a list, and the kind of the selection that moves with them. Where a row has several columns, the selection counts
// their cells.
struct ScrolledList {
    int count, page, selection; // page: the rows that show

    explicit ScrolledList(const TouchOption& option)
        : count(option.args[0]), page(option.args[1]), selection(option.args.Length() > 2 ? option.args[2] : WITHOUT_SELECTION) {}
};

// The arrows of the framework's own forms have the same id, but no rows.
bool IsScrollBar(const TouchComponent& area) {
    return area.id >= GameView::ID_VSCROLLBAR && area.id <= GameView::ID_VSCROLLBAR_6LINE && area.option &&
           !area.option->args.IsEmpty();
}
// The button beyond the edge of such a list; -1: its rows do not scroll.
int ScrollButtonOf(int listId) {
    switch (listId) {
    case GameView::ID_SLIST_NOTSELECT:
    case GameView::ID_SLIST: return GameView::ID_VSCROLLBTN;
    case GameView::ID_SLIST_2LINE: return GameView::ID_VSCROLLBTN_2LINE;
    case GameView::ID_SLIST_4LINE: return GameView::ID_VSCROLLBTN_4LINE;
    case GameView::ID_SLIST_6LINE:
    case GameView::ID_SLIST_6LINE_NOTSELECT: return GameView::ID_VSCROLLBTN_6LINE;
    default: return -1;
    }
}
// Of the lists that belong to a bar or button.
int Columns(int firstId, int id) {
    static constexpr int COLUMNS[] = {1, 2, 4, 6};
    return COLUMNS[id - firstId];
}

} // namespace

std::optional<GameView::Thumb> GameView::DrawVerticalScroll(Graphics& g, int x, int y, int w, int h, int value, int maximum,
                                                            int largeChange) {
    const auto fill = [&](int left, int top, int width, int height, int red, int green, int blue) {
        g.FillRect(left, top, width, height, Graphics::GetColorOfRGB(red, green, blue));
    };
    fill(x, y + 1, 2, h - 2, 85, 67, 31);
    fill(x + 2, y + 1, 1, h - 2, 58, 42, 35);
    fill(x, y + h - 2, 2, 1, 150, 101, 0);
    const int total = std::max({maximum, largeChange - 1, 0}) + 1;
    const int top = y + 1 + value * (h - 1) / total;
    int height = largeChange * (h - 1) / total;
    if (top + height > y + h) height = y + h - 1 - top;
    if (height < 1) return std::nullopt;
    fill(x - 1, top, w + 2, 1, 2, 149, 1);
    g.DrawRect(x - 1, top + 1, w + 1, height - 3, Graphics::GetColorOfRGB(69, 201, 0));
    fill(x, top + 2, w, height - 4, 102, 249, 0);
    fill(x - 1, top + height - 1, w + 2, 1, 19, 98, 30);
    return Thumb{top, height};
}

// Answers the thumb; once it is held, a tall strip, so that the drag goes on wherever the finger moves.
Box GameView::DrawScrollBar(Graphics& g, int id, const Box& area, int value, TouchOption& option) {
    constexpr int THUMB = 5, BESIDE = 30, STRIP = 125, FAR = 1000;
    const ScrolledList list(option);
    const bool isHeld = list.page < list.count && CheckFirstTouch(id, value);
    if (isHeld) ClearMarker();
    addScrollMargin_ = option.Check(TouchOption::FLAG_SCROLL_BAR_ADD_MARGIN);
    const auto thumb = DrawVerticalScroll(g, area.x, area.y, area.width, area.height, Get(value), list.count - 1, list.page);
    if (!thumb) return area;
    if (!isHeld) return {area.x, thumb->top, THUMB, thumb->height};
    option.Flag(TouchOption::FLAG_MAX_PRIORITY | TouchOption::FLAG_CANCEL_SCREEN_LIMIT);
    if (list.page == 1) {
        option.dragCell = {area.x + g.GetOriginX(), area.y + g.GetOriginY(), area.width, area.height, 0, list.count};
    } else {
        const float step = static_cast<float>(area.height - thumb->height) / static_cast<float>(list.count - list.page);
        option.dragGridH = step > 0 ? step : 1;
    }
    return {area.x - BESIDE, -FAR, STRIP, 2 * FAR};
}

// --- When all areas are known

void GameView::FinishLists() {
    constexpr int MORE_ROOM = 10, WIDER = 20;
    Area first, last, bar;
    bool hasMarkers = false;
    for (int i = 0; i < GetComponentLength(); ++i) {
        const Area area = GetComponent(i);
        hasMarkers |= area->Check(TouchOption::FLAG_MARKER);
        if (IsScrollBar(*area)) bar = area;
        if (ScrollButtonOf(area->id) < 0) continue;
        if (!first || NumberOf(area->value) < NumberOf(first->value)) first = area;
        if (!last || NumberOf(area->value) > NumberOf(last->value)) last = area;
    }
    if (first) {
        first->y -= MORE_ROOM;
        first->height += MORE_ROOM;
        last->height += MORE_ROOM;
        if (bar) AddScrollButtons(*first, *last, *bar);
    }
    // Where everything fits, the bar leaves its place to the rows.
    if (bar && ScrolledList(*bar->option).page >= ScrolledList(*bar->option).count) {
        bar->option->Flag(TouchOption::FLAG_MIN_PRIORITY);
        bar->x += WIDER;
        for (int i = 0; i < GetComponentLength(); ++i) {
            const Area area = GetComponent(i);
            if (area->id == ID_SLIST || area->id == ID_SLIST_NOTSELECT) area->width += WIDER;
        }
    }
    if (hasMarkers || bar) // also for swipes, which may end beside the rows
        AddTouchComponent(ID_UNMARKER, 0, 0, GetGameWidth(), GetGameHeight(), 0, TouchOption::Create(TouchOption::FLAG_THROUGH));
}

// A strip above or below a row is only there while a finger is held on that row, or has slid on to the strip.
void GameView::AddScrollButtons(const TouchComponent& first, const TouchComponent& last, const TouchComponent& bar) {
    constexpr int BELOW = 240;
    const int button = ScrollButtonOf(first.id), columns = Columns(ID_VSCROLLBTN, button), areas = GetComponentLength();
    for (int i = 0; i < areas; ++i) {
        const TouchComponent& area = *GetComponent(i);
        if (area.id != first.id) continue;
        const auto add = [&](int y, int height, int value) {
            if (!CheckTouch(area.id, area.value) && !CheckTouch(button, value)) return;
            AddTouchComponent(button, area.x, y, area.width, height, value, TouchOption::Create()->Arg(bar.option->args));
        };
        if (NumberOf(area.value) - NumberOf(first.value) < columns) add(0, area.y, bar.value);
        if (NumberOf(last.value) - NumberOf(area.value) < columns) add(area.y + area.height, BELOW, bar.value | DOWN);
    }
}

// --- Touches

void GameView::OnScrollBar(TouchEvent& e) {
    const TouchComponent& bar = *e.component;
    if (e.type == TouchEvent::TYPE_CELL_DRAG) MoveList(bar, e.dy - Get(bar.value));
    if (e.type == TouchEvent::TYPE_GRID_DRAG) MoveList(bar, e.dy);
}

// The selection moves with the rows.
void GameView::MoveList(const TouchComponent& bar, int rows) {
    const ScrolledList list(*bar.option);
    const int old = Get(bar.value), position = std::max(std::min(old + rows, list.count - list.page), 0);
    if (position == old) return;
    Set(bar.value, position, &bar);
    if (list.selection == WITHOUT_SELECTION || list.selection == bar.value) return;
    const int columns = Columns(ID_VSCROLLBAR, bar.id), selected = Get(list.selection) + (position - old) * columns;
    Set(list.selection, std::max(columns == 1 ? std::min(selected, list.count - 1) : selected, 0), nullptr);
}

// Moves the selection by a row, and the list with it. Here the position counts cells, too. Windows with several columns keep it
// in rows instead, and bring the selected row into view themselves.
void GameView::OnScrollButton(TouchEvent& e) {
    const TouchComponent& button = *e.component;
    if (e.type != TouchEvent::TYPE_ON || IsShortTouch()) return;
    const ScrolledList list(*button.option);
    if (list.selection == WITHOUT_SELECTION) return;
    const int columns = Columns(ID_VSCROLLBTN, button.id);
    const bool isDown = NumberOf(button.value) == DOWN;
    int selected = Get(list.selection), scroll = Get(button.value);
    if (isDown && selected / columns < list.count - 1) selected += columns;
    if (!isDown && selected > columns - 1) selected -= columns;
    const int row = selected / columns;
    if (row >= list.page + scroll / columns) scroll = row - list.page + 1;
    if (row < scroll / columns) scroll = row;
    while (scroll > columns - 1 && list.count < list.page + scroll / columns) --scroll;
    Set(list.selection, selected, nullptr);
    Set(button.value, scroll, nullptr);
}

// --- Swipes. A finger that is held while it slides chooses the row from which it is lifted.

void GameView::BeginSwipe(const TouchEvent& e) {
    if (swiped_.frame != loopFrame_) swiped_ = {.frame = loopFrame_}; // a touch begins on several areas
    const int id = e.component->id;
    if (ScrollButtonOf(id) >= 0) {
        swiped_.y = e.y;
        swiped_.height = e.component->height;
    }
    if (id != ID_DLGCMD && id != ID_RECT) return;
    if (const Area bar = FindScrollBar()) {
        swiped_.y = e.y;
        swiped_.height = bar->height / ScrolledList(*bar->option).page;
    }
}
GameView::Area GameView::FindScrollBar() const {
    for (int i = 0; i < GetComponentLength(); ++i)
        if (IsScrollBar(*GetComponent(i))) return GetComponent(i);
    return nullptr;
}
bool GameView::IsShortTouch() const {
    constexpr int FRAMES = 10;
    return loopFrame_ - swiped_.frame <= FRAMES;
}
bool GameView::IsSwipe(const TouchEvent& e) const {
    constexpr int FAR = 15; // in surface units
    return e.type == TouchEvent::TYPE_UP && swiped_.height > 0 && IsShortTouch() && std::abs(e.y - swiped_.y) >= FAR;
}
void GameView::Swipe(const TouchEvent& e) {
    const int way = swiped_.y - e.y, rows = std::max((std::abs(way) + swiped_.height / 2) / swiped_.height, 1);
    if (const Area bar = FindScrollBar()) MoveList(*bar, way > 0 ? rows : -rows);
}

} // namespace lumistra
