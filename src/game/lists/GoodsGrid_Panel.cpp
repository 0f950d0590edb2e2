// What the selected goods are like, below the grid.

#include "game/lists/GoodsGrid.h"

#include "ContentIds.h"
#include "core/Rgb.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "text/language/Language.h"
#include "text/richtext/Tags.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/tables/GoodsCombiData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/ItemData.h"
#include "world/tables/MaterialData.h"
#include "world/tables/ShelfData.h"

namespace lumistra {

namespace {

// This is the colour that the co tags in the texts below spell out as FFB08E, so a change here has
// to be made in those texts too.
constexpr int VALUE = Rgb(0xFFB08E), VALUE_EDGE = Rgb(0xA23E02);

// Between a label and its value.
int Gap() {
    // It belongs both in the position of a value and in the width measured for it; left out of one
    // of them, the text would run past its end.
    return Language::Japanese() ? 0 : 3;
}

void DrawLevel(Graphics& g, const GoodsData& goods, int x, int y) {
    constexpr int LENGTH = 57;
    NumberDrawing::DrawNumImage(g, content::RESCOM_SEB_NUMBER20, "<=", x, y); // "Lv"
    // Right-aligned at x + 25, so a longer level grows towards the "Lv" and the meter at x + 29
    // stays clear.
    NumberDrawing::DrawNumImage(g, content::RESCOM_SEB_NUMBER20, goods.lv_, x + 25, y, 0, WindowTools::RIGHT);
    // The experience is carried over from the range up to the next level's need into 0 to 55, two
    // less than the meter's LENGTH of 57.
    const int filled = RuleMath::RateConvert(goods.exp_, 0, goods.GetLvUpExp(goods.lv_), 0, LENGTH - 2);
    WindowTools::Draw_clerkExpMeter(g, x + 29, y, filled, LENGTH);
}

} // namespace

// The frame, the line and the arrows are drawn even for an empty cell, so the panel keeps its
// shape while the cursor moves. After them come three cases: no goods, goods not found yet, and
// found ones.
void GoodsGrid::PaintPanel(Graphics& g) const {
    DrawBrownPanel(g, 8, 166, 224, 53);
    g.DrawLine(8, 184, 232, 184, 1, BROWN_EDGE);
    DrawSideArrows(g, 32, 205, 174, 40, 5, 0, 10);
    const Ptr<GoodsData> goods = Selected();
    if (!goods) return;
    if (goods->state_ != GoodsData::STATE_FINDED) return PaintHowToFind(g, *goods);
    // The tab parts the two arguments: level 3 puts "3" into the first placeholder and the name
    // into the second.
    DrawString2_colorAndFontSize(g, LT("<co=FFB08E>Lv. <0></co> <1>", std::to_string(goods->lv_) + "\t" + goods->name_), 120, 169,
                                 SC_WINDOW_WHITE, 12, CENTERED);
    PaintValues(g, *goods);
    if (ShowsMaterials())
        PaintMaterials(g, *goods);
    else
        DrawLevel(g, *goods, 70, 205);
}

void GoodsGrid::PaintValues(Graphics& g, const GoodsData& goods) const {
    constexpr int Y = 188, PRICE_X = 101, CHARM_X = 176, RIGHT_END = 230;
    // English moves both pairs 10 to the left. Outside Japanese they also stand one lower, while
    // the name of the type stays at Y.
    const int shift = Language::English() ? 10 : 0, y = Y + (Language::Japanese() ? 0 : 1);
    DrawString_colorAndFontSize(g, GoodsData::TYPENAME[goods.typeName_], 16, Y, SC_WINDOW_WHITE, 10, LEFT);
    const auto draw = [&](const std::string& label, int param, int x) {
        const std::string value = NumberDrawing::CommaSeparate(goods.GetParam(param, shop_.Get()));
        // Label and value are fitted together, so that both get one size. The charm has 230 - 0 -
        // 176 + 0 = 54 in Japanese and 230 - 3 - 176 + 10 = 61 in English.
        const int size = Get_strFitLen_fontSize(g, label + value, Language::Japanese() ? 12 : 10, RIGHT_END - Gap() - x + shift);
        DrawString_colorAndFontSize(g, label, x - shift, y, VALUE, size, LEFT);
        // The label is measured in the size just chosen, which is why the fitting has to come
        // first.
        DrawStringBold_colorAndFontSize(g, value, x - shift + Get_strLen(g, label, size) + Gap(), y, SC_WINDOW_WHITE, VALUE_EDGE,
                                        size, LEFT);
    };
    draw(goods.Check(GoodsData::FLAG_DISP_PRICE0) ? LT("価値:") : LT("単価") + ":", ShelfData::PARAM_PRICE, PRICE_X);
    draw(LT("魅力:"), ShelfData::PARAM_CHARM, CHARM_X);
}

// Up to four materials and three kinds of kitchens share a line.
void GoodsGrid::PaintMaterials(Graphics& g, const GoodsData& goods) const {
    constexpr int LEFT_END = 16, RIGHT_END = 227, Y = 204, ICON = 16, STEP = 19;
    const int size = Language::Japanese() ? 10 : 9;
    const auto say = [&](const std::string& text, int x) {
        DrawString2_colorAndFontSize(g, text, x, Y, SC_WINDOW_WHITE, size, LEFT);
    };
    // The tags have to go before measuring, or their characters would count as width.
    const auto widthOf = [&](const std::string& text) { return Get_strLen(g, text::RemoveTags(text), size); };
    const std::string materials = LT("<co=FFB08E>材料:</co>");
    say(materials, LEFT_END);
    int x = LEFT_END + widthOf(materials) + Gap();
    if (goods.material_data_.IsEmpty()) say(LT("不要"), x);
    // An empty list has drawn its words above and skips this loop.
    for (int i = 0; i < goods.material_data_.Length(); ++i, x += STEP) {
        Icons::Draw_icon(g, x, Y - 2, Icons::ICON_MATERIAL,
                         AppData::GetInstance().tables.materialData_[goods.material_data_[i]].icon_);
        // The number ends at x + STEP, where the next icon begins, and six lower than the icon's
        // top, so it lies over the lower right of its own icon.
        NumberDrawing::DrawNumImage(g, content::RESCOM_SEB_NUMBER20, goods.material_num_[i], x + STEP, Y + 4, 0, RIGHT);
    }

    // This side is laid out from the right: two kitchens leave 227 - 32 = 195 as the end of the
    // text, and the icons follow from there up to 227.
    const int kitchens = goods.IsDish() ? goods.needCookIcon_.Length() : 0, end = RIGHT_END - ICON * kitchens;
    const std::string tools = LT("<co=FFB08E>調理器具:</co>");
    // Goods that are no dish need no kitchen; a dish without listed icons shows "ALL" instead.
    const std::string which = !goods.IsDish() ? LT("不要") : kitchens == 0 ? "ALL" : "";
    say(which, end - widthOf(which));
    say(tools, end - widthOf(which) - Gap() - widthOf(tools));
    for (int i = 0; i < kitchens; ++i) Icons::Draw_icon(g, end + ICON * i, Y - 2, Icons::ICON_BUILD, goods.needCookIcon_[i]);
}

// The name stays hidden behind question marks. Goods with neither of the two ways of discovery
// below get no hint at all.
void GoodsGrid::PaintHowToFind(Graphics& g, const GoodsData& goods) const {
    DrawLabel(g, "????", 120, 169, SC_WINDOW_WHITE, CENTERED);
    if (goods.discoverType_ == GoodsData::DISCOVERTYPE_GOODSCOMBI) {
        const AppData& game = AppData::GetInstance();
        const GoodsCombiData& recipe = game.tables.goodsCombiData_[goods.discoverGoodsCombi_];
        std::string text = LT("<0>に", game.tables.goodsData_[recipe.goods_material_].name_);
        // A negative entry ends the list early: of 4, 7, -1 the first two items are named.
        for (int i = 0; i < recipe.itemList_.Length() && recipe.itemList_[i] >= 0; ++i) {
            // The break comes before the second item alone, so a third one joins the second line
            // and the text keeps to the two lines that MIDDLE centres.
            if (i > 0) text += LT("と") + (i == 1 ? "<br>" : "");
            text += LT(game.tables.itemData_[recipe.itemList_[i]].name_);
        }
        constexpr int MIDDLE = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE; // of one or two lines
        DrawString2_colorAndFontSize(g, text + LT("で新発見!"), 120, 202, SC_WINDOW_WHITE, 12, MIDDLE);
    } else if (goods.discoverType_ == GoodsData::DISCOVERTYPE_LVUP) {
        DrawString_colorAndFontSize(g, "ﾚﾍﾞﾙｱｯﾌﾟで新発見!", 77, 196, SC_WINDOW_WHITE, 9, CENTERED);
        DrawLevel(g, goods, Language::Japanese() ? 134 : 141, 198);
    }
}

} // namespace lumistra
