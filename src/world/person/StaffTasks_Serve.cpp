// Bringing a dish to a table: the waiter chooses a side, puts the dish down and bows; the party eats and goes on.

#include "world/AppData.h"
#include "world/Camera.h"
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

constexpr std::array COOKING_ACT_TIME_CLERK = {6, 15, 12, 5};
constexpr int SERVED_AT_ONCE = 2; // a table has two seats
constexpr int EAT_ROUNDS = 4;
constexpr int GLAD_TIME = 20;

struct Dish {
    GoodsData& goods;
    int extraExp;
};

Dish DishInHand(const Human& clerk, const StoreFormData& form) {
    const bool carries = static_cast<bool>(clerk.work_.dish);
    const int goodsId = carries ? clerk.work_.dish->dish : form.baseGoods_;
    return {AppData::GetInstance().tables.goodsData_[goodsId], carries ? clerk.work_.dish->exp : 0};
}

// What one guest does while it is served and eats. The first one orders for all.
void QueueMeal(Human& guest, bool orders, int serveTime, const Shelf& table, const Dish& dish, int portions, int service,
               bool otherSide) {
    guest.queue_.Clear();
    guest.queue_.ChangeSeb(Human::SEB_H_SIT);
    guest.queue_.WaitStop(serveTime);
    guest.queue_.ChangeSeb(Human::SEB_H_SIT_EAT);
    guest.queue_.Wait(EAT_ROUNDS * Human::GetPoseLength(Human::SEB_H_SIT_EAT));
    if (orders) guest.queue_.SetShelfItem(table.uid_, Shelf::ITEMTYPE_SETNONE_REGISTCOOK, false, false, dish.goods.id_, portions);
    guest.queue_.ChangeSeb(Human::SEB_H_SIT_GLAD);
    guest.queue_.Wait(GLAD_TIME);
    const int gained = guest.StockExp_miniStatisfyPt(service);
    guest.queue_.EffectVStop(MapEffects::EFID_MINISATISFYPOINT, guest.screen_pos_.x, guest.screen_pos_.y, gained);
    guest.StockExp(dish.extraExp);
    guest.queue_.ChangeSeb(Human::SEB_H_WALK);
    guest.queue_.MoveTableChair(table.uid_, otherSide);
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
    clerk.isUseOtherSide_ =
        nearIsInMap && farIsInMap ? RuleMath::Abs(far, clerk.pos_) < RuleMath::Abs(near, clerk.pos_) : !nearIsInMap;
    clerk.goalPos_ = clerk.isUseOtherSide_ ? far : near;
}

void WalkToTable(Human& clerk) {
    if (!Walk(clerk)) return;
    clerk.work_.ChangePhase(Human::WORKPHASE_REGIST_ACT);
    const Ref<Shelf> table = TaskShelf(clerk);
    if (!table) return;

    const bool otherSide = clerk.isUseOtherSide_;
    const bool hasOneSeat = table->IsKind(MapchipData::SPSHELFINFO_ONE_TABLE);
    if (!hasOneSeat)
        clerk.direct_ = otherSide ? Opposite(table->direct_) : table->direct_;
    else if (table->direct_ % 2 != 0)
        clerk.direct_ = otherSide ? 1 : 3;
    else
        clerk.direct_ = otherSide ? 2 : 0;
}

void ServeDish(Human& clerk) {
    clerk.work_.ChangePhase(Human::WORKPHASE_END_ACT);
    const Ref<Shelf> table = TaskShelf(clerk);
    if (!table || table->userGroupList_.IsEmpty()) return;
    const Ref<Group> party = table->userGroupList_.FirstElement().Lock();
    const Ref<Human> leader = party ? party->leader_.Lock() : nullptr;
    if (!leader) return;

    const Dish dish = DishInHand(clerk, clerk.map_->store_->GetStoreFormData());
    const int members = static_cast<int>(party->sub_.size());
    const bool bothSides = members > 1, farSide = leader->isUseOtherSide_;

    const auto& times = COOKING_ACT_TIME_CLERK;
    clerk.queue_.FlagOn(Human::FLG_ANIME);
    clerk.sebCnt_ = 0;
    int time = Hold(clerk, WorkTime(clerk, times[0], 50), Human::SEB_H_WALK, 0);
    time += Hold(clerk, WorkTime(clerk, times[1], 40), Human::SEB_H_GET, 1);
    clerk.queue_.DropIcon();
    clerk.queue_.SetShelfItem(table->uid_, Shelf::ITEMTYPE_COOK, bothSides || !farSide, bothSides || farSide, dish.goods.id_);
    time += Hold(clerk, WorkTime(clerk, 8, 50), Human::SEB_H_WALK, 0);
    time += Hold(clerk, WorkTime(clerk, times[2], 50), Human::SEB_H_CLERK_BOW, 1);
    time += Hold(clerk, WorkTime(clerk, times[3], 50), Human::SEB_H_WALK, 0);
    clerk.queue_.CntWorkPolicy(GuestData::CLERKW_SERVICE);
    clerk.queue_.DecreasePhysical(Human::WORKID_TASK_COOKING_BRINGCOOKING, GuestData::CLERKW_SERVICE);
    clerk.queue_.ChangeShoppingStateGuest(leader->uid_, Human::SHOPPINGSTATE_COOKING_EAT);

    const int price = dish.goods.GetParam(ShelfData::PARAM_PRICE, clerk.map_.Get());
    const int portions = leader->wallet_.DrawCount(price, leader->GetOneTakeNumMax(true));
    {
        const CommandQueue::InFront dishShowsMeanwhile(clerk.queue_);
        clerk.queue_.ClerkWorkCookBringInfo(dish.goods.id_, portions, time);
    }

    const int service = clerk.GetGuestData().GetServiceSkill();
    for (int i = 0; i < std::min(members, SERVED_AT_ONCE); ++i) {
        const Ref<Human> guest = party->sub_[i].Lock();
        if (guest) QueueMeal(*guest, i == 0, time, *table, dish, portions, service, (i != 0) != farSide);
    }
    leader->queue_.CountUseShelf(table->uid_);
    leader->queue_.DeleteShelfUserList(leader->useShelf_.uid);
    leader->queue_.ActShelfFinish();
}

} // namespace lumistra::staffwork
