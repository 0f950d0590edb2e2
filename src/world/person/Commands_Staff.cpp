// Commands that only staff carry out: calling and greeting, talking, stocking, cooking, shutters and rest.

#include "core/IntMath.h"
#include "world/AppData.h"
#include "world/Chance.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/person/Commands.h"
#include "world/person/StaffWork.h"
#include "world/shop/Item.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"

#include <algorithm>

namespace lumistra::commands {
namespace {

void FaceTarget(Human& clerk) {
    // The target is a weak reference; once it is gone, the clerk keeps the last direction.
    if (const Human* target = clerk.clerk_barkerTarget_.Get()) clerk.FaceToward(target->screen_pos_);
}

// Each heart flies to anyone in range.
void ThrowHearts(Human& clerk, const Shelf* shelf, int origin) {
    const std::vector<Human*> targets = clerk.map_->GetBarkerTargets(clerk, origin);
    const int hearts = clerk.GetBakerChargeNum();
    for (int i = 0; i < hearts; ++i) {
        // Drawn anew for each heart, so one person may get several. With nobody in range the
        // hearts are still thrown, without a target.
        const Human* target = targets.empty() ? nullptr : OneOf(targets);
        clerk.map_->AddEffHeartFromClerk(clerk, target, shelf, i, origin);
    }
}

} // namespace

// Stays for as many steps as the count needs to reach end. Speech bubble, smile and hearts belong
// to the single step with a count of 1, so counting from 0 with an end of 1 would finish before
// them.
Next BarkerWait(Human& clerk, Command& command) {
    auto&& [count, end] = command.ArgumentsInPlace<2>();
    FaceTarget(clerk);
    if (count == 1) {
        clerk.Regist_charaFukidashi(Human::CF_ID_BARKER, 0, Human::FUKIDASHI_JAMP_MODE_NORMAL);
        staffwork::SmileMostly(clerk, end);
        ThrowHearts(clerk, nullptr, EffHeart::EFFHEARTFROMINFO_CLERK_OUT);
    }
    return ++count < end ? Next::Stay : Next::Go;
}

Next BarkerWaitInStore(Human& clerk, Command& command) {
    constexpr int TURN_TIME = 30, TURN_CHANCE = 30;
    auto&& [count, end] = command.ArgumentsInPlace<2>();
    FaceTarget(clerk);
    // Adds 1 to 3 to the direction and wraps around at FACINGS, so with four of them the clerk
    // turns somewhere new: from 2, a draw of 1 leads to 4 % 4 = 0. With a target, FaceTarget turns
    // the clerk back in the next step.
    if (count % TURN_TIME == 0 && Happens(TURN_CHANCE)) clerk.direct_ = (clerk.direct_ + 1 + RuleMath::Random(3)) % FACINGS;
    if (count == 1) {
        clerk.Regist_charaFukidashi(Human::CF_ID_BARKER_INSTORE, 0, Human::FUKIDASHI_JAMP_MODE_NORMAL);
        staffwork::SmileMostly(clerk, end);
        // The shelf may have gone since the task was given; the hearts are then thrown without
        // one.
        const Ref<Shelf> shelf = clerk.work_.shelf.Lock();
        ThrowHearts(clerk, shelf.Get(), EffHeart::EFFHEARTFROMINFO_CLERK_IN);
    }
    return ++count < end ? Next::Stay : Next::Go;
}

Next Greeting(Human& clerk, Command& command) {
    auto&& [count, end] = command.ArgumentsInPlace<2>();
    FaceTarget(clerk);
    if (count == 1) {
        clerk.Regist_charaFukidashi(Human::CF_ID_GREETING);
        staffwork::SmileMostly(clerk, end);
    }
    return ++count < end ? Next::Stay : Next::Go;
}

// Runs like Greeting, but with its own bubble and without a smile.
Next GreetingBow(Human& clerk, Command& command) {
    auto&& [count, end] = command.ArgumentsInPlace<2>();
    FaceTarget(clerk);
    if (count == 1) clerk.Regist_charaFukidashi(Human::CF_ID_GREETING_BOW);
    return ++count < end ? Next::Stay : Next::Go;
}

// Whoever speaks raises the arms meanwhile; the other one stands still.
Next TalkWaitClerk(Human& human, Command& command) {
    constexpr int CHEER_CHANCE = 60;
    const auto [firstSpeaks, firstEnds, secondSpeaks, secondEnds, end] = Human::CLERK_TALK_CLERK_TIME;
    auto&& [count, time, pattern] = command.ArgumentsInPlace<3>();
    // Pattern 0 gets the first pair of times and any other pattern the second, which gives the two
    // talkers separate turns.
    const int speaks = pattern == 0 ? firstSpeaks : secondSpeaks, silent = pattern == 0 ? firstEnds : secondEnds;
    const int cheerTime = 2 * Human::GetPoseLength(Human::SEB_H_CHEER);

    // Arms stay up for two lengths of the pose at most, and not beyond the turn: with speaks at
    // 30, silent at 100 and a pose of 20 steps, that is from 30 to 69.
    const bool isSpeaking = count >= speaks && count < std::min(silent, speaks + cheerTime);
    // Patterns other than 0 and 1 keep the arms down for the whole talk.
    if (isSpeaking && (pattern == 0 || pattern == 1)) {
        // Changed once per turn, so that the pose can play through instead of being set again in
        // each step.
        if (human.seb_ != Human::SEB_H_CHEER) human.ChangeSeb(Human::SEB_H_CHEER);
        if (count == speaks && Happens(CHEER_CHANCE)) human.smileCnt_ = cheerTime;
    } else {
        human.ChangeSeb(Human::SEB_H_WALK);
    }
    return ++count < time ? Next::Stay : Next::Go;
}

Next ShopProductStock(Human& clerk, Command& command) {
    const auto [shelfUid, count] = command.Arguments<2>();
    const Ref<Shelf> shelf = Shelf::GetShelfFromUid(shelfUid, *clerk.map_);
    if (!shelf) return Next::Go;
    const GoodsData* goods = shelf->GetGoodsData();
    // Tested again for each batch, because between the batches queued by Stock guests may take
    // goods, material may run out or another clerk may fill the shelf.
    const bool isWanted = goods && clerk.map_->IsExistGoodsMaterial(*goods) && shelf->goods_.count < shelf->GetStockMax();
    if (isWanted) {
        shelf->AddShopProduct(count);
        clerk.map_->ExpendGoodsMaterial(*goods, count, false);
    } else {
        // Drops the batches still queued and with them the step back at their end, which is why
        // that is queued again here, after the clearing.
        clerk.queue_.Clear();
        staffwork::StepBack(clerk);
    }
    return Next::Go;
}

Next CookRegist(Human& clerk, Command& command) {
    constexpr std::size_t MOST_DISHES = 10;
    // The order of these seven has to match the one in which the command was queued.
    const auto [shelfUid, state, dishId, iconId, iconIndex, exp, portions] = command.Arguments<7>();
    const Ref<Shelf> shelf = Shelf::GetShelfFromUid(shelfUid, *clerk.map_);
    // With 10 dishes on the shelf, or the shelf gone, the dish is lost without a message; the
    // clerk's queue goes on as usual.
    if (!shelf || shelf->cookList_.size() >= MOST_DISHES) return Next::Go;
    const Ref<CookEntry> dish = New<CookEntry>();
    dish->state = state;
    // Given by this shelf, so a dish that is carried elsewhere gets another uid, and an old one
    // has to be searched for on its old shelf.
    dish->uid = shelf->GetCookUniqueId();
    dish->dish = dishId;
    dish->iconId = iconId;
    dish->iconIndex = iconIndex;
    dish->exp = exp;
    dish->stock = Shelf::COOKSTOCKNUM_MAX;
    dish->portions = portions;
    shelf->cookList_.push_back(dish);
    return Next::Go;
}

// The points of a cook reach the kitchen's meter while the cook still works.
Next SetShelfAddPointKitchen(Human& clerk, Command& command) {
    auto&& [shelfUid, points, count] = command.ArgumentsInPlace<3>();
    // Starts below zero and counts up to it: from -2 it stays for two steps and acts in the third,
    // from 0 it acts at once.
    if (count++ < 0) return Next::Stay;
    const Ref<Shelf> shelf = Shelf::GetShelfFromUid(shelfUid, *clerk.map_);
    if (!shelf || !shelf->backyard_) return Next::Go;
    auto& kitchen = *shelf->backyard_;
    // -1 means that no dish has been chosen yet. The first points choose it; if there is none to
    // choose, they are lost.
    if (kitchen.dish == -1) {
        const GoodsData* dish = clerk.map_->GetCookGoodsData(*shelf);
        if (!dish) return Next::Go;
        kitchen.dish = dish->id_;
    }
    kitchen.state = Shelf::BYDPSTATE_EFF;
    kitchen.stateCount = 0;
    kitchen.shownFrom = kitchen.point;
    // Just the range of the animation is set here: 40 points and 25 new ones show a run from 40 to
    // 65, while point itself stays 40.
    kitchen.shownTo = kitchen.point + points;
    return Next::Go;
}

Next ShutterWork(Human& clerk, Command& command) {
    const auto [closes, x, y] = command.Arguments<3>();
    // The door is found by its position when the command runs; if none stands there any more,
    // nothing happens.
    if (AutoDoor* door = clerk.map_->FindAutoDoor({x, y}))
        door->ChangeShutter(closes ? AutoDoor::AD_SHUTTERSTATE_TO_CLOSE : AutoDoor::AD_SHUTTERSTATE_TO_OPEN);
    return Next::Go;
}

Next ItemChangeState(Human& clerk, Command& command) {
    const auto [state] = command.Arguments<1>();
    const Ref<Item> item = clerk.work_.item.Lock();
    if (!item) return Next::Go;
    item->ChangeState(state);
    // Reported for this state alone, and after the change, so that the report meets the item in
    // its new state.
    if (state == Item::STATE_GET) UserData::GetInstance().report.Regist_mainGetItem(clerk, *item, *clerk.map_);
    return Next::Go;
}

Next CountWorkPolicy(Human& clerk, Command& command) {
    const auto [policy] = command.Arguments<1>();
    clerk.GetGuestData().CntWorkPolicy(policy);
    return Next::Go;
}

// Only the policy counts, not the work.
Next DecreasePhysical(Human& clerk, Command& command) {
    const auto [work, policy] = command.Arguments<2>();
    clerk.GetGuestData().DecreasePhysical(policy);
    return Next::Go;
}

// The count lies in recovery_ and not in the command, so stateCount and stepsForOne have to be set
// before the rest begins.
Next RestClerkRoom(Human& clerk, Command&) {
    GuestData& data = clerk.GetGuestData();
    clerk.FaceViewer();
    if (data.clerkRoom_) clerk.sebCnt_ = 0;

    const int count = ++clerk.recovery_.stateCount;
    const int pointTime = clerk.recovery_.stepsForOne;
    const std::array<int, 5> ends = clerk.GetClerkRoomRecoverTime();
    // One point falls due at the end of each full interval, and just in the first phase: with a
    // pointTime of 10 and a first end of 30, that is at 9, 19 and 29, so 3 points.
    if (count < ends[0] && Mod(count, pointTime) == pointTime - 1) data.RecoverPhysical(1);
    // The clerk stays through the remaining phases too, although they bring no more points.
    return count < ends.back() ? Next::Stay : Next::Go;
}

Next ClerkWorkCookBringInfo(Human& clerk, Command& command) {
    const auto [dish, portions, time] = command.Arguments<3>();
    // Replaces the information as a whole, including that of an earlier dish, and takes no time in
    // the queue.
    clerk.cookBring_ = {Human::CLERKWORKCOOKBRINGSTATE_DISP, 0, dish, portions, time};
    return Next::Go;
}

} // namespace lumistra::commands
