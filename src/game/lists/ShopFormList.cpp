/*
 * Fills a list with the shop forms that a derived class accepts and paints for each its icon, name
 * and progress. SetUp gathers the forms once, and Count, Form and the painting then work on that
 * selection. The figures on the right are worked out anew from the tables, the shops and the
 * running research at each painting, so nothing has to be kept up to date between frames.
 */
#include "game/lists/ShopFormList.h"

#include "ContentIds.h"
#include "core/Rgb.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/tables/GoodsData.h"
#include "world/tables/StoreFormData.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr int WHOLE = 100;

// The average level of the found goods of a form, and how many of all that it can sell are found. Those that contests leave out
// do not count.
struct Assortment {
    int level = 1, foundPercent = 0;
};
Assortment GetAssortment(const StoreFormData& form) {
    int all = 0, found = 0, levels = 0;
    for (const GoodsData& goods : AppData::GetInstance().tables.goodsData_) {
        // Goods that the form cannot sell are left out of both numbers, found and all, so they do
        // not lower the percentage.
        if (goods.Check(GoodsData::FLAG_NOTUSE_CONTEST) || !GoodsData::IsCanAppear(form, goods)) continue;
        ++all;
        // Every state except STATE_UNFINDED counts as found here.
        if (goods.state_ == GoodsData::STATE_UNFINDED) continue;
        ++found;
        levels += goods.lv_;
    }
    // This also covers a form without any goods, so neither division below can be by zero. The
    // defaults are level 1 and 0 percent.
    if (found == 0) return {};
    // Both divisions drop the remainder: levels 2, 3 and 3 give 8 / 3 = 2, and 3 found of 8 give
    // 37 percent.
    return {std::max(levels / found, 1), found * WHOLE / all};
}

// The highest rating of last year among all shops of this form; 0 without such a shop.
int BestYear(const StoreFormData& form) {
    int best = 0;
    for (const Ref<Map>& map : AppData::GetInstance().world.maps_)
        if (map->store_->GetStoreFormData().id_ == form.id_) best = std::max(best, map->store_->figures_.lastYearRating);
    return best;
}

} // namespace

bool ShopFormList::HasShop(const StoreFormData& form) {
    return form.state_ == StoreFormData::STATE_FINDED &&
           std::ranges::any_of(AppData::GetInstance().world.maps_,
                               [&](const Ref<Map>& map) { return map->store_->GetStoreFormData().id_ == form.id_; });
}

void ShopFormList::SetUp() {
    forms_.clear();
    // The list keeps pointers to the rows of the table, not copies, so changes of a form show at
    // once and the table must not move its rows meanwhile.
    for (StoreFormData& form : AppData::GetInstance().tables.storeFormData_)
        if (IsListed(form)) forms_.push_back(&form);
}

void ShopFormList::Paint(Graphics& g) {
    WindowDrawing::DrawWindow2_dialog(g, 238, 197, Title());
    WindowDrawing::DrawBox3(g, 11, 53, 221, 219);
    WindowDrawing::DrawVerticalScroll(g, 226, 53, 5, 167, scrollValue_, Count() - 1, GetRows().visible);
    PaintRows(g);
}

void ShopFormList::PaintRow(Graphics& g, int row, int y) const {
    constexpr int FRAME = Rgb(0xDBDBDB);
    g.DrawRect(20, y - 1, 192, 32, FRAME);
    Icons::Draw_icon(g, 24, y + 3, Icons::ICON_STOREFORM, Form(row).icon_);
    DrawLabel(g, Form(row).name_, 54, y + 2, SC_WINDOW_BLACK, LEFT, 90);
    // PaintForm counts from the top of the frame, which is drawn one above y.
    PaintForm(g, Form(row), y - 1);
}

void ShopFormList::PaintForm(Graphics& g, const StoreFormData& form, int y) const {
    constexpr int STARS = 5;
    PaintResearch(g, form, y);
    const Assortment assortment = GetAssortment(form);
    DrawLabel(g, LT("平均Lv <0>", assortment.level), 210, y + 3, SC_WINDOW_BLACK, RIGHT);
    DrawLabel(g, LT("発見 <0>%", assortment.foundPercent), 211, y + 19, SC_WINDOW_BLACK, RIGHT);
    NumberDrawing::Draw_star02(g, 53, y + 17, BestYear(form), STARS, 0, LEFT);
}

void ShopFormList::PaintResearch(Graphics& g, const StoreFormData& form, int y) {
    const UserData& player = UserData::GetInstance();
    // There is one project at a time to ask for, so at most the row of its form gets the mark.
    if (!player.research.IsUnderWay() || player.research.project_.storeForm != form.id_) return;
    int done = 0, items = 0;
    for (const auto& item : player.research.items_) {
        if (item.item < 0) continue;
        // Each item is turned into a percentage of its own goal before averaging, so a large goal
        // weighs no more than a small one: 50 and 100 make 75.
        done += RuleMath::RateConvert(item.value, 0, item.goal, 0, WHOLE);
        ++items;
    }
    WindowDrawing::DrawComImage(g, content::RESCOM_IMG_RESEARCH_MARK, 20, y + 2);
    // With no items in use the divisor becomes 1 and the mark shows 0.
    NumberDrawing::Draw_parsent(g, 48, y + 19, done / std::max(items, 1), LIGHT_DIGITS, RIGHT);
}

} // namespace lumistra
