#pragma once
// What outlives a single game: settings, the summaries of the saved games, high scores, the error log, what one play hands to
// the next, and purchases. One record, written whenever a game is saved or a setting changes.

#include "core/Array.h"
#include "core/Ref.h"
#include "core/Utf8.h"
#include "services/PropertyNames.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace lumistra {

class SystemSave {
public:
    // Nothing reads _OPEN_HIGHSPEED, _TROPHY, _NEW_GAME_COUNT, _GAME_MODE, _INTERSTITIAL, _ADD_TAKE_SAVE_DATA, _SNS_SHARE,
    // _ENDING_NUM and _RESERVED19; they keep their place.
    enum SysSaveInt {
        SYSSAVEI_VER,
        SYSSAVEI_FLAG,
        SYSSAVEI_DLCNT,
        SYSSAVEI_BGM_LEVEL, // 0 to 5
        SYSSAVEI_SE_LEVEL,
        SYSSAVEI_LATEST_GAMES, // which game of each slot was written last, see SaveRecords
        SYSSAVEI_SAVE1_DATE,   // of the saved game: year * 10000 + month * 100 + week; -1: there is none
        SYSSAVEI_SAVE2_DATE,
        SYSSAVEI_AUTO1_DATE,
        SYSSAVEI_AUTO2_DATE,
        SYSSAVEI_CURRENT_SAVE, // slot of the game last started or loaded
        SYSSAVEI_OPEN_HIGHSPEED,
        SYSSAVEI_QUALITY,            // see HasFinePictures
        SYSSAVEI_WALL,               // 0 hides the walls of shops
        SYSSAVEI_SCREEN_ORIENTATION, // -1: as the device
        SYSSAVEI_CURRENCY,           // 1 at first where the language is not Japanese
        SYSSAVEI_PADMODE,
        SYSSAVEI_TROPHY,
        SYSSAVEI_MANAGESTORE_YEAR, // over all games
        SYSSAVEI_RESERVED19,
        SYSSAVEI_NEW_GAME_COUNT,
        SYSSAVEI_GAME_MODE,
        SYSSAVEI_INTERSTITIAL,
        SYSSAVEI_ADD_TAKE_SAVE_DATA,
        SYSSAVEI_SNS_SHARE,
        SYSSAVEI_FIRST_BOOT,
        SYSSAVEI_ENDING_NUM,
        SYSSAVEI_REVIEWED,             // 0 once the player went to the review page
        SYSSAVEI_REVIEWED_GET_PREZENT, // 0 once the thanks for it were given
        SYSSAVEI_END,
    };
    enum SysSaveLong {
        SYSSAVEL_HIGHSCORE,
        SYSSAVEL_NET_HIGHSCORE,
        SYSSAVEL_MONEY_HIGHSCORE,
        SYSSAVEL_MONEY_NET_HIGHSCORE,
        SYSSAVEL_TOWNMAP_HIGHSCORE00, // one a town; -1: none yet
        SYSSAVEL_TOWNMAP_HIGHSCORE09 = SYSSAVEL_TOWNMAP_HIGHSCORE00 + 9,
        SYSSAVEL_END,
    };
    enum SysSaveText {
        SYSSAVES_HIGHSCORE_NAME,
        SYSSAVES_MONEY_HIGHSCORE_NAME,
        SYSSAVES_SAVE1_NAME,
        SYSSAVES_SAVE2_NAME,
        SYSSAVES_SAVE1_MONEY,
        SYSSAVES_SAVE2_MONEY,
        SYSSAVES_AUTO1_NAME,
        SYSSAVES_AUTO2_NAME,
        SYSSAVES_AUTO1_MONEY,
        SYSSAVES_AUTO2_MONEY,
        SYSSAVES_ERROR,
        SYSSAVES_TIME_ZONE,
        SYSSAVES_END,
    };
    // Of the blocks that one play hands to the next, the first of each pair belongs to slot 0.
    enum SysSaveBlock {
        SYSSAVEB_GUEST_STATE,
        SYSSAVEB_ROUNDPLAY_STOREFORM,
        SYSSAVEB_ROUNDPLAY2_STOREFORM,
        SYSSAVEB_ROUNDPLAY_SHELF,
        SYSSAVEB_ROUNDPLAY2_SHELF,
        SYSSAVEB_ROUNDPLAY_GOODS,
        SYSSAVEB_ROUNDPLAY2_GOODS,
        SYSSAVEB_ROUNDPLAY_CLERK_HERO,
        SYSSAVEB_ROUNDPLAY2_CLERK_HERO,
        SYSSAVEB_ROUNDPLAY_CLERK,
        SYSSAVEB_ROUNDPLAY2_CLERK,
        SYSSAVEB_ROUNDPLAY_PARAM,
        SYSSAVEB_ROUNDPLAY2_PARAM,
        SYSSAVEB_ROUNDPLAY_ITEM,
        SYSSAVEB_ROUNDPLAY2_ITEM,
        SYSSAVEB_ROUNDPLAY_GOODSCOMBI,
        SYSSAVEB_ROUNDPLAY2_GOODSCOMBI,
        SYSSAVEB_ROUNDPLAY_OPENINGHOUR,
        SYSSAVEB_ROUNDPLAY2_OPENINGHOUR,
        SYSSAVEB_ZELUN_SERVICE,
        SYSSAVEB_BI_BILLING,
        SYSSAVEB_IMG_ATLAS, // empty: the places of the pictures have a record of their own
        SYSSAVEB_RESERVED22,
        SYSSAVEB_END,
    };
    static constexpr int SYSSAVE_FLAG_RES_DOWNLOADED = 1;

    SystemSave();

    Ref<Property> sysSave_; // never none
    std::int32_t& Int(SysSaveInt slot);
    std::int64_t& Long(SysSaveLong slot);
    std::string& Text(SysSaveText slot);
    Bytes& Block(SysSaveBlock slot);
    bool HasFinePictures() { return Int(SYSSAVEI_QUALITY) == 1; } // translucent and with evenings; others prefer speed

    void InitSystemSaveData(); // the defaults
    bool LoadSystem();         // false: this is the first start
    void _SaveSystem();        // a failure is only logged; others ask SaveRecorder::SaveSystem

    void NoteError(std::string_view error, int longest); // for the support, whose log keeps its last so many characters

    // The saved games, manual or automatic, of slot 0 or 1, as the title offers them.
    static SysSaveInt SaveDateSlot(int slot, bool isAuto);
    static SysSaveText SaveNameSlot(int slot, bool isAuto);
    static SysSaveText SaveMoneySlot(int slot, bool isAuto);
    bool HasGame(int slot, bool isAuto);
    void SetSummary(int slot, bool isAuto, const Bytes& record); // of that game, or of none; fails when it is no game

    std::int64_t GetHighScore() { return Long(SYSSAVEL_HIGHSCORE); }
    void SetHighScore(std::int64_t score) { Long(SYSSAVEL_HIGHSCORE) = score; }
    std::int64_t GetNetHighScore() { return Long(SYSSAVEL_NET_HIGHSCORE); }
    void SetNetHighScore(std::int64_t score) { Long(SYSSAVEL_NET_HIGHSCORE) = score; }
    std::int64_t GetMoneyHighScore() { return Long(SYSSAVEL_MONEY_HIGHSCORE); }
    void SetMoneyHighScore(std::int64_t score) { Long(SYSSAVEL_MONEY_HIGHSCORE) = score; }
    std::int64_t GettMoneyNetHighScore() { return Long(SYSSAVEL_MONEY_NET_HIGHSCORE); }
    void SettMoneyNetHighScore(std::int64_t score) { Long(SYSSAVEL_MONEY_NET_HIGHSCORE) = score; }

    // What the player bought in the store. Until Init_billing, which nothing calls yet, the stored list is kept as it is.
    void Init_billing();
    void Load_billing();
    void Save_billing();

private:
    bool billingSave_ = false;
};

} // namespace lumistra
