/*
 * Joins the game's own table of products with the items that the store offers. A record and an
 * item belong together when the item's product id contains the record's, and every lookup here
 * goes through that one test. SearchNewMark writes the matches into the table itself, while List
 * builds rows for display and leaves the table alone.
 */
#include "game/service/spare/ProductRows.h"

#include "game/service/store/BillingManager.h"
#include "services/Log.h"
#include "world/AppData.h"
#include "world/tables/BillingData.h"

#include <algorithm>

namespace lumistra {

namespace {

// The first match in the order of the items wins; null when none matches.
Ref<BillingItem> Find(const BillingData& record, const std::vector<Ref<BillingItem>>& items) {
    const auto item = std::ranges::find_if(items, [&](const auto& each) { return ProductRows::CheckProduct(record, each); });
    return item == items.end() ? nullptr : *item;
}

} // namespace

bool ProductRows::Row::IsPurchased() const {
    return item->IsPurchased() || (record && record->IsPurchased());
}

bool ProductRows::CheckProduct(const BillingData& record, const Ref<BillingItem>& item) {
    if (!item) return false;
    Log::Info(item->GetProductId() + " " + record.productID_);
    // Part of the id is enough: the record "coin_100" matches the product "coin_100_base". An
    // empty record id is ruled out first, as it would be found in every product.
    return !record.productID_.empty() && item->GetProductId().find(record.productID_) != std::string::npos;
}

bool ProductRows::SearchNewMark() {
    const std::vector<Ref<BillingItem>> items = BillingManager::GetInstance()->GetSales();
    // A record without a match gets null, which also clears an item left from an earlier call.
    for (BillingData& record : AppData::GetInstance().tables.billingData_) record.item_ = Find(record, items);
    return false;
}

std::vector<ProductRows::Row> ProductRows::List(const std::vector<Ref<BillingItem>>& sales) {
    const Array<BillingData>& records = AppData::GetInstance().tables.billingData_;
    std::vector<Row> rows;
    if (records.IsEmpty())
        for (const Ref<BillingItem>& item : sales) rows.push_back({nullptr, item});
    // Rows point at the records inside the table, so they must not be used after the table has
    // been refilled.
    for (const BillingData& record : records) {
        if (const Ref<BillingItem> item = Find(record, sales))
            rows.push_back({&record, item});
        else
            Log::Info("[err product:" + record.productID_ + "]");
    }
    // False sorts before true, and a stable sort keeps the table's order within both groups: items
    // open, bought, open come out as first, third, second.
    std::ranges::stable_sort(rows, {}, [](const Row& row) { return row.item->IsPurchased(); });
    return rows;
}

} // namespace lumistra
