#pragma once
// Opening hours that the player can choose for the shops.

#include "world/tables/FoundRow.h"
#include "world/tables/columns/OpeningHoursColumns.h"

#include <string>

namespace lumistra {

class OpeningHoursData : public FoundRow<OpeningHoursColumns, OpeningHoursData> {
public:
    static constexpr int NEVER_CLOSES = -1; // Company::Figures::closes of shops that are open all day

    using FoundRow::FoundRow;

    static bool IsExistNew();
    static void ForgetNew();
    bool NeverCloses() const;
    std::string GetOpeningHourStr() const; // "9:00〜20:00"
};

} // namespace lumistra
