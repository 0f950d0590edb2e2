#pragma once
// Numbered records of bytes in numbered stores: the place of every save. Each record is one entry, scrambled, with a check
// value in front, in the device's own preference store or in a folder of files. Store 1 can be served from packaged files.

#include "core/Array.h"
#include "core/Ref.h"
#include "core/Utf8.h"
#include "services/Storage.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

// Nobody calls it: a store tells its caller when a record cannot be written.
class RecordStoreListener {
public:
    virtual ~RecordStoreListener() = default;
    virtual bool OnWriteRecordError(int rsId, int rcId) = 0;
};

class RecordStore {
public:
    static constexpr int RSTORE_MAX = 5; // stores 0 to 4
    static constexpr int CRC_SIZE = 8;
    // The older layout, in which all records lay in one block: sizes of its heads and places before the first record.
    static constexpr int RINFO_SIZE = 25, RSINFO_SIZE = 8, ADDR_EXIST_FLAG = -4, ADDR_NUM_RECORDS = -8;
    static constexpr int RECORD_MAX = 1000; // record numbers below it are told apart by their names

    // --- Set-up, before any store is opened
    static void SetPreferenceMode(bool use);
    static bool Setup();
    static bool CreateRecordStore() { return Setup(); }
    static void SetResourceFiles(std::vector<std::string> files);
    static void RegistResource(int id, std::string file);
    static int CreateResource(std::string file);
    static OptText GetResourceFile(int id);
    static void SetListener(Ref<RecordStoreListener> listener);

    static RecordStore OpenRecordStore(int rsId) { return OpenRecordStore(rsId, {}, std::nullopt); }
    // The store of a contained application, in a folder and under a key of its own.
    static RecordStore OpenRecordStore(int rsId, std::string_view assemblyName, const OptBytes& encryptionKey);
    void CloseRecordStore() {}
    void Dispose() {}

    int GetNumRecords() const; // one more than the highest number
    bool ExistRecord(int rcId) const { return IsResource() || ReadEntry(NameOf(rcId)).has_value(); }
    int AddRecord(int = 0) const; // an empty record, whatever size is wanted; gives its number
    int AddRecord(const Bytes& data) const;
    void WriteRecord(int rcId, std::span<const std::uint8_t> data) const;
    // Empties the holder before it writes, so that less memory is in use meanwhile.
    void WriteRecord(int rcId, OptBytes& holder) const;
    // Empty for a record that is missing or was never written; a damaged one fails with IllegalFileException. Only a missing
    // packaged file gives none.
    OptBytes ReadRecord(int rcId) const;
    // The same without a copy where the record is a packaged file.
    Ref<const Bytes> ReadSharedRecord(int rcId) const;
    void RemoveLastRecord() const;
    void RemoveAllRecord() const; // of all stores that share the place
    int GetRecordSize(int rcId) const;
    int GetSizeAvailable() const { return 0x100000; }
    int GetCapacity() const { return 0x100000; }
    int GetSize() const { return 0; }
    static int GetDataWriteSize(int size) { return size + CRC_SIZE + 1; }
    static int GetRecordInfoSize() { return RINFO_SIZE + RSINFO_SIZE; }

    static void WriteRecord(int rsId, int rcId, std::span<const std::uint8_t> data) {
        OpenRecordStore(rsId).WriteRecord(rcId, data);
    }
    static OptBytes ReadRecord(int rsId, int rcId) { return OpenRecordStore(rsId).ReadRecord(rcId); }

    // Carries out the writing of several records; where records are preferences, they are stored all or none. Until then they
    // read as before, and when the work fails, none is written.
    static void WriteTogether(const std::function<void()>& work);

    // --- All records of store 0 as one block
    static Bytes ReadAllRecords(const std::vector<int>& exclude, bool compress);
    static void WriteAllRecords(const Bytes& data);

    // --- Backups of single records, where records are files
    static bool IsSupportsBackup();
    static std::string GetBackupFileName(int rsId, int rcId);
    static bool Backup(int rsId, int rcId);
    static bool Restore(int rsId, int rcId);
    static bool ExistBackup(int rsId, int rcId);

    // --- Moving records between files and preferences; what the target has stays
    static void PreferencesToFile();
    static void FileToPreferences();

    static std::string RecordName(int rsId, int rcId);

private:
    RecordStore(int rsId, std::optional<Storage> storage, OptBytes key)
        : rsId_(rsId), storage_(std::move(storage)), encryptionKey_(std::move(key)) {}

    bool IsResource() const; // served from packaged files
    std::string NameOf(int rcId) const;
    void OfferTestData() const;
    const Storage& Files() const;
    OptBytes ReadEntry(const std::string& name) const;
    void WriteEntry(const std::string& name, std::span<const std::uint8_t> entry) const;
    void RemoveEntry(const std::string& name) const;
    std::vector<std::string> EntryNames() const;
    Bytes MakeEntry(std::span<const std::uint8_t> data) const;
    void Scramble(std::span<std::uint8_t> entry) const;

    int rsId_;
    std::optional<Storage> storage_; // none: the shared record folder
    OptBytes encryptionKey_;         // none: the program's own
};

} // namespace lumistra
