// What a party does together: joining another party, going home, waiting in front of a closed door. Staff are parties of one.
// And the bicycles.

#include "services/Config.h"
#include "services/Log.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/Uids.h"
#include "world/UserData.h"
#include "world/person/Commands.h"
#include "world/shop/Group.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipData.h"
#include "world/time/GameClock.h"

#include <algorithm>

namespace lumistra {

void Human::StopEverything() {
    pos_.y_ = 0;
    flag_ &= ~(FLG_NOTDISP | FLG_MOVESTOP | FLG_WAIT_TALK_CLERK | FLG_WAIT_TALK_GUEST | FLG_DISP_WALLET);
    flag_ |= FLG_ANIME;
    if (const Ref<Shelf> shelf = GetTargetShelf()) {
        BreakOffUse(*shelf);
        LeaveShelf(*shelf);
        if (shelf->GetMapchipData().IsTableObject()) shelf->cookList_.clear();
    }
    work_.ChangeTaskState(TASKSTATE_NONE);
    if (IsClerk()) commands::FinishForOthers(*this);
    queue_.Clear();
    for (const Weak<Human>& member : group_->sub_) {
        if (!member) continue;
        member->queue_.Clear();
        if (member->seb_ != SEB_H_BICYCLE_MOVE) member->ChangeSeb(SEB_H_WALK);
    }
}

void Human::GoHome() {
    constexpr int REST_TIME = 120;
    StopEverything();
    if (const int debt = GetDebt(); debt > 0) {
        Proc_getIncome(debt, screen_pos_.x, screen_pos_.y, true);
        flag_ |= FLG_FINISH_REGI;
    }
    flag_ |= FLG_GOHOME;
    for (const Weak<Human>& member : group_->sub_) {
        if (!member) continue;
        member->flag_ |= FLG_RETURN;
        member->DropIcon();
        member->SetHaveObj(HAVEOBJ_NONE);
    }
    ChangeGoState(GOSTATE_GOHOME);
    if (flag_ & FLG_GOHOME_NOTRETURN) queue_.Wait(REST_TIME);
    queue_.GoTenantRegist(GOSTATE_GOHOME);
}

void Human::ChooseAnew() {
    StopEverything();
    useShelf_.uid = -1;
    if (IsClerk()) return SetNormalWorkRandom(false);
    switch (goState_) {
    case GOSTATE_REGI: return queue_.GoTenantRegist(GOSTATE_REGI);
    case GOSTATE_BICYCLE_SHED: return queue_.ActShopGoEntrance();
    case GOSTATE_BICYCLE_SHED_RETURN: return queue_.ActShopReturn();
    default: SetNextUseShelf(ONWARD_TO_ALL);
    }
}

// The staff member may be at work just now, so it lives on until the next step.
void Human::DeleteClerk(Human& human) {
    const Ref<Map> map = human.map_.Lock();
    commands::FinishForOthers(human);
    if (const Ref<Shelf> shelf = human.GetTargetShelf())
        human.LeaveShelf(*shelf);
    else // it may still be on the lists of what stands here
        for (Shelf* here : map->ShelvesAt(human.address2_)) human.LeaveShelf(*here);
    if (human.IsLeader()) {
        human.group_->ChangeState(Group::STATE_FINISH);
        map->groups_.RemoveElementFast(human.group_);
    }
    const Ref<Human> self = ThisRef(&human);
    map->clerkList_.RemoveElementFast(self);
    map->humans_.RemoveElementFast(self);
    AppData::GetInstance().world.KeepDeparted(self);
}

// --- Joining

namespace {

// What the members have taken, the leader carries from now on.
void HandOver(Human& member, Human& leader) {
    if (!member.wallet_.buyList.empty()) leader.SetHaveObj(Human::HAVEOBJ_CART);
    // In reverse: what a member took first counts as bought last.
    leader.wallet_.buyList.insert(leader.wallet_.buyList.end(), member.wallet_.buyList.rbegin(), member.wallet_.buyList.rend());
    member.wallet_.buyList.clear();
    member.SetHaveObj(Human::HAVEOBJ_NONE);
    member.DropIcon();
}

} // namespace

void Human::GatherGroup(Human& human1, Human& human2) {
    if (human1.group_ == human2.group_) return;
    const Ref<Group> joining = human2.group_, party = human1.group_;
    if (const Ref<Shelf> shelf = human2.GetTargetShelf()) {
        shelf->CountGuestUse(human2);
        human2.LeaveShelf(*shelf);
    }

    party->sub_.insert(party->sub_.end(), joining->sub_.begin(), joining->sub_.end());
    std::erase_if(party->sub_, [](const Weak<Human>& member) { return !member; });
    Human& leader = *party->sub_.front();
    for (std::size_t place = 0; place < party->sub_.size(); ++place) {
        Human& member = *party->sub_[place];
        member.group_ = party;
        member.groupOlder_ = static_cast<int>(place);
        if (place == 0) continue;
        member.queue_.Clear();
        member.ChangeSeb(SEB_H_WALK);
        HandOver(member, leader);
    }
    human1.map_->groups_.RemoveElementFast(joining);
    party->SetHaveMoney(); // together they begin with a full purse again
}

// --- Bicycles

namespace {

// The rider turns once around with the bicycle and hops on or off.
void TurnWithBicycle(Human& human, int nextSeb) {
    constexpr int PAUSE = 5, TURN = 2, SADDLE_HEIGHT = 5, HOP_HEIGHT = 8, HOP_TIME = 8;
    human.queue_.Wait(PAUSE);
    for (int turn = 3; turn >= 0; --turn) {
        human.queue_.ChangeDirect((human.direct_ + turn) % FACINGS);
        human.queue_.Wait(TURN);
    }
    human.queue_.Jamp(SADDLE_HEIGHT, HOP_HEIGHT, HOP_TIME);
    human.queue_.ChangeSeb(nextSeb);
    human.queue_.Wait(PAUSE);
}

} // namespace

void Human::GetOffBicycle() {
    TurnWithBicycle(*this, SEB_H_WALK);
}
void Human::RideBicycle() {
    TurnWithBicycle(*this, SEB_H_BICYCLE_MOVE);
}

// --- In front of the door

namespace {

// Whoever has gone or does something else makes room for those behind.
void TidyLine(std::vector<int>& line, const Human& self) {
    std::erase_if(line, [&self](int uid) {
        if (uid == self.uid_) return false;
        const Ref<Human> human = FindByUid(self.map_->humans_, uid);
        if (human && human->queue_.FirstOpcode() == Human::SCR_ORDER_ENTRANCE) return false;
        if (Config::PRINT) {
            Log::Info(human ? "■Human order_entrance() 並んでいないので、登録を削除します"
                            : "■Human order_entrance() 存在しないので、登録を削除します");
        }
        return true;
    });
}

// The line runs along the wall, away from the door: toward larger y, or toward smaller x. Outside is at x + 1 or at y - 1.
Vector3D PlaceInFrontOf(const AutoDoor& door, int ahead) {
    constexpr int CELL = HALF_TILE_UNITS, MIDDLE = CELL / 2, GAP = 25;
    if (door.frame == AutoDoor::ALONG_X)
        return {static_cast<float>((door.Second().x + 1) * CELL + MIDDLE), 0,
                static_cast<float>((door.Second().y + 1) * CELL + ahead * GAP)};
    return {static_cast<float>(door.First().x * CELL - ahead * GAP), 0, static_cast<float>((door.First().y - 1) * CELL + MIDDLE)};
}

} // namespace

// Whoever is first goes in when the door is open. The others stand one behind the other, each with its party.
bool Human::Order_entrance() {
    constexpr int TIDY_TIME = 20;
    AutoDoor* door = map_->GetAutoDoorData(useShelf_.x, useShelf_.y);
    if (!door) return true;
    std::vector<int>& line = door->order_;
    if (std::ranges::count(line, uid_) == 0) line.push_back(uid_);
    if (line.front() != uid_ && stateCnt_ % TIDY_TIME == 0) TidyLine(line, *this);

    const auto place = std::ranges::find(line, uid_);
    const bool isOpen = GameClock::IsOpenStore() && door->shutterState != AutoDoor::AD_SHUTTERSTATE_CLOSE;
    if (place == line.begin() && isOpen) {
        line.erase(place);
        return true;
    }

    int ahead = 0;
    for (const Ref<Group>& party : map_->groups_) {
        const Human* leader = party->GetLeader();
        if (leader && std::find(line.begin(), place, leader->uid_) != place) ahead += static_cast<int>(party->sub_.size());
    }
    if (!Proc_move_justPos(PlaceInFrontOf(*door, ahead), GetMoveSpeedEva())) return false;
    sebCnt_ = 0;
    direct_ = door->frame == AutoDoor::ALONG_X ? GameConstants::DIRECT_DOWN : GameConstants::DIRECT_RIGHT; // to those ahead
    Regist_charaFukidashi(CF_ID_ORDER_SHUTTER);
    return false;
}

} // namespace lumistra
