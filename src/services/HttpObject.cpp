#include "services/HttpObject.h"

#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "base/ClockTime.h"
#include "base/Hooks.h"
#include "base/JInteger.h"
#include "base/JSystem.h"
#include "base/JThread.h"
#include "base/StringUtil.h"
#include "base/TimeUtil.h"
#include "core/Finally.h"
#include "engine/WebRequest.h"
#include "services/Config.h"
#include "services/Http.h"
#include "services/Log.h"
#include "services/ServiceHooks.h"
#include "services/ServiceSettings.h"
#include "services/StreamUtil.h"
#include "services/ZelunException.h"

#include <algorithm>

namespace lumistra {

using engine::WebRequest;
using util::StringUtil;

namespace {

constexpr int TIMEOUT = 60000, POLL_INTERVAL = 10, PAUSE_BEFORE_RETRY = 500; // milliseconds
constexpr std::string_view NO_USER = "NULLGWDOCOMO"; // stands in an address in place of a user whom nobody knows

std::string TextOf(std::span<const std::uint8_t> bytes) {
    return utf8::Clean(AsText(bytes));
}

bool PlayerWantsRetry(bool isFirst) {
    if (!serviceHooks.askRetry) return false;
    if (!isFirst) JThread::Sleep(PAUSE_BEFORE_RETRY);
    if (IsJapanese()) {
        return serviceHooks.askRetry("接続確認",
                                     "ネットワーク接続に失敗しました。\n電波が無いか、通信が許可されていない可能性があります。",
                                     "再接続,中止");
    }
    return serviceHooks.askRetry("Connection",
                                 "Failure to network connection. \nOr radio waves do not, there is a possibility that the "
                                 "communication is not permitted.",
                                 "Retry,Cancel");
}

// For the log of a phone, on which a request may get stuck in any of its steps.
void Trace(int step) {
    if (Config::PRINT && !Config::HOST_EDITOR) Log::Info("[HttpObject._connect] " + std::to_string(step));
}

Bytes WithMark(const Bytes& body) {
    ByteArrayOutputStream stream(body.Length() + static_cast<int>(sizeof service_settings::BODY_MARK));
    StreamUtil::Write(stream, body);
    StreamUtil::WriteInt(stream, service_settings::BODY_MARK);
    return stream.ToByteArray();
}

} // namespace

std::vector<Bytes> HttpObject::Connect(std::string_view url, const OptBytes& send, bool check, bool split) {
    for (bool isFirst = true;; isFirst = false) {
        try {
            return _connect(url, send, check, split);
        } catch (const std::exception&) {
            if (!askRetry_ || !PlayerWantsRetry(isFirst)) throw; // "Retry" outweighs an Interrupt in the meantime
        }
    }
}

Bytes HttpObject::Connect(std::string_view url, const OptBytes& send, bool check) {
    return std::move(Connect(url, send, check, false).at(0));
}

std::vector<Bytes> HttpObject::_connect(std::string_view url, const OptBytes& send, bool check, bool split) {
    Trace(1);
    if (url.find("get_score.php") != std::string_view::npos)
        return {Bytes{'O', 'K', '\n', '0', ',', '0'}}; // the score service is closed; the last error stays
    {
        const std::lock_guard guard(lock_);
        askRetry_ = interrupted_ = false;
        errorCode_ = Http::HTTP_OK;
        errorText_.reset();
        errorUrl_.clear();
        errorTextOrg_.clear();
    }
    std::string address(url);
    address += (address.find('?') == std::string::npos ? "?" : "&") + GetTimeStampParam();
    try {
        if (address.find(NO_USER) != std::string::npos) throw IOException("the address has no user");
        if (Config::TRACE_URL && Config::PRINT) Log::Info("[URL] " + address);
        if (!Config::INTERNET) throw Exception("インターネット通信は無効です！。Config.INTERNETを確認してください。");
        address = Http::GetHttpsUrl(address);
        const OptBytes body = send && Config::POST_MARK && IsMarkEnable ? OptBytes(WithMark(*send)) : send;
        Trace(2);
        const Bytes reply = Exchange(address, body);
        Trace(5);
        std::vector<Bytes> parts = ReadReply(reply, check, split);
        Trace(6);
        return parts;
    } catch (const std::exception&) {
        const std::lock_guard guard(lock_);
        errorUrl_ = address;
        if (errorCode_ == Http::HTTP_OK) errorCode_ = Http::HTTP_NG;
        throw;
    }
}

// Sends the request and waits for the whole reply.
Bytes HttpObject::Exchange(const std::string& address, const OptBytes& body) {
    const std::int64_t start = JSystem::CurrentTimeMillis();
    WebRequest request = body ? WebRequest::Post(address, *body) : WebRequest::Get(address);
    {
        const std::lock_guard guard(lock_);
        if (interrupted_) throw InterruptedException("interrupted");
        isConnected_ = true;
    }
    Trace(3);
    const Finally end{[this] { isConnected_ = false; }};
    while (IsConnect() && !request.IsDone()) {
        Trace(4);
        if (JSystem::CurrentTimeMillis() - start >= TIMEOUT) FailOnNetwork("timeout");
        JThread::Sleep(POLL_INTERVAL);
    }
    if (!IsConnect()) throw InterruptedException("interrupted");
    const std::string error = request.Error();
    if (!error.empty()) FailOnNetwork(error);
    return request.TakeReply();
}

namespace {

// A checked reply begins with a verdict of two signs and one more sign.
constexpr std::string_view ACCEPTED = "OK";

std::span<const std::uint8_t> BehindVerdict(const Bytes& reply) {
    return std::span(reply).subspan(std::min(ACCEPTED.size() + 1, reply.size()));
}

} // namespace

std::optional<std::span<const std::uint8_t>> HttpObject::AcceptedAnswer(const Bytes& reply) {
    if (!AsText(reply).starts_with(ACCEPTED)) return std::nullopt;
    return BehindVerdict(reply);
}

std::vector<Bytes> HttpObject::ReadReply(const Bytes& reply, bool check, bool split) {
    if (check && reply.size() < ACCEPTED.size()) throw IOException("response " + std::to_string(reply.Length()) + " bytes");
    const auto answer = check ? AcceptedAnswer(reply) : std::span(reply);
    if (!answer) FailWithReply(reply);
    if (!split) return {Bytes(*answer)};
    std::vector<Bytes> parts;
    ByteArrayInputStream stream(*answer);
    while (stream.Available() > 0) {
        OptBytes part = StreamUtil::Read(stream, true);
        if (!part) throw FormatException("a part of the reply is missing");
        parts.push_back(std::move(*part));
    }
    return parts;
}

// The server's own error: a number, and on the next line a message in which "|" breaks lines.
void HttpObject::FailWithReply(const Bytes& reply) {
    const std::string rest = TextOf(BehindVerdict(reply));
    const std::vector<std::string> lines = StringUtil::Split(rest, "\n");
    int code = Http::HTTP_NG;
    OptText text;
    try {
        code = lines.empty() ? Http::HTTP_NG : JInteger::ParseInt(lines[0]);
        if (lines.size() > 1) text = StringUtil::Replace(lines[1], "|", "\n");
    } catch (const std::exception&) {
        text = rest; // a page of the server, perhaps: its tags must not count as ours
        for (const auto& [sign, plain] : {std::pair('<', '('), std::pair('>', ')'), std::pair('\n', ' ')})
            std::ranges::replace(*text, sign, plain);
    }
    if (Config::PRINT) Log::Info("Http\t\t[error]" + std::to_string(code) + ":" + text.value_or(""));
    {
        const std::lock_guard guard(lock_);
        errorTextOrg_ = TextOf(reply);
        errorCode_ = code;
        errorText_ = text;
    }
    throw ZelunException("http error", text.value_or(""), nullptr);
}

void HttpObject::FailOnNetwork(const std::string& message) {
    askRetry_ = IsRetryEnable;
    throw IOException(message);
}

void HttpObject::Interrupt() {
    const std::lock_guard guard(lock_);
    interrupted_ = true;
    isConnected_ = false; // Exchange stops waiting
    errorUrl_.clear();
    errorCode_ = Http::HTTP_NG;
}

int HttpObject::GetErrorCode() const {
    const std::lock_guard guard(lock_);
    return errorCode_;
}

std::string HttpObject::GetErrorText() const {
    const std::lock_guard guard(lock_);
    return errorText_ ? *errorText_ : DefaultErrorText();
}

std::string HttpObject::GetErrorText2() const {
    const std::lock_guard guard(lock_);
    return errorTextOrg_;
}

std::string HttpObject::GetErrorUrl() const {
    const std::lock_guard guard(lock_);
    return errorUrl_;
}

int HttpObject::PopErrorCode() {
    const std::lock_guard guard(lock_);
    return std::exchange(errorCode_, Http::HTTP_OK);
}

std::string HttpObject::PopErrorText() {
    const std::lock_guard guard(lock_);
    const OptText text = std::exchange(errorText_, std::nullopt);
    return text ? *text : DefaultErrorText();
}

std::string HttpObject::PopErrorUrl() {
    const std::lock_guard guard(lock_);
    return std::exchange(errorUrl_, {});
}

std::string HttpObject::GetTimeStampParam() {
    return "_ts=" + TimeUtil::GetString(ClockTime::GetTime(), "[YYYY][MM][DD][HH][mm][ss]");
}

std::string HttpObject::DefaultErrorText() {
    if (IsJapanese()) return TranslateText("通信を許可し電波状況<br>を確認して下さい");
    return "Make sure to allow connection to network and<br>check your signal quality.";
}

} // namespace lumistra
