// Who of the staff is to leave. Managers of shops, the first one of all, and those who are away stay.

#include "EventIds.h"
#include "game/frame/CarefulQuestion.h"
#include "game/frame/Screens.h"
#include "game/lists/ClerkColumns.h"
#include "game/lists/ClerkList.h"
#include "game/staff/StaffWindows.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/GuestData.h"

#include <algorithm>

namespace lumistra {

namespace {

class Dismissal : public ClerkList {
    enum Page { BELONGING, HISTORY, PARAMS, WORKS, PAGES };

    void SetUp() override {
        clerks_ = Available();
        if (!clerks_.empty()) return;
        Refuse(EventIds::EVENT_CLERK0);
        Close();
    }

    static bool RunsShop(const GuestData& clerk) { return clerk.clerkCategory_ == GuestData::CATEGORY_MANAGER && clerk.map_; }
    static bool IsFirst(const GuestData& clerk) { return clerk.Check(GuestData::FLAG_HERO_CHARA); }

    bool Follow() override {
        if (Answer(dialog_) != 0) return false;
        Screens::Push(MakeFarewell(clerks_[static_cast<std::size_t>(select_)]));
        Close();
        return true;
    }
    void Decide(int row) override {
        const GuestData& clerk = Clerk(row);
        if (RunsShop(clerk)) return Refuse(EventIds::EVENT_CLERKMANAGER_NOTDISMISSAL);
        if (IsAway(clerk)) return Refuse(EventIds::EVENT_NOTDISMISSAL_RESEARCH);
        if (IsFirst(clerk)) {
            Screens::Push(MakeDialog("最初の店長は<br>解雇できません。", "了解"));
            return;
        }
        Screens::Push(dialog_ = MakeCarefulQuestion(LT("<0>さんを<br>解雇しますか", GuestData::GetName12(clerk))));
    }

    std::string Title() const override { return LT("解雇者を選ぶ <0>/4", page_ + 1); }
    std::string Hint() const override { return "解雇するスタッフを選択してください"; }
    int Pages() const override { return PAGES; }
    bool ShowsNames() const override { return page_ == BELONGING; }
    const char* Tab() const override { return page_ == BELONGING ? "全スタッフ" : nullptr; }
    int NameColour(const GuestData& clerk) const override {
        return RunsShop(clerk) || IsAway(clerk) || IsFirst(clerk) ? SC_WINDOW_GRAY : SC_WINDOW_BLACK;
    }
    void PaintHeader(Graphics& g) const override {
        constexpr int Y = 45;
        if (page_ == BELONGING)
            DrawLabel(g, "解雇します", 157, Y, SC_WINDOW_BLACK, CENTERED);
        else if (page_ == HISTORY)
            ClerkColumns::DrawHistoryNames(g, Y);
        else if (page_ == PARAMS)
            ClerkColumns::DrawParamNames(g, Y);
        else
            ClerkColumns::DrawWorkNames(g, Y);
    }
    void PaintColumns(Graphics& g, const GuestData& clerk, int y) const override {
        if (page_ == BELONGING) {
            Draw_clerkLv(g, 157, y + 4, clerk.lv_);
            ClerkColumns::DrawManagerMark(g, clerk, Jp() ? 164 : 160, y + 4);
            ClerkColumns::Draw_belongStore(g, 184, y + 3, UserData::GetInstance().staff.GetBelongId(clerk));
        } else if (page_ == HISTORY) {
            ClerkColumns::DrawHistory(g, clerk, y);
        } else if (page_ == PARAMS) {
            ClerkColumns::DrawParams(g, clerk, y + 4);
        } else {
            ClerkColumns::DrawWorks(g, clerk, y + 4);
        }
    }
};

} // namespace

MAKE_SCREEN(Dismissal)

} // namespace lumistra
