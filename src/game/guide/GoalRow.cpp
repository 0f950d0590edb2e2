#include "game/guide/GoalRow.h"

#include "ContentIds.h"
#include "core/Rgb.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/TextDrawing.h"
#include "world/tables/TrophyData.h"

namespace lumistra {

namespace {

constexpr int TITLE = Rgb(0x2754FF), TITLE_MET = Rgb(0x1B3BB2), GREY = Rgb(0x939393);
constexpr int TEXT_X = GoalRow::X + 22, TEXT_WIDTH = 172;

void DrawTrophy(Graphics& g, int x, int y, const TrophyData& goal) {
    const auto grade = static_cast<std::size_t>(goal.GetTrophyIndex());
    Icons::Draw_icon(g, x, y + TrophyData::TROPHYICON_AY[grade], Icons::ICON_TROPHY, TrophyData::TROPHYICON[grade]);
}

} // namespace

void GoalRow::Draw(Graphics& g, int y, const TrophyData& goal, bool isSelected) {
    constexpr int FRAME = 0xF1D3BE, LIGHT = 0xFFFFFF, MET = 0xAAA8A7;
    constexpr int FIRST_LINE = 4, SECOND_LINE = 20;
    const bool isMet = goal.state_ >= TrophyData::STATE_ACHIEVE_MONTHWAIT, isGuide = goal.Check(TrophyData::FLAG_GUIDE_ONLY);
    DrawPanel(g, X, y, WIDTH, HEIGHT, FRAME, isMet ? MET : LIGHT);
    if (isSelected && !isMet) g.FillRect(X + 1, y + 1, WIDTH - 1, HEIGHT - 1, SC_WINDOW_SELECT);
    DrawLabel(g, goal.message1_, TEXT_X, y + FIRST_LINE, isMet ? TITLE_MET : TITLE, LEFT, isGuide ? TEXT_WIDTH : TEXT_WIDTH - 14);
    if (isMet) {
        DrawTrophy(g, X + 3, y + 3, goal);
        DrawLabel(g, "達成！", TEXT_X, y + SECOND_LINE, SC_WINDOW_WHITE, LEFT, 50);
        if (goal.state_ == TrophyData::STATE_ACHIEVE_MONTHWAIT)
            DrawLabel(g, TextDrawing::LT("次の目標は<0>ヶ月後", goal.achiveMonthWait_), X + WIDTH - 6, y + SECOND_LINE,
                      SC_WINDOW_WHITE, RIGHT, 116);
    } else {
        constexpr int LABEL = 32, FAINT = 80;
        g.SetRenderMode(Graphics::OP_ADD, FAINT, 255 - FAINT); // not won yet
        DrawTrophy(g, X + 3, y + 3, goal);
        g.SetRenderMode();
        const int text = isSelected ? SC_WINDOW_BLACK : GREY;
        if (!isGuide) DrawLabel(g, "目標", TEXT_X, y + SECOND_LINE, text, LEFT, LABEL - 3);
        DrawLabel(g, goal.GetMessage(), TEXT_X + (isGuide ? 0 : LABEL), y + SECOND_LINE, text, LEFT,
                  TEXT_WIDTH - (isGuide ? 0 : LABEL));
    }
    if (!isGuide)
        NumberDrawing::DrawNumImage(g, content::RESCOM_SEB_NUMBER08, goal.termIndex_ + 1, X + WIDTH - 5, y + 5, 0, RIGHT);
}

void GoalRow::DrawReward(Graphics& g, int y, const TrophyData& goal) {
    constexpr int MIDDLE = 120, ICON = 18, GAP = 6;
    DrawLabel(g, "獲得トロフィー", MIDDLE - ICON / 2 - GAP, y, SC_WINDOW_WHITE, RIGHT, 95);
    DrawTrophy(g, MIDDLE - ICON / 2, y - 3, goal);
    DrawLabel(g, TextDrawing::LT("評判+<0>pt", goal.GetReputationPoint()), MIDDLE + ICON / 2 + GAP, y, SC_WINDOW_WHITE, LEFT, 95);
}

} // namespace lumistra
