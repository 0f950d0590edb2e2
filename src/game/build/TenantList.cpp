// Which building is to be brought into town. The town then asks for the plot, and the mayor's town decides whether it comes.

#include "ContentIds.h"
#include "EventIds.h"
#include "app/ResourceManager.h"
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
#include "world/tables/MapchipTownData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/TownTenantData.h"

#include <algorithm>

namespace lumistra {

using namespace content;

namespace {

class TenantList : public ListWindow {
public:
    explicit TenantList(Ptr<const TownTenantData> chosen = nullptr) : chosen_(chosen) { type_ = TYPE_BUILD_TOWN; }

private:
    const Ptr<const TownTenantData> chosen_;   // when the player was last here
    std::vector<Ptr<TownTenantData>> tenants_; // filled up with empty rows

    Rows GetRows() const override { return {36, 62, 166, 52, 3}; }
    int Count() const override { return static_cast<int>(tenants_.size()); }
    int TouchFlags() const override { return TouchOption::FLAG_MARKER; }

    void SetUp() override {
        Load_resComBuild();
        tenants_.clear();
        for (TownTenantData& tenant : AppData::GetInstance().tables.townTenantData_)
            if (tenant.IsOffered()) tenants_.push_back(&tenant);
        const auto chosen = std::ranges::find_if(tenants_, [this](Ptr<TownTenantData> t) { return t == chosen_; });
        select_ = chosen == tenants_.end() ? 0 : static_cast<int>(chosen - tenants_.begin());
        const auto visible = static_cast<std::size_t>(GetRows().visible);
        if (tenants_.size() < visible) tenants_.resize(visible);
        KeepVisible(select_, GetRows().visible);
    }

    void Decide(int row) override {
        const Ptr<TownTenantData> tenant = tenants_[row];
        if (!tenant) return;
        if (!AppData::GetInstance().save.ChPayMoney(tenant->GetAttractionCost())) return Refuse(EventIds::EVENT_NONE_MONEY);
        if (tenant->haveNum_ == 0) return;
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
        WindowDrawing::DrawVerticalScroll(g, 205, 63, 3, 156, scrollValue_, Count() - 1, GetRows().visible);
        PaintRows(g);
    }

    void PaintRow(Graphics& g, int row, int y) const override {
        const bool isSelected = row == select_;
        DrawPanel(g, 36, y, 166, 52, 0xFFD785, 0xFEF9FA);
        FillBox(g, 38, y + 2, 56, 49, isSelected ? 0xFDAE53 : 0x227A8C);
        if (isSelected) {
            WindowDrawing::Draw_gradation(g, 39, y + 3, 54, 34, 255, 248, 234, 255, 255, 106);
            WindowDrawing::Draw_gradation(g, 39, y + 37, 54, 13, 255, 255, 106, 253, 239, 181);
        } else {
            WindowDrawing::Draw_gradation(g, 39, y + 3, 54, 34, 133, 211, 200, 17, 156, 255);
            WindowDrawing::Draw_gradation(g, 39, y + 37, 54, 13, 17, 156, 255, 101, 206, 232);
        }
        FillBox(g, 96, y + 2, 105, 49, isSelected ? 0xFFD785 : 0x227A8C);
        if (const Ptr<const TownTenantData> tenant = tenants_[row]) PaintTenant(g, *tenant, y, isSelected);
    }

    static void PaintTenant(Graphics& g, const TownTenantData& tenant, int y, bool isSelected) {
        constexpr int CENTER = 147, SHADE = 100;
        AppData& game = AppData::GetInstance();
        g.ClipRect(39, y + 3, 54, 47);
        DrawTownChip(g, tenant.GetMapchipTownData(), 66, y + 36);
        g.PopClip();
        NumberDrawing::Draw_multiValue(g, 91, y + 41, tenant.haveNum_, DARK_DIGITS, Graphics::ANCHOR_RIGHT);
        if (tenant.haveNum_ == 0 && game.system.HasFinePictures()) DimBox(g, 39, y + 3, 54, 47, SHADE);
        const int color = isSelected ? SC_WINDOW_BLACK : SC_WINDOW_WHITE;
        DrawLabel(g, tenant.name_, CENTER, y + 6, color, CENTERED, 100);
        DrawLabel(g, LT("成功率 <0>%", UserData::GetInstance().mayor.GetAttractionSuccessRate(tenant)), CENTER, y + 21, color,
                  CENTERED, 100);
        const int cost = tenant.GetAttractionCost();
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
