// How long the program takes from its start to its first picture, and how much memory, against a bare program.

#include "benchmarks/Bench.h"
#include "core/Errors.h"
#include "tests/support/DataFolder.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <string>
#include <vector>

namespace lumistra::bench {
namespace {

struct Cost {
    double seconds, megabytes;
};

// What a program takes from its start to its end, which comes after one picture.
Cost CostOf(const std::string& program, const std::string& options) {
    Cost cost{};
    FILE* const output = ::popen(("'" COST_OF "' '" + program + "' " + options).c_str(), "r");
    const bool isRead = output && std::fscanf(output, "%lf %lf", &cost.seconds, &cost.megabytes) == 2;
    if (!output || ::pclose(output) != 0 || !isRead) throw InvalidOperationException(program + " does not run");
    return cost;
}

// The middle one of what the function finds for our program and the bare one, run in turns.
double CompareStarts(double (*find)(const Cost& ours, const Cost& bare)) {
    constexpr std::size_t TIMES = 25;
    const test::DataFolder folder;
    ::setenv("XDG_DATA_HOME", folder.Path().c_str(), 1);
    ::setenv("SDL_VIDEODRIVER", "offscreen", 1);
    ::setenv("ALSOFT_DRIVERS", "null", 1);
    std::vector<double> values;
    while (values.size() < TIMES)
        values.push_back(find(CostOf(LUMISTRA, "--frames 1 --size 540x960"), CostOf(FIRST_PICTURE, "")));
    std::ranges::nth_element(values, values.begin() + TIMES / 2);
    return values[TIMES / 2];
}

const Measure start("start, first picture and end, against a bare program", 2.5,
                    [] { return CompareStarts([](const Cost& ours, const Cost& bare) { return ours.seconds / bare.seconds; }); });
const Measure memory("megabytes at the peak above the bare program", 60, [] {
    return CompareStarts([](const Cost& ours, const Cost& bare) { return ours.megabytes - bare.megabytes; });
});

} // namespace
} // namespace lumistra::bench
