// The sections of a saved game: how each kind of object is written and read, and in which order.

#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "core/Finally.h"
#include "online/ZelunBase.h"
#include "services/Config.h"
#include "services/Log.h"
#include "services/Property.h"
#include "services/StreamUtil.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/events/DelayEvent.h"
#include "world/save/SaveRecords.h"
#include "world/shop/Map.h"
#include "world/tables/ContestData.h"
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
#include "world/time/GameClock.h"
#include "world/town/MapTown.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

#include <utility>

namespace lumistra {

namespace {

// --- How each kind of object is written and read

void WriteDelayEvents(AppData& game, OutputStream& stream) {
    StreamUtil::WriteInt(stream, static_cast<int>(game.events.delayEvents_.size()));
    for (const DelayEvent& event : game.events.delayEvents_) event.Serialize(stream);
}
void ReadDelayEvents(AppData& game, InputStream& stream) {
    game.events.delayEvents_.clear();
    for (int count = StreamUtil::ReadInt(stream); count > 0; --count) game.events.delayEvents_.emplace_back().Deserialize(stream);
}

void WriteShops(AppData& game, OutputStream& stream) {
    StreamUtil::WriteShort(stream, static_cast<int>(game.world.maps_.size()));
    for (const Ref<Map>& map : game.world.maps_) {
        StreamUtil::WriteShort(stream, map->mapIndex_);
        StreamUtil::WriteShort(stream, map->store_->figures_.form);
        StreamUtil::WriteShort(stream, map->mapDataIndex_);
    }
    for (const Ref<Map>& map : game.world.maps_) map->Serialize(stream);
}
// While a shop is made it is the one that is played: whoever asks for the present shop means it.
void ReadShops(AppData& game, InputStream& stream) {
    struct Head {
        int storeForm, mapFile;
    };
    std::vector<Head> heads(StreamUtil::ReadUnsignedShort(stream));
    for (Head& head : heads) {
        StreamUtil::ReadShort(stream); // the old index: shops are numbered in their order
        head.storeForm = StreamUtil::ReadShort(stream);
        head.mapFile = StreamUtil::ReadShort(stream);
    }
    game.world.maps_.clear();
    int& now = UserData::GetInstance().camera.nowMapIndex_;
    const Changed keep(now, 0);
    for (const Head& head : heads) {
        game.world.maps_.emplace_back(); // one by one: goods that a new shop brings are told to all that there are
        Map::CreateMap(now, game.tables.storeFormData_[head.storeForm], head.mapFile);
        game.world.GetNowMap()->Deserialize(stream);
        ++now;
    }
}

void WriteTown(AppData& game, OutputStream& stream) {
    StreamUtil::WriteShort(stream, UserData::GetInstance().mayor.GetTownMapData().id_);
    game.world.mapTown_->Serialize(stream);
}
void ReadTown(AppData& game, InputStream& stream) {
    MapTown::CreateMap(StreamUtil::ReadShort(stream));
    game.world.mapTown_->Deserialize(stream);
}
void WriteTownTiles(AppData& game, OutputStream& stream) {
    for (const MapchipTown& tile : game.world.mapchipTown_) tile.Serialize(stream);
}
void ReadTownTiles(AppData& game, InputStream& stream) {
    for (MapchipTown& tile : game.world.mapchipTown_) tile.Deserialize(stream);
}

// All rows of a table, one behind the other without a count: the table itself says how many there are. Those that a game does not
// have, since they were added later, are as in a new one.
template <auto Table>
void WriteRows(AppData& game, OutputStream& stream) {
    for (const auto& row : game.tables.*Table) RowOf(row).Serialize(stream);
}
template <auto Table>
void ReadRows(AppData& game, InputStream& stream) {
    for (auto& entry : game.tables.*Table) {
        auto& row = RowOf(entry);
        if constexpr (requires { row.NewGame(); })
            if (!stream.HasMore()) {
                row.NewGame();
                continue;
            }
        row.Deserialize(stream);
    }
}

void WriteStaff(AppData&, OutputStream& stream) {
    const auto& staff = UserData::GetInstance().staff.clerkDataList_;
    StreamUtil::WriteInt(stream, staff.Size());
    for (const Ref<GuestData>& clerk : staff) clerk->Serialize(stream);
}
void ReadStaff(AppData& game, InputStream& stream) {
    auto& staff = UserData::GetInstance().staff.clerkDataList_;
    staff.Clear();
    for (int count = StreamUtil::ReadInt(stream); count > 0; --count) {
        const Ref<GuestData> clerk = New<GuestData>();
        clerk->Copy_xlsData(*game.tables.guestData_[0]);
        clerk->Init();
        clerk->Deserialize(stream);
        staff.Add(clerk);
    }
}

// --- The sections, in the order in which they are written and read. Shops come before the tables: making one marks its goods and
// objects as found, which the rows of the tables then put right.

struct Section {
    GameSave::SaveBlock block;
    int saveLine; // when it is done; a number that the support knows
    void (*write)(AppData& game, OutputStream& stream);
    void (*read)(AppData& game, InputStream& stream);
};
template <auto Table>
constexpr Section Rows(GameSave::SaveBlock block, int saveLine) {
    return {block, saveLine, WriteRows<Table>, ReadRows<Table>};
}

constexpr Section SECTIONS[] = {
    {GameSave::SAVEB_DELAY_EVENTS, 4, WriteDelayEvents, ReadDelayEvents},
    {GameSave::SAVEB_MAP, 24, WriteShops, ReadShops},
    {GameSave::SAVEB_MAPTOWN, 26, WriteTown, ReadTown},
    {GameSave::SAVEB_MAPCHIPTOWN, 25, WriteTownTiles, ReadTownTiles},
    Rows<&MasterData::contestData_>(GameSave::SAVEB_CONTESTDATA, 5),
    Rows<&MasterData::goodsCombiData_>(GameSave::SAVEB_GOODSCOMBIDATA, 7),
    Rows<&MasterData::goodsData_>(GameSave::SAVEB_GOODSDATA, 8),
    Rows<&MasterData::growTypeData_>(GameSave::SAVEB_GROWTYPEDATA, 9),
    Rows<&MasterData::guestData_>(GameSave::SAVEB_GUESTDATA, 10),
    {GameSave::SAVEB_CLERKDATA, 11, WriteStaff, ReadStaff},
    Rows<&MasterData::itemData_>(GameSave::SAVEB_ITEMDATA, 12),
    Rows<&MasterData::layoutData_>(GameSave::SAVEB_LAYOUTDATA, 13),
    Rows<&MasterData::materialData_>(GameSave::SAVEB_MATERIALDATA, 14),
    Rows<&MasterData::openingHoursData_>(GameSave::SAVEB_OPENINGHOURSDATA, 15),
    Rows<&MasterData::policyData_>(GameSave::SAVEB_POLICYDATA, 16),
    Rows<&MasterData::shelfData_>(GameSave::SAVEB_SHELFDATA, 17),
    Rows<&MasterData::storeFormData_>(GameSave::SAVEB_STOREFORMDATA, 18),
    Rows<&MasterData::townMapData_>(GameSave::SAVEB_TOWNMAPDATA, 19),
    Rows<&MasterData::townTenantData_>(GameSave::SAVEB_TOWNTENANTDATA, 20),
    Rows<&MasterData::townTenantDataCategory_>(GameSave::SAVEB_TOWNTENANTDATACATEGORY, 21),
    Rows<&MasterData::trophyData_>(GameSave::SAVEB_TROPHYDATA, 22),
    {GameSave::SAVEB_USERDATA, 27, [](AppData&, OutputStream& stream) { UserData::GetInstance().Serialize(stream); },
     [](AppData&, InputStream& stream) { UserData::GetInstance().Deserialize(stream); }},
    {GameSave::SAVEB_USERDATA2, 28, [](AppData&, OutputStream& stream) { UserData::GetInstance().Serialize_add2(stream); },
     [](AppData&, InputStream& stream) { UserData::GetInstance().Deserialize_add2(stream); }},
};

// Which guests have been found, for the pictures of title and ranking.
Bytes GuestStates(const AppData& game) {
    ByteArrayOutputStream stream;
    for (const Ref<GuestData>& guest : game.tables.guestData_) StreamUtil::WriteShort(stream, guest->state_);
    return stream.ToByteArray();
}

} // namespace

Bytes GameSave::Pack() {
    enum { STARTED = 0, EVENTS_COUNTED = 1 };
    AppData& game = AppData::GetInstance();
    Int(SAVEI_SAVEVER) = GameConstants::SAVEDATA_VERSION;
    saveLine_ = STARTED;
    (*save_->pros)[SAVEP_EVENT_NUM]->ints = game.events.eventNum_;
    saveLine_ = EVENTS_COUNTED;
    Array<Ref<Bytes>>& blocks = save_->bins.value();
    for (const Section& section : SECTIONS) {
        ByteArrayOutputStream stream(blocks[section.block]->Length()); // as much as at the last time
        section.write(game, stream);
        blocks[section.block] = New<Bytes>(stream.ToByteArray());
        saveLine_ = section.saveLine;
    }
    blocks[SAVEB_ZELUN_SERVICE] = New<Bytes>(ZelunBase::GetInstance()->WriteGame());
    return save_->ToByteArray();
}

void GameSave::_saveGame(bool isAuto) {
    constexpr int DONE = 34;
    AppData& game = AppData::GetInstance();
    Bytes record = Pack();
    if (Config::PRINT) Log::Println("save:" + std::to_string(record.Length()) + "byte");
    game.system.Block(SystemSave::SYSSAVEB_GUEST_STATE) = GuestStates(game);
    SaveRecords::Store(std::move(record), isAuto);
    saveLine_ = DONE;
}

void GameSave::EraseGame(int slot, bool isAuto) {
    SaveRecords::Install({{SaveRecords::NumberOf(slot, isAuto), {}}});
}

void GameSave::ReadSections() {
    AppData& game = AppData::GetInstance();
    for (const Section& section : SECTIONS) {
        errorLine = section.saveLine;
        const Ref<Bytes> block = std::exchange((*save_->bins)[section.block], New<Bytes>());
        if (block->IsEmpty()) continue; // of an older version
        ByteArrayInputStream stream(*block);
        section.read(game, stream);
        if (!stream.HasMore()) continue;
        const std::string complaint = "A saved section has more than was read: " + std::to_string(section.block);
        if (Get_saveDataVersion() == GameConstants::SAVEDATA_VERSION) throw FormatException(complaint);
        Log::Error(complaint); // a table has changed since
    }
}

void GameSave::LoadGame(int slot, bool isAuto) {
    AppData& game = AppData::GetInstance();
    game.DropReserved(); // of the game that was played before
    save_ = nullptr;
    LoadRecord(SaveRecords::Read(SaveRecords::NumberOf(slot, isAuto)));
    currentSaveSlot_ = slot;
    game.system.Int(SystemSave::SYSSAVEI_CURRENT_SAVE) = slot;
    SaveRecords::GoOn(slot);
    game.SaveSystem();
}

void GameSave::LoadRecord(const Bytes& record) {
    AppData& game = AppData::GetInstance();
    try {
        SaveRecords::RefuseNewer(record);
        InitSaveData({}); // what an older record does not have stays as in a new game
        SaveRecords::Load(*save_, record);
        CheckClock(); // many sections ask what time it is

        // An empty world, into which the sections are read
        game.events.ClearEvents();
        if (const auto& counters = (*save_->pros)[SAVEP_EVENT_NUM]->ints)
            std::copy_n(counters->begin(), std::min(counters->Length(), game.events.eventNum_.Length()),
                        game.events.eventNum_.begin());
        UserData::GetInstance().Clear();
        game.world.maps_.clear();
        game.world.ReleaseDeparted();
        ReadSections();

        // Its objects are all there: they find each other, and the world can go on
        ResetViews();
        GameClock::UpdateTimeDay(); // at night people take other ways
        LinkWorld();
        CheckWorld();
        MendWorld();
        ZelunBase::GetInstance()->LoadGame(*std::exchange((*save_->bins)[SAVEB_ZELUN_SERVICE], New<Bytes>()));
    } catch (...) {
        save_ = nullptr;
        throw;
    }
}

} // namespace lumistra
