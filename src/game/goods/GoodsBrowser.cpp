// All goods that are known: first the kinds of shops, then the goods of one.

#include "game/frame/Screens.h"
#include "game/lists/GoodsGrid.h"
#include "game/lists/ShopFormList.h"
#include "game/map/GameView.h"
#include "world/AppData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/StoreFormData.h"

namespace lumistra {

namespace {

class GoodsByShopForm : public ShopFormList {
    std::string Title() const override { return "商品の一覧"; }
    bool IsListed(const StoreFormData& form) const override { return form.state_ == StoreFormData::STATE_FINDED; }
    void Decide(int row) override {
        const Ref<SubForm> goods = Make(TYPE_GOODS_ALL_GOODS);
        goods->storeFormData_ = &Form(row);
        Screens::Push(goods);
    }
};

class AllGoods : public GoodsGrid {
    void SetUp() override { Fill(nullptr); }
    std::string Title() const override { return "商品の一覧"; }
    CountStyle Counts() const override { return CountStyle::Plain; }
    int TouchId() const override { return GameView::ID_SLIST_6LINE_NOTSELECT; }
    void Decide(Ptr<GoodsData>) override { Close(); }
    void Back() override {
        GoodsData::DeleteNewMark();
        Close();
    }
};

} // namespace

MAKE_SCREEN(GoodsByShopForm)
MAKE_SCREEN(AllGoods)

} // namespace lumistra
