// Commands that walk: to a point, to a chosen destination, behind a leader, into the line at the door.

#include "world/UserData.h"
#include "world/person/Commands.h"
#include "world/shop/Group.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/MapchipData.h"
#include "world/tables/StoreFormData.h"

#include <algorithm>

namespace lumistra::commands {

namespace {

// A goal outside the map becomes the middle of the edge cell beside the person.
Vector3D IntoMap(Vector3D goal, const Human& human) {
    const Map& map = *human.map_;
    const float width = static_cast<float>(map.MAPCHIP_WNUM * TILE_UNITS),
                height = static_cast<float>(map.MAPCHIP_HNUM * TILE_UNITS);
    HalfTile cell = Camera::ConvertGlobalToAddress2(human.pos_);
    if (goal.x_ < 0 || goal.x_ > width) {
        cell.x = goal.x_ < 0 ? 0 : map.MAPCHIP_WNUM2 - 1;
        goal = Camera::ConvertAddress2ToGlobal_center(cell);
    }
    if (goal.z_ < 0 || goal.z_ > height) {
        cell.y = goal.z_ < 0 ? 0 : map.MAPCHIP_HNUM2 - 1;
        goal = Camera::ConvertAddress2ToGlobal_center(cell);
    }
    return goal;
}

int ShoppingStateOnTheWay(int goState) {
    switch (goState) {
    case Human::GOSTATE_GOHOME:
    case Human::GOSTATE_BICYCLE_SHED_RETURN: return Human::SHOPPINGSTATE_RETURN;
    case Human::GOSTATE_REGI: return Human::SHOPPINGSTATE_REGI_GO;
    case Human::GOSTATE_USE_WORKSHELF: return Human::SHOPPINGSTATE_GO_BARKER;
    default: return Human::SHOPPINGSTATE_GO;
    }
}

// Whoever was invited waits for a table until the shop closes.
void LeaveFull(Human& human) {
    constexpr int PAUSE = 40;
    if (human.fukidashiList_.empty()) human.Regist_charaFukidashi(Human::CF_ID_TABLE_FULL);
    if (!human.IsInviteGuestData()) return human.queue_.ActShopReturn();
    human.queue_.WaitStop(PAUSE);
    human.queue_.ActShelfUse();
}

bool IsTillComing(const Map& map) {
    return std::ranges::any_of(map.shelfList_.Elements(), [](const Ref<Shelf>& shelf) {
        return shelf->IsKind(MapchipData::SPSHELFINFO_REGI) && shelf->state_ == Shelf::STATE_BUILD;
    });
}

// Whoever finds no till waits for the one that is being built, or pays on the way out.
void MissTill(Human& human) {
    constexpr int PAUSE = 40;
    if (!IsTillComing(*human.map_)) return human.GoHome();
    human.queue_.WaitStop(PAUSE);
    human.queue_.GoTenantRegist(Human::GOSTATE_REGI);
}

// Whoever finds nothing to use pays for what it has, or leaves.
void MissShelf(Human& human) {
    if (human.GetStoreFormData()->regiType_ != StoreFormData::REGITYPE_REGI)
        human.GoHome();
    else if (human.GetDebt() > 0)
        human.queue_.GoTenantRegist(Human::GOSTATE_REGI);
    else if (human.IsFull())
        LeaveFull(human);
    else
        human.queue_.ActShopReturn();
}

// Whoever cannot get home stands still until the next try (Human::LookForSomethingToDo), and from the second one on says so.
void MissWayHome(Human& human) {
    if (human.flag_ & Human::FLG_GOHOME_NOTRETURN) human.Regist_charaFukidashi(Human::CF_ID_NOTRETURN);
    if (!(human.flag_ & Human::FLG_GOHOME)) return;
    human.flag_ |= Human::FLG_GOHOME_NOTRETURN;
    human.flag_ &= ~(Human::FLG_ANIME | Human::FLG_MOVESTOP);
}

// There is no such place, or no way leads there.
Next GiveUp(Human& human, int goState) {
    if (human.IsClerk()) {
        human.DropTask();
        return Next::Rest;
    }
    MissWayHome(human);
    switch (goState) {
    case Human::GOSTATE_SHELF:
    case Human::GOSTATE_SHELF_GOODS: MissShelf(human); break;
    case Human::GOSTATE_REGI: MissTill(human); break;
    case Human::GOSTATE_GUEST_TALK:
    case Human::GOSTATE_USE_WORKSHELF: human.SetNextUseShelf(Human::ONWARD_TO_ALL); break;
    // Without a shed bicycles are left in the street.
    case Human::GOSTATE_BICYCLE_SHED: human.queue_.GoTenantRegist(Human::GOSTATE_ENTRANCE); break;
    case Human::GOSTATE_BICYCLE_SHED_RETURN: human.queue_.GoTenantRegist(Human::GOSTATE_GOHOME); break;
    default: break;
    }
    return Next::Go;
}

} // namespace

Next GoGoalPos(Human& human, Command& command) {
    const auto [x, z] = command.Arguments<2>();
    human.goalPos_.x_ = static_cast<float>(x);
    human.goalPos_.z_ = static_cast<float>(z);
    human.goalPos_ = IntoMap(human.goalPos_, human);
    return human.Proc_move_justPos(human.goalPos_, human.GetMoveSpeedEva()) ? Next::Go : Next::Stay;
}

Next GoShelfRegist(Human& human, Command& command) {
    const auto [goState] = command.Arguments<1>();
    if (!human.SetGoShelf2(goState)) return GiveUp(human, goState);

    human.ChangeGoState(goState);
    if (goState == Human::GOSTATE_REGI && human.GetStoreFormData()->regiType_ == StoreFormData::REGITYPE_REGI)
        human.Regist_charaFukidashi(Human::CF_ID_GO_REGI);
    human.ChangeShoppingState(ShoppingStateOnTheWay(goState));
    human.queue_.GoShelfUpdate(goState);
    return Next::Rest;
}

Next GoShelfUpdate(Human& human, Command&) {
    if (!human.Proc_moveRoute()) return Next::Stay;
    if (human.Proc_moveRouteFinish()) return Next::Go;
    human.ChooseAnew();
    return Next::Rewritten;
}

Next MoveNearShelfAddress(Human& human, Command& command) {
    const auto [shelfUid] = command.Arguments<1>();
    const Ref<Shelf> shelf = Shelf::GetShelfFromUid(shelfUid, *human.map_);
    if (!shelf || human.address2_ == shelf->address2_) return Next::Go;
    human.goalPos_ = Camera::ConvertAddress2ToGlobal_center(shelf->address2_);
    human.Proc_move_justPos(human.goalPos_, human.GetMoveSpeedEva());
    return Next::Stay;
}

// Trails the member in front for as long as nobody gives it something else to do.
Next FollowLeader(Human& human, Command&) {
    human.flag_ &= ~Human::FLG_ANIME;
    human.old_pos = human.pos_;
    const auto& members = human.group_->sub_;
    std::size_t place = 1;
    while (place < members.size() && members[place].Get() != &human) ++place;
    if (place >= members.size() || !members[place - 1]) return Next::Stay;

    const Human& front = *members[place - 1];
    human.pos_ = human.group_->GetFollowPos(front, human);
    if (human.pos_.x_ != human.old_pos.x_ || human.pos_.z_ != human.old_pos.z_) {
        human.flag_ |= Human::FLG_ANIME;
    } else {
        human.direct_ = front.direct_;
        human.flag_ |= front.flag_ & Human::FLG_DELETE_REGIST;
    }
    human.Update_direct();
    return Next::Stay;
}

Next OrderEntrance(Human& human, Command& command) {
    auto&& [stepsInLine] = command.ArgumentsInPlace<1>();
    if (++stepsInLine % STAFF_CHECK_TIME == 0 && !Human::IsExistClerk(*human.map_)) {
        human.GoHome();
        return Next::Rewritten;
    }
    return human.Order_entrance() ? Next::Go : Next::Stay;
}

} // namespace lumistra::commands
