/*
 * Draws the marks of building work over a shop's slanted floor. Places are half-tiles, which
 * ToCamera turns into screen points; offsets chosen by the object's size and direction are then
 * added. Directions 0 to 3 run clockwise from the upper right and index the offset tables
 * directly. Outlines and arrows are either drawn at once or handed to the DrawList with their y,
 * while the frame and the swelling mark are drawn at once. Animation depends on the caller's
 * count, so no state is kept here.
 */
#include "game/map/BuildMarks.h"

#include "ContentIds.h"
#include "game/draw/DrawList.h"
#include "game/draw/MapPicture.h"
#include "game/draw/Motion.h"
#include "game/draw/WindowDrawing.h"
#include "graphics/context/Graphics.h"
#include "graphics/sprite/Seb.h"
#include "world/AppData.h"
#include "world/Camera.h"
#include "world/RuleMath.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"

#include <array>

namespace lumistra {

using namespace content;

namespace {

// The ways on the screen to the neighbouring half-tile in each direction.
constexpr std::array<CameraPoint, FACINGS> TO_NEIGHBOUR = {{{20, -10}, {20, 10}, {-20, 10}, {-20, -10}}};

// The hammer sits at the middle of the object. For a long one that is SMALL plus half the way to
// its second half: direction 0 extends by (20, 10), which gives (26 + 10, 12 + 5) = (36, 17).
CameraPoint PlaceOfHammer(int mapchipPattern, int direct) {
    constexpr CameraPoint SMALL = {26, 12}, LARGE = {46, 12};
    constexpr std::array<CameraPoint, FACINGS> LONG = {{{36, 17}, {16, 17}, {16, 7}, {36, 7}}};
    if (mapchipPattern == ShelfData::MAPCHIPPATTERN_4MATH) return LARGE;
    return mapchipPattern == ShelfData::MAPCHIPPATTERN_2MATH ? LONG.at(direct) : SMALL;
}

} // namespace

void BuildMarks::Draw_roadDestructLine(Graphics& g, HalfTile address_end, int count) {
    const std::vector<HalfTile> line = BuildingWork::GetRoadLine(address_end);
    for (const HalfTile& cell : line) Draw_selectRect(g, cell, true, RECTTYPE_SELECT, false, count);
    // The mark goes to the end opposite the first selected half-tile, whichever way round the line
    // is listed. The line must hold at least one half-tile for front and back to be valid.
    Draw_buildSelectEffect(g, line.front() == BuildingWork::firstSelectAddress2 ? line.back() : line.front(), count);
}

CameraPoint BuildMarks::ToCamera(const HalfTile& place) {
    return Camera::ConvertScreenToCamera(Map::PointOf(place));
}

// --- The frame of an object

void BuildMarks::Draw_buildRect(Graphics& g, int ox, int oy, int mapchipPattern, int direct, bool isDestruct, int count,
                                bool isHammer) {
    constexpr std::array<CameraPoint, 4> SQUARE = {{{20, -10}, {40, 0}, {20, 10}, {0, 0}}};
    // The second half of a long object lies to the lower right at first, and further clockwise with each turn.
    const int along = (direct + 1) % FACINGS, corners = isDestruct ? RED_CORNERS : WHITE_CORNERS;
    // The corners run clockwise from the top, each with its own frame, and stay unshifted for an
    // object of one half-tile. A long object moves only the two corners at its far end: in
    // direction 0, along is 1, so corners 1 and 2 move by (20, 10) while 0 and 3 stay. A large one
    // pushes top, right and bottom outwards.
    for (int corner = 0; corner < 4; ++corner) {
        CameraPoint shift;
        if (mapchipPattern == ShelfData::MAPCHIPPATTERN_4MATH)
            shift = SQUARE[corner];
        else if (mapchipPattern == ShelfData::MAPCHIPPATTERN_2MATH && (corner == along || corner == (along + 1) % 4))
            shift = TO_NEIGHBOUR[along];
        WindowDrawing::DrawComSeb(g, ox + shift.x, oy + shift.y, RESCOM_SEB_BUILDRECT, corners + corner);
    }
    if (!isDestruct || !isHammer) return;
    const CameraPoint hammer = PlaceOfHammer(mapchipPattern, direct);
    WindowDrawing::DrawComSeb(g, ox + hammer.x, oy + hammer.y, RESCOM_SEB_DESTRUCTHAMMER, StepOf(count, 3, 4));
}

void BuildMarks::Draw_buildRect(Graphics& g, const Shelf& shelf) {
    const CameraPoint at = ToCamera(shelf.address2_);
    Draw_buildRect(g, at.x, at.y, shelf.GetShelfData().mapchipPattern_, shelf.direct_);
}

// --- The outline of a half-tile

void BuildMarks::Draw_selectRect(Graphics& g, const HalfTile& place, bool red, RectTypes type, bool isInsert, int count) {
    const CameraPoint at = ToCamera(place);
    // Both ways of drawing take the same picture and point, so the choice of mark below need not
    // care about isInsert.
    const auto draw = [&](int seb, int img, int frame) {
        if (isInsert)
            DrawList::GetInstance().InsertDrawObject(DrawList::GOBJTYPE_COM_SEB, 0, at.y, {img, seb, frame}, at);
        else
            WindowDrawing::DrawSeb(g, at.x, at.y, seb, img, frame);
    };
    // This outline ignores red and blinks instead: counts 0 to 5 show frame 1, counts 6 to 11
    // frame 0, and then it repeats.
    if (type == RECTTYPE_INTEREST) return draw(RESCOM_SEB_BUILDRECT01, RESCOM_IMG_BUILDRECT01, count % 12 < 6 ? 1 : 0);
    const int corners = red ? RED_CORNERS : WHITE_CORNERS;
    for (int corner = 0; corner < 4; ++corner) draw(RESCOM_SEB_BUILDRECT, RESCOM_IMG_BUILDRECT, corners + corner);
}

// --- Which way an object faces

namespace {

bool IsTableForOne(int spShelfInfo) {
    return spShelfInfo == MapchipData::SPSHELFINFO_BACKYARD_TABLE || spShelfInfo == MapchipData::SPSHELFINFO_ONE_TABLE;
}

// The arrow points to where people stand who use it.
int GetArrowFrame(const ShelfData& type, int spShelfInfo, int direct) {
    // Here the direction is mirrored, not turned: 0 becomes 3 and 1 becomes 2. This test comes
    // first, so the flag outweighs the kind of shelf.
    if (type.Check(ShelfData::FLAG_ARROW_SHELF)) return 3 - direct; // as the arrow for guests that is painted on it
    const bool isUsedFromSide = IsTableForOne(spShelfInfo) || spShelfInfo == MapchipData::SPSHELFINFO_REGI;
    return isUsedFromSide ? (direct + 1) % FACINGS : Opposite(direct);
}

// By the size of the object (ShelfData::MAPCHIPPATTERN_) and the arrow's direction.
CameraPoint GetArrowShift(int mapchipPattern, int frame) {
    constexpr std::array<std::array<CameraPoint, FACINGS>, 3> SHIFTS = {{
        TO_NEIGHBOUR,
        {{{10, -20}, {30, 5}, {-10, 15}, {-30, -10}}},
        {{{50, -15}, {50, 15}, {-10, 15}, {-10, -15}}},
    }};
    // The size value is the row and the frame the column; at() throws if either lies outside the
    // table.
    return SHIFTS.at(mapchipPattern).at(frame);
}

} // namespace

void BuildMarks::Draw_buildArrow(Graphics& g, const CameraPoint& place, int buildDirect, const ShelfData& shelfData,
                                 bool isInsert) {
    constexpr std::array<CameraPoint, FACINGS> TABLE = {{{51, 11}, {25, 24}, {-8, 14}, {11, -1}}};
    constexpr CameraPoint MIDDLE = {20, 10};
    const Ptr<MapchipData> chip = shelfData.GetMapchipData();
    // An object without map-chip data is treated as a normal one.
    const int spShelfInfo = chip ? chip->spShelfInfo_ : MapchipData::SPSHELFINFO_NORMAL;
    const int frame = GetArrowFrame(shelfData, spShelfInfo, buildDirect);
    // Has to follow the same precedence as GetArrowFrame, or a flagged table would get a base
    // point that doesn't match its frame.
    const bool isTable = !shelfData.Check(ShelfData::FLAG_ARROW_SHELF) && IsTableForOne(spShelfInfo);
    const CameraPoint base = isTable ? TABLE[frame] : MIDDLE;
    const CameraPoint shift = GetArrowShift(shelfData.mapchipPattern_, frame);
    // The base is a point on the object and the shift leads from there to its outside. With the
    // first row of shifts and frame 1, an ordinary object gets (20 + 20, 10 + 10), so the arrow
    // lies at (40, 20) from the place.
    const int x = place.x + base.x + shift.x, y = place.y + base.y + shift.y;
    if (isInsert)
        DrawList::GetInstance().InsertDrawObject(DrawList::GOBJTYPE_COM_SEB2, 0, y,
                                                 {RESCOM_IMG_BUILD_ARROW, RESCOM_SEB_BUILD_ARROW, frame}, {x, y});
    else
        WindowDrawing::DrawComSeb(g, x, y, RESCOM_SEB_BUILD_ARROW, frame);
}

// --- The mark that swells over a place

void BuildMarks::Draw_buildSelectEffect(Graphics& g, const HalfTile& place, int count) {
    constexpr int PERIOD = 20, FIRST = 14, OPACITY = 128, REMOVAL_FRAME = 8;
    constexpr float SIZE = 1.1f, GROWTH = 0.02f;
    const Ref<Map>& map = AppData::GetInstance().world.GetNowMap();
    if (!map || !map->IsInMap2(place)) return;
    // The cycle starts late: count 0 gives step 14 and a scale of 1.38, count 5 gives step 19 and
    // 1.48, and count 6 begins again at step 0 with 1.1.
    const int mode = ShelfData::buildMode, step = (count + FIRST) % PERIOD;
    // The range test needs the removal modes to stay consecutive from TBMODE_D_TENANT to
    // TBMODE_D_ROAD2.
    const bool isRemoval = mode >= ShelfData::TBMODE_D_TENANT && mode <= ShelfData::TBMODE_D_ROAD2;
    const Ref<Seb>& seb = WindowDrawing::GetComSeb(isRemoval ? RESCOM_SEB_FRAME : RESCOM_SEB_BUILDRECT);
    const int frame = isRemoval ? REMOVAL_FRAME : 0;
    const Rect size = seb->GetBoundingRect(frame);
    const float scale = SIZE + GROWTH * static_cast<float>(step);
    const int width = ToInt(scale * static_cast<float>(size.Width)), height = ToInt(scale * static_cast<float>(size.Height));
    const CameraPoint at = ToCamera(place);
    // Falls from 128 towards 0 over the period, so the mark is faintest when it is largest.
    const int opacity = RuleMath::Easing(OPACITY, 0, PERIOD, step, 0);
    g.PushRenderMode(Graphics::OP_ADD, opacity, 255 - opacity);
    // Half the growth is taken off the position to keep the mark centred: a frame 40 wide drawn at
    // 44 starts 2 further left.
    WindowDrawing::DrawSebScale(g, at.x + (size.Width - width) / 2, at.y + (size.Height - height) / 2, seb, frame, width, height);
    // Must match the push above, or later drawing would keep the additive mode.
    g.PopRenderMode();
}

} // namespace lumistra
