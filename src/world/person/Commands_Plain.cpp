// Commands that wait, turn, hop and show something, and those that set a single value.

#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/person/Commands.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"

namespace lumistra::commands {

// --- The person

// Who is hidden meanwhile stays so until a FlagOff.
Next Wait(Human& human, Command& command) {
    // The arguments are references into the queued command, so the countdown survives from step to
    // step.
    auto&& [time, isHidden] = command.ArgumentsInPlace<2>();
    if (isHidden) human.flag_ |= Human::FLG_NOTDISP;
    // A time of 3 counts 2, 1, 0: two steps stay, and in the third the next command already
    // begins. A time of 0 or 1 is over in its first step.
    return --time > 0 ? Next::Stay : Next::Go;
}

// Until somebody rewrites the queue.
Next Block(Human&, Command&) {
    // It never returns Go, so whatever is queued behind it does not run. Another person's command
    // or other code has to clear the queue, as the leader's commands do for the party.
    return Next::Stay;
}

// animeIndex_ goes back to 0 along with the new pose, which callers of human.ChangeSeb in the
// shelf commands do not do themselves.
Next ChangeSeb(Human& human, Command& command) {
    const auto [pose] = command.Arguments<1>();
    human.ChangeSeb(pose);
    human.animeIndex_ = 0;
    return Next::Go;
}

Next ChangeDirect(Human& human, Command& command) {
    const auto [direct] = command.Arguments<1>();
    human.direct_ = direct;
    return Next::Go;
}

// The argument is a mask: several flags can be set in one command, and those not named keep their
// state.
Next FlagOn(Human& human, Command& command) {
    const auto [bits] = command.Arguments<1>();
    human.flag_ |= bits;
    return Next::Go;
}

Next FlagOff(Human& human, Command& command) {
    const auto [bits] = command.Arguments<1>();
    human.flag_ &= ~bits;
    return Next::Go;
}

Next SebStop(Human& human, Command& command) {
    // Pose and frame are written anew in each step, so the person is held on this one frame even
    // if something else advances sebCnt_ in between.
    auto&& [count, time, pose, frame] = command.ArgumentsInPlace<4>();
    human.seb_ = pose;
    human.sebCnt_ = frame;
    // This one counts up: a time of 3 gives 1 and 2, which stay, then 3, which ends it. Even a
    // time of 0 shows the frame for one step.
    return ++count < time ? Next::Stay : Next::Go;
}

// A hop on top of a straight way down to the ground.
Next Jamp(Human& human, Command& command) {
    constexpr int ARMS_UP = 4;
    auto&& [count, startHeight, hopHeight, time] = command.ArgumentsInPlace<4>();
    human.seb_ = Human::SEB_H_CHEER;
    human.sebCnt_ = ARMS_UP;
    // Both parts use count before it is raised. With a startHeight of 20 and a time of 10, count 5
    // gives 10 for the way down, and the hop is added on top.
    const int hop = ToInt(RuleMath::GetParabolaValue(static_cast<float>(hopHeight), time, count));
    human.pos_.y_ = static_cast<float>(hop + RuleMath::RateConvert(count, 0, time, startHeight, 0));
    if (++count < time) return Next::Stay;
    // The last height computed belongs to count time - 1, which is still above the ground when
    // startHeight is not 0, so the landing is set exactly.
    human.pos_.y_ = 0;
    return Next::Go;
}

// Somebody has heard a call: an exclamation mark and a small hop.
Next BarkerNotice2(Human& human, Command& command) {
    constexpr int HOP_BEGIN = 3, HOP_END = 9, END = 14, HEIGHT = 6;
    auto&& [count] = command.ArgumentsInPlace<1>();
    // Tested for equality so that the icon is registered once and not in each step of the hop.
    if (count == 1) human.Regist_charaFukidashiIcon(Human::CF_ID_BARKER_NOTICE2, 0, false);
    // Counts 3 to 8 run through the arc as 0 to 5 of 6, with its middle at count 6. From 9 on the
    // person is put on the ground and stands there until the command ends at 14.
    if (count >= HOP_BEGIN)
        human.pos_.y_ = count < HOP_END ? RuleMath::GetParabolaValue(HEIGHT, HOP_END - HOP_BEGIN, count - HOP_BEGIN) : 0;
    return ++count < END ? Next::Stay : Next::Go;
}

Next Smile(Human& human, Command& command) {
    const auto [time] = command.Arguments<1>();
    // The queue does not wait for the smile; the next command begins in the same step.
    human.smileCnt_ = time;
    return Next::Go;
}

Next SetHaveObj(Human& human, Command& command) {
    const auto [object] = command.Arguments<1>();
    human.SetHaveObj(object);
    return Next::Go;
}

Next SetHaveIconValue(Human& human, Command& command) {
    const auto [icon, index, hasTray] = command.Arguments<3>();
    human.SetHaveIconValue(icon, index, hasTray);
    return Next::Go;
}

Next EffectVStop(Human& human, Command& command) {
    const auto [effect, x, y, count, value] = command.Arguments<5>();
    // The count is queued as a positive number and handed on negated: 8 arrives as -8.
    human.AddEffectVStop(effect, x, y, -count, value);
    return Next::Go;
}

Next RegistFukidashi(Human& human, Command& command) {
    const auto [bubble, wait, hop] = command.Arguments<3>();
    human.Regist_charaFukidashi(bubble, wait, hop);
    return Next::Go;
}

// Only what happens in the shop on screen is heard.
Next PlaySe(Human& human, Command& command) {
    const auto [sound] = command.Arguments<1>();
    const Ref<Map>& shown = AppData::GetInstance().world.GetNowMap();
    // A sound that cannot be heard is dropped, not kept for later. The test for shown has to come
    // before its index is read, and the person must be on a map unless one of the first two tests
    // already holds.
    if (UserData::GetInstance().camera.isTownField_ || !shown || shown->mapIndex_ != human.map_->mapIndex_) return Next::Go;
    Music::PlaySeMain(sound, Camera::ConvertGlobalToCamera(human.pos_));
    return Next::Go;
}

// --- Its work
Next ChangeWorkPhase(Human& human, Command& command) {
    const auto [phase] = command.Arguments<1>();
    human.work_.ChangePhase(phase);
    return Next::Go;
}

Next ChangeNormalWork(Human& human, Command&) {
    human.DropTask();
    return Next::Go;
}

// --- Shelves; what has gone in the meantime is left out
Next ChangeShelfState(Human& human, Command& command) {
    const auto [shelfUid, state] = command.Arguments<2>();
    // The queue holds a uid and not a pointer, because the shelf may be gone by the time the
    // command runs. It is looked up on the map where the person is then.
    if (const Ref<Shelf> shelf = Shelf::GetShelfFromUid(shelfUid, *human.map_)) shelf->ChangeState(state);
    return Next::Go;
}

Next SetShelfItem(Human& human, Command& command) {
    const auto [shelfUid, type, exist1, exist2, count1, count2, goodsId, portions] = command.Arguments<8>();
    const Ref<Shelf> shelf = Shelf::GetShelfFromUid(shelfUid, *human.map_);
    if (!shelf) return Next::Go;
    // Only a shelf that already has an itemParam_ gets a new one, with all six values replaced
    // together. The buy list below is filled whether or not it has one.
    if (shelf->itemParam_) shelf->itemParam_.emplace(type, exist1, exist2, count1, count2, goodsId);
    if (type == Shelf::ITEMTYPE_SETNONE_REGISTCOOK)
        human.AddBuyListCook(*shelf, AppData::GetInstance().tables.goodsData_[goodsId], portions);
    return Next::Go;
}

Next MoveTableChair(Human& human, Command& command) {
    const auto [shelfUid, chair] = command.Arguments<2>();
    // SeatOpposite queues this with the side of the partner, so the chair moves only once that
    // person has arrived.
    if (const Ref<Shelf> shelf = Shelf::GetShelfFromUid(shelfUid, *human.map_)) shelf->Set_chairCnt(chair);
    return Next::Go;
}

Next SetShelfDoorCnt(Human& human, Command& command) {
    const auto [shelfUid, doorCnt] = command.Arguments<2>();
    if (const Ref<Shelf> shelf = Shelf::GetShelfFromUid(shelfUid, *human.map_)) shelf->doorCnt_ = doorCnt;
    return Next::Go;
}

Next AddBicycleNum(Human& human, Command& command) {
    const auto [shedUid, change] = command.Arguments<2>();
    if (const Ref<Shelf> shed = Shelf::GetShelfFromUid(shedUid, *human.map_))
        shed->bicycleNum_ = RuleMath::Clamp(shed->bicycleNum_ + change, 0, Shelf::BICYCLE_HAVEMAX);
    return Next::Go;
}

} // namespace lumistra::commands
