/*
 * Runs the cursor, scrolling and touch areas for lists whose rows are supplied by a derived class.
 * A step first brings the selection into range, then lets Follow end it early, then handles page
 * keys, cursor, deciding and going back, in this order. Painting uses the same scrollValue_ and
 * GetRows that the step has just used, and each touch area carries its row number, so keys and
 * touches share select_.
 */
#include "game/lists/ListWindow.h"

#include "game/map/GameView.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/TouchOption.h"

#include <algorithm>
#include <utility>

namespace lumistra {

void ListWindow::Step() {
    // BUTTON is left out, since 999 would be pulled back to the last row. With no rows the upper
    // bound is 0, not -1, as clamp needs bounds in order.
    if (select_ != BUTTON) select_ = std::clamp(select_, 0, std::max(Count() - 1, 0)); // the list may be shorter now
    if (Follow()) return;
    Turn();
    if (const int count = Count(); count > 0) {
        MoveCursor(select_, count, Canvas::KEY_UP, Canvas::KEY_DOWN);
        if (select_ != BUTTON) KeepVisible(select_, GetRows().visible);
        // Deciding ends the step, so the same step does not also go back.
        if (IsDecided()) return Decide(select_);
    }
    if (IsBack()) Back();
}

int ListWindow::LastVisible() const {
    return std::min(Count(), scrollValue_ + GetRows().visible);
}

void ListWindow::CloseIfEmpty(int event) {
    if (Count() > 0) return;
    Refuse(event);
    Close();
}

void ListWindow::TurnPages(int count) {
    MoveCursor(page_, count, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
    // openPage_ takes the new page in any case. Comparing it with page_, not with the keys, also
    // catches a page that was set from elsewhere; only a real change goes back to the first row.
    if (std::exchange(openPage_, page_) != page_) select_ = scrollValue_ = 0;
}
void ListWindow::PaintPageTab(Graphics& g, int x, int y, int page, std::string_view label) const {
    PaintTab(g, x, y, label, page == page_);
    GameView::AddTouch(g, GameView::ID_RECT_NOTSELECT, x + 1, y + 1, 64, 18, GameView::VALUE_PAGE | page);
}
void ListWindow::PaintTab(Graphics& g, int x, int y, std::string_view label, bool isOpen) {
    DrawPanel(g, x, y, 65, 19, isOpen ? 0xB76D07 : 0xF9F9EE, isOpen ? 0x984600 : 0xEBDFCD);
    DrawLabel(g, label, x + 33, y + 4, isOpen ? SC_WINDOW_WHITE : SC_WINDOW_BLACK, CENTERED, 60);
}

void ListWindow::PaintRows(Graphics& g) const {
    // Areas of one kind are kept apart, and so are rows of different kinds.
    constexpr int ALL_ROWS =
        1 << GameView::ID_LIST | 1 << GameView::ID_LIST_NOTSELECT | 1 << GameView::ID_SLIST | 1 << GameView::ID_SLIST_NOTSELECT;
    const Rows rows = GetRows();
    const bool isScrolled = Count() > rows.visible;
    // The row on top is scrollValue_, but not below 0; y counts from the first visible row, not
    // from row 0.
    for (int row = std::max(scrollValue_, 0), y = rows.y; row < LastVisible(); ++row, y += rows.height) {
        // A list that is longer than its window gives its touch areas other kinds than one that
        // fits.
        const int deciding = isScrolled ? GameView::ID_SLIST : GameView::ID_LIST,
                  selecting = isScrolled ? GameView::ID_SLIST_NOTSELECT : GameView::ID_LIST_NOTSELECT;
        if (row == select_) g.FillRect(rows.x, y, rows.width, rows.height, SC_WINDOW_SELECT);
        GameView::AddTouch(g, TouchDecides(row) ? deciding : selecting, rows.x, y, rows.width, rows.height,
                           GameView::VALUE_SELECT | row, TouchOption::Create(TouchFlags())->Collision(ALL_ROWS));
        PaintRow(g, row, y);
        if (row == select_) DrawFinger(g, rows.x + rows.width + 9, y + rows.height / 2 + 1);
    }
}

} // namespace lumistra
