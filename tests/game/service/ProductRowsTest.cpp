/*
 * Lists three products as shop rows twice, first without a table and then with one, and compares
 * the order of their ids.
 */
#include "game/service/spare/ProductRows.h"

#include "game/service/store/BillingItem.h"
#include "world/AppData.h"
#include "world/tables/BillingData.h"

#include <gtest/gtest.h>

namespace lumistra::test {
namespace {

TEST(ProductRowsTest, TheShopListsWhatTheTableMeansAndWhatIsBoughtLast) {
    std::vector<Ref<BillingItem>> sales;
    for (const char* id : {"coin_100", "coin_300", "gem_5"})
        sales.push_back(New<BillingItem>(service_settings::Product{0, "", id, "", "", 0, ""}));
    const auto listed = [&] {
        std::vector<std::string> ids;
        for (const ProductRows::Row& row : ProductRows::List(sales)) ids.push_back(row.item->GetProductId());
        return ids;
    };
    EXPECT_EQ(listed(), (std::vector<std::string>{"coin_100", "coin_300", "gem_5"})) << "without a table all of them";

    Array<BillingData>& records = AppData::GetInstance().tables.billingData_;
    records = Array<BillingData>(4);
    // An entry stands for ids that begin with it: coin_3 brings coin_300 and coin_1 brings
    // coin_100, in the table's order.
    for (int i = 0; const char* id : {"gem", "coin_3", "COIN", "coin_1"}) records[i++].productID_ = id;
    // The table names gem first, so only the purchase can move gem_5 to the end.
    sales[2]->standing_.state = BillingItem::STATE_PURCHASED;
    EXPECT_EQ(listed(), (std::vector<std::string>{"coin_300", "coin_100", "gem_5"}));
}

} // namespace
} // namespace lumistra::test
