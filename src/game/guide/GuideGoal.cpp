// One goal of the management guide: how far the player has come, or that it is met and what fame it brings.

#include "ContentIds.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/FameSign.h"
#include "game/frame/SubForm.h"
#include "game/guide/GoalRow.h"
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

class GuideGoal : public SubForm {
    enum Page { GOAL, FAME };
    CountUp fame_;

    bool IsMet() const { return type_ == TYPE_STORE_GUIDELINE_INFO_ACHIEVE; }

    void Step() override {
        constexpr int JOY = 11;
        AppData& game = AppData::GetInstance();
        if (!IsMet()) {
            if (IsDecided() || IsBack()) Close();
            return;
        }
        if (page_ == GOAL) {
            if (frame_ == 1) game.sound.PlayJingle(JOY);
            if (!IsDecided()) return;
            constexpr int PAUSE = 5;
            fame_ = CountUp(value1_, value2_, PAUSE);
            page_ = FAME;
            frame_ = 0;
            return;
        }
        fame_.Step();
        if (fame_.HasBegunToMove()) game.sound.PlaySe(GameConstants::RESSOUND_SND_SE_KIRAN2);
        if (IsDecided() && fame_.Press()) Close();
    }

    // --- Picture
    void Paint(Graphics& g) override {
        constexpr int ROW_Y = 93, BUTTON_Y = 156;
        WindowDrawing::DrawWindow2(g, 238, 165, LT(IsMet() ? "達成おめでとう!" : "トロフィー条件"));
        const int pose = IsMet() ? WINCHARA_SEB_APPLAUSE : WINCHARA_SEB_WALK, step = IsMet() ? frame_ % 12 / 6 : 0;
        Draw_winChara(g, WINCHARA00_PRESIDENT, 30, 87, pose, 1, step);
        Draw_winChara(g, WINCHARA01_HISHO, 210, 87, pose, 2, step);
        PaintProgress(g, 68);
        WindowDrawing::DrawBox3(g, 12, 88, 222, 151);
        WindowDrawing::DrawVerticalScroll(g, 226, 89, 5, 62, 0, 1, 2);
        if (page_ == FAME) {
            PaintFame(g);
        } else {
            GoalRow::Draw(g, ROW_Y, *trophyData_, false);
            if (!IsMet() && trophyData_->new_) Draw_newMark(g, GoalRow::X + 2, ROW_Y + 21);
            PaintRecord(g, ROW_Y + 41);
        }
        const bool isReady = page_ == GOAL || fame_.IsOver();
        Draw_winSelectBox(g, 78, BUTTON_Y, 84, isReady, GameView::VALUE_SELECT, 0);
        DrawLabel(g, IsMet() && page_ == GOAL ? "次へ" : "了解", 120, BUTTON_Y + 5, SC_WINDOW_WHITE, CENTERED, 76);
        DrawFinger(g, 163, BUTTON_Y + 12);
        GoalRow::DrawReward(g, 189, *trophyData_);
        TouchAnywhere();
    }
    void PaintProgress(Graphics& g, int y) const {
        constexpr int GAUGE_X = 99, GAUGE = 52, HEIGHT = 10, EDGE = 0x6C5A4C, GROUND = 0xD8CFC6, BAR = 0xFF9A2E;
        const int percent = IsMet() ? 100 : trophyData_->GetProgress(); // money may be spent again by now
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
        const int kind = trophyData_->termMode_;
        if (kind == TrophyData::TERMMODE_MOMEY || kind == TrophyData::TERMMODE_SALE ||
            kind == TrophyData::TERMMODE_ONE_SALEVALUE_)
            Icons::Draw_icon(g, RIGHT_EDGE - std::min(Get_strLen(g, record, 12), 96) - 16, y, Icons::ICON_MONEYBILL, 0);
    }
    std::string Record() const {
        const UserData& player = UserData::GetInstance();
        const int kind = trophyData_->termMode_;
        if (kind == TrophyData::TERMMODE_NEWOPEN_NUMBER || kind == TrophyData::TERMMODE_BECOME_MAYOR) {
            if (!IsMet()) return LT("未達成");
            if (kind == TrophyData::TERMMODE_NEWOPEN_NUMBER)
                return LT("運営店舗<0>店", static_cast<int>(trophyData_->GetTrophyTermNowValue()));
            return LT("市長 <0>", GuestData::GetName12(*player.mayor.GetNowMayorData()));
        }
        const TrophyData::Unit& unit = TrophyData::TERMMODE_UNIT_NAME.at(static_cast<std::size_t>(kind));
        const bool maySpend = IsMet() && kind == TrophyData::TERMMODE_MOMEY; // the record stays
        const std::int64_t now = trophyData_->GetTrophyTermNowValue();
        const std::int64_t record = maySpend ? std::max(now, trophyData_->GetTermValue()) : now;
        return LT(unit.prefix) + NumberDrawing::CommaSeparate(record) + LT(unit.suffix);
    }
    void PaintFame(Graphics& g) const {
        constexpr int Y = 114;
        DrawFameSign(g, 62, Y - 5);
        NumberDrawing::DrawNumImage(g, content::RESCOM_SEB_NUMBER09, fame_.Value(), 140, Y, 0, RIGHT);
        if (fame_.GetPhase() == CountUp::WAITS) return;
        NumberDrawing::Draw_plusValue(g, 150, Y - fame_.Hop(), value3_, content::RESCOM_SEB_NUMBER09, LEFT);
    }
};

} // namespace

MAKE_SCREEN(GuideGoal)

} // namespace lumistra
