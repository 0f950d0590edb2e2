#pragma once
// How one of the staff gains experience, with every level that it brings.

#include "world/tables/Names.h"

namespace lumistra {

struct ClerkLevels {
    static void AddExp(GuestData& clerk, int exp);
};

} // namespace lumistra
