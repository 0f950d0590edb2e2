/*
 * Saves or keeps the game on the program's own account and turns failures into a toast, a report
 * or a log entry. KeepMoment and SaveMoment belong together: the first packs the game, the second
 * has the kept record stored.
 */
#include "world/save/AutoSave.h"

#include "engine/DebugLog.h"
#include "native/ZelunPlugin.h"
#include "services/Log.h"
#include "services/ZelunException.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/Words.h"
#include "world/save/SaveRecords.h"

namespace lumistra {

void AutoSave() {
    constexpr bool AUTOMATIC = true, AT_ONCE = true;
    AppData& game = AppData::GetInstance();
    try {
        game.SaveGame(AUTOMATIC, AT_ONCE);
    } catch (const ZelunException& refusal) {
        // A refusal is only shown: unlike other failures it is not reported, and no second save is
        // asked for.
        ZelunPlugin::ShowToast(Words::LT(refusal.DisplayMessage()));
    } catch (const std::exception&) {
        engine::Failures::Report("the automatic save");
        ZelunPlugin::ShowToast(Words::LT("オートセーブに失敗しました。"));
        game.SaveGame(AUTOMATIC, !AT_ONCE);
    }
}

void KeepMoment() {
    try {
        // The record is packed at this call, so changes made to the game afterwards are not in it.
        SaveRecords::KeepMoment(AppData::GetInstance().save.Pack());
    } catch (const std::exception&) {
        engine::Failures::Report("keeping the game in memory");
    }
}
void SaveMoment() {
    try {
        SaveRecords::StoreMoment();
    } catch (const std::exception&) {
        engine::Failures::Report("the automatic save");
    }
}

void KeepForNextGame() {
    try {
        UserData::GetInstance().SetContinueGameData();
    } catch (const std::exception&) {
        Log::Error("What a new game takes over could not be kept", std::current_exception());
    }
}

} // namespace lumistra
