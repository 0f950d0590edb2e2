#pragma once
// The maker's servers, all on this machine and all by script:
//
//     GameServer server; // sets every host
//     server.On("login.php", Lines({"119", "1700000000000", "12", "34", "5"}));
//     ...
//     EXPECT_EQ(server.Scripts(), Texts({"login.php", "counter.php"}));
//     EXPECT_EQ(server.Last("counter.php").query.at("values"), "boot+1");
//
// Scripts without an answer of their own get an empty "OK". A request whose scrambled query, digests or closing marks are
// wrong fails the test.

#include "tests/support/LocalServer.h"

#include <cstdint>
#include <map>
#include <mutex>
#include <string>
#include <vector>

namespace lumistra::test {

using Texts = std::vector<std::string>;

const Texts LOGIN = {"119", "1700000000000", "12", "34", "5"}; // what the server tells at the login

class GameServer {
public:
    struct Request {
        std::string script, path, body;                  // the body without its mark
        std::map<std::string, std::string> query, plain; // what travelled scrambled, and what did not
    };

    GameServer();
    ~GameServer();

    void On(const std::string& script, std::string answer); // a whole one, or none at all
    void OnceThen(const std::string& script, std::string first, std::string later);
    std::string Address() const { return server_.Address(); }
    Texts Scripts(); // since the last time
    Request Last(const std::string& script) const;

private:
    std::string Answer(const LocalServer::Request& request);

    mutable std::mutex lock_;
    std::map<std::string, std::vector<std::string>> answers_; // the last one stays
    std::vector<Request> requests_;
    std::size_t told_ = 0;
    LocalServer server_;
};

// Answers
std::string Good(const std::string& content = {});
std::string Lines(const Texts& lines);
std::string Parts(const Texts& parts);
std::string Refusal(int code, const std::string& text);
std::string Int32(std::int32_t value); // big-endian
const std::string SILENCE;

} // namespace lumistra::test
