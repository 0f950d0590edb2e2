/*
 * Uploads the player's data to a backup server, when an interval has passed or on request, and
 * moves it to another device through migration.php. UpdateBackupReserve drives the uploads: it
 * lets ReserveWhenDue set a reservation in the preferences and starts RunBackup on a worker when
 * there is one. The worker calls BackupUpload, which gets the bytes from the registered method and
 * passes them to ConnectSaveSet. Times and the reservation survive a restart, while the count of
 * failures lives in memory.
 */
#include "online/SaveBackup.h"

#include "app/IApplication.h"
#include "base/ClockTime.h"
#include "base/Hooks.h"
#include "base/JInteger.h"
#include "base/JRandom.h"
#include "base/JThread.h"
#include "core/Finally.h"
#include "online/ZelunBase.h"
#include "services/Compressor.h"
#include "services/Config.h"
#include "services/Log.h"
#include "services/Preferences.h"
#include "services/ServiceSettings.h"

#include <algorithm>
#include <array>
#include <cctype>

namespace lumistra {

namespace {

constexpr std::int64_t SECOND = 1000;
constexpr std::string_view COMPRESSED = "ZIP";

// Seconds, because the preferences hold these times as int and the current time in milliseconds
// would not fit.
int Now() {
    return static_cast<int>(ClockTime::GetTime() / SECOND);
}

std::string_view BackupHost() {
    return ZelunBase::IsDevelopment() ? service_settings::BACKUP_HOST_DEVELOPMENT : service_settings::BACKUP_HOST;
}

// The save goes where the reply says, so it must be the name of a machine and nothing else.
bool IsHostName(std::string_view name) {
    // "save1:8443" gives the host "save1" and the port "8443"; without a colon the port is empty,
    // which passes. A slash, a space or a second colon fails the check.
    const std::string_view host = name.substr(0, name.find(':')), port = name.substr(std::min(host.size() + 1, name.size()));
    const auto isLetter = [](unsigned char sign) { return std::isalnum(sign) || sign == '.' || sign == '-'; };
    const auto isDigit = [](unsigned char sign) { return std::isdigit(sign) != 0; };
    return !host.empty() && std::ranges::all_of(host, isLetter) && std::ranges::all_of(port, isDigit);
}

} // namespace

// --- When

bool SaveBackup::IsAutoBackup() {
    return OnUiThread([] { return Preferences::GetInt(BACKUP_AUTO_PREF, 1) == 1; });
}

void SaveBackup::SetAutoBackup(bool enable) {
    Preferences::Keep(BACKUP_AUTO_PREF, enable);
}

void SaveBackup::SetBackupMethod(BackupDelegate method) {
    constexpr std::int64_t DAY = 86'400'000, LEAST = 3 * DAY, SPREAD = 4 * DAY;
    SetBackupMethod(std::move(method), LEAST + JRandom().NextInt() % SPREAD);
}

void SaveBackup::SetBackupMethod(BackupDelegate method, std::int64_t autoBackupInterval) {
    backupMethod_ = std::move(method);
    autoBackupInterval_ = autoBackupInterval;
    // An interval that is already stored is kept, or each start would replace it and move the due
    // time. Three days, 259,200,000 milliseconds, are stored as 259,200. With zero or less there
    // is no timed backup, but reserved ones still run.
    if (autoBackupInterval_ > 0 && !Preferences::HasKey(BACKUP_INTERVAL_PREF))
        Preferences::Keep(BACKUP_INTERVAL_PREF, static_cast<int>(autoBackupInterval_ / SECOND));
}

void SaveBackup::BackupUploadReserve() {
    Preferences::Keep(BACKUP_RESERVE_PREF, 1);
}

void SaveBackup::UpdateBackupReserve() {
    if (!backupMethod_ || isUploading_ || !ZelunBase::GetInstance()->IsStart()) return;
    ReserveWhenDue();
    if (Preferences::GetInt(BACKUP_RESERVE_PREF) != 1) return;
    // Set before the worker starts, so that the next frame cannot start a second one. The worker
    // uses this object until its pause is over, so the object must live that long.
    isUploading_ = true;
    JThread([this] { RunBackup(); }).Start();
}

void SaveBackup::ReserveWhenDue() {
    if (autoBackupInterval_ <= 0 || !IsAutoBackup()) return;
    const int interval = Preferences::GetInt(BACKUP_INTERVAL_PREF, static_cast<int>(autoBackupInterval_ / SECOND));
    const int now = Now(), last = Preferences::GetInt(BACKUP_LASTTIME_PREF, now);
    const bool isFirst = !Preferences::HasKey(BACKUP_LASTTIME_PREF), wasClockSetBack = now < last;
    // The first time only starts the count, so a new player waits a full interval. After the clock
    // was set back the difference would be negative for as long as it lags, so the count starts
    // anew.
    if (isFirst || wasClockSetBack) {
        Preferences::Keep(BACKUP_LASTTIME_PREF, now);
    } else if (now - last > interval) {
        Preferences::SetInt(BACKUP_RESERVE_PREF, 1);
        // Until then the interval in memory serves as the default.
        Preferences::DeleteKey(BACKUP_INTERVAL_PREF); // the next start draws another one
        Preferences::Keep(BACKUP_LASTTIME_PREF, now);
    }
}

int SaveBackup::RetryPause(int failures) {
    constexpr std::array MINUTES = {5, 10, 30, 60};
    // The first failure, number 0, gives 300,000 milliseconds; from number 3 on it stays at
    // 3,600,000. A negative number counts as 0.
    return MINUTES[std::min(static_cast<std::size_t>(std::max(failures, 0)), MINUTES.size() - 1)] * 60'000;
}

// Uploads, and then rests for a while: no other upload begins before it has ended.
void SaveBackup::RunBackup() {
    constexpr int AFTER_SUCCESS = 180'000, WITHOUT_DATA = 30'000;
    const Finally end{[this] { isUploading_ = false; }};
    // Removed before the upload, so that a reservation made while it runs is kept and leads to
    // another one.
    OnUiThread([] { Preferences::DeleteKey(BACKUP_RESERVE_PREF); });
    int pause = AFTER_SUCCESS;
    try {
        if (BackupUpload())
            failedBackupCount_ = 0;
        else
            pause = WITHOUT_DATA;
    } catch (const std::exception&) {
        Log::Info("backup", std::current_exception());
        // The count goes up after its use, so the first failure waits five minutes. Only the
        // worker touches it, and a run without data leaves it unchanged.
        pause = RetryPause(failedBackupCount_++);
    }
    // The pause also tells how the run ended, so no other outcome may have the same length as
    // AFTER_SUCCESS, or it would not be reserved again. Reserving before the sleep keeps the retry
    // if the program ends during the pause.
    if (pause != AFTER_SUCCESS) BackupUploadReserve();
    JThread::Sleep(pause);
}

// --- The upload

bool SaveBackup::BackupUpload() {
    OptBytes data;
    // A failure of the method is only logged and then counts as having no data, while one of the
    // connection below goes on to RunBackup and lengthens the pause.
    Log::InfoOnFailure("data for the backup", [&] {
        if (backupMethod_) data = backupMethod_();
    });
    if (!data) return false;
    ConnectSaveSet(*data);
    // Reached only when the upload did not throw. Setting LASTTIME as well makes the next interval
    // count from this upload, also when it was reserved by hand.
    OnUiThread([] {
        const int now = Now();
        Preferences::SetInt(BACKUP_LASTDATE_PREF, now);
        Preferences::SetInt(BACKUP_LASTTIME_PREF, now);
        Preferences::Save();
    });
    ZelunBase::GetInstance()->Save();
    return true;
}

std::int64_t SaveBackup::GetLastBackupTime() {
    // SECOND has 64 bits, so the product does not overflow: 1,700,000,000 seconds become
    // 1,700,000,000,000 milliseconds.
    return OnUiThread([] { return Preferences::GetInt(BACKUP_LASTDATE_PREF) * SECOND; });
}

std::string SaveBackup::ConnectSaveServer() {
    return ZelunBase::ConnectText(ZelunBase::BaseAddress(BackupHost()) + "cgi/server.php" +
                                  ZelunBase::MakeQuery("pid", Config::PID) +
                                  ZelunBase::MakeQuery("userid", ZelunBase::GetInstance()->GetUserId()));
}

void SaveBackup::ConnectSaveSet(const Bytes& data) {
    const std::string server = ConnectSaveServer();
    // A reply that is no host name, such as an error page, sends the save to the usual backup host
    // instead.
    const std::string base =
        IsHostName(server) ? Http::GetHttpsUrl("https://" + server + "/") : ZelunBase::BaseAddress(BackupHost());
    ZelunBase::Connect(base + "cgi/savedata.php" + ZelunBase::MakeQuery("mode", "set") +
                           ZelunBase::MakeQuery("pkg", IApplication::GetPackageName()) +
                           ZelunBase::MakeQuery("userid", ZelunBase::GetInstance()->GetUserId()),
                       Compress(data, true));
}

Bytes SaveBackup::Compress(const Bytes& data, bool verify) {
    if (data.IsEmpty()) return data;
    try {
        const Bytes shorter = Compressor::Compress(data);
        if (shorter.Length() >= data.Length()) return data;
        // With verify the result is expanded again as a test. If it differs, or the compressor
        // throws, the data goes out uncompressed, so compression does not stop a backup.
        if (verify && Compressor::Expand(shorter) != data) return data;
        return Bytes(AsBytes(std::string(COMPRESSED).append(AsText(shorter))));
    } catch (const std::exception&) {
        return data;
    }
}

Bytes SaveBackup::Expand(const Bytes& data) {
    const std::string_view text = AsText(data);
    // Data without the letters, or with nothing behind them, comes back unchanged, so callers can
    // pass either form.
    if (text.size() <= COMPRESSED.size() || !text.starts_with(COMPRESSED)) return data;
    return Compressor::Expand(AsBytes(text.substr(COMPRESSED.size())));
}

// --- To another device

namespace {

std::string MigrationScript(std::string_view mode, std::string_view pw = {}) {
    return "migration.php" + ZelunBase::MakeQuery("mode", mode) + ZelunBase::MakeQuery("pw", pw);
}

int AskMigration(std::string_view mode, std::string_view pw) {
    // The -1 for offline has the same value as MIGRATION_NONE, so a caller cannot tell the two
    // apart.
    return ZelunBase::OfflineMode() ? -1 : JInteger::ParseInt(ZelunBase::ConnectText(MigrationScript(mode, pw)));
}

} // namespace

OptText SaveBackup::ConnectMigrationStart(const Bytes& data) {
    if (ZelunBase::OfflineMode()) return std::nullopt;
    return ZelunBase::ConnectText(MigrationScript("start"), data);
}

OptBytes SaveBackup::ConnectMigrationRead(std::string_view pw) {
    if (ZelunBase::OfflineMode()) return std::nullopt;
    const OptBytes reply = ZelunBase::Connect(MigrationScript("read", pw));
    return reply ? OptBytes(Expand(*reply)) : std::nullopt;
}

int SaveBackup::ConnectMigrationComplete(std::string_view pw) {
    return AskMigration("complete", pw);
}
int SaveBackup::ConnectMigrationCancel(std::string_view pw) {
    return AskMigration("cancel", pw);
}
int SaveBackup::ConnectMigrationState(std::string_view pw) {
    return AskMigration("state", pw);
}

std::int64_t SaveBackup::ConnectMigrationCheck(std::string_view pw, int backUserid) {
    if (ZelunBase::OfflineMode()) return -1;
    const std::string reply =
        ZelunBase::ConnectText(MigrationScript("check", pw) + ZelunBase::MakeQuery("back_userid", backUserid));
    // A reply of "0" or one that is no number becomes -1. The request stands outside the try, so a
    // failed connection still throws.
    try {
        const std::int64_t number = JLong::ParseLong(reply);
        return number >= 1 ? number : -1;
    } catch (const std::exception&) {
        return -1;
    }
}

} // namespace lumistra
