// In which town a new game begins, with the player's best result in each.

#include "core/Rgb.h"
#include "game/draw/Icons.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/lists/ListWindow.h"
#include "game/map/GameView.h"
#include "game/newgame/ChoiceRows.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/TownMapData.h"

#include <algorithm>
#include <array>

namespace lumistra {

namespace {

// The points needed for each rank, ascending. A record equal to an entry has reached it.
constexpr std::array<std::int64_t, 7> PLAYPOINT_RANK = {10000, 25000, 50000, 75000, 100000, 150000, 1000000};

// Offers the towns marked FLAG_INIT as rows of a list. SetUp collects them once, and a row number
// is then an index into towns_ for painting, for the hint and for Decide, which leaves the chosen
// town in the save's newGame_ before it closes.
class TownChoice : public ListWindow {
    std::vector<Ptr<TownMapData>> towns_;

    void SetUp() override {
        // Keeps pointers to the entries of the table, not copies; Decide passes such a pointer on.
        for (TownMapData& town : apdat_->tables.townMapData_)
            if (town.Check(TownMapData::FLAG_INIT)) towns_.push_back(&town);
    }
    Rows GetRows() const override { return {15, 54, 202, 46, 3}; }
    int Count() const override { return static_cast<int>(towns_.size()); }
    int TouchFlags() const override { return TouchOption::FLAG_MARKER; }
    // Doesn't check the row: it must lie between 0 and Count() - 1. Paint therefore asks for
    // Count() before it shows the hint.
    TownMapData& Town(int row) const { return *towns_[static_cast<std::size_t>(row)]; }

    void Decide(int row) override {
        apdat_->save.newGame_.newGameTownMapData_ = &Town(row);
        Close(1);
    }

    void PaintRow(Graphics& g, int row, int y) const override {
        constexpr int GREY = Rgb(0xA2A2A2), BLUE = Rgb(0x001EFF), RIGHT_EDGE = 212;
        constexpr int NEVER = -1;
        const int untried = row == select_ ? SC_WINDOW_BLACK : BLUE; // on the marked row blue can hardly be read
        g.DrawRect(15, y, 201, 44, GREY);
        DrawLabel(g, Town(row).name_, 24, y + 6);
        // The last digit of the id picks the slot, so id 13 reads the fourth one, and ids with the
        // same last digit share a record.
        const std::int64_t record = apdat_->system.Long(
            static_cast<SystemSave::SysSaveLong>(SystemSave::SYSSAVEL_TOWNMAP_HIGHSCORE00 + Town(row).id_ % 10));
        DrawLabel(g, "記録", 108, y + 26, record == NEVER ? untried : SC_WINDOW_BLACK);
        // Only -1 means untried; a record of 0 goes on to get an icon and a number.
        if (record == NEVER) return DrawLabel(g, "未挑戦", RIGHT_EDGE, y + 26, untried, RIGHT);
        const auto reached = std::ranges::count_if(PLAYPOINT_RANK, [record](std::int64_t points) { return record >= points; });
        // A record of 60000 reaches three entries and gets icon 3. From 1000000 on all seven are
        // reached, but the icon stays at 6.
        Icons::Draw_icon(g, 86, y + 24, Icons::ICON_RANK, std::min(static_cast<int>(reached), 6));
        DrawLabel(g, NumberDrawing::CommaSeparate(record), RIGHT_EDGE, y + 26, SC_WINDOW_BLACK, RIGHT);
    }

    void Paint(Graphics& g) override {
        WindowDrawing::DrawWindow2(g, 238, 197, "進出するマップを選択");
        WindowDrawing::DrawBox3(g, 12, 51, 220, 194);
        WindowDrawing::DrawVerticalScroll(g, 222, 51, 4, 143, scrollValue_, Count() - 1, GetRows().visible);
        PaintRows(g); // the finger lies on the bar
        if (Count() > 0) ChoiceRows::DrawHint(g, Town(select_).explain_, 204);
    }
};

} // namespace

MAKE_SCREEN(TownChoice)

} // namespace lumistra
