// How people use a shelf once they are in their places: they wait there for staff, a lesson or company, or take and enjoy what it
// offers.

#include "world/Chance.h"
#include "world/RuleMath.h"
#include "world/person/Commands.h"
#include "world/shop/Group.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"

#include <algorithm>

namespace lumistra::commands {

namespace {

// Needs a group_, unlike LeadersShelf. Whoever has no leader at the moment decides for itself.
Human& LeaderOf(Human& human) {
    Human* leader = human.group_->GetLeader();
    return leader ? *leader : human;
}

} // namespace

Ref<Shelf> LeadersShelf(const Human& human) {
    const Human* leader = human.group_ ? human.group_->GetLeader() : nullptr;
    return leader ? leader->GetTargetShelf() : nullptr;
}

// Compares the place noted in useShelf_ with the half tiles the shelf offers now, so it turns
// false once the shelf has been moved away.
bool StandsAtShelf(const Human& human, const Shelf& shelf) {
    const HalfTile place = {human.useShelf_.x, human.useShelf_.y};
    return std::ranges::count(shelf.GetBelongAddress2(), place) > 0;
}

bool IsWaitingPlace(const Shelf& shelf) {
    return shelf.GetShelfData().Check(ShelfData::FLAG_WAITINGPLACE_SHELF);
}

// The choice is made by the leader even if a follower notices the trouble, so that the party stays
// together.
Next LookElsewhere(Human& human) {
    LeaderOf(human).ChooseAnew();
    return Next::Rewritten;
}

namespace {

// Nobody of a party stays behind.
Next SendHome(Human& human) {
    LeaderOf(human).GoHome();
    return Next::Rewritten;
}

void StandStill(Human& human) {
    if (human.seb_ != Human::SEB_H_WALK) human.ChangeSeb(Human::SEB_H_WALK);
    // Set back in each step of the wait, which holds the pose at its first picture.
    human.sebCnt_ = 0;
}

// They get up and trail the leader again.
void FreeFollowers(Human& human) {
    for (const Weak<Human>& member : human.group_->sub_) {
        // Members are weak references and may be gone. The leader is passed over, because its
        // queue has to go on with the visit.
        if (!member || human.group_->IsLeader(*member)) continue;
        member->queue_.Clear();
        member->ChangeSeb(Human::SEB_H_WALK);
    }
}

bool HasNoStaff(const Human& human) {
    // The search for staff is made once in STAFF_CHECK_TIME steps, to spare the others; a count of
    // 0 is such a step too.
    return human.shoppingStateCnt_ % STAFF_CHECK_TIME == 0 && !Human::IsExistClerk(*human.map_);
}

// True in the step in which the wait begins.
bool BeginWait(Human& human, int shoppingState) {
    // Called in every step of a wait, so the state is changed just in the first one.
    if (human.shoppingState_ == shoppingState) return false;
    human.ChangeShoppingState(shoppingState);
    return true;
}

// Staff rewrite the queue when they serve.
Next WaitForCheckout(Human& human, const Shelf& regi) {
    StandStill(human);
    human.direct_ = regi.GetUseDirect(human.isUseOtherSide_);
    BeginWait(human, Human::SHOPPINGSTATE_REGI_WAIT);
    // An empty line at the register means that this party is no longer in it, so waiting on would
    // lead nowhere.
    if (regi.userGroupList_.IsEmpty()) return LookElsewhere(human);
    return HasNoStaff(human) ? SendHome(human) : Next::Stay;
}

Next WaitForDish(Human& human, const Shelf& table) {
    human.sebCnt_ = 0;
    human.Regist_charaFukidashi(Human::CF_ID_WAIT_COOK);
    human.direct_ = table.GetUseDirect(human.isUseOtherSide_);
    BeginWait(human, Human::SHOPPINGSTATE_COOKING_WAIT_COOKING);
    // Both conditions belong to the question: the party goes home if the shop has no kitchen,
    // which is tested in each step, or if the staff check fails.
    return !human.map_->isExistKitchenShelf_ || HasNoStaff(human) ? SendHome(human) : Next::Stay;
}

Next WaitForLesson(Human& human, Shelf& classroom) {
    // Its pupils leave a classroom that was moved. A large one shows that only by its empty list.
    const bool isSmall = classroom.IsKind(MapchipData::SPSHELFINFO_MINICLASSROOM);
    // Needs a leader; it is the leader's place that is compared, not that of the pupil.
    if (isSmall && !StandsAtShelf(*human.group_->leader_, classroom)) return LookElsewhere(human);
    if (!classroom.userList_.ContainsFast(ThisRef(&human))) return LookElsewhere(human);
    human.sebCnt_ = 0;
    human.direct_ = classroom.GetUseDirect(human.isUseOtherSide_);
    const bool isNew = BeginWait(human, Human::SHOPPINGSTATE_MINICLASSR_PRIPARE);
    // Each new pupil starts the recruiting time again, which gives others time to join. Done in
    // every step, it would keep the count at 0 and the lesson from starting.
    if (isNew && classroom.state_ == Shelf::STATE_MINICLASSROOM_RECRUIT) classroom.stateCnt_ = 0;
    return Next::Stay;
}

Next WaitForCompany(Human& human, Command& command) {
    constexpr int TIME = 125;
    // References into the command itself, so that the count lasts from one step to the next.
    auto&& [count, use] = command.ArgumentsInPlace<2>();
    const bool waitsForStaff = use == Human::SCR_USE_WAITINGPLACE_CLERK;
    const int flag = waitsForStaff ? Human::FLG_WAIT_TALK_CLERK : Human::FLG_WAIT_TALK_GUEST;
    human.sebCnt_ = 0;
    human.flag_ |= flag;
    human.Regist_charaFukidashi(waitsForStaff ? Human::CF_ID_GUEST_TALKWAIT : Human::CF_ID_GUEST_TALKWAIT_GUEST);
    // Counting from 0, the first 124 steps stay and the 125th goes on.
    if (++count < TIME) return Next::Stay;
    // Has to be the same flag as above, which was set again in this very step; otherwise the guest
    // would still count as waiting after leaving.
    human.flag_ &= ~flag;
    human.queue_.DeleteShelfUserList(human.useShelf_.uid);
    human.queue_.ActShelfUse();
    return Next::Go;
}

// Counts this take of a guest who reaches into a rack; true: another one follows.
bool TakesAgain(Shelf& shelf) {
    const ShelfData& type = shelf.GetShelfData();
    // Other attitudes and money shelves are used once and leave tempTakeCnt_ untouched.
    if (type.useAttitude_ != ShelfData::USE_ATTITUDE_GET || type.usePType_ == ShelfData::USE_PTYPE_MONEY) return false;
    // Asked before this take is counted; the other order could change the number of takes.
    const bool hasTakeLeft = shelf.HasTakeLeft();
    ++shelf.tempTakeCnt_;
    return hasTakeLeft;
}

// Until all goods of the last take have flown into the hand.
int FlightTime(int goods) {
    constexpr int FIRST = 7, REST = 12;
    // The first product needs no interval: one takes 7 + 12 = 19 steps, and three at an interval
    // of 4 take 7 + 4 * 2 + 12 = 27.
    return FIRST + Human::GetFlightInterval(goods) * (goods - 1) + REST;
}

void Enjoy(Human& human, Shelf& shelf) {
    constexpr int SMILE_TIME = 30;
    shelf.CountGuestUse(human);
    human.StockExp(shelf);
    if (Happens(50)) human.smileCnt_ = SMILE_TIME;
}

void FinishUse(Human& human, Shelf& shelf) {
    // On a stock shelf a sum of 0 means that nothing was taken in any of the takes; such a use is
    // neither counted nor enjoyed. Shelves without stock are not asked for a sum.
    const bool isEmpty = shelf.GetShelfData().Check(ShelfData::FLAG_STOCKSHELF) && shelf.tempTakeGoodsSum_ == 0;
    if (!isEmpty) Enjoy(human, shelf);
    // Cleared after the test above and before the next user, whose sum would otherwise start with
    // these goods.
    shelf.tempTakeGoodsSum_ = 0;
    human.LeaveShelf(shelf);
    human.isUseOtherSide_ = RuleMath::Random(2) == 0; // of the next object
    human.ChangeSeb(Human::SEB_H_WALK);
    FreeFollowers(human);
    // Choosing the next object is part of a guest's visit, so staff get no such command.
    if (!human.IsClerk()) human.queue_.ActShelfFinish();
}

} // namespace

// Runs once per step until the use is over. The shelf is the leader's, also for followers.
// Registers, tables and classrooms have waits of their own that end from outside or by giving up;
// a waiting place ends by its own time, and other shelves count through UseShelf.
Next UseShelfUse(Human& human, Command& command) {
    const Ref<Shelf> shelf = LeadersShelf(human);
    if (!shelf) return LookElsewhere(human);
    switch (shelf->GetMapchipData().spShelfInfo_) {
    case MapchipData::SPSHELFINFO_REGI: return WaitForCheckout(human, *shelf);
    case MapchipData::SPSHELFINFO_TABLE:
    case MapchipData::SPSHELFINFO_ONE_TABLE: return WaitForDish(human, *shelf);
    case MapchipData::SPSHELFINFO_MINICLASSROOM:
    case MapchipData::SPSHELFINFO_MINICLASSROOM2: return WaitForLesson(human, *shelf);
    default: break;
    }
    if (IsWaitingPlace(*shelf)) return WaitForCompany(human, command);

    auto&& [count] = command.ArgumentsInPlace<1>();
    if (!human.UseShelf(*shelf, ++count)) return Next::Stay;
    if (TakesAgain(*shelf)) {
        // The next take begins its motion from the start, because UseShelf goes by this count.
        count = 0;
        human.ChangeSeb(Human::SEB_H_GET);
        // The wait goes ahead of the running command, which stays queued and carries on with the
        // next take once the goods have arrived.
        const CommandQueue::InFront first(human.queue_);
        human.queue_.WaitStop(FlightTime(shelf->tempTakeGoodsNum_));
        return Next::Rewritten;
    }
    FinishUse(human, *shelf);
    return Next::Go;
}

// Staff queue this as well, so they too need a group_ for FreeFollowers. If the shelf is gone,
// nothing is done, and followers keep their queues.
Next DeleteShelfUserList(Human& human, Command& command) {
    const auto [shelfUid] = command.Arguments<1>();
    const Ref<Shelf> shelf = Shelf::GetShelfFromUid(shelfUid, *human.map_);
    if (!shelf) return Next::Go;
    human.LeaveShelf(*shelf);
    FreeFollowers(human);
    return Next::Go;
}

// Counts a use as Enjoy does, but without the chance of a smile, and by uid because the shelf may
// have gone since this was queued.
Next CountUseShelf(Human& human, Command& command) {
    const auto [shelfUid] = command.Arguments<1>();
    const Ref<Shelf> shelf = Shelf::GetShelfFromUid(shelfUid, *human.map_);
    if (!shelf) return Next::Go;
    shelf->CountGuestUse(human);
    human.StockExp(*shelf);
    return Next::Go;
}

} // namespace lumistra::commands
