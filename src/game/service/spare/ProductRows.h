#pragma once
// The rows of the game's own table of products, and the store's products that they mean.

#include "core/Ref.h"

#include <vector>

namespace lumistra {
class BillingData;
class BillingItem;

class ProductRows {
public:
    struct Row {
        Ptr<const BillingData> record; // none where the table is empty: then the store's products stand alone
        Ref<BillingItem> item;

        bool IsPurchased() const;
    };

    static bool CheckProduct(const BillingData& record, const Ref<BillingItem>& item); // the record means it
    static bool SearchNewMark(); // gives all records their item_; none of them carries a new mark
    // What the shop lists, in the table's order; what is bought comes last.
    static std::vector<Row> List(const std::vector<Ref<BillingItem>>& sales);
};

} // namespace lumistra
