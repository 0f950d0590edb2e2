#pragma once
// What the table says about a policy of the mayor: what it changes, how long it takes, what it costs.

#include "core/Array.h"
#include "world/tables/columns/BaseData.h"
#include "world/tables/columns/TableRow.h"

#include <string>

namespace lumistra {

struct PolicyColumns : BaseData {
    static constexpr const char* TABLE = "policyData";
    static constexpr int FLAG_INIT = 1, FLAG_PRIPARE = 2, FLAG_ACTING = 4; // found from the start; the others are unused
    static constexpr int FLAG_MAYORCHANGE_CANCEL = 8;                      // ends with its mayor
    static constexpr int FLAG_ONLY_MYSTORECLERK_MAYOR = 16;                // only of a mayor who works for the player
    enum {
        TYPE_TENANT_ADD,
        TYPE_TENANT_SUB,
        TYPE_ATTENTION_ADD, // brings buildings that the player can place
        TYPE_FESTIVAL,
        TYPE_POPULATION_UP,
        TYPE_LANDPRICE_UP,
        TYPE_GUEST_WALLET_UP,
        TYPE_GUEST_ENERGY,
        TYPE_TOWNTENANTBUILD_SPEEDUP,
        TYPE_EXTENSION_TECHNOLOGY,
        TYPE_TAX_INCREASE,
        TYPE_TAX_CUT,
    };
    enum { POLICYTYPE_CONSTRUCTION, POLICYTYPE_CUSTOMER, POLICYTYPE_EVENT, POLICYTYPE_TAX, POLICYTYPE_MAX };
    enum { COSTTYPE_HEART, COSTTYPE_BUDGET };

    std::string name_;
    int type_ = 0;
    int typeValue1_ = 0, typeValue2_ = 0; // a technology: its rank; buildings that it takes
    int policyType_ = 0;                  // the field whose rank tells its strength
    int townTenant_ = 0;                  // -1: none
    int townTenantCategory_ = 0;
    ZippedPairs attractionGetTenant_;                     // what is attracted, and how many of it
    std::string eventName_;                               // of a festival
    int dispRank_ = 0;                                    // shown with festivals and attractions; others show the mayor's
    int pripareTime_ = 0, actingTime_ = 0, hideTime_ = 0; // hours; -1: for ever
    int costType_ = 0;
    Range cost_; // at the lowest and the highest rank
    int eventHoldDifficult_ = 0;
    int approvalRatingBonusRate_ = 0; // percent
    Array<int> approvalRatingValue_;  // change of the approval, without and with the month's bonus
    int attractionMax_ = 0;           // not offered to who has more of these buildings
    int xlsInitappearHp_ = 0;         // falls month by month; at 0 it is offered
    std::string explain_, explain2_;

    COLUMNS(id_, name_, type_, typeValue1_, typeValue2_, policyType_, townTenant_, townTenantCategory_, attractionGetTenant_,
            eventName_, dispRank_, pripareTime_, actingTime_, hideTime_, costType_, cost_, eventHoldDifficult_,
            approvalRatingBonusRate_, approvalRatingValue_, attractionMax_, xlsInitappearHp_, explain_, explain2_, flag_);
};

} // namespace lumistra
