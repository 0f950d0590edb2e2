// The tables as the program reads and saves them.

#include "EventIds.h"
#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "services/JarInflater.h"
#include "services/RecordStore.h"
#include "services/ServiceHooks.h"
#include "tests/world/TestWorld.h"
#include "text/language/Language.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/tables/ContestData.h"
#include "world/tables/EventData.h"
#include "world/tables/GoodsCombiData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GrowTypeData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/LayoutData.h"
#include "world/tables/MaterialData.h"
#include "world/tables/OpeningHoursData.h"
#include "world/tables/PolicyData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownMapData.h"
#include "world/tables/TownTenantData.h"
#include "world/tables/TownTenantDataCategory.h"
#include "world/tables/TrophyData.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <set>

namespace lumistra::test {
namespace {

Bytes Saved(const auto& record) {
    ByteArrayOutputStream stream;
    record.Serialize(stream);
    return stream.ToByteArray();
}
// Two lower-case digits for each byte, with the leading zero kept, so 10 becomes 0a. The buffer
// has room for both digits and the closing zero that snprintf writes.
std::string Hex(const auto& record) {
    std::string hex;
    char digits[3];
    for (const std::uint8_t byte : Saved(record)) std::snprintf(digits, sizeof digits, "%02x", byte), hex += digits;
    return hex;
}

// There are two ways to a material: its row is marked with FLAG_INIT, or a step of an event's
// script brings it, with the id as the step's second number. Both are gathered before the first
// dish is checked.
TEST(MasterData, BringsEveryMaterialThatADishTakes) {
    const TestWorld world;
    const AppData& game = AppData::GetInstance();
    std::set<int> materials;
    for (const MaterialData& material : game.tables.materialData_)
        if (material.Check(MaterialData::FLAG_INIT)) materials.insert(material.id_);
    for (const Ref<EventData>& event : game.tables.eventData_)
        for (const ScriptLine& step : event->execsScript_)
            if (step[0] == EventData::SCR_DISCOVER_MATERIAL) materials.insert(step[1]);
    for (const GoodsData& goods : game.tables.goodsData_)
        for (const int material : goods.material_data_) EXPECT_TRUE(materials.contains(material)) << goods.name_;
}

TEST(MasterData, KeepsItsRowsWhenItIsReadAgainInAnotherLanguage) {
    TestWorld world;
    AppData& game = AppData::GetInstance();
    // Addresses taken before the second read. If LoadTables replaced the rows instead of refilling
    // them, pointers kept from before would no longer lead to the current rows.
    const PolicyData* const policy = &game.tables.policyData_[0];
    const GuestData* const hero = game.tables.guestData_[0].Get();
    const std::string explanation = policy->explain2_;
    int read = 0;
    serviceHooks.languageFolders = &Language::GetResourceFolders;
    ASSERT_TRUE(Language::SetLanguagePack(Language::ZELUN_ENGLISH));
    const RecordStore files = RecordStore::OpenRecordStore(GameConstants::RS_RESOURCE);
    game.tables.LoadTables(JarInflater(files.ReadSharedRecord(GameConstants::RSRES_XLS)), [&] { ++read; });
    EXPECT_EQ(read, MasterData::TABLES);
    EXPECT_EQ(&game.tables.policyData_[0], policy);
    EXPECT_EQ(game.tables.guestData_[0].Get(), hero);
    EXPECT_NE(policy->explain2_, explanation);
    // A read that appended to the old script instead of replacing it would leave the step here
    // twice.
    EXPECT_EQ(game.tables.eventData_[EventIds::EVENT_RETURN_STATEMAIN]->execsScript_,
              (Script{{EventData::SCR_RETURN_MAINSTATE}}));
}

TEST(EventData, RefusesAStepThatLacksANumber) {
    // An ampersand ends a step and commas part its numbers, so the text after the last ampersand,
    // though empty, counts as a step of its own.
    EXPECT_EQ(EventData::ReadScript("1,2&"), (Script{{1, 2}, {}}));
    EXPECT_THROW(EventData::ReadScript("1,,2"), FormatException);
}

// --- Saved games of all players depend on these bytes.

// A record with some of its fields set writes these bytes, and comes back from them.
template <class Record>
void ExpectSaved(std::string_view bytes, auto set) {
    // The bytes are read back into a second, fresh record, which is then written again. A field
    // that Deserialize skips keeps its default there and changes the bytes, as long as the test
    // sets it to something other than the default.
    Record record, loaded;
    set(record);
    // The spaces just part the fields for the reader and do not belong to the record.
    std::string expected(bytes);
    std::erase(expected, ' ');
    EXPECT_EQ(Hex(record), expected);
    ByteArrayInputStream saved(Saved(record));
    loaded.Deserialize(saved);
    EXPECT_EQ(Hex(loaded), expected);
}

TEST(MasterData, SavesTheStateOfItsRowsToTheByte) {
    // Numbers stand with the highest byte first, in two or four bytes: 3 is 0003 and 100 is
    // 00000064. One of the two 0001 after the 3 is not set by the lambda but is a default of a
    // fresh item.
    ExpectSaved<ItemData>("0001 00 0003 0001 0001 00000064 0000000000000000", [](ItemData& item) {
        item.ChangeState(ItemData::STATE_FINDED);
        item.new_ = false;
        item.haveNum_ = 3, item.restNum_ = 1, item.exp_ = 100;
    });
    ExpectSaved<GoodsData>("0002 00 0005 0007 0000012c 00 01 00 000100020003 00", [](GoodsData& goods) {
        goods.state_ = 2, goods.haveNum_ = 5, goods.lv_ = 7, goods.exp_ = 300, goods.researchParamUp_ = {1, 2, 3};
    });
    ExpectSaved<GoodsCombiData>("0001 00000009 01",
                                [](GoodsCombiData& recipe) { recipe.state_ = 1, recipe.stateCnt_ = 9, recipe.new_ = true; });
    ExpectSaved<ShelfData>("0002 00000009 00 0001 00000004 01 0001", [](ShelfData& shelf) {
        shelf.state_ = 2, shelf.stateCnt_ = 9, shelf.guestUseNum_ = 4, shelf.isNewSet_ = true, shelf.haveNum_ = 1;
    });
    // The 000a is a default of 10 that the lambda leaves alone, so a changed default shows up here
    // as well.
    ExpectSaved<TownTenantData>("0001 00 000a 0002 0003 00000001", [](TownTenantData& tenant) {
        tenant.state_ = 1, tenant.haveNum_ = 2, tenant.buildNum_ = 3, tenant.gameFlag_ = 1;
    });
    // A negative demand is kept as a 16-bit two's complement: -2 becomes fffe.
    ExpectSaved<TownTenantDataCategory>("0001 01 fffe 0003 0004 0005", [](TownTenantDataCategory& category) {
        category.state_ = 1, category.new_ = true, category.buildDemand_ = -2;
        category.buildPlanNum_ = 3, category.buildNum_ = 4, category.buildLimitLv_ = 5;
    });
    ExpectSaved<PolicyData>("0003 00 0018 00 0001 0000 00",
                            [](PolicyData& policy) { policy.state_ = 3, policy.hourCnt_ = 24, policy.actCnt_ = 1; });
    ExpectSaved<TrophyData>("0002 00 00000004 0006 00",
                            [](TrophyData& trophy) { trophy.state_ = 2, trophy.termIndex_ = 4, trophy.achiveMonthWait_ = 6; });
    // 50000 is more than a signed 16-bit number holds, so this value shows that the prize takes
    // four bytes.
    ExpectSaved<ContestData>("0001 01 0002 0000c350", [](ContestData& contest) {
        contest.state_ = 1, contest.new_ = true, contest.nextPrizeType_ = 2, contest.nextPrizeValue_ = 50000;
    });
    ExpectSaved<TownMapData>("0001 00 01", [](TownMapData& town) { town.state_ = 1, town.isGameStart = true; });
    const auto find = [](auto& row) { row.state_ = 1, row.new_ = true; };
    ExpectSaved<GrowTypeData>("0001 01", find);
    ExpectSaved<LayoutData>("0001 01", find);
    ExpectSaved<MaterialData>("0001 01", find);
    ExpectSaved<OpeningHoursData>("0001 01", find);
    ExpectSaved<StoreFormData>("0001 01", find);
}

TEST(MasterData, SavesGuestsAndStaffToTheByte) {
    // Guests and staff both write these fields. The values rise from 1, so two swapped fields
    // would show in the bytes.
    const auto live = [](GuestData& person) {
        person.flag_ = 1, person.state_ = 2, person.stateCnt_ = 3, person.uid_ = 4;
        person.lv_ = 5, person.exp_ = 6, person.expTotal_ = 7;
    };
    ExpectSaved<GuestData>("00000001 0002 00000003 00 0000"               // found, a guest
                           "00000004 0005 00000006 0000000000000007 ffff" // level and experience, in no shop
                           "00000008 00000009 0001 0002",                 // the way to an invitation
                           [&](GuestData& guest) {
                               live(guest);
                               guest.guestParam_[GuestData::GUESTP_COMESTORENUM] = 8, guest.inviteExp_ = 9;
                               guest.comeEventState_ = 1, guest.satisfyEventLv_ = 2;
                           });
    // Staff bring the columns of their model along. Lists stand behind their lengths.
    ExpectSaved<GuestData>(
        "00000001 0002 00000003 00 0001"
        "00000003 e5a7ab 00000001 41"                  // names
        "0001 0002 0001 0003 0001 0004"                // looks, generation, class, rank
        "0001 0005 00000006 0001 0007 0001 00000008"   // the places and the purse of a guest like this
        "00000009 0000000a 0000000b 0001 000c"         // advertised, invited, charmed
        "000d 000e 000f 0001 ffff 0002"                // favourite shop, speeds, company
        "0003 0004 0001 0005 0001 0006 0001 0007 0008" // stars, growth, parameters, recovery, bonuses
        "0001 0009 0001 000a 000b"                     // ways of working, equipment
        "0001 0002 00000004 00000005 0000"             // one script of one step, and an empty one
        "00000004 0005 00000006 0000000000000007 ffff ffff"
        "00000001 00000000 00000000 00000000 00000000" // parameters, their growth and bonuses
        "00000000 00000002 00000000 00000000 00000000"
        "00000000 00000000 00000003 00000000 00000000 00000004"
        "0001 0000 0000 0000 0000" // what they do first, and how often they did it
        "00000002 00000000 00000000"
        "000000000000000000000000"
        "000000000000000000000000"
        "000000000000000000000000"
        "000000000000000000000000"
        "0005 0000 0000 0000 0000 00000006 00000007 0008" // equipment, strength, merits, satisfaction
        "00000009 00000000 00000000 00000000 00000000 00000000 00000000"
        "0000000a 00000000 00000000 000b 0000 000c ffff 0000000d",
        [&](GuestData& clerk) {
            live(clerk);
            // The kind stands near the front as 0001 and comes before the columns of the model.
            // Those are present for staff and absent for a guest, so a reader must know the kind
            // to find uid_ at the right place.
            clerk.charaType_ = GuestData::CHARATYPE_CLERK;
            // The length counts UTF-8 bytes and not characters: the one kanji takes three, which
            // gives 00000003 e5a7ab, and the letter A gives 00000001 41.
            clerk.name1_ = "姫", clerk.name2_ = "A";
            clerk.faceImg_ = 1, clerk.bodyImg_ = 2, clerk.gender_ = 1, clerk.generation_ = 3;
            clerk.clerkCategory_ = 1, clerk.rankId_ = 4;
            // A list of one element is written as 0001 and the element, so {5} gives 0001 0005,
            // while the plain number 6 is 00000006 with no length before it.
            clerk.appearTermCategoryP_ = {5}, clerk.appearTermPCustomer_ = 6, clerk.appearKindW_ = {7}, clerk.wallet_ = {8};
            clerk.advertiseCost_ = 9, clerk.inviteExpMax_ = 10, clerk.inviteExpMax2_ = 11, clerk.noteChargeRate_ = {12};
            clerk.favorStoreForm_ = 13, clerk.walkSpeed_ = 14, clerk.walkRunRate_ = 15;
            clerk.groupStructure_ = ZippedPairs{Array<IntPair>{{-1, 2}}};
            clerk.starNum_ = 3, clerk.xlsInitGrowType_ = 4;
            clerk.xlsInitParam_ = {5}, clerk.xlsRBPhysicalRecover_ = {6}, clerk.xlsInitBonusP_ = {7};
            clerk.xlsInitBonusPElse_ = 8, clerk.xlsInitWorkPolicy_ = {9}, clerk.xlsInitEquip_ = {10}, clerk.xlsInitEquipNum_ = 11;
            // One step of two numbers: 0001 for the steps, 0002 for the numbers, then 4 and 5 in
            // four bytes each.
            clerk.execsScript1_ = {{4, 5}};
            // Arrays of fixed size carry no length. One slot is set in each, and its place in the
            // row of five shows the index: PARAM_PHYSICAL first, PARAM_SPEED second, PARAM_DEFT
            // third.
            clerk.param_[GuestData::PARAM_PHYSICAL] = 1, clerk.lvUpAddP_[GuestData::PARAM_SPEED] = 2;
            clerk.bonusP_[GuestData::PARAM_DEFT] = 3, clerk.bonusPElse_ = 4;
            clerk.workPolicy_[GuestData::CLERKW_CUSTOMER] = 1;
            // Five kinds of work with three numbers of four bytes each; the 2 is the first number
            // of the first kind, and four rows of twelve zero bytes follow.
            clerk.workPolicyCnt_[GuestData::CLERKW_CUSTOMER] = {2, 0, 0};
            clerk.equip_ = {5, 0, 0, 0, 0}, clerk.nowPhysical_ = 6, clerk.achieveFlag_ = 7, clerk.satisfaction_ = 8;
            clerk.career_.months = 9, clerk.leave_.state = 10, clerk.teamWork_.mapIndex = 11;
            // The ffff between the 12 and the 13 is not set here; it is a default of -1.
            clerk.growType_ = 12, clerk.clerkAuraCnt_ = 13;
        });
}

} // namespace
} // namespace lumistra::test
