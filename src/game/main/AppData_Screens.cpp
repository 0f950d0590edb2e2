// The one place where the central object knows its four large screens by their classes.

#include "game/form/frame/Windows.h"
#include "game/form/map/GameForm.h"
#include "game/form/map/TownForm.h"
#include "game/form/start/BootForm.h"
#include "game/form/start/TitleForm.h"
#include "game/main/AppData.h"
#include "services/Log.h"
#include "services/RecordStore.h"

namespace lumistra {

void AppData::Init() {
    RecordStore::SetPreferenceMode(true);
    // Saves that cannot be opened are logged, and the start goes on, so that the player still
    // reaches the screens.
    try {
        RecordStore::Setup();
    } catch (const std::exception&) {
        Log::Error("The saves cannot be opened", std::current_exception());
    }
    RecordStore::SetResourceFiles({GameConstants::RESOURCE_RECORD_NAMES.begin(), GameConstants::RESOURCE_RECORD_NAMES.end()});
    Storage::Setup(Storage::ACCESS_PLATFORM, Storage::SHARE_APPLICATION, "omvara/lumistra");
    // The four screens are built here, after the record store and the storage have been set up,
    // and kept in members, so switching between them needs no new ones.
    frmBoot_ = New<BootForm>();
    frmTitle_ = New<TitleForm>();
    frmGame_ = New<GameForm>();
    frmTown_ = New<TownForm>();
    ShowStageInWindows();
}

} // namespace lumistra
