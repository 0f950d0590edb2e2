#pragma once
// When a game was saved, by its own calendar: kept as one number with two digits each for month and week. All count from 0.

namespace lumistra {

struct SaveDate {
    int year, month, week;

    static SaveDate Of(int number) { return {number / YEAR, number % YEAR / MONTH, number % MONTH}; }
    int ToNumber() const { return year * YEAR + month * MONTH + week; }

private:
    static constexpr int MONTH = 100, YEAR = 100 * MONTH;
};

} // namespace lumistra
