// How the scripted player finds new goods: half of the recipes are guessed from their hints, otherwise the best goods get better.

#include "game/data/GoodsCombiData.h"
#include "game/data/GoodsData.h"
#include "game/data/GuestData.h"
#include "game/data/ItemData.h"
#include "game/data/ShelfData.h"
#include "game/data/StoreFormData.h"
#include "game/form/frame/SubForm.h"
#include "game/main/AppData.h"
#include "game/sim/player/UserData.h"
#include "game/sim/shop/Map.h"
#include "game/sim/town/Store.h"
#include "tests/game/ScriptedPlayer.h"

#include <algorithm>

namespace lumistra::test {

bool ScriptedPlayer::HasShopOf(const StoreFormData& form) {
    return std::ranges::any_of(AppData::GetInstance().maps_,
                               [&](const Ref<Map>& map) { return &map->store_->GetStoreFormData() == &form; });
}

// Half of the hints are understood at once: the recipe is made from goods that are known and items that can be had.
Ptr<const GoodsCombiData> ScriptedPlayer::GuessRecipe() {
    const auto isKnown = [&](int goods) { return app.goodsData_[goods].state_ == GoodsData::STATE_FINDED; };
    const auto canBeSold = [&](int goods) {
        return std::ranges::any_of(app.storeFormData_, [&](const StoreFormData& form) {
            return HasShopOf(form) && GoodsData::IsCanAppear(form, app.goodsData_[goods]);
        });
    };
    std::vector<Ptr<const GoodsCombiData>> open;
    for (const GoodsCombiData& recipe : app.goodsCombiData_) {
        if (recipe.goods_material_ < 0 || !isKnown(recipe.goods_material_) || isKnown(recipe.goods_product_)) continue;
        if (!canBeSold(recipe.goods_product_)) continue;
        if (std::ranges::all_of(recipe.itemList_,
                                [&](int item) { return app.itemData_[item].haveNum_ > 0 || app.itemData_[item].restNum_ > 0; }))
            open.push_back(&recipe);
    }
    if (open.empty() || Random(2) == 0) return nullptr;
    return open[static_cast<std::size_t>(Random(static_cast<int>(open.size())))];
}

// Among the managers, as they are listed.
int ScriptedPlayer::FittestManager() const {
    std::vector<int> strengths;
    for (const Ref<GuestData>& clerk : udat.clerkDataList_)
        if (clerk->clerkCategory_ == GuestData::CATEGORY_MANAGER) strengths.push_back(clerk->nowPhysical_);
    return static_cast<int>(std::ranges::max_element(strengths) - strengths.begin());
}

// Of the lists of shops and goods: where the recipe leads, or any shop and there what is sold at the best price.
int ScriptedPlayer::ResearchRow(const SubForm& window) {
    const Ptr<const GoodsData> base = recipe_ ? &app.goodsData_[recipe_->goods_material_] : nullptr;
    std::vector<int> worth; // of each row
    if (window.type_ == SubForm::TYPE_RESEARCH_GOODS_SHOP) {
        for (const StoreFormData& form : app.storeFormData_)
            if (HasShopOf(form)) worth.push_back(base ? GoodsData::IsCanAppear(form, *base) : Random(100));
    } else {
        for (const GoodsData& goods : app.goodsData_) {
            if (goods.state_ == GoodsData::STATE_UNFINDED || !GoodsData::IsCanAppear(*window.storeFormData_, goods)) continue;
            const bool isSold = goods.state_ == GoodsData::STATE_FINDED;
            worth.push_back(base ? base.Get() == &goods : isSold ? goods.GetParam(ShelfData::PARAM_PRICE, nullptr) : 0);
        }
    }
    return static_cast<int>(std::ranges::max_element(worth) - worth.begin());
}

// Of the boosts that are held: what the recipe takes, one after the other, or the best.
int ScriptedPlayer::ItemRow() const {
    const auto rowOf = [&](int item) {
        return static_cast<int>(std::count_if(app.itemData_.begin(), app.itemData_.begin() + item, [](const ItemData& other) {
            return other.type_ == ItemData::TYPE_STRENGTHEN && other.haveNum_ > 0;
        }));
    };
    return recipe_ ? rowOf(recipe_->itemList_[framesOnTop_ % recipe_->itemList_.Length()]) : rowOf(app.itemData_.Length()) - 1;
}

// What the recipe asks for, then some of the cheapest boosts.
void ScriptedPlayer::FillBasket() {
    std::int64_t rest = app.Long(AppData::SAVEL_MONEY) / (isBold_ ? 2 : 10);
    std::vector<Ptr<ItemData>> items;
    if (recipe_)
        for (const int item : recipe_->itemList_) items.push_back(&app.itemData_[item]);
    for (ItemData& item : app.itemData_) items.push_back(&item);
    for (const Ptr<ItemData>& listed : items) {
        ItemData& item = *listed;
        if (item.type_ != ItemData::TYPE_STRENGTHEN || !udat.ChFlgSellStartGroup(item.sellGroup_)) continue;
        const int price = item.GetPrice(ItemData::PRICE_BUY);
        if (item.tempShopUse > 0) continue;
        item.tempShopUse = static_cast<int>(std::min<std::int64_t>({item.restNum_, 3, price > 0 ? rest / price : 0}));
        rest -= price * item.tempShopUse;
    }
}

} // namespace lumistra::test
