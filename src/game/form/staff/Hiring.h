#pragma once
// What the list of applicants hands to the card of one of them, and what hiring costs.

#include "game/form/frame/SubForm.h"

#include <vector>

namespace lumistra {

// The card of somebody who wants to work here. Hired: it answers 0, and value1_ is the place in the list.
class ApplicantWindow : public SubForm {
public:
    std::vector<Ref<GuestData>> applicants_;
};

// In coins, for an applicant (TYPE_CLERK_EMPLOY3) or the manager of a rival.
int GetEmployCoinNum(int type, const GuestData& clerk);

// A person twice as large, their stars above and their growth type below, on a bar that begins at barX.
void PaintFigure(Graphics& g, const Ref<GuestData>& person, int x, int y, int barX, int count);

} // namespace lumistra
