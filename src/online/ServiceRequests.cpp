/*
 * Turns each small service request into a script name with a query and hands it to ZelunBase;
 * replies come back as raw bytes, text lines or a list of parts. Scores, gifts and notifications
 * use a bare script name, while language packs and the shared lists put the common server in
 * front. The application list also has a local path: bytes from the package, the data folder or a
 * download are parsed into an AppList, the newest by date is kept behind appListLock_, and
 * GetAppList hands out filtered copies of it.
 */
#include "online/ServiceRequests.h"

#include "base/ByteArrayInputStream.h"
#include "base/JInteger.h"
#include "base/JLocale.h"
#include "base/StringUtil.h"
#include "graphics/screen/Canvas.h"
#include "online/NotifyManager.h"
#include "online/ZelunBase.h"
#include "services/Config.h"
#include "services/Encrypter.h"
#include "services/Log.h"
#include "services/ServiceSettings.h"
#include "services/Storage.h"
#include "services/StreamUtil.h"
#include "text/language/Language.h"

#include <algorithm>
#include <map>

namespace lumistra {

using util::StringUtil;

namespace {

constexpr bool SPLIT = true, LOGS_IN = true; // of ZelunBase::Connect
using Query = std::vector<std::pair<std::string_view, std::string_view>>;

// Appends one MakeQuery result per pair, in the given order, and adds no separator itself. A Query
// holds views, and a temporary such as std::to_string(ver) lives only to the end of the caller's
// full expression, so the script has to be built within that expression and a Query must not be
// kept.
std::string Script(std::string_view name, const Query& query) {
    std::string script(name);
    for (const auto& [key, value] : query) script += ZelunBase::MakeQuery(key, value);
    return script;
}

// Answers nullopt in offline mode before a script is built, so the score requests need no check of
// their own.
OptBytes Ask(std::string_view name, const Query& query) {
    return ZelunBase::OfflineMode() ? std::nullopt : ZelunBase::Connect(Script(name, query));
}

} // namespace

// --- Gifts, scores

std::vector<std::string> ServiceRequests::ConnectGift(std::string_view pw) {
    // Offline gives an empty list, which a caller cannot tell from a reply without lines.
    if (ZelunBase::OfflineMode()) return {};
    return StringUtil::Split(ZelunBase::ConnectText(Script("gift.php", {{"pw", pw}})), "\n", true);
}

OptBytes ServiceRequests::ConnectRegistScore(std::string_view m, std::string_view s, std::string_view r, std::string_view all) {
    return Ask("regist_score.php", {{"m", m}, {"s", s}, {"r", r}, {"all", all}});
}

OptBytes ServiceRequests::ConnectGetScore(std::string_view m) {
    return Ask("get_score.php", {{"m", m}});
}

OptBytes ServiceRequests::ConnectRanking(std::string_view m, std::string_view r, std::string_view p) {
    return Ask("ranking.php", {{"m", m}, {"r", r}, {"p", p}});
}

// --- Notifications between friends

// Part of the work after each request, so it must not set off that work again.
void ServiceRequests::ConnectNotificationRegist(std::string_view gcmId) {
    if (ZelunBase::OfflineMode()) return;
    ZelunBase& client = *ZelunBase::GetInstance();
    const std::string script =
        Script("notification.php", {{"friendid", client.GetFriendId()}, {"mode", "regist"}, {"gcmid", gcmId}});
    // HttpConnect is given a finished address, so MakeUrl has to be applied here; the other
    // requests hand a bare script to Connect.
    ZelunBase::HttpConnect(client.MakeUrl(script), std::nullopt, true);
}

void ServiceRequests::ConnectNotificationSend(std::string_view friendId, std::string_view text, std::string_view key) {
    if (ZelunBase::OfflineMode()) return;
    // Only an existing manager that reports push as disabled stops the sending; without a manager
    // the request goes out. The caller learns of the refusal from the log alone.
    if (const Ptr<NotifyManager> notices = NotifyManager::GetInstance(); notices && !notices->IsPushEnable()) {
        Log::Info("プッシュ通知が無効になっています。ZelunBase.SetPushNotification で有効にしてください。");
        return;
    }
    const std::string own = ZelunBase::GetInstance()->GetFriendId();
    ZelunBase::Connect(Script("notification.php", {{"friendid", own}, {"mode", "send"}, {"to_friendid", friendId}, {"key", key}}),
                       Bytes(AsBytes(text)));
}

// --- Language packs

namespace {

std::string LanguagePackScript(const Query& query) {
    return ZelunBase::GetInstance()->GetCommonServer() + Script("com/cgi/langpack.php", query);
}

// A developer's file names keep their brackets and lose their blanks.
std::string PageName(std::string_view file) {
    // Signs that would end or split a query value. '%' belongs to them, so a name that already
    // holds "%20" becomes "%2520" and arrives as it was written. All of them lie above 0x0F, so
    // ToHexString gives two digits; a sign below that would need padding.
    static constexpr std::string_view SPECIAL = "&#?+%=";
    std::string name;
    // Takes out the ordinary and the full-width blank before escaping: "a b&c.txt" becomes
    // "ab%26c.txt". Bytes of multi-byte characters are not in SPECIAL and pass unchanged.
    for (const char sign : StringUtil::Replace(StringUtil::Replace(file, " ", ""), "　", "")) {
        if (SPECIAL.find(sign) == SPECIAL.npos)
            name += sign;
        else
            name += '%' + JInteger::ToHexString(static_cast<unsigned char>(sign));
    }
    return name;
}

} // namespace

bool ServiceRequests::ConnectLangPackCheck(std::string_view file, int ver, int hash) {
    const std::string reply = ZelunBase::ConnectText(
        LanguagePackScript({{"mode", "check"}, {"file", file}, {"ver", std::to_string(ver)}, {"hash", std::to_string(hash)}}));
    // Only a reply that parses to 1 counts as true; any other number is false.
    return JInteger::ParseInt(reply) == 1;
}

void ServiceRequests::ConnectLangPackSet(std::string_view file, int ver, int hash, std::string_view data) {
    ZelunBase::Connect(
        LanguagePackScript({{"mode", "set"}, {"file", file}, {"ver", std::to_string(ver)}, {"hash", std::to_string(hash)}}),
        Bytes(AsBytes(data)));
}

// Sends no request itself: the address is put together by hand with PageName instead of MakeQuery,
// because the browser opens it. file2 appears only when there is a file to copy from.
void ServiceRequests::ConnectLangPackWeb(std::string_view file, std::string_view copyFile) {
    std::string page = ZelunBase::GetInstance()->GetCommonServer() + "com/cgi/langpack.php?file=" + PageName(file);
    if (!copyFile.empty()) page += "&file2=" + PageName(copyFile);
    Canvas::OpenBrowser(page);
}

std::vector<Bytes> ServiceRequests::ConnectLangPackLib() {
    return ConnectLangPackLib("", JLocale::GetDefault().ToString());
}

std::vector<Bytes> ServiceRequests::ConnectLangPackLib(std::string_view fromLang, std::string_view toLang) {
    return ZelunBase::Connect(LanguagePackScript({{"mode", "lib"}, {"from", fromLang}, {"lang", toLang}}), std::nullopt, SPLIT,
                              LOGS_IN);
}

// --- Lists that all games share

std::string ServiceRequests::GetCommonServer() const {
    // ChooseHost fills commonServer_ according to the account as well as the build. Before that,
    // or when it found no address, the kind of build alone decides here.
    if (!commonServer_.empty()) return commonServer_;
    return ZelunBase::BaseAddress(ZelunBase::IsDevelopment() ? service_settings::COMMON_HOST_DEVELOPMENT
                                                             : service_settings::COMMON_HOST);
}

std::vector<Bytes> ServiceRequests::ConnectLineupList(std::string_view time) const {
    // SetOfflineMode clears this switch and IsUpdateAppList, so offline mode ends here without a
    // check of its own.
    if (!IsUpdateLineup) return {};
    return ZelunBase::Connect(GetCommonServer() + Script("com/cgi/lineup.php", {{"mode", "list"}, {"time", time}}), std::nullopt,
                              SPLIT, !LOGS_IN);
}

std::vector<Bytes> ServiceRequests::ConnectLineupImage(std::string_view files) const {
    return ZelunBase::Connect(GetCommonServer() + Script("com/cgi/lineup.php", {{"mode", "img"}, {"files", files}}), std::nullopt,
                              SPLIT, !LOGS_IN);
}

OptBytes ServiceRequests::ConnectAppList(int localFileDate, bool autoLogin) const {
    if (!IsUpdateAppList) return std::nullopt;
    std::vector<Bytes> reply =
        ZelunBase::Connect(GetCommonServer() + "com/cgi/appli.php?mode=update&date=" + std::to_string(localFileDate),
                           std::nullopt, !SPLIT, autoLogin);
    // Even an unsplit reply comes as a vector, with the whole of it in the first element. No
    // element or an empty one both become nullopt, upon which UpdateAppList leaves the list and
    // its file as they are.
    return reply.empty() || reply[0].IsEmpty() ? std::nullopt : OptBytes(std::move(reply[0]));
}

namespace {

// The columns, as the first line of the list names them.
enum { PID, LANGUAGE, NAME, ANDROID_PACKAGE = 10, ANDROID_PRICE, ANDROID_DATE, IOS_ID = 20, IOS_PRICE, IOS_DATE, IOS_PACKAGE };

// Fills a GameAppli from cells keyed by column number. A list may lack columns: text is then
// empty, a number 0 and a date -1, so a list without column 22 marks its applications as not
// released on iOS.
GameAppli ReadAppli(const std::map<int, std::string>& cells) {
    const auto text = [&](int column) { return cells.contains(column) ? cells.at(column) : std::string(); };
    const auto number = [&](int column) { return cells.contains(column) ? JInteger::ParseInt(cells.at(column)) : 0; };
    const auto date = [&](int column) {
        if (!cells.contains(column)) return -1;
        const std::int64_t value = JLong::ParseLong(cells.at(column));
        // The comparison is made on the 64-bit value, before narrowing: -1 stays -1, while -5
        // becomes 0.
        return static_cast<int>(value < -1 ? 0 : value); // only -1 says that it is not released
    };
    std::string language = text(LANGUAGE);
    // GetAppList compares with lower-case "ja" and "en", so "JA" has to be lowered here. The
    // unsigned char matters because std::tolower is undefined for negative values.
    std::ranges::transform(language, language.begin(), [](unsigned char sign) { return std::tolower(sign); });
    return {.Pid = number(PID),
            .Language = language,
            .Name = text(NAME),
            .AndPkg = text(ANDROID_PACKAGE),
            .AndPrice = number(ANDROID_PRICE),
            .AndDate = date(ANDROID_DATE),
            .IOSPkg = text(IOS_PACKAGE),
            .IOSId = text(IOS_ID),
            .IOSPrice = number(IOS_PRICE),
            .IOSDate = date(IOS_DATE)};
}

} // namespace

// The first line tells which column stands where.
ServiceRequests::AppList ServiceRequests::LoadAppList(const Bytes& data) {
    AppList list;
    // Empty data yields date -1, which TakeAppList cannot accept, since the held date starts at 0
    // and only rises.
    if (data.IsEmpty()) return list;
    ByteArrayInputStream stream(data);
    // The date stands before the text in the same stream, so it must be read first.
    list.date = StreamUtil::ReadInt(stream);
    std::vector<int> columns;
    for (const std::string& line : StringUtil::Split(StreamUtil::ReadText(stream), "\n", true)) {
        // Lines are split without dropping empty cells, unlike the text above, because a dropped
        // cell would shift those after it into wrong columns.
        const std::vector<std::string> cells = StringUtil::Split(line, ",");
        if (columns.empty()) {
            for (const std::string& column : cells) columns.push_back(JInteger::ParseInt(column));
            continue;
        }
        std::map<int, std::string> known;
        // With a first line "0,2,10", the row "7,Foo,pkg" becomes {0: "7", 2: "Foo", 10: "pkg"},
        // so columns may stand in any order. A row with fewer cells than columns makes at() throw,
        // which fails the whole list; surplus cells are ignored.
        for (std::size_t i = 0; i < columns.size(); ++i) known[columns[i]] = cells.at(i);
        list.applications.push_back(ReadAppli(known));
    }
    return list;
}

void ServiceRequests::LoadAppList() {
    const auto take = [this](int media, const char* file, bool isScrambled) {
        Log::InfoOnFailure(file, [&] {
            OptBytes data = Storage::Read(media, false, file);
            if (!data || data->IsEmpty()) return;
            // UpdateAppList encodes the downloaded list before storing it, so it must be decoded
            // before parsing; the packaged one is plain.
            if (isScrambled) Encrypter::Decode(*data);
            TakeAppList(LoadAppList(*data));
        });
    };
    // The newer date wins whichever file is read first. On equal dates the packaged list stays,
    // because it is taken first and TakeAppList wants a strictly later date.
    take(Storage::MEDIA_RESOURCE, APPLIST_RESOURCE, false);
    take(Storage::MEDIA_DATAFOLDER, APPLIST_FILE, true);
}

void ServiceRequests::TakeAppList(AppList list) {
    const std::lock_guard guard(appListLock_);
    // Lists are parsed before this call, so the lock covers just the comparison and the move.
    if (list.date > appList_.date) appList_ = std::move(list);
}

int ServiceRequests::GetAppListDate() const {
    const std::lock_guard guard(appListLock_);
    return appList_.date;
}

std::vector<GameAppli> ServiceRequests::GetAppList(bool languageOnly, bool releaseOnly) {
    // The lock ends with this lambda. LoadAppList reaches TakeAppList, which locks the same
    // non-recursive mutex, so holding it any longer would deadlock.
    const bool isEmpty = [this] {
        const std::lock_guard guard(appListLock_);
        return appList_.applications.empty();
    }();
    if (isEmpty) LoadAppList();

    const std::string language = Language::Japanese() ? "ja" : "en";
    const auto isLeftOut = [&](const GameAppli& appli) {
        // An application without a language passes for every player.
        if (languageOnly && !appli.Language.empty() && appli.Language != language) return true;
        if (!releaseOnly) return false;
        switch (Config::APPLI_TYPE) {
        case Config::APPLITYPE_ANDROID: return !appli.IsReleaseAndroid();
        case Config::APPLITYPE_IPHONE: return !appli.IsReleaseIOS();
        case Config::APPLITYPE_STEAM: return true;
        default: return false;
        }
    };
    const std::lock_guard guard(appListLock_);
    // Filters a copy, so the held list stays complete for a later call with other conditions.
    std::vector<GameAppli> list = appList_.applications;
    std::erase_if(list, isLeftOut);
    return list;
}

} // namespace lumistra
