#pragma once
// Kinds of guests that come for the first time, as one window hands them to the next.

#include "core/Ref.h"
#include "world/tables/Names.h"

#include <vector>

namespace lumistra {

struct NewGuests {
    std::vector<Ref<GuestData>> newGuests_;
};

} // namespace lumistra
