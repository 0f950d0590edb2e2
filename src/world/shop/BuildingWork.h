#pragma once
// The building work that the player is at: what is in hand, where it goes, and the line that says what to do next. Placing and
// removing objects and paths change the shop here, whoever asks for it. ShelfData inherits it, so rules write
// ShelfData::buildMode.

#include "core/Ref.h"
#include "world/tables/Names.h"
#include "world/tables/Places.h"

#include <array>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class BuildingWork {
public:
    // --- What the player does, and with what
    // B builds, D removes, M moves; 1 and 2 are the first and the second place that is asked for.
    enum {
        TBMODE_B_TENANT,
        TBMODE_B_ROAD1,
        TBMODE_B_ROAD2,
        TBMODE_D_TENANT,
        TBMODE_D_ROAD1,
        TBMODE_D_ROAD2,
        TBMODE_M_TENANT1,
        TBMODE_M_TENANT2,
        TBMODE_SALE,
        TBMODE_ITEMUSE,
        TBMODE_B_TOWNTENANT,
        TBMODE_B_FIRST_MYSTORE,
        TBMODE_MAX,
    };
    static constexpr int TENANTID_DESTRUCT = -1, TENANTID_MOVE = -2;
    static constexpr int COST_DESTRUCT = 0, COST_MOVE = 300;
    inline static int buildGameDataIndex = 0; // the kind that is built, or TENANTID_...
    inline static int buildMode = 0;          // TBMODE_...
    inline static int buildMapchipDirect = 0;
    inline static HalfTile firstSelectAddress2;        // where a road begins, or what is moved stands
    inline static Weak<Shelf> buildSelectShelf;        // that is moved
    inline static Ptr<GoodsData> buildGoodsData;       // that the new object will show
    inline static Ptr<MaterialData> buildMaterialData; // that it will keep
    inline static CameraPoint effect_pos;              // of the preview
    inline static int effect_direct = 0;

    // Unused: firstSelectAddress2 is set directly.
    static void BuildRoadFirstSelect(HalfTile address2) { firstSelectAddress2 = address2; }
    static void DestructRoadFirstSelect(HalfTile address2) { firstSelectAddress2 = address2; }
    static void MoveTenantFirstSelect(HalfTile address2) { firstSelectAddress2 = address2; }

    // --- Objects and roads of a shop
    // mapRefresh: what follows from the shop's objects is worked out anew. processBuild: it is under construction first.
    static Ref<Shelf> Build(Map& map, Tile address, HalfTile address2, const ShelfData& shelfData, int mapchipFrame,
                            bool mapRefresh, bool processBuild);
    // effect: dust, and bubbles at the neighbours. moveShelf: it stands elsewhere already, so nothing comes back to the player.
    static void DestructShelf(const Ref<Shelf>& shelf, bool effect, Map& map, bool moveShelf);
    // Roads run from firstSelectAddress2 along the longer way to address_end; their pieces begin with the smaller coordinate.
    static std::vector<HalfTile> GetRoadLine(HalfTile address_end);
    // Answers how many pieces change. chBuildRoadNum: only counts them.
    static int BuildRoad(HalfTile address_end, const ShelfData& shelfData, Map& map, bool chBuildRoadNum);
    static int DestructRoad(Map& map, HalfTile address_end); // answers how long the line is inside the map

    // --- The line that tells the player what to do (BuildingWork_HelpLine.cpp)
    static constexpr std::array<const char*, TBMODE_MAX> TBMODE_HELPMSGS = {
        "どこに建設しますか",   "どこから敷きますか",   "どこまで敷きますか", "どこを撤去しますか",
        "どこから撤去しますか", "どこまで撤去しますか", "どれを移動しますか", "どこに移動しますか",
        "どの棚をSALEしますか", "どの棚に使いますか",   "どこに誘致しますか", "出店場所を選択してください"};
    static constexpr const char *TBMODE_HELPMSG_OUTTOWN = "街内を選択してください",
                                *TBMODE_HELPMSG_NOTSELECT = "そこは設置できません", *TBMODE_HELPMSG_DESTRUCT = "撤去しました",
                                *TBMODE_HELPMSG_BUILD = "設置しました",
                                *TBMODE_HELPMSG_BUILD_IN = "<co=000DFF>店内</co>に設置しましょう",
                                *TBMODE_HELPMSG_BUILD_BACKYARD = "<co=000DFF>ﾊﾞｯｸﾔｰﾄﾞ</co>に設置しましょう",
                                *TBMODE_HELPMSG_BUILD_OUT = "<co=000DFF>店外</co>に設置しましょう",
                                *TBMODE_HELPMSG_NOBUILD_TOWNTENANT = "そこには誘致できません",
                                *TBMODE_HELPMSG_OVERCOST = "設置コストが満杯です",
                                *TBMODE_HELPMSG_NEAR_DOOR = "ドア付近は設置できません";
    // Why nothing can stand there. From _INSTORE on they tell where an object belongs, by ShelfData::SETPLACE_...
    enum {
        TMMODE_HELPMSG_NOTBUILD_SHELF,
        TMMODE_HELPMSG_NOTBUILD_INSTORE,
        TMMODE_HELPMSG_NOTBUILD_BACKYARD,
        TMMODE_HELPMSG_NOTBUILD_OUTSTORE,
        TMMODE_HELPMSG_NOTBUILD_OUTSTORE_WALK,
    };
    static constexpr std::array<const char*, 5> TBMODE_HELPMSG_NOTBUILD = {TBMODE_HELPMSG_NOTSELECT, TBMODE_HELPMSG_BUILD_IN,
                                                                           TBMODE_HELPMSG_BUILD_BACKYARD,
                                                                           TBMODE_HELPMSG_BUILD_OUT, "歩道に設置してください"};
    inline static std::string tbmode_helpMsg;
    inline static int tbmode_helpMsgCnt = 0, tbmode_helpMsgCnt_force = 0; // steps that it stays

    // The kind of object is none where nothing is built.
    static void ChangeTBMode(int nextMode, Ptr<const ShelfData> shelfData);
    static void SetHelpMsgInit(Ptr<const ShelfData> shelfData); // what the step always says
    static void SetHelpMsgForce(std::string_view helpMsg);      // for a while, whatever happens
    static void SetHelpMsg(std::string_view helpMsg);           // for a moment, unless the one above stays
    static void UpdateHelpMsg(Ptr<const ShelfData> shelfData);
};

} // namespace lumistra
