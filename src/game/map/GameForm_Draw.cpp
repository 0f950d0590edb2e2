// The picture of the shop floor, and what each kind of work shows on it.

#include "ContentIds.h"
#include "app/ResourceManager.h"
#include "game/draw/BottomBar.h"
#include "game/draw/Chips.h"
#include "game/draw/DrawList.h"
#include "game/draw/EffectPictures.h"
#include "game/draw/Icons.h"
#include "game/draw/MapObjects.h"
#include "game/draw/MessageBar.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/Panels.h"
#include "game/draw/PictureSets.h"
#include "game/draw/ShelfMarks.h"
#include "game/draw/ShopFloor.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/SubForm.h"
#include "game/frame/ThingIcons.h"
#include "game/map/BuildMarks.h"
#include "game/map/CameraControl.h"
#include "game/map/GameForm.h"
#include "game/map/GameView.h"
#include "game/map/MapHud.h"
#include "graphics/context/Graphics.h"
#include "graphics/sprite/Seb.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/ItemUse.h"
#include "world/shop/Map.h"
#include "world/shop/Placing.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/ItemData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/ShelfData.h"
#include "world/time/GameClock.h"
#include "world/town/Store.h"

#include <algorithm>
#include <array>

namespace lumistra {

using namespace content;

namespace {

// Where objects are stacked, the first in the list stands for the place, the same one that the
// camera takes as its shelf.
Shelf* ShelfAtCursor(const Map& map) {
    const auto shelves = map.ShelvesAt(Camera::camera_address2);
    return shelves.empty() ? nullptr : shelves.front();
}

// By the time of the day; the lights of the shop burn as long as it is open.
void UpdateBrightness() {
    constexpr std::array INSIDE = {190, 255, 255, 190}, OUTSIDE = {255, 255, 120, 100}; // from GameClock::TIMEDAY_MONING on
    constexpr int DARK = 190, BRIGHT = 255;
    const int time = GameClock::nowTimeDay;
    const bool isOpen = GameClock::IsOpenStore();
    const int opening = UserData::GetInstance().company.figures_.opens;
    int inside = INSIDE.at(time);
    // The table has the morning dark inside, at 190; an open shop raises it to 255. The value
    // outside follows the table alone.
    if (time == GameClock::TIMEDAY_MONING && isOpen) inside = BRIGHT;
    // Noon is bright by the table, so a shop that opens later has to be darkened until its hour.
    // One that is closed after that hour keeps its light.
    if (time == GameClock::TIMEDAY_NOON && !isOpen && GameClock::timeDay_disp_hour < opening) inside = DARK;
    Camera::floorView_.inStoreAlpha_ = inside;
    Camera::floorView_.outStoreAlpha_ = OUTSIDE.at(time);
}

bool IsBlink(int count) {
    // Shown for counts 0 to 9, hidden for 10 to 19, and so on. A counter set to 0 therefore begins
    // with the shown half, which StepBuild uses after a turn.
    return count % 20 < 10;
}

} // namespace

// --- The world

void GameForm::DrawWorld(Graphics& g) {
    const Ref<Map>& map = apdat_->world.GetNowMap();
    if (!map) return;
    // Comes first because it sets the brightness in floorView_ for the picture that follows.
    UpdateBrightness();
    // The list is emptied, filled, sorted and drawn within one frame. Without the clearing, the
    // objects of the last frame would be drawn again; whatever is inserted must come before Zsort.
    DrawList::GetInstance().ClearZSortObjects();
    DrawShopFloor(g, *map);
    InsertPeopleAndItems(*map);
    // Shown only until the cursor has rested long enough, and drawn ahead of the sorted objects,
    // so that they cover it.
    if (GetState() == STATE_MAIN && udat_->camera.cursorCnt_ < Camera::CURSOR_MAX) DrawReach(g, *map);
    DrawList::GetInstance().Zsort();
    DrawZSortObjects(g);
    // Marks and hearts come after the sorted objects, so that nothing standing in front hides
    // them.
    for (const Ref<Shelf>& shelf : map->shelfList_) DrawShelfMarks(g, *shelf, *map);
    DrawHearts(g, *map);

    switch (GetState()) {
    case STATE_MAIN:
        DrawMapCursor(g, udat_->camera);
        if (Shelf* const shelf = ShelfAtCursor(*map); shelf && Placing::HasRange(shelf->GetShelfData()))
            DrawHeartGauge(g, *shelf);
        break;
    case STATE_BUILD:
        // The arrows and edge bars are drawn first, so that the object in hand and the cursor lie
        // on top.
        if (IsDraggingObject()) {
            DrawDragArrows(g, *map);
            DrawScrollingEdges(g);
        }
        DrawBuilding(g, *map);
        DrawMapCursor(g, udat_->camera);
        break;
    case STATE_ITEMUSE:
        if (map->IsInMap2(Camera::camera_address2)) DrawItemUse(g, *map);
        DrawMapCursor(g, udat_->camera);
        break;
    default: break;
    }
    // Effects are drawn last and in every state, over the cursor too.
    DrawMapEffects(g, apdat_->effects);
}

// Where people feel the object at the cursor, and which way it faces.
void GameForm::DrawReach(Graphics& g, const Map& map) {
    const Shelf* const shelf = ShelfAtCursor(map);
    if (!shelf) return;
    // Takes the range stored with the standing object, whereas DrawBuilding works it out for the
    // place at the cursor.
    for (const MiniNode* const node : shelf->effRangeList_)
        BuildMarks::Draw_selectRect(g, node->address2_, false, BuildMarks::RECTTYPE_INTEREST, true, stateCnt_);
    if (shelf->GetShelfData().Check(ShelfData::FLAG_JUDGE_DIFFICULT_PASSES))
        BuildMarks::Draw_buildArrow(g, BuildMarks::ToCamera(Camera::camera_address2), shelf->direct_, shelf->GetShelfData(),
                                    true);
}

// How many hearts it will throw, how full it is, and when it throws.
void GameForm::DrawHeartGauge(Graphics& g, Shelf& shelf) {
    constexpr int WIDTH = 31, ICON = 17; // with the gap beside it
    // The bar is 31 wide and begins 15 left of the center, so it lies evenly around it.
    const CameraPoint center = Camera::ConvertGlobalToCamera(shelf.GetCenterGPos()), bar = {center.x - 15, center.y - 39};
    const bool isFast = shelf.itemUseChageSpeedUpCnt_ > 0;
    const int hearts = shelf.GetHeartChargeValue(true), digits = isFast ? RESCOM_SEB_NUMBER09 : DARK_DIGITS;
    // Icon and number are centered as one group. With digits 6 wide, a value of 25 gives (12 + 17)
    // / 2 = 14: the icon starts 14 to the left and the number ends 14 to the right.
    const int half = (NumberDrawing::GetDigitSize(digits).width * NumberDrawing::GetFig(hearts) + ICON) / 2;
    const int color = shelf.GetHeartColorIndex();
    Icons::Draw_icon(g, center.x - half, center.y - 55, Icons::ICON_NOTE, color);
    NumberDrawing::DrawNumImage(g, digits, hearts, center.x + half, center.y - (isFast ? 52 : 51), 0, Graphics::ANCHOR_RIGHT);

    if (shelf.GetShelfData().Check(ShelfData::FLAG_STOCKSHELF)) {
        // The fill moves in steps of ten percent: a rate of 75 gives 7, drawn 7 * 3 - 1 = 20 wide,
        // and a full rack 29, which leaves a pixel at either side of the frame. At 0 the width
        // would be -1, so the fill is left out.
        const int tenths = shelf.GetStockRate() / 10;
        WindowDrawing::DrawComImage(g, RESCOM_IMG_GAME_ENERGYBAR, bar.x, bar.y + 1, {0, 0, WIDTH, 5});
        if (tenths > 0)
            WindowDrawing::DrawComImage(g, RESCOM_IMG_GAME_ENERGYBAR, bar.x + 1, bar.y + 2, {1, 5, tenths * 3 - 1, 3});
    }
    // The time since the last throw, brought to the width of the bar: halfway it is about 15
    // pixels. Unlike the stock, this line is drawn for racks and other objects alike.
    const int charged = RuleMath::RateConvert(shelf.throwHeart_.stateCount, 0, shelf.throwHeart_.endTime, 0, WIDTH);
    g.FillRect(bar.x, bar.y, charged, 1, Graphics::GetColorOfRGB(255, 84, 84));
}

// --- Building

namespace {

void DrawPreview(Graphics& g, const CameraPoint& at, const ShelfData& type, int direct) {
    // A kind without chip data has no picture and is passed over.
    if (const Ptr<MapchipData> chip = type.GetMapchipData()) DrawMapchip(g, at.x, at.y, direct, *chip);
}

// What is left of an object that can be placed only so often, or of the goods that the rack in hand will show.
void DrawRemaining(Graphics& g, const CameraPoint& at, const ShelfData& type) {
    const bool isCounted = type.Check(ShelfData::FLAG_SHELF_NUMBER);
    const Ptr<MapchipData> chip = type.GetMapchipData();
    // Objects that are neither counted nor meant to show goods get no number.
    if (!chip || (!isCounted && !type.IsDisplayShelfData())) return;
    const int goods = ShelfData::buildGoodsData ? ShelfData::buildGoodsData->haveNum_ : 0;
    // The object's own count comes first: a rack that can be placed only so often shows how many
    // racks are left, not how many goods. With no goods chosen the count is 0.
    const int count = isCounted ? type.haveNum_ : goods;
    // The size of the chip's first picture puts the number at its right side, so it ends 7 pixels
    // beyond the picture whatever the number of digits.
    const Rect size = PictureSets::GetInstance().resMapChip_->seb[chip->seb_]->GetBoundingRect(0);
    NumberDrawing::Draw_multiValue(g, at.x + size.Width + 7, at.y - size.Height + 28, count, DARK_DIGITS, Graphics::ANCHOR_RIGHT);
}

} // namespace

void GameForm::DrawBuilding(Graphics& g, Map& map) {
    const HalfTile place = Camera::camera_address2;
    const CameraPoint at = BuildMarks::ToCamera(place);
    const Ptr<ShelfData> type = Placing::GetObjectInHand();
    const int direct = ShelfData::buildMapchipDirect;
    // Drawn before the test of the cursor's place, because the line can still have tiles on the
    // map when the cursor has left it. DrawRoadLine tests each tile for itself.
    if (ShelfData::buildMode == ShelfData::TBMODE_B_ROAD2 && IsBlink(frame_)) DrawRoadLine(g, map);
    if (!map.IsInMap2(place)) return;

    switch (ShelfData::buildMode) {
    case ShelfData::TBMODE_B_TENANT:
    case ShelfData::TBMODE_M_TENANT2:
        if (!type) return;
        // Drawing also writes shared values here: both follow the object in hand only while it is
        // drawn with the cursor on the map.
        ShelfData::effect_pos = at;
        ShelfData::effect_direct = direct;
        BuildMarks::Draw_buildRect(g, at.x, at.y, type->mapchipPattern_, direct);
        // The range is worked out as if the object already stood here in this direction, so it
        // changes with each turn and each move of the cursor.
        for (const MiniNode* const node : ShelfData::GetEffRangeList(*type, direct, place, map))
            BuildMarks::Draw_selectRect(g, node->address2_, false, BuildMarks::RECTTYPE_INTEREST, false, stateCnt_);
        // The frame and the range stay visible all the time; only the arrow, the picture and the
        // number blink.
        if (!IsBlink(frame_)) return;
        BuildMarks::Draw_buildArrow(g, at, direct, *type);
        DrawPreview(g, at, *type, direct);
        // An object that is merely moved uses up nothing, so it gets no number.
        if (ShelfData::buildMode == ShelfData::TBMODE_B_TENANT) DrawRemaining(g, at, *type);
        return;
    case ShelfData::TBMODE_B_ROAD1:
        BuildMarks::Draw_buildRect(g, at.x, at.y, type->mapchipPattern_, direct);
        // A road is previewed in direction 0, whatever direction was last chosen for an object.
        if (IsBlink(frame_)) DrawPreview(g, at, *type, 0);
        return;
    case ShelfData::TBMODE_B_ROAD2:
        if (IsBlink(frame_)) BuildMarks::Draw_buildRect(g, at.x, at.y, type->mapchipPattern_, direct);
        return;
    // Falls through on purpose: the end of the line gets the same frame as a single removal.
    case ShelfData::TBMODE_D_ROAD2: BuildMarks::Draw_roadDestructLine(g, place, frame_); [[fallthrough]];
    case ShelfData::TBMODE_D_TENANT:
    case ShelfData::TBMODE_M_TENANT1:
        // Over an object the frame takes the object's own shape, elsewhere that of one tile.
        if (const Shelf* const shelf = ShelfAtCursor(map))
            BuildMarks::Draw_buildRect(g, *shelf);
        else
            BuildMarks::Draw_buildRect(g, at.x, at.y, ShelfData::MAPCHIPPATTERN_1MATH, 0);
        return;
    default: return;
    }
}

void GameForm::DrawRoadLine(Graphics& g, const Map& map) {
    // Each tile is tested alone, so of a line that leaves the map the part inside is still shown.
    for (const HalfTile& place : ShelfData::GetRoadLine(Camera::camera_address2))
        if (map.IsInMap2(place)) DrawPreview(g, BuildMarks::ToCamera(place), *Placing::GetSelectShelfData(), 0);
}

// Arrows around what is dragged, which soon fade.
void GameForm::DrawDragArrows(Graphics& g, const Map& map) {
    constexpr int SHOWN = 20, FADE = 20;
    constexpr std::array<CameraPoint, 4> ARROWS = {{{100, -10}, {100, 50}, {-20, 50}, {-22, -17}}};
    // Counts the frames as it draws. Full up to 20, then fading for 20 more: frame 30 gives 255 -
    // 127 = 128, and frame 40 gives 0.
    const int opacity = 255 - 255 * std::clamp(++touchBuildDragFrame_ - SHOWN, 0, FADE) / FADE;
    // The count has already gone up, so the arrows also age while the cursor is off the map.
    if (!map.IsInMap2(Camera::camera_address2) || opacity == 0) return;
    const CameraPoint tile = Camera::ConvertAddressToCamera(Camera::camera_address);
    g.PushRenderMode(Graphics::OP_ADD, opacity, 255 - opacity);
    // The index picks both the place and the picture of an arrow, so the order of ARROWS must
    // match that of the pictures.
    for (int i = 0; i < 4; ++i)
        WindowDrawing::DrawComSeb(g, tile.x + ARROWS[i].x, tile.y + ARROWS[i].y, RESCOM_SEB_TOUCH_ARROW, i);
    g.PopRenderMode();
}

// Bars at the edges where what is dragged scrolls the picture. Their arrows stand clear of the purse and the help line.
void GameForm::DrawScrollingEdges(Graphics& g) const {
    constexpr int ARROW = 20, PURSE = 48, HELP_LINE = 49;
    // The edges are given in units of the view but painted in pixels of the world. The scale is in
    // percent: at 200, the 24 units of an edge become 12 pixels.
    const auto inWorld = [this](int units) { return units * 100 / look_.scale_; };
    const int edge = inWorld(CameraControl::EDGE), width = look_.VIEW_W, bottom = look_.VIEW_H - inWorld(CameraControl::BAR),
              middleX = (width - ARROW) / 2, middleY = (bottom - ARROW) / 2;
    const CameraPoint touch = {inWorld(view_->lastTouchX), inWorld(view_->lastTouchY)};
    // The side, from 0 at the top clockwise to 3 at the left, picks the picture of both the bar
    // and its arrow.
    const auto draw = [&](int side, const Box& bar, int arrowX, int arrowY) {
        WindowDrawing::DrawSebScale(g, bar.x, bar.y, WindowDrawing::GetComSeb(RESCOM_SEB_TOUCH_SCR_BAR), side, bar.width,
                                    bar.height);
        WindowDrawing::DrawComSeb(g, arrowX, arrowY, RESCOM_SEB_TOUCH_SCR_ARW, side);
    };
    // These tests repeat those of TouchedEdges in pixels of the world; change both together, or a
    // bar would show where nothing scrolls. They don't exclude each other: in a corner two bars
    // appear, as the picture moves diagonally there.
    if (touch.y < edge) draw(0, {0, 0, width, edge}, middleX, inWorld(PURSE));
    if (touch.x > width - edge) draw(1, {width - edge, 0, edge, bottom}, width - ARROW - 2, middleY);
    if (touch.y > bottom - edge) draw(2, {0, bottom - edge, width, edge}, middleX, look_.VIEW_H - inWorld(HELP_LINE) - ARROW);
    if (touch.x < edge) draw(3, {0, 0, edge, bottom}, 2, middleY);
}

// --- Using an item

void GameForm::DrawItemUse(Graphics& g, const Map& map) {
    const ItemData& item = GetItemUseData();
    BuildMarks::Draw_selectRect(g, Camera::camera_address2, true);
    const bool isSale = item.useType_ == ItemData::USETYPE_SALE;
    // A sale is shown by its sign alone; other items mark every place that they would reach.
    if (!isSale)
        for (const HalfTile& place : ItemUse::GetItemUseEffAddressList(item)) {
            const CameraPoint at = BuildMarks::ToCamera(place);
            WindowDrawing::DrawComSeb(g, at.x + 20, at.y + 10, RESCOM_SEB_EFF_MISS, 0); // in its middle
        }
    // The frame and the marks above are steady; only the sign or the icon blinks.
    if (!IsBlink(stateCnt_)) return;
    if (isSale) {
        const Shelf* const shelf = ShelfAtCursor(map);
        // The sign turns with the object under it and takes direction 0 where none stands; the
        // direction also picks its offset.
        const int direct = shelf ? shelf->direct_ : 0;
        const CameraPoint at = BuildMarks::ToCamera(Camera::camera_address2);
        const CameraPoint sign = SALE_POS.at(direct);
        WindowDrawing::DrawComSeb(g, at.x + sign.x, at.y + sign.y, RESCOM_SEB_GAME_SALE, direct);
    } else {
        // The icon follows the exact position of the cursor, while the frame above jumps from tile
        // to tile.
        const CameraPoint cursor = Camera::ConvertScreenToCamera(Camera::camera_cursor_pos);
        DrawIconOf(g, cursor.x - 7, cursor.y - 17, item);
    }
}

// --- Over the world

void GameForm::DrawOverlay(Graphics& g) {
    const bool isTop = WindowDrawing::IsTopForm(*this);
    const int state = GetState();
    // The quota and the messages give way as soon as a window lies on top.
    if (state == STATE_MAIN && isTop) {
        MapHud::Draw_quota(g);
        // The place of the messages is measured from the bottom bar of this form, so they don't
        // cover it.
        DrawPopupMessages(g, apdat_->popups, BottomBar::GetOyBtmBar(BottomBar::BTMBAR_TYPE_POPUP, GameConstants::FORMID_GAME));
    } else if (state == STATE_BUILD || (state == STATE_ITEMUSE && isTop)) {
        // Help for building stays under an open window, whereas help for an item is hidden by one.
        DrawHelpMessage(g, ShelfData::tbmode_helpMsg, look_.VIEW_H - 21);
        if (state == STATE_BUILD) MapHud::Draw_buildCost(g, 0, 0, udat_->camera.nowMapIndex_);
    } else if (state == STATE_CHANGE_MAP) {
        DrawMapChoice(g, udat_->camera);
    }
    MapHud::Draw_topBar(g);
    MapHud::Draw_topBar2(g);
    // The bottom bar makes room while the research is being drawn.
    if (!udat_->research.Is_drawResearch()) MapHud::Draw_bottomBar(g, stateCnt_);
    if (state == STATE_CAPTURE) DrawCapturePrompt(g);
    DrawResearch(g, udat_->research);
    DrawRoulette(g, udat_->roulette);
    // Comes last, so that the fade covers the bars and everything else drawn before it.
    if (state == STATE_FADEOUT) SubForm::Draw_fadeOutBack(g);
}

} // namespace lumistra
