#include "benchmarks/Bench.h"

#include "tests/support/AllocationCount.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <set>
#include <vector>

#include <sys/wait.h>
#include <unistd.h>

namespace lumistra::bench {

namespace {

using Clock = std::chrono::steady_clock;
using Seconds = std::chrono::duration<double>;

constexpr double BATCH_SECONDS = 0.002; // long against the clock's steps, short against other programs' turns
constexpr double MOST_SECONDS = 10;     // for one ratio
constexpr int ROUNDS_AT_ONCE = 10;
constexpr double PRECISION = 0.02;

std::vector<const Measure*>& Measures() {
    static std::vector<const Measure*> measures;
    return measures;
}

double Time(const Batch& batch, long long times) {
    const auto start = Clock::now();
    batch(times);
    return Seconds(Clock::now() - start).count();
}

// How many calls fill a batch. Warms up on the way.
long long FindTimes(const Batch& batch) {
    long long times = 1;
    while (Time(batch, times) < BATCH_SECONDS) times *= 2;
    return times;
}

struct Range {
    double low, median, high;
};

// The median and the bounds between which it lies with 95 % certainty.
Range FindMedian(std::vector<double> values) {
    std::sort(values.begin(), values.end());
    const double middle = static_cast<double>(values.size() - 1) / 2, reach = std::sqrt(static_cast<double>(values.size()));
    const auto at = [&](double rank) { return values[rank]; };
    return {at(middle - reach), at(middle), at(middle + reach + 1)};
}

bool Run(const Measure& measure) {
    const double value = measure.value();
    const bool isOver = value > measure.bar;
    std::printf("%-10s %-58s %8.2f %8.2f  %s\n", measure.folder.c_str(), measure.name.c_str(), value, measure.bar,
                isOver ? "over" : "ok");
    std::fflush(stdout);
    return !isOver;
}

// Each has a process of its own: what a program sets and begins lives as long as its process.
bool RunAlone(const Measure& measure) {
    const pid_t child = ::fork();
    if (child == 0) {
        const bool isGood = Run(measure) && !testing::UnitTest::GetInstance()->Failed();
        std::_Exit(isGood ? 0 : 1);
    }
    int status = 0;
    return child > 0 && ::waitpid(child, &status, 0) == child && status == 0;
}

} // namespace

Measure::Measure(std::string name, double bar, std::function<double()> value, std::source_location place)
    : name(std::move(name)), bar(bar), value(std::move(value)),
      folder(std::filesystem::path(place.file_name()).parent_path().filename()) {
    Measures().push_back(this);
}

double BatchTimeRatio(const Batch& ours, const Batch& theirs) {
    const long long ourTimes = FindTimes(ours), theirTimes = FindTimes(theirs);
    const double scale = static_cast<double>(theirTimes) / static_cast<double>(ourTimes);
    std::vector<double> ratios;
    Range range{};
    const auto start = Clock::now();
    do {
        for (int i = 0; i < ROUNDS_AT_ONCE; ++i) {
            const double ourTime = Time(ours, ourTimes), theirTime = Time(theirs, theirTimes);
            ratios.push_back(ourTime / theirTime * scale);
        }
        range = FindMedian(ratios);
    } while (range.high - range.low > PRECISION * range.median && Seconds(Clock::now() - start).count() < MOST_SECONDS);
    return range.median;
}

double Allocations(const std::function<void()>& work) {
    constexpr int TIMES = 10;
    for (int i = 0; i < TIMES; ++i) work();
    const test::AllocationCount count;
    for (int i = 0; i < TIMES; ++i) work();
    return static_cast<double>(count.Get()) / TIMES;
}

} // namespace lumistra::bench

// Runs the measures of the named folders, or all, and fails when one is over its bar or what it measures went wrong.
int main(int count, char** arguments) {
    using namespace lumistra::bench;
    ::setenv("SDL_VIDEODRIVER", "offscreen", 0);
    ::setenv("ALSOFT_DRIVERS", "null", 0);
    const std::set<std::string> folders(arguments + 1, arguments + count);
    int measured = 0;
    bool isGood = true;
    for (const Measure* measure : Measures()) {
        if (!folders.empty() && !folders.contains(measure->folder)) continue;
        isGood = RunAlone(*measure) && isGood;
        ++measured;
    }
    if (measured == 0) std::puts("There is no such measure.");
    return isGood && measured > 0 ? 0 : 1;
}
