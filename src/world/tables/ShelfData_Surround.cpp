// What the objects of a shop do to each other: effects on those nearby, and chains of touching objects of one kind.

#include "services/Config.h"
#include "services/Log.h"
#include "world/Words.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/Footprint.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"

namespace lumistra {

namespace {

constexpr int SLOTS = 3; // effects that one object gives

void AddEffect(Shelf& to, const Shelf& from, int impactType, int effectType, int value, int distance) {
    to.surroundEffList_.push_back({from.uid_, impactType, effectType, value, distance});
}
void AddOwnEffect(Shelf& shelf, int effectType, int value) {
    AddEffect(shelf, shelf, ShelfData::SURROUNDIMPACTTYPE_NONE, effectType, value, 0);
}

// An object that takes part, with what the comparison of all with all needs of it.
struct Member {
    Shelf* shelf;
    int place; // inside, back yard or outside
    Corners corners;
    Ints<int, ShelfData::XLSSURROUNDEFFIDX_MAX> gives;

    Member(Shelf& object, const Map& map)
        : shelf(&object), place(map.GroundAt(object.baseAddress_)),
          corners(CornersOf(object.GetShelfData(), object.direct_, object.address2_)) {
        object.SetSurroundEffAry(gives);
    }
};

// At most one free half-tile lies between them, in each direction.
bool AreNear(const Corners& a, const Corners& b) {
    constexpr int REACH = 2;
    return a.low.x <= b.high.x + REACH && b.low.x <= a.high.x + REACH && a.low.y <= b.high.y + REACH &&
           b.low.y <= a.high.y + REACH;
}

void GiveEffects(const Member& giver, const std::vector<Member>& members) {
    if (giver.gives[ShelfData::XLSSURROUNDEFFIDX_EFFTYPE1] == ShelfData::SURROUNDEFFTYPE_NONE) return;
    for (const Member& other : members) {
        if (&other == &giver || other.place != giver.place || !AreNear(giver.corners, other.corners)) continue;
        const bool hasPrice = !other.shelf->GetShelfData().Check(ShelfData::FLAG_DISP_PRICE0);
        for (int i = 0; i < SLOTS; ++i) {
            const int type = giver.gives[ShelfData::XLSSURROUNDEFFIDX_EFFTYPE1 + i];
            if (type == ShelfData::SURROUNDEFFTYPE_NONE || (type == ShelfData::SURROUNDEFFTYPE_PRICE && !hasPrice)) continue;
            AddEffect(*other.shelf, *giver.shelf, giver.gives[ShelfData::XLSSURROUNDEFFIDX_IMPACTTYPE], type,
                      giver.gives[ShelfData::XLSSURROUNDEFFIDX_VALUE1 + i],
                      StepsBetween(giver.shelf->address2_, other.shelf->address2_));
        }
    }
}

// Follows a chain of touching objects of one kind. Each half-tile is entered once, also by chains of another kind, which ends
// theirs. `from` is the half-tile that led here, and counts as the object's first one: so where a long object is reached at its
// other half, and in which order things were built, decides what belongs to the chain. That is meant so.
void FollowChain(HalfTile from, Shelf& shelf, Map& map) {
    const int kind = shelf.GetImpactType();
    MiniNode& node = map.miniNode_.At(from);
    if (kind == ShelfData::SURROUNDIMPACTTYPE_NONE || node.chChain) return;
    node.chChain = true;
    for (const HalfTile& cell : ShelfData::GetNeighbours(shelf.GetShelfData(), shelf.direct_, from, map)) {
        MiniNode& neighbour = map.miniNode_.At(cell);
        for (Shelf* const other : map.ShelvesAt(cell)) {
            if (neighbour.chChain || other == &shelf || other->GetImpactType() != kind) continue;
            AddEffect(shelf, *other, kind, ShelfData::SURROUNDEFFTYPE_CHAIN, 0, 0);
            AddEffect(*other, shelf, kind, ShelfData::SURROUNDEFFTYPE_CHAIN, 0, 0);
            FollowChain(cell, *other, map);
        }
        neighbour.chChain = true;
    }
}

// All whom the shelf reaches by chain effects; itself, too, since they reach back.
void CollectChain(const Shelf& shelf, const Map& map, std::vector<Shelf*>& chain) {
    for (const auto& effect : shelf.surroundEffList_) {
        if (effect[ShelfData::SURROUNDEFFIDX_EFFTYPE] != ShelfData::SURROUNDEFFTYPE_CHAIN) continue;
        Shelf* const other = map.GetShlefFormUid(effect[ShelfData::SURROUNDEFFIDX_SHELFUID]).Get();
        if (!other || other == &shelf || other->chain_.isChecked == 1) continue;
        other->chain_.isChecked = 1;
        chain.push_back(other);
        CollectChain(*other, map, chain);
    }
}

// An object that has left its chain keeps the old number, which only counts together with a chain.
void CountChains(Map& map) {
    for (const Ref<Shelf>& shelf : map.shelfList_) shelf->chain_.isChecked = 0;
    for (const Ref<Shelf>& shelf : map.shelfList_) {
        if (shelf->chain_.isChecked == 1) continue;
        std::vector<Shelf*> chain;
        CollectChain(*shelf, map, chain);
        for (Shelf* const member : chain) member->chain_.count = static_cast<int>(chain.size());
    }
}

// A staff room needs a free half-tile of the back yard beside it.
bool HasNoPassage(const Shelf& room, const Map& map) {
    bool isBlocked = false;
    for (const HalfTile& cell : ShelfData::GetNeighbours(room.GetShelfData(), room.direct_, room.address2_, map)) {
        if (map.GroundAt(cell.InTile()) != MapchipData::SETPLACE_BACKYARD) continue;
        if (map.ShelvesAt(cell).empty()) return false;
        isBlocked = true;
    }
    return isBlocked;
}

void AddSpecialEffects(Shelf& shelf, const Map& map) {
    constexpr int LONG = 2; // months
    if (shelf.use_.popularMonths > LONG)
        AddOwnEffect(shelf, ShelfData::SURROUNDEFFTYPE_BONUS_POPULAR, ShelfData::SURROUNDEFFTYPE_VALUE_BONUS_POPULAR);
    else if (shelf.use_.unpopularMonths > LONG)
        AddOwnEffect(shelf, ShelfData::SURROUNDEFFTYPE_NOT_POPULAR, ShelfData::SURROUNDEFFTYPE_VALUE_NOT_POPULAR);
    if (shelf.flag_ & Shelf::FLG_SALE) AddOwnEffect(shelf, ShelfData::SURROUNDEFFTYPE_SALE, 0);

    if (!shelf.IsKind(MapchipData::SPSHELFINFO_CLERKROOM) || !shelf.clerkRoomData_) return;
    const int achieved = shelf.clerkRoomData_->achieveFlag_;
    if (achieved & GuestData::ACHIEVEFLAG_CONTESTWIN)
        AddOwnEffect(shelf, ShelfData::SURROUNDEFFTYPE_BONUS_CONTESTWIN, ShelfData::SURROUNDEFFTYPE_VALUE_BONUS_CONTESTWIN);
    if (achieved & GuestData::ACHIEVEFLAG_MAYOR)
        AddOwnEffect(shelf, ShelfData::SURROUNDEFFTYPE_BONUS_MAYOR, ShelfData::SURROUNDEFFTYPE_VALUE_BONUS_MAYOR);
    if (HasNoPassage(shelf, map))
        AddOwnEffect(shelf, ShelfData::SURROUNDEFFTYPE_NOT_ROUTE, ShelfData::SURROUNDEFFTYPE_VALUE_NOT_ROUTE);
}

// Bubbles one after the other: a longer chain, then what has become better.
void ShowRises(Shelf& shelf) {
    constexpr int WITHOUT_OPENING = -Shelf::FUKIDASHI_TIME_UP[4]; // begins with the window open: only the first one has sparkles
    int wait = 0;
    const auto show = [&](int bubble, int value) {
        shelf.RegistFukidashi(bubble, value, wait);
        wait = WITHOUT_OPENING;
    };
    const int chain = shelf.chain_.count;
    if (chain > shelf.chain_.countBefore) show(Shelf::FUKIDASHIID_CHAIN, chain);
    for (const auto& [param, bubble] : {std::pair{ShelfData::PARAM_PRICE, Shelf::FUKIDASHIID_UP_PRICE},
                                        {ShelfData::PARAM_CHARM, Shelf::FUKIDASHIID_UP_CHARM},
                                        {ShelfData::PARAM_QUALITY, Shelf::FUKIDASHIID_UP_QUALITY}}) {
        const int before = shelf.old_param_[param], now = shelf.param_[param];
        if (now <= before) continue;
        show(bubble, now - before);
        if (Config::DEBUG_CMD)
            Log::Info(std::string("■ShelfData ") + ShelfData::PARAM_NAME[param] + " " + shelf.GetShelfData().name_ + " " +
                      std::to_string(before) + " -> " + std::to_string(now));
    }
}

std::string ChainText(const Shelf& shelf, int kind) {
    return Words::LT(ShelfData::SURROUNDIMPACTTYPE_NAME.at(kind)) + " " + Words::LT("<0>連鎖", shelf.chain_.count);
}

} // namespace

void ShelfData::Update_shelfSurroundEff(Map& map, bool effect) {
    std::vector<Member> members;
    for (const Ref<Shelf>& shelf : map.shelfList_) {
        shelf->Update_param(map);
        shelf->old_param_ = shelf->param_;
        shelf->chain_.countBefore = shelf->chain_.count;
        shelf->surroundEffList_.clear();
        if (!shelf->GetShelfData().Check(FLAG_BONUS_NONE)) members.emplace_back(*shelf, map);
    }
    for (const Member& giver : members) GiveEffects(giver, members);
    for (MiniNode& node : map.miniNode_) node.chChain = false;
    for (const Member& member : members) FollowChain(member.shelf->address2_, *member.shelf, map);
    CountChains(map);
    for (const Ref<Shelf>& shelf : map.shelfList_) AddSpecialEffects(*shelf, map);
    for (const Ref<Shelf>& shelf : map.shelfList_) shelf->Update_param(map);
    if (!effect) return;
    for (const Member& member : members) ShowRises(*member.shelf);
}

std::string ShelfData::GetSurroundElementName(const Shelf& shelf, const Ints<int, SURROUNDEFFIDX_MAX>& ary) {
    const ShelfData& type = shelf.GetShelfData();
    const bool isDisplay = type.IsDisplayShelfData();
    const GoodsData* const goods = shelf.GetGoodsData();
    if (isDisplay && !goods) return "なし";
    switch (ary[SURROUNDEFFIDX_EFFTYPE]) { // the window translates what is still Japanese
    case SURROUNDEFFTYPE_CHAIN: return ChainText(shelf, ary[SURROUNDEFFIDX_IMPACTTYPE]);
    case SURROUNDEFFTYPE_BONUS_CONTESTWIN: return "ｺﾝﾃｽﾄ優勝ﾎﾞｰﾅｽ";
    case SURROUNDEFFTYPE_BONUS_MAYOR: return "市長ﾎﾞｰﾅｽ";
    case SURROUNDEFFTYPE_NOT_ROUTE: return "通路がない";
    case SURROUNDEFFTYPE_BONUS_POPULAR: return "人気あり";
    case SURROUNDEFFTYPE_NOT_POPULAR: return "人気なし";
    default: return isDisplay ? goods->name_ : type.name_;
    }
}

} // namespace lumistra
