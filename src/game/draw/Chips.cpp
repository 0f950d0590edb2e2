// A chip is drawn at once in windows, or joins the list of what stands on the map. Objects bring parts of their own: goods,
// boxes, parked bicycles; Chips_Tables.cpp has those of tables.

#include "game/draw/Chips.h"

#include "ContentIds.h"
#include "app/ResourceManager.h"
#include "game/draw/MapPicture.h"
#include "game/draw/PictureSets.h"
#include "game/draw/Racks.h"
#include "game/draw/ShownChip.h"
#include "graphics/sprite/Seb.h"
#include "world/AppData.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"

#include <algorithm>
#include <map>

namespace lumistra {

using namespace content;

namespace {

// Turns a chip and its state into pictures. The entry points fill a ShownChip, Draw picks the
// parts by the kind of object, and DrawChip and DrawPart pass each part on: to be measured when
// there is an extent, painted on the spot in windows, or added to the DrawList. In the list depth
// decides what covers what, while in windows the order of the calls does, so parts have to come
// from back to front. Measured sizes are kept by chip id for the rest of the run, and shadows do
// not count in them.
bool IsShadow(const Seb& picture, int frame, int x, int y) { // or nothing at all
    constexpr unsigned SHADOW = 100;
    // The top byte of a pixel is its opacity: 0 to 100 count as shadow or empty, 101 and more as
    // part of the object.
    return static_cast<unsigned>(picture.GetPixel(frame, 0, x, y)) >> 24 <= SHADOW;
}

void DrawNow(const ShownChip& shown, const ResourceManager& set, const CameraPoint& offset, int seb, int frame) {
    // This has to come first: whoever measures passes no graphics, which the next line would
    // dereference. The place of the chip is left out here, so the extent counts from the drawing
    // point.
    if (shown.extent) return shown.extent->Add(*set.seb[seb], frame, offset);
    set.DrawSeb(*shown.graphics, shown.at.x + offset.x, shown.at.y + offset.y, seb, frame);
}

// Pictures with the season flag hold four equal runs of frames, one after the other. With 16
// frames a season has 4, so in season 2 frame 5 becomes 2 * 4 + 1 = 9. A frame past the end of a
// run wraps within its own season instead of reaching into the next one. Such a picture needs at
// least four frames, or the run length is 0.
int InSeason(const MapchipData& chip, int frame) {
    constexpr int SEASONS = 4;
    if (!chip.Check(MapchipData::FLAG_SEASONS)) return frame;
    const int frames = PictureSets::GetInstance().resMapChip_->seb[chip.seb_]->GetMaxFrame() / SEASONS;
    return GetSeasonOfPictures() * frames + Mod(frame, frames);
}

} // namespace

// --- Parts

void Extent::Add(const Seb& picture, int frame, const CameraPoint& at) {
    // Grows the box around what it already holds, so one extent can gather several parts. Right
    // and bottom lie one past the last solid pixel: a single solid column at -3 gives left -3,
    // right -2 and so a width of 1.
    const Sprite cell = picture.GetSprite(frame, 0);
    for (int y = 0; y < cell.H; ++y)
        for (int x = 0; x < cell.W; ++x) {
            if (IsShadow(picture, frame, x, y)) continue;
            left = std::min(left, at.x + cell.X + x);
            right = std::max(right, at.x + cell.X + x + 1);
            top = std::min(top, at.y + cell.Y + y);
            bottom = std::max(bottom, at.y + cell.Y + y + 1);
        }
}

// Brightness goes along with each record, while the opacity stays at its full default.
void ShownChip::Insert(int listType, int id, int partDepth, const Picture& part, int partFrame, const CameraPoint& offset) const {
    DrawList::GetInstance().InsertDrawObject(listType, id, partDepth, {part.img, part.seb, partFrame}, at + offset, brightness);
}
// The depth is added to that of the object and counts in the list alone; at once, a later call
// simply paints over an earlier one.
void ShownChip::DrawChip(int facing, int depthAdd, const CameraPoint& offset) const {
    const int inSeason = InSeason(chip, facing);
    const int listType = isOutside ? DrawList::GOBJTYPE_MAPCHIP_OUTSTORE : DrawList::GOBJTYPE_MAPCHIP_INSTORE;
    if (IsNow())
        DrawNow(*this, *PictureSets::GetInstance().resMapChip_, offset, chip.seb_, inSeason);
    else
        Insert(listType, 0, depth + depthAdd, {chip.img_, chip.seb_}, inSeason, offset);
}
void ShownChip::DrawPart(const Picture& part, int partFrame, int partDepth, const CameraPoint& offset) const {
    if (IsNow())
        DrawNow(*this, *PictureSets::GetInstance().resCom_, offset, part.seb, partFrame);
    else
        Insert(DrawList::GOBJTYPE_COM_SEB2, 0, partDepth, part, partFrame, offset);
}

// --- Objects

namespace {

// Lit windows and lamps, while the picture is darkened.
void AddNightLayer(const ShownChip& shown) {
    const MapchipData& chip = shown.chip;
    // The layer is for the map in the dark, so full brightness ends it here, as do windows and the
    // setting for plainer pictures.
    if (shown.IsNow() || shown.brightness == DrawList::FULL_BRIGHTNESS || !chip.Check(MapchipData::FLAG_NIGHT_EFFECT) ||
        !AppData::GetInstance().system.HasFinePictures())
        return;
    // One depth further in front than the chip itself, which would otherwise be free to cover its
    // own lights.
    shown.Insert(shown.isOutside ? DrawList::GOBJTYPE_MAPCHIP_OUTSTORE_NIGHT : DrawList::GOBJTYPE_MAPCHIP_INSTORE_NIGHT, 0,
                 shown.depth + 1, {chip.img_, chip.seb_}, shown.frame);
}

// Objects that draw themselves, in layers of four frames.
void DrawSpecial(const ShownChip& shown, int layers) {
    if (!shown.IsNow()) {
        // The list gets one record for the whole object instead of one for each layer. It carries
        // the uid of the shelf, or -1 where there is none.
        shown.Insert(DrawList::GOBJTYPE_MAPCHIP_SPSHELF, shown.shelf ? shown.shelf->uid_ : -1, shown.depth,
                     {shown.chip.img_, shown.chip.seb_}, shown.frame);
    } else if (shown.type) {
        // A type means an object that is not placed yet, a shelf one that is. Both ways need
        // graphics, so a call that measures must pass neither and ends up with the bare layers
        // below.
        DrawRack(*shown.graphics, shown.at.x, shown.at.y, shown.frame, *shown.type, shown.direct, shown.goodsId);
    } else if (shown.shelf) {
        DrawRack(*shown.graphics, shown.at.x, shown.at.y, shown.frame, *shown.shelf, shown.direct);
    } else {
        // From the last layer to the first, so that layer 0 ends up on top: three layers at facing
        // 1 give the frames 9, 5 and 1.
        for (int layer = layers - 1; layer >= 0; --layer) shown.DrawChip(shown.frame + 4 * layer);
    }
}

// What stands or hangs on an object.
void DrawGoods(const ShownChip& shown) {
    constexpr std::array<CameraPoint, FACINGS> PAINTING_OFFPOS = {{{19, -25}, {19, -25}, {10, -24}, {10, -24}}};
    constexpr std::array<CameraPoint, FACINGS> STAND_OFFPOS = {{{26, 1}, {27, 6}, {13, 6}, {14, 1}}};
    const GoodsData* goods = nullptr;
    // A placed shelf decides by itself, even when it has no goods; the number passed in counts
    // just for objects without a shelf.
    if (shown.shelf)
        goods = shown.shelf->GetGoodsData();
    else if (shown.goodsId != -1)
        goods = &AppData::GetInstance().tables.goodsData_[shown.goodsId];
    if (!goods) return;
    const int index = goods->GetIconDrawInfo(GoodsData::ON_FLOOR)[GoodsData::ICONINFOIDX_INDEX], depth = shown.depth + 1;
    if (shown.chip.spShelfInfo_ != MapchipData::SPSHELFINFO_PAINTING) {
        const bool isCase = shown.chip.spShelfInfo_ == MapchipData::SPSHELFINFO_GLASSCASE;
        const auto picture = isCase ? ShownChip::Picture{RESCOM_IMG_GOODS_GLASSCASE, RESCOM_SEB_GOODS_GLASSCASE}
                                    : ShownChip::Picture{RESCOM_IMG_GOODS_STONESTATUE, RESCOM_SEB_GOODS_STONESTATUE};
        // Four frames for each kind of goods, one for each facing: index 3 at facing 2 is frame
        // 14. The lookup of the place throws for a frame outside the facings, so no animation
        // frame may arrive here.
        return shown.DrawPart(picture, shown.frame + FACINGS * index, depth, STAND_OFFPOS.at(shown.frame));
    }
    const bool isRight = shown.frame == 0, isLeft = shown.frame == 3; // from the other two sides only the frame's back shows
    // Paintings have two frames each, right before left: index 5 gives 10 at facing 0 and 11 at
    // facing 3.
    if (isRight || isLeft)
        shown.DrawPart({RESCOM_IMG_GOODS_PAINTING, RESCOM_SEB_GOODS_PAINTING}, 2 * index + isLeft, depth,
                       PAINTING_OFFPOS.at(shown.frame));
}

void DrawBoxes(const ShownChip& shown) {
    constexpr int MOST = 3, HEIGHT = 6, UNITS = 33;
    int boxes = shown.IsNow() ? MOST : 0;
    // An empty warehouse shows no box, 1 to 32 units show one, 33 to 65 two, and from 66 on it
    // stays at three.
    if (!shown.IsNow() && shown.shelf && shown.shelf->material_.count > 0)
        boxes = std::min(shown.shelf->material_.count / UNITS + 1, MOST);
    // Each box stands 6 pixels higher and one depth further in front than the one below it, at
    // -15, -21 and -27.
    for (int i = 0; i < boxes; ++i)
        shown.DrawPart({RESCOM_IMG_WAREHOUSE_BOX, RESCOM_SEB_WAREHOUSE_BOX}, 0, shown.depth + i, {6, -15 - i * HEIGHT});
}

// An object that is drawn whole has a frame for each facing; each further four are another layer, or another look. Ground has
// only looks.
void Draw(const ShownChip& shown) {
    // Kinds with layers leave here, before the switch, so a case for one of them below would not
    // be reached.
    if (const int layers = LayersOf(shown.chip.spShelfInfo_); layers > 0) return DrawSpecial(shown, layers);
    const int frame = shown.frame;
    switch (shown.chip.spShelfInfo_) {
    case MapchipData::SPSHELFINFO_NORMAL:
    case MapchipData::SPSHELFINFO_FOUNTAIN: shown.DrawChip(frame); return AddNightLayer(shown);
    case MapchipData::SPSHELFINFO_BACKYARD_AQUARIUM: // in windows it does not move, and shows its second picture
        shown.DrawChip(shown.IsNow() ? frame + 4 : frame);
        return AddNightLayer(shown);
    case MapchipData::SPSHELFINFO_REGI:
    case MapchipData::SPSHELFINFO_MINICLASSROOM:
    case MapchipData::SPSHELFINFO_MINICLASSROOM2: return shown.DrawChip(frame);
    // The second picture lies two depths in front of the first, which leaves one depth free
    // between them.
    case MapchipData::SPSHELFINFO_CLERKROOM: shown.DrawChip(frame); return shown.DrawChip(frame + 8, 2);
    case MapchipData::SPSHELFINFO_BICYCLE_SHED: // drawn whole; ShopFloor_Objects.cpp draws the one in two halves
        shown.DrawChip(frame);
        if (!shown.IsNow() && shown.shelf) InsertBicycles(*shown.shelf, shown.at, shown.depth + 1, shown.brightness);
        return;
    case MapchipData::SPSHELFINFO_KITCHEN_DOOR:
        shown.DrawChip(frame);
        // The extra picture shows while the counter of the door is at least 1, one depth in front
        // of the door.
        if (!shown.IsNow() && shown.shelf && shown.shelf->doorCnt_ >= 1) shown.DrawChip(frame + 4, 1);
        return;
    case MapchipData::SPSHELFINFO_PAINTING:
    case MapchipData::SPSHELFINFO_STONESTATUE:
    case MapchipData::SPSHELFINFO_GLASSCASE: shown.DrawChip(frame); return DrawGoods(shown);
    case MapchipData::SPSHELFINFO_TABLE: return DrawTable(shown);
    case MapchipData::SPSHELFINFO_BACKYARD_TABLE: return DrawBackyardTable(shown);
    case MapchipData::SPSHELFINFO_ONE_TABLE: return DrawTableForOne(shown);
    // The building goes one depth back, because the first box takes the depth of the object
    // itself.
    case MapchipData::SPSHELFINFO_WAREHOUSE: shown.DrawChip(frame, -1); return DrawBoxes(shown);
    // A kind without a case draws nothing at all, so a new one has to be added to the switch or
    // get layers.
    default: return;
    }
}

} // namespace

void DrawMapchip(Graphics& g, int x, int y, int facing, const MapchipData& chip, const Shelf* placed) {
    Draw({.chip = chip, .frame = facing, .shelf = placed, .direct = facing, .graphics = &g, .at = {x, y}});
}

void DrawMapchip2(Graphics& g, int x, int y, int facing, const ShelfData& type, int goods) {
    // The type must have a chip, since the pointer is followed without a check.
    const MapchipData& chip = *type.GetMapchipData();
    Draw({.chip = chip, .frame = facing, .type = &type, .goodsId = goods, .direct = facing, .graphics = &g, .at = {x, y}});
}

void InsertMapchip(CameraPoint at, int frame, const MapchipData& chip, int depth, int brightness, bool isOutside,
                   const Shelf* shelf) {
    // Without graphics the parts go into the list. Frame and facing are separate here: the frame
    // may be that of an animation or look, while the facing comes from the shelf and is 0 without
    // one.
    Draw({.chip = chip,
          .frame = frame,
          .shelf = shelf,
          .direct = shelf ? shelf->direct_ : 0,
          .at = at,
          .depth = depth,
          .brightness = brightness,
          .isOutside = isOutside});
}

void InsertBicycles(const Shelf& shed, CameraPoint at, int depth, int brightness) {
    constexpr int PLACES = 4;
    struct Row {
        CameraPoint first, step; // the way to the next one
        int frame;
    };
    constexpr std::array<Row, FACINGS> BICYCLE_POS = {
        {{{24, 16}, {6, 3}, 0}, {{24, 16}, {6, 3}, 0}, {{36, 5}, {-6, 3}, 3}, {{36, 5}, {-6, 3}, 3}}};
    // Bicycles stand in a slanting row, each 3 pixels lower and one depth further in front. At
    // facing 2 the third one stands at 36 - 2 * 6 = 24 and 5 + 2 * 3 = 11 from the drawing point.
    // A shed with more than four still shows four.
    const Row& row = BICYCLE_POS.at(shed.direct_);
    for (int i = 0; i < std::min(shed.bicycleNum_, PLACES); ++i)
        DrawList::GetInstance().InsertDrawObject(
            DrawList::GOBJTYPE_HUMAN_SEB, 0, depth + i, {RESHUMAN_IMG_BICYCLE00, RESHUMAN_SEB_BICYCLE_STOP, row.frame},
            {at.x + row.first.x + i * row.step.x, at.y + row.first.y + i * row.step.y}, brightness);
}

int GetHeightOfSides(const MapchipData& chip) {
    static std::map<int, int> known;
    // A new entry starts at 0, which the loop below relies on. A picture without a solid pixel
    // keeps that 0 and is not searched again.
    const auto [entry, isNew] = known.try_emplace(chip.id_);
    int& height = entry->second;
    if (!isNew) return height;
    const Seb& picture = *PictureSets::GetInstance().resMapChip_->seb[chip.seb_];
    const Sprite cell = picture.GetSprite(0, 0);
    // Goes right until a column has solid pixels, then counts them and stops: two empty columns
    // followed by one with 18 solid pixels give 18.
    for (int x = 0; x < cell.W && height == 0; ++x) // the left edge shows it
        for (int y = 0; y < cell.H; ++y) height += !IsShadow(picture, 0, x, y);
    return height;
}

CameraPoint GetWindowDrawOffPos(const ShelfData& shelfData) {
    static std::map<int, Extent> known; // looking through all pixels takes long
    const Ptr<MapchipData> chip = shelfData.GetMapchipData();
    if (!chip) return {0, 0};
    const auto [entry, isNew] = known.try_emplace(chip->id_);
    Extent& object = entry->second;
    // Neither shelf nor type is passed, so goods do not widen the box and objects with layers are
    // measured layer by layer.
    if (isNew) Draw({.chip = *chip, .extent = &object});
    const int width = object.right - object.left, height = object.bottom - object.top;
    // Subtracting left and top undoes the picture's own offset. An object from -4 to 56 is 60 wide
    // and moves by (80 - 60) / 2 + 4 = 14, so it stands from 10 to 70 in the box of 80. A picture
    // larger than the box gets a negative margin and sticks out on both sides.
    return {(OBJECT_BOX_WIDTH - width) / 2 - object.left, (OBJECT_BOX_HEIGHT - height) / 2 - object.top};
}

} // namespace lumistra
