// Racks that show what they hold: layer by layer from the lowest board, with goods or dishes on each but the top one.

#include "game/draw/Racks.h"

#include "ContentIds.h"
#include "app/ResourceManager.h"
#include "game/draw/Icons.h"
#include "game/draw/PictureSets.h"
#include "game/draw/WindowDrawing.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"

#include <algorithm>

namespace lumistra {

using namespace content;

namespace {

constexpr int IN_A_ROW = 3; // icons on a board of a rack

// A rack that is drawn, placed or in a window.
struct Rack {
    Graphics& g;
    CameraPoint at;
    int direct;
    const MapchipData& chip;
    const GoodsData* goods = nullptr;
    const Shelf* shelf = nullptr; // none in a window, which shows it full

    int Kind() const { return chip.spShelfInfo_; }
    bool IsBook() const { return Kind() == MapchipData::SPSHELFINFO_BOOK; }
    bool IsLarge() const { return Kind() == MapchipData::SPSHELFINFO_SP2; }
    bool IsMirrored() const { return direct == 3; } // at 0 the front faces left, at 3 right; 1 and 2 show the back
    bool ShowsFront() const { return direct == 0 || IsMirrored(); }
    // How many of at most `most` things are to be seen. What sells without a stock is always full.
    int Shown(int most) const {
        if (!shelf || shelf->GetStockMax() == 0) return most;
        const int stock = shelf->goods_.count;
        return stock == 0 ? 0 : RuleMath::RateConvert(stock, 1, shelf->GetStockMax(), 1, most);
    }
};

bool IsKitchen(int kind) {
    return kind == MapchipData::SPSHELFINFO_SP_KITCHEN1 || kind == MapchipData::SPSHELFINFO_SP_KITCHEN2;
}

void DrawGoods(const Rack& rack, int seb, int frame, int x, int y) {
    WindowDrawing::DrawComSeb(rack.g, rack.at.x + x, rack.at.y + y, seb, frame);
}

// --- Boards with icons, seen from the front

// Books begin further along on each higher board.
CameraPoint PlaceOnBoard(const Rack& rack, int layer, int k) {
    const bool isMirrored = rack.IsMirrored();
    const int along = isMirrored ? -1 : 1;
    if (rack.IsBook()) return {(isMirrored ? 20 : 12) + along * 4 * (layer + k), 2 * k - 9 * layer - 2};
    return {(isMirrored ? 18 : 14) + along * 5 * k, 3 * k - 8 * layer - (rack.IsLarge() ? 3 : 4)};
}

// The pictures of goods on boards and in wagons, by the family of their icon. The set after each of them has them mirrored.
int SetOf(const Rack& rack, int iconId) {
    if (rack.IsBook()) return RESCOM_SEB_ICON_GOODS_MAIN_BOOK;
    if (rack.Kind() == MapchipData::SPSHELFINFO_CLOTHES_WAGON) return RESCOM_SEB_ICON_GOODS_MAIN_CLOTHING2;
    switch (iconId) {
    case Icons::ICON_GOODS_MAIN_GAMESHOP: return RESCOM_SEB_ICON_GOODS_MAIN_GAMESHOP;
    case Icons::ICON_GOODS_MAIN_BREAD: return RESCOM_SEB_ICON_GOODS_MAIN_BREAD;
    case Icons::ICON_GOODS_MAIN_CLOTHING2: return RESCOM_SEB_ICON_GOODS_MAIN_CLOTHING2;
    default: return RESCOM_SEB_ICON_GOODS_MAIN_BOOK;
    }
}

void DrawBoard(const Rack& rack, int layer, int iconId, int iconIndex) {
    if (!rack.ShowsFront()) return;
    const int set = SetOf(rack, iconId), boards = rack.IsLarge() ? 3 : 2;
    const int count = std::min(rack.Shown(boards * IN_A_ROW) - IN_A_ROW * layer, IN_A_ROW);
    for (int k = 0; k < count; ++k) {
        const CameraPoint place = PlaceOnBoard(rack, layer, k);
        DrawGoods(rack, set + rack.IsMirrored(), iconIndex, place.x, place.y);
    }
}

// --- Clothes on hangers and things in wagons, by facing

struct Place {
    int x, y, step; // of the first thing, and how far each next one lies along x
};

void DrawHangers(const Rack& rack, int iconIndex) {
    // The first hanger stands out by a pixel.
    constexpr std::array<Place, FACINGS> ROD = {{{13, -17, 4}, {27, -11, -4}, {3, -11, 4}, {17, -17, -4}}};
    const Place& rod = ROD.at(rack.direct);
    const int out = rod.step > 0 ? 1 : -1;
    for (int k = 0; k < rack.Shown(4); ++k)
        DrawGoods(rack, RESCOM_SEB_ICON_GOODS_MAIN_CLOTHING, 2 * iconIndex + rack.direct % 2,
                  rod.x + (k == 0 ? out : 0) + rod.step * k, rod.y + 2 * k);
}

// Two rows, the one behind first.
void DrawWagon(const Rack& rack, int iconId, int iconIndex) {
    constexpr int IN_ROW = 4;
    constexpr std::array<Place, FACINGS> FRONT = {{{13, -12, 4}, {30, -6, -4}, {3, -7, 4}, {19, -12, -4}}};
    const int set = SetOf(rack, iconId);
    const Place& front = FRONT.at(rack.direct);
    const int count = rack.Shown(2 * IN_ROW);
    for (const int row : {1, 0})
        for (int k = 0; k < std::min(count - IN_ROW * row, IN_ROW); ++k)
            DrawGoods(rack, set, iconIndex, front.x + front.step * k + (front.step > 0 ? 5 : -5) * row,
                      front.y + 2 * k - 2 * row);
}

// --- Dishes on kitchen counters

void DrawCounter(const Rack& rack) {
    if (!rack.shelf) return;
    const bool isLarge = rack.Kind() == MapchipData::SPSHELFINFO_SP_KITCHEN2;
    constexpr std::array<Place, FACINGS> SMALL = {{{15, -16, 3}, {22, -10, -3}, {2, -10, 3}, {9, -16, -3}}};
    constexpr std::array<Place, FACINGS> LARGE = {{{14, -15, 3}, {}, {}, {10, -15, -3}}};
    if (isLarge && !rack.ShowsFront()) return;
    const Place& first = (isLarge ? LARGE : SMALL).at(rack.direct);
    int k = 0;
    for (const Ref<CookEntry>& dish : rack.shelf->cookList_) {
        if (dish->state != COOKSTATE_P3_ARRIVE) continue;
        Icons::Draw_icon(rack.g, rack.at.x + first.x + first.step * k, rack.at.y + first.y + 2 * k, dish->iconId,
                         dish->iconIndex);
        if (++k == (isLarge ? 4 : 3)) return;
    }
}

void DrawContents(const Rack& rack, int layer) {
    if (IsKitchen(rack.Kind())) return DrawCounter(rack);
    if (!rack.goods || !AppData::GetInstance().system.HasFinePictures()) return;
    const auto icon = rack.goods->GetIconDrawInfo(GoodsData::ON_FLOOR);
    const int iconId = icon[GoodsData::ICONINFOIDX_ICONID], iconIndex = icon[GoodsData::ICONINFOIDX_INDEX];
    switch (rack.Kind()) {
    case MapchipData::SPSHELFINFO_CLOTHES_HANGERRACK: return DrawHangers(rack, iconIndex);
    case MapchipData::SPSHELFINFO_CLOTHES_WAGON:
    case MapchipData::SPSHELFINFO_BOOK_WAGON: return DrawWagon(rack, iconId, iconIndex);
    default: return DrawBoard(rack, layer, iconId, iconIndex);
    }
}

void DrawLayers(const Rack& rack, int frame) {
    constexpr int FRAMES_OF_LAYER = 4;
    const int layers = LayersOf(rack.Kind());
    for (int layer = 0; layer < layers; ++layer) {
        PictureSets::GetInstance().resMapChip_->DrawSeb(rack.g, rack.at.x, rack.at.y, rack.chip.seb_,
                                                        frame + FRAMES_OF_LAYER * (layers - 1 - layer));
        if (layer < layers - 1) DrawContents(rack, layer);
    }
}

} // namespace

int LayersOf(int spShelfInfo) {
    switch (spShelfInfo) {
    case MapchipData::SPSHELFINFO_SP1:
    case MapchipData::SPSHELFINFO_BOOK: return 3;
    case MapchipData::SPSHELFINFO_SP2: return 4;
    case MapchipData::SPSHELFINFO_SP_KITCHEN1:
    case MapchipData::SPSHELFINFO_SP_KITCHEN2:
    case MapchipData::SPSHELFINFO_CLOTHES_HANGERRACK:
    case MapchipData::SPSHELFINFO_CLOTHES_WAGON:
    case MapchipData::SPSHELFINFO_BOOK_WAGON: return 2;
    default: return 0;
    }
}

void DrawRack(Graphics& g, int x, int y, int frame, const Shelf& shelf, int direct) {
    DrawLayers({g, {x, y}, direct, shelf.GetMapchipData(), shelf.GetGoodsData(), &shelf}, frame);
    if (LayersOf(shelf.GetMapchipData().spShelfInfo_) > 0 && shelf.GetStockRate() == 0)
        WindowDrawing::DrawComImage(g, RESCOM_IMG_GAME_GOODSEMPTY, x + 12, y - 20);
}

void DrawRack(Graphics& g, int x, int y, int frame, const ShelfData& type, int direct, int goodsId) {
    const GoodsData* goods = goodsId == -1 ? nullptr : &AppData::GetInstance().tables.goodsData_[goodsId];
    DrawLayers({g, {x, y}, direct, *type.GetMapchipData(), goods}, frame);
}

} // namespace lumistra
