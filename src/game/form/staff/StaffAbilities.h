#pragma once
// What one of the staff can do and wants to do, in two lines below a window: ranks of the parameters, and the kinds of work.

#include "core/Ref.h"
#include "game/data/Names.h"

namespace lumistra {

class StaffAbilities {
public:
    static void PaintLines(Graphics& g, const GuestData& clerk, int y);
    static void PaintEnergy(Graphics& g, const GuestData& clerk, int right, int y);          // what is left of it
    static void PaintWorkMeter(Graphics& g, const GuestData& clerk, int work, int x, int y); // five marks
};

} // namespace lumistra
