// Who comes into the street of a shop, and when. Each shop counts an interval down, which hour, price, luck and rivals make
// longer or shorter; then a party is drawn from the kinds of guests that the place attracts.

#include "world/person/Arrivals.h"

#include "world/AppData.h"
#include "world/Chance.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/Workplaces.h"
#include "world/person/Human.h"
#include "world/shop/Group.h"
#include "world/shop/Map.h"
#include "world/tables/GuestData.h"
#include "world/tables/OpeningHoursData.h"
#include "world/tables/PolicyData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TrophyData.h"
#include "world/time/GameClock.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

namespace {

using GuestList = std::vector<Ref<GuestData>>;

// A count taken once, when it is built; the party brought in afterwards does not change it.
struct Crowd {
    int guests = 0, passers = 0;
    std::vector<int> ofKind; // guests, by row of the table

    explicit Crowd(const Map& map) : ofKind(AppData::GetInstance().tables.guestData_.size()) {
        for (const Ref<Human>& human : map.humans_) {
            if (human->IsPasser()) ++passers;
            if (!human->IsGuest()) continue;
            ++guests;
            ++ofKind.at(human->charaDataId_);
        }
    }
};

int Crowding() {
    return UserData::GetInstance().company.figures_.crowding;
}

// How many guests of a kind may be in the shop at once. When shops are crowded the percentage counts twice, which lifts this
// limit above that of the whole map.
int SeatsFor(const GuestData& kind, const Map& map) {
    const int crowding = Crowding();
    // Without crowding the limit grows with the level of the kind: levels 0 to 2 give 1, level 7
    // gives 3.
    if (crowding < 1) return kind.lv_ / 3 + 1;
    const auto& rate = Company::SHOPMANAGEP_FULLCUSTOMER_RATE;
    const int percent = RuleMath::RateConvert(crowding, 0, 100, rate[0], rate[1]);
    // With a map limit of 20 and 150 percent, the inner step gives 30 and the result is 45,
    // provided LIMITGUEST_MAX is not below 30. That maximum caps the inner step, not the result.
    return percent * std::min(map.appear_limitGuest_ * percent / 100, Arrivals::LIMITGUEST_MAX) / 100;
}

GuestList FindCandidates(const Map& map, const Crowd& crowd) {
    const auto& kinds = AppData::GetInstance().tables.guestData_;
    const auto comes = [](const GuestData& kind, int event) { return kind.IsKnownGuest() && kind.comeEventState_ == event; };
    // Such a kind is returned alone, without the checks of seats and place below. BringIn then
    // sets its state back to normal, so this lasts for one party.
    for (const Ref<GuestData>& kind : kinds) // those of whom the player has just been told come first
        if (comes(*kind, GuestData::COMEEVENT_STATE_COME)) return {kind};

    const MapchipTown& place = map.store_->GetMapchipTown();
    GuestList candidates;
    for (const Ref<GuestData>& kind : kinds)
        if (comes(*kind, GuestData::COMEEVENT_STATE_NORMAL) && crowd.ofKind[kind->id_] < SeatsFor(*kind, map) &&
            kind->ChAppearTerm(place))
            candidates.push_back(kind);
    return candidates;
}

// Kinds who like what the place offers come more often.
const Ref<GuestData>& PickLeader(const GuestList& candidates, const Map& map) {
    const TownPoints& points = map.store_->GetMapchipTown().GetTownPoint();
    std::vector<int> pulls;
    for (const Ref<GuestData>& kind : candidates) {
        float value = 0, weights = 0;
        for (int i = 0; i < kind->appearKindW_.Length(); ++i) {
            // Builds a weighted mean of the points of the place: points of 20 and 60 with weights
            // 1 and 3 give (20 + 180) / 4 = 50.
            value += static_cast<float>(points.At(i) * kind->appearKindW_[i]);
            weights += static_cast<float>(kind->appearKindW_[i]);
        }
        kind->appearKindEva_ = weights > 0 ? ToInt(value / weights) : 0;
        pulls.push_back(kind->appearKindEva_);
    }
    // The index drawn from pulls is used on candidates, so the loop has to push one entry for each
    // kind, even a 0, to keep both in step.
    return candidates[RuleMath::GetAryRateIndex2(pulls)];
}

GuestList GatherParty(const GuestList& candidates, const Ref<GuestData>& leader) {
    GuestList party = {leader};
    const auto& companions = leader->groupStructure_;
    // Level 1 adds nothing to the base chance, level 50 adds 5 points.
    const int chance = Arrivals::GROUP_ADD_RATE + RuleMath::RateConvert(leader->lv_, 1, 50, 0, 5);
    if (companions.IsEmpty() || !Happens(chance)) return party;
    const auto [kind, count] = OneOf(companions);
    // A count of 2 makes a party of three. A negative kind draws each companion anew from the
    // candidates; otherwise all are of one kind, taken from the table even if it is no candidate
    // now.
    for (int i = 0; i < count; ++i)
        party.push_back(kind < 0 ? OneOf(candidates) : AppData::GetInstance().tables.guestData_[kind]);
    return party;
}

Ref<Group> NewGroup(Map& map) {
    const Ref<Group> group = New<Group>();
    group->Init();
    group->uid_ = Group::GetGroupUniqueId(map);
    map.groups_.AddElement(group);
    return group;
}

void Join(const Ref<Human>& human, const Ref<Group>& group) {
    human->group_ = group;
    // Read before the push, so it is the place in the group: 0 for the leader, who is the first to
    // join.
    human->groupOlder_ = static_cast<int>(group->sub_.size());
    if (group->sub_.empty()) group->leader_ = human;
    group->sub_.push_back(human);
}

// data_energyUp may be null, so its values may be read only after this has returned true.
bool IsEnergyPolicyActing() {
    return PolicyData::data_energyUp && PolicyData::data_energyUp->state_ == PolicyData::STATE_ACTING;
}

void SendGuest(Human& leader, Group& group) {
    leader.queue_.ActShopGoEntrance();
    for (int i = 0; i < Group::SAVELEADER_POS_MAX; ++i) group.Update_saveLeaderPos(); // as if it had stood here so far
    if (IsEnergyPolicyActing())
        leader.interest_.value = PolicyData::data_energyUp->GetPolicyValue(PolicyData::POLICYVALUEID_ENERGY_INITFEVER);
}

void TakeBicycle(Human& human, const Map& map, bool isPasser) {
    constexpr int WITH_SHED = 20, PASSING_BY = 10; // percent; guests who would find no shed come on foot
    if (!map.isExistBicycleShed_ && !isPasser) return;
    // With a shed, guests and passers alike have 20 percent; without one, only passers get this
    // far, with 10.
    if (!Happens(map.isExistBicycleShed_ ? WITH_SHED : PASSING_BY)) return;
    human.ChangeSeb(Human::SEB_H_BICYCLE_MOVE);
    human.flag_ |= Human::FLG_USE_BICYCLE;
}

bool RunsAhead(const GuestData& kind) {
    const int percent =
        IsEnergyPolicyActing() ? PolicyData::data_energyUp->GetPolicyValue(PolicyData::POLICYVALUEID_ENERGY_ADDRUNRATE) : 100;
    return Happens(percent * kind.walkRunRate_ / 100);
}

void SetOut(Human& leader, const GuestData& kind, bool isAlone, bool isPasser) {
    if (isPasser)
        leader.queue_.GoTenantRegist(Human::GOSTATE_PASSER);
    else
        SendGuest(leader, *leader.group_);
    if (isAlone) TakeBicycle(leader, *leader.map_, isPasser);
    if (!isPasser && RunsAhead(kind)) leader.flag_ |= Human::FLG_RUN;
}

// All members begin at one place, and run if the leader does.
void SetOutBehind(Human& human, const Human& leader, const Human& ahead) {
    // Replaces the cell that AppearHuman drew for this person, which may differ from the leader's.
    human.pos_ = leader.pos_;
    human.PlaceFromPos();
    human.old_screen_pos_ = human.screen_pos_;
    // Copied from the person ahead, who got it the same way, so the leader's choice runs down the
    // line. Other flags, such as that of the bicycle, are not taken over.
    human.flag_ |= ahead.flag_ & Human::FLG_RUN;
}

void BringIn(const GuestList& party, const Ref<Map>& map, bool isPasser) {
    const Ref<Group> group = NewGroup(*map);
    const int type = isPasser ? GuestData::CHARATYPE_PASSER : GuestData::CHARATYPE_GUEST;
    // The leader has to set out first, since the others copy the place and the running. Join comes
    // before that, because SetOut uses the group and the place in it decides who leads.
    for (const Ref<GuestData>& kind : party) {
        const Ref<Human> human = Arrivals::AppearHuman(type, Human::GetHumanUniqueId(), kind->id_, map, kind);
        map->humans_.AddElement(human);
        Join(human, group);
        const auto place = static_cast<std::size_t>(human->groupOlder_);
        if (place == 0)
            SetOut(*human, *kind, party.size() == 1, isPasser);
        else
            SetOutBehind(*human, *group->leader_, *group->sub_[place - 1]);
        // Ends the precedence that FindCandidates gives to a newly announced kind.
        kind->comeEventState_ = GuestData::COMEEVENT_STATE_NORMAL;
    }
    group->SetHaveMoney();
    if (!isPasser) TrophyData::Report(TrophyData::TERMMODE_CUSTMOER_NUM, static_cast<int>(party.size()));
}

// The share of people who are about at this hour, in percent.
int PercentOfHour() {
    // The interval is later divided by this result, so a smaller percentage means a longer wait.
    const auto& p = UserData::GetInstance().company.figures_;
    const int open = p.opens, close = p.closes;
    if (close == OpeningHoursData::NEVER_CLOSES) {
        if (GameClock::nowTimeDay == GameClock::TIMEDAY_NIGHT) return Arrivals::APPEARINTERVALPARCENT_24_NIGHT;
        return GameClock::nowTimeDay == GameClock::TIMEDAY_NIGHT2 ? Arrivals::APPEARINTERVALPARCENT_24_NIGHT2 : 100;
    }
    constexpr int NIGHT = Arrivals::APPEARINTERVALPARCENT_NIGHT2;
    const int hour = GameClock::timeDay_disp_hour;
    // With shops open from 10 to 20: before 8 it is NIGHT, 8 lies halfway to the PREOPEN value
    // reached at 9, 10 to 17 give 100, 18 gives CLOSE2, 19 lies halfway down to NIGHT, and from 20
    // on it is NIGHT again.
    if (hour < open - 2 || hour >= close) return NIGHT;
    if (hour < open) return RuleMath::RateConvert(hour, open - 3, open - 1, NIGHT, Arrivals::APPEARINTERVALPARCENT_PREOPEN);
    if (hour < close - 2) return 100;
    return RuleMath::RateConvert(hour, close - 2, close, Arrivals::APPEARINTERVALPARCENT_CLOSE2, NIGHT);
}

// A rival lengthens the interval: more where more people live around it, and while it is strong.
int AddRival(int interval, const Store& rival, int population) {
    const int itsPopulation = rival.GetMapchipTown().GetPopulation();
    // A rival with nobody living around it counts as a ratio of 2, the end of the range with the
    // weakest effect, which also avoids dividing by zero.
    const float ratio = itsPopulation == 0 ? 2.0F : static_cast<float>(population) / static_cast<float>(itsPopulation);
    const float atFullStrength = RuleMath::RateConvert(ratio, 0.5F, 2, 15, 5);
    const auto strength = static_cast<float>(rival.battle_.stamina);
    const float percent = RuleMath::RateConvert(strength, 0, rival.battle_.staminaMax, 1, atFullStrength);
    // 15 percent turns an interval of 200 into 230. The caller passes the result on to the next
    // rival, so they compound: another with 10 percent makes it 253.
    return ToInt(RuleMath::RateConvert(percent, 0, 100, interval, 2 * interval));
}

int ApplyCrowding(int interval) {
    const int crowding = Crowding();
    if (crowding == 0 || !GameClock::IsOpenStore()) return interval;
    const auto& rate = crowding > 0 ? Company::SHOPMANAGEP_FULLCUSTOMER_RATE : Company::SHOPMANAGEP_FULLCUSTOMER_RATE_DOWNER;
    // The rate divides, so a higher one shortens the interval: 300 at a rate of 150 becomes 200.
    // The sign has already chosen the pair of rates, so just the size counts here.
    return RuleMath::RateConvert(std::abs(crowding), 0, 100, interval * 100 / rate[0], interval * 100 / rate[1]);
}

int ExpectedGuests(const Map& map) {
    constexpr auto people = Arrivals::APPEAR_ATRUCT_CUSTOMERSUM;
    constexpr auto guests = Arrivals::APPEAR_GUESTSUM;
    const std::int64_t population = map.store_->GetMapchipTown().GetPopulation();
    return static_cast<int>(RuleMath::RateConvert(population * 100, people[0], people[1], guests[0], guests[1]));
}

// Whether those who come now only pass by: all while shops are closed, else the fewer the more the shops appeal.
bool OnlyPassBy(const Map& map, const Crowd& crowd) {
    if (!GameClock::IsTimeDayAbleEnterStore(Arrivals::IsExistAroundFestival(&map))) return true;
    if (crowd.passers >= Arrivals::PASSER_LIMIT) return false;
    const int appeal = UserData::GetInstance().company.figures_.appeal;
    // An appeal of 0 gives 60 percent, 500 gives 35, 1000 gives 10.
    return Happens(RuleMath::RateConvert(appeal, 0, 1000, 60, 10));
}

} // namespace

// One party at the end of each interval, unless the map is full.
void Arrivals::Update_appear(Map& map) {
    int& stepsLeft = map.appear_rate;
    // From 3, two steps return here and the third goes on; 0 or less goes on at once.
    if (stepsLeft > 0 && --stepsLeft > 0) return;

    const Crowd crowd(map);
    appear_guestNowNum = crowd.guests; // this and the next two are unused
    appear_guestSum = ExpectedGuests(map);
    appear_guestRate = appear_guestSum >= 1 ? appear_guestNowNum * 100 / appear_guestSum : 0;
    // Restarted before the checks below, so a full map or a lack of candidates costs a whole
    // interval instead of being tried again at the next step.
    stepsLeft = GetAppearIntervalFrame(map);

    const bool isPasser = OnlyPassBy(map, crowd);
    // Checked before the party is drawn, which is then let in whole: 19 people at a limit of 20
    // become 22 with a party of three.
    if (crowd.guests + crowd.passers >= map.appear_limitGuest_) return;
    const GuestList candidates = FindCandidates(map, crowd);
    if (candidates.empty()) return;
    BringIn(GatherParty(candidates, PickLeader(candidates, map)), ThisRef(&map), isPasser);
}

int Arrivals::GetAppearIntervalFrame(const Map& map) const {
    const int formRate = map.store_->GetStoreFormData().customerRate_;
    // A form rate of 200 halves the interval; a rate of 0 gives 1, as it cannot divide.
    int interval = formRate == 0 ? 1 : map.appear_interval_ * 100 / formRate;
    constexpr bool THIS_MONTH = true;
    // Both percentages divide: 300 at a fee rate of 150 gives 200, and an hour of 50 percent makes
    // that 400.
    interval = Div(interval * 100, map.GetAdmissionFeesCustomerRate(THIS_MONTH)) * 100 / PercentOfHour();
    const int population = map.store_->GetMapchipTown().GetPopulation();
    for (const Ref<Store>& store : UserData::GetInstance().town.storeList_)
        if (store->type_ == Store::TYPE_STORE_RIVAL) interval = AddRival(interval, *store, population);
    // The cap comes last, so no mix of rivals, fees and hour can hold arrivals off for longer.
    return std::min(ApplyCrowding(interval), APPEARINTERVAL_MAX);
}

bool Arrivals::IsExistAroundFestival(const Map* map) {
    if (!map || !map->store_) return false;
    return std::ranges::any_of(TownGrowth::RIVAL_AREA, [&](const Tile& offset) {
        const MapchipTown* mapchip = MapTown::GetMapchip(map->store_->address_ + offset);
        return mapchip && mapchip->isFestival_;
    });
}

Ref<Human> Arrivals::AppearHuman(int objType, int charaIndex, int guestDataId, const Ref<Map>& map,
                                 const Ref<GuestData>& guestData) {
    // Builds and places the person but adds it to no list of the map; the callers do that.
    const Ref<Human> human = New<Human>();
    human->Init(objType, charaIndex, guestDataId, map);
    human->gender_ = guestData->gender_;
    const bool isClerk = guestDataId == -1;
    if (isClerk) human->clerkData_ = guestData;

    const auto draw = [](const auto& cells) -> HalfTile {
        if (cells.empty()) return {};
        return OneOf(cells);
    };
    // Clerks fall back on the common cells when the map has none for them.
    SetInitPosData(isClerk && !map->appearAddressList_clerk_.empty() ? draw(map->appearAddressList_clerk_)
                                                                     : draw(map->appearAddressList_),
                   *human);
    return human;
}

void Arrivals::SetInitPosData(const HalfTile& cell, Human& human) {
    human.pos_ = Camera::ConvertAddress2ToGlobal_center(cell);
    human.PlaceFromPos();
    human.old_screen_pos_ = human.screen_pos_;
    const Weak<Map>& map = human.map_;
    if (!map) return;
    // People on an edge face into the map. x is tested first, so a corner at 0, 0 faces right;
    // away from the edges the direction stays as it was.
    if (cell.x == 0)
        human.direct_ = GameConstants::DIRECT_RIGHT;
    else if (cell.x == map->MAPCHIP_WNUM2 - 1)
        human.direct_ = GameConstants::DIRECT_LEFT;
    else if (cell.y == 0)
        human.direct_ = GameConstants::DIRECT_UP;
    else if (cell.y == map->MAPCHIP_HNUM2 - 1)
        human.direct_ = GameConstants::DIRECT_DOWN;
}

// Comes at once, without regard to the interval, the limit of the map or OnlyPassBy, and alone in
// a group of its own.
Ref<Human> Arrivals::AppearInvited(const Ref<GuestData>& guestData, const Ref<Map>& map) {
    const Ref<Group> group = NewGroup(*map);
    const Ref<Human> human = AppearHuman(GuestData::CHARATYPE_GUEST, Human::GetHumanUniqueId(), guestData->id_, map, guestData);
    human->inviteHeart_.emplace();
    map->humans_.AddElement(human);
    Join(human, group);
    SendGuest(*human, *group);
    group->SetHaveMoney();
    return human;
}

Ref<Human> Arrivals::AppearClerk(const Ref<GuestData>& clerkData, const Ref<Map>& map, int wait, bool chIsSearch) {
    const UserData& player = UserData::GetInstance();
    if (!map || clerkData->charaType_ != GuestData::CHARATYPE_CLERK) return nullptr;
    // A clerk on a search may still appear when chIsSearch is false; one at research is refused
    // either way.
    if ((chIsSearch && player.exploration.IsSearching(*clerkData)) || player.research.IsResearching(*clerkData)) return nullptr;
    if (map->mapIndex_ >= static_cast<int>(AppData::GetInstance().world.maps_.size())) return nullptr;
    // The last of the refusals: nothing has been created so far, so returning null leaves the map
    // unchanged.
    if (Workplaces::FindPerson(*clerkData)) return nullptr;

    const Ref<Group> group = NewGroup(*map);
    const Ref<Human> human = AppearHuman(GuestData::CHARATYPE_CLERK, Human::GetHumanUniqueId(), -1, map, clerkData);
    map->humans_.AddElement(human);
    map->clerkList_.AddElement(human);
    Join(human, group);
    // Hidden until the wait is over: the flag goes off as a queued step behind Wait, so queueing
    // it first would show the clerk too early.
    human->flag_ |= Human::FLG_NOTDISP;
    human->queue_.Wait(wait);
    human->queue_.FlagOff(Human::FLG_NOTDISP);
    human->work_.ChangeTaskState(Human::TASKSTATE_NONE);
    human->SetWorkId(Human::WORKID_MOVE_LARGE);
    human->clerk_outWorkArea_ = HalfTileRect();
    return human;
}

} // namespace lumistra
