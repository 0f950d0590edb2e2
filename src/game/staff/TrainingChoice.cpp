// Who or what is to be improved by training: staff or equipment, then one of the staff.

#include "ContentIds.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/ChoiceRing.h"
#include "game/frame/DimView.h"
#include "game/lists/ClerkColumns.h"
#include "game/lists/ClerkList.h"
#include "game/map/GameView.h"
#include "game/staff/StaffWindows.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/TouchOption.h"
#include "world/RuleMath.h"
#include "world/company/Staff.h"
#include "world/person/Human.h"
#include "world/tables/GrowTypeData.h"
#include "world/tables/GuestData.h"

namespace lumistra {

namespace {

// Leads the player towards a training through two windows that need no arguments. The first is a
// choice between two entries, where select_ 0 pushes the window for TYPE_CLERK_PUP_CHARA and 1 the
// one for TYPE_ITEM_PUP_EQUIP. The other lists the available staff and passes the chosen clerk to
// MakeTrainingCarts without a thing to wear, so the clerk's own level is raised.
class TrainingTop : public SubForm {
    void Step() override {
        MoveCursor(select_, 2, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        if (IsDecided())
            Push(Make(select_ == 0 ? TYPE_CLERK_PUP_CHARA : TYPE_ITEM_PUP_EQUIP));
        else if (IsBack())
            Close();
    }
    void Paint(Graphics& g) override {
        static constexpr const char* LABELS[] = {"ｽﾀｯﾌ", "装備品"};
        DimView(g);
        DrawTitleBar(g, 1, 50, 238);
        DrawLabel(g, "ﾊﾟﾜｰｱｯﾌﾟする項目を選んで下さい", 120, 54, SC_WINDOW_WHITE, CENTERED, 228);
        FillBox(g, 0, 85, 240, 70, 0xF4FFF7);
        WindowDrawing::Draw_gradation(g, 0, 89, 240, 62, 0x99F0FE, 0x9EFFB2);
        // The panels are 50 wide and begin at 63 and 124, which leaves a gap of 11 for the ring
        // and the finger.
        for (int i = 0, x = 63; i < 2; ++i, x += 61) {
            DrawPanel(g, x, 95, 50, 47, 0x7A968A, 0xF3E7BF);
            WindowDrawing::DrawComSeb(g, x + 10, 97, content::RESCOM_SEB_WINOBJ_CLERK04, i);
            DrawLabel(g, LABELS[i], x + 25, 124, SC_WINDOW_BLACK, CENTERED, 36); // within the ring
            // The touch value carries the index i, which has to agree with the meaning of select_
            // in Step.
            GameView::AddTouch(g, GameView::ID_RECT, x + 2, 97, 46, 43, GameView::VALUE_SELECT | i,
                               TouchOption::Create(TouchOption::FLAG_MARKER)->Margin(30, 30, 30, 30));
            if (i != select_) continue;
            DrawChoiceRing(g, x + 2, 97, 45, 42);
            DrawFinger(g, x + 50, 120);
        }
    }
};

// Each row shows the whole person; whoever is selected already pushes a cart.
class Trainees : public ClerkList {
    // All who are available stay in the list, whatever shop they belong to.
    void SetUp() override { clerks_ = Available(); }
    Rows GetRows() const override { return {19, 63, 197, 35, 4}; }
    int TouchFlags() const override { return TouchOption::FLAG_MARKER; }
    std::string Title() const override { return "ﾊﾟﾜｰｱｯﾌﾟする"; }
    const char* Tab() const override { return "全ｽﾀｯﾌ"; }
    void Decide(int row) override { Push(MakeTrainingCarts(clerks_[row])); }
    void PaintHeader(Graphics& g) const override { DrawLabel(g, "総EXP", 212, 45, SC_WINDOW_BLACK, RIGHT, 60); }
    void PaintFigure(Graphics& g, int row, int y) const override {
        constexpr int X = 27, FEET = 32, REACH = 13;
        const bool isSelected = row == select_;
        // Only the selected clerk gets the pushing pose and a moving step; the others stand still
        // at step 0.
        DrawPerson(
            g, X, y + FEET, clerks_[row],
            {isSelected ? Human::SEB_H_WALK_CART : Human::SEB_H_WALK, isSelected ? WalkStep(frame_) : 0, TO_THE_RIGHT, frame2_});
        // The cart stands on the same line as the feet, 13 pixels ahead of the figure.
        if (isSelected) WindowDrawing::DrawComSeb(g, X + REACH, y + FEET, content::RESCOM_SEB_HO_CART, 1);
    }
    void PaintColumns(Graphics& g, const GuestData& clerk, int y) const override {
        constexpr int LENGTH = 57, LINE = 20;
        NumberDrawing::Draw_star(g, 212, y + 3, clerk.starNum_, clerk.starNum_, RIGHT);
        ClerkColumns::DrawManagerMark(g, clerk, 122, y + 4);
        Draw_clerkLv(g, 88, y + LINE, clerk.lv_);
        const int needed = GuestData::GetLvUpExp(clerk.lv_);
        // The filled part is at most 55 of the meter's 57 pixels. A fifth of the needed experience
        // fills 11 of them.
        Draw_clerkExpMeter(g, 93, y + LINE + 1, RuleMath::RateConvert(clerk.exp_, 0, needed, 0, LENGTH - 2), LENGTH);
        NumberDrawing::DrawNumImage(g, DARK_DIGITS, clerk.expTotal_, 212, y + LINE, 0, RIGHT);
    }
    void PaintBottom(Graphics& g) const override {
        // With an empty list, or a selection beyond the last clerk, there is nobody to describe
        // and Clerk must not be asked.
        if (select_ >= Count()) return;
        const GuestData& clerk = Clerk(select_);
        DrawLabel(g, Staff::NameOfPlace(clerk), 10, 216, SC_WINDOW_WHITE, LEFT, 50);
        DrawLabel(g, clerk.GetGrowTypeData().name_, 64, 216, SC_WINDOW_WHITE, LEFT, 66);
        constexpr int LONG = 99'999; // more leaves no room for the whole label
        const int salary = clerk.GetSallary();
        // A salary of 99,999 still has the long label with a width of 40; from 100,000 on the
        // short one with 20 makes room for the digits.
        DrawLabel(g, salary > LONG ? "給料" : "給料/月", 134, 216, SC_WINDOW_WHITE, LEFT, salary > LONG ? 20 : 40);
        NumberDrawing::Draw_moneyBill(g, LIGHT_DIGITS, 234, 217, salary, 2, RIGHT);
    }
};

} // namespace

MAKE_SCREEN(TrainingTop)
MAKE_SCREEN(Trainees)

} // namespace lumistra
