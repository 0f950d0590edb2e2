#pragma once
// Stands in for the offer wall's own library: it has coins to give, and may fail to give them up.

#include "core/Utf8.h"
#include "game/service/Tapjoy.h"

#include <string_view>

namespace lumistra::test {

struct OfferWallStandIn : OfferWallLibrary {
    void Connect(std::string_view, OnConnected onConnected) override { onConnected(true); }
    void ShowContent(std::string_view, OnContent onContent) override { onContent(true, true); }
    void GetBalance(OnBalance onBalance) override { onBalance(balance); }
    void Spend(int amount, OnSpent onSpent) override {
        if (!isBroken) balance -= amount;
        onSpent(!isBroken);
    }
    void TrackSubscription(std::string_view, std::string_view, std::string_view) override {}
    void TrackPurchase(const OptText&, const OptText&, const OptText&) override {}

    int balance = 30;
    bool isBroken = true;
};

} // namespace lumistra::test
