/*
 * Finds shops by index, passes the recount of town points on to each shop's plots, and ends what
 * has left the world.
 */
#include "world/World.h"

#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

namespace lumistra {

World::World() = default;
World::~World() = default;

const Ref<Map>& World::GetNowMap() const {
    return GetMap(UserData::GetInstance().camera.nowMapIndex_);
}
const Ref<Map>& World::GetMap(int mapIndex) const {
    // Static, because the caller gets a reference that must outlive this call.
    static const Ref<Map> none;
    if (maps_.empty()) return none;
    return maps_.at(mapIndex);
}

void World::Update_shopTownPoint() const {
    for (const Ref<Map>& map : maps_)
        if (map->store_) map->store_->Update_townPoint(map.Get());
}

void World::ReleaseDeparted() {
    // What ends may hold others that depart with it.
    const auto departed = std::move(departed_);
    // Emptied before the local list ends, so that whatever a destructor adds stays until the next
    // call.
    departed_.clear();
}

} // namespace lumistra
