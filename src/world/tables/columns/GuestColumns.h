#pragma once
// What the table says about a kind of person: guests, passers-by and those who can be hired. Staff have these columns, too,
// copied when they are hired.

#include "core/Array.h"
#include "world/tables/columns/BaseData.h"
#include "world/tables/columns/TableRow.h"

#include <string>

namespace lumistra {

struct GuestColumns : BaseData {
    static constexpr const char* TABLE = "guestData";
    static constexpr int FLAG_INIT = 1, FLAG_INIT_ADVERTISE = 2;             // found from the start; heard of
    static constexpr int FLAG_INIT_RESTROOM = 4;                             // begins without a shop
    static constexpr int FLAG_PARTTIMEJOB_CHARA = 8, FLAG_MANAGE_CHARA = 16; // models for those who are hired
    static constexpr int FLAG_WININFO_CHARA = 32;                            // the figure that windows dress up
    static constexpr int FLAG_HERO_CHARA = 64;
    static constexpr int FLAG_GAME_ADVERTISE_SEE = 128; // lists show the figure of a guest who is only heard of
    static constexpr int FLAG_USE_CONTINUEDATA = 256;   // a new game keeps its state
    enum { CHARATYPE_GUEST, CHARATYPE_CLERK, CHARATYPE_PASSER };
    enum { GENDER_MALE, GENDER_WOMAN };
    enum { CATEGORY_MANAGER, CATEGORY_PARTTIMEJOB };

    std::string name1_, name2_; // family, given
    int faceImg_ = 0, bodyImg_ = 0;
    int gender_ = 0;
    int generation_ = 0; // GuestData::GENERATION_NAME
    int charaType_ = 0;
    int clerkCategory_ = 0;
    int rankId_ = 0;                 // of a model: how highly rated the shops are that hire by it
    Array<int> appearTermCategoryP_; // the pull on each generation that a place needs
    int appearTermPCustomer_ = 0;    // the people that a place needs
    Array<int> appearKindW_;         // weight of each town point
    Array<int> wallet_;              // at level 1 and 99
    int advertiseCost_ = 0;
    int inviteExpMax_ = 0, inviteExpMax2_ = 0; // the interest of a regular, at level 1 and 99
    Array<int> noteChargeRate_;                // percent, by colour of the heart
    int favorStoreForm_ = 0;                   // the kind of shop that it likes
    int walkSpeed_ = 0, walkRunRate_ = 0;      // percent who run ahead
    ZippedPairs groupStructure_;               // who comes along: kind of guest or -1 for the same, how many
    int starNum_ = 0;                          // 1 to 5
    int xlsInitGrowType_ = 0;                  // a row of growTypeData
    Array<int> xlsInitParam_;                  // by GuestData::PARAM_...
    Array<int> xlsRBPhysicalRecover_;          // strength against rivals that its shop regains each month, at level 1 and 99
    Array<int> xlsInitBonusP_;                 // points given out already, by GuestData::PARAM_...
    int xlsInitBonusPElse_ = 0;                // and those that are left
    Array<int> xlsInitWorkPolicy_;             // by GuestData::CLERKW_...
    Array<int> xlsInitEquip_;
    int xlsInitEquipNum_ = 0; // open slots
    Script execsScript1_, execsScript2_;

    COLUMNS(id_, name1_, name2_, faceImg_, bodyImg_, gender_, generation_, charaType_, clerkCategory_, rankId_,
            appearTermCategoryP_, appearTermPCustomer_, appearKindW_, wallet_, advertiseCost_, inviteExpMax_, inviteExpMax2_,
            noteChargeRate_, favorStoreForm_, walkSpeed_, walkRunRate_, groupStructure_, starNum_, xlsInitGrowType_,
            xlsInitParam_, xlsRBPhysicalRecover_, xlsInitBonusP_, xlsInitBonusPElse_, xlsInitWorkPolicy_, xlsInitEquip_,
            xlsInitEquipNum_, execsScript1_, execsScript2_, flag_);
};

} // namespace lumistra
