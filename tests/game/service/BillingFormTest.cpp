/*
 * Checks which products the shop lists and in what order. A table row names products by the
 * beginning of their id, and the rows set the order, so coin_3 brings coin_300 before coin_100.
 * What is already bought moves to the end, here gem_5 although its row is first.
 */
#include "game/service/spare/BillingForm.h"

#include "game/service/store/BillingItem.h"
#include "world/AppData.h"
#include "world/tables/BillingData.h"

#include <gtest/gtest.h>

namespace lumistra::test {
namespace {

TEST(BillingFormTest, ListsWhatTheTableNamesAndWhatIsBoughtLast) {
    std::vector<Ref<BillingItem>> sales;
    for (const char* id : {"coin_100", "coin_300", "gem_5", "town"})
        sales.push_back(New<BillingItem>(service_settings::Product{0, "", id, "", "", 0, ""}));
    sales[2]->standing_.state = BillingItem::STATE_PURCHASED;
    // Replaces the table in the app data itself; its 4 rows match the 4 names below.
    Array<BillingData>& table = AppData::GetInstance().tables.billingData_ = Array<BillingData>(4);
    for (int i = 0; const char* id : {"gem", "coin_3", "COIN", "coin_1"}) table[i++].productID_ = id;
    std::vector<std::string> listed;
    for (const Ptr<BillingData> row : BillingForm::UpdateExShopList(sales)) listed.push_back(row->item_->GetProductId());
    // No row names town, so it is left out, and COIN adds no entry.
    EXPECT_EQ(listed, (std::vector<std::string>{"coin_300", "coin_100", "gem_5"}));
}

} // namespace
} // namespace lumistra::test
