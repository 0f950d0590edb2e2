#include "game/draw/Chips.h"

#include "app/ResourceManager.h"
#include "game/draw/DrawList.h"
#include "game/draw/PictureSets.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/MapchipTownData.h"
#include "world/time/GameClock.h"

namespace lumistra {

namespace {

constexpr int STEP_X = 20, STEP_Y = 10; // of a tile on the screen

void DrawNow(Graphics& g, int x, int y, int seb, int frame) {
    PictureSets::GetInstance().resMapChipTown_->DrawSeb(g, x, y, seb, frame);
}

// A building is drawn whole, from its first tile.
void DrawBuilding(Graphics& g, int ox, int oy, int frame, const MapchipTownData& chip) {
    if (chip.dataIndex_ != 0) return;
    for (const auto& [offset, order] : MapchipTownData::DRAWTYPE_ADDRESS[chip.drawType_])
        DrawNow(g, ox + (offset.x + offset.y) * STEP_X, oy + (offset.x - offset.y) * STEP_Y, chip.seb_ + order, frame);
}

bool IsNightDrawn() {
    const int time = GameClock::nowTimeDay;
    return (time == GameClock::TIMEDAY_NIGHT || time == GameClock::TIMEDAY_NIGHT2) &&
           AppData::GetInstance().system.HasFinePictures();
}

} // namespace

void DrawMapchipTown(Graphics& g, int ox, int oy, int frame, const MapchipTownData& mapchipData, int dispMode, int depth,
                     int town_drawAlpha) {
    if (dispMode == DISPMODE_NOW) return DrawBuilding(g, ox, oy, frame, mapchipData);
    if (dispMode != DISPMODE_INSERT) return;

    const auto insert = [&](int type, int id, int depthAdd, int img) {
        DrawList::GetInstance().InsertDrawObject(type, id, depth + depthAdd, {img, mapchipData.seb_, frame}, {ox, oy},
                                                 town_drawAlpha);
    };
    if (mapchipData.Check(MapchipTownData::FLAG_SEA)) {
        constexpr int WAVE = 30; // steps
        const bool isSecond = UserData::GetInstance().frame_ % WAVE >= WAVE / 2;
        return insert(DrawList::GOBJTYPE_MAPCHIPTOWN_SEA, 0, 0, isSecond ? mapchipData.tempValue_ : mapchipData.img_);
    }
    insert(DrawList::GOBJTYPE_MAPCHIPTOWN, mapchipData.id_, 0, mapchipData.img_);
    if (mapchipData.Check(MapchipTownData::FLAG_NIGHT_EFFECT) && IsNightDrawn())
        insert(DrawList::GOBJTYPE_MAPCHIPTOWN_NIGHT, 0, 1, mapchipData.img_);
}

} // namespace lumistra
