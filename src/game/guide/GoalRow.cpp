/*
 * Paints a goal either as open, with its text, or as met, with the wait for the next level, and
 * separately the trophy and fame it brings. Draw and DrawMet share the panel's size and DrawTitle,
 * so both kinds of row line up; DrawMet and DrawReward share DrawTrophy. Nothing is stored: the
 * picture follows from the goal and the given y.
 */
#include "game/guide/GoalRow.h"

#include "core/Rgb.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/TextDrawing.h"
#include "world/tables/TrophyData.h"

namespace lumistra {

namespace {

constexpr int TEXT_X = GoalRow::X + 22, TEXT_WIDTH = 172, SECOND_LINE = 20;

void DrawTrophy(Graphics& g, int x, int y, const TrophyData& goal) {
    // The grade indexes both tables, one for the picture and one for its shift in height.
    const int grade = goal.GetTrophyIndex();
    Icons::Draw_icon(g, x, y + TrophyData::TROPHYICON_AY[grade], Icons::ICON_TROPHY, TrophyData::TROPHYICON[grade]);
}

void DrawTitle(Graphics& g, int y, const TrophyData& goal, int color) {
    constexpr int FIRST_LINE = 4, LEVEL = 14; // the room for the number of its level
    const bool isGuide = goal.Check(TrophyData::FLAG_GUIDE_ONLY);
    // Without a level the title gets all 172 pixels, otherwise 158, so that it ends before the
    // number at the right edge.
    WindowTools::DrawLabel(g, goal.message1_, TEXT_X, y + FIRST_LINE, color, WindowTools::LEFT,
                           TEXT_WIDTH - (isGuide ? 0 : LEVEL));
    if (isGuide) return;
    NumberDrawing::DrawNumImage(g, DARK_DIGITS, goal.termIndex_ + 1, GoalRow::X + GoalRow::WIDTH - 5, y + 5, 0,
                                WindowTools::RIGHT);
}

} // namespace

void GoalRow::Draw(Graphics& g, int y, const TrophyData& goal, bool isSelected) {
    constexpr int LIGHT = 0xFFFFFF, GREY_TEXT = Rgb(0x939393), ICON_GROUND = 0xC8C8C8, ICON_SIZE = 14, LABEL = 32;
    DrawPanel(g, X, y, WIDTH, HEIGHT, BOX_LINE, LIGHT);
    if (isSelected) g.FillRect(X + 1, y + 1, WIDTH - 1, HEIGHT - 1, SC_WINDOW_SELECT);
    FillBox(g, X + 4, y + 4, ICON_SIZE, ICON_SIZE, ICON_GROUND);
    DrawTitle(g, y, goal, SC_WINDOW_BLUE);
    const bool isGuide = goal.Check(TrophyData::FLAG_GUIDE_ONLY);
    const int text = isSelected ? SC_WINDOW_BLACK : GREY_TEXT;
    if (!isGuide) DrawLabel(g, "目標", TEXT_X, y + SECOND_LINE, text, LEFT, LABEL - 3);
    // The room ends at 210 either way: a guide goal starts at 38 with 172 pixels, another behind
    // the word 目標 at 70 with 140.
    DrawLabel(g, goal.GetMessage(), TEXT_X + (isGuide ? 0 : LABEL), y + SECOND_LINE, text, LEFT,
              TEXT_WIDTH - (isGuide ? 0 : LABEL));
}

void GoalRow::DrawMet(Graphics& g, int y, const TrophyData& goal) {
    constexpr int GROUND = 0xAAA8A7;
    DrawPanel(g, X, y, WIDTH, HEIGHT, BOX_LINE, GROUND);
    DrawTrophy(g, X + 3, y + 4, goal);
    DrawTitle(g, y, goal, Rgb(0x1B3BB2));
    DrawLabel(g, "達成！", TEXT_X, y + SECOND_LINE, SC_WINDOW_WHITE, LEFT, 50);
    // Held to 116 pixels, it starts at 96 at the earliest and stays clear of the word on the left,
    // whose room ends at 88.
    DrawLabel(g, TextDrawing::LT("次の条件出現 <0>ヶ月", goal.achiveMonthWait_), X + WIDTH - 6, y + SECOND_LINE, SC_WINDOW_WHITE,
              RIGHT, 116);
}

void GoalRow::DrawReward(Graphics& g, int y, const TrophyData& goal) {
    constexpr int MIDDLE = 120, ICON = 18, GAP = 6;
    DrawLabel(g, "獲得ﾄﾛﾌｨｰ", MIDDLE - ICON / 2 - GAP, y, SC_WINDOW_WHITE, RIGHT, 95);
    DrawTrophy(g, MIDDLE - ICON / 2, y - 2, goal);
    DrawLabel(g, TextDrawing::LT("評判+<0>pt", goal.GetReputationPoint()), MIDDLE + ICON / 2 + GAP, y, SC_WINDOW_WHITE, LEFT, 95);
}

} // namespace lumistra
