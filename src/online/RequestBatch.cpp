/*
 * Sends the requests that the last run stored as one post to batch.php and hands each answer to
 * the matching request of this run. StartConnectBatching loads the stored list, fetches the
 * answers and only then turns the batch on; RegistConnectBatching looks answers up and notes the
 * wanted requests; EndConnectBatching turns it off and stores the notes for the next run. They
 * share one Batch, in which only the flag beside it is atomic, so the lists rely on calls that do
 * not overlap.
 */
#include "online/RequestBatch.h"

#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "base/Hooks.h"
#include "base/JInteger.h"
#include "base/JSystem.h"
#include "base/StringUtil.h"
#include "base/URLDecoder.h"
#include "core/Lasting.h"
#include "online/ZelunBase.h"
#include "services/Base64.h"
#include "services/Config.h"
#include "services/Encrypter.h"
#include "services/HttpObject.h"
#include "services/Log.h"
#include "services/Preferences.h"
#include "services/ServiceSettings.h"
#include "services/StreamUtil.h"

#include <algorithm>
#include <atomic>
#include <regex>

namespace lumistra {

using util::StringUtil;
using Command = RequestBatch::ConnectCommand;

namespace {

constexpr const char* PREFERENCE = "BATCH_CONNECTION";
constexpr const char* PATTERNS[] = {R"(login\.php\?userid=[0-9]+)", R"(counter\.php\?values=boot\+1&)",
                                    R"(appli\.php\?mode=update)",   R"(regist_friend\.php)",
                                    R"(friend_get\.php)",           R"(arena_log\.php\?mode=list)",
                                    R"(gamedata\.php\?mode=get)",   "1\tlineup\\.php\\?mode=list",
                                    R"(friend_random\.php)"};

// Which requests are worth a place in the batch.
struct Pattern {
    // The lowest bit of the number before a tab sets stays, so 1 keeps a request and 2 does not.
    // Without a tab the whole text is the expression.
    explicit Pattern(std::string_view text) {
        const std::size_t tab = text.find('\t');
        if (tab != text.npos) stays = JInteger::ParseInt(text.substr(0, tab)) & 1;
        // The word boundaries keep a name from fitting inside a longer one: friend_get.php is not
        // found in my_friend_get.php, since the underscore counts as part of a word.
        expression = std::regex("\\b" + std::string(text.substr(tab == text.npos ? 0 : tab + 1)) + "\\b");
    }
    bool Fits(const Command& command) const { return std::regex_search(command.decodeUrl_, expression); }

    std::regex expression;
    bool stays = false; // with a request of the last run that this one has not made
};

struct Batch {
    std::vector<Command> last, now;
    std::vector<Pattern> patterns;
    std::vector<std::string> seen; // for the log
};
// Set last in the start and cleared first at the end, so RegistConnectBatching leaves the lists
// alone outside that span.
std::atomic<bool> isOn{false};

constexpr auto& TheBatch = Only<Batch>;

// With isStored the readable address goes in too, as ReadStored expects it; without, this is the
// post for batch.php. The order of the fields must change here and in ReadStored together, and a
// list stored in the old order would be misread at the next start. Answers are not written.
Bytes Packed(const std::vector<Command>& commands, bool isStored) {
    ByteArrayOutputStream stream;
    StreamUtil::WriteInt(stream, static_cast<std::int32_t>(commands.size()));
    for (const Command& command : commands) {
        StreamUtil::WriteString(stream, command.url_);
        if (isStored) StreamUtil::WriteString(stream, command.decodeUrl_);
        StreamUtil::Write(stream, command.send_, true);
    }
    return stream.ToByteArray();
}

std::vector<Command> ReadStored() {
    std::vector<Command> commands;
    const bool isWhole = Log::InfoOnFailure(PREFERENCE, [&] {
        const OptBytes data = Base64::Decode(Preferences::GetString(PREFERENCE));
        if (!data || data->IsEmpty()) return;
        ByteArrayInputStream stream(*data);
        for (int left = StreamUtil::ReadInt(stream); left > 0; --left) {
            Command command;
            command.url_ = StreamUtil::ReadText(stream);
            command.decodeUrl_ = StreamUtil::ReadText(stream);
            command.send_ = StreamUtil::Read(stream, true);
            commands.push_back(std::move(command));
        }
    });
    // A failure halfway leaves the commands that were read before it; they are dropped, so the
    // result is the whole list or nothing.
    if (!isWhole) commands.clear();
    return commands;
}

void LogAnswers(const std::vector<Command>& commands, std::int64_t millis) {
    constexpr std::size_t SHOWN = 100;
    if (!Config::PRINT) return;
    std::string text = "通信バッチの実行結果(" + std::to_string(millis) + "ms)";
    for (std::size_t i = 0; i < commands.size(); ++i) {
        if (!commands[i].result_) continue;
        std::string answer = StringUtil::Replace(utf8::Clean(AsText(*commands[i].result_)), "\n", "\\n");
        // The cut counts bytes and can split a character of several bytes, so the piece is cleaned
        // once more.
        if (answer.size() > SHOWN) answer = utf8::Clean(answer.substr(0, SHOWN)) + "...";
        text += "\n#" + std::to_string(i + 1) + " " + commands[i].decodeUrl_ + "\n\t[" +
                StringUtil::Format(commands[i].result_->Length(), 3) + " bytes] " + answer;
    }
    Log::Info(text);
}

// A stored answer as the transport would have given it; none when it refuses the request.
std::optional<std::vector<Bytes>> Unpacked(const Bytes& reply, bool check, bool split) {
    const auto answer = check ? HttpObject::AcceptedAnswer(reply) : std::span(reply);
    if (!answer) return std::nullopt;
    // Without split even an empty answer gives one part. With split it gives none, and a block
    // that is absent becomes empty bytes, so that the parts after it keep their positions.
    if (!split) return std::vector{Bytes(*answer)};
    std::vector<Bytes> parts;
    ByteArrayInputStream stream(*answer);
    while (stream.Available() > 0) parts.push_back(StreamUtil::Read(stream, true).value_or(Bytes()));
    return parts;
}

} // namespace

void RequestBatch::StartConnectBatching(const std::vector<std::string>& extCgiList) {
    if (ZelunBase::OfflineMode()) return;
    Batch& batch = TheBatch();
    batch.patterns.clear();
    for (const char* pattern : PATTERNS) batch.patterns.emplace_back(pattern);
    for (const std::string& pattern : extCgiList) batch.patterns.emplace_back(pattern);
    batch.now.clear();
    batch.last = OnUiThread(&ReadStored);
    if (!batch.last.empty()) {
        const std::int64_t begun = JSystem::CurrentTimeMillis();
        std::vector<Bytes> answers = CgiBatch(Packed(batch.last, false));
        // Answers belong to commands by position alone. If 3 come back for 5 commands, the last
        // two keep no result and RegistConnectBatching finds nothing for them.
        for (std::size_t i = 0; i < std::min(answers.size(), batch.last.size()); ++i)
            batch.last[i].result_ = std::move(answers[i]);
        LogAnswers(batch.last, JSystem::CurrentTimeMillis() - begun);
    }
    // An exception from the batch request leaves before this line, and the batch then stays off.
    isOn = true;
}

std::vector<Bytes> RequestBatch::CgiBatch(const Bytes& post) {
    if (ZelunBase::OfflineMode()) return {};
    return ZelunBase::HttpConnect(ZelunBase::GetInstance()->MakeUrl("batch.php", post), post, true, true);
}

std::optional<std::vector<Bytes>> RequestBatch::RegistConnectBatching(std::string_view url, const OptBytes& send, bool check,
                                                                      bool split) {
    if (!isOn || ZelunBase::OfflineMode() || url.find(".php") == url.npos) return std::nullopt;
    Batch& batch = TheBatch();
    const auto isSame = [&](const Command& command) { return command.Equals(url, send); };
    // The request is noted before an answer is looked for, so one that the batch serves now is in
    // the next batch too. Sameness goes by the address as sent and the post data, while the
    // patterns look at the readable address.
    if (std::ranges::none_of(batch.now, isSame)) {
        Command command{std::string(url), DecodeUrl(url), send, {}};
        const bool isWanted = std::ranges::any_of(batch.patterns, [&](const Pattern& pattern) { return pattern.Fits(command); });
        batch.seen.push_back((isWanted ? "○\t" : "×\t") + command.decodeUrl_);
        if (isWanted) batch.now.push_back(std::move(command));
    }
    const auto answered =
        std::ranges::find_if(batch.last, [&](const Command& command) { return command.result_ && isSame(command); });
    if (answered == batch.last.end()) return std::nullopt;
    // The answer is taken out, so a repetition of the request gets none instead of old data. It is
    // used up even when Unpacked refuses it.
    return Unpacked(*std::exchange(answered->result_, std::nullopt), check, split);
}

// The pieces of the query, each at its first place, without those that say nothing of the request.
std::string RequestBatch::DecodeUrl(std::string_view url) {
    constexpr std::string_view HIDDEN = "_1=";
    std::string address(url);
    if (const std::size_t at = address.find(HIDDEN); at != address.npos) {
        const std::size_t end = std::min(address.find('&', at), address.size());
        OptBytes query = Base64::Decode(URLDecoder::Decode(address.substr(at + HIDDEN.size(), end - at - HIDDEN.size())));
        if (!query) throw FormatException("the query is no text of this program");
        Encrypter::Decode(*query, service_settings::QUERY_KEY);
        // The whole piece, its name included, gives way to the query that was packed in it, so
        // that the patterns can see its text.
        address.replace(at, end - at, utf8::Clean(AsText(*query)));
    }
    address = URLDecoder::Decode(address);
    // For "a.php?x=1&hl=ja&x=1&y=2" the mark is 5 and the result "a.php?x=1&y=2". Without a
    // question mark both limits fall on the end of the address, and the query is empty.
    const std::size_t mark = std::min(address.find('?'), address.size());
    std::vector<std::string> pieces;
    for (const std::string& piece : StringUtil::Split(address.substr(std::min(mark + 1, address.size())), "&", true)) {
        const bool isLeftOut = piece.starts_with("_2=") || piece.starts_with("hl=") || piece.starts_with("log=");
        if (!isLeftOut && std::ranges::find(pieces, piece) == pieces.end()) pieces.push_back(piece);
    }
    return address.substr(0, mark) + "?" + StringUtil::Join("&", pieces);
}

void RequestBatch::EndConnectBatching() {
    // On a second call, or after a start that was offline, the flag is false and the stored list
    // stays as it is.
    if (!isOn.exchange(false)) return;
    Batch& batch = TheBatch();
    for (const Pattern& pattern : batch.patterns) {
        const auto fits = [&](const Command& command) { return pattern.Fits(command); };
        // Commands copied for one pattern are in the list when the next is checked, so two
        // patterns that fit the same request do not store it twice.
        if (!pattern.stays || std::ranges::any_of(batch.now, fits)) continue;
        std::ranges::copy_if(batch.last, std::back_inserter(batch.now), fits);
    }
    // This replaces the whole stored list, even by an empty one: a request that this run did not
    // make and no pattern keeps is gone from the next batch.
    Preferences::Keep(PREFERENCE, Base64::Encode(Packed(batch.now, true)));
    if (Config::PRINT && !batch.seen.empty()) Log::Info("バッチ記録\t接続先\n" + StringUtil::Join("\n", batch.seen));
}

} // namespace lumistra
