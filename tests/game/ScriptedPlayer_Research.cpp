// How the scripted player finds new goods: half of the recipes are guessed from their hints, otherwise what is heard of is looked
// for.

#include "game/contest/ContestWindows.h"
#include "game/frame/SubForm.h"
#include "game/lists/GoodsGrid.h"
#include "game/lists/ListWindow.h"
#include "tests/game/ScriptedPlayer.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/tables/ContestData.h"
#include "world/tables/GoodsCombiData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra::test {

bool ScriptedPlayer::HasShopOf(const StoreFormData& form) {
    return std::ranges::any_of(AppData::GetInstance().world.maps_,
                               [&](const Ref<Map>& map) { return &map->store_->GetStoreFormData() == &form; });
}

std::int64_t ScriptedPlayer::Allowance() const {
    return app.save.Long(GameSave::SAVEL_MONEY) / (isBold_ ? 2 : 10);
}

bool ScriptedPlayer::CanGet(const ItemData& item) const {
    constexpr int ENOUGH = 2; // for any recipe
    return HasHeartsFor(item) &&
           (item.haveNum_ >= ENOUGH || (item.restNum_ >= ENOUGH && udat.company.ChFlgSellStartGroup(item.sellGroup_) &&
                                        ENOUGH * item.GetPrice(ItemData::PRICE_BUY) <= Allowance()));
}

bool ScriptedPlayer::HasHeartsFor(const ItemData& item) const {
    return Research::RESEARCH_ITEMS * item.researchCost_ <= udat.purse.researchPoint_[Purse::RP_HEART];
}

// Half of the hints are understood at once: the recipe is made from goods that are known and items that can be had.
Ptr<const GoodsCombiData> ScriptedPlayer::GuessRecipe() {
    const auto isKnown = [&](int goods) { return app.tables.goodsData_[goods].state_ == GoodsData::STATE_FINDED; };
    const auto canBeSold = [&](int goods) {
        return std::ranges::any_of(app.tables.storeFormData_, [&](const StoreFormData& form) {
            return HasShopOf(form) && GoodsData::IsCanAppear(form, app.tables.goodsData_[goods]);
        });
    };
    std::vector<Ptr<const GoodsCombiData>> open;
    for (const GoodsCombiData& recipe : app.tables.goodsCombiData_) {
        if (recipe.goods_material_ < 0 || !isKnown(recipe.goods_material_) || isKnown(recipe.goods_product_)) continue;
        if (!canBeSold(recipe.goods_product_)) continue;
        if (std::ranges::all_of(recipe.itemList_, [&](int item) { return CanGet(app.tables.itemData_[item]); }))
            open.push_back(&recipe);
    }
    if (open.empty() || Random(2) == 0) return nullptr;
    return open[Random(static_cast<int>(open.size()))];
}

// Among the managers, as they are listed.
int ScriptedPlayer::FittestManager() const {
    std::vector<int> strengths;
    for (const Ref<GuestData>& clerk : udat.staff.clerkDataList_)
        if (clerk->clerkCategory_ == GuestData::CATEGORY_MANAGER) strengths.push_back(clerk->nowPhysical_);
    return static_cast<int>(std::ranges::max_element(strengths) - strengths.begin());
}

// What a recipe starts from, goods that are heard of but not found, those whose next levels bring others to light, or the best.
Ptr<const GoodsData> ScriptedPlayer::ChooseSubject() {
    if (recipe_) return &app.tables.goodsData_[recipe_->goods_material_];
    const auto isSold = [&](const GoodsData& goods) {
        return std::ranges::any_of(app.tables.storeFormData_, [&](const StoreFormData& form) {
            return HasShopOf(form) && GoodsData::IsCanAppear(form, goods);
        });
    };
    std::vector<Ptr<const GoodsData>> open;
    for (const GoodsData& goods : app.tables.goodsData_) {
        if (goods.discoverType_ != GoodsData::DISCOVERTYPE_LVUP || !isSold(goods)) continue;
        if (goods.state_ == GoodsData::STATE_UNFINDED_HIDE) open.push_back(&goods);
        if (goods.state_ != GoodsData::STATE_UNFINDED) continue;
        for (const IntPair& term : goods.hideTermGoods_)
            if (app.tables.goodsData_[term[0]].state_ == GoodsData::STATE_FINDED) open.push_back(&app.tables.goodsData_[term[0]]);
    }
    if (open.empty() || Random(2) == 0) return BestOfAnyShop();
    return open[Random(static_cast<int>(open.size()))];
}

// So that each kind of shop gets better.
Ptr<const GoodsData> ScriptedPlayer::BestOfAnyShop() {
    const StoreFormData& form = app.world.maps_[Random(static_cast<int>(app.world.maps_.size()))]->store_->GetStoreFormData();
    Ptr<const GoodsData> best;
    const auto price = [](const GoodsData& goods) { return goods.GetParam(ShelfData::PARAM_PRICE, nullptr); };
    for (const GoodsData& goods : app.tables.goodsData_)
        if (goods.state_ == GoodsData::STATE_FINDED && GoodsData::IsCanAppear(form, goods) &&
            (!best || price(goods) > price(*best)))
            best = &goods;
    return best;
}

namespace {

// The row of the best; of several the first one.
int BestOf(const std::vector<int>& worth) {
    return static_cast<int>(std::ranges::max_element(worth) - worth.begin());
}

} // namespace

// Of the lists of shops and goods: the subject, or any shop and there what is sold at the best price.
int ScriptedPlayer::ResearchRow(const SubForm& window) const {
    std::vector<int> worth; // of each row
    if (window.type_ == SubForm::TYPE_RESEARCH_GOODS_SHOP) {
        for (const StoreFormData& form : app.tables.storeFormData_)
            if (HasShopOf(form)) worth.push_back(subject_ && GoodsData::IsCanAppear(form, *subject_) ? 1 : 0);
    } else {
        const StoreFormData& form = *dynamic_cast<const GoodsGrid&>(window).form_;
        for (const GoodsData& goods : app.tables.goodsData_) {
            if (goods.state_ == GoodsData::STATE_UNFINDED || !GoodsData::IsCanAppear(form, goods)) continue;
            const bool isSold = goods.state_ == GoodsData::STATE_FINDED;
            worth.push_back(subject_ ? subject_.Get() == &goods : isSold ? goods.GetParam(ShelfData::PARAM_PRICE, nullptr) : 0);
        }
    }
    return BestOf(worth);
}

// Of the same lists for a contest: the goods that suit it best.
int ScriptedPlayer::ContestRow(const SubForm& window) const {
    const ContestData& contest = dynamic_cast<const ContestStep&>(window).contest_;
    const auto worthIn = [&](const StoreFormData& form) {
        std::vector<int> worth;
        for (const GoodsData& goods : app.tables.goodsData_) {
            if (goods.state_ != GoodsData::STATE_FINDED || !GoodsData::IsCanAppear(form, goods)) continue;
            const bool suits = contest.typeName_ < 0 || contest.typeName_ == goods.typeName_;
            worth.push_back(contest.GetContestEva(goods, nullptr) + (suits ? 1000 : 0));
        }
        return worth;
    };
    if (window.type_ == SubForm::TYPE_CONTEST_SELECT_GOODS) return BestOf(worthIn(*dynamic_cast<const GoodsGrid&>(window).form_));
    std::vector<int> shops;
    for (const StoreFormData& form : app.tables.storeFormData_)
        if (HasShopOf(form)) {
            const std::vector<int> worth = worthIn(form);
            shops.push_back(worth.empty() ? 0 : std::ranges::max(worth));
        }
    return BestOf(shops);
}

// Of the boosts that are held: what the recipe takes, or the best for which there are hearts.
void ScriptedPlayer::ChooseBoosts(SubForm& window) {
    std::vector<int> listed, worth;
    for (const ItemData& item : app.tables.itemData_) {
        if (item.type_ != ItemData::TYPE_STRENGTHEN || item.haveNum_ == 0) continue;
        listed.push_back(item.id_);
        worth.push_back(HasHeartsFor(item) ? item.researchCost_ : -item.researchCost_);
    }
    if (listed.empty()) return;
    if (recipe_)
        for (const int item : recipe_->itemList_)
            Choose(window, static_cast<int>(std::ranges::find(listed, item) - listed.begin()));
    else
        for (int i = 0; i < Research::RESEARCH_ITEMS; ++i) Choose(window, BestOf(worth));
    Choose(window, ListWindow::BUTTON);
}

// What the recipe asks for, then some of the cheapest boosts.
void ScriptedPlayer::FillBasket() {
    std::int64_t rest = Allowance();
    const int most = isBold_ ? 9 : 3; // of each
    std::vector<Ptr<ItemData>> items;
    if (recipe_)
        for (const int item : recipe_->itemList_) items.push_back(&app.tables.itemData_[item]);
    for (ItemData& item : app.tables.itemData_) items.push_back(&item);
    for (const Ptr<ItemData>& listed : items) {
        ItemData& item = *listed;
        if (item.type_ != ItemData::TYPE_STRENGTHEN || !udat.company.ChFlgSellStartGroup(item.sellGroup_)) continue;
        const int price = item.GetPrice(ItemData::PRICE_BUY);
        if (item.tempShopUse > 0) continue;
        item.tempShopUse = static_cast<int>(std::min<std::int64_t>({item.restNum_, most, price > 0 ? rest / price : 0}));
        rest -= price * item.tempShopUse;
    }
}

} // namespace lumistra::test
