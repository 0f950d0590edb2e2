// All about one of the staff, on four tabs below each other: abilities, kinds of work, career and equipment. The pages to the
// sides show those who work in the same place.

#include "ContentIds.h"
#include "core/Rgb.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/Screens.h"
#include "game/frame/SubForm.h"
#include "game/frame/ThingIcons.h"
#include "game/map/GameView.h"
#include "game/staff/StaffAbilities.h"
#include "game/staff/StaffWindows.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/TouchOption.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/Words.h"
#include "world/company/Cost.h"
#include "world/company/Equipment.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/tables/GrowTypeData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"

#include <algorithm>
#include <array>
#include <vector>

namespace lumistra {

namespace {

// Touches and keys only change page_, tab_, scrollValue_ and select_ or the clerk; Paint then
// draws from these. Points and policies are written straight into the clerk as they are changed,
// so closing the card does not take them back.
class StaffCard : public SubForm {
    using enum StaffCardPages::Page;

public:
    StaffCard(const Ref<GuestData>& clerk, StaffCardPages::Page tab) : clerk_(clerk), tab_(tab) {
        type_ = TYPE_CLERK_INFO;
        // Step copies scrollValue_ into tab_, so the tab asked for has to be set here as well, or
        // the first step would leave it.
        scrollValue_ = tab;
    }

private:
    void SetUp() override {
        // Somebody with a shop is shown among those of that shop; somebody without one among all
        // the staff who have none either.
        if (const Ref<Map> shop = clerk_->map_.Lock()) {
            for (const Weak<GuestData>& clerk : shop->clerkDatas_)
                if (clerk) clerks_.push_back(clerk.Lock());
        } else {
            for (const Ref<GuestData>& clerk : UserData::GetInstance().staff.clerkDataList_)
                if (!clerk->map_) clerks_.push_back(clerk);
        }
        const auto found =
            std::ranges::find_if(clerks_, [this](const Ref<GuestData>& clerk) { return clerk->uid_ == clerk_->uid_; });
        // If the person is not found in the group, the card shows this one alone. This also keeps
        // clerks_ from being empty, which Clerk and the remainders by Count in Step depend on.
        if (found == clerks_.end())
            clerks_ = {clerk_};
        else
            page_ = static_cast<int>(found - clerks_.begin());
        // Done for the whole group at once, since turning the page later does not bring the
        // abilities up to date.
        for (const Ref<GuestData>& clerk : clerks_) clerk->Update_param();
    }
    const Ref<GuestData>& Clerk() const { return clerks_[page_]; }
    int Count() const { return static_cast<int>(clerks_.size()); }

    // --- Keys: up and down lead through the rows of all tabs
    int Rows(int tab) const { // in the order of StaffCardPages
        const auto& slots = Clerk()->equip_;
        int visible = 0;
        while (visible < GuestData::EQUIP_SLOTS && slots.At(visible) != GuestData::CLERK_EQUIP_NOTSEE) ++visible;
        // The index is the tab. Abilities have one row less than there are parameters, as the
        // first is left out. Career has nothing to select, but its single row lets the keys stop
        // there. Equipment counts the slots before the first hidden one, so hidden slots have to
        // be at the end.
        const std::array rows = {GuestData::CLERKP_MAX - 1, static_cast<int>(GuestData::CLERKW_MAX), 1, visible};
        return rows[tab];
    }
    void MoveRows(int step) {
        select_ += step;
        if (select_ >= 0 && select_ < Rows(tab_)) return;
        // PAGES is added so that going up from tab 0 gives the last tab, not a negative remainder.
        // Tabs without rows are passed over, and the loop is sure to end because career has a row.
        do tab_ = (tab_ + step + PAGES) % PAGES;
        while (Rows(tab_) == 0);
        // Comes after the new tab is settled, since its rows count: going down enters at the top
        // row, going up at the bottom one.
        select_ = step > 0 ? 0 : Rows(tab_) - 1;
    }

    // Touches may have set page_, select_ and, for another tab, scrollValue_ since the last step.
    void Step() override {
        // Adding Count brings a negative page back into range: with 5 people, -1 becomes 4 and 5
        // becomes 0.
        page_ = (page_ % Count() + Count()) % Count();
        scrollValue_ = std::clamp(scrollValue_, 0, PAGES - 1);
        // Has to compare before tab_ is overwritten below. A difference means that a touch chose
        // another tab, and the old row would mean nothing there.
        if (scrollValue_ != tab_) select_ = 0;
        tab_ = scrollValue_;
        // A touch can lead to the equipment tab even if no slot is visible. Rows is 0 then, and
        // without the max the upper bound would be -1, below the lower one, which std::clamp does
        // not allow.
        select_ = std::clamp(select_, 0, std::max(Rows(tab_) - 1, 0));

        // Up and down go first: if both directions come in one step, the change to the left or
        // right is dropped.
        const int step = Pressed(Canvas::KEY_UP, Canvas::KEY_DOWN), change = Pressed(Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        if (step != 0)
            MoveRows(step);
        else if (change != 0 && tab_ == ABILITIES)
            MovePoint(change);
        else if (change != 0 && tab_ == WORK)
            ChangePolicy(change);
        // Hands a tab reached by keys back to scrollValue_. Otherwise the next step would take the
        // old value for a touch, return to the former tab and put the selection on row 0.
        scrollValue_ = tab_;

        if (IsDecided() && tab_ == EQUIPMENT)
            OpenSlot();
        else if (IsDecided() || IsBack())
            Close();
        else if (Screens::IsPushSoftLabel(GameConstants::SOFT_CHANGE))
            page_ = (page_ + 1) % Count();
    }
    // Between the parameter and the points that are free.
    void MovePoint(int change) const {
        GuestData& clerk = *Clerk();
        int& given = clerk.bonusP_.At(StaffAbilities::AbilityIn(select_));
        // A point is taken from the free ones when adding and from the ability when removing, and
        // an empty source ends it. The sum stays the same: 3 free and 2 given become 2 and 3. The
        // test only asks for more than 0, so it fits changes of a single point.
        const int source = change > 0 ? clerk.bonusPElse_ : given;
        if (source <= 0) return;
        given += change;
        clerk.bonusPElse_ -= change;
        // Works the new points into the abilities at once, so that the next picture shows the
        // changed value.
        clerk.Update_param();
    }
    void ChangePolicy(int change) const {
        int& policy = Clerk()->workPolicy_.At(select_);
        // Stops at both ends and does not go round: pressing right at the top policy changes
        // nothing.
        policy = std::clamp(policy + change, static_cast<int>(GuestData::CLERKW_POLICY_NONE),
                            static_cast<int>(GuestData::CLERKW_POLICY_TOP));
    }
    void OpenSlot() {
        GuestData& clerk = *Clerk();
        // From NONE upwards the slot is open, whether empty or in use, and the list can be shown.
        // Below that only a locked slot reacts, and a hidden one does nothing.
        if (clerk.equip_.At(select_) >= GuestData::CLERK_EQUIP_NONE) {
            Push(MakeEquipmentList(Clerk(), select_));
        } else if (clerk.equip_.At(select_) == GuestData::CLERK_EQUIP_LOCK) {
            Unlock(clerk);
        }
    }
    void Unlock(GuestData& clerk) {
        constexpr int SPARKLE = GameConstants::RESSOUND_SND_SE_KIRAN1;
        // Pays before anything is opened. If the payment fails, the slot stays locked and there is
        // neither sound nor effect.
        if (!Cost{.coins = Equipment::UnlockCost(select_)}.Pay(Purse::RECORD_ID_CLERK)) return;
        Equipment::Unlock(clerk, select_);
        AppData::GetInstance().sound.PlaySe(SPARKLE);
        // The middle of the row that PaintEquipment draws: slot 2 starts at 141 and is 15 high, so
        // the effect is at 148. Both places have to move together.
        AddEffectAnime(MapEffects::EFID_SUB_FIREWORKS, 120, 116 + 16 * select_, 0, 0);
    }

    // A touch on a word sets that policy. VALUE_CLERK_WORKPOLICY1 to 5 follow each other, one for each work.
    void SetTouchValue(int type, int value) override {
        // The reverse of what PaintWork adds to the touch type: the third kind of work is the base
        // plus 2 << 16, and the shift gives 2 again. All types outside the range belong to
        // somebody else and go on to SubForm.
        const int work = (GameView::KindOf(type) - GameView::VALUE_CLERK_WORKPOLICY1) >> 16;
        if (work < 0 || work >= GuestData::CLERKW_MAX) return SubForm::SetTouchValue(type, value);
        select_ = work;
        Clerk()->workPolicy_.At(work) = value;
    }

    // --- Picture
    void Paint(Graphics& g) override {
        const GuestData& clerk = *Clerk();
        const std::string page = std::to_string(page_ + 1) + "\t" + std::to_string(Count());
        // The tabs separate the values for the three places in the text. The second person of five
        // gives "2" and "5" after the name.
        WindowDrawing::DrawWindow2(g, 238, 197, LT("<0>    <1>/<2>名", StaffAbilities::PlaceAndName(clerk) + "\t" + page));
        WindowDrawing::DrawBox3(g, 12, 52, 222, tab_ == ABILITIES ? 174 : 196);
        if (tab_ != WORK) PaintHeader(g, clerk);
        constexpr int UNDER_TITLE = 56, UNDER_HEADER = 104, ABOVE_POINTS = 171, BOTTOM = 193;
        // Without the header the work tab gains its room, so the panel is 137 high there, 89 for
        // career and equipment, and 67 for abilities, which need the space below for points and
        // worn items.
        const int top = tab_ == WORK ? UNDER_TITLE : UNDER_HEADER, bottom = tab_ == ABILITIES ? ABOVE_POINTS : BOTTOM;
        DrawBrownPanel(g, 16, top, 202, bottom - top);
        if (tab_ == ABILITIES)
            PaintAbilities(g, clerk);
        else if (tab_ == WORK)
            PaintWork(g, clerk);
        else if (tab_ == CAREER)
            PaintCareer(g, clerk);
        else
            PaintEquipment(g, clerk);
        WindowDrawing::DrawVerticalScroll(g, 226, 51, 5, 125, tab_, PAGES - 1, 1);
        DrawPageArrows(g, 35, GameView::VALUE_PAGE, page_, Count());
    }

    void PaintHeader(Graphics& g, const GuestData& clerk) const {
        DrawPanel(g, 16, 56, 66, 46, 0xAF961E, 0xE3CB59);
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WINOBJ_CLERK00, 18, 58);
        g.ClipRect(18, 65, 62, 30);
        DrawPerson(g, 51, 99, Clerk(), {.count = frame2_});
        g.PopClip();
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WINOBJ_CLERK09, 17, 94);
        NumberDrawing::Draw_star(g, 49, 49, clerk.starNum_, clerk.starNum_, CENTERED);
        if (clerk.clerkCategory_ == GuestData::CATEGORY_MANAGER)
            WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WINOBJ_CLERK08, 18, 65);
        if (UserData::GetInstance().staff.GetBelongId(clerk) == Staff::BELONG_MAYOR)
            WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WINOBJ_TOWN08, 49, 62);
        StaffAbilities::PaintEnergy(g, clerk, 79, 94);

        DrawBrownPanel(g, 84, 56, 134, 46);
        Draw_clerkLv(g, 126, 59, clerk.lv_);
        const int needed = GuestData::GetLvUpExp(clerk.lv_);
        // The experience on the way to the next level, scaled to at most 83 pixels in a meter of
        // 85.
        Draw_clerkExpMeter(g, 130, 61, RuleMath::RateConvert(clerk.exp_, 0, needed, 0, 83), 85);
        DrawLabel(g, clerk.GetGrowTypeData().name_, 213, 73, SC_WINDOW_WHITE, RIGHT, 120);
        DrawLabel(g, "給与/月", 92, 87, SC_WINDOW_WHITE, LEFT, 50);
        NumberDrawing::Draw_moneyBill(g, LIGHT_DIGITS, 212, 88, clerk.GetSallary(), 0, RIGHT);
    }

    // Those of the selected row act as keys, all others select their row.
    void PaintSideArrows(Graphics& g, int row, int left, int right, int y) const {
        if (row == select_) return DrawSideArrows(g, left - 2, right - 2, y, 15, 5, 5, 5);
        for (const int x : {left, right}) {
            WindowDrawing::DrawComSeb(g, x, y, content::RESCOM_SEB_ARROW00, x == right);
            // These arrows lie inside or at the edge of other touch areas, the whole row under
            // abilities and the words under work, so they need the higher priority to be hit at
            // all.
            GameView::AddTouch(g, GameView::ID_RECT_NOTSELECT, x - 4, y - 4, 12, 16, GameView::VALUE_SELECT | row,
                               TouchOption::Create(TouchOption::FLAG_TOP_PRIORITY));
        }
    }

    void PaintAbilities(Graphics& g, const GuestData& clerk) const {
        for (int row = 0, y = 106; row < GuestData::CLERKP_MAX - 1; ++row, y += 16) {
            const int param = StaffAbilities::AbilityIn(row), value = clerk.GetParam(param);
            const int left = Jp() ? 30 : 26, width = 210 - left;
            if (row == select_) FillBox(g, left, y, width, 15, SC_WINDOW_SELECT);
            GameView::AddTouch(g, GameView::ID_RECT_NOTSELECT, left, y, width, 15, GameView::VALUE_SELECT | row);
            DrawLabel(g, GuestData::PARAM_NAME[param], left + 7, y + 2, SC_WINDOW_WHITE, LEFT, 40);
            NumberDrawing::DrawNumImage(g, LIGHT_DIGITS, value, 107, y + 3, 0, RIGHT);
            Icons::Draw_icon(g, 112, y + 2, Icons::ICON_RANK, Mayor::GetRankIndex(clerk.GetParamEva(param)));
            NumberDrawing::Draw_plusValue(g, 183, y + 3, clerk.bonusP_.At(param), LIGHT_DIGITS, RIGHT);
            PaintSideArrows(g, row, 138, 195, y + 8);
            if (row == select_) DrawFinger(g, 215, y + 9);
        }
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WINOBJ_CLERK01, 12, 176);
        DrawLabel(g, "pt", 27, 179, SC_WINDOW_BLACK, CENTERED);
        NumberDrawing::DrawNumImage(g, content::RESCOM_SEB_NUMBER09, clerk.bonusPElse_, 60, 181, 0, CENTERED);
        DrawLabel(g, "装備", 82, 181, SC_WINDOW_BLACK, LEFT, 28);
        for (int slot = 0, x = 111; slot < GuestData::EQUIP_SLOTS; ++slot, x += 23) {
            WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WINOBJ_CLERK02, x, 178);
            // From 0 up the value is a place in the item table. The negative ones stand for states
            // of the slot and must not be used as an index, so just the frame shows.
            if (const int id = clerk.equip_.At(slot); id >= 0)
                DrawIconOf(g, x + 1, 179, AppData::GetInstance().tables.itemData_[id]);
        }
        DrawLabel(g, "左右でﾎﾞｰﾅｽptを再配布", 120, 205, SC_WINDOW_WHITE, CENTERED, 224);
    }

    void PaintWork(Graphics& g, const GuestData& clerk) const {
        // Both arrays are indexed by the policy, and the same number is sent with the touch, so
        // the columns have to follow the order of the policies.
        const std::array wordX = {86, Jp() ? 131 : 127, 167}, widths = {42, Jp() ? 32 : 38, 32};
        constexpr int LIGHT = 0x6098F7, PALE = Rgb(0xB0B0B0), PEOPLE = 4;
        for (int work = 0, y = 61; work < GuestData::CLERKW_MAX; ++work, y += 26) {
            const std::string name = LT(GuestData::CLERK_WORK_NAME[work]);
            const int size = Get_strFitLen_fontSize(g, name, Jp() ? 12 : 8, 26);
            // Keeps a shrunken name in the middle of its line: at size 8 it moves down by 2
            // pixels.
            DrawString_colorAndFontSize(g, name, 21, y + (12 - size) / 2, SC_WINDOW_WHITE, size, LEFT);
            StaffAbilities::PaintWorkMeter(g, clerk, work, 49, y + 1);
            for (int policy = 0; policy < static_cast<int>(wordX.size()); ++policy) {
                const int x = wordX[policy], width = widths[policy];
                const bool isChosen = clerk.workPolicy_.At(work) == policy;
                if (isChosen) FillBox(g, x - 5, y - 2, width, 15, work == select_ ? SC_WINDOW_SELECT : LIGHT);
                GameView::AddTouch(g, GameView::ID_RECT_NOTSELECT, x - 5, y - 2, width, 15,
                                   (GameView::VALUE_CLERK_WORKPOLICY1 + (work << 16)) | policy);
                DrawLabel(g, GuestData::CLERK_WORK_POLICY[policy], x + width / 2 - 5, y, isChosen ? SC_WINDOW_WHITE : PALE,
                          CENTERED, width - 4);
            }
            PaintSideArrows(g, work, 75, 205, y + 6);
            // Counts everybody in the group, including the person on the card, so changing the
            // policy here changes the number at once.
            const auto preferring = std::ranges::count_if(clerks_, [work](const Ref<GuestData>& each) {
                return each->workPolicy_.At(work) == GuestData::CLERKW_POLICY_TOP;
            });
            if (preferring == 0) continue;
            NumberDrawing::DrawNumImage(g, content::RESCOM_SEB_NUMBER20, preferring, 202, y + 14, 0, RIGHT);
            WindowDrawing::DrawComSeb(g, 203, y + 14, content::RESCOM_SEB_MENURT01, PEOPLE);
        }
        DrawFinger(g, 216, 68 + 26 * select_);
        PaintWhoPrefers(g);
    }
    void PaintWhoPrefers(Graphics& g) const {
        constexpr int MOST = 6;
        const std::string label = LT("<0>の優先店員：", LT(GuestData::CLERK_WORK_NAME[select_]));
        const int size = Get_strFitLen_fontSize(g, label, 12, 104), width = Get_strLen(g, label, size);
        DrawString_colorAndFontSize(g, label, 15, 205, SC_WINDOW_WHITE, size, LEFT);
        int shown = 0;
        for (const Ref<GuestData>& clerk : clerks_) {
            if (clerk->workPolicy_.At(select_) != GuestData::CLERKW_POLICY_TOP) continue;
            const int x = width + 23 + 16 * shown;
            // Six heads fit. The seventh person is replaced by the dots and ends the method; with
            // exactly six there are no dots. The count goes up within the test, so it is above 0
            // as soon as one person was found.
            if (shown++ == MOST) return DrawLabel(g, "…", x - 8, 205, SC_WINDOW_WHITE);
            DrawHead(g, x, 230, clerk, {.count = frame2_});
        }
        if (shown == 0) DrawLabel(g, "なし", width + 19, 205, SC_WINDOW_WHITE);
    }

    void PaintCareer(Graphics& g, const GuestData& clerk) const {
        constexpr int WHOLE = 100;
        static constexpr const char* LABELS[] = {"満足", "満足ﾎﾞｰﾅｽ", "勤労年月", "ｺﾝﾃｽﾄ優勝回数", "市長歴"};
        int y = 111;
        for (const char* label : LABELS) {
            DrawLabel(g, label, 22, y, SC_WINDOW_WHITE, LEFT, 90);
            // The labels end up at 111, 127, 143, 159 and 175. The values below are placed by
            // fixed numbers on the same rows, so a label put in between would shift the rest away
            // from them.
            y += 16;
        }
        StaffAbilities::PaintSatisfaction(g, clerk, 123, 112, 50, 212, LIGHT_DIGITS);
        DrawLabel(g, "能力UP", 128, 127, SC_WINDOW_WHITE, LEFT, 50);
        // The rate includes the normal hundred percent, so 120 is shown as +20%.
        StaffAbilities::PaintBonus(g, 213, 128, GuestData::GetSatisfyParamUpRate(clerk.GetSatisfaction()) - WHOLE, LIGHT_DIGITS,
                                   RIGHT);
        const auto& career = clerk.career_;
        const int asMayor = career.timesMayor;
        DrawLabel(g, Words::YearsAndMonths(career.months), 213, 143, SC_WINDOW_WHITE, RIGHT, 100);
        DrawLabel(g, LT("<0>回", career.contestsWon), 213, 159, SC_WINDOW_WHITE, RIGHT, 60);
        DrawLabel(g, asMayor > 0 ? Words::YearsAndMonths(asMayor) : "なし", 213, 175, SC_WINDOW_WHITE, RIGHT, 100);
    }

    void PaintEquipment(Graphics& g, const GuestData& clerk) const {
        constexpr int LINE = Rgb(0x8C7054), LOCKED = Rgb(0x868585);
        std::string hint;
        for (int slot = 0, y = 109; slot < GuestData::EQUIP_SLOTS; ++slot, y += 16) {
            const int worn = clerk.equip_.At(slot);
            g.DrawLine(17, static_cast<float>(y + 15), 218, static_cast<float>(y + 15), 1, LINE);
            if (slot == select_) FillBox(g, 28, y, 180, 15, SC_WINDOW_SELECT);
            DrawLabel(g, LT("#<0>", slot + 1), 34, y + 2, worn < GuestData::CLERK_EQUIP_NONE ? LOCKED : SC_WINDOW_WHITE);
            // A hidden slot keeps its line and its number in the locked colour, but gets no touch
            // area, in agreement with Rows, which does not let the keys reach it.
            if (worn == GuestData::CLERK_EQUIP_NOTSEE) continue;
            GameView::AddTouch(g, GameView::ID_LIST, 28, y, 180, 15, GameView::VALUE_SELECT | slot,
                               TouchOption::Create(TouchOption::FLAG_MARKER));
            if (worn >= 0) {
                const ItemData& item = AppData::GetInstance().tables.itemData_[worn];
                const ItemData::TopParam best = item.GetTopParamStrs();
                DrawIconOf(g, 49, y, item);
                DrawLabel(g, item.name_, 69, y + 2, SC_WINDOW_WHITE, LEFT, 84);
                DrawLabel(g, LT(best.name) + " " + best.value, 205, y + 2, SC_WINDOW_WHITE, RIGHT, 50);
                if (slot == select_) hint = item.explain_;
            } else if (worn == GuestData::CLERK_EQUIP_LOCK) {
                const Cost cost{.coins = Equipment::UnlockCost(slot)};
                NumberDrawing::Draw_coinNum(g, PriceDigits(cost.CanPay(), true), 93, y + 3, cost.coins, 0, LEFT);
                DrawLabel(g, "で解除", 126, y + 2, SC_WINDOW_WHITE, LEFT, 76);
                if (slot == select_) hint = "タッチで解除します";
            }
            if (slot == select_) DrawFinger(g, 214, y + 9);
        }
        // Filled by the selected row alone. It stays empty for an open slot with nothing in it, as
        // neither branch above applies.
        DrawLabel(g, hint, 120, 205, SC_WINDOW_WHITE, CENTERED, 224);
    }

    const Ref<GuestData> clerk_;         // whose card shows first
    std::vector<Ref<GuestData>> clerks_; // page_ tells whose card shows now
    int tab_;                            // StaffCardPages
};

} // namespace

Ref<SubForm> MakeStaffCard(const Ref<GuestData>& clerk, StaffCardPages::Page tab) {
    return New<StaffCard>(clerk, tab);
}

} // namespace lumistra
