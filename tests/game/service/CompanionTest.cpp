// What stands beside the store: the wallet, bonuses, friends, news, and games that come from elsewhere.

#include "base/ByteArrayOutputStream.h"
#include "base/JSystem.h"
#include "base/JThread.h"
#include "engine/PictureCodec.h"
#include "game/frame/FormManager.h"
#include "game/frame/Screens.h"
#include "game/map/GameForm.h"
#include "game/service/CoinManager.h"
#include "game/service/FriendData.h"
#include "game/service/InstallManager.h"
#include "game/service/Migration.h"
#include "game/service/Tapjoy.h"
#include "game/service/TapjoyForm.h"
#include "game/service/ZelunService.h"
#include "game/service/spare/MatchForm.h"
#include "game/service/spare/News.h"
#include "game/service/store/BillingItem.h"
#include "graphics/image/Image.h"
#include "services/ServiceSettings.h"
#include "services/Storage.h"
#include "services/StreamUtil.h"
#include "tests/game/GameRun.h"
#include "tests/game/service/OfferWallStandIn.h"
#include "tests/online/GameServer.h"
#include "tests/support/FullDisk.h"
#include "tests/world/TestWorld.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/save/SaveRecords.h"

namespace lumistra::test {
namespace {

// Runs a started game against a local server with a ready answer for the login. Tests add further
// answers by script name and use OnWorker for calls that wait for the network.
class CompanionTest : public GameRun {
protected:
    CompanionTest() {
        // Has to be in place before the frames up to the title run.
        server.On("login.php", Lines(LOGIN));
        WaitFor("TitleForm");
        TestWorld::StartGame();
    }

    // Runs work on a thread of its own while the host goes on with its frames, so work may wait
    // for either. An exception is reported as a failed check and does not leave the thread, and
    // isDone is set even then, so the host does not wait in vain.
    void OnWorker(const std::function<void()>& work) {
        std::atomic<bool> isDone = false;
        JThread([&] {
            EXPECT_NO_THROW(work());
            isDone = true;
        }).Start();
        EXPECT_TRUE(host.Until([&] { return isDone.load(); }));
    }

    GameServer server;
};

TEST_F(CompanionTest, PaidCoinsGoFirst) {
    constexpr service_settings::Product HUNDRED = {
        .id = 0, .flags = "11", .productId = "coin_100", .name = "100", .price = "", .explanation = ""};
    CoinManager& wallet = *CoinManager::GetInstance();
    wallet.AddCoin(50);
    wallet.AddCoin(100, New<BillingItem>(HUNDRED));
    // The 120 take the 100 paid coins first and then 20 of the 50 free ones, which leaves 30.
    wallet.UseCoin(120, MyCoin::LOGTYPE_SHOP, {});
    EXPECT_EQ(wallet.GetPayCoin(), 0);
    EXPECT_EQ(wallet.GetFreeCoin(), 30);
    const Bytes stored = wallet.WriteGame();
    wallet.NewGame();
    wallet.LoadGame(stored);
    EXPECT_EQ(wallet.GetCoin(), 30);
    // Cut to its first 9 bytes the record cannot be read, and the 30 coins loaded before must not
    // remain either.
    wallet.LoadGame(Bytes(std::span<const std::uint8_t>(stored).first(9)));
    EXPECT_EQ(wallet.GetCoin(), 0) << "a damaged wallet is an empty one";
}

TEST_F(CompanionTest, ABonusComesOnceAndTakesNothing) {
    // Writes the fields in the order in which BonusItem reads them.
    const auto bonus = [](int coins, int game) {
        ByteArrayOutputStream stream;
        StreamUtil::WriteInt(stream, 111);
        StreamUtil::WriteInt(stream, coins);
        StreamUtil::WriteLong(stream, JSystem::CurrentTimeMillis());
        for (const int value : {-1, game, 0}) StreamUtil::WriteInt(stream, value);
        return BonusItem(stream.ToByteArray());
    };
    InstallManager& bonuses = *InstallManager::GetInstance();
    int& coins = UserData::GetInstance().purse.researchPoint_[Purse::RP_COIN];
    const int before = coins;
    // A negative bonus is ignored. It has a game number of its own, so it cannot get in the way of
    // the next one.
    bonuses.ExecuteApplyBonus(bonus(-30, 7));
    EXPECT_EQ(coins, before);
    bonuses.ExecuteApplyBonus(bonus(30, 8));
    EXPECT_EQ(coins, before + 30);
    // Game 8 has had its bonus, so another for it is refused while game 9 may still get one.
    EXPECT_FALSE(bonuses.EnableBonusItemData(bonus(30, 8)));
    EXPECT_TRUE(bonuses.EnableBonusItemData(bonus(30, 9)));
}

TEST_F(CompanionTest, EarnedCoinsComeOnce) {
    FormManager::GetInstance()->ChangeCurrentForm(Screens::GetInstance().frmGame_);
    WaitFor("GameForm");
    OfferWallStandIn library;
    Tapjoy::library = &library;
    Tapjoy offers;
    const int& coins = UserData::GetInstance().purse.researchPoint_[Purse::RP_COIN];
    const int before = coins;
    // A failed round, one that pays 30 and one that must add nothing more.
    for (const bool isBroken : {true, false, false}) {
        library.isBroken = isBroken;
        TapjoyForm::ShowOfferwall();
        host.Frames(10);
        while (TopForm() != "GameForm") host.Press(keys::Return);
        EXPECT_EQ(coins, isBroken ? before : before + 30);
    }
    EXPECT_EQ(offers.GetBalance(), 0);
    // A new object starts from what was stored, as the next start of the program would.
    EXPECT_EQ(Tapjoy().GetBalance(), 0) << "after the next start";
}

TEST_F(CompanionTest, EarnedCoinsAreStoredWithTheGameOrStay) {
    FormManager::GetInstance()->ChangeCurrentForm(Screens::GetInstance().frmGame_);
    WaitFor("GameForm");
    OfferWallStandIn library;
    library.isBroken = false;
    Tapjoy::library = &library;
    Tapjoy offers;
    // A copy, so it keeps the values from before the coins were offered.
    const Purse before = UserData::GetInstance().purse;
    TapjoyForm::ShowOfferwall();
    WaitFor("SubForm:165");
    {
        const FullDisk disk;
        while (TopForm() != "GameForm") host.Press(keys::Return);
    }
    host.TakeFailures();
    // The coins could not be stored with the game, so they are taken back out of the purse, its
    // records included, and the 30 stay in the balance for another try.
    EXPECT_EQ(UserData::GetInstance().purse.researchPoint_, before.researchPoint_);
    EXPECT_EQ(UserData::GetInstance().purse.recordRp_, before.recordRp_);
    EXPECT_EQ(Tapjoy().GetBalance(), 30) << "after the next start";
}

TEST_F(CompanionTest, MovedGamesReplaceAllOrNothing) {
    ZelunService::GetInstance().SaveAll();
    const std::vector<Bytes> before = SaveRecords::Read();
    const Bytes moved = Migration::PackRecords();
    // Empty, cut near the start, in the middle and one byte short: each has to be refused before a
    // single record is written.
    for (const int length : {0, 3, moved.Length() / 2, moved.Length() - 1})
        EXPECT_ANY_THROW(Migration::InstallRecords(Bytes(std::span<const std::uint8_t>(moved).first(length))));
    EXPECT_TRUE(SaveRecords::Read() == before);
    // Erased first, so that the equal record below can only come from the installation.
    AppData::GetInstance().save.EraseGame(0, false);
    Migration::InstallRecords(moved);
    EXPECT_TRUE(SaveRecords::Read()[GameConstants::RSSYS_SAVE1] == before[GameConstants::RSSYS_SAVE1]);
}

// Their game is played only when it loads.
TEST_F(CompanionTest, VisitsOtherPlayers) {
    FormManager::GetInstance()->ChangeCurrentForm(Screens::GetInstance().frmGame_);
    WaitFor("GameForm");
    ZelunService::GetInstance().SaveAll();
    const Bytes own = SaveRecords::Read()[GameConstants::RSSYS_AUTO1];
    const Bytes other = SaveRecords::Read()[GameConstants::RSSYS_SAVE1];
    // First an answer that is no game, then this player's own saved game in the part of the other
    // player's.
    for (const Bytes& answer : {Bytes{1, 2, 3}, other}) {
        const Ref<MatchForm> match = New<MatchForm>();
        FormManager::GetInstance()->Push(match);
        host.Frames(3);
        match->Visit(answer);
        host.Frames(3);
        EXPECT_EQ(TopForm(), "GameForm");
        // After either visit the player's automatic save must still be there; its length is
        // compared loosely, since it may have been written again.
        EXPECT_GT(SaveRecords::Read()[GameConstants::RSSYS_AUTO1].Length(), own.Length() / 2);
        host.TakeFailures();
    }
}

TEST_F(CompanionTest, FriendsAreFollowed) {
    FriendData& friends = *FriendData::GetInstance();
    friends.SetFriendName("Aoki");
    // Each entry holds id, name, state, minutes and one more number. The second answer lists Mika
    // with more minutes, Ken with fewer, and Rin and Sora no longer.
    server.OnceThen("friend_get.php", Good("12|Mika|3|30|0,13|Ken|3|45|0,15|Rin|1|0|0,16|Sora|2|0|0"),
                    Good("12|Mika|3|40|0,13|Ken|3|40|0"));
    OnWorker([&] { friends.RefreshFriendList(); });
    // 30 + 45 minutes.
    EXPECT_EQ(friends.GetInt(FriendData::FRISAVEI_MINUTE_TOTAL), 75);
    // Both sizes in one number: 2 new friends and 1 in the other list.
    EXPECT_EQ(friends.GetNewFriendList().size() * 10 + friends.GetApplyList().size(), 21u);
    EXPECT_TRUE(friends.HasRequests());
    // Through the stored form and back, so the minutes compared next have survived saving.
    friends.Load(friends.Write());
    OnWorker([&] { friends.RefreshFriendList(); });
    // Mika rises to 40 and Ken keeps his 45 although the service now says 40.
    EXPECT_EQ(friends.GetInt(FriendData::FRISAVEI_MINUTE_TOTAL), 85) << "nobody loses minutes";
    EXPECT_FALSE(friends.HasRequests());
    friends.UpdatePlayTime();
    WaitFor("FriendForm"); // about the new ones
    host.Press(keys::Return);
    EXPECT_EQ(TopForm(), "TitleForm");
}

TEST_F(CompanionTest, NewsAreKeptWithTheirBanners) {
    const std::string address = server.Address();
    service_settings::NEWS_HOST = address;
    const Bytes banner = engine::EncodePng({2, 1, Array<engine::Pixel>(2), true});
    server.On("getNews.php", Good("a.png#New goods#shop#https://x"));
    server.On("getImgData.php", LocalServer::Page(200, "Sorry, try again later"));
    News& news = News::GetInstance();
    // The picture script answers with status 200 but sends text, so the banner cannot be decoded
    // and the call fails.
    OnWorker([&] { EXPECT_ANY_THROW(news.GetNewsData()); });
    // The picture is served once; a second request for it would get the 404.
    server.OnceThen("getImgData.php", LocalServer::Page(200, std::string(AsText(banner))), LocalServer::Page(404, ""));
    OnWorker([&] { news.GetNewsData(); });
    server.On("getNews.php", LocalServer::Page(503, ""));
    // The news script is down now, yet the call must not throw, and the entry and its banner stay.
    OnWorker([&] { news.GetNewsData(); });
    ASSERT_EQ(news.GetEntries().size(), 1u);
    EXPECT_EQ(news.GetEntries()[0].intro, "New goods");
    EXPECT_EQ(news.GetEntries()[0].banner->Width(), 2);
    EXPECT_TRUE(Storage::Exists(Storage::MEDIA_DATAFOLDER, "news/news.bin"));
    // This setting is global and would otherwise still point at a server that ends with the test.
    service_settings::NEWS_HOST = "";
}

TEST_F(CompanionTest, WithoutTheCompanionProgramThePlayerIsTold) {
    // The caller gets the exception and the player a message.
    OnWorker([] { EXPECT_THROW(InstallManager::GetInstance()->LaunchBonusFlow(), IOException); });
    WaitFor("SubForm:1");
}

TEST_F(CompanionTest, ListsOfTheServiceAreReadWithCare) {
    const Friend other("34|Mika+A|3|120");
    // The plus sign in the name is read as a space.
    EXPECT_EQ(other.friendId_ + other.name_, "34Mika A\b");
    // Again two values in one number: state 3 and 120 minutes.
    EXPECT_EQ(other.state_ * 1000 + other.minute_, 3120);
    // Of three entries one remains: the second has an image name that leads out of its folder, and
    // the third breaks off after two fields.
    const std::vector<News::Entry> news = News::ReadList("a.png#new#shop#https://x|../../save#new#shop#https://x|b.png#cut");
    ASSERT_EQ(news.size(), 1u);
    EXPECT_EQ(news[0].imageName, "a.png");
}

} // namespace
} // namespace lumistra::test
