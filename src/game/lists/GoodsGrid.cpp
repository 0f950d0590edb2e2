/*
 * Lets the player choose goods from a scrolling grid of cells. Fill collects the ids of the goods
 * that form and rack allow, and Step pads them with EMPTY to full rows, moves select_ by the keys
 * and passes a decision on. Paint draws the window, the visible cells and the finger. They share
 * cells_, whose ids GoodsAt turns into goods, and scrollValue_, which counts rows here, not cells.
 * A cell is an index into cells_, in select_ as well as in the touch areas.
 */
#include "game/lists/GoodsGrid.h"

#include "ContentIds.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/ThingIcons.h"
#include "game/map/GameView.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/TouchOption.h"
#include "world/AppData.h"
#include "world/shop/Map.h"
#include "world/tables/GoodsData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr int CELL = 31;

// Cells are 31 wide and 34 apart, which leaves a gap of 3: column 0 covers 16 to 46, column 1
// begins at 50.
int CellX(int column) {
    return 16 + 34 * column;
}
int CellY(int visibleRow) {
    return 58 + 35 * visibleRow;
}

// The first one of this form, or else the present one.
Ref<Map> ShopOf(const StoreFormData& form) {
    const World& world = AppData::GetInstance().world;
    const auto hasForm = [&form](const Ref<Map>& map) { return map->store_->GetStoreFormData().id_ == form.id_; };
    const auto found = std::ranges::find_if(world.maps_, hasForm);
    return found == world.maps_.end() ? world.GetNowMap() : *found;
}

} // namespace

GoodsGrid::GoodsGrid(StoreFormData& form, const Ref<Map>& shop) : form_(&form), shop_(shop ? shop : ShopOf(form)) {}

void GoodsGrid::Fill(Ptr<const ShelfData> rack) {
    cells_.clear();
    for (const GoodsData& goods : AppData::GetInstance().tables.goodsData_) {
        // With a rack the type of goods has to match as well; without one the form alone decides.
        const bool canAppear = rack ? GoodsData::IsCanAppear(*form_, *rack, goods) && goods.setGoodsType_ == rack->setGoodsType_
                                    : GoodsData::IsCanAppear(*form_, goods);
        if (canAppear && IsListed(goods)) cells_.push_back(goods.id_);
    }
}

Ptr<GoodsData> GoodsGrid::GoodsAt(int cell) const {
    if (cell < 0 || cell >= static_cast<int>(cells_.size())) return nullptr;
    const int id = cells_[cell];
    // The id serves as index, so goods have to stand in the table at the place of their id.
    return id == EMPTY ? nullptr : Ptr<GoodsData>(&AppData::GetInstance().tables.goodsData_[id]);
}

bool GoodsGrid::IsListed(const GoodsData& goods) const {
    return goods.state_ == GoodsData::STATE_FINDED;
}
bool GoodsGrid::IsDimmed(const GoodsData& goods) const {
    return goods.haveNum_ == 0;
}
bool GoodsGrid::IsNew(const GoodsData& goods) const {
    return goods.new_;
}
int GoodsGrid::TouchId() const {
    return GameView::ID_SLIST_6LINE;
}

void GoodsGrid::Back() {
    GoodsData::DeleteNewMark();
    Close();
}

// --- Keys

void GoodsGrid::KeepRowVisible() {
    KeepVisible(select_ / COLUMNS, ROWS);
}

void GoodsGrid::Step() {
    // Not in Fill, after which a list without goods is empty.
    while (cells_.size() < COLUMNS * ROWS || cells_.size() % COLUMNS != 0) cells_.push_back(EMPTY);
    // At least one full view after the padding, so count - 1 is a valid upper bound even when Fill
    // found nothing.
    const int count = static_cast<int>(cells_.size());
    select_ = std::clamp(select_, 0, count - 1);
    // Needed before the keys too, as the clamp may have moved select_ after a new Fill.
    KeepRowVisible();
    if (Follow()) return;
    MoveUpAndDown(count, COLUMNS);
    // Gets the number of all cells, not of one row, as its range.
    MoveCursor(select_, count, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
    KeepRowVisible();
    if (IsDecided())
        Decide(Selected());
    else if (IsBack())
        Back();
}

// --- Picture

void GoodsGrid::Paint(Graphics& g) {
    WindowDrawing::DrawWindow2_dialog(g, 238, 197, Title());
    // The division is exact once Step has filled up the last row.
    WindowDrawing::DrawVerticalScroll_6line(g, 226, 52, 5, 112, scrollValue_, static_cast<int>(cells_.size()) / COLUMNS, ROWS,
                                            GameView::VALUE_SELECT);
    // Frames one inside the other: each begins one pixel further in and is two smaller, 210, 208
    // and 206 wide.
    OutlineBox(g, 12, 53, 210, 111, 0xEBF0F9);
    OutlineBox(g, 13, 54, 208, 109, 0xFBFCFE);
    OutlineBox(g, 14, 55, 206, 107, 0xF5F7FC);
    FillBox(g, 15, 56, 205, 106, 0xFBFCFE);
    PaintCells(g);
    PaintPanel(g);
}

void GoodsGrid::PaintCells(Graphics& g) const {
    const int first = scrollValue_ * COLUMNS;
    // The second condition matters while cells_ is shorter than a view, as it can be between Fill
    // and Step.
    for (int k = 0; k < COLUMNS * ROWS && first + k < static_cast<int>(cells_.size()); ++k)
        PaintCell(g, first + k, CellX(k % COLUMNS), CellY(k / COLUMNS));
    // A drag can take the selected row out of view, and then there is no finger. It comes after
    // the cells so that none is painted over it.
    const int row = select_ / COLUMNS - scrollValue_;
    if (row >= 0 && row < ROWS) DrawFinger(g, CellX(select_ % COLUMNS) + CELL + 2, CellY(row) + CELL / 2);
}

void GoodsGrid::PaintCell(Graphics& g, int cell, int x, int y) const {
    const Ptr<GoodsData> goods = GoodsAt(cell);
    OutlineBox(g, x, y, CELL, CELL, goods ? 0xC4CDDD : 0x7A808A);
    // Asked first, so a selected cell looks the same whether it is empty, dimmed or neither.
    if (cell == select_) {
        FillBox(g, x + 1, y + 1, 30, 30, SC_WINDOW_SELECT);
    } else if (!goods) {
        OutlineBox(g, x + 1, y + 1, 29, 29, 0x989B9F);
        FillBox(g, x + 2, y + 2, 28, 28, 0x8C9199);
    } else {
        OutlineBox(g, x + 1, y + 1, 29, 29, 0xF4F8FF);
        FillBox(g, x + 2, y + 2, 28, 28, IsDimmed(*goods) ? 0xB6BCC8 : 0xE0E8F6);
    }
    // Registered before the return below, so that empty cells can be touched too. The index shares
    // one number with VALUE_SELECT and must not reach into its bits.
    GameView::AddTouch(g, TouchId(), x + 1, y + 1, CELL, CELL, GameView::VALUE_SELECT | cell,
                       TouchOption::Create(TouchFlags())->Margin(5, 5, 5, 5));
    if (!goods) return;

    // A negative mark means none.
    if (const int mark = ContestMark(*goods); mark >= 0) Icons::Draw_icon(g, x, y + 1, Icons::ICON_SIGN01, mark);
    if (goods->state_ == GoodsData::STATE_FINDED) {
        DrawIconOf(g, x + 8, y + 8, *goods);
        // Red takes both the style and a stock of 0; in the other style with counts a 0 stays
        // dark.
        const bool isMissing = Counts() == CountStyle::RedWithoutStock && goods->haveNum_ == 0;
        if (Counts() != CountStyle::None)
            NumberDrawing::Draw_multiValue(g, x + 32, y, goods->haveNum_, isMissing ? RED_DIGITS : DARK_DIGITS, RIGHT);
    } else {
        Icons::Draw_icon(g, x + 8, y + 8, Icons::ICON_TROPHY, 0);
    }
    NumberDrawing::DrawNumImage(g, content::RESCOM_SEB_NUMBER20, "<=", x + 2, y + 24); // "Lv"
    NumberDrawing::DrawNumImage(g, content::RESCOM_SEB_NUMBER20, goods->lv_, x + 30, y + 24, 0, RIGHT);
    if (IsNew(*goods)) Draw_newMark(g, x + 4, y + 23);
}

} // namespace lumistra
