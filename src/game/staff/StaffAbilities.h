#pragma once
// What windows about staff have in common: how they show abilities, strength, contentment and prices.

#include "core/Ref.h"
#include "world/tables/Names.h"

#include <string>

namespace lumistra {

class StaffAbilities {
public:
    static constexpr int AbilityIn(int row) { return row + 1; } // in lists without the first one, which takes no points
    static void PaintStreet(Graphics& g, int top);              // behind somebody, with an edge
    // Below a window, in two lines: ranks of the abilities, and the kinds of work.
    static void PaintLines(Graphics& g, const GuestData& clerk, int y);
    static void PaintEnergy(Graphics& g, const GuestData& clerk, int right, int y);    // what is left of it
    static void PaintEnergyBar(Graphics& g, const GuestData& clerk, int right, int y); // the same above a bar
    // A meter from x on, at most this long, and the number in these digits, which ends at `right`.
    static void PaintSatisfaction(Graphics& g, const GuestData& clerk, int x, int y, int length, int right, int digits);
    // A row of a brown panel: an ability as a number, the rank of another value of it, as after a training, and what it gains.
    static void PaintParam(Graphics& g, int param, int y, int value, int ranked);
    static void PaintGain(Graphics& g, int y, int gain);
    static void PaintBonus(Graphics& g, int x, int y, int percent, int digits, int anchor);  // "+20%"
    static void PaintWorkMeter(Graphics& g, const GuestData& clerk, int work, int x, int y); // five marks
    static std::string PlaceAndName(const GuestData& clerk);                                 // for titles
    // What it takes to hire somebody, in coins; many come for nothing.
    static void PaintHirePrice(Graphics& g, const GuestData& person, int x, int y, int anchor);
};

} // namespace lumistra
