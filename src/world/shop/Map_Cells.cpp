// What follows from the objects of a shop: where staff may stand, what the shop has, which objects are hard to pass, which way
// those outdoors face.

#include "world/shop/Map.h"
#include "world/shop/Routes.h"
#include "world/shop/Shelf.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"

#include <algorithm>

namespace lumistra {

namespace {

// The ground in front of an entrance on which staff call in customers: three half-tiles deep and four wide, right outside the
// door. Where any of it cannot be walked on it is two deep.
HalfTileRect WorkPlaceOutside(const Map& map, const AutoDoor& door) {
    const HalfTile first = door.First();
    const bool leadsAlongX = door.frame == AutoDoor::ALONG_X;
    HalfTileRect place = leadsAlongX ? HalfTileRect{first.x + 1, first.y + 1, first.x + 3, first.y - 2}
                                     : HalfTileRect{first.x - 1, first.y - 1, first.x + 2, first.y - 3};
    const auto canWalk = [&map](HalfTile cell) {
        const MapchipData* chip = map.IsInMap2(cell) ? map.GetMapchipData(cell.InTile()) : nullptr;
        return chip && chip->Check(MapchipData::FLAG_GROUND_ABLE_MOVE);
    };
    for (int y = place.y1; y >= place.y2; --y) {
        for (int x = place.x1; x <= place.x2; ++x) {
            if (canWalk({x, y})) continue;
            if (leadsAlongX)
                --place.x2;
            else
                ++place.y2;
            return place;
        }
    }
    return place;
}

bool IsOutdoors(const Map& map, HalfTile place) {
    return map.GroundAt(place.InTile()) == MapchipData::SETPLACE_OUTSTORE;
}

// The facing that both neighbours have, or -1.
int CommonFacing(const MiniNode& a, const MiniNode& b) {
    return a.shelfDirectInfo_ == b.shelfDirectInfo_ ? a.shelfDirectInfo_ : -1;
}

} // namespace

void Map::RefreshPlaces() {
    Routes::Update_miniNodeInfo(*this);
    Update_clerkWorkAddressList();
    Update_difficultPasses();
    Update_miniNodeShelfDirectInfo();
}

void Map::Update_clerkWorkAddressList() {
    for (auto* list : {&clerkWorkAddressList_, &clerkWorkAddressListAll_, &backyardAddressList_, &backyardAddressListAll_})
        list->clear();
    for (MiniNode& node : miniNode_) {
        const MapchipData* chip = GetMapchipData(node.address2_.InTile());
        if (!chip || chip->type_ != MapchipData::TYPE_IN_STORE) continue;
        const bool isFree = !Blocks(node.address2_), isBackyard = chip->setPlace_ == MapchipData::SETPLACE_BACKYARD;
        if (isFree) clerkWorkAddressList_.push_back(&node);
        clerkWorkAddressListAll_.push_back(&node);
        if (isFree && isBackyard) backyardAddressList_.push_back(&node);
        if (isBackyard) backyardAddressListAll_.push_back(&node);
    }
    UpdateKindsOfObjects();
}

void Map::UpdateKindsOfObjects() {
    const auto count = [this](auto has) { return std::ranges::count_if(shelfList_.Elements(), has); };
    const auto hasKind = [&count](int flag) {
        return count([flag](const Ref<Shelf>& shelf) { return shelf->GetShelfData().Check(flag); }) > 0;
    };
    const auto kitchens = count(
        [](const Ref<Shelf>& shelf) { return shelf->isCookAble_ && shelf->GetShelfData().Check(ShelfData::FLAG_KITCHENSHELF); });
    isExistKitchenShelf_ = kitchens > 0;
    isKitchenShelfOne_ = kitchens == 1;
    isExistBackyardShelf_ = hasKind(ShelfData::FLAG_BACKYARD_SHELF);
    isExistStockShelf_ = hasKind(ShelfData::FLAG_STOCKSHELF);
    isExistKichenStock_ = hasKind(ShelfData::FLAG_KITCHEN_STOCK);
    isExistWaitingPlace_ = hasKind(ShelfData::FLAG_WAITINGPLACE_SHELF);
    isExistBicycleShed_ = count([](const Ref<Shelf>& shelf) { return shelf->IsKind(MapchipData::SPSHELFINFO_BICYCLE_SHED); }) > 0;
}

void Map::Update_difficultPasses() {
    for (const Ref<Shelf>& shelf : shelfList_) {
        const auto isBlocked = [this](const MiniNode* node) { return Blocks(node->address2_); };
        const bool isDifficult = shelf->GetShelfData().Check(ShelfData::FLAG_JUDGE_DIFFICULT_PASSES) &&
                                 std::ranges::all_of(shelf->difficultPassesList_, isBlocked);
        shelf->flag_ = isDifficult ? shelf->flag_ | Shelf::FLG_IS_DIFFICULTPASSES : shelf->flag_ & ~Shelf::FLG_IS_DIFFICULTPASSES;
    }
}

void Map::Update_clerkOutWorkAddressList() {
    clerkOutWorkAddressList_.clear();
    for (const AutoDoor& door : autoDoorList_)
        if (door.IsEntrance()) clerkOutWorkAddressList_.push_back(WorkPlaceOutside(*this, door));
}

void Map::Update_miniNodeShelfDirectInfo() {
    for (MiniNode& node : miniNode_) {
        node.shelfDirectInfo_ = -1;
        const auto shelves = ShelvesAt(node.address2_);
        if (!shelves.empty() && IsOutdoors(*this, node.address2_) &&
            shelves[0]->GetShelfData().mapchipPattern_ != ShelfData::MAPCHIPPATTERN_4MATH) // a 2x2 one counts as a gap
            node.shelfDirectInfo_ = shelves[0]->direct_;
    }
    // A gap between two that face the same way counts as one of them, but never in the first and last column. Tile by tile, since
    // each filled gap counts for the next.
    for (const Mapchip& tile : mapchip_) {
        for (const HalfTile& step : {HalfTile{0, 0}, {1, 0}, {0, 1}, {1, 1}}) {
            const int x = 2 * tile.address_.x + step.x, y = 2 * tile.address_.y + step.y;
            MiniNode& node = miniNode_[y][x];
            const bool isGap = node.shelfDirectInfo_ == -1 && IsOutdoors(*this, node.address2_);
            if (!isGap || x == 0 || x == MAPCHIP_WNUM2 - 1) continue;
            node.shelfDirectInfo_ = CommonFacing(miniNode_[y][x - 1], miniNode_[y][x + 1]);
            if (node.shelfDirectInfo_ == -1 && y > 0 && y < MAPCHIP_HNUM2 - 1)
                node.shelfDirectInfo_ = CommonFacing(miniNode_[y - 1][x], miniNode_[y + 1][x]);
        }
    }
}

} // namespace lumistra
