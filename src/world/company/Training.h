#pragma once
// Training with items: they are loaded into carts, and those that go well after each other teach more. The windows show it;
// these are the rules. Who can be chosen: src/game/staff/TrainingChoice.cpp.

#include "core/Ref.h"
#include "world/tables/Names.h"

#include <cstdint>
#include <vector>

namespace lumistra {

class Training {
public:
    struct Load {
        Ptr<ItemData> item;
        int cart;
        int combo;      // how many items have gone well in a row
        int bonus;      // percent, after this item
        int evaluation; // ItemData::CLERKPUPITEM_EVA_...
    };
    static constexpr int CARTS = 5, NO_BONUS = 100;

    Training() = default;
    Training(Ref<GuestData> pusher, int level) : pusher_(std::move(pusher)), level_(level) {}

    const std::vector<Load>& Loads() const { return loads_; }
    int Cart() const { return cart_; }
    int Combo() const { return loads_.empty() ? 0 : loads_.back().combo; }
    int Bonus() const { return loads_.empty() ? NO_BONUS : loads_.back().bonus; }
    bool Admits(int size) const { return Admits(cart_, size); } // items of a size, their clerkPupType_
    static bool Admits(int cart, int size);
    bool IsCartEmpty() const { return loads_.empty() || loads_.back().cart != cart_; }
    std::int64_t Cost() const;               // of the items and carts
    std::int64_t Experience() const;         // without the bonus
    static int Experience(const Load& load); // the same of one item

    int Evaluate(const ItemData& item) const; // if it came next
    int EvaluateSize(int size) const;         // the same for items of a size, without those that suit each other
    static int Help(int quality);             // of a room or the town: percent that a good item gains
    int LeftOf(const ItemData& item) const;   // in the player's stock, which stays whole until all is paid
    void Add(ItemData& item);
    void NextCart() { ++cart_; }
    bool StepBack();  // one item or cart; false: there was nothing left
    bool Pay() const; // and use up the items; false: the player cannot, and was told so

private:
    Ref<GuestData> pusher_; // of the carts: who is trained, or a colleague when it is a thing to wear
    int level_ = 1;
    int cart_ = 0;
    std::vector<Load> loads_;
};

} // namespace lumistra
