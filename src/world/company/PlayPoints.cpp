/*
 * Works out a year's sales and enters its points in two high scores, the player's and the town's,
 * and in the goals for play points.
 */
#include "world/company/PlayPoints.h"

#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/TownMapData.h"
#include "world/tables/TrophyData.h"
#include "world/time/GameClock.h"

#include <algorithm>

namespace lumistra {

std::int64_t YearPoints::Sales() {
    return GameClock::lastYear.income + UserData::GetInstance().staff.BackLeaveStoreSale();
}

void YearPoints::Record(std::int64_t points) {
    AppData& game = AppData::GetInstance();
    // An equal score changes nothing, so the earlier name stays; name and score are replaced
    // together.
    if (game.system.GetHighScore() < points) {
        game.system.Text(SystemSave::SYSSAVES_HIGHSCORE_NAME) = game.save.Text(GameSave::SAVES_NAME);
        game.system.SetHighScore(points);
    }
    constexpr int TOWNS = 10;
    // The last digit of the town's id picks the slot: id 13 goes to slot 3.
    const int town = UserData::GetInstance().mayor.GetTownMapData().id_ % TOWNS;
    std::int64_t& best = game.system.Long(static_cast<SystemSave::SysSaveLong>(SystemSave::SYSSAVEL_TOWNMAP_HIGHSCORE00 + town));
    best = std::max(best, points);
    TrophyData::UpdateTermValue(TrophyData::TERMMODE_PLAYPOINT, points);
    TrophyData::ChTerm(TrophyData::TERMMODE_PLAYPOINT);
}

} // namespace lumistra
