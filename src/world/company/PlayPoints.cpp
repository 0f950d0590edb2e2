#include "world/company/PlayPoints.h"

#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/TownMapData.h"
#include "world/tables/TrophyData.h"
#include "world/time/GameClock.h"

#include <algorithm>

namespace lumistra {

std::int64_t YearPoints::Sales() {
    return GameClock::lastYear.income + UserData::GetInstance().BackLeaveStoreSale();
}

void YearPoints::Record(std::int64_t points) {
    AppData& game = AppData::GetInstance();
    if (game.GetHighScore() < points) {
        game.Text(AppData::SYSSAVES_HIGHSCORE_NAME) = game.Text(AppData::SAVES_NAME);
        game.SetHighScore(points);
    }
    constexpr int TOWNS = 10;
    const int town = UserData::GetInstance().GetTownMapData().id_ % TOWNS;
    std::int64_t& best = game.Long(static_cast<AppData::SysSaveLong>(AppData::SYSSAVEL_TOWNMAP_HIGHSCORE00 + town));
    best = std::max(best, points);
    TrophyData::UpdateTermValue(TrophyData::TERMMODE_PLAYPOINT, points);
    TrophyData::ChTerm(TrophyData::TERMMODE_PLAYPOINT);
}

} // namespace lumistra
