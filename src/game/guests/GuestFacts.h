#pragma once
// What windows tell of a kind of guest: what it likes, to which shops it comes, and the shop that it likes best.

#include "core/Ref.h"
#include "game/frame/WindowTools.h"

#include <string>
#include <vector>

namespace lumistra {

class GuestFacts : public WindowTools {
public:
    static int Liking(int rate);                                                    // not, somewhat, much: 0 to 2
    static void DrawPreferences(Graphics& g, int x, int y, const GuestData& guest); // meals, shopping, amusement
    static void DrawShops(Graphics& g, int x, int y, GuestData& guest, int unlit);  // lit where the guest comes
    static std::string FavoriteShop(const GuestData& guest);
    static std::vector<Ref<GuestData>> HaveCome(); // all kinds that the player has seen in the shops
    static constexpr int SHOPS_UNLIT = 0xEBE9E4, SHOPS_DARK = 0x736440;
};

} // namespace lumistra
