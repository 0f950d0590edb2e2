// The management guide: what the player may aim at, how far it is to the next rank, and the prize that comes with it. A goal that
// is met is celebrated here. After a new rank the window first reveals the next prize.

#include "ContentIds.h"
#include "EventIds.h"
#include "app/ResourceManager.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/PictureSets.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/Screens.h"
#include "game/guide/GoalRow.h"
#include "game/guide/GuideWindows.h"
#include "game/kit/Lib_Random.h"
#include "game/lists/ListWindow.h"
#include "game/map/GameView.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/TouchOption.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/tables/RankUpPrizeData.h"
#include "world/tables/TrophyData.h"

#include <algorithm>
#include <vector>

namespace lumistra {

namespace {

// What the guide shares with the scene that reveals the next prize. There no row is selected until the prize is known.
class GuideList : public ListWindow {
protected:
    // Refers to the table's own entries, so clearing new_ through it changes the table. List()
    // fills it, and row numbers are indices into it.
    std::vector<Ptr<TrophyData>> goals_;
    int lastRow_ = 0, rest_ = 0; // frames since the cursor moved; the progress shows for a while

    Rows GetRows() const override { return {GoalRow::X, 97, GoalRow::WIDTH, 37, 3}; }
    int Count() const override { return static_cast<int>(goals_.size()); }
    const TrophyData& Goal(int row) const { return *goals_[row]; }

    static int Fame() { return UserData::GetInstance().company.figures_.fame; }

    void SetUp() override { List(); }
    // Goals first, then mere advice, then what is done for the moment.
    void List() {
        goals_.clear();
        for (TrophyData& goal : AppData::GetInstance().tables.trophyData_)
            if (goal.state_ == TrophyData::STATE_FINDED || goal.state_ == TrophyData::STATE_ACHIEVE_MONTHWAIT)
                goals_.push_back(&goal);
        // The key is 0 for an open goal, 1 for advice and 2 for a met goal. The sort is stable, so
        // each group keeps the table's order: advice A, met B, goals C and D become C, D, A, B.
        std::ranges::stable_sort(goals_, {}, [](const Ptr<TrophyData>& goal) {
            return goal->state_ == TrophyData::STATE_FINDED ? int{goal->Check(TrophyData::FLAG_GUIDE_ONLY)} : 2;
        });
        // The new list may be shorter or in another order, so the old row number would no longer
        // fit.
        select_ = scrollValue_ = 0;
    }

    // rest_ grows by one per call while the cursor stays and falls to 0 when it moves; PaintRow
    // reads it to hide the progress again. The answer here is a constant false, while the override
    // in Guide can also answer true.
    bool Follow() override {
        rest_ = select_ == lastRow_ ? rest_ + 1 : 0;
        lastRow_ = select_;
        return false;
    }
    void Turn() override {
        if (Screens::IsPushSoftLabel(GameConstants::SOFT_PRIZE)) Push(Make(TYPE_STORE_GUIDELINE_PRIZE));
    }
    // The row must be below Count(), as goals_ is indexed unchecked. A met goal does not react,
    // advice is refused with an event, and only a real goal opens its window and loses its new
    // mark.
    void Decide(int row) override {
        const Ptr<TrophyData> goal = goals_[row];
        if (goal->state_ == TrophyData::STATE_ACHIEVE_MONTHWAIT) return;
        if (goal->Check(TrophyData::FLAG_GUIDE_ONLY)) return Refuse(EventIds::EVENT_NOTGET_GUIDE);
        Push(MakeGuideGoal(*goal));
        goal->new_ = false;
    }
    // Leaving clears the mark in the whole table, so goals that were listed but not opened are not
    // new next time.
    void Back() override {
        for (TrophyData& goal : AppData::GetInstance().tables.trophyData_) goal.new_ = false;
        Close();
    }

    // --- Picture
    virtual std::string PrizeName() const { return LT(UserData::GetInstance().reputation.GetRankUpPrizeData().name_); }
    virtual int PrizeColour() const { return SC_WINDOW_BLUE; }
    // While this is false no row is drawn as selected, and the scroll bar and the bubble with the
    // rank are left out.
    virtual bool IsPrizeKnown() const { return true; }
    virtual bool Cheers() const { return false; }
    virtual void PaintBottom(Graphics& g) const {
        constexpr int Y = 217;
        // An empty list has select_ and Count() both at 0, so this test also keeps Goal() from
        // reading past the end.
        if (select_ < 0 || select_ >= Count()) return;
        if (Goal(select_).Check(TrophyData::FLAG_GUIDE_ONLY))
            DrawLabel(g, LT("このガイドは獲得できません  評判+<0>pt", Goal(select_).GetReputationPoint()), 120, Y,
                      SC_WINDOW_WHITE, CENTERED, 224);
        else
            GoalRow::DrawReward(g, Y, Goal(select_));
    }
    virtual void TouchGround(Graphics& g) const {
        GameView::AddTouch(g, GameView::ID_KEYCLICK, 0, 0, 240, 240, Canvas::KEYID_SOFT2,
                           TouchOption::Create()->Flag(TouchOption::FLAG_MIN_PRIORITY));
    }

    void Paint(Graphics& g) override {
        constexpr int STRIP_X = 16, STRIP_Y = 41, STRIP_WIDTH = 205, STRIP_HEIGHT = 50;
        WindowDrawing::DrawWindow2(g, 238, 222, LT("運営ガイド   評判 <0>pt", Fame()));
        WindowDrawing::DrawBox3(g, 13, 38, 223, 209);
        Draw_event02Back(g, STRIP_X, STRIP_Y, 0, 0, STRIP_WIDTH, STRIP_HEIGHT);
        FillBox(g, STRIP_X, STRIP_Y + STRIP_HEIGHT, STRIP_WIDTH, 1, 0x76A6C4);
        FillBox(g, STRIP_X, STRIP_Y + STRIP_HEIGHT + 1, STRIP_WIDTH, 1, 0x60859C);
        PaintGoalOfRank(g);
        PaintHosts(g);
        if (IsPrizeKnown()) WindowDrawing::DrawVerticalScroll(g, 226, 97, 5, 111, scrollValue_, Count() - 1, GetRows().visible);
        PaintRows(g);
        PaintBottom(g);
        TouchGround(g);
    }
    void PaintGoalOfRank(Graphics& g) const {
        constexpr int X = 54, Y = 48, WIDTH = 132, HEIGHT = 36, SHADE = 220, ICON = 16, GAP = 4;
        // The panel is blended, 220 parts of it to 35 of the strip behind. The mode is reset
        // before the outline, which is drawn plain.
        g.SetRenderMode(Graphics::OP_ADD, SHADE, 255 - SHADE);
        DrawYellowPanel(g, X, Y, WIDTH, HEIGHT);
        g.SetRenderMode();
        OutlineBox(g, X + 1, Y + 1, WIDTH - 2, HEIGHT - 2, 0xFFCE10);
        // Fame beyond the threshold gives 0 and not a negative rest: with 50 needed and 57
        // reached, -7 becomes 0.
        const int missing = std::max(UserData::GetInstance().reputation.GetTownRankUpValue() - Fame(), 0);
        DrawLabel(g, LT("あと<0>ptでﾗﾝｸｱｯﾌﾟ!", missing), 120, Y + 5, SC_WINDOW_BLACK, CENTERED, WIDTH - 8);
        // The name is fetched once and kept, because NextPrize may pick a different one at each
        // call, and the measured width must belong to the text that is drawn.
        const std::string title = LT("賞品："), name = PrizeName();
        constexpr int FONT = 12, TITLE_MAX = 34;
        // With a title of 34 pixels the name gets at most 132 - 10 - 34 - 16 - 4 = 68. The whole
        // group is then 122 wide and starts at 120 - 61 = 59, five pixels inside the panel.
        const int titleWidth = std::min(Get_strLen(g, title, FONT), TITLE_MAX), most = WIDTH - 10 - titleWidth - ICON - GAP;
        const int width = titleWidth + ICON + GAP + std::min(Get_strLen(g, name, FONT), most), x = 120 - width / 2;
        DrawLabel(g, title, x, Y + 20, SC_WINDOW_BLUE, LEFT, titleWidth);
        WindowDrawing::DrawSeb(g, x + titleWidth + ICON / 2 + 1, Y + 35, content::RESCOM_SEB_GAME_TRESURE,
                               content::RESCOM_IMG_GAME_TRESURE, 0);
        DrawLabel(g, name, x + titleWidth + ICON + GAP, Y + 20, PrizeColour(), LEFT, most);
    }
    void PaintHosts(Graphics& g) const {
        constexpr int FEET = 88, LEFT_X = 36, RIGHT_X = 202, HEAD = 50;
        const WinCharaSeb pose = Cheers() ? WINCHARA_SEB_CHEER : WINCHARA_SEB_WALK;
        DrawHosts(g, LEFT_X, RIGHT_X, FEET, pose, Cheers() ? StepOf(frame2_) : 0);
        if (!IsPrizeKnown()) return;
        constexpr int STAR = 13, DIGIT = 8;
        const int rank = UserData::GetInstance().company.figures_.rank;
        const int width = STAR + DIGIT * NumberDrawing::GetFig(rank), left = LEFT_X - width / 2;
        NumberDrawing::Draw_fukidashiBack(g, width, LEFT_X, FEET - HEAD);
        NumberDrawing::Draw_star(g, left, FEET - HEAD - 1, 1, 1, LEFT);
        NumberDrawing::DrawNumImage(g, DARK_DIGITS, rank, left + STAR, FEET - HEAD + 1);
    }
    void PaintRow(Graphics& g, int row, int y) const override {
        constexpr int TOLD_FOR = 49;
        const TrophyData& goal = Goal(row);
        const bool isSelected = row == select_ && IsPrizeKnown();
        if (goal.state_ == TrophyData::STATE_ACHIEVE_MONTHWAIT) return GoalRow::DrawMet(g, y, goal);
        GoalRow::Draw(g, y, goal, isSelected);
        if (goal.new_) Draw_newMark(g, GoalRow::X, y + 21);
        // The progress is told while rest_ is 0 to 49, then not again until the cursor has moved.
        // Advice has no progress to tell.
        if (!isSelected || rest_ > TOLD_FOR || goal.Check(TrophyData::FLAG_GUIDE_ONLY)) return;
        constexpr int NUMBER = 23, RIM = 6; // it ends in front of the goal's number, which may have two digits
        const std::string progress = LT("達成") + " " + std::to_string(goal.GetProgress()) + "%";
        // A text 40 wide gives half = 26. The centre then lies 23 + 26 = 49 pixels before the
        // row's right edge, so the bubble ends 23 before it.
        const int half = static_cast<int>(g.StringWidth(progress)) / 2 + RIM;
        NumberDrawing::Draw_fukidashi(g, progress, GoalRow::X + GoalRow::WIDTH - NUMBER - half, y - 1);
    }
};

class Guide : public GuideList {
    bool Follow() override {
        Reputation& reputation = UserData::GetInstance().reputation;
        int fame = Fame(); // without what the goals bring
        if (const std::vector<Ptr<TrophyData>> met = reputation.ConfirmMetGoals(); !met.empty()) {
            for (const Ptr<TrophyData>& goal : met) {
                // Each window gets the fame as it was before its own goal: from 100, with goals
                // worth 5 and 8, they receive 100 and 105.
                Push(MakeMetGoal(*goal, fame));
                fame += goal->GetReputationPoint();
            }
            // Goals just met may belong to another group now, or no longer to the list. Returning
            // here also leaves ChReputaion to a later call.
            List();
            return true;
        }
        reputation.ChReputaion();                   // may announce a new rank in a window of its own
        // While another window is on top GuideList::Follow is not run, so rest_ stands still and
        // the progress is not used up unseen.
        return !IsTopForm() || GuideList::Follow(); // that window comes first
    }
};

class NextPrize : public GuideList {
    // Values of frame_: question marks before 65, names at random up to 114, the real name from
    // 115 with fireworks up to 126, cheering from 127, and the list at 157.
    enum Marks { MIXES = 65, STOPS = 115, GLEAMS_UNTIL = 127, DONE = 157 };
    bool isRevealed_ = false;

    bool IsPrizeKnown() const override { return isRevealed_; }
    bool Cheers() const override { return isRevealed_ || frame_ >= GLEAMS_UNTIL; }

    void Step() override {
        if (isRevealed_ && goals_.empty() && IsDecided()) return Close(); // an empty list never calls Decide
        // The list's own step runs only after the reveal; until then the lines below return
        // without it, so no input reaches the list from here.
        if (isRevealed_) return GuideList::Step();
        select_ = BUTTON; // no row until the prize is known, even if one is touched
        AppData& game = AppData::GetInstance();
        if (frame_ == STOPS) game.sound.PlaySe(GameConstants::RESSOUND_SND_SE_KIRAN1);
        if (frame_ < DONE) return;
        isRevealed_ = true;
        // frame_ starts over, so whatever compares it with Marks must also ask isRevealed_;
        // otherwise the question marks would come back. Row 0 replaces BUTTON as the selection.
        frame_ = select_ = 0;
        game.events.ExecEvent(EventIds::EVENT_DECIDE_RANKUPPRIZE, UserData::GetInstance().reputation.GetRankUpPrizeData().name_);
    }
    void Decide(int) override { Close(); }

    std::string PrizeName() const override {
        if (isRevealed_ || frame_ >= STOPS) return GuideList::PrizeName();
        if (frame_ < MIXES) return "？？？？";
        constexpr bool WITH_FIXED = true;
        const auto prizes = UserData::GetInstance().reputation.GetPossiblePrizes(WITH_FIXED);
        // Each call picks again, so the name changes from picture to picture. With no candidates
        // the real name is shown early.
        return prizes.empty() ? GuideList::PrizeName() : LT(Lib::Random(prizes)->name_);
    }
    int PrizeColour() const override { return frame_ < MIXES && !isRevealed_ ? SC_WINDOW_BLACK : SC_WINDOW_BLUE; }
    void Paint(Graphics& g) override {
        constexpr int TREMBLES_FROM = 12, TREMBLES_UNTIL = 42;
        GuideList::Paint(g);
        if (isRevealed_) return;
        if (frame_ >= TREMBLES_FROM && frame_ <= TREMBLES_UNTIL) NumberDrawing::Draw_fukidashi(g, LT("どきどき"), 44, 36);
        if (frame_ >= STOPS && frame_ < GLEAMS_UNTIL)
            PictureSets::GetInstance().resEffect_->DrawSeb(g, 120, 66, content::RESEFFECT_SEB_FIREWORKS, (frame_ - STOPS) / 3);
    }
    void PaintBottom(Graphics& g) const override {
        DrawLabel(g, isRevealed_ ? "ﾗﾝｸｱｯﾌﾟ目指してがんばりましょう!" : "ﾗﾝｸｱｯﾌﾟ賞品の発表です", 120, 217, SC_WINDOW_WHITE,
                  CENTERED, 224);
    }
    void TouchGround(Graphics&) const override { TouchAnywhere(); }
};

} // namespace

MAKE_SCREEN(Guide)
MAKE_SCREEN(NextPrize)

} // namespace lumistra
