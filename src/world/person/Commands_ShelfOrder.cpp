// How people come to use a shelf: they line up, take their places and get ready. UseShelf queues these steps in their order. A
// party uses a shelf together; its leader's commands move the others.

#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/person/Commands.h"
#include "world/person/StaffWork.h"
#include "world/shop/Group.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"

#include <algorithm>

namespace lumistra::commands {

namespace {

// The pause between moving a chair and sitting down. TakePose and SeatOpposite both use it, and it
// follows the last entry of CHAIR_MOVE_TIME, so a change there carries over to both.
constexpr int CHAIR_TIME = Shelf::CHAIR_MOVE_TIME.back() - 1;
constexpr int LOOK_AROUND_TIME = 100; // steps, a little longer than most uses

bool IsTable(const Shelf& shelf) {
    return shelf.GetMapchipData().IsTableObject();
}

// --- The line

// Someone in the line already heads for another object.
bool IsLineStuck(const Human& human, const Shelf& shelf) {
    // Parties that have gone, those without a leader and the person's own are passed over.
    // UseShelfOrder then gives up at once instead of standing behind somebody who may not move up.
    for (const Weak<Group>& party : shelf.userGroupList_) {
        const Human* leader = party ? party->GetLeader() : nullptr;
        if (leader && leader != &human && leader->useShelf_.uid != human.useShelf_.uid) return true;
    }
    return false;
}

// Asking for the place also joins the line. The first call appends the party and returns its
// index; later calls find it again, so UseShelfOrder can ask in each step. Behind two parties the
// answer is 2, and it becomes 1 when an entry ahead is removed.
int PlaceInLine(const Human& human, Shelf& shelf) {
    for (int i = 0; i < shelf.userGroupList_.Size(); ++i) {
        const Weak<Group>& party = shelf.userGroupList_.ElementAt(i);
        if (party && party->IsLeader(human)) return i;
    }
    shelf.userGroupList_.AddElement(human.group_);
    return shelf.userGroupList_.Size() - 1;
}

// Whoever rests alone at a waiting place and is still without company, or none.
Ref<Human> WhoWantsCompany(const Shelf& shelf) {
    // Exactly one party must be listed, so the caller's own must not be in the list any more.
    const bool isOneThere = IsWaitingPlace(shelf) && shelf.userGroupList_.Size() == 1;
    const Ref<Human> waiting = isOneThere ? staffwork::FirstInLine(shelf) : nullptr;
    if (!waiting || waiting->flag_ & Human::FLG_USE_WAITINGRSHELF) return nullptr;
    return waiting->flag_ & Human::FLG_WAIT_TALK_GUEST ? waiting : nullptr;
}

void TalkWith(Human& human, const Ref<Human>& partner) {
    human.ChangeSeb(Human::SEB_H_WALK);
    // LeaveOccupied has emptied the queue, so a FlagOff that was still waiting there will not run.
    // The flags are put right here instead.
    human.flag_ &= ~(Human::FLG_NOTDISP | Human::FLG_MOVESTOP | Human::FLG_DISP_WALLET);
    human.flag_ |= Human::FLG_ANIME;
    human.work_.ChangeTaskState(Human::TASKSTATE_ACTING);
    human.SetWorkId(Human::WORKID_TASK_GUEST_TALK_GUEST);
    human.work_.human = partner;
}

// Nobody lines up here: people leave the shelf and join whoever wants company, or look for something else.
Next LeaveOccupied(Human& human, Shelf& shelf) {
    // The reference to the running command is dead from here on, which is why both ways out return
    // Rewritten. LeaveShelf comes before WhoWantsCompany, because PlaceInLine has just added this
    // party to the list that must hold only one.
    human.queue_.Clear();
    human.LeaveShelf(shelf);
    if (human.IsClerk()) human.DropTask();
    if (!human.IsGuest()) return Next::Rewritten;
    if (const Ref<Human> partner = WhoWantsCompany(shelf)) {
        TalkWith(human, partner);
    } else {
        if (IsTable(shelf)) human.Regist_charaFukidashi(Human::CF_ID_TABLE_FULL);
        human.SetNextUseShelf(Human::ONWARD_TO_ALL);
    }
    return Next::Rewritten;
}

// Whoever stands behind others looks around now and then. The longer the line, the less charm another object needs.
bool SeesSomethingFree(const Human& human, const Shelf& shelf, int place) {
    const int charm = shelf.GetParam(ShelfData::PARAM_CHARM);
    // The modulo stands before the walk through all shelves, so that search happens at most once
    // in 100 counts of stateCnt_. At place 2 a shelf with a charm of 100 loses to a free one with
    // 50, at place 4 to one with 25. The answer is only whether such a shelf exists; which one is
    // taken is decided anew after leaving.
    return human.IsGuest() && human.stateCnt_ % LOOK_AROUND_TIME == 0 &&
           std::ranges::any_of(human.map_->shelfList_.Elements(), [&](const Ref<Shelf>& other) {
               return other.Get() != &shelf && HasRoomFor(*human.group_, *other) && other->GetStockRate() > 0 &&
                      human.ChUseShelf(*other) && other->GetParam(ShelfData::PARAM_CHARM) * place >= charm;
           });
}

// The line at a register stands close, one behind the other.
void WaitAtRegister(Human& human, const Shelf& regi, int place) {
    constexpr float FIRST_GAP = 30;
    // People are counted, not parties: behind a party of three and a single guest there are four
    // gaps.
    int ahead = 0;
    for (int i = 0; i < place; ++i)
        if (const Weak<Group>& party = regi.userGroupList_.ElementAt(i)) ahead += static_cast<int>(party->sub_.size());
    // A rate of 50 halves the gap, and anything above 100 counts as 100, so the line never
    // stretches beyond FOLLOW_DIS_SHORT.
    const float gap = Group::FOLLOW_DIS_SHORT * static_cast<float>(std::min(regi.olderLenShortRate, 100)) / 100;
    const float behind = FIRST_GAP + static_cast<float>(ahead) * gap;
    const int direct = regi.GetUseDirect(human.isUseOtherSide_);
    const Tile& front = FACING_STEPS[direct];
    human.goalPos_ = Human::GetShelfUsePos(Human::FOR_GUESTS, regi, human.isUseOtherSide_);
    // Stepping back against the direction in which customers look puts the place behind the front
    // one. The goal is computed anew in each step, so the line closes up as ahead shrinks.
    human.goalPos_.x_ -= static_cast<float>(front.x) * behind;
    human.goalPos_.z_ -= static_cast<float>(front.y) * behind;
    // Only on arrival does the person stop on frame 0 and turn to the register; until then the
    // walk keeps its own frame and direction.
    if (!human.Proc_move_justPos(human.goalPos_, human.GetMoveSpeedEva())) return;
    human.sebCnt_ = 0;
    human.direct_ = direct;
}

void WaitFacing(Human& human, const Shelf& shelf) {
    const HalfTile nearest = human.GetNearCell(shelf);
    human.sebCnt_ = 0;
    // Column first: with the nearest cell at (4, 6), somebody at (4, 8) looks down, while somebody
    // at (2, 8) looks right although the shelf is also nearer in y.
    human.Regist_charaFukidashi(Human::CF_ID_ORDER_INSHOP);
    if (nearest.x == human.address2_.x)
        human.direct_ = nearest.y < human.address2_.y ? GameConstants::DIRECT_DOWN : GameConstants::DIRECT_UP;
    else
        human.direct_ = nearest.x < human.address2_.x ? GameConstants::DIRECT_LEFT : GameConstants::DIRECT_RIGHT;
}

} // namespace

bool HasRoomFor(const Group& party, const Shelf& shelf) {
    const bool isClassroom =
        shelf.IsKind(MapchipData::SPSHELFINFO_MINICLASSROOM) || shelf.IsKind(MapchipData::SPSHELFINFO_MINICLASSROOM2);
    // Each pupil counts, those already in userList_ and the whole party. With a capacity of 4 and
    // two pupils there, a party of three makes 5 and does not fit. Any party in userGroupList_
    // rules the shelf out, whatever its kind.
    const auto pupils = shelf.userList_.Size() + std::ssize(party.sub_);
    return shelf.userGroupList_.IsEmpty() && (!isClassroom || pupils <= shelf.GetShelfData().useCapacity_);
}

// What arrival or work asks for becomes the steps of a use.
Next UseShelf(Human& human, Command& command) {
    const int use = command.Opcode();
    // Only members in the PRI_USE state move on to USING; the others keep theirs.
    for (const Weak<Human>& member : human.group_->sub_) {
        if (!member) continue;
        int& excitement = member->interest_.joy;
        if (excitement == Interest::BUYINTERESTMETERUKIUKISTATE_PRI_USE) excitement = Interest::BUYINTERESTMETERUKIUKISTATE_USING;
    }
    if (use == Human::SCR_USE_MINICLASSROOM) {
        // In a classroom the single steps are queued later, by each pupil.
        human.queue_.UseShelfOrderMiniClassroomPri();
        return Next::Go;
    }
    // The order matters: a place in the line comes first, then the goal, then the others' seats,
    // which are worked out from that goal, and only then the walk.
    human.queue_.UseShelfOrder();
    human.queue_.UseShelfMoveUsePosSet(0);
    human.queue_.UseShelfMoveUsePosSetSub();
    human.queue_.UseShelfMoveUsePos();
    // Staff at work get one command that knows the kind of use. Guests, and staff with
    // SCR_USE_SHELF_CLERK_NORMAL, get ready and use the shelf in two commands.
    if (human.IsClerk() && use != Human::SCR_USE_SHELF_CLERK_NORMAL) {
        human.queue_.UseShelfUseSetClerk(use);
    } else {
        human.queue_.UseShelfUseSet();
        human.queue_.UseShelfUse(use);
    }
    return Next::Go;
}

Next UseShelfOrder(Human& human, Command&) {
    const Ref<Shelf> shelf = human.GetTargetShelf();
    // Checked before PlaceInLine, so a party that finds two others at a table is not added to the
    // list.
    const bool isTaken = shelf && IsTable(*shelf) && shelf->userGroupList_.Size() >= 2;
    if (!shelf || isTaken || IsLineStuck(human, *shelf)) return LookElsewhere(human);

    const int place = PlaceInLine(human, *shelf);
    if (place == 0) return Next::Go;
    // Reached only by those who are not first. Shelves with this flag have no line at all, a
    // register has its own kind, and at the rest people wait where they are and may leave from
    // place 2 on.
    if (shelf->GetShelfData().Check(ShelfData::FLAG_NOTUSE_EXIST_USER)) return LeaveOccupied(human, *shelf);
    if (shelf->IsKind(MapchipData::SPSHELFINFO_REGI)) {
        WaitAtRegister(human, *shelf, place);
    } else {
        if (place > 1 && SeesSomethingFree(human, *shelf, place)) return LeaveOccupied(human, *shelf);
        WaitFacing(human, *shelf);
    }
    return Next::Stay;
}

// --- Places in a small classroom: everybody takes one, not just the leader

Next UseShelfOrderMiniClassroomPri(Human& human, Command&) {
    // Each member's queue is replaced, and so is the rest of the leader's own. This command has
    // already left the queue, so Go lets the new order begin in the same step.
    for (const Weak<Human>& member : human.group_->sub_) {
        if (!member) continue;
        member->queue_.Clear();
        member->queue_.UseShelfOrderMiniClassroom();
    }
    return Next::Go;
}

Next UseShelfOrderMiniClassroom(Human& human, Command&) {
    const Ref<Shelf> classroom = LeadersShelf(human);
    // LeadersShelf has to be asked first: it gives none when the leader has gone, and only then
    // may leader_ be followed without a test.
    if (!classroom || !StandsAtShelf(*human.group_->leader_, *classroom)) return LookElsewhere(human);

    const Weak<Human> self = ThisRef(&human);
    // The index in userList_ is the pupil's place. Whoever is already listed keeps it, so waiting
    // below does not add anybody twice.
    int place = classroom->userList_.IndexOfFast(self);
    if (place < 0) {
        place = classroom->userList_.Size();
        classroom->userList_.AddElement(self);
    }
    // With a capacity of 4 the places 0 to 3 are good, and whoever gets 4 takes the whole party
    // away. The loop also empties this person's queue, so Go would erase a command that is not its
    // own; Rest leaves what the leader has just received for the next step.
    if (place >= classroom->GetShelfData().useCapacity_) { // no room for all: the party goes on together
        const Ref<Human> leader = human.group_->leader_.Lock();
        human.LeaveShelf(*classroom);
        for (const Weak<Human>& member : human.group_->sub_)
            if (member) member->queue_.Clear();
        leader->SetNextUseShelf(Human::ONWARD_TO_ALL);
        return Next::Rest;
    }
    if (place == 0 && !human.IsLeader()) { // without its leader nobody begins a class
        human.queue_.Clear();
        // The queue is empty now, and Go would make RunOn erase from an empty list.
        return Next::Rewritten;
    }
    // Pupils wait here with their place kept until the classroom is in one of these two states.
    if (classroom->state_ != Shelf::STATE_NORMAL && classroom->state_ != Shelf::STATE_MINICLASSROOM_RECRUIT) return Next::Stay;
    // These go behind the present command, which RunOn then removes. The step that seats the
    // others is left out, since each pupil walks to a place of its own.
    human.queue_.UseShelfMoveUsePosSet(place);
    human.queue_.UseShelfMoveUsePos();
    human.queue_.UseShelfUseSet();
    human.queue_.UseShelfUse(Human::SCR_USESHELF_ORDER_MINICLASSROOM);
    return Next::Go;
}

// --- Taking places

Next UseShelfMoveUsePosSet(Human& human, Command& command) {
    const Ref<Shelf> shelf = LeadersShelf(human);
    if (!shelf) return LookElsewhere(human);
    // The order is 0 at ordinary shelves and the pupil's place in a classroom.
    const auto [order] = command.Arguments<1>();
    if (shelf->IsKind(MapchipData::SPSHELFINFO_MINICLASSROOM2)) {
        human.goalPos_ = shelf->GetMiniClassroom2Pos(false, order, shelf->GetShelfData().useCapacity_ - 1);
        return Next::Go;
    }
    // Set before the position is asked for; UseShelfUseSet later reads the same side for the
    // direction and the chair.
    if (shelf->IsKind(MapchipData::SPSHELFINFO_ONE_TABLE)) human.isUseOtherSide_ = false;
    human.goalPos_ = Human::GetShelfUsePos(Human::FOR_GUESTS, *shelf, human.isUseOtherSide_, order);
    return Next::Go;
}

namespace {

// The second member sits down opposite and stays until the leader has finished.
void SeatOpposite(const Human& human, const Shelf& table) {
    const Ref<Human> partner = human.group_->sub_[1].Lock();
    if (!partner) return;
    // The partner takes the side that the leader does not use, and position, direction and chair
    // all have to agree on it.
    const bool side = !human.isUseOtherSide_;
    // Without this, older commands would run before the walk to the table.
    partner->queue_.Clear();
    partner->goalPos_ = Human::GetShelfUsePos(Human::FOR_GUESTS, table, side);
    partner->queue_.GoGoalPos(ToInt(partner->goalPos_.x_), ToInt(partner->goalPos_.z_));
    partner->queue_.ChangeDirect(table.GetUseDirect(side));
    partner->queue_.MoveTableChair(table.uid_, side);
    partner->queue_.WaitStop(CHAIR_TIME);
    partner->queue_.ChangeSeb(Human::SEB_H_SIT);
    partner->queue_.EmptyRoop();
}

// Side by side on a bench, across the direction in which they look.
void SeatSideBySide(Human& human, const Shelf& bench) {
    const int direct = bench.GetUseDirect(!human.isUseOtherSide_);
    const int members = static_cast<int>(human.group_->sub_.size());
    // The row grows with the party: 24 for two, 32 for three, 48 for five. Three members thus sit
    // at -16, 0 and +16 from the middle. There must be at least two, since the loop divides by
    // members - 1; the caller sees to that.
    const float span = RuleMath::RateConvert(static_cast<float>(members), 2, 5, 24, 48);
    // Returns a reference, so the same function reads the middle and writes a member's goal. An
    // odd direction lays the row along z, an even one along x.
    const auto alongBench = [direct](auto& place) -> auto& {
        return direct % 2 != 0 ? place.z_ : place.x_;
    };
    // A copy, because the loop also overwrites the goal of the person it came from.
    const Vector3D middle = human.goalPos_;
    const float first = alongBench(middle) - span / 2;

    for (int i = 0; i < members; ++i) {
        const Ref<Human> member = human.group_->sub_[i].Lock();
        if (!member) continue;
        member->goalPos_ = middle;
        alongBench(member->goalPos_) = first + static_cast<float>(i) * span / static_cast<float>(members - 1);
        // The one who runs this gets a new goal but keeps the queue, which still holds the walk
        // and the use itself.
        if (member.Get() == &human) continue;
        member->queue_.Clear();
        member->queue_.GoGoalPos(ToInt(member->goalPos_.x_), ToInt(member->goalPos_.z_));
        member->queue_.ChangeDirect(direct);
        // What the leader carries is shared out, and the pose follows from the leader's list, not
        // the member's own.
        if (!human.haveIconList_.empty()) member->haveIconList_ = human.haveIconList_;
        member->queue_.ChangeSeb(human.haveIconList_.empty() ? Human::SEB_H_SIT : Human::SEB_H_SIT_EAT);
        member->queue_.EmptyRoop();
    }
}

} // namespace

Next UseShelfMoveUsePosSetSub(Human& human, Command&) {
    const Ref<Shelf> shelf = LeadersShelf(human);
    if (!shelf) return LookElsewhere(human);
    if (human.group_->sub_.size() < 2) return Next::Go;
    // At other kinds of table nobody else is seated here, and at shelves where people do not sit
    // the others stay as they are.
    if (shelf->IsKind(MapchipData::SPSHELFINFO_TABLE))
        SeatOpposite(human, *shelf);
    else if (!IsTable(*shelf) && shelf->GetShelfData().useAttitude_ == ShelfData::USE_ATTITUDE_SIT)
        SeatSideBySide(human, *shelf);
    return Next::Go;
}

Next UseShelfMoveUsePos(Human& human, Command&) {
    // Asked again in each step of the walk, so a shelf that goes meanwhile ends it.
    if (!LeadersShelf(human)) return LookElsewhere(human);
    return human.Proc_move_justPos(human.goalPos_, human.GetMoveSpeedEva()) ? Next::Go : Next::Stay;
}

// --- Getting ready

namespace {

void TakePose(Human& human, Shelf& shelf) {
    if (IsTable(shelf)) {
        shelf.Set_chairCnt(human.isUseOtherSide_);
        // UseShelfUse is already queued. While this object lives, new commands go before it;
        // otherwise the person would sit down only after the use.
        const CommandQueue::InFront first(human.queue_);
        human.queue_.WaitStop(CHAIR_TIME);
        human.queue_.ChangeSeb(Human::SEB_H_SIT);
        return;
    }
    if (IsWaitingPlace(shelf)) {
        human.ChangeSeb(Human::SEB_H_WALK);
        // Replaces the direction that UseShelfUseSet has just set, so the pose has to be taken
        // after it.
        human.direct_ = GameConstants::DIRECT_DOWN;
        return;
    }
    switch (shelf.GetShelfData().useAttitude_) {
    case ShelfData::USE_ATTITUDE_STAND: human.ChangeSeb(Human::SEB_H_WALK); break;
    case ShelfData::USE_ATTITUDE_SIT:
        human.ChangeSeb(human.haveIconList_.empty() ? Human::SEB_H_SIT : Human::SEB_H_SIT_EAT);
        break;
    case ShelfData::USE_ATTITUDE_GET: human.ChangeSeb(Human::SEB_H_GET); break;
    default: break;
    }
}

// Somebody with a full purse reaches into a rack up to three times.
int TakesFromRack(const Human& human, const Shelf& shelf) {
    constexpr int MOST = 3;
    const int price = shelf.param_[ShelfData::PARAM_PRICE];
    // Also keeps a price of 0 out of the division below.
    if (human.wallet_.value < 1 || price < 1) return 1;
    // With 1000 in the purse, a price of 100 and two pieces a take, the money is enough for 5
    // takes, cut to 3, of which chance picks 1 to 3. With 300 it is enough for one, and no chance
    // is involved.
    const int most = std::min(human.wallet_.value / (price * human.GetOneTakeNumMax(false)), MOST);
    return most > 1 ? RuleMath::Random(most) + 1 : 1;
}

// How often the guest will reach in, or how many hearts it will get. Who is not keen takes the share that is usual in such a shop
// for its age and gender.
void PlanTakes(const Human& human, Shelf& shelf) {
    const ShelfData& type = shelf.GetShelfData();
    // The plan is kept on the shelf and not with the person, so each new use has to start the
    // counts from zero.
    shelf.tempTakeCnt_ = 0;
    shelf.tempTakeGoodsSum_ = 0;
    if (type.useAttitude_ == ShelfData::USE_ATTITUDE_SEE && type.usePType_ == ShelfData::USE_PTYPE_NOTE)
        shelf.tempTakeNum_ = Human::GetUseShelfNoteNum(shelf);
    else if (type.useAttitude_ == ShelfData::USE_ATTITUDE_GET && type.Check(ShelfData::FLAG_STOCKSHELF))
        shelf.tempTakeNum_ = TakesFromRack(human, shelf);

    constexpr int EXCITED = 300;
    const bool isExcited = human.interest_.joy != Interest::BUYINTERESTMETERUKIUKISTATE_NONE;
    // An excited guest needs an interest of 300 to count as keen, any other one Interest::KEEN.
    // Keen guests keep the full number.
    const bool isKeen = human.interest_.value >= (isExcited ? EXCITED : Interest::KEEN);
    if (shelf.tempTakeNum_ < 1 || isKeen) return;
    const GuestData& guest = human.GetGuestData();
    const int rate = human.GetStoreFormData()->stockShelfTakeRate_[guest.generation_].at(guest.gender_);
    // Whole numbers round down: 3 takes at a rate of 70 become 2. At 20 the result would be 0, and
    // the lower limit keeps it at 1.
    shelf.tempTakeNum_ = std::max(shelf.tempTakeNum_ * rate / 100, 1);
}

} // namespace

Next UseShelfUseSet(Human& human, Command&) {
    const Ref<Shelf> shelf = LeadersShelf(human);
    // The walk took time, so the shelf may have gone or another party may have lined up at the
    // table; both are checked again before anybody sits down.
    if (!shelf || (IsTable(*shelf) && shelf->userGroupList_.Size() >= 2)) return LookElsewhere(human);
    human.sebCnt_ = 0;
    human.direct_ = shelf->GetUseDirect(human.isUseOtherSide_);
    TakePose(human, *shelf);
    PlanTakes(human, *shelf);
    return Next::Go;
}

} // namespace lumistra::commands
