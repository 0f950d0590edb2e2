#include "base/Normalizer.h"

#include "core/Utf8.h"

#include <algorithm>
#include <iterator>
#include <unordered_map>

namespace lumistra {

namespace {

// Korean syllables are calculated from their two or three letters.
constexpr char32_t SYLLABLE = 0xAC00, LEAD = 0x1100, VOWEL = 0x1161, TAIL = 0x11A7;
constexpr char32_t LEADS = 19, VOWELS = 21, TAILS = 28; // one tail stands for none

constexpr bool IsAmong(char32_t character, char32_t first, char32_t count) {
    return character >= first && character < first + count;
}

} // namespace

// What each character is taken apart into.
struct Normalizer::Parts {
    std::unordered_map<char32_t, std::u32string_view> canonical, compatible;

    Parts() {
        Add(COMPOSED, canonical);
        for (const Block& block : DECOMPOSED) Add(block, canonical);
        for (const Block& block : COMPATIBLE) Add(block, compatible);
    }
    static void Add(const Block& block, std::unordered_map<char32_t, std::u32string_view>& to) {
        for (std::size_t i = 0; i < block.records.size(); i += block.size + 1)
            to.emplace(block.records[i], block.records.substr(i + 1, block.size));
    }
};

// What two characters are put together to.
struct Normalizer::Compositions {
    std::unordered_map<std::u32string_view, char32_t> whole;

    Compositions() {
        for (std::size_t i = 0; i < COMPOSED.records.size(); i += 3)
            whole.emplace(COMPOSED.records.substr(i + 1, 2), COMPOSED.records[i]);
    }
};

int Normalizer::MarkClass(char32_t character) {
    const MarkRange* after = std::ranges::upper_bound(MARKS, character, {}, &MarkRange::first);
    return after != std::begin(MARKS) && IsAmong(character, after[-1].first, after[-1].count) ? after[-1].markClass : 0;
}

void Normalizer::Decompose(char32_t character, bool isCompatible, std::u32string& to) {
    static const Parts& parts = *new Parts;
    if (IsAmong(character, SYLLABLE, LEADS * VOWELS * TAILS)) {
        const char32_t index = character - SYLLABLE;
        to += {LEAD + index / (VOWELS * TAILS), VOWEL + index / TAILS % VOWELS};
        if (index % TAILS != 0) to += TAIL + index % TAILS;
        return;
    }
    auto found = parts.canonical.find(character);
    if (found == parts.canonical.end()) {
        found = parts.compatible.find(character);
        if (!isCompatible || found == parts.compatible.end()) {
            to += character;
            return;
        }
    }
    for (const char32_t part : found->second) Decompose(part, isCompatible, to);
}

void Normalizer::OrderMarks(std::u32string& text) {
    const auto isLetter = [](char32_t character) { return MarkClass(character) == 0; };
    for (auto begin = text.begin(); begin != text.end();) {
        begin = std::find_if_not(begin, text.end(), isLetter);
        const auto end = std::find_if(begin, text.end(), isLetter);
        std::stable_sort(begin, end, [](char32_t a, char32_t b) { return MarkClass(a) < MarkClass(b); });
        begin = end;
    }
}

// The character that stands for both, or 0.
char32_t Normalizer::Compose(char32_t first, char32_t second) {
    static const Compositions& compositions = *new Compositions;
    if (IsAmong(first, LEAD, LEADS) && IsAmong(second, VOWEL, VOWELS))
        return SYLLABLE + ((first - LEAD) * VOWELS + (second - VOWEL)) * TAILS;
    if (IsAmong(first, SYLLABLE, LEADS * VOWELS * TAILS) && (first - SYLLABLE) % TAILS == 0 &&
        IsAmong(second, TAIL + 1, TAILS - 1))
        return first + (second - TAIL);
    const char32_t pair[] = {first, second};
    const auto found = compositions.whole.find(std::u32string_view(pair, 2));
    return found == compositions.whole.end() ? 0 : found->second;
}

std::u32string Normalizer::ComposeAll(const std::u32string& text) {
    std::u32string result;
    std::size_t letter = std::u32string::npos; // the last one in the result, which takes marks up
    int lastClass = 0;                         // of what stands behind it
    for (const char32_t character : text) {
        const int markClass = MarkClass(character);
        const bool isNext = letter != std::u32string::npos && (result.size() == letter + 1 || lastClass < markClass);
        if (const char32_t whole = isNext ? Compose(result[letter], character) : 0) {
            result[letter] = whole;
            continue;
        }
        if (markClass == 0) letter = result.size();
        lastClass = markClass;
        result += character;
    }
    return result;
}

std::string Normalizer::Normalize(std::string_view text, NormalizationForm form) {
    const bool isAscii = std::ranges::all_of(text, [](char sign) { return static_cast<unsigned char>(sign) < 0x80; });
    if (isAscii) return std::string(text);
    const bool isCompatible = form == NormalizationForm::KC || form == NormalizationForm::KD;
    std::u32string parts;
    for (const char32_t character : utf8::ToCodePoints(text)) Decompose(character, isCompatible, parts);
    OrderMarks(parts);
    const bool isComposed = form == NormalizationForm::C || form == NormalizationForm::KC;
    return utf8::FromCodePoints(isComposed ? ComposeAll(parts) : parts);
}

} // namespace lumistra
