#pragma once
// What the table says about a product of the store.

#include "world/tables/columns/BaseData.h"
#include "world/tables/columns/TableRow.h"

#include <string>

namespace lumistra {

struct BillingColumns : BaseData {
    static constexpr const char* TABLE = "billingData";

    std::string name_, typeName_, explain_;
    std::string productID_; // part of the id that the store has for the product
    int rank_ = 0;          // not used yet
    int thumbnail_ = 0, eventIcon_ = 0;
    Script execsScript_;

    COLUMNS(id_, name_, typeName_, explain_, productID_, rank_, thumbnail_, eventIcon_, execsScript_, flag_);
};

} // namespace lumistra
