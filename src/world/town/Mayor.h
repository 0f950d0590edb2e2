#pragma once
// The town's mayor, one of the player's managers or somebody else: his office and approval, how strong he is in each field, what
// he builds, and how the town as a whole is rated.

#include "core/Ref.h"
#include "world/tables/Names.h"
#include "world/tables/Places.h"

#include <string>
#include <vector>

namespace lumistra {

class Mayor {
public:
    struct Term { // saved in this order
        int state = 0, monthsLeft = 0, monthsInOffice = 0;
        int clerkUid = 0, candidateUid = 0, gender = 0, nameIndex = 0, face = 0, body = 0, strength = 0;
        int construction = 0, customers = 0, events = 0, tax = 0; // where a townsperson's strength lies
        int isClerk = 0;                                          // 1: one of the player's staff governs
        int budget = 0;                                           // that is left this year
        int approval = 0;                                         // percent
        int steadyMonths = 0;                                     // in which the approval does not fall
        int hadFullApproval = 0;                                  // in this term, which brings a present once
    };
    enum { MAYORPSTATE_TERM = 1, MAYORPSTATE_ELECTION_PRI }; // governs; the player has a candidate for the next month
    static constexpr int MAYOR_TENURE_MONTHNUM = 36, MAYOR_TENURE_MONTHNUM_INIT = 24;
    static const Term MAYORP_INIT;
    static constexpr const char* ELEMENT_NAME[] = {"生活", "商売", "工業", "建設", "環境", "資産", "人気", "埋蔵"}; // town points
    static constexpr const char* TOWNEVA_NAME[] = {"村", "街", "市", "都会", "大都市", "首都"};

    Term mayor_;
    int chTownPoint_buildNum_ = 0; // buildings that the mayor has decided on; nobody asks for it

    // --- Office
    // clerkUid: who governs, or with ELECTION_PRI who runs. -1 in gender, name, face or body asks for a random choice, in
    // strength for the one that the mayor has.
    void Set_mayorPData(int state, int term, int clerkUid, int gender = -1, int nameIndex = -1, int faceImg = -1,
                        int bodyImg = -1, int evaStrength = -1, bool mayorIsClerk = false);
    void GiveUpOffice(const GuestData& clerk); // and any candidacy
    void Update_mayorPRate();
    void Update_mayorPMonth();
    void Add_mayorApprovalRating(int add);
    void Update_mayorApprovalRating(); // each month

    // --- Person. For a mayor of the town the shared figure of windows, whose face this sets: draw it at once.
    Ref<GuestData> GetNowMayorData() const;
    std::string GetMayorName() const;
    int GetMayorLv() const; // of a townsperson a tenth of the strength
    int GetMayorParamEva(int policyType) const;
    int GetPolicyRank(int policyType) const { return GetRankIndex(GetMayorParamEva(policyType)); }
    int GetMayorBonus() const; // percent
    static constexpr int GetMayorCandidacyCost() { return 5000; }

    // --- Chances
    int GetAttractionSuccessRate(const TownTenantData& townTenantData) const;
    int GetEventHoldSuccessRate(const PolicyData& policyData) const;

    // --- Rating of the town
    static int GetPopulation();
    int GetCityParam() const;
    int GetCityTourismParam() const;
    int GetCityStarNum() const;
    static int GetRankIndex(int value);                 // of a rating up to 1000: 0 (F) to 6 (S)
    static int GetRankIndex_sumStore(int value);        // the same of the sum over all shops
    static int GetParamEva(int param, int most = 9999); // 0 to the most as 0 to 1000, rising quickly at first

    // --- Budget and construction
    bool ChPayMayorBudget(int value) const;
    void SubMayorBudget(int value);
    void AddMayorBudget(int value);
    TownMapData& GetTownMapData() const;
    void MayorAutoBuild(TownTenantDataCategory* category = nullptr);
    void MayorAutoBuildRoad();
    void SetBuildPlan();
    std::vector<MapchipTown*> GetTownMapchipTownList(int categoryId) const;
    bool IsChangeParkTownTenant(const TownTenantDataCategory* category, const MapchipTown& site) const;

private:
    Ref<GuestData> GetMayorClerk() const; // none while somebody else governs
    void BuildOnSite(const TownTenantDataCategory* category, TownTenantData& wanted, const MapchipTown& site);
    void ReplaceByPark(const TownTenantDataCategory* category);
};

inline constexpr Mayor::Term Mayor::MAYORP_INIT = {
    .face = 313, .construction = 30, .customers = 30, .events = 30, .tax = 30, .budget = 300, .approval = 15};

} // namespace lumistra
