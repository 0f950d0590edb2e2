#pragma once
// A platform's store for a test. Its books outlive the program: an order stays open until the program has finished it, and comes
// again whenever the store is opened.
//
//     TestStore store({"coin_100"});
//     ... the program buys "coin_100" ...
//     EXPECT_TRUE(store.open.empty());

#include "core/Utf8.h"

#include <functional>
#include <string>
#include <vector>

namespace lumistra::test {

class TestStore {
public:
    struct Order {
        std::string product, receipt;
    };

    explicit TestStore(std::vector<std::string> products, std::vector<Order> orders = {});
    ~TestStore();
    TestStore(const TestStore&) = delete;

    static std::string ReceiptOf(const std::string& product, int number); // orders are called T-1, T-2, ...

    void Sell(const std::string& product); // also without being asked

    bool refuses = false;
    std::vector<std::string> products; // that it knows
    std::vector<Order> open;           // paid and not finished
    int sold = 0;
    std::function<void()> onChange; // of the books, before and after

private:
    void Tell(const std::string& kind, const OptText& product, const OptText& text);
    void Finish(const std::string& receipt);
    void Change(const std::function<void()>& change);

    std::vector<OptText> events_; // in threes: the kind, a product, a text
};

} // namespace lumistra::test
