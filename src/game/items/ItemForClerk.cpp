// Who of the staff gets an item: to wear it, to feel better by it, or to begin another career with it.

#include "ContentIds.h"
#include "EventIds.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/OkButton.h"
#include "game/frame/ThingIcons.h"
#include "game/items/ItemWindows.h"
#include "game/lists/ClerkList.h"
#include "game/staff/StaffAbilities.h"
#include "game/staff/StaffWindows.h"
#include "input/surface/TouchOption.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/company/Equipment.h"
#include "world/person/Human.h"
#include "world/tables/GrowTypeData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"

#include <algorithm>
#include <array>

namespace lumistra {

namespace {

// Lets the player choose one of the staff for an item and starts what it does. A shared base fills
// the list, closes it when nobody is available and paints the item. Three lists build on it: one
// puts equipment on, one leads to the scene that uses the item, and one offers another career. The
// career list opens a preview, which asks once more, pushes the scene and closes with 0, whereupon
// the list closes as well. The item is held by reference throughout, so it must outlive these
// windows.
class ItemForClerk : public ClerkList {
protected:
    ItemForClerk(int type, ItemData& item) : item_(item) { type_ = type; }

    void SetUp() override {
        clerks_ = Available();
        if (clerks_.empty()) Close();
    }
    void PaintItem(Graphics& g, int x, int width) const {
        DrawIconOf(g, x, 43, item_);
        DrawLabel(g, item_.name_, x + 17, 45, SC_WINDOW_BLACK, LEFT, width);
    }

    ItemData& item_;
};

// A clerk without a free slot is gray in the list but can still be chosen. Nothing is put on then,
// and the card opens at its equipment page all the same.
class Equip : public ItemForClerk {
public:
    explicit Equip(ItemData& gear) : ItemForClerk(TYPE_ITEM_ALL_CLERK_EQUIP, gear) {}

private:
    void Decide(int row) override {
        const Ref<GuestData> clerk = clerks_[row];
        const Ref<SubForm> card = MakeStaffCard(clerk, StaffCardPages::EQUIPMENT); // without a free slot, to make room there
        // What counts is whether there is a slot, not its number, so slot 0 passes as well. The
        // card's cursor is set to the same slot that the gear goes into, so the player lands on
        // what was just put on.
        if (const auto slot = Equipment::FreeSlot(*clerk)) {
            card->select_ = *slot;
            Equipment::Wear(clerk, *slot, item_);
        }
        Push(card);
        Close();
    }
    std::string Title() const override { return "アイテムを装備"; }
    const char* Tab() const override { return "全ｽﾀｯﾌ"; }
    std::string Hint() const override {
        // The range is tested first, because the cursor can stand where there is no clerk to look
        // up. The hint then reads as if no slot were free.
        const bool fits = select_ < Count() && Equipment::FreeSlot(Clerk(select_));
        return fits ? "ｱｲﾃﾑを装備する店員を選択" : "装備ｽﾛｯﾄに空きがありません";
    }
    int NameColour(const GuestData& clerk) const override {
        return Equipment::FreeSlot(clerk) ? SC_WINDOW_BLACK : SC_WINDOW_GRAY;
    }
    void PaintHeader(Graphics& g) const override { PaintItem(g, 91, 110); }
};

// Changes nothing about the clerk or the item by itself: a choice only opens the scene, and the
// item is used at the end of that. The pages let the player compare satisfaction and strength
// before choosing.
class Strengthen : public ItemForClerk {
public:
    explicit Strengthen(ItemData& item) : ItemForClerk(TYPE_ITEM_ALL_CLERK, item) {}

private:
    // The order is that of LABELS in PaintHeader, which is indexed by page. PAGES comes last so
    // that it gives their number.
    enum Page { BELONGING, SATISFACTION, STRENGTH, PAGES };

    int TouchFlags() const override { return TouchOption::FLAG_MARKER; }

    void Decide(int row) override {
        Push(MakeItemScene(clerks_[row], item_));
        Close();
    }
    std::string Title() const override { return WithPage(LT("店員を選ぶ"), page_, PAGES); }
    const char* Tab() const override { return "全ｽﾀｯﾌ"; }
    std::string Hint() const override { return "ｱｲﾃﾑを使用する店員を選択"; }
    int Pages() const override { return PAGES; }
    void PaintHeader(Graphics& g) const override {
        static constexpr const char* LABELS[] = {"ｱｲﾃﾑを使用します", "満足度", "体力"};
        DrawLabel(g, LABELS[page_], page_ == BELONGING ? 157 : 179, 45, SC_WINDOW_BLACK, CENTERED, 130);
    }
    void PaintColumns(Graphics& g, const GuestData& clerk, int y) const override {
        if (page_ == BELONGING)
            ItemForClerk::PaintColumns(g, clerk, y);
        else if (page_ == SATISFACTION)
            StaffAbilities::PaintSatisfaction(g, clerk, 136, y + 4, 50, 212, DARK_DIGITS);
        else
            StaffAbilities::PaintEnergyBar(g, clerk, 212, y + 2);
    }
};

// Offers the career that the book stands for. Whoever has it already, or has too few badges for
// it, gets a message instead of the preview, and the list stays open for another choice.
class NewCareer : public ItemForClerk {
public:
    explicit NewCareer(ItemData& book) : ItemForClerk(TYPE_ITEM_ALL_CLERK_TYPECHANGE, book) {}

private:
    // For a book, useValue_ is an index into the table of careers, so it has to lie within that
    // table. Decide compares it directly with a clerk's growType_ for the same reason.
    const GrowTypeData& Career() const { return AppData::GetInstance().tables.growTypeData_[item_.useValue_]; }
    static int BadgesOf(const GuestData& clerk) { return clerk.career_.badges; }

    // An answer of 0 means that the preview went through with the change, so this list closes with
    // 0 in turn. Backing out of the preview leaves the list open.
    bool Follow() override {
        if (Answer(subForm_) != 0) return false;
        Close(0);
        return true;
    }
    void Decide(int row) override {
        const GuestData& clerk = Clerk(row);
        AppData& game = AppData::GetInstance();
        const std::string name = GuestData::GetCallName(clerk), career = LT(Career().name_);
        // Asked before the badges, so that a clerk who has this career already is told so,
        // whatever their badges.
        if (clerk.growType_ == item_.useValue_)
            game.events.ExecEvent(EventIds::EVENT_SAVE_GROWTYPE, name + "\t" + career);
        else if (BadgesOf(clerk) < Career().termBadgeNum_)
            game.events.ExecEvent(EventIds::EVENT_GROWTYPE_NOTBUDGE, career + "\t" + std::to_string(Career().termBadgeNum_));
        else
            Push(subForm_ = MakeCareerPreview(clerks_[row], item_));
    }
    std::string Title() const override { return "店員を選ぶ"; }
    void PaintHeader(Graphics& g) const override {
        PaintItem(g, 13, 90);
        DrawLabel(g, LT("<0>に変更", LT(Career().name_)), 229, 45, SC_WINDOW_BLACK, RIGHT, 100);
    }
    void PaintColumns(Graphics& g, const GuestData& clerk, int y) const override {
        Draw_clerkLv(g, 157, y + 4, clerk.lv_);
        // The same limit as in Decide, so the digits tell beforehand who would be turned down for
        // their badges.
        const bool isEnough = BadgesOf(clerk) >= Career().termBadgeNum_;
        NumberDrawing::Draw_badgeNum(g, 214, y + 2, BadgesOf(clerk), RIGHT, true, PriceDigits(isEnough));
    }
    void PaintBottom(Graphics& g) const override {
        // Without a clerk under the cursor there is nobody to describe, and the lookup below would
        // go past the end of the list.
        if (select_ >= Count()) return;
        const GuestData& clerk = Clerk(select_);
        DrawLabel(g, Staff::NameOfPlace(clerk), 18, 216, SC_WINDOW_WHITE, LEFT, 70);
        DrawLabel(g, clerk.GetGrowTypeData().name_, 227, 216, SC_WINDOW_WHITE, RIGHT, 120);
    }
};

// What the other career would bring.
class CareerPreview : public SubForm {
public:
    CareerPreview(const Ref<GuestData>& clerk, ItemData& book) : clerk_(clerk), book_(book) {
        type_ = TYPE_ITEM_ALL_CLERK_TYPECHANGE2;
    }

private:
    static int Signs(int growth) { // the number of plus signs for it, 0 to 5
        static constexpr std::array STEPS = {50, 250, 450, 650, 850};
        // Finds the first step that is not below the growth, so a step itself still belongs to the
        // lower number: 50 gives 0 signs, 51 gives 1, 850 gives 4 and 851 gives 5. STEPS must stay
        // in ascending order for this search.
        return static_cast<int>(std::ranges::lower_bound(STEPS, growth) - STEPS.begin());
    }
    const GrowTypeData& Next() const { return AppData::GetInstance().tables.growTypeData_[book_.useValue_]; }

    void Step() override {
        // The answer is looked at before the keys. On 0 the scene takes over, where the book is
        // used, and closing with 0 lets NewCareer::Follow close the list too.
        if (Answer(dialog_) == 0) {
            Push(MakeItemScene(clerk_, book_));
            return Close(0);
        }
        if (IsDecided())
            Push(dialog_ = MakeQuestion(LT("<0>の<br>Lv1に変更します", LT(Next().name_))));
        else if (IsBack())
            Close();
    }
    // Cheers and turns around, then cheers for longer and turns the other way.
    void PaintFigure(Graphics& g, int x, int y) const {
        // Cheering takes frames 0 to 29 and 38 to 87, turning 30 to 37 and 88 to 95. Each turn
        // thus has 8 frames, and CYCLE has to be LATE + LONG + 8 = 96 for the second one to be
        // complete.
        constexpr int CYCLE = 96, SHORT = 30, LATE = 38, LONG = 50;
        constexpr int FIRST = TO_THE_RIGHT + FACINGS; // a whole turn more, to count down from
        const int count = frame_ % CYCLE;
        const bool isLate = count >= LATE;
        const int since = isLate ? count - LATE : count, cheersFor = isLate ? LONG : SHORT;
        if (since < cheersFor)
            return DrawPerson(g, x, y, clerk_, {Human::SEB_H_CHEER_GLAD, StepOf(since, 2, 5), TO_THE_RIGHT, frame2_});
        // Two frames for each facing, so the 8 frames of a turn give 0, 1, 2 and 3. Counting down
        // starts a whole turn higher because % of a negative number is negative in C++, which
        // would be no facing.
        const int turn = (since - cheersFor) / 2;
        DrawPerson(g, x, y, clerk_, {.facing = (isLate ? FIRST - turn : FIRST + turn) % FACINGS, .count = frame2_});
    }
    void Paint(Graphics& g) override {
        WindowDrawing::DrawWindow2(g, 238, 197, StaffAbilities::PlaceAndName(*clerk_));
        WindowDrawing::DrawBox3(g, 12, 52, 222, 194);
        Draw_event02Back(g, 15, 55, 0, 0, 205, 46);
        PaintFigure(g, 57, 98);
        NumberDrawing::Draw_star(g, 18, 58, clerk_->starNum_, clerk_->starNum_, LEFT);
        const std::string from = LT("<0>から", LT(clerk_->GetGrowTypeData().name_)), to = LT("<0>に変更!", LT(Next().name_));
        // The wider of the two lines decides, with 15 to spare. Widths of 80 and 100 give a panel
        // of 115 that begins at 143 - 57 = 86, so it stays centred on the text.
        const int size = Jp() ? 12 : 10, width = std::max(Get_strLen(g, from, size), Get_strLen(g, to, size)) + 15;
        DrawYellowPanel(g, 143 - width / 2, 60, width, 37);
        DrawString_colorAndFontSize(g, from, 143, 64, SC_WINDOW_BLACK, size, CENTERED);
        DrawString_colorAndFontSize(g, to, 143, 80, SC_WINDOW_BLACK, size, CENTERED);
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WINOBJ_CLERK03, 18, 71);
        NumberDrawing::DrawNumImage(g, content::RESCOM_SEB_NUMBER09, GuestData::LV_MIN, 31, 70);
        DrawBrownPanel(g, 16, 104, 202, 86);
        for (int param = 0, y = 108; param < GuestData::CLERKP_MAX; ++param, y += 16) PaintValue(g, param, y);
        DrawOkButton(g, 202);
        TouchAnywhere();
    }
    // As it is, and how fast it grows now and would grow.
    void PaintValue(Graphics& g, int param, int y) const {
        constexpr int EQUAL = content::RESCOM_SEB_NUMBER04;
        // Both growths are cut down to signs before they are compared. 260 and 440 both give 2
        // signs, so the two careers are painted as equal there although the values differ.
        const int before = Signs(clerk_->GetGrowTypeData().xlsInitParam_[param]), after = Signs(Next().xlsInitParam_[param]);
        DrawLabel(g, GuestData::PARAM_NAME[param], 24, y, SC_WINDOW_WHITE, LEFT, 36);
        NumberDrawing::DrawNumImage(g, LIGHT_DIGITS, clerk_->GetParam(param), 94, y + 1, 0, RIGHT);
        if (param != GuestData::PARAM_PHYSICAL)
            Icons::Draw_icon(g, 97, y - 1, Icons::ICON_RANK, Mayor::GetRankIndex(clerk_->GetParamEva(param)));
        NumberDrawing::Draw_plus(g, 114, y + 1, before, EQUAL, LEFT);
        DrawLabel(g, "→", 152, y, SC_WINDOW_WHITE, LEFT);
        // More signs than now are light and fewer are red. This holds only when they differ, as
        // equal numbers use the same digits on both sides of the arrow.
        const int changed = after > before ? LIGHT_DIGITS : RED_ON_DARK;
        NumberDrawing::Draw_plus(g, 168, y + 1, after, after == before ? EQUAL : changed, LEFT);
    }

    const Ref<GuestData> clerk_;
    ItemData& book_;
};

} // namespace

Ref<SubForm> MakeEquip(ItemData& gear) {
    return New<Equip>(gear);
}
Ref<SubForm> MakeStrengthen(ItemData& item) {
    return New<Strengthen>(item);
}
Ref<SubForm> MakeNewCareer(ItemData& book) {
    return New<NewCareer>(book);
}
Ref<SubForm> MakeCareerPreview(const Ref<GuestData>& clerk, ItemData& book) {
    return New<CareerPreview>(clerk, book);
}

} // namespace lumistra
