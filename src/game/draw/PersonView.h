#pragma once
// Persons on screen outside their own drawing: the pass that draws everyone of a shop, and five substitutes that show a person in
// windows.

#include "core/Ref.h"
#include "world/tables/Names.h"
#include "world/tables/Places.h"

#include <array>

namespace lumistra {

class PersonView {
public:
    static constexpr int DISPHUMAN_MAX = 5;
    inline static std::array<Ref<Human>, DISPHUMAN_MAX> dispHuman_;
    static void CreateDispHuman(); // once a run

    static void Draw(Graphics& g, Map& map); // people and things on the floor, into the draw list

    // Dresses a substitute; one use only.
    static void SetDispPlayerData(int seb, const Ref<GuestData>& guestData, int animeIndex, int direct, int updateCnt,
                                  int scale = 100, int dispHumanIndex = 0);
    static void DrawDispPlayer(Graphics& g, int x, int y, int animeIndex = 0, int dispHumanIndex = 0);
    static void DrawDispPlayerHead(Graphics& g, int x, int y, int animeIndex = 0, int dispHumanIndex = 0);
    static void DrawDispPlayerZSort(Graphics& g, int x, int y, int dispHumanIndex);

private:
    static void DrawProxy(Graphics& g, int x, int y, int index, bool isOnlyHead);
};

} // namespace lumistra
