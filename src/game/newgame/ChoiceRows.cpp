/*
 * Draws the rows, arrows, counters and hints of the new game's windows and registers their touch
 * areas in the same pass. Nothing is kept between calls: the window passes position, row number
 * and selection at each painting. The numbers must be those its own cursor uses, because the
 * touches carry them back as the selection. Changing a value remains the window's task; an arrow
 * only delivers a key.
 */
#include "game/newgame/ChoiceRows.h"

#include "ContentIds.h"
#include "game/draw/WindowDrawing.h"
#include "game/map/GameView.h"
#include "graphics/screen/Canvas.h"
#include "graphics/sprite/Seb.h"

namespace lumistra {

using Tools = WindowTools;

void ChoiceRows::DrawRow(Graphics& g, const ChoiceRow& row, int number, bool isSelected, bool isEntry) {
    const auto fill = [&](int x, int y, int width, int height, int color) { g.FillRect(x, y, width, height, color); };
    fill(LEFT, row.y, LABEL_WIDTH, row.height, Graphics::GetColorOfRGB(243, 223, 187));
    fill(LEFT, row.y + row.height, VALUE_X + VALUE_WIDTH - LEFT, 1, Graphics::GetColorOfRGB(241, 211, 190));
    if (isSelected) fill(VALUE_X, row.y, VALUE_WIDTH, row.height, Tools::SC_WINDOW_SELECT);
    // Centres the text by the height of the row: 18 puts it 3 below the top, 36 puts it 12 below.
    Tools::DrawLabel(g, row.label, LEFT + 4, row.y + row.height / 2 - 6, Tools::SC_WINDOW_BLUE, Tools::LEFT, LABEL_WIDTH - 6);
    // The whole value field reacts, not the label; the id alone distinguishes a row that decides
    // from one that is merely selected.
    GameView::AddTouch(g, isEntry ? GameView::ID_RECT : GameView::ID_RECT_NOTSELECT, VALUE_X, row.y, VALUE_WIDTH, row.height,
                       GameView::VALUE_SELECT | number, TouchOption::Create()->Margin(30, 30, 1, 1));
    if (isSelected) Tools::DrawFinger(g, VALUE_X + VALUE_WIDTH + 2, row.y + row.height / 2);
}

void ChoiceRows::DrawArrows(Graphics& g, int y, int number, bool isInUse, int left, int right) {
    const Seb& arrows = *WindowDrawing::GetComSeb(content::RESCOM_SEB_ARROW00);
    const auto draw = [&](int x, int frame, int key) {
        if (isInUse)
            GameView::AddTouch(g, GameView::ID_ARROW, x, y, arrows, frame, key,
                               TouchOption::Create()->ExtendValues(GameView::VALUE_SELECT | number)->Margin(8, 8, 4, 4));
        else
            WindowDrawing::DrawComSeb(g, x + 2, y, content::RESCOM_SEB_ARROW00, frame); // where the touch draws its button
    };
    // Picture 0 goes with the left key, picture 1 with the right one.
    draw(left, 0, Canvas::KEYID_LEFT);
    draw(right, 1, Canvas::KEYID_RIGHT);
}

void ChoiceRows::DrawCount(Graphics& g, int index, int count, int x, int y) {
    // The index counts from 0, so index 1 of 5 reads 2/5.
    Tools::DrawLabel(g, std::to_string(index + 1) + "/" + std::to_string(count), x, y, Tools::SC_WINDOW_BLACK, Tools::RIGHT);
}

void ChoiceRows::DrawHint(Graphics& g, std::string_view text, int y) {
    constexpr int MIDDLE_OF_WINDOW = 120, WIDTH = 230;
    Tools::DrawLabel(g, text, MIDDLE_OF_WINDOW, y, Tools::SC_WINDOW_WHITE, Tools::CENTERED, WIDTH);
}

} // namespace lumistra
