/*
 * Reads damaged copies of a sample and fails the test when one of them costs too much memory or
 * processor time. ExpectBearsDamage makes the copies and Read measures one of them.
 */
#include "tests/support/HostileInput.h"

#include "tests/support/AllocationCount.h"

#include <gtest/gtest.h>

#include <ctime>
#include <random>

namespace lumistra::test {

namespace {

constexpr int CHANGED_COPIES = 3000;
// For 100 bytes of data the limit is 65536 + 64 * 100 = 71936 bytes.
constexpr long long MOST_BYTES = 1 << 16, MOST_BYTES_PER_BYTE = 64; // allocated in all, not at once
constexpr std::clock_t MOST_CLOCKS = CLOCKS_PER_SEC;

void Read(const Reader& reader, const Bytes& data) {
    const std::clock_t start = std::clock();
    const AllocationCount allocations;
    try {
        reader.read(data);
    } catch (const std::exception&) {
    }
    const long long mostBytes = MOST_BYTES + MOST_BYTES_PER_BYTE * data.Length();
    if (allocations.Bytes() <= mostBytes && std::clock() - start <= MOST_CLOCKS) return;
    ADD_FAILURE() << allocations.Bytes() << " bytes of memory and " << std::clock() - start << " clocks for " << data.Length()
                  << " bytes of data";
}

} // namespace

void ExpectBearsDamage(const Reader& reader) {
    SCOPED_TRACE(reader.name);
    // A sample that cannot be read whole would make the damaged copies meaningless, so the
    // function returns here in that case.
    ASSERT_NO_THROW(reader.read(reader.sample));
    for (int length = 0; length < reader.sample.Length(); ++length) Read(reader, Bytes(std::span(reader.sample).first(length)));
    // The fixed seed gives the same copies in each run, so a failure can be repeated.
    std::mt19937 random(1);
    for (int i = 0; i < CHANGED_COPIES; ++i) {
        Bytes changed = reader.sample;
        // One to four changes are made, and two of them may hit the same place.
        for (unsigned changes = random() % 4 + 1; changes > 0; --changes)
            changed[random() % changed.size()] = static_cast<std::uint8_t>(random() % 3 == 0 ? 0xFF : random());
        Read(reader, changed);
    }
}

} // namespace lumistra::test
