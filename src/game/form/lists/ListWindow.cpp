/*
 * Moves a cursor through a list and paints the rows in view. Step first fits select_ to the
 * present count and then reads the keys; PaintRows starts at scrollValue_, stops at LastVisible
 * and marks the row that select_ names.
 */
#include "game/form/lists/ListWindow.h"

#include "game/form/view/GameView.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/TouchOption.h"

#include <algorithm>

namespace lumistra {

void ListWindow::Step() {
    const int count = Count();
    // An empty list gives 0, since std::clamp needs an upper bound not below the lower one. BUTTON
    // is no row and is left alone.
    if (select_ != BUTTON) select_ = std::clamp(select_, 0, std::max(count - 1, 0)); // the list may be shorter now
    if (Follow()) return;
    Turn();
    if (count > 0) {
        MoveCursor(select_, count, Canvas::KEY_UP, Canvas::KEY_DOWN);
        if (select_ != BUTTON) KeepVisible(select_, GetRows().visible);
        if (IsDecided()) return Decide(select_);
    }
    if (IsBack()) Back();
}

int ListWindow::LastVisible() const {
    // One past the last row: 10 entries, 4 visible and a scroll of 8 give 10, not 12.
    return std::min(Count(), scrollValue_ + GetRows().visible);
}

void ListWindow::PaintRows(Graphics& g) const {
    const Rows rows = GetRows();
    const int id = Count() <= rows.visible ? GameView::ID_LIST : GameView::ID_SLIST;
    for (int row = std::max(scrollValue_, 0), y = rows.y; row < LastVisible(); ++row, y += rows.height) {
        if (row == select_) g.FillRect(rows.x, y, rows.width, rows.height, SC_WINDOW_SELECT);
        GameView::AddTouch(g, id, rows.x, y, rows.width, rows.height, GameView::VALUE_SELECT | row,
                           TouchFlags() ? TouchOption::Create()->Flag(TouchFlags()) : Ptr<TouchOption>());
        PaintRow(g, row, y);
        if (row == select_) DrawFinger(g, rows.x + rows.width + 5, y + rows.height / 2 + 1);
    }
}

} // namespace lumistra
