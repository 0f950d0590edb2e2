// What the year has brought: sales and spending, the place in the country's ranking, the best of the staff, how good the shops
// are, and a bonus. One value after the other runs up to its end.

#include "ContentIds.h"
#include "EventIds.h"
#include "app/ResourceManager.h"
#include "core/Rgb.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/PictureSets.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/SubForm.h"
#include "game/kit/Lib_Random.h"
#include "game/lists/ClerkColumns.h"
#include "game/staff/StaffWindows.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/company/YearResult.h"
#include "world/shop/Map.h"
#include "world/tables/GuestData.h"
#include "world/tables/TrophyData.h"
#include "world/time/GameClock.h"
#include "world/town/Store.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <vector>

namespace lumistra {

namespace {

// Presents the results of the year as a fixed course of phases and then hands out the bonus. SetUp
// works out the final figures at once, so the course only decides what is shown, and a press that
// skips ahead loses nothing. Step moves phase_ and count_ on and lets the value of the current
// phase run; Paint reads the same two to choose between nothing, the running value and the goal.
// Only a press at the end of the last phase reaches TakeBonus, which stores the new ratings, gives
// the bonus, opens the windows that follow and closes this one.
class YearReport : public SubForm {
    // The order counts: these values index LENGTHS, are compared with < and >= in Step and the
    // painting, and are searched in SKIPS_TO, which must therefore be ascending.
    enum Phase {
        WAIT,
        SALES,
        SALES_TOLD,
        SPENDING,
        SPENDING_TOLD,
        RANK,
        RANK_TOLD,
        MVP,
        MVP_TOLD,
        SHOPS,
        SHOPS_TOLD,
        BONUS,
        BONUS_TOLD,
        END
    };
    // Frames: WAIT, each value and its ..._TOLD, END.
    static constexpr std::array<int, END + 1> LENGTHS = {10, 30, 5, 30, 5, 30, 5, 65, 5, 50, 10, 60, 12, 10};
    // A press leads to the next of these.
    static constexpr int SKIPS_TO[] = {SALES_TOLD, SPENDING_TOLD, RANK_TOLD, MVP_TOLD, SHOPS_TOLD, BONUS, BONUS_TOLD, END};
    // Values of count_: faces change at random before 30, the best one hops amid fireworks from 30
    // to 39, and the badge slides in from 45.
    enum MvpMarks { CHOSEN = 30, CALM = 40, BADGE = 45 }; // of phase MVP
    static constexpr int HOP = 6;

    struct Running { // a value on its way to the goal
        std::int64_t value = 0, goal = 0;
        bool IsOver() const { return value == goal; }
        void Run(int framesLeft) { // a value that has sunk waits for the end
            // Takes an equal share of what is left. From 0 to 100 with 30 frames left the first
            // step is 100 / 30 = 3; with one frame left it is the whole rest, so the goal is met
            // in time and never passed. The minimum of 1 lets a goal of 5 be reached after five
            // frames, and the phase then ends early.
            if (value < goal) value += std::max<std::int64_t>(1, (goal - value) / std::max(framesLeft, 1));
        }
    };
    struct Shop { // ratings in hundredths of a star
        Ref<Store> store;
        int before;
        Running evaluation;
    };
    Running sales_, spending_, rank_;
    std::int64_t bonus_ = 0;
    std::vector<Shop> shops_;
    std::vector<Ref<GuestData>> staff_;
    // May be empty; then the row of the MVP keeps only its heading.
    Ref<GuestData> best_;
    // count_ is the number of steps since the phase began; Enter sets it back to 0.
    int phase_ = WAIT, count_ = 0;

    // --- The figures
    void SetUp() override {
        sales_.goal = GameClock::lastYear.income;
        spending_.goal = GameClock::lastYear.spending;
        for (const Ref<Map>& map : AppData::GetInstance().world.maps_) {
            // The store is used without a test, so each map in the list must have a living one.
            const Ref<Store> store = map->store_.Lock();
            const int before = store->figures_.lastYearRating;
            // The rating runs from last year's value and not from 0. A shop whose rating has not
            // changed is therefore over at once, and if that holds for all of them the phase ends
            // with its first step.
            shops_.push_back({store, before, {before, map->GetStoreYearEva() / 2}});
        }
        // The place depends on the profit, which is negative if more was spent than earned.
        const YearResult::Place place = YearResult::InRanking(sales_.goal - spending_.goal);
        rank_.goal = place.rank;
        bonus_ = place.bonus;
        YearResult::KeepBest(place);
        staff_ = YearResult::Staff();
        best_ = YearResult::BestOf(staff_);
    }

    // --- The course
    void Enter(int phase) {
        phase_ = phase;
        count_ = 0;
    }

    void Step() override {
        // Runs before count_ is raised, so a phase of 30 frames passes 30 at first and 1 at its
        // last step, which is what lets Running::Run finish exactly.
        const bool hasRun = Run(LENGTHS[phase_] - count_);
        ++count_;
        // A phase ends with its time or as soon as its value has arrived. END has no successor, so
        // there count_ goes on growing and moves the cursor.
        if (phase_ < END && (hasRun || count_ >= LENGTHS[phase_])) Enter(phase_ + 1);
        // Enter leaves count_ at 0 and the next step makes it 1, so the sound comes once, whether
        // time or a press led here.
        if (phase_ == BONUS_TOLD && count_ == 1) AppData::GetInstance().sound.PlaySe(GameConstants::RESSOUND_SND_SE_KIRAN1);
        if (!IsDecided()) return;
        // In END a press during the first 10 frames only ends the wait; it takes another one to
        // collect the bonus.
        if (phase_ == END && count_ < LENGTHS[END])
            count_ = LENGTHS[END];
        else if (phase_ == END)
            TakeBonus();
        else
            Enter(*std::ranges::upper_bound(SKIPS_TO, phase_));
    }
    // True: the value of this phase has just reached its end.
    bool Run(int framesLeft) {
        const auto run = [framesLeft](Running& value) {
            value.Run(framesLeft);
            return value.IsOver();
        };
        switch (phase_) {
        case SALES: return run(sales_);
        case SPENDING: return run(spending_);
        case RANK: return run(rank_);
        case SHOPS: {
            bool areOver = true;
            // run must stand on the left of &&; otherwise the first shop still running would keep
            // the ones after it from moving in this step.
            for (Shop& shop : shops_) areOver = run(shop.evaluation) && areOver;
            return areOver;
        }
        // The other phases have no value to wait for and last their full length unless a press
        // ends them.
        default: return false;
        }
    }

    void TakeBonus() {
        AppData& game = AppData::GetInstance();
        // This year's rating becomes the one the next report starts from. The goal is stored and
        // not the value, which stays behind if the phase was skipped or the rating has sunk.
        for (const Shop& shop : shops_) shop.store->figures_.lastYearRating = static_cast<int>(shop.evaluation.goal);
        YearResult::TakeBonus(bonus_);
        // Asked before ExecEvent runs, since the answer may differ afterwards.
        const bool isFirst = !game.events.CheckAlreadyEvent(EventIds::EVENT_YEARREPORT_BUDGE_INIT);
        game.events.ExecEvent(isFirst ? EventIds::EVENT_YEARREPORT_BUDGE_INIT : EventIds::EVENT_YEARREPORT_BUDGE_2);
        Push(MakeYearOfStaff(best_));
        Push(Make(TYPE_YEARREPORT_LEAVESTORE));
        TrophyData::Report(TrophyData::TERMMODE_YEAR_RANKING, rank_.goal);
        Close();
    }

    // --- Picture
    static constexpr int FIRST_Y = 55, LINE = 18, LABEL_X = 14, VALUE_X = 222;

    static void PaintPanel(Graphics& g, int x, int y, int width, int height) {
        OutlineBox(g, x, y, width, height, 0x864C43);
        OutlineBox(g, x + 1, y + 1, width - 2, height - 2, 0xFFF9EB);
        OutlineBox(g, x + 2, y + 2, width - 4, height - 4, 0xE1936F);
        WindowDrawing::Draw_gradation(g, x + 3, y + 3, width - 5, height - 5, 0xFFCD55, 0xFEDE93);
    }
    static void PaintHeading(Graphics& g, std::string_view text, int x, int y, int anchor = LEFT, int font = 12) {
        constexpr int EDGE = Rgb(0x555453);
        constexpr float OUTLINE = 1; // white on a light panel
        DrawStringBold_colorAndFontSize(g, text, x, y, SC_WINDOW_WHITE, EDGE, font, anchor, OUTLINE);
    }
    // The height of a jump in pixels, 0 outside its phase and frames. height serves as the
    // duration too: Hop(MVP, 10, 30) rises and falls over count_ 30 to 39.
    int Hop(int phase, int height = HOP, int from = 0) const {
        if (phase_ != phase || count_ < from || count_ >= from + height) return 0;
        return ToInt(RuleMath::GetParabolaValue(static_cast<float>(height), height, count_ - from));
    }
    // Outside its own phase a value counts as finished. That puts right what a press has cut short
    // and what Run leaves alone because it has sunk.
    std::int64_t Shown(const Running& value, int phase) const { return phase_ == phase ? value.value : value.goal; }

    void Paint(Graphics& g) override {
        Draw_fadeOutBack(g);
        PaintPanel(g, 3, 33, 233, 154);
        PaintPanel(g, 7, 189, 223, 36);
        DrawLabel(g, LT("<0>年目 年間報告", AppData::GetInstance().save.Int(GameSave::SAVEI_YEAR)), 120, 38, SC_WINDOW_BLACK,
                  CENTERED); // the year has turned, and the first one is 0
        static constexpr std::array LABELS = {"全体売上", "支出", "全国ﾗﾝｷﾝｸﾞ", "MVP"};
        for (int i = 0; i < static_cast<int>(LABELS.size()); ++i) PaintHeading(g, LABELS[i], LABEL_X, FIRST_Y + LINE * i);
        if (phase_ >= SALES)
            NumberDrawing::Draw_moneyBill(g, DARK_DIGITS, VALUE_X, FIRST_Y - Hop(SALES_TOLD), Shown(sales_, SALES), 1, RIGHT);
        if (phase_ >= SPENDING)
            NumberDrawing::Draw_moneyBill(g, RED_DIGITS, VALUE_X, FIRST_Y + LINE - Hop(SPENDING_TOLD), Shown(spending_, SPENDING),
                                          1, RIGHT);
        if (phase_ >= RANK) PaintRank(g, FIRST_Y + 2 * LINE - Hop(RANK_TOLD));
        if (phase_ >= MVP && best_) PaintBest(g, FIRST_Y + 3 * LINE);
        // Shops are shown from the start with last year's rating. The first stands at 55 + 5 + 18
        // * 4 = 132, the next at 150.
        for (int i = 0; i < static_cast<int>(shops_.size()); ++i) PaintShop(g, shops_[i], FIRST_Y + 5 + LINE * (4 + i));
        PaintHosts(g);
        if (phase_ >= BONUS) PaintBonus(g);
        if (phase_ == END && count_ >= LENGTHS[END]) Draw_btmCursor(g, 221, 217, count_ - LENGTHS[END]);
        TouchAnywhere();
    }
    void PaintRank(Graphics& g, int y) const {
        const auto& ranking = AppData::GetInstance().tables.yearRanking_;
        const std::int64_t rank = Shown(rank_, RANK);
        // The first entry of the table sets the limit: if its rank is 100, place 99 is shown as a
        // number and 100 as outside the ranking. An empty table counts as outside, and is tested
        // first so that entry 0 is not read.
        if (ranking.Length() == 0 || rank >= ranking[0].rank) return PaintHeading(g, "圏外", VALUE_X, y, RIGHT);
        PaintHeading(g, LT("<0>位", rank), VALUE_X, y, RIGHT);
    }
    void PaintBest(Graphics& g, int y) const {
        constexpr int X = 66, FEET = 22, BURST = 3;
        const bool isBeingChosen = phase_ == MVP && count_ < CHOSEN;
        // Another face for each picture until count_ reaches CHOSEN, then the real one.
        const Ref<GuestData> clerk = isBeingChosen ? Lib::Random(staff_) : best_;
        const Ref<Map> shop = clerk->map_.Lock();
        // Somebody without a shop gets -1, which is shown below as being in reserve.
        const int number = shop ? shop->store_->figures_.number : -1;
        // Keeps the person within 32 by 32 pixels, also during the hop. The clip is lifted before
        // the fireworks, which may spread further.
        g.ClipRect(X - 12, static_cast<float>(y - 14), 32, 32);
        DrawPerson(g, X, y + FEET, clerk, {.count = frame2_, .lift = Hop(MVP, CALM - CHOSEN, CHOSEN)});
        g.PopClip();
        if (phase_ == MVP && count_ >= CHOSEN && count_ < CALM)
            PictureSets::GetInstance().resEffect_->DrawSeb(g, X, y + 4, content::RESEFFECT_SEB_FIREWORKS,
                                                           (count_ - CHOSEN) / BURST);
        if (number == -1)
            PaintHeading(g, "控え", X + 16, y, LEFT, Jp() ? 12 : 9);
        else
            ClerkColumns::Draw_belongStore(g, X + 16, y, number);
        DrawLabel(g, GuestData::GetName12(*clerk), X + 50, y, SC_WINDOW_BLACK, LEFT, 68);
        if (phase_ == MVP && count_ < BADGE) return;
        constexpr int SLIDE = 50, TIME = 6, EDGING = 80, NUMBER = 17;
        // From count_ 45 to 51 the distance goes from 50 to 0; the minimum holds it there for the
        // rest of the phase. Later phases show the badge in its place at once.
        const int way = phase_ == MVP ? RuleMath::Easing(SLIDE, 0, TIME, std::min(count_ - BADGE, TIME), EDGING) : 0;
        NumberDrawing::Draw_badgeNum(g, VALUE_X - NUMBER - way, y, 1, RIGHT);
        NumberDrawing::Draw_plusValue(g, VALUE_X - way, y + 2, 1, DARK_DIGITS, RIGHT);
    }
    void PaintShop(Graphics& g, const Shop& shop, int y) const {
        constexpr int STARS = 5, WORTH_TELLING = 9; // less than a tenth is not
        // Shown() would not do here, as it gives the goal before the phase too and would betray
        // the new rating. Until SHOPS the value still equals before, so the change is 0.
        const int shown = static_cast<int>(phase_ > SHOPS ? shop.evaluation.goal : shop.evaluation.value);
        const int change = shown - shop.before;
        PaintHeading(g, LT("<0>号店", shop.store->figures_.number), LABEL_X, y);
        DrawLabel(g, "総合評価", 66, y, SC_WINDOW_BLACK, LEFT, 54);
        NumberDrawing::Draw_star02(g, 124, y, shown, STARS, 1, LEFT);
        // While the rating runs, a loss or a gain below a tenth stays untold; once the phase is
        // over the change is told in any case.
        if (change <= WORTH_TELLING && phase_ <= SHOPS) return;
        const int tenths = change / 10;
        const std::string words =
            (tenths < 0 ? "-" : "+") + std::to_string(std::abs(tenths) / 10) + "." + std::to_string(std::abs(tenths) % 10);
        DrawLabel(g, words, VALUE_X, y, tenths < 0 ? SC_WINDOW_RED : SC_WINDOW_BLUE, RIGHT);
    }
    // They jump for joy over each result, and applaud the bonus.
    void PaintHosts(Graphics& g) const {
        constexpr int LEFT_X = 24, RIGHT_X = 206, FEET = 218;
        // MVP_TOLD is missing because the joy over the best one falls into the phase MVP itself,
        // together with the hop.
        const bool isTold = phase_ == SALES_TOLD || phase_ == SPENDING_TOLD || phase_ == RANK_TOLD || phase_ == SHOPS_TOLD;
        const bool hasBest = phase_ == MVP && count_ >= CHOSEN && count_ < CALM;
        if (hasBest || (isTold && count_ < HOP))
            DrawHosts(g, LEFT_X, RIGHT_X, FEET, WINCHARA_SEB_CHEER, 1);
        else if (phase_ >= BONUS)
            DrawHosts(g, LEFT_X, RIGHT_X, FEET, WINCHARA_SEB_APPLAUSE, StepOf(frame2_, 2, 4));
        else
            DrawHosts(g, LEFT_X, RIGHT_X, FEET);
    }
    void PaintBonus(Graphics& g) const {
        constexpr int SPARKLE = 3, EDGING = -10;
        DrawLabel(g, "ﾗﾝｷﾝｸﾞﾎﾞｰﾅｽ", 118, 194, SC_WINDOW_BLACK, CENTERED, 130);
        const std::int64_t shown =
            phase_ == BONUS ? RuleMath::Easing<std::int64_t>(0, bonus_, LENGTHS[BONUS], count_, EDGING) : bonus_;
        NumberDrawing::Draw_moneyBill(g, DARK_DIGITS, 118, 209 - Hop(BONUS_TOLD), shown, 1, CENTERED);
        if (phase_ == BONUS_TOLD)
            PictureSets::GetInstance().resEffect_->DrawSeb(g, 118, 212, content::RESEFFECT_SEB_FIREWORKS, count_ / SPARKLE);
    }
};

} // namespace

MAKE_SCREEN(YearReport)

} // namespace lumistra
