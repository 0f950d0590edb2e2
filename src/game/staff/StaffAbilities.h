#pragma once
// What one of the staff can do and wants to do, in two lines below a window: ranks of the parameters, and the kinds of work.

#include "core/Ref.h"
#include "world/tables/Names.h"

#include <string>

namespace lumistra {

class StaffAbilities {
public:
    static void PaintLines(Graphics& g, const GuestData& clerk, int y);
    static void PaintEnergy(Graphics& g, const GuestData& clerk, int right, int y);    // what is left of it
    static void PaintEnergyBar(Graphics& g, const GuestData& clerk, int right, int y); // the same above a bar
    // A meter and, where it ends at `right`, the number in these digits.
    static void PaintSatisfaction(Graphics& g, const GuestData& clerk, int x, int y, int length, int right, int digits);
    // A row of a brown panel: what one is good at and, beside it, by how much that has risen.
    static void PaintParam(Graphics& g, int param, int y, int value, int ranked);
    static void PaintGain(Graphics& g, int y, int gain);
    static void PaintBonus(Graphics& g, int x, int y, int percent, int digits, int anchor);  // "+20%"
    static void PaintWorkMeter(Graphics& g, const GuestData& clerk, int work, int x, int y); // five marks
    static std::string PlaceAndName(const GuestData& clerk);                                 // for titles
    // What it takes to hire somebody, in coins; many come for nothing.
    static void PaintHirePrice(Graphics& g, const GuestData& person, int x, int y, int anchor);
};

} // namespace lumistra
