#pragma once
// A policy of the mayor. It is prepared, acts for a while and is offered again later.

#include "core/Ref.h"
#include "world/tables/FoundRow.h"
#include "world/tables/Names.h"
#include "world/tables/columns/PolicyColumns.h"

#include <string>
#include <string_view>

namespace lumistra {

class PolicyData : public FoundRow<PolicyColumns, PolicyData> {
public:
    enum { STATE_UNFINDED, STATE_FINDED, STATE_PRIPARE, STATE_ACTING, STATE_FINISH, STATE_HIDE };
    enum { POLICYRANK_F, POLICYRANK_E, POLICYRANK_D, POLICYRANK_C, POLICYRANK_B, POLICYRANK_A, POLICYRANK_S };
    enum {
        POLICYVALUEID_TOWNBUILD_NUM,
        POLICYVALUEID_TOWNBUILD_DEMAND,
        POLICYVALUEID_TOWNBUILD_DEMAND_SUB,
        POLICYVALUEID_FESTIVAL_SUCCESSRATE,
        POLICYVALUEID_GUEST_WALLET_UP,
        POLICYVALUEID_BUILD_SPEED_UP,
        POLICYVALUEID_TAX_INCREASE_TAXUP,
        POLICYVALUEID_TAX_INCREASE_WALLETDOWN,
        POLICYVALUEID_TAX_CUT_TAXDOWN,
        POLICYVALUEID_TAX_CUT_WALLETUP,
        POLICYVALUEID_UP_POPULAR,
        POLICYVALUEID_UP_LANDP,
        POLICYVALUEID_ENERGY_INITFEVER, // draws
        POLICYVALUEID_ENERGY_ADDRUNRATE,
    };

    // The policies that rules ask for
    inline static Ptr<PolicyData> data_popularUp, data_landPUp, data_walletUp, data_energyUp, data_townTenantBuildSppedUp,
        data_taxIncrease, data_taxCut;

    PolicyData() = default;
    explicit PolicyData(std::string_view line) : FoundRow(line) { Init(); }

    int hourCnt_ = 0;                    // in the state
    bool isApprovalRatingBonus_ = false; // this month a petition changes the approval by the second approvalRatingValue_
    int actCnt_ = 0;
    int appearHp_ = 0;    // is offered when it is down to 0
    bool seeNew_ = false; // the player has seen this mayor's offer, which is not marked as new again

    void Init();
    void ChangeState(int state);

    int GetPolicyRank() const;
    // The category's percentage of all that the mayor wants to build, if he wants it this much. Ends demands below 0.
    static int GetTownBuildRate(const TownTenantDataCategory& townTenantDataCateogry, int buildDemand);
    static void Update_approvalRatingBonus();
    static bool IsExistNewMarkAll();

    // --- A petition to the mayor (town/Petitions.cpp)
    int GetPolicyCost() const;
    int GetPolicyValue(int rankIndex, int policyValueId) const;
    int GetPolicyValue(int policyValueId) const { return GetPolicyValue(GetPolicyRank(), policyValueId); }
    bool IsBusy() const { return state_ == STATE_PRIPARE || state_ == STATE_ACTING; }
    void ForgetNew(); // the player has seen it
    bool CanPay() const;
    bool CarryOut();                    // pays and begins; false: the secretary has told why not
    std::string GetExplanation() const; // with the values of its rank

    void Proc_pripareTimeFinish();
    void CelebrateFestival(); // it has been announced: fame, and people who come for it
    void Proc_actingTimeFinish();
    bool ChMayorRoomPolicyListUp() const; // the mayor's office offers it

    static void SavedFields(auto& io, auto& self) {
        io.Short(self.state_), io.Bool(self.new_), io.Short(self.hourCnt_), io.Bool(self.isApprovalRatingBonus_);
        io.Short(self.actCnt_), io.Short(self.appearHp_), io.Bool(self.seeNew_);
    }

private:
    bool Pay();
    void Begin();
    void HoldFestival();
    void ReceiveTenants();
};

} // namespace lumistra
