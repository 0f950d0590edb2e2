#pragma once
// A prize that a better rank of the shop brings.

#include "world/tables/columns/RankUpPrizeColumns.h"

#include <string_view>

namespace lumistra {

class RankUpPrizeData : public RankUpPrizeColumns {
public:
    RankUpPrizeData() = default;
    explicit RankUpPrizeData(std::string_view line) { TableRow(line).Read(*this); }

    void Init() { new_ = false; }
    void NewGame() { Init(); }
};

} // namespace lumistra
