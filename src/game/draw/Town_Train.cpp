// The picture of the train, as records in the town's draw list.

#include "game/draw/Town.h"

#include "ContentIds.h"
#include "game/draw/DrawList.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/tables/MapchipTownData.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Train.h"

namespace lumistra {

using namespace content;

namespace {

void InsertPicture(bool isNight, int depth, int seb, int frame, const CameraPoint& at) {
    const int type = isNight ? DrawList::GOBJTYPE_COM_SEB2_NIGHT : DrawList::GOBJTYPE_COM_SEB2;
    DrawList::GetInstance().InsertDrawObject(type, 0, depth, {0, seb, frame}, at);
}

bool IsPopulated(const Tile& tile) {
    // A place outside the map counts as not populated, so a train at the edge needs no test of its
    // own.
    const MapchipTown* mapchip = MapTown::GetMapchip(tile);
    return mapchip && mapchip->IsNormalPopulationMapchip();
}

// Whether a building stands in front of this rail, which would then be painted over it.
bool IsRailHidden(const Tile& train, const Tile& step, bool isHorizontal) {
    // Places are counted from the train. On the screen (1, -1) is the tile straight below and (1,
    // 0) the one below to the right. The other cases add the step to these: for the rail at (-1,
    // 0), the tile straight below it is (0, -1).
    const auto populated = [&train](int x, int y) { return IsPopulated(train + Tile{x, y}); };
    if (step == Tile{0, 0}) return populated(1, -1) || (isHorizontal && populated(1, 0));
    if (isHorizontal) return step == Tile{0, 1} && (populated(1, 1) || populated(1, 0));
    return step == Tile{-1, 0} && populated(0, -1);
}

// The near edge of the rails, which lies in front of the train.
void InsertRailEdges(const Tile& train, bool isHorizontal, bool isNight, int depth) {
    // The rail under the train is looked at along with the neighbours, because the train's
    // pictures reach over them.
    for (const Tile& step :
         {GameConstants::DIRECT[0], GameConstants::DIRECT[1], GameConstants::DIRECT[2], GameConstants::DIRECT[3], Tile{0, 0}}) {
        const MapchipTown* mapchip = MapTown::GetMapchip(train + step);
        // The null test must stay in front, as neighbours may lie outside the map.
        if (!mapchip || IsRailHidden(train, step, isHorizontal)) continue;
        const MapchipTownData& chip = mapchip->GetMapchipTownData();
        // Only rails have an edge to repeat; stations are left out although they may carry the
        // rail flag.
        if (!chip.Check(MapchipTownData::FLAG_LINE) || chip.Check(MapchipTownData::FLAG_STATION)) continue;
        const int firstSeb = isNight ? RESCOM_SEB_RAIL_Y_NIGHT : RESCOM_SEB_RAIL_Y;
        // The chip's index chooses the piece of rail that fits the tile, counted from the first
        // sequence of the day or of the night.
        InsertPicture(isNight, depth, firstSeb + chip.dataIndex_, 0, MapTown::ToCamera(mapchip->address_));
    }
}

} // namespace

void InsertTrain(const Train& train) {
    // A train that has not appeared or has no start has no place to be drawn at.
    if (train.run_.state == Train::TRAINPSTATE_00_NOTAPPEAR || train.run_.startX == -1) return;
    const bool isHorizontal = train.IsTrainHorizontal(), isNight = HasNightLight();
    constexpr float HEIGHT = 7;
    // The train's position is kept in hundredths, so 1200 stands for 12 here. The middle value
    // lifts the train 7 above the ground.
    const CameraPoint at =
        Camera::ConvertGlobalToCamera({static_cast<float>(train.run_.x / 100), HEIGHT, static_cast<float>(train.run_.y / 100)});
    const int depth = at.y - (isHorizontal ? 5 : 0) + 31;

    // The first row is for trains that are not horizontal, the second for horizontal ones. The
    // first car is in front and the last at the back.
    constexpr int CARS = 3, CAR_DEPTHS[2][CARS] = {{4, 0, -7}, {3, 0, -4}};
    for (int car = 0; car < CARS; ++car) {
        // Frames 1 to 3 are the cars in one direction, 4 to 6 those in the other.
        const int carDepth = depth + CAR_DEPTHS[isHorizontal][car], frame = car + 1 + (isHorizontal ? CARS : 0);
        InsertPicture(false, carDepth, RESCOM_SEB_TRAIN, frame, at);
        // One deeper than its own car, yet still behind the car in front, as the cars' depths
        // differ by at least 3.
        if (isNight) InsertPicture(true, carDepth + 1, RESCOM_SEB_TRAIN_NIGHT, frame, at);
    }
    // With 8 the edge is in front of the whole train: the foremost car has 4 and its light 5.
    InsertRailEdges({train.run_.tileX, train.run_.tileY}, isHorizontal, isNight, depth + 8);
}

} // namespace lumistra
