#pragma once
// The one object through which screens and persons reach the game's world. Each of its bases owns a part of it, and only the
// owner writes what is its own. Whoever looks for a rule finds it in the owner's file.

#include "app/SaveRecorder.h"
#include "world/GameConstants.h"
#include "world/GameSound.h"
#include "world/MapEffects.h"
#include "world/RuleMath.h"
#include "world/ScoreRequests.h"
#include "world/World.h"
#include "world/events/EventScripts.h"
#include "world/events/PopupMessages.h"
#include "world/save/GameSave.h"
#include "world/save/SystemSave.h"
#include "world/tables/MasterData.h"

namespace lumistra {

class JCalendar;
class JTimeZone;

class AppData final : public SaveRecorder,
                      public MasterData,
                      public World,
                      public SystemSave,
                      public GameSave,
                      public EventScripts,
                      public GameSound,
                      public PopupMessages,
                      public MapEffects,
                      public ScoreRequests {
public:
    // Made at the first call, without screens or pictures: rules run with it as it is.
    static AppData& GetInstance();

    // Both saves have numbers, texts and blocks; the slot tells which save is meant.
    using GameSave::Int, GameSave::Long, GameSave::Text;
    using SystemSave::Int, SystemSave::Long, SystemSave::Text;

    void ResourceReDownload(); // what can be downloaded counts as missing

    JTimeZone GetSystemTimeZone(); // the device's own; the first one is noted in the system save
    JCalendar GetCalendar(std::int64_t ms);
    static std::string GetCountry();
    static bool IsSC(); // simplified Chinese
    static bool IsAmazon();

protected:
    void OnSaveGame(bool isAuto) override;
    void OnSaveSystem() override;

private:
    AppData();
    ~AppData() override;
};

} // namespace lumistra
