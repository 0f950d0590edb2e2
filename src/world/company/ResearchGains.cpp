/*
 * Turns the experience of a finished research into levels, units and better values of goods. The
 * constructor copies level and experience of the goods concerned into gains, and Flow moves only
 * these copies, frame by frame. Apply writes them back, and Finish reads the written levels to
 * tell which goods come next, so it has to follow Apply. ApplyBonus stands apart and changes the
 * researched goods at once. All three bring the shelves of all shops up to date.
 */
#include "world/company/ResearchGains.h"

#include "world/AppData.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/ItemData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TrophyData.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr int HIGHEST_VALUE = 9999;

// The further an item is ahead of the goods, the more it improves them.
int ImprovementOf(int gap) {
    constexpr int SMALL = 100, LARGE = 300;
    if (gap < 1) return 0;
    if (gap < SMALL) return 1;
    return gap < LARGE ? 2 : 3;
}

bool ComesByLevel(const GoodsData& goods) {
    return goods.state_ == GoodsData::STATE_UNFINDED_HIDE && goods.discoverType_ == GoodsData::DISCOVERTYPE_LVUP;
}

} // namespace

// Counts the multiples passed, not the levels gained: by threes, a rise from 2 to 7 passes 3 and 6
// and gives 2, one from 3 to 5 gives none.
int ResearchGains::Gain::NewUnits() const {
    if (goods->setGoodsType_ == GoodsData::SETGOODSTYPE_COOKING) return 0;
    return level / GoodsData::WORKI_RR_LVUPNUM_ADDSHELFRATE - levelBefore / GoodsData::WORKI_RR_LVUPNUM_ADDSHELFRATE;
}

ResearchGains::ResearchGains(const StoreFormData& form, GoodsData& researched, std::span<const int> items, int experience) {
    constexpr int OF_RESEARCHED = 200, OF_OTHERS = 25; // percent of the experience
    AppData& game = AppData::GetInstance();
    const auto hasForm = [&](const Ref<Map>& map) { return map->store_->GetStoreFormData().id_ == form.id_; };
    const auto shop = std::ranges::find_if(game.world.maps_, hasForm);
    // Without a shop of this form the current one lends its values.
    shop_ = shop != game.world.maps_.end() ? *shop : game.world.GetNowMap();
    for (const Ref<Map>& map : game.world.maps_) strengths_.push_back({map->GetRBPhysical(), 0});

    const auto add = [this](GoodsData& goods, int share) {
        gains_.push_back({&goods, goods.lv_, goods.lv_, 0, goods.exp_, share});
    };
    // Comes first, since ApplyBonus takes the front gain for the researched goods. An experience
    // of 50 gives it 100 and other found goods 12.
    add(researched, experience * OF_RESEARCHED / 100);
    for (GoodsData& goods : game.tables.goodsData_) {
        if (&goods == &researched || goods.state_ == GoodsData::STATE_UNFINDED || !GoodsData::IsCanAppear(form, goods)) continue;
        add(goods, goods.state_ == GoodsData::STATE_FINDED ? experience * OF_OTHERS / 100 : 0); // the others are for Finish
    }

    if (researched.state_ != GoodsData::STATE_FINDED) return;
    for (const int item : items) {
        if (item < 0) continue;
        for (int param = ShelfData::PARAM_PRICE; param <= ShelfData::PARAM_QUALITY; ++param) {
            // Measured before the bonus is applied, so all items compare with the same value and
            // their improvements add up.
            const int value = researched.GetParam(param, shop_.Get());
            if (param != ShelfData::PARAM_PRICE && value >= HIGHEST_VALUE) continue;
            bonus_[param] += ImprovementOf(game.tables.itemData_[item].tenantItemUp_[param] - value);
        }
    }
}

void ResearchGains::ApplyBonus() {
    GoodsData& researched = *gains_.front().goods;
    for (int param = 0; param < static_cast<int>(bonus_.size()); ++param) researched.researchParamUp_[param] += bonus_[param];
    UpdateShelves();
}

void ResearchGains::Flow(int frame) {
    if (frame < FLOW_FROM || frame >= FLOW_UNTIL) return;
    for (Gain& gain : gains_) FlowInto(gain, frame);
}
// Goods that the player has rise level by level. Others stop as soon as their level makes them known; those that only a recipe
// brings stay just below.
void ResearchGains::FlowInto(Gain& gain, int frame) {
    const GoodsData& goods = *gain.goods;
    const bool comesByLevel = ComesByLevel(goods);
    // Spreads the rest over the frames left: 130 at frame 15 gives 130 / 60 = 2, while frame 74
    // divides by 1 and takes all that remains. Apply ignores stillToCome, so leaving out that
    // frame can lose experience.
    const int share = gain.stillToCome < 1 ? 0 : std::max(1, gain.stillToCome / (FLOW_UNTIL - frame));
    gain.stillToCome -= share;
    if (!comesByLevel || gain.level != GoodsData::LV_MIN) gain.exp += share;
    const int goal = goods.GetLvUpExp(gain.level);
    // At most one level a frame; experience beyond it waits for the next check.
    if (gain.exp < goal) return;
    if (goods.state_ == GoodsData::STATE_FINDED) {
        gain.exp -= goal;
        if (gain.level == GoodsData::LV_MAX) return; // the meter runs round
        ++gain.level;
        ++gain.levels;
    } else if (!comesByLevel) {
        gain.exp = goal;
    } else if (gain.level == GoodsData::LV_MIN_HIDE) {
        ++gain.level;
        ++gain.levels;
        gain.exp = 0;
    }
}

// The pointers lead into gains_ and last no longer than its elements.
std::vector<const ResearchGains::Gain*> ResearchGains::Risen() const {
    std::vector<const Gain*> risen;
    for (const Gain& gain : gains_)
        if (gain.levels > 0 && gain.goods->state_ == GoodsData::STATE_FINDED) risen.push_back(&gain);
    return risen;
}

// To be called once: levels rise only by what the goods still lack, but units are counted from
// levelBefore and would be added again.
bool ResearchGains::Apply() {
    for (const Gain& gain : gains_) {
        GoodsData& goods = *gain.goods;
        goods.exp_ = gain.exp;
        if (gain.level > goods.lv_) goods.LvUp(gain.level - goods.lv_);
        if (const int units = gain.NewUnits(); units > 0) {
            goods.AddGoods(units);
            goods.new_ = true;
        }
    }
    UpdateShelves();
    bool isStronger = false;
    const auto& maps = AppData::GetInstance().world.maps_;
    // Pairs the shops by their place in the list; one that has gained is enough for true.
    for (std::size_t i = 0; i < std::min(maps.size(), strengths_.size()); ++i) {
        strengths_[i].after = maps[i]->GetRBPhysical();
        isStronger |= strengths_[i].after > strengths_[i].before;
    }
    return isStronger;
}

std::vector<Ptr<GoodsData>> ResearchGains::Finish() {
    auto& all = AppData::GetInstance().tables.goodsData_;
    for (GoodsData& goods : all) {
        // A term is a row and the level it must have reached; one met term is enough.
        const auto isMet = [&](const IntPair& term) { return all[term[0]].lv_ >= term[1]; };
        if (goods.state_ == GoodsData::STATE_UNFINDED && std::ranges::any_of(goods.hideTermGoods_, isMet))
            goods.ChangeState(GoodsData::STATE_UNFINDED_HIDE);
    }
    std::vector<Ptr<GoodsData>> found;
    for (const Gain& gain : gains_)
        if (ComesByLevel(*gain.goods) && gain.goods->lv_ >= GoodsData::LV_MIN) found.push_back(gain.goods);
    UpdateShelves();
    return found;
}

// Does not ask whether the goods were found before: each call reports to the trophies and pays the
// coins.
void ResearchGains::Discover(GoodsData& goods) {
    goods.ChangeState(GoodsData::STATE_FINDED);
    TrophyData::Report(TrophyData::TERMMODE_DISCOVERGOODS_NUM, 1);
    UserData::GetInstance().purse.AddResearchPoint(Purse::RP_COIN, COINS_FOR_NEW_GOODS);
}

void ResearchGains::UpdateShelves() {
    for (const Ref<Map>& map : AppData::GetInstance().world.maps_)
        for (const Ref<Shelf>& shelf : map->shelfList_) shelf->Update_param(*map);
}

} // namespace lumistra
