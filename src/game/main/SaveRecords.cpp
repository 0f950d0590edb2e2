#include "game/main/SaveRecords.h"

#include "game/main/AppData.h"
#include "online/ZelunBase.h"
#include "services/Property.h"
#include "services/RecordStore.h"

namespace lumistra {

std::vector<Bytes> SaveRecords::Read() {
    std::vector<Bytes> records;
    const RecordStore store = RecordStore::OpenRecordStore(GameConstants::RS_SYSTEM);
    for (int number = 0; number < store.GetNumRecords(); ++number) records.push_back(store.ReadRecord(number).value_or(Bytes()));
    return records;
}

void SaveRecords::Install(const std::map<int, Bytes>& records) {
    AppData& game = AppData::GetInstance();
    const Ref<Property> before = game.sysSave_;
    try {
        if (const auto system = records.find(GameConstants::RSSYS_SYSSAVE); system != records.end()) {
            game.InitSystemSaveData();
            game.sysSave_->Load(system->second);
            ZelunBase::GetInstance()->Reboot(); // the player is whom the new record names
        } else {
            game.sysSave_ = New<Property>(*before);
        }
        for (const bool isAuto : {false, true}) {
            for (int slot = 0; slot < 2; ++slot) {
                const auto record = records.find((isAuto ? GameConstants::RSSYS_AUTO1 : GameConstants::RSSYS_SAVE1) + slot);
                if (record != records.end()) game.SetSummary(slot, isAuto, record->second);
            }
        }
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
