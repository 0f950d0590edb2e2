/*
 * Builds the addresses of the score service and fetches them, turning a failed request into an
 * empty optional. Each Cgi request has a URL method of its own, and both share MakeQuery for
 * escaping and Get for the connection. PhpDlFile goes its own way, since its reply is a list of
 * parts.
 */
#include "world/ScoreRequests.h"

#include "services/Config.h"
#include "services/Http.h"
#include "services/Log.h"
#include "world/GameConstants.h"

#include <cctype>

namespace lumistra {

namespace {

// Runs the request and turns a std::exception into none after logging it, so callers test the
// result and need no handler.
template <class Request>
auto OrNone(Request request) -> std::optional<decltype(request())> {
    try {
        return request();
    } catch (const std::exception&) {
        Log::Info(std::current_exception());
        return std::nullopt;
    }
}
OptBytes Get(const std::string& url) {
    return OrNone([&url] { return Http::Connect(url, std::nullopt, false); });
}
std::string WithVersion(std::string_view url) {
    // The version is joined with &, so the configured address must already have opened its query
    // with a question mark.
    return std::string(url) + "&ver=" + std::to_string(GameConstants::APPLI_VERSION);
}

} // namespace

std::string ScoreRequests::GetHttpErrorText() {
    const std::string text = Http::GetErrorText();
    // The fallback asks the player to allow the connection and check the signal.
    return text.empty() ? "通信を許可し電波状況<br>を確認して下さい" : text;
}
std::string ScoreRequests::MakeQuery(std::string_view query, const OptText& param) {
    // An absent parameter drops its name as well, whereas an empty text still sends the name with
    // nothing behind it.
    if (!param) return {};
    constexpr std::string_view DIGITS = "0123456789ABCDEF", PLAIN = "-_.~";
    std::string text(query);
    for (const std::uint8_t byte : AsBytes(*param)) {
        const char character = static_cast<char>(byte);
        // Text is escaped byte by byte, so a space becomes %20 and é, two bytes in UTF-8, becomes
        // %C3%A9. The test for 0x80 comes first because isalnum may accept higher bytes in some
        // locales.
        if (byte < 0x80 && (std::isalnum(byte) || PLAIN.find(character) != PLAIN.npos))
            text += character;
        else
            text.append({'%', DIGITS[byte >> 4], DIGITS[byte & 15]});
    }
    return text;
}

std::string ScoreRequests::CgiRegistScoreURL(const OptText& m, const OptText& s, const OptText& r) {
    return WithVersion(Config::URL_REGIST_SCORE) + MakeQuery("&m=", m) + MakeQuery("&s=", s) + MakeQuery("&r=", r);
}
OptBytes ScoreRequests::CgiRegistScore(const OptText& m, const OptText& s, const OptText& r) {
    return Get(CgiRegistScoreURL(m, s, r));
}
std::string ScoreRequests::CgiGetScoreURL(const OptText& m) {
    return WithVersion(Config::URL_GET_SCORE) + MakeQuery("&m=", m);
}
OptBytes ScoreRequests::CgiGetScore(const OptText& m) {
    return Get(CgiGetScoreURL(m));
}
std::string ScoreRequests::CgiRankingURL(const OptText& m, const OptText& r, const OptText& p) {
    return WithVersion(Config::URL_RANKING) + MakeQuery("&m=", m) + MakeQuery("&r=", r) + MakeQuery("&p=", p);
}
OptBytes ScoreRequests::CgiRanking(const OptText& m, const OptText& r, const OptText& p) {
    return Get(CgiRankingURL(m, r, p));
}
std::optional<std::vector<Bytes>> ScoreRequests::PhpDlFile(const OptText& dir, std::string_view file) {
    // Folder and file name go in as they are, without escaping. Without a folder the file is
    // sought directly under URL_DATA.
    const std::string url = std::string(Config::URL_DATA) + (dir ? *dir + "/" : "") + std::string(file) + ".dat";
    return OrNone([&url] { return Http::Connect(url, std::nullopt, false, true); });
}

} // namespace lumistra
