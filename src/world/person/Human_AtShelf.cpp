// A person at a shelf: whether it can be used, where people stand at it, and what a guest does next: go on, pay or leave.

#include "services/Config.h"
#include "services/Log.h"
#include "world/Chance.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Group.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/Footprint.h"
#include "world/tables/GoodsData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/time/GameClock.h"

#include <algorithm>
#include <array>

namespace lumistra {

// Decides for one person which shelves suit it, where people stand there and what follows a use.
// The choice after a use ends as commands in queue_: the target's uid in useShelf_ gives the
// shelf, its flags or the draw against GetReUseRate say whether the guest goes on, and otherwise
// debt decides between paying and leaving. The remaining methods are queries, apart from
// LeaveShelf, which edits the shelf's user lists. Looking up the target tolerates a missing map_;
// other methods here use map_ or group_ unchecked, so both must be set first.
Ref<Shelf> Human::GetTargetShelf() const {
    return map_ ? Shelf::GetShelfFromUid(useShelf_.uid, *map_) : nullptr;
}

// If several shelves share the cell, the first in the map's list counts; null means that the
// person stands at none.
const Shelf* Human::ShelfHere() const {
    const std::span<Shelf* const> shelves = map_->ShelvesAt(address2_);
    return shelves.empty() ? nullptr : shelves.front();
}

bool Human::ChUseShelf(const Shelf& shelf) const {
    const ShelfData& type = shelf.GetShelfData();
    const MapchipData& chip = shelf.GetMapchipData();
    const GoodsData* goods = shelf.GetGoodsData();
    const bool isForUse = type.useAttitude_ != ShelfData::USE_ATTITUDE_NOTUSE && !type.Check(ShelfData::FLAG_USE_STOP);
    const bool isInShop = type.setPlace_ == ShelfData::SETPLACE_INSTORE && shelf.state_ != Shelf::STATE_BUILD;
    if (!isForUse || !isInShop || chip.spShelfInfo_ == MapchipData::SPSHELFINFO_REGI) return false;
    if (type.IsDisplayShelfData() && !goods) return false;
    // Parties are counted, not people, so a family of four takes up one place in the limits below.
    const int parties = shelf.userGroupList_.Size();
    if (type.Check(ShelfData::FLAG_NOTUSE_EXIST_USER) && parties > 0) return false;
    const bool hasTalked = flag_ & FLG_ACT_TALK;
    // A waiting place takes up to two parties: one that waits and one that joins it. Whoever has
    // talked already is refused.
    if (type.Check(ShelfData::FLAG_WAITINGPLACE_SHELF) && (hasTalked || parties > 1)) return false;
    if (chip.IsTableObject() && !map_->isExistKitchenShelf_) return false;
    if (goods && goods->visitRate_[gender_] == 0) return false;
    return !wallet_.HasTakenFrom(shelf);
}

// True only if there is at least one table, all of them refuse this person and a kitchen exists.
// Without a kitchen ChUseShelf refuses every table, so the last test keeps that case from counting
// as full.
bool Human::IsFull() const {
    bool hasTables = false;
    for (const Ref<Shelf>& shelf : map_->shelfList_) {
        if (!shelf->GetMapchipData().IsTableObject()) continue;
        if (ChUseShelf(*shelf)) return false;
        hasTables = true;
    }
    return hasTables && map_->isExistKitchenShelf_;
}

// Takes out the whole party, not just this person, so one call frees the shelf for others. Members
// that no longer exist are skipped.
void Human::LeaveShelf(Shelf& shelf) {
    if (!group_) return;
    for (const Weak<Human>& member : group_->sub_)
        if (member) shelf.userList_.RemoveElementFast(member);
    shelf.userGroupList_.RemoveElementFast(group_);
}

// --- After a use

namespace {

constexpr int PAUSE_AFTER_BUBBLES = 10;

// What the guest does who has seen enough.
void PayOrLeave(Human& human) {
    if (human.GetDebt() > 0)
        human.queue_.GoTenantRegist(Human::GOSTATE_REGI);
    else
        human.queue_.ActShopReturn();
}

// One guest in five looks for company before it goes on.
void GoOn(Human& human, bool toAll, bool toGoods) {
    const Shelf* here = human.ShelfHere();
    const bool comesFromRest = here && here->GetShelfData().Check(ShelfData::FLAG_WAITINGPLACE_SHELF);
    // Drawn on every call, even if the conditions below then rule company out.
    const bool isSociable = Happens(20);
    if (isSociable && human.map_->isExistWaitingPlace_ && !comesFromRest && !toAll && !toGoods)
        human.queue_.GoTenantRegist(Human::GOSTATE_GUEST_TALK);
    else
        human.queue_.GoTenantRegist(toGoods ? Human::GOSTATE_SHELF_GOODS : Human::GOSTATE_SHELF);
}

} // namespace

// A percentage for Happens. With a register, a guest alone gets 40, a pair 60, three 80, and four
// would reach 100 but are held at 80. Strong interest is tested first and gives 80 whatever the
// shop's form.
int Human::GetReUseRate() const {
    constexpr int USUAL = 70, ALONE = 40, FOR_EACH_COMPANION = 20, MOST = 80;
    const int regiType = GetStoreFormData()->regiType_;
    if (interest_.value >= Interest::KEEN || interest_.joy == Interest::BUYINTERESTMETERUKIUKISTATE_PRI_USE) return MOST;
    if (regiType == StoreFormData::REGITYPE_REGI) {
        const int companions = static_cast<int>(group_->sub_.size()) - 1;
        return std::min(ALONE + FOR_EACH_COMPANION * companions, MOST);
    }
    const bool hasNothingLeft = regiType == StoreFormData::REGITYPE_FOODSTAND && wallet_.value <= 0;
    return hasNothingLeft ? 0 : USUAL;
}

void Human::SetNextUseShelf(Onward onward) {
    if (IsPasser()) {
        queue_.Clear();
        // The pause outlasts the bubbles: with 40 and 20 steps left on two of them it is 60 + 10 =
        // 70.
        queue_.StartExp(GetFukidashiTime() + PAUSE_AFTER_BUBBLES);
        queue_.GoTenantRegist(GOSTATE_PASSER);
        return;
    }
    bool toAll = onward == ONWARD_TO_ALL, toGoods = onward == ONWARD_TO_GOODS;
    if (const Ref<Shelf> shelf = GetTargetShelf()) {
        // Queued ahead of the next destination, so that the person first steps near the shelf and
        // walks on from there.
        queue_.MoveNearShelfAddress(shelf->uid_);
        toAll |= shelf->GetShelfData().Check(ShelfData::FLAG_AFTERUSE_TOALLSHELF);
        toGoods |= shelf->GetShelfData().Check(ShelfData::FLAG_AFTERUSE_TOGOODSSHELF);
    }
    // A wish from the caller or a shelf flag comes first and skips the draw, the time of day and
    // the wallet. Without one, all three must agree.
    const bool goesOn = toAll || toGoods || (Happens(GetReUseRate()) && GameClock::IsTimeDayAbleActStore() && wallet_.value > 0);
    if (goesOn)
        GoOn(*this, toAll, toGoods);
    else
        PayOrLeave(*this);
    // The use is over for the whole party, so each member still marked as using is reset; other
    // states, such as PRI_USE, stay.
    for (const Weak<Human>& member : group_->sub_) {
        if (!member) continue;
        int& excitement = member->interest_.joy;
        if (excitement == Interest::BUYINTERESTMETERUKIUKISTATE_USING) excitement = Interest::BUYINTERESTMETERUKIUKISTATE_NONE;
    }
}

// Gives a person without commands a new destination. A queue that still holds something is left
// alone, so callers such as UpdateEffect can call it at any time.
void Human::SetNextUseShelfIfIdle(const char* after) {
    if (!queue_.IsEmpty()) return;
    if (Config::PRINT) {
        Log::Info(std::string("■Human ") + after + " ★★★スクリプトが０になってしまったので、行き先回復★★★ buyList.size() = " +
                  std::to_string(wallet_.buyList.size()));
    }
    SetNextUseShelf();
}

// --- At the shelf

HalfTile Human::GetNearCell(const Shelf& shelf) const {
    const HalfTile first = shelf.address2_, last = first + WayToLastCell(shelf.GetShelfData(), shelf.direct_);
    // Depending on the facing, the last cell can lie before the first, and std::clamp needs its
    // bounds in order. With cells from 8 to 6, a person at 3 gets 6 and one at 7 gets 7.
    const auto nearest = [](int from, int to, int wanted) { return std::clamp(wanted, std::min(from, to), std::max(from, to)); };
    return {nearest(first.x, last.x, address2_.x), nearest(first.y, last.y, address2_.y)};
}

namespace {

// Where somebody stands or sits, from the shelf's point.
const MapchipData::GroundOffsets& OffsetsOf(const MapchipData& chip, bool isClerk, bool isUseOtherSide, int guestOrder) {
    if (!isClerk) return guestOrder == 0 ? chip.offGPos : chip.offGPos2;
    const bool isBehindSmallTable = isUseOtherSide && chip.spShelfInfo_ == MapchipData::SPSHELFINFO_ONE_TABLE;
    return isBehindSmallTable ? chip.offGPos2 : chip.offGPosClerk;
}

} // namespace

Vector3D Human::GetShelfUsePos(bool isClerkPos, const Shelf& shelf, bool isUseOtherSide, int guestOrder) {
    int direct = shelf.direct_;
    HalfTile cell = shelf.address2_;
    // Only eating shelves have another side; for the rest the flag changes neither cell nor
    // facing. The facing must be turned before the offset is looked up, as offsets are stored by
    // facing.
    if (isUseOtherSide && shelf.GetShelfData().useAttitude_ == ShelfData::USE_ATTITUDE_EAT) {
        cell = cell + FACING_STEPS[(direct + 1) % FACINGS]; // the other half of the table
        direct = Opposite(direct);
    }
    const Vector3D& offset = OffsetsOf(shelf.GetMapchipData(), isClerkPos, isUseOtherSide, guestOrder)[direct];
    return {static_cast<float>(cell.x * HALF_TILE_UNITS) + offset.x_, 0,
            static_cast<float>(cell.y * HALF_TILE_UNITS) + offset.z_};
}

int Human::GetUseShelfNoteNum(const Shelf& shelf) {
    const int eva = shelf.GetParamEva(ShelfData::PARAM_QUALITY);
    const auto& [atNone, atFull] = ShelfData::USE_GETNOTENUM_DATA;
    std::array<int, atNone.size()> weights;
    // Quality from 0 to 1000 shifts each weight from its atNone value to its atFull value. The
    // index drawn from these weights starts at 0, hence the 1 added below: index 2 means 3 notes.
    for (std::size_t i = 0; i < weights.size(); ++i) weights[i] = RuleMath::RateConvert(eva, 0, 1000, atNone[i], atFull[i]);
    return 1 + RuleMath::GetAryRateIndex2(weights);
}

bool Human::IsExistClerk(const Map& map) {
    return !map.clerkList_.IsEmpty();
}

bool Human::IsExistRegi(const Map& map) {
    return std::ranges::any_of(map.shelfList_.Elements(),
                               [](const Ref<Shelf>& shelf) { return shelf->IsKind(MapchipData::SPSHELFINFO_REGI); });
}

} // namespace lumistra
