// How things come to lie on the floor of a shop, how they fly there, and which treasure it is.

#include "world/shop/Item.h"

#include "world/AppData.h"
#include "world/Chance.h"
#include "world/RuleMath.h"
#include "world/Uids.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace lumistra {

namespace {

// For each shop. Treasures have no limit.
constexpr int HEARTS_MAX = 10, TRASH_MAX = 5;
constexpr float THROW_HEIGHT = 40, START_HEIGHT = 8;
// The flight is reckoned as 12 steps up and 12 down, and the sideways speeds below are spread over
// these 24 steps.
constexpr int RISE_TIME = 12, FLIGHT_TIME = 2 * RISE_TIME;

bool HasRoomFor(int type, const Map& map) {
    if (type == Item::TYPE_ITEM) return true;
    const auto isSame = [type](const Ref<Item>& item) { return item->type_ == type; };
    // Counts things in whatever state they are, also those still flying or being picked up.
    return std::ranges::count_if(map.itemList_.Elements(), isSame) < (type == Item::TYPE_HEART ? HEARTS_MAX : TRASH_MAX);
}

// Somewhere behind the person, from the middle of the shelf.
void ThrowFromShelf(Item& item, const Human& human, const Shelf& shelf) {
    // In percent of the way to the person; more than 100 carries the thing past. A person 48 units
    // away and a draw of 125 give 48 * 1.25 / 24 = 2.5 for each step, so 60 units in 24 steps, 12
    // behind the person.
    const auto partOfTheWay = [] { return RandomBetween(110, 150); };
    item.pos_ = shelf.GetCenterGPos();
    item.address2_ = Camera::ConvertGlobalToAddress2(item.pos_);
    // Two draws, one for each axis, so the thing also strays from the straight line. As separate
    // statements they are drawn in a fixed order.
    const int alongX = partOfTheWay();
    const int alongZ = partOfTheWay();
    item.vx_ = (human.pos_.x_ - item.pos_.x_) * static_cast<float>(alongX) / 100 / FLIGHT_TIME;
    item.vz_ = (human.pos_.z_ - item.pos_.z_) * static_cast<float>(alongZ) / 100 / FLIGHT_TIME;
}

void ThrowAside(Item& item, const Human& human, int distance) {
    item.pos_ = human.pos_;
    item.address2_ = human.address2_;
    // Any whole degree around the person. The distance is divided by the flight time, so a
    // distance of 0 lets the thing fall back on the spot.
    const float angle = static_cast<float>(RuleMath::Random(360)) * std::numbers::pi_v<float> / 180;
    item.vx_ = std::cos(angle) * static_cast<float>(distance) / FLIGHT_TIME;
    item.vz_ = std::sin(angle) * static_cast<float>(distance) / FLIGHT_TIME;
}

// Whatever lies beyond an edge is moved onto the middle of a half-tile inside it.
void BringInside(Vector3D& pos, const Map& map) {
    const float width = static_cast<float>(TILE_UNITS * map.MAPCHIP_WNUM),
                height = static_cast<float>(TILE_UNITS * map.MAPCHIP_HNUM);
    if (pos.x_ >= 0 && pos.x_ <= width && pos.z_ >= 0 && pos.z_ <= height) return;
    HalfTile place = Camera::ConvertGlobalToAddress2(pos);
    // Only the axis that lies beyond an edge is corrected, and the other keeps its half-tile. The
    // last half-tile has the number of half-tiles less 1.
    if (pos.x_ < 0) place.x = 0;
    if (pos.x_ > width) place.x = map.MAPCHIP_WNUM2 - 1;
    if (pos.z_ < 0) place.y = 0;
    if (pos.z_ > height) place.y = map.MAPCHIP_HNUM2 - 1;
    pos = Camera::ConvertAddress2ToGlobal_center(place);
}

} // namespace

void Item::Init(const Map& map) {
    // The uid is free only among the things already in the list, so a new thing has to be added
    // before the next one is made. Otherwise both get the same uid.
    uid_ = GetUniqueId(map);
    pos_ = {};
    vy_ = ay_ = 0;
    ChangeState(STATE_APPEAR);
    address2_ = {};
}

int Item::GetUniqueId(const Map& map) {
    return FirstFreeUid([&map](int uid) { return FindByUid(map.itemList_, uid) != nullptr; });
}

Ref<Item> Item::RegistItemObj(int type, Map& map, const Human& human, const Shelf* shelf) {
    if (!HasRoomFor(type, map)) return nullptr;
    const Ref<Item> item = New<Item>(map);
    item->type_ = type;
    // Trash does not fly. It lies where the person stands at once, and the routes are worked out
    // after it has joined the list.
    if (type == TYPE_TRASH) {
        item->pos_ = human.pos_;
        item->address2_ = human.address2_;
        item->ChangeState(STATE_GROUND);
        map.itemList_.AddElement(item);
        Routes::Update_miniNodeInfo(map);
        return item;
    }
    const int distance = RandomBetween(0, 20); // drawn in both cases, see Chance.h
    if (shelf)
        ThrowFromShelf(*item, human, *shelf);
    else
        ThrowAside(*item, human, distance);
    item->pos_.y_ = START_HEIGHT;
    // Speed and acceleration are for the height alone. Update adds them step by step until the
    // thing reaches the floor.
    item->vy_ = MapEffects::SetVStop(THROW_HEIGHT, RISE_TIME);
    item->ay_ = MapEffects::SetAStop(THROW_HEIGHT, RISE_TIME);
    if (type == TYPE_ITEM) ++UserData::GetInstance().company.figures_.treasures;
    map.itemList_.AddElement(item);
    return item;
}

void Item::DropTreasure(const Human& finder, const Shelf* shelf) {
    constexpr int ANY_CATEGORY = 0;
    // The finder has to be in a shop, as the map is used without a check.
    const Ref<Item> item = RegistItemObj(TYPE_ITEM, *finder.map_, finder, shelf);
    if (!item) return;
    item->dropItemType_ = MonthReport::MAINGETITEMTYPE_ITEM;
    item->dropItemValue_ = GetDropItemDataCategory(ANY_CATEGORY, finder).id_;
}

// Moves the thing on by one step. The caller removes it when the answer is true, so nothing here
// touches the list while it may be walked through.
bool Item::Update(Map& map) {
    if (state_ == STATE_APPEAR) {
        // The acceleration changes the speed before the speed changes the place. Landing cuts off
        // what would be below the floor.
        vy_ += ay_;
        pos_.Add(vx_, vy_, vz_);
        if (pos_.y_ <= 0) {
            pos_.y_ = 0;
            ChangeState(STATE_GROUND);
        }
    } else if (state_ == STATE_GROUND) {
        // Only after landing, so a thing may fly over an edge and is brought back once it lies on
        // the ground.
        BringInside(pos_, map);
    } else if (state_ == STATE_GET && ++stateCnt_ > MapEffects::EFTIME_GETTRESURE.back()) {
        ChangeState(STATE_DELETE); // whoever held it up was called away
    }
    // Stands outside the branches, so a deletion set by other code counts in the same step as one
    // set above.
    if (state_ != STATE_DELETE) return false;
    if (type_ == TYPE_TRASH) Routes::Update_miniNodeInfo(map);
    return true;
}

const ItemData& Item::GetDropItemDataCategory(int dropItemCategory, const Human& human) {
    Array<ItemData>& items = AppData::GetInstance().tables.itemData_;
    std::vector<const ItemData*> candidates;
    for (const ItemData& item : items)
        if (item.dropItemCategory_ == dropItemCategory) candidates.push_back(&item);
    if (candidates.empty()) return items[0];

    const GuestData& guest = human.GetGuestData();
    // Staff are measured by a parameter, 100 points for each level, and guests by their own level,
    // 5 for each. A guest of level 23 gets 23 / 5 = 4.
    const int skill = human.IsClerk() ? guest.GetParamEva(GuestData::PARAM_DEFT) / 100 : guest.lv_ / 5;
    const int level = RuleMath::Clamp(skill, 0, ItemData::RANK_MAX);
    // By the rank of the treasure, from two below the level on.
    constexpr std::array<int, 6> NEAR_LEVEL = {10, 30, 50, 20, 5, 1};
    constexpr int ELSEWHERE = 5;
    std::vector<int> weights;
    for (const ItemData* item : candidates) {
        // Moves the rank so that two below the level is place 0. At level 4 a treasure of rank 2
        // weighs 10, rank 4 weighs 50 and rank 7 weighs 1, while rank 1 or rank 8 lies outside the
        // table and weighs 5. The treasure's own rate multiplies this.
        const int rank = item->rankItem_ - level + 2;
        const bool isNear = rank >= 0 && rank < static_cast<int>(NEAR_LEVEL.size());
        weights.push_back((isNear ? NEAR_LEVEL[rank] : ELSEWHERE) * item->dropItemRate_);
    }
    // If all rates are 0 there is nothing to weigh, so each candidate gets the same chance.
    const bool hasWeights = std::ranges::any_of(weights, [](int weight) { return weight != 0; });
    const int index = hasWeights ? RuleMath::GetAryRateIndex2(weights) : RuleMath::Random(static_cast<int>(candidates.size()));
    return *candidates[index];
}

} // namespace lumistra
