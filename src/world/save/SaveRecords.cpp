/*
 * Reads and writes whole saves by number and keeps the system save's summary of each game in step
 * with them. Game records are written through Install, which checks first, changes the settings in
 * memory, writes everything together and puts the old settings back on failure. The settings also
 * hold a mark for each slot that tells which of its games is the latest. A moment takes a side
 * road: it waits in memory, goes to a store of its own, and becomes an automatic game when Open
 * runs next.
 */
#include "world/save/SaveRecords.h"

#include "engine/ByteStore.h"
#include "online/ZelunBase.h"
#include "services/Log.h"
#include "services/Property.h"
#include "services/RecordStore.h"
#include "services/ZelunException.h"
#include "world/AppData.h"

#include <array>
#include <utility>

namespace lumistra {

namespace {

constexpr bool KINDS[] = {false, true}; // saved by the player, and by itself
constexpr int SLOTS = 2;

// A store of its own with a record for each slot, since the records of the other one travel.
constexpr int RS_MOMENT = RecordStore::RSTORE_MAX - 1;
// Unset means that there is nothing to keep. It does not know its slot: StoreMoment writes it to
// the one that is current by then, so it has to go whenever another game begins or is loaded.
OptBytes moment;

// Which game of a slot was written last, in two bits for each. Where an older version has left none, the dates inside the games
// decide.
enum Latest { LATEST_UNKNOWN, LATEST_BY_HAND, LATEST_AUTO, LATEST_UNSAVED };
// The four values of Latest just fill two bits; a fifth would spill into the next slot. They are
// stored as numbers, so their order must stay.
constexpr int LATEST_BITS = 2, LATEST_MASK = 3;
// If both is 9, binary 1001, slot 0 yields 1, LATEST_BY_HAND, and slot 1 yields 2, LATEST_AUTO.
Latest GetLatest(int slot) {
    const int both = AppData::GetInstance().system.Int(SystemSave::SYSSAVEI_LATEST_GAMES);
    return static_cast<Latest>((both >> (LATEST_BITS * slot)) & LATEST_MASK);
}
// Clears the two bits of the slot before it sets them, and leaves the other slot alone: 9 with
// LATEST_UNSAVED for slot 1 becomes 1, then 13. This changes the settings in memory; SaveSystem
// has to follow for them to last.
void SetLatest(int slot, Latest latest) {
    std::int32_t& both = AppData::GetInstance().system.Int(SystemSave::SYSSAVEI_LATEST_GAMES);
    const int shift = LATEST_BITS * slot;
    both = (both & ~(LATEST_MASK << shift)) | (latest << shift);
}

// Needed when no system save could be loaded. Records that exist are kept and only the lacking
// ones added, so FindSummary can still find games whose settings are lost.
void Create() {
    const RecordStore store = RecordStore::OpenRecordStore(GameConstants::RS_SYSTEM);
    while (store.GetNumRecords() < static_cast<int>(GameConstants::SAVE_RECORD_NAMES.size())) store.AddRecord();
    AppData& game = AppData::GetInstance();
    game.system.InitSystemSaveData();
    game.SaveSystem();
}

// What the system save has lost, the game's own record still knows.
bool FindSummary(int slot, bool isAuto) {
    // True only if a summary was added just now, which tells Open that the settings need saving.
    AppData& game = AppData::GetInstance();
    if (game.system.HasGame(slot, isAuto)) return false;
    try {
        game.system.SetSummary(slot, isAuto, SaveRecords::Read(SaveRecords::NumberOf(slot, isAuto)));
    } catch (const std::exception&) {
        Log::Error("a saved game", std::current_exception());
        game.system.Text(SystemSave::SaveNameSlot(slot, isAuto)) = "読み込めません"; // so that nothing replaces it unasked
        // Zero is the earliest date, so where no mark decides, a game with a later date in the
        // same slot is preferred.
        game.system.Int(SystemSave::SaveDateSlot(slot, isAuto)) = 0;
    }
    return game.system.HasGame(slot, isAuto);
}

// What the title offers. Settings that came along know already which game of each slot is the latest.
void Summarize(const std::map<int, Bytes>& records, bool hasSettings) {
    for (const bool isAuto : KINDS)
        for (int slot = 0; slot < SLOTS; ++slot) {
            const auto record = records.find(SaveRecords::NumberOf(slot, isAuto));
            if (record == records.end()) continue;
            AppData::GetInstance().system.SetSummary(slot, isAuto, record->second);
            // An empty record erases a game and so cannot be the latest. If both games of a slot
            // arrive without settings, the automatic one gets the mark, as its turn comes second.
            if (!hasSettings && !record->second.IsEmpty()) SetLatest(slot, isAuto ? LATEST_AUTO : LATEST_BY_HAND);
        }
}

void StoreIn(int slot, Bytes record, bool isAuto) {
    std::map<int, Bytes> records;
    records[SaveRecords::NumberOf(slot, isAuto)] = std::move(record);
    // Asked before Install, which replaces the mark. The other game of the slot is emptied in the
    // same call, so that either both changes happen or neither.
    if (SaveRecords::HasBegunAnew(slot)) records[SaveRecords::NumberOf(slot, !isAuto)] = {};
    SaveRecords::Install(records);
}

void EraseMoment() {
    for (int slot = 0; slot < SLOTS; ++slot) RecordStore::WriteRecord(RS_MOMENT, slot, {});
}

// The program had no time to save these games in its own way.
void TakeOverMoments() {
    constexpr const char* WHAT = "the last moment of a game";
    std::array<Bytes, SLOTS> moments; // storing one erases all
    for (int slot = 0; slot < SLOTS; ++slot)
        Log::ErrorOnFailure(WHAT, [&] { moments[slot] = RecordStore::ReadRecord(RS_MOMENT, slot).value_or(Bytes()); });
    for (int slot = 0; slot < SLOTS; ++slot)
        if (!moments[slot].IsEmpty()) Log::ErrorOnFailure(WHAT, [&] { StoreIn(slot, std::move(moments[slot]), true); });
}

} // namespace

int SaveRecords::NumberOf(int slot, bool isAuto) {
    return (isAuto ? GameConstants::RSSYS_AUTO1 : GameConstants::RSSYS_SAVE1) + slot;
}

void SaveRecords::Open() {
    AppData& game = AppData::GetInstance();
    if (!game.system.LoadSystem()) Create();
    bool isFound = false;
    // The |= does not stop at the first success: each game has to be looked up.
    for (const bool isAuto : KINDS)
        for (int slot = 0; slot < SLOTS; ++slot) isFound |= FindSummary(slot, isAuto);
    if (isFound) game.SaveSystem();
    // Comes last, since storing a moment needs the loaded settings and their marks.
    TakeOverMoments();
}

void SaveRecords::Load(Property& save, const Bytes& record) {
    save.Load(record);
    for (OptText& text : save.strs.value())
        if (!text) text = "";
    // GameSave follows these references without a check, both when it packs and when it reads
    // sections. An empty block counts there as a section that the record lacks.
    for (Ref<Bytes>& block : save.bins.value())
        if (!block) block = New<Bytes>();
}

Bytes SaveRecords::Read(int number) {
    return RecordStore::ReadRecord(GameConstants::RS_SYSTEM, number).value_or(Bytes());
}

std::vector<Bytes> SaveRecords::Read() {
    std::vector<Bytes> records(static_cast<std::size_t>(RecordStore::OpenRecordStore(GameConstants::RS_SYSTEM).GetNumRecords()));
    // Counts along with the records, so the position in the result is the record's number.
    for (int number = 0; Bytes & record : records) record = Read(number++);
    return records;
}

bool SaveRecords::IsAutoLatest(int slot) {
    AppData& game = AppData::GetInstance();
    // With one game or none there is nothing to compare: the answer is simply whether an automatic
    // one exists.
    if (!game.system.HasGame(slot, false) || !game.system.HasGame(slot, true)) return game.system.HasGame(slot, true);
    const Latest latest = GetLatest(slot);
    const auto date = [&](bool isAuto) { return game.system.Int(SystemSave::SaveDateSlot(slot, isAuto)); };
    // Without a mark for either game the dates decide, and a tie goes to the automatic one: 10203
    // against 10203 yields true.
    return latest == LATEST_AUTO || (latest != LATEST_BY_HAND && date(true) >= date(false));
}
// Erases nothing yet. The old games stay until StoreIn sees the mark.
void SaveRecords::BeginAnew(int slot) {
    moment.reset();
    SetLatest(slot, LATEST_UNSAVED);
}
bool SaveRecords::HasBegunAnew(int slot) {
    return GetLatest(slot) == LATEST_UNSAVED;
}
void SaveRecords::GoOn(int slot) {
    moment.reset();
    // BeginAnew has overwritten which game was the latest, so the dates must decide again. Other
    // marks are still right and stay.
    if (HasBegunAnew(slot)) SetLatest(slot, LATEST_UNKNOWN);
}

void SaveRecords::RefuseNewer(const Bytes& record) {
    if (record.IsEmpty()) return;
    Property game;
    // Read into a Property of its own, so the running game is not touched. A record that is no
    // save fails here already.
    game.Load(record);
    if (game.ints.value()[GameSave::SAVEI_SAVEVER] > GameConstants::SAVEDATA_VERSION)
        throw ZelunException("新しいバージョンのデータです。\nゲームを更新してください");
}

void SaveRecords::RefuseToReplaceNewer(int number) {
    // Only the refusal gets out. A damaged record is logged and may be replaced, or its slot could
    // never be used again.
    try {
        RefuseNewer(Read(number));
    } catch (const ZelunException&) {
        throw;
    } catch (const std::exception&) {
        Log::Info("a damaged game", std::current_exception());
    }
}

void SaveRecords::Store(Bytes record, bool isAuto) {
    StoreIn(GameSave::currentSaveSlot_, std::move(record), isAuto);
    engine::ByteStore::Main().IsWritten(); // throws when the disk is full: the store keeps the game, but the player has to know
}
void SaveRecords::KeepMoment(Bytes record) {
    moment = std::move(record);
}
void SaveRecords::StoreMoment() {
    if (moment) RecordStore::OpenRecordStore(RS_MOMENT).WriteRecord(GameSave::currentSaveSlot_, moment); // which it takes
}
void SaveRecords::DropMoment() {
    moment.reset();
    EraseMoment();
}

void SaveRecords::Install(const std::map<int, Bytes>& records) {
    AppData& game = AppData::GetInstance();
    const bool hasSettings = records.contains(GameConstants::RSSYS_SYSSAVE);
    // All checks come before the first change, so a refusal leaves settings and records as they
    // were. Empty records have no version to check.
    for (const auto& [number, record] : records) {
        if (number == GameConstants::RSSYS_SYSSAVE || record.IsEmpty()) continue;
        RefuseNewer(record);
        RefuseToReplaceNewer(number);
    }
    const Ref<Property> before = game.system.sysSave_;
    try {
        if (hasSettings) {
            game.system.InitSystemSaveData();
            Load(*game.system.sysSave_, records.at(GameConstants::RSSYS_SYSSAVE));
        } else {
            // Summarize and SetLatest write into this copy, which leaves the old settings whole
            // for the way back.
            game.system.sysSave_ = New<Property>(*before);
        }
        Summarize(records, hasSettings);
        // Games and settings are written as one, so that the summaries on disk fit the games
        // beside them.
        RecordStore::WriteTogether([&] {
            for (const auto& [number, record] : records)
                if (number != GameConstants::RSSYS_SYSSAVE) RecordStore::WriteRecord(GameConstants::RS_SYSTEM, number, record);
            if (hasSettings) // the present client has no part in them
                RecordStore::WriteRecord(GameConstants::RS_SYSTEM, GameConstants::RSSYS_SYSSAVE,
                                         game.system.sysSave_->ToByteArray());
            else
                game.SaveSystem();
            EraseMoment();
        });
        // Only after the writing has succeeded: when it fails, the moment can still be stored.
        moment.reset();
        if (hasSettings) ZelunBase::GetInstance()->Reboot(); // the player is whom the new record names
    } catch (const std::exception&) {
        game.system.sysSave_ = before;
        throw;
    }
}

} // namespace lumistra
