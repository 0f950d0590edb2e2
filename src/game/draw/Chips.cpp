// A chip is drawn at once in windows, or joins the list of what stands on the map. Objects bring parts of their own: chairs that
// slide, dishes, goods, parked bicycles.

#include "game/draw/Chips.h"

#include "ContentIds.h"
#include "app/ResourceManager.h"
#include "game/draw/DrawList.h"
#include "game/draw/Icons.h"
#include "game/draw/MapPicture.h"
#include "game/draw/PictureSets.h"
#include "game/draw/Racks.h"
#include "graphics/sprite/Seb.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"

#include <algorithm>
#include <climits>
#include <map>

namespace lumistra {

using namespace content;

namespace {

// Places count from the drawing point of the object, depths from its own.
using ByFacing = std::array<CameraPoint, FACINGS>;
using ChairsByFacing = std::array<std::array<CameraPoint, 2>, FACINGS>;
struct TableDepths {
    std::array<int, 2> chairs;
    int table;
};

struct Picture {
    int img, seb;
};
constexpr std::array<Picture, 4> TABLECHAIR_DATA = {{{RESCOM_IMG_CHAIR00, RESCOM_SEB_CHAIR00},
                                                     {RESCOM_IMG_CHAIR01, RESCOM_SEB_CHAIR01},
                                                     {RESCOM_IMG_CHAIR02, RESCOM_SEB_CHAIR02},
                                                     {RESCOM_IMG_CHAIR03, RESCOM_SEB_CHAIR03}}};
constexpr std::array<std::array<int, 2>, FACINGS> TABLECHAIR_DIRECT = // the facings of both chairs
    {{{3, 1}, {0, 2}, {1, 3}, {2, 0}}};
constexpr int CHAIR_BACKS = 4; // frames from a chair to its back alone

constexpr ByFacing TABLE_POS = {{{0, 0}, {0, -6}, {0, 0}, {0, -6}}};
constexpr std::array<int, FACINGS> TABLE_DEPTHADD = {-3, 0, -3, -1};
constexpr ChairsByFacing TABLECHAIR_POS = {
    {{{{-3, -8}, {31, 10}}}, {{{3, -7}, {-31, 11}}}, {{{11, 0}, {-23, -18}}}, {{{-11, 1}, {23, -17}}}}};
constexpr std::array<TableDepths, FACINGS> TABLECHAIR_DEPTH_ADD = {{{{15, -6}, 14}, {{6, -10}, 8}, {{8, 22}, 15}, {{9, 24}, 19}}};
constexpr ChairsByFacing TABLECHAIR_COOKING_POS = {
    {{{{15, -12}, {27, -7}}}, {{{9, -11}, {-3, -6}}}, {{{7, -17}, {-5, -22}}}, {{{17, -16}, {29, -21}}}}};

// Tables with one chair
constexpr ByFacing BACKYARDTABLE_POS = {{{3, -3}, {2, -2}, {-3, -6}, {5, -4}}};
constexpr ByFacing BACKYARDCHAIR_POS = {{{1, -1}, {4, -2}, {-1, -3}, {3, -1}}};
constexpr ByFacing BACKYARDCHAIR_POS_ONETABLE = {{{2, -4}, {3, -3}, {3, -4}, {-1, -2}}};
struct ChairAndTable {
    int chair, table;
};
constexpr std::array<ChairAndTable, FACINGS> BACKYARDCHAIR_DEPTH_ADD = {{{0, 5}, {-8, -4}, {-1, 2}, {2, 2}}};
constexpr std::array<ChairAndTable, FACINGS> BACKYARDCHAIR_DEPTH_ADD_ONETABLE = {{{-1, 5}, {-8, -4}, {-2, 2}, {1, 2}}};
constexpr ByFacing ONETABLE_COOKING_POS = {{{26, -2}, {5, -2}, {-2, -18}, {29, -17}}};

// Parked bicycles: the first one, the way to the next, the frame.
struct ParkedBicycle {
    CameraPoint at, step;
    int frame;
};
constexpr std::array<ParkedBicycle, FACINGS> BICYCLE_POS = {
    {{{24, 16}, {6, 3}, 0}, {{24, 16}, {6, 3}, 0}, {{36, 5}, {-6, 3}, 3}, {{36, 5}, {-6, 3}, 3}}};

// Goods that stand or hang on an object, by the frame of its chip
constexpr ByFacing PAINTING_OFFPOS = {{{19, -25}, {19, -25}, {10, -24}, {10, -24}}};
constexpr ByFacing STAND_OFFPOS = {{{26, 1}, {27, 6}, {13, 6}, {14, 1}}};

// How far a chair has slid out while somebody sits down or gets up.
int ChairSlide(int count) {
    const auto& times = Shelf::CHAIR_MOVE_TIME;
    constexpr int FAR = Shelf::CHAIR_MOVE_DIS_X;
    if (count <= 0) return 0;
    if (count < times[0]) return RuleMath::RateConvert(count, 0, times[0], 0, FAR);
    return count < times[1] ? FAR : RuleMath::RateConvert(count, times[1], times[2], FAR, 0);
}
CameraPoint ChairOffset(const Shelf* shelf, int chair, int facing) {
    if (!shelf) return {};
    const int d = ChairSlide(shelf->chairCnt_[chair]);
    constexpr std::array<CameraPoint, FACINGS> WAYS = {{{1, -1}, {1, 1}, {-1, 1}, {-1, -1}}};
    const CameraPoint& way = WAYS[facing];
    return {way.x * d, way.y * (d / 2)};
}

// The object that a chip shows: a placed one, or only its type with the goods that it would have.
struct Shown {
    const Shelf* shelf = nullptr;
    const ShelfData* type = nullptr;
    int goodsId = -1;
    std::size_t direct = 0;
};

// How it lies in the list.
struct Record {
    int depth = 0, brightness = DrawList::FULL_BRIGHTNESS;
    bool isOutside = false;
};

bool IsShadow(const Seb& picture, int frame, int x, int y) { // or nothing at all
    constexpr unsigned SHADOW = 100;
    return static_cast<unsigned>(picture.GetPixel(frame, 0, x, y)) >> 24 <= SHADOW;
}

// The box around all that would be drawn, but for its shadows.
struct Extent {
    int left = INT_MAX, top = INT_MAX, right = INT_MIN, bottom = INT_MIN;

    void Add(const Seb& picture, int frame, const CameraPoint& at) {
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
};

// Draw... draws at once or into the list, as the case may be; Add... only into the list.
class ChipDrawing {
public:
    // Without a canvas the chip joins the list.
    ChipDrawing(Graphics* g, CameraPoint at, int frame, const MapchipData& chip, const Shown& shown, const Record& record = {})
        : g_(g), at_(at), frame_(frame), chip_(chip), isNow_(g), depth_(record.depth), brightness_(record.brightness),
          isOutside_(record.isOutside), shown_(shown) {}
    // Only measures what would be drawn at once, of an object that faces the front.
    ChipDrawing(Extent& extent, const MapchipData& chip) : g_(nullptr), extent_(&extent), chip_(chip), isNow_(true) {}

    // An object that is drawn whole has a frame for each facing; each further four are another layer, or another look. Ground has
    // only looks.
    void Draw() const {
        if (const int layers = LayersOf(chip_.spShelfInfo_); layers > 0) return DrawSpecial(layers);
        switch (chip_.spShelfInfo_) {
        case MapchipData::SPSHELFINFO_NORMAL:
        case MapchipData::SPSHELFINFO_FOUNTAIN: DrawChip(frame_); return AddNightLayer();
        case MapchipData::SPSHELFINFO_BACKYARD_AQUARIUM: // in windows it does not move, and shows its second picture
            DrawChip(isNow_ ? frame_ + 4 : frame_);
            return AddNightLayer();
        case MapchipData::SPSHELFINFO_REGI:
        case MapchipData::SPSHELFINFO_MINICLASSROOM:
        case MapchipData::SPSHELFINFO_MINICLASSROOM2: return DrawChip(frame_);
        case MapchipData::SPSHELFINFO_CLERKROOM: DrawChip(frame_); return DrawChip(frame_ + 8, 2);
        case MapchipData::SPSHELFINFO_BICYCLE_SHED: // drawn whole; ShopFloor_Objects.cpp draws the one in two halves
            DrawChip(frame_);
            if (!isNow_ && shown_.shelf) InsertBicycles(*shown_.shelf, at_, depth_ + 1, brightness_);
            return;
        case MapchipData::SPSHELFINFO_KITCHEN_DOOR:
            DrawChip(frame_);
            if (!isNow_ && shown_.shelf && shown_.shelf->doorCnt_ >= 1) DrawChip(frame_ + 4, 1);
            return;
        case MapchipData::SPSHELFINFO_PAINTING:
        case MapchipData::SPSHELFINFO_STONESTATUE:
        case MapchipData::SPSHELFINFO_GLASSCASE: DrawChip(frame_); return DrawGoods();
        case MapchipData::SPSHELFINFO_TABLE: DrawTable(); return AddDishes();
        case MapchipData::SPSHELFINFO_BACKYARD_TABLE: return DrawOneSeat(BACKYARDCHAIR_POS, BACKYARDCHAIR_DEPTH_ADD);
        case MapchipData::SPSHELFINFO_ONE_TABLE:
            DrawOneSeat(BACKYARDCHAIR_POS_ONETABLE, BACKYARDCHAIR_DEPTH_ADD_ONETABLE);
            return AddOneDish();
        case MapchipData::SPSHELFINFO_WAREHOUSE: DrawChip(frame_, -1); return DrawBoxes();
        default: return;
        }
    }

private:
    void Insert(int type, int id, int depth, const Picture& picture, int frame, const CameraPoint& offset) const {
        DrawList::GetInstance().InsertDrawObject(type, id, depth, {picture.img, picture.seb, frame},
                                                 {at_.x + offset.x, at_.y + offset.y}, brightness_);
    }
    void DrawNow(const Ref<ResourceManager>& set, const CameraPoint& offset, int seb, int frame) const {
        if (extent_) return extent_->Add(*set->seb[seb], frame, offset);
        set->DrawSeb(*g_, at_.x + offset.x, at_.y + offset.y, seb, frame);
    }

    int InSeason(int frame) const {
        constexpr int SEASONS = 4;
        if (!chip_.Check(MapchipData::FLAG_SEASONS)) return frame;
        const int frames = PictureSets::GetInstance().resMapChip_->seb[chip_.seb_]->GetMaxFrame() / SEASONS;
        return GetSeasonOfPictures() * frames + Mod(frame, frames);
    }
    void DrawChip(int facing, int depthAdd = 0, const CameraPoint& offset = {}) const {
        const int frame = InSeason(facing);
        const int type = isOutside_ ? DrawList::GOBJTYPE_MAPCHIP_OUTSTORE : DrawList::GOBJTYPE_MAPCHIP_INSTORE;
        if (isNow_)
            DrawNow(PictureSets::GetInstance().resMapChip_, offset, chip_.seb_, frame);
        else
            Insert(type, 0, depth_ + depthAdd, {chip_.img_, chip_.seb_}, frame, offset);
    }
    void DrawPart(const Picture& picture, int frame, int depth, const CameraPoint& offset) const {
        if (isNow_)
            DrawNow(PictureSets::GetInstance().resCom_, offset, picture.seb, frame);
        else
            Insert(DrawList::GOBJTYPE_COM_SEB2, 0, depth, picture, frame, offset);
    }
    // Lit windows and lamps, while the picture is darkened.
    void AddNightLayer() const {
        if (isNow_ || brightness_ == DrawList::FULL_BRIGHTNESS || !chip_.Check(MapchipData::FLAG_NIGHT_EFFECT) ||
            !AppData::GetInstance().system.HasFinePictures())
            return;
        Insert(isOutside_ ? DrawList::GOBJTYPE_MAPCHIP_OUTSTORE_NIGHT : DrawList::GOBJTYPE_MAPCHIP_INSTORE_NIGHT, 0, depth_ + 1,
               {chip_.img_, chip_.seb_}, frame_, {});
    }

    // Objects that draw themselves, in layers of four frames.
    void DrawSpecial(int layers) const {
        const int direct = static_cast<int>(shown_.direct);
        if (!isNow_) {
            Insert(DrawList::GOBJTYPE_MAPCHIP_SPSHELF, shown_.shelf ? shown_.shelf->uid_ : -1, depth_, {chip_.img_, chip_.seb_},
                   frame_, {});
        } else if (shown_.type) {
            DrawRack(*g_, at_.x, at_.y, frame_, *shown_.type, direct, shown_.goodsId);
        } else if (shown_.shelf) {
            DrawRack(*g_, at_.x, at_.y, frame_, *shown_.shelf, direct);
        } else {
            for (int layer = layers - 1; layer >= 0; --layer) DrawChip(frame_ + 4 * layer);
        }
    }

    const GoodsData* GetGoods() const {
        if (shown_.shelf) return shown_.shelf->GetGoodsData();
        return shown_.goodsId == -1 ? nullptr : &AppData::GetInstance().tables.goodsData_[shown_.goodsId];
    }
    void DrawGoods() const {
        const GoodsData* const goods = GetGoods();
        if (!goods) return;
        const int index = goods->GetIconDrawInfo(GoodsData::ON_FLOOR)[GoodsData::ICONINFOIDX_INDEX];
        const auto side = static_cast<std::size_t>(frame_);
        if (chip_.spShelfInfo_ != MapchipData::SPSHELFINFO_PAINTING) {
            const bool isCase = chip_.spShelfInfo_ == MapchipData::SPSHELFINFO_GLASSCASE;
            const Picture picture = isCase ? Picture{RESCOM_IMG_GOODS_GLASSCASE, RESCOM_SEB_GOODS_GLASSCASE}
                                           : Picture{RESCOM_IMG_GOODS_STONESTATUE, RESCOM_SEB_GOODS_STONESTATUE};
            return DrawPart(picture, frame_ + FACINGS * index, depth_ + 1, STAND_OFFPOS.at(side));
        }
        const bool isRight = frame_ == 0, isLeft = frame_ == 3; // from the other two sides only the frame's back shows
        if (isRight || isLeft)
            DrawPart({RESCOM_IMG_GOODS_PAINTING, RESCOM_SEB_GOODS_PAINTING}, 2 * index + isLeft, depth_ + 1,
                     PAINTING_OFFPOS.at(side));
    }

    void DrawBoxes() const {
        constexpr int MOST = 3, HEIGHT = 6, UNITS = 33;
        int boxes = isNow_ ? MOST : 0;
        if (!isNow_ && shown_.shelf && shown_.shelf->material_.count > 0)
            boxes = std::min(shown_.shelf->material_.count / UNITS + 1, MOST);
        for (int i = 0; i < boxes; ++i)
            DrawPart({RESCOM_IMG_WAREHOUSE_BOX, RESCOM_SEB_WAREHOUSE_BOX}, 0, depth_ + i, {6, -15 - i * HEIGHT});
    }

    // --- Tables
    const Picture& Chair() const { return TABLECHAIR_DATA.at(chip_.tableChairInfo_); }
    std::size_t ChairBehind() const { return shown_.direct >= 2; } // the table hides it; the one in front shows its back

    void DrawTable() const {
        if (!isNow_) return AddTable();
        const auto& chairs = TABLECHAIR_POS[shown_.direct];
        const auto& facings = TABLECHAIR_DIRECT[shown_.direct];
        const std::size_t behind = ChairBehind();
        DrawPart(Chair(), facings[behind], 0, chairs[behind]);
        DrawChip(frame_, 0, TABLE_POS[shown_.direct]);
        DrawPart(Chair(), facings[1 - behind], 0, chairs[1 - behind]);
    }

    int TableDepth() const { return depth_ + TABLE_DEPTHADD[shown_.direct]; }
    void AddTable() const {
        constexpr std::array<int, 2> BACK_DEPTH = {12, 16};
        const auto& depths = TABLECHAIR_DEPTH_ADD[shown_.direct];
        const CameraPoint& table = TABLE_POS[shown_.direct];
        Insert(DrawList::GOBJTYPE_MAPCHIP_INSTORE, 0, TableDepth() + depths.table + table.y, {chip_.img_, chip_.seb_}, frame_,
               table);
        for (std::size_t i = 0; i < 2; ++i) {
            const int facing = TABLECHAIR_DIRECT[shown_.direct][i];
            const CameraPoint& place = TABLECHAIR_POS[shown_.direct][i];
            const CameraPoint slide = ChairOffset(shown_.shelf, static_cast<int>(i), facing);
            const int depth = TableDepth() + place.y + depths.chairs[i];
            DrawPart(Chair(), facing, depth, place + slide);
            if (i != ChairBehind()) // its back hides who sits on it
                DrawPart(Chair(), facing + CHAIR_BACKS, depth + slide.y + BACK_DEPTH[i], place + slide);
        }
    }

    void AddDish(const CameraPoint& place, int depth) const {
        const int dish = shown_.shelf->itemParam_->goods;
        const GoodsData::IconDrawInfo icon = AppData::GetInstance().tables.goodsData_[dish].GetIconDrawInfo(GoodsData::ON_FLOOR);
        Insert(DrawList::GOBJTYPE_ICON, icon[GoodsData::ICONINFOIDX_ICONID], depth + 2, {0, 0},
               icon[GoodsData::ICONINFOIDX_INDEX], place);
        Insert(DrawList::GOBJTYPE_ICON, Icons::ICON_COOKING_TRAY_ONLY, depth + 1, {0, 0}, 0, place);
    }
    // Two guests have a dish each; who sits alone has one in the middle of the table.
    void AddDishes() const {
        if (isNow_ || !shown_.shelf || !shown_.shelf->itemParam_) return;
        const auto& table = *shown_.shelf->itemParam_;
        const bool first = table.hasFirst == 1, second = table.hasSecond == 1;
        const auto& [place1, place2] = TABLECHAIR_COOKING_POS[shown_.direct];
        const int depth = TableDepth() + TABLECHAIR_DEPTH_ADD[shown_.direct].table;
        if (first != second) return AddDish({(place1.x + place2.x) / 2, (place1.y + place2.y) / 2}, depth);
        const int firstIsNearer = shown_.direct >= 2;
        if (first && table.firstCount >= 0) AddDish(place1, depth + firstIsNearer);
        if (second && table.secondCount >= 0) AddDish(place2, depth + 1 - firstIsNearer);
    }

    // Here the whole chair changes its depth as it slides; at tables for two only its back does.
    void DrawOneSeat(const ByFacing& places, const std::array<ChairAndTable, FACINGS>& depths) const {
        constexpr std::array<int, FACINGS> BACK_DEPTH = {0, 0, 14, 11}; // 0: its back does not hide anybody
        const int facing = TABLECHAIR_DIRECT[shown_.direct][0];
        const CameraPoint slide = ChairOffset(shown_.shelf, 0, facing), place = places[shown_.direct] + slide;
        const int depth = depth_ + place.y + depths[shown_.direct].chair;
        const auto drawTable = [&] {
            const CameraPoint& table = BACKYARDTABLE_POS[shown_.direct];
            if (isNow_) return DrawChip(frame_, 0, table);
            Insert(DrawList::GOBJTYPE_MAPCHIP_INSTORE, 0, depth_ + depths[shown_.direct].table, {chip_.img_, chip_.seb_}, frame_,
                   table);
        };
        const bool isTableBehind = shown_.direct >= 2;
        if (isTableBehind) drawTable();
        DrawPart(Chair(), facing, depth, place);
        if (!isTableBehind) drawTable();
        if (!isNow_ && BACK_DEPTH[shown_.direct] != 0)
            DrawPart(Chair(), facing + CHAIR_BACKS, depth + BACK_DEPTH[shown_.direct], place);
    }
    void AddOneDish() const {
        if (isNow_ || !shown_.shelf || !shown_.shelf->itemParam_ || shown_.shelf->itemParam_->hasFirst != 1) return;
        AddDish(ONETABLE_COOKING_POS[shown_.direct], depth_ + BACKYARDCHAIR_DEPTH_ADD_ONETABLE[shown_.direct].table);
    }

    Graphics* const g_;
    Extent* const extent_ = nullptr;
    const CameraPoint at_{};
    const int frame_ = 0;
    const MapchipData& chip_;
    const bool isNow_;
    const int depth_ = 0, brightness_ = 0;
    const bool isOutside_ = false;
    const Shown shown_;
};

} // namespace

void DrawMapchip(Graphics& g, int x, int y, int facing, const MapchipData& chip, const Shelf* placed) {
    ChipDrawing(&g, {x, y}, facing, chip, {.shelf = placed, .direct = static_cast<std::size_t>(facing)}).Draw();
}

void DrawMapchip2(Graphics& g, int x, int y, int facing, const ShelfData& type, int goods) {
    const Shown shown{.type = &type, .goodsId = goods, .direct = static_cast<std::size_t>(facing)};
    ChipDrawing(&g, {x, y}, facing, *type.GetMapchipData(), shown).Draw();
}

void InsertBicycles(const Shelf& shed, CameraPoint at, int depth, int brightness) {
    constexpr int PLACES = 4;
    const ParkedBicycle& first = BICYCLE_POS.at(shed.direct_);
    for (int i = 0; i < std::min(shed.bicycleNum_, PLACES); ++i)
        DrawList::GetInstance().InsertDrawObject(
            DrawList::GOBJTYPE_HUMAN_SEB, 0, depth + i, {RESHUMAN_IMG_BICYCLE00, RESHUMAN_SEB_BICYCLE_STOP, first.frame},
            {at.x + first.at.x + i * first.step.x, at.y + first.at.y + i * first.step.y}, brightness);
}

void InsertMapchip(CameraPoint at, int frame, const MapchipData& chip, int depth, int brightness, bool isOutside,
                   const Shelf* shelf) {
    const Shown shown{.shelf = shelf, .direct = static_cast<std::size_t>(shelf ? shelf->direct_ : 0)};
    ChipDrawing(nullptr, at, frame, chip, shown, {depth, brightness, isOutside}).Draw();
}

int GetHeightOfSides(const MapchipData& chip) {
    static std::map<int, int> known;
    const auto [entry, isNew] = known.try_emplace(chip.id_);
    int& height = entry->second;
    if (!isNew) return height;
    const Seb& picture = *PictureSets::GetInstance().resMapChip_->seb[chip.seb_];
    const Sprite cell = picture.GetSprite(0, 0);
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
    if (isNew) ChipDrawing(object, *chip).Draw();
    const int width = object.right - object.left, height = object.bottom - object.top;
    return {(OBJECT_BOX_WIDTH - width) / 2 - object.left, (OBJECT_BOX_HEIGHT - height) / 2 - object.top};
}

} // namespace lumistra
