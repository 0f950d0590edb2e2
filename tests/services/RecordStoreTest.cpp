#include "services/RecordStore.h"

#include "engine/ByteStore.h"
#include "engine/Files.h"
#include "services/Config.h"
#include "services/Encrypter.h"
#include "services/ServiceHooks.h"
#include "services/ZelunException.h"
#include "tests/support/DataFolder.h"

#include <gtest/gtest.h>

#include <cstdlib>

namespace lumistra {
namespace {

const Bytes ABC{'a', 'b', 'c'};

// Every test runs with the records as files and as preferences of the device.
class RecordStoreTest : public testing::TestWithParam<bool> {
protected:
    RecordStoreTest() {
        Config::HOST_EDITOR = false;
        Encrypter::SetEncryptionKey({1, 2, 3});
        RecordStore::SetPreferenceMode(GetParam());
        RecordStore::Setup();
    }
    OptBytes Entry(const std::string& name) const {
        return GetParam() ? serviceHooks.getPreference(name) : Storage::Read(Storage::MEDIA_RECORDSTORE, true, name);
    }
    void Put(const std::string& name, const Bytes& entry) const {
        if (GetParam())
            serviceHooks.putPreference(name, entry);
        else
            Storage::Write(Storage::MEDIA_RECORDSTORE, true, name, entry);
    }

    test::DataFolder folder_;
};

TEST_P(RecordStoreTest, StoresScrambledEntriesWithACheckValue) {
    RecordStore::WriteRecord(0, 5, ABC);
    EXPECT_EQ(Entry("0005"), (Bytes{1, 2, 3, 1, 0x37, 0x99, 0x66, 0xD2, 0x62, 0x63, 0x61}));
    EXPECT_EQ(RecordStore::ReadRecord(0, 5), ABC);
    OptBytes holder = ABC;
    RecordStore::OpenRecordStore(2).WriteRecord(17, holder);
    EXPECT_FALSE(holder);
    EXPECT_EQ(Entry("2017"), Entry("0005"));
}

TEST_P(RecordStoreTest, FindsEveryChangedByte) {
    RecordStore::WriteRecord(0, 0, ABC);
    const Bytes entry = *Entry("0000");
    for (int i = 0; i < entry.Length(); ++i) {
        Bytes changed = entry;
        changed[i] ^= 1;
        Put("0000", changed);
        EXPECT_THROW(RecordStore::ReadRecord(0, 0), IllegalFileException) << i;
    }
    Put("0000", {1, 2, 3});
    EXPECT_THROW(RecordStore::ReadRecord(0, 0), IllegalFileException);
}

TEST_P(RecordStoreTest, AddedRecordsExistAndStayUnwritten) {
    const RecordStore store = RecordStore::OpenRecordStore(0);
    EXPECT_EQ(store.GetNumRecords(), 0);
    EXPECT_EQ(store.AddRecord(), 0);
    EXPECT_EQ(store.GetRecordSize(0), 0);
    EXPECT_EQ(store.ReadRecord(0), Bytes());
    store.WriteRecord(3, ABC);
    EXPECT_EQ(store.GetNumRecords(), 4);
    EXPECT_EQ(store.AddRecord(ABC), 4);
    EXPECT_EQ(RecordStore::OpenRecordStore(2).GetNumRecords(), 0);
    EXPECT_EQ(store.GetRecordSize(2), -1);
    store.RemoveLastRecord();
    EXPECT_EQ(store.GetNumRecords(), 4);
}

TEST_P(RecordStoreTest, OpensInTheNextRun) {
    const auto firstRun = [] {
        const RecordStore store = RecordStore::OpenRecordStore(0);
        store.AddRecord();
        store.AddRecord(ABC);
        engine::ByteStore::Main().Finish();
        std::_Exit(0);
    };
    EXPECT_EXIT(firstRun(), testing::ExitedWithCode(0), "");
    const RecordStore store = RecordStore::OpenRecordStore(0);
    EXPECT_EQ(store.GetNumRecords(), 2);
    EXPECT_EQ(store.GetRecordSize(0), 0);
    EXPECT_EQ(store.ReadRecord(1), ABC);
}

TEST_P(RecordStoreTest, DevelopersMayBeginWithPackedSaves) {
    folder_.AddResource("save.bin", Bytes{'T', 'E', 'S', 'T', 0, 0, 0, 1, 0, 0, 0, 4, '0', '0', '0', '2', 0, 0, 0, 2, 7, 8});
    serviceHooks.askYesNo = [](const std::string&, const std::string&, std::function<void()> onYes) { onYes(); };
    RecordStore::OpenRecordStore(0);
    serviceHooks.askYesNo = nullptr;
    EXPECT_EQ(Entry("0002"), (Bytes{7, 8}));
}

TEST_P(RecordStoreTest, AllRecordsTravelAsOneBlock) {
    const RecordStore store = RecordStore::OpenRecordStore(0);
    store.WriteRecord(0, ABC);
    store.WriteRecord(1, Bytes{9});
    store.WriteRecord(2, ABC);
    for (const bool compress : {false, true}) {
        const Bytes all = RecordStore::ReadAllRecords({1}, compress);
        store.RemoveAllRecord();
        RecordStore::WriteAllRecords(all);
        EXPECT_EQ(store.ReadRecord(0), ABC);
        EXPECT_EQ(store.ReadRecord(1), Bytes());
        EXPECT_EQ(store.ReadRecord(2), ABC);
        store.WriteRecord(1, Bytes{9});
    }
    EXPECT_THROW(RecordStore::WriteAllRecords({0, 0, 0, 4, 0, 0, 0, 0, 0}), FormatException);
    EXPECT_THROW(RecordStore::WriteAllRecords({}), Exception);
}

INSTANTIATE_TEST_SUITE_P(Places, RecordStoreTest, testing::Bool());

TEST(RecordStore, KeepsBackupsAndMovesRecordsBetweenPlaces) {
    const test::DataFolder folder;
    Config::HOST_EDITOR = false;
    RecordStore::SetPreferenceMode(false);
    RecordStore::Setup();
    RecordStore::WriteRecord(0, 5, ABC);
    EXPECT_EQ(RecordStore::GetBackupFileName(0, 5), "0005_backup");
    EXPECT_TRUE(RecordStore::Backup(0, 5));
    RecordStore::WriteRecord(0, 5, Bytes{1});
    EXPECT_TRUE(RecordStore::Restore(0, 5));
    EXPECT_FALSE(RecordStore::ExistBackup(0, 5));
    EXPECT_EQ(RecordStore::ReadRecord(0, 5), ABC);

    RecordStore::WriteRecord(0, 6, Bytes{6});
    serviceHooks.putPreference("0006", Bytes{1, 2});
    RecordStore::SetPreferenceMode(true);
    RecordStore::FileToPreferences();
    EXPECT_EQ(RecordStore::ReadRecord(0, 5), ABC);
    EXPECT_EQ(serviceHooks.getPreference("0006"), (Bytes{1, 2}));
    EXPECT_TRUE(Storage::Exists(Storage::MEDIA_RECORDSTORE, "0006")); // what was not copied stays
    EXPECT_FALSE(Storage::Exists(Storage::MEDIA_RECORDSTORE, "0005"));
}

TEST(Storage, KeepsNamesInsideItsFolder) {
    const test::DataFolder folder;
    Storage::Write(Storage::MEDIA_DATAFOLDER, true, "news", Bytes{1});
    for (const char* name : {"../x", "a/../../x", "../files-x/y", "a/..", "a/../", ""}) {
        EXPECT_THROW(Storage::Write(Storage::MEDIA_DATAFOLDER, true, name, Bytes{1}), IOException) << name;
        EXPECT_FALSE(Storage::Read(Storage::MEDIA_DATAFOLDER, true, name)) << name;
        EXPECT_THROW(Storage::Delete(Storage::MEDIA_DATAFOLDER, name), IOException) << name;
    }
    EXPECT_TRUE(Storage::Exists(Storage::MEDIA_DATAFOLDER, "news"));
    Storage::SetDataPath(folder.Path() + "//unusual/../data/");
    Storage::Write(Storage::MEDIA_DATAFOLDER, true, "lineup/a:b", std::nullopt);
    EXPECT_EQ(Storage::Open(Storage::MEDIA_DATAFOLDER, true)->GetSize("lineup/a:b"), 0);
    EXPECT_TRUE(Storage::Exists(Storage::MEDIA_DATAFOLDER, "lineup/"));
    Storage::Delete(Storage::MEDIA_DATAFOLDER, "lineup/");
    EXPECT_FALSE(Storage::Exists(Storage::MEDIA_DATAFOLDER, "lineup/"));
    Storage closed = Storage::Open(Storage::MEDIA_DATAFOLDER, true).value();
    closed.Close();
    EXPECT_THROW(closed.Delete("tmp/lumistra-test"), InvalidOperationException); // not from the root of the disk
    EXPECT_FALSE(Storage::Open(0, true));
    EXPECT_FALSE(Storage::Open(5, true));
    for (const auto& [name, isShort] :
         {std::pair("12345678.123", true), {"1", true}, {"123456789", false}, {".a", false}, {"a.1234", false}}) {
        EXPECT_EQ(Storage::_filenameCheck(name), isShort) << name;
    }
}

} // namespace
} // namespace lumistra
