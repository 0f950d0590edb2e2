#pragma once
// Brings texts that look alike into one form: letters with their marks in one character (C) or apart (D), and with K also
// characters that only vary another one, such as half-width kana and numbers in circles.

#include <cstdint>
#include <string>
#include <string_view>

namespace lumistra {

enum class NormalizationForm { C, D, KC, KD };

class Normalizer {
public:
    static std::string Normalize(std::string_view text, NormalizationForm form);

private:
    // Characters that stand for others: each one is followed by those size others.
    struct Block {
        std::size_t size;
        std::u32string_view records;
    };
    static const Block COMPOSED;      // these are also put together again
    static const Block DECOMPOSED[2]; // these are not
    static const Block COMPATIBLE[9];

    // Marks that follow a letter stand in the order of their classes.
    struct MarkRange {
        char32_t first;
        std::uint16_t count;
        std::uint8_t markClass;
    };
    static const MarkRange MARKS[382]; // in ascending order

    struct Parts;
    struct Compositions;
    static int MarkClass(char32_t character);
    static void Decompose(char32_t character, bool isCompatible, std::u32string& to);
    static void OrderMarks(std::u32string& text);
    static char32_t Compose(char32_t first, char32_t second);
    static std::u32string ComposeAll(const std::u32string& text);
};

} // namespace lumistra
