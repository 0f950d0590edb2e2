#pragma once
// A product of the store that belongs to this game.

#include "core/Ref.h"
#include "services/SecureNumber.h"
#include "world/tables/columns/BillingColumns.h"

#include <string_view>

namespace lumistra {
class BillingItem;

class BillingData : public BillingColumns {
public:
    BillingData() = default;
    explicit BillingData(std::string_view line) { TableRow(line).Read(*this); }

    SecureNumber<int> purchased_; // not 0: bought
    Ref<BillingItem> item_;       // the store's product that the row means, once the shop has looked for it

    bool IsPurchased() const { return purchased_ != 0; }
    bool CheckProduct(std::string_view productId) const { // the store means this row
        return !productID_.empty() && productId.find(productID_) != productId.npos;
    }

    // Nothing asks for these yet.
    void Purchase() { purchased_ = 1; }
    bool CheckRank() const { return rank_ < 0; }
};

} // namespace lumistra
