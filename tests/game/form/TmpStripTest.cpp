/*
 * Opens windows named in the environment variable STRIP, plays keys on them and takes a picture
 * after each step. The variable holds windows separated by semicolons; each is parsed into a type,
 * fields and steps, then the game state is prepared for that type, the window is opened with its
 * fields set, and the steps run in order. STRIPWIDE and STRIPLANG choose the shape and language
 * before the game starts. Game state is shared by all windows of a run, so what one window changes
 * is seen by those after it.
 */
#include "game/data/ContestData.h"
#include "game/data/GuestData.h"
#include "game/data/PolicyData.h"
#include "game/data/RankUpPrizeData.h"
#include "game/data/RouletteData.h"
#include "game/data/TownTenantData.h"
#include "game/data/TrophyData.h"
#include "game/main/AppData.h"
#include "game/sim/player/UserData.h"
#include "game/sim/town/Store.h"
#include "tests/game/form/WindowTest.h"
#include <cstdlib>
#include <sstream>
namespace lumistra::test {
class TmpStrip : public WindowTest {
protected:
    // The base class needs size and language at once, so the environment is read in the
    // initializer. Any value of STRIPWIDE, even an empty one, counts as set and gives 1280 by 720
    // instead of 480 by 960.
    TmpStrip()
        : WindowTest({.width = std::getenv("STRIPWIDE") ? 1280 : 480,
                      .height = std::getenv("STRIPWIDE") ? 720 : 960,
                      .language = std::getenv("STRIPLANG") ? std::getenv("STRIPLANG") : "ja-JP"}) {}
};
// STRIP="130 v1=3 12 40 r r 90 r": a window, its fields, frames to wait and keys (r return, d down, l left, R right, u up); a
// picture after each
TEST_F(TmpStrip, Show) {
    AppData& game = AppData::GetInstance();
    // Up to seven more clerks, so that lists have something to show and the trip below finds five
    // to take along. A draw that yields no model is skipped.
    for (int i = 0; i < 7; ++i)
        if (const Ref<GuestData> model = GuestData::GetEmployClerkData(GuestData::CATEGORY_PARTTIMEJOB))
            UserData::GetInstance().EmployClerk(GuestData::CreateClerkData(*model, true, false), true, 0);
    std::istringstream all(std::getenv("STRIP"));
    std::string line;
    while (std::getline(all, line, ';')) {
        std::istringstream words(line);
        int type;
        words >> type;
        std::vector<std::string> steps;
        std::vector<std::pair<std::string, int>> fields;
        for (std::string w; words >> w;) {
            // A word with an equals sign is a field and the rest are steps, wherever they stand:
            // "130 v1=3 12 r" gives type 130, the field v1 with 3, and the steps "12" and "r".
            const auto eq = w.find('=');
            if (eq == std::string::npos)
                steps.push_back(w);
            else
                fields.push_back({w.substr(0, eq), std::stoi(w.substr(eq + 1))});
        }
        for (int i = 0; i < 100; ++i) host.AnswerText({});
        UserData& player = UserData::GetInstance();
        player.researchPoint_[UserData::RP_HEART] = 1000;
        player.researchPoint_[UserData::RP_COIN] = 100;
        // These two windows need guests in different states. The first eight of type GUEST are
        // changed; n has already been counted up when it is compared with 5, so guests 1 to 4 get
        // NOTEVENT and 5 to 8 get COME.
        if (type == 122 || type == 123) {
            int n = 0;
            for (const Ref<GuestData>& g : game.guestData_)
                if (g->charaType_ == GuestData::CHARATYPE_GUEST && n++ < 8)
                    g->ChangeState(2),
                        g->comeEventState_ = n < 5 ? GuestData::COMEEVENT_STATE_NOTEVENT : GuestData::COMEEVENT_STATE_COME;
        }
        // The windows of the trip read who went, what was found and how far they came, so a
        // finished trip is made up here. The party list is cleared first, or a second such window
        // in one run would double it.
        if (type == 115 || type == 139 || type == 113 || type == 111) {
            player.searchJoinList_.clear();
            for (int i = 0; i < 5; ++i) player.searchJoinList_.push_back(player.clerkDataList_.ElementAt(i));
            player.searchTresureList_ = {UserData::SEARCHOBJTRESURE_BAG, UserData::SEARCHOBJTRESURE_GREENBOX,
                                         UserData::SEARCHOBJTRESURE_GREENBOX};
            player.searchP_[UserData::SEARCH_DISTANCE_PHYSICAL] = 100000;
        }
        Open(type, [&](SubForm& f) {
            // Windows 109 to 115 and 118 get a park as their store. With several parks the last in
            // the list stays.
            if (type >= 109 && type <= 118 && type != 116 && type != 117)
                for (const Ref<Store>& store : UserData::GetInstance().storeList_)
                    if (store->type_ == Store::TYPE_PARK) f.store_ = store;
            // Numbers go into the window as they are, while the longer names pick a row of a game
            // table by index. A name that matches none of these is passed over silently.
            for (auto& [n, v] : fields) {
                if (n == "v1") f.value1_ = v;
                if (n == "v2") f.value2_ = v;
                if (n == "v3") f.value3_ = v;
                if (n == "pol") f.policyData_ = &game.policyData_[v];
                if (n == "ten") f.townTenantData_ = &game.townTenantData_[v];
                if (n == "con") f.contestData_ = &game.contestData_[v];
                if (n == "rou") f.rouletteData_ = &game.rouletteData_[v];
                if (n == "tro") f.trophyData_ = &game.trophyData_[v];
                if (n == "pri") f.rankUpPrizeData_ = &game.rankUpPrizeData_[v];
                if (n == "gue") f.guestData_ = game.guestData_[v];
            }
        });
        int n = 0;
        // Static, so it counts on across all windows of the run, while n starts again at 0 for
        // each.
        static int row = 0;
        ++row;
        for (const std::string& w : steps) {
            if (w == "r")
                host.Press(keys::Return);
            else if (w == "d")
                host.Press(keys::Down);
            else if (w == "u")
                host.Press(keys::Up);
            else if (w == "l")
                host.Press(keys::Left);
            else if (w == "R")
                host.Press(keys::Right);
            else if (w == "s")
                host.Press(keys::RightShift);
            else if (w == "h") {
                // Sixty presses in one step, to get through long talks, with a single picture at
                // the end.
                for (int i = 0; i < 60; ++i) {
                    host.Press(keys::Return);
                }
            } else
                host.Frames(std::stoi(w));
            // The first picture of window 130, if it comes first in STRIP, is "s01-130-00".
            // Numbers padded with zeros keep the files in the order in which they were taken.
            char name[64];
            std::snprintf(name, sizeof name, "s%02d-%03d-%02d", row, type, n++);
            ShowPicture(name);
        }
        CloseAll();
        std::printf("%d failures %d\n", type, host.TakeFailures());
    }
}
} // namespace lumistra::test
