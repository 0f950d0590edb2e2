#pragma once
// Whatever guests use or buy gets better, at most by one level at a time: all objects of a kind, and all goods of a kind.

#include "core/Ref.h"
#include "world/AppData.h"
#include "world/person/Human.h"
#include "world/shop/Group.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/ShelfData.h"

#include <algorithm>

namespace lumistra {

// `uses` is the kind's own counter; each of the user's party counts. Where the player looks on, a bubble at each object concerned
// shows the old level give way to the next. At the highest level the bubble still comes, though the level stays.
void CountUse(auto& kind, int& uses, int needed, const Human& user, const auto& concerns) {
    AppData& game = AppData::GetInstance();
    uses += static_cast<int>(user.group_->sub_.size());
    if (uses < needed) return;
    if (const Ref<Map>& shown = game.world.GetNowMap(); shown && user.map_ == shown.Get())
        for (const Ref<Shelf>& shelf : shown->shelfList_)
            if (concerns(*shelf)) shelf->RegistFukidashi(Shelf::FUKIDASHIID_LVUP, kind.lv_, 0);
    uses -= needed;
    kind.LvUp(1);
    for (const Ref<Map>& map : game.world.maps_)
        if (std::ranges::any_of(map->shelfList_.Elements(), [&](const Ref<Shelf>& shelf) { return concerns(*shelf); }))
            ShelfData::Update_shelfSurroundEff(*map); // the neighbours profit, too
    // LvUp has done so, too, but before the neighbours profited.
    game.world.Update_shopTownPoint();
}

} // namespace lumistra
