#pragma once
// A product of the store that belongs to this game.

#include "core/Ref.h"
#include "game/data/columns/BillingColumns.h"
#include "services/SecureNumber.h"

namespace lumistra {

class BillingItem;

class BillingData : public BillingColumns {
public:
    BillingData() = default;
    explicit BillingData(std::string_view line) { TableRow(line).Read(*this); }

    SecureNumber<int> purchased_; // not 0: bought
    Ref<BillingItem> item_;       // what the store says about it

    bool IsPurchased() const { return purchased_ != 0; }
    void Purchase() { purchased_ = 1; }
    bool CheckProduct(const BillingItem* item) const;
    static bool SearchNewMark(); // finds each row's item; no product is ever marked as new
    bool CheckRank() const { return rank_ < 0; }
};

} // namespace lumistra
