// The opening hours of all shops: how they are set, what happens when the shops open and close, and what may be done when.

#include "world/time/GameClock.h"

#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/person/Human.h"
#include "world/shop/Group.h"
#include "world/shop/Map.h"
#include "world/tables/OpeningHoursData.h"
#include "world/tables/StoreFormData.h"
#include "world/town/Store.h"

namespace lumistra {

void GameClock::SetOpeningHour() {
    Company::Figures& company = UserData::GetInstance().company.figures_;
    const OpeningHoursData& hours = AppData::GetInstance().tables.openingHoursData_[company.nextOpeningHours];
    company.openingHours = hours.id_;
    company.opens = hours.open_hour_;
    company.closes = hours.NeverCloses() ? OpeningHoursData::NEVER_CLOSES : hours.close_hour_;
}

// --- Opening and closing

namespace {

void SetOpenEffect() {
    AppData& game = AppData::GetInstance();
    for (const Ref<Map>& map : game.world.maps_)
        for (const AutoDoor& door : map->autoDoorList_) {
            if (!door.IsEntrance() || door.shutterState == AutoDoor::AD_SHUTTERSTATE_CLOSE) continue;
            const ScreenPoint at = Map::PointOf(door.First());
            const ScreenPoint middle = door.frame == AutoDoor::ALONG_Y ? ScreenPoint{23, 22} : ScreenPoint{38, 31};
            game.effects.AddEffectAnime(MapEffects::EFID_OPEN, 0, map->mapIndex_, at.x + middle.x, at.y + middle.y, 0);
        }
}

// Parties go together, and whoever is paying just now goes by itself.
void SendHome(Human& guest, const StoreFormData& form) {
    if (!guest.IsGuest() || !guest.IsLeader() || (guest.flag_ & Human::FLG_RETURN)) return;
    if (form.regiType_ == StoreFormData::REGITYPE_REGI && (guest.flag_ & Human::FLG_FINISH_REGI)) return;
    guest.GoHome();
    for (const Weak<Human>& member : guest.group_->sub_) {
        if (!member) continue;
        member->flag_ = (member->flag_ | Human::FLG_RETURN_CLOSETIME) & ~Human::FLG_MOVE_SLOW;
        member->moveSlowCnt_ = 0;
    }
}

void SendHomeWhere(auto isLate) {
    for (const Ref<Map>& map : AppData::GetInstance().world.maps_) {
        const StoreFormData& form = map->store_->GetStoreFormData();
        for (const Ref<Human>& human : map->humans_)
            if (isLate(*human)) SendHome(*human, form);
    }
}

// Nobody waits in a line for longer than other shops are open.
bool HasStayedForADay(const Human& guest) {
    constexpr int HOURS = 12;
    return guest.stateCnt_ >= HOURS * GameConstants::ONEHOUR_FRAMENUM;
}

} // namespace

void GameClock::SendGuestsHome() {
    SendHomeWhere([](const Human&) { return true; });
    UserData::GetInstance().company.figures_.closedSteps = 0;
}

void GameClock::OpenOrClose(int hour) {
    AppData& game = AppData::GetInstance();
    Company::Figures& company = UserData::GetInstance().company.figures_;
    if (company.closes == OpeningHoursData::NEVER_CLOSES) return SendHomeWhere(HasStayedForADay);
    if (hour == company.closes) {
        SendGuestsHome();
    } else if (hour == company.opens) {
        SetOpenEffect();
        company.openSteps = 0;
        game.sound.PlaySe(GameConstants::RESSOUND_SND_SE_OPEN);
    }
}

// --- What may be done now

namespace {

int OpenHour() {
    return UserData::GetInstance().company.figures_.opens;
}

int CloseHour() {
    return UserData::GetInstance().company.figures_.closes;
}

// The clock shows an hour from the first one up to the second, or the shops never close.
bool IsBetween(int from, int to) {
    return CloseHour() == OpeningHoursData::NEVER_CLOSES ||
           (from <= GameClock::timeDay_disp_hour && GameClock::timeDay_disp_hour < to);
}

} // namespace

bool GameClock::IsOpenStore() {
    return IsBetween(OpenHour(), CloseHour());
}

// While the shops are closed. Those that never close can do without one of the staff in the small hours.
bool GameClock::IsResearchTime() {
    constexpr int SMALL_HOURS_END = 6;
    return CloseHour() == OpeningHoursData::NEVER_CLOSES ? timeDay_disp_hour < SMALL_HOURS_END : !IsOpenStore();
}

bool GameClock::IsTimeDayAbleOutWork() {
    return IsBetween(OpenHour(), CloseHour() - 1);
}

bool GameClock::IsTimeDayAbleEnterStore(bool isExistAroundFestival) {
    return IsBetween(isExistAroundFestival ? 0 : OpenHour() - 3, CloseHour() - 1);
}

bool GameClock::IsTimeDayAbleActStore() {
    return IsBetween(OpenHour(), CloseHour() - 2);
}

bool GameClock::IsShutterOpenHour() {
    return IsBetween(OpenHour() - 2, CloseHour());
}

} // namespace lumistra
