// One goal of the management guide: how far the player has come, or that it is met and what fame it brings.

#include "ContentIds.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/FameSign.h"
#include "game/frame/SubForm.h"
#include "game/guide/GoalRow.h"
#include "game/guide/GuideWindows.h"
#include "game/map/GameView.h"
#include "game/notice/CountUp.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/tables/GuestData.h"
#include "world/tables/TrophyData.h"

#include <algorithm>

namespace lumistra {

namespace {

// What both windows have in common.
class GoalCard : public SubForm {
protected:
    // Keeps a reference, not a copy: the goal must outlive the window, and what Paint reads is its
    // present state.
    explicit GoalCard(const TrophyData& goal) : goal_(goal) {}

    // The row takes up 93 to 129, the record follows at 134, and the box closes at 151.
    static constexpr int ROW_Y = 93;

    // To be called first in Paint, as the box it draws would cover the row and the record. Title,
    // pose and percentage come from the derived window, the reward below from goal_.
    void PaintFrame(Graphics& g, std::string_view title, int percent, WinCharaSeb pose, int step) const {
        WindowDrawing::DrawWindow2(g, 238, 165, LT(title));
        DrawHosts(g, 30, 210, 87, pose, step);
        PaintProgress(g, 68, percent);
        WindowDrawing::DrawBox3(g, 12, 88, 222, 151);
        WindowDrawing::DrawVerticalScroll(g, 226, 89, 5, 62, 0, 1, 2);
        GoalRow::DrawReward(g, 189, goal_);
        TouchAnywhere();
    }
    void PaintRecord(Graphics& g, const std::string& record) const {
        constexpr int RIGHT_EDGE = 214, Y = ROW_Y + 41;
        DrawLabel(g, "現在の記録", GoalRow::X + 4, Y, SC_WINDOW_BLACK, LEFT, 86);
        DrawLabel(g, record, RIGHT_EDGE, Y, SC_WINDOW_BLACK, RIGHT, 96);
        // For goals in money a bill goes in front of the record. The number is right-aligned, so
        // its width sets the place: 40 wide gives 214 - 40 - 16 = 158. The cap of 96 matches the
        // width that the label is given.
        const int kind = goal_.termMode_;
        if (kind == TrophyData::TERMMODE_MOMEY || kind == TrophyData::TERMMODE_SALE ||
            kind == TrophyData::TERMMODE_ONE_SALEVALUE_)
            Icons::Draw_icon(g, RIGHT_EDGE - std::min(Get_strLen(g, record, 12), 96) - 16, Y, Icons::ICON_MONEYBILL, 0);
    }
    std::string InUnits(std::int64_t value) const {
        // A ranking is answered before the table is asked for its unit; at() throws for a mode
        // that the table lacks.
        if (goal_.termMode_ == TrophyData::TERMMODE_YEAR_RANKING) return LT("<0>位", NumberDrawing::CommaSeparate(value));
        const TrophyData::Unit& unit = TrophyData::TERMMODE_UNIT_NAME.at(goal_.termMode_);
        return LT(unit.prefix) + NumberDrawing::CommaSeparate(value) + LT(unit.suffix);
    }
    // Whether a press counts is decided in Step, not here; MetGoal lights the button once the fame
    // has been counted up.
    static void PaintButton(Graphics& g, std::string_view label, bool isLit) {
        constexpr int X = 78, Y = 156, WIDTH = 84;
        Draw_winSelectBox(g, X, Y, WIDTH, isLit, GameView::VALUE_SELECT, 0);
        DrawLabel(g, label, X + WIDTH / 2, Y + 5, SC_WINDOW_WHITE, CENTERED, WIDTH - 8);
        DrawFinger(g, X + WIDTH + 1, Y + 12); // there is nothing else to choose, lit or not
    }

    const TrophyData& goal_;

private:
    static void PaintProgress(Graphics& g, int y, int percent) {
        constexpr int GAUGE_X = 99, GAUGE = 52, HEIGHT = 10, EDGE = 0x6C5A4C, GROUND = 0xD8CFC6, BAR = 0xFF9A2E;
        DrawLabel(g, "達成度", GAUGE_X - 5, y, SC_WINDOW_BLUE, RIGHT, 46);
        DrawPanel(g, GAUGE_X, y + 1, GAUGE - 1, HEIGHT - 1, EDGE, GROUND);
        // The bar lies within the frame, so its full length is 50 pixels, 2 less than the gauge.
        FillBox(g, GAUGE_X + 1, y + 2, RuleMath::RateConvert(percent, 0, 100, 0, GAUGE - 2), HEIGHT - 2, BAR);
        NumberDrawing::Draw_parsent(g, GAUGE_X + GAUGE + 5, y + 1, percent, DARK_DIGITS, LEFT);
    }
};

class GuideGoal : public GoalCard {
public:
    explicit GuideGoal(const TrophyData& goal) : GoalCard(goal), isNew_(goal.new_) { type_ = TYPE_STORE_GUIDELINE_INFO; }

private:
    void Step() override {
        if (IsDecided() || IsBack()) Close();
    }
    void Paint(Graphics& g) override {
        PaintFrame(g, "ﾄﾛﾌｨｰ条件", goal_.GetProgress(), WINCHARA_SEB_WALK, 0);
        GoalRow::Draw(g, ROW_Y, goal_);
        if (isNew_) Draw_newMark(g, GoalRow::X, ROW_Y + 21);
        PaintRecord(g, Record());
        PaintButton(g, "了解", true);
    }
    std::string Record() const {
        const int kind = goal_.termMode_;
        if (kind == TrophyData::TERMMODE_NEWOPEN_NUMBER || kind == TrophyData::TERMMODE_BECOME_MAYOR) return LT("未達成");
        return InUnits(goal_.GetTrophyTermNowValue());
    }

    const bool isNew_; // the guide has cleared the mark by the time it is drawn
};

// First the goal and the record, then the fame that it brings.
class MetGoal : public GoalCard {
public:
    // fame_ counts for show from fameBefore up by the reward: 120 with a goal worth 30 runs to
    // 150. The caller must give the fame from before the reward, or the reward would appear twice.
    MetGoal(const TrophyData& goal, int fameBefore)
        : GoalCard(goal), fame_(fameBefore, fameBefore + goal.GetReputationPoint(), PAUSE) {
        type_ = TYPE_STORE_GUIDELINE_INFO_ACHIEVE;
    }

private:
    enum Pages { GOAL, FAME };
    static constexpr int PAUSE = 5;
    static constexpr int WHOLE = 100; // percent

    // The first page waits for a press, the second runs the counter. Both ask for IsDecided alone,
    // so the back key doesn't end this window as it does GuideGoal.
    void Step() override {
        AppData& game = AppData::GetInstance();
        if (page_ == GOAL) {
            if (frame_ == 1) game.sound.PlayJingle(GameConstants::RESSOUND_SND_SE_YOROKOBI);
            if (IsDecided()) {
                page_ = FAME;
                // Starts the applause afresh, as Paint takes its step from frame_. The jingle
                // can't sound again, since it belongs to the other page.
                frame_ = 0;
            }
            // Leaving here keeps the counter at rest until its page is shown.
            return;
        }
        fame_.Step();
        if (fame_.HasBegunToMove()) game.sound.PlaySe(GameConstants::RESSOUND_SND_SE_KIRAN2);
        // Press is called when the player decides, and its answer tells whether the window may
        // close.
        if (IsDecided() && fame_.Press()) Close();
    }
    void Paint(Graphics& g) override {
        // Whole, even if the money that met the goal is spent by now.
        PaintFrame(g, "達成おめでとう!", WHOLE, WINCHARA_SEB_APPLAUSE, StepOf(frame_));
        if (page_ == GOAL) {
            GoalRow::Draw(g, ROW_Y, goal_);
            PaintRecord(g, Record());
            PaintButton(g, "次へ", true);
        } else {
            PaintFame(g);
            PaintButton(g, "了解", fame_.IsOver());
        }
    }
    void PaintFame(Graphics& g) const {
        constexpr int Y = 114;
        DrawFameSign(g, 62, Y - 5);
        NumberDrawing::DrawNumImage(g, content::RESCOM_SEB_NUMBER11, fame_.Value(), 140, Y, 0, RIGHT);
        if (fame_.ShowsChange())
            NumberDrawing::Draw_plusValue(g, 150, Y - fame_.Hop(), fame_.Change(), content::RESCOM_SEB_NUMBER09, LEFT);
    }
    std::string Record() const {
        const std::int64_t now = goal_.GetTrophyTermNowValue();
        switch (goal_.termMode_) {
        case TrophyData::TERMMODE_NEWOPEN_NUMBER: return LT("運営店舗<0>店", static_cast<int>(now));
        case TrophyData::TERMMODE_BECOME_MAYOR:
            return LT("市長 <0>", GuestData::GetName12(*UserData::GetInstance().mayor.GetNowMayorData()));
        // Money may have been spent since: with a term of 10000 and 4000 left, 10000 is shown, so
        // that the record doesn't fall below the goal.
        case TrophyData::TERMMODE_MOMEY: return InUnits(std::max(now, goal_.GetTermValue()));
        case TrophyData::TERMMODE_MAYOR_APPROVALRATING100: return InUnits(WHOLE);
        default: return InUnits(now);
        }
    }

    CountUp fame_;
};

} // namespace

Ref<SubForm> MakeGuideGoal(const TrophyData& goal) {
    return New<GuideGoal>(goal);
}
Ref<SubForm> MakeMetGoal(const TrophyData& goal, int fameBefore) {
    return New<MetGoal>(goal, fameBefore);
}

} // namespace lumistra
