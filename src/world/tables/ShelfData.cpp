/*
 * Holds the rules for a kind of shop object: how it is found, counted and levelled up, which shops
 * may have it and what goods it starts with. Found state, level, uses and number owned live in the
 * table's row and so are shared by all objects of the kind. Guests' uses are measured against
 * GetLvUpExp, and the level then sets the strength of the effects on neighbours.
 */
#include "world/tables/ShelfData.h"

#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/shop/BetterByUse.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TrophyData.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

void ShelfData::Init() {
    lv_ = LV_MIN;
    guestUseNum_ = 0;
    isNewSet_ = false;
    haveNum_ = xlsInitHaveNum_;
}

void ShelfData::NewGame() {
    Init();
    // FLAG_INIT wins if both flags are set; a kind with neither begins unfound.
    state_ = Check(FLAG_INIT) ? STATE_FINDED : Check(FLAG_INIT_KEY) ? STATE_FINDED_KEY : STATE_UNFINDED;
    stateCnt_ = 0;
    new_ = false;
}

void ShelfData::ChangeState(int state, bool isHaveNumUp) {
    if (state == STATE_FINDED_KEY) {
        // A kind that is already available is not locked again, and its stateCnt_ runs on.
        if (state_ == STATE_FINDED) return;
        new_ = true;
    }
    if (state == STATE_FINDED && state_ != STATE_FINDED) {
        new_ = true;
        // Finding a counted kind gives the first piece, but only to a player who has none.
        if (isHaveNumUp && Check(FLAG_SHELF_NUMBER) && haveNum_ == 0) AddShelf(1);
    }
    state_ = state;
    stateCnt_ = 0;
}

void ShelfData::UpdateNetSet() {
    // Fame comes once for each kind until Init clears the mark.
    if (isNewSet_) return;
    isNewSet_ = true;
    UserData::GetInstance().reputation.AddFame(TrophyData::REPUTATION_ADD_NEWSHELF);
}

Ptr<MapchipData> ShelfData::GetMapchipData() const {
    return mapchipDataId_ == -1 ? nullptr : &AppData::GetInstance().tables.mapchipData_[mapchipDataId_];
}

bool ShelfData::HasCard() const {
    return !Check(FLAG_USE_STOP) || setPlace_ != SETPLACE_OUTSTORE;
}
bool ShelfData::IsDisplayShelfData() const {
    return setGoodsType_ != GoodsData::SETGOODSTYPE_NONE && setGoodsType_ != GoodsData::SETGOODSTYPE_COOKING;
}

bool ShelfData::IsCanAppear(const StoreFormData& storeFormData) const {
    // An empty list means that every form of shop may have it.
    return belongStoreFormData_.IsEmpty() ||
           std::ranges::find(belongStoreFormData_, storeFormData.id_) != belongStoreFormData_.end();
}

bool ShelfData::IsExistNewAll(int ch_category) {
    AppData& game = AppData::GetInstance();
    const Ref<Map>& map = game.world.GetNowMap();
    if (!map || !map->store_) return false;
    const StoreFormData& form = map->store_->GetStoreFormData();
    return std::ranges::any_of(game.tables.shelfData_, [&](const ShelfData& shelf) {
        return (ch_category == -1 || ch_category == shelf.category_) && shelf.IsCanAppear(form) &&
               shelf.state_ != STATE_UNFINDED && (shelf.new_ || IsExistGoodsNew(shelf, form));
    });
}

bool ShelfData::IsExistGoodsNew(const ShelfData& shelfData, const StoreFormData& storeFormData) {
    // For a table the goods are not asked, so only its own mark can make it new.
    if (const Ptr<MapchipData> chip = shelfData.GetMapchipData(); chip && chip->IsTableObject()) return false;
    return std::ranges::any_of(AppData::GetInstance().tables.goodsData_, [&](const GoodsData& goods) {
        return goods.state_ == GoodsData::STATE_FINDED && goods.new_ && goods.setGoodsType_ == shelfData.setGoodsType_ &&
               GoodsData::IsCanAppear(storeFormData, shelfData, goods);
    });
}

Ptr<GoodsData> ShelfData::GetLoadMapSetGoods(const StoreFormData& storeFormData) const {
    // An entry for this very form goes before the general one, marked -1. With entries for -1 and
    // 2, form 2 gets its own goods and form 3 the general ones.
    for (const int form : {storeFormData.id_, -1}) {
        const auto found = std::ranges::find(discoverAddGoods2_, form, [](const IntPair& pair) { return pair[0]; });
        if (found != discoverAddGoods2_.end()) return &AppData::GetInstance().tables.goodsData_[(*found)[1]];
    }
    return nullptr;
}

int ShelfData::RatingOf(int paramId, int value) {
    return paramId == PARAM_PRICE ? RuleMath::RateConvert(value, 0, PARAM_EVAMAX_PRICE, 0, 1000) : Mayor::GetParamEva(value);
}

int ShelfData::GetLvUpExp(int nowLv, const ShelfData& shelfData) {
    if (nowLv < LV_MIN) return 0;
    constexpr int FIRST = 30, LAST = 900, PERCENT = 80;
    // Where the easing gives 30, this makes 30 * 80 / 100 = 24 uses. A build time of 100 leaves
    // them at 24, one of 300 asks for 8 * 24 = 192.
    const int uses = RuleMath::Easing(FIRST, LAST, LV_MAX, nowLv, -80) * PERCENT / 100;
    const float difficulty = RuleMath::RateConvert(static_cast<float>(shelfData.buildTime_), 100, 300, 1, 8);
    return static_cast<int>(difficulty * static_cast<float>(uses));
}

void ShelfData::CountGuestUse(const Human& human) {
    // The kind must have a picture here, as the chip is read without asking for none. Staff rooms,
    // registers and things outside the shop gain nothing from use.
    const int kind = GetMapchipData()->spShelfInfo_;
    if (kind == MapchipData::SPSHELFINFO_CLERKROOM || kind == MapchipData::SPSHELFINFO_REGI || setPlace_ == SETPLACE_OUTSTORE)
        return;
    CountUse(*this, guestUseNum_, GetLvUpExp(lv_, *this), human,
             [this](const Shelf& shelf) { return shelf.shelfDataId_ == id_; });
}

void ShelfData::LvUp(int lvUpNum) {
    // Levels beyond the top are dropped: 97 and 5 more give 99.
    lv_ = std::min(lv_ + lvUpNum, LV_MAX);
    AppData::GetInstance().world.Update_shopTownPoint();
}

int ShelfData::GetSurroundEffValue(int index) const {
    // Level 1 gives the table's lowest value for this effect, level 99 its highest.
    return RuleMath::RateConvert(lv_, LV_MIN, LV_MAX, surroundEff_value_min_[index], surroundEff_value_max_[index]);
}

} // namespace lumistra
