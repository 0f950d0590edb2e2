// The course of a visit: to the door, into the shop, from shelf to shelf, to the register and home. Each command queues what the
// form of the shop lets follow. In between it always goes on alike:
// - GoShelfRegist (Commands_Walk.cpp) chooses a place (Human_Destination.cpp) and walks there;
// - at its end Human::Proc_moveRouteFinish (Human_Walk.cpp) queues what one does there, mostly UseShelf;
// - the guest lines up (Commands_ShelfOrder.cpp) and uses the object (Commands_ShelfUse.cpp);
// - ActShelfFinish lets it choose: another object, the register or home (Human::SetNextUseShelf, Human_AtShelf.cpp).

#include "world/AppData.h"
#include "world/UserData.h"
#include "world/person/Commands.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/tables/StoreFormData.h"

namespace lumistra::commands {

namespace {

bool IsRiding(const Human& human) {
    return human.seb_ == Human::SEB_H_BICYCLE_MOVE;
}

// Admission is paid first, everything else is looked at first.
void BeginShopping(Human& human) {
    switch (human.GetStoreFormData()->regiType_) {
    case StoreFormData::REGITYPE_REGI:
    case StoreFormData::REGITYPE_FOODSTAND: human.queue_.ActShelfUse(); break;
    case StoreFormData::REGITYPE_ADMISSION: human.queue_.GoTenantRegist(Human::GOSTATE_REGI); break;
    default: break;
    }
}

} // namespace

Next ActShopGoEntrance(Human& human, Command&) {
    const bool parks = IsRiding(human) && human.map_->isExistBicycleShed_;
    human.queue_.GoTenantRegist(parks ? Human::GOSTATE_BICYCLE_SHED : Human::GOSTATE_ENTRANCE);
    return Next::Go;
}

Next ActShopIn(Human& human, Command&) {
    if (IsRiding(human)) human.GetOffBicycle();
    human.queue_.OrderEntrance();
    const bool needsRegister = human.GetStoreFormData()->regiType_ != StoreFormData::REGITYPE_FOODSTAND;
    if (needsRegister && !(Human::IsExistRegi(*human.map_) && Human::IsExistClerk(*human.map_)))
        human.GoHome();
    else
        BeginShopping(human);
    return Next::Go;
}

Next ActShopInNote(Human& human, Command&) {
    BeginShopping(human);
    return Next::Go;
}

Next ActShelfUse(Human& human, Command&) {
    human.queue_.GoTenantRegist(Human::GOSTATE_SHELF);
    return Next::Go;
}

Next ActShelfFinish(Human& human, Command&) {
    human.SetNextUseShelf();
    return Next::Go;
}

Next ActRegiFinish(Human& human, Command&) {
    switch (human.GetStoreFormData()->regiType_) {
    case StoreFormData::REGITYPE_REGI:
    case StoreFormData::REGITYPE_FOODSTAND: human.queue_.ActShopReturn(); break;
    case StoreFormData::REGITYPE_ADMISSION: human.queue_.ActShelfUse(); break;
    default: break;
    }
    return Next::Go;
}

Next ActShopReturn(Human& human, Command&) {
    const bool fetchesBicycle = human.flag_ & Human::FLG_USE_BICYCLE && !IsRiding(human);
    human.queue_.GoTenantRegist(fetchesBicycle ? Human::GOSTATE_BICYCLE_SHED_RETURN : Human::GOSTATE_GOHOME);
    return Next::Go;
}

Next ChangeShoppingStateGuest(Human& human, Command& command) {
    const auto [guestUid, state] = command.Arguments<2>();
    for (const Ref<Human>& guest : human.map_->humans_) {
        if (!guest->IsGuest() || guest->uid_ != guestUid) continue;
        guest->ChangeShoppingState(state);
        break;
    }
    return Next::Go;
}

// --- Goods and money
Next ShopProductTake(Human& human, Command& command) { // unused
    const auto [shelfUid, count] = command.Arguments<2>();
    if (const Ref<Shelf> shelf = Shelf::GetShelfFromUid(shelfUid, *human.map_)) {
        shelf->SubShopProduct(count);
        human.AddBuyList(*shelf, 0, count, false);
        human.SetHaveObj(Human::HAVEOBJ_CART);
    }
    return Next::Go;
}

Next GetIncome(Human& human, Command& command) {
    const auto [income, x, y] = command.Arguments<3>();
    human.Proc_getIncome(income, x, y, false);
    return Next::Go;
}

Next GetHeart(Human& human, Command& command) { // unused
    const auto [hearts, x, y, wait] = command.Arguments<4>();
    human.AddEffectHeart(MapEffects::EFID_HEART, x, y, wait, 0);
    UserData::GetInstance().purse.AddResearchPoint(Purse::RP_HEART, hearts);
    return Next::Go;
}

Next SubHaveMoney(Human& human, Command& command) {
    const auto [money] = command.Arguments<1>();
    human.wallet_.money -= money;
    return Next::Go;
}

// --- What the guest takes home in its heart
Next StockExpEva(Human& human, Command& command) { // unused
    const auto [rating, wait] = command.Arguments<2>();
    human.StockExp_miniStatisfyPt(rating);
    if (human.inviteHeart_) human.inviteHeart_->stateCount = -wait;
    return Next::Go;
}

Next StartExp(Human& human, Command& command) {
    const auto [wait] = command.Arguments<1>();
    human.StartExp(wait);
    return Next::Go;
}

Next RegistBuyInterestMeter(Human& human, Command& command) {
    const auto [shelfUid, amount, isShown] = command.Arguments<3>();
    const Ref<Shelf> shelf = Shelf::GetShelfFromUid(shelfUid, *human.map_);
    human.Regist_buyInterestMeter(shelf.Get(), amount, isShown);
    human.SetNextUseShelfIfIdle("script() ch3");
    return Next::Go;
}

Next GatherGroup(Human& human, Command&) {
    if (const Ref<Human> partner = human.work_.human.Lock()) Human::GatherGroup(human, *partner);
    return Next::Go;
}

Next MiniClassroomDance(Human& human, Command& command) {
    auto&& [count] = command.ArgumentsInPlace<1>();
    human.Regist_charaFukidashi(Human::CF_ID_MCLASS_DANCE);
    return ++count < Shelf::LESSON_TIME ? Next::Stay : Next::Go;
}

} // namespace lumistra::commands
