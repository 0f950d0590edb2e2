/*
 * Builds a small, repeatable game world for tests out of the global singletons AppData and
 * UserData. The constructor opens the packed resources, loads the tables, seeds the random numbers
 * and creates a town; after that shops, objects and people can be added. Towns and shops told as
 * text go through the packer and are then loaded from their packed form. Since the state is
 * global, a second TestWorld works on the same tables, town and clock and is no separate world.
 * Faults checks the links between shops, parties, people and objects that the other methods set
 * up.
 */
#include "tests/world/TestWorld.h"

#include "base/ByteArrayOutputStream.h"
#include "base/StringUtil.h"
#include "native/ZelunPlugin.h"
#include "native/desktop/DesktopPlugin.h"
#include "services/AssetReader.h"
#include "services/Encrypter.h"
#include "services/JarInflater.h"
#include "services/RecordStore.h"
#include "services/ScramblingKey.h"
#include "text/language/Language.h"
#include "tools/packer/DataTable.h"
#include "tools/packer/ShopMap.h"
#include "tools/packer/Source.h"
#include "tools/packer/TownMap.h"
#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/MyConfig.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/company/ItemTrade.h"
#include "world/person/Human.h"
#include "world/shop/Group.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/GuestData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownMapData.h"
#include "world/tables/TownTenantData.h"
#include "world/time/GameClock.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <algorithm>
#include <set>

namespace lumistra::test {

namespace {

constexpr int FIRST_FORM = 0, FIRST_TOWN = 0;

// Read from the source tree at the first call and kept for the rest of the process. The object is
// never deleted, so no destructor runs at exit while something else may still refer to it.
const packer::MapTables& Tables() {
    static const auto& tables = *new packer::MapTables(packer::DataTable::ReadAll(LUMISTRA_SOURCE "/content/text/tables"));
    return tables;
}

// Follows an order: configuration and key come first, then the language, which the plugin is
// initialised with, and the record store last, once reading is set up.
void OpenPackedFiles() {
    MyConfig::Apply();
    Encrypter::SetEncryptionKey(ScramblingKeyBytes());
    AssetReader::SetSecurity(true);
    Language::InitStaticFields();
    native::DesktopPlugin::Install({"lumistra"});
    ZelunPlugin::Init(Language::Get(), false);
    RecordStore::Setup();
    // A record's number is its position in RESOURCE_RECORD_NAMES, counted from 0, so reordering
    // that list changes which file a number opens.
    int record = 0;
    for (const char* name : GameConstants::RESOURCE_RECORD_NAMES)
        RecordStore::RegistResource(record++, std::string(name) + ".dat");
}

} // namespace

const char* const TestWorld::EXAMPLE_SHOP = R"(shop example
  tile B backyard
  tile S floor
  tile p pavement
  row BSSSp
  row BSSSp
  row BSSSp
  row ppppp
  door -1 4 right
  door 1 4 right
  door 4 2 down
  put register 6 3 0
  put rack 3 7 0
  put rack 5 7 0
  put staff_room 0 7 0
  people 0 0 0 1
  people 9 0 9 1
)";

TestWorld::TestWorld(int seed) {
    OpenPackedFiles();
    AppData& game = AppData::GetInstance();
    const RecordStore files = RecordStore::OpenRecordStore(GameConstants::RS_RESOURCE);
    game.tables.LoadTables(JarInflater(files.ReadSharedRecord(GameConstants::RSRES_XLS)));
    // Seeded after the tables are loaded and before the town is made, so whatever the town draws
    // already depends on the seed alone.
    RuleMath::random.SetSeed(seed);
    // New shops take the size of this list as their index, so the first shop after this gets index
    // 0.
    game.world.maps_.clear();
    UserData::GetInstance().Setting();
    MapTown::CreateMap(FIRST_TOWN);
    SetHour(10);
}

// Rows are stored under table and key joined by a colon, such as shelfData:rack. An unknown key
// throws, so a misspelt name ends the test instead of picking some row.
int TestWorld::RowOf(std::string_view table, std::string_view key) {
    const packer::RowNumbers& rows = Tables().numbers;
    const auto row = rows.find(std::string(table) + ":" + std::string(key));
    if (row == rows.end()) throw ArgumentException("there is no " + std::string(table) + ":" + std::string(key));
    return row->second;
}

// Rows are separated by single spaces, and each letter has to be one of the tiles declared here.
// "r.h k.P" gives the two lines "row r.h" and "row k.P", a town three tiles wide and two deep.
void TestWorld::MakeTown(const std::string& rows) {
    std::string source = "town test\n tile . plain\n tile r road_10\n tile h house_0\n tile k company_0\n tile f factory_0\n"
                         " tile v vacant\n tile P park\n tile l rail_y\n tile L rail_x\n tile S station_y\n tile T station_x\n";
    for (const std::string& row : util::StringUtil::Split(rows, " ")) source += " row " + row + "\n";
    std::vector<packer::SourceBlock> blocks = packer::ReadBlocks("test", source);
    // Accept and Text are called to read past the head of the block; their results are dropped.
    // The first access uses at, so a source without any block throws.
    blocks.at(0).head.Accept("town"), blocks[0].head.Text();
    AppData& game = AppData::GetInstance();
    // Emptied before the new map is loaded, since stores of the former town would otherwise stay
    // in the player's list without a tile.
    UserData::GetInstance().town.storeList_.Clear();
    game.world.mapTown_ = New<MapTown>();
    game.world.mapTown_->LoadMap(packer::TownMap(blocks[0], Tables()).Packed());
}

// Also sets the opening hours to 7 and 20, so a test that needs other hours must change them after
// this call. The clock is set, not run: nothing that happens at a change of hour is triggered
// here.
void TestWorld::SetHour(int hour) {
    constexpr int OPENS = 7, CLOSES = 20;
    auto& company = UserData::GetInstance().company.figures_;
    company.opens = OPENS;
    company.closes = CLOSES;
    GameClock::timeDay_disp_hour = hour;
    // The bounds belong to the later part of the day: 11 is still morning, 12 and 16 are noon, 17
    // is night. Hours after midnight count as morning.
    GameClock::nowTimeDay = hour < 12   ? GameClock::TIMEDAY_MONING
                            : hour < 17 ? GameClock::TIMEDAY_NOON
                                        : GameClock::TIMEDAY_NIGHT;
}

// In each step the world is updated before the clock moves, so an update sees the time that was
// set before it. A count of zero or less does nothing.
void TestWorld::Steps(int count) {
    while (count-- > 0) {
        UserData::GetInstance().Update();
        GameClock::Step();
    }
}

// --- Shops

// As the title and the town do it.
Map& TestWorld::StartGame() {
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
    game.save.NewGame(0, "Test");
    // While the starting points are handed out, extension is allowed and the two other switches
    // are off. Below they are turned round again, so the order of these blocks matters.
    TownTenantData::TOWNBUILD_EXTENSIONOK = true;
    TownTenantData::TOWNBUILD_PROCESS = TownTenantData::TOWNBUILD_RIVALAPPEAR = false;
    for (int months = game.tables.townMapData_[FIRST_TOWN].initBuildLoadNum_; months > 0; --months)
        player.town.DistributeTownPoint();
    TownTenantData::TOWNBUILD_EXTENSIONOK = false;
    TownTenantData::TOWNBUILD_PROCESS = TownTenantData::TOWNBUILD_RIVALAPPEAR = true;
    player.town.Reset_townWindowSee();
    // Extensions are worked out from the points distributed above, and the list of stores is
    // refreshed after them.
    player.town.UpdateTenantExtension();
    player.town.Update_storeList();

    game.tables.storeFormData_[FIRST_FORM].ChangeState(StoreFormData::STATE_FINDED);
    // Held by a Ref for the rest of the method, because the calls below take the shop in different
    // forms: pointer, reference and Ref.
    const Ref<Map> shop = ThisRef(&OpenNextShop(game.world.mapchipTown_.At(MapTown::MYSTORE_INIT_ADDRESS)));
    shop->store_->Update_townPoint(shop.Get());
    shop->store_->Update_popularGeneration();
    player.SetInitMapObjCommon(*shop);
    ItemTrade::ReceiveShopGoods();
    player.staff.SetInitClerk(shop);
    shop->store_->SetQuota(true);
    // Windows introduce the first guests.
    for (const Ref<GuestData>& kind : game.tables.guestData_)
        if (kind->state_ == GuestData::STATE_FINDED) kind->comeEventState_ = GuestData::COMEEVENT_STATE_NORMAL;
    return *shop;
}

// The index is taken before the list grows. With two shops open it is 2, the new slot makes the
// size 3, and CreateMap fills slot 2, which back() then returns.
Map& TestWorld::OpenNextShop(MapchipTown& tile) {
    AppData& game = AppData::GetInstance();
    StoreFormData& form = game.tables.storeFormData_[FIRST_FORM];
    const int size = StoreFormData::GetMapFileIndex(tile), index = static_cast<int>(game.world.maps_.size());
    // Has to come before SetStore below, which takes its store from this tile.
    TownTenantData::Build(tile.address_, game.tables.townTenantData_[form.mapTownTenant_.At(size)],
                          {.storeType = Store::TYPE_STORE_MY});
    game.world.maps_.emplace_back();
    Map::CreateMap(index, form, size);
    const Ref<Map> shop = game.world.maps_.back();
    shop->SetStore(tile.store_.Lock(), form);
    tile.map_ = shop;
    UserData::GetInstance().Update_storeNo();
    return *shop;
}

Map& TestWorld::OpenShop(const std::string& source) {
    std::vector<packer::SourceBlock> blocks = packer::ReadBlocks("test", source);
    blocks.at(0).head.Accept("shop"), blocks[0].head.Text();
    const std::string text = packer::ShopMap(blocks[0], Tables()).Packed();

    auto& maps = AppData::GetInstance().world.maps_;
    // The index must equal the place push_back gives the shop, so nothing may be added to the list
    // between these two lines.
    const Ref<Map> shop = New<Map>(static_cast<int>(maps.size()), 0);
    maps.push_back(shop);
    shop->Init();
    shop->LoadMap(text, AppData::GetInstance().tables.storeFormData_[FIRST_FORM]);
    return Bind(shop, FIRST_FORM);
}

// Differs from OpenShop in the source of the map only: CreateMap fills the slot from the packed
// files, and Bind gives both kinds their plot and store.
Map& TestWorld::OpenPackedShop(int form, int size) {
    auto& maps = AppData::GetInstance().world.maps_;
    const int index = static_cast<int>(maps.size());
    maps.emplace_back();
    Map::CreateMap(index, AppData::GetInstance().tables.storeFormData_[form], size);
    return Bind(maps.back(), form);
}

// Gives a shop its plot without building a tenant there, and links store, tile and shop with each
// other.
Map& TestWorld::Bind(const Ref<Map>& shop, int form) {
    constexpr int IN_A_ROW = 10;
    // Plots lie in rows of ten from the first address on. The shop with index 13 stands 3 to the
    // side and 1 further, as 13 % 10 is 3 and 13 / 10 is 1.
    const Tile place = MapTown::MYSTORE_INIT_ADDRESS + Tile{shop->mapIndex_ % IN_A_ROW, shop->mapIndex_ / IN_A_ROW};
    const Ref<Store> store = New<Store>(Store::TYPE_STORE_MY, place.x, place.y);
    // The tile's reference to the store is weak, so this list is what keeps the store alive after
    // the method returns.
    UserData::GetInstance().town.storeList_.AddElement(store);
    MapchipTown& tile = AppData::GetInstance().world.mapchipTown_.At(place);
    tile.store_ = store;
    tile.map_ = shop;
    shop->SetStore(store, AppData::GetInstance().tables.storeFormData_[form]);
    return *shop;
}

Ref<Shelf> TestWorld::Build(Map& shop, std::string_view key, HalfTile place, int direct) {
    const ShelfData& type = AppData::GetInstance().tables.shelfData_[RowOf("shelfData", key)];
    // Names for the two plain flags in the call below. Without building time the object can be
    // used at once.
    constexpr bool REFRESH = true, TAKES_TIME = false;
    return ShelfData::Build(shop, place.InTile(), place, type, direct, REFRESH, TAKES_TIME);
}

Bytes TestWorld::Saved(const Map& shop) {
    ByteArrayOutputStream stream;
    shop.Serialize(stream);
    return stream.ToByteArray();
}

// --- People

Ref<Human> TestWorld::AddHuman(Map& shop, HalfTile place, int charaType, int kind) {
    // Numbers are counted per TestWorld and not per shop, so people added to two shops of one
    // world never share one.
    const Ref<Human> human = New<Human>();
    human->Init(charaType, nextUid_++, kind, ThisRef(&shop));
    // Even somebody alone needs a party. The leader stands first in sub_, which Faults relies on.
    const Ref<Group> group = New<Group>();
    group->Init();
    group->uid_ = Group::GetGroupUniqueId(shop);
    group->leader_ = human;
    group->sub_ = {human};
    human->group_ = group;
    shop.groups_.AddElement(group);
    shop.humans_.AddElement(human);
    MoveTo(*human, place);
    return human;
}

// One position is kept in several units, and all of them are set together here. The old position
// equals the new one, so the move leaves no distance between the two.
void TestWorld::MoveTo(Human& human, HalfTile place) {
    human.pos_ = human.old_pos = Camera::ConvertAddress2ToGlobal_center(place);
    human.address2_ = place;
    human.address_ = place.InTile();
    human.screen_pos_ = Camera::ConvertGlobalToScreen(human.pos_);
}

Ref<Human> TestWorld::AddGuest(Map& shop, HalfTile place, int kind) {
    // -1 stands for the first row of guests. Once a row is found kind is no longer -1, so later
    // rows leave it alone; with no such row it stays -1.
    if (kind == -1)
        for (const Ref<GuestData>& row : AppData::GetInstance().tables.guestData_)
            if (kind == -1 && row->GuestColumns::charaType_ == GuestData::CHARATYPE_GUEST) kind = row->id_;
    return AddHuman(shop, place, GuestData::CHARATYPE_GUEST, kind);
}

// The person is set up as a guest and only then turned into a passer, so the kind is a row of
// guests here too.
Ref<Human> TestWorld::AddPasser(Map& shop, HalfTile place) {
    const Ref<Human> human = AddGuest(shop, place);
    human->charaType_ = GuestData::CHARATYPE_PASSER;
    return human;
}

// Staff have two sides, a record in the player's list and a person in the shop. The record is
// filed and tied to the shop first, then the person gets it.
Ref<Human> TestWorld::AddClerk(Map& shop, HalfTile place) {
    UserData& player = UserData::GetInstance();
    const Ref<GuestData> model = GuestData::GetEmployClerkData(GuestData::CATEGORY_PARTTIMEJOB);
    const Ref<GuestData> record = GuestData::CreateClerkData(*model, GuestData::AS_MODEL, GuestData::AT_LEVEL_1);
    player.staff.clerkDataList_.AddElement(record);
    record->map_ = ThisRef(&shop);
    shop.SetClerkData(record);
    const Ref<Human> human = AddHuman(shop, place, GuestData::CHARATYPE_CLERK, -1);
    human->clerkData_ = record;
    // Comes after clerkData_ is set, so that the shop's list of staff agrees with the people in
    // it. Faults compares the two.
    shop.RefreshClerkList();
    return human;
}

// --- What must always hold

std::vector<std::string> TestWorld::Faults() {
    // Faults are collected instead of stopping at the first, and an empty result means that all
    // links hold.
    std::vector<std::string> faults;
    const auto expect = [&](bool isSound, const std::string& text) {
        if (!isSound) faults.push_back(text);
    };
    for (const Ref<Map>& map : AppData::GetInstance().world.maps_) {
        const std::string shop = "shop " + std::to_string(map->mapIndex_) + ": ";
        expect(map->store_ && map->store_->type_ == Store::TYPE_STORE_MY, shop + "it has no plot");
        // Fresh sets for each shop: a number may occur in two shops, but not twice among the
        // people or the objects of one.
        std::set<int> people, objects;
        for (const Ref<Human>& human : map->humans_) {
            const std::string name = shop + "person " + std::to_string(human->uid_) + " ";
            expect(people.insert(human->uid_).second, name + "is there twice");
            expect(human->map_ == map.Get(), name + "is elsewhere");
            const Ref<Group>& group = human->group_;
            expect(group != nullptr, name + "has no party");
            // The checks below follow the party, so they are left out for somebody without one.
            if (!group) continue;
            // A negative place turns into a huge number here and fails the comparison with the
            // size, so it needs no check of its own.
            const auto place = static_cast<std::size_t>(human->groupOlder_);
            expect(place < group->sub_.size() && group->sub_[place] == human.Get(), name + "is not where its party says");
            expect(!group->sub_.empty() && group->leader_ == group->sub_[0], name + "has a leader of another party");
            const bool isListed =
                std::ranges::any_of(map->clerkList_.Elements(), [&](const auto& clerk) { return clerk == human.Get(); });
            // Works both ways: staff missing from the list are a fault, and so is somebody listed
            // without a record.
            expect(isListed == (human->clerkData_ != nullptr), name + "and the list of staff differ");
        }
        for (const Ref<Shelf>& shelf : map->shelfList_) {
            const std::string name = shop + "object " + std::to_string(shelf->uid_) + " ";
            expect(objects.insert(shelf->uid_).second, name + "is there twice");
            // Needs the set filled by the loop over people above. A user who no longer exists
            // counts as a fault as well as one who is not in this shop.
            for (const Weak<Human>& player : shelf->userList_)
                expect(player && people.contains(player->uid_), name + "is used by somebody who left");
            if (shelf->clerkRoomData_) expect(shelf->clerkRoomData_->clerkRoom_ == shelf.Get(), name + "and its occupant differ");
        }
        for (const Weak<Human>& clerk : map->clerkList_) expect(!!clerk, shop + "staff who left are listed");
    }
    return faults;
}

} // namespace lumistra::test
