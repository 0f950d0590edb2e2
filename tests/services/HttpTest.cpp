/*
 * Checks a request from the address that is sent to the parts or the error that come back. Each
 * test gets its own LocalServer, which is told what to answer or to hang, and Http::Connect runs
 * against it and blocks until it ends. Failures come as exceptions, while the details stay
 * readable through Http's error methods. Tests that interrupt or time out a request use a second
 * thread, which waits until the server has the request before it acts.
 */
#include "services/Http.h"

#include "base/JThread.h"
#include "core/Errors.h"
#include "engine/Clock.h"
#include "engine/WebRequest.h"
#include "services/Config.h"
#include "services/ServiceHooks.h"
#include "services/ZelunException.h"
#include "tests/support/DataFolder.h"
#include "tests/support/LocalServer.h"
#include "tests/support/TlsServer.h"

#include <gtest/gtest.h>

#include <thread>

namespace lumistra {
namespace {

std::string Text(const Bytes& bytes) {
    return {bytes.begin(), bytes.end()};
}

class HttpTest : public testing::Test {
protected:
    HttpTest() { Config::PRINT = Config::DEBUG = false; }
    std::string Address(const char* path) const { return server_.Address() + path; }

    test::LocalServer server_;
};

TEST_F(HttpTest, SendsTheBodyWithItsMarkAndCutsTheReply) {
    // The length is given because the text contains zeros: 3 bytes of "OK\n", then 4 and 3 for
    // "abc", then 4 for an empty part make 14.
    server_.Answer(200, std::string("OK\n\0\0\0\3abc\0\0\0\0", 14));
    const std::vector<Bytes> parts = Http::Connect(Address("/a?x=1"), Bytes{'h', 'i'}, true, true);
    ASSERT_EQ(parts.size(), 2u);
    EXPECT_EQ(Text(parts[0]), "abc");
    EXPECT_TRUE(parts[1].IsEmpty());
    const test::LocalServer::Request request = server_.LastRequest();
    EXPECT_EQ(request.method, "POST");
    // Two bytes of content and the four of the mark that the third argument of Connect's body
    // handling adds.
    EXPECT_EQ(request.body.size(), 2u + 4u);
    // The time stamp is joined with "&" as the address already has a query; without one it starts
    // with "?", as in the next test.
    EXPECT_EQ(request.target.find("/a?x=1&_ts="), 0u);
    EXPECT_EQ(request.target.size(), std::string("/a?x=1&_ts=").size() + 14);
}

TEST_F(HttpTest, KeepsTheServersOwnError) {
    // A refusal has its code in the second line and its message after that, in which "|" stands
    // for a line break.
    server_.Answer(200, "NG\n210\none|two");
    EXPECT_THROW(Http::Connect(Address("/a"), std::nullopt, true), ZelunException);
    EXPECT_EQ(Http::GetErrorText(), "one\ntwo");
    EXPECT_EQ(Http::GetErrorText2(), "NG\n210\none|two");
    EXPECT_EQ(Http::GetErrorUrl().find(Address("/a?_ts=")), 0u);
    // Popping returns the code and clears it, so the next question gives 0.
    EXPECT_EQ(Http::PopErrorCode(), 210);
    EXPECT_EQ(Http::GetErrorCode(), 0);

    // Without a number in the second line, or with a reply too short for either mark, the general
    // code is used.
    for (const auto& [reply, code] : {std::pair("NG\n<b>x</b>", Http::HTTP_NG), {"N", Http::HTTP_NG}}) {
        server_.Answer(200, reply);
        EXPECT_THROW(Http::Connect(Address("/a"), std::nullopt, true), Exception) << reply;
        EXPECT_EQ(Http::GetErrorCode(), code);
    }
    server_.Answer(404, "");
    try {
        Http::Connect(Address("/a"), std::nullopt, false);
        FAIL();
    } catch (const IOException& error) {
        EXPECT_EQ(error.Message(), "404 Not Found");
    }
}

TEST_F(HttpTest, AsksThePlayerBeforeItTriesAgain) {
    static int asked = 0;
    // Says yes to the first question (1 < 2) and no to the second, so the request is tried twice
    // and then fails.
    serviceHooks.askRetry = [](const std::string&, const std::string&, const std::string&) { return ++asked < 2; };
    Http::IsRetryEnable = true;
    EXPECT_THROW(Http::Connect("http://", std::nullopt, true), IOException); // no host at all
    EXPECT_EQ(asked, 2);
    // The hooks outlive the test, so this one is removed.
    serviceHooks.askRetry = nullptr;
}

TEST_F(HttpTest, EndsWhenAnotherThreadInterruptsIt) {
    server_.Hang();
    std::thread other([this] {
        server_.AwaitRequest();
        // This thread first fails with a request of its own. The interrupt after it must still
        // reach the request of the main thread.
        EXPECT_THROW(Http::Connect("http://x?uid=NULLGWDOCOMO", std::nullopt, true), IOException);
        Http::Interrupt();
    });
    EXPECT_THROW(Http::Connect(Address("/a"), std::nullopt, true), InterruptedException);
    other.join();
    EXPECT_EQ(Http::GetErrorCode(), Http::HTTP_NG);

    std::string last;
    // A new thread has no request of its own, so it is told of the one that ended last in the
    // program.
    std::thread([&last] { last = Http::GetErrorUrl(); }).join();
    EXPECT_TRUE(last.starts_with(Address("/a"))) << "who has sent nothing hears of the request that ended last: " << last;
}

TEST_F(HttpTest, DamagedRepliesEndInPartsOrAnException) {
    const auto ask = [this](const std::string& reply) {
        server_.Answer(200, reply);
        try {
            Http::Connect(Address("/a"), std::nullopt, true, true);
            return true;
        } catch (const Exception&) {
            return false;
        }
    };
    const std::string reply("OK\n\0\0\0\3abc\0\0\0\0", 14);
    for (std::size_t length = 0; length < reply.size(); ++length) {
        // "OK" and "OK\n" hold no part, and 10 bytes end exactly behind "abc". Every other cut
        // goes through the mark, a size or a content.
        const bool isWhole = length == 2 || length == 3 || length == 10; // no part, or one
        EXPECT_EQ(ask(reply.substr(0, length)), isWhole) << length;
    }
    // Places 3 to 6 hold the first size. 0xF0 in the last of them makes it 240, and in the first
    // it sets the sign.
    for (std::size_t at = 3; at < 7; ++at) { // a part longer than the reply, or of a size below 0
        std::string changed = reply;
        changed[at] = '\xF0';
        EXPECT_FALSE(ask(changed)) << at;
    }
}

TEST_F(HttpTest, SpeaksToServersOverTls) {
    const test::DataFolder folder;
    // The files hold whole replies, status line and headers included.
    folder.AddResource("page", "HTTP/1.0 200 OK\r\n\r\nOK\nsecret");
    folder.AddResource("refusal", "HTTP/1.0 200 OK\r\n\r\nNG\n-1\nno");
    const test::TlsServer server(folder.Path() + "/program/Data");
    engine::WebRequest::SetCertificateFile(server.Certificate());
    Config::HTTPS = true;
    // This server takes a query for a part of the file's name, so the time stamp goes behind the "#".
    const std::string address = "http://" + server.Host();
    EXPECT_EQ(Text(Http::Connect(address + "/page#", std::nullopt, true)), "secret");
    EXPECT_THROW(Http::Connect(address + "/refusal#", std::nullopt, true), ZelunException);
    // The -1 in the refusal has a code of its own.
    EXPECT_EQ(Http::GetErrorCode(), Http::HTTP_NOMYMENU);
    Config::HTTPS = false;
}

TEST_F(HttpTest, GivesUpAfterAMinute) {
    engine::ManualClock clock;
    server_.Hang();
    std::thread other([&] {
        // Waits for the request before moving the clock; a jump made earlier would not count
        // towards its time limit.
        server_.AwaitRequest();
        clock.Advance(60'000);
    });
    try {
        Http::Connect(Address("/a"), std::nullopt, true);
        FAIL();
    } catch (const IOException& error) {
        EXPECT_EQ(error.Message(), "timeout");
    }
    other.join();
    EXPECT_EQ(Http::GetErrorCode(), Http::HTTP_NG);
}

TEST_F(HttpTest, NeverSendsWhatMustNotLeave) {
    // This address is answered without a connection, with a fixed reply that still has its "OK"
    // line.
    EXPECT_EQ(Text(Http::Connect("http://x/get_score.php", std::nullopt, true)), "OK\n0,0");
    EXPECT_THROW(Http::Connect(Address("/?uid=NULLGWDOCOMO"), std::nullopt, true), IOException);
    Config::INTERNET = false;
    EXPECT_THROW(Http::Connect(Address("/a"), std::nullopt, true), Exception);
    // The refused requests were addressed to this server, so a count of 0 shows that they ended
    // before anything was sent.
    EXPECT_EQ(server_.RequestCount(), 0);
    Config::HTTPS = true;
    // An address inside the address is changed as well.
    EXPECT_EQ(Http::GetHttpsUrl("http://a/http://b"), "https://a/https://b");
}

} // namespace
} // namespace lumistra
