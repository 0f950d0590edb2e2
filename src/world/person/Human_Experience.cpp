// What guests remember of a shop. A visit gathers experience, which is shown when the guest leaves and then raises the favour of
// all guests of its kind.

#include "world/AppData.h"
#include "world/Chance.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/events/Stage.h"
#include "world/person/Human.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TrophyData.h"

#include <algorithm>

namespace lumistra {

// --- Gathering: GetShelfStockExp for a finished use, the smaller StockExp_miniStatisfyPt for service, comfort and meals

int Human::GetShelfStockExp(int eva_quality, bool addRand) {
    constexpr int SHELFSTOCKEXP_MIN = 1, SHELFSTOCKEXP_MAX = 200, SPREAD_FROM = 11;
    const int exp = RuleMath::RateConvert(eva_quality, 0, 1000, SHELFSTOCKEXP_MIN, SHELFSTOCKEXP_MAX);
    if (!addRand || exp < SPREAD_FROM) return exp;
    return exp - exp * 10 / 100 + RuleMath::Random(exp * 20 / 100); // a tenth more or less
}

int Human::GetShelfStockExp(const Shelf& shelf) {
    return GetShelfStockExp(shelf.GetParamEva(ShelfData::PARAM_QUALITY), true);
}

void Human::StockExp(int addExp) {
    inShopGetExp_ += addExp;
    if (IsInviteGuestData())
        Regist_inviteHeart(addExp);
    else
        exp_.gathered += addExp;
}

void Human::StockExp(const Shelf& shelf) {
    StockExp(GetShelfStockExp(shelf));
}

int Human::StockExp_miniStatisfyPt(int eva) {
    const int low = RuleMath::RateConvert(eva, 0, 1000, 10, 80), high = RuleMath::RateConvert(eva, 0, 1000, 30, 120);
    const int gained = RandomBetween(low, high);
    StockExp(gained);
    return gained;
}

int Human::StockExp_miniStatisfyPt(const Shelf& shelf) {
    return StockExp_miniStatisfyPt(shelf.GetParamEva(ShelfData::PARAM_QUALITY));
}

void Human::StartExp(int start_wait) {
    constexpr int FAVOURITE_SHOP = 300, OTHERS = 80; // percent
    if (exp_.gathered == 0 || flag_ & FLG_START_EXP) return;
    exp_.Start(GetGuestData(), IsUsingStoreFavor() ? FAVOURITE_SHOP : OTHERS, start_wait);
    flag_ |= FLG_START_EXP;
}

// --- Favour

namespace {

// Every fifth level the kind thanks the shop with a present.
void Thank(const Ref<GuestData>& kind) {
    constexpr int PERIOD = 5, LARGEST_PRESENT = 30;
    if (kind->lv_ % PERIOD != 0 || kind->lv_ <= kind->satisfyEventLv_) return;
    kind->satisfyEventLv_ = kind->lv_;
    Stage::Now().Thanks(kind, std::min((kind->lv_ - 1) / 10 * 10 + 10, LARGEST_PRESENT));
}

} // namespace

void Human::AddFavor(int addFavor) {
    if (!IsGuest() || addFavor == 0) return;
    const Ref<GuestData> kind = ShareGuestData();
    kind->exp_ += addFavor;
    kind->expTotal_ += addFavor;
    const int needed = GuestData::GetFavorLvUpExp(kind->lv_); // each level of one visit costs as much as the first
    int levels = 0;
    for (; kind->exp_ >= needed; ++levels) kind->exp_ -= needed;
    if (levels == 0) return;

    if (kind->lv_ < GuestData::LV_MAX2) {
        const int moneyBefore = kind->GetHaveMoneyMax();
        kind->lv_ = std::min(kind->lv_ + levels, GuestData::LV_MAX2);
        AppData::GetInstance().popups.AddPopuupMessageLvUp(PopupMessages::PUPID_GUEST_LVUP, {},
                                                           {kind->id_, kind->GetHaveMoneyMax() - moneyBefore});
        Thank(kind);
    }
    UserData::GetInstance().reputation.AddFame(TrophyData::REPUTATION_ADD_CUSTOMERLV, levels);
}

bool Human::IsUsingStoreFavor() const {
    const Ptr<StoreFormData> form = GetStoreFormData();
    return form && form->id_ == GetGuestData().favorStoreForm_;
}

int Human::GetNicoIconIndex() const {
    constexpr int OTHER_TASTE = 30;
    // 100 would make an invited guest a regular.
    int content = RuleMath::RateConvert(inShopGetExp_, 0, GetGuestData().GetInviteExp(), 0, 100);
    if (map_ && map_->store_ && !IsUsingStoreFavor()) content = std::max(content - OTHER_TASTE, 0);
    if (content <= 10) return NICO_UNHAPPY;
    if (content <= 40) return NICO_CONTENT;
    return content <= 70 ? NICO_HAPPY : NICO_DELIGHTED;
}

} // namespace lumistra
