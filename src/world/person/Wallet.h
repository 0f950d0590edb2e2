#pragma once
// A guest's money, and what it has taken for it.

#include <vector>

namespace lumistra {

class Shelf;

struct BuyEntry { // saved in this order
    int shelfUid = 0;
    int price = 0; // of all its goods
    int goodsId = 0, count = 0;
    int isPaid = 0; // 1: was paid on the spot
    int isFree = 0; // 1: costs nothing
    bool operator==(const BuyEntry&) const = default;
};

struct Wallet {
    int initial = 0, money = 0;
    int value = 0; // what the guest still wants to spend
    std::vector<BuyEntry> buyList;

    int GetBuyListPrice(bool includeLiquidation) const; // with what was paid on the spot, or only what is left to pay
    int GetBuyNum() const { return static_cast<int>(buyList.size()); }
    bool HasTakenFrom(const Shelf& shelf) const;
    int DrawCount(int price, int limit) const; // of what is taken at once: about as much as the guest wants to spend
};

} // namespace lumistra
