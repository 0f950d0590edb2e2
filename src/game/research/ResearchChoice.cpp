// What is to be researched, and who does it: the kind of shop, one of its goods, one of the managers.

#include "EventIds.h"
#include "game/draw/Icons.h"
#include "game/items/ItemWindows.h"
#include "game/lists/ClerkList.h"
#include "game/lists/GoodsGrid.h"
#include "game/lists/ShopFormList.h"
#include "game/research/ResearchTools.h"
#include "game/research/ResearchWindows.h"
#include "game/staff/StaffAbilities.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/StoreFormData.h"

namespace lumistra {

namespace {

// First step of the choice. The form chosen here goes to the goods grid, which adds the goods and
// hands on to the list of managers; that list adds the researcher before the items are chosen.
class ResearchShops : public ShopFormList {
    std::string Title() const override { return "商品の研究"; }
    bool IsListed(const StoreFormData& form) const override { return HasShop(form); }
    bool Follow() override { return ResearchTools::OpenDictionary(); }
    void Decide(int row) override {
        const UserData& player = UserData::GetInstance();
        // Only one research can be planned at a time: while one is under way, an event names the
        // researcher and the goods grid does not open.
        if (player.research.IsUnderWay()) {
            // Lock may yield no clerk, so the name falls back to an empty string instead of being
            // read through an empty reference.
            const Ref<GuestData> researcher = player.research.researchClerkData_.Lock();
            AppData::GetInstance().events.ExecEvent(EventIds::EVENT_NOW_RESEARCHING,
                                                    researcher ? GuestData::GetName12(*researcher) : std::string());
            return;
        }
        Push(MakeResearchGoods(Form(row)));
    }
    void PaintForm(Graphics& g, const StoreFormData& form, int y) const override {
        // The ordinary row goes first, so that the mark lies on top of it.
        ShopFormList::PaintForm(g, form, y);
        if (GoodsData::IsExistNewMarkFromStoreForm(form)) Draw_newMark(g, 23, y + 22);
    }
};

// Shows the goods of one form, including hidden ones, and turns the chosen goods into the start of
// a research plan.
class ResearchGoods : public GoodsGrid {
public:
    explicit ResearchGoods(StoreFormData& form) : GoodsGrid(form) { type_ = TYPE_RESEARCH_GOODS_GOODS; }

private:
    void SetUp() override { Fill(); }
    bool IsListed(const GoodsData& goods) const override { // also those that research may bring
        return goods.state_ != GoodsData::STATE_UNFINDED;
    }
    std::string Title() const override { return "研究する"; }
    // Dimming is only a matter of looks here: Decide lets hidden goods through just as it does
    // known ones.
    bool IsDimmed(const GoodsData& goods) const override { return goods.state_ != GoodsData::STATE_FINDED; }
    bool IsNew(const GoodsData& goods) const override {
        // Hidden goods count as new until they have been chosen once, which Decide records in
        // isResearchOnHide_. For the others their own new_ flag decides.
        return goods.state_ == GoodsData::STATE_UNFINDED_HIDE ? !goods.isResearchOnHide_ : goods.new_;
    }
    bool ShowsMaterials() const override { return false; }

    bool Follow() override { return ResearchTools::OpenDictionary(); }
    void Decide(Ptr<GoodsData> goods) override {
        // There may be no goods to decide on; leaving here keeps the state check below from
        // reading through null.
        if (!goods) return;
        if (goods->state_ == GoodsData::STATE_UNFINDED_HIDE) {
            AppData::GetInstance().events.ExecEventOnce(EventIds::EVENT_INIT_RESEARCH_SELECTNEW);
            goods->isResearchOnHide_ = true;
        }
        // The plan is filled window by window: form and goods are set here, while the researcher
        // and the items start out empty.
        Push(MakeResearcher({form_, goods, {}, {}}));
        GoodsData::DeleteNewMark();
    }
};

// Holds its own copy of the plan and completes it with the researcher. Because it is a
// ResearchPlan itself, it can pass *this on to the items window, which copies it in turn.
class Researcher : public ClerkList, public ResearchPlan {
public:
    explicit Researcher(const ResearchPlan& plan) : ResearchPlan(plan) { type_ = TYPE_RESEARCH_GOODS_CHARA; }

private:
    void SetUp() override { ListManagers(); }

    bool Follow() override {
        // subForm_ is the recovery question pushed by Decide, and answer 0 is yes. The clerk is
        // looked up through select_, so the cursor must still be on the row for which the question
        // was asked.
        if (Answer(subForm_) == 0) { // and has paid for it
            GuestData& clerk = *clerks_[select_];
            clerk.RecoverPhysical(clerk.GetParam(GuestData::PARAM_PHYSICAL));
        }
        return ResearchTools::OpenDictionary();
    }
    void Decide(int row) override {
        const Ref<GuestData> clerk = clerks_[row];
        // Being away is tested before tiredness, so a clerk to whom both apply is refused and no
        // recovery is offered.
        if (IsAway(*clerk)) return Refuse(EventIds::EVENT_NOTDISMISSAL_RESEARCH);
        if (Research::IsTooTired(*clerk)) {
            Say(EventIds::EVENT_TIRED_NOT_STUDY, clerk);
            Push(subForm_ = MakeRecoveryQuestion(clerk));
        } else {
            Comment(EventIds::EVENT_RESEARCH_COMMENT1, clerk);
            // Must be set before the push, since the items window copies the plan when it is made.
            researcher_ = clerk;
            Push(MakeResearchItems(*this));
        }
    }

    std::string Title() const override { return "担当者を決定"; }
    std::string Hint() const override { return "研究する店員を選択してください"; }
    const char* Tab() const override { return GuestData::CLERK_CATEGORY_NAME[GuestData::CATEGORY_MANAGER]; }
    int NameColour(const GuestData& clerk) const override {
        // The same two conditions that Decide checks: a gray name belongs to a clerk who can't go
        // straight on to the choice of items.
        return Research::IsTooTired(clerk) || IsAway(clerk) ? SC_WINDOW_GRAY : SC_WINDOW_BLACK;
    }
    void FitNames(Graphics& g) override { nameSize_ = ClerkColumns::NameSize(g, clerks_, 74); } // before the ability
    void PaintHeader(Graphics& g) const override { ResearchTools::DrawGoodsLine(g, *goods_); }
    void PaintColumns(Graphics& g, const GuestData& clerk, int y) const override {
        DrawLabel(g, "調理", 115, y + 3, SC_WINDOW_BLACK, LEFT, 26);
        Icons::Draw_icon(g, 143, y + 3, Icons::ICON_RANK, Mayor::GetRankIndex(clerk.GetParamEva(GuestData::PARAM_COOKING)));
        StaffAbilities::PaintEnergyBar(g, clerk, 213, y + 2);
    }
};

} // namespace

// The window classes are local to their source files, so the windows reach each other only through
// functions like this one.
Ref<SubForm> MakeResearchGoods(StoreFormData& form) {
    return New<ResearchGoods>(form);
}
Ref<SubForm> MakeResearcher(const ResearchPlan& plan) {
    return New<Researcher>(plan);
}

MAKE_SCREEN(ResearchShops)

} // namespace lumistra
