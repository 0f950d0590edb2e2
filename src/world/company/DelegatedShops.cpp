/*
 * Keeps the list of shops that run without the player, from the handover until one is given up.
 * Regist_storeLeave turns an open shop into an entry of storeLeaveList_, and Update_storeLeave
 * moves each entry's trend, visitors and income on by a month. GetStoreLeaveIncome derives
 * earnings from those figures, while collecting works on yearIncome, which it pays out and sets to
 * zero.
 */
#include "world/company/DelegatedShops.h"

#include "EventIds.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/Words.h"
#include "world/company/Workplaces.h"
#include "world/shop/Map.h"
#include "world/tables/EventData.h"
#include "world/tables/GuestData.h"
#include "world/time/GameClock.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

namespace {

// Steps of the trend, and how likely they are. A young shop only rises.
constexpr int STORELEAVE_INCOME_A_ADD[] = {-300, -200, -100, 0, 100, 200, 300};
constexpr int STORELEAVE_INCOME_A_RATE[] = {5, 5, 5, 5, 5, 5, 5};
// Each weight belongs to the step at the same index. The zeros rule out falling or standing still;
// +100 has 20 parts of 35, +200 has 10 and +300 has 5.
constexpr int STORELEAVE_INCOME_A_RATE2[] = {0, 0, 0, 0, 20, 10, 5};
constexpr int YOUNG_MONTHS = 3;
constexpr int VISITORS_AT_START = 500, VISITORS_MAX = 1000, MANY_VISITORS = 666, FEW_VISITORS = 333;
constexpr int TREND_MAX = 150, CLEAR_TREND = 100;

} // namespace

Tile PlaceOfDelegated(const Staff::StoreLeave& shop) {
    return {shop.x, shop.y};
}

// The result points into the list itself, so it must not be kept across Regist_storeLeave or
// GiveUpDelegated, which add and remove entries.
const Staff::StoreLeave* FindDelegatedShop(const Tile& address) {
    const auto& shops = UserData::GetInstance().staff.storeLeaveList_;
    const auto found = std::ranges::find(shops, address, PlaceOfDelegated);
    return found == shops.end() ? nullptr : &*found;
}

int SumUpDelegated(std::span<const Staff::StoreLeave> shops) {
    int sum = 0;
    for (const Staff::StoreLeave& shop : shops) sum += shop.yearIncome;
    return sum;
}

int CollectFromDelegated(std::span<Staff::StoreLeave> shops) {
    const int income = SumUpDelegated(shops);
    for (Staff::StoreLeave& shop : shops) shop.yearIncome = 0;
    AppData& game = AppData::GetInstance();
    game.popups.AddPopuupMessageSpObj(PopupMessages::PUPID_GET_STOREINOCOME, Words::CommaSeparate(income), income);
    game.save.AddMoney(income, Purse::RECORD_ID_ELSE);
    return income;
}

bool MayBeDelegated(const Store& shop) {
    return GameClock::GetNowMonthNum() - shop.figures_.openedMonth >= GameConstants::MONTHS_OF_A_YEAR;
}

void DelegateShop(const Ref<Map>& shop, const Ref<GuestData>& manager) {
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
    // The entry is made from the open shop's figures and address, so this has to come before the
    // withdrawal.
    player.staff.Regist_storeLeave(*shop, manager);
    player.battle.StoreWithdrawal(shop->store_.Lock()); // closes it
    constexpr int SECOND_LINE = 1;                      // the first one is a delay
    const int event = game.world.maps_.empty() ? EventIds::EVENT_STORE_CLOSURE_TOWN : EventIds::EVENT_STORE_CLOSURE;
    game.events.ExecuteScript(game.tables.eventData_[event]->execsScript_, GuestData::GetCallName(*manager), {}, SECOND_LINE);
}

void GiveUpDelegated(int index) {
    UserData& player = UserData::GetInstance();
    const auto shop = player.staff.storeLeaveList_.begin() + index;
    // A span of one entry, so the other shops keep their yearIncome. The erasing comes last
    // because income and address are read through the iterator until then.
    CollectFromDelegated({shop, 1});
    player.town.removalStoreAddress_ = PlaceOfDelegated(*shop);
    AppData::GetInstance().events.ExecEvent(EventIds::EVENT_WITHDRAWAL_FROMMENU);
    player.staff.storeLeaveList_.erase(shop);
}

void Staff::Regist_storeLeave(Map& map, const Ref<GuestData>& clerkData) {
    const Store& store = *map.store_;
    MapchipTown& mapchip = store.GetMapchipTown();
    mapchip.townPoint_ = mapchip.GetTownPoint(); // what the shop has made of the place
    const int profit = store.GetAverageRevenue(AppData::GetInstance().save.Int(GameSave::SAVEI_MONTH), map);
    storeLeaveList_.push_back({.storeForm = store.figures_.form,
                               .manager = clerkData->uid_,
                               .x = store.address_.x,
                               .y = store.address_.y,
                               .incomeAtFirst = profit,
                               .income = profit,
                               .visitors = VISITORS_AT_START});
    Workplaces::Leave(*clerkData);
}

void Staff::Update_storeLeave() {
    for (StoreLeave& store : storeLeaveList_) {
        const bool isYoung = store.months < YOUNG_MONTHS;
        const int drawn = RuleMath::GetAryRateIndex2(isYoung ? STORELEAVE_INCOME_A_RATE2 : STORELEAVE_INCOME_A_RATE);
        // With a trend of 100, a step of +200 gives 300, cut to 150, and 500 visitors become 650.
        // A step of +300 reaches the upper limit even from -150.
        store.trend = RuleMath::Clamp(store.trend + STORELEAVE_INCOME_A_ADD[drawn], -TREND_MAX, TREND_MAX);
        store.visitors = RuleMath::Clamp(store.visitors + store.trend, 0, VISITORS_MAX);
        if (!isYoung) { // without the player a profit melts to a tenth, and a loss grows to its double
            const int base = store.incomeAtFirst;
            int& income = store.income;
            // A first profit of 10000 loses 300 in the first such month and stops at 1000; a loss
            // of 1000 grows by 100 a month up to 2000. Below 34 the three percent round to zero,
            // so such a small profit stays as it is.
            income = base >= 0 ? std::max(income - income * 3 / 100, base / 10) : std::max(income - 100, base * 2);
        }
        ++store.months;
    }
}

int Staff::GetStoreLeaveIncome(const StoreLeave& store) {
    const std::int64_t visitors = store.visitors, income = store.income;
    const int base = store.incomeAtFirst;
    const auto between = [&](std::int64_t lowest, std::int64_t highest) {
        return static_cast<int>(RuleMath::RateConvert(visitors, 0, VISITORS_MAX, lowest, highest));
    };
    // A profit runs from 20 to 180 percent of income, so 500 visitors give income itself. With a
    // base of -1000 and an income of -1100 the range is -1100 to -500, and 500 visitors give -800.
    return base >= 0 ? between(income * 20 / 100, income * 180 / 100) : between(income, base + 500);
}

std::string Staff::GetStoreLeaveComment(int mode, const StoreLeave& store) {
    constexpr int TREND = 0, VISITORS = 1;
    if (mode == VISITORS) {
        // A shop that began with a loss gets the middle comment even at 1000 visitors.
        if (store.visitors > MANY_VISITORS && store.incomeAtFirst >= 0) return "店の人通りは…<co=000DFF>おおにぎわいです!</co>";
        if (store.visitors < FEW_VISITORS) return "店の人通りは…<co=FF0000>さびしいです…。</co>";
        return "店の人通りは…<co=000DFF>なかなかです。</co>";
    }
    if (mode != TREND) return {};
    // A trend of exactly 100 or -100 still reads as steady.
    if (store.trend > CLEAR_TREND) return "勢いは…<co=000DFF>上昇気味です。</co>";
    if (store.trend < -CLEAR_TREND) return "勢いは…<co=FF0000>下降気味です…。</co>";
    return "勢いは…現状維持です。";
}

bool Staff::IsExistLeaveStore(int clerkDataUid) const {
    return std::ranges::any_of(storeLeaveList_, [&](const StoreLeave& store) { return store.manager == clerkDataUid; });
}

} // namespace lumistra
