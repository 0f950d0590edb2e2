#pragma once
// The one object through which screens and persons reach the game's world: an owner for each part of it, whose file has
// the rules for that part. What belongs to the player's company is in UserData.

#include "app/SaveRecorder.h"
#include "world/GameConstants.h"
#include "world/GameSound.h"
#include "world/MapEffects.h"
#include "world/RuleMath.h"
#include "world/World.h"
#include "world/events/EventScripts.h"
#include "world/events/PopupMessages.h"
#include "world/save/GameSave.h"
#include "world/save/SystemSave.h"
#include "world/tables/MasterData.h"

#include <cstdint>
#include <string>

namespace lumistra {

class JCalendar;
class JTimeZone;

class AppData final : public SaveRecorder {
public:
    // Made at the first call, without screens or pictures: rules run with it as it is.
    static AppData& GetInstance();

    MasterData tables;
    World world;       // the shops and the town
    GameSave save;     // clock, money and names of this game
    SystemSave system; // what outlives a game
    EventScripts events;
    GameSound sound;
    PopupMessages popups;
    MapEffects effects;

    void ResourceReDownload(); // what can be downloaded counts as missing. Unused: all comes with the program

    JTimeZone GetSystemTimeZone(); // the device's own; the first one is noted in the system save
    JCalendar GetCalendar(std::int64_t ms);
    static std::string GetCountry();
    static bool IsSC(); // simplified Chinese
    static bool IsAmazon();

protected:
    void OnSaveGame(bool isAuto) override { save._saveGame(isAuto); }
    void OnSaveSystem() override { system._SaveSystem(); }

private:
    AppData();
    ~AppData() override;
};

} // namespace lumistra
