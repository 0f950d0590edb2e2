// The whole town: what stands there and how often, what it pays, how it shares the ground, what the next one costs.

#include "ContentIds.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/SubForm.h"
#include "game/map/GameView.h"
#include "graphics/screen/Canvas.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/tables/TownMapData.h"
#include "world/tables/TownTenantData.h"
#include "world/town/TownBuildings.h"

#include <algorithm>
#include <array>

namespace lumistra {

using namespace content;

namespace {

// The three pages show the same list of kinds and differ only in the last column and the
// explanation. Turning the page therefore keeps the place in the list.
class TownOverview : public SubForm {
    // COLUMNS and LINES are indexed by these, so a new page needs an entry in both, at the same
    // position. PAGES is their number.
    enum Pages { TAX, SHARE, COST, PAGES };
    static constexpr int VISIBLE = 8;
    // Made together with the window and kept, so the rows, the shares and the sum all come from
    // the same object.
    TownBuildings town_;

    int Count() const { return static_cast<int>(town_.Kinds().size()); }

    void Step() override {
        MoveCursor(page_, PAGES, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        // The limit is the number of places where the list can start. With 20 kinds there are 13,
        // and the last shows rows 12 to 19. A list shorter than the window keeps one place, so
        // that the limit never falls below 1.
        MoveCursor(scrollValue_, std::max(Count() - VISIBLE + 1, 1), Canvas::KEY_UP, Canvas::KEY_DOWN);
        if (IsDecided() || IsBack()) Close();
    }

    // The explanation below lifts the window.
    CameraPoint Origin(int viewWidth, int viewHeight) const override {
        constexpr int LIFT = 22;
        const CameraPoint origin = SubForm::Origin(viewWidth, viewHeight);
        return {origin.x, origin.y - LIFT};
    }
    void Paint(Graphics& g) override {
        static constexpr std::array<const char*, PAGES> COLUMNS = {"税収", "建設割合", "建設費"};
        WindowDrawing::DrawWindow2(
            g, 238, 197,
            LT("<0>全体 <1>/3", UserData::GetInstance().mayor.GetTownMapData().name_ + "\t" + std::to_string(page_ + 1)));
        Draw_titleBarArrow2(g, 190, 35);
        DrawLabel(g, "施設", 18, 50);
        DrawLabel(g, "軒数", 122, 50, SC_WINDOW_BLACK, CENTERED, 32);
        DrawLabel(g, COLUMNS[page_], 216, 50, SC_WINDOW_BLACK, RIGHT, 76);
        WindowDrawing::DrawBox3(g, 12, 64, 222, 196);
        for (const int x : {104, 137}) FillBox(g, x, 67, 1, 127, BOX_LINE);
        // Stops at the end of the list or after eight rows, whichever comes first. The rows lie 16
        // apart, from 68 to 180 at most.
        for (int row = 0; row < VISIBLE && scrollValue_ + row < Count(); ++row)
            PaintKind(g, town_.Kinds()[scrollValue_ + row], 68 + 16 * row);
        WindowDrawing::DrawVerticalScroll(g, 226, 64, 5, 133, scrollValue_, Count() - 1, VISIBLE, GameView::VALUE_SCROLL);
        DrawLabel(g, "合計税収", 130, 205, SC_WINDOW_WHITE, RIGHT);
        // The tax of the whole town, on each page and wherever the list is scrolled to.
        NumberDrawing::Draw_moneyBill(g, LIGHT_DIGITS, 216, 206, town_.GetMayorWindowTax(), 1, Graphics::ANCHOR_RIGHT);
        PaintExplanation(g);
        TouchAnywhere();
    }

    void PaintKind(Graphics& g, const TownBuildings::Kind& kind, int y) const {
        constexpr int RIGHT_END = 216, EDGE = Graphics::ANCHOR_RIGHT;
        DrawLabel(g, kind.tenant->name_, 17, y, SC_WINDOW_BLACK, LEFT, 86);
        // Name and number stay on all pages; only the column at the right depends on the page.
        NumberDrawing::DrawNumImage(g, DARK_DIGITS, kind.Count(), 132, y + 2, 0, EDGE);
        if (page_ == TAX)
            NumberDrawing::Draw_moneyBill(g, DARK_DIGITS, RIGHT_END, y + 2, kind.GetTax(), 1, EDGE);
        else if (page_ == COST)
            NumberDrawing::Draw_moneyBill(g, DARK_DIGITS, RIGHT_END, y + 2, kind.tenant->buildCost_, 1, EDGE);
        else
            PaintShare(g, kind, y);
    }
    // Roads take no part in it.
    void PaintShare(Graphics& g, const TownBuildings::Kind& kind, int y) const {
        constexpr int WHOLE = 100, BAR = 44, HEIGHT = 10, FILL_HEIGHT = 8;
        const bool isRoad = kind.tenant == TownTenantData::townTenantData_road;
        // Rounded down, so the shares may add up to less than 100: three kinds with one building
        // each get 33 apiece. A town of nothing but roads has no whole to divide by, which the
        // test for 0 catches.
        const int all = town_.CountWithoutRoads(), share = isRoad || all == 0 ? 0 : WHOLE * kind.Count() / all;
        WindowDrawing::DrawComImage(g, RESCOM_IMG_COUNTRYPOINTBAR, 142, y + 1, {0, 0, BAR, HEIGHT});
        // The filling has a pixel of frame at either side, so 42 of the 44 are left for it, and a
        // share of 50 fills 21. Nothing is drawn when the width comes to 0.
        if (const int filled = RuleMath::RateConvert(share, 0, WHOLE, 0, BAR - 2); filled > 0)
            WindowDrawing::DrawComImage(g, RESCOM_IMG_COUNTRYPOINTBAR, 143, y + 2, {1, HEIGHT, filled, FILL_HEIGHT});
        // A dash instead of a percentage, because roads are not counted in the whole.
        if (isRoad)
            DrawLabel(g, "--", 216, y, SC_WINDOW_BLACK, RIGHT);
        else
            NumberDrawing::Draw_parsent(g, 216, y + 2, share, DARK_DIGITS, Graphics::ANCHOR_RIGHT);
    }

    void PaintExplanation(Graphics& g) const {
        // In the order of Pages, a heading and two lines for each.
        static constexpr std::array<std::array<const char*, 3>, PAGES> LINES = {{
            {"税収について", "毎年1回街の施設から集められます。", "街に建物がたつ時に自動で消費されます。"},
            {"建設割合について", "街にどの施設が建つかに影響します。", "政策や周りの施設によって変化します。"},
            {"建設費について", "施設が自動で建つ際に消費される税収分です。", "予算が足りないと建設が止まってしまいます。"},
        }};
        constexpr int TOP = 223, LARGE = 9, WIDTH = 215;
        DrawPanel(g, 8, TOP, 223, 37, 0xB4B4B4, 0x472626);
        int y = TOP + 3;
        for (const char* line : LINES[page_]) {
            // Each line is fitted on its own, so a long one may be smaller than its neighbours.
            // The distance of 11 stays the same.
            DrawString_colorAndFontSize(g, line, 13, y, SC_WINDOW_WHITE, Get_strFitLen_fontSize(g, line, LARGE, WIDTH), LEFT);
            y += 11;
        }
    }
};

} // namespace

MAKE_SCREEN(TownOverview)

} // namespace lumistra
