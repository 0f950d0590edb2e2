#pragma once
// What windows tell of a kind of guest: what it likes, to which shops it comes, and the shop that it likes best.

#include "game/frame/WindowTools.h"
#include "game/guests/GuestWindows.h"

#include <string>

namespace lumistra {

class GuestFacts : public WindowTools {
public:
    static int Liking(int rate);                                                    // not, somewhat, much: 0 to 2
    static void DrawPreferences(Graphics& g, int x, int y, const GuestData& guest); // meals, shopping, amusement
    static void DrawShops(Graphics& g, int x, int y, GuestData& guest, int unlit);  // lit where the guest comes
    static std::string FavoriteShop(const GuestData& guest);
    static GuestKinds HaveCome();                                       // all kinds that the player has seen in the shops
    static constexpr int UNLIT_LIGHT = 0xEBE9E4, UNLIT_DARK = 0x736440; // below lists, and on cards and rows
};

} // namespace lumistra
