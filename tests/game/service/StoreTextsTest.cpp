// What the store's ids, gifts and receipts say.

#include "game/service/store/ApplyTask.h"
#include "game/service/store/Json.h"

#include <gtest/gtest.h>

namespace lumistra::test {
namespace {

TEST(StoreTextsTest, AnIdTellsWhatAProductGives) {
    struct Case {
        const char *id, *type;
        int value;
        OptText series;
        int number;
        bool isTest;
    };
    // The id is split at underscores: the type, then the value, where on counts as 1 and off,
    // other text or nothing as 0. In coin_300_pack_2 the last part is the number 2 and what stands
    // before it the series, while coin_100 belongs to no series and has -1.
    for (const Case& product :
         {Case{"coin_100", "coin", 100, {}, -1, false}, Case{"coin_on", "coin", 1, {}, -1, false},
          Case{"coin_off", "coin", 0, {}, -1, false}, Case{"coin_x", "coin", 0, {}, -1, false},
          Case{"coin", "coin", 0, {}, -1, false}, Case{"coin_100_case1", "coin", 100, {}, -1, false},
          Case{"x_base", "x", 0, {}, -1, true}, Case{"coin_300_pack_2", "coin", 300, "coin_300_pack", 2, false}}) {
        SCOPED_TRACE(product.id);
        const BillingItem item({.id = 3,
                                .flags = "11",
                                .productId = product.id,
                                .name = "",
                                .price = "",
                                .explanation = "",
                                .platforms = "ios|and"});
        EXPECT_EQ(item.GetProvisionType(), product.type);
        EXPECT_EQ(item.GetProvisionValue(), product.value);
        EXPECT_EQ(item.GetSeriesName(), product.series);
        EXPECT_EQ(item.GetSeriesNumber(), product.number);
        EXPECT_EQ(item.CheckTestProduct(), product.isTest);
        EXPECT_FALSE(item.Check(BillingItem::FLAG_NOTSALE));
    }
}

TEST(StoreTextsTest, ValuesAreReadFromReceipts) {
    const std::string receipt =
        R"({"Payload":"{\"orderId\":\"T-1\",\"productId\" : \"coin_100\",\"purchaseTime\":1700000000000,\"purchaseState\":0}"})";
    // The payload is a text within the JSON: its quotes lose their backslashes, and the spaces
    // around the colon after productId go.
    EXPECT_EQ(Json::AdjustJson(receipt),
              R"({"orderId":"T-1","productId":"coin_100","purchaseTime":1700000000000,"purchaseState":0})");
    // ReadJSon takes = in place of a colon, which ReadValue does not; a bare true gives ReadJSon
    // an empty text.
    EXPECT_EQ(Json::ReadJSon(R"({"a"="b"})", "a"), "b");
    EXPECT_EQ(Json::ReadValue(R"({"a"="b"})", "a"), std::nullopt);
    EXPECT_EQ(Json::ReadJSon(R"({"a":true})", "a"), "");
    const std::string list = R"({"in_app":[{"transaction_id":"1","x":"a"}, {"transaction_id":"2","x":"b"}]})";
    // The id picks the entry, so x is b from the second one and not the a that comes first.
    EXPECT_EQ(Json::GetHostJson(list, "2", "x"), "b");
    EXPECT_EQ(Json::GetHostJson(list, "3", "x"), std::nullopt);
}

TEST(StoreTextsTest, AMissingPriceIsNotZero) {
    const auto micros = [](const char* price) {
        StoreProduct product;
        product.price = price;
        return Json::ReadJSon(Json::GetDetailJson(product), "price_amount_micros");
    };
    // 1.50 times 1000000, with two decimals; without a price the text stays empty, so nobody takes
    // the product for free.
    EXPECT_EQ(micros("1.50"), "1500000.00");
    EXPECT_EQ(micros(""), "");
}

} // namespace
} // namespace lumistra::test
