/*
 * Draws up the report of a month, counts the frames for which it stands, and then shows the
 * treasures of that month page by page. Regist_monthReport fills monthReport_, and
 * Update_monthReport counts it out until FinishMonthReport settles what had to wait for the
 * reader. That ends in Init_mrGetItem, which turns the list filled by Receive into pages.
 * Update_mrGetItem then leads the window through its phases, and TurnTreasurePage hands over the
 * items after the last page.
 */
#include "world/time/MonthReport.h"

#include "world/AppData.h"
#include "world/ExchangeSort.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/Words.h"
#include "world/events/Stage.h"
#include "world/person/Human.h"
#include "world/shop/Item.h"
#include "world/shop/Map.h"
#include "world/tables/ItemData.h"
#include "world/tables/TrophyData.h"
#include "world/time/GameClock.h"
#include "world/town/Store.h"

#include <limits>

namespace lumistra {

namespace {

constexpr int SILENT_TIME = 10;       // of a report that is not shown
constexpr int RECORD_SOUND_TIME = 24; // when the new record has opened
constexpr int ROW_TIME = 8;           // between two rows of treasures
constexpr int READ_TIME = 170;        // for a page that is whole

} // namespace

// A report for April, 3, covers the months 0 to 3; one for December covers 1 to 11.
bool MonthReport::IsReportedMonth(int month) const {
    const int last = monthReport_.month;
    return month <= last && (last != GameConstants::DECEMBER || month > 0);
}

void MonthReport::Regist_monthReport() {
    GameSave& save = AppData::GetInstance().save;
    monthReport_.month = save.Int(GameSave::SAVEI_MONTH);
    // A report that is not shown still gets a state of its own, so that it runs out after
    // SILENT_TIME and FinishMonthReport is reached either way.
    monthReport_.state = save.Int(GameSave::SAVEI_REPORT) == 0 ? MONTHREPORTSTATE_DISPOFF_WAIT : MONTHREPORTSTATE_APPEAR;
    monthReport_.stateCount = 0;
    // Both read monthReport_.month, so it has to be set before them.
    FindScale();
    FindRecord();
}

void MonthReport::FindScale() {
    int largest = 0, smallest = std::numeric_limits<int>::max();
    for (const Ref<Map>& map : AppData::GetInstance().world.maps_)
        for (int month = 0; month < GameConstants::MONTHS_OF_A_YEAR; ++month)
            if (IsReportedMonth(month)) {
                // A loss counts by its size, so the scale holds amounts without a sign.
                const int amount = std::abs(map->store_->GetProfit(month));
                largest = std::max(largest, amount);
                smallest = std::min(smallest, amount);
            }
    // Equal amounts would leave a scale without any width. It then runs from 0 to twice the
    // amount, so that 500 everywhere stands in the middle of 0 to 1000.
    const bool isLevel = largest == smallest;
    monthReport_.lowestSales = isLevel ? 0 : smallest;
    monthReport_.highestSales = isLevel ? 2 * largest : largest;
}

void MonthReport::FindRecord() {
    const auto& maps = AppData::GetInstance().world.maps_;
    auto& report = monthReport_;
    constexpr int UNPAID_MONTH = 3; // in the first April, and only then, a record earns nothing
    const bool isPaid = GameClock::GetNowMonthNum() != UNPAID_MONTH;
    report.topRecordShop = -1;
    for (std::size_t i = 0; i < maps.size(); ++i) {
        const int result = maps[i]->store_->GetProfit(report.month);
        // topRecord is kept from report to report, and a result that only equals it is no record.
        // As it rises within the loop, the best shop is named last: from 500, results of 600, 550
        // and 700 name shop 0 and then shop 2.
        if (result <= report.topRecord) continue;
        report.topRecord = result;
        // In the unpaid month the record rises all the same, but the shop stays at -1, which means
        // neither sound nor coin.
        if (isPaid) report.topRecordShop = static_cast<int>(i);
    }
    TrophyData::Report(TrophyData::TERMMODE_SALE, report.topRecord);
}

void MonthReport::Update_monthReport() {
    auto& report = monthReport_;
    const int state = report.state;
    if (state == MONTHREPORTSTATE_NONE) return;
    int& count = report.stateCount;
    // The old count is kept for the sound, so a skip in the same frame cannot swallow it.
    const int before = count++;
    if (state == MONTHREPORTSTATE_APPEAR) {
        if (before == RECORD_SOUND_TIME && report.topRecordShop != -1)
            AppData::GetInstance().sound.PlaySe(GameConstants::RESSOUND_SND_SE_KIRAN1);
        const auto [isThere, leaves, hasGone] = MONTHREPORTAPPEAR_TIME;
        if (Stage::Now().IsSkipPressed()) Stage::SkipTo(count, {isThere, leaves, hasGone});
    }
    if (count < (state == MONTHREPORTSTATE_APPEAR ? MONTHREPORTAPPEAR_TIME.back() : SILENT_TIME)) return;
    // The state goes back first, so the next call returns at once and the month is finished only
    // once.
    report.state = MONTHREPORTSTATE_NONE;
    count = 0;
    FinishMonthReport();
}

void MonthReport::FinishMonthReport() {
    UserData& player = UserData::GetInstance();
    // December's report needs this year's books, so they are not reset until it is over.
    if (monthReport_.month == GameConstants::DECEMBER)
        for (const Ref<Map>& map : AppData::GetInstance().world.maps_) map->store_->RecordResetMoney();
    if (monthReport_.topRecordShop != -1) player.purse.AddResearchPoint(Purse::RP_COIN, 1);
    player.battle.Init_mrRival();
    Init_mrGetItem();
}

void MonthReport::Receive(const Item& item, const Map& map) {
    UserData& player = UserData::GetInstance();
    // The caller names the sum and the hop to use by member pointers. A map without a store still
    // makes the company's bar hop.
    const auto count = [&](int Store::Figures::*sum, int BarFigures::*hop) {
        if (map.store_) {
            ++(map.store_->figures_.*sum);
            map.store_->figures_.bar.*hop = BarFigures::HOP_TIME;
        }
        player.company.figures_.bar.*hop = BarFigures::HOP_TIME;
    };
    // A heart is credited at once, while an item only joins the list and reaches the player when
    // the window of treasures closes. Other types are ignored.
    if (item.dropItemType_ == MAINGETITEMTYPE_HEART) {
        player.purse.AddResearchPoint(Purse::RP_HEART, 1);
        count(&Store::Figures::hearts, &BarFigures::heartsHop);
    } else if (item.dropItemType_ == MAINGETITEMTYPE_ITEM) {
        mainGetItemList_.push_back({map.mapIndex_, MAINGETITEMIMG_TRESURE, MAINGETITEMTYPE_ITEM, item.dropItemValue_});
        count(&Store::Figures::treasures, &BarFigures::treasuresHop);
    }
}

void MonthReport::Regist_mainGetItem(const Human& clerk, const Item& item, const Map& map) {
    Receive(item, map);
    const UserData& player = UserData::GetInstance();
    // The treasure is already counted here; only the sound depends on whether the clerk can be
    // seen.
    if (player.camera.isTownField_ || map.mapIndex_ != player.camera.nowMapIndex_) return;
    const CameraPoint at = Camera::ConvertScreenToCamera(clerk.screen_pos_);
    const MapViewState& view = Camera::floorView_;
    // The box is 20 wide and centred on the clerk's x, and reaches from 30 to 10 above the clerk's
    // y.
    if (RuleMath::ChRectHitRect(at.x - 10, at.y - 30, 20, 20, 0, 0, view.VIEW_W, view.VIEW_H, false))
        AppData::GetInstance().sound.PlaySe(GameConstants::RESSOUND_SND_SE_KIRAN1);
}

std::string MonthReport::GetMainGetItemName(const MainGetItem& entry) {
    const int value = entry.value;
    switch (entry.type) {
    case MAINGETITEMTYPE_MONEY: return Words::CommaSeparate(value);
    case MAINGETITEMTYPE_HEART: return std::to_string(value);
    case MAINGETITEMTYPE_BUSINESS:
    case MAINGETITEMTYPE_EQUIP:
    case MAINGETITEMTYPE_STRENGTH:
    case MAINGETITEMTYPE_ITEM: return AppData::GetInstance().tables.itemData_[value].name_;
    default: return {};
    }
}

void MonthReport::Init_mrGetItem() {
    if (mainGetItemList_.empty()) {
        presents_.state = MRGETITEMSTATE_NONE;
        return;
    }
    presents_ = {.state = MRGETITEMSTATE_MAIN, .page = PAGE_WAIT};
    // Sorting by map keeps the finds of one shop together across the pages.
    ExchangeSort(mainGetItemList_, [](const MainGetItem& a, const MainGetItem& b) { return a.mapId < b.mapId; });
    mrGetItemList_.clear();
    for (std::size_t i = 0; i < mainGetItemList_.size(); ++i) {
        // The first entry opens a page too, so back() has one to refer to. Twenty treasures make
        // pages of 8, 8 and 4.
        if (i % MRGETITEM_DISPNUM == 0) mrGetItemList_.emplace_back();
        mrGetItemList_.back().push_back(mainGetItemList_[i]);
    }
    mainGetItemList_.clear();
}

// The window of treasures waits for what is shown before it, opens, and shows page after page.
void MonthReport::Update_mrGetItem() {
    const UserData& player = UserData::GetInstance();
    auto& window = presents_;
    if (window.state == MRGETITEMSTATE_NONE || player.battle.IsUnderWay() || player.roulette.IsUnderWay()) return;
    Stage::Now().Redraw();

    int& frame = window.frame;
    ++frame;
    ++window.cursorFrame;
    switch (window.page) {
    case PAGE_WAIT:
    case PAGE_OPEN:
        window.cursorFrame = 0;
        if (frame < ONDAY_ITEMGET_PAGE_PROCESS[window.page]) break;
        ++window.page;
        frame = 0;
        break;
    case PAGE_READ: {
        const int rows = static_cast<int>(mrGetItemList_.at(window.index).size());
        // Each further row starts ROW_TIME later, so a page of 8 rows is whole after 26 + 8 * 7 =
        // 82 frames and closes by itself at 252.
        const int whole = ONEDAY_ITEMGET_ANIME.back() + ROW_TIME * (rows - 1);
        const bool skip = Stage::Now().IsSkipPressed();
        // The first press completes the page, and only a press on a whole page closes it.
        if (skip && frame < whole) {
            frame = whole;
        } else if (skip || frame >= whole + READ_TIME) {
            window.page = PAGE_CLOSE;
            frame = 0;
        }
        break;
    }
    case PAGE_CLOSE: TurnTreasurePage(); break;
    default: break;
    }
}

void MonthReport::TurnTreasurePage() {
    auto& window = presents_;
    // Between pages the window stays open: the next one goes straight to PAGE_READ, and only the
    // last waits for the closing frames.
    if (window.index + 1 < static_cast<int>(mrGetItemList_.size())) {
        ++window.index;
        window.page = PAGE_READ;
        window.frame = window.cursorFrame = 0;
        return;
    }
    if (window.frame < ONDAY_ITEMGET_PAGE_PROCESS[PAGE_CLOSE]) return;
    window.state = MRGETITEMSTATE_NONE; // only now the items are the player's
    for (const MainGetItemList& page : mrGetItemList_)
        for (const MainGetItem& entry : page)
            if (entry.type == MAINGETITEMTYPE_ITEM) AppData::GetInstance().tables.itemData_[entry.value].AddItem(true);
}

} // namespace lumistra
