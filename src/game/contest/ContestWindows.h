#pragma once
// The way into a contest, from the list of contests to the stage. The caller pushes each window, which answers 0 once a contest
// is over.

#include "core/Ref.h"
#include "world/tables/Names.h"

namespace lumistra {

struct ContestStep { // what the windows on the way into a contest have in common
    ContestData& contest_;
};

Ref<SubForm> MakeContestList(int joinType); // ContestData::JOINTYPE_...
Ref<SubForm> MakeContestClerk(ContestData& contest);
Ref<SubForm> MakeContestShop(ContestData& contest);
Ref<SubForm> MakeContestGoods(ContestData& contest, StoreFormData& form);
Ref<SubForm> MakeContestShow(ContestData& contest, const Ref<GuestData>& clerk);
Ref<SubForm> MakeContestShow(ContestData& contest, GoodsData& goods);

} // namespace lumistra
