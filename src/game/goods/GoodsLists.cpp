// The goods that the player knows, by the kind of shop, and which of them a rack is to show: one that stands in a shop, or one
// that is about to be built.

#include "EventIds.h"
#include "game/frame/Screens.h"
#include "game/goods/GoodsWindows.h"
#include "game/lists/GoodsGrid.h"
#include "game/lists/ShopFormList.h"
#include "game/map/GameForm.h"
#include "game/map/GameView.h"
#include "game/map/TownForm.h"
#include "input/surface/TouchOption.h"
#include "world/AppData.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

namespace {

// Shows the known goods by kind of shop, and lets the player choose what a rack displays. The
// browsing part is a list of shop forms that pushes AllGoods for the chosen one. The choosing part
// shares RackGoods, which fills the grid for one shop and one kind of rack. From there GoodsChange
// swaps the goods on a standing rack, and GoodsForNewShelf leaves its choice in
// ShelfData::buildGoodsData before it starts the build state.
class GoodsByShopForm : public ShopFormList {
    std::string Title() const override { return "商品の一覧"; }
    bool IsListed(const StoreFormData& form) const override { return form.state_ == StoreFormData::STATE_FINDED; }
    void Decide(int row) override { Push(MakeAllGoods(Form(row))); }
};

class AllGoods : public GoodsGrid {
public:
    explicit AllGoods(StoreFormData& form) : GoodsGrid(form) { type_ = TYPE_GOODS_ALL_GOODS; }

private:
    // Filled without a kind of rack, unlike RackGoods, as nothing is being chosen for one.
    void SetUp() override { Fill(); }
    std::string Title() const override { return "商品の一覧"; }
    CountStyle Counts() const override { return CountStyle::Plain; }
    int TouchId() const override { return GameView::ID_SLIST_6LINE_NOTSELECT; }
    // The grid is for looking only, so a decision closes it whatever is selected, even an empty
    // cell.
    void Decide(Ptr<GoodsData>) override { Close(); }
};

// What a kind of rack can show in a shop.
class RackGoods : public GoodsGrid {
protected:
    // The grid takes its shop form from the store behind shop, so shop and its store must exist.
    // The window type comes from the subclass, because the two uses differ in it.
    RackGoods(int type, const Ref<Map>& shop, const ShelfData& kind)
        : GoodsGrid(shop->store_->GetStoreFormData(), shop), shop_(shop), kind_(kind) {
        type_ = type;
    }

    void SetUp() override { Fill(&kind_); }
    CountStyle Counts() const override { return CountStyle::RedWithoutStock; }

    const Ref<Map> shop_;

private:
    // Held as a reference and not as a copy, so the entry must live as long as the window.
    const ShelfData& kind_;
};

class GoodsChange : public RackGoods {
public:
    // The kind is not a parameter but comes from the rack itself, so the two cannot disagree.
    GoodsChange(const Ref<Map>& shop, const Ref<Shelf>& rack)
        : RackGoods(TYPE_SHELF_INFO_GOODSCHANGE, shop, rack->GetShelfData()), rack_(rack) {}

private:
    std::string Title() const override { return "商品の変更"; }

    // Completes a swap that Decide left waiting for an answer. True tells the caller that the
    // choice has been carried out; the goods are taken from the selection again, not remembered
    // from Decide.
    bool Follow() override {
        const Ptr<GoodsData> goods = Selected();
        if (Answer(dialog_) != 0 || !goods) return false;
        Show(*goods);
        return true;
    }
    void Decide(Ptr<GoodsData> goods) override {
        if (!goods || goods->haveNum_ < 1) return;
        // A question is needed only if goods would be thrown away. A rack with 5 pieces of id 3
        // asks before taking id 7, but not before taking id 3 again; an empty rack never asks.
        const bool losesGoods = rack_->goods_.count > 0 && rack_->goods_.id != goods->id_;
        if (!losesGoods) return Show(*goods);
        Push(dialog_ = MakeQuestion(LT("陳列を破棄して<br><0>に入替えます", goods->name_)));
    }
    void Show(GoodsData& goods) {
        // The rack is changed before Back closes the window, and the shop given is the one the
        // window was opened for.
        rack_->ChangeGoods(goods, *shop_);
        Back();
    }

    const Ref<Shelf> rack_;
};

class GoodsForNewShelf : public RackGoods {
public:
    GoodsForNewShelf(const Ref<Map>& shop, const ShelfData& kind) : RackGoods(TYPE_SHELF_INFO_GOODSCHANGE_BUILD, shop, kind) {}

private:
    std::string Title() const override { return "商品の決定"; }
    int TouchFlags() const override { return TouchOption::FLAG_MARKER; } // the first touch only marks

    void SetUp() override {
        // Must come first, because the choice of event and the closing below depend on whether
        // cells_ has been filled.
        RackGoods::SetUp();
        AppData::GetInstance().events.ExecEvent(cells_.empty() ? EventIds::EVENT_NOT_SETDISPLAYSHELF
                                                               : EventIds::EVENT_SETDISPLAYSHELF_GOODS);
        // With no goods that suit this kind there is nothing to decide, so the window closes right
        // after the event has told the player.
        if (cells_.empty()) Close();
    }
    void Decide(Ptr<GoodsData> goods) override {
        // The cell may be empty, and goods that are listed may be out of stock; neither can go on
        // a new rack.
        if (!goods || goods->haveNum_ < 1) return;
        // The build state gets the goods through this static field, so it is set before GoMainForm
        // is called.
        ShelfData::buildGoodsData = goods;
        GoodsData::DeleteNewMark();
        Screens::GetInstance().frmTown_->GoMainForm(shop_->mapIndex_, GameForm::STATE_BUILD);
    }
    void Back() override {
        AppData& game = AppData::GetInstance();
        // The test for EMPTY protects the table lookup after it, as an empty cell holds no valid
        // index.
        const auto isInStock = [&](int goods) { return goods != EMPTY && game.tables.goodsData_[goods].haveNum_ > 0; };
        // Raised only if not one listed item is in stock, for then the player could not have
        // decided at all. A single item with haveNum_ 1 is enough to suppress it.
        if (std::ranges::none_of(cells_, isInStock)) game.events.ExecEventOnce(EventIds::EVENT_INIT_BUILD_GOODSHAVE0);
        RackGoods::Back();
    }
};

} // namespace

Ref<SubForm> MakeAllGoods(StoreFormData& form) {
    return New<AllGoods>(form);
}
Ref<SubForm> MakeGoodsChange(const Ref<Map>& shop, const Ref<Shelf>& rack) {
    return New<GoodsChange>(shop, rack);
}
Ref<SubForm> MakeGoodsForNewShelf(const Ref<Map>& shop, const ShelfData& kind) {
    return New<GoodsForNewShelf>(shop, kind);
}

// Only this screen can be made without arguments; the other three need a form, a shop or a rack
// and come from the functions above.
MAKE_SCREEN(GoodsByShopForm)

} // namespace lumistra
