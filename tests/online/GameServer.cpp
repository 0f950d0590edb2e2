/*
 * Plays the online services on one local server and checks the form of what the client sends. The
 * constructor points the hosts at that server and hands it Answer(), which takes a request apart,
 * checks its digests and closing mark, notes it and picks the answer set by On() or OnceThen().
 * Tests then ask Scripts() and Last() what was heard. The lists of answers and requests are shared
 * between the server and the test, so both sides take lock_.
 */
#include "tests/online/GameServer.h"

#include "base/BigEndian.h"
#include "base/StringUtil.h"
#include "base/URLDecoder.h"
#include "services/Base64.h"
#include "services/Config.h"
#include "services/MD5.h"
#include "services/ServiceSettings.h"

#include <gtest/gtest.h>

namespace lumistra::test {

namespace {

std::string_view* const HOSTS[] = {&service_settings::SERVICE_HOST,  &service_settings::COMMON_HOST,
                                   &service_settings::BACKUP_HOST,   &service_settings::PAYMENT_HOST,
                                   &service_settings::COIN_LOG_HOST, &service_settings::SUPPORT_UPLOADS};

std::map<std::string, std::string> ReadQuery(const std::string& text) {
    std::map<std::string, std::string> query;
    for (const std::string& piece : util::StringUtil::Split(text, "&", true)) {
        // Without an = the whole piece becomes both name and value, since npos + 1 is 0. A name
        // given twice keeps its last value.
        const std::size_t equals = piece.find('=');
        query[piece.substr(0, equals)] = URLDecoder::Decode(piece.substr(equals + 1));
    }
    return query;
}

std::string Unscrambled(const std::string& text) {
    OptBytes bytes = Base64::Decode(text);
    if (!bytes) return "";
    for (int i = 0; i < bytes->Length(); ++i) (*bytes)[i] ^= service_settings::QUERY_KEY[i % 3];
    return std::string(AsText(*bytes));
}

} // namespace

GameServer::GameServer() {
    // The hosts are string_views and own no text. It is static so that it outlives this object,
    // and it is set before they point to it.
    static std::string address;
    address = server_.Address();
    for (std::string_view* const host : HOSTS) *host = address;
    Config::HTTPS = false;
    // The handler uses the lock and the lists of this object. server_ is the last member and so is
    // destroyed before them.
    server_.Answer([this](const LocalServer::Request& request) { return Answer(request); });
}

GameServer::~GameServer() {
    for (std::string_view* const host : HOSTS) *host = "";
}

void GameServer::On(const std::string& script, std::string answer) {
    const std::lock_guard guard(lock_);
    answers_[script] = {std::move(answer)};
}

void GameServer::OnceThen(const std::string& script, std::string first, std::string later) {
    const std::lock_guard guard(lock_);
    answers_[script] = {std::move(first), std::move(later)};
}

std::string GameServer::Answer(const LocalServer::Request& request) {
    constexpr std::string_view MARK = "LuMi";
    const std::size_t mark = request.target.find('?');
    Request heard;
    heard.path = request.target.substr(0, mark);
    heard.script = heard.path.substr(heard.path.rfind('/') + 1);
    heard.plain = ReadQuery(request.target.substr(mark + 1));
    heard.body = request.body;
    EXPECT_EQ(heard.plain["_ts"].size(), 14u) << request.target;
    if (heard.plain.contains("_1")) {
        heard.query = ReadQuery(Unscrambled(heard.plain["_1"]));
        EXPECT_EQ(heard.plain["_2"], MD5::GetValue(heard.plain["_1"])) << heard.script;
    }
    if (request.method == "POST") {
        EXPECT_TRUE(heard.body.ends_with(MARK)) << heard.script;
        // A body shorter than the mark is cut to nothing; without min the subtraction would wrap.
        // The digest `_3` covers the body without its mark, so the cut has to come first.
        heard.body.resize(heard.body.size() - std::min(heard.body.size(), MARK.size()));
        if (heard.plain.contains("_1")) {
            EXPECT_EQ(heard.plain["_3"], MD5::GetValue(heard.body)) << heard.script;
        }
    }
    const std::lock_guard guard(lock_);
    // Looked up before heard is moved away in the next line. A script not yet known gets an empty
    // list here, which leads to the plain OK.
    std::vector<std::string>& answers = answers_[heard.script];
    requests_.push_back(std::move(heard));
    if (answers.empty()) return Good();
    const std::string answer = answers.front();
    // Of two answers the first is used once and the second stays.
    if (answers.size() > 1) answers.erase(answers.begin());
    return answer;
}

Texts GameServer::Scripts() {
    const std::lock_guard guard(lock_);
    Texts scripts;
    for (; told_ < requests_.size(); ++told_) scripts.push_back(requests_[told_].script);
    return scripts;
}

GameServer::Request GameServer::Last(const std::string& script) const {
    const std::lock_guard guard(lock_);
    for (auto request = requests_.rbegin(); request != requests_.rend(); ++request)
        if (request->script == script) return *request;
    ADD_FAILURE() << "nobody asked for " << script;
    return {};
}

// --- Answers

std::string Good(const std::string& content) {
    return LocalServer::Page(200, "OK\n" + content);
}
std::string Lines(const Texts& lines) {
    return Good(util::StringUtil::Join("\n", lines));
}
std::string Parts(const Texts& parts) {
    std::string content;
    // The length goes first, as four big-endian bytes: "ab" becomes 00 00 00 02 61 62.
    for (const std::string& part : parts) content += Int32(static_cast<std::int32_t>(part.size())) + part;
    return Good(content);
}
std::string Refusal(int code, const std::string& text) {
    // A refusal still has status 200; only the body tells it, as in NG, 1 and no on three lines
    // for Refusal(1, "no").
    return LocalServer::Page(200, "NG\n" + std::to_string(code) + "\n" + text);
}
std::string Int32(std::int32_t value) {
    std::string bytes(4, '\0');
    big_endian::Store(value, reinterpret_cast<std::uint8_t*>(bytes.data()));
    return bytes;
}

} // namespace lumistra::test
