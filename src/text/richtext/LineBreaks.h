#pragma once
// Where a line of Japanese may end. It has no blanks between words, so the letters tell.

namespace lumistra::text {

bool IsBreak(char32_t before, char32_t after);

constexpr bool EndsSentence(char32_t sign) {
    return sign == U'。' || sign == U'!' || sign == U'?';
}

// Whether a reader expects a pause between the last two letters: behind punctuation and particles. Never inside a word,
// as far as three letters show.
bool IsPhraseBreak(char32_t beforeLast, char32_t before, char32_t after);

} // namespace lumistra::text
