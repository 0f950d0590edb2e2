// The picture of the build window. Unlike other windows it grows with the view.

#include "game/build/BuildWindow.h"

#include "ContentIds.h"
#include "app/ResourceManager.h"
#include "game/draw/BottomBar.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/PictureSets.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/DimView.h"
#include "game/map/BuildMarks.h"
#include "game/map/GameView.h"
#include "game/map/MapHud.h"
#include "graphics/image/Image.h"
#include "input/surface/TouchOption.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/shop/Map.h"
#include "world/shop/Placing.h"
#include "world/tables/GoodsData.h"
#include "world/tables/ShelfData.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

using namespace content;

namespace {

// Paints the build window in one pass and registers its touch areas while doing so. Paint asks
// GetLayout for the panel's corner and its scale per axis, and hands this Layout to the helpers,
// which turn units of the least size into pixels. Cells are drawn from the open tab's list,
// starting at the scrolled row, and an entry there is either an object or one of the tools for
// moving and removing. The selection decides which cell shows goods and cost, and what the bar at
// the bottom names. Later drawing covers earlier drawing, so the order of calls in Paint matters.
constexpr std::array<const char*, BuildWindow::TABS> TAB_NAMES = {"基本", "店内", "共通", "壁掛", "屋外"};
constexpr int EDGE = 0x70655F, GROUND = 0xFFB791, CELL_EDGE = 0xFFD785, CELL = 0xFEF9FA;
// The tabs, in units of the least size. On their left stands the name of the open one.
constexpr int TABS_X = 2, TABS_Y = 2, TAB_NAME = 32, TAB_WIDTH = 28, FIRST_TAB = TABS_X + TAB_NAME;
constexpr int TOOL_WIDTH = 80, TOOL_HEIGHT = 49; // of their pictures
// The grid, in units of the least size. Neighbours share the line between them.
constexpr int CELL_WIDTH = 84, CELL_HEIGHT = 53;

// The step is one less than the width: column 0 covers 2 to 85, and column 1 starts at 85, on the
// same line.
int CellX(int column) {
    return 2 + (CELL_WIDTH - 1) * column;
}
// The row is counted from the top of the visible part, so callers subtract scrollValue_ first. The
// third row starts at 21 + 2 * 52 = 125 and ends at 178, the panel's height in Paint.
int CellY(int visibleRow) {
    return 21 + (CELL_HEIGHT - 1) * visibleRow;
}

const ResourceManager& Pictures() {
    return *PictureSets::GetInstance().resComBuild_;
}
void DrawPart(Graphics& g, int seb, int frame, int x, int y, int width, int height) {
    WindowDrawing::DrawSebScale(g, x, y, Pictures().seb[seb], frame, width, height);
}

// Half a picture, and its mirror image. A flipped picture ends at x plus its own width, however wide it is drawn.
void DrawMirrored(Graphics& g, int image, const Box& area) {
    const Ptr<Image> half = Pictures().GetImage(image);
    // The right half gets what the left one leaves, so an odd width shows no gap: 81 becomes 40
    // and 41.
    const int width = half->Width(), height = half->Height(), drawn = area.width / 2;
    const auto draw = [&](int x, int drawnWidth) {
        g.DrawScaledImage(half, x, area.y, drawnWidth, area.height, 0, 0, width, height);
    };
    draw(area.x, drawn);
    g.SetFlipMode(Graphics::FLIP_HORIZONTAL);
    // The x passed in is reckoned from the picture's own width. For an area from 10 to 90 and a
    // picture 30 wide it is 60, and the picture ends at 60 + 30 = 90.
    draw(area.x + area.width - width, area.width - drawn);
    // The flip mode stays set on g, so without this line whatever is drawn next would be mirrored
    // too.
    g.SetFlipMode(Graphics::FLIP_NONE);
}

struct GoodsCount {
    int listed = 0, inStock = 0;
};
// Walks the whole goods table on each call. A kind counts as listed if it has been found, belongs
// to the same set type as the object and may appear in this form of shop; inStock can therefore
// never exceed listed.
GoodsCount CountGoods(const ShelfData& object, const StoreFormData& shopForm) {
    GoodsCount count;
    for (const GoodsData& goods : AppData::GetInstance().tables.goodsData_) {
        if (goods.state_ != GoodsData::STATE_FINDED || goods.setGoodsType_ != object.setGoodsType_) continue;
        if (!GoodsData::IsCanAppear(shopForm, object, goods)) continue;
        ++count.listed;
        // The comparison adds 0 or 1, so this counts kinds and not pieces: a kind with 12 pieces
        // adds 1.
        count.inStock += goods.haveNum_ > 0;
    }
    return count;
}

} // namespace

// Centres the panel and scales both axes separately, so a wide, low view stretches it in width
// alone. A width of 260 gives 100 * 192 / 172 = 111 percent and a left edge of 130 - 95 = 35.
BuildWindow::Layout BuildWindow::GetLayout() {
    // The room that a view of 240 x 240 leaves between these margins; the panel itself reaches a little further.
    constexpr int ROOM_WIDTH = 172, ROOM_HEIGHT = 158, BESIDE = 68, AROUND = 82;
    constexpr int LARGEST = 130; // percent
    GameView& view = *GameView::GetInstance();
    const int width = view.GetGameWidth(), height = view.GetGameHeight();
    // The lower bound keeps the panel at its least size in views under 240, where it then eats
    // into the margins. A width of 300 would give 134 and is held at 130.
    const int scaleX = std::clamp(100 * (width - BESIDE) / ROOM_WIDTH, 100, LARGEST),
              scaleY = std::clamp(100 * (height - AROUND) / ROOM_HEIGHT, 100, LARGEST);
    // Dividing by 200 takes the percentage and the half in one step, which rounds just once.
    return {width / 2 - ROOM_WIDTH * scaleX / 200, height / 2 - ROOM_HEIGHT * scaleY / 200, scaleX, scaleY};
}

void BuildWindow::Paint(Graphics& g) {
    // While the first tab has no entries nothing is drawn, and no touch area is registered either.
    if (tabs_[0].empty()) return;
    constexpr int WIDTH = 177, HEIGHT = 178;
    constexpr int FINGER_X = 80, FINGER_Y = 26; // from the cell's corner
    constexpr int BAR_X = 171, BAR_Y = 22, BAR_WIDTH = 3, BAR_HEIGHT = 156;
    const Layout at = GetLayout();
    // scrollValue_ counts rows, cell numbers run through the whole list; hence the factor.
    const int cells = static_cast<int>(Cells().size()), first = scrollValue_ * COLUMNS;
    DrawPanel(g, at.left, at.top, at.Width(WIDTH), at.Height(HEIGHT), EDGE, GROUND);
    // The upper end is cut at the list's size, as PaintCell reads the list at this index without
    // checking it.
    for (int cell = first; cell < std::min(first + COLUMNS * ROWS, cells); ++cell) PaintCell(g, at, cell);
    WindowDrawing::DrawVerticalScroll_2line(g, at.X(BAR_X), at.Y(BAR_Y), BAR_WIDTH, at.Height(BAR_HEIGHT), scrollValue_,
                                            cells / COLUMNS, ROWS, GameView::VALUE_SELECT);
    // select_ also counts through the whole list, so the selected cell may be scrolled out of
    // sight; then there is no finger.
    if (const int row = select_ / COLUMNS - scrollValue_; row >= 0 && row < ROWS)
        DrawFinger(g, at.X(CellX(select_ % COLUMNS) + FINGER_X), at.Y(CellY(row) + FINGER_Y));
    PaintTabs(g, at);
    PaintName(g);
    constexpr int PANEL = 84, SLIDE = 4;
    // The cost panel slides in from the left edge: at frame2_ 0 it lies 84 to the left, out of
    // view, and at 4 it has reached its place.
    MapHud::Draw_buildCost(g, RuleMath::RateConvert(frame2_, 0, SLIDE, -PANEL, 0), 0, shopIndex_);
    PaintShopNumber(g, at);
    PaintNewMarks(g, at); // the first one reaches into the shop's number
}

// --- Tabs

void BuildWindow::PaintTabs(Graphics& g, const Layout& at) const {
    // Tab n starts at 34 + 28 * n, so the fifth ends at 174, just inside the panel's 177.
    constexpr int HEIGHT = 18, ICON = 18;
    const int y = at.Y(TABS_Y), height = at.Height(HEIGHT), width = at.Width(TAB_WIDTH);
    // Only the middle of the name's picture is stretched.
    WindowDrawing::Draw_extendImg_yoko(g, (*Pictures().img)[RESCOMSP_IMG_BUILD_TAB], at.X(TABS_X), y, at.Width(TAB_NAME),
                                       {0, 0, 2, HEIGHT}, {2, 0, 27, HEIGHT}, {29, 0, 2, HEIGHT});
    DrawLabel(g, TAB_NAMES[page_], at.X(TABS_X + TAB_NAME / 2), y + height / 2 - 6, SC_WINDOW_WHITE, CENTERED, TAB_NAME - 8);
    for (int tab = 0; tab < TABS; ++tab) {
        const int x = at.X(FIRST_TAB + TAB_WIDTH * tab);
        DrawPart(g, RESCOMSP_SEB_BUILD_TAB, tab == page_ ? 0 : 1, x, y, width, height);
        // The icon keeps its 18 pixels however wide the tab gets, and half the remaining room goes
        // on either side: 5 for a tab of 28.
        Icons::Draw_icon(g, x + (width - ICON) / 2, y + (height - ICON) / 2, Icons::ICON_BUILD_TAB, tab);
        // The kind of value and the tab's number travel in one integer, so the number must fit
        // into the bits that the constant leaves free.
        GameView::AddTouch(g, GameView::ID_DLGSEL, x, y, width, height, GameView::VALUE_BUILDCATEGORY | tab,
                           TouchOption::Create()->Margin(20, 20, 30, 0));
    }
    constexpr int INSET = 2;
    const int x = at.X(FIRST_TAB + TAB_WIDTH * page_);
    DrawSideArrows(g, x + INSET, x + width - INSET, y + height / 2);
}

void BuildWindow::PaintNewMarks(Graphics& g, const Layout& at) const {
    // The small offsets are added after scaling and stay the same number of pixels in any view.
    // The mark sticks out 8 above the tab.
    for (int tab = 0; tab < TABS; ++tab)
        if (ShelfData::IsExistNewAll(tab)) Draw_newMark(g, at.X(FIRST_TAB + TAB_WIDTH * tab) + 2, at.Y(TABS_Y) - 8);
}

// --- Cells

void BuildWindow::PaintCell(Graphics& g, const Layout& at, int cell) const {
    // cell is the index in the whole list. The column comes from the remainder, the row from the
    // quotient less the rows scrolled away.
    const int x = at.X(CellX(cell % COLUMNS)), y = at.Y(CellY(cell / COLUMNS - scrollValue_)), width = at.Width(CELL_WIDTH),
              height = at.Height(CELL_HEIGHT);
    const bool isSelected = cell == select_;
    DrawPanel(g, x, y, width - 1, height - 1, CELL_EDGE, CELL);
    DrawMirrored(g, isSelected ? RESCOMSP_IMG_BUILD_BACK01 : RESCOMSP_IMG_BUILD_BACK00, {x + 1, y + 1, width - 2, height - 2});
    // The value carries the index in the list and not the place on the screen, so it means the
    // same entry whatever the scroll position.
    GameView::AddTouch(g, GameView::ID_SLIST_2LINE, x, y, width, height, GameView::VALUE_SELECT | cell,
                       TouchOption::Create(TouchOption::FLAG_MARKER)->Margin(30, 30, 0, 0));

    // The tools have fixed picture sizes and are centred in the scaled cell. Their entries are
    // compared before ObjectOf is asked, which is reached for real objects alone; an empty entry
    // keeps the bare background.
    const int toolX = x + (width - TOOL_WIDTH) / 2, toolY = y + (height - TOOL_HEIGHT) / 2, entry = Cells()[cell];
    // The frame counter is passed on for the selected cell alone; in other cells the mark stands
    // still at frame 0.
    if (entry == ShelfData::TENANTID_DESTRUCT)
        BuildMarks::Draw_buildRect(g, toolX + 20, toolY + 20, ShelfData::MAPCHIPPATTERN_1MATH, 0, true, isSelected ? frame2_ : 0);
    else if (entry == ShelfData::TENANTID_MOVE)
        g.DrawImage(Pictures().GetImage(RESCOMSP_IMG_MOVETENANT), toolX, toolY);
    else if (IsObject(entry))
        PaintObject(g, ObjectOf(entry), {x + 2, y + 2, width - 4, height - 4}, isSelected);
}

void BuildWindow::PaintObject(Graphics& g, const ShelfData& object, const Box& picture, bool isSelected) const {
    // A locked object ends here: it shows its unlock price, but no kind, number, goods or shade.
    if (IsLocked(object)) {
        PaintLocked(g, object, picture);
        if (object.new_) Draw_newMark(g, picture.x, picture.y + 2);
        return;
    }
    const int right = picture.Right(), bottom = picture.Bottom();
    DrawObject(g, object, picture.x, picture.y, picture.width, picture.height);
    if (isSelected && object.IsDisplayShelfData()) PaintGoods(g, object, picture);
    PaintKind(g, object, picture);
    // The mark stands for a new object as well as for new goods that fit on an old one.
    if (object.new_ || ShelfData::IsExistGoodsNew(object, Shop()->store_->GetStoreFormData()))
        Draw_newMark(g, picture.x, picture.y + 14); // between its kind and its cost
    if (object.Check(ShelfData::FLAG_SHELF_NUMBER))
        NumberDrawing::Draw_multiValue(g, right - 2, bottom - 9, object.haveNum_, PriceDigits(object.haveNum_ > 0, true),
                                       Graphics::ANCHOR_RIGHT);
    if (isSelected && object.buildCostPt_ > 0) {
        // With the picture's bottom at 100 the goods strip starts at 87, so the cost goes to 76
        // there and to 88 on objects without a strip.
        const int y = bottom - (object.IsDisplayShelfData() ? 24 : 12); // above its goods
        WindowDrawing::DrawComImage(g, RESCOM_IMG_BUILD_COST, picture.x + 1, y);
        NumberDrawing::DrawNumImage(g, PriceDigits(Placing::HasRoomFor(*Shop(), object), true), object.buildCostPt_,
                                    picture.x + 15, y + 2);
    }
    constexpr int SHADE = 100;
    // Drawn last, to darken all that was painted on the picture before. The setting is asked
    // first, which saves IsOutOfReach its walk through the goods when it is off.
    if (apdat_->system.HasFinePictures() && IsOutOfReach(object))
        DimBox(g, picture.x, picture.y, picture.width, picture.height, SHADE);
}

// On the left what it is good for, on the right where it stands, unless that is the shop itself.
void BuildWindow::PaintKind(Graphics& g, const ShelfData& object, const Box& picture) {
    constexpr int ICON = 16;
    // Counts the icons drawn, so unused negative places leave no gap: -1, 5, 7 puts 5 at the left
    // edge and 7 at 16 beside it. An object with a range shows its note icon instead of these.
    int icons = 0;
    if (object.effRangeValue_ > 0)
        Icons::Draw_icon(g, picture.x, picture.y, Icons::ICON_NOTE, object.noteChargeType_);
    else
        for (const int icon : object.setIcon_)
            if (icon >= 0) Icons::Draw_icon(g, picture.x + ICON * icons++, picture.y, Icons::ICON_BUILD, icon);
    // The backyard has frame 1; any other place outside the shop has frame 0.
    if (object.setPlace_ != ShelfData::SETPLACE_INSTORE)
        WindowDrawing::DrawSeb(g, picture.Right() - 14, picture.y, Pictures().seb[RESCOMSP_SEB_WINOBJ_BUILD00],
                               (*Pictures().img)[RESCOMSP_IMG_WINOBJ_BUILD00],
                               object.setPlace_ == ShelfData::SETPLACE_BACKYARD ? 1 : 0);
}

void BuildWindow::PaintLocked(Graphics& g, const ShelfData& object, const Box& picture) {
    WindowDrawing::Draw_gradation(g, picture.x, picture.y, picture.width, picture.height, 0x225669, 0x90A9B4);
    const int middle = picture.x + picture.width / 2, y = picture.y + picture.height / 2;
    WindowDrawing::DrawComImage(g, RESCOM_IMG_KEY, middle - 7, y - 15);
    NumberDrawing::Draw_moneyBill(g, PriceDigits(AppData::GetInstance().save.ChPayMoney(object.unlockCost_), true), middle + 34,
                                  y + 9, object.unlockCost_, 1, Graphics::ANCHOR_RIGHT);
}

// How many kinds of goods fit on it, and how many of these are in stock.
void BuildWindow::PaintGoods(Graphics& g, const ShelfData& object, const Box& picture) const {
    constexpr int WIDTH = 74, HEIGHT = 12;
    // The strip isn't scaled. The picture is at least 84 - 4 = 80 wide, which leaves 5 pixels to
    // the left of the strip's 74.
    const int x = picture.x + picture.width - WIDTH - 1, y = picture.y + picture.height - HEIGHT - 1;
    DrawPanel(g, x, y, WIDTH, HEIGHT, 0x945B1B, 0x492C0E);
    DrawLabel(g, "商品", x + 2, y + 1, SC_WINDOW_WHITE, LEFT, 23);
    const GoodsCount count = CountGoods(object, Shop()->store_->GetStoreFormData());
    NumberDrawing::Draw_divValue(g, x + WIDTH - 2, y + 1, count.inStock, count.listed, PriceDigits(count.inStock > 0, true),
                                 Graphics::ANCHOR_RIGHT);
}

bool BuildWindow::IsOutOfReach(const ShelfData& object) const {
    // The cheap tests come first; the goods table is walked just for display shelves that could be
    // paid for and are still to be had. A shelf for which no goods are listed counts 0 in stock
    // and so is out of reach too.
    if (!AppData::GetInstance().save.ChPayMoney(object.buildCost_) || HasNoneLeft(object)) return true;
    return object.IsDisplayShelfData() && CountGoods(object, Shop()->store_->GetStoreFormData()).inStock == 0;
}

// --- Around the window

void BuildWindow::PaintName(Graphics& g) const {
    AppData& game = AppData::GetInstance();
    const int left = GameView::GetSideSoftWidth(), right = view_->GetGameWidth() - left, bottom = view_->GetGameHeight(),
              y = bottom - 15, entry = Selected();
    BottomBar::Draw_bar(g, left, right, bottom);
    if (Jp()) DrawLabel(g, "名前", left + 9, y, SC_WINDOW_WHITE);
    // An empty cell leaves the bar without name and price. The lines below rely on this, for they
    // take what is no object to be a tool.
    if (entry == EMPTY) return;
    // Null for the two tools, which have no row in the table; the name and the lock test both
    // check for it.
    const Ptr<const ShelfData> object = IsObject(entry) ? &ObjectOf(entry) : nullptr;
    const bool isLocked = object && IsLocked(*object);
    const std::string name = object ? object->name_ : entry == ShelfData::TENANTID_MOVE ? "設備の移動" : "撤去";
    const int nameX = left + (Jp() ? 39 : 9);
    // The name's room ends at right - 100, ahead of the key at right - 92 and the word for the
    // cost at right - 96.
    DrawLabel(g, name, nameX, y, SC_WINDOW_WHITE, LEFT, right - 100 - nameX);
    if (isLocked)
        WindowDrawing::DrawComImage(g, RESCOM_IMG_KEY, right - 92, bottom - 18);
    else
        DrawLabel(g, "費用", right - 96, y, SC_WINDOW_WHITE);
    const std::int64_t price = PriceOf(entry);
    NumberDrawing::Draw_moneyBill(g, PriceDigits(price == 0 || game.save.ChPayMoney(price), true), right - 7, bottom - 14, price,
                                  1, Graphics::ANCHOR_RIGHT);
}

// A touch lists the next shop.
void BuildWindow::PaintShopNumber(Graphics& g, const Layout& at) const {
    constexpr int WIDTH = 60, HEIGHT = 18, HOP = 4, ALPHA = 220;
    // hop_ is the time left, so HOP_TIME - hop_ is the time gone by along the curve, which lifts
    // the sign by up to 4.
    const int x = at.left, y = at.top - HEIGHT - ToInt(RuleMath::GetParabolaValue(HOP, HOP_TIME, HOP_TIME - hop_));
    // The two weights add up to 255, here 220 and 35. The plain mode must be restored before the
    // panel is drawn, or it would be blended as well.
    g.SetRenderMode(Graphics::OP_ADD, ALPHA, 255 - ALPHA);
    OutlineBox(g, x, y, WIDTH, HEIGHT, 0xFFA400);
    g.SetRenderMode();
    DrawPanel(g, x + 1, y + 1, WIDTH - 2, HEIGHT - 2, 0xFFCE10, 0xFFFFA0);
    WindowDrawing::DrawComImage(g, RESCOM_IMG_CHMAP_OBJ01, x + 4, y + 3);
    const int number = shopIndex_ + 1;
    if (WindowDrawing::IsJapaneseStyle()) {
        NumberDrawing::DrawNumImage(g, RESCOM_SEB_NUMBER03, number, x + 23, y + 5);
        WindowDrawing::DrawComSeb(g, x + 32, y + 4, RESCOM_SEB_CHMAP_STR, 1);
    } else {
        NumberDrawing::Draw_storeNumber1(g, x + 26, y + 4, RESCOM_SEB_NUMBER03, number);
    }
    // After the last shop comes the first: with three shops 0, 1, 2 lead to 1, 2, 0, and a single
    // shop leads to itself. The remainder needs at least one shop in maps_.
    const int next = (shopIndex_ + 1) % static_cast<int>(AppData::GetInstance().world.maps_.size());
    GameView::AddTouch(g, GameView::ID_KEYCLICK, x, y, WIDTH + 1, HEIGHT + 1, GameView::VALUE_BUILDWINDOW_MAPINDEX | next,
                       TouchOption::Create()->Margin(5, 0, 15, -2));
}

} // namespace lumistra
