// Policies that the mayor will hear of, and one of them with all that it does and costs.

#include "ContentIds.h"
#include "EventIds.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/MayorLook.h"
#include "game/kit/Lib_Random.h"
#include "game/lists/ListWindow.h"
#include "game/mayor/MayorWindows.h"
#include "game/notice/Notices.h"
#include "graphics/screen/Canvas.h"
#include "text/richtext/TextLayout.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/tables/GuestData.h"
#include "world/tables/PolicyData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TownTenantDataCategory.h"
#include "world/town/MapTown.h"

#include <array>

namespace lumistra {

namespace {

// The means that policies are paid with, below their windows.
void PaintMeans(Graphics& g, int y) {
    // A budget of 100000 or more takes the shorter label, 30 wide instead of 46, and its number is
    // centred 12 further left, at 76 instead of 88. That leaves the extra digits room before the
    // hearts, which begin at 123 or 126. At exactly 99999 the long label still shows.
    constexpr int LARGE = 99999;
    const UserData& player = UserData::GetInstance();
    const int budget = player.mayor.mayor_.budget;
    WindowTools::DrawLabel(g, budget > LARGE ? "予算" : "街の予算", 8, y, WindowTools::SC_WINDOW_WHITE, WindowTools::LEFT,
                           budget > LARGE ? 30 : 46);
    NumberDrawing::Draw_moneyBill2(g, LIGHT_DIGITS, budget > LARGE ? 76 : 88, y + 1, budget, 0, WindowTools::CENTERED);
    WindowTools::DrawLabel(g, "ﾊｰﾄ", TextDrawing::Jp() ? 126 : 123, y, WindowTools::SC_WINDOW_WHITE, WindowTools::LEFT, 24);
    NumberDrawing::Draw_heartNum(g, LIGHT_DIGITS, 169, y + 1, player.purse.researchPoint_[Purse::RP_HEART], 0,
                                 WindowTools::CENTERED);
}
// Plans for attractions and festivals have a rank of their own, others that of their field.
void PaintRank(Graphics& g, const PolicyData& policy, int x, int y) {
    const bool hasOwnRank = policy.type_ == PolicyData::TYPE_ATTENTION_ADD || policy.type_ == PolicyData::TYPE_FESTIVAL;
    Icons::Draw_icon(g, x, y, Icons::ICON_RANK, hasOwnRank ? policy.dispRank_ : policy.GetPolicyRank());
}
void PaintCost(Graphics& g, const PolicyData& policy, int x, int y, int anchor) {
    // The style of the digits follows CanPay, so the price itself tells whether the policy can be
    // afforded. A cost type other than the budget is drawn as hearts.
    const int digits = PriceDigits(policy.CanPay());
    if (policy.costType_ == PolicyData::COSTTYPE_BUDGET)
        NumberDrawing::Draw_moneyBill2(g, digits, x, y, policy.GetPolicyCost(), 0, anchor);
    else
        NumberDrawing::Draw_heartNum(g, digits, x, y, policy.GetPolicyCost(), 0, anchor);
}

// Lists the policies once, in SetUp, as pointers into the policy table, so the table must not move
// its elements while this window is open. A decided row opens a PetitionCard, and the answer of
// that card settles whether the list closes too.
class Petitions : public ListWindow {
    // Frames until a new message is fully uncovered.
    static constexpr int REVEALED = 6;
    std::vector<PolicyData*> policies_;
    std::string message_ = "こんにちは。話を聞きましょう。";
    int told_ = 0; // the row that the message is about; at first the mayor greets

    void SetUp() override {
        // Takes addresses, hence the loop by reference; a copy would leave dangling pointers and
        // ForgetNew would not reach the table.
        for (PolicyData& policy : AppData::GetInstance().tables.policyData_)
            if (policy.ChMayorRoomPolicyListUp()) policies_.push_back(&policy);
        // Without a policy there is no row that Policy could read, so a message takes the place of
        // the list.
        if (!policies_.empty()) return;
        Push("実行可能な施策がありません。");
        Close();
    }
    // The 20 and the 201 appear again in the select box of PaintRow, so they have to change
    // together.
    Rows GetRows() const override { return {20, 46, 201, 27, 5}; }
    int Count() const override { return static_cast<int>(policies_.size()); }
    // Does not check its index: the row has to be below Count().
    PolicyData& Policy(int row) const { return *policies_[row]; }

    void Step() override {
        // The base class steps first, so a row it selects gets its message in the same frame.
        ListWindow::Step();
        // As told_ starts at 0, the greeting stays until the cursor leaves the first row; coming
        // back to it then shows the text of the first policy.
        if (select_ == told_ || select_ >= Count()) return;
        told_ = select_;
        message_ = Policy(select_).explain_;
        // Starts the uncovering in Paint again, which goes by frame_.
        frame_ = 0;
    }
    bool Follow() override {
        // The card answers 0 once its policy has been carried out, and then the list closes along
        // with it. Any other answer leaves the list open for another choice.
        if (Answer(subForm_) != 0) return false;
        Close();
        return true;
    }
    void Decide(int row) override {
        PolicyData& policy = Policy(row);
        // A busy policy gets an event with its name instead of a card. This returns before
        // ForgetNew, so its new mark is not cleared here.
        if (policy.IsBusy()) return AppData::GetInstance().events.ExecEvent(EventIds::EVENT_POLICY_ACTING, policy.name_);
        policy.ForgetNew();
        // The card is kept in subForm_ besides being pushed, because Follow reads the answer from
        // there.
        Push(subForm_ = MakePetitionCard(policy));
    }
    void Back() override {
        // Goes through the whole table and not just policies_, so marks of policies that were not
        // listed go as well.
        for (PolicyData& policy : AppData::GetInstance().tables.policyData_) policy.ForgetNew();
        Close();
    }

    void Paint(Graphics& g) override {
        WindowDrawing::DrawWindow2(g, 238, 212, "市長室  話をする");
        WindowDrawing::DrawBox3(g, 15, 43, 224, 191);
        WindowDrawing::DrawVerticalScroll(g, 227, 43, 5, 137, scrollValue_, Count() - 1, GetRows().visible);
        PaintRows(g);
        WindowDrawing::DrawBox(g, 8, 180, 232, 204);
        WindowDrawing::DrawComSeb(g, 197, 201, content::RESCOM_SEB_WND_OBJ04, 8);
        // The clip widens from nothing to 232 pixels while frame_ runs from 0 to REVEALED, which
        // uncovers the message from the left.
        g.ClipRect(0, 180, RuleMath::RateConvert(frame_, 0, REVEALED, 0, 232), 24);
        DrawLabel(g, message_, Jp() ? 35 : 17, 185, SC_WINDOW_BLACK, LEFT, Jp() ? 167 : 185);
        g.PopClip();
        // Drawn after PopClip, since y 225 lies outside the strip from 180 to 204 that the message
        // is clipped to.
        Draw_mayorSet(g, 216, 225, UserData::GetInstance().mayor.GetNowMayorData(), frame2_);
        PaintMeans(g, 212);
    }
    void PaintRow(Graphics& g, int row, int y) const override {
        constexpr int TALLER = 3, FAINT = 155, OPAQUE = 255, APPROVAL = 1;
        const PolicyData& policy = Policy(row);
        const bool isBusy = policy.IsBusy();
        // A busy row is never highlighted, even under the cursor.
        Draw_winSelectBoxAddH(g, 20, y, 201, row == select_ && !isBusy, -1, 0, nullptr, TALLER);
        // The two ratios add up to 255, here 155 of the row and 100 of what lies below it, so the
        // row looks faint without getting brighter overall.
        if (isBusy) g.SetRenderMode(Graphics::OP_ADD, FAINT, OPAQUE - FAINT);
        if (isBusy) WindowDrawing::DrawComImage(g, content::RESCOM_IMG_POLICY_BUSY, 24, y + 7);
        // The busy picture at 24 pushes the name from 35 to 70 and the rank about 20 to the right.
        // The room for the cost is free in such a row, as it returns before the cost is drawn.
        DrawLabel(g, policy.name_, isBusy ? 70 : 35, y + 8, SC_WINDOW_WHITE, LEFT, isBusy ? 78 : 92);
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_POLICY_RANK, isBusy ? 152 : 132, y + 8);
        PaintRank(g, policy, isBusy ? 176 : 154, y + 7);
        // Has to come before the return below, or the faint mode of a busy row would carry over to
        // whatever is drawn next.
        g.SetRenderMode();
        if (isBusy) return;
        PaintCost(g, policy, 216, y + 8, RIGHT);
        if (policy.isApprovalRatingBonus_) Icons::Draw_icon(g, 17, y + 4, Icons::ICON_NICO, APPROVAL);
        if (policy.new_) Draw_newMark(g, 7, y + 6);
    }
};

// Shows one policy and carries it out on request. It closes with the answer 0 only after success;
// leaving it gives no such answer, which is how Petitions tells the two apart.
class PetitionCard : public SubForm {
public:
    explicit PetitionCard(PolicyData& policy) : policy_(policy) { type_ = TYPE_MAYOR_PETITION_INFO; }

private:
    // Kept by reference and changed by CarryOut, so the policy must outlive the card; Petitions
    // passes an element of the policy table.
    PolicyData& policy_;

    // In the order of the two labels that Paint gives to DrawTwoChoices.
    enum Choices { CARRY_OUT, LEAVE, CHOICES };
    static constexpr std::array<const char*, 5> THOUGHTS = {"むむむ", "ほっほっほ", "大変だ", "ふむふむ", "考え中だ"};
    // Frames in one round of the talk; the last of the hops in PaintTalk starts at 58, well before
    // the round ends.
    static constexpr int CYCLE = 79;
    Ref<GuestData> guest_; // whom the mayor may talk to
    int thought_ = 0, facing_ = TO_THE_LEFT, turnIn_ = 0;
    std::array<bool, 2> mayorHops_{}; // who hops early and late in the cycle: the mayor, or else the one who talks with him

    bool NeedsFacilities() const { return policy_.type_ == PolicyData::TYPE_EXTENSION_TECHNOLOGY; }
    // The first two types add or remove buildings, the last two change the tax.
    bool ShowsBuilding() const { return policy_.type_ <= PolicyData::TYPE_TENANT_SUB && policy_.townTenant_ >= 0; }
    // Goes by the order of the types: one added after the tax types would also show the mayor
    // thinking alone.
    bool IsDecidedAlone() const { return policy_.type_ >= PolicyData::TYPE_TAX_INCREASE; }
    // Gives 20 to 70 frames, as Random(51) yields 0 to 50.
    static int Pause() { return 20 + Lib::Random(51); } // until the mayor may turn around

    void SetUp() override {
        std::vector<Ref<GuestData>> known;
        for (const Ref<GuestData>& guest : AppData::GetInstance().tables.guestData_)
            if (guest->IsKnownGuest()) known.push_back(guest);
        // If no guest is known yet, guest_ stays empty and PaintCompanion has to do without one.
        if (!known.empty()) guest_ = Lib::Random(known);
        thought_ = Lib::Random(static_cast<int>(THOUGHTS.size()));
        turnIn_ = Pause();
    }
    void Step() override {
        // Tosses anew once in each cycle, for the early and the late hops separately. At count 1
        // nobody is in the air, since the first hop starts at 15, so the roles do not swap in the
        // middle of a hop.
        if (frame_ % CYCLE == 1)
            for (bool& hops : mayorHops_) hops = Lib::Random(2) == 0;
        if (--turnIn_ <= 0) {
            turnIn_ = Pause();
            // The toss may give the side he faces already, so not every pause ends with a turn.
            facing_ = Lib::Random(2) == 0 ? TO_THE_RIGHT : TO_THE_LEFT;
        }
        MoveCursor(select_, CHOICES, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        if (IsDecided() && select_ == CARRY_OUT)
            CarryOut();
        else if (IsDecided() || IsBack())
            Close();
    }
    void CarryOut() {
        // If the policy could not be carried out, the card stays open and nothing else changes.
        if (!policy_.CarryOut()) return;
        Mayor& mayor = UserData::GetInstance().mayor;
        // Approval counts only while the mayor is one of the staff; otherwise the card is done
        // here.
        if (mayor.mayor_.isClerk != 1) return Close(0);
        // The table holds two values for each policy, the second for when the bonus applies.
        const int approval = policy_.approvalRatingValue_[policy_.isApprovalRatingBonus_ ? 1 : 0];
        // A rise is handed to a window of its own, while zero or a loss is added at once without
        // one.
        if (approval > 0)
            Push(MakeApprovalRises(policy_, approval));
        else
            mayor.Add_mayorApprovalRating(approval);
        Close(0);
    }

    void Paint(Graphics& g) override {
        constexpr int LINE_SPACE = 5, CONDITION = 25; // the height of another line, by which the window grows up and down
        // With a condition the height goes from 180 to 205 and grown is 25 / 2 + 1 = 13. So the
        // top moves from 61 up to 48, and the choices from 165 down to 178.
        const int height = NeedsFacilities() ? 180 + CONDITION : 180, grown = NeedsFacilities() ? CONDITION / 2 + 1 : 0;
        const int y = 61 - grown;
        WindowDrawing::DrawWindow2(g, 238, height, policy_.name_);
        if (policy_.isApprovalRatingBonus_) {
            constexpr int SIZE = 12, APPROVAL = 1;
            // Half the width of the title is taken off, so the icon moves left as the title gets
            // longer: a width of 60 puts it at 72.
            Icons::Draw_icon(g, 102 - Get_strLen(g, LT(policy_.name_), SIZE) / 2, y - 25, Icons::ICON_NICO, APPROVAL);
        }
        WindowDrawing::DrawBox3(g, 97, y, 229, y + 75);
        TextLayout::Draw(nullptr, g, policy_.GetExplanation(), 102, y + 5, 123, 70, SC_WINDOW_BLACK, LINE_SPACE, LEFT);
        if (ShowsBuilding())
            Draw_winEventRect(g, 15, y);
        else
            WindowDrawing::DrawBox3(g, 11, y, 94, y + 75);
        // Keeps the picture inside its frame, x 14 to 92, so that ground and speech bubble do not
        // run into the explanation beside it.
        g.ClipRect(14, y + 3, 78, 70);
        // The order covers a building type without a tenant: with townTenant_ below 0 it is no
        // building to show and no tax either, so it ends up in PaintTalk with the default
        // companion.
        if (ShowsBuilding())
            PaintBuilding(g, y + 48);
        else if (IsDecidedAlone())
            PaintThought(g, y);
        else
            PaintTalk(g, y);
        g.PopClip();
        WindowDrawing::DrawBox3(g, 11, y + 79, 119, y + 101);
        WindowDrawing::DrawBox3(g, 121, y + 79, 230, y + 101);
        DrawLabel(g, "費用", 20, y + 85, SC_WINDOW_BLUE, LEFT, 34);
        PaintCost(g, policy_, 112, y + 86, RIGHT);
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_POLICY_RANK, 149, y + 86);
        PaintRank(g, policy_, 190, y + 85);
        if (NeedsFacilities()) PaintCondition(g, y + 104);
        DrawTwoChoices(g, 165 + grown, select_, "実行する", "実行しない");
        PaintMeans(g, 197 + grown);
        Draw_mayorSet(g, 216, 209 + grown, UserData::GetInstance().mayor.GetNowMayorData(), frame2_);
    }
    void PaintBuilding(Graphics& g, int middle) const {
        // Needs a townTenant_ of 0 or more as an index, which ShowsBuilding has checked.
        DrawTownChip(g, AppData::GetInstance().tables.townTenantData_[policy_.townTenant_].GetMapchipTownData(), 53, middle);
    }
    static void PaintGround(Graphics& g, int picture, int top) {
        for (const int x : {14, 74}) Draw_winEventBack(g, picture, x, top);
    }
    void PaintThought(Graphics& g, int top) const {
        PaintGround(g, content::RESCOMSP_IMG_WIN_EVENTBACK03, top);
        Draw_mayorSet(g, 53, top + 66, UserData::GetInstance().mayor.GetNowMayorData(), frame2_, facing_);
        NumberDrawing::Draw_fukidashi(g, LT(THOUGHTS[thought_]), 53, top + 8);
    }
    void PaintTalk(Graphics& g, int top) const {
        constexpr int HOP = 5, HOP_TIME = 6, LATE = 32;
        static constexpr int HOPS[] = {15, 26, 47, 58};
        // For example, frame 129 gives 129 % 79 = 50, which is 3 frames into the hop that starts
        // at 47. As 50 is past LATE, mayorHops_[1] decides who is in the air.
        const int count = frame_ % CYCLE, feet = top + 66;
        int up = 0; // a parabola is 0 before and after its hop
        // The hops do not overlap, so the sum is the height of the one under way.
        for (const int hop : HOPS) up += ToInt(RuleMath::GetParabolaValue(HOP, HOP_TIME, count - hop));
        const bool mayorHops = mayorHops_[count >= LATE];
        PaintGround(g, content::RESCOMSP_IMG_WIN_EVENTBACK04, top);
        DrawMayor(g, 38, feet, UserData::GetInstance().mayor.GetNowMayorData(), {.count = frame2_, .lift = mayorHops ? up : 0});
        // Gets the lift that the mayor does not, so one of them stays on the ground.
        PaintCompanion(g, 72, feet, mayorHops ? 0 : up);
        NumberDrawing::Draw_fukidashi(g, LT("相談中"), 53, top + 8);
    }
    // A trader, a guest or a builder, as it suits the policy.
    void PaintCompanion(Graphics& g, int x, int y, int lift) const {
        switch (policy_.type_) {
        case PolicyData::TYPE_POPULATION_UP:
        case PolicyData::TYPE_GUEST_WALLET_UP:
        case PolicyData::TYPE_GUEST_ENERGY:
            // Without a known guest the mayor stands alone.
            if (guest_) DrawPerson(g, x, y, guest_, {.count = frame2_, .lift = lift});
            return;
        case PolicyData::TYPE_TOWNTENANTBUILD_SPEEDUP:
        // These figures have no lift of their own, so it is taken off y.
        case PolicyData::TYPE_EXTENSION_TECHNOLOGY: return Draw_winChara(g, WINCHARA03_MORTAN, x, y - lift);
        default: return Draw_winChara(g, WINCHARA02_RADISH, x, y - lift);
        }
    }
    void PaintCondition(Graphics& g, int y) const {
        const TownTenantDataCategory& category =
            AppData::GetInstance().tables.townTenantDataCategory_[policy_.townTenantCategory_];
        // The parts between the tabs fill <0>, <1> and <2> in turn: the category, how many
        // facilities are required and how many the town has now. This only informs; the condition
        // is not tested here.
        const std::string condition = LT(category.name_) + "\t" + std::to_string(policy_.typeValue2_) + "\t" +
                                      std::to_string(MapTown::GetTownTenantCategoryNum(category));
        WindowDrawing::DrawBox3(g, 11, y, 229, y + 22);
        DrawLabel(g, LT("条件：<0>系の施設<1>個(現在<2>)", condition), 120, y + 6, SC_WINDOW_BLACK, CENTERED, 200);
    }
};

} // namespace

// The class is local to this file, so other files get a card through here.
Ref<SubForm> MakePetitionCard(PolicyData& policy) {
    return New<PetitionCard>(policy);
}

MAKE_SCREEN(Petitions)

} // namespace lumistra
