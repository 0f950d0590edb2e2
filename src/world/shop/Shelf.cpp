// What an object is and what it is worth: its values follow from its type, its goods and its neighbours. And how strongly it
// draws people.

#include "world/shop/Shelf.h"

#include "world/AppData.h"
#include "world/Chance.h"
#include "world/RuleMath.h"
#include "world/Uids.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Group.h"
#include "world/shop/Map.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/MaterialData.h"
#include "world/tables/ShelfData.h"

#include <algorithm>

namespace lumistra {

namespace {

constexpr int VALUE_MAX = 9999;
constexpr int HARDLY_REACHED = 1; // charm of what nobody can pass

enum { GOODS_CHAIN, GOODS_EFFECT, GOODS_VALUE }; // of GoodsData::surroundEff_

// No value falls below 0. The price has a ceiling of its own, the others share VALUE_MAX.
int Limited(int paramId, int value) {
    return RuleMath::Clamp(value, 0, paramId == ShelfData::PARAM_PRICE ? ShelfData::PARAM_EVAMAX_PRICE : VALUE_MAX);
}

// Only distances 2 to 4 weaken an effect; every other number counts in full.
int PercentAt(int distance) {
    switch (distance) {
    case 2: return 75;
    case 3: return 50;
    case 4: return 25;
    default: return 100;
    }
}

int ParamChangedBy(int effectType) { // -1: none
    switch (ShelfData::SURROUNDEFFTYPE_VALUETYPE[effectType]) {
    case ShelfData::SURROUNDEFFTYPE_PRICE: return ShelfData::PARAM_PRICE;
    case ShelfData::SURROUNDEFFTYPE_QUALITY: return ShelfData::PARAM_QUALITY;
    case ShelfData::SURROUNDEFFTYPE_CHARM: return ShelfData::PARAM_CHARM;
    default: return -1;
    }
}

} // namespace

Shelf::Shelf() {
    Init();
}
Shelf::~Shelf() = default;

void Shelf::Init() {
    // Id -1 stands for no goods, which GetGoodsData turns into null. The material starts at row 0
    // instead, so GetMaterialData can always look one up.
    goods_ = {-1, 0, 0};
    material_ = {0, MATERIALNUM_MAX};
}

void Shelf::Init(const ShelfData& shelfData, Tile baseAddress, HalfTile address2, const Map& map) {
    Init();
    // The type must be set before Update_param, which looks it up. Goods come later, and whoever
    // adds them has to call Update_param again.
    shelfDataId_ = shelfData.id_;
    baseAddress_ = baseAddress;
    address2_ = address2;
    Update_param(map);
    uid_ = GetUniqueId(map);
    ChangeState(STATE_NORMAL);
}

// --- Look-ups

ShelfData& Shelf::GetShelfData() const {
    return AppData::GetInstance().tables.shelfData_[shelfDataId_];
}

const MapchipData& Shelf::GetMapchipData() const {
    return *GetShelfData().GetMapchipData();
}

// A type without a map chip is of no kind, where GetMapchipData would need one.
bool Shelf::IsKind(int spShelfInfo) const {
    const Ptr<MapchipData> chip = GetShelfData().GetMapchipData();
    return chip && chip->spShelfInfo_ == spShelfInfo;
}

GoodsData* Shelf::GetGoodsData() const {
    return goods_.id == -1 ? nullptr : &AppData::GetInstance().tables.goodsData_[goods_.id];
}

MaterialData& Shelf::GetMaterialData() const {
    return AppData::GetInstance().tables.materialData_[material_.id];
}

Ref<Shelf> Shelf::GetShelfFromUid(int uid, const Map& map) {
    return map.GetShlefFormUid(uid);
}

Ref<Shelf> Shelf::GetShelfFromTaskShelf(const Human& human, const Map& map) {
    // Looks the object up again by its uid in the given map, so the result is null when the person
    // has no work or the object is no longer there.
    return human.work_.shelf ? GetShelfFromUid(human.work_.shelf->uid_, map) : nullptr;
}

int Shelf::GetUniqueId(const Map& map) {
    // Unique within this map only, and the number counts as taken only once the object can be
    // found in the map.
    return FirstFreeUid([&map](int uid) { return GetShelfFromUid(uid, map) != nullptr; });
}

// --- Values

void Shelf::Update_param(const Map& map) {
    const ShelfData& type = GetShelfData();
    const GoodsData* goods = GetGoodsData();
    // The values are built anew from the type at its level plus the goods, so repeated calls do
    // not pile up. Neighbours, chain, limits and sale then follow in this order.
    for (int i = 0; i < PARAM_NUM; ++i) {
        const int ofGoods = goods ? goods->GetParam(i, &map) : 0;
        param_[i] = Limited(i, type.xlsInitParam_[i].At(type.lv_, ShelfData::LV_MIN, ShelfData::LV_MAX) + ofGoods);
    }
    for (int i = 0; i < LANDP_MAX; ++i)
        landP_[i] = std::min(type.xlsInitLandP_[i] + (goods ? goods->xlsInitLandP_[i] : 0), VALUE_MAX);

    // A chain is only noted in the loop and applied afterwards, so its place in the list does not
    // matter and several chain entries count once.
    bool hasChain = false;
    for (const Ints<int, 5>& effect : surroundEffList_) {
        const int kind = effect[ShelfData::SURROUNDEFFIDX_EFFTYPE];
        if (kind == ShelfData::SURROUNDEFFTYPE_CHAIN)
            hasChain = true;
        else if (const int param = ParamChangedBy(kind); param != -1)
            param_[param] += ValueOfEffect(effect);
    }
    if (hasChain) {
        // The percentage works on the sums that include the neighbours: with 20 percent from the
        // chain, a price of 150 becomes 180.
        const int percent = chain_.count * ShelfData::SURROUNDEFFTYPE_VALUE_CHAIN + 100;
        for (const int i : {ShelfData::PARAM_PRICE, ShelfData::PARAM_CHARM, ShelfData::PARAM_QUALITY})
            param_[i] = param_[i] * percent / 100;
    }
    // Harmful neighbours can push a value below 0 and helpful ones above its ceiling, so the
    // limits are applied again.
    for (int i = 0; i < PARAM_NUM; ++i) param_[i] = Limited(i, param_[i]);
    constexpr int LEAST_SALE_PRICE = 10;
    // Halved last, after the limits: 500 becomes 250, while 15 would become 7 and is held at 10.
    if (flag_ & FLG_SALE) param_[ShelfData::PARAM_PRICE] = std::max(param_[ShelfData::PARAM_PRICE] / 2, LEAST_SALE_PRICE);
}

// Neighbours count for less from farther away. What helps, helps by 1 at least.
int Shelf::ValueOfEffect(const Ints<int, 5>& effect) {
    if (ParamChangedBy(effect[ShelfData::SURROUNDEFFIDX_EFFTYPE]) == -1) return 0;
    const int value = effect[ShelfData::SURROUNDEFFIDX_VALUE];
    // A value of 10 at distance 3 gives 5, and 1 at distance 4 gives 0, which is raised to 1. A
    // harmful -1 at distance 4 is rounded to 0 and stays there.
    const int scaled = value * PercentAt(effect[ShelfData::SURROUNDEFFIDX_DIS]) / 100;
    return value < 0 ? scaled : std::max(scaled, 1);
}

int Shelf::GetParam(int paramId) const {
    // Only the answer changes, not param_, so the full charm is back as soon as the flag is gone.
    return paramId == ShelfData::PARAM_CHARM && flag_ & FLG_IS_DIFFICULTPASSES ? HARDLY_REACHED : param_[paramId];
}

int Shelf::GetParamEva(int paramId) const {
    return ShelfData::RatingOf(paramId, GetParam(paramId));
}

int Shelf::GetStockMax() const {
    // The bonus of the goods enlarges the room, but never beyond STOCK_MAX.
    return std::min(GetShelfData().stockMax_ + goods_.bonus, STOCK_MAX);
}

int Shelf::GetStockRate() const {
    const int most = GetStockMax();
    // An object that holds no stock counts as full, which also avoids dividing by 0. Otherwise it
    // is a rounded-down percentage: 3 of 8 gives 37.
    return most == 0 ? 100 : goods_.count * 100 / most;
}

void Shelf::AddShopProduct(int num) {
    // What does not fit is dropped without notice to the caller.
    goods_.count = std::min(goods_.count + num, GetStockMax());
}

void Shelf::SubShopProduct(int num) {
    goods_.count = std::max(goods_.count - num, 0);
}

// --- What it gives neighbours and guests

void Shelf::SetSurroundEffAry(Ints<int, 7>& out) const {
    out = {};
    const ShelfData& type = GetShelfData();
    const GoodsData* goods = GetGoodsData();
    // Set before the early return, so an empty display object still reports its impact type, -1,
    // with all other entries 0.
    out[ShelfData::XLSSURROUNDEFFIDX_IMPACTTYPE] = GetImpactType();
    if (type.IsDisplayShelfData()) {
        if (!goods) return;
        // A display object passes on the one effect of its goods; the effects of its type are not
        // used.
        out[ShelfData::XLSSURROUNDEFFIDX_EFFTYPE1] = goods->surroundEff_[GOODS_EFFECT];
        out[ShelfData::XLSSURROUNDEFFIDX_VALUE1] = goods->surroundEff_[GOODS_VALUE];
        return;
    }
    // Types and values each fill consecutive places from their first index on, so the type's lists
    // must fit the places in the array.
    for (int i = 0; i < type.surroundEff_type_.Length(); ++i)
        out[ShelfData::XLSSURROUNDEFFIDX_EFFTYPE1 + i] = type.surroundEff_type_[i];
    for (int i = 0; i < type.surroundEff_value_min_.Length(); ++i)
        out[ShelfData::XLSSURROUNDEFFIDX_VALUE1 + i] = type.GetSurroundEffValue(i);
}

int Shelf::GetImpactType() const {
    if (!GetShelfData().IsDisplayShelfData()) return GetShelfData().surroundEff_chainType_;
    const GoodsData* goods = GetGoodsData();
    return goods ? goods->surroundEff_[GOODS_CHAIN] : -1;
}

int Shelf::GetHeartColorIndex() const {
    const GoodsData* goods = GetGoodsData();
    return goods ? goods->noteChargeType_ : GetShelfData().noteChargeType_;
}

int Shelf::GetHeartChargeValue(bool isDisp) const {
    const int charm = GetParam(ShelfData::PARAM_CHARM);
    // The cap of 100 is for display only; the uncapped charm is what counts otherwise.
    return isDisp ? std::min(charm, 100) : charm;
}

bool Shelf::GetHeartSizeInfo() const {
    int chance = 10;
    if (GetShelfData().Check(ShelfData::FLAG_STOCKSHELF))
        chance = GetGoodsData() ? RuleMath::RateConvert(GetStockRate(), 50, 100, 0, 40) : 0;
    return Happens(chance);
}

int Shelf::GetEffRangeInterval() const {
    constexpr std::array<int, 11> EFFRANGEINTERVAL_QUALITY_TERM = {50, 100, 200, 350, 500, 700, 1000, 1500, 2000, 3000, 9999};
    constexpr int SPEED_UP = 5;
    const int quality = RuleMath::FirstAbove(GetParam(ShelfData::PARAM_QUALITY), EFFRANGEINTERVAL_QUALITY_TERM);
    // Quality, type and a running speed-up add up to one step, capped so that it stays in the
    // range that GetEffRangeIntervalFrame converts.
    return std::min(quality + GetShelfData().effRangeIntervalIndex_ + (itemUseChageSpeedUpCnt_ > 0 ? SPEED_UP : 0),
                    EFFRANGEINTERVAL_MAX);
}

int Shelf::GetEffRangeIntervalFrame() const {
    // A higher step means a shorter wait, from 120 at step 0 down to 30 at the highest.
    return RuleMath::RateConvert(GetEffRangeInterval(), 0, EFFRANGEINTERVAL_MAX, 120, 30);
}

void Shelf::SetHumanSelectRateValue(const Human& human, bool isRateFix) {
    constexpr int FIXED = 10;
    selectRateValue = isRateFix ? FIXED : param_[ShelfData::PARAM_CHARM];
    // param_ is read directly above, so the flag has to be checked here as well. It overrides the
    // fixed rate too.
    if (flag_ & FLG_IS_DIFFICULTPASSES) selectRateValue = HARDLY_REACHED;
    if (const GoodsData* goods = GetGoodsData())
        selectRateValue = selectRateValue * goods->visitRate_[human.GetGuestData().gender_] / 100;
}

} // namespace lumistra
