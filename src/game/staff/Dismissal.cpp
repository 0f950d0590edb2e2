// Who of the staff is to leave. Managers of shops, the first one of all, and those who are away stay.

#include "EventIds.h"
#include "game/lists/ClerkColumns.h"
#include "game/lists/ClerkList.h"
#include "game/staff/StaffWindows.h"
#include "world/tables/GuestData.h"

namespace lumistra {

namespace {

class Dismissal : public ClerkList {
    void SetUp() override {
        clerks_ = Available();
        further_ = {ClerkColumns::HISTORY, ClerkColumns::PARAMS, ClerkColumns::WORKS};
        CloseIfEmpty(EventIds::EVENT_CLERK0);
    }

    // The category alone does not hold a manager back: one whose map_ is empty passes this test
    // and can be chosen, unless one of the other two tests stops him.
    static bool RunsShop(const GuestData& clerk) { return clerk.clerkCategory_ == GuestData::CATEGORY_MANAGER && clerk.map_; }
    static bool IsFirst(const GuestData& clerk) { return clerk.Check(GuestData::FLAG_HERO_CHARA); }

    bool Follow() override {
        // Only answer 0 leads on to the farewell. It goes to clerks_[select_], not to a row kept
        // by Decide, so the selection must still be the one the question was about.
        if (Answer(dialog_) != 0) return false;
        Push(MakeFarewell(clerks_[select_]));
        Close();
        return true;
    }
    void Decide(int row) override {
        const GuestData& clerk = Clerk(row);
        // The first reason that fits is the one told, so a manager with a shop who is also away
        // hears about the shop.
        if (RunsShop(clerk)) return Refuse(EventIds::EVENT_CLERKMANAGER_NOTDISMISSAL);
        if (IsAway(clerk)) return Refuse(EventIds::EVENT_NOTDISMISSAL_RESEARCH);
        if (IsFirst(clerk)) {
            Push("最初の店長は<br>解雇できません。");
            return;
        }
        Push(dialog_ = MakeQuestion(LT("<0>さんを<br>解雇しますか", GuestData::GetName12(clerk))));
    }

    // page_ counts from 0, so the first page reads 1/4. The 4 is plain text and does not follow
    // further_ when pages are added there.
    std::string Title() const override { return LT("解雇者を選ぶ <0>/4", page_ + 1); }
    std::string Hint() const override { return "解雇するｽﾀｯﾌを選択してください"; }
    const char* Tab() const override { return "全ｽﾀｯﾌ"; }
    int NameColour(const GuestData& clerk) const override {
        // Grey is only a sign, the refusals are in Decide. Both use the same three tests and have
        // to change together.
        return RunsShop(clerk) || IsAway(clerk) || IsFirst(clerk) ? SC_WINDOW_GRAY : SC_WINDOW_BLACK;
    }
    void PaintHeader(Graphics& g) const override { DrawLabel(g, "解雇します", 157, 45, SC_WINDOW_BLACK, CENTERED); }
    void PaintColumns(Graphics& g, const GuestData& clerk, int y) const override {
        ClerkList::PaintColumns(g, clerk, y);
        ClerkColumns::DrawManagerMark(g, clerk, Jp() ? 164 : 160, y + 4);
    }
};

} // namespace

MAKE_SCREEN(Dismissal)

} // namespace lumistra
