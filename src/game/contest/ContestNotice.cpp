// The town invites to its contests: for staff or for goods, and then which one.

#include "ContentIds.h"
#include "core/Rgb.h"
#include "game/contest/ContestWindows.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/ChoiceRing.h"
#include "game/frame/DimView.h"
#include "game/lists/ListWindow.h"
#include "game/map/GameView.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/TouchOption.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/ContestData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/ItemData.h"

#include <algorithm>
#include <vector>

namespace lumistra {

namespace {

// Contests of a kind that have come this far.
int CountContests(int joinType, int state) {
    // States are compared by order, so STATE_ACHIEVE has to rank above STATE_FINDED. Asking for
    // STATE_FINDED then counts the won contests too, which is what makes it the total in Paint.
    return static_cast<int>(std::ranges::count_if(AppData::GetInstance().tables.contestData_, [=](const ContestData& contest) {
        return contest.joinType_ == joinType && contest.state_ >= state;
    }));
}

// The first step of the invitation, with two ways out. A yes to staying away closes it without an
// answer, while a contest that was played closes it with 0, passed up from the list. Whatever else
// happens, the player returns to the choice between the two kinds.
class ContestNotice : public SubForm {
    // The cursor stands on a ContestData::JOINTYPE_...
    void Step() override {
        if (Answer(dialog_) == 0) return Close();
        if (Answer(subForm_) == 0) return Close(0);
        // The two places of the cursor are the join types themselves, so select_ goes to
        // CountContests and MakeContestList without conversion.
        MoveCursor(select_, 2, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        if (IsDecided()) {
            // A kind without a single contest found gets a message instead of a list, so the list
            // is not opened empty from here.
            if (CountContests(select_, ContestData::STATE_FINDED) == 0) {
                Push(select_ == ContestData::JOINTYPE_CLERK ? "ｽﾀｯﾌがいません" : "商品がありません");
                return;
            }
            Push(subForm_ = MakeContestList(select_));
        } else if (IsBack()) {
            // Going back would mean giving up the contests for this year, so it is asked first;
            // the answer is read at the top of a later step.
            Push(dialog_ = MakeQuestion("今年は出場しなくても<br>よろしいですか"));
        }
    }
    void Paint(Graphics& g) override {
        static constexpr const char* LABELS[] = {"ｽﾀｯﾌ", "商品"};
        constexpr int WON = Rgb(0x555149);
        const int number = UserData::GetInstance().company.figures_.contests;
        DimView(g);
        DrawTitleBar(g, 1, 51, 238);
        DrawLabel(g, LT("第<0>回  コンテストのご案内", number), 120, 55, SC_WINDOW_WHITE, CENTERED, 228);
        PaintSky(g);
        DrawHosts(g, 23, 218, 150, WINCHARA_SEB_CHEER, StepOf(frame_));
        // The boxes start at 65 and 126, each 50 wide, with 11 pixels between them.
        for (int kind = 0, x = 65; kind < 2; ++kind, x += 61) {
            // With two contests won and three more found this shows 2 of 5.
            const int won = CountContests(kind, ContestData::STATE_ACHIEVE), all = CountContests(kind, ContestData::STATE_FINDED);
            DrawPanel(g, x, 90, 50, 47, 0x7A968A, 0xF3E7BF);
            WindowDrawing::DrawComSeb(g, x + 13, 94, content::RESCOM_SEB_CONTEST_KIND,
                                      kind == ContestData::JOINTYPE_CLERK ? 0 : 2);
            DrawLabel(g, LABELS[kind], x + 25, 119, SC_WINDOW_BLACK, CENTERED, 44);
            NumberDrawing::Draw_div(g, x + 38, 141, won, all, DARK_DIGITS);
            // The kind is packed into the low bit of the touch value, so VALUE_SELECT must leave
            // that bit free.
            GameView::AddTouch(g, GameView::ID_RECT, x, 90, 50, 47, GameView::VALUE_SELECT | kind,
                               TouchOption::Create()->Margin(20, 20, 15, 15));
            if (kind != select_) continue;
            DrawChoiceRing(g, x, 90, 50, 47);
            DrawFinger(g, x + 50, 124);
        }
        DrawStringBold_colorAndFontSize(g, "達成", En() ? 35 : 40, 139, WON, SC_WINDOW_WHITE, En() ? 9 : 12, LEFT);
        DrawTitleBar(g, 1, 166, 238);
        DrawLabel(g, "出場する項目を選んで下さい", 120, 170, SC_WINDOW_WHITE, CENTERED, 228);
    }
    void PaintSky(Graphics& g) const { // across the whole view
        // Coordinates count from a picture 240 wide in the middle of the view. A view of 320 gives
        // left = -40, so the sky reaches both edges.
        const int width = view_->GetGameWidth(), left = (240 - width) / 2;
        FillBox(g, left, 85, width, 70, 0xF4FFF7);
        FillBox(g, left, 88, width, 1, 0x9EFFB2);
        WindowDrawing::Draw_gradation(g, left, 89, width, 62, 0x99F0FE, 0x9EFFB2);
    }
};

// Lists the found contests of one kind, the open ones on top. A decision leads to the staff or the
// shops, and the 0 that comes back after a show closes this list as well.
class ContestList : public ListWindow {
public:
    explicit ContestList(int joinType) : joinType_(joinType) { type_ = TYPE_CONTEST_SELECT; }

private:
    void SetUp() override {
        // Two passes over the table put the contests still to be won ahead of those already won,
        // each group in table order. States A won, B open, C open give B, C, A.
        for (const int state : {ContestData::STATE_FINDED, ContestData::STATE_ACHIEVE})
            for (ContestData& contest : AppData::GetInstance().tables.contestData_)
                if (contest.joinType_ == joinType_ && contest.state_ == state) contests_.push_back(&contest);
    }
    // Four rows of 32 reach from 59 to 187, just between the two edge lines that Paint draws at 55
    // and 188.
    Rows GetRows() const override { return {15, 59, 205, 32, 4}; }
    int Count() const override { return static_cast<int>(contests_.size()); }
    const ContestData& Contest(int row) const { return *contests_[row]; }
    static bool IsWon(const ContestData& contest) { return contest.state_ == ContestData::STATE_ACHIEVE; }

    bool Follow() override {
        if (Answer(subForm_) != 0) return false;
        Close(0);
        return true;
    }
    void Decide(int row) override {
        // Not through Contest(row), which gives a const reference: the entry forms need one they
        // can change.
        ContestData& contest = *contests_[row];
        // Goods need one form more, since the shop is picked before the goods in it.
        Push(subForm_ = joinType_ == ContestData::JOINTYPE_CLERK ? MakeContestClerk(contest) : MakeContestShop(contest));
    }

    void Paint(Graphics& g) override {
        // Counts in the list itself, which already holds one kind only.
        const auto won = std::ranges::count_if(contests_, [](const Ptr<ContestData>& contest) { return IsWon(*contest); });
        WindowDrawing::DrawWindow2(
            g, 238, 197, LT(joinType_ == ContestData::JOINTYPE_CLERK ? "ｽﾀｯﾌｺﾝﾃｽﾄ" : "商品ｺﾝﾃｽﾄ") + LT("  達成:<0>", won));
        WindowDrawing::DrawBox3(g, 12, 52, 222, 194);
        for (const int edge : {55, 188}) FillBox(g, 15, edge, 205, 4, 0x9FA1A0); // of the list
        WindowDrawing::DrawVerticalScroll(g, 226, 51, 5, 145, scrollValue_, Count() - 1, GetRows().visible);
        PaintRows(g);
        // With an empty list select_ is 0 and so is Count(), and there is no contest to describe.
        if (select_ < Count()) PaintHint(g, Contest(select_));
    }
    void PaintHint(Graphics& g, const ContestData& contest) const {
        constexpr int Y = 205;
        // Being won goes before the kind, so a won goods contest shows this line and not what is
        // judged.
        if (IsWon(contest)) return DrawLabel(g, "制覇済み  再度出場できます", 120, Y, SC_WINDOW_WHITE, CENTERED, 224);
        if (joinType_ == ContestData::JOINTYPE_CLERK)
            return DrawLabel(g, "出場するコンテストを選んで下さい", 120, Y, SC_WINDOW_WHITE, CENTERED, 224);
        // A negative type stands for all goods and must not reach the table of names.
        const char* const kind = contest.typeName_ < 0 ? "全種類" : GoodsData::TYPENAME[contest.typeName_];
        DrawLabel(g, LT("審査対象：") + LT(kind), 60, Y, SC_WINDOW_WHITE, LEFT, 170);
    }
    void PaintRow(Graphics& g, int row, int y) const override {
        constexpr int NAME = Rgb(0x001476), SHADOW = Rgb(0xA9A9A9);
        const ContestData& contest = Contest(row);
        FillBox(g, 163, y, 57, 16, 0xDEDEDE);
        FillBox(g, 15, y + 16, 205, 15, 0xCCF5E6);
        FillBox(g, 15, y + 31, 205, 1, 0x8C8C8C);
        // The image holds two marks of 13 pixels side by side; the offset picks the right one for
        // a won contest.
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WON_MARK, 19, y + 1, {IsWon(contest) ? 13 : 0, 0, 13, 13});
        // The shadow goes first, one pixel to the right and down, so that the name lies on top of
        // it.
        DrawLabel(g, contest.name_, 37, y + 3, SHADOW, LEFT, 120);
        DrawLabel(g, contest.name_, 36, y + 2, NAME, LEFT, 120);
        DrawLabel(g, LT("ﾗﾝｸ") + " " + std::to_string(contest.rank_), 216, y + 2, SC_WINDOW_BLUE, RIGHT, 50);
        DrawLabel(g, "賞品", 36, y + 18, SC_WINDOW_BLUE, LEFT, 36);
        // A contest can be entered again after a win, and then the next prize counts instead of
        // the first.
        const int type = IsWon(contest) ? contest.nextPrizeType_ : contest.prizeType_;
        const int value = IsWon(contest) ? contest.nextPrizeValue_ : contest.prizeValue_;
        // The type decides what value means: a sum of money, a number of hearts, or else an index
        // into the item table. It must therefore be tested before value is used as an index.
        if (type == ContestData::PRIZETYPE_MONEY)
            NumberDrawing::Draw_moneyBill(g, DARK_DIGITS, 216, y + 19, value, 0, RIGHT);
        else if (type == ContestData::PRIZETYPE_HEART)
            NumberDrawing::Draw_heartNum(g, DARK_DIGITS, 216, y + 19, value, 0, RIGHT);
        else
            DrawLabel(g, AppData::GetInstance().tables.itemData_[value].GetContestPrizeStr(contest.prizeNum_), 216, y + 18,
                      SC_WINDOW_BLACK, RIGHT, 130);
        constexpr int SHADE = 90;
        // Last, so that the shade covers the finished row.
        if (IsWon(contest) && AppData::GetInstance().system.HasFinePictures()) DimBox(g, 15, y, 205, 32, SHADE);
    }

    const int joinType_;
    std::vector<Ptr<ContestData>> contests_;
};

} // namespace

MAKE_SCREEN(ContestNotice)

Ref<SubForm> MakeContestList(int joinType) {
    return New<ContestList>(joinType);
}

} // namespace lumistra
