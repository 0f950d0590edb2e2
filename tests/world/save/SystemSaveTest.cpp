/*
 * Checks that the settings record keeps its layout and loads whatever its age or state. Each test
 * starts with default settings and an empty record store in a folder of its own. Records are then
 * written straight to the store, shorter, longer, empty or cut off, and LoadSystem has to bring
 * them to the present length or fall back to defaults. Its result tells whether there was a record
 * with content, not whether it could be read.
 */
#include "world/save/SystemSave.h"

#include "base/BigEndian.h"
#include "services/Property.h"
#include "services/RecordStore.h"
#include "services/ScramblingKey.h"
#include "tests/support/DataFolder.h"
#include "text/language/Language.h"
#include "world/GameConstants.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

class SystemSaveTest : public testing::Test {
protected:
    SystemSaveTest() {
        Language::InitStaticFields();
        Encrypter::SetEncryptionKey(ScramblingKeyBytes());
        RecordStore::SetPreferenceMode(true);
        RecordStore::Setup();
        save.InitSystemSaveData();
    }

    test::DataFolder folder;
    SystemSave save;
};

TEST_F(SystemSaveTest, ANewOneHasItsSize) {
    const Bytes record = save.sysSave_->ToByteArray();
    EXPECT_EQ(record.Length(), 484);
    // Numbers are stored as four bytes, highest first, so the two checks here pin their places in
    // the record.
    EXPECT_EQ(big_endian::Load<std::int32_t>(&record[80]), Language::Japanese() ? 0 : 1); // the currency
    EXPECT_EQ(big_endian::Load<std::int32_t>(&record[20]), GameConstants::APPLI_VERSION);
}

TEST_F(SystemSaveTest, OlderAndNewerOnesLoad) {
    for (const int ints : {20, 40}) {
        Property stored;
        stored.ints = Array<std::int32_t>(ints);
        (*stored.ints)[SystemSave::SYSSAVEI_BGM_LEVEL] = 2;
        RecordStore::WriteRecord(GameConstants::RS_SYSTEM, GameConstants::RSSYS_SYSSAVE, stored.ToByteArray());
        ASSERT_TRUE(save.LoadSystem());
        // Both lengths end up as the present one: missing numbers are filled in, surplus ones
        // dropped.
        EXPECT_EQ(save.sysSave_->ints->Length(), SystemSave::SYSSAVEI_END);
        EXPECT_EQ(save.Int(SystemSave::SYSSAVEI_BGM_LEVEL), 2);
        EXPECT_EQ(save.Int(SystemSave::SYSSAVEI_FIRST_BOOT), 0);
        // For the short record loading must set this to 1, while the long one keeps its 0.
        EXPECT_EQ(save.Int(SystemSave::SYSSAVEI_REVIEWED), ints == 20 ? 1 : 0);
    }
}

TEST_F(SystemSaveTest, ADamagedOneGivesTheDefaultsAndAnEmptyOneIsAFirstStart) {
    EXPECT_FALSE(save.LoadSystem());
    RecordStore::OpenRecordStore(GameConstants::RS_SYSTEM).AddRecord();
    // A record that exists but has no bytes counts as no settings, just like no record at all.
    EXPECT_FALSE(save.LoadSystem());

    save.Int(SystemSave::SYSSAVEI_BGM_LEVEL) = 1;
    const Bytes record = save.sysSave_->ToByteArray();
    // The first 100 of 484 bytes: enough to be found, too few to be read.
    const Bytes half(std::span<const std::uint8_t>(record).first(100));
    RecordStore::WriteRecord(GameConstants::RS_SYSTEM, GameConstants::RSSYS_SYSSAVE, half);
    EXPECT_TRUE(save.LoadSystem());
    // The default, and not the 1 set above, so nothing of the earlier settings remains in memory.
    EXPECT_EQ(save.Int(SystemSave::SYSSAVEI_BGM_LEVEL), 5);
}

TEST_F(SystemSaveTest, SummariesOfSavedGamesHaveTheirPlaces) {
    // These places are part of the stored form. If one moved, the title would show the wrong text
    // for games already saved.
    EXPECT_EQ(SystemSave::SaveDateSlot(1, true), 9);
    EXPECT_EQ(SystemSave::SaveNameSlot(1, true), 7);
    EXPECT_EQ(SystemSave::SaveMoneySlot(0, true), 8);
    EXPECT_EQ(SystemSave::SaveMoneySlot(1, false), 5);
}

} // namespace
} // namespace lumistra
