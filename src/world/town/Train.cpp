#include "world/town/Train.h"

#include "world/RuleMath.h"
#include "world/tables/MapchipTownData.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"

#include <cmath>

namespace lumistra {

namespace {

constexpr int TILE = 5000; // in units of the train's position
constexpr int PAUSE = 200; // steps at a station and before the train comes again
constexpr float SLOW_WAY = 150, SLOWEST = 0.1f;

bool HasFlag(int x, int y, int flag) {
    const MapchipTown* mapchip = MapTown::GetMapchip(x, y);
    return mapchip && mapchip->GetMapchipTownData().Check(flag);
}

// The share of its full speed that a train has at this distance from a station.
float SpeedShare(float distance) {
    return RuleMath::RateConvert(std::abs(distance) / 100, 0, SLOW_WAY, SLOWEST, 1);
}

} // namespace

void Train::SetTrainInitPos() {
    run_.x = run_.startX * TILE;
    run_.y = (run_.startY + (IsTrainHorizontal() ? 1 : 0)) * TILE;
    run_.nextStation = 0;
}

void Train::SetTrainAddressData(bool setInitPos) {
    const int columns = MapTown::MAPCHIP_WNUM, rows = MapTown::MAPCHIP_HNUM;
    const auto isLine = [](int x, int y) { return HasFlag(x, y, MapchipTownData::FLAG_LINE); };
    bool isVertical = false;
    constexpr int STATION = MapchipTownData::FLAG_STATION | MapchipTownData::FLAG_STATION_OBJECT;
    for (int x = 0; x < columns; ++x) isVertical |= isLine(x, 0) && (isLine(x, 1) || HasFlag(x, 1, STATION));

    // Of several railways the last one has the train.
    Tile start = {-1, -1}, end = {-1, -1};
    for (int i = 0; i < (isVertical ? columns : rows); ++i) {
        if (isVertical && isLine(i, 0)) {
            start = {i, 0};
            end = {i, rows};
        }
        if (!isVertical && isLine(0, i)) {
            start = {0, i};
            end = {columns, i};
        }
    }
    run_.startX = start.x;
    run_.startY = start.y;
    run_.endX = end.x;
    run_.endY = end.y;

    trainStationAddressList_.clear();
    trainStationPosList_.clear();
    for (Tile tile = start; start.x != -1 && tile != end; isVertical ? ++tile.y : ++tile.x) {
        if (!HasFlag(tile.x, tile.y, MapchipTownData::FLAG_STATION)) continue;
        const Tile stop =
            isVertical ? Tile{tile.x * TILE, tile.y * TILE + 8500} : Tile{tile.x * TILE + 1000, (tile.y + 1) * TILE};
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
    const int besideRow = IsTrainHorizontal() ? 100 : 0; // a train along x runs on the upper edge of its tiles
    run_.halfTileX = run_.x * 2 / 100 / 100;
    run_.halfTileY = (run_.y * 2 - besideRow) / 100 / 100;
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
    if ((next - goal) * (now - goal) > 0) return;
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
