// The screens of the services, which open only where there is a service, and the way back from each. To look at them, see
// WindowTest::ShowPicture.

#include "base/ByteArrayOutputStream.h"
#include "base/StringUtil.h"
#include "game/frame/FormManager.h"
#include "game/service/FriendForm.h"
#include "game/service/HttpForm.h"
#include "game/service/LineupForm.h"
#include "game/service/Migration.h"
#include "game/service/MigrationForm.h"
#include "game/service/MyLineup.h"
#include "game/service/SpForm.h"
#include "game/service/spare/BillingForm.h"
#include "game/service/spare/GameBanner.h"
#include "game/service/spare/KeyboardForm.h"
#include "game/service/spare/LoginForm.h"
#include "game/service/spare/MatchForm.h"
#include "game/service/spare/RankingForm.h"
#include "game/service/spare/RestoreForm.h"
#include "game/service/store/BillingManager.h"
#include "online/ZelunBase.h"
#include "services/Encrypter.h"
#include "services/ScramblingKey.h"
#include "services/ServiceHooks.h"
#include "services/StreamUtil.h"
#include "tests/game/WindowTest.h"
#include "tests/game/service/OfferWallStandIn.h"
#include "tests/online/OfferedGames.h"
#include "tests/support/TestStore.h"
#include "world/AppData.h"
#include "world/MyConfig.h"
#include "world/tables/BillingData.h"

namespace lumistra::test {
namespace {

// Shows the service screens on two devices, a tall Japanese one and a wide English one, since each
// test here runs once per player. See pushes a form, lets frames pass and takes a picture;
// SeeAndLeave then presses Escape until the form is gone. Signs and strips without a screen of
// their own are drawn by small forms made for that. Where a screen needs data, the local server
// gives replies packed in the layout of the service, and these must be set before the screen asks
// for them.
struct Player {
    const char* language;
    int width, height;
};

// The third column holds the names under which the test store of the fixture sells, so both have
// to change together.
constexpr service_settings::Product PRODUCTS[] = {
    {0, "11", "coin_100", "ｺｲﾝ100枚", "¥120", 0, "コインが100枚届きます"},
    {1, "01", "town_on", "新しい町", "¥480", 0, "もう一つの町で遊べます"},
};

// Meanwhile the program reads what the test has packed, in the clear.
class PackedFolder {
public:
    // Folder and key change together, as content and key must fit each other. The destructor puts
    // both back, also when a test returns early.
    explicit PackedFolder(const DataFolder& folder) : folder_(folder) {
        folder_.UseOwnResources();
        Encrypter::SetEncryptionKey(Bytes{0});
    }
    ~PackedFolder() {
        Encrypter::SetEncryptionKey(ScramblingKeyBytes());
        folder_.UsePackedContent();
    }

private:
    // Only a reference, so the folder has to live longer than this object.
    const DataFolder& folder_;
};

class ServiceFormsTest : public WindowTest, public testing::WithParamInterface<Player> {
protected:
    // Size and language have to go to the base, which is built before anything here could set
    // them.
    ServiceFormsTest() : WindowTest({.width = GetParam().width, .height = GetParam().height, .language = GetParam().language}) {}

    void See(const std::string& name) {
        constexpr int UNTIL_IT_SHOWS = 45;
        // Until serves as a counter here: the lambda says no 45 times, while the number falls from
        // 45 to 0, and yes at the 46th call.
        host.Until([frames = UNTIL_IT_SHOWS]() mutable { return frames-- == 0; });
        // The first two letters of the language keep the pictures of both players apart, as in
        // "menu-ja" and "menu-en".
        ShowPicture(name + "-" + std::string(GetParam().language, 2));
    }
    void See(const std::string& name, const Ref<FormBase>& form) {
        FormManager::GetInstance()->Push(form);
        See(name);
    }
    void SeeAndLeave(const std::string& name, const Ref<FormBase>& form) {
        constexpr int MOST = 50;
        See(name, form);
        // Without this, a form that never opened would pass the check for a way back.
        EXPECT_TRUE(form->CheckUsable()) << name;
        // A form may need several presses, for example to leave an inner state first; 50 is the
        // limit for one that cannot be left. The caller's reference keeps the form alive, so it
        // can still be asked afterwards.
        for (int i = 0; i < MOST && form->CheckUsable(); ++i) host.Press(keys::Escape);
        EXPECT_FALSE(form->CheckUsable()) << "there is no way back from " << name;
        CloseAll();
    }

    // The program has begun without a server.
    static ZelunBase& FindServer() {
        ZelunBase& client = *ZelunBase::GetInstance();
        client.Reboot();
        client.Init(MyConfig::APPLI_VERSION, "", service_settings::SERVICE_HOST, {}, ZelunBase::NETLEVEL_LOW);
        return client;
    }

    void RecommendAGame() {
        // Packed content and the usual key return only at the end of this method, after the worker
        // has finished.
        const PackedFolder packed(host.folder);
        OfferGames(host.folder, server);
        ZelunBase& client = FindServer();
        std::atomic<bool> isDone = false;
        // The requests run on a worker while this thread goes on drawing frames. The worker uses
        // local variables by reference, so the wait below must not be dropped, and the flag is
        // atomic because two threads touch it.
        JThread([&] {
            client.Start();
            EXPECT_NO_THROW(MyLineup::GetInstance()->Start(1));
            isDone = true;
        }).Start();
        EXPECT_TRUE(host.Until([&] { return isDone.load(); }));
    }

    GameServer server;
    TestStore store{{"coin_100", "town_on"}};
};

// The signs for account, ranking and a move to another device have no screen of their own.
class Signs : public ServiceForm {
public:
    Signs() : ServiceForm(0) {}
    const char* ClassName() const override { return "Signs"; }

private:
    void Step() override {
        // Gives SeeAndLeave its way out, as this form has no other input.
        if (IsBack()) Pop();
    }
    void Paint(Graphics& g) override {
        LoginForm::DrawButton(g, 60, 120);
        RankingForm::DrawButton(g, 120, 120, 0, "1", RankingForm::PROC_TYPE_OPEN);
        Migration::DrawButton(g, 180, 120);
    }
};

// The strip of the maker's own pictures has no place on the screen either.
class Strip : public ServiceForm {
public:
    // The size is set before the first Paint, which draws the banner as it is.
    Strip() : ServiceForm(0) { banner.SetSize(240, 32); }
    const char* ClassName() const override { return "Strip"; }
    // Public, so that the test can ask for the candidates.
    GameBanner banner;

private:
    void Step() override {}
    void Paint(Graphics& g) override { banner.Draw(g); }
};

TEST_P(ServiceFormsTest, BannersTakeTurns) {
    constexpr int LONG_ENOUGH = 21000;
    const auto picture = [](engine::Pixel color) {
        // One picture is 120 by 16, thus 1920 pixels of a single color, which makes it easy to
        // tell which one is shown.
        Array<engine::Pixel> pixels(120 * 16);
        std::ranges::fill(pixels, color);
        return std::string(AsText(engine::EncodePng({120, 16, pixels, true})));
    };
    const PackedFolder packed(host.folder);
    host.folder.AddResource("banner.dat", samples::Archive({{"friend_banner_00.png", picture({40, 90, 200, 255})},
                                                            {"park_banner_02.png", picture({200, 90, 40, 255})}}));
    const Ref<Strip> strip = New<Strip>();
    See("banner", strip);
    // Of the numbers 0 to 5 one is missing: 0 now, and 3 after the time has passed. That is how
    // the change of turn shows.
    EXPECT_EQ(strip->banner.Candidates(), (std::vector{1, 2, 3, 4, 5})) << "friends come first";
    // Moves the clock of the test instead of waiting.
    host.clock.Advance(LONG_ENOUGH);
    See("banner later");
    EXPECT_EQ(strip->banner.Candidates(), (std::vector{0, 1, 2, 4, 5}));
}

TEST_P(ServiceFormsTest, OpenAndClose) {
    service_settings::STORE_PRODUCTS = PRODUCTS;
    BillingManager::GetInstance()->Init(PRODUCTS, "coin");
    // The reference is bound to the table itself, not to the new array, so the rows filled below
    // are those that the game reads.
    Array<BillingData>& listed = AppData::GetInstance().tables.billingData_ = Array<BillingData>(3);
    // The index grows only in the second assignment, so name and product of one round go to the
    // same row.
    for (int i = 0; const char* id : {"town", "gem", "coin"}) listed[i].name_ = id, listed[i++].productID_ = id;
    server.On("login.php", Lines(LOGIN));
    SeeAndLeave("shop", New<BillingForm>(BillingForm::TYPE_EX_SHOP));
    SeeAndLeave("no-connection", New<BillingForm>(BillingForm::TYPE_HTTP_CONNECT_ERR));
    SeeAndLeave("support", New<SpForm>());
    SeeAndLeave("move", New<MigrationForm>());
    SeeAndLeave("match", New<MatchForm>());
    SeeAndLeave("friends", New<FriendForm>(FriendForm::TYPE_FRIEND_LIST));
    SeeAndLeave("signs", New<Signs>());
}

TEST_P(ServiceFormsTest, WaitAndTell) {
    server.On("login.php", Lines(LOGIN));
    host.AnswerText("Mika");
    const Ref<KeyboardForm> name = New<KeyboardForm>(0, "ﾅﾏｴ", "", 8);
    See("name", name);
    // Only the first four characters are compared, and a missing result becomes an empty text that
    // fails the check instead of throwing.
    EXPECT_EQ(name->GetResultText().value_or("").substr(0, 4), "Mika");
    See("restored", New<RestoreForm>(nullptr));
    EXPECT_EQ(TopForm(), "SubForm:1");
    CloseAll();
    // The lineup needs a game to show, so one is offered and fetched before the form is made.
    RecommendAGame();
    const Ref<LineupForm> lineup = New<LineupForm>();
    See("lineup", lineup);
    host.Press(keys::Return);
    EXPECT_FALSE(lineup->CheckUsable());
    // Silence keeps the request open, so the waiting form is still on top when it is checked.
    server.On("gift.php", SILENCE);
    See("waiting", New<HttpForm>([](HttpForm::ResultData&) { ZelunBase::ConnectGift("x"); }, nullptr));
    EXPECT_EQ(TopForm(), "HttpForm");
}

// A row of the table in which players find each other, as the service sends it.
std::string Row(int friendId, const std::string& shop, const std::string& date) {
    ByteArrayOutputStream row;
    for (const int value : {-1, friendId, 0}) StreamUtil::WriteInt(row, value);
    const std::pair<const char*, std::string> columns[] = {
        {"v1", "12"}, {"s0", shop}, {"s1", date}, {"country", "JP"}, {"t_user.name", "Mika"}};
    // The number of columns precedes them and is taken from the array, so a further column needs
    // no second change. Each column is a name followed by its value.
    StreamUtil::WriteInt(row, static_cast<std::int32_t>(std::size(columns)));
    for (const auto& [name, value] : columns) {
        StreamUtil::WriteString(row, std::string_view(name));
        StreamUtil::Write(row, Bytes(AsBytes(value)), true);
    }
    return std::string(AsText(row.ToByteArray()));
}

std::string RankedRow(int rank, const std::string& shop) {
    // Three numbers come first, then five texts, each after its length in bytes. "Mika" gets a 4,
    // while each Japanese character counts three times in UTF-8.
    std::string row = Int32(7) + Int32(0) + Int32(rank);
    for (const std::string& value : {std::string("7"), std::string("0"), std::string("11"), std::string("Mika"), shop})
        row += Int32(static_cast<std::int32_t>(value.size())) + value;
    return row;
}

TEST_P(ServiceFormsTest, ListOtherPlayers) {
    std::vector<std::string> found;
    for (const int friendId : {7, 8, 9}) found.push_back(Int32(friendId) + Int32(0) + Int32(-1) + Int32(-1) + Int32(-1));
    server.On("login.php", Lines(LOGIN));
    // The first reply names the players by number, and the next one brings their rows.
    server.OnceThen("gamedata.php", Parts(found),
                    Parts({Row(7, "みかん商店街", "3,7,2,150000"), Row(8, "Corner", "2,1,0,9000"),
                           Row(9, "The Long Way Home Street", "11,11,3,99999999999")}));
    FindServer();
    const Ref<MatchForm> match = New<MatchForm>();
    See("match empty", match);
    host.Press(keys::Return);
    EXPECT_TRUE(host.Until([&] { return match->GetUsers().size() == 3u; }));
    See("match found");
    const MatchForm::UserRecord& first = match->GetUsers().front();
    // The order of the players is not fixed, so the expected text is picked by the number of the
    // first one. The largest sum, 99999999999, does not fit in 32 bits.
    EXPECT_EQ(util::StringUtil::Join(",", first.year_, first.month_, first.week_, first.money_),
              first.friendId_ == 7   ? "3,7,2,150000"
              : first.friendId_ == 8 ? "2,1,0,9000"
                                     : "11,11,3,99999999999");

    std::string best = Int32(2);
    for (const int rank : {1, 2}) best += RankedRow(rank, "Shop " + std::to_string(rank));
    // Two lists, each headed by its count: the two best and one row with rank 341. Together they
    // make the three users expected below.
    server.On("gamedata.php", Parts({best, Int32(1) + RankedRow(341, "みかん商店街")}));
    host.Press(keys::Down);
    host.Press(keys::Return);
    EXPECT_TRUE(host.Until([&] {
        // The first form already holds three users itself, so it has to be ruled out; any other
        // kind of form gives null.
        const Ref<MatchForm> ranking = As<MatchForm>(FormManager::GetInstance()->GetTopForm());
        return ranking && ranking != match && ranking->GetUsers().size() == 3u;
    }));
    See("ranking");
    host.Press(keys::Return);
    // The first form stayed below the ranking and is on top again, as the same object.
    EXPECT_EQ(FormManager::GetInstance()->GetTopForm(), match);
}

// Any screen of a device whose games have been sent to another one.
class OldDevice : public MyFormBase {
public:
    OldDevice() : MyFormBase(0) {}
    const char* ClassName() const override { return "OldDevice"; }
    bool IsShowLowerForm() const override { return true; }
    // The move has no form of its own but works inside the one on top, which passes itself on in
    // each update.
    bool Update() override {
        MyFormBase::Update();
        Migration::GetInstance()->Update(*this);
        return true;
    }
    void Draw(Graphics& g) override { Migration::GetInstance()->Draw(g); }
};

TEST_P(ServiceFormsTest, AMoveCanBeCancelled) {
    constexpr const char* CANCELLED = "2";
    FindServer();
    const Migration& move = *Migration::GetInstance();
    Migration::GetInstance()->Begin("C0DE");
    See("old device", New<OldDevice>());
    // The first attempt is refused and the second one succeeds; the loop below goes through both
    // in this order.
    server.OnceThen("migration.php", Refusal(1, "Later, please"), Good(CANCELLED));
    for (const bool isCancelled : {false, true}) {
        host.Press(keys::Escape);
        EXPECT_EQ(TopForm(), "SubForm:1") << "the question";
        host.Press(keys::Return);
        EXPECT_TRUE(host.Until([&] { return isCancelled ? !move.IsMigrationStarted() : TopForm() == "SubForm:1"; }));
        // Closes the message of the refusal, so that the next Escape opens the question again.
        if (!isCancelled) host.Press(keys::Return);
    }
}

// A damaged game must not keep the player from the support.
TEST_P(ServiceFormsTest, SendSaves) {
    Config::URL_SP = server.Address() + "/save.php?gm=1";
    // Three bytes that make no game, so reading this save has to fail.
    serviceHooks.putPreference("0003", Bytes{1, 2, 3});
    // No reply comes, which keeps the form in the state of sending while its picture is taken.
    server.On("save.php", SILENCE);
    See("support", New<SpForm>());
    host.Press(keys::Return); // the game that was saved automatically
    See("support asks");
    host.Press(keys::Return);
    See("sending");
    EXPECT_TRUE(host.Until([this] { return !server.Scripts().empty(); }));
    // The failed read is reported in the body instead of stopping the request.
    EXPECT_NE(server.Last("save.php").body.find("auto1<br>failed-read["), std::string::npos);
}

TEST_P(ServiceFormsTest, TheMenuLeadsToTheOfferWall) {
    OfferWallStandIn library;
    library.balance = 0;
    // A pointer to a local object. The offers are declared after it and therefore go first.
    Tapjoy::library = &library;
    const Tapjoy offers;
    Open(SubForm::TYPE_MAIN_MENU);
    See("menu");
}

// The two letters also become part of the test name, where GoogleTest does not allow the hyphen of
// "ja-JP".
INSTANTIATE_TEST_SUITE_P(Players, ServiceFormsTest, testing::Values(Player{"ja-JP", 480, 960}, Player{"en-US", 1280, 720}),
                         [](const auto& info) { return std::string(info.param.language, 2); });

} // namespace
} // namespace lumistra::test
