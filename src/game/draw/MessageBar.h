#pragma once
// The strip at the lower edge of a map: notices that come and go, and the help line of building.

#include "world/tables/Names.h"

#include <string_view>

namespace lumistra {

class PopupMessages;

void DrawPopupMessages(Graphics& g, const PopupMessages& popups, int bottom);
void DrawHelpMessage(Graphics& g, std::string_view text, int bottom);

} // namespace lumistra
