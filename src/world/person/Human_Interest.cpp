// What catches people's interest. Hearts that shelves and staff throw fill a meter; each hundred excites a person: a passer-by
// comes in, a guest walks to the shelf that has called it. Passers-by also notice what stands at their way.

#include "world/AppData.h"
#include "world/Chance.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/EffHeart.h"
#include "world/shop/Group.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TrophyData.h"
#include "world/time/GameClock.h"

#include <algorithm>
#include <array>

namespace lumistra {

namespace {

bool MayEnter(const Human& human) {
    return GameClock::IsTimeDayAbleEnterStore(Arrivals::IsExistAroundFestival(human.map_.Get()));
}

// --- What a heart makes a guest do

// HIT and HIT_AGAIN do the same: the person only shows that it was hit.
enum Reaction { PAUSE, HIT, HIT_AGAIN, LOOK_AROUND, WALK_SLOWLY, GO_TO_ENTRANCE, REACTIONS };
using Weights = std::array<int, REACTIONS>;
struct HitRate {            // how likely each reaction is
    Weights atNone, atFull; // at the begin and at the end of each hundred of interest
};

const HitRate& HitRateOf(const Shelf* shelf) {
    static constexpr HitRate USUAL = {{0, 5, 90, 0, 0, 0}, {0, 55, 5, 0, 0, 0}},
                             STOP = {{0, 0, 40, 60, 0, 0}, {5, 0, 5, 95, 0, 0}},
                             SLOW = {{0, 0, 40, 0, 60, 0}, {0, 0, 5, 0, 95, 0}},
                             GOENTRANCE = {{0, 0, 70, 0, 0, 30}, {0, 0, 50, 0, 0, 50}};
    switch (shelf ? shelf->GetShelfData().noteChargeType_ : ShelfData::NOTECHARGETYPE_EAT) {
    case ShelfData::NOTECHARGETYPE_STOP: return STOP;
    case ShelfData::NOTECHARGETYPE_SLOW: return SLOW;
    case ShelfData::NOTECHARGETYPE_GOENTRANCE: return GOENTRANCE;
    default: return USUAL;
    }
}

int DrawReaction(const Shelf* shelf, int interest) {
    const HitRate& rate = HitRateOf(shelf);
    const bool isFirstHundred = interest <= 100; // it runs from 0 to 100, each later one from 0 to 99
    const int last = isFirstHundred ? 100 : 99, now = isFirstHundred ? interest : (interest - 1) % 100;
    Weights weights;
    for (std::size_t i = 0; i < weights.size(); ++i)
        weights[i] = RuleMath::RateConvert(now, 0, last, rate.atNone[i], rate.atFull[i]);
    return RuleMath::GetAryRateIndex2(weights);
}

void ShowHit(Human& human) {
    constexpr int ABOVE_FEET = 24;
    human.AddEffectAnime(MapEffects::EFID_DAMAGE, 0, human.screen_pos_.x, human.screen_pos_.y + ABOVE_FEET, 0);
}

void React(Human& human, int reaction) {
    constexpr int PAUSE_TIME = 35, LOOK_TIME = 20, LOOKS = 4;
    ShowHit(human);
    const CommandQueue::InFront beforeItGoesOn(human.queue_);
    switch (reaction) {
    case PAUSE: human.queue_.Wait(PAUSE_TIME); break;
    case LOOK_AROUND:
        for (int i = 0; i < LOOKS; ++i) {
            human.queue_.Wait(LOOK_TIME);
            human.queue_.ChangeDirect((human.direct_ + RuleMath::Random(3) + 1) % FACINGS);
        }
        break;
    case WALK_SLOWLY:
        human.queue_.FlagOn(Human::FLG_MOVE_SLOW);
        human.moveSlowCnt_ = 0;
        break;
    case GO_TO_ENTRANCE:
        human.queue_.Clear();
        human.queue_.Wait(LOOK_TIME);
        human.queue_.GoTenantRegist(Human::GOSTATE_ENTRANCE_NOTE);
        break;
    default: break;
    }
}

// Passers-by who are on their way listen to staff outside.
void HearCall(Human& human, int value) {
    const bool isOnItsWay = human.shoppingState_ == Human::SHOPPINGSTATE_GO && !(human.flag_ & Human::FLG_MOVE_INTEREST_SHELF);
    if (human.IsPasser() && isOnItsWay && MayEnter(human)) human.Regist_buyInterestMeter(nullptr, value, true);
}

// What the heart can do to the guest. Most who have nothing left to spend feel nothing.
int ModeOf(const Human& human, const Shelf* shelf, int origin) {
    constexpr int MISS_WITHOUT_MONEY = 70; // percent
    if (human.wallet_.value <= 0 && Happens(MISS_WITHOUT_MONEY)) return Human::USEINTERESTSHELFMODE_SYSTEM_MISS;
    if (origin == EffHeart::EFFHEARTFROMINFO_SHELFBONUS) return Human::USEINTERESTSHELFMODE_NOTADD_SCRIPT;
    return shelf ? human.GetUseInterestShelfMode(*shelf) : Human::USEINTERESTSHELFMODE_SYSTEM_MISS;
}

} // namespace

int Human::GetUseInterestShelfMode(const Shelf& shelf) const {
    constexpr int JUST_STARTED = 50;
    const MapchipData* floor = map_->GetMapchipData(address_);
    const bool isInside = floor && floor->setPlace_ != MapchipData::SETPLACE_OUTSTORE;
    const bool isOnTheWay = shoppingState_ == SHOPPINGSTATE_GO || shoppingState_ == SHOPPINGSTATE_REGI_GO;
    const bool isLeaving = goState_ == GOSTATE_BICYCLE_SHED_RETURN || flag_ & FLG_ARRIVE_REGI_REGITYPEREGI;
    const bool looksAround = IsGuest() && IsLeader() && isInside && isOnTheWay && !isLeaving;
    if (!looksAround || wallet_.HasTakenFrom(shelf)) return USEINTERESTSHELFMODE_SYSTEM_MISS;
    const bool isBusy = flag_ & FLG_MOVE_INTEREST_SHELF || shoppingStateCnt_ < JUST_STARTED;
    return isBusy ? USEINTERESTSHELFMODE_NOTADD_SCRIPT : USEINTERESTSHELFMODE_ABLEADD_SCRIPT;
}

// A heart costs the guest some of what it wants to spend, fills its meter, and may make it do something.
void Human::AddShelfHeartNum(const Shelf* shelf, const EffHeart& heart) {
    constexpr int MULTIRATE_WALLETVALUE = 20; // percent
    const int value = heart.flight_.damage, origin = heart.flight_.from;
    if (origin == EffHeart::EFFHEARTFROMINFO_CLERK_OUT) return HearCall(*this, value);

    const bool canBuy = GetStoreFormData()->regiType_ != StoreFormData::REGITYPE_FOODSTAND || wallet_.value > 0;
    const int mode = ModeOf(*this, shelf, origin);
    AddWalletValue(-(value * MULTIRATE_WALLETVALUE / 100));
    if (mode == USEINTERESTSHELFMODE_SYSTEM_MISS || !canBuy) return ShowHit(*this);

    Regist_buyInterestMeter(shelf, value, true); // may excite the guest, who gets a new way; the reaction comes before that
    const int reaction = DrawReaction(shelf, interest_.to);
    if (reaction == HIT || reaction == HIT_AGAIN || mode == USEINTERESTSHELFMODE_ABLEADD_SCRIPT) React(*this, reaction);
    SetNextUseShelfIfIdle("addShelfHeartNum()");
}

// --- Excitement

namespace {

// A shop is worth a visit: the passer-by becomes a guest for good.
void ComeIn(Human& passer) {
    if (passer.shoppingState_ != Human::SHOPPINGSTATE_GO || !MayEnter(passer)) return;
    passer.queue_.Clear();
    passer.flag_ |= Human::FLG_ANIME;
    passer.charaType_ = GuestData::CHARATYPE_GUEST;
    passer.queue_.BarkerNotice2();
    if (passer.IsLeader()) passer.queue_.ActShopGoEntrance();
    TrophyData::Report(TrophyData::TERMMODE_CUSTMOER_NUM, std::ssize(passer.group_->sub_)); // whoever is called counts for all
}

// Something beside a shelf that cannot be used itself.
Ref<Shelf> DrawNeighbour(const Human& human, const Shelf& shelf) {
    constexpr int REACH = 2;
    std::vector<Ref<Shelf>> around;
    for (const Ref<Shelf>& other : human.map_->shelfList_) {
        const bool isNear = other.Get() != &shelf && std::ranges::any_of(other->GetBelongAddress2(), [&](const HalfTile& cell) {
                                return StepsBetween(cell, shelf.address2_) <= REACH;
                            });
        if (isNear && human.ChUseShelf(*other)) around.push_back(other);
    }
    return around.empty() ? nullptr : OneOf(around);
}

void LeaveWhatItDid(Human& guest) {
    guest.work_.ChangeTaskState(Human::TASKSTATE_NONE);
    if (const Ref<Shelf> used = guest.GetTargetShelf()) guest.LeaveShelf(*used);
    guest.queue_.Clear();
}

// To what has called; if that is only looked at, to something beside it. Whoever is busy only turns there.
void GoToShelf(Human& guest, const Ref<Shelf>& calling) {
    constexpr int SURPRISE = 10;
    const bool mayLeave = guest.GetUseInterestShelfMode(*calling) == Human::USEINTERESTSHELFMODE_ABLEADD_SCRIPT;
    const bool isToBeUsed = !calling->GetShelfData().Check(ShelfData::FLAG_USE_STOP);
    const Ref<Shelf> goal = isToBeUsed ? calling : DrawNeighbour(guest, *calling);
    if (!goal) {
        if (!mayLeave) return;
        LeaveWhatItDid(guest);
        guest.SetNextUseShelf(Human::ONWARD_TO_GOODS);
        return;
    }
    guest.FaceToward(Map::PointOf(goal->address2_));
    if (!mayLeave || guest.GetUseInterestShelfMode(*goal) != Human::USEINTERESTSHELFMODE_ABLEADD_SCRIPT) return;
    LeaveWhatItDid(guest);
    guest.queue_.ChangeSeb(Human::SEB_H_WALK);
    guest.queue_.Wait(SURPRISE);
    guest.work_.shelf = goal;
    guest.queue_.GoTenantRegist(Human::GOSTATE_USE_WORKSHELF);
    guest.flag_ |= Human::FLG_MOVE_INTEREST_SHELF;
}

} // namespace

void Human::GetExcited() {
    if (IsPasser()) return ComeIn(*this);
    if (!IsGuest() || shoppingState_ == SHOPPINGSTATE_ARRIVE) return;
    if (const Ref<Shelf> shelf = map_->GetShlefFormUid(interest_.shelfUid)) GoToShelf(*this, shelf);
}

void Human::Regist_buyInterestMeter(const Shelf* shelf, int addValue, bool dispMeter) {
    if (!IsClerk() && interest_.Regist(shelf ? shelf->uid_ : -1, addValue, dispMeter)) GetExcited();
}

// --- At the roadside

namespace {

void LookAt(Human& passer, const Shelf& shelf, int direct) {
    constexpr int STOP = 10, METER_TIME = HumanTables::BUYINTERESTMETER_ANIME.back() + 5;
    passer.direct_ = direct;
    passer.queue_.WaitStop(STOP);
    passer.queue_.RegistBuyInterestMeter(shelf.uid_, passer.GetGuestData().GetHeartChargeDamage(&shelf), true);
    passer.queue_.WaitStop(METER_TIME);
    passer.queue_.FlagOff(Human::FLG_MOVE_INTEREST_SHELF);
    passer.queue_.GoShelfUpdate(Human::GOSTATE_PASSER);
}

} // namespace

// The first object beside the way that a passer-by takes notice of. It looks, or goes and uses it.
void Human::Passer_useShelf_interest() {
    if (flag_ & FLG_MOVE_INTEREST_SHELF || seb_ == SEB_H_BICYCLE_MOVE) return;
    for (int direct = 0; direct < FACINGS; ++direct) {
        const HalfTile place = address2_ + FACING_STEPS[direct];
        const std::span<Shelf* const> shelves = map_->ShelvesAt(place);
        if (shelves.empty()) continue;
        const Shelf& shelf = *shelves.front();
        const ShelfData& type = shelf.GetShelfData();
        if (!Happens(type.seeRate_) || type.setPlace_ != ShelfData::SETPLACE_OUTSTORE) continue;
        if (shelf.IsKind(MapchipData::SPSHELFINFO_BICYCLE_SHED)) return; // whoever notices a shed looks no further
        const bool isInUse = !shelf.userList_.IsEmpty() || !shelf.userGroupList_.IsEmpty();
        if (type.useAttitude_ == ShelfData::USE_ATTITUDE_NOTUSE || isInUse) continue;
        const bool passesBy = Happens(GetGuestData().GetPasserUseShelfRate(shelf)); // the rate tells how many do not use it
        if (passesBy) continue;

        queue_.Clear();
        flag_ |= FLG_MOVE_INTEREST_SHELF;
        if (type.useAttitude_ == ShelfData::USE_ATTITUDE_SEE) {
            LookAt(*this, shelf, direct);
        } else {
            work_.shelf = map_->GetShlefFormUid(shelf.uid_);
            queue_.GoTenantRegist(GOSTATE_USE_WORKSHELF);
        }
        return;
    }
}

} // namespace lumistra
