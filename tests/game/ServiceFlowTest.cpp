// What players get from the servers by way of several screens: their games on another device, a bonus, and other languages.

#include "app/Dialog.h"
#include "app/IApplication.h"
#include "base/ByteArrayOutputStream.h"
#include "base/JSystem.h"
#include "base/StringUtil.h"
#include "engine/UrlOpener.h"
#include "game/frame/FormManager.h"
#include "game/kit/Lib_Links.h"
#include "game/service/InstallForm.h"
#include "game/service/Migration.h"
#include "game/service/MigrationForm.h"
#include "game/service/SpForm.h"
#include "game/service/SupportPackage.h"
#include "game/service/ZelunService.h"
#include "game/service/spare/MatchForm.h"
#include "game/start/LanguageForm.h"
#include "online/ZelunAccount.h"
#include "services/Base64.h"
#include "services/Config.h"
#include "services/ServiceSettings.h"
#include "services/StreamUtil.h"
#include "tests/game/GameRun.h"
#include "tests/online/GameServer.h"
#include "tests/world/TestWorld.h"
#include "text/language/LanguagePackMaker.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/MyConfig.h"
#include "world/UserData.h"
#include "world/save/SaveRecords.h"

namespace lumistra::test {
namespace {

// Runs whole journeys between the game and its servers, with a local server giving prepared
// replies and a launcher that notes addresses instead of opening them. A test sets its replies
// first, then opens a screen or follows a link, presses keys, and waits until a form, a request or
// a changed value shows the end. Saved games are compared byte by byte before and after. The
// launcher is shared by the whole program, so whoever sets it has to take it away again.
class ServiceFlowTest : public GameRun {
protected:
    ServiceFlowTest() {
        // Set before the wait below runs any frames, so that a login during the start finds its
        // reply.
        server.On("login.php", Lines(LOGIN));
        WaitFor("TitleForm");
        engine::UrlOpener::SetLauncher([this](const std::string& address) {
            opened.push_back(address);
            return true;
        });
    }
    // The launcher holds a pointer to this fixture and must not outlive it.
    ~ServiceFlowTest() override { engine::UrlOpener::SetLauncher(nullptr); }

    void Show(const Ref<FormBase>& form) {
        FormManager::GetInstance()->Push(form);
        host.Frames(3);
    }

    GameServer server;
    Texts opened;
};

TEST_F(ServiceFlowTest, AllGamesMoveToAnotherDevice) {
    TestWorld::StartGame();
    ZelunService::GetInstance().SaveAll();
    // The record as it was written by SaveAll; at the end the game has to come back as exactly
    // these bytes.
    const Bytes game = SaveRecords::Read(GameConstants::RSSYS_SAVE1);
    Show(New<MigrationForm>());
    server.On("migration.php", Good("C0DE"));
    host.Press(keys::Return); // sends
    WaitFor("SubForm:1");
    host.Press(keys::Return); // yes
    const Migration& move = *Migration::GetInstance();
    EXPECT_TRUE(host.Until([&] { return move.IsMigrationStarted(); }));
    EXPECT_EQ(move.GetCode(), "C0DE");
    // What the old device sent is what the server hands to the new one, so the test needs no
    // knowledge of the format.
    const std::string sent = server.Last("migration.php").body;

    AppData::GetInstance().save.EraseGame(0, false);
    // Makes sure that the erasing changed the record; otherwise the comparison at the end would
    // prove nothing.
    EXPECT_NE(SaveRecords::Read(GameConstants::RSSYS_SAVE1), game);
    Show(New<MigrationForm>());
    // The first request gets the saved games, and later ones get "1", among them the notice of
    // completion that is checked below.
    server.OnceThen("migration.php", Good(sent), Good("1"));
    host.AnswerText("C0DE");
    host.Answer(0); // all has come
    host.Press(keys::Down);
    host.Press(keys::Return);
    EXPECT_TRUE(host.Until([] { return TopForm() == "BootForm"; }));
    EXPECT_EQ(SaveRecords::Read(GameConstants::RSSYS_SAVE1), game);
    EXPECT_TRUE(host.Until([&] { return server.Last("migration.php").query.at("mode") == "complete"; }));
    WaitFor("TitleForm");
}

TEST_F(ServiceFlowTest, TheSupportSendsAGameBack) {
    TestWorld::StartGame();
    ZelunService::GetInstance().SaveAll();
    const Bytes game = SaveRecords::Read(GameConstants::RSSYS_SAVE1);
    // Made while the game still exists, as the next line erases it.
    const std::string package(AsText(SupportPackage::Make(0)));
    AppData::GetInstance().save.EraseGame(0, false);
    LocalServer support;
    support.Answer([&](const LocalServer::Request& request) {
        // Reads the number behind a name: from "&pos=4096&len=1024" it gets 4096 for "&pos=",
        // because stoul stops at the next "&". A missing name gives npos.
        const auto number = [&](std::string_view name) -> std::size_t {
            const std::size_t at = request.target.find(name);
            return at == std::string::npos ? at : std::stoul(request.target.substr(at + name.size()));
        };
        const std::size_t at = number("&pos=");
        // A request without a position asks for the size; the others get their piece. Without a
        // length, npos makes substr return the rest.
        return LocalServer::Page(200,
                                 at == std::string::npos ? std::to_string(package.size()) : package.substr(at, number("&len=")));
    });
    // One parameter is already there, so the added ones begin with "&", as the search above
    // expects.
    Config::URL_SP = support.Address() + "/save.php?gm=1";
    Show(New<SpForm>());
    host.Press(keys::Up); // to the code
    host.AnswerText("help");
    host.Answer(ui::Dialog::BUTTON_OK);
    host.Press(keys::Return);
    WaitFor("TitleForm");
    EXPECT_EQ(SaveRecords::Read(GameConstants::RSSYS_SAVE1), game);
}

TEST_F(ServiceFlowTest, OtherPlayersAreLookedForWhenAsked) {
    TestWorld::StartGame();
    Show(New<MatchForm>());
    server.Scripts();
    host.Press(keys::Return);
    EXPECT_TRUE(host.Until([this] { return !server.Scripts().empty(); }));
}

TEST_F(ServiceFlowTest, TheBonusForSeveralGamesComesFromThePortal) {
    TestWorld::StartGame();
    Config::ZELUN_ACOUNT_SERVER = server.Address() + "/";
    ZelunAccount::SetUserObjectId("player");
    ByteArrayOutputStream bonus;
    for (const int value : {Config::PID, 500}) StreamUtil::WriteInt(bonus, value);
    // The order of writing is the format: two numbers, a time as a long, then three more numbers.
    // The 500 is the amount that the purse must gain below.
    StreamUtil::WriteLong(bonus, JSystem::CurrentTimeMillis());
    for (const int value : {-1, 7, 0}) StreamUtil::WriteInt(bonus, value);
    server.On("oneTimePassword.php", Good("x&y"));
    server.On("getBonus.php", Good("0||" + Base64::Encode(bonus.ToByteArray())));
    const int before = UserData::GetInstance().purse.researchPoint_[Purse::RP_COIN];
    FormManager::GetInstance()->Push(New<InstallForm>(InstallForm::TYPE_INSTALL_BONUS));
    WaitFor("SubForm:165");
    EXPECT_EQ(UserData::GetInstance().purse.researchPoint_[Purse::RP_COIN], before + 500);
    ASSERT_EQ(opened.size(), 1u);
    // Each character of the password is escaped: x is 78 in hexadecimal, & is 26 and y is 79. A
    // bare & would end the parameter early.
    EXPECT_NE(opened[0].find("installList.php?code=%78%26%79&"), std::string::npos) << opened[0];
}

// What translators get, a little translated, comes back as a language of its own.
TEST_F(ServiceFlowTest, PlayersMakeTheirOwnLanguage) {
    using util::StringUtil;
    std::string pack = LanguagePackMaker::MakeLangPackTemplate(false, MyConfig::APPLI_VERSION, false).data;
    // The quotes belong to the search, so that only whole cells change and a longer text with
    // "Staff" in it stays as it is.
    for (const auto& [from, to] : {std::pair("en-US", "fr-FR"), {"\"Staff\"", "\"Équipe\""}, {"\"Message\"", "\"Avis\""}})
        pack = StringUtil::Replace(pack, from, to);
    server.On("french.csv", LocalServer::Page(200, pack));
    server.On("broken.csv", LocalServer::Page(200, "no pack"));
    server.On("missing.csv", LocalServer::Page(404, ""));
    host.Answer(0);
    // Two failures: a page that is no pack brings a dialog, a missing page brings a window.
    // Neither may change the language or add an offer.
    LanguageForm::Follow(LanguageForm::FETCH_PACK, server.Address() + "/broken.csv");
    EXPECT_TRUE(host.Until([this] { return !host.Dialogs().empty(); }));
    LanguageForm::Follow(LanguageForm::FETCH_PACK, server.Address() + "/missing.csv");
    WaitFor("SubForm:1");
    EXPECT_EQ(Language::GetLanguageCode(), "ja-JP");
    EXPECT_EQ(LanguageForm::GetOffers().size(), 2u);

    host.Answer(ui::Dialog::BUTTON_NO); // to sharing it
    LanguageForm::Follow(LanguageForm::FETCH_PACK, server.Address() + "/french.csv");
    EXPECT_TRUE(host.Until([] { return Language::GetLanguageCode() == "fr-FR"; }));
    // The third text was not translated in the pack, so the English of the template has to show.
    const std::pair<const char*, const char*> TEXTS[] = {
        {"スタッフ", "Équipe"}, {"メッセージ", "Avis"}, {"店舗の詳細", "Shop details"}};
    for (const auto& [japanese, french] : TEXTS) EXPECT_EQ(Language::TranslateText(japanese), french);
    EXPECT_EQ(LanguageForm::GetOffers().size(), 3u);
}

TEST_F(ServiceFlowTest, TranslatorsGetAllTexts) {
    server.On("langpack.php", Good("1")); // new to it
    LanguageForm::Follow(LanguageForm::SEND_TEXTS, "ja");
    EXPECT_TRUE(host.Until([this] { return !opened.empty(); }));
    const GameServer::Request sent = server.Last("langpack.php");
    EXPECT_EQ(sent.query.at("mode"), "set");
    EXPECT_NE(sent.body.find("店舗の詳細"), std::string::npos);
}

TEST_F(ServiceFlowTest, ReviewsAreForTheStoreThatTheProgramIsBuiltFor) {
    service_settings::STORE_AMAZON_PAGE = "https://second/?p=";
    Config::BUILD_TYPE = Config::BUILDTYPE_AMAZON;
    Lib::OpenReviewPage();
    ASSERT_EQ(opened.size(), 1u);
    // Compares the beginning only, so more may follow the package name.
    EXPECT_TRUE(opened[0].starts_with("https://second/?p=" + IApplication::GetPackageName())) << opened[0];
}

// Has no login reply of its own and does not wait for the title, because here the reply itself
// leads to another window.
class NewVersionTest : public GameRun {
protected:
    GameServer server;
};

TEST_F(NewVersionTest, ComesFromTheStorePage) {
    std::string opened;
    // Writes to a local variable, which is why the launcher is removed before the test ends.
    engine::UrlOpener::SetLauncher([&](const std::string& address) {
        opened = address;
        return true;
    });
    service_settings::STORE_APP_PAGE = "https://store/?id=";
    server.On("login.php", Lines({"120", "1700000000000", "12", "34", "5"}));
    WaitFor("SubForm:1");
    host.Press(keys::Return);
    EXPECT_TRUE(host.Until([&] { return !opened.empty(); }));
    EXPECT_TRUE(opened.starts_with("https://store/?id=" + IApplication::GetPackageName() + "&referrer=")) << opened;
    host.Until([] { return FormManager::GetInstance()->GetFormsNum() == 0; }); // a worker takes them away
    // Frames returns false once the program has ended; the forms must be gone before that is
    // asked.
    EXPECT_FALSE(host.Frames(50)) << "this version ends";
    engine::UrlOpener::SetLauncher(nullptr);
}

} // namespace
} // namespace lumistra::test
