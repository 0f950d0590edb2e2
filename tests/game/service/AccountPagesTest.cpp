// The pages of the player's account. The browser learns only what the service has enciphered for it.

#include "game/service/AccountPages.h"
#include "base/JThread.h"
#include "base/StringUtil.h"
#include "base/URLDecoder.h"
#include "engine/UrlOpener.h"
#include "game/frame/SubForm.h"
#include "game/map/GameView.h"
#include "game/service/spare/LoginForm.h"
#include "input/surface/TouchComponent.h"
#include "input/surface/TouchEvent.h"
#include "online/ZelunAccount.h"
#include "services/Config.h"
#include "tests/game/GameRun.h"
#include "tests/support/LocalServer.h"

#include <SDL.h>

#include <atomic>
#include <functional>

namespace lumistra::test {
namespace {

// Puts a local server in the place of the service and a launcher in the place of the browser. The
// server answers with readable text where the real one would encipher, so the tests can compare
// whole addresses.
class AccountPagesTest : public GameRun {
protected:
    AccountPagesTest() {
        WaitFor("TitleForm");
        // Set after the title has come up and before a test opens its first page; the local server
        // speaks plain HTTP.
        Config::HTTPS = false;
        Config::NUMB_SERVER = server.Address() + "/";
        Config::ZELUN_ACOUNT_SERVER = "http://portal/";
        engine::UrlOpener::SetLauncher([this](const std::string& address) {
            // Cuts the address at "&_lh=" and keeps it whole when that is not there, as find then
            // gives npos.
            opened = URLDecoder::Decode(address.substr(0, address.find("&_lh=")));
            return true;
        });
        // Enciphers a value by telling its kind, too.
        server.Answer([this](const LocalServer::Request& request) {
            // The name before the first "=" is dropped and the kind joined on with a colon: a
            // value 111 sent with keyword2=1 comes back as 111:1.
            const std::string values = util::StringUtil::Replace(URLDecoder::Decode(request.body), "&keyword2=", ":");
            const bool isKnown = request.target != std::string("/") + refused.load();
            return LocalServer::Page(200, isKnown ? values.substr(values.find('=') + 1) : "");
        });
    }
    // The launcher holds this fixture's address and must not outlive it.
    ~AccountPagesTest() override { engine::UrlOpener::SetLauncher(nullptr); }

    // Runs a routine until the launcher has been given an address. The old one is cleared first,
    // or it would end the wait at once; if none comes, the check fails and the result is empty.
    std::string Open(engine::Routine routine) {
        opened.clear();
        engine::Routine::Start(std::move(routine));
        EXPECT_TRUE(host.Until([this] { return !opened.empty(); }));
        return opened;
    }

    std::string opened;
    // Atomic because the test changes it while the server may be answering. An empty name refuses
    // just the bare "/".
    std::atomic<const char*> refused{""}; // a script that answers nothing
    // Declared last, so it is destroyed first, before the name its answers read.
    LocalServer server;
};

TEST_F(AccountPagesTest, CarryEncipheredValues) {
    const std::string key = ZelunAccount::Key();
    EXPECT_EQ(Open(AccountPages::OpenRankPage("5")), "http://portal/ranking.php?keyword1=111:1&keyword2=&keyword3=5");
    // Without an id for the player the login page opens instead. Its keyword2 carries the key as
    // it is, not enciphered.
    refused = "getUsrObjId.php";
    EXPECT_EQ(Open(AccountPages::CheckOpenPage()),
              server.Address() + "/html/login.html?keyword1=111:0&keyword2=" + key + "&keyword3=");
    refused = ""; // the player has logged in there
    // The server gives back what it is sent, so the player's id is the key itself here, enciphered
    // as kind 3 just like mika below.
    EXPECT_EQ(Open(AccountPages::CheckOpenPage()),
              "http://portal/mypage.php?keyword=" + key + ":3&keyword1=111:0&keyword2=" + key + "&keyword3=");
    ZelunAccount::SetUserObjectId("mika");
    EXPECT_EQ(Open(AccountPages::OpenFriendSearch()),
              "http://portal/friend_find.php?keyword=mika:3&keyword1=111:0&keyword2=" + key);
    // The score goes out twice: as plain digits, 1200, and after the "#" as it was written,
    // enciphered as kind 4.
    EXPECT_EQ(Open(AccountPages::SetAndViewRankData("1,200", "5")),
              "http://portal/retSetRanking.php?keyword=111:2:mika:3&keyword3=5&keyword4=1200#1,200:4");
}

TEST_F(AccountPagesTest, ALoginEndsWhenThePlayerIsBack) {
    const std::function<void()> waysBack[] = {
        [this] { host.SetAway(true), host.Frames(2), host.SetAway(false); },
        [] { // from a browser in front of the window
            SDL_Event event{.type = SDL_WINDOWEVENT};
            // SDL copies the event into its queue, so a local one is enough.
            event.window.event = SDL_WINDOWEVENT_FOCUS_GAINED;
            SDL_PushEvent(&event);
        },
    };
    for (const std::function<void()>& comeBack : waysBack) {
        opened.clear();
        std::atomic<int> isLinked = -1;
        // OpenLoginPage blocks until the player returns, so it gets a thread of its own while this
        // one keeps the frames going.
        JThread([&] { isLinked = ZelunAccount::OpenLoginPage(); }).Start();
        ASSERT_TRUE(host.Until([this] { return !opened.empty(); }));
        EXPECT_EQ(opened, server.Address() + "/html/login.html?keyword1=111:0&keyword2=" + ZelunAccount::Key());
        host.Frames(2);
        // Still -1, so the call is waiting: an open page alone does not end the login.
        EXPECT_EQ(isLinked, -1);
        comeBack();
        EXPECT_TRUE(host.Until([&] { return isLinked == 1; }));
    }
}

// A finger that slides onto the button has not held it since the press before.
TEST_F(AccountPagesTest, AShortPressForgetsNoAccount) {
    constexpr int LONG = 5001;
    ZelunAccount::SetUserObjectId("mika");
    TouchComponent button;
    button.id = GameView::ID_DLGSEL;
    button.value = 1;
    for (const int end : {TouchEvent::TYPE_LOST, TouchEvent::TYPE_CANCEL}) {
        LoginForm::OnTouchEvent(TouchEvent(TouchEvent::TYPE_DOWN, &button));
        LoginForm::OnTouchEvent(TouchEvent(end, &button));
        // If LOST or CANCEL left the start of the press standing, the ON below would look like a
        // hold of 5001 and forget the account.
        host.clock.Advance(LONG);
        LoginForm::OnTouchEvent(TouchEvent(TouchEvent::TYPE_ON, &button));
        EXPECT_EQ(ZelunAccount::UserObjectId(), "mika");
    }
}

TEST_F(AccountPagesTest, TellWhatFailed) {
    refused = "getEncKeyOpenSSL.php";
    // Started directly, because Open would wait for an address that never comes.
    engine::Routine::Start(AccountPages::OpenRankPage("5"));
    WaitFor("SubForm:1");
    EXPECT_TRUE(opened.empty());
}

} // namespace
} // namespace lumistra::test
