// Goals of the management guide: a card tells how far the player has come with one, and those that are met are celebrated.

#include "ContentIds.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/FameSign.h"
#include "game/frame/OkButton.h"
#include "game/frame/SubForm.h"
#include "game/guide/GoalRow.h"
#include "game/guide/GuideWindows.h"
#include "game/notice/CountUp.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/tables/TrophyData.h"

#include <algorithm>

namespace lumistra {

namespace {

class GuideGoal : public SubForm {
public:
    explicit GuideGoal(const TrophyData& goal) : goal_(goal), isNew_(goal.new_) { type_ = TYPE_STORE_GUIDELINE_INFO; }

private:
    void Step() override {
        if (IsDecided() || IsBack()) Close();
    }

    // --- Picture
    void Paint(Graphics& g) override {
        constexpr int ROW_Y = 93;
        WindowDrawing::DrawWindow2(g, 238, 165, LT("トロフィー条件"));
        DrawHosts(g, 30, 210, 87);
        PaintProgress(g, 68);
        WindowDrawing::DrawBox3(g, 12, 88, 222, 151);
        GoalRow::Draw(g, ROW_Y, goal_, false);
        if (isNew_) Draw_newMark(g, GoalRow::X, ROW_Y + 21);
        PaintRecord(g, ROW_Y + 41);
        DrawOkButton(g, 156);
        GoalRow::DrawReward(g, 189, goal_);
        TouchAnywhere();
    }
    void PaintProgress(Graphics& g, int y) const {
        constexpr int GAUGE_X = 99, GAUGE = 52, HEIGHT = 10, EDGE = 0x6C5A4C, GROUND = 0xD8CFC6, BAR = 0xFF9A2E;
        const int percent = goal_.GetProgress();
        DrawLabel(g, "達成度", GAUGE_X - 5, y, SC_WINDOW_BLUE, RIGHT, 46);
        DrawPanel(g, GAUGE_X, y + 1, GAUGE - 1, HEIGHT - 1, EDGE, GROUND);
        FillBox(g, GAUGE_X + 1, y + 2, RuleMath::RateConvert(percent, 0, 100, 0, GAUGE - 2, true), HEIGHT - 2, BAR);
        NumberDrawing::Draw_parsent(g, GAUGE_X + GAUGE + 5, y + 1, percent, content::RESCOM_SEB_NUMBER08, LEFT);
    }
    void PaintRecord(Graphics& g, int y) const {
        constexpr int RIGHT_EDGE = 214;
        DrawLabel(g, "現在の記録", GoalRow::X + 4, y, SC_WINDOW_BLACK, LEFT, 86);
        const std::string record = Record();
        DrawLabel(g, record, RIGHT_EDGE, y, SC_WINDOW_BLACK, RIGHT, 96);
        const int kind = goal_.termMode_;
        if (kind == TrophyData::TERMMODE_MOMEY || kind == TrophyData::TERMMODE_SALE ||
            kind == TrophyData::TERMMODE_ONE_SALEVALUE_)
            Icons::Draw_icon(g, RIGHT_EDGE - std::min(Get_strLen(g, record, 12), 96) - 16, y, Icons::ICON_MONEYBILL, 0);
    }
    std::string Record() const {
        const int kind = goal_.termMode_;
        if (kind == TrophyData::TERMMODE_NEWOPEN_NUMBER || kind == TrophyData::TERMMODE_BECOME_MAYOR) return LT("未達成");
        if (kind == TrophyData::TERMMODE_YEAR_RANKING) return LT("<0>位", static_cast<int>(goal_.GetTrophyTermNowValue()));
        const TrophyData::Unit& unit = TrophyData::TERMMODE_UNIT_NAME.at(static_cast<std::size_t>(kind));
        return LT(unit.prefix) + NumberDrawing::CommaSeparate(goal_.GetTrophyTermNowValue()) + LT(unit.suffix);
    }

    const TrophyData& goal_;
    const bool isNew_;
};

// Some on each page, and the fame that all of them bring together.
class MetGoals : public SubForm {
public:
    MetGoals(const std::vector<Ptr<TrophyData>>& goals, int fameBefore)
        : goals_(goals), fame_(fameBefore, UserData::GetInstance().shops.company_.fame, PAUSE) {
        type_ = TYPE_STORE_GUIDELINE_INFO_ACHIEVE;
    }

private:
    static constexpr int PAUSE = 10, ROWS = 3, ROW = 37, AROUND = 82;

    int Count() const { return static_cast<int>(goals_.size()); }
    bool IsLastPage() const { return (page_ + 1) * ROWS >= Count(); }

    void Step() override {
        constexpr int JOY = 11;
        AppData& game = AppData::GetInstance();
        if (frame_ == 1) game.sound.PlayJingle(JOY);
        fame_.Step();
        if (fame_.HasBegunToMove()) game.sound.PlaySe(GameConstants::RESSOUND_SND_SE_KIRAN2);
        if (!IsDecided()) return;
        if (!IsLastPage())
            ++page_;
        else if (fame_.Press())
            Close();
    }

    void Paint(Graphics& g) override {
        const int height = AROUND + ROW * std::min(Count(), ROWS), top = 120 - height / 2, step = frame_ % 12 / 6;
        WindowDrawing::DrawWindow2(g, 238, height, LT("達成おめでとう!"));
        DrawHosts(g, 30, 210, top + 50, WINCHARA_SEB_APPLAUSE, step);
        PaintFame(g, top + 30);
        WindowDrawing::DrawBox3(g, 12, top + 51, 222, top + 58 + ROW * std::min(Count(), ROWS));
        for (int row = 0; row < ROWS && page_ * ROWS + row < Count(); ++row)
            GoalRow::Draw(g, top + 55 + ROW * row, *goals_[static_cast<std::size_t>(page_ * ROWS + row)], false);
        DrawOkButton(g, top + height - 17);
        TouchAnywhere();
    }
    void PaintFame(Graphics& g, int y) const {
        DrawFameSign(g, 62, y - 5);
        NumberDrawing::DrawNumImage(g, content::RESCOM_SEB_NUMBER09, fame_.Value(), 130, y, 0, RIGHT);
        if (fame_.ShowsChange())
            NumberDrawing::Draw_plusValue(g, 138, y - fame_.Hop(), fame_.Change(), content::RESCOM_SEB_NUMBER09, LEFT);
    }

    const std::vector<Ptr<TrophyData>> goals_;
    CountUp fame_;
};

} // namespace

Ref<SubForm> MakeGuideGoal(const TrophyData& goal) {
    return New<GuideGoal>(goal);
}
Ref<SubForm> MakeMetGoals(const std::vector<Ptr<TrophyData>>& goals, int fameBefore) {
    return New<MetGoals>(goals, fameBefore);
}

} // namespace lumistra
