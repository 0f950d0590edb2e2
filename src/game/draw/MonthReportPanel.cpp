// The panels of the month's report: sales of each shop, and treasures.

#include "game/draw/Panels.h"

#include "ContentIds.h"
#include "core/Rgb.h"
#include "game/draw/NumberDrawing.h"
#include "game/draw/Overlay.h"
#include "game/draw/TextDrawing.h"
#include "game/draw/WindowDrawing.h"
#include "game/frame/WindowTools.h"
#include "graphics/context/Graphics.h"
#include "text/language/Language.h"
#include "world/AppData.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/shop/Map.h"
#include "world/town/Store.h"

#include <cmath>

namespace lumistra {

namespace {

using namespace content;

// SLIDE is more than a whole row is wide: the card of a new record starts at 160 and is 72 wide,
// so at -240 both cards are out of view.
constexpr int ROW_HEIGHT = 46, CARD_WIDTH = 162, SLIDE = 240;
constexpr int FULL_HEIGHT = 178; // of the treasures' window

// The card beside that of the shop with a new record: it brings a coin.
void DrawNewRecord(Graphics& g, int x, int y, int count) {
    // `count` is the age of the report's state, so the sparkle waits until step 25. Its 12 steps
    // show frames 0 to 3, each for 3 steps.
    constexpr int SPARKLE = 25, SPARKLE_END = 37, MIDDLE = 36;
    g.DrawRect(x, y, 72, 32, Rgb(0x304854));
    g.DrawRect(x + 1, y + 1, 70, 30, Rgb(0xFFFFFE));
    g.FillRect(x + 2, y + 2, 69, 29, Rgb(0xAAF0E1));
    g.FillRect(x + 3, y + 3, 67, 13, Rgb(0xEBFDFB));
    WindowTools::DrawLabel(g, "新記録", x + MIDDLE, y + 3, WindowTools::SC_WINDOW_RED, WindowTools::CENTERED);
    NumberDrawing::Draw_coin(g, x + 3, y + 18);
    g.DrawString2(TextDrawing::LT("ｺｲﾝ<co=0036FF>1枚</co>GET"), x + 16, y + 18, WindowTools::LEFT, Rgb(0x230101));
    if (count >= SPARKLE && count < SPARKLE_END)
        WindowDrawing::DrawEffectSeb(g, x + MIDDLE, y + 16, RESEFFECT_SEB_FIREWORKS, (count - SPARKLE) / 3);
}

// The picture holds two bars side by side, gain at 0 and loss at 9. Both grow upward from
// `bottom`, so a loss differs by its color and not by its direction. Height 0 draws nothing.
void DrawProfitBar(Graphics& g, int x, int bottom, int height, bool isPlus) {
    constexpr int WIDTH = 9;
    if (height > 0)
        WindowDrawing::DrawComImage(g, RESCOM_IMG_MONTHBAR, x, bottom - height + 1, {isPlus ? 0 : WIDTH, 0, WIDTH, height});
}

// What one shop has earned in each month of the year so far.
void DrawProfits(Graphics& g, int x, int y, const Store& store, const MonthReport& report) {
    constexpr int MONTHS = 12, COLUMN = 12, HIGHEST = 19;
    const auto& now = report.monthReport_;
    for (int month = 0; month < MONTHS; ++month) {
        // A month without a report leaves its column empty, but the others keep their places.
        if (!report.IsReportedMonth(month)) continue;
        const int column = x + 14 + COLUMN * month;
        if (month == now.month) {
            g.DrawRect(column, y + 13, 12, 31, Rgb(0xFFA98E));
            g.DrawRect(column + 1, y + 14, 10, 29, Rgb(0xFFCFC0));
        }
        const int profit = store.GetProfit(month);
        // The scale comes from the report and not from this shop, so the bars of different shops
        // can be compared. It starts at 1 to set a small result apart from none: between 100 and
        // 1900, a profit or loss of 1000 is 10 high.
        const int height =
            profit == 0 ? 0 : RuleMath::RateConvert(std::abs(profit), now.lowestSales, now.highestSales, 1, HIGHEST);
        DrawProfitBar(g, column + 2, y + 33, height, profit >= 0);
    }
}

// --- Treasures

struct TreasureRow {
    int x, y;  // the middle of the window, the top of the row
    int frame; // since the row began
    bool isClosing;
};

// The Japanese style puts a picture behind the bare number; the other needs a wider field, as
// Draw_storeNumber2 draws the whole of it.
void DrawShopNumber(Graphics& g, const TreasureRow& row, int number) {
    const bool isJapanese = WindowDrawing::IsJapaneseStyle();
    const int left = row.x - (isJapanese ? 94 : 103);
    g.FillRect(left, row.y + 1, isJapanese ? 25 : 36, 12, Rgb(0xFFDE8D));
    if (isJapanese) {
        NumberDrawing::DrawNumImage(g, DARK_DIGITS, number, row.x - 92, row.y + 2);
        WindowDrawing::DrawComImage(g, RESCOM_IMG_WINOBJ_TOWN03, row.x - 83, row.y + 3);
    } else {
        NumberDrawing::Draw_storeNumber2(g, left + 1, row.y + 2, DARK_DIGITS, number);
    }
}

// A heart is in no box, so it looks the same before and after opening.
int TreasureFrame(int type, bool isOpen) {
    constexpr int CLOSED_BOX = 0, OPEN_BOX = 1, HEART = 12;
    if (type == MonthReport::MAINGETITEMTYPE_HEART) return HEART;
    return isOpen ? OPEN_BOX : CLOSED_BOX;
}

// The box opens, then what was in it slides out behind it.
void DrawTreasure(Graphics& g, const TreasureRow& row, const MonthReport::MainGetItem& entry) {
    // The four times of a row, counted from its own start: the box opens, the text sets out, the
    // text has arrived, the row is done.
    const auto& [open, text, textEnd, end] = MonthReport::ONEDAY_ITEMGET_ANIME;
    // Shops count from 0 in the data and from 1 on the screen. A negative mapId means that no shop
    // is named.
    if (entry.mapId >= 0) DrawShopNumber(g, row, entry.mapId + 1);
    const int type = entry.type;
    // While the page closes, a row counts as finished whatever its frame says, since the frame
    // then belongs to the closing and not to the row.
    const bool isOpen = row.frame >= open || row.isClosing;
    WindowDrawing::DrawComSeb(g, row.x - 59, row.y + 16, RESCOM_SEB_GAME_TRESURE, TreasureFrame(type, isOpen));
    if (row.frame < text && !row.isClosing) return;

    const int width = WindowDrawing::IsJapaneseStyle() ? 137 : 141;
    const int slide = row.isClosing ? 0 : RuleMath::RateConvert(row.frame, text, textEnd, -width, 0);
    const int x = row.x - 46 + slide;
    // The text starts a whole width to the left, and this clip hides what has not yet passed its
    // left edge. So it seems to come out of the box, which stands 13 further left. The clip has to
    // be popped at the end of the row.
    g.ClipRect(row.x - 46, row.y, width, 16);
    const std::string label = TextDrawing::LT(MonthReport::MAINGETITEMTYPE_NAME.at(type));
    g.DrawString(label, x, row.y + 1, WindowTools::LEFT, Rgb(0x4F78FF));
    const int labelWidth = WindowTools::Get_strLen(g, label, 12);
    // The name gets what the label leaves, less 24 for the picture at the right end: of 137 with a
    // label of 40, that is 73.
    WindowTools::DrawLabel(g, MonthReport::GetMainGetItemName(entry), x + labelWidth, row.y + 1, WindowTools::SC_WINDOW_BLACK,
                           WindowTools::LEFT, width - labelWidth - 24);
    WindowDrawing::DrawComImage(g, RESCOM_IMG_WND_GET, x + width - 22, row.y + 1);
    g.PopClip();
}

void DrawTreasureFrame(Graphics& g, int middle, int top, int height) {
    const bool isJapanese = WindowDrawing::IsJapaneseStyle();
    const int x = middle - (isJapanese ? 102 : 106), width = isJapanese ? 204 : 212;
    // An outline reaches one pixel further than the width it is given, a filled area does not.
    // Hence -1 and -3 for the two frames, but -4 for the white inside them.
    g.DrawRect(x - 1, top - 1, width + 1, height + 1, Graphics::GetColorOfRGB(0, 0, 0, 128));
    g.DrawRect(x, top, width - 1, height - 1, Rgb(0x606060));
    g.DrawRect(x + 1, top + 1, width - 3, height - 3, Rgb(0xC0C0C0));
    g.FillRect(x + 2, top + 2, width - 4, height - 4, Graphics::WHITE);
}

// The window unrolls for its first page and rolls up behind the last one.
int WindowHeight(const MonthReport& report) {
    constexpr int FLAT = 10, EDGING = 80;
    const auto& window = report.presents_;
    const int time = MonthReport::ONDAY_ITEMGET_PAGE_PROCESS[window.page];
    // With a single page both cases apply to it: it unrolls the window and rolls it up again.
    // Pages in between keep the full height from their first step to their last.
    const bool isLast = window.index + 1 == static_cast<int>(report.mrGetItemList_.size());
    if (window.page == MonthReport::PAGE_OPEN && window.index == 0)
        return RuleMath::Easing(FLAT, FULL_HEIGHT, time, window.frame, EDGING);
    if (window.page == MonthReport::PAGE_CLOSE && isLast) return RuleMath::Easing(FULL_HEIGHT, FLAT, time, window.frame, EDGING);
    return FULL_HEIGHT;
}

void DrawTreasureTitle(Graphics& g, int x, int y, const MonthReport& report) {
    // The sum runs over all pages and not just the one in view, so the title stays the same while
    // pages turn.
    std::size_t sum = 0;
    for (const MonthReport::MainGetItemList& page : report.mrGetItemList_) sum += page.size();
    const std::string title = TextDrawing::LT("今日の宝箱"), total = TextDrawing::LT("合計<0>箱", static_cast<std::int64_t>(sum));
    if (WindowDrawing::IsJapaneseStyle()) {
        WindowTools::DrawLabel(g, title, x - 64, y);
        WindowTools::DrawLabel(g, total, x + 30, y);
    } else {
        WindowTools::DrawLabel(g, title + "  " + total, x, y, WindowTools::SC_WINDOW_BLACK, WindowTools::CENTERED, 200);
    }
}

// The cards slide in from the left edge, stay, and slide out again.
int SlideOfCards(int count) {
    // The three times must rise. Halfway to the arrival the cards are at -120, and from the
    // departure to the end they take the same way back.
    const auto& [arrival, departure, end] = MonthReport::MONTHREPORTAPPEAR_TIME;
    if (count < arrival) return RuleMath::RateConvert(count, 0, arrival, -SLIDE, 0);
    return count < departure ? 0 : RuleMath::RateConvert(count, departure, end, 0, -SLIDE);
}

} // namespace

void DrawMonthReport(Graphics& g, const MonthReport& report) {
    if (report.monthReport_.state != MonthReport::MONTHREPORTSTATE_APPEAR) return;
    const int count = report.monthReport_.stateCount, month = report.monthReport_.month;
    const int x = SlideOfCards(count);
    // Only the number moves aside; the card and the amount keep their places.
    const int numberX = x + (Language::GetLanguageCode() == "en-US" ? 43 : 3); // English leaves room for a word before it
    const auto& maps = AppData::GetInstance().world.maps_;
    for (int i = 0; i < static_cast<int>(maps.size()); ++i) {
        const Store& store = *maps[i]->store_;
        // Rows follow the order of the shops in the world, which is also what topRecordShop counts
        // in. If it matches no row, no record is shown.
        const int y = ROW_HEIGHT * i, result = store.GetProfit(month);
        WindowDrawing::DrawComImage(g, RESCOM_IMG_MONTHREPORT, x, y + 1);
        NumberDrawing::DrawNumImage(g, DARK_DIGITS, i + 1, numberX, y + 3);
        // The minus sign is gone from the amount, so a loss can be told only by its red digits.
        NumberDrawing::Draw_moneyBill(g, result < 0 ? RED_DIGITS : DARK_DIGITS, x + 159, y + 3, std::abs(result), 2,
                                      Graphics::ANCHOR_RIGHT);
        DrawProfits(g, x, y, store, report);
        if (i == report.monthReport_.topRecordShop) DrawNewRecord(g, x + CARD_WIDTH - 2, y + 7, count);
        AddSkipTouch(g, x, y + 1, CARD_WIDTH, ROW_HEIGHT, {0, 20, 0, 10});
    }
}

void DrawMonthTreasures(Graphics& g, const MonthReport& report) {
    const bool isBattle = UserData::GetInstance().battle.IsUnderWay();
    const auto& window = report.presents_;
    // A battle hides the window without touching the report's state, so the window can appear
    // again once the battle is over.
    if (isBattle || window.state != MonthReport::MRGETITEMSTATE_MAIN || window.page == MonthReport::PAGE_WAIT) return;

    const OverlayArea area = GetOverlayArea();
    // The top does not depend on the current height, so the window unrolls downward from a fixed
    // edge.
    const int x = area.width / 2, top = area.height / 2 - 85, height = WindowHeight(report);
    DrawTreasureFrame(g, x, top, height);
    // While the window is rolling, only its empty frame is drawn; title and rows need the full
    // height.
    if (height < FULL_HEIGHT) return;

    DrawTreasureTitle(g, x, top + 5, report);
    // The delay is the time at which a box opens, so each row starts just when the box above it
    // opens. The third row runs two delays behind the first, and a negative frame means that a row
    // has not begun.
    constexpr int ROW = 19, DELAY = MonthReport::ONEDAY_ITEMGET_ANIME.front(); // from row to row
    const MonthReport::MainGetItemList& page = report.mrGetItemList_.at(window.index);
    const int rows = static_cast<int>(page.size());
    const bool isClosing = window.page == MonthReport::PAGE_CLOSE;
    for (int row = 0; row < rows; ++row)
        if (const int frame = window.frame - DELAY * row; isClosing || frame >= 0)
            DrawTreasure(g, {x, top + 19 + ROW * row, frame, isClosing}, page[row]);
    // The last row ends the page: with 4 rows, that is three delays after a single one would be
    // done. Only then does the cursor appear, and only on the page for reading.
    const int allShown = MonthReport::ONEDAY_ITEMGET_ANIME.back() + DELAY * (rows - 1);
    if (window.page == MonthReport::PAGE_READ && window.frame >= allShown)
        WindowTools::Draw_btmCursor(g, x + 92, top + 169, window.cursorFrame);
}

} // namespace lumistra
