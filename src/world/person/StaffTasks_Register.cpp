// The register. Staff walk behind it, serve whoever is first in line, wait for the next one, and leave when nobody comes for a
// while. A checkout is queued for both at once: the staff member scans and bows, the customer waits, pays and goes on.

#include "world/GameConstants.h"
#include "world/person/StaffWork.h"
#include "world/shop/Group.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/tables/StoreFormData.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra::staffwork {
namespace {

constexpr int STILL_TIME = 6; // before customers hand over what they have
// Steps without a customer after which staff leave: at first, and after a sale. Human::Control counts them, too, so each step
// counts twice.
constexpr int FIRST_WAIT = 100, NEXT_WAIT = 50;
constexpr int SCAN_TIME = 10; // for each thing that was bought
constexpr int FIRST_SCAN_SE = GameConstants::RESSOUND_SND_SE_STORY_REGI1,
              LAST_SCAN_SE = GameConstants::RESSOUND_SND_SE_STORY_REGI6;
constexpr int FAREWELL_TIME = 35;

// A size more for every two things, from SHOPBAG01 on; nobody gets the smallest one.
int BagFor(int things) {
    return Human::HAVEOBJ_SHOPBAG00 + std::clamp((things + 1) / 2, 1, 4);
}

// Admission is paid on entering, for the whole party, and takes nothing from the guests' own money.
int IncomeFrom(const Human& customer, const StoreFormData& form) {
    if (form.regiType_ != StoreFormData::REGITYPE_ADMISSION) return customer.wallet_.GetBuyListPrice(false);
    return customer.map_->GetAdmissionFees(true) * static_cast<int>(customer.group_->sub_.size());
}

// What the staff member does; answers how long it takes.
int QueueSale(Human& clerk, const Human& customer, const StoreFormData& form, const Shelf& regi) {
    const int things = customer.wallet_.GetBuyNum();

    clerk.sebCnt_ = 0;
    int time = Hold(clerk, WorkTime(clerk, 18, 30), Human::SEB_H_WALK, 0); // 18 steps, or 30 percent for the most deft
    time += Hold(clerk, WorkTime(clerk, 15, 40), Human::SEB_H_GET, 1);
    for (int i = 0; i < things; ++i) {
        clerk.queue_.PlaySe(std::min(FIRST_SCAN_SE + i, LAST_SCAN_SE));
        time += Hold(clerk, SCAN_TIME, Human::SEB_H_WALK, 0);
    }
    clerk.queue_.Income(IncomeFrom(customer, form), clerk.screen_pos_.x, clerk.screen_pos_.y);
    clerk.queue_.SetShelfItem(regi.uid_, Shelf::ITEMTYPE_SETNONE);
    time += Hold(clerk, WorkTime(clerk, 10, 30), Human::SEB_H_WALK, 0);
    time += Hold(clerk, WorkTime(clerk, 12, 50), Human::SEB_H_CLERK_BOW, 6);
    clerk.queue_.RegistFukidashi(Human::CF_ID_CLERK_REGI);
    time += Hold(clerk, WorkTime(clerk, 10, 30), Human::SEB_H_WALK, 0);
    clerk.queue_.FlagOn(Human::FLG_ANIME);
    clerk.queue_.CntWorkPolicy(GuestData::CLERKW_REGI);
    clerk.queue_.DecreasePhysical(Human::WORKID_TASK_REGI, GuestData::CLERKW_REGI);
    return time;
}

// What the customer does meanwhile, until it leaves the register.
void QueuePayment(Human& customer, int saleTime, const StoreFormData& form, const Shelf& regi, const Human& clerk) {
    const bool hasBasket = customer.haveObj_ != Human::HAVEOBJ_NONE;

    customer.ChangeShoppingState(Human::SHOPPINGSTATE_RETURN);
    customer.flag_ |= Human::FLG_FINISH_REGI;
    customer.queue_.Clear();
    customer.queue_.SetHaveObj(Human::HAVEOBJ_NONE);
    customer.queue_.DropIcon();
    customer.queue_.ChangeSeb(Human::SEB_H_WALK);
    customer.queue_.WaitStop(STILL_TIME);
    if (hasBasket) customer.queue_.SetShelfItem(regi.uid_, Shelf::ITEMTYPE_REGI_BASKET, true);
    customer.queue_.ChangeSeb(Human::SEB_H_GET);
    customer.queue_.Wait(Human::GET_LENGTH);
    customer.queue_.ChangeSeb(Human::SEB_H_WALK);
    customer.queue_.WaitStop(saleTime - STILL_TIME - Human::GET_LENGTH);
    if (hasBasket) customer.queue_.SetHaveObj(BagFor(customer.wallet_.GetBuyNum()));
    customer.queue_.SubHaveMoney(customer.wallet_.GetBuyListPrice(false));
    customer.queue_.CountUseShelf(regi.uid_);
    customer.queue_.DeleteShelfUserList(customer.useShelf_.uid);

    customer.StockExp_miniStatisfyPt(clerk.GetGuestData().GetServiceSkill());
    int farewell = 0;
    if (customer.GetNicoIconIndex() != Human::NICO_UNHAPPY) {
        const bool staysInside = form.regiType_ == StoreFormData::REGITYPE_ADMISSION;
        customer.queue_.RegistFukidashi(staysInside ? Human::CF_ID_REGI_GO : Human::CF_ID_REGI_RETURN);
        farewell = FAREWELL_TIME;
    }
    if (form.regiType_ == StoreFormData::REGITYPE_REGI) customer.queue_.StartExp(farewell + 1);
    customer.queue_.ActRegiFinish();
}

} // namespace

void StandBehindRegister(Human& clerk) {
    clerk.work_.ChangePhase(Human::WORKPHASE_TASK_MOVEPOS);
    if (const Ref<Shelf> regi = TaskShelf(clerk))
        clerk.goalPos_ = Human::GetShelfUsePos(Human::FOR_STAFF, *regi, clerk.isUseOtherSide_);
}

void WalkToRegister(Human& clerk) {
    if (!Walk(clerk)) return;
    clerk.work_.ChangePhase(Human::WORKPHASE_TASK_WAIT1);
    if (const Ref<Shelf> regi = TaskShelf(clerk)) clerk.direct_ = Opposite(regi->GetUseDirect(clerk.isUseOtherSide_));
}

void ServeRegister(Human& clerk) {
    clerk.flag_ &= ~Human::FLG_ANIME; // stands still until it leaves
    const Ref<Shelf> regi = TaskShelf(clerk);
    if (!regi) return;

    if (regi->userGroupList_.IsEmpty()) {
        const int limit = clerk.work_.phase == Human::WORKPHASE_TASK_WAIT1 ? FIRST_WAIT : NEXT_WAIT;
        if (++clerk.work_.phaseCount > limit) clerk.work_.ChangePhase(Human::WORKPHASE_END_ACT);
        return;
    }
    clerk.work_.phaseCount = 0;
    const Ref<Human> customer = FirstInLine(*regi);
    if (!customer || customer->shoppingState_ != Human::SHOPPINGSTATE_REGI_WAIT) return;

    clerk.work_.ChangePhase(Human::WORKPHASE_TASK_WAIT2);
    const StoreFormData& form = clerk.map_->store_->GetStoreFormData();
    const int saleTime = QueueSale(clerk, *customer, form, *regi);
    QueuePayment(*customer, saleTime, form, *regi, clerk);
}

void LeaveRegister(Human& clerk) {
    clerk.flag_ |= Human::FLG_ANIME;
    End(clerk);
}

} // namespace lumistra::staffwork
