/*
 * Manages the player's staff, from the crew of a new game to clerks employed later. clerkDataList_
 * holds everybody, and map_ of a clerk tells the shop, with null for those in the waiting room;
 * shopWorkMapIndex_ repeats that shop as an index and has to be kept in step. SetInitClerk builds
 * the first crew, dresses the hero and hires a helper through EmployClerk. The rest reports where
 * a clerk belongs, announces rises in satisfaction, and lets a manager with a remembered face turn
 * up once there is room.
 */
#include "world/company/Staff.h"

#include "world/AppData.h"
#include "world/Chance.h"
#include "world/Uids.h"
#include "world/UserData.h"
#include "world/Words.h"
#include "world/company/Workplaces.h"
#include "world/events/Stage.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/TrophyData.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr int APPEAR_WAIT = 30; // between two people who begin their work

// What the hero of an earlier play brings along.
void TakeOverCareer(GuestData& clerk, const GuestData& before) {
    // Level, experience, gains and equipment must come over together, since a level without the
    // gains that belong to it would not fit the parameters.
    clerk.lv_ = before.lv_;
    clerk.exp_ = before.exp_;
    clerk.expTotal_ = before.expTotal_;
    clerk.lvUpAddP_ = before.lvUpAddP_;
    clerk.bonusP_ = before.bonusP_;
    clerk.bonusPElse_ = before.bonusPElse_;
    clerk.equip_ = before.equip_;
}

void GiveFreeRoom(const Map& map, const Ref<GuestData>& clerk) {
    // The first free clerk room is given away and ends the search. If all are taken, the clerk
    // simply has none.
    for (const Ref<Shelf>& shelf : map.shelfList_)
        if (shelf->IsKind(MapchipData::SPSHELFINFO_CLERKROOM) && !shelf->clerkRoomData_) return shelf->GiveTo(clerk);
}

// The hero becomes whom the player chose before the game.
void DressHero(GuestData& hero) {
    const NewGameChoice& choice = AppData::GetInstance().save.newGame_;
    // The bonus points chosen for this game replace those that TakeOverCareer may have copied, so
    // this holds for a continued hero as well.
    hero.bonusPElse_ = choice.newGame_bonusPElse_;
    for (std::size_t i = 0; i < choice.newGame_bonusP_.size(); ++i)
        hero.bonusP_.At(static_cast<int>(i)) = choice.newGame_bonusP_[i];
    hero.faceImg_ = choice.newGame_faceImg_;
    hero.gender_ = choice.newGame_gender_;
    hero.growType_ = choice.newGame_growType_;
    // A continued hero keeps the level and gains copied earlier. A new one starts at
    // INIT_HERO_CLERKLV and gets the gains from LV_MIN up to it, which depend on the growType_ set
    // just before.
    if (!hero.Check(GuestData::FLAG_USE_CONTINUEDATA)) {
        hero.lv_ = GuestData::INIT_HERO_CLERKLV;
        for (int i = 0; i < GuestData::CLERKP_MAX; ++i)
            hero.lvUpAddP_.At(i) = hero.GetAddParam(i, GuestData::INIT_HERO_CLERKLV, GuestData::LV_MIN, hero.GetGrowTypeData());
    }
    // The parameters are recalculated first, because the current stamina is then filled from them.
    hero.Update_param();
    hero.nowPhysical_ = hero.GetParam(GuestData::PARAM_PHYSICAL);
}

// Somebody whom the first shop can afford: the list of staff stays open as long as a shop is over its budget.
Ref<GuestData> FindFirstHelper(const GuestData& model, const Map& map) {
    constexpr int TRIES = 99;
    // What the shop may still spend, after the cost of those already there.
    const int budget = map.GetStoreClerkCostMax() - Workplaces::CostOf(map);
    Ref<GuestData> helper = GuestData::CreateClerkData(model, GuestData::BY_CHANCE, GuestData::AT_LEVEL_1);
    // At most 100 helpers are drawn, the first one included. If none fits the budget, the last is
    // taken all the same, so the caller gets a helper in any case.
    for (int i = 0; i < TRIES && helper->GetBelongCost() > budget; ++i)
        helper = GuestData::CreateClerkData(model, GuestData::BY_CHANCE, GuestData::AT_LEVEL_1);
    return helper;
}

} // namespace

void Staff::EmployClerk(const Ref<GuestData>& clerkData, bool setMapDatas, int appearWait) {
    clerkData->uid_ = GuestData::GetGuestDataUniqueId(); // others may have come since it applied
    // Cleared first, so that a clerk whom no shop takes, or who is not to be placed, counts as
    // being in the waiting room.
    clerkData->map_ = nullptr;
    clerkDataList_.AddElement(clerkData);
    clerkData->new_ = true;
    if (!setMapDatas) return;
    for (const Ref<Map>& map : AppData::GetInstance().world.maps_) {
        // Shops are tried in their order and the first that accepts the clerk gets them; a refusal
        // moves on to the next.
        if (!map->SetClerkData(clerkData)) continue;
        clerkData->map_ = map;
        clerkData->shopWorkMapIndex_ = map->mapIndex_;
        // Another 30 is added to the given wait: SetInitClerk passes 30, so its helper appears
        // after 60.
        UserData::GetInstance().arrivals.AppearClerk(clerkData, map, appearWait + APPEAR_WAIT);
        return;
    }
}

Ref<GuestData> Staff::GetClerkData(int clerkUid) const {
    return FindByUid(clerkDataList_, clerkUid);
}

Ref<GuestData> Staff::GetHeroClerkData() const {
    for (const Ref<GuestData>& clerk : clerkDataList_)
        if (clerk->Check(GuestData::FLAG_HERO_CHARA)) return clerk;
    return nullptr;
}

int Staff::GetBelongId(const GuestData& clerkData) const {
    const auto& mayor = UserData::GetInstance().mayor.mayor_;
    // The order decides where several hold: an office as mayor, while its term runs, comes before
    // a leave store, and both before the shop. A map without a store gives 0.
    if (mayor.state == Mayor::MAYORPSTATE_TERM && mayor.clerkUid == clerkData.uid_) return BELONG_MAYOR;
    if (IsExistLeaveStore(clerkData.uid_)) return BELONG_LEAVESTORE;
    if (!clerkData.map_) return BELONG_WAITINGROOM;
    return clerkData.map_->store_ ? clerkData.map_->store_->figures_.number : 0;
}

std::string Staff::NameOfPlace(const GuestData& clerk) {
    // Indices start at 0 and the names of shops at 1, so map 0 is shown as 1号店.
    return clerk.map_ ? Words::LT("<0>号店", clerk.map_->mapIndex_ + 1) : Words::LT("控室");
}
void Staff::Announce(const GuestData& clerk) {
    AppData::GetInstance().popups.AddPopupMessage(PopupMessages::PUPID_GET_CLERK,
                                                  GuestData::GetName12(clerk) + "\t" + NameOfPlace(clerk));
}

void Staff::Update_clerkShopWorkRegist() {
    const auto& maps = AppData::GetInstance().world.maps_;
    // The position in maps_ is what counts, so this has to run again whenever maps or their clerks
    // have moved. Clerks without a shop keep their old index.
    for (std::size_t i = 0; i < maps.size(); ++i)
        for (const Weak<GuestData>& clerk : maps[i]->clerkDatas_)
            if (clerk) clerk->shopWorkMapIndex_ = static_cast<int>(i);
}

void Staff::SetInitClerk(const Ref<Map>& map) {
    if (!map) return;
    int placed = 0;
    for (const Ref<GuestData>& row : AppData::GetInstance().tables.guestData_) {
        if (row->charaType_ != GuestData::CHARATYPE_CLERK || !row->Check(GuestData::FLAG_INIT)) continue;
        const Ref<GuestData> clerk = GuestData::CreateClerkData(*row, GuestData::AS_MODEL, GuestData::AT_LEVEL_1);
        clerk->NewGameCommonMethod();
        clerkDataList_.AddElement(clerk);
        if (row->Check(GuestData::FLAG_USE_CONTINUEDATA)) TakeOverCareer(*clerk, *row);
        if (!clerk->map_) continue; // begins in the break room
        // Only those who start in the shop are counted, so they come in after 30, 60, 90 and so
        // on, without gaps for those in the break room.
        const Ref<Human> person = UserData::GetInstance().arrivals.AppearClerk(clerk, map, APPEAR_WAIT * ++placed);
        map->SetClerkData(clerk);
        map->store_->Update_townPoint(map.Get());
        if (person) GiveFreeRoom(*map, clerk);
    }
    // The hero is looked up in clerkDataList_, so this has to wait until the loop has added the
    // whole crew.
    if (const Ref<GuestData> hero = GetHeroClerkData()) DressHero(*hero);

    if (const Ref<GuestData> model = GuestData::GetEmployClerkData(GuestData::CATEGORY_PARTTIMEJOB)) {
        const Ref<GuestData> helper = FindFirstHelper(*model, *map);
        EmployClerk(helper, true, APPEAR_WAIT);
        // EmployClerk marks everybody as new; the helper belongs to the first crew and loses that
        // mark again.
        helper->new_ = false;
    }
    // Comes after the helper has been placed, so that everyone's final shop is recorded; -1 stands
    // for none.
    for (const Ref<GuestData>& clerk : clerkDataList_) clerk->SetTeamWorkMapIndex(clerk->map_ ? clerk->map_->mapIndex_ : -1);
    Update_clerkShopWorkRegist();
    TrophyData::ReportStaff();
}

void Staff::ChSatisfyBonusWindow(const Ref<GuestData>& guestData, int satisfy_pri, int satisfy_after) {
    // Only full tens of the rate count as steps: 18 is step 1 and 31 is step 3. A rise from 18 to
    // 19 therefore opens no window.
    const int before = GuestData::GetSatisfyParamUpRate(satisfy_pri) / 10,
              after = GuestData::GetSatisfyParamUpRate(satisfy_after) / 10;
    int& highest = guestData->career_.satisfaction;
    // The highest step reached is remembered, so satisfaction that falls and climbs back to the
    // same step is not announced twice.
    if (after <= before || highest >= after) return;
    highest = after;
    // From 18 to 31 the step goes from 1 to 3: that is odd, but two steps at once, so it counts as
    // great. From 28 to 31 it does not.
    const bool isGreat = after % 2 == 0 || after - before > 1; // every second step, or several at once
    Stage::Now().RaisedAbilities(guestData, satisfy_pri, satisfy_after, isGreat);
}

void Staff::CountStaff() {
    clerk_managerNum_ = GuestData::GetCategoryNum(GuestData::CATEGORY_MANAGER);
    // Whoever is not a manager counts as part-time here, so both numbers add up to the whole list.
    clerk_parJobNum_ = clerkDataList_.Size() - clerk_managerNum_;
}

void Staff::RegistRivalManagerAppear2(const GuestData& clerkData) {
    // Only one face is remembered; a later call replaces one that is still waiting.
    rivalManager_.face = clerkData.faceImg_;
    rivalManager_.isPending = 1;
}

void Staff::ChRivalManagerAppear2() {
    int& isPending = rivalManager_.isPending;
    // The request stays pending while the limit of managers is reached or no model is found, so a
    // later call can still fulfil it.
    if (isPending != 1 || GuestData::GetCategoryNum(GuestData::CATEGORY_MANAGER) >= GuestData::LIMIT_MANAGER) return;
    const Ref<GuestData> model = GuestData::GetEmployClerkData(GuestData::CATEGORY_MANAGER);
    if (!model) return;
    const Ref<GuestData> manager = GuestData::CreateClerkData(*model, GuestData::BY_CHANCE, GuestData::EXPERIENCED);
    manager->faceImg_ = rivalManager_.face;
    // The remembered face replaces the drawn one, so gender and name may no longer match it. A
    // face missing from RANDOM_FACEIMG has no known gender, and the drawn values stay.
    const auto face = std::ranges::find(GuestData::RANDOM_FACEIMG, manager->faceImg_, &GuestData::Face::image);
    if (face != GuestData::RANDOM_FACEIMG.end() && face->gender != manager->gender_) { // and the name was drawn for that
        manager->gender_ = face->gender;
        manager->name2_ = OneOf(GuestData::RANDOM_NAME[face->gender]);
    }
    Stage::Now().RivalManagerReturns(manager);
    isPending = 0;
}

} // namespace lumistra
