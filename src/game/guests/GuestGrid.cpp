/*
 * Shows cells in rows that scroll, moves a cursor over them and hands the chosen guest to the
 * derived class. A derived class fills guests_ and calls FillUp before the first Step, since
 * cursor, scrolling and painting count on whole rows. Step settles select_, page_ and
 * scrollValue_, which Paint then turns into positions; the strip at the bottom describes the
 * selected cell.
 */
#include "game/guests/GuestGrid.h"

#include "game/draw/Icons.h"
#include "game/draw/WindowDrawing.h"
#include "game/guests/GuestFacts.h"
#include "game/map/GameView.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/TouchOption.h"
#include "world/tables/GuestData.h"

#include <algorithm>

namespace lumistra {

// Pads with nulls up to six cells and then to an even number: 0 becomes 6, 7 becomes 8. Count is
// thus never 0 afterwards, which the clamp in Step needs.
void GuestGrid::FillUp() {
    while (guests_.size() < COLUMNS * ROWS || guests_.size() % COLUMNS != 0) guests_.push_back(nullptr);
}

// --- Keys

// Beyond the edge lies the next page. The arrows in the title lead here as well, since they press the keys.
void GuestGrid::MoveSideways(int step) {
    const int column = select_ % COLUMNS + step;
    if (column >= 0 && column < COLUMNS) {
        select_ += step;
    } else if (Pages() == 1) {
        // With step 1 on cell 3, column 2 is out of range and the cursor goes back to cell 2.
        select_ -= step * (COLUMNS - 1); // to the other end of the row
    } else {
        // Pages() is added so that a step back from page 0 stays positive: with three pages, (0 +
        // 3 - 1) % 3 is page 2.
        page_ = (page_ + Pages() + step) % Pages();
        select_ = scrollValue_ = 0;
    }
}

void GuestGrid::Step() {
    const int count = Count();
    select_ = std::clamp(select_, 0, count - 1);
    MoveUpAndDown(count, COLUMNS);
    if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT)) MoveSideways(-1);
    if (canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT)) MoveSideways(1);
    KeepVisible(select_ / COLUMNS, ROWS);
    if (IsDecided())
        Decide(guests_[select_]);
    else if (IsBack())
        Close();
}

// --- Picture

void GuestGrid::Paint(Graphics& g) {
    constexpr int LEFT_EDGE = 12, TOP = 54, STEP_X = 104, STEP_Y = 46;
    WindowDrawing::DrawWindow2(g, 238, 197, Title());
    WindowDrawing::DrawVerticalScroll_2line(g, 226, 52, 5, 145, scrollValue_, Count() / COLUMNS, ROWS, GameView::VALUE_SELECT);
    if (Pages() > 1) Draw_titleBarArrow2(g, 190, 35);
    WindowDrawing::DrawBox3(g, 8, 50, 222, 196);
    const int first = std::max(scrollValue_, 0) * COLUMNS;
    for (int i = 0; i < COLUMNS * ROWS && first + i < Count(); ++i)
        PaintCell(g, first + i, LEFT_EDGE + STEP_X * (i % COLUMNS), TOP + STEP_Y * (i / COLUMNS));
    const int row = select_ / COLUMNS - scrollValue_;
    if (row >= 0 && row < ROWS) DrawFinger(g, LEFT_EDGE + STEP_X * (select_ % COLUMNS + 1) + 1, TOP + STEP_Y * row + STEP_Y / 2);
    PaintBottom(g);
}

void GuestGrid::PaintCell(Graphics& g, int cell, int x, int y) const {
    constexpr int WIDTH = 102, HEIGHT = 45, UPPER = 28, FEET = 31, NAME_WIDTH = 92;
    const bool isSelected = cell == select_;
    DrawPanel(g, x, y, WIDTH, HEIGHT, 0xCCCCCC, 0xFDFDFC);
    FillBox(g, x + 1, y + 1 + UPPER, WIDTH - 1, HEIGHT - UPPER - 1, 0xCBFBFF);
    if (isSelected) g.FillRect(x + 1, y + 1, WIDTH - 1, HEIGHT - 1, SC_WINDOW_SELECT);
    GameView::AddTouch(g, GameView::ID_SLIST_2LINE, x, y, WIDTH, HEIGHT, GameView::VALUE_SELECT | cell,
                       TouchOption::Create()->Flag(TouchOption::FLAG_MARKER));
    if (const Ref<GuestData>& guest = guests_[cell]) {
        // The feet at y + 31 lie below the clip, which ends at y + 29, so the figure seems to
        // stand behind the lower strip. The clip must be popped before the name is drawn down
        // there.
        g.ClipRect(x + 1, y + 1, WIDTH - 1, UPPER);
        DrawPerson(g, x + 20, y + FEET, guest, {.facing = TO_THE_RIGHT});
        g.PopClip();
        Draw_clerkLv(g, x + WIDTH - 4, y + 11, guest->lv_);
        Icons::Draw_icon(g, x + WIDTH - 56, y + 7, Icons::ICON_GENERATION, guest->generation_);
        DrawLabel(g, GuestData::GetName1(*guest), x + WIDTH / 2, y + UPPER + 3, SC_WINDOW_BLACK, CENTERED, NAME_WIDTH);
    }
}

void GuestGrid::PaintBottom(Graphics& g) const {
    constexpr int Y = 206;
    // Empty cells can be selected too, and have nothing to tell.
    if (select_ < 0 || select_ >= Count() || !guests_[select_]) return;
    GuestData& guest = *guests_[select_];
    DrawLabel(g, "好み", 12, Y, SC_WINDOW_WHITE, LEFT, 46);
    GuestFacts::DrawPreferences(g, Jp() ? 40 : 62, Y - 1, guest);
    DrawLabel(g, "出現", 176, Y, SC_WINDOW_WHITE, RIGHT, 40);
    GuestFacts::DrawShops(g, 182, Y, guest, GuestFacts::UNLIT_LIGHT);
}

} // namespace lumistra
