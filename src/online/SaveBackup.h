#pragma once
// Copies of the player's data on a server. A game that registers a method for its bytes has them uploaded every few days, and
// whenever a backup was reserved; this game registers none. Also the transfer of a game to another device.

#include "core/Array.h"
#include "core/Utf8.h"

#include <atomic>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

namespace lumistra {

class SaveBackup {
public:
    // Times in seconds. The INTERVAL until the next backup counts from LASTTIME; LASTDATE is the last upload that succeeded.
    static constexpr const char *BACKUP_RESERVE_PREF = "BACKUP_RESERVE", *BACKUP_LASTTIME_PREF = "BACKUP_LASTTIME",
                                *BACKUP_INTERVAL_PREF = "BACKUP_INTERVAL", *BACKUP_LASTDATE_PREF = "BACKUP_LASTDATE",
                                *BACKUP_AUTO_PREF = "BACKUP_AUTO";
    using BackupDelegate = std::function<OptBytes()>;

    static bool IsAutoBackup();
    static void SetAutoBackup(bool enable);
    void SetBackupMethod(BackupDelegate method); // every three to seven days
    void SetBackupMethod(BackupDelegate method, std::int64_t autoBackupInterval);
    static void BackupUploadReserve(); // stays reserved across restarts
    void UpdateBackupReserve();        // every frame: uploads what is due, on a worker
    bool BackupUpload();
    static std::int64_t GetLastBackupTime();
    static int RetryPause(int failures); // milliseconds until the next try

    static std::string ConnectSaveServer(); // the name of the machine that takes this player's saves
    static void ConnectSaveSet(const Bytes& data);
    // Compressed data stands behind the letters "ZIP"; what would not get shorter stays as it is. No save begins so.
    static Bytes Compress(const Bytes& data, bool verify);
    static Bytes Expand(const Bytes& data);

    // --- To another device. Offline: nothing, or -1.
    enum { MIGRATION_NONE = -1, MIGRATION_START, MIGRATION_COMPLETE }; // how far it is
    static OptText ConnectMigrationStart(const Bytes& data);           // the code for the other device
    static OptBytes ConnectMigrationRead(std::string_view pw);         // the data, which may also come compressed
    static int ConnectMigrationComplete(std::string_view pw);
    static int ConnectMigrationCancel(std::string_view pw);
    static int ConnectMigrationState(std::string_view pw);
    static std::int64_t ConnectMigrationCheck(std::string_view pw, int backUserid); // a number from 1 on, or -1

private:
    void ReserveWhenDue();
    void RunBackup();

    BackupDelegate backupMethod_;
    std::int64_t autoBackupInterval_ = 0; // milliseconds
    std::atomic<bool> isUploading_{false};
    int failedBackupCount_ = 0;
};

} // namespace lumistra
