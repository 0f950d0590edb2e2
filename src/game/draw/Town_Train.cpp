// The picture of the train, as records in the town's draw list.

#include "game/draw/Town.h"

#include "ContentIds.h"
#include "game/draw/DrawList.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/tables/MapchipTownData.h"
#include "world/time/GameClock.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Train.h"

namespace lumistra {

using namespace content;

namespace {

bool HasNightLight() {
    return GameClock::nowTimeDay >= GameClock::TIMEDAY_NIGHT && AppData::GetInstance().system.HasFinePictures();
}

void AddPicture(int type, int depth, int img, int seb, int frame, const CameraPoint& at) {
    DrawList::GetInstance().InsertDrawObject(type, 0, depth, {img, seb, frame}, at);
}

bool IsPopulated(const Tile& tile) {
    const MapchipTown* mapchip = MapTown::GetMapchip(tile);
    return mapchip && mapchip->IsNormalPopulationMapchip();
}

// Buildings in front of the rails would be painted over.
bool IsRailHidden(const Tile& train, const Tile& step, bool isHorizontal) {
    const auto populated = [&train](int x, int y) { return IsPopulated(train + Tile{x, y}); };
    if (step == Tile{0, 0}) return populated(1, -1) || (isHorizontal && populated(1, 0));
    if (isHorizontal) return step == Tile{0, 1} && (populated(1, 1) || populated(1, 0));
    return step == Tile{-1, 0} && populated(0, -1);
}

} // namespace

void InsertTrain(const Train& train) {
    if (train.run_.state == Train::TRAINPSTATE_00_NOTAPPEAR || train.run_.startX == -1) return;
    const bool isHorizontal = train.IsTrainHorizontal(), isNight = HasNightLight();
    constexpr float HEIGHT = 7;
    const CameraPoint at =
        Camera::ConvertGlobalToCamera({static_cast<float>(train.run_.x / 100), HEIGHT, static_cast<float>(train.run_.y / 100)});
    const int depth = at.y - (isHorizontal ? 5 : 0) + 31;

    constexpr int CARS = 3, CAR_DEPTHS[2][CARS] = {{4, 0, -7}, {3, 0, -4}};
    for (int car = 0; car < CARS; ++car) {
        const int carDepth = depth + CAR_DEPTHS[isHorizontal][car], frame = car + 1 + (isHorizontal ? CARS : 0);
        AddPicture(DrawList::GOBJTYPE_COM_SEB2, carDepth, RESCOM_IMG_TRAIN, RESCOM_SEB_TRAIN, frame, at);
        if (isNight)
            AddPicture(DrawList::GOBJTYPE_COM_SEB2_NIGHT, carDepth + 1, RESCOM_IMG_TRAIN_NIGHT, RESCOM_SEB_TRAIN_NIGHT, frame,
                       at);
    }

    const Tile place = {train.run_.tileX, train.run_.tileY};
    for (const Tile& step :
         {GameConstants::DIRECT[0], GameConstants::DIRECT[1], GameConstants::DIRECT[2], GameConstants::DIRECT[3], Tile{0, 0}}) {
        const MapchipTown* mapchip = MapTown::GetMapchip(place + step);
        if (!mapchip || IsRailHidden(place, step, isHorizontal)) continue;
        const MapchipTownData& chip = mapchip->GetMapchipTownData();
        if (!chip.Check(MapchipTownData::FLAG_LINE) || chip.Check(MapchipTownData::FLAG_STATION)) continue;
        const CameraPoint rail = MapTown::ToCamera(mapchip->address_);
        // The common set has them once more, first those along y.
        if (isNight)
            AddPicture(DrawList::GOBJTYPE_COM_SEB2_NIGHT, depth + 8, RESCOM_IMG_RAIL_Y_NIGHT + chip.dataIndex_,
                       RESCOM_SEB_RAIL_Y_NIGHT + chip.dataIndex_, 0, rail);
        else
            AddPicture(DrawList::GOBJTYPE_COM_SEB2, depth + 8, RESCOM_IMG_RAIL_Y + chip.dataIndex_,
                       RESCOM_SEB_RAIL_Y + chip.dataIndex_, 0, rail);
    }
}

} // namespace lumistra
