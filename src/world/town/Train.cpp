#include "world/town/Train.h"

#include "world/RuleMath.h"
#include "world/tables/MapchipTownData.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"

#include <cmath>

namespace lumistra {

namespace {

constexpr int TILE = 5000;                              // in units of the train's position
constexpr int PAUSE = 200;                              // steps at a station and before the train comes again
constexpr int STOP_ALONG_X = 1000, STOP_ALONG_Y = 8500; // from where the tile of a station begins to the train's place
constexpr float SLOW_WAY = 150, SLOWEST = 0.1f;         // in hundreds of units: three tiles; a share of the speed

bool HasFlag(const Tile& tile, int flag) {
    const MapchipTown* mapchip = MapTown::GetMapchip(tile);
    return mapchip && mapchip->GetMapchipTownData().Check(flag);
}

struct Railway {
    bool isVertical = false;
    Tile start = {-1, -1}, end = {-1, -1}; // one tile beyond the town
};

// Of several railways the last one has the train. Without any it runs on, unseen.
Railway FindRailway() {
    constexpr int LINE = MapchipTownData::FLAG_LINE,
                  STATION = MapchipTownData::FLAG_STATION | MapchipTownData::FLAG_STATION_OBJECT;
    const int columns = MapTown::MAPCHIP_WNUM, rows = MapTown::MAPCHIP_HNUM;
    Railway railway;
    for (int x = 0; x < columns; ++x) railway.isVertical |= HasFlag({x, 0}, LINE) && HasFlag({x, 1}, LINE | STATION);
    for (int i = 0; i < (railway.isVertical ? columns : rows); ++i) {
        const Tile edge = railway.isVertical ? Tile{i, 0} : Tile{0, i};
        if (!HasFlag(edge, LINE)) continue;
        railway.start = edge;
        railway.end = railway.isVertical ? Tile{i, rows} : Tile{columns, i};
    }
    return railway;
}

// The share of its full speed that a train has at this distance from a station.
float SpeedShare(float distance) {
    return RuleMath::RateConvert(std::abs(distance) / 100, 0, SLOW_WAY, SLOWEST, 1);
}

} // namespace

void Train::SetTrainInitPos() {
    run_.x = run_.startX * TILE;
    run_.y = (run_.startY + (IsTrainHorizontal() ? 1 : 0)) * TILE; // along x it runs on the upper edge of its tiles
    run_.nextStation = 0;
}

void Train::SetTrainAddressData(bool setInitPos) {
    const Railway railway = FindRailway();
    run_.startX = railway.start.x;
    run_.startY = railway.start.y;
    run_.endX = railway.end.x;
    run_.endY = railway.end.y;
    trainStationAddressList_.clear();
    trainStationPosList_.clear();
    for (Tile tile = railway.start; tile != railway.end; railway.isVertical ? ++tile.y : ++tile.x) {
        if (!HasFlag(tile, MapchipTownData::FLAG_STATION)) continue;
        const Tile stop = railway.isVertical ? Tile{tile.x * TILE, tile.y * TILE + STOP_ALONG_Y}
                                             : Tile{tile.x * TILE + STOP_ALONG_X, (tile.y + 1) * TILE};
        trainStationAddressList_.push_back(tile);
        trainStationPosList_.emplace_back(static_cast<float>(stop.x), 0.0f, static_cast<float>(stop.y));
    }
    if (!setInitPos) return;
    ChangeTrainState(TRAINPSTATE_01_GO_STATION);
    SetTrainInitPos();
}

void Train::Update_train() {
    const int cnt = ++run_.stateCount;
    switch (run_.state) {
    case TRAINPSTATE_00_NOTAPPEAR:
        if (cnt >= PAUSE) ChangeTrainState(TRAINPSTATE_01_GO_STATION);
        break;
    case TRAINPSTATE_01_GO_STATION: GoToStation(); break;
    case TRAINPSTATE_02_STATION:
        if (cnt < PAUSE) break;
        ++run_.nextStation;
        ChangeTrainState(run_.nextStation < std::ssize(trainStationPosList_) ? TRAINPSTATE_01_GO_STATION : TRAINPSTATE_03_GO_OUT);
        break;
    case TRAINPSTATE_03_GO_OUT: GoOut(); break;
    }
    const int besideRow = IsTrainHorizontal() ? 50 : 0; // the upper edge belongs to the next row
    run_.tileX = run_.x / TILE;
    run_.tileY = (run_.y - besideRow) / TILE;
}

float Train::StationOnTrack(int index) const {
    const Vector3D& pos = trainStationPosList_.at(index);
    return IsTrainHorizontal() ? pos.x_ : pos.z_;
}

void Train::GoToStation() {
    const int index = run_.nextStation;
    if (index >= std::ssize(trainStationPosList_)) return ChangeTrainState(TRAINPSTATE_03_GO_OUT);
    int& pos = IsTrainHorizontal() ? run_.x : run_.y;
    const float now = static_cast<float>(pos), goal = StationOnTrack(index);
    const float leaving = index == 0 ? 1 : SpeedShare(StationOnTrack(index - 1) - now);
    const float next = std::trunc(now + leaving * TRAINP_SPEED * SpeedShare(goal - now));
    pos = ToInt(next);
    const bool isStillBefore = (next - goal) * (now - goal) > 0;
    if (isStillBefore) return;
    pos = ToInt(goal);
    ChangeTrainState(TRAINPSTATE_02_STATION);
}

void Train::GoOut() {
    const bool isHorizontal = IsTrainHorizontal();
    int& pos = isHorizontal ? run_.x : run_.y;
    const int stations = static_cast<int>(trainStationPosList_.size());
    const float leaving = stations == 0 ? 1 : SpeedShare(StationOnTrack(stations - 1) - static_cast<float>(pos));
    pos = ToInt(static_cast<float>(pos) + TRAINP_SPEED * leaving);
    if (pos < (isHorizontal ? run_.endX : run_.endY) * TILE) return;
    ChangeTrainState(TRAINPSTATE_00_NOTAPPEAR);
    SetTrainInitPos();
}

} // namespace lumistra
