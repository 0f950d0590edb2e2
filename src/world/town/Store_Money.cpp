// The money of a plot: months, years, and the sum that rolls in the bottom bar.

#include "world/town/Store.h"

#include "world/AppData.h"
#include "world/GameConstants.h"
#include "world/RuleMath.h"
#include "world/UserData.h"
#include "world/shop/Map.h"

#include <algorithm>

namespace lumistra {

namespace {

// The year's sum, and the best year so far.
void AddToYear(std::int64_t& sum, std::int64_t& top, int value) {
    sum += value;
    top = std::max(top, sum);
}

} // namespace

// Until December's report ends, this year's table is still that of the year before. January's money waits in the older table, in
// the place of a January that nobody asks for any more. RecordResetMoney then moves both on:
//     while the report is open   this year {Jan..Dec of year 1}, last year {Jan of year 2, Feb..Dec of year 0}
//     afterwards                 this year {Jan of year 2},      last year {Jan..Dec of year 1}
Store::Month& Store::BookOfThisMonth() {
    const int month = AppData::GetInstance().save.Int(GameSave::SAVEI_MONTH);
    const auto& report = UserData::GetInstance().report.monthReport_;
    const bool isReportOpen =
        month == 0 && report.state != MonthReport::MONTHREPORTSTATE_NONE && report.month == GameConstants::DECEMBER;
    return record_[isReportOpen ? RECORD_LAST_YEAR : RECORD_THIS_YEAR].at(month);
}

void Store::RecordAddMoney(int value) {
    BookOfThisMonth()[RECORD_INCOME] += value;
    Purse::Year& year = UserData::GetInstance().purse.year_;
    AddToYear(year.earnings, year.topEarnings, value);
}

void Store::RecordSubMoney(int value) {
    BookOfThisMonth()[RECORD_EXPENSE] += value;
    Purse::Year& year = UserData::GetInstance().purse.year_;
    AddToYear(year.spending, year.topSpending, value);
}

void Store::RecordResetMoney() {
    const Month january = record_[RECORD_LAST_YEAR].front();
    record_[RECORD_LAST_YEAR] = record_[RECORD_THIS_YEAR];
    record_[RECORD_THIS_YEAR] = {january};
}

int Store::GetProfit(int month) const {
    const Month& record = record_[RECORD_THIS_YEAR][month];
    return record[RECORD_INCOME] - record[RECORD_EXPENSE];
}

// What a month of this year and the last one has brought on average, without months that sold nothing.
int Store::GetAverageRevenue(int month, const Map& map) const {
    constexpr int LOWEST = -500;
    std::int64_t sum = 0;
    int months = 0;
    const auto add = [&](const Month& record) {
        if (record[RECORD_INCOME] < 1) return;
        sum += record[RECORD_INCOME] - record[RECORD_EXPENSE];
        ++months;
    };
    // This year's January does not count, except in January itself: the table may still hold the whole year before.
    const bool holdsLastYear = month == 0;
    const int first = holdsLastYear ? 0 : 1, last = holdsLastYear ? GameConstants::DECEMBER : month;
    for (int m = first; m <= last; ++m) add(record_[RECORD_THIS_YEAR][m]);
    for (const Month& record : record_[RECORD_LAST_YEAR]) add(record);
    if (months == 0) return 0;

    // A shop with little in it keeps little of a profit and suffers more from a loss.
    const int average = static_cast<int>(sum / months);
    const int costMax = map.GetStoreBuildCostMax();
    if (costMax == 0) return 0;
    const int equipped = map.GetStoreBuildCost() * 100 / costMax;
    const int percent = RuleMath::RateConvert(equipped, 0, 100, average < 0 ? 500 : 10, 100);
    return std::max(static_cast<int>(std::int64_t{percent} * average / 100), LOWEST);
}

void Store::Update_btmMoneyParam(int add) {
    figures_.bar.AddMoney(add);
    UserData::GetInstance().company.figures_.bar.AddMoney(add);
}

} // namespace lumistra
