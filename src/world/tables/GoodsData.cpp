/*
 * Follows goods from unknown through heard of to obtained, with their stock, level and new mark,
 * and answers what they are worth and where they may be sold. ChangeState and AddGoods call each
 * other: stock makes unknown goods found, and finding goods may bring the first unit, so each sets
 * its own field before it calls the other. Parameters are not stored but worked out on demand from
 * the row, the level, research and the shop's menu. The two IsCanAppear decide by form of shop,
 * then by group of shelf.
 */
#include "world/tables/GoodsData.h"

#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/tables/IconIds.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TrophyData.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr int VALUE_MAX = 9999;

// groups[i] belongs to forms[i]. Without an entry for this form, every group fits.
int GroupOf(const Array<int>& forms, const Array<int>& groups, int form) {
    // With forms {2, 5} and groups {1, 3}, form 5 is found at position 1 and gives group 3. A list
    // of groups that is not empty therefore needs an entry for each form.
    const auto found = std::ranges::find(forms, form);
    if (groups.IsEmpty() || found == forms.end()) return ShelfData::LISTUPID_ALL;
    return groups[found - forms.begin()];
}

} // namespace

// The columns must have been read before, as the stock comes from xlsInitHaveNum_. new_ stays as
// it is; NewGame clears it itself.
void GoodsData::Init() {
    state_ = STATE_UNFINDED;
    lv_ = LV_MIN_HIDE;
    exp_ = 0;
    isNewSet_ = false;
    haveNum_ = xlsInitHaveNum_;
    isMenu_ = true;
    isResearchOnHide_ = false;
    researchParamUp_ = {};
    provideMenuInfo_ = PROVIDEMENUINFO_PROVIDE;
}

void GoodsData::NewGame() {
    Init();
    // Passing false keeps the stock at what the table says: goods with FLAG_INIT and no initial
    // stock begin found, but with 0 units.
    if (Check(FLAG_INIT) || xlsInitHaveNum_ > 0)
        ChangeState(STATE_FINDED, false);
    else if (Check(FLAG_INIT_HIDE))
        ChangeState(STATE_UNFINDED_HIDE);
    // Must come last, since ChangeState has just marked these goods as new.
    new_ = false;
}

void GoodsData::ChangeState(int state, bool isHaveNumUp) {
    const int before = state_;
    state_ = state;
    stateCnt_ = 0;
    if (before == STATE_UNFINDED && state == STATE_UNFINDED_HIDE) new_ = true;
    // What follows happens only on the step into STATE_FINDED, not when found goods are set to
    // found again.
    if (before == STATE_FINDED || state != STATE_FINDED) return;

    new_ = true;
    isResearchOnHide_ = true;
    // Lifts the hidden level 0 to 1 and keeps any higher level.
    lv_ = std::max(lv_, LV_MIN);
    if (isHaveNumUp && haveNum_ == 0) AddGoods(); // which finds the state already changed
    for (const Ref<Map>& map : AppData::GetInstance().world.maps_) map->Update_menu();
}

void GoodsData::AddGoods(int num) {
    if (num == 0) return;
    // The stock rises before ChangeState looks at it: 3 units of unknown goods make 3, not 4,
    // because haveNum_ is no longer 0 there. Above 99 the surplus is lost. Goods only heard of
    // gain stock here but keep their state.
    haveNum_ = std::min(haveNum_ + num, HAVE_MAX);
    if (state_ == STATE_UNFINDED) ChangeState(STATE_FINDED);
}

void GoodsData::LvUp(int lvUpNum) {
    lv_ = std::min(lv_ + lvUpNum, LV_MAX);
    AppData::GetInstance().world.Update_shopTownPoint();
}

void GoodsData::UpdateNetSet() {
    // Fame comes once in a game; Init makes it possible again.
    if (isNewSet_) return;
    isNewSet_ = true;
    UserData::GetInstance().reputation.AddFame(TrophyData::REPUTATION_ADD_NEWGOODS);
}

void GoodsData::DeleteNewMark() {
    for (GoodsData& goods : AppData::GetInstance().tables.goodsData_) goods.new_ = false;
}

int GoodsData::GetParam(int paramId, int lv, const Map* map) const {
    int value = xlsInitParam_[paramId].At(lv, LV_MIN, LV_MAX);
    // The order of the PARAM_ values matters here: all behind PARAM_QUALITY are returned as the
    // table gives them, without research or a limit. Price gets research but skips the limit of
    // VALUE_MAX.
    if (paramId > ShelfData::PARAM_QUALITY) return value;
    value += researchParamUp_.At(paramId);
    if (paramId == ShelfData::PARAM_PRICE) return value;
    value = std::min(value, VALUE_MAX);
    if (paramId != ShelfData::PARAM_CHARM || !map || !IsDish()) return value;
    // A charm of 200 with 4 dishes on the menu gives 200 * (5 * 4 + 100) / 100 = 240. Multiplying
    // first keeps the whole-number division from dropping the bonus.
    return std::min(value * (MENU_CHARM * map->provideMenuNum_ + 100) / 100, VALUE_MAX);
}

int GoodsData::GetParamEva(int paramId, const Map* map) const {
    return ShelfData::RatingOf(paramId, GetParam(paramId, map));
}

int GoodsData::GetLvUpExp(int nowLv) const {
    // Level 0 asks for the same amount whatever the difficulty. From level 1 on, nowLv - 1 counts
    // the steps on the curve, so that level 99 is step 98.
    if (nowLv < LV_MIN) return 300;
    const float difficulty = RuleMath::RateConvert(static_cast<float>(lvUpDifficult_), 0, 1000, 1, 10);
    return static_cast<int>(difficulty * static_cast<float>(RuleMath::Easing(300, 9000, 98, nowLv - 1, -80)));
}

int GoodsData::CountDiscovered() {
    AppData& game = AppData::GetInstance();
    const auto isKnownForm = [&](int form) { return game.tables.storeFormData_[form].state_ == StoreFormData::STATE_FINDED; };
    return static_cast<int>(std::ranges::count_if(game.tables.goodsData_, [&](const GoodsData& goods) {
        // An empty list of forms means every form, so such goods count as soon as they are found.
        return goods.state_ == STATE_FINDED && (goods.storeForm_.IsEmpty() || std::ranges::any_of(goods.storeForm_, isKnownForm));
    }));
}

bool GoodsData::IsCanAppear(const StoreFormData& storeFormData, const GoodsData& goodsData) {
    return goodsData.storeForm_.IsEmpty() ||
           std::ranges::find(goodsData.storeForm_, storeFormData.id_) != goodsData.storeForm_.end();
}

bool GoodsData::IsCanAppear(const StoreFormData& storeFormData, const ShelfData& shelfData, const GoodsData& goodsData) {
    if (!shelfData.IsCanAppear(storeFormData) || !IsCanAppear(storeFormData, goodsData)) return false;
    const int shelfGroup = GroupOf(shelfData.belongStoreFormData_, shelfData.listUpId_, storeFormData.id_);
    const int goodsGroup = GroupOf(goodsData.storeForm_, goodsData.listUpId_, storeFormData.id_);
    // Groups 2 and 3 do not meet, but 2 and LISTUPID_ALL do: one open side is enough.
    return shelfGroup == ShelfData::LISTUPID_ALL || goodsGroup == ShelfData::LISTUPID_ALL || shelfGroup == goodsGroup;
}

bool GoodsData::IsExistNewMarkFromStoreForm(const StoreFormData& storeFormData) {
    // Goods that are only heard of count too, since ChangeState marks them as new.
    return std::ranges::any_of(AppData::GetInstance().tables.goodsData_,
                               [&](const GoodsData& goods) { return goods.new_ && IsCanAppear(storeFormData, goods); });
}

GoodsData::IconDrawInfo GoodsData::GetIconDrawInfo(bool isMainWindow) const {
    const int type = icon_[isMainWindow ? ICONIDX_MAINTYPE : ICONIDX_WINTYPE];
    const int index = icon_[isMainWindow ? ICONIDX_MAININDEX : ICONIDX_WININDEX];
    switch (type) {
    case ICONTYPE_MAIN_GAMESHOP: return {IconIds::ICON_GOODS_MAIN_GAMESHOP, index};
    case ICONTYPE_MAIN_BREAD: return {IconIds::ICON_GOODS_MAIN_BREAD, index};
    case ICONTYPE_MAIN_BOOK: return {IconIds::ICON_GOODS_MAIN_BOOK, index};
    case ICONTYPE_MAIN_CLOTHING:
    // Both clothing types share one icon family; only the index tells their pictures apart.
    case ICONTYPE_MAIN_CLOTHING2: return {IconIds::ICON_GOODS_MAIN_CLOTHING2, index};
    case ICONTYPE_WIN_GAMESHOP: return {IconIds::ICON_GOODS_WIN_GAMESHOP, index};
    case ICONTYPE_WIN_BREAD: return {IconIds::ICON_GOODS_WIN_BREAD, index};
    case ICONTYPE_WIN_MUSEUM: return {IconIds::ICON_GOODS_WIN_MUSEUM, index};
    case ICONTYPE_WIN_CLOTHING: return {IconIds::ICON_GOODS_WIN_CLOTHING, index};
    case ICONTYPE_WIN_BOOK: return {IconIds::ICON_GOODS_WIN_BOOK, index};
    case ICONTYPE_WIN_STANDFOOD: return {IconIds::ICON_GOODS_WIN_STANDFOOD, index};
    case ICONTYPE_COM_BERGER: return {IconIds::ICON_GOODS_COM_BERGER, index};
    case ICONTYPE_COM_RAMEN: return {IconIds::ICON_GOODS_COM_RAMEN, index};
    default: return {0, index}; // glass cases, paintings and statues: game/draw/Chips.cpp takes only the number
    }
}

} // namespace lumistra
