// Policies that the mayor will hear of, and one of them with all that it does and costs.

#include "ContentIds.h"
#include "game/data/GuestData.h"
#include "game/data/MapchipTownData.h"
#include "game/data/PolicyData.h"
#include "game/data/TownTenantData.h"
#include "game/data/TownTenantDataCategory.h"
#include "game/form/lists/ListWindow.h"
#include "game/form/notice/EventWindow.h"
#include "game/form/view/GameView.h"
#include "game/main/AppData.h"
#include "game/sim/player/UserData.h"
#include "game/sim/town/MapTown.h"
#include "game/util/Lib_Random.h"
#include "graphics/screen/Canvas.h"
#include "text/richtext/TextLayout.h"

#include <array>

namespace lumistra {

namespace {

// The means that policies are paid with, below their windows.
void PaintMeans(Graphics& g, int y) {
    // A budget above this gets a shorter label and is drawn 12 pixels further left, at 76 and not
    // 88, to make room for more digits.
    constexpr int LARGE = 99999;
    const UserData& player = UserData::GetInstance();
    const int budget = player.mayorP_[UserData::MAYORP_BUDGET];
    WindowTools::DrawLabel(g, budget > LARGE ? "予算" : "街の予算", 8, y, WindowTools::SC_WINDOW_BLACK, WindowTools::LEFT, 46);
    AppData::Draw_moneyBill2(g, content::RESCOM_SEB_NUMBER08, budget > LARGE ? 76 : 88, y + 1, budget, 0, WindowTools::CENTERED);
    WindowTools::DrawLabel(g, "ﾊｰﾄ", 126, y, WindowTools::SC_WINDOW_BLACK, WindowTools::LEFT, 24);
    AppData::Draw_heartNum(g, content::RESCOM_SEB_NUMBER08, 169, y + 1, player.researchPoint_[UserData::RP_HEART], 0,
                           WindowTools::CENTERED);
}
void PaintCost(Graphics& g, const PolicyData& policy, int x, int y, int anchor) {
    // The digits come from another image when the policy cannot be paid for. PaintCost serves both
    // the list and the card, so they agree on this.
    const int digits = policy.CanPay() ? content::RESCOM_SEB_NUMBER08 : content::RESCOM_SEB_NUMBER12;
    if (policy.costType_ == PolicyData::COSTTYPE_BUDGET)
        AppData::Draw_moneyBill2(g, digits, x, y, policy.GetPolicyCost(), 0, anchor);
    else
        AppData::Draw_heartNum(g, digits, x, y, policy.GetPolicyCost(), 0, anchor);
}

// Lists the policies the mayor will hear of and explains the selected one below. Choosing one
// opens a PetitionCard as subForm_, whose answer decides whether this window stays. The list holds
// pointers into policyData_ of AppData, so that container must not move its elements while the
// window is open.
class Petitions : public ListWindow {
    static constexpr int REVEALED = 6;
    std::vector<PolicyData*> policies_;
    std::string message_ = "こんにちは。話を聞きましょう。";
    // The row whose explanation is being shown; -1 as long as the greeting stands there.
    int explained_ = -1;

    void SetUp() override {
        for (PolicyData& policy : AppData::GetInstance().policyData_)
            if (policy.ChMayorRoomPolicyListUp()) policies_.push_back(&policy);
        // With nothing to offer, a dialog takes the place of this window.
        if (!policies_.empty()) return;
        AppData::Push(MakeDialog("実行可能な施策がありません。", "了解"));
        Close();
    }
    Rows GetRows() const override { return {20, 46, 201, 27, 5}; }
    int Count() const override { return static_cast<int>(policies_.size()); }
    PolicyData& Policy(int row) const { return *policies_[static_cast<std::size_t>(row)]; }

    void Step() override {
        const int before = select_;
        ListWindow::Step();
        // The greeting stays until the cursor moves. The last test keeps Policy from being asked
        // for a row that does not exist.
        if (select_ == before || select_ == explained_ || select_ >= Count()) return;
        explained_ = select_;
        message_ = Policy(select_).explain_;
        // Starts the reveal of the message again, as Paint derives the visible width from this
        // counter.
        frame_ = 0;
    }
    // The card answers 0 after a policy has been carried out, and then the list closes as well.
    // With any other answer it stays open.
    bool Follow() override {
        if (Answer(subForm_) != 0) return false;
        Close();
        return true;
    }
    void Decide(int row) override {
        constexpr int MAYOR = 5;
        PolicyData& policy = Policy(row);
        // A policy under way cannot be chosen again; the mayor says so and no card opens.
        if (policy.IsBusy()) {
            const Ref<SubForm> talk = AppData::GetInstance().ExecEvent(AppData::EVENT_POLICY_ACTING, policy.name_);
            if (talk) talk->humanCharaType_ = TALK_TYPE_SPCHARA, talk->humanCharaIndex_ = MAYOR;
            return;
        }
        // Looking at a policy is enough to take away its new mark.
        policy.ForgetNew();
        subForm_ = Make(TYPE_MAYOR_PETITION_INFO);
        // Has to be set before the card is pushed, because the card reads its policy through this
        // pointer.
        subForm_->policyData_ = &policy;
        AppData::Push(subForm_);
    }
    // Leaving the list removes the new mark from every policy, including those that were not
    // listed.
    void Back() override {
        for (PolicyData& policy : AppData::GetInstance().policyData_) policy.ForgetNew();
        Close();
    }

    void Paint(Graphics& g) override {
        AppData::DrawWindow2_dialog(g, 238, 212, "市長室  話をする");
        AppData::DrawBox3(g, 15, 43, 224, 191);
        AppData::DrawVerticalScroll(g, 227, 43, 5, 137, scrollValue_, Count() - 1, GetRows().visible);
        PaintRows(g);
        AppData::DrawBox(g, 8, 180, 232, 204);
        // The clip widens from 0 to 232 while frame_ runs from 0 to REVEALED, so the message
        // appears from left to right.
        g.ClipRect(0, 180, AppData::RateConvert(frame_, 0, REVEALED, 0, 232, true), 24, true);
        DrawLabel(g, message_, 17, 185, SC_WINDOW_BLACK, LEFT, 185);
        // Ends the clip before the mayor and the means are drawn, or they would be cut off too.
        g.PopClip();
        Draw_mayorSet(g, 216, 225, UserData::GetInstance().GetNowMayorData(), frame2_);
        PaintMeans(g, 212);
    }
    void PaintRow(Graphics& g, int row, int y) const override {
        constexpr int TALLER = 3, FAINT = 155, OPAQUE = 255, APPROVAL = 1;
        const PolicyData& policy = Policy(row);
        const bool isBusy = policy.IsBusy();
        // A busy row is never highlighted, even with the cursor on it.
        Draw_winSelectBoxAddH(g, 20, y, 201, row == select_ && !isBusy, -1, 0, nullptr, TALLER);
        // Blends the row with the values 155 and 100, which together make 255. The mode stays on
        // for the name and the rank as well.
        if (isBusy) g.SetRenderMode(Graphics::OP_ADD, FAINT, OPAQUE - FAINT);
        if (isBusy) AppData::DrawComImage(g, content::RESCOM_IMG_POLICY_BUSY, 24, y + 7);
        // The picture of a busy policy takes up the left side, so the name starts at 70 and not 35
        // and has 78 pixels in place of 96.
        DrawLabel(g, policy.name_, isBusy ? 70 : 35, y + 8, SC_WINDOW_WHITE, LEFT, isBusy ? 78 : 96);
        AppData::DrawComImage(g, content::RESCOM_IMG_POLICY_RANK, isBusy ? 152 : 132, y + 8);
        // These two types carry a rank of their own; for the others the player's rank in that kind
        // of policy is shown.
        const bool hasOwnRank = policy.type_ == PolicyData::TYPE_ATTENTION_ADD || policy.type_ == PolicyData::TYPE_FESTIVAL;
        UserData::Draw_icon(g, isBusy ? 180 : 158, y + 7, UserData::ICON_RANK,
                            hasOwnRank ? policy.dispRank_ : UserData::GetInstance().GetPolicyRank(policy.policyType_));
        // Reset before the return below, or a busy row would leave the next drawing faint.
        g.SetRenderMode();
        if (isBusy) return;
        PaintCost(g, policy, 216, y + 8, RIGHT);
        if (policy.isApprovalRatingBonus_) UserData::Draw_icon(g, 17, y + 4, UserData::ICON_NICO, APPROVAL);
        if (policy.new_) Draw_newMark(g, 7, y + 6);
    }
};

// Shows one policy with its price and asks whether to carry it out. The owner must set policyData_
// beforehand. Leaving closes the card plainly, while carrying out closes it with 0, which
// Petitions::Follow waits for.
class PetitionCard : public SubForm {
    enum Choices { CARRY_OUT, LEAVE, CHOICES };
    static constexpr std::array<const char*, 5> THOUGHTS = {"むむむ", "ほっほっほ", "大変だ", "ふむふむ", "考え中だ"};
    static constexpr int CYCLE = 79;
    // Empty when no guest has been found yet; the mayor then stands alone with one of the
    // thoughts.
    Ref<GuestData> companion_;
    int thought_ = 0, facing_ = 2, turnIn_ = 0;

    bool NeedsFacilities() const { return policyData_->type_ == PolicyData::TYPE_EXTENSION_TECHNOLOGY; }
    // Relies on the order of the policy types: those up to TYPE_TENANT_SUB can show a building. A
    // negative townTenant_ means there is none.
    bool ShowsBuilding() const { return policyData_->type_ <= PolicyData::TYPE_TENANT_SUB && policyData_->townTenant_ >= 0; }
    // Between 20 and 70 steps, as the random part runs from 0 to 50.
    static int Pause() { return 20 + Lib::Random(51); }

    void SetUp() override {
        std::vector<Ref<GuestData>> known;
        for (const Ref<GuestData>& guest : AppData::GetInstance().guestData_)
            if (guest->charaType_ == GuestData::CHARATYPE_GUEST && guest->state_ == GuestData::STATE_FINDED)
                known.push_back(guest);
        if (!known.empty()) companion_ = Lib::Random(known);
        thought_ = Lib::Random(static_cast<int>(THOUGHTS.size()));
        turnIn_ = Pause();
    }
    void Step() override {
        if (--turnIn_ <= 0) {
            turnIn_ = Pause();
            // Switches between 2 and 1, the two directions the mayor looks in.
            facing_ = 3 - facing_;
        }
        MoveCursor(select_, CHOICES, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        if (IsDecided())
            select_ == CARRY_OUT ? CarryOut() : Close();
        else if (IsBack())
            Close();
    }
    void CarryOut() {
        // If the policy cannot be carried out, the card stays open and nothing else happens.
        if (!policyData_->CarryOut()) return;
        // The flag serves as the index: element 1 with the bonus, element 0 without.
        const int approval = policyData_->approvalRatingValue_[policyData_->isApprovalRatingBonus_];
        // Approval matters here only while MAYORP_MAYORISCLERK is 1. A rise is passed to its own
        // window together with the value; zero or a loss is added directly without one.
        if (UserData::GetInstance().mayorP_[UserData::MAYORP_MAYORISCLERK] == 1 && approval > 0) {
            const Ref<SubForm> rises = Make(TYPE_EVENT_APPROVALRATINGUP);
            rises->policyData_ = policyData_;
            rises->value1_ = approval;
            AppData::Push(rises);
        } else if (UserData::GetInstance().mayorP_[UserData::MAYORP_MAYORISCLERK] == 1) {
            UserData::GetInstance().Add_mayorApprovalRating(approval);
        }
        Close(0);
    }

    void Paint(Graphics& g) override {
        constexpr int LINE_SPACE = 5, TALLER = 25;
        // With a condition to show, the window is 25 taller and its contents start 25 / 2 + 1 = 13
        // higher, at 48 and not 61. The buttons and the means move down by the same 13.
        const int up = NeedsFacilities() ? TALLER / 2 + 1 : 0, y = 61 - up;
        AppData::DrawWindow2_dialog(g, 238, NeedsFacilities() ? 180 + TALLER : 180, policyData_->name_);
        AppData::DrawBox3(g, 97, y, 229, y + 75);
        TextLayout::Draw(nullptr, g, policyData_->GetExplanation(), 102, y + 5, 123, 70, SC_WINDOW_BLACK, LINE_SPACE, LEFT);
        AppData::DrawBox3(g, 11, y, 94, y + 75);
        // Keeps the picture inside its frame, since the ground and the figures may reach beyond
        // it.
        g.ClipRect(14, y + 3, 78, 70, true);
        PaintPicture(g, y);
        g.PopClip();
        AppData::DrawBox3(g, 11, y + 79, 119, y + 101);
        AppData::DrawBox3(g, 121, y + 79, 230, y + 101);
        DrawLabel(g, "費用", 20, y + 85, SC_WINDOW_BLUE, LEFT, 34);
        PaintCost(g, *policyData_, 112, y + 86, RIGHT);
        AppData::DrawComImage(g, content::RESCOM_IMG_POLICY_RANK, 149, y + 86);
        UserData::Draw_icon(g, 190, y + 85, UserData::ICON_RANK, policyData_->GetPolicyRank());
        if (NeedsFacilities()) PaintCondition(g, y + 104);
        PaintButtons(g, NeedsFacilities() ? 178 : 165);
        PaintMeans(g, NeedsFacilities() ? 210 : 197);
    }
    void PaintPicture(Graphics& g, int top) const {
        constexpr int GROUND = content::RESCOMSP_IMG_WIN_EVENTBACK04, HOP = 5, HOP_TIME = 6;
        static constexpr int HOPS[] = {15, 26, 47, 58};
        // A policy that concerns a building shows it here, and the scene with the mayor is
        // skipped.
        if (ShowsBuilding())
            return DrawTownChip(g, AppData::GetInstance().townTenantData_[policyData_->townTenant_].GetMapchipTownData(), 53,
                                top + 48);
        for (const int x : {14, 74}) Draw_winEventBack(g, GROUND, x, top);
        int up = 0;
        // Adds up the height of the hops at this point of the 79 frame cycle. Those starting at 15
        // and 26 fall into the first half, below 39, and lift the mayor; those at 47 and 58 lift
        // the companion. So the two seem to speak in turn.
        for (const int hop : HOPS) up += ToInt(AppData::GetParabolaValue(HOP, HOP_TIME, frame_ % CYCLE - hop));
        const bool isFirstHalf = frame_ % CYCLE < CYCLE / 2;
        Draw_mayorSet(g, 38, top + 66 - (isFirstHalf ? up : 0), UserData::GetInstance().GetNowMayorData(), frame2_, facing_);
        if (companion_) DrawPerson(g, 72, top + 66 - (isFirstHalf ? 0 : up), companion_, 2, frame2_);
        // With a companion the bubble says that they are in consultation, otherwise it shows the
        // thought chosen in SetUp.
        AppData::Draw_fukidashi(g, LT(companion_ ? "相談中" : THOUGHTS[static_cast<std::size_t>(thought_)]), 53, top + 8);
    }
    void PaintCondition(Graphics& g, int y) const {
        const TownTenantDataCategory& category = AppData::GetInstance().townTenantDataCategory_[policyData_->townTenantCategory_];
        // The parts between the tabs fill <0>, <1> and <2> of the text below: the category, the
        // number of facilities needed and the number in town now. The order must match.
        const std::string condition = LT(category.name_) + "\t" + std::to_string(policyData_->typeValue2_) + "\t" +
                                      std::to_string(MapTown::GetTownTenantCategoryNum(category));
        AppData::DrawBox3(g, 11, y, 229, y + 22);
        DrawLabel(g, LT("条件：<0>系の施設<1>個(現在<2>)", condition), 120, y + 6, SC_WINDOW_BLACK, CENTERED, 200);
    }
    void PaintButtons(Graphics& g, int y) const {
        // In the order of Choices, because the loop index is compared with select_ and also picks
        // the label.
        static constexpr const char* LABELS[] = {"実行する", "実行しない"};
        for (int i = 0; i < CHOICES; ++i) {
            const int x = i == 0 ? 34 : 125;
            Draw_winSelectBox(g, x, y, 84, i == select_, GameView::VALUE_SELECT, i);
            DrawLabel(g, LABELS[i], x + 42, y + 5, SC_WINDOW_WHITE, CENTERED, 76);
            if (i == select_) DrawFinger(g, x + 85, y + 11);
        }
    }
};

} // namespace

MAKE_SCREEN(Petitions)
MAKE_SCREEN(PetitionCard)

} // namespace lumistra
