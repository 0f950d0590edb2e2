/*
 * Draws one small icon, chosen by a family and a number within it. A table holds the picture and
 * the cell layout for each family, and the family id serves directly as the row in that table.
 * Draw_icon turns the number into a column and a row of cells and copies that part of the picture.
 * Ranks, notes, the tray and the building tabs depart from this path, and checks at compile time
 * keep ids and rows in step.
 */
#include "game/draw/Icons.h"

#include "ContentIds.h"
#include "app/ResourceManager.h"
#include "game/draw/PictureSets.h"
#include "game/draw/WindowDrawing.h"
#include "graphics/context/Graphics.h"
#include "world/AppData.h"

#include <algorithm>
#include <functional>

namespace lumistra {

namespace {

using namespace content;

// How a family lies in its picture: the size of a cell, how many stand in a row, and after how many the numbers begin again.
// Without a size it is one picture.
struct Family {
    // Drawing does not read this. It is there so that the checks below the table can compare it
    // with the order of the rows.
    int id;
    int image;
    int width = 0, height = 0;
    int columns = 1;
    // With 0 the number is taken as it is.
    int modulo = 0;
};
// With so many columns the row of any number below 1000 is 0, so the real length of the picture
// need not be known.
constexpr int STRIP = 1000; // all in one row
// Draw_icon has to deal with such a family before it reaches the general path, which would use
// this value as a picture.
constexpr int SPRITES = -1; // no picture: Draw_icon takes the frames of a sprite animation

// A new family must go in at the position of its id, not simply at the end.
constexpr Family FAMILIES[] = {
    {Icons::ICON_GOODS_MAIN_GAMESHOP, RESCOM_IMG_ICON_GOODS_MAIN_GAMESHOP, 8, 7, 10},
    {Icons::ICON_GOODS_MAIN_BREAD, RESCOM_IMG_ICON_GOODS_MAIN_BREAD, 8, 7, 10},
    {Icons::ICON_GOODS_MAIN_BOOK, RESCOM_IMG_ICON_GOODS_MAIN_BOOK, 8, 7, 10},
    {Icons::ICON_GOODS_MAIN_CLOTHING2, RESCOM_IMG_ICON_GOODS_MAIN_CLOTHING2, 8, 7, 10},
    {Icons::ICON_GOODS_WIN_GAMESHOP, RESCOM_IMG_ICON_GOODS_WIN_GAMESHOP, 16, 16, 10},
    {Icons::ICON_GOODS_WIN_BREAD, RESCOM_IMG_ICON_GOODS_WIN_BREAD, 16, 16, 10},
    {Icons::ICON_GOODS_WIN_MUSEUM, RESCOM_IMG_ICON_GOODS_WIN_MUSEUM, 16, 16, 10},
    {Icons::ICON_GOODS_WIN_CLOTHING, RESCOM_IMG_ICON_GOODS_WIN_CLOTHING, 16, 16, 10},
    {Icons::ICON_GOODS_WIN_BOOK, RESCOM_IMG_ICON_GOODS_WIN_BOOK, 16, 16, 10},
    {Icons::ICON_GOODS_WIN_STANDFOOD, RESCOM_IMG_ICON_GOODS_WIN_STANDFOOD, 16, 16, 10},
    {Icons::ICON_GOODS_COM_BERGER, RESCOM_IMG_ICON_GOODS_COM_BERGER, 16, 16, 10},
    {Icons::ICON_GOODS_COM_RAMEN, RESCOM_IMG_ICON_GOODS_COM_RAMEN, 16, 16, 10},
    {Icons::ICON_ITEM00, RESCOM_IMG_ICON_ITEM00, 14, 14, 14},
    {Icons::ICON_ITEM01, RESCOM_IMG_ICON_ITEM01, 14, 14, 14},
    {Icons::ICON_ITEM02, RESCOM_IMG_ICON_ITEM02, 14, 14, 14},
    {Icons::ICON_GENERATION, RESCOM_IMG_ICON_GENERATION, 16, 16, 1, 16},
    {Icons::ICON_8ELEMENT, RESCOM_IMG_ICON_8ELEMENT, 16, 16, 12},
    {Icons::ICON_BUILD_TAB, RESCOMSP_IMG_TABS, 18, 18, STRIP, 12},
    {Icons::ICON_COOKING_TRAY_ONLY, RESCOM_IMG_TRAY},
    {Icons::ICON_RANK, SPRITES},
    {Icons::ICON_MONEYBILL, RESCOM_IMG_ICON_MONEYBILL},
    {Icons::ICON_MONEYBILL2, RESCOM_IMG_ICON_MONEYBILL2},
    {Icons::ICON_SURPRISE, RESCOM_IMG_ICON_SURPRISE},
    {Icons::ICON_SIGN, RESCOM_IMG_ICON_SIGN, 13, 13, STRIP},
    {Icons::ICON_SIGN01, RESCOM_IMG_ICON_SIGN01, 8, 9, STRIP},
    {Icons::ICON_TROPHY, RESCOM_IMG_ICON_TROPHY, 16, 16, STRIP},
    {Icons::ICON_NICO, RESCOM_IMG_ICON_NICO, 16, 16, STRIP},
    {Icons::ICON_SIZE, RESCOM_IMG_ICON_SIZE, 14, 14, STRIP},
    {Icons::ICON_BUILD, RESCOM_IMG_ICON_BUILD, 16, 16, STRIP},
    {Icons::ICON_MATERIAL, RESCOM_IMG_ICON_MATERIAL, 15, 15, STRIP},
    {Icons::ICON_STOREFORM, RESCOM_IMG_ICON_STOREFORM, 24, 24, STRIP},
    {Icons::ICON_NOTE, SPRITES},
    {Icons::ICON_MENU, RESCOM_IMG_ICON_MENU, 17, 20, 1},
};
static_assert(std::size(FAMILIES) == Icons::ICON_MAX);
// This finds the first neighbours whose ids do not rise. As many rising ids as ICON_MAX, all from
// 0 to ICON_MAX - 1, can only be in the row of their own number.
static_assert(std::ranges::adjacent_find(FAMILIES, std::greater_equal(), &Family::id) == std::end(FAMILIES),
              "the row tells the id");

} // namespace

void Icons::Draw_icon(Graphics& g, int dx, int dy, int iconId, int iconIndex) {
    constexpr int NOTES = 3; // in the first animation; the second one goes on
    // An unknown family draws nothing. The number gets no such check, so the caller must keep it
    // within the family.
    if (iconId < 0 || iconId >= ICON_MAX) return;
    const Family& family = FAMILIES[iconId];
    switch (iconId) {
    case ICON_RANK: WindowDrawing::DrawComSeb(g, dx, dy, RESCOM_SEB_ICON_RANK, iconIndex); return;
    case ICON_NOTE:
        // The numbers 0 to 2 are frames of the first animation. Number 4 is frame 1 of the second.
        if (iconIndex < NOTES)
            WindowDrawing::DrawComSeb(g, dx, dy, RESCOM_SEB_EFF_NOTE2, iconIndex);
        else
            WindowDrawing::DrawComSeb(g, dx, dy, RESCOM_SEB_EFF_NOTE4, iconIndex - NOTES);
        return;
    case ICON_COOKING_TRAY_ONLY: WindowDrawing::DrawComImage(g, family.image, dx - 2, dy + 6); return;
    default: break;
    }
    if (family.width == 0) {
        WindowDrawing::DrawComImage(g, family.image, dx, dy);
        return;
    }
    // Building tabs repeat after 12, so number 14 shows cell 2, at sx = 36.
    const int cell = family.modulo > 0 ? iconIndex % family.modulo : iconIndex;
    // Number 31 of ICON_ITEM00 is in column 31 % 14 = 3 and row 31 / 14 = 2, which gives sx = 42
    // and sy = 28.
    const int sx = cell % family.columns * family.width, sy = cell / family.columns * family.height;
    // The tabs lie in the building picture set, so their id has to be looked up there and not
    // through DrawComImage.
    if (iconId == ICON_BUILD_TAB)
        g.DrawImage(PictureSets::GetInstance().resComBuild_->GetImage(family.image), dx, dy, sx, sy, family.width, family.height);
    else
        WindowDrawing::DrawComImage(g, family.image, dx, dy, {sx, sy, family.width, family.height});
}

} // namespace lumistra
