#pragma once
// The windows about the objects of a shop and what lies on them that must be told what they show. The caller pushes them.

#include "core/Ref.h"
#include "world/tables/Names.h"

namespace lumistra {

// --- An object of the shop, or a kind that is not placed yet
Ref<SubForm> MakeShelfCard(const Ref<Map>& shop, const Ref<Shelf>& object);
Ref<SubForm> MakeShelfCard(const Ref<Map>& shop, const ShelfData& kind);

// --- What it shows or keeps; without an object, the one that is about to be built
Ref<SubForm> MakeGoodsChange(const Ref<Map>& shop, const Ref<Shelf>& rack);
Ref<SubForm> MakeGoodsForNewShelf(const Ref<Map>& shop, const ShelfData& kind);
Ref<SubForm> MakeMaterialList(const Ref<Map>& shop, const Ref<Shelf>& larder = nullptr);

// --- Others
Ref<SubForm> MakeAllGoods(StoreFormData& form);
Ref<SubForm> MakeAdmissionPrice(const Ref<Map>& shop);

} // namespace lumistra
