#pragma once
// The numbers and tables that the whole game shares.

#include "EventIds.h"
#include "world/MyConfig.h"
#include "world/tables/Places.h"

#include <array>
#include <cstdint>

namespace lumistra {

class GameConstants : public EventIds {
public:
    static constexpr int APPLI_VERSION = MyConfig::APPLI_VERSION;
    static constexpr int SAVEDATA_VERSION = 1;
    static constexpr int MAP_MAX = 3; // shops that the player runs at the same time
    static constexpr int ENDING_YEAR = 15;
    static constexpr int BASE_FRAMERATE = 20;
    static constexpr int ERR_NUM = -1; // unused
    static constexpr int YES = 0, NO = 1;

    // --- Time: a step moves the clock by FRAME_TIME1 units. A month of four weeks shows as one day of 24 hours.
    static constexpr int FRAME_TIME1 = 108;
    static constexpr int WEEK_SECOND = 108000;
    static constexpr int WEEKDAY_NUM = 4;
    static constexpr int MONTH_SECOND = WEEKDAY_NUM * WEEK_SECOND;
    static constexpr int MONTH_FRAMENUM = MONTH_SECOND / FRAME_TIME1;
    static constexpr int MONTHS_OF_A_YEAR = 12, DECEMBER = 11; // months count from 0
    static constexpr int ONEHOUR_FRAMENUM = MONTH_FRAMENUM / 24;

    // --- Records of the stores
    static constexpr int RS_SYSTEM = 0, RS_RESOURCE = 1, RS_OFFERWALL = 2, RS_LAYOUT = 3;
    enum { RSSYS_SYSSAVE, RSSYS_SAVE1, RSSYS_SAVE2, RSSYS_AUTO1, RSSYS_AUTO2 };
    enum {
        RSRES_TEST,
        RSRES_COM,
        RSRES_MAPCHIP,
        RSRES_MAPCHIP_NIGHT,
        RSRES_EFFECT,
        RSRES_MAP,
        RSRES_EVENT,
        RSRES_XLS,
        RSRES_TITLE,
        RSRES_SOUND,
        RSRES_MAPCHIPTOWN00,
        RSRES_MAPCHIPTOWN01,
        RSRES_MAPCHIPTOWN02,
        RSRES_MAPCHIPTOWN03,
        RSRES_MAPCHIPTOWN_NIGHT,
        RSRES_HUMAN,
        RSRES_CLERK,
        RSRES_COMSP,
        RSRES_FREEPLAY,
        RSRES_INSTALL,
        RSRES_END,
    };
    static constexpr std::array<const char*, 5> SAVE_RECORD_NAMES = {"system", "save1", "save2", "auto1", "auto2"};
    static constexpr std::array<const char*, RSRES_END> RESOURCE_RECORD_NAMES = {
        "test",             // RSRES_TEST
        "common",           // RSRES_COM
        "mapchipShop",      // RSRES_MAPCHIP
        "mapchipShopNight", // RSRES_MAPCHIP_NIGHT
        "effect",           // RSRES_EFFECT
        "map",              // RSRES_MAP
        "event",            // RSRES_EVENT
        "xls",              // RSRES_XLS
        "title",            // RSRES_TITLE
        "sound",            // RSRES_SOUND
        "mapchipTown00",    // RSRES_MAPCHIPTOWN00
        "mapchipTown01",    // RSRES_MAPCHIPTOWN01
        "mapchipTown02",    // RSRES_MAPCHIPTOWN02
        "mapchipTown03",    // RSRES_MAPCHIPTOWN03
        "mapchipTownNight", // RSRES_MAPCHIPTOWN_NIGHT
        "human",            // RSRES_HUMAN
        "clerk",            // RSRES_CLERK
        "commonSp",         // RSRES_COMSP
        "freePlay",         // RSRES_FREEPLAY
        "install",          // RSRES_INSTALL
    };

    // --- Sounds: ten pieces of music, then the effects
    enum {
        RESSOUND_SND_BGM_MAIN_A_MAE,
        RESSOUND_SND_BGM_MAIN_A_USHIRO,
        RESSOUND_SND_BGM_MAIN_B_MAE,
        RESSOUND_SND_BGM_MAIN_B_USHIRO,
        RESSOUND_SND_BGM_MAIN_C_MAE,
        RESSOUND_SND_BGM_MAIN_C_USHIRO,
        RESSOUND_SND_BGM_TITLE_MAE,
        RESSOUND_SND_BGM_TITLE_USHIRO,
        RESSOUND_SND_BGM_LOOP_DONDOKO,
        RESSOUND_SND_BGM_LOOP_YUTTARI,
        RESSOUND_SND_SE_FANFARE,
        RESSOUND_SND_SE_YOROKOBI,
        RESSOUND_SND_SE_KANASHIMI,
        RESSOUND_SND_SE_CLOSE,
        RESSOUND_SND_SE_LVUP,
        RESSOUND_SND_SE_OPEN,
        RESSOUND_SND_SE_PINGPONG,
        RESSOUND_SND_SE_RIVAL,
        RESSOUND_SND_SE_STORY_REGI1,
        RESSOUND_SND_SE_STORY_REGI2,
        RESSOUND_SND_SE_STORY_REGI3,
        RESSOUND_SND_SE_STORY_REGI4,
        RESSOUND_SND_SE_STORY_REGI5,
        RESSOUND_SND_SE_STORY_REGI6,
        RESSOUND_SND_06DECIDE,
        RESSOUND_SND_SE_KIRAN1,
        RESSOUND_SND_SE_BU,
        RESSOUND_SND_SE_07,
        RESSOUND_SND_SE_KIRAN2,
        RESSOUND_SND_SE_MISS,
        RESSOUND_END,
    };
    static constexpr int MUSIC_END = RESSOUND_SND_SE_FANFARE;

    // --- Soft keys, known by their text
    enum {
        SOFT_NONE,
        SOFT_KETTEI,
        SOFT_END,
        SOFT_MODORU,
        SOFT_HAI,
        SOFT_IIE,
        SOFT_KAKUNIN,
        SOFT_SAVE,
        SOFT_MENU,
        SOFT_MAP,
        SOFT_HELP,
        SOFT_MY,
        SOFT_HIGH_RANK,
        SOFT_SITE,
        SOFT_LEFT,
        SOFT_RIGHT,
        SOFT_AUTO,
        SOFT_HINT,
        SOFT_CHANGE,
        SOFT_REMOVE,
        SOFT_EXPLAIN,
        SOFT_INFO,
        SOFT_SCOPE,
        SOFT_CUSTOMER,
        SOFT_TENANT,
        SOFT_MOVE,
        SOFT_START,
        SOFT_SELL,
        SOFT_PRIZE,
        SOFT_DICTIONARY,
        SOFT_SHOP_BUY,
        SOFT_SHOP_SELL,
        SOFT_STARTING,
        SOFT_CLOSE,
        SOFT_PRINT,
        SOFT_DEBUG,
        SOFT_INVERSION,
        SOFT_DEBUG_CLEAR,
        SOFT_RESERVED38,
        SOFT_PASSWORD,
        SOFT_RIREKI,
        SOFT_INSTALLBONUS,
        SOFT_TAPJOY,
        SOFT_RESTORE,
        SOFT_RESERVED44,
        SOFT_RESERVED45,
        SOFT_LABEL_END,
    };
    static constexpr std::array<const char*, SOFT_LABEL_END> softLabels_ = {
        "",         // SOFT_NONE
        "決定",     // SOFT_KETTEI
        "終了",     // SOFT_END
        "戻る",     // SOFT_MODORU
        "はい",     // SOFT_HAI
        "いいえ",   // SOFT_IIE
        "確認",     // SOFT_KAKUNIN
        "セーブ",   // SOFT_SAVE
        "メニュー", // SOFT_MENU
        "MAP",      // SOFT_MAP
        "HELP",     // SOFT_HELP
        "自分",     // SOFT_MY
        "上位",     // SOFT_HIGH_RANK
        "ｻｲﾄ",      // SOFT_SITE
        "←",        // SOFT_LEFT
        "→",        // SOFT_RIGHT
        "自動",     // SOFT_AUTO
        "ヒント",   // SOFT_HINT
        "切替",     // SOFT_CHANGE
        "外す",     // SOFT_REMOVE
        "説明",     // SOFT_EXPLAIN
        "情報",     // SOFT_INFO
        "追跡",     // SOFT_SCOPE
        "お客",     // SOFT_CUSTOMER
        "店舗",     // SOFT_TENANT
        "移動",     // SOFT_MOVE
        "開始",     // SOFT_START
        "売物",     // SOFT_SELL
        "賞品",     // SOFT_PRIZE
        "辞典",     // SOFT_DICTIONARY
        "購入",     // SOFT_SHOP_BUY
        "売却",     // SOFT_SHOP_SELL
        "出発",     // SOFT_STARTING
        "閉じる",   // SOFT_CLOSE
        "print",    // SOFT_PRINT
        "debug",    // SOFT_DEBUG
        "回転",     // SOFT_INVERSION
        "d_ｸﾘｱｰ",   // SOFT_DEBUG_CLEAR
        "",         // SOFT_RESERVED38
        "ﾊﾟｽﾜｰﾄﾞ",  // SOFT_PASSWORD
        "履歴",     // SOFT_RIREKI
        "GET!!",    // SOFT_INSTALLBONUS
        "TAPJOY",   // SOFT_TAPJOY
        "復元",     // SOFT_RESTORE
        "",         // SOFT_RESERVED44
        "",         // SOFT_RESERVED45
    };

    // --- Screens by their form id; FORMID_SUB is every window
    enum { FORMID_BOOT, FORMID_TITLE, FORMID_RANK, FORMID_SUB, FORMID_DEBUG, FORMID_PRINT, FORMID_GAME, FORMID_TOWN };

    enum { DATA_CATEGORY, DATA_CHARA, DATA_CHIP, DATA_EVENT, DATA_ITEM }; // unused

    // --- Bits of the saved game's flags; scripts set and clear them by number
    static constexpr int FLAG_BROADCAST = 1, FLAG_MERCHANT = 2, FLAG_INVEST = 4, FLAG_GUIDEBOOK = 8, FLAG_EXPL_BUILD = 256,
                         FLAG_EXPL_BUILD_ROAD = 512, FLAG_EXPL_CUSTOMER_FOLLOW = 1024, FLAG_EXPL_GUIDEBOOK = 2048;
    enum { PLANSTATE_READY, PLANSTATE_EXEC }; // unused

    // --- Directions and neighbourhoods on the grid
    enum { DIRECT_UP, DIRECT_RIGHT, DIRECT_DOWN, DIRECT_LEFT };
    static constexpr const Tile (&DIRECT)[FACINGS] = FACING_STEPS;
    static constexpr auto DIRECT_RECT = StepsWithin<1>(), DIRECT_RECT2 = StepsWithin<2>();
    static constexpr std::array<Tile, 13> DIRECT_PYRAMID = {
        {{0, 2}, {-1, 1}, {0, 1}, {1, 1}, {-2, 0}, {-1, 0}, {0, 0}, {1, 0}, {2, 0}, {-1, -1}, {0, -1}, {1, -1}, {0, -2}}};
    static constexpr std::array<Tile, 5> DIRECT_CROSS = {{{0, 1}, {-1, 0}, {0, 0}, {1, 0}, {0, -1}}};

    static constexpr int TOWNMAPCHIP_ALPHA = 25; // of town tiles that are drawn see-through
};

} // namespace lumistra
