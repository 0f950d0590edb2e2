// The chips of the town; those of shops are in Chips.cpp.

#include "game/draw/Chips.h"

#include "app/ResourceManager.h"
#include "game/draw/DrawList.h"
#include "game/draw/MapPicture.h"
#include "game/draw/PictureSets.h"
#include "world/UserData.h"
#include "world/tables/MapchipTownData.h"
#include "world/town/MapTown.h"

namespace lumistra {

// A building may consist of several pictures, listed with their offsets for its draw type. Offsets
// are in tiles and turned into the slanted grid: (1, 0) moves half a step right and half a step
// down, (0, 1) half a step right and half a step up. The order is added to the chip's sequence to
// find the picture of the part.
void DrawMapchipTown(Graphics& g, int x, int y, int frame, const MapchipTownData& chip) {
    if (chip.dataIndex_ != 0 && chip.drawType_ != MapchipTownData::DRAWTYPE_1) return; // its first part draws all of a building
    for (const auto& [offset, order] : MapchipTownData::DRAWTYPE_ADDRESS[chip.drawType_])
        PictureSets::GetInstance().resMapChipTown_->DrawSeb(g, x + (offset.x + offset.y) * MapTown::STEP_W / 2,
                                                            y + (offset.x - offset.y) * MapTown::STEP_H / 2, chip.seb_ + order,
                                                            frame);
}

void InsertMapchipTown(CameraPoint at, int frame, const MapchipTownData& chip, int brightness) {
    const auto insert = [&](int type, int depthAdd, int img) {
        DrawList::GetInstance().InsertDrawObject(type, 0, at.y + MapTown::STEP_H / 2 + depthAdd, {img, chip.seb_, frame}, at,
                                                 brightness);
    };
    if (chip.Check(MapchipTownData::FLAG_SEA)) {
        constexpr int WAVE = 30; // steps
        // The two pictures share 30 steps equally: at frame 44 the rest is 14 and the first one
        // shows, at 45 it is 15 and the second one does.
        const bool isSecond = UserData::GetInstance().frame_ % WAVE >= WAVE / 2;
        // Leaves here, so the sea gets a single record and no night light.
        return insert(DrawList::GOBJTYPE_MAPCHIPTOWN_SEA, 0, isSecond ? chip.tempValue_ : chip.img_); // both pictures of the wave
    }
    insert(DrawList::GOBJTYPE_MAPCHIPTOWN, 0, chip.img_);
    // One deeper than the chip itself, so that the light lies over its picture.
    if (chip.Check(MapchipTownData::FLAG_NIGHT_EFFECT) && HasNightLight())
        insert(DrawList::GOBJTYPE_MAPCHIPTOWN_NIGHT, 1, chip.img_);
}

} // namespace lumistra
