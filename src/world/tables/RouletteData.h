#pragma once
// An outcome of the roulette on a lucky day.

#include "world/tables/columns/RouletteColumns.h"

#include <string_view>

namespace lumistra {

class RouletteData : public RouletteColumns {
public:
    RouletteData() = default;
    explicit RouletteData(std::string_view line);
};

} // namespace lumistra
