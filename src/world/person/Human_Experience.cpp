// What guests remember of a shop. A visit gathers experience, which is shown when the guest leaves and then raises the favour of
// all guests of its kind.

#include "EventIds.h"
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
#include <array>

namespace lumistra {

// --- Gathering

int Human::GetShelfStockExp(int eva_quality, bool addRand) {
    constexpr int SHELFSTOCKEXP_MIN = 1, SHELFSTOCKEXP_MAX = 200, SPREAD_FROM = 11;
    const int exp = RuleMath::RateConvert(eva_quality, 0, 1000, SHELFSTOCKEXP_MIN, SHELFSTOCKEXP_MAX, true);
    return addRand && exp >= SPREAD_FROM ? exp - exp * 10 / 100 + RuleMath::Random(exp * 20 / 100) : exp;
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
    const int low = RuleMath::RateConvert(eva, 0, 1000, 10, 80, true), high = RuleMath::RateConvert(eva, 0, 1000, 30, 120, true);
    const int gained = RandomBetween(low, high);
    StockExp(gained);
    return gained;
}

int Human::StockExp_miniStatisfyPt(const Shelf& shelf) {
    return StockExp_miniStatisfyPt(shelf.GetParamEva(ShelfData::PARAM_QUALITY));
}

// --- Showing

void Human::StartExp(int start_wait) {
    constexpr int FAVOURITE_SHOP = 300, OTHERS = 80; // percent
    if (exp_.gathered == 0 || flag_ & FLG_START_EXP) return;
    const GuestData& kind = GetGuestData();
    exp_.waitTime = start_wait;
    exp_.shown = exp_.start = kind.exp_;
    exp_.level = kind.lv_;
    exp_.added = exp_.gathered * (IsUsingStoreFavor() ? FAVOURITE_SHOP : OTHERS) / 100;
    exp_.gathered = exp_.added;
    ChangeExpState(EXPSTATE_05_WAIT);
    flag_ |= FLG_START_EXP;
}

bool Human::IsLvUp(int lv) const {
    return exp_.shown >= GuestData::GetFavorLvUpExp(lv);
}

namespace {

using Experience = Human::ExpGauge;

// The part of the experience that the gauge takes in at this step.
int NextShare(const Experience& exp) {
    constexpr int LONGEST = 30;
    const int all = exp.added, count = exp.stateCount;
    const int time = std::min(3 * all, LONGEST);
    if (count >= time) return exp.gathered;
    const auto sumAt = [&](int step) { return RuleMath::RateConvert(step, 0, time, 0, all, true); };
    return sumAt(count) - (count > 0 ? sumAt(count - 1) : 0);
}

bool IsStateOver(const Experience& exp) {
    constexpr std::array<int, Human::EXPSTATE_END> EXP_ANIME = {0, 0, 0, 5, 20, 5, 0, 12};
    switch (exp.state) {
    case Human::EXPSTATE_05_WAIT: return exp.stateCount >= exp.waitTime;
    case Human::EXPSTATE_5_ANIME: return exp.gathered < 1;
    default: return exp.stateCount >= EXP_ANIME.at(static_cast<std::size_t>(exp.state));
    }
}

} // namespace

bool Human::Update_exp() {
    if (exp_.state == EXPSTATE_0_NONE) return false;
    ++exp_.stateCount;
    ++exp_.levelUpCount;

    bool levelRose = false;
    if (exp_.state == EXPSTATE_5_ANIME && exp_.gathered > 0) {
        const int share = NextShare(exp_);
        exp_.shown += share;
        exp_.gathered -= share;
        levelRose = share > 0 && IsLvUp(exp_.level);
        if (levelRose) exp_.shown -= GuestData::GetFavorLvUpExp(exp_.level++);
    }
    if (!IsStateOver(exp_)) return levelRose;
    if (exp_.state == EXPSTATE_6_WAIT) {
        ChangeExpState(EXPSTATE_0_NONE);
        AddFavor(exp_.added);
    } else {
        ChangeExpState(exp_.state + 1);
    }
    return levelRose;
}

void Human::FinishExp() {
    if (exp_.state == EXPSTATE_0_NONE) return;
    ChangeExpState(EXPSTATE_0_NONE);
    AddFavor(exp_.added);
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
    if (!IsGuest()) return;
    const Ref<GuestData> kind = ShareGuestData();
    kind->exp_ += addFavor;
    kind->expTotal_ += addFavor;
    const int needed = GuestData::GetFavorLvUpExp(kind->lv_);
    int levels = 0;
    for (; kind->exp_ >= needed; ++levels) kind->exp_ -= needed;
    if (levels == 0) return;

    if (kind->lv_ < GuestData::LV_MAX2) {
        const int moneyBefore = kind->GetHaveMoneyMax();
        kind->lv_ = std::min(kind->lv_ + levels, GuestData::LV_MAX2);
        AppData::GetInstance().AddPopuupMessageLvUp(AppData::PUPID_GUEST_LVUP, {},
                                                    {kind->id_, kind->GetHaveMoneyMax() - moneyBefore});
        Thank(kind);
    }
    UserData::GetInstance().Regist_historyAchieveStoreReputation(
        levels * TrophyData::REPUTATION_ADD_DATA[TrophyData::REPUTATION_ADD_CUSTOMERLV], TrophyData::REPUTATION_ADD_CUSTOMERLV);
}

bool Human::IsUsingStoreFavor() const {
    const Ptr<StoreFormData> form = GetStoreFormData();
    return form && form->id_ == GetGuestData().favorStoreForm_;
}

// The face that tells how a guest liked the shop.
int Human::GetNicoIconIndex() const {
    constexpr int OTHER_TASTE = 30;
    int content = RuleMath::RateConvert(inShopGetExp_, 0, GetGuestData().GetInviteExp(), 0, 100, true);
    if (map_ && map_->store_ && !IsUsingStoreFavor()) content = std::max(content - OTHER_TASTE, 0);
    if (content <= 10) return NICO_UNHAPPY;
    return content <= 40 ? NICO_CONTENT : content <= 70 ? NICO_HAPPY : NICO_DELIGHTED;
}

} // namespace lumistra
