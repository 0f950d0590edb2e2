// Which goods a rack is to show: one that stands in a shop, or one that is about to be built.

#include "EventIds.h"
#include "game/frame/CarefulQuestion.h"
#include "game/frame/Screens.h"
#include "game/lists/GoodsGrid.h"
#include "game/map/GameForm.h"
#include "game/map/TownForm.h"
#include "world/AppData.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/ShelfData.h"

#include <algorithm>

namespace lumistra {

namespace {

// Chooses the goods for a rack in two screens built on GoodsGrid. GoodsChange alters a standing
// rack, at once or after a question whose answer Follow picks up. GoodsForNewShelf stores the
// choice in ShelfData::buildGoodsData and sends the town form to the shop's build state. Both
// refuse goods of which the player has none.
class GoodsChange : public GoodsGrid {
    std::string Title() const override { return "商品の変更"; }
    CountStyle Counts() const override { return CountStyle::RedWithoutStock; }
    void SetUp() override { Fill(&shelf_->GetShelfData()); }

    bool Follow() override {
        const Ptr<GoodsData> goods = Selected();
        // Answer 0 is the consent to the question that Decide pushed; without it, or with no goods
        // selected, the grid carries on as usual.
        if (Answer(subForm_) != 0 || !goods) return false;
        Show(*goods);
        return true;
    }
    void Decide(Ptr<GoodsData> goods) override {
        if (!goods || goods->haveNum_ < 1) return;
        // Only a rack that still holds other goods loses something. With 5 pieces of id 3 on it,
        // choosing id 7 asks first, while choosing id 3, or any goods for an empty rack, goes
        // through directly.
        const bool losesGoods = shelf_->goods_.count > 0 && shelf_->goods_.id != goods->id_;
        if (!losesGoods) return Show(*goods);
        Screens::Push(subForm_ = MakeCarefulQuestion(LT("陳列を破棄して<br><0>に入替えます", goods->name_)));
    }
    void Show(GoodsData& goods) {
        // If the screen has no map of its own, the rack is taken to stand on the present map.
        shelf_->ChangeGoods(goods, map_ ? *map_ : *AppData::GetInstance().world.GetNowMap());
        Back();
    }
    void Back() override {
        GoodsData::DeleteNewMark();
        Close();
    }
};

class GoodsForNewShelf : public GoodsGrid {
    std::string Title() const override { return "商品の決定"; }
    CountStyle Counts() const override { return CountStyle::RedWithoutStock; }

    void SetUp() override {
        Fill(shelfData_);
        // With something to choose from, the hint is given and the screen stays. An empty grid
        // falls through to the refusal and closes.
        if (!cells_.empty()) return AppData::GetInstance().events.ExecEventOnce(EventIds::EVENT_SETDISPLAYSHELF_GOODS);
        Refuse(EventIds::EVENT_NOT_SETDISPLAYSHELF);
        Close();
    }
    void Decide(Ptr<GoodsData> goods) override {
        if (!goods || goods->haveNum_ < 1) return;
        // Set before the change of form, so that the choice is in place when the build state
        // begins.
        ShelfData::buildGoodsData = goods;
        GoodsData::DeleteNewMark();
        Screens::GetInstance().frmTown_->GoMainForm(map_->mapIndex_, GameForm::STATE_BUILD);
    }
    void Back() override {
        GoodsData::DeleteNewMark();
        AppData& game = AppData::GetInstance();
        // EMPTY marks a cell without goods and must be tested first, since it is no index into the
        // goods table.
        const auto isInStock = [&](int goods) { return goods != EMPTY && game.tables.goodsData_[goods].haveNum_ > 0; };
        if (std::ranges::none_of(cells_, isInStock)) game.events.ExecEventOnce(EventIds::EVENT_INIT_BUILD_GOODSHAVE0);
        Close();
    }
};

} // namespace

MAKE_SCREEN(GoodsChange)
MAKE_SCREEN(GoodsForNewShelf)

} // namespace lumistra
