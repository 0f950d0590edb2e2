#include "services/MD5.h"

#include "base/BigEndian.h"
#include "services/XNumber.h"

#include <array>
#include <bit>
#include <cmath>
#include <vector>

namespace lumistra {

namespace {

constexpr int SHIFTS[4][4] = {{7, 12, 17, 22}, {5, 9, 14, 20}, {4, 11, 16, 23}, {6, 10, 15, 21}};

std::array<std::uint32_t, 64> MakeSines() {
    std::array<std::uint32_t, 64> sines{};
    for (std::size_t i = 0; i < 64; ++i) {
        sines[i] = static_cast<std::uint32_t>(
            static_cast<std::uint64_t>(std::fabs(std::sin(static_cast<double>(i + 1))) * 4294967296.0));
    }
    return sines;
}

struct Step {
    std::uint32_t mixed;
    unsigned word; // of the block
};

// Each of the four rounds mixes in its own way, and takes the words of the block in its own order.
Step MakeStep(unsigned i, std::uint32_t b, std::uint32_t c, std::uint32_t d) {
    switch (i / 16) {
    case 0: return {(b & c) | (~b & d), i};
    case 1: return {(d & b) | (~d & c), (5 * i + 1) % 16};
    case 2: return {b ^ c ^ d, (3 * i + 5) % 16};
    default: return {c ^ (b | ~d), 7 * i % 16};
    }
}

void Mix(std::array<std::uint32_t, 4>& state, const std::uint8_t* block) {
    static const std::array<std::uint32_t, 64> SINES = MakeSines();
    std::uint32_t words[16];
    for (int i = 0; i < 16; ++i) words[i] = big_endian::Reversed(big_endian::Load<std::uint32_t>(block + 4 * i));
    auto [a, b, c, d] = state;
    for (unsigned i = 0; i < 64; ++i) {
        const Step step = MakeStep(i, b, c, d);
        const std::uint32_t turned = std::rotl(a + step.mixed + SINES[i] + words[step.word], SHIFTS[i / 16][i % 4]);
        a = d;
        d = c;
        c = b;
        b += turned;
    }
    state = {state[0] + a, state[1] + b, state[2] + c, state[3] + d};
}

} // namespace

std::string MD5::GetValue(std::span<const std::uint8_t> data) {
    // The data, a single bit, zeros up to a whole block, and at its end the number of bits.
    std::vector<std::uint8_t> padded(data.begin(), data.end());
    padded.push_back(0x80);
    while (padded.size() % 64 != 56) padded.push_back(0);
    for (int i = 0; i < 8; ++i)
        padded.push_back(static_cast<std::uint8_t>(static_cast<std::uint64_t>(data.size()) * 8 >> (8 * i)));

    std::array<std::uint32_t, 4> state{0x67452301, 0xEFCDAB89, 0x98BADCFE, 0x10325476};
    for (std::size_t i = 0; i < padded.size(); i += 64) Mix(state, padded.data() + i);

    std::string text;
    for (const std::uint32_t word : state) text += FormatNumber(big_endian::Reversed(word), sizeof word, "x8");
    return text;
}

} // namespace lumistra
