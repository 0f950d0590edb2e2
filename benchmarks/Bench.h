#pragma once
// Measures how the program's own work compares with the best known direct way. Both are timed in turns in the same run,
// since an absolute time means nothing on a shared machine. A measure is added in a file benchmarks/FOLDER/ClassBench.cpp:
//
//   const Measure copying("copying 64 KiB", 1.1, [] { // ours may take 1.1 times as long as the other side
//       const Bytes ours(65536);                      // prepared once, not timed
//       const std::vector<std::uint8_t> theirs(65536);
//       return TimeRatio([&] { Keep(Bytes(ours)); }, [&] { Keep(std::vector(theirs)); });
//   });
//   const Measure quiet("allocations of a frame", 0, [] { return Allocations([] { DrawFrame(); }); });

#include <functional>
#include <source_location>
#include <string>
#include <type_traits>

namespace lumistra::bench {

class Measure {
public:
    // The value must not be above the bar.
    Measure(std::string name, double bar, std::function<double()> value,
            std::source_location place = std::source_location::current());

    const std::string name;
    const double bar;
    const std::function<double()> value;
    const std::string folder; // below benchmarks/
};

// Makes the compiler believe that somebody reads the value.
template <class T>
void Keep(const T& value) {
    if constexpr (std::is_scalar_v<T>)
        asm volatile("" : : "r"(value) : "memory");
    else
        asm volatile("" : : "m"(value) : "memory");
}

using Batch = std::function<void(long long times)>;
double BatchTimeRatio(const Batch& ours, const Batch& theirs);

// How many times as long ours takes.
template <class Ours, class Theirs>
double TimeRatio(Ours ours, Theirs theirs) {
    return BatchTimeRatio(
        [&](long long times) {
            while (times-- > 0) ours();
        },
        [&](long long times) {
            while (times-- > 0) theirs();
        });
}

// How often the work calls operator new on this thread, once it has run a few times.
double Allocations(const std::function<void()>& work);

} // namespace lumistra::bench
