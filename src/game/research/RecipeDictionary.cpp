// The recipes that research has found, one a page: the goods, what they are made of, and whether the player has it.

#include "game/draw/WindowDrawing.h"
#include "game/frame/SubForm.h"
#include "game/frame/ThingIcons.h"
#include "game/research/ResearchWindows.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsCombiData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/ItemData.h"
#include "world/town/Store.h"

#include <algorithm>
#include <string>
#include <vector>

namespace lumistra {

namespace {

// Shows the recipes already found as pages to leaf through. SetUp() collects them from the table,
// Step() moves page_ and closes the window on decide or back, and Paint() draws the recipe at
// page_ with the player's holdings counted afresh. Closing takes the new mark from the whole
// table. A window opened for research also keeps its page in the static leftAt_, where the next
// one of that kind begins.
class RecipeDictionary : public SubForm {
public:
    explicit RecipeDictionary(bool isOfResearch = false) : isOfResearch_(isOfResearch) { type_ = TYPE_RECIPE_DICTIONARY; }

private:
    const bool isOfResearch_;
    // Pointers into the table and not copies, so its entries must stay where they are while the
    // window is open.
    std::vector<Ptr<GoodsCombiData>> recipes_;
    inline static int leftAt_ = 0; // the page at which research goes on to read

    int Count() const { return static_cast<int>(recipes_.size()); }

    void SetUp() override {
        for (GoodsCombiData& recipe : AppData::GetInstance().tables.goodsCombiData_)
            if (recipe.state_ != GoodsCombiData::STATE_UNFINDED) recipes_.push_back(&recipe);
        // leftAt_ outlives the window, so it may lie beyond the present list. A stored page 7 with
        // 5 recipes is ignored, and page_ keeps its initial value.
        if (isOfResearch_ && leftAt_ < Count()) page_ = leftAt_;
    }
    void Step() override {
        MoveCursor(page_, Count(), Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        if (!IsDecided() && !IsBack()) return;
        if (isOfResearch_) leftAt_ = page_;
        // Cleared only on leaving, so the marks can be seen while leafing, and for all recipes,
        // whether their page was opened or not.
        for (GoodsCombiData& recipe : AppData::GetInstance().tables.goodsCombiData_) recipe.new_ = false;
        Close();
    }

    // In stock and on the shelves of all shops.
    static int CountAll(const GoodsData& goods) {
        // A shelf counts as one however much it holds: 3 in stock and 2 shelves with these goods
        // give 5.
        int count = goods.haveNum_;
        for (const Ref<Map>& map : AppData::GetInstance().world.maps_)
            for (const Ref<Shelf>& shelf : map->shelfList_)
                if (shelf->goods_.id == goods.id_) ++count;
        return count;
    }
    // One shop whose form can offer the goods is enough; without shops the answer is false.
    // Paint() shows the name in red then.
    static bool IsSold(const GoodsData& goods) {
        return std::ranges::any_of(AppData::GetInstance().world.maps_, [&](const Ref<Map>& map) {
            return GoodsData::IsCanAppear(map->store_->GetStoreFormData(), goods);
        });
    }

    void Paint(Graphics& g) override {
        std::string title = LT("研究辞典");
        // Both values go to LT() in one string, parted by a tab: the third page of 12 passes 3 and
        // 12. Pages count from 0 inside and from 1 on the screen.
        if (Count() > 0) title += LT(" <0>/<1>", std::to_string(page_ + 1) + "\t" + std::to_string(Count()));
        WindowDrawing::DrawWindow2_dialog(g, 232, 178, title);
        WindowDrawing::DrawBox3(g, 11, 81, 228, 193);
        TouchAnywhere();
        // An empty list has no recipe at page_, so this must come before the lookup. The frame and
        // TouchAnywhere() are already done by then.
        if (recipes_.empty()) return;
        if (Count() > 1) Draw_titleBarArrow2(g, 190, 47);
        const GoodsCombiData& recipe = *recipes_[page_];
        // Moves left by half the width of the title, so it keeps clear of a longer one: a title 80
        // wide puts it at 52.
        if (recipe.new_) Draw_newMark(g, 92 - static_cast<int>(g.StringWidth(title)) / 2, 42);
        const AppData& game = AppData::GetInstance();
        const GoodsData& product = game.tables.goodsData_[recipe.goods_product_];
        const int colour = IsSold(product) ? SC_WINDOW_BLACK : SC_WINDOW_RED;
        DrawString_colorAndFontSize(g, GoodsData::TYPENAME[product.typeName_], 15, 65, colour, 10, LEFT);
        DrawIconOf(g, 77, 63, product);
        DrawLabel(g, product.name_, 96, 65, colour, LEFT, 125);

        const GoodsData& material = game.tables.goodsData_[recipe.goods_material_];
        DrawIconOf(g, 50, 92, material);
        PaintIngredient(g, "商品", material.name_, CountAll(material) > 0, 94);
        int y = 94;
        // Each item takes 26 more in height. The material is at 94, so the items follow at 120 and
        // 146, with the plus signs between them at 107 and 133.
        for (int i = 0; i < recipe.itemList_.Length(); ++i) {
            const ItemData& item = game.tables.itemData_[recipe.itemList_[i]];
            DrawLabel(g, "+", 58, y + 13, SC_WINDOW_BLACK, CENTERED);
            y += 26;
            DrawIconOf(g, 50, y - 2, item);
            // Items are judged by haveNum_ alone, unlike the material above, for which goods on
            // the shelves count too.
            PaintIngredient(g, "ｱｲﾃﾑ", item.name_, item.haveNum_ > 0, y);
        }
        const int held = CountAll(product);
        if (held == 0)
            DrawLabel(g, "完成品を所持していません", 120, 197, SC_WINDOW_RED, CENTERED, 210);
        else
            DrawString2_colorAndFontSize(g, LT("完成品を<0>個所持しています", "<co=2754FF>" + std::to_string(held) + "</co>"),
                                         120, 197, SC_WINDOW_BLACK, 12, CENTERED);
    }
    void PaintIngredient(Graphics& g, const char* kind, const std::string& name, bool isHeld, int y) const {
        DrawString_colorAndFontSize(g, kind, Jp() ? 19 : 16, y, SC_WINDOW_BLACK, 10, LEFT);
        DrawLabel(g, name, 68, y, SC_WINDOW_BLUE, LEFT, 78);
        DrawLabel(g, isHeld ? "もってる" : "もってない", 183, y, isHeld ? SC_WINDOW_BLUE : SC_WINDOW_RED, CENTERED, 60);
    }
};

} // namespace

MAKE_SCREEN(RecipeDictionary)

Ref<SubForm> MakeRecipesOfResearch() {
    // Passing true makes the window resume at leftAt_ and store its page there. With the default
    // false it neither reads nor changes that page.
    return New<RecipeDictionary>(true);
}

} // namespace lumistra
