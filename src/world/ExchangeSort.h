#pragma once
// The order in which all rules of the game sort. It decides between equals, so no other sort gives the same towns and shops.

#include <cstddef>
#include <iterator>
#include <utility>

namespace lumistra {

// For each place the later elements compete, from the last one down; only one that is strictly better moves up.
void ExchangeSort(auto& list, auto isBetter) {
    for (std::size_t place = 0; place < std::size(list); ++place)
        for (std::size_t later = std::size(list); --later > place;)
            if (isBetter(list[later], list[place])) std::swap(list[later], list[place]);
}

} // namespace lumistra
