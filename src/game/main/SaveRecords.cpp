/*
 * Keeps the system save and the single game records in step. Opening loads or creates the system
 * save and then fills in slot summaries it lacks from the game records. Installing takes records
 * from elsewhere, builds the new system save in memory first and only then writes to the store.
 * Both work on the system save held by AppData, which Install puts back if a step throws.
 */
#include "game/main/SaveRecords.h"

#include "game/main/AppData.h"
#include "online/ZelunBase.h"
#include "services/Log.h"
#include "services/Property.h"
#include "services/RecordStore.h"

namespace lumistra {

namespace {

constexpr bool KINDS[] = {false, true}; // saved by the player, and by itself
constexpr int SLOTS = 2, NO_GAME = -1;

void Create() {
    // Records are only added until there is one for each name; those already in the store stay.
    const RecordStore store = RecordStore::OpenRecordStore(GameConstants::RS_SYSTEM);
    while (store.GetNumRecords() < static_cast<int>(GameConstants::SAVE_RECORD_NAMES.size())) store.AddRecord();
    AppData& game = AppData::GetInstance();
    game.InitSystemSaveData();
    game.SaveSystem();
}

// What the system save has lost, the game's own record still knows.
bool FindSummary(int slot, bool isAuto) {
    AppData& game = AppData::GetInstance();
    // Held by reference because the return below looks at the date again after SetSummary.
    const std::int32_t& date = game.Int(AppData::SaveDateSlot(slot, isAuto));
    if (date != NO_GAME) return false;
    try {
        game.SetSummary(slot, isAuto, SaveRecords::Read(SaveRecords::NumberOf(slot, isAuto)));
    } catch (const std::exception&) {
        // A record that cannot be read counts as not found, and the remaining slots still get
        // their turn.
        Log::Error("a saved game", std::current_exception());
    }
    return date != NO_GAME;
}

} // namespace

int SaveRecords::NumberOf(int slot, bool isAuto) {
    // The slots of a kind have consecutive numbers: slot 1 saved by itself is RSSYS_AUTO1 + 1.
    return (isAuto ? GameConstants::RSSYS_AUTO1 : GameConstants::RSSYS_SAVE1) + slot;
}

void SaveRecords::Open() {
    AppData& game = AppData::GetInstance();
    if (!game.LoadSystem()) Create();
    // The |= below does not stop at the first hit, so each slot is examined, and the system save
    // is written once at the end.
    bool isFound = false;
    for (const bool isAuto : KINDS)
        for (int slot = 0; slot < SLOTS; ++slot) isFound |= FindSummary(slot, isAuto);
    if (isFound) game.SaveSystem();
}

void SaveRecords::Load(Property& save, const Bytes& record) {
    // Null texts and blocks become empty ones after loading, so readers of this save need not tell
    // the two apart.
    save.Load(record);
    for (OptText& text : save.strs.value())
        if (!text) text = "";
    for (Ref<Bytes>& block : save.bins.value())
        if (!block) block = New<Bytes>();
}

Bytes SaveRecords::Read(int number) {
    return RecordStore::ReadRecord(GameConstants::RS_SYSTEM, number).value_or(Bytes());
}

std::vector<Bytes> SaveRecords::Read() {
    std::vector<Bytes> records(static_cast<std::size_t>(RecordStore::OpenRecordStore(GameConstants::RS_SYSTEM).GetNumRecords()));
    // The position in the result is the record number, counted from 0.
    for (int number = 0; Bytes & record : records) record = Read(number++);
    return records;
}

void SaveRecords::Install(const std::map<int, Bytes>& records) {
    AppData& game = AppData::GetInstance();
    const Ref<Property> before = game.sysSave_;
    try {
        if (const auto system = records.find(GameConstants::RSSYS_SYSSAVE); system != records.end()) {
            game.InitSystemSaveData();
            Load(*game.sysSave_, system->second);
            ZelunBase::GetInstance()->Reboot(); // the player is whom the new record names
        } else {
            // SetSummary changes the system save below, so it gets a copy; the old object must
            // stay untouched for the catch block.
            game.sysSave_ = New<Property>(*before);
        }
        // Summaries are taken before anything is written, so a record that makes SetSummary throw
        // leaves the store as it was.
        for (const bool isAuto : KINDS) {
            for (int slot = 0; slot < SLOTS; ++slot) {
                const auto record = records.find(NumberOf(slot, isAuto));
                if (record != records.end()) game.SetSummary(slot, isAuto, record->second);
            }
        }
        // The incoming system record is left out of the loop because SaveSystem writes it from
        // memory, together with the new summaries.
        RecordStore::WriteTogether([&] {
            for (const auto& [number, record] : records)
                if (number != GameConstants::RSSYS_SYSSAVE) RecordStore::WriteRecord(GameConstants::RS_SYSTEM, number, record);
            game.SaveSystem();
        });
    } catch (const std::exception&) {
        game.sysSave_ = before;
        throw;
    }
}

} // namespace lumistra
