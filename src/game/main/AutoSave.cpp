/*
 * Tries the automatic save and, if that throws, reports it, shows a toast and calls SaveGame again
 * with false; this second call stands outside the try, so its own exception reaches the caller.
 */
#include "game/main/AutoSave.h"

#include "engine/DebugLog.h"
#include "game/main/AppData.h"
#include "game/main/TextDrawing.h"
#include "native/ZelunPlugin.h"

namespace lumistra {

void AutoSave() {
    constexpr bool AUTOMATIC = true;
    AppData& game = AppData::GetInstance();
    try {
        game.SaveGame(AUTOMATIC, true);
    } catch (const std::exception&) {
        engine::Failures::Report("the automatic save");
        ZelunPlugin::ShowToast(TextDrawing::LT("ｵｰﾄｾｰﾌﾞに失敗しました。"));
        game.SaveGame(AUTOMATIC, false); // later
    }
}

} // namespace lumistra
