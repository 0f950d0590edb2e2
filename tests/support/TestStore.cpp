/*
 * Plays a shop plugin by putting native methods under the name plugin.Store. Purchases change the
 * books in open and leave events behind, which the program fetches with takeEvents; opening the
 * store tells of the unfinished orders again. An order leaves the books when finish is called with
 * its receipt.
 */
#include "tests/support/TestStore.h"

#include "engine/NativeClass.h"

#include <utility>

namespace lumistra::test {

using engine::NativeArguments;
using engine::NativeValue;

// The member sold is initialised after open, so it counts the orders handed over: with two of them
// the next sale gets number 3.
TestStore::TestStore(std::vector<std::string> products, std::vector<Order> orders)
    : products(std::move(products)), open(std::move(orders)), sold(static_cast<int>(open.size())) {
    const auto text = [](NativeArguments arguments) { return std::get<std::string>(arguments[0]); };
    engine::NativeClass::Define("plugin.Store")
        .Method("open",
                [this](NativeArguments) {
                    Tell("opened", {}, {});
                    for (const Order& order : open) Tell("bought", order.product, order.receipt);
                    return NativeValue();
                })
        .Method("takeEvents", [this](NativeArguments) { return NativeValue(std::exchange(events_, {})); })
        .Method("getProducts",
                [this](NativeArguments) {
                    std::vector<OptText> texts;
                    for (const std::string& product : this->products)
                        texts.insert(texts.end(), {product, "0", "¥120", "120", "JPY", product, "for a test", {}});
                    // Eight entries make up a product; the last one has no text.
                    return NativeValue(texts);
                })
        .Method("buy",
                [this, text](NativeArguments arguments) {
                    Sell(text(arguments));
                    return NativeValue();
                })
        .Method("finish", [this, text](NativeArguments arguments) {
            Finish(text(arguments));
            return NativeValue();
        });
}

TestStore::~TestStore() {
    // The methods hold a pointer to this store, which would dangle after it.
    engine::NativeClass::Define("plugin.Store"); // without methods
}

std::string TestStore::ReceiptOf(const std::string& product, int number) {
    const std::string order = std::to_string(number);
    return R"({"orderId":"T-)" + order + R"(","packageName":"test","productId":")" + product +
           R"(","purchaseTime":1700000000000,"purchaseState":0,"purchaseToken":"t-)" + order + R"(","signature":"s"})";
}

void TestStore::Tell(const std::string& kind, const OptText& product, const OptText& text) {
    events_.insert(events_.end(), {kind, product, text});
}

void TestStore::Sell(const std::string& product) {
    // A refusal leaves the books and sold as they are, so onChange stays silent and no receipt
    // number is used up.
    if (refuses) return Tell("failed", product, "UserCancelled");
    Change([&] { open.push_back({product, ReceiptOf(product, ++sold)}); });
    Tell("bought", product, open.back().receipt);
}

// An unknown receipt removes nothing, yet onChange still runs before and after.
void TestStore::Finish(const std::string& receipt) {
    Change([&] { std::erase_if(open, [&](const Order& order) { return order.receipt == receipt; }); });
}

void TestStore::Change(const std::function<void()>& change) {
    if (onChange) onChange();
    change();
    if (onChange) onChange();
}

} // namespace lumistra::test
