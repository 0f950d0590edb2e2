// Who or what enters a contest: one of the staff, or goods of one of the player's shops.

#include "EventIds.h"
#include "game/contest/ContestWindows.h"
#include "game/draw/NumberDrawing.h"
#include "game/lists/ClerkList.h"
#include "game/lists/GoodsGrid.h"
#include "game/lists/ShopFormList.h"
#include "world/company/Contest.h"
#include "world/tables/ContestData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/StoreFormData.h"

namespace lumistra {

namespace {

// Lets the player choose who or what enters one contest: staff straight from a list, goods by way
// of a shop and then its grid. The forms carry the same contest along through ContestStep. A
// choice brings up a question, and a yes to it, answer 0, pushes the show. When the show closes
// with 0, each form below it closes with 0 in turn, so the answer travels back to the list of
// contests; other answers leave the form open for another choice.
class ContestClerk : public ClerkList, public ContestStep {
public:
    explicit ContestClerk(ContestData& contest) : ContestStep{contest} { type_ = TYPE_CONTEST_SELECT_CLERK; }

private:
    void SetUp() override {
        clerks_ = AvailableByShop();
        // Needs the filled list, and comes before the test for an empty one, so it may be given no
        // staff at all.
        Contest::RateStaff(contest_, clerks_);
        CloseIfEmpty(EventIds::EVENT_CLERK0);
    }
    bool Follow() override {
        // The show is asked about before the question, so its end closes the list before the old
        // yes can count again.
        if (Answer(subForm_) == 0) {
            Close(0);
            return true;
        }
        if (Answer(dialog_) != 0) return false;
        // The clerk is taken from select_ and not from the question, so the cursor has to stay
        // where it was while the question is open.
        Push(subForm_ = MakeContestShow(contest_, clerks_[select_]));
        return true;
    }
    void Decide(int row) override {
        // The same test greys the name in NameColour, so a grey row is one that gets refused here.
        if (IsAway(Clerk(row))) return Refuse(EventIds::EVENT_NOTDISMISSAL_RESEARCH);
        Push(dialog_ = MakeQuestion(LT("<0>さんを<br>出場させますか", GuestData::GetName12(Clerk(row)))));
    }
    std::string Title() const override { return "出場者を選ぶ"; }
    const char* Tab() const override { return "全ｽﾀｯﾌ"; }
    std::string Hint() const override { return "能力が高いほど勝ちやすい"; }
    int NameColour(const GuestData& clerk) const override { return IsAway(clerk) ? SC_WINDOW_GRAY : SC_WINDOW_BLACK; }
    void PaintHeader(Graphics& g) const override { DrawLabel(g, "ｺﾝﾃｽﾄに出場", 157, 45, SC_WINDOW_BLACK, CENTERED, 130); }
    void PaintColumns(Graphics& g, const GuestData& clerk, int y) const override {
        Draw_clerkLv(g, 157, y + 4, clerk.lv_);
        NumberDrawing::Draw_scoreValue(g, 213, y + 4, clerk.workYearScore_, DARK_DIGITS, RIGHT);
    }
};

std::string GoodsTitle(const ContestData& contest) {
    const std::string title = TextDrawing::LT("商品の選択");
    // A negative type means goods of all types. The test also keeps the index into TYPENAME from
    // going below 0.
    if (contest.typeName_ < 0) return title;
    return title + TextDrawing::LT("(<0>系)", TextDrawing::LT(GoodsData::TYPENAME[contest.typeName_]));
}

class ContestShop : public ShopFormList, public ContestStep {
public:
    explicit ContestShop(ContestData& contest) : ContestStep{contest} { type_ = TYPE_CONTEST_SELECT_SHOP; }

private:
    std::string Title() const override { return GoodsTitle(contest_); }
    bool IsListed(const StoreFormData& form) const override { return HasShop(form); }
    // Just passes the 0 on. If the grid is left in another way, the list of shops stays for a
    // different pick.
    bool Follow() override {
        if (Answer(subForm_) != 0) return false;
        Close(0);
        return true;
    }
    void Decide(int row) override { Push(subForm_ = MakeContestGoods(contest_, Form(row))); }
};

class ContestGoods : public GoodsGrid, public ContestStep {
public:
    ContestGoods(ContestData& contest, StoreFormData& form) : GoodsGrid(form), ContestStep{contest} {
        type_ = TYPE_CONTEST_SELECT_GOODS;
    }

private:
    void SetUp() override { Fill(); }
    std::string Title() const override { return GoodsTitle(contest_); }
    bool IsDimmed(const GoodsData&) const override { return false; } // what is sold out can win too
    // The mark is only a hint: Decide lets goods that are not judged enter as well.
    int ContestMark(const GoodsData& goods) const override {
        constexpr int GOOD = 2, POOR = 0;
        return Contest::IsJudged(contest_, goods) ? GOOD : POOR;
    }
    bool Follow() override {
        if (Answer(subForm_) == 0) {
            // Done only once a show has been played to its end, not when the player backs out of
            // the grid.
            GoodsData::DeleteNewMark();
            Close(0);
            return true;
        }
        // The selected cell may be empty, so it is checked again here before it is dereferenced.
        const Ptr<GoodsData> goods = Selected();
        if (Answer(dialog_) != 0 || !goods) return false;
        Push(subForm_ = MakeContestShow(contest_, *goods));
        return true;
    }
    void Decide(Ptr<GoodsData> goods) override {
        // An empty cell raises no question.
        if (goods) Push(dialog_ = MakeQuestion(LT("<0>を<br>出品しますか", LT(goods->name_))));
    }
};

} // namespace

Ref<SubForm> MakeContestClerk(ContestData& contest) {
    return New<ContestClerk>(contest);
}
Ref<SubForm> MakeContestShop(ContestData& contest) {
    return New<ContestShop>(contest);
}
Ref<SubForm> MakeContestGoods(ContestData& contest, StoreFormData& form) {
    return New<ContestGoods>(contest, form);
}

} // namespace lumistra
