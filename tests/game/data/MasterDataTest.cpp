// The tables as the program reads and saves them.

#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "game/data/EventData.h"
#include "game/data/GoodsData.h"
#include "game/data/GuestData.h"
#include "game/data/ItemData.h"
#include "game/data/PolicyData.h"
#include "game/data/ShelfData.h"
#include "game/data/TownTenantData.h"
#include "game/data/TrophyData.h"
#include "game/main/AppData.h"
#include "services/JarInflater.h"
#include "services/RecordStore.h"
#include "services/ServiceHooks.h"
#include "tests/game/TestWorld.h"
#include "text/language/Language.h"

#include <gtest/gtest.h>

#include <cstdio>

namespace lumistra::test {
namespace {

// Writes the record as it is saved and spells each byte with two digits, so that a failure shows
// which field has moved.
std::string Hex(const auto& record) {
    ByteArrayOutputStream stream;
    record.Serialize(stream);
    std::string hex;
    // Two digits and the zero that snprintf puts at the end.
    char digits[3];
    for (const std::uint8_t byte : stream.ToByteArray()) std::snprintf(digits, sizeof digits, "%02x", byte), hex += digits;
    return hex;
}

TEST(MasterData, KeepsItsRowsWhenItIsReadAgainInAnotherLanguage) {
    TestWorld world;
    AppData& app = AppData::GetInstance();
    // The addresses are kept to see that the rows stay where they are, while the explanation is
    // copied, since the row's own text is about to change.
    const PolicyData* const policy = &app.policyData_[0];
    const GuestData* const hero = app.guestData_[0].Get();
    const std::string explanation = policy->explain2_;
    int read = 0;
    // Set before the language is chosen, so that the resources opened below come from its folders.
    serviceHooks.languageFolders = &Language::GetResourceFolders;
    ASSERT_TRUE(Language::SetLanguagePack(Language::ZELUN_ENGLISH));
    const RecordStore files = RecordStore::OpenRecordStore(AppData::RS_RESOURCE);
    // The callback comes once for each table, which is how the test knows that all were read.
    app.LoadTables(JarInflater(files.ReadSharedRecord(AppData::RSRES_XLS)), [&] { ++read; });
    EXPECT_EQ(read, AppData::TABLES);
    EXPECT_EQ(&app.policyData_[0], policy);
    EXPECT_EQ(app.guestData_[0].Get(), hero);
    EXPECT_NE(policy->explain2_, explanation);
    // A second reading has to replace the script; if it were added to the old one, there would be
    // two commands here.
    EXPECT_EQ(app.eventData_[AppData::EVENT_RETURN_STATEMAIN]->execsScript_, (Script{{EventData::SCR_RETURN_MAINSTATE}}));
}

// Saved games of all players depend on these bytes.
TEST(MasterData, SavesTheStateOfItsRowsToTheByte) {
    // Each line of the expected text is one or more fields in the order they are written, highest
    // byte first: exp_ 100 is 00000064. Fields that the test does not set are there with their
    // defaults, so a changed default breaks the test as well.
    ItemData item;
    item.ChangeState(ItemData::STATE_FINDED);
    // Set after ChangeState, so that the byte does not depend on what the change of state does to
    // it.
    item.new_ = false;
    item.haveNum_ = 3, item.restNum_ = 1, item.exp_ = 100;
    EXPECT_EQ(Hex(item), "0001"
                         "00"
                         "0003"
                         "0001"
                         "0001"
                         "00000064"
                         "0000000000000000");

    GoodsData goods;
    // 300 is 0x12c and takes four bytes, while the three research values take two each.
    goods.state_ = 2, goods.haveNum_ = 5, goods.lv_ = 7, goods.exp_ = 300, goods.researchParamUp_ = {1, 2, 3};
    EXPECT_EQ(Hex(goods), "0002"
                          "00"
                          "0005"
                          "0007"
                          "0000012c"
                          "00"
                          "01"
                          "00"
                          "000100020003"
                          "00");

    ShelfData shelf;
    shelf.state_ = 2, shelf.stateCnt_ = 9, shelf.guestUseNum_ = 4, shelf.isNewSet_ = true, shelf.haveNum_ = 1;
    EXPECT_EQ(Hex(shelf), "0002"
                          "00000009"
                          "00"
                          "0001"
                          "00000004"
                          "01"
                          "0001");

    TownTenantData tenant;
    // The 000a among the bytes is a field left at its default of ten.
    tenant.state_ = 1, tenant.haveNum_ = 2, tenant.buildNum_ = 3, tenant.gameFlag_ = 1;
    EXPECT_EQ(Hex(tenant), "0001"
                           "00"
                           "000a"
                           "0002"
                           "0003"
                           "00000001");

    PolicyData policy;
    // 24 hours are saved as 0018.
    policy.state_ = 3, policy.hourCnt_ = 24, policy.actCnt_ = 1;
    EXPECT_EQ(Hex(policy), "0003"
                           "00"
                           "0018"
                           "00"
                           "0001"
                           "0000"
                           "00");

    TrophyData trophy;
    // The index takes four bytes but the months of waiting only two; swapping the widths would
    // keep the length and still spoil the saved games.
    trophy.state_ = 2, trophy.termIndex_ = 4, trophy.achiveMonthWait_ = 6;
    EXPECT_EQ(Hex(trophy), "0002"
                           "00"
                           "00000004"
                           "0006"
                           "00");
}

TEST(MasterData, SavesStaffWithAllThatTheyAre) {
    TestWorld world;
    const Ref<GuestData> clerk = GuestData::CreateClerkData(*AppData::GetInstance().guestData_[0], false, true);
    // Values unlike the defaults, among them a name beyond ASCII and single places inside arrays,
    // so that a field lost on the way shows.
    clerk->name1_ = "姫川", clerk->satisfaction_ = 37, clerk->workPolicyCnt_[2].At(1) = 12, clerk->equip_[1] = 4;
    const std::string saved = Hex(*clerk);

    ByteArrayOutputStream stream;
    clerk->Serialize(stream);
    ByteArrayInputStream back(stream.ToByteArray());
    GuestData loaded;
    loaded.Deserialize(back);
    // Saving the loaded clerk again compares every saved field at once. A field that is never
    // saved would not show in it, so two are also looked at directly.
    EXPECT_EQ(Hex(loaded), saved);
    EXPECT_EQ(loaded.name1_, "姫川");
    EXPECT_EQ(loaded.workPolicyCnt_[2].At(1), 12);
    // Reading must use up exactly what was written, or whatever follows a clerk in a saved game
    // would be read from the wrong place.
    EXPECT_EQ(back.Available(), 0);
}

} // namespace
} // namespace lumistra::test
