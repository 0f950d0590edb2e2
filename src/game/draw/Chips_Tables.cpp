// Tables: their chairs slide while somebody sits down or gets up, and guests have dishes on them.

#include "ContentIds.h"
#include "game/draw/Icons.h"
#include "game/draw/ShownChip.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/MapchipData.h"

#include <array>

namespace lumistra {

using namespace content;

namespace {

// Places count from the drawing point of the table, depths from its own.
using ByFacing = std::array<CameraPoint, FACINGS>;
using ChairsByFacing = std::array<std::array<CameraPoint, 2>, FACINGS>;

// The chip's tableChairInfo_ is the index into this, so the order must not change. A number
// outside the table throws in ChairOf.
constexpr std::array<ShownChip::Picture, 4> TABLECHAIR_DATA = {{{RESCOM_IMG_CHAIR00, RESCOM_SEB_CHAIR00},
                                                                {RESCOM_IMG_CHAIR01, RESCOM_SEB_CHAIR01},
                                                                {RESCOM_IMG_CHAIR02, RESCOM_SEB_CHAIR02},
                                                                {RESCOM_IMG_CHAIR03, RESCOM_SEB_CHAIR03}}};
// The two facings of a pair are always two apart, so the chairs look at each other. Tables for one
// use the first of each pair. Chair positions, depths and the counters of the shelf follow the
// same order.
constexpr std::array<std::array<int, 2>, FACINGS> TABLECHAIR_DIRECT = // the facings of both chairs
    {{{3, 1}, {0, 2}, {1, 3}, {2, 0}}};
// Frames 0 to 3 are whole chairs by facing and 4 to 7 their backs: the back of a chair with facing
// 2 is frame 6.
constexpr int CHAIR_BACKS = 4; // frames from a chair to its back alone

const ShownChip::Picture& ChairOf(const ShownChip& table) {
    return TABLECHAIR_DATA.at(table.chip.tableChairInfo_);
}

// How far a chair has slid out while somebody sits down or gets up.
int ChairSlide(int count) {
    const auto& times = Shelf::CHAIR_MOVE_TIME;
    constexpr int FAR = Shelf::CHAIR_MOVE_DIS_X;
    // Slides out until the first time, stays out until the second and slides back in until the
    // third. If the times were 4, 8 and 12 and the distance 6, the counts 2 and 10 would both give
    // 3. A chair at rest has a count of 0 or less.
    if (count <= 0) return 0;
    if (count < times[0]) return RuleMath::RateConvert(count, 0, times[0], 0, FAR);
    return count < times[1] ? FAR : RuleMath::RateConvert(count, times[1], times[2], FAR, 0);
}
CameraPoint ChairOffset(const Shelf* shelf, int chair, int facing) {
    if (!shelf) return {};
    const int d = ChairSlide(shelf->chairCnt_[chair]);
    // Indexed by the facing of the chair, not of the table. The slide goes half as far down or up
    // as sideways: 5 steps at facing 0 give (5, -2).
    constexpr std::array<CameraPoint, FACINGS> WAYS = {{{1, -1}, {1, 1}, {-1, 1}, {-1, -1}}};
    const CameraPoint& way = WAYS[facing];
    return {way.x * d, way.y * (d / 2)};
}

void AddDish(const ShownChip& table, const CameraPoint& place, int depth) {
    // Callers must have checked that there are a shelf and a meal, since both are followed here
    // without a test.
    const int dish = table.shelf->itemParam_->goods;
    const GoodsData::IconDrawInfo icon = AppData::GetInstance().tables.goodsData_[dish].GetIconDrawInfo(GoodsData::ON_FLOOR);
    // The dish lies one depth in front of its tray, so the order of the two calls does not matter.
    table.Insert(DrawList::GOBJTYPE_ICON, icon[GoodsData::ICONINFOIDX_ICONID], depth + 2, {0, 0},
                 icon[GoodsData::ICONINFOIDX_INDEX], place);
    table.Insert(DrawList::GOBJTYPE_ICON, Icons::ICON_COOKING_TRAY_ONLY, depth + 1, {0, 0}, 0, place);
}

// --- For two

struct TableDepths {
    std::array<int, 2> chairs;
    int table;
};
constexpr ByFacing TABLE_POS = {{{0, 0}, {0, -6}, {0, 0}, {0, -6}}};
constexpr std::array<int, FACINGS> TABLE_DEPTHADD = {-3, 0, -3, -1};
constexpr ChairsByFacing TABLECHAIR_POS = {
    {{{{-3, -8}, {31, 10}}}, {{{3, -7}, {-31, 11}}}, {{{11, 0}, {-23, -18}}}, {{{-11, 1}, {23, -17}}}}};
// These come on top of DepthOf and of the height of each part's place. They keep both whole chairs
// behind the table at every facing; only the separate back of the nearer chair comes in front.
constexpr std::array<TableDepths, FACINGS> TABLECHAIR_DEPTH_ADD = {{{{15, -6}, 14}, {{6, -10}, 8}, {{8, 22}, 15}, {{9, 24}, 19}}};
constexpr ChairsByFacing TABLECHAIR_COOKING_POS = {
    {{{{15, -12}, {27, -7}}}, {{{9, -11}, {-3, -6}}}, {{{7, -17}, {-5, -22}}}, {{{17, -16}, {29, -21}}}}};

std::size_t ChairBehind(const ShownChip& table) { // the table hides it; the one in front shows its back
    // Facings 0 and 1 give chair 0, facings 2 and 3 give chair 1, which is the chair with the
    // smaller y in TABLECHAIR_POS.
    return table.direct >= 2;
}
int DepthOf(const ShownChip& table) {
    return table.depth + TABLE_DEPTHADD[table.direct];
}

void DrawAtOnce(const ShownChip& table) {
    const auto& chairs = TABLECHAIR_POS[table.direct];
    const auto& facings = TABLECHAIR_DIRECT[table.direct];
    const std::size_t behind = ChairBehind(table), before = 1 - behind;
    // No depth sorts these, so the order does: far chair, table, near chair. The near chair is
    // painted whole over the table, which is why its back is not needed here. Chairs do not slide
    // and no dishes show.
    table.DrawPart(ChairOf(table), facings[behind], 0, chairs[behind]);
    table.DrawChip(table.frame, 0, TABLE_POS[table.direct]);
    table.DrawPart(ChairOf(table), facings[before], 0, chairs[before]);
}

void AddTable(const ShownChip& table) {
    constexpr std::array<int, 2> BACK_DEPTH = {12, 16};
    const auto& depths = TABLECHAIR_DEPTH_ADD[table.direct];
    const CameraPoint& middle = TABLE_POS[table.direct];
    // For facing 0 and a depth of 100 the base is 97, so the table lies at 97 + 14 = 111. The far
    // chair gets 97 - 8 + 15 = 104, the near one 97 + 10 - 6 = 101 and its back 101 + 16 = 117.
    // What has a depth between 101 and 111 is thus behind the table and in front of the seat.
    table.Insert(DrawList::GOBJTYPE_MAPCHIP_INSTORE, 0, DepthOf(table) + depths.table + middle.y,
                 {table.chip.img_, table.chip.seb_}, table.frame, middle);
    for (std::size_t i = 0; i < 2; ++i) {
        const int facing = TABLECHAIR_DIRECT[table.direct][i];
        const CameraPoint& place = TABLECHAIR_POS[table.direct][i];
        const CameraPoint slide = ChairOffset(table.shelf, static_cast<int>(i), facing);
        const int depth = DepthOf(table) + place.y + depths.chairs[i];
        table.DrawPart(ChairOf(table), facing, depth, place + slide);
        // The back follows the slide in depth as well as in place, while the whole chair keeps its
        // depth.
        if (i != ChairBehind(table)) // its back hides who sits on it
            table.DrawPart(ChairOf(table), facing + CHAIR_BACKS, depth + slide.y + BACK_DEPTH[i], place + slide);
    }
}

// Two guests have a dish each; who sits alone has one in the middle of the table.
void AddDishes(const ShownChip& table) {
    if (!table.shelf || !table.shelf->itemParam_) return;
    const auto& meal = *table.shelf->itemParam_;
    const bool first = meal.hasFirst == 1, second = meal.hasSecond == 1;
    const auto& [place1, place2] = TABLECHAIR_COOKING_POS[table.direct];
    const int depth = DepthOf(table) + TABLECHAIR_DEPTH_ADD[table.direct].table;
    // Exactly one guest: the dish lies halfway between both places, at (21, -9) for facing 0, and
    // the counters are not asked. With nobody at the table both tests below fail.
    if (first != second) return AddDish(table, {(place1.x + place2.x) / 2, (place1.y + place2.y) / 2}, depth);
    const int firstIsNearer = table.direct >= 2;
    // With two guests a negative counter keeps that guest's dish away. The nearer place gets one
    // depth more, the first one at facings 2 and 3 and the second one otherwise.
    if (first && meal.firstCount >= 0) AddDish(table, place1, depth + firstIsNearer);
    if (second && meal.secondCount >= 0) AddDish(table, place2, depth + 1 - firstIsNearer);
}

// --- For one

struct ChairAndTable {
    int chair, table;
};
constexpr ByFacing BACKYARDTABLE_POS = {{{3, -3}, {2, -2}, {-3, -6}, {5, -4}}};
constexpr ByFacing BACKYARDCHAIR_POS = {{{1, -1}, {4, -2}, {-1, -3}, {3, -1}}};
constexpr ByFacing BACKYARDCHAIR_POS_ONETABLE = {{{2, -4}, {3, -3}, {3, -4}, {-1, -2}}};
constexpr std::array<ChairAndTable, FACINGS> BACKYARDCHAIR_DEPTH_ADD = {{{0, 5}, {-8, -4}, {-1, 2}, {2, 2}}};
constexpr std::array<ChairAndTable, FACINGS> BACKYARDCHAIR_DEPTH_ADD_ONETABLE = {{{-1, 5}, {-8, -4}, {-2, 2}, {1, 2}}};
constexpr ByFacing ONETABLE_COOKING_POS = {{{26, -2}, {5, -2}, {-2, -18}, {29, -17}}};

// Here the whole chair changes its depth as it slides; at tables for two only its back does.
void DrawOneSeat(const ShownChip& table, const ByFacing& places, const std::array<ChairAndTable, FACINGS>& depths) {
    constexpr std::array<int, FACINGS> BACK_DEPTH = {0, 0, 14, 11}; // 0: its back does not hide anybody
    const int facing = TABLECHAIR_DIRECT[table.direct][0];
    const CameraPoint slide = ChairOffset(table.shelf, 0, facing), place = places[table.direct] + slide;
    // The place already includes the slide, so its height enters the depth here.
    const int depth = table.depth + place.y + depths[table.direct].chair;
    // At once the table goes through DrawChip; for the list it needs a depth of its own from the
    // table of depths, independent of the chair.
    const auto drawTable = [&] {
        const CameraPoint& middle = BACKYARDTABLE_POS[table.direct];
        if (table.IsNow()) return table.DrawChip(table.frame, 0, middle);
        table.Insert(DrawList::GOBJTYPE_MAPCHIP_INSTORE, 0, table.depth + depths[table.direct].table,
                     {table.chip.img_, table.chip.seb_}, table.frame, middle);
    };
    // This order matters in windows, where the later picture covers the earlier one. In the list
    // the depths decide.
    const bool isTableBehind = table.direct >= 2;
    if (isTableBehind) drawTable();
    table.DrawPart(ChairOf(table), facing, depth, place);
    if (!isTableBehind) drawTable();
    // In the list the whole chair lies behind the table at every facing, so at facings 2 and 3 its
    // back is added again in front. For a table for one at facing 2 the chair at rest has -4 - 2 =
    // -6, the table 2 and the back 8.
    if (!table.IsNow() && BACK_DEPTH[table.direct] != 0)
        table.DrawPart(ChairOf(table), facing + CHAIR_BACKS, depth + BACK_DEPTH[table.direct], place);
}

} // namespace

void DrawTable(const ShownChip& table) {
    if (table.IsNow()) return DrawAtOnce(table);
    AddTable(table);
    AddDishes(table);
}

void DrawBackyardTable(const ShownChip& table) {
    DrawOneSeat(table, BACKYARDCHAIR_POS, BACKYARDCHAIR_DEPTH_ADD);
}

void DrawTableForOne(const ShownChip& table) {
    DrawOneSeat(table, BACKYARDCHAIR_POS_ONETABLE, BACKYARDCHAIR_DEPTH_ADD_ONETABLE);
    // These tests protect AddDish, which needs the meal. A table for one looks at the first guest
    // alone.
    if (table.IsNow() || !table.shelf || !table.shelf->itemParam_ || table.shelf->itemParam_->hasFirst != 1) return;
    // Tray and dish come one and two depths in front of the table, at 3 and 4 for facing 2, and so
    // stay behind the back of a chair at rest, which has 8.
    AddDish(table, ONETABLE_COOKING_POS[table.direct], table.depth + BACKYARDCHAIR_DEPTH_ADD_ONETABLE[table.direct].table);
}

} // namespace lumistra
