// How people walk: their speed, one step, a route of half-tiles, and what follows at its end.

#include "world/Chance.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Group.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/StoreFormData.h"

#include <algorithm>
#include <cmath>

namespace lumistra {

namespace {

// A speed is an abstract value from 0 to SPEED_MAX; StepLength turns it into map units. Zero there
// still means the slowest step, so only FLG_MOVESTOP brings somebody to a halt.
constexpr int SPEED_MAX = 1000;
constexpr int SPEED_SLOWEST_GUEST = HumanTables::MOVE_SPEED_EVA_GUEST * 60 / 100;

// The parameter ends up between the normal pace of a guest and SPEED_MAX, so even the slowest
// clerk keeps up with an ordinary guest. A parameter of 500 becomes 550, which is half way up the
// second range.
int SpeedOfClerk(const GuestData& data) { // in two steps, as both truncate
    const int speed = RuleMath::RateConvert(data.GetParamEva(GuestData::PARAM_SPEED), 0, 1000, 100, 1000);
    return RuleMath::RateConvert(speed, 100, 1000, HumanTables::MOVE_SPEED_EVA_GUEST, SPEED_MAX);
}

// Two ranges that meet at walkSpeed 100, where both give MOVE_SPEED_EVA_GUEST, so there is no jump
// between them. Zero gives 60 percent of that pace and 1000 gives SPEED_MAX.
int SpeedOfGuest(int walkSpeed) {
    constexpr int NORMAL = 100;
    if (walkSpeed <= NORMAL)
        return RuleMath::RateConvert(walkSpeed, 0, NORMAL, SPEED_SLOWEST_GUEST, HumanTables::MOVE_SPEED_EVA_GUEST);
    return RuleMath::RateConvert(walkSpeed, NORMAL, 1000, HumanTables::MOVE_SPEED_EVA_GUEST, SPEED_MAX);
}

// A guest keeps the pace of whoever leads its party.
const Human& PaceMaker(const Human& human) {
    const Human* leader = human.IsGuest() && human.group_ ? human.group_->GetLeader() : nullptr;
    return leader ? *leader : human;
}

// By a way on the screen.
int FacingAlong(int dx, int dy) {
    // The four facings are the four diagonals of the screen: dx 3 with dy -2 gives DIRECT_RIGHT. A
    // zero would count as negative, so both callers first check that neither part is zero.
    if (dy > 0) return dx > 0 ? GameConstants::DIRECT_UP : GameConstants::DIRECT_LEFT;
    return dx > 0 ? GameConstants::DIRECT_RIGHT : GameConstants::DIRECT_DOWN;
}

// Touching the goal counts, before or after the step. With goal 12, a step from 10 to 14 has
// passed and one from 10 to 11 has not. From 12 to 13 counts too, so an axis already on its goal
// is put back there.
bool HasPassed(float before, float after, float goal) {
    return !(before < goal && after < goal) && !(before > goal && after > goal);
}

// The place behind an object at the outer wall lies outside the map. People squeeze in between, where they can be seen.
float BeforeWall(float goal, int size) {
    constexpr int ROOM = 30;
    if (goal < 0) return ROOM;
    return goal > static_cast<float>(size) ? static_cast<float>(size - ROOM) : goal;
}

} // namespace

int Human::GetMoveSpeedEva() const {
    if (IsClerk()) return SpeedOfClerk(GetGuestData());
    const int speed = SpeedOfGuest(PaceMaker(*this).GetGuestData().walkSpeed_);
    // Running triples the pace but stays within the range of StepLength: 400 gives 1000, not 1200.
    // Staff have returned above, so they do not run.
    return IsRunState() ? std::min(3 * speed, SPEED_MAX) : speed;
}

bool Human::IsRunState() const {
    const Human& pace = PaceMaker(*this);
    // Flag and ground are both read from the pace maker, so a party starts and stops running
    // together, even if a member is still outside when its leader steps in.
    return pace.flag_ & FLG_RUN && pace.map_ && pace.map_->GroundAt(pace.address_) == MapchipData::SETPLACE_OUTSTORE;
}

// --- One step

float Human::StepLength(int speed) const {
    const float slowest = IsClerk() ? MOVE_SPEED_MIN_CLERK : MOVE_SPEED_MIN;
    const float fastest = IsClerk() ? MOVE_SPEED_MAX_CLERK : MOVE_SPEED_MAX;
    return RuleMath::RateConvert(static_cast<float>(speed), 0, SPEED_MAX, slowest, fastest, false);
}

void Human::Move(const Vector3D& go_pos, int speed_eva) {
    const float distance = RuleMath::Abs(go_pos, pos_);
    // At distance zero the division below would fail, and there is no way to go.
    if (flag_ & FLG_MOVESTOP || distance == 0) return;

    float step = StepLength(speed_eva);
    // Slowness does not add up: a tired clerk with FLG_MOVE_SLOW takes half a step, not a quarter.
    if (flag_ & FLG_MOVE_SLOW || (IsClerk() && GetGuestData().IsTired())) step /= 2;
    // The step is not shortened near the goal, so it can overshoot: 3 units away with a step of 5
    // ends 2 units beyond. Proc_move allows for this with a tolerance, Proc_move_justPos by
    // setting the position back.
    pos_.x_ += (go_pos.x_ - pos_.x_) / distance * step;
    pos_.z_ += (go_pos.z_ - pos_.z_) / distance * step;
    Update_direct();
}

bool Human::Proc_move(const Vector3D& goalPos, int speedEva) {
    // Must be stored before the step, since Update_direct compares it with the new place to find
    // the facing.
    old_pos = pos_;
    Move(goalPos, speedEva);
    // Within MOVE_SPEED_MAX on both axes counts as arrival, and pos_ is not pulled onto the goal.
    return std::abs(pos_.x_ - goalPos.x_) <= MOVE_SPEED_MAX && std::abs(pos_.z_ - goalPos.z_) <= MOVE_SPEED_MAX;
}

Vector3D Human::KeepInMap(const Vector3D& place) const {
    return {RuleMath::Clamp(place.x_, 0, static_cast<float>(map_->MAPCHIP_WNUM * TILE_UNITS - 1)), place.y_,
            RuleMath::Clamp(place.z_, 0, static_cast<float>(map_->MAPCHIP_HNUM * TILE_UNITS - 1))};
}

void Human::PlaceFromPos() {
    address_ = Camera::ConvertGlobalToAddress(pos_);
    address2_ = Camera::ConvertGlobalToAddress2(pos_);
    screen_pos_ = Camera::ConvertGlobalToScreen(pos_);
}

bool Human::Proc_move_justPos(const Vector3D& goalPos, int speedEva) {
    const Vector3D goal = {BeforeWall(goalPos.x_, map_->MAPCHIP_WNUM * TILE_UNITS), goalPos.y_,
                           BeforeWall(goalPos.z_, map_->MAPCHIP_HNUM * TILE_UNITS)};
    old_pos = pos_;
    Move(goal, speedEva);
    // Each axis stops on its own, so one can rest on the goal while the other goes on. The exact
    // comparison of floats below works because the goal itself is assigned here.
    if (HasPassed(old_pos.x_, pos_.x_, goal.x_)) pos_.x_ = goal.x_;
    if (HasPassed(old_pos.z_, pos_.z_, goal.z_)) pos_.z_ = goal.z_;
    return pos_.x_ == goal.x_ && pos_.z_ == goal.z_;
}

void Human::Update_direct() {
    old_screen_pos_ = screen_pos_;
    screen_pos_ = Camera::ConvertGlobalToScreen(pos_);
    // Both parts must change to tell a diagonal. If only one does, the way in the world decides;
    // if neither does, the old facing stays.
    const int dx = screen_pos_.x - old_screen_pos_.x, dy = screen_pos_.y - old_screen_pos_.y;
    if (dx != 0 && dy != 0) {
        direct_ = FacingAlong(dx, dy);
    } else if (dx != 0 || dy != 0) { // too short a step to tell on the screen
        // The longer way wins and a tie goes to x: wx -2 with wz 1 gives DIRECT_LEFT.
        const float wx = pos_.x_ - old_pos.x_, wz = pos_.z_ - old_pos.z_;
        if (std::abs(wx) >= std::abs(wz))
            direct_ = wx >= 0 ? GameConstants::DIRECT_RIGHT : GameConstants::DIRECT_LEFT;
        else
            direct_ = wz >= 0 ? GameConstants::DIRECT_UP : GameConstants::DIRECT_DOWN;
    }
}

void Human::FaceToward(const ScreenPoint& point) {
    const int dx = point.x - screen_pos_.x, dy = point.y - screen_pos_.y;
    if (dx != 0 && dy != 0) direct_ = FacingAlong(dx, dy);
}

void Human::FaceViewer() {
    // Keeps the sideways direction on the screen and turns only the vertical one: in FacingAlong,
    // UP and RIGHT share a positive dx, LEFT and DOWN a negative one.
    if (direct_ == GameConstants::DIRECT_UP) direct_ = GameConstants::DIRECT_RIGHT;
    if (direct_ == GameConstants::DIRECT_LEFT) direct_ = GameConstants::DIRECT_DOWN;
}

// --- A route

namespace {

constexpr float ASIDE = 12.5f; // a quarter of a half-tile

// Outside, people keep away from what stands there, and bicycles keep to one side of the path.
Vector3D RoutePoint(const Human& human) {
    const HalfTile cell = human.routeData_[human.routeIndex_];
    Vector3D goal = Camera::ConvertAddress2ToGlobal_center(cell);
    if (human.map_->GroundAt(cell.InTile()) == MapchipData::SETPLACE_OUTSTORE) {
        const int side = human.map_->miniNode_[cell.y][cell.x].shelfDirectInfo_;
        if (side >= 0 && side < FACINGS) {
            goal.x_ -= static_cast<float>(FACING_STEPS[side].x) * ASIDE;
            goal.z_ -= static_cast<float>(FACING_STEPS[side].y) * ASIDE;
        }
    }
    // The cell before tells the way of travel, so there is no shift at index 0. From (4,7) to
    // (4,8) x is equal and the goal shifts by 12.5 in x; from (4,7) to (5,7) it shifts in z.
    if (human.seb_ == Human::SEB_H_BICYCLE_MOVE && human.routeIndex_ > 0) {
        const bool goesAlongZ = human.routeData_[human.routeIndex_ - 1].x == cell.x;
        if (goesAlongZ)
            goal.x_ += ASIDE;
        else
            goal.z_ -= ASIDE;
    }
    return goal;
}

int RouteSpeed(const Human& human) {
    // Zero still walks, at the slowest step, so staff without an aim stroll.
    if (human.goState_ == Human::GOSTATE_GO_CLERK_INSTORE_IDLY) return 0;
    const int speed = human.GetMoveSpeedEva();
    return human.seb_ == Human::SEB_H_BICYCLE_MOVE ? speed * 3 / 2 : speed;
}

} // namespace

bool Human::Proc_moveRoute() {
    constexpr int LOOKS_AROUND_FROM = 6;
    if (!map_->IsInMap(address_)) return false;
    // The index is checked first, since RoutePoint reads the cell without a check of its own. An
    // empty route falls through and is finished at the first call.
    if (routeIndex_ < std::ssize(routeData_) && !Proc_move(RoutePoint(*this), RouteSpeed(*this))) return false;
    ++routeIndex_;
    if (routeIndex_ >= std::ssize(routeData_)) return true;
    // Index 6 means that cells 0 to 5 are behind the passer. The end of the route has returned
    // above, so reaching the last cell brings no look around.
    if (IsPasser() && routeIndex_ >= LOOKS_AROUND_FROM) Passer_useShelf_interest();
    return false;
}

namespace {

void UseDestination(Human& human, const Shelf& shelf) {
    if (shelf.GetMapchipData().IsTableObject())
        human.queue_.UseTable();
    else if (shelf.IsKind(MapchipData::SPSHELFINFO_MINICLASSROOM) || shelf.IsKind(MapchipData::SPSHELFINFO_MINICLASSROOM2))
        human.queue_.UseMiniClassroom();
    else
        human.queue_.UseShelf();
}

void LeaveMap(Human& human) {
    human.SetMapOutPosFromNowAddress();
    human.queue_.GoGoalPos(ToInt(human.goalPos_.x_), ToInt(human.goalPos_.z_));
    if (human.goState_ != Human::GOSTATE_GOHOME_CLERK)
        human.queue_.FlagOn(Human::FLG_DELETE_REGIST);
    else if (human.work_.id != Human::WORKID_TASK_RESEARCHSTART) // whoever leaves for research has no rest at home
        human.queue_.FlagOn(Human::FLG_DELETE_REGIST_CLERK);
}

void UseRegister(Human& human, const Shelf&) {
    if (human.GetStoreFormData()->regiType_ == StoreFormData::REGITYPE_REGI) human.flag_ |= Human::FLG_ARRIVE_REGI_REGITYPEREGI;
    human.queue_.UseRegi();
}

void ParkBicycle(Human& human, const Shelf& shed) {
    human.queue_.UseShelfMoveUsePosSet(0);
    human.queue_.UseShelfMoveUsePos();
    human.GetOffBicycle();
    human.queue_.AddBicycleNum(shed.uid_, 1);
    human.queue_.MoveNearShelfAddress(shed.uid_);
    human.queue_.GoTenantRegist(Human::GOSTATE_ENTRANCE);
}

void FetchBicycle(Human& human, const Shelf& shed) {
    human.queue_.UseShelfMoveUsePosSet(0);
    human.queue_.UseShelfMoveUsePos();
    human.RideBicycle();
    human.queue_.AddBicycleNum(shed.uid_, -1);
    human.queue_.MoveNearShelfAddress(shed.uid_);
    human.queue_.ActShopReturn();
}

// Some wait for staff to talk with, most for other guests.
void WaitForCompany(Human& human) {
    if (Happens(25))
        human.queue_.UseWaitingPlaceClerk();
    else
        human.queue_.UseWaitingPlaceGuest();
}

} // namespace

bool Human::Proc_moveRouteFinish() {
    flag_ &= ~FLG_MOVE_INTEREST_SHELF;
    if (shoppingState_ == SHOPPINGSTATE_GO) ChangeShoppingState(SHOPPINGSTATE_ARRIVE);

    const auto arriveAt = [&](auto useIt) {
        // The Ref keeps the shelf alive while useIt runs. If the target is gone, nothing is queued
        // and false tells the caller that the arrival came to nothing.
        const Ref<Shelf> shelf = GetTargetShelf();
        if (shelf) useIt(*this, *shelf);
        return static_cast<bool>(shelf);
    };
    switch (goState_) {
    case GOSTATE_SHELF:
    case GOSTATE_SHELF_GOODS:
    case GOSTATE_USE_WORKSHELF: return arriveAt(UseDestination);
    case GOSTATE_REGI: return arriveAt(UseRegister);
    case GOSTATE_BICYCLE_SHED: return arriveAt(ParkBicycle);
    case GOSTATE_BICYCLE_SHED_RETURN: return arriveAt(FetchBicycle);
    case GOSTATE_GOHOME:
    case GOSTATE_GOHOME_CLERK:
    case GOSTATE_PASSER: LeaveMap(*this); return true;
    case GOSTATE_ENTRANCE:
        flag_ &= ~FLG_RUN;
        queue_.ActShopIn();
        return true;
    case GOSTATE_ENTRANCE_NOTE: queue_.ActShopInNote(); return true;
    case GOSTATE_GUEST_TALK: WaitForCompany(*this); return true;
    default: return true;
    }
}

// Straight out over the edge at which the person stands.
void Human::SetMapOutPosFromNowAddress() {
    const auto [x, y] = address2_;
    goalPos_ = {static_cast<float>(x * HALF_TILE_UNITS), 0, static_cast<float>(y * HALF_TILE_UNITS)};
    // The x edges are tested first, so in a corner the person leaves sideways. The goal lies on
    // the border itself: with half-tiles of 50 units, column 39 of 40 gives 39 * 50 + 50 = 2000.
    if (x == 0) {
        goalPos_.z_ = pos_.z_;
    } else if (x == map_->MAPCHIP_WNUM2 - 1) {
        goalPos_.x_ += HALF_TILE_UNITS;
        goalPos_.z_ = pos_.z_;
    } else if (y == 0) {
        goalPos_.x_ = pos_.x_;
    } else if (y == map_->MAPCHIP_HNUM2 - 1) {
        goalPos_.x_ = pos_.x_;
        goalPos_.z_ += HALF_TILE_UNITS;
    } else {
        goalPos_ = Camera::ConvertAddress2ToGlobal_center(address2_);
    }
}

void Human::AddCommandMoveMovablePos() {
    const auto firstWalkable = [this](std::span<const Tile> steps) -> std::optional<HalfTile> {
        for (const Tile& step : steps) {
            const HalfTile place = address2_ + step;
            if (!map_->IsInMap2(place)) continue;
            const MapchipData* floor = map_->GetMapchipData(place.InTile());
            if (floor && floor->Check(MapchipData::FLAG_GROUND_ABLE_MOVE)) return place;
        }
        return std::nullopt;
    };
    // Only who can take a first step goes anywhere, and then up to two steps far: the pyramid contains the four neighbours.
    if (!firstWalkable(GameConstants::DIRECT)) return;
    const std::optional<HalfTile> place = firstWalkable(GameConstants::DIRECT_PYRAMID);
    // The dereference relies on the pyramid holding the four neighbours, so a change to either
    // table must keep that.
    goalPos_ = Camera::ConvertAddress2ToGlobal_center(*place);
    queue_.GoGoalPos(ToInt(goalPos_.x_), ToInt(goalPos_.z_));
}

} // namespace lumistra
