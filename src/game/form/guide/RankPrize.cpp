// What the prize for a new rank consists of: as an outlook, and when the player gets it.

#include "ContentIds.h"
#include "game/data/EventData.h"
#include "game/data/GoodsData.h"
#include "game/data/GuestData.h"
#include "game/data/ItemData.h"
#include "game/data/RankUpPrizeData.h"
#include "game/data/StoreFormData.h"
#include "game/data/TownTenantData.h"
#include "game/form/frame/SubForm.h"
#include "game/main/AppData.h"
#include "game/sim/player/UserData.h"

#include <string>
#include <vector>

namespace lumistra {

namespace {

// The next of the great prizes, which belong to one rank each, behind the prize that comes next; none when all are won.
const RankUpPrizeData* FindGreatPrize(int nextRank) {
    // One pass over the whole table, so the rows may stand in any order. The result points to a
    // row of that table or is null, and the caller must check it.
    const RankUpPrizeData* found = nullptr;
    for (const RankUpPrizeData& row : AppData::GetInstance().rankUpPrizeData_) {
        const int rank = row.appearGoalRank_[0];
        // The rank must lie strictly above nextRank, so the prize already on show is not named
        // again. With nextRank 5 and fixed prizes at 3, 5, 10 and 8, the first two are passed
        // over, 10 is kept, and then 8 replaces it. Of two rows with the same rank the earlier one
        // stays.
        if (row.appearType_ == RankUpPrizeData::APPEARTYPE_FIX && rank > nextRank && (!found || rank < found->appearGoalRank_[0]))
            found = &row;
    }
    return found;
}

// One window in two roles, told apart by type_. As an outlook it closes on either key and changes
// nothing; at the handing over it takes only the confirming key, so the player cannot go back past
// the prize.
class RankPrize : public SubForm {
    static constexpr int LINE = 16, REST = 85, NAME_RIGHT = 204;
    std::vector<ScriptLine> parts_;

    bool IsHandedOver() const { return type_ == TYPE_STORE_GUIDELINE_PRIZE_GET; }
    // The stored rank is the one already reached, so a shop of rank 3 looks at the prize for rank
    // 4. HandOver raises it only at the end, which lets both roles use the same sum.
    static int NextRank() { return UserData::GetInstance().shopManageP_[UserData::SHOPMANAGEP_STORE_RANK] + 1; }
    static RankUpPrizeData& Prize() { return UserData::GetInstance().GetRankUpPrizeData(); }

    void SetUp() override {
        // The shelf key is left out of the picture but is still granted, because HandOver runs the
        // full script and not parts_. Filtering here, before anything is measured, keeps the
        // window from reserving an empty row for it. Each script line needs at least its command
        // in part[0].
        for (const ScriptLine& part : Prize().execsScript_)
            if (part[0] != EventData::SCR_DISCOVER_SHELFKEY) parts_.push_back(part);
    }
    void Step() override {
        if (IsHandedOver()) {
            if (IsDecided()) HandOver();
        } else if (IsDecided() || IsBack()) {
            Close();
        }
    }
    void HandOver() {
        UserData& player = UserData::GetInstance();
        // The order matters: the script is run while Prize() still gives the row on show, and the
        // rank goes up before SetRankUpPrizeData, so that this call finds the new rank.
        AppData::GetInstance().ExecuteScript(Prize().execsScript_);
        ++player.shopManageP_[UserData::SHOPMANAGEP_STORE_RANK];
        player.SetRankUpPrizeData();
        Close();
    }

    // --- Picture
    void Paint(Graphics& g) override {
        // The window grows with the list and stays centred on y 120. Three parts give a height of
        // 16 * 3 + 85 = 133 and a top of 120 - 66 = 54; the rows then begin at 100, 116 and 132.
        const int count = static_cast<int>(parts_.size()), height = LINE * count + REST, top = 120 - height / 2;
        AppData::DrawWindow2(g, 238, height, "");
        PaintHeading(g, top + 5);
        Draw_winChara(g, WINCHARA00_PRESIDENT, 34, top + 38, WINCHARA_SEB_WALK, 1, 0);
        Draw_winChara(g, WINCHARA01_HISHO, 206, top + 38, WINCHARA_SEB_WALK, 2, 0);
        DrawLabel(g, Prize().name_, 120, top + 25, SC_WINDOW_BLUE, CENTERED, 130);
        AppData::DrawBox3(g, 12, top + 40, 222, top + 50 + LINE * count);
        AppData::DrawVerticalScroll(g, 226, top + 41, 5, LINE * count + 8, 0, count - 1, count);
        for (int i = 0; i < count; ++i) PaintPart(g, parts_[static_cast<std::size_t>(i)], top + 46 + LINE * i);
        PaintBottom(g, top + height - 16);
        TouchAnywhere();
    }
    void PaintHeading(Graphics& g, int y) const {
        if (IsHandedOver()) return DrawLabel(g, "ﾗﾝｸｱｯﾌﾟ賞品をGET!", 120, y, SC_WINDOW_WHITE, CENTERED, 200);
        constexpr int STAR = 12, FONT = 12;
        const std::string rest = std::to_string(NextRank()) + LT("のﾗﾝｸｱｯﾌﾟ賞品");
        // Star and text are centred as one piece. A text 96 wide makes 108 with the star, so the
        // star starts at 66, the text at 78, and both end at 174.
        const int x = 120 - (Get_strLen(g, rest, FONT) + STAR) / 2;
        AppData::Draw_star(g, x, y, 1, 1, LEFT);
        DrawLabel(g, rest, x + STAR, y, SC_WINDOW_WHITE);
    }
    void PaintBottom(Graphics& g, int y) const {
        if (!IsHandedOver()) {
            const RankUpPrizeData* const great = FindGreatPrize(NextRank());
            // A tab separates the values for <0> and <1>. Without a great prize ahead the pointer
            // is null and the general encouragement is shown.
            const std::string hint =
                great ? LT("ランク<0>で<1>", std::to_string(great->appearGoalRank_[0]) + "\t" + LT(great->name_))
                      : LT("評判を上げて獲得しましょう!");
            return DrawLabel(g, hint, 120, y + 2, SC_WINDOW_WHITE, CENTERED, 220);
        }
        g.FillRect(95, y, 50, 17, SC_WINDOW_SELECT);
        DrawLabel(g, "了解", 120, y + 3, SC_WINDOW_WHITE, CENTERED, 46);
        DrawFinger(g, 146, y + 9);
    }
    static void PaintPart(Graphics& g, const ScriptLine& part, int y) {
        constexpr int LABEL_X = 36, ICON = 20, ICON_BOTTOM = 13;
        AppData::DrawSeb(g, ICON + 5, y + ICON_BOTTOM, content::RESCOM_SEB_GAME_TRESURE, content::RESCOM_IMG_GAME_TRESURE, 0);
        const AppData& game = AppData::GetInstance();
        // What the second entry means depends on the command: an amount for money, hearts and
        // coins, a row number for the discoveries. A line with the command alone counts as 0.
        const int value = part.size() > 1 ? part[1] : 0;
        const auto label = [&](const char* text) { DrawLabel(g, text, LABEL_X, y, SC_WINDOW_BLACK, LEFT, 66); };
        // The space is taken from the right edge and from the width alike, so the left limit stays
        // put: 204 - 98 and 182 - 76 are both 106, just clear of the label, which ends at 102.
        const auto name = [&](const std::string& text, int space = 0) {
            constexpr int WIDTH = 98;
            DrawLabel(g, text, NAME_RIGHT - space, y, SC_WINDOW_BLACK, RIGHT, WIDTH - space);
        };
        switch (part[0]) {
        case EventData::SCR_MONEY:
            label("お金");
            return AppData::Draw_moneyBill(g, content::RESCOM_SEB_NUMBER08, NAME_RIGHT, y + 1, value, 0, RIGHT);
        case EventData::SCR_HEART:
            label("ﾊｰﾄﾎﾟｲﾝﾄ");
            return AppData::Draw_heartNum(g, content::RESCOM_SEB_NUMBER08, NAME_RIGHT, y + 1, value, 2, RIGHT);
        case EventData::SCR_COIN:
            label("コイン");
            return AppData::Draw_coinNum(g, content::RESCOM_SEB_NUMBER08, NAME_RIGHT, y + 1, value, 2, RIGHT);
        case EventData::SCR_DISCOVER_TOWNTENANT: return label("誘致施設"), name(game.townTenantData_[value].name_);
        case EventData::SCR_DISCOVER_GOODS: return label("商品"), name(game.goodsData_[value].name_);
        case EventData::SCR_DISCOVER_ITEM: return label("アイテム"), name(game.itemData_[value].name_);
        case EventData::SCR_DISCOVER_ITEM_MULTIPLE: {
            constexpr int COUNT = 22;
            label("アイテム");
            name(game.itemData_[value].name_, COUNT);
            // The number of pieces is the third entry; a line without it means one.
            return AppData::Draw_multiValue(g, NAME_RIGHT, y + 1, part.size() > 2 ? part[2] : 1, content::RESCOM_SEB_NUMBER08,
                                            RIGHT);
        }
        case EventData::SCR_DISCOVER_CLERK: return label("スタッフ"), name(GuestData::GetName12(*game.guestData_[value]));
        case EventData::SCR_DISCOVER_STOREFORM: return label("お店形態"), name(game.storeFormData_[value].name_);
        default: return;
        }
    }
};

} // namespace

MAKE_SCREEN(RankPrize)

} // namespace lumistra
