#pragma once
// The windows about staff that must be told whom they are about. The caller pushes them.

#include "core/Ref.h"
#include "world/company/Training.h"
#include "world/tables/Names.h"

#include <vector>

namespace lumistra {

// --- The staff at work. A card has these tabs, and the others of the same place on its pages to the sides.
Ref<SubForm> MakeStaffMenu(const Ref<GuestData>& clerk, bool canFollow = true);
struct StaffCardPages {
    enum Page { ABILITIES, WORK, CAREER, EQUIPMENT, PAGES };
};
Ref<SubForm> MakeStaffCard(const Ref<GuestData>& clerk, StaffCardPages::Page tab = StaffCardPages::ABILITIES);
Ref<SubForm> MakeEquipmentList(const Ref<GuestData>& clerk, int slot);
Ref<SubForm> MakeStaffRoom(const Ref<Map>& shop, const Ref<Shelf>& room);

// --- They come and go. A card answers 0 once it has hired the one at its page_.
struct Candidates { // whom a card shows; tests ask it
    std::vector<Ref<GuestData>> applicants_;
};
Ref<SubForm> MakeApplicantCard(const std::vector<Ref<GuestData>>& applicants, int first);
Ref<SubForm> MakeRivalManagerCard(const Ref<GuestData>& manager);
Ref<SubForm> MakeApplicantName(const Ref<GuestData>& person);
Ref<SubForm> MakeFarewell(const Ref<GuestData>& clerk);

// --- Reports about all of them
Ref<SubForm> MakeRestResult(const ItemData& refreshment);
Ref<SubForm> MakeContentStaff(int points);
Ref<SubForm> MakeYearOfStaff(const Ref<GuestData>& best);
Ref<SubForm> MakeRaisedAbilities(const Ref<GuestData>& clerk, int before, int after, bool isGreat); // by contentment

// --- Training, from the carts to the points that it has brought
struct TrainingPlan {      // tests also ask the windows for theirs
    Ref<GuestData> clerk_; // who is trained
    Ptr<ItemData> gear_;   // or this thing to wear; then the clerk only pushes the carts
    Training training_;
};
Ref<SubForm> MakeTrainingCarts(const Ref<GuestData>& clerk, const Ptr<ItemData>& gear = nullptr);
Ref<SubForm> MakeTrainingQuestion(const TrainingPlan& plan);
Ref<SubForm> MakeTrainingScene(const TrainingPlan& plan);
Ref<SubForm> MakeTrainingPoints(const Ref<GuestData>& clerk, int levels);

} // namespace lumistra
