// Which building is to be brought into town. The town then asks for the plot, and a chance that grows with mayor and town decides
// whether it comes.

#include "ContentIds.h"
#include "EventIds.h"
#include "app/ResourceManager.h"
#include "core/Box.h"
#include "game/build/BuildWindows.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/PictureSets.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/DimView.h"
#include "game/frame/Screens.h"
#include "game/lists/ListWindow.h"
#include "game/map/GameForm.h"
#include "game/map/TownForm.h"
#include "graphics/image/Image.h"
#include "input/surface/TouchOption.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/TownTenantData.h"

#include <algorithm>
#include <vector>

namespace lumistra {

using namespace content;

namespace {

// Shows the buildings on offer and starts the placing of the chosen one. SetUp gathers them from
// the tenant table and pads the list with null rows; Decide and PaintRow then look up the same
// vector by row number, so both have to check for null. A decision stores the tenant and the build
// mode in static state and leaves for the town map, where the building goes on. The price is asked
// for in painting as well as in Decide, so ChPayMoney has to remain a mere question.
constexpr int ROW_X = 36, ROW_WIDTH = 166, ROW_HEIGHT = 52, VISIBLE_ROWS = 3;

// Behind the picture of a building.
struct Sky {
    int top, horizon, bottom;
};
constexpr Sky BLUE_SKY = {0x85D3C8, 0x119CFF, 0x65CEE8}, YELLOW_SKY = {0xFFF8EA, 0xFFFF6A, 0xFDEFB5};

// Two gradations meet at the horizon, 34 pixels below the top, so the area has to be taller than
// that. A picture of 47 gets 34 pixels of sky above the line and 13 below it.
void DrawSky(Graphics& g, const Sky& sky, const Box& area) {
    constexpr int HORIZON = 34;
    const auto fade = [&](int y, int height, int from, int to) {
        WindowDrawing::Draw_gradation(g, area.x, y, area.width, height, from, to);
    };
    fade(area.y, HORIZON, sky.top, sky.horizon);
    fade(area.y + HORIZON, area.height - HORIZON, sky.horizon, sky.bottom);
}

class TenantList : public ListWindow {
public:
    explicit TenantList(Ptr<const TownTenantData> chosen = nullptr) : chosen_(chosen) { type_ = TYPE_BUILD_TOWN; }

private:
    const Ptr<const TownTenantData> chosen_;   // when the player was last here
    std::vector<Ptr<TownTenantData>> tenants_; // filled up with empty rows

    // Three rows of 52 make 156, the same height the scroll bar gets in Paint. A change here has
    // to be carried over there.
    Rows GetRows() const override { return {ROW_X, 62, ROW_WIDTH, ROW_HEIGHT, VISIBLE_ROWS}; }
    // Shared by PaintRow and PaintTenant, so that the sky, the clipping and the shade cover the
    // same pixels.
    static Box PictureAt(int y) { return {ROW_X + 3, y + 3, 54, 47}; } // of the row there
    int Count() const override { return static_cast<int>(tenants_.size()); }
    int TouchFlags() const override { return TouchOption::FLAG_MARKER; }

    void SetUp() override {
        Load_resComBuild();
        // By reference, since the list keeps pointers to the entries. The table must not move them
        // while the list is open.
        for (TownTenantData& tenant : AppData::GetInstance().tables.townTenantData_)
            if (tenant.IsOffered()) tenants_.push_back(&tenant);
        // The search has to come before the padding. With no earlier choice chosen_ is null, and a
        // padded row would match it; so nothing is found and the cursor goes to row 0.
        const auto chosen = std::ranges::find_if(tenants_, [this](Ptr<TownTenantData> t) { return t == chosen_; });
        select_ = chosen == tenants_.end() ? 0 : static_cast<int>(chosen - tenants_.begin());
        // One building on offer gives a list of one tenant and two nulls, so Count() is 3. Five on
        // offer stay five.
        if (tenants_.size() < VISIBLE_ROWS) tenants_.resize(VISIBLE_ROWS);
        // Needs the final select_, since a remembered row may lie below the first three.
        KeepVisible(select_, VISIBLE_ROWS);
    }

    // An empty row does nothing. Money is tested before the number left, so a building that is
    // both too dear and used up still brings the message about money.
    void Decide(int row) override {
        const Ptr<TownTenantData> tenant = tenants_[row];
        if (!tenant) return;
        if (!AppData::GetInstance().save.ChPayMoney(tenant->GetAttractionCost())) return Refuse(EventIds::EVENT_NONE_MONEY);
        // No message here; the row already shows the 0, and a shade where fine pictures are on.
        if (tenant->haveNum_ == 0) return;
        // Mode and tenant are set before the map changes, so that both are in place when the town
        // enters its build state.
        ShelfData::ChangeTBMode(ShelfData::TBMODE_B_TOWNTENANT, nullptr);
        TownTenantData::townTenantData_attraction = tenant;
        constexpr bool TO_TOWN = true;
        Screens::GetInstance().frmGame_->ChangeMap(TO_TOWN, UserData::GetInstance().camera.nowMapIndex_, TownForm::STATE_BUILD);
    }

    // --- Picture
    void Paint(Graphics& g) override {
        WindowDrawing::DrawComImage(g, RESCOM_IMG_WND_BAR, 1, 19);
        DrawLabel(g, "人気店と有能な市長が成功のかぎ", 120, 23, SC_WINDOW_WHITE, CENTERED, 228);
        DrawPanel(g, 34, 41, 176, 177, 0x70655F, 0xFFB791);
        const Ref<Image>& bar = (*PictureSets::GetInstance().resComBuild_->img)[RESCOMSP_IMG_BUILD_TAB];
        WindowDrawing::Draw_extendImg_yoko(g, bar, 36, 43, 174, {0, 0, 1, 18}, {2, 0, 27, 18}, {29, 0, 2, 18});
        DrawLabel(g, "誘致する", 127, 46, SC_WINDOW_WHITE, CENTERED);
        WindowDrawing::DrawVerticalScroll(g, 205, 63, 3, 156, scrollValue_, Count() - 1, VISIBLE_ROWS);
        PaintRows(g);
    }

    // Panel, frame and sky are drawn for null rows too, which keeps a short list looking like
    // three full rows.
    void PaintRow(Graphics& g, int row, int y) const override {
        const bool isSelected = row == select_;
        const Box picture = PictureAt(y);
        DrawPanel(g, ROW_X, y, ROW_WIDTH, ROW_HEIGHT, 0xFFD785, 0xFEF9FA);
        // One pixel wider on each side than the picture; the sky drawn next leaves just this rim
        // visible.
        FillBox(g, picture.x - 1, picture.y - 1, picture.width + 2, picture.height + 2, isSelected ? 0xFDAE53 : 0x227A8C);
        DrawSky(g, isSelected ? YELLOW_SKY : BLUE_SKY, picture);
        FillBox(g, 96, y + 2, 105, 49, isSelected ? 0xFFD785 : 0x227A8C);
        if (const Ptr<const TownTenantData> tenant = tenants_[row]) PaintTenant(g, *tenant, y, isSelected);
    }

    static void PaintTenant(Graphics& g, const TownTenantData& tenant, int y, bool isSelected) {
        constexpr int CENTER = 147, SHADE = 100;
        AppData& game = AppData::GetInstance();
        const Box picture = PictureAt(y);
        // Cuts off what the chip draws beyond the picture. The clip has to be popped before the
        // labels, which lie to the right of it.
        g.ClipRect(picture.x, picture.y, picture.width, picture.height);
        DrawTownChip(g, tenant.GetMapchipTownData(), 66, y + 40);
        g.PopClip();
        NumberDrawing::Draw_multiValue(g, 91, y + 41, tenant.haveNum_, DARK_DIGITS, Graphics::ANCHOR_RIGHT);
        // After chip and number, so that the shade lies over both.
        if (tenant.haveNum_ == 0 && game.system.HasFinePictures())
            DimBox(g, picture.x, picture.y, picture.width, picture.height, SHADE);
        const int color = isSelected ? SC_WINDOW_BLACK : SC_WINDOW_WHITE;
        DrawLabel(g, tenant.name_, CENTER, y + 6, color, CENTERED, 100);
        // Worked out again at each painting from the mayor and this tenant, so nothing has to be
        // refreshed when either changes.
        DrawLabel(g, LT("成功率 <0>%", UserData::GetInstance().mayor.GetAttractionSuccessRate(tenant)), CENTER, y + 21, color,
                  CENTERED, 100);
        const int cost = tenant.GetAttractionCost();
        // The digits depend on two things: whether the price can be paid, and whether the row is
        // dark, which it is while not selected.
        NumberDrawing::Draw_moneyBill(g, PriceDigits(game.save.ChPayMoney(cost), !isSelected), CENTER, y + 37, cost, 1,
                                      Graphics::ANCHOR_CENTER);
    }
};

} // namespace

Ref<SubForm> MakeTenantList(Ptr<const TownTenantData> chosen) {
    return New<TenantList>(chosen);
}

MAKE_SCREEN(TenantList)

} // namespace lumistra
