#include "services/RecordStore.h"

#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "base/Hooks.h"
#include "base/JInteger.h"
#include "base/StringUtil.h"
#include "core/Finally.h"
#include "core/Lasting.h"
#include "services/AssetReader.h"
#include "services/CRC64.h"
#include "services/Compressor.h"
#include "services/Config.h"
#include "services/EncodeUtil.h"
#include "services/Encrypter.h"
#include "services/Log.h"
#include "services/ServiceHooks.h"
#include "services/StreamUtil.h"
#include "services/ZelunException.h"

#include <algorithm>
#include <atomic>

namespace lumistra {

namespace {

bool usePreference = false;
std::optional<Storage> rootStorage;

thread_local ServiceHooks::Entries* together = nullptr; // what this thread writes in one commit

constexpr auto& ResourceFiles = Only<std::optional<std::vector<std::string>>, RecordStore>;

} // namespace

void RecordStore::SetPreferenceMode(bool use) {
    usePreference = use && Config::APPLI_TYPE == Config::APPLITYPE_ANDROID && !Config::HOST_EDITOR;
}

bool RecordStore::Setup() {
    rootStorage = Storage::Open(Storage::MEDIA_RECORDSTORE, true);
    return true;
}

void RecordStore::SetResourceFiles(std::vector<std::string> files) {
    ResourceFiles() = std::move(files);
}

void RecordStore::RegistResource(int id, std::string file) {
    if (!ResourceFiles()) ResourceFiles().emplace();
    if (id < 0) ThrowOutOfRange(id, static_cast<long long>(ResourceFiles()->size()));
    if (static_cast<std::size_t>(id) >= ResourceFiles()->size()) ResourceFiles()->resize(static_cast<std::size_t>(id) + 1);
    (*ResourceFiles())[id] = std::move(file);
}

int RecordStore::CreateResource(std::string file) {
    const int id = ResourceFiles() ? static_cast<int>(ResourceFiles()->size()) : 0;
    RegistResource(id, std::move(file));
    return id;
}

OptText RecordStore::GetResourceFile(int id) {
    if (!ResourceFiles() || id < 0 || static_cast<std::size_t>(id) >= ResourceFiles()->size()) return std::nullopt;
    return (*ResourceFiles())[id];
}

void RecordStore::SetListener(Ref<RecordStoreListener> listener) {
    static auto& kept = Lasting(new Ref<RecordStoreListener>);
    kept = std::move(listener);
}

RecordStore RecordStore::OpenRecordStore(int rsId, std::string_view assemblyName, const OptBytes& encryptionKey) {
    std::optional<Storage> storage;
    if (!assemblyName.empty()) storage = Storage::Open(Storage::MEDIA_RECORDSTORE, true, assemblyName);
    const RecordStore store(rsId, std::move(storage), encryptionKey);
    if (rsId == 0 && Config::DEBUG && !Config::HOST_EDITOR) store.OfferTestData();
    return store;
}

// Developers may begin with the saves that are packed with the program. They are asked once, while the program goes on.
void RecordStore::OfferTestData() const {
    static constexpr std::string_view MARK = "TEST";
    static std::atomic<bool> isOffered{false};
    if (!serviceHooks.askYesNo || isOffered || GetNumRecords() > 0) return;
    if (isOffered.exchange(true)) return; // another thread was faster
    OptBytes data = AssetReader::GetData("save.bin");
    if (!data || !AsText(*data).starts_with(MARK)) return;
    const auto takeOver = [store = *this, data = std::move(*data)] {
        ByteArrayInputStream stream(data);
        stream.Skip(MARK.size());
        for (int count = StreamUtil::ReadInt(stream); count > 0; --count) {
            const std::string name = StreamUtil::ReadText(stream);
            const OptBytes entry = StreamUtil::Read(stream, true);
            if (entry && !name.empty() && !name.ends_with('/')) store.WriteEntry(name, *entry);
        }
    };
    PostToUiThread([takeOver] { serviceHooks.askYesNo("確認", "テストデータを使いますか？", takeOver); });
}

// --- Where entries live

std::string RecordStore::RecordName(int rsId, int rcId) {
    return std::to_string(rsId) + util::StringUtil::Format(rcId, 3, U'0');
}

bool RecordStore::IsResource() const {
    return rsId_ == 1 && ResourceFiles();
}

std::string RecordStore::NameOf(int rcId) const {
    if (!IsResource()) return RecordName(rsId_, rcId);
    const OptText file = GetResourceFile(rcId);
    if (!file) ThrowOutOfRange(rcId, static_cast<long long>(ResourceFiles()->size()));
    return file->ends_with(".dat") ? *file : *file + ".dat";
}

const Storage& RecordStore::Files() const {
    const std::optional<Storage>& storage = storage_ ? storage_ : rootStorage;
    if (!storage) ThrowNullReference();
    return *storage;
}

OptBytes RecordStore::ReadEntry(const std::string& name) const {
    return usePreference ? serviceHooks.getPreference(name) : Files().Read(name);
}

void RecordStore::WriteEntry(const std::string& name, std::span<const std::uint8_t> entry) const {
    if (usePreference && together)
        together->emplace_back(name, Bytes(entry));
    else if (usePreference)
        serviceHooks.putPreference(name, entry);
    else
        Files().Write(name, Bytes(entry));
}

void RecordStore::RemoveEntry(const std::string& name) const {
    if (usePreference)
        serviceHooks.removePreference(name);
    else
        Files().Delete(name);
}

std::vector<std::string> RecordStore::EntryNames() const {
    return usePreference ? serviceHooks.getPreferenceKeys() : Files().GetFiles().value_or(std::vector<std::string>());
}

void RecordStore::Scramble(std::span<std::uint8_t> entry) const {
    if (encryptionKey_)
        Encrypter::Encode(entry, *encryptionKey_);
    else
        Encrypter::Encode(entry);
}

// --- Records

int RecordStore::GetNumRecords() const {
    if (IsResource()) return 0;
    int count = 0;
    const std::string store = std::to_string(rsId_);
    for (const std::string& name : EntryNames()) {
        // Backups have no number, and an extension does not count.
        const std::optional<int> number =
            name.starts_with(store) ? JInteger::TryParseInt(name.substr(0, name.rfind('.'))) : std::nullopt;
        if (number) count = std::max(count, *number % RECORD_MAX + 1);
    }
    return count;
}

int RecordStore::AddRecord(int) const {
    if (IsResource()) return -1;
    const int rcId = GetNumRecords();
    WriteEntry(NameOf(rcId), {});
    return rcId;
}

int RecordStore::AddRecord(const Bytes& data) const {
    const int rcId = AddRecord();
    if (rcId >= 0) WriteRecord(rcId, data);
    return rcId;
}

Bytes RecordStore::MakeEntry(std::span<const std::uint8_t> data) const {
    Bytes entry = Bytes::Unset(CRC_SIZE + static_cast<int>(data.size()));
    EncodeUtil::LongToByteAry(CRC64::GetValue(data), entry, true);
    std::ranges::copy(data, entry.begin() + CRC_SIZE);
    Scramble(entry);
    return entry;
}

void RecordStore::WriteRecord(int rcId, std::span<const std::uint8_t> data) const {
    if (!IsResource()) WriteEntry(NameOf(rcId), MakeEntry(data));
}
void RecordStore::WriteRecord(int rcId, OptBytes& holder) const {
    if (IsResource()) return;
    const Bytes entry = MakeEntry(holder.value());
    holder.reset();
    WriteEntry(NameOf(rcId), entry);
}

void RecordStore::WriteTogether(const std::function<void()>& work) {
    if (together) return work(); // part of a larger commit
    ServiceHooks::Entries entries;
    {
        together = &entries;
        const Finally end{[] { together = nullptr; }};
        work();
    }
    if (!entries.empty()) serviceHooks.putPreferences(entries);
}

Ref<const Bytes> RecordStore::ReadSharedRecord(int rcId) const {
    if (IsResource()) return AssetReader::GetSharedData(NameOf(rcId));
    OptBytes data = ReadRecord(rcId);
    return data ? Ref<const Bytes>(New<const Bytes>(std::move(*data))) : nullptr;
}

OptBytes RecordStore::ReadRecord(int rcId) const {
    if (IsResource()) return AssetReader::GetData(NameOf(rcId));
    OptBytes entry = ReadEntry(NameOf(rcId));
    if (!entry || entry->IsEmpty()) return Bytes();
    if (entry->Length() < CRC_SIZE) throw IllegalFileException();
    Scramble(*entry);
    Bytes data{std::span(*entry).subspan(CRC_SIZE)};
    if (EncodeUtil::ByteAryToLong(*entry, true) != CRC64::GetValue(data)) throw IllegalFileException();
    return data;
}

void RecordStore::RemoveLastRecord() const {
    const int count = GetNumRecords();
    if (count > 0) RemoveEntry(NameOf(count - 1));
}

void RecordStore::RemoveAllRecord() const {
    if (IsResource()) return;
    for (const std::string& name : EntryNames()) RemoveEntry(name);
}

int RecordStore::GetRecordSize(int rcId) const {
    if (IsResource()) return 0;
    const OptBytes entry = ReadEntry(NameOf(rcId));
    return entry ? entry->Length() : -1;
}

// --- All records of store 0

Bytes RecordStore::ReadAllRecords(const std::vector<int>& exclude, bool compress) {
    const RecordStore store = OpenRecordStore(0);
    ByteArrayOutputStream body;
    const int count = store.GetNumRecords();
    for (int rcId = 0; rcId < count; ++rcId) {
        if (std::ranges::find(exclude, rcId) != exclude.end()) continue;
        StreamUtil::WriteInt(body, rcId);
        StreamUtil::Write(body, store.ReadRecord(rcId), true);
    }
    ByteArrayOutputStream stream;
    StreamUtil::WriteByte(stream, compress ? 1 : 0);
    StreamUtil::Write(stream, compress ? Compressor::Compress(body.Data()) : body.ToByteArray());
    return stream.ToByteArray();
}

void RecordStore::WriteAllRecords(const Bytes& data) {
    const bool isCompressed = data[0] == 1;
    const auto rest = std::span(data).subspan(1);
    const Bytes body = isCompressed ? Compressor::Expand(rest) : Bytes(rest);
    // Everything is read before the first record changes, so that damaged data changes none.
    std::vector<std::pair<int, Bytes>> records;
    ByteArrayInputStream stream(body);
    while (stream.Available() > 0) {
        const int rcId = StreamUtil::ReadInt(stream);
        if (rcId < 0 || rcId >= RECORD_MAX) throw FormatException("a record with the number " + std::to_string(rcId));
        OptBytes record = StreamUtil::Read(stream, true);
        records.emplace_back(rcId, record ? std::move(*record) : Bytes());
    }
    const RecordStore store = OpenRecordStore(0);
    int count = store.GetNumRecords();
    for (const auto& [rcId, record] : records) {
        for (; rcId >= count; ++count) store.AddRecord();
        store.WriteRecord(rcId, record);
    }
}

// --- Backups

bool RecordStore::IsSupportsBackup() {
    return Config::IsPhone(Config::APPLI_TYPE) && !usePreference;
}

std::string RecordStore::GetBackupFileName(int rsId, int rcId) {
    std::string name = OpenRecordStore(rsId).NameOf(rcId);
    return name.insert(std::min(name.size(), name.rfind('.')), "_backup");
}

bool RecordStore::Backup(int rsId, int rcId) {
    if (!IsSupportsBackup()) return false;
    const RecordStore store = OpenRecordStore(rsId);
    const OptBytes entry = store.Files().Read(store.NameOf(rcId));
    if (!entry || entry->IsEmpty()) return false;
    store.Files().Write(GetBackupFileName(rsId, rcId), entry);
    return true;
}

bool RecordStore::Restore(int rsId, int rcId) {
    if (!ExistBackup(rsId, rcId)) return false;
    const RecordStore store = OpenRecordStore(rsId);
    const std::string backup = GetBackupFileName(rsId, rcId);
    const OptBytes entry = store.Files().Read(backup);
    if (!entry || entry->IsEmpty()) return false;
    store.Files().Write(store.NameOf(rcId), entry);
    store.Files().Delete(backup);
    return true;
}

bool RecordStore::ExistBackup(int rsId, int rcId) {
    return IsSupportsBackup() && OpenRecordStore(rsId).Files().Exists(GetBackupFileName(rsId, rcId));
}

// --- Moving

namespace {

// Takes each record over that the target lacks, and removes its source only when the copy stands.
void MoveRecords(const std::vector<std::string>& names, auto read, auto has, auto write, auto remove) {
    for (const std::string& name : names) {
        const std::optional<int> number = JInteger::TryParseInt(name);
        if (!number) continue;
        Log::InfoOnFailure("record " + name + " was not moved", [&] {
            // Its own name, unless that lacks its leading zeros.
            const std::string target =
                RecordStore::RecordName(*number / RecordStore::RECORD_MAX, *number % RecordStore::RECORD_MAX);
            const OptBytes entry = read(name);
            if (has(target) || !entry || entry->IsEmpty()) return;
            write(target, *entry);
            remove(name);
        });
    }
}

} // namespace

void RecordStore::PreferencesToFile() {
    if (usePreference || !rootStorage) return;
    MoveRecords(
        serviceHooks.getPreferenceKeys(), [](const std::string& name) { return serviceHooks.getPreference(name); },
        [](const std::string& name) { return rootStorage->Exists(name); },
        [](const std::string& name, const Bytes& entry) { rootStorage->Write(name, entry); },
        [](const std::string& name) { serviceHooks.removePreference(name); });
}

void RecordStore::FileToPreferences() {
    if (!usePreference || !rootStorage) return;
    MoveRecords(
        rootStorage->GetFiles().value_or(std::vector<std::string>()),
        [](const std::string& name) { return rootStorage->Read(name); },
        [](const std::string& name) { return serviceHooks.getPreference(name).has_value(); },
        [](const std::string& name, const Bytes& entry) { serviceHooks.putPreference(name, entry); },
        [](const std::string& name) { rootStorage->Delete(name); });
}

} // namespace lumistra
