// What a guest buys and what the shop earns. Goods are listed and charged to the purse when they are taken; the shop earns when
// the guest pays.

#include "world/AppData.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Group.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TrophyData.h"
#include "world/town/Store.h"

namespace lumistra {

namespace {

void PutOnBill(Human& human, const BuyEntry& entry) {
    constexpr std::size_t BUYLIST_LIMIT = 100;
    if (!human.IsGuest() || human.wallet_.buyList.size() >= BUYLIST_LIMIT) return;
    human.wallet_.buyList.push_back(entry);
    human.AddWalletValue(-entry.price);
}

// Racks sell at a price of their own, other shelves at that of the goods that they show. Stalls charge the purse like this, too,
// though the shop earns their own price.
int UnitPrice(const Human& human, const Shelf& shelf, const GoodsData* goods) {
    const bool isRack = shelf.GetShelfData().Check(ShelfData::FLAG_STOCKSHELF);
    return isRack || !goods ? shelf.GetParam(ShelfData::PARAM_PRICE) : goods->GetParam(ShelfData::PARAM_PRICE, human.map_.Get());
}

} // namespace

void Human::AddBuyList(const Shelf& shelf, int goodsId, int goodsNum, bool isLiquidation) {
    const GoodsData* goods = shelf.GetGoodsData();
    const ShelfData& type = shelf.GetShelfData();
    if (!goods && type.Check(ShelfData::FLAG_STOCKSHELF)) return;
    const int price = goodsNum * UnitPrice(*this, shelf, goods);
    const bool isFree = goods ? goods->Check(GoodsData::FLAG_DISP_PRICE0) : type.Check(ShelfData::FLAG_DISP_PRICE0);
    PutOnBill(*this, {shelf.uid_, price, goodsId, goodsNum, isLiquidation, isFree});
}

void Human::AddBuyListCook(const Shelf& shelf, const GoodsData& cookData, int num) {
    const int price = num * cookData.GetParam(ShelfData::PARAM_PRICE, map_.Get());
    PutOnBill(*this, {shelf.uid_, price, cookData.id_, num, false, cookData.Check(GoodsData::FLAG_DISP_PRICE0)});
}

// Each form of shop hurts the purse more or less than a price says.
void Human::AddWalletValue(int value) {
    const Ptr<StoreFormData> form = GetStoreFormData();
    wallet_.value += form ? value * form->walletDamageRate_ / 100 : value;
}

int Human::GetOneTakeNumMax(bool isOrder) const {
    constexpr int GOODS = 5, PORTIONS = 8, FOR_EACH_MEMBER = 2;
    return (isOrder ? PORTIONS : GOODS) + FOR_EACH_MEMBER * static_cast<int>(group_->sub_.size());
}

int Human::GetDebt() const {
    const Ptr<StoreFormData> form = GetStoreFormData();
    const bool paysAtEnd = form && form->regiType_ == StoreFormData::REGITYPE_REGI;
    return paysAtEnd && !(flag_ & FLG_FINISH_REGI) ? wallet_.GetBuyListPrice(false) : 0;
}

void Human::Proc_getIncome(int income, int screen_px, int screen_py, bool effMy) {
    if (income <= 0) return;
    if (effMy)
        AddEffectVStop(MapEffects::EFID_GETMONEY, screen_px, screen_py, 0, income);
    else
        AppData::GetInstance().effects.AddEffectVStop(MapEffects::EFID_GETMONEY, map_->mapIndex_, screen_px, screen_py, 0,
                                                      income);
    BookIncome(income);
    TrophyData::Report(TrophyData::TERMMODE_ONE_SALEVALUE_, income);
}

void Human::BookIncome(int income) const {
    AppData::GetInstance().save.AddMoney(income, Purse::RECORD_ID_GOODS);
    if (!map_->store_) return;
    map_->store_->RecordAddMoney(income);
    map_->store_->Update_btmMoneyParam(income);
}

} // namespace lumistra
