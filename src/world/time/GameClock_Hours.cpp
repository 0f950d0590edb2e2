// What happens when the clock shows a new hour. The month's last hour counts as 24.

#include "EventIds.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/Hiring.h"
#include "world/events/Stage.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/MapchipData.h"
#include "world/tables/OpeningHoursData.h"
#include "world/tables/PolicyData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownMapData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TrophyData.h"
#include "world/time/GameClock.h"
#include "world/time/MonthlyBills.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <algorithm>

namespace lumistra {

namespace {

// The action gets the map as well, since some rules must update or ask the shop that the shelf
// stands in.
void ForAllShelves(auto act) {
    for (const Ref<Map>& map : AppData::GetInstance().world.maps_)
        for (const Ref<Shelf>& shelf : map->shelfList_) act(*map, *shelf);
}

// --- Each hour

void BringBackStaff() {
    // The shops hold their clerks weakly, so references to clerks that are gone are skipped.
    for (const Ref<Map>& map : AppData::GetInstance().world.maps_)
        for (const Weak<GuestData>& clerk : map->clerkDatas_)
            if (clerk) UserData::GetInstance().arrivals.AppearClerk(clerk.Lock(), map);
}

// Proc_hourUpdate calls this only when the shops were open in the ending hour, so a sale does not
// run down while they are closed.
void EndSales() {
    ForAllShelves([](Map& map, Shelf& shelf) {
        // A shelf with 0 has no sale and leaves before the countdown. One with 3 goes to 2 and 1
        // and returns; the third hour brings it to 0 and ends the sale.
        if (shelf.saleHourCnt_ <= 0 || --shelf.saleHourCnt_ > 0) return;
        shelf.flag_ &= ~Shelf::FLG_SALE;
        // After the flag is cleared, so that the effect on the surroundings is worked out without
        // the sale.
        ShelfData::Update_shelfSurroundEff(map);
    });
}

void CalmCustomers() {
    constexpr int STEP = 3;
    constexpr bool STOPS_AT_ZERO = true;
    UserData& player = UserData::GetInstance();
    // Moves towards zero from either side: 7 gets -3 and -7 gets +3.
    if (const int value = player.company.figures_.crowding; value != 0)
        player.company.AddFullCustomerValue(value < 0 ? STEP : -STEP, STOPS_AT_ZERO);
}

void BringInvitedGuest(int hour) {
    UserData& player = UserData::GetInstance();
    const bool isAllDay = player.company.figures_.closes == OpeningHoursData::NEVER_CLOSES;
    constexpr int ALL_DAY_HOUR = 10, AFTER_OPENING = 2;
    // Shops that open at 8 get the guest at 10. The hour must match exactly, so an invitation made
    // later in the day waits until the clock comes round to that hour again.
    const int when = isAllDay ? ALL_DAY_HOUR : player.company.figures_.opens + AFTER_OPENING;
    if (player.arrivals.invitation_.state == Arrivals::INVITESTATE_INVITE && hour == when) player.arrivals.BringInvitedGuest();
}

// Shops of a kind, none of which has what it needs.
bool IsMissingEverywhere(auto isConcerned, auto hasIt) {
    // Stays false when no shop is of the kind, so the player is not reminded of equipment that
    // nobody needs. A single concerned shop that has it is enough to silence the reminder for all.
    bool isAnyConcerned = false;
    for (const Ref<Map>& map : AppData::GetInstance().world.maps_) {
        if (!isConcerned(map->store_->GetStoreFormData())) continue;
        isAnyConcerned = true;
        if (std::ranges::any_of(map->shelfList_.Elements(), hasIt)) return false;
    }
    return isAnyConcerned;
}

void RemindOfEquipment() {
    EventScripts& events = AppData::GetInstance().events;
    // Food stands do without a register, so they neither call for the reminder nor prevent it.
    if (IsMissingEverywhere([](const StoreFormData& form) { return form.regiType_ != StoreFormData::REGITYPE_FOODSTAND; },
                            [](const Ref<Shelf>& shelf) { return shelf->IsKind(MapchipData::SPSHELFINFO_REGI); }))
        events.ExecEventOnce(EventIds::EVENT_NOT_EXIST_REGI);
    if (IsMissingEverywhere([](const StoreFormData& form) { return form.Check(StoreFormData::FLAG_REGI_COOK_STORE); },
                            [](const Ref<Shelf>& shelf) { return shelf->GetShelfData().Check(ShelfData::FLAG_KITCHENSHELF); }))
        events.ExecEventOnce(EventIds::EVENT_NOT_EXIST_KITCHENSHELF);
}

void CountPolicies() {
    for (PolicyData& policy : AppData::GetInstance().tables.policyData_) {
        // The increment stands first so that it happens even for -1, which means no end. With a
        // limit of 3, a count of 2 becomes 3 and the state ends in this hour. Policies in other
        // states are not counted, as the switch does not call this for them.
        const auto endsWithThisHour = [&](int hours) { return ++policy.hourCnt_ >= hours && hours != -1; }; // counts it, too
        switch (policy.state_) {
        case PolicyData::STATE_HIDE:
            if (endsWithThisHour(policy.hideTime_)) policy.ChangeState(PolicyData::STATE_FINDED);
            break;
        case PolicyData::STATE_ACTING:
            if (endsWithThisHour(policy.actingTime_)) policy.Proc_actingTimeFinish();
            break;
        case PolicyData::STATE_PRIPARE:
            if (endsWithThisHour(policy.pripareTime_)) policy.Proc_pripareTimeFinish();
            break;
        default: break;
        }
    }
}

// --- At certain hours

void EmptyBicycleSheds() {
    ForAllShelves([](Map&, Shelf& shelf) {
        if (shelf.IsKind(MapchipData::SPSHELFINFO_BICYCLE_SHED)) shelf.bicycleNum_ = 0;
    });
}

// Each new ten of a shop's teamwork brings fame, once for all shops.
void GrowTeams() {
    UserData& player = UserData::GetInstance();
    int& praised = player.company.figures_.teamworkPraised;
    for (const Ref<Map>& map : AppData::GetInstance().world.maps_) {
        for (const Weak<GuestData>& clerk : map->clerkDatas_)
            if (clerk) clerk->CntTeamWork();
        // Compares whole tens: with 10 praised, a shop at 25 brings fame and raises the mark to
        // 20, which the following shops must then beat. A shop that is several tens ahead gets one
        // ten per call, so the rest follows on later days.
        if (praised / 10 >= map->GetTeamWorkValue() / 10) continue;
        player.reputation.AddFame(TrophyData::REPUTATION_ADD_TEAMWORK);
        praised += 10;
    }
}

void ShowMissingMaterials() {
    ForAllShelves([](Map& map, Shelf& shelf) {
        // Shelves that display nothing count as having no goods and are passed over.
        const GoodsData* goods = shelf.GetShelfData().IsDisplayShelfData() ? shelf.GetGoodsData() : nullptr;
        if (goods && !map.IsExistGoodsMaterial(*goods)) shelf.materialShortCnt_ = Map::MATERIAL_SHORT_TIME_DISP;
    });
}

// The first park: an invitation to a company trip.
void AnnouncePark() {
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
    if (player.company.ChEventFlg(Company::EVENTFLG_ACT_GETCHANCE) ||
        game.events.CheckAlreadyEvent(EventIds::EVENT_INIT_DISCOVER_GETCHANCE1))
        return;
    for (const MapchipTown& tile : game.world.mapchipTown_) {
        if (!tile.store_ || tile.store_->type_ != Store::TYPE_PARK) continue;
        // May be null; the park's name is then left empty, but the tab stays, so the event's text
        // still has two parts.
        const TownTenantData* park = tile.GetTenant();
        player.town.removalStoreAddress_ = tile.address_;
        game.events.ExecEvent(EventIds::EVENT_INIT_DISCOVER_GETCHANCE1,
                              player.mayor.GetTownMapData().name_ + "\t" + (park ? park->name_ : ""));
        // Only the first park found is announced, even if the town has several.
        return;
    }
}

void AnnounceContest() {
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
    // Months count from 0.
    constexpr int APRIL = 3, OCTOBER = 9;
    const int month = game.save.Int(GameSave::SAVEI_MONTH);
    if ((month != APRIL && month != OCTOBER) || !player.company.ChEventFlg(Company::EVENTFLG_CONTEST)) return;
    ++player.company.figures_.contests;
    game.events.ExecEvent(EventIds::EVENT_ARRIVE_CONTEST);
    Stage::Now().Contest();
}

void RunRulesOfHour(int hour) {
    UserData& player = UserData::GetInstance();
    // At 4, 10, 16 and 22.
    if (hour % 6 == 4) ShowMissingMaterials(); // four times a day
    switch (hour) {
    case 1: EmptyBicycleSheds(); break;
    case 3: MonthlyBills::RestockMaterials(); break;
    case 5:
        MonthlyBills::PayRunningCosts();
        GrowTeams();
        player.battle.AppearRival(false); // if one is due
        break;
    case 6: AnnouncePark(); break;
    case 7: player.arrivals.ChNewCustomerCome(); break;                 // kinds that the player can invite from now on
    case 8: player.arrivals.ChNewCustomerCome_yetInitDiscover(); break; // a kind comes for the first time
    case 10: player.staff.ChRivalManagerAppear2(); break;               // a beaten rival's manager wants to work here
    case 13: AnnounceContest(); break;
    case 15:
        MonthlyBills::RestockMaterials();
        if (player.company.ChEventFlg(Company::EVENTFLG_MAYOR)) player.mayor.Update_mayorPMonth();
        break;
    // The month's end arrives here as 24 because time has not been rolled over yet, so the report
    // is made while the save still stands in the old month.
    case 24: player.report.Regist_monthReport(); break;
    default: break;
    }
}

} // namespace

void GameClock::EndYear() {
    AppData& game = AppData::GetInstance();
    // Called before the time is added, so the save still shows December of the ending year in all
    // that follows. The scripts and views take turns, and their order here is the order of the
    // year's end.
    UserData::GetInstance().music.Change_bgm(GameConstants::RESSOUND_SND_BGM_TITLE_MAE);
    Stage::Now().YearEnds();
    game.events.ExecEvent(EventIds::EVENT_YEARREPORT_PRI);
    Stage::Now().YearReport();
    game.events.ExecEvent(EventIds::EVENT_YEARREPORT_PLAYPOINT_PRI);
    Stage::Now().PlayPoints();
    game.events.ExecEvent(EventIds::EVENT_TAX);
}

void GameClock::Proc_hourUpdate(int addTime) {
    AppData& game = AppData::GetInstance();
    const std::int64_t units = Units();
    // Looks ahead by the coming step, as ProgressTime will already have turned the month to
    // January afterwards. It stands before the hour check and the rules of hour 24, so the year's
    // end comes ahead of the last monthly report.
    if (game.save.Int(GameSave::SAVEI_MONTH) == GameConstants::DECEMBER && units + addTime >= GameConstants::MONTH_SECOND)
        EndYear();
    const auto hourAt = [](std::int64_t at) {
        return static_cast<int>(RuleMath::RateConvert(at, 0, GameConstants::MONTH_SECOND, 0, 24));
    };
    // The hour that the step will reach. After the month's end the units start again at 0, and the
    // next step compares hour 0 with hour 0, so midnight runs its rules once, as 24.
    const int hour = hourAt(units + addTime);
    // Most steps stay within an hour and end here. Just the hour reached is run, so a step must be
    // shorter than an hour, or the rules of those in between would be left out.
    if (hour == hourAt(units)) return;

    OpenOrClose(hour);
    BringBackStaff();
    if (IsOpenStore()) { // in the hour that ends: the clock still shows it
        EndSales();
        CalmCustomers();
    }
    RunRulesOfHour(hour);
    // Follows the rules of the hour, which restock materials at 3 and 15, so that the shelves are
    // judged by the new stock.
    for (const Ref<Map>& map : game.world.maps_) map->Update_cookAbleShelf();
    Hiring::SearchOn();
    RemindOfEquipment();
    CountPolicies();
    BringInvitedGuest(hour); // at last: the view may change, and what opens after that would show first
}

} // namespace lumistra
