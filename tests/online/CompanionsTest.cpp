// What stands beside the client: recommendations of other games, page views, notices, and a game that goes on meanwhile.

#include "engine/Files.h"
#include "online/AnalyticsTracker.h"
#include "online/LineupManager.h"
#include "online/NotifyManager.h"
#include "services/Preferences.h"
#include "services/RecordStore.h"
#include "tests/online/OfferedGames.h"
#include "tests/online/PlayedClient.h"

namespace lumistra::test {
namespace {

using CompanionsTest = ClientTest;

TEST_F(CompanionsTest, TheGameGoesOnWhileAServerHangs) {
    constexpr int FRAMES = 100;
    Encrypter::SetEncryptionKey({1, 2, 3});
    RecordStore::Setup();
    const RecordStore saves = RecordStore::OpenRecordStore(1);
    const int record = saves.AddRecord();
    GameServer server;
    server.On("login.php", SILENCE);
    Client client;
    client.Begin();
    std::atomic<bool> isDone{false};
    JThread worker([&] {
        client.Start();
        isDone = true;
    });
    worker.Start();
    // Once the login has been heard, the worker is waiting for its answer; what follows happens
    // during that wait.
    EXPECT_TRUE(host->Until([&] { return !server.Scripts().empty(); }));
    const Bytes town(200'000);
    saves.WriteRecord(record, town);
    host->Frames(FRAMES);
    EXPECT_FALSE(isDone) << "all this happened while the server was silent";
    EXPECT_EQ(saves.ReadRecord(record), town);
    // The interrupt frees the worker from its wait. Its end is awaited because it uses client and
    // isDone, which live on this stack.
    worker.Interrupt();
    EXPECT_TRUE(host->Until([&] { return isDone.load(); }));
}

// A manager of the test's own, so that two can stand side by side: one that fetched its games and
// one that loads what the first wrote.
struct Lineup : LineupManager {};

TEST_F(CompanionsTest, RecommendsReleasedGamesWithBanners) {
    const DataFolder folder;
    GameServer server;
    server.On("login.php", Lines(LOGIN));
    OfferGames(folder, server);
    Client client;
    Login(client);
    Lineup lineup;
    OnWorker([&] { lineup.Start(1); });
    ASSERT_EQ(lineup.GetShowableLineups().size(), 1u);
    const LineupData& shown = lineup.GetShowableLineups().front();
    EXPECT_EQ(shown.GetGameId(), 7) << "the other one has no banner";
    EXPECT_EQ(shown.GetImage()->Width(), 2);
    Lineup later;
    later.Load(lineup.Write());
    EXPECT_EQ(later.Write(), lineup.Write());
    // One banner was enough for Start(1), but it is not for Start(2).
    OnWorker([&] { lineup.Start(2); });
    EXPECT_FALSE(lineup.CheckShowableLineup()) << "only one has a banner";
}

TEST_F(CompanionsTest, PageViewsWaitForTheirService) {
    using zelun::analytics::AnalyticsTracker;
    LocalServer server;
    server.Answer(503, "");
    const std::string address = server.Address() + "/collect";
    service_settings::ANALYTICS_ENDPOINT = address;
    // A space becomes %20 here, not + as in ZelunBase::MakeQuery, and ü becomes its two UTF-8
    // bytes, C3 and BC.
    EXPECT_EQ(AnalyticsTracker::Encode("a b/ü"), "a%20b%2F%C3%BC");
    AnalyticsTracker::Setup();
    AnalyticsTracker::TrackPageView(false, "T-1", {"shop", "open"});
    AnalyticsTracker::DispatchPageView();
    EXPECT_TRUE(host->Until([&] { return server.RequestCount() > 0; }));
    EXPECT_NE(server.LastRequest().target.find("&dp=%2Fshop%2Fopen"), std::string::npos) << server.LastRequest().target;
    const auto isKept = [] { return Preferences::GetString("_AnalyticsTracker").find("\t1\t") != std::string::npos; };
    // The server counts the request before the tracker has dealt with the 503, so the stored entry
    // needs a wait of its own.
    EXPECT_TRUE(host->Until(isKept)) << "with one failure";
    // The endpoint is global and would otherwise lead later tests to a server that is gone.
    service_settings::ANALYTICS_ENDPOINT = "";
}

struct Notices : NotifyManager {};

TEST_F(CompanionsTest, NoticesKeepWhatTheyCarried) {
    Preferences::SetString(NotifyManager::NOTIFY_DATA_PREFS, "gift 1\ngift 2");
    Notices notices;
    // Notices are stored one a line and counted from 0; when the first goes, the next takes its
    // index.
    notices.RemoveValues({0});
    EXPECT_EQ(notices.GetValue(0), "gift 2");
    // The file is read right after the removal, with no frame in between, so the change must
    // already have been written.
    const OptBytes settings = engine::Files::Read(engine::Files::DataFolder() + "/settings.txt");
    ASSERT_TRUE(settings) << "nothing is on the disk";
    EXPECT_NE(AsText(*settings).find("\tgift 2\n"), std::string::npos);
    notices.UpdateValues();
    notices.ClearValues();
    EXPECT_EQ(Preferences::GetString(NotifyManager::NOTIFY_DATA_PREFS), "");
}

} // namespace
} // namespace lumistra::test
