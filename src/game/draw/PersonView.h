#pragma once
// Five substitutes that show a person in windows.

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

    // Dresses a substitute, or anybody else, for one drawing. This animeIndex shows; that of the functions below has no effect.
    static void SetDispPlayerData(int seb, const Ref<GuestData>& guestData, int animeIndex, int direct, int updateCnt,
                                  int scale = 100, const Ref<Human>& human = dispHuman_[0], int lift = 0);
    static void DrawDispPlayer(Graphics& g, int x, int y, int animeIndex = 0, int dispHumanIndex = 0);
    static void DrawDispPlayerHead(Graphics& g, int x, int y, int animeIndex = 0, int dispHumanIndex = 0);
    static void DrawDispPlayerZSort(Graphics& g, int x, int y, int dispHumanIndex); // unused

private:
    static void DrawProxy(Graphics& g, int x, int y, int index, bool isOnlyHead);
};

} // namespace lumistra
