// The objects in the picture of a shop: under construction, hopping when they are finished, on walls, divided where people can
// stand between their halves, with what lies on them.

#include "game/draw/ShopFloor.h"

#include "ContentIds.h"
#include "game/draw/Chips.h"
#include "game/draw/DrawList.h"
#include "game/draw/MapPicture.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/shop/Walls.h"
#include "world/tables/GoodsData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"

#include <algorithm>
#include <array>

namespace lumistra {

using namespace content;

namespace {

// One object in the picture that is being made.
struct ObjectPicture {
    const Map& map;
    const Shelf& shelf;
    const ShelfData& type;
    const MapchipData& chip;
    CameraPoint tile; // the drawing point of its tile
    CameraPoint at;   // its own drawing point
    int brightness;
    bool isOutside;

    int AddDepth() const {
        // Of two that stand side by side on a tile outside, the left one lies behind the right one.
        const bool isLeft = type.setPlace_ == ShelfData::SETPLACE_OUTSTORE && shelf.direct_ == 3 && shelf.address2_.y % 2 == 0;
        return type.addDepth_[shelf.direct_] + chip.depth_ - isLeft;
    }
    bool IsKind(int kind) const { return chip.spShelfInfo_ == kind; }
};

void Insert(const ObjectPicture& object, int type, int depth, int img, int seb, int frame, CameraPoint at) {
    DrawList::GetInstance().InsertDrawObject(type, 0, depth, {img, seb, frame}, at, object.brightness);
}

void InsertChip(const ObjectPicture& object, int frame, int depth) {
    InsertMapchip(object.at, frame, object.chip, depth, object.brightness, object.isOutside, &object.shelf);
}

// Whatever stands on that tile is no larger, with all that belongs to it.
bool IsObjectInView(CameraPoint tile) {
    return IsInView(Camera::floorView_, tile.x - 20, tile.y - 60, 140, 100);
}

// --- Construction: three pictures of work, a fourth while it ends, then the object hops into place.

bool IsUnderConstruction(const Shelf& shelf) {
    return shelf.state_ == Shelf::STATE_BUILD &&
           shelf.stateCnt_ < shelf.GetShelfData().buildTime_ + ShelfData::BUILDCOMMON_JAMPTIME[0];
}

int ConstructionFrame(int count, int buildTime) {
    constexpr int LAST = 3, AT_ONCE = 2;
    if (count > buildTime) return LAST;
    if (buildTime <= 0) return AT_ONCE;
    return buildTime / 3 == 0 ? 0 : count / (buildTime / 3);
}

void InsertConstruction(const Map& map, const Shelf& shelf) {
    constexpr std::array<int, FACINGS> ADD_DEPTH = {11, 12, 13, 9}; // by facing
    const int frame = ConstructionFrame(shelf.stateCnt_, shelf.GetShelfData().buildTime_);
    for (const HalfTile& cell : shelf.GetBelongAddress2()) {
        const CameraPoint at = Camera::ConvertScreenToCamera(Map::PointOf(cell));
        DrawList::GetInstance().InsertDrawObject(DrawList::GOBJTYPE_COM_SEB2, 0, at.y + 10 + ADD_DEPTH.at(shelf.direct_),
                                                 {RESCOM_IMG_BUILD_ANIME, RESCOM_SEB_BUILD_ANIME, frame}, at,
                                                 BrightnessAt(map, cell.InTile()));
    }
}

int HopOfFinished(const Shelf& shelf) {
    constexpr float HEIGHT = 12;
    const auto [start, end] = ShelfData::BUILDCOMMON_JAMPTIME;
    const int count = shelf.stateCnt_ - start - shelf.GetShelfData().buildTime_;
    return shelf.state_ == Shelf::STATE_BUILD ? -ToInt(RuleMath::GetParabolaValue(HEIGHT, end - start, count)) : 0;
}

// --- On walls

// Only two walls show their front: that on the right (facing 0, slots 0 and 1) and that on the left (facing 3, slots 6 and 7).
// While the player takes objects away, it carries a mark.
void InsertWallHanging(const ObjectPicture& object) {
    const Shelf& shelf = object.shelf;
    const bool isRight = shelf.direct_ == 0;
    const int slot = FindWallSlot(shelf.address2_, !isRight);
    int depth = object.tile.y + WALL_SLOTS[slot].depth + object.chip.depth_;
    const bool isOutside = object.type.setPlace_ == ShelfData::SETPLACE_OUTSTORE;
    // Outside, those on the left are a little further in front.
    if (isOutside && slot == 6) depth += 2;
    if (isOutside && slot == 7) depth += 1;
    if (object.type.mapchipPattern_ == ShelfData::MAPCHIPPATTERN_2MATH) depth += slot == 0 ? 10 : 15;
    InsertChip(object, shelf.direct_, depth + 1);

    if (ShelfData::buildMode != ShelfData::TBMODE_D_TENANT || Camera::floorView_.state_ != FloorViewState::STATE_BUILD) return;
    constexpr int HEIGHT = 28;
    Insert(object, DrawList::GOBJTYPE_COM_SEB, depth + 10, RESCOM_IMG_DESTRUCT01, RESCOM_SEB_DESTRUCT01, isRight,
           {object.at.x + (isRight ? 18 : -3), object.at.y - HEIGHT});
}

// --- On the floor

// The points by which an object that is drawn there is sorted. Those that can be walked around are divided and have two, one
// for each half.
std::array<CameraPoint, 2> SortingPoints(const ObjectPicture& object, CameraPoint at) {
    using Points = std::array<CameraPoint, 2>;
    const int direct = object.shelf.direct_;
    const auto facing = static_cast<std::size_t>(direct);
    Points points{};
    if (object.type.mapchipPattern_ == ShelfData::MAPCHIPPATTERN_2MATH) {
        constexpr std::array<Points, FACINGS> REGISTER = {
            {{{{20, 20}, {40, 10}}}, {{{20, 20}, {0, 10}}}, {{{0, 10}, {20, 0}}}, {{{40, 10}, {20, 0}}}}};
        constexpr std::array<Points, FACINGS> OTHERS = {
            {{{{20, 10}, {40, 20}}}, {{{0, 20}, {20, 10}}}, {{{0, 0}, {20, 10}}}, {{{40, 0}, {20, 10}}}}};
        points = object.IsKind(MapchipData::SPSHELFINFO_REGI) ? REGISTER.at(facing) : OTHERS.at(facing);
    } else if (object.type.mapchipPattern_ == ShelfData::MAPCHIPPATTERN_4MATH) {
        constexpr std::array<std::array<int, 2>, FACINGS> ADD_REGI_DEPTH = {{{7, 1}, {13, 4}, {14, 7}, {14, 3}}};
        const auto& [first, second] = ADD_REGI_DEPTH.at(facing);
        if (object.chip.Check(MapchipData::FLAG_DIV_DRAW))
            points = {{{20, 15 + first}, {60, 15 + second}}};
        else
            points[0] = {40, 15};
    } else {
        points[0] = {20, direct == 0 || direct == 3 ? 7 : 12};
    }
    for (CameraPoint& point : points) point = point + at;
    return points;
}

// By how much the halves of some objects lie further in front than their points say.
struct HalfDepths {
    int back = 0, front = 0;
};
HalfDepths DepthsOfHalves(const ObjectPicture& object) {
    constexpr std::array<HalfDepths, FACINGS> REGISTER = {{{-5, 0}, {-7, 0}, {0, 3}, {0, 0}}};
    const int facing = object.shelf.direct_;
    if (object.IsKind(MapchipData::SPSHELFINFO_REGI)) return REGISTER.at(facing);
    if (object.IsKind(MapchipData::SPSHELFINFO_BICYCLE_SHED) && facing == 3) return {2, 1};
    const bool isSeat = object.IsKind(MapchipData::SPSHELFINFO_NORMAL) && object.type.useAttitude_ == ShelfData::USE_ATTITUDE_SIT;
    return {isSeat ? 1 : 0, 0};
}

void InsertDivided(const ObjectPicture& object, const std::array<CameraPoint, 2>& centers) {
    const int facing = object.shelf.direct_, depth = object.AddDepth();
    const auto [back, front] = DepthsOfHalves(object);
    const int type = object.isOutside ? DrawList::GOBJTYPE_MAPCHIP_OUTSTORE : DrawList::GOBJTYPE_MAPCHIP_INSTORE;
    constexpr int FIRST_HALF = 4;
    const int frame = FIRST_HALF + 2 * facing;
    Insert(object, type, centers[0].y + depth + back - 1, object.chip.img_, object.chip.seb_, frame, object.at);
    Insert(object, type, centers[1].y + depth + front, object.chip.img_, object.chip.seb_, frame + 1, object.at);

    if (object.IsKind(MapchipData::SPSHELFINFO_BICYCLE_SHED)) // in front of the second half
        InsertBicycles(object.shelf, object.at, centers[1].y + depth + 1 + (facing == 3), object.brightness);
}

// Fountains and aquariums move: each of their two pictures shows for so many steps.
int FrameOfWhole(const ObjectPicture& object) {
    int steps = 0;
    if (object.IsKind(MapchipData::SPSHELFINFO_FOUNTAIN)) steps = 12;
    if (object.IsKind(MapchipData::SPSHELFINFO_BACKYARD_AQUARIUM)) steps = 15;
    const bool isSecond = steps > 0 && object.shelf.stateCnt_ % (2 * steps) >= steps;
    return object.shelf.direct_ + (isSecond ? 4 : 0);
}

// The mark over a rack whose goods cannot be filled up, or -1. It blinks twice and rests.
int ShortageMark(const Map& map, const Shelf& shelf) {
    constexpr int ROUND = 90;
    if (shelf.materialShortCnt_ <= 0) return -1;
    const int phase = (Map::MATERIAL_SHORT_TIME_DISP - shelf.materialShortCnt_) % ROUND;
    const bool isShown = phase < 20 || (phase >= 30 && phase < 50);
    if (!isShown) return -1;
    const GoodsData* goods = shelf.GetGoodsData();
    if (!goods || !goods->Check(GoodsData::FLAG_STOCKMATERIAL_COOK)) return RESCOM_IMG_GAME_MATERIALSHORTAGE;
    return map.GetProvideMenuInfo(*goods) == GoodsData::PROVIDEMENUINFO_PROVIDE ? -1 : RESCOM_IMG_GAME_MATERIALSHORTAGE2;
}

void InsertWhole(const ObjectPicture& object, CameraPoint center) {
    const int depth = center.y + object.AddDepth();
    InsertChip(object, FrameOfWhole(object), depth);
    const int mark = ShortageMark(object.map, object.shelf);
    if (mark == -1) return;
    const int height = object.type.mapchipPattern_ == ShelfData::MAPCHIPPATTERN_4MATH ? 58 : 38;
    Insert(object, DrawList::GOBJTYPE_COM_IMG, depth + 1, mark, 0, 0, {center.x - 20, center.y - height});
}

// A register has a mat and perhaps a basket on it.
void InsertOnRegister(const ObjectPicture& object) {
    // By size, as registers take two or four half-tiles, and by facing.
    constexpr CameraPoint REGI_BASKET_POS[2][FACINGS] = {{{20, 3}, {19, 3}, {21, -8}, {19, -8}},
                                                         {{29, -1}, {47, -2}, {52, -2}, {28, -2}}};
    const bool isLarge = object.type.mapchipPattern_ == ShelfData::MAPCHIPPATTERN_4MATH;
    const int facing = object.shelf.direct_;
    Insert(object, DrawList::GOBJTYPE_COM_SEB2, object.tile.y - 27, isLarge ? RESCOM_IMG_GROUND_REGI4 : RESCOM_IMG_GROUND_REGI2,
           isLarge ? RESCOM_SEB_GROUND_REGI4 : RESCOM_SEB_GROUND_REGI2, facing, object.at);
    const auto& things = object.shelf.itemParam_;
    if (!things || things->hasFirst != 1 || things->firstCount < 0) return;
    const CameraPoint at = object.at + REGI_BASKET_POS[isLarge][facing];
    Insert(object, DrawList::GOBJTYPE_COM_SEB2, at.y + (facing <= 1 ? 35 : 25), RESCOM_IMG_OBJ_REGIBASKET,
           RESCOM_SEB_OBJ_REGIBASKET, facing, at);
}

// --- Dishes on a kitchen

int Hop(float height, int time, int count) {
    return -ToInt(RuleMath::GetParabolaValue(height, time, count));
}

// A dish that waits hops from its second round on.
int HopOfWaiting(int count) {
    constexpr int ROUND = 102;
    constexpr float HEIGHT = 6;
    return count < ROUND ? 0 : -HopOfMark(count, ROUND, HEIGHT);
}

struct DishPicture {
    int effectFrame = -1; // of the cloud, or -1
    bool hasIcon = false;
    int hop = 0;
};
DishPicture PictureOf(const CookEntry& dish) {
    const int count = dish.stateCount;
    switch (dish.state) {
    case COOKSTATE_P0_GENERATEEFF: {
        constexpr int ICON_FROM = 9, HOP_FROM = 30;
        const auto end = std::ranges::upper_bound(Shelf::EFF_COOKGENERATE_ANIME, count);
        if (count < 0 || end == Shelf::EFF_COOKGENERATE_ANIME.end()) return {};
        const auto step = end - Shelf::EFF_COOKGENERATE_ANIME.begin();
        return {Shelf::EFF_COOKGENERATE_SEBF[step], step >= ICON_FROM,
                Hop(Shelf::EFF_COOKGENERATE_COOKJAMP_HEIGHT, Shelf::EFF_COOKGENERATE_COOKJAMP_TIME, count - HOP_FROM)};
    }
    case COOKSTATE_P1_GENERATE: return {-1, count >= 0, HopOfWaiting(count)};
    case COOKSTATE_P4_DISAPPEAR: {
        constexpr int CLOUD_CHANGES = 11, HEIGHT = 8;
        const auto [start, hopEnd, end] = Shelf::COOK_DISAPPEAR_ANIME;
        if (count >= hopEnd && count < end) return {count < CLOUD_CHANGES ? 2 : 3, false, 0};
        return {-1, true, count >= start && count < hopEnd ? Hop(HEIGHT, Shelf::COOK_DISAPPEAR_JAMP_TIME, count) : 0};
    }
    default: return {};
    }
}

void InsertDishes(const ObjectPicture& object, int centerY) {
    constexpr int ICON_X = 12, EFFECT_X = 20;
    const CameraPoint at = object.at + KITCHENCOOKING_POS[object.shelf.direct_] + CameraPoint{0, -GetHeightOfSides(object.chip)};
    const int depth = centerY + object.AddDepth() + 1;
    for (const Ref<CookEntry>& dish : object.shelf.cookList_) {
        const DishPicture picture = PictureOf(*dish);
        if (picture.effectFrame != -1)
            Insert(object, DrawList::GOBJTYPE_EFFECT_SEB, depth, RESEFFECT_IMG_EFF_COOKGENERATE, RESEFFECT_SEB_EFF_COOKGENERATE,
                   picture.effectFrame, {at.x + EFFECT_X, at.y});
        if (picture.hasIcon)
            DrawList::GetInstance().InsertDrawObject(DrawList::GOBJTYPE_ICON, dish->iconId, depth,
                                                     {dish->portions, 0, dish->iconIndex}, {at.x + ICON_X, at.y + picture.hop},
                                                     object.brightness);
    }
}

void InsertStanding(const ObjectPicture& object) {
    std::array<CameraPoint, 2> centers = SortingPoints(object, object.at);
    if (object.chip.Check(MapchipData::FLAG_DIV_DRAW)) {
        InsertDivided(object, centers);
    } else {
        // While it hops it is sorted by its tile, wherever on it the object stands.
        if (object.shelf.state_ == Shelf::STATE_BUILD) centers = SortingPoints(object, {object.at.x, object.tile.y});
        InsertWhole(object, centers[0]);
    }
    if (object.IsKind(MapchipData::SPSHELFINFO_REGI)) {
        InsertOnRegister(object);
    } else if (object.shelf.flag_ & Shelf::FLG_SALE) {
        Insert(object, DrawList::GOBJTYPE_COM_SEB2, centers[0].y + object.AddDepth() + 1, RESCOM_IMG_GAME_SALE,
               RESCOM_SEB_GAME_SALE, object.shelf.direct_, object.at + SALE_POS[object.shelf.direct_]);
    }
    if (object.type.Check(ShelfData::FLAG_KITCHENSHELF)) InsertDishes(object, centers[0].y);
}

} // namespace

void InsertObject(const Map& map, const Shelf& shelf) {
    const ShelfData& type = shelf.GetShelfData();
    const CameraPoint tile = Camera::ConvertAddressToCamera(shelf.baseAddress_);
    if (!IsObjectInView(tile)) return;
    if (IsUnderConstruction(shelf)) return InsertConstruction(map, shelf);
    CameraPoint at = Camera::ConvertScreenToCamera(Map::PointOf(shelf.address2_));
    at.y += HopOfFinished(shelf);
    const MapchipData* ground = map.GetMapchipData(shelf.baseAddress_);
    const ObjectPicture object = {map,
                                  shelf,
                                  type,
                                  shelf.GetMapchipData(),
                                  tile,
                                  at,
                                  BrightnessAt(map, shelf.baseAddress_),
                                  ground && ground->Check(MapchipData::FLAG_OUT_MAPCHIP)};
    if (type.setType_ == ShelfData::SETTYPE_WALLHANGING)
        InsertWallHanging(object);
    else
        InsertStanding(object);
}

} // namespace lumistra
