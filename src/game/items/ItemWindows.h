#pragma once
// The windows about items that must be told which item, or for whom. The caller pushes them.

#include "core/Ref.h"
#include "world/tables/Names.h"

namespace lumistra {

struct TreasureBox;

// --- Who of the staff gets an item
Ref<SubForm> MakeEquip(ItemData& gear);
Ref<SubForm> MakeStrengthen(ItemData& item);
Ref<SubForm> MakeNewCareer(ItemData& book);
Ref<SubForm> MakeCareerPreview(const Ref<GuestData>& clerk, ItemData& book); // answers 0 once it is agreed
Ref<SubForm> MakeItemScene(const Ref<GuestData>& clerk, ItemData& item);

Ref<SubForm> MakeItemCounter(int counter); // of ItemTrade

// --- Whether to spend coins where strength is short. They answer 0 once it is paid.
Ref<SubForm> MakeTreasureQuestion(const TreasureBox& box);
Ref<SubForm> MakeRecoveryQuestion(const Ref<GuestData>& researcher);

} // namespace lumistra
