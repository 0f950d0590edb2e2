// What happens when a month or a year begins.

#include "EventIds.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/ItemTrade.h"
#include "world/events/Stage.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/ContestData.h"
#include "world/tables/GuestData.h"
#include "world/tables/OpeningHoursData.h"
#include "world/tables/PolicyData.h"
#include "world/tables/TrophyData.h"
#include "world/time/GameClock.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

namespace {

void ClearMonth() {
    Company::Figures& company = UserData::GetInstance().company.figures_;
    for (const Ref<Map>& map : AppData::GetInstance().world.maps_) {
        map->RefreshClerkList();
        Store::Figures& figures = map->store_->figures_;
        figures.guests = figures.treasures = figures.hearts = 0;
        figures.bar.ClearMoney();
        figures.monthFees = figures.fees;
    }
    company.bar.ClearMoney();
    company.monthSteps = company.monthBuildings = 0;
}

void GrowTown() {
    if (GameClock::GetNowMonthNum() > 0) UserData::GetInstance().town.DistributeTownPoint();
}

// A rival who has had nobody to fight for a year leaves.
void DropLonelyRivals() {
    UserData& player = UserData::GetInstance();
    // The index runs down, so a store that leaves the list at i does not shift those still to be
    // visited.
    for (int i = player.town.storeList_.Size() - 1; i >= 0; --i) {
        const Ref<Store> store = player.town.storeList_.ElementAt(i);
        if (store->type_ != Store::TYPE_STORE_RIVAL) continue;
        store->Set_rivalBattleStoreList(); // shops come and go
        int& months = store->figures_.monthsWithoutBattle;
        // One opponent sets the count back to 0, so only a whole year in a row without any makes a
        // rival leave. The list above has to be renewed first, or the count would follow last
        // month's opponents.
        months = store->rivalBattleStoreList_.empty() ? months + 1 : 0;
        if (months >= GameConstants::MONTHS_OF_A_YEAR) player.battle.StoreWithdrawal(store);
    }
}

void EarnFromDelegatedShops() {
    UserData& player = UserData::GetInstance();
    player.staff.Update_storeLeave();
    for (Staff::StoreLeave& store : player.staff.storeLeaveList_) store.yearIncome += Staff::GetStoreLeaveIncome(store);
}

// This year's books still hold December when January begins: they are closed with its report.
void JudgeLastMonth() {
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
    // Adding December and taking the remainder steps back one month without going below 0: from
    // April, (3 + 11) % 12 is 2, and from January, 0, it is 11.
    const int month = (game.save.Int(GameSave::SAVEI_MONTH) + GameConstants::DECEMBER) % GameConstants::MONTHS_OF_A_YEAR;
    std::int64_t profit = 0;
    for (const Ref<Map>& map : game.world.maps_) profit += map->store_->GetProfit(month);
    int& losses = player.company.figures_.monthsWithLoss;
    // All shops are judged together, and a result of exactly 0 is no loss. A loss ends the
    // trophy's run, and any other month ends the run of losses.
    if (profit < 0) {
        player.reputation.trophyTermValue_[TrophyData::TERMMODE_CONTINUE_PLUSMONTH] = 0;
        ++losses;
    } else {
        TrophyData::Report(TrophyData::TERMMODE_CONTINUE_PLUSMONTH, 1);
        losses = 0;
    }
}

// A shop that has missed it leaves when the report has been read.
void ReportQuota(Store& store, bool isCleared) {
    UserData& player = UserData::GetInstance();
    Stage::Now().Quota(store, isCleared);
    if (!isCleared) return;
    AppData::GetInstance().events.ExecEvent(EventIds::EVENT_QUOTA_SUCCESS);
    player.town.growth_.lastQuotaStore = store.figures_.number;
    player.Proc_review_chAndAct();
}

// By what was sold in the month of the last report.
void CheckQuotas() {
    UserData& player = UserData::GetInstance();
    const int month = player.report.monthReport_.month;
    for (const Ref<Store>& store : player.town.storeList_) {
        if (store->type_ != Store::TYPE_STORE_MY || store->quota_.isMet != Store::ISNOT_QUOTACLEAR) continue;
        // The month counts even for a shop without a map, which adds no sales and is not judged.
        ++store->quota_.monthCount;
        if (!store->GetMapchipTown().map_) continue;
        std::int64_t& sum = store->quotaSums_.sum;
        sum += store->record_[Store::RECORD_THIS_YEAR][month][Store::RECORD_INCOME];
        // The sum grows from month to month: with a value of 1000, sales of 600 and then 500 clear
        // the quota in the second month.
        const bool isCleared = sum >= store->quotaSums_.value;
        // The mark makes the first test of the loop pass this shop over from next month on.
        // HasMissedQuota is asked only if the goal was not reached.
        if (isCleared) store->quota_.isMet = Store::IS_QUOTACLEAR;
        if (isCleared || store->HasMissedQuota()) ReportQuota(*store, isCleared);
    }
}

void UpdateMayor() {
    UserData& player = UserData::GetInstance();
    ContestData::ChAllAppear();
    player.mayor.Update_mayorApprovalRating();
    PolicyData::Update_approvalRatingBonus();
    if (player.mayor.mayor_.isClerk != 1) return;
    if (const Ref<GuestData> mayor = player.staff.GetClerkData(player.mayor.mayor_.clerkUid)) mayor->career_.timesMayor += 1;
}

// Satisfaction is updated for the whole staff, but the month of work is credited only to those
// placed in a shop.
void RewardStaff() {
    for (const Ref<GuestData>& clerk : UserData::GetInstance().staff.clerkDataList_) clerk->UpdateSatisfactionMonth();
    for (const Ref<Map>& map : AppData::GetInstance().world.maps_)
        for (const Weak<GuestData>& clerk : map->clerkDatas_)
            if (clerk) {
                clerk->career_.months += 1;
                clerk->AddSatisfaction(GuestData::SATISFY_WORKMONTH, GuestData::SATISFY_DATA[GuestData::SATISFY_WORKMONTH]);
            }
}

void RankShelves() {
    for (const Ref<Map>& map : AppData::GetInstance().world.maps_)
        for (const Ref<Shelf>& shelf : map->shelfList_) shelf->olderLenShortRate = 100;
    Shelf::Update_allShelfMangeP();
}

void BeginOpeningHours() {
    const auto isAlwaysOpen = [] { return UserData::GetInstance().company.figures_.closes == OpeningHoursData::NEVER_CLOSES; };
    // SetOpeningHour overwrites closes, so the old answer has to be kept; a change from never
    // closing to fixed hours could not be noticed afterwards.
    const bool wasAlwaysOpen = isAlwaysOpen();
    GameClock::SetOpeningHour();
    // Guests are sent home only on the change to fixed hours. Without that, OpenOrClose would not
    // do it before the clock reaches the new closing hour.
    if (isAlwaysOpen())
        for (const Ref<Map>& map : AppData::GetInstance().world.maps_) map->SetCookStateDisappear();
    else if (wasAlwaysOpen)
        GameClock::SendGuestsHome(); // the month begins at night
}

void OfferNextTrophies() {
    // Only trophies that are waiting count down, because && stops at the first test. A wait of 3
    // ends with the third month.
    for (TrophyData& trophy : AppData::GetInstance().tables.trophyData_)
        if (trophy.state_ == TrophyData::STATE_ACHIEVE_MONTHWAIT && --trophy.achiveMonthWait_ <= 0) trophy.OfferNextLevel();
}

// How many people come: more where many live, and more at a time into a shop that did well this year.
void SetArrivals() {
    const auto& people = Arrivals::APPEAR_ATRUCT_CUSTOMEREVA;
    const auto& interval = Arrivals::APPEAR_INTERVAL;
    const auto& limit = Arrivals::APPEAR_LIMITGUEST;
    for (const Ref<Map>& map : AppData::GetInstance().world.maps_) {
        // With this switch on, population and results do not matter: each shop gets the second
        // entry of both tables.
        if (Arrivals::APPEAR_ISMANY) {
            map->appear_interval_ = interval[1];
            map->appear_limitGuest_ = limit[1];
            continue;
        }
        // The population is brought to hundredths to be compared with people, and in 64 bits, so
        // that the product does not overflow an int.
        const std::int64_t hundredths = map->store_->GetMapchipTown().GetPopulation() * std::int64_t{100};
        map->appear_interval_ = static_cast<int>(
            RuleMath::Easing<std::int64_t>(interval[0], interval[1], people[1] - people[0], hundredths - people[0], 30));
        map->appear_limitGuest_ = RuleMath::RateConvert(map->GetStoreYearEva(), 0, 1000, limit[0], limit[1]);
    }
}

// Faster with each month in which it has not grown.
void LoseAppeal() {
    constexpr int LOSS = 15; // percent of what it was after the last gain, for each month since then
    Company::Figures& company = UserData::GetInstance().company.figures_;
    const int months = GameClock::GetNowMonthNum() - company.appealMonth;
    // The months since the gain are charged anew each time, so the losses add up: with lastAppeal
    // at 200 one step is 30, and the first three months take 30, 60 and 90. The division drops
    // fractions, so a gain below 7 costs nothing.
    company.appeal = RuleMath::Clamp(company.appeal - company.lastAppeal * LOSS / 100 * months, 0, 1000);
    company.appealAdded = 0;
}

void PreparePolicies() {
    const int damage = UserData::GetInstance().company.GetPolicyDamage();
    for (PolicyData& policy : AppData::GetInstance().tables.policyData_) {
        // A policy already at 0 is passed over, so it can become new only in the month in which it
        // gets there. With 50 points and a damage of 20 that is the third month: 30, 10, 0.
        if (policy.appearHp_ <= 0) continue;
        policy.appearHp_ = std::max(policy.appearHp_ - damage, 0);
        if (policy.appearHp_ == 0 && !policy.seeNew_ && policy.ChMayorRoomPolicyListUp()) policy.new_ = true;
    }
}

void CountMonthsWithRivals() {
    UserData& player = UserData::GetInstance();
    int& months = player.company.figures_.rivalMonths;
    const bool isRivalInTown = std::ranges::any_of(
        player.town.storeList_.Elements(), [](const Ref<Store>& store) { return store->type_ == Store::TYPE_STORE_RIVAL; });
    // Months in a row: one without a rival in town starts the count again.
    months = isRivalInTown ? months + 1 : 0;
}

void UpdatePullOfPlaces() {
    for (const Ref<Map>& map : AppData::GetInstance().world.maps_) map->store_->GetMapchipTown().Update_popularGeneration();
}

} // namespace

void GameClock::StartYear() {
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
    player.purse.RecordReset();
    player.purse.RecordResetResearchPoint();
    // This has to come before the sums are set to 0 below.
    lastYear = {player.purse.year_.earnings, player.purse.year_.spending};
    ++game.system.Int(SystemSave::SYSSAVEI_MANAGESTORE_YEAR);
    player.purse.year_.visitors = player.purse.year_.earnings = player.purse.year_.spending = 0;
    // January's money waits there until December's report has been read (town/Store_Money.cpp).
    for (const Ref<Map>& map : game.world.maps_) map->store_->record_[Store::RECORD_LAST_YEAR].front() = {};
}

// The save has to hold the new month already, since JudgeLastMonth looks one month back.
// ClearMonth can go first because the quotas are judged by record_, which it leaves alone. Lonely
// rivals get their chance to leave before CountMonthsWithRivals looks for one.
void GameClock::StartMonth() {
    UserData& player = UserData::GetInstance();
    ClearMonth();
    GrowTown();
    DropLonelyRivals();
    EarnFromDelegatedShops();
    JudgeLastMonth();
    CheckQuotas();
    UpdateMayor();
    RewardStaff();
    RankShelves();
    BeginOpeningHours();
    OfferNextTrophies();
    --player.company.figures_.rivalWithin;
    SetArrivals();
    LoseAppeal();
    PreparePolicies();
    constexpr bool IS_TOLD = true, IS_NEW_MONTH = true;
    ItemTrade::ReceiveShopGoods(IS_TOLD, IS_NEW_MONTH);
    UpdatePullOfPlaces();
    CountMonthsWithRivals();
    AppData::GetInstance().save.Update_setClerkRoomInfo();
    player.arrivals.ChExistInviteGuest();
}

} // namespace lumistra
