#pragma once
// The flat JSON texts that the platform's store exchanges: single values are read from them, and short records written.

#include "core/Utf8.h"

#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

// A product as the platform's store knows it.
struct StoreProduct {
    enum Type { CONSUMABLE, NON_CONSUMABLE, SUBSCRIPTION };

    std::string id;
    int type = CONSUMABLE;
    std::string priceText, price, currency, title, description; // the price as the player reads it, and as a number
    OptText receipt;                                            // of the player's present order
};

class Json {
public:
    struct JsonParam {
        static constexpr const char *ORDER_ID = "orderId", *PACKAGE_NAME = "packageName", *PRODUCT_ID = "productId",
                                    *PURCHASE_TIME = "purchaseTime", *PURCHASE_STATE = "purchaseState",
                                    *DEVELOPER_PAYLOAD = "developerPayload", *TOKEN = "token", *PURCHASE_TOKEN = "purchaseToken",
                                    *SIGNATURE = "signature";
    };

    // The value behind the key and a colon: a text up to its next quote, or digits and points. None without the key.
    static OptText ReadValue(std::string_view json, std::string_view key, char sign = ':');
    static OptText ReadJSon(std::string_view json, std::string_view key); // an equals sign will do, too

    // A value that reads as a number becomes one. With a tag, a missing one is logged.
    static std::string Record(std::string_view key, const OptText& value, std::string_view tag = {});
    static std::string MakeJson(const std::vector<std::string>& members);

    static std::string GetDetailJson(const StoreProduct& product);
    static std::string AdjustJson(std::string_view receipt); // the purchase that lies in a receipt
    // Receipts of the other phone's store list several orders: the objects behind the key, without their braces, and the value of
    // one order.
    static std::vector<std::string> GetSplitReceipt(std::string_view json, std::string_view key);
    static OptText GetHostJson(std::string_view json, std::string_view orderId, std::string_view key);
    // Details, purchase and signature for whoever follows purchases; none when the receipt is of no product.
    static std::vector<OptText> GetSendTapJoy(std::string_view receipt, const std::vector<StoreProduct>& products);
};

} // namespace lumistra
