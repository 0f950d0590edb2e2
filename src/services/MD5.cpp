#include "services/MD5.h"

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

void Mix(std::array<std::uint32_t, 4>& state, const std::uint8_t* block) {
    static const std::array<std::uint32_t, 64> SINES = MakeSines();
    std::uint32_t words[16];
    for (int i = 0; i < 16; ++i) {
        words[i] = static_cast<std::uint32_t>(block[4 * i] | block[4 * i + 1] << 8 | block[4 * i + 2] << 16) |
                   static_cast<std::uint32_t>(block[4 * i + 3]) << 24;
    }
    auto [a, b, c, d] = state;
    for (unsigned i = 0; i < 64; ++i) {
        const unsigned round = i / 16;
        const std::uint32_t mixed = round == 0   ? (b & c) | (~b & d)
                                    : round == 1 ? (d & b) | (~d & c)
                                    : round == 2 ? b ^ c ^ d
                                                 : c ^ (b | ~d);
        const unsigned word = round == 0 ? i : round == 1 ? (5 * i + 1) % 16 : round == 2 ? (3 * i + 5) % 16 : 7 * i % 16;
        const std::uint32_t turned = std::rotl(a + mixed + SINES[i] + words[word], SHIFTS[round][i % 4]);
        a = d;
        d = c;
        c = b;
        b += turned;
    }
    state = {state[0] + a, state[1] + b, state[2] + c, state[3] + d};
}

} // namespace

std::string MD5::GetValue(std::span<const std::uint8_t> data) {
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
