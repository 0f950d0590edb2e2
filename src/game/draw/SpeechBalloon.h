#pragma once
// The small balloons in which people and some objects of a shop speak. The tip of the tail is 20 pixels below the given place.

#include "core/Ref.h"
#include "world/tables/Names.h"

#include <string_view>

namespace lumistra {

void DrawBalloon(Graphics& g, int x, int y, std::string_view text, bool isTrouble = false); // a literal: the text is not copied
void DrawBubble(Graphics& g, int x, int y, int kind, int index); // one of the texts of a kind of bubble, CF_ID_...
void DrawRoomBalloon(Graphics& g, int x, int y, const Ref<GuestData>& clerk);
void DrawCookBalloon(Graphics& g, int x, int y, const ShelfData& type);
bool IsCookIcon(int setIcon); // one of those that the balloon of a kitchen shows

} // namespace lumistra
