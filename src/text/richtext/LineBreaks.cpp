#include "text/richtext/LineBreaks.h"

#include "core/LineSigns.h"

#include <string_view>

namespace lumistra::text {

namespace {

using Letters = std::u32string_view;

constexpr bool Has(Letters letters, char32_t letter) {
    return letters.find(letter) != letters.npos;
}
bool IsHiragana(char32_t letter) {
    return letter >= U'ぁ' && letter <= U'ゖ';
}
bool IsKatakana(char32_t letter) {
    return letter >= U'ァ' && letter <= U'ヺ';
}

// A particle behind a word, unless the next letter makes it the ending of a verb (上がる, 落とす) or a longer particle (には).
bool IsParticle(char32_t letter, char32_t next) {
    // The first of each is the particle, the others are such next letters.
    constexpr Letters PARTICLES[] = {U"がらりるれろげ", U"は",         U"にはもて",       U"への",          U"としすはもの",
                                     U"のでにはも",     U"やしすさせ", U"もらりるれうの", U"ですしはもあき"};
    for (const Letters particle : PARTICLES)
        if (letter == particle.front()) return !Has(particle.substr(1), next);
    return false;
}

} // namespace

bool IsBreak(char32_t before, char32_t after) {
    return MayBeginLine(after) && MayEndLine(before);
}

bool IsPhraseBreak(char32_t beforeLast, char32_t before, char32_t after) {
    constexpr Letters ENDINGS = U"はがにへとでのもやかなねよてたるばら", PREFIXES = U"おご", PAUSES = U"、。！？…　!? ";
    if (!IsBreak(before, after)) return false;
    if (Has(PAUSES, before) || !MayEndLine(after) || before == U'を') return true; // also before an opening bracket
    if (!IsHiragana(before)) return false;                                         // words in kanji or katakana end with hiragana
    if (IsKatakana(after)) return !Has(PREFIXES, before);                          // which belong to the word behind them
    if (!IsHiragana(after)) return Has(ENDINGS, before);                           // and then kanji, a figure or a Latin letter
    return !IsHiragana(beforeLast) && MayBeginLine(beforeLast) && IsParticle(before, after);
}

} // namespace lumistra::text
