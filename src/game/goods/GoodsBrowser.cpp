// All goods that are known: first the kinds of shops, then the goods of one.

#include "game/frame/ToldScreen.h"
#include "game/goods/GoodsWindows.h"
#include "game/lists/GoodsGrid.h"
#include "game/lists/ShopFormList.h"
#include "game/map/GameView.h"
#include "world/tables/GoodsData.h"
#include "world/tables/StoreFormData.h"

namespace lumistra {

namespace {

// Lets the player browse goods in two steps. The first screen lists the kinds of shops in the
// state STATE_FINDED, and deciding on a row pushes an AllGoods grid made for that form. The grid
// is for looking only: a decision there just closes it.
class GoodsByShopForm : public ShopFormList {
    std::string Title() const override { return "商品の一覧"; }
    bool IsListed(const StoreFormData& form) const override { return form.state_ == StoreFormData::STATE_FINDED; }
    void Decide(int row) override { Push(MakeAllGoods(Form(row))); }
};

class AllGoods : public GoodsGrid {
public:
    explicit AllGoods(StoreFormData& form) : GoodsGrid(form) { type_ = TYPE_GOODS_ALL_GOODS; }

private:
    // No kind of rack is given, as these goods are not being chosen for one.
    void SetUp() override { Fill(nullptr); }
    std::string Title() const override { return "商品の一覧"; }
    CountStyle Counts() const override { return CountStyle::Plain; }
    int TouchId() const override { return GameView::ID_SLIST_6LINE_NOTSELECT; }
    void Decide(Ptr<GoodsData>) override { Close(); }
    void Back() override {
        // Once the player goes back, the goods count as seen, so their marks are cleared.
        GoodsData::DeleteNewMark();
        Close();
    }
};

} // namespace

Ref<SubForm> MakeAllGoods(StoreFormData& form) {
    return New<AllGoods>(form);
}

MAKE_SCREEN(GoodsByShopForm)
TOLD_SCREEN(AllGoods)

} // namespace lumistra
