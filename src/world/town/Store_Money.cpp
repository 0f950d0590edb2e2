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
void AddToYear(int index, int indexTop, int value) {
    auto& year = UserData::GetInstance().yearParam_;
    year.At(index) += value;
    year.At(indexTop) = std::max(year.At(indexTop), year.At(index));
}

// The four values of a rolling sum of money, one after the other: steps of its jump, where it starts, what it shows, its goal;
// then the steps since it started.
void StartRolling(auto& row, int first, int add) {
    row.At(first) = Store::BTMBAR_EFF_JAMP_TIME;
    row.At(first + 1) = row.At(first + 2);
    row.At(first + 3) += add;
    row.At(first + 4) = 0;
}

} // namespace

// Until December's report ends, this year's table is that of the year before. January's money waits in the older table, in
// the place of a January that nobody asks for any more.
Store::Month& Store::BookOfThisMonth() {
    const int month = AppData::GetInstance().Int(AppData::SAVEI_MONTH);
    const auto& report = UserData::GetInstance().monthReport_;
    const bool isReportOpen = month == 0 && report[UserData::MONTHREPORT_STATE] != UserData::MONTHREPORTSTATE_NONE &&
                              report[UserData::MONTHREPORT_MONTH] == GameConstants::DECEMBER;
    return record_[isReportOpen ? RECORD_LAST_YEAR : RECORD_THIS_YEAR].at(static_cast<std::size_t>(month));
}

void Store::RecordAddMoney(int value) {
    BookOfThisMonth()[RECORD_INCOME] += value;
    AddToYear(UserData::YEARPARAM_EARININGS, UserData::YEARPARAM_EARININGS_TOP, value);
}

void Store::RecordSubMoney(int value) {
    BookOfThisMonth()[RECORD_EXPENSE] += value;
    AddToYear(UserData::YEARPARAM_SPENDING, UserData::YEARPARAM_SPENDING_TOP, value);
}

void Store::RecordResetMoney() {
    const Month january = record_[RECORD_LAST_YEAR].front();
    record_[RECORD_LAST_YEAR] = record_[RECORD_THIS_YEAR];
    record_[RECORD_THIS_YEAR] = {january};
}

int Store::GetProfit(int month) const {
    const Month& record = record_[RECORD_THIS_YEAR][static_cast<std::size_t>(month)];
    return record[RECORD_INCOME] - record[RECORD_EXPENSE];
}

int Store::GetAverageRevenue(int month, const Map& map) const {
    constexpr int LOWEST = -500;
    std::int64_t sum = 0;
    int months = 0;
    const auto add = [&](const Month& record) {
        if (record[RECORD_INCOME] < 1) return;
        sum += record[RECORD_INCOME] - record[RECORD_EXPENSE];
        ++months;
    };
    // In the first month this year's table still holds what the last year ended with.
    const int first = month == 0 ? 0 : 1, last = month == 0 ? 11 : month;
    for (int m = first; m <= last; ++m) add(record_[RECORD_THIS_YEAR][static_cast<std::size_t>(m)]);
    for (const Month& record : record_[RECORD_LAST_YEAR]) add(record);
    if (months == 0) return 0;

    // A shop with little in it keeps little of a profit and suffers more from a loss.
    const int average = static_cast<int>(sum / months);
    const int costMax = map.GetStoreBuildCostMax();
    const int equipped = costMax == 0 ? 0 : map.GetStoreBuildCost() * 100 / costMax;
    const int rate = costMax == 0 ? 0 : RuleMath::RateConvert(equipped, 0, 100, average < 0 ? 500 : 10, 100, true);
    return std::max(static_cast<int>(std::int64_t{rate} * average / 100), LOWEST);
}

void Store::Update_btmMoneyParam(int add) {
    StartRolling(storeP_, STOREP_MONTH_CNT_MONEY, add);
    StartRolling(UserData::GetInstance().shopManageP_, UserData::SHOPMANAGEP_MONTH_CNT_MONEY, add);
}

} // namespace lumistra
