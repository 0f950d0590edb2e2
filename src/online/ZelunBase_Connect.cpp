// The way of a request: its address, whose query travels scrambled, the login before it and the work after it.

#include "online/ZelunBase.h"

#include "app/IApplication.h"
#include "base/ClockTime.h"
#include "base/Hooks.h"
#include "base/StringUtil.h"
#include "base/URLEncoder.h"
#include "native/ZelunPlugin.h"
#include "online/NotifyManager.h"
#include "services/Base64.h"
#include "services/Config.h"
#include "services/Encrypter.h"
#include "services/Log.h"
#include "services/MD5.h"
#include "services/ServiceSettings.h"

#include <algorithm>
#include <cctype>

namespace lumistra {

using util::StringUtil;

// --- Addresses

namespace {

constexpr int USUAL_LOG_LEVEL = 222; // a digit each for what is sent, what comes back, and the query

// A script's name and its query, behind a "?" or just "&": "gift.php&pw=x". Here it has an "&" before every value.
struct Script {
    explicit Script(std::string_view cgi) {
        std::size_t end = cgi.find('?');
        if (end == cgi.npos) end = std::min(cgi.find('&'), cgi.size());
        path = cgi.substr(0, end);
        if (end + 1 < cgi.size()) query = "&" + std::string(cgi.substr(end + 1));
        if (!path.starts_with("http://") && !path.starts_with("https://")) return;
        const std::size_t name = path.rfind('/') + 1;
        base = path.substr(0, name);
        path.erase(0, name);
    }

    std::string GetName() const { // without folders and ending
        std::size_t end = path.find(".php");
        if (end == path.npos) end = path.find(".cgi");
        if (end == path.npos) return path;
        const std::size_t folder = path.rfind('/', end), begin = folder == path.npos ? 0 : folder + 1;
        return path.substr(begin, end - begin);
    }
    void AddMissing(std::string_view name, std::string_view value) {
        if (query.find("&" + std::string(name) + "=") == query.npos) query += ZelunBase::MakeQuery(name, value);
    }

    std::string base, path, query; // no base: on the client's own server
};

// Such as "android/gm111/cgi/".
bool NamesGameFolder(std::string_view path) {
    for (std::size_t at = path.find("/gm"); at != path.npos; at = path.find("/gm", at + 1)) {
        std::size_t end = at + 3;
        while (end < path.size() && std::isdigit(static_cast<unsigned char>(path[end]))) ++end;
        if (end > at + 3 && path.substr(end).starts_with("/cgi/")) return true;
    }
    return false;
}

std::string GameFolder() {
    return (Config::IsPhone(Config::APPLI_TYPE) ? "android/gm" : "gm") + std::to_string(Config::PID) + "/cgi/";
}

std::string Scrambled(std::string_view query) {
    Bytes bytes(AsBytes(query));
    Encrypter::Encode(bytes, service_settings::QUERY_KEY);
    const std::string text = Base64::Encode(bytes);
    return "&_1=" + URLEncoder::Encode(text) + "&_2=" + MD5::GetValue(text);
}

} // namespace

std::string ZelunBase::MakeQuery(std::string_view query, std::string_view param) {
    if (param.empty()) return "";
    std::string piece(query.starts_with('&') ? "" : "&");
    piece += query;
    if (!query.ends_with('=')) piece += '=';
    return piece + URLEncoder::Encode(StringUtil::Replace(param, "\b", ""));
}

std::string ZelunBase::BaseAddress(std::string_view host) {
    if (host.empty()) throw IOException("there is no server");
    std::string address(host.starts_with("http") ? "" : "http://");
    address += host;
    if (!address.ends_with('/')) address += '/';
    return Http::GetHttpsUrl(address);
}

std::string ZelunBase::MakeUrl(std::string_view cgi, const OptBytes& send) {
    return MakeUrl(this, appliVersion_, GetUserId(), GetHost(), cgi, send);
}

std::string ZelunBase::MakeUrl(Ptr<ZelunBase> client, int appliVersion, std::string_view userId, std::string_view host,
                               std::string_view cgi, const OptBytes& send) {
    Script script(cgi);
    const std::string package = IApplication::GetPackageName();
    script.AddMissing("pid", std::to_string(Config::PID));
    script.AddMissing("ver", std::to_string(appliVersion));
    script.AddMissing("userid", userId);
    script.AddMissing("pkg", package);

    std::string address;
    if (!script.base.empty()) {
        address = script.base + script.path;
    } else if (script.path.find(PAYMENT_CGI) != script.path.npos) {
        address = (client ? client : GetInstance())->GetPaymentHost() + "vc/cgi/" + script.path;
    } else {
        address = BaseAddress(host) + (NamesGameFolder("/" + script.path) ? "" : GameFolder()) + script.path;
        if (client) address = client->Proc_changeUrl(address, script.path);
    }

    // What follows the scrambled query stays readable.
    std::string rest = Scrambled(std::string_view(script.query).substr(1));
    if (send) rest += "&_3=" + MD5::GetValue(*send);
    rest += IsJapanese() ? "&hl=ja" : "&hl=en";
    int logLevel = USUAL_LOG_LEVEL;
    if (client && client->cgiLogLevel_.contains(script.GetName())) logLevel = client->cgiLogLevel_.at(script.GetName());
    rest += "&log=" + std::to_string(logLevel) + "&pkg=" + package;
    if (script.query.find(PAY_ASYNC_TAG) != script.query.npos) rest += "&" + std::string(PAY_ASYNC_TAG_S) + "=1";
    return address + "?" + rest.substr(1);
}

// For a script that has levels of its own, the usual one of the query is 3, and not 2 as in USUAL_LOG_LEVEL.
void ZelunBase::SetLogLevel(std::string_view cgi, int send, int recv, int query) {
    const auto level = [](int value, int usual) { return value == -1 ? usual : value; };
    cgiLogLevel_[std::string(cgi)] = level(send, 2) * 100 + level(recv, 2) * 10 + level(query, 3);
}

// --- Requests

Bytes ZelunBase::HttpConnect(std::string_view url, const OptBytes& send, bool check) {
    std::vector<Bytes> parts = HttpConnect(url, send, check, false);
    return parts.empty() ? Bytes() : std::move(parts[0]);
}

std::vector<Bytes> ZelunBase::HttpConnect(std::string_view url, const OptBytes& send, bool check, bool split) {
    if (auto known = RegistConnectBatching(url, send, check, split)) return std::move(*known);
    return Http::Connect(url, send, check, split);
}

OptBytes ZelunBase::Connect(std::string_view cgi, const OptBytes& send) {
    std::vector<Bytes> parts = Connect(cgi, send, false, true);
    return parts.empty() ? std::nullopt : OptBytes(std::move(parts[0]));
}

std::string ZelunBase::ConnectText(std::string_view cgi, const OptBytes& send) {
    const OptBytes reply = Connect(cgi, send);
    return reply ? std::string(StringUtil::Trim(utf8::Clean(AsText(*reply)))) : "";
}

// Without a script only the work after a request is done.
std::vector<Bytes> ZelunBase::Connect(std::string_view cgi, const OptBytes& send, bool split, bool autoLogin) {
    ZelunBase& client = *GetInstance();
    const bool mayWork = autoLogin && !OfflineMode();
    std::vector<Bytes> reply;
    if (!cgi.empty()) {
        if (mayWork && !client.login_) client.ConnectLogin(false, false);
        reply = HttpConnect(client.MakeUrl(cgi, send), send, true, split);
    }
    if (mayWork) client.Connected(cgi, send, split);
    return reply;
}

OptBytes ZelunBase::SConnect(std::string_view host, std::string_view cgi, const OptBytes& send) {
    constexpr int VERSION = 100;
    if (cgi.empty()) return std::nullopt;
    return Http::Connect(MakeUrl(nullptr, VERSION, "", host, cgi, send), send, true);
}

void ZelunBase::Connected(std::string_view, const OptBytes&, bool) {
    Log::InfoOnFailure("the push token", [this] {
        const Ptr<NotifyManager> notices = NotifyManager::GetInstance();
        if (!notices || !notices->IsPushEnable()) return;
        const std::string token = ZelunPlugin::GetGCMRegistrationId().value_or("");
        if (token.empty() || token == gcmId_) return;
        ConnectNotificationRegist(token);
        gcmId_ = token;
    });
    Log::InfoOnFailure("counters", [this] { ConnectAccessCounter(); });
    Log::InfoOnFailure("deferred requests", [this] { ExecuteConnectTask(); });
}

// --- Requests for later

void ZelunBase::ConnectAsync(std::string_view cgi, const OptBytes& send, int count, int day) {
    ZelunBase& client = *GetInstance();
    ConnectTask task;
    task.url_.Set(client.MakeUrl(cgi, send));
    task.send_ = send;
    task.time_ = ClockTime::GetTime();
    task.countMax_ = count;
    task.dayMax_ = day;
    client.connectTaskList_.Add(std::move(task));
}

void ZelunBase::ExecuteConnectTask() {
    if (!login_ || OfflineMode()) return;
    connectTaskList_.Run([this](const ConnectTask& task) {
        std::string address = task.url_.Get(); // its hidden query may be from before the first login
        if (address.find("&userid=") == address.npos) address += "&userid=" + GetUserId();
        try {
            HttpConnect(address, task.send_, true);
            return DeferredRequests::Outcome::SENT;
        } catch (const std::exception&) {
            if (Config::PRINT) Log::Info("a deferred request", std::current_exception());
            return Http::GetErrorCode() == ErrorCode::ERROR_MAINTENANCE ? DeferredRequests::Outcome::CLOSED
                                                                        : DeferredRequests::Outcome::FAILED;
        }
    });
}

void ZelunBase::ExecuteAsyncConnects() {
    Log::InfoOnFailure("deferred requests", [] { GetInstance()->ExecuteConnectTask(); });
}

// --- Hidden texts

std::string ZelunBase::Encode(std::string_view src) {
    if (!Config::DEBUG) return "";
    Bytes bytes(AsBytes(Base64::Encode(src)));
    Encrypter::Encode(bytes, service_settings::TEXT_KEY);
    return StringUtil::Join(",", std::vector<int>(bytes.begin(), bytes.end()));
}

std::string ZelunBase::Decode(const std::vector<int>& src) {
    Bytes bytes(static_cast<int>(src.size()));
    std::ranges::transform(src, bytes.begin(), [](int value) { return static_cast<std::uint8_t>(value); });
    Encrypter::Decode(bytes, service_settings::TEXT_KEY);
    const OptBytes text = Base64::Decode(bytes);
    return text ? utf8::Clean(AsText(*text)) : "";
}

} // namespace lumistra
