/*
 * Adds up the price of what a guest has taken, looks up shelves in that list, and draws how many
 * pieces to take next.
 */
#include "world/person/Wallet.h"

#include "world/RuleMath.h"
#include "world/shop/Shelf.h"
#include "world/tables/columns/Range.h"

#include <algorithm>

namespace lumistra {

int Wallet::GetBuyListPrice(bool includeLiquidation) const {
    int sum = 0;
    for (const BuyEntry& entry : buyList) {
        const bool isLeftOut = entry.isPaid == 1 && !includeLiquidation;
        if (!isLeftOut && entry.isFree != 1) sum += entry.price;
    }
    return sum;
}

bool Wallet::HasTakenFrom(const Shelf& shelf) const {
    return std::ranges::any_of(buyList, [&](const BuyEntry& entry) { return entry.shelfUid == shelf.uid_; });
}

int Wallet::DrawCount(int price, int limit) const {
    if (value < 1 || price < 1) return 1;
    // With 1000 to spend, price 100 and limit 5, the range is 2 to 5; with 100 to spend it is 1 to
    // 2.
    const int most = RuleMath::Clamp(value / price, 2, limit), least = std::max(most * 40 / 100, 1);
    return Range{least, most}.Draw();
}

} // namespace lumistra
