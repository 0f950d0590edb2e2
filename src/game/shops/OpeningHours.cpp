// When the shops are open, all of them and from the next month on.

#include "EventIds.h"
#include "core/Rgb.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/SubForm.h"
#include "game/map/GameView.h"
#include "game/shops/ShopWindows.h"
#include "graphics/screen/Canvas.h"
#include "input/surface/TouchOption.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/tables/OpeningHoursData.h"
#include "world/town/Store.h"

#include <algorithm>
#include <string>

namespace lumistra {

namespace {

// Lets the player pick one entry of the opening hours table from a grid of two columns and reports
// the choice as an event. Step turns the keys into a cell number in select_; Choose checks it
// against the table, stores it as the company's next hours and sends it with the shop's number,
// then Leave closes the window. Paint works from the same select_ and scrollValue_ and reads the
// stored choice back for its upper line.
class OpeningHours : public SubForm {
public:
    explicit OpeningHours(const Ref<Map>& shop) : shop_(shop) { type_ = TYPE_STORE_OPENINGHOUR; }

private:
    const Ref<Map> shop_;
    static constexpr int COLUMNS = 2, LINES = 6;

    // Cell numbers, select_ and nextOpeningHours are all positions in this table, so its order
    // carries meaning, and Choose treats the last entry as a special case.
    static Array<OpeningHoursData>& Choices() { return AppData::GetInstance().tables.openingHoursData_; }
    static bool IsFound(const OpeningHoursData& hours) { return hours.state_ == OpeningHoursData::STATE_FINDED; }
    // Rounds up: seven entries give (7 + 1) / 2 = 4 lines, eight give 9 / 2 = 4. The + 1 stands
    // for COLUMNS - 1 and fits two columns only.
    static int Lines() { return (Choices().Length() + 1) / COLUMNS; } // the last cell may be empty
    // Returns a reference, so that Choose can write the company's figure by assigning to the call.
    static int& Chosen() { return UserData::GetInstance().company.figures_.nextOpeningHours; }

    void Step() override {
        int line = select_ / COLUMNS, column = select_ % COLUMNS;
        MoveCursor(line, Lines(), Canvas::KEY_UP, Canvas::KEY_DOWN);
        MoveCursor(column, COLUMNS, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
        select_ = line * COLUMNS + column;
        // Takes the line and not the cell, because scrollValue_ counts lines; Paint multiplies it
        // by COLUMNS.
        KeepVisible(line, LINES);
        if (IsDecided())
            Choose();
        else if (IsBack())
            Leave();
    }
    void Choose() {
        // The length is tested first, so that the empty last cell is not looked up in the table. A
        // cell that fails either test leaves the window open and the old choice in place.
        if (select_ >= Choices().Length() || !IsFound(Choices()[select_])) return;
        const OpeningHoursData& hours = Choices()[select_];
        Chosen() = select_;
        const bool isLast = select_ == Choices().Length() - 1; // of the table: around the clock
        // The numbers travel as one text with tabs between them: shop 3 with the hours 9 and 21
        // sends 3, 9 and 21 in this order.
        AppData::GetInstance().events.ExecEvent(isLast ? EventIds::EVENT_CHANGE_OPENNINGHOUR24
                                                       : EventIds::EVENT_CHANGE_OPENNINGHOUR,
                                                std::to_string(shop_->store_->figures_.number) + "\t" +
                                                    std::to_string(hours.open_hour_) + "\t" + std::to_string(hours.close_hour_));
        Leave();
    }
    // Reached after a choice as well as by going back, so the new entries are forgotten either
    // way.
    void Leave() {
        OpeningHoursData::ForgetNew();
        Close();
    }

    static int CellX(int column) { return 14 + 103 * column; }
    static int CellY(int visibleLine) { return 76 + 20 * visibleLine; }

    void Paint(Graphics& g) override {
        const auto found = std::count_if(Choices().begin(), Choices().end(), IsFound);
        WindowDrawing::DrawWindow2(g, 238, 197, LT("全店舗の営業時間の変更 全<0>種", static_cast<int>(found)));
        WindowDrawing::DrawBox3(g, 12, 74, 222, 196);
        // What was chosen last, also before it holds.
        DrawLabel(g, LT("現在  <0>", Choices()[Chosen()].GetOpeningHourStr()), 120, 56, SC_WINDOW_BLACK, CENTERED, 205);
        WindowDrawing::DrawVerticalScroll_2line(g, 226, 73, 5, 124, scrollValue_, Lines(), LINES, GameView::VALUE_SELECT);
        // Here i counts the places in the window, not the table: scrolled by one line, place 0
        // shows cell 2.
        for (int i = 0; i < COLUMNS * LINES; ++i)
            PaintCell(g, COLUMNS * scrollValue_ + i, CellX(i % COLUMNS), CellY(i / COLUMNS));
        const int line = select_ / COLUMNS - scrollValue_;
        if (line >= 0 && line < LINES) // over the new mark of the cell beside it
            DrawFinger(g, CellX(select_ % COLUMNS) + 106, CellY(line) + 10);
        DrawLabel(g, "営業時間を選択して下さい", 120, 205, SC_WINDOW_WHITE, CENTERED, 220);
    }
    void PaintCell(Graphics& g, int cell, int x, int y) const {
        constexpr int UNKNOWN = Rgb(0x929292), BESIDE_MARK = 62; // small enough for both
        // Compares with full lines, not with the length of the table, so with seven entries cell 7
        // still gets its frame and touch area, and cell 8 gets nothing.
        if (cell >= COLUMNS * Lines()) return;
        OutlineBox(g, x, y, 103, 20, BOX_LINE);
        if (cell == select_) FillBox(g, x + 3, y + 2, 98, 15, SC_WINDOW_SELECT);
        GameView::AddTouch(g, GameView::ID_SLIST_2LINE, x + 3, y + 2, 98, 15, GameView::VALUE_SELECT | cell,
                           TouchOption::Create()->Margin(cell % COLUMNS == 0 ? 20 : 0, 0, 5, 5));
        if (cell < Choices().Length()) {
            const OpeningHoursData& hours = Choices()[cell];
            // An entry that is not found yet shows question marks and gets no new mark, whatever
            // its new_ says.
            const bool isFound = IsFound(hours), isNew = isFound && hours.new_;
            DrawLabel(g, isFound ? hours.GetOpeningHourStr() : "????", x + 52, y + 4, isFound ? SC_WINDOW_BLACK : UNKNOWN,
                      CENTERED, isNew ? BESIDE_MARK : 94);
            if (isNew) Draw_newMark(g, x, y - 3);
        }
    }
};

} // namespace

Ref<SubForm> MakeOpeningHours(const Ref<Map>& shop) {
    return New<OpeningHours>(shop);
}

} // namespace lumistra
