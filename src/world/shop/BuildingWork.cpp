/*
 * Puts objects and roads into a shop, takes them out again, and brings what depends on them up to
 * date. Build fills in an object completely before the map gets it, while DestructShelf first
 * settles with its owner and users and then takes it off the map. Roads are not objects but an id
 * on each half-tile: GetRoadLine makes a straight line from the shared firstSelectAddress2 to an
 * end, and BuildRoad and DestructRoad walk along it. So firstSelectAddress2 has to be set before a
 * road is counted, built or removed.
 */
#include "world/shop/BuildingWork.h"

#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/company/Workplaces.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"
#include "world/town/Store.h"

#include <algorithm>
#include <cstdlib>

namespace lumistra {

namespace {

constexpr int NO_ROAD = -1;

void ShowDust(const Shelf& shelf, const Map& map) {
    AppData& game = AppData::GetInstance();
    // Each half-tile that the object covers gets a cloud and a call of the sound of its own.
    for (const HalfTile& cell : shelf.GetBelongAddress2()) {
        const ScreenPoint point = Map::PointOf(cell);
        game.effects.AddEffectAnime(MapEffects::EFID_SANDCLOUD00, 0, map.mapIndex_, point.x + 20, point.y - 10, 0);
        game.sound.PlaySe(GameConstants::RESSOUND_SND_SE_07);
    }
}

// Guests who use the object or are on the way to it turn to another one, or to its new place. A sale comes to its end first.
void SendUsersOn(const Shelf& shelf, Map& map) {
    for (const Ref<Human>& human : map.humans_) {
        // A leader at the till who has paid or is on the way home is left alone, and companions
        // are passed over. The others are matched by the uid of the shelf.
        const bool hasPaid = human->flag_ & Human::FLG_FINISH_REGI || human->shoppingState_ == Human::SHOPPINGSTATE_RETURN;
        const bool isServed = human->goState_ == Human::GOSTATE_REGI && hasPaid;
        if (!human->IsClerk() && human->IsLeader() && !isServed && human->useShelf_.uid == shelf.uid_) human->ChooseAnew();
    }
}

} // namespace

Ref<Shelf> BuildingWork::Build(Map& map, Tile address, HalfTile address2, const ShelfData& shelfData, int mapchipFrame,
                               bool mapRefresh, bool processBuild) {
    const Ref<Shelf> shelf = New<Shelf>();
    shelf->Init(shelfData, address, address2, map);
    shelf->ChangeState(processBuild ? Shelf::STATE_BUILD : Shelf::STATE_NORMAL);
    shelf->direct_ = mapchipFrame;
    shelf->SetConnerGPos();
    shelf->effRangeList_ = ShelfData::GetEffRangeList(shelfData, mapchipFrame, address2, map);
    shelf->difficultPassesList_ = ShelfData::GetDifficultPassesList(shelfData, mapchipFrame, address2, map);
    const Ptr<MapchipData> chip = shelfData.GetMapchipData();
    if (chip && (chip->IsTableObject() || chip->spShelfInfo_ == MapchipData::SPSHELFINFO_REGI))
        shelf->itemParam_.emplace();
    else if (shelfData.setPlace_ == ShelfData::SETPLACE_BACKYARD)
        shelf->backyard_.emplace().dish = -1;
    map.AddShelf(shelf);
    // Without a refresh the object is on the map, but neither RefreshPlaces nor BuildFinish has
    // run, even for a build time of 0.
    if (!mapRefresh) return shelf;

    map.RefreshPlaces();
    if (shelfData.buildTime_ == 0) shelf->BuildFinish(map);
    return shelf;
}

void BuildingWork::DestructShelf(const Ref<Shelf>& shelf, bool effect, Map& map, bool moveShelf) {
    const Ref<Shelf> removed = shelf; // the list may have held the last other reference
    if (!moveShelf) {
        removed->GiveBack();
        if (const Ref<GuestData> clerk = removed->clerkRoomData_.Lock()) Workplaces::LeaveRoom(*clerk);
    }
    SendUsersOn(*removed, map);
    map.RemoveShelf(*removed);
    // Comes after the removal, so that it works from the objects that are left. The dust can still
    // read the half-tiles, because removed keeps the object alive.
    map.RefreshPlaces();
    if (effect) ShowDust(*removed, map);
    ShelfData::Update_shelfSurroundEff(map, effect);
    map.Update_menu();
    if (map.store_) map.store_->Update_townPoint(&map);
}

std::vector<HalfTile> BuildingWork::GetRoadLine(HalfTile address_end) {
    const HalfTile begin = firstSelectAddress2;
    // From (3,5) to (7,6) the way is 4 along x and 1 along y, so the line is the five half-tiles
    // from x 3 to 7, all at y 5. Equal distances run along y.
    const bool runsAlongX = std::abs(begin.y - address_end.y) < std::abs(begin.x - address_end.x);
    const auto [first, last] = runsAlongX ? std::minmax({begin.x, address_end.x}) : std::minmax({begin.y, address_end.y});
    std::vector<HalfTile> line;
    for (int i = first; i <= last; ++i) line.push_back(runsAlongX ? HalfTile{i, begin.y} : HalfTile{begin.x, i});
    return line;
}

int BuildingWork::BuildRoad(HalfTile address_end, const ShelfData& shelfData, Map& map, bool chBuildRoadNum) {
    int count = 0;
    for (const HalfTile& cell : GetRoadLine(address_end)) {
        MiniNode* const node = map.miniNode_.Find(cell);
        // Half-tiles outside the map, with this very road already or on ground of another kind are
        // not counted. The test is the same for counting and building, so a count made first tells
        // what building will change.
        if (!node || node->roadDataId_ == shelfData.mapchipDataId_ || map.GroundAt(cell.InTile()) != shelfData.setPlace_)
            continue;
        ++count;
        if (!chBuildRoadNum) node->roadDataId_ = shelfData.mapchipDataId_;
    }
    return count;
}

int BuildingWork::DestructRoad(Map& map, HalfTile address_end) {
    int count = 0;
    for (const HalfTile& cell : GetRoadLine(address_end)) {
        MiniNode* const node = map.miniNode_.Find(cell);
        if (!node) continue;
        node->roadDataId_ = NO_ROAD;
        // Counts even where no road lay.
        ++count;
    }
    return count;
}

} // namespace lumistra
