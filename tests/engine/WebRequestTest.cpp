/*
 * Sends requests to small servers on this machine and compares the reply or the error text. Await
 * turns a finished request into one string, so a test can expect either with one comparison. The
 * servers record what they were asked, which shows the method, target and body that were really
 * sent.
 */
#include "engine/WebRequest.h"

#include "tests/support/DataFolder.h"
#include "tests/support/LocalServer.h"
#include "tests/support/TlsServer.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

namespace lumistra::engine {
namespace {

// The reply, or the error in angle brackets.
std::string Await(WebRequest request) {
    while (!request.IsDone()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    // The request was moved in, so it lives until the text is made. An error wins over a reply
    // that came with it.
    const Bytes reply = request.TakeReply();
    return request.Error().empty() ? std::string(AsText(reply)) : "<" + request.Error() + ">";
}

TEST(WebRequest, AsksPostsAndSendsForms) {
    test::LocalServer server;
    server.Answer(200, "reply");
    EXPECT_EQ(Await(WebRequest::Get(server.Address() + "/a?b=c")), "reply");
    EXPECT_EQ(server.LastRequest().method, "GET");
    EXPECT_EQ(server.LastRequest().target, "/a?b=c");
    // An empty body must still go out as a POST.
    for (const char* body : {"", "body"}) {
        Await(WebRequest::Post(server.Address(), Bytes(AsBytes(body))));
        EXPECT_EQ(server.LastRequest().method, "POST");
        EXPECT_EQ(server.LastRequest().body, body);
    }
    // The space becomes %20, the ampersand %26 and the three bytes of the last character one code
    // each. An empty value keeps its equals sign.
    Await(WebRequest::PostForm(server.Address(), {{"keyword1", "a b&\xE5\xBA\x97"}, {"keyword2", ""}}));
    EXPECT_EQ(server.LastRequest().body, "keyword1=a%20b%26%E5%BA%97&keyword2=");
}

TEST(WebRequest, TellsStatusAndReason) {
    test::LocalServer server;
    for (const auto& [status, error] : {std::pair(404, "<404 Not Found>"), {503, "<503 Service Unavailable>"}}) {
        server.Answer(status, "page");
        EXPECT_EQ(Await(WebRequest::Get(server.Address())), error);
    }
}

TEST(WebRequest, FailsAtOnceWithoutAHost) {
    // Nothing is expected to listen on port 1, so this gives the error text that addresses without
    // a host must share.
    const std::string noConnection = Await(WebRequest::Get("http://127.0.0.1:1/"));
    for (const char* address : {"", "/a", "http://", "https:///127.0.0.1/a", "http://?a", "http://:80/", "file:///etc/passwd"}) {
        WebRequest request = WebRequest::Get(address);
        EXPECT_TRUE(request.IsDone()) << address;
        EXPECT_EQ(Await(std::move(request)), noConnection);
    }
    // With a host the address gets as far as the protocol check, hence the other message.
    EXPECT_EQ(Await(WebRequest::Get("file://localhost/etc/hostname")), "<Unsupported protocol>");
}

TEST(WebRequest, RunsBesideOthersUntilItIsCancelled) {
    test::LocalServer slow, quick;
    slow.Hang();
    quick.Answer(200, "quick");
    {
        const WebRequest waiting = WebRequest::Get(slow.Address());
        // Makes sure the slow server is really busy before the quick one is asked.
        slow.AwaitRequest();
        EXPECT_EQ(Await(WebRequest::Get(quick.Address())), "quick");
        EXPECT_FALSE(waiting.IsDone());
    }
    // The answer can only come if leaving the block above closed the waiting connection.
    slow.Answer(200, "free again"); // it serves one connection after the other
    EXPECT_EQ(Await(WebRequest::Get(slow.Address())), "free again");

    // Detached, it goes on although the request object is gone at once. It is the second request
    // that quick receives.
    WebRequest::Post(quick.Address(), Bytes{'x'}).Detach();
    while (quick.RequestCount() < 2) std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

TEST(WebRequest, ChecksCertificateAndHost) {
    const test::DataFolder folder;
    // The file holds the status line and headers too; only the part after the blank line is the
    // reply.
    folder.AddResource("page", "HTTP/1.0 200 OK\r\n\r\nsecret");
    const std::string served = folder.Path() + "/program/Data";
    const test::TlsServer server(served);
    const std::string refused = "<SSL peer certificate or SSH remote key was not OK>";
    EXPECT_EQ(Await(WebRequest::Get(server.Address("127.0.0.1") + "/page")), refused);
    WebRequest::SetCertificateFile(server.Certificate());
    EXPECT_EQ(Await(WebRequest::Get(server.Address("127.0.0.1") + "/page")), "secret");
    // The certificate is now accepted, but it is not valid for this name.
    EXPECT_EQ(Await(WebRequest::Get(server.Address("localhost") + "/page")), refused);
}

} // namespace
} // namespace lumistra::engine
