#pragma once
// The report at the end of a month: what each shop earned, with a coin for a new record, and the treasures that were found.

#include "world/tables/Names.h"

#include <array>
#include <string>
#include <vector>

namespace lumistra {

class MonthReport {
public:
    struct Report { // saved in this order
        int state = 0, stateCount = 0, month = 0, lowestSales = 0, highestSales = 0, topRecord = 0;
        int topRecordShop = 0; // -1: none
        int topVisitors = 0;
    };
    enum { MONTHREPORTSTATE_NONE, MONTHREPORTSTATE_APPEAR, MONTHREPORTSTATE_DISPOFF_WAIT };
    static constexpr std::array MONTHREPORTAPPEAR_TIME = {15, 135, 150}; // frames at which it is there, leaves, has gone
    Report monthReport_;

    void Regist_monthReport();
    void Update_monthReport();
    // Whether a month's result belongs to the report: December's leaves January out, though its figures are still there.
    bool IsReportedMonth(int month) const;

    // --- Treasures
    struct MainGetItem { // saved in this order
        int mapId = 0;   // -1: its shop has closed
        int image = 0, type = 0, value = 0;
    };
    // Only hearts and items are ever found, and no bags.
    enum { MAINGETITEMIMG_TRESURE, MAINGETITEMIMG_BAG };
    enum {
        MAINGETITEMTYPE_MONEY,
        MAINGETITEMTYPE_HEART,
        MAINGETITEMTYPE_BUSINESS,
        MAINGETITEMTYPE_EQUIP,
        MAINGETITEMTYPE_STRENGTH,
        MAINGETITEMTYPE_ITEM
    };
    static constexpr std::array MAINGETITEMTYPE_NAME = {"お金:", "ﾊｰﾄ :", "経営:", "装備:", "強化:", "ｱｲﾃﾑ:"};
    struct Presents { // saved in this order; stateCount and scroll have no other use
        int state = 0, stateCount = 0, index = 0, page = 0, frame = 0, cursorFrame = 0, scroll = 0;
    };
    enum { MRGETITEMSTATE_NONE, MRGETITEMSTATE_MAIN };
    static constexpr int MRGETITEM_DISPNUM = 8;                     // rows of a page
    enum { PAGE_WAIT, PAGE_OPEN, PAGE_READ, PAGE_CLOSE, PAGE_MAX }; // phases of a page
    // Frames of each. The third is unused: for how long a page can be read depends on its rows.
    static constexpr std::array<int, PAGE_MAX> ONDAY_ITEMGET_PAGE_PROCESS = {5, 10, 100, 10};
    // A row: its box opens, its text slides in from the second to the third step, it is whole.
    static constexpr std::array ONEDAY_ITEMGET_ANIME = {8, 10, 20, 26};
    using MainGetItemList = std::vector<MainGetItem>;
    MainGetItemList mainGetItemList_;            // found this month
    std::vector<MainGetItemList> mrGetItemList_; // the pages of the window
    Presents presents_;

    void Receive(const Item& item, const Map& map);
    void Regist_mainGetItem(const Human& clerk, const Item& item, const Map& map); // who has picked it up
    static std::string GetMainGetItemName(const MainGetItem& entry);
    void Init_mrGetItem();
    void Update_mrGetItem();

private:
    void FindScale(); // of the report's bars
    void FindRecord();
    void FinishMonthReport();
    void TurnTreasurePage();
};

} // namespace lumistra
