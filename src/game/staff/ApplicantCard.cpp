// Somebody who wants to work here: what they can do, and whether they are hired, renamed or sent home. Also the manager of a
// rival.

#include "ContentIds.h"
#include "EventIds.h"
#include "core/Rgb.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/map/GameView.h"
#include "game/notice/EventWindow.h"
#include "game/notice/Notices.h"
#include "game/staff/StaffAbilities.h"
#include "game/staff/StaffWindows.h"
#include "game/start/TitleForm.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/TouchOption.h"
#include "world/UserData.h"
#include "world/company/Cost.h"
#include "world/company/Gift.h"
#include "world/company/Hiring.h"
#include "world/tables/GrowTypeData.h"
#include "world/tables/GuestData.h"
#include "world/tables/TrophyData.h"

namespace lumistra {

namespace {

constexpr int PANEL = Rgb(0x6A4635);

// The bar is painted after the person and begins at y - 2, so it lies over whatever of the doubled
// figure reaches down there. count drives the person's animation; both forms here hand in frame2_.
void PaintFigure(Graphics& g, const Ref<GuestData>& person, int x, int y, int barX, int count) {
    constexpr int DOUBLE = 200;
    WindowTools::DrawPerson(g, x, y, person, {.count = count, .scale = DOUBLE});
    g.FillRect(barX, y - 2, 68, 14, PANEL);
    WindowTools::DrawLabel(g, person->GetGrowTypeData().name_, barX + 37, y - 1, WindowTools::SC_WINDOW_WHITE,
                           WindowTools::CENTERED, 54);
    NumberDrawing::Draw_star(g, x - 2, y - 60, person->starNum_, person->starNum_, WindowTools::CENTERED);
}

// One card for two cases, told apart by type_. With applicants it pages through the list it was
// given, and the back key closes it. With a rival's manager there is one person, no paging, and
// refusing takes the answer LEAVE. page_ is an index into applicants_, and Applicants reads it
// after a hiring to learn whom to remove.
class ApplicantCard : public SubForm, public Candidates {
public:
    // The list must hold somebody and first must be one of its indices: Person() reads through
    // at(), which throws for a page outside the list.
    ApplicantCard(int type, const std::vector<Ref<GuestData>>& applicants, int first) : Candidates{applicants} {
        type_ = type;
        page_ = first;
    }

private:
    enum Answers { HIRE, RENAME, LEAVE, ANSWERS };

    bool IsRival() const { return type_ == TYPE_CLERK_EMPLOY3_RIVALMANAGER; }
    int Count() const { return static_cast<int>(applicants_.size()); }
    const Ref<GuestData>& Person() const { return applicants_.at(page_); }

    // Whatever is decided besides HIRE and LEAVE is RENAME, which opens the name form and leaves
    // this card open. The back key counts for applicants but is ignored for a rival's manager.
    void Step() override {
        if (!IsRival()) MoveCursor(page_, Count(), Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        MoveCursor(select_, ANSWERS, Canvas::KEY_UP, Canvas::KEY_DOWN);
        if (IsDecided()) {
            if (select_ == HIRE) return Hire();
            if (select_ == LEAVE) return Close();
            // The name form writes into the same GuestData, so a new name shows here with the next
            // Paint.
            Push(MakeApplicantName(Person()));
        } else if (!IsRival() && IsBack()) {
            Close();
        }
    }

    // The tests come before the first change: without room or payment it returns with the card
    // still open and nobody hired. A rival's manager skips the test for room, as he is given no
    // place in a shop.
    void Hire() {
        if (!IsRival() && Hiring::IsFull()) {
            Push("これ以上は雇用できません。");
            return;
        }
        // A Ref of its own, so that the steps below do not hang on the reference into applicants_.
        const Ref<GuestData> person = Person();
        // Payment is the last test, because once it has succeeded the hiring has to go through.
        if (!Cost{.coins = Hiring::GetEmployCoinNum(*person)}.Pay(Purse::RECORD_ID_CLERK)) return;
        const bool getsPlace = !IsRival(); // in a shop; a rival's manager waits in the break room
        UserData::GetInstance().staff.EmployClerk(person, getsPlace);
        Announce(person);
        TrophyData::ReportStaff();
        // Applicants::Follow takes 0 as hired and removes the entry at page_, so this answer must
        // stay reserved for a hiring that went through.
        Close(0);
    }
    // Where they work, their picture, and a word of thanks.
    void Announce(const Ref<GuestData>& person) {
        // The qualifier is needed: a plain call would find this class's own Announce.
        Staff::Announce(*person);
        Push(MakeGiftNotice({Gift::STAFF, person->uid_}));
        Comment(IsRival() ? EventIds::EVENT_CLERKEMPLOY_RM_COMMENT1 : EventIds::EVENT_CLERKEMPLOY_COMMENT1, person);
    }

    void Paint(Graphics& g) override {
        constexpr int BETWEEN_ARROWS = 188;
        const GuestData& person = *Person();
        std::string title = LT("新しいスタッフ(<0>)", GuestData::GetName12(person));
        // page_ counts from 0 and the title from 1, so the first of three applicants reads 1/3.
        if (!IsRival()) title += " " + std::to_string(page_ + 1) + "/" + std::to_string(Count());
        EventWindow::PaintTitle(g, title, BETWEEN_ARROWS);
        if (!IsRival()) Draw_titleBarArrow2(g, 194, 65);
        EventWindow::PaintGround(g, content::RESCOMSP_IMG_WIN_EVENTBACK02, true);
        Draw_winEventRect(g, 10, 80);
        PaintFigure(g, Person(), 50, 141, 14, frame2_);
        PaintParams(g, person);
        Draw_baseWinBtmBox(g);
        PaintAnswers(g, person);
    }

    static void PaintParams(Graphics& g, const GuestData& person) {
        constexpr int TOP = 81, LINE = 16;
        DrawPanel(g, 107, 78, 127, 79, BROWN_EDGE, PANEL);
        int y = TOP;
        // Rows begin at 81 and lie 16 apart, which puts param 2 at 113. The index also picks the
        // name, so PARAM_NAME has to follow the order of the params.
        for (int param = 0; param < GuestData::CLERKP_MAX; ++param, y += LINE) {
            const int value = person.GetParam(param);
            DrawString_colorAndFontSize(g, GuestData::PARAM_NAME[param], 130, y - 1, SC_WINDOW_WHITE, 10, LEFT);
            NumberDrawing::DrawNumImage(g, LIGHT_DIGITS, value, 202, y, 0, RIGHT);
            // The physical value stands without a rank. For the others the raw value goes through
            // GetParamEva first, since the rank is taken from that result.
            if (param != GuestData::PARAM_PHYSICAL)
                Icons::Draw_icon(g, 214, y - 1, Icons::ICON_RANK, Mayor::GetRankIndex(Mayor::GetParamEva(value)));
        }
    }

    // LABELS follows the order of Answers, and its three rows begin at 164, 184 and 204. A new
    // answer needs a label at the same position, or the loop reads past the table.
    void PaintAnswers(Graphics& g, const GuestData& person) const {
        static constexpr const char* LABELS[] = {"雇う", "名前を変える", "やめる"};
        for (int answer = 0, y = 164; answer < ANSWERS; ++answer, y += 20) {
            if (answer == select_) g.FillRect(30, y, 180, 16, SC_WINDOW_SELECT);
            // The answer travels in the low bits of the touch value, which works as long as
            // VALUE_SELECT leaves the bits for 0 to 2 clear.
            GameView::AddTouch(g, GameView::ID_RECT, 30, y, 180, 16, GameView::VALUE_SELECT | answer,
                               TouchOption::Create()->Margin(30, 30, 10, 10));
            DrawLabel(g, LABELS[answer], 120, y + 2, SC_WINDOW_WHITE, CENTERED);
            if (answer == select_) DrawFinger(g, 211, y + 9);
        }
        // Somebody who costs no coins gets no price beside the first answer.
        if (Hiring::GetEmployCoinNum(person) > 0) StaffAbilities::PaintHirePrice(g, person, 46, 167, LEFT);
    }
};

// Family name and given name of somebody new.
class ApplicantName : public SubForm {
public:
    explicit ApplicantName(const Ref<GuestData>& person) : person_(person) { type_ = TYPE_CLERK_EMPLOY3_NAME; }

private:
    // From top to bottom, as the cursor moves. FAMILY and GIVEN are rows with a name to enter,
    // DONE is the button below them.
    enum Fields { FAMILY, GIVEN, DONE, FIELDS };

    // Names are stored as soon as they are entered, so going back closes the form just as DONE
    // does and takes nothing back.
    void Step() override {
        MoveCursor(select_, FIELDS, Canvas::KEY_UP, Canvas::KEY_DOWN);
        if (IsDecided() && select_ != DONE)
            EnterName();
        else if (IsDecided() || IsBack())
            Close();
    }
    // The new name arrives through a callback. It captures its own Ref to the person and the
    // chosen field as a bool, so it depends neither on this form nor on where select_ stands when
    // it is called.
    void EnterName() const {
        // Both prompts promise three full-width characters, so they and LENGTH have to change
        // together.
        constexpr int LENGTH = 6;
        const bool isFamily = select_ == FAMILY;
        TitleForm::SetName(isFamily ? "名字(全角３文字)" : "名前(全角３文字)",
                           isFamily ? GuestData::GetName1(*person_) : GuestData::GetName2(*person_), LENGTH,
                           [person = person_, isFamily](const OptText& name) {
                               // Without a value the old name stays. The conditional yields the
                               // member itself, so one assignment serves both names.
                               if (name) (isFamily ? person->name1_ : person->name2_) = *name;
                           });
    }

    void Paint(Graphics& g) override {
        WindowDrawing::DrawWindow2(g, 238, 134, "スタッフの名前を変える");
        WindowDrawing::DrawBox3(g, 15, 82, 225, 164);
        Draw_winEventRect(g, 18, 85);
        PaintFigure(g, person_, 58, 146, 22, frame2_);
        PaintName(g, FAMILY, 94, "名字", GuestData::GetName1(*person_));
        PaintName(g, GIVEN, 112, "名前", GuestData::GetName2(*person_));
        Draw_winSelectBox(g, 118, 135, 84, select_ == DONE, GameView::VALUE_SELECT, DONE);
        DrawLabel(g, "決定", 160, 140, SC_WINDOW_WHITE, CENTERED);
        if (select_ == DONE) DrawFinger(g, 203, 148);
        DrawLabel(g, "友達や有名人の名前をつけちゃおう", 120, 174, SC_WINDOW_WHITE, CENTERED, 220);
    }
    // field ties the row to the cursor and to the touch value, so it must be one of Fields. The
    // frame runs from 94 to 222, the label cell ends at 141, and highlight and touch area share
    // 144 to 221.
    void PaintName(Graphics& g, int field, int top, const char* label, const std::string& name) const {
        constexpr int CELL = Rgb(0xF3DFBB);
        const auto y = static_cast<float>(top);
        g.DrawRect(94, y, 128, 18, BOX_LINE);
        g.DrawLine(141, y, 141, y + 18, 1, BOX_LINE);
        g.FillRect(95, y + 1, 46, 17, CELL);
        DrawLabel(g, label, 117, top + 3, SC_WINDOW_BLUE, CENTERED, 42);
        if (field == select_) g.FillRect(144, y + 2, 77, 15, SC_WINDOW_SELECT);
        GameView::AddTouch(g, GameView::ID_RECT, 144, top + 2, 77, 15, GameView::VALUE_SELECT | field);
        DrawLabel(g, name, 182, top + 3, SC_WINDOW_BLACK, CENTERED, 54);
        if (field == select_) DrawFinger(g, 219, top + 10);
    }

    // Shared with the card that opened the form, not a copy: what is entered here changes the
    // applicant at once.
    const Ref<GuestData> person_;
};

} // namespace

Ref<SubForm> MakeApplicantCard(const std::vector<Ref<GuestData>>& applicants, int first) {
    return New<ApplicantCard>(SubForm::TYPE_CLERK_EMPLOY3, applicants, first);
}
// The card needs somebody to show, so the manager becomes a list of one, opened at index 0.
Ref<SubForm> MakeRivalManagerCard(const Ref<GuestData>& manager) {
    return New<ApplicantCard>(SubForm::TYPE_CLERK_EMPLOY3_RIVALMANAGER, std::vector{manager}, 0);
}
Ref<SubForm> MakeApplicantName(const Ref<GuestData>& person) {
    return New<ApplicantName>(person);
}

} // namespace lumistra
