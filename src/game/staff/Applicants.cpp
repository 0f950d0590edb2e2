// Who has answered the search for staff. One after the other can be hired; those who are not go home.

#include "ContentIds.h"
#include "game/draw/NumberDrawing.h"
#include "game/lists/ClerkList.h"
#include "game/staff/StaffAbilities.h"
#include "game/staff/StaffWindows.h"
#include "world/UserData.h"
#include "world/company/Hiring.h"
#include "world/tables/GrowTypeData.h"
#include "world/tables/GuestData.h"

namespace lumistra {

namespace {

class Applicants : public ClerkList {
    void SetUp() override { clerks_ = Hiring::DrawApplicants(); }
    // True once the list has closed itself: after the last applicant was hired, or after the
    // question from Back was answered with 0. Another answer, or a hiring that leaves somebody,
    // keeps the list open.
    bool Follow() override {
        Hiring::EndSearch(); // its result shows
        const Ref<SubForm> card = subForm_;
        if (Answer(subForm_) == 0) { // its person is hired
            // Uses the card's page, not the row it was opened from, because the player may have
            // paged on: opened at row 1 and hired at page 3, entry 3 must go.
            Remove(card->page_);
            // The old row may lie past the end of the shortened list, so the cursor returns to the
            // top.
            select_ = 0;
            if (clerks_.empty()) Close();
            return clerks_.empty();
        }
        if (Answer(dialog_) != 0) return false;
        Close();
        return true;
    }
    void Decide(int row) override { Push(subForm_ = MakeApplicantCard(clerks_, row)); }
    void Back() override { Push(dialog_ = MakeQuestion("店員の雇用を終了しますか")); }

    std::string Title() const override { return "雇用するｽﾀｯﾌを選択"; }
    const char* Tab() const override { return "ﾊﾞｲﾄ"; }
    void PaintHeader(Graphics& g) const override {
        DrawLabel(g, "所持ｺｲﾝ", 134, 45, SC_WINDOW_BLACK, CENTERED);
        NumberDrawing::DrawNumImage(g, DARK_DIGITS, UserData::GetInstance().purse.researchPoint_[Purse::RP_COIN], 214, 46, 0,
                                    RIGHT);
    }
    void PaintColumns(Graphics& g, const GuestData& clerk, int y) const override {
        Draw_clerkLv(g, 157, y + 4, clerk.lv_);
        StaffAbilities::PaintHirePrice(g, clerk, 214, y + 4, RIGHT);
    }
    void PaintBottom(Graphics& g) const override {
        // Without a valid row, as in an empty list, there is nobody whose salary could be shown.
        if (select_ < 0 || select_ >= Count()) return;
        constexpr int DIGIT = 8, GAP = 203;
        const GuestData& clerk = Clerk(select_);
        DrawLabel(g, clerk.GetGrowTypeData().name_, 19, 216, SC_WINDOW_WHITE, LEFT, 80);
        const int salary = clerk.GetSallary();
        // The caption ends where the number begins: for a salary of four figures at 203 - 8 * 4 =
        // 171.
        DrawString_colorAndFontSize(g, "給与/月", GAP - DIGIT * NumberDrawing::GetFig(salary), 217, SC_WINDOW_WHITE, 10, RIGHT);
        NumberDrawing::Draw_moneyBill(g, content::RESCOM_SEB_NUMBER04, 221, 218, salary, 0, RIGHT);
    }
};

} // namespace

MAKE_SCREEN(Applicants)

} // namespace lumistra
