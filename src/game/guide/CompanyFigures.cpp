// The books of the whole company: what came in and went out under each heading, this year or this month, and the year's figures.

#include "ContentIds.h"
#include "core/Rgb.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/SubForm.h"
#include "graphics/screen/Canvas.h"
#include "world/AppData.h"
#include "world/UserData.h"
#include "world/tables/TownMapData.h"

#include <cstdlib>
#include <vector>

namespace lumistra {

namespace {

// Two pages share one window. On the first, scrollValue_ isn't a scroll position but the choice of
// period, 0 for the year and 1 for the current month; Sum reads it through IsMonthly, so heading,
// sums and the coins and hearts below switch together. The second page shows figures_, which is
// filled in SetUp, while the books are added up anew at each painting.
class CompanyFigures : public SubForm {
    // PAGES is the count for MoveCursor; the title writes its own 2.
    enum Page { BOOKS, FIGURES, PAGES };
    static constexpr int LABEL = Rgb(0x006CFF);
    static constexpr int LABEL_X = 20, FIRST_Y = 56, STEP = 17, RIGHT_EDGE = 214;

    struct Figure {
        const char* label;
        std::string value;
        bool isRed = false;
    };
    std::vector<Figure> figures_;

    bool IsMonthly() const { return scrollValue_ == 1; }

    void SetUp() override {
        const UserData& player = UserData::GetInstance();
        const auto digits = [](std::int64_t sum) { return NumberDrawing::CommaSeparate(sum); };
        // The incomes are added with their signs, so a loss lowers the sum: 300 and -500 give
        // -200, which the last row shows in red.
        int delegated = 0;
        for (const Staff::StoreLeave& shop : player.staff.storeLeaveList_) delegated += shop.yearIncome;
        // The order counts: PaintFigures lays the star and the rank into the first row, so the
        // fame has to stay there.
        figures_ = {
            {"お店の評判", std::to_string(player.company.figures_.fame)},
            {"年間来客", LT("<0>人", digits(player.purse.year_.visitors))},
            {"年間売上", digits(player.purse.year_.earnings)},
            {"年間支出", digits(player.purse.year_.spending), true},
            {"最高年間来客", LT("<0>人", digits(player.purse.year_.topVisitors))},
            {"最高年間売上", digits(player.purse.year_.topEarnings)},
            {"最高年間支出", digits(player.purse.year_.topSpending), true},
            {"おまかせ店舗売上", digits(delegated), delegated < 0},
        };
    }

    void Step() override {
        // Turning the page falls back to the year, so the books open with it again after a look at
        // the figures.
        if (MoveCursor(page_, PAGES, Canvas::KEY_LEFT, Canvas::KEY_RIGHT)) scrollValue_ = 0;
        if (page_ == BOOKS) MoveCursor(scrollValue_, 2, Canvas::KEY_UP, Canvas::KEY_DOWN);
        if (IsDecided() || IsBack()) Close();
    }

    // --- Picture
    void Paint(Graphics& g) override {
        const std::string town = LT(UserData::GetInstance().mayor.GetTownMapData().name_);
        WindowDrawing::DrawWindow2(g, 238, 197, LT("<0>  全体情報  <1>/2", town + "\t" + std::to_string(page_ + 1)));
        WindowDrawing::DrawBox3(g, 13, 50, 223, 196);
        DrawHosts(g, 20, 220, 218);
        if (page_ == BOOKS)
            PaintBooks(g);
        else
            PaintFigures(g);
        Draw_titleBarArrow2(g, 190, 35);
    }

    // Of this month or of the whole year.
    template <class Entry>
    std::int64_t Sum(Entry entry) const {
        constexpr int MONTHS = 12;
        // The saved month counts from 0, as it indexes the records directly.
        const int now = AppData::GetInstance().save.Int(GameSave::SAVEI_MONTH);
        // The end is exclusive: month 4 gives 4 up to 5, a single pass; the year gives 0 up to 12,
        // whatever month it is now.
        const int first = IsMonthly() ? now : 0, end = IsMonthly() ? now + 1 : MONTHS;
        std::int64_t sum = 0;
        for (int month = first; month < end; ++month) sum += entry(month);
        return sum;
    }

    void PaintBooks(Graphics& g) const {
        // Row 0 holds the headings, rows 1 to RECORD_ID_END the kinds, and the total comes right
        // after. A kind's row is thus kind + 1.
        constexpr int MIDDLE = 140, TOTAL = Purse::RECORD_ID_END + 1, LABEL_WIDTH = 58;
        const Purse& purse = UserData::GetInstance().purse;
        const auto row = [](int index) { return FIRST_Y + STEP * index; };
        const auto number = [&](std::int64_t value, int x, int index, int color) {
            DrawLabel(g, NumberDrawing::CommaSeparate(value), x, row(index), color, RIGHT, 70);
        };
        WindowDrawing::DrawVerticalScroll(g, 226, 52, 5, 143, scrollValue_, 1, 1);
        FillBox(g, LABEL_X - 4, row(1) - 3, 200, 1, BOX_LINE);
        FillBox(g, LABEL_X - 4, row(TOTAL) - 3, 200, 1, BOX_LINE);
        DrawLabel(g, IsMonthly() ? "月間" : "年間", LABEL_X, row(0), LABEL, LEFT, LABEL_WIDTH);
        DrawLabel(g, "売上", MIDDLE, row(0), SC_WINDOW_BLACK, RIGHT, LABEL_WIDTH);
        DrawLabel(g, "支出", RIGHT_EDGE, row(0), SC_WINDOW_RED, RIGHT, LABEL_WIDTH);
        std::int64_t total = 0;
        for (int kind = 0; kind < Purse::RECORD_ID_END; ++kind) {
            const std::int64_t income = Sum([&](int month) { return purse.records_[month][kind][Purse::INCOME]; });
            const std::int64_t spending = Sum([&](int month) { return purse.records_[month][kind][Purse::SPENDING]; });
            DrawLabel(g, Purse::RECORD_NAME[kind], LABEL_X, row(kind + 1), LABEL, LEFT, LABEL_WIDTH);
            number(income, MIDDLE, kind + 1, SC_WINDOW_BLACK);
            // Spending is recorded as a positive sum; the minus is for show. An income of 500 and
            // a spending of 800 appear as 500 and -800, and add -300 to the total.
            number(-spending, RIGHT_EDGE, kind + 1, SC_WINDOW_RED);
            total += income - spending;
        }
        DrawLabel(g, "合計", LABEL_X, row(TOTAL), LABEL, LEFT, LABEL_WIDTH);
        number(total, RIGHT_EDGE, TOTAL, total < 0 ? SC_WINDOW_RED : SC_WINDOW_BLACK);
        PaintPoints(g);
    }
    // What is left of the coins and hearts that were earned.
    void PaintPoints(Graphics& g) const {
        constexpr int Y = 207, GAP = 14;
        const auto net = [&](int currency) {
            // recordRp_ goes by currency first and then by month, while records_ has the month
            // first.
            const auto& months = UserData::GetInstance().purse.recordRp_[currency];
            return Sum([&](int month) { return months[month][Purse::INCOME] - months[month][Purse::SPENDING]; });
        };
        const auto digits = [&](std::int64_t value, int x) {
            // The sign is told by colour alone: -250 is drawn as a red 250.
            const int seb = value < 0 ? RED_DIGITS : DARK_DIGITS;
            NumberDrawing::DrawNumImageComma(g, seb, std::abs(value), x, Y + 2, 0, 0, LEFT);
        };
        DrawLabel(g, "獲得", 80, Y, SC_WINDOW_WHITE, RIGHT, 44);
        NumberDrawing::Draw_coin(g, 88, Y);
        digits(net(Purse::RP_COIN), 88 + GAP);
        WindowDrawing::DrawComImage(g, content::RESCOM_IMG_HEART02, 142, Y + 1, Rect(11, 0, 11, 11));
        digits(net(Purse::RP_HEART), 142 + GAP);
    }

    void PaintFigures(Graphics& g) const {
        WindowDrawing::DrawVerticalScroll(g, 226, 52, 5, 143, 0, static_cast<int>(figures_.size()) - 1, 8);
        int y = FIRST_Y;
        for (const Figure& figure : figures_) {
            DrawLabel(g, figure.label, LABEL_X, y, LABEL, LEFT, 104);
            DrawLabel(g, figure.value, RIGHT_EDGE, y, figure.isRed ? SC_WINDOW_RED : SC_WINDOW_BLACK, RIGHT, 84);
            y += STEP;
            // y already points to the next row, so the line falls 3 pixels above it; the last
            // figure has no row below to be parted from.
            if (&figure != &figures_.back()) FillBox(g, LABEL_X - 4, y - 3, 200, 1, BOX_LINE);
        }
        constexpr int STAR_X = 122; // in the row of the fame, which is the first
        NumberDrawing::Draw_star01(g, STAR_X, FIRST_Y, 1, 1, 0, LEFT);
        NumberDrawing::DrawNumImage(g, content::RESCOM_SEB_NUMBER09, UserData::GetInstance().company.figures_.rank, STAR_X + 13,
                                    FIRST_Y + 1);
        // The saved year counts from 0 and is shown from 1.
        DrawLabel(g, LT("<0>年目", AppData::GetInstance().save.Int(GameSave::SAVEI_YEAR) + 1), 120, 207, SC_WINDOW_WHITE,
                  CENTERED);
    }
};

} // namespace

MAKE_SCREEN(CompanyFigures)

} // namespace lumistra
