#pragma once
// The game that is being played, as one record: the clock, the money, and a block of bytes for each kind of object. Saving and
// loading walk the same table of sections.

#include "core/Array.h"
#include "core/Ref.h"
#include "core/Utf8.h"
#include "services/PropertyNames.h"
#include "world/NewGameChoice.h"

#include <cstdint>
#include <string>

namespace lumistra {

class GameSave {
public:
    static constexpr int SAVEP_EVENT_NUM = 0;
    enum SaveInt {      // those without a word are unused and keep their place
        SAVEI_SAVEVER,  // the version that saved it
        SAVEI_YEAR,     // from 0
        SAVEI_MONTH,    // 0 to 11
        SAVEI_WEEK,     // 0 to 3
        SAVEI_TIME,     // units into the week
        SAVEI_TIME_OLD, // before the last step
        SAVEI_GAMESEC,
        SAVEI_CUSTOMER_INSTORE,
        SAVEI_FLAG, // the FLAG_ bits of the scripts
        SAVEI_RIDE_TALK_CHARA,
        SAVEI_MAIN_BGM_GRADE,
        SAVEI_REPORT,     // 0: the report of the month is not shown
        SAVEI_GAME_SPEED, // 1: high
        SAVEI_ENDING,     // always 0: no game has an end yet
        SAVEI_LOGIN_FOLLOW,
        SAVEI_LOGIN_DAYS_MAX,
        SAVEI_END,
    };
    enum SaveLong { SAVEL_MONEY, SAVEL_END };
    enum SaveText { SAVES_NAME };
    enum SaveBlock {
        SAVEB_DELAY_EVENTS,
        SAVEB_CONTESTDATA,
        SAVEB_GOODSCOMBIDATA,
        SAVEB_GOODSDATA,
        SAVEB_GROWTYPEDATA,
        SAVEB_GUESTDATA,
        SAVEB_CLERKDATA,
        SAVEB_ITEMDATA,
        SAVEB_LAYOUTDATA,
        SAVEB_MATERIALDATA,
        SAVEB_OPENINGHOURSDATA,
        SAVEB_POLICYDATA,
        SAVEB_SHELFDATA,
        SAVEB_STOREFORMDATA,
        SAVEB_TOWNMAPDATA,
        SAVEB_TOWNTENANTDATA,
        SAVEB_TOWNTENANTDATACATEGORY,
        SAVEB_TROPHYDATA,
        SAVEB_MAP,
        SAVEB_MAPTOWN,
        SAVEB_MAPCHIPTOWN,
        SAVEB_USERDATA,
        SAVEB_USERDATA2,
        SAVEB_ZELUN_SERVICE,
        SAVEB_END,
    };

    Ref<Property> save_; // none until a game is started or loaded
    std::int32_t& Int(SaveInt slot);
    std::int64_t& Long(SaveLong slot);
    std::string& Text(SaveText slot);
    int Get_saveDataVersion() const;

    void InitSaveData(std::string name); // the record of a game that has just begun
    void NewGame(int slot, const std::string& name);
    void LoadGame(int slot, bool isAuto = false); // throws what failed; then there is no game
    void LoadRecord(const Bytes& record);         // a game that is not stored here
    void EraseGame(int slot, bool isAuto);        // for good
    Bytes Pack();                                 // the record that is stored
    void _saveGame(bool isAuto);                  // others ask SaveRecorder::SaveGame
    void Update_setClerkRoomInfo();               // mends the links between staff and their rooms

    // --- Money. The second number says what it was for: Purse::RECORD_ID_...
    std::int64_t AddMoney(std::int64_t add, int recordId); // these two answer what is there now
    std::int64_t SubMoney(std::int64_t sub, int recordId);
    bool ChPayMoney(std::int64_t cost);

    inline static int currentSaveSlot_ = 0; // 0 or 1
    NewGameChoice newGame_;
    int saveLine_ = 0; // how far the last save got, which players tell the support
    int errorLine = 0; // and the last loading; nothing reads it

private:
    static void ResetViews(); // both map views begin as if nothing had been played
    void CheckClock();        // before anything else is read (WorldCheck.cpp, as the next)
    static void CheckWorld(); // when all objects have found each other
    void ReadSections();
    void LinkWorld();
    void MendWorld();
};

} // namespace lumistra
