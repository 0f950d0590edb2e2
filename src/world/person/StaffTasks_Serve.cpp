// Bringing a dish to a table: the waiter chooses a side, puts the dish down and bows; the party eats and goes on.

#include "world/AppData.h"
#include "world/Camera.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/person/StaffWork.h"
#include "world/shop/Group.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra::staffwork {
namespace {

struct Meal {
    const Shelf& table;
    const GoodsData& dish;
    int portions;
    int servingTime;
    int service, extraExp; // what the guests like about it
};

// What the waiter does; answers how long it takes.
int QueueServing(Human& clerk, const Human& leader, const Shelf& table, const GoodsData& dish) {
    const bool bothSides = leader.group_->sub_.size() > 1, farSide = leader.isUseOtherSide_;
    const bool plateNear = bothSides || !farSide, plateFar = bothSides || farSide;
    clerk.queue_.FlagOn(Human::FLG_ANIME);
    clerk.sebCnt_ = 0;
    int time = Hold(clerk, WorkTime(clerk, 6, 50), Human::SEB_H_WALK, 0);
    time += Hold(clerk, WorkTime(clerk, 15, 40), Human::SEB_H_GET, 1);
    clerk.queue_.DropIcon();
    clerk.queue_.SetShelfItem(table.uid_, Shelf::ITEMTYPE_COOK, plateNear, plateFar, dish.id_);
    time += Hold(clerk, WorkTime(clerk, 8, 50), Human::SEB_H_WALK, 0);
    time += Hold(clerk, WorkTime(clerk, 12, 50), Human::SEB_H_CLERK_BOW, 1);
    time += Hold(clerk, WorkTime(clerk, 5, 50), Human::SEB_H_WALK, 0);
    clerk.queue_.CntWorkPolicy(GuestData::CLERKW_SERVICE);
    clerk.queue_.DecreasePhysical(Human::WORKID_TASK_COOKING_BRINGCOOKING, GuestData::CLERKW_SERVICE);
    clerk.queue_.ChangeShoppingStateGuest(leader.uid_, Human::SHOPPINGSTATE_COOKING_EAT);
    return time;
}

// What one guest does while it is served and eats. The first one orders for all.
void QueueMeal(Human& guest, const Meal& meal, bool orders, bool otherSide) {
    constexpr int EAT_ROUNDS = 4, GLAD_TIME = 20;
    guest.queue_.Clear();
    guest.queue_.ChangeSeb(Human::SEB_H_SIT);
    guest.queue_.WaitStop(meal.servingTime);
    guest.queue_.ChangeSeb(Human::SEB_H_SIT_EAT);
    guest.queue_.Wait(EAT_ROUNDS * Human::GetPoseLength(Human::SEB_H_SIT_EAT));
    if (orders)
        guest.queue_.SetShelfItem(meal.table.uid_, Shelf::ITEMTYPE_SETNONE_REGISTCOOK, false, false, meal.dish.id_,
                                  meal.portions);
    guest.queue_.ChangeSeb(Human::SEB_H_SIT_GLAD);
    guest.queue_.Wait(GLAD_TIME);
    const int gained = guest.StockExp_miniStatisfyPt(meal.service);
    guest.queue_.EffectVStop(MapEffects::EFID_MINISATISFYPOINT, guest.screen_pos_.x, guest.screen_pos_.y, 0, gained);
    guest.StockExp(meal.extraExp);
    guest.queue_.ChangeSeb(Human::SEB_H_WALK);
    guest.queue_.MoveTableChair(meal.table.uid_, otherSide);
}

} // namespace

void ChooseSideOfTable(Human& clerk) {
    clerk.work_.ChangePhase(Human::WORKPHASE_TASK_MOVEPOS);
    const Ref<Shelf> table = TaskShelf(clerk);
    if (!table) return;

    const Vector3D near = Human::GetShelfUsePos(Human::FOR_STAFF, *table, false),
                   far = Human::GetShelfUsePos(Human::FOR_STAFF, *table, true);
    const Map& map = *clerk.map_;
    const bool nearIsInMap = map.IsInMap(Camera::ConvertGlobalToAddress(near));
    const bool farIsInMap = map.IsInMap(Camera::ConvertGlobalToAddress(far));
    const bool farIsCloser = RuleMath::Abs(far, clerk.pos_) < RuleMath::Abs(near, clerk.pos_);
    clerk.isUseOtherSide_ = !nearIsInMap || (farIsInMap && farIsCloser);
    clerk.goalPos_ = clerk.isUseOtherSide_ ? far : near;
}

void WalkToTable(Human& clerk) {
    if (!Walk(clerk)) return;
    clerk.work_.ChangePhase(Human::WORKPHASE_REGIST_ACT);
    const Ref<Shelf> table = TaskShelf(clerk);
    if (!table) return;

    int direct = table->direct_;
    if (table->IsKind(MapchipData::SPSHELFINFO_ONE_TABLE))
        direct = direct % 2 != 0 ? GameConstants::DIRECT_LEFT : GameConstants::DIRECT_UP;
    clerk.direct_ = clerk.isUseOtherSide_ ? Opposite(direct) : direct;
}

void ServeDish(Human& clerk) {
    clerk.work_.ChangePhase(Human::WORKPHASE_END_ACT);
    const Ref<Shelf> table = TaskShelf(clerk);
    const Ref<Human> leader = table ? FirstInLine(*table) : nullptr;
    if (!leader) return;

    const Ref<CookEntry>& carried = clerk.work_.dish;
    const int goodsId = carried ? carried->dish : clerk.map_->store_->GetStoreFormData().baseGoods_;
    const GoodsData& dish = AppData::GetInstance().tables.goodsData_[goodsId];
    const int time = QueueServing(clerk, *leader, *table, dish);
    const int price = dish.GetParam(ShelfData::PARAM_PRICE, clerk.map_.Get());
    const int portions = leader->wallet_.DrawCount(price, leader->GetOneTakeNumMax(true));
    {
        const CommandQueue::InFront dishShowsMeanwhile(clerk.queue_);
        clerk.queue_.ClerkWorkCookBringInfo(dish.id_, portions, time);
    }

    constexpr std::size_t SEATS = 2;
    const Meal meal = {*table, dish, portions, time, clerk.GetGuestData().GetServiceSkill(), carried ? carried->exp : 0};
    const auto& party = leader->group_->sub_;
    for (std::size_t seat = 0; seat < std::min(party.size(), SEATS); ++seat)
        if (const Ref<Human> guest = party[seat].Lock())
            QueueMeal(*guest, meal, seat == 0, (seat != 0) != leader->isUseOtherSide_);
    leader->queue_.CountUseShelf(table->uid_);
    leader->queue_.DeleteShelfUserList(leader->useShelf_.uid);
    leader->queue_.ActShelfFinish();
}

} // namespace lumistra::staffwork
