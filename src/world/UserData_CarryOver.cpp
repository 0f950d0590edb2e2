// What a finished game leaves to the next one: all that was discovered, the managers, coins, and a third of the rivals' strength.
// It lies in the system save, in one block for each table and save slot.

#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "services/Log.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/save/SavedFields.h"
#include "world/shop/Map.h"
#include "world/shop/Shelf.h"
#include "world/tables/EventData.h"
#include "world/tables/GoodsCombiData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/LayoutData.h"
#include "world/tables/OpeningHoursData.h"
#include "world/tables/ShelfData.h"
#include "world/tables/StoreFormData.h"

#include <algorithm>
#include <limits>
#include <utility>
#include <vector>

namespace lumistra {

namespace {

using Block = SystemSave::SysSaveBlock;

// Of each pair of blocks the first one belongs to slot 0.
Bytes& BlockOf(Block block, int slot) {
    // The sum of an enumerator and a number is a plain int, hence the cast back. What is returned
    // is the block itself and not a copy, so SetContinueGameData can move new bytes into it.
    return AppData::GetInstance().system.Block(static_cast<Block>(block + slot));
}

// Hands the bytes back without storing them, which lets SetContinueGameData prepare a whole set of
// blocks before it touches the save.
Bytes Write(auto fields) {
    ByteArrayOutputStream stream;
    SaveWriter io(stream);
    fields(io);
    return stream.ToByteArray();
}

// With an empty block the fields are never called, so whatever they would have filled keeps its
// value. Errors while reading pass on to the caller.
void Read(Block block, int slot, auto fields) {
    const Bytes& data = BlockOf(block, slot);
    if (data.IsEmpty()) return;
    ByteArrayInputStream stream(data);
    SaveReader io(stream);
    fields(io);
}

// --- Tables: one entry a row

constexpr auto STORE_FORM = [](auto& io, auto& row) { io.Short(row.state_); };
// The same lambda serves SaveWriter and SaveReader, so the order of the fields here is the layout
// of the block. Changing it makes blocks that were written before unreadable.
constexpr auto SHELF = [](auto& io, auto& row) { io.Short(row.state_), io.Short(row.lv_); };
// Used for reading alone; WriteHeld writes the same three fields in the same order, but with a
// corrected number in stock. The two must be changed together.
constexpr auto HELD = [](auto& io, auto& row) { io.Short(row.state_), io.Short(row.lv_), io.Short(row.haveNum_); };

// Neither a count nor a row number is written, so a row is known by its place in the table. New
// rows can go at the end, but moving rows would give old entries to the wrong ones.
template <class Table>
Bytes WriteTable(const Table& table, auto fields) {
    return Write([&](SaveWriter& io) {
        for (const auto& row : table) fields(io, row);
    });
}

// An earlier game may not have the last rows yet.
void ReadRows(Block block, int slot, int rows, auto readRow) {
    // Reading ends at whichever comes first, the end of the table or the end of the block. With 40
    // rows in the block and 50 in the table, rows 40 to 49 keep what they had.
    ByteArrayInputStream stream(BlockOf(block, slot));
    SaveReader io(stream);
    for (int row = 0; row < rows && stream.HasMore(); ++row) readRow(io, row);
}

template <class Table>
void ReadTable(Block block, int slot, Table& table, auto fields) {
    ReadRows(block, slot, table.Length(), [&](SaveReader& io, int row) { fields(io, table[row]); });
}

// As HELD reads it, with what comes back into stock.
Bytes WriteHeld(const auto& table, const std::vector<int>& returned, int most) {
    // The vector is indexed by the row's id, so it has to be as long as the ids reach. The table
    // is not changed; the returned pieces appear in the written bytes alone.
    return WriteTable(table, [&](SaveWriter& io, const auto& row) {
        // With 95 in stock, 10 returned and a limit of 99, the row is written with 99.
        const int held = std::min(row.haveNum_ + returned[row.id_], most);
        io.Short(row.state_), io.Short(row.lv_), io.Short(held);
    });
}

// Reduces the state to yes or no: 1 is found, and any other state is written as not found.
Bytes WriteFound(const auto& table) {
    return WriteTable(table, [](SaveWriter& io, const auto& row) { io.Bool(row.state_ == 1); });
}

// Sets the state to 1 or 0 for each row that the block holds, whatever the row had before.
void ReadFound(Block block, int slot, auto& table) {
    ReadTable(block, slot, table, [](SaveReader& io, auto& row) {
        bool isFound = false;
        io.Bool(isFound);
        row.state_ = isFound;
    });
}

// What stands on shelves goes back into stock.
Bytes WriteGoods() {
    // A shelf with goods counts as one piece, so 3 in stock and two shelves showing the same goods
    // give 5, as far as the limit allows. An id outside the table throws at this point, before any
    // block has been replaced.
    AppData& game = AppData::GetInstance();
    std::vector<int> shown(game.tables.goodsData_.size());
    for (const Ref<Map>& map : game.world.maps_)
        for (const Ref<Shelf>& shelf : map->shelfList_)
            if (const GoodsData* goods = shelf->GetGoodsData()) ++shown.at(goods->id_);
    return WriteHeld(game.tables.goodsData_, shown, GoodsData::HAVE_MAX);
}

// So does what part-timers wear: they stay behind.
Bytes WriteItems() {
    // Managers are passed over because ClerkFields writes what they wear along with them;
    // returning it to stock as well would double it. Negative entries stand for no item and are
    // not counted.
    AppData& game = AppData::GetInstance();
    std::vector<int> worn(game.tables.itemData_.size());
    for (const Ref<GuestData>& clerk : UserData::GetInstance().staff.clerkDataList_)
        if (clerk->clerkCategory_ != GuestData::CATEGORY_MANAGER)
            for (const int item : clerk->equip_)
                if (item >= 0) ++worn.at(item);
    return WriteHeld(game.tables.itemData_, worn, ItemData::HAVE_MAX);
}

// --- Staff

void ClerkFields(auto& io, auto& clerk) {
    // One layout for the hero's block and for the list of managers, written and read by the same
    // lines. The order and the widths must stay as they are for blocks that already exist.
    io.Short(clerk.lv_), io.Int(clerk.exp_), io.Long(clerk.expTotal_);
    io.Shorts(clerk.lvUpAddP_);
    io.Int(clerk.bonusPElse_);
    io.Shorts(clerk.bonusP_);
    io.Text(clerk.name1_), io.Text(clerk.name2_);
    io.Short(clerk.faceImg_), io.Short(clerk.gender_), io.Short(clerk.starNum_), io.Short(clerk.growType_);
    io.Shorts(clerk.equip_);
}

// Works on a copy, since the limits below are meant for the saved values and must not change the
// clerk in the running game.
void WriteClerk(SaveWriter& io, const GuestData& original) {
    GuestData clerk(original);
    constexpr int MOST = std::numeric_limits<std::int16_t>::max();
    // These lists are written as 16-bit numbers, so a gain of 40000 is saved as 32767, the largest
    // that fits.
    for (int& gain : clerk.lvUpAddP_) gain = std::min(gain, MOST);
    for (int& bonus : clerk.bonusP_) bonus = std::min(bonus, MOST);
    ClerkFields(io, std::as_const(clerk));
}

// The block holds levels, gains and bonuses but not the current physical value. Update_param has
// to come first, as GetParam is then asked for the value that belongs to the fields just read, and
// the clerk starts with that in full.
void ReadClerk(SaveReader& io, GuestData& clerk) {
    ClerkFields(io, clerk);
    clerk.Update_param();
    clerk.nowPhysical_ = clerk.GetParam(GuestData::PARAM_PHYSICAL);
}

// --- Parameters

constexpr std::int64_t RivalBattle::RivalLevel::*RIVAL_STRENGTH[] = {
    &RivalBattle::RivalLevel::sale, &RivalBattle::RivalLevel::stamina, &RivalBattle::RivalLevel::recovery};

// The coins must stay in front: ReadCarriedOver reads this first number and leaves the rest of the
// block alone.
void WriteParameters(SaveWriter& io) {
    const UserData& player = UserData::GetInstance();
    io.Int(player.purse.researchPoint_[Purse::RP_COIN]);
    for (auto& groups : player.company.figures_.sellStart) io.Int(groups);
    // How often an event ran is reduced to whether it ran at all.
    io.List(AppData::GetInstance().events.eventNum_, [](SaveWriter& io, int runs) { io.Bool(runs > 0); });
    // The third is a whole-number division, and the starting strength is the lower limit. With a
    // start of 500, a strength of 900 gives 300 and is raised to 500, while 2400 gives 800.
    for (const auto strength : RIVAL_STRENGTH)
        io.Long(std::max(player.battle.rivalLevel_.*strength / 3, RivalBattle::MRRIVALCOMMON_INITP.*strength));
}

void ReadParameters(SaveReader& io) {
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
    io.Int(player.purse.researchPoint_[Purse::RP_COIN]);
    for (auto& groups : player.company.figures_.sellStart) io.Int(groups);
    // A list of char and not of bool, because the elements of a vector of bool cannot be handed
    // out by plain reference.
    std::vector<char> hasRun;
    io.List(hasRun, [](SaveReader& io, char& has) { io.Byte(has); });
    // The list may come from a game with fewer or more events, so only the numbers that both know
    // are looked at.
    const std::size_t known = std::min(hasRun.size(), game.tables.eventData_.size());
    for (std::size_t i = 0; i < known; ++i) {
        const Ref<EventData>& event = game.tables.eventData_[i];
        // Only events of this one type take over that they have run. A count that is already above
        // zero stays, and a gap in the event table is passed over.
        if (hasRun[i] && event && event->type_ == EventData::TYPE_ROUNDPLAY_ONE && game.events.eventNum_[i] == 0)
            game.events.eventNum_[i] = 1;
    }
    for (const auto strength : RIVAL_STRENGTH) io.Long(player.battle.rivalLevel_.*strength);
}

} // namespace

// Gathers the new contents in a list first and replaces the blocks at the end. An exception on the
// way leaves the blocks of the earlier play as they were.
void UserData::SetContinueGameData() {
    AppData& game = AppData::GetInstance();
    std::vector<std::pair<Block, Bytes>> blocks;
    blocks.emplace_back(SystemSave::SYSSAVEB_ROUNDPLAY_STOREFORM, WriteTable(game.tables.storeFormData_, STORE_FORM));
    blocks.emplace_back(SystemSave::SYSSAVEB_ROUNDPLAY_SHELF, WriteTable(game.tables.shelfData_, SHELF));
    blocks.emplace_back(SystemSave::SYSSAVEB_ROUNDPLAY_GOODS, WriteGoods());

    std::vector<Ref<GuestData>> managers;
    Ref<GuestData> hero;
    // Part-timers are left out. The first manager with the hero flag goes into a block of his own,
    // so that he is not hired again with the others.
    for (const Ref<GuestData>& clerk : staff.clerkDataList_) {
        if (clerk->clerkCategory_ != GuestData::CATEGORY_MANAGER) continue;
        if (!clerk->Check(GuestData::FLAG_HERO_CHARA))
            managers.push_back(clerk);
        else if (!hero)
            hero = clerk;
    }
    if (hero)
        blocks.emplace_back(SystemSave::SYSSAVEB_ROUNDPLAY_CLERK_HERO, Write([&](SaveWriter& io) { WriteClerk(io, *hero); }));
    // The list begins with its length, which ReflectContinueGameData reads as the count and
    // ReadCarriedOver as the number of managers.
    blocks.emplace_back(SystemSave::SYSSAVEB_ROUNDPLAY_CLERK, Write([&](SaveWriter& io) {
                            io.List(managers, [](SaveWriter& io, const Ref<GuestData>& clerk) { WriteClerk(io, *clerk); });
                        }));
    blocks.emplace_back(SystemSave::SYSSAVEB_ROUNDPLAY_PARAM, Write(WriteParameters));
    blocks.emplace_back(SystemSave::SYSSAVEB_ROUNDPLAY_ITEM, WriteItems());
    blocks.emplace_back(SystemSave::SYSSAVEB_ROUNDPLAY_GOODSCOMBI, WriteFound(game.tables.goodsCombiData_));
    blocks.emplace_back(SystemSave::SYSSAVEB_ROUNDPLAY_OPENINGHOUR, WriteFound(game.tables.openingHoursData_));

    // Only now, when nothing can fail any more: the blocks of two plays do not fit together.
    for (auto& [block, data] : blocks) BlockOf(block, GameSave::currentSaveSlot_) = std::move(data);
    game.SaveSystem();
}

// Brings what was carried over into the running game's tables and staff. The hero is not included;
// ReflectContinueGameData_heroClerkData applies him to a clerk that the caller supplies.
void UserData::ReflectContinueGameData(int slot) {
    AppData& game = AppData::GetInstance();
    ReadTable(SystemSave::SYSSAVEB_ROUNDPLAY_STOREFORM, slot, game.tables.storeFormData_, STORE_FORM);
    // Layouts have no block of their own; they follow from the store forms, which therefore have
    // to be read before this loop.
    for (const StoreFormData& form : game.tables.storeFormData_)
        if (form.state_ != StoreFormData::STATE_UNFINDED)
            game.tables.layoutData_[form.xlsInit_layoutData_].state_ = LayoutData::STATE_FINDED;
    ReadTable(SystemSave::SYSSAVEB_ROUNDPLAY_SHELF, slot, game.tables.shelfData_, SHELF);
    ReadTable(SystemSave::SYSSAVEB_ROUNDPLAY_GOODS, slot, game.tables.goodsData_, HELD);
    Read(SystemSave::SYSSAVEB_ROUNDPLAY_CLERK, slot, [this](SaveReader& io) {
        int count = 0;
        io.Short(count);
        for (int i = 0; i < count; ++i) {
            // Each manager is made from the model for managers at level 1 and then overwritten
            // with the saved fields. EmployClerk comes last, so the staff receives the finished
            // clerk.
            const Ref<GuestData> model = GuestData::GetEmployClerkData(GuestData::CATEGORY_MANAGER);
            const Ref<GuestData> clerk = GuestData::CreateClerkData(*model, GuestData::BY_CHANCE, GuestData::AT_LEVEL_1);
            ReadClerk(io, *clerk);
            staff.EmployClerk(clerk);
        }
    });
    Read(SystemSave::SYSSAVEB_ROUNDPLAY_PARAM, slot, ReadParameters);
    ReadTable(SystemSave::SYSSAVEB_ROUNDPLAY_ITEM, slot, game.tables.itemData_, HELD);
    ReadFound(SystemSave::SYSSAVEB_ROUNDPLAY_GOODSCOMBI, slot, game.tables.goodsCombiData_);
    ReadFound(SystemSave::SYSSAVEB_ROUNDPLAY_OPENINGHOUR, slot, game.tables.openingHoursData_);
}

namespace {

UserData::CarriedOver ReadCarriedOver(int slot) {
    const AppData& game = AppData::GetInstance();
    // The tables themselves stay as they are.
    const auto countFound = [slot](Block block, int rows, auto fields, auto row, int found) {
        // The row is a scratch copy that is overwritten for each entry, which gives the fields
        // somewhere to read into without touching the real table. The comparison adds 0 or 1.
        int count = 0;
        ReadRows(block, slot, rows, [&](SaveReader& io, int) {
            fields(io, row);
            count += row.state_ == found;
        });
        return count;
    };
    UserData::CarriedOver play;
    play.shelves = countFound(SystemSave::SYSSAVEB_ROUNDPLAY_SHELF, game.tables.shelfData_.Length(), SHELF, ShelfData(),
                              ShelfData::STATE_FINDED);
    play.goods = countFound(SystemSave::SYSSAVEB_ROUNDPLAY_GOODS, game.tables.goodsData_.Length(), HELD, GoodsData(),
                            GoodsData::STATE_FINDED);
    // Both blocks go on after that.
    Read(SystemSave::SYSSAVEB_ROUNDPLAY_PARAM, slot, [&play](SaveReader& io) { io.Int(play.coins); });
    Read(SystemSave::SYSSAVEB_ROUNDPLAY_CLERK, slot, [&play](SaveReader& io) { io.Short(play.managers); });
    play.hero = New<GuestData>();
    // The hero starts from the table's data, so the result has one even if his block is empty; a
    // filled block then overwrites the saved fields.
    play.hero->Copy_xlsData(*GuestData::data_heroCharaData_);
    Read(SystemSave::SYSSAVEB_ROUNDPLAY_CLERK_HERO, slot, [&play](SaveReader& io) { ReadClerk(io, *play.hero); });
    return play;
}

} // namespace

// What cannot be read, since it is damaged or of another version, counts as nothing.
std::optional<UserData::CarriedOver> UserData::GetContinueGameData(int slot) {
    // This block tells whether a game has left anything, because it is written even without
    // managers, while the hero's depends on there being a hero.
    if (BlockOf(SystemSave::SYSSAVEB_ROUNDPLAY_CLERK, slot).IsEmpty()) return std::nullopt;
    try {
        // The result is built in a local object, so a failure halfway leaves nothing half read
        // behind.
        return ReadCarriedOver(slot);
    } catch (const std::exception&) {
        Log::Error("What an earlier game left cannot be read", std::current_exception());
        return std::nullopt;
    }
}

// Without a hero's block the clerk and both marks stay untouched. The marks are set after the
// reading, so an exception there leaves them unset too. The clerk must exist, as it is filled in
// place.
void UserData::ReflectContinueGameData_heroClerkData(const Ref<GuestData>& clerkData, int slot) {
    Read(SystemSave::SYSSAVEB_ROUNDPLAY_CLERK_HERO, slot, [&](SaveReader& io) {
        ReadClerk(io, *clerkData);
        AppData::GetInstance().save.newGame_.newGame_changeName_ = true;
        clerkData->flag_ |= GuestData::FLAG_USE_CONTINUEDATA;
    });
}

} // namespace lumistra
