#pragma once
// What the shops pay each month: the upkeep of their objects, wages, and materials for their kitchens.

namespace lumistra {

struct MonthlyBills {
    static void PayRunningCosts();
    static void RestockMaterials(); // twice a month
};

} // namespace lumistra
