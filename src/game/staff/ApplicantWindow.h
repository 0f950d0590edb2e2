#pragma once
// What the list of applicants hands to the card of one of them.

#include "game/frame/SubForm.h"

#include <vector>

namespace lumistra {

// The card of somebody who wants to work here. Hired: it answers 0, and value1_ is the place in the list.
class ApplicantWindow : public SubForm {
public:
    std::vector<Ref<GuestData>> applicants_;
};

// A person twice as large, their stars above and their growth type below, on a bar that begins at barX.
void PaintFigure(Graphics& g, const Ref<GuestData>& person, int x, int y, int barX, int count);

} // namespace lumistra
