// Packed files: unscrambling them, and reading all entries of a large archive.

#include "benchmarks/Bench.h"
#include "services/Encrypter.h"
#include "services/JarInflater.h"
#include "services/JarWriter.h"
#include "services/ScramblingKey.h"

#include <cstring>
#include <string>
#include <vector>

namespace lumistra::bench {
namespace {

constexpr int SIZE = 4 << 20;
// 2,000 entries of 10,240 bytes are 20,480,000 bytes.
constexpr int ENTRIES = 2000, ENTRY_SIZE = 10 * 1024;

const Measure scrambling("scrambling 4 MiB, against copying them", 3, [] {
    const Bytes key = ScramblingKeyBytes();
    Bytes data(SIZE);
    // As long as data, since the copy below takes its length from data.
    const Bytes source(SIZE);
    return TimeRatio(
        [&] {
            Encrypter::Encode(data, key);
            Keep(data);
        },
        [&] {
            std::memcpy(data.data(), source.data(), data.size());
            // Without a use of the result the compiler could drop the copy.
            Keep(data);
        });
});

const Measure archive("reading the 2,000 entries of 20 MB, against copying it", 2, [] {
    JarWriter writer;
    std::vector<std::string> names;
    for (int i = 0; i < ENTRIES; ++i) {
        names.push_back("entry" + std::to_string(i) + ".png");
        writer.Add(names.back(), Bytes(ENTRY_SIZE));
    }
    // The file is shared, so opening the archive below needs no copy of its own at the call.
    const Ref<const Bytes> file = New<const Bytes>(writer.Write());
    return TimeRatio(
        [&] {
            // Opened within the timed part, so finding the entries counts as well as reading them.
            const JarInflater jar(file);
            // The result is used unchecked, because each of these names was added above.
            for (const std::string& name : names) Keep(*jar.GetData(name));
        },
        [&] { Keep(Bytes(*file)); });
});

} // namespace
} // namespace lumistra::bench
