/*
 * Keeps the stock and found state of an item, and works out its resale price, its best parameter
 * and how it follows another in training. NewGame resets through Init before it marks the starting
 * items as found, while AddItem finds an item when it is first gained. For training,
 * GetClerkPupItemCombi looks at the special lists of the earlier item and falls back on comparing
 * sizes.
 */
#include "world/tables/ItemData.h"

#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/Words.h"
#include "world/tables/GuestData.h"

#include <algorithm>

namespace lumistra {

namespace {

// Only a plain BAD before makes it TOOBAD; after TOOBAD the next poor match is BAD again.
int Worse(int priEva) {
    return priEva == ItemData::CLERKPUPITEM_EVA_BAD ? ItemData::CLERKPUPITEM_EVA_TOOBAD : ItemData::CLERKPUPITEM_EVA_BAD;
}

} // namespace

const std::array<std::vector<int>, 3> ItemData::PUP_CART_SELECTINDEX = {{{2, 3, 4}, {1, 2, 3, 4}, {0, 1, 2, 3, 4}}};

void ItemData::Init() {
    state_ = STATE_UNFINDED;
    haveNum_ = initHaveNum_;
    restNum_ = initSellNum_;
    lv_ = LV_MIN;
    exp_ = 0;
    expTotal_ = 0;
}

void ItemData::NewGame() {
    Init();
    if (Check(FLAG_INIT) || initSellNum_ > 0) ChangeState(STATE_FINDED);
    // Cleared last, so that items known from the start carry no new mark.
    new_ = false;
}

void ItemData::AddItem(bool isNewMark, int num) {
    // Anything above the limit is lost: 95 held and 10 added make 99.
    haveNum_ = RuleMath::Clamp(haveNum_ + num, 0, HAVE_MAX);
    if (state_ == STATE_UNFINDED) ChangeState(STATE_FINDED);
    new_ = isNewMark;
}

bool ItemData::IsExistNewMark(int typeFlag) {
    return std::ranges::any_of(AppData::GetInstance().tables.itemData_, [&](const ItemData& item) {
        // Type 2, for example, is asked for by the bit of value 4.
        return item.state_ != STATE_UNFINDED && item.haveNum_ > 0 && item.new_ && (typeFlag & 1 << item.type_);
    });
}

int ItemData::GetPrice(int mode) const {
    if (mode == PRICE_BUY) return price_;
    constexpr int PARTS = 40; // the shop pays one in so many parts of the price, in money whatever it was bought for
    const int worth = currencyType_ == CURRENCYTYPE_COIN ? 100 : currencyType_ == CURRENCYTYPE_HEART ? 10 : 1;
    // A price of 200 coins sells for 200 * 100 / 40 = 500; the division drops fractions.
    return price_ * worth / PARTS;
}

ItemData::TopParam ItemData::GetTopParamStrs() const {
    if (useType_ == USETYPE_EQUIP_SATISFY) return {"満足", "+" + std::to_string(useValue_)};
    int top = 0, topValue = 0;
    for (int i = 0; i < GuestData::CLERKP_MAX; ++i) {
        const int value = GetBaseParam(i, lv_);
        // Only a larger value replaces the top, so a tie goes to the earlier parameter, and an
        // item that adds nothing shows the first one with +0.
        if (value > topValue) {
            top = i;
            topValue = value;
        }
    }
    return {GuestData::PARAM_NAME.at(top), "+" + std::to_string(topValue)};
}

std::string ItemData::GetContestPrizeStr(int num) const {
    const std::string prize = Words::LT(type_ == TYPE_EQUIP ? "装備「<0>」" : "ｱｲﾃﾑ「<0>」", name_);
    return num >= 2 ? prize + (Words::Jp() ? "" : " ") + Words::LT("<0>ｺ", num) : prize;
}

int ItemData::GetClerkPupItemCombi(const ItemData* itemData1, const ItemData& itemData2, int priEva) {
    if (!itemData1) return CLERKPUPITEM_EVA_USUALLY;
    const auto has = [](const Array<int>& list, int number) { return std::ranges::find(list, number) != list.end(); };
    // The listed partners come first, so they win even over a weak type or a smaller size.
    if (has(itemData1->clerkPupData_, itemData2.id_)) return CLERKPUPITEM_EVA_VERYGOOD;
    if (has(itemData1->clerkPupWeakType_, itemData2.clerkPupType_)) return Worse(priEva);
    return GetClerkPupTypeCombi(itemData1->clerkPupType_, itemData2.clerkPupType_, priEva);
}
int ItemData::GetClerkPupTypeCombi(int type1, int type2, int priEva) {
    if (type1 == type2) return CLERKPUPITEM_EVA_USUALLY;
    return type1 < type2 ? CLERKPUPITEM_EVA_GOOD : Worse(priEva);
}

std::int64_t ItemData::GetExpTotal() const {
    std::int64_t total = exp_;
    // Adds the full cost of the levels already passed to the progress in the present one: at level
    // 3 that is levels 1 and 2 plus exp_.
    for (int lv = LV_MIN; lv < lv_; ++lv) total += GetLvUpExp(lv);
    return total;
}

} // namespace lumistra
