#pragma once
// The windows of research that must be told what it is about. The caller pushes them.

#include "core/Ref.h"
#include "world/tables/Names.h"

#include <vector>

namespace lumistra {

// What the player has decided so far; each window hands it on to the next one.
struct ResearchPlan {
    Ptr<StoreFormData> form_;
    Ptr<GoodsData> goods_;
    Ref<GuestData> researcher_;
    std::vector<Ptr<ItemData>> chosen_; // in this order
};
Ref<SubForm> MakeResearchGoods(StoreFormData& form);
Ref<SubForm> MakeResearcher(const ResearchPlan& plan);
Ref<SubForm> MakeResearchItems(const ResearchPlan& plan);
Ref<SubForm> MakeResearchQuestion(const ResearchPlan& plan); // answers 0 if the player agrees to the cost

Ref<SubForm> MakeResearchResult(StoreFormData& form, int experience);
Ref<SubForm> MakeNewGoods(GoodsData& goods, const Ref<GuestData>& researcher, const Ptr<GoodsCombiData>& recipe = nullptr);

Ref<SubForm> MakeRecipesOfResearch(); // the dictionary, at the page where research has left it

} // namespace lumistra
