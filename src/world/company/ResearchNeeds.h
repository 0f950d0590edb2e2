#pragma once
// What a research takes before it begins: hearts for the items, and somebody who is not too tired.

#include "core/Ref.h"
#include "world/tables/Names.h"

#include <span>

namespace lumistra {

struct ResearchNeeds {
    static int HeartsFor(std::span<const Ptr<ItemData>> items);
    static bool IsTooTired(const GuestData& clerk);
    static int CoinsToRecover(const GuestData& clerk); // who is too tired can begin after that
};

} // namespace lumistra
