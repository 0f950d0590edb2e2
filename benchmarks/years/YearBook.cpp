/*
 * Takes a snapshot of the company's figures for a closed year and turns it into one line of text.
 * Close gathers totals, the sales of each shop and the rank, and ToString only formats what Close
 * has stored.
 */
#include "benchmarks/years/YearBook.h"

#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/UserData.h"
#include "world/company/YearResult.h"
#include "world/shop/Map.h"
#include "world/tables/StoreFormData.h"
#include "world/time/GameClock.h"
#include "world/town/MapchipTown.h"
#include "world/town/Store.h"

namespace lumistra::bench {

namespace {

constexpr int THOUSAND = 1000;

} // namespace

YearBook YearBook::Close(int year) {
    AppData& app = AppData::GetInstance();
    YearBook book;
    book.year = year;
    book.money = app.save.Long(GameSave::SAVEL_MONEY);
    book.sales = GameClock::lastYear.income;
    book.costs = GameClock::lastYear.spending;
    // December's report turns the page when it ends.
    const auto& report = UserData::GetInstance().report.monthReport_;
    // While December's report is still open, the closed year's sales stand under RECORD_THIS_YEAR,
    // and afterwards under RECORD_LAST_YEAR.
    const bool isTurned = report.state == MonthReport::MONTHREPORTSTATE_NONE || report.month != GameConstants::DECEMBER;
    for (const Ref<Map>& map : app.world.maps_) {
        std::int64_t sales = 0;
        for (const Store::Month& month : map->store_->record_[isTurned ? Store::RECORD_LAST_YEAR : Store::RECORD_THIS_YEAR])
            sales += month[Store::RECORD_INCOME];
        const int size = StoreFormData::GetMapFileIndex(map->store_->GetMapchipTown());
        // Each entry brings its own leading comma, so ToString can append the list right after the
        // costs. Sales of 1'234'567 are written as 1234.
        book.shops +=
            ", " + map->store_->GetStoreFormData().name_ + std::to_string(size) + " " + std::to_string(sales / THOUSAND);
    }
    // The rank follows from the year's profit, so sales and costs must be set before.
    book.rank = YearResult::InRanking(book.sales - book.costs).rank;
    return book;
}

std::string YearBook::ToString() const {
    return "year " + std::to_string(year) + " in thousands: money " + std::to_string(money / THOUSAND) + ", sales " +
           std::to_string(sales / THOUSAND) + ", costs " + std::to_string(costs / THOUSAND) + shops + "; rank " +
           std::to_string(rank) + "\n";
}

} // namespace lumistra::bench
