#pragma once
// The places of the game: the player's shops and the town with its tiles. What has left the world waits here until the next
// step, so that nothing ends while somebody still works with it.

#include "core/Ref.h"
#include "world/tables/Grid.h"
#include "world/tables/Names.h"

#include <memory>
#include <vector>

namespace lumistra {

class World {
public:
    World();
    ~World();

    std::vector<Ref<Map>> maps_; // the player's shops, by shop index
    Ref<MapTown> mapTown_;
    Grid<MapchipTown> mapchipTown_; // [y][x]

    const Ref<Map>& GetNowMap() const;          // the shop that is played; none while there is no shop
    const Ref<Map>& GetMap(int mapIndex) const; // none while there is no shop

    // Something has become better everywhere: the plots of all shops count their town points anew.
    void Update_shopTownPoint() const;

    // Keeps what was taken off the world's lists alive until the next step begins.
    template <class T>
    void KeepDeparted(const Ref<T>& object) {
        if (object) departed_.push_back(object.Shared());
    }
    void ReleaseDeparted();

private:
    std::vector<std::shared_ptr<const void>> departed_;
};

} // namespace lumistra
