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
    if (const Human* target = clerk.clerk_barkerTarget_.Get()) clerk.FaceToward(target->screen_pos_);
}

// Each heart flies to anyone in range.
void ThrowHearts(Human& clerk, const Shelf* shelf, int origin) {
    const std::vector<Human*> targets = clerk.map_->GetBarkerTargets(clerk, origin);
    const int hearts = clerk.GetBakerChargeNum();
    for (int i = 0; i < hearts; ++i) {
        const Human* target = targets.empty() ? nullptr : OneOf(targets);
        clerk.map_->AddEffHeartFromClerk(clerk, target, shelf, i, origin);
    }
}

// Counts a step of a command [opcode, counter, end, ...]; it is over at its end.
Next CountTo(Command& command) {
    return ++command.v[1] < command.v[2] ? Next::Stay : Next::Go;
}

} // namespace

Next BarkerWait(Human& clerk, Command& command) {
    FaceTarget(clerk);
    if (command.v[1] == 1) {
        clerk.Regist_charaFukidashi(Human::CF_ID_BARKER, 0, Human::FUKIDASHI_JAMP_MODE_NORMAL);
        staffwork::SmileMostly(clerk, command.v[2]);
        ThrowHearts(clerk, nullptr, EffHeart::EFFHEARTFROMINFO_CLERK_OUT);
    }
    return CountTo(command);
}

Next BarkerWaitInStore(Human& clerk, Command& command) {
    constexpr int TURN_TIME = 30, TURN_CHANCE = 30;
    FaceTarget(clerk);
    if (command.v[1] % TURN_TIME == 0 && Happens(TURN_CHANCE))
        clerk.direct_ = (clerk.direct_ + 1 + RuleMath::Random(3)) % FACINGS;
    if (command.v[1] == 1) {
        clerk.Regist_charaFukidashi(Human::CF_ID_BARKER_INSTORE, 0, Human::FUKIDASHI_JAMP_MODE_NORMAL);
        staffwork::SmileMostly(clerk, command.v[2]);
        const Ref<Shelf> shelf = clerk.work_.shelf.Lock();
        ThrowHearts(clerk, shelf.Get(), EffHeart::EFFHEARTFROMINFO_CLERK_IN);
    }
    return CountTo(command);
}

Next Greeting(Human& clerk, Command& command) {
    FaceTarget(clerk);
    if (command.v[1] == 1) {
        clerk.Regist_charaFukidashi(Human::CF_ID_GREETING);
        staffwork::SmileMostly(clerk, command.v[2]);
    }
    return CountTo(command);
}

Next GreetingBow(Human& clerk, Command& command) {
    FaceTarget(clerk);
    if (command.v[1] == 1) clerk.Regist_charaFukidashi(Human::CF_ID_GREETING_BOW);
    return CountTo(command);
}

// Whoever speaks raises the arms meanwhile; the other one stands still.
Next TalkWaitClerk(Human& human, Command& command) {
    constexpr int CHEER_CHANCE = 60;
    const auto [firstSpeaks, firstEnds, secondSpeaks, secondEnds, end] = Human::CLERK_TALK_CLERK_TIME;
    const int count = command.v[1], pattern = command.v[3];
    const int speaks = pattern == 0 ? firstSpeaks : secondSpeaks, silent = pattern == 0 ? firstEnds : secondEnds;
    const int cheerTime = 2 * Human::GetPoseLength(Human::SEB_H_CHEER);

    const bool isSpeaking = count >= speaks && count < std::min(silent, speaks + cheerTime);
    if (isSpeaking && (pattern == 0 || pattern == 1)) {
        if (human.seb_ != Human::SEB_H_CHEER) human.ChangeSeb(Human::SEB_H_CHEER);
        if (count == speaks && Happens(CHEER_CHANCE)) human.smileCnt_ = cheerTime;
    } else {
        human.ChangeSeb(Human::SEB_H_WALK);
    }
    return CountTo(command);
}

Next ShopProductStock(Human& clerk, Command& command) {
    const int shelfUid = command.v[1], count = command.v[2];
    const Ref<Shelf> shelf = Shelf::GetShelfFromUid(shelfUid, *clerk.map_);
    if (!shelf) return Next::Go;
    const GoodsData* goods = shelf->GetGoodsData();
    const bool isWanted = goods && clerk.map_->IsExistGoodsMaterial(*goods) && shelf->goods_.count < shelf->GetStockMax();
    if (isWanted) {
        shelf->AddShopProduct(count);
        clerk.map_->ExpendGoodsMaterial(*goods, count, false);
    } else {
        clerk.queue_.Clear();
        staffwork::StepBack(clerk);
    }
    return Next::Go;
}

Next CookRegist(Human& clerk, Command& command) {
    constexpr std::size_t MOST_DISHES = 10;
    const auto [opcode, shelfUid, state, dishId, iconId, iconIndex, exp, portions, end] = command.v;
    const Ref<Shelf> shelf = Shelf::GetShelfFromUid(shelfUid, *clerk.map_);
    if (!shelf || shelf->cookList_.size() >= MOST_DISHES) return Next::Go;
    const Ref<CookEntry> dish = New<CookEntry>();
    dish->state = state;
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
    const int shelfUid = command.v[1], points = command.v[2];
    int& count = command.v[3];
    if (count++ < 0) return Next::Stay;
    const Ref<Shelf> shelf = Shelf::GetShelfFromUid(shelfUid, *clerk.map_);
    if (!shelf || !shelf->backyard_) return Next::Go;
    auto& kitchen = *shelf->backyard_;
    if (kitchen.dish == -1) {
        const GoodsData* dish = clerk.map_->GetCookGoodsData(*shelf);
        if (!dish) return Next::Go;
        kitchen.dish = dish->id_;
    }
    kitchen.state = Shelf::BYDPSTATE_EFF;
    kitchen.stateCount = 0;
    kitchen.shownFrom = kitchen.point;
    kitchen.shownTo = kitchen.point + points;
    return Next::Go;
}

Next ShutterWork(Human& clerk, Command& command) {
    const bool closes = command.v[1] != 0;
    if (AutoDoor* door = clerk.map_->FindAutoDoor({command.v[2], command.v[3]}))
        door->ChangeShutter(closes ? AutoDoor::AD_SHUTTERSTATE_TO_CLOSE : AutoDoor::AD_SHUTTERSTATE_TO_OPEN);
    return Next::Go;
}

Next ItemChangeState(Human& clerk, Command& command) {
    const Ref<Item> item = clerk.work_.item.Lock();
    if (!item) return Next::Go;
    item->ChangeState(command.v[1]);
    if (command.v[1] == Item::STATE_GET) UserData::GetInstance().report.Regist_mainGetItem(clerk, *item, *clerk.map_);
    return Next::Go;
}

Next CountWorkPolicy(Human& clerk, Command& command) {
    clerk.GetGuestData().CntWorkPolicy(command.v[1]);
    return Next::Go;
}

// Only the policy in command.v[2] counts, not the work in front of it.
Next DecreasePhysical(Human& clerk, Command& command) {
    clerk.GetGuestData().DecreasePhysical(command.v[2]);
    return Next::Go;
}

Next RestClerkRoom(Human& clerk, Command&) {
    GuestData& data = clerk.GetGuestData();
    clerk.FaceViewer();
    if (data.clerkRoom_) clerk.sebCnt_ = 0;

    const int count = ++clerk.recovery_.stateCount;
    const int pointTime = clerk.recovery_.stepsForOne;
    const std::array<int, 5> ends = clerk.GetClerkRoomRecoverTime();
    if (count < ends[0] && Mod(count, pointTime) == pointTime - 1) data.RecoverPhysical(1);
    return count < ends.back() ? Next::Stay : Next::Go;
}

Next ClerkWorkCookBringInfo(Human& clerk, Command& command) {
    clerk.cookBring_ = {Human::CLERKWORKCOOKBRINGSTATE_DISP, 0, command.v[1], command.v[2], command.v[3]};
    return Next::Go;
}

} // namespace lumistra::commands
