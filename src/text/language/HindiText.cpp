#include "text/language/HindiText.h"

#include "core/Utf8.h"

#include <algorithm>

namespace lumistra::text {

namespace {

using Text = std::u16string;

constexpr char16_t KA = u'\u0915', RA = u'\u0930', VIRAMA = u'\u094D', SHORT_I = u'\u093F';
constexpr char16_t SHORT_I_GLYPH = u'\u00E7', REPH_GLYPH = u'\u00FC';

void Replace(Text& text, std::u16string_view from, std::u16string_view to) {
    for (std::size_t i = text.find(from); i != text.npos; i = text.find(from, i + to.size())) text.replace(i, from.size(), to);
}
void Replace(Text& text, const std::vector<HindiPair>& pairs) {
    for (const HindiPair& pair : pairs) Replace(text, pair.from, pair.to);
}

bool IsConsonant(char16_t sign) {
    return (sign >= u'\u0915' && sign <= u'\u0939') || (sign >= u'\u0958' && sign <= u'\u095F');
}

// The short i is spoken after its consonants and written in front of them.
void MoveShortI(Text& text) {
    for (std::size_t i = text.find(SHORT_I, 1); i != text.npos; i = text.find(SHORT_I, i)) {
        std::size_t start = i - 1;
        while (start >= 2 && text[start - 1] == VIRAMA) start -= 2;
        text.erase(i, 1);
        text.insert(start, 1, SHORT_I_GLYPH);
    }
}

// A consonant without its vowel has half a glyph where another one follows.
void WriteHalfConsonants(Text& text) {
    constexpr HindiPair HALVES[] = {
        {u"\u0915\u094D", u"\u0136"}, {u"\u092E\u094D", u"\u013B"}, {u"\u0916\u094D", u"\u0137"}, {u"\u092C\u094D", u"\u0139"}};
    for (const HindiPair& half : HALVES) {
        for (std::size_t i = text.find(half.from); i != text.npos; i = text.find(half.from, i + 1)) {
            const char16_t next = i + 2 < text.size() ? text[i + 2] : u'\0';
            const bool isJoined = half.from[0] == KA && (next == RA || next == u'\u0935' || next == u'\u0937');
            if (IsConsonant(next) && !isJoined) text.replace(i, 2, half.to);
        }
    }
}

// An r without its vowel is a hook over the end of the group that follows it.
void MoveReph(Text& text) {
    constexpr std::u16string_view REPH = u"\u0930\u094D",
                                  SIGNS = u"\u093E\u093F\u0940\u0941\u0942\u0943\u0947\u0948\u094B\u094C\u0902:\u0901\u0945";
    for (std::size_t reph = text.find(REPH); reph != text.npos && reph > 0; reph = text.find(REPH)) {
        const std::size_t start = reph + REPH.size();
        std::size_t end = std::min(text.find_first_not_of(SIGNS, start), text.size());
        while (end + 1 < text.size() && text[end + 1] == VIRAMA) end += 2;
        const Text cluster = text.substr(start, end + 1 - start);
        Replace(text, Text(REPH) + cluster, cluster + REPH_GLYPH);
    }
}

} // namespace

std::string UnicodeToChanakya(std::string_view source) {
    if (source.empty()) return {};
    Text text = utf8::ToUnits(source);
    Replace(text, NuktaLetters());
    Replace(text, ClustersWithShortI());
    MoveShortI(text);
    Replace(text, Clusters());
    WriteHalfConsonants(text);
    text += u"  "; // the end of the last group
    Replace(text, u"\u0936\u094D\u0930\u094D", u"\u0178");
    Replace(text, u"\u0924\u094D\u0930\u094D\u092F", u"\u02DC\u00D8");
    MoveReph(text);
    text.resize(text.size() - 2);
    Replace(text, Glyphs());
    Replace(text, Corrections());
    return utf8::FromUnits(text);
}

} // namespace lumistra::text
