// What the prize for a new rank consists of: as an outlook, and when the player gets it.

#include "ContentIds.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/SubForm.h"
#include "game/frame/ThingIcons.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/EventData.h"
#include "world/tables/GoodsData.h"
#include "world/tables/GuestData.h"
#include "world/tables/ItemData.h"
#include "world/tables/RankUpPrizeData.h"
#include "world/tables/StoreFormData.h"
#include "world/tables/TownTenantData.h"

#include <algorithm>
#include <string>
#include <vector>

namespace lumistra {

namespace {

// Shows what the prize for the next rank consists of, one line per part, either as an outlook or
// as the moment of handing over; type_ alone tells which. SetUp copies the script lines of the
// prize into parts_ once, and Paint derives the height of the window and the place of each line
// from their number. Step waits for the player: the outlook just closes, while the handing over
// first calls RiseInRank and then closes. Heading and bottom line follow the same distinction.
class RankPrize : public SubForm {
    static constexpr int LINE = 16, REST = 85, NAME_RIGHT = 204;
    // In each line, element 0 is the command, element 1 its value or table index, and element 2,
    // where present, a count.
    std::vector<ScriptLine> parts_;

    bool IsHandedOver() const { return type_ == TYPE_STORE_GUIDELINE_PRIZE_GET; }
    static int NextRank() { return UserData::GetInstance().company.figures_.rank + 1; }
    static RankUpPrizeData& Prize() { return UserData::GetInstance().reputation.GetRankUpPrizeData(); }

    // The key to an object is no present: the object must still be paid for.
    void SetUp() override {
        // Lines keep the order of the script. Each needs at least one element, since part[0] is
        // read without a test.
        for (const ScriptLine& part : Prize().execsScript_)
            if (part[0] != EventData::SCR_DISCOVER_SHELFKEY) parts_.push_back(part);
    }
    void Step() override {
        if (IsHandedOver()) {
            // Back is not asked for here, so the window cannot be left without the rise in rank.
            // Close follows at once, so one window raises the rank only once.
            if (!IsDecided()) return;
            UserData::GetInstance().reputation.RiseInRank();
            Close();
        } else if (IsDecided() || IsBack()) {
            Close();
        }
    }
    // --- Picture
    void Paint(Graphics& g) override {
        // Three parts give a height of 48 + 85 = 133 and a top of 120 - 66 = 54. The box then runs
        // from 100 to 158, with the parts at 106, 122 and 138.
        const int count = static_cast<int>(parts_.size()), height = LINE * count + REST, top = 120 - height / 2;
        WindowDrawing::DrawWindow2(g, 238, height, "");
        PaintHeading(g, top + 5);
        DrawHosts(g, 34, 206, top + 44);
        DrawLabel(g, Prize().name_, 120, top + 29, SC_WINDOW_BLUE, CENTERED, 130);
        WindowDrawing::DrawBox3(g, 12, top + 46, 222, top + 56 + LINE * count);
        // The parts all fit, because the window grows with them; so the position is a constant 0
        // and the number of visible lines equals count.
        WindowDrawing::DrawVerticalScroll(g, 226, top + 47, 5, LINE * count + 8, 0, count - 1, count);
        for (int i = 0; i < count; ++i) PaintPart(g, parts_[i], top + 52 + LINE * i);
        PaintBottom(g, top + height - 16);
        TouchAnywhere();
    }
    void PaintHeading(Graphics& g, int y) const {
        if (IsHandedOver()) return DrawLabel(g, "ﾗﾝｸｱｯﾌﾟ賞品をGET!", 120, y, SC_WINDOW_WHITE, CENTERED, 200);
        constexpr int STAR = 12, FONT = 12;
        const std::string rest = std::to_string(NextRank()) + LT("のﾗﾝｸｱｯﾌﾟ賞品");
        // Star and text are centred as one: a text of 96 pixels gives x = 120 - 54 = 66, and the
        // text itself starts at 78.
        const int x = 120 - (Get_strLen(g, rest, FONT) + STAR) / 2;
        NumberDrawing::Draw_star(g, x, y, 1, 1, LEFT);
        DrawLabel(g, rest, x + STAR, y, SC_WINDOW_WHITE);
    }
    void PaintBottom(Graphics& g, int y) const {
        if (!IsHandedOver()) return DrawLabel(g, "評判を上げて獲得しましょう!", 120, y + 2, SC_WINDOW_WHITE, CENTERED, 220);
        g.FillRect(95, y, 50, 17, SC_WINDOW_SELECT);
        DrawLabel(g, "了解", 120, y + 3, SC_WINDOW_WHITE, CENTERED, 46);
        DrawFinger(g, 146, y + 9);
    }
    static void PaintPart(Graphics& g, const ScriptLine& part, int y) {
        constexpr int LABEL_X = 36, CHEST_X = 25, CHEST_BOTTOM = 13, ICON = 17;
        WindowDrawing::DrawSeb(g, CHEST_X, y + CHEST_BOTTOM, content::RESCOM_SEB_GAME_TRESURE, content::RESCOM_IMG_GAME_TRESURE,
                               0);
        const AppData& game = AppData::GetInstance();
        // A line without a value counts as 0: an amount is shown as 0, and a table is read at
        // entry 0. Otherwise the value is used as an index unchecked, so the script must name an
        // existing entry.
        const int value = part.size() > 1 ? part[1] : 0;
        const auto label = [&](const char* text) { DrawLabel(g, text, LABEL_X, y, SC_WINDOW_BLACK, LEFT, 66); };
        // Answers where an icon stands before it.
        const auto drawName = [&](const std::string& text, int space = 0) {
            constexpr int WIDTH = 98, FONT = 12;
            DrawLabel(g, text, NAME_RIGHT - space, y, SC_WINDOW_BLACK, RIGHT, WIDTH - space);
            // The name ends at the right edge, so its start depends on its width. A name of 60
            // pixels gives 204 - 60 - 17 = 127; with 22 kept free for a count it gives 105. Beyond
            // 98 the width no longer counts, so the icon never stands left of 89.
            return NAME_RIGHT - std::min(Get_strLen(g, LT(text), FONT) + space, WIDTH) - ICON;
        };
        switch (part[0]) {
        case EventData::SCR_MONEY:
            label("お金");
            return NumberDrawing::Draw_moneyBill(g, DARK_DIGITS, NAME_RIGHT, y + 1, value, 0, RIGHT);
        case EventData::SCR_HEART:
            label("ﾊｰﾄﾎﾟｲﾝﾄ");
            return NumberDrawing::Draw_heartNum(g, DARK_DIGITS, NAME_RIGHT, y + 1, value, 2, RIGHT);
        case EventData::SCR_COIN:
            label("コイン");
            return NumberDrawing::Draw_coinNum(g, DARK_DIGITS, NAME_RIGHT, y + 1, value, 2, RIGHT);
        case EventData::SCR_DISCOVER_TOWNTENANT:
            label("誘致施設");
            // This kind has no icon, so the position that drawName answers is not needed.
            drawName(game.tables.townTenantData_[value].name_);
            return;
        case EventData::SCR_DISCOVER_GOODS: {
            const GoodsData& goods = game.tables.goodsData_[value];
            label("商品");
            const int x = drawName(goods.name_);
            return DrawIconOf(g, x, y - 2, goods);
        }
        case EventData::SCR_DISCOVER_ITEM:
        case EventData::SCR_DISCOVER_ITEM_MULTIPLE: {
            constexpr int COUNT_SPACE = 22;
            // Both kinds of item share one path. Only the second keeps space at the right for a
            // number, which is 1 if the script gives none.
            const bool isCounted = part[0] == EventData::SCR_DISCOVER_ITEM_MULTIPLE;
            const ItemData& item = game.tables.itemData_[value];
            label("アイテム");
            const int x = drawName(item.name_, isCounted ? COUNT_SPACE : 0);
            DrawIconOf(g, x, y - 2, item);
            if (!isCounted) return;
            return NumberDrawing::Draw_multiValue(g, NAME_RIGHT, y + 1, part.size() > 2 ? part[2] : 1, DARK_DIGITS, RIGHT);
        }
        case EventData::SCR_DISCOVER_CLERK: {
            const Ref<GuestData>& clerk = game.tables.guestData_[value];
            label("スタッフ");
            const int x = drawName(GuestData::GetName12(*clerk));
            return Draw_charaClip2(g, x, y - 1, clerk, TO_THE_RIGHT, ICON, LINE);
        }
        case EventData::SCR_DISCOVER_STOREFORM:
            label("お店形態");
            drawName(game.tables.storeFormData_[value].name_);
            return;
        default: return; // no prize holds anything else
        }
    }
};

} // namespace

MAKE_SCREEN(RankPrize)

} // namespace lumistra
