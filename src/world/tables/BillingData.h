#pragma once
// A product of the store that belongs to this game.

#include "services/SecureNumber.h"
#include "world/tables/columns/BillingColumns.h"

#include <string_view>

namespace lumistra {

class BillingData : public BillingColumns {
public:
    BillingData() = default;
    explicit BillingData(std::string_view line) { TableRow(line).Read(*this); }

    SecureNumber<int> purchased_; // not 0: bought

    // Nothing asks for these yet.
    bool IsPurchased() const { return purchased_ != 0; }
    void Purchase() { purchased_ = 1; }
    bool CheckProduct(std::string_view productId) const { // the store means this row
        return !productID_.empty() && productId.find(productID_) != productId.npos;
    }
    bool CheckRank() const { return rank_ < 0; }
};

} // namespace lumistra
