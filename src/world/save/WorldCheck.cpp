// Whether a saved game that was just read could have been played. A number that no game can have would stop the world long after,
// or spoil the next save; here it refuses the record.

#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/shop/CookEntry.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/tables/TrophyData.h"
#include "world/town/Store.h"

#include <algorithm>
#include <set>
#include <string>

namespace lumistra {

namespace {

// Throws at the first unsound value, so later checks may build on earlier ones. `what` completes
// the sentence of the message.
void Expect(bool isSound, const std::string& what) {
    if (!isSound) throw FormatException("no game can have " + what);
}

bool IsBetween(std::int64_t value, std::int64_t lowest, std::int64_t highest) {
    return value >= lowest && value <= highest;
}
// The size is signed here: for an empty table the highest row is 0 - 1 = -1, and no row passes. An
// unsigned size would wrap to a huge number and let nearly all through.
bool IsRow(int row, const auto& table) {
    return IsBetween(row, 0, std::ssize(table) - 1);
}
bool IsRowOrNone(int row, const auto& table) {
    return row == -1 || IsRow(row, table);
}

// A rack may be without goods, material or a dish at work, told by -1 or by no backyard at all. A
// dish in the list of the kitchen has to be a real row.
void CheckObject(const AppData& game, const Shelf& shelf) {
    Expect(IsRowOrNone(shelf.goods_.id, game.tables.goodsData_), "these goods on a rack");
    Expect(IsRowOrNone(shelf.material_.id, game.tables.materialData_), "this material in stock");
    Expect(!shelf.backyard_ || IsRowOrNone(shelf.backyard_->dish, game.tables.goodsData_), "this dish at work");
    for (const Ref<CookEntry>& dish : shelf.cookList_) Expect(IsRow(dish->dish, game.tables.goodsData_), "this dish");
}

void CheckShops(const AppData& game) {
    std::set<const Store*> plots;
    for (const Ref<Map>& map : game.world.maps_) {
        // insert tells false when the plot is in the set already, so two shops cannot share one.
        // Plots are compared by address, not by content.
        Expect(map->store_ && plots.insert(map->store_.Get()).second, "a shop without a plot of its own");
        for (const int chip : map->layout_) Expect(IsRow(chip, game.tables.mapchipData_), "these walls");
        // A new set for each shop: the same uid may occur in two shops, but not twice in one.
        std::set<int> objects;
        for (const Ref<Shelf>& shelf : map->shelfList_) {
            Expect(objects.insert(shelf->uid_).second, "an object twice");
            CheckObject(game, *shelf);
        }
    }
}

// Staff bring their columns along, of which a wrong length of one spoils the next.
void CheckStaff(const AppData& game, const GuestData& clerk) {
    Expect(clerk.xlsRBPhysicalRecover_.Length() >= 2, "staff who recover at no level");
    Expect(IsRow(clerk.growType_, game.tables.growTypeData_), "this career");
    for (const int policy : clerk.workPolicy_) Expect(IsRow(policy, GuestData::CLERK_WORK_POLICY), "this liking for a work");
    // From 0 on this is a row of the items. Below 0 it is no row, and only numbers under
    // CLERK_EQUIP_NOTSEE are refused.
    for (const int item : clerk.equip_)
        Expect(item < 0 ? item >= GuestData::CLERK_EQUIP_NOTSEE : IsRow(item, game.tables.itemData_),
               "this on a member of staff");
}

void CheckPlayer(const AppData& game, const UserData& player) {
    constexpr int APPROVAL_MAX = 100, GOAL_LEVEL_MAX = 10'000;
    // Where there is no person, there is no level to be wrong, so the gap passes.
    const auto hasLevel = [](const Ref<GuestData>& person) { return !person || person->lv_ >= GuestData::LV_MIN; };
    Expect(std::ranges::all_of(game.tables.guestData_, hasLevel) &&
               std::ranges::all_of(player.staff.clerkDataList_.Elements(), hasLevel),
           "this level of a person");
    for (const Ref<GuestData>& clerk : player.staff.clerkDataList_) CheckStaff(game, *clerk);
    for (const TrophyData& goal : game.tables.trophyData_)
        Expect(IsBetween(goal.termIndex_, 0, GOAL_LEVEL_MAX), "this level of a goal");
    Expect(IsRow(player.company.figures_.nextOpeningHours, game.tables.openingHoursData_), "these opening hours");
    Expect(IsBetween(player.mayor.mayor_.approval, 0, APPROVAL_MAX), "this approval");
    const auto& treasures = player.report.presents_;
    // The page counts only while treasures are shown; in the state NONE its index may be any
    // number.
    Expect(treasures.state == MonthReport::MRGETITEMSTATE_NONE || IsRow(treasures.index, player.report.mrGetItemList_),
           "this page of treasures");
}

} // namespace

// Needs only the four numbers of this save and no world, so it can run before the objects exist.
// Months and weeks count from 0, the year has no upper limit, and the time may equal WEEK_SECOND
// itself.
void GameSave::CheckClock() {
    Expect(Int(SAVEI_YEAR) >= 0 && IsBetween(Int(SAVEI_MONTH), 0, GameConstants::DECEMBER) &&
               IsBetween(Int(SAVEI_WEEK), 0, GameConstants::WEEKDAY_NUM - 1) &&
               IsBetween(Int(SAVEI_TIME), 0, GameConstants::WEEK_SECOND),
           "this time");
}

// Looks at the live world in AppData and UserData, not at the numbers of this save, so what was
// read must already be in place there.
void GameSave::CheckWorld() {
    const AppData& game = AppData::GetInstance();
    CheckShops(game);
    CheckPlayer(game, UserData::GetInstance());
}

} // namespace lumistra
