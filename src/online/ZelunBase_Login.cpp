// Who the player is: login and its reply, counts of what they do, the server's clock.

#include "online/ZelunBase.h"

#include "app/IApplication.h"
#include "base/ByteArrayOutputStream.h"
#include "base/ClockTime.h"
#include "base/JInteger.h"
#include "base/JLocale.h"
#include "base/JSystem.h"
#include "base/StringUtil.h"
#include "core/Finally.h"
#include "services/Log.h"
#include "services/StreamUtil.h"

namespace lumistra {

using util::StringUtil;

namespace {

constexpr int PRECISION = 10; // of the trusted clock, as ClockTime::SetTime takes it

std::string AskText(std::string_view address) {
    return std::string(StringUtil::Trim(utf8::Clean(AsText(ZelunBase::HttpConnect(address, std::nullopt, true)))));
}

// From another century the time stamps of later requests could not be made.
std::int64_t ReadTime(std::string_view text) {
    constexpr std::int64_t YEAR_2000 = 946684800000, YEAR_2200 = 7258118400000;
    const std::int64_t time = JLong::ParseLong(text);
    if (time < YEAR_2000 || time >= YEAR_2200) throw FormatException("the server's clock is wrong");
    return time;
}

int ArgumentValue(const std::string& text) {
    const bool isHex = text.starts_with("0x");
    return JInteger::TryParseInt(isHex ? text.substr(2) : text, isHex ? 16 : 10).value_or(0);
}

} // namespace

// Everything that a login answers, read and checked before any of it counts.
struct ZelunBase::LoginReply {
    explicit LoginReply(const std::vector<std::string>& lines) {
        enum { VERSION, TIME, USER, FRIEND, PACKAGE, UNUSED, ARGUMENTS };
        if (lines.size() <= PACKAGE) throw FormatException("the login's answer is too short");
        latestVersion = JInteger::ParseInt(lines[VERSION]);
        time = ReadTime(lines[TIME]);
        userId = lines[USER];
        friendId = lines[FRIEND];
        packageId = JInteger::ParseInt(lines[PACKAGE]);
        for (const std::string& id : {userId, friendId}) JInteger::ParseInt(id); // nobody is called anything else
        if (lines.size() > ARGUMENTS) arguments = StringUtil::Split(lines[ARGUMENTS], ",");
    }

    int latestVersion, packageId;
    std::int64_t time;
    std::string userId, friendId;
    std::optional<std::vector<std::string>> arguments;
};

std::vector<std::string> ZelunBase::CgiLogin(std::string_view userid, std::string_view c, std::string_view pkg) {
    if (OfflineMode()) return {};
    std::string script = "login.php" + MakeQuery("userid", userid) + MakeQuery("c", c) + MakeQuery("pkg", pkg);
    OptBytes send;
    OnPreConnection(script, send);
    const Bytes reply = HttpConnect(MakeUrl(script, send), send, true);
    OnPostConnection(script, send, reply);
    return StringUtil::Split(utf8::Clean(AsText(reply)), "\n");
}

bool ZelunBase::BeginLogin() {
    std::unique_lock guard(lock_);
    const bool hasWaited = isLoggingIn_;
    loggedIn_.wait(guard, [this] { return !isLoggingIn_; });
    if (hasWaited && login_) return false;
    isLoggingIn_ = true;
    return true;
}

// The login is half of the client's own start, and has two tasks.
void ZelunBase::TellLoginProgress(int tasksDone) {
    SetSystemStartProgress(25 * tasksDone);
    if (processNow_ < processList_.size() && processList_[processNow_].Name == "login")
        processList_[processNow_].TaskIndex = tasksDone;
}

bool ZelunBase::NeedsNetwork() const {
    return networkLevel_ >= NETLEVEL_HIGH || (networkLevel_ == NETLEVEL_MIDDLE && !CheckNetwork());
}

// False: it failed, and the program can do without.
bool ZelunBase::AskForLogin(bool enforce, bool retry) {
    const bool before = Http::IsRetryEnable;
    Http::IsRetryEnable = retry || before; // for the requests of other workers, too
    const Finally restore{[before] { Http::IsRetryEnable = before; }};
    try {
        Apply(LoginReply(CgiLogin(GetUserId(), JLocale::GetDefault().GetCountry(), IApplication::GetPackageName())));
        return true;
    } catch (const std::exception&) {
        if (enforce || NeedsNetwork()) throw;
        return false;
    }
}

// One worker at a time; after its login it also does the work that follows each request.
bool ZelunBase::ConnectLogin(bool enforce, bool retry) {
    if (!BeginLogin()) return true;
    {
        const Finally end{[this] {
            const std::lock_guard guard(lock_);
            isLoggingIn_ = false;
            loggedIn_.notify_all();
        }};
        if (!OfflineMode()) {
            if (!AskForLogin(enforce, retry)) return false;
            TellLoginProgress(1);
        }
        if (accountType_ == UNKNOWN) accountType_ = IsDevelopment() ? DEVELOPMENT : PUBLIC;
        Save();
        login_ = true;
    }
    if (!OfflineMode()) Connect("", std::nullopt, false, true);
    TellLoginProgress(2);
    return true;
}

void ZelunBase::Apply(LoginReply reply) {
    ClockTime::SetTime(reply.time, PRECISION);
    latestVersion_ = reply.latestVersion;
    pkgId_ = reply.packageId;
    const std::lock_guard guard(lock_);
    userId_.Set(reply.userId);
    friendId_.Set(reply.friendId);
    if (!reply.arguments) return;
    arguments_ = std::move(*reply.arguments);
    argumentsInt_.clear();
    for (const std::string& argument : arguments_) argumentsInt_.push_back(ArgumentValue(argument));
}

bool ZelunBase::ConnectUser(std::string_view operation_mode, std::string_view other) {
    if (OfflineMode()) return true;
    const int user = GetUserIdInt();
    if (user == -1) return false;
    ByteArrayOutputStream body;
    StreamUtil::WriteInt(body, user);
    if (!other.empty()) StreamUtil::WriteString(body, other);
    try {
        Connect("user_operation.php" + MakeQuery("pkg", IApplication::GetPackageName()) +
                    MakeQuery("c", JLocale::GetDefault().GetCountry()) + MakeQuery("mode", operation_mode),
                body.ToByteArray());
    } catch (const std::exception&) {
        Log::Info("user_operation", std::current_exception());
        throw;
    }
    return true;
}

// --- Ids and arguments

std::string ZelunBase::Id(const SecureString& id) const {
    const std::lock_guard guard(lock_);
    return id.Get();
}

int ZelunBase::IdNumber(const std::string& id) {
    return id.empty() ? -1 : JInteger::ParseInt(id);
}

void ZelunBase::SetNetUserId(std::string_view id) {
    const std::lock_guard guard(lock_);
    netUserId_.Set(id);
}

std::string ZelunBase::GetArgument(int index) const {
    const std::lock_guard guard(lock_);
    return index >= 0 && index < GetArgumentsNum() ? arguments_[index] : "";
}

int ZelunBase::GetArgumentInt(int index) const {
    const std::lock_guard guard(lock_);
    return index >= 0 && index < GetArgumentsNum() ? argumentsInt_[index] : 0;
}

// --- Counters

void ZelunBase::AccessCounter(int type, std::string_view name, int up, bool save) {
    (type == ACCESSCOUNT_COMMON ? accessCounter_ : userCounter_).Count(name, up);
    if (!save) return;
    Log::InfoOnFailure("a counter", [this] { Save(); });
}

void ZelunBase::ConnectAccessCounter() {
    if (!login_ || OfflineMode()) return;
    SendCounters(accessCounter_, [](const std::string& values) {
        return "counter.php" + MakeQuery("values", values) + MakeQuery("pkg", IApplication::GetPackageName());
    });
    SendCounters(userCounter_, [](const std::string& values) { return "user_counter.php" + MakeQuery("values", values); });
}

void ZelunBase::SendCounters(AccessCounters& counters, const std::function<std::string(const std::string& values)>& script) {
    const std::vector<AccessCounters::AccessCount> pending = counters.GetPending();
    if (pending.empty()) return;
    std::string values;
    for (const AccessCounters::AccessCount& count : pending) values += (values.empty() ? "" : ",") + count.ToString();
    HttpConnect(MakeUrl(script(values)), std::nullopt, true);
    counters.Remove(pending);
    Save();
}

// --- The server's clock, and the latest version

void ZelunBase::ConnectTime() {
    ClockTime::SetTime(ReadTime(CgiTime()), PRECISION);
}

std::string ZelunBase::CgiTime() {
    return OfflineMode() ? std::to_string(JSystem::CurrentTimeMillis()) : AskText(MakeUrl("time.php"));
}

void ZelunBase::ConnectVersion() {
    latestVersion_ = JInteger::ParseInt(CgiVersion());
}

std::string ZelunBase::CgiVersion() {
    return OfflineMode() ? "100" : AskText(MakeUrl("version.php"));
}

} // namespace lumistra
