// Everything that the trip has brought, kind by kind. The player gets it all, and the party is dissolved.

#include "ContentIds.h"
#include "core/Rgb.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/OkButton.h"
#include "game/frame/SubForm.h"
#include "game/frame/ThingIcons.h"
#include "game/map/GameView.h"
#include "game/trip/TripScene.h"
#include "game/trip/TripWindows.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/company/TripVolunteers.h"
#include "world/tables/ItemData.h"
#include "world/tables/ShelfData.h"
#include "world/town/Store.h"

#include <algorithm>
#include <array>
#include <vector>

namespace lumistra {

namespace {

// Sorts the found treasures into one flat list of rows, with a heading before each kind, and hands
// them over when the player confirms. The constructor builds the rows, and nothing changes them
// later, so the window shows just what TakeAll gives out. Step scrolls through them by whole rows,
// and headings take up a line like the rest. Confirming takes the treasures, then dissolves the
// party, then closes the window.
class TreasureList : public TripScene {
public:
    // The title is put together here and kept as text, so it still names the old stage if the park
    // moves on while the window is open.
    TreasureList(const Store& park, const std::vector<Treasure>& found)
        : title_(LT("<0> ｽﾃｰｼﾞ<1> ｸﾘｱ!", ParkName(park) + "\t" + std::to_string(park.park_.stage))) {
        type_ = TYPE_EVENT_COMPANYTRIP_TRESURELIST;
        // The order of the kinds in the window. A kind left out here would be neither shown nor
        // taken.
        for (const Treasure::Kind kind : {Treasure::SHELF, Treasure::ITEM, Treasure::MONEY, Treasure::EXPERIENCE})
            List(kind, found);
    }

private:
    // Seven lines of 16 from 79 on put the last one at 79 + 96 = 175, inside the box that ends at
    // 193.
    static constexpr int VISIBLE = 7, FIRST_Y = 79, LINE = 16;
    struct Row {
        Treasure treasure;
        // 0 marks a treasure, so a heading must never be stored with a count of 0.
        int count = 0; // of a heading: how many of its kind follow
        bool IsHeading() const { return count > 0; }
    };

    void List(Treasure::Kind kind, const std::vector<Treasure>& found) {
        const auto count = static_cast<int>(std::ranges::count(found, kind, &Treasure::kind));
        // Leaves out the heading of a kind that was not found; with a count of 0 it would pass for
        // a treasure, and TakeAll would take it.
        if (count == 0) return;
        // Of the treasure in a heading just the kind is used; the zeros are fillers.
        rows_.push_back({{kind, 0, 0}, count});
        for (const Treasure& treasure : found)
            if (treasure.kind == kind) rows_.push_back({treasure});
    }
    void Step() override {
        // 10 rows give 4 positions, 0 to 3. With 7 rows or fewer everything fits and the keys do
        // nothing.
        const int positions = static_cast<int>(rows_.size()) - VISIBLE + 1;
        if (positions > 1) MoveCursor(scrollValue_, positions, Canvas::KEY_UP, Canvas::KEY_DOWN);
        if (IsDecided()) TakeAll();
    }
    void TakeAll() {
        // Goes through all rows, not just the visible ones. Headings are skipped because they hold
        // no real treasure.
        for (const Row& row : rows_)
            if (!row.IsHeading()) row.treasure.Take();
        TripVolunteers::Dismiss();
        Close();
    }

    // --- Picture
    void Paint(Graphics& g) override {
        WindowDrawing::DrawWindow2(g, 238, 197, LT("お宝リスト"));
        DrawLabel(g, title_, 120, 55, SC_WINDOW_BLUE, CENTERED, 136);
        DrawHosts(g, 38, 202, 78);
        WindowDrawing::DrawBox3(g, 12, 71, 222, 193);
        const int count = static_cast<int>(rows_.size());
        WindowDrawing::DrawVerticalScroll(g, 226, 72, 5, 122, scrollValue_, count - 1, VISIBLE);
        for (int i = 0; i < VISIBLE && scrollValue_ + i < count; ++i) PaintRow(g, rows_[scrollValue_ + i], FIRST_Y + LINE * i);

        DrawOkButton(g, 203);
        // A tap on the button arrives as the select key, so Step needs no case of its own for it.
        GameView::AddTouch(g, GameView::ID_KEYCLICK, 95, 203, 50, 17, GameView::VALUE_KEY | Canvas::KEYID_SELECT,
                           TouchOption::Create()->Margin(40, 40, 20, 20));
    }
    static void PaintRow(Graphics& g, const Row& row, int y) {
        constexpr int HEADING = Rgb(0x005AFF), ICON_X = 114, NAME_X = 132, RIGHT_EDGE = 214;
        // Indexed by the number of the kind, as COMPANYTRIP_GET_NAME is below, so both must follow
        // the order of Treasure::Kind.
        static constexpr std::array HEADINGS = {"棚", "アイテム", "お金", "ＥＸＰ"};
        const Treasure& treasure = row.treasure;
        const auto kind = static_cast<std::size_t>(treasure.kind);
        if (row.IsHeading()) {
            DrawLabel(g, "-----", 24, y, HEADING);
            DrawLabel(g, HEADINGS[kind], 66, y, HEADING, LEFT, 60);
            // In English this is the number alone.
            DrawLabel(g, LT(En() ? "<0>個_2" : "<0>個", row.count), 161, y, HEADING, RIGHT, 32);
            return DrawLabel(g, "----", 208, y, HEADING, RIGHT);
        }
        // Ranks count from 0 inside: rank 2 is shown as 3.
        DrawLabel(g, LT("ﾗﾝｸ<0>", treasure.rank + 1), 23, y, SC_WINDOW_BLACK, LEFT, 38);
        DrawLabel(g, ItemData::COMPANYTRIP_GET_NAME[kind], 64, y, SC_WINDOW_BLACK, LEFT, 46);
        PaintIcon(g, ICON_X, y - 1, treasure);
        // Money starts where the icons of the others stand, since PaintIcon draws nothing for it.
        // For money and experience the value is an amount, for shelves and items an index into
        // their table.
        if (treasure.kind == Treasure::MONEY)
            NumberDrawing::Draw_moneyBill(g, DARK_DIGITS, ICON_X, y + 1, treasure.value, 0, LEFT);
        else if (treasure.kind == Treasure::EXPERIENCE)
            NumberDrawing::DrawNumImageComma(g, DARK_DIGITS, treasure.value, NAME_X, y + 1, 0, 1, LEFT);
        else
            DrawLabel(g, treasure.Name(), NAME_X, y, SC_WINDOW_BLACK, LEFT, RIGHT_EDGE - NAME_X);
    }
    static void PaintIcon(Graphics& g, int x, int y, const Treasure& treasure) {
        const AppData& game = AppData::GetInstance();
        if (treasure.kind == Treasure::SHELF) {
            const ShelfData& shelf = game.tables.shelfData_[treasure.value];
            // The first set icon goes before the note icon. A shelf with neither a set nor a range
            // of effect gets no icon.
            if (!shelf.setIcon_.IsEmpty())
                Icons::Draw_icon(g, x, y, Icons::ICON_BUILD, shelf.setIcon_[0]);
            else if (shelf.effRangeValue_ > 0)
                Icons::Draw_icon(g, x, y, Icons::ICON_NOTE, shelf.noteChargeType_);
        } else if (treasure.kind == Treasure::ITEM) {
            DrawIconOf(g, x, y, game.tables.itemData_[treasure.value]);
        } else if (treasure.kind == Treasure::EXPERIENCE) {
            WindowDrawing::DrawComImage(g, content::RESCOM_IMG_WND_EXP, x, y + 2, {9, 6, 13, 9}); // "EXP"
        }
    }

    const std::string title_;
    std::vector<Row> rows_;
};

} // namespace

Ref<SubForm> MakeTreasureList(const Store& park, const std::vector<Treasure>& found) {
    return New<TreasureList>(park, found);
}

} // namespace lumistra
