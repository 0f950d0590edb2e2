#pragma once
// The windows about building that must be told what they show. The caller pushes them.

#include "core/Ref.h"
#include "world/tables/Names.h"

#include <vector>

namespace lumistra {

// --- What there is to build, with what was chosen last
Ref<SubForm> MakeBuildWindow(int chosen); // a kind of object, by its row, or ShelfData::TENANTID_...
Ref<SubForm> MakeTenantList(Ptr<const TownTenantData> chosen);
Ref<SubForm> MakeUnlockObject(const Ref<Map>& shop, ShelfData& object);

// Answers which of the objects on one place is to be removed, moved or looked at; TYPE_SELECT_... tells what for.
Ref<SubForm> MakeStackedObjects(int type, const std::vector<Ptr<const ShelfData>>& objects);

// --- A new look for a shop
Ref<SubForm> MakeRemodelledParts(const Ref<Map>& shop);
Ref<SubForm> MakePartLooks(const Ref<Map>& shop, int part); // Map::LAYOUT_...
Ref<SubForm> MakeRemodelWork(const Ref<Map>& shop);

} // namespace lumistra
