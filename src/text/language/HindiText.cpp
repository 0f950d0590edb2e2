/*
 * Converts a text by passing it through a fixed series of steps that all change the same UTF-16
 * string. The early steps deal with order and grouping: they move the short i and the r without a
 * vowel, and shorten consonants before others. They must run while letters and viramas are still
 * Unicode, since they recognise groups by these. Then GLYPHS turns what remains into codes of the
 * font, and CORRECTIONS puts neighbouring codes right. In between, the string holds Unicode
 * letters and finished codes side by side, so a step may only search for what earlier steps have
 * left. Signs without an entry pass through unchanged.
 */
#include "text/language/HindiText.h"

#include "core/Utf8.h"

#include <algorithm>
#include <span>

namespace lumistra::text {

namespace {

using Text = std::u16string;

// Both sides are views of literals, so a table owns no memory. They may differ in length, but
// "from" must not be empty.
struct Pair {
    std::u16string_view from, to;
};

// What replaces what, in this order. In the end ki, "\u0915\u093F", is "\u00E7\u00B7\u00A4": its i stands in front.
// clang-format off

// Letters with a dot below as one sign each.
constexpr Pair NUKTA_LETTERS[] = {
    {u"\u0915\u093C", u"\u0958"}, {u"\u0916\u093C", u"\u0959"}, {u"\u0917\u093C", u"\u095A"}, {u"\u091C\u093C", u"\u095B"},
    {u"\u0921\u093C", u"\u095C"}, {u"\u0922\u093C", u"\u095D"}, {u"\u0928\u093C", u"\u0929"}, {u"\u092B\u093C", u"\u095E"},
    {u"\u092F\u093C", u"\u095F"}, {u"\u0930\u093C", u"\u0931"}};
// Groups of consonants that are written in a way of their own.
constexpr Pair CLUSTERS_WITH_SHORT_I[] = {
    {u"\u092C\u094D\u095B\u093F", u"\u00E7\u0139\u00C1\u00B8"},
    {u"\u0938\u094D\u0915\u094D\u0935\u093F", u"\u0144\u0113\u0120\u00A4"}, {u"\u0915\u094D\u0924\u093F", u"\u00E7\u0136\u00CC"},
    {u"\u0915\u094D\u0932\u093F", u"\u0144\u0136\u00DC"}};
constexpr Pair CLUSTERS[] = {
    {u"\u0926\u094D\u0926\u0942", u"\u00CE\u00F7\u00CE\u00EA"}, {u"\u092B\u094D\u0930\u0942", u"\u00C8\u00EA\u00A4\u0142"},
    {u"\u095E\u094D\u0924", u"\u0140\u00B8\u00A4\u00CC"}, {u"\u095E\u094D\u0930", u"\u00C8\u00B8\u00A4\u0142"},
    {u"\u092B\u094D\u0930\u0947", u"\u00C8\u00F0\u00A4\u0142"}, {u"\u0915\u094D\u0938\u094D\u091A", u"\u0136\u0113\u00BF"},
    {u"\u091F\u094D\u092F", u"\u00C5\u0115\u010B"}, {u"\u092B\u094D\u0932", u"\u0140\u0143\u00DC"},
    {u"\u092B\u094D\u0924", u"\u0140\u0143\u00CC"}, {u"\u0938\u094D\u0915\u094D\u0930", u"\u0113\u013F"},
    {u"\u0938\u094D\u0915\u094D", u"\u0113\u00B7\u00F7"}, {u"\u092B\u094D\u0930", u"\u00C8\u00A4\u0142"},
    {u"\u092E\u094D\u0930", u"\u00D7\u00FD"}, {u"\u092C\u094D\u0930", u"\u00D5\u00FD"}, {u"\u092C\u094D\u0927", u"\u0139\u00CF"},
    {u"\u0930\u094D\u091F", u"\u00C5\u00FC"}, {u"\u0921\u094D\u092F", u"\u00C7\u010B"}, {u"\u092D\u094D\u092F", u"\u013A\u00D8"}};
// Everything else.
constexpr Pair GLYPHS[] = {
    {u"\u2018", u"\u00D2"}, {u"\u2019", u"\u00D3"}, {u"\u0902", u"\u00B4"}, {u"\u0911", u"\u00A5\u00E6\u00F2"},
    {u"\u0924\u094D\u0930\u094D", u"\u02DC"}, {u"\u0936\u094D\u0930\u094D", u"\u0178"}, {u"\u0915\u094D\u0930", u"\u013F"},
    {u"\u0917\u094D\u0930", u"\u00BB\u00FD"}, {u"\u0918\u094D\u0930", u"\u0192\u00E6\u00FD"},
    {u"\u091B\u094D\u0930", u"\u00C0\u00FE"}, {u"\u091F\u094D\u0930", u"\u00C5\u00FE"}, {u"\u0921\u094D\u0930", u"\u00C7\u00FE"},
    {u"\u0922\u094D\u0930", u"\u00C9\u00FE"}, {u"\u0924\u094D\u0930", u"\u02DC\u00E6"}, {u"\u0926\u094D\u0930", u"\u00CE\u00FD"},
    {u"\u0927\u094D\u0930", u"\u00CF\u00FD"}, {u"\u092A\u094D\u0930", u"\u00C2\u00FD"},
    {u"\u092B\u094D\u0930", u"\u00C8\u00A4\u00FD"}, {u"\u092C\u094D\u0930", u"\u00D5\u00FD"},
    {u"\u092D\u094D\u0930", u"\u00D6\u00FD"}, {u"\u092E\u094D\u0930", u"\u00D7\u00FD"}, {u"\u0935\u094D\u0930", u"\u00DF\u00FD"},
    {u"\u0936\u094D\u0930", u"\u0178\u00E6"}, {u"\u0938\u094D\u0930", u"\u0124"}, {u"\u0939\u094D\u0930", u"\u010F"},
    {u"\u0930\u0941", u"\u010C\u00A4"}, {u"\u0930\u0942", u"\u010D\u00A4"}, {u"\u0915\u094D\u0937\u094D", u"\u00FF"},
    {u"\u0915\u094D\u0937", u"\u00FF\u00E6"}, {u"\u091C\u094D\u091E", u"\u2122\u00E6"}, {u"\u0958", u"\u00B7\u00B8\u00A4"},
    {u"\u0959", u"\u00B9\u00B8"}, {u"\u095A", u"\u00BB\u00B8"}, {u"\u095B\u094D", u"\u00CA"}, {u"\u095B", u"\u00C1\u00B8"},
    {u"\u095C", u"\u00C7\u00B8"}, {u"\u095D", u"\u00C9\u00B8"}, {u"\u095E", u"\u00C8\u00B8\u00A4"}, {u"\u095F", u"\u00D8\u00B8"},
    {u"\u0931", u"\u00DA\u00B8"}, {u"\u0929", u"\u00D9\u00B8"}, {u"\u0915\u094D\u091A", u"\u0102\u00A4"},
    {u"\u0937\u094D\u091F", u"\u0103"}, {u"\u0937\u094D\u0920", u"\u0104"}, {u"\u0936\u094D\u0935", u"\u0105"},
    {u"\u0965", u"\u0108"}, {u"\u0922\u094D\u0922", u"\u0109"}, {u"\u091B\u094D\u0935", u"\u010A"}, {u"\u0939\u0943", u"\u010E"},
    {u"\u0915\u094D\u0915", u"\u0110\u00A4"}, {u"\u0915\u094D\u0924", u"\u0111\u00A4"}, {u"\u091E\u094D\u091C", u"\u0114"},
    {u"\u0919\u094D\u0915", u"\u0116"}, {u"\u0919\u094D\u0916", u"\u0117"}, {u"\u0919\u094D\u0917", u"\u0118"},
    {u"\u0919\u094D\u0918", u"\u0119"}, {u"\u091F\u094D\u091F", u"\u011E"}, {u"\u091F\u094D\u0920", u"\u011F"},
    {u"\u0915\u094D\u0935", u"\u0120\u00A4"}, {u"\u0921\u094D\u0921", u"\u0121"}, {u"\u0921\u094D\u0922", u"\u0122"},
    {u"\u0926\u094D\u0917", u"\u0125"}, {u"\u0926\u094D\u0918", u"\u0126"}, {u"\u0926\u094D\u0926", u"\u0127"},
    {u"\u0926\u094D\u0927", u"\u0128"}, {u"\u0926\u094D\u092C", u"\u0129"}, {u"\u0926\u094D\u092D", u"\u012A"},
    {u"\u0926\u094D\u092E", u"\u012B"}, {u"\u0926\u094D\u092F", u"\u012C"}, {u"\u0926\u094D\u0935", u"\u012D"},
    {u"\u0920\u094D\u0920", u"\u012E"}, {u"\u0936\u094D\u091A", u"\u0130"}, {u"\u0939\u094D\u0928", u"\u0131"},
    {u"\u0939\u094D\u092E", u"\u0132\u00E6"}, {u"\u0939\u094D\u092F", u"\u0133"}, {u"\u0939\u094D\u0932", u"\u0134"},
    {u"\u0939\u094D\u0935", u"\u0135"}, {u"\u091E\u094D\u091A", u"\u0100"}, {u"\u0932\u094D\u0932", u"\u201E"},
    {u"\u0964", u"\u00D0"}, {u"\u094D\u0930", u"\u00FD"}, {u"\u0936\u0943", u"\u012F\u00EB"}, {u"\u0936\u0944", u"\u012F\u00EC"},
    {u"\u0915\u0962", u"\u2022\u00ED"}, {u"\u0939\u094D\u0923", u"\u00F6"}, {u"\u0913", u"\u00A5\u00F4"},
    {u"\u0914", u"\u00A5\u00F5"}, {u"\u0906", u"\u00A5\u00E6"}, {u"\u0905", u"\u00A5"}, {u"\u0908", u"\u00A7\u00FC"},
    {u"\u0907", u"\u00A7"}, {u"\u0909", u"\u00A9"}, {u"\u090A", u"\u00AA\u00A4"}, {u"\u090B", u"\u00AB\u00A4"},
    {u"\u0960", u"\u00AC\u00A4"}, {u"\u090C", u"\u00AD"}, {u"\u0910", u"\u00B0\u00F0"}, {u"\u090F", u"\u00B0"},
    {u"\u0915\u0947", u"\u00B7\u00D4\u00A4"}, {u"\u0915\u0948", u"\u00B7\u00F1\u00A4"}, {u"\u092B\u0947", u"\u00C8\u00D4\u00A4"},
    {u"\u092B\u0948", u"\u00C8\u00F1\u00A4"}, {u"\u0915", u"\u00B7\u00A4"}, {u"\u0916", u"\u00B9"}, {u"\u0917\u094D", u"\u201A"},
    {u"\u0917", u"\u00BB"}, {u"\u0918\u094D", u"\u0192"}, {u"\u0918", u"\u0192\u00E6"}, {u"\u0919", u"\u00BE"},
    {u"\u091A\u094D\u091A\u094D", u"\u201C"}, {u"\u091A\u094D", u"\u2018"}, {u"\u091A", u"\u00BF"}, {u"\u091B", u"\u00C0"},
    {u"\u091C\u094D\u091C\u094D", u"\u201D"}, {u"\u091C\u094D", u"\u2019"}, {u"\u091C", u"\u00C1"}, {u"\u091D\u094D", u"\u00DB"},
    {u"\u091D", u"\u00DB\u00E6"}, {u"\u091E\u094D", u"\u2020"}, {u"\u091E", u"\u2020\u00E6"}, {u"\u091F", u"\u00C5\u0115"},
    {u"\u0920", u"\u00C6"}, {u"\u0921", u"\u00C7"}, {u"\u0922", u"\u00C9"}, {u"\u0923\u094D", u"\u2021"},
    {u"\u0923", u"\u2021\u00E6"}, {u"\u0924\u094D", u"\u02C6"}, {u"\u0924", u"\u00CC"}, {u"\u0925\u094D", u"\u2030"},
    {u"\u0925", u"\u00CD"}, {u"\u0926", u"\u00CE"}, {u"\u0927\u094D", u"\u0160"}, {u"\u0927", u"\u00CF"},
    {u"\u0928\u094D\u0928\u094D", u"\u00F3"}, {u"\u0928\u094D\u0928", u"\u00F3\u00E6"}, {u"\u0928\u094D", u"\u2039"},
    {u"\u0928", u"\u00D9"}, {u"\u092A\u094D", u"\u0152"}, {u"\u092A", u"\u00C2"}, {u"\u092B", u"\u00C8\u00A4"},
    {u"\u092C", u"\u00D5"}, {u"\u092D", u"\u00D6"}, {u"\u092E", u"\u00D7"}, {u"\u092F\u094D", u"\u00C4"}, {u"\u092F", u"\u00D8"},
    {u"\u0930", u"\u00DA\u0115"}, {u"\u0932\u094D", u"\u00CB"}, {u"\u0932", u"\u00DC"}, {u"\u0933", u"\u00DD"},
    {u"\u0935\u094D", u"\u00C3"}, {u"\u0935", u"\u00DF"}, {u"\u0936\u094D", u"\u00E0"}, {u"\u0936", u"\u00E0\u00E6"},
    {u"\u0937\u094D", u"\u0123"}, {u"\u0937", u"\u00E1"}, {u"\u0938\u094D", u"\u0113"}, {u"\u0938", u"\u00E2"},
    {u"\u0939\u094D", u"\u00B1"}, {u"\u0939", u"\u00E3"}, {u"\u0949", u"\u00E6\u00F2"}, {u"\u093E", u"\u00E6"},
    {u"\u0940", u"\u00E8"}, {u"\u0941", u"\u00E9"}, {u"\u0942", u"\u00EA"}, {u"\u0943", u"\u00EB"}, {u"\u0944", u"\u00EC"},
    {u"\u0962", u"\u00ED"}, {u"\u0947", u"\u00F0"}, {u"\u0948", u"\u00F1"}, {u"\u094B", u"\u00F4"}, {u"\u094C", u"\u00F5"},
    {u"\u0901", u"\u00A1"}, {u"\u0903", u"\u00D1"}, {u"\u093C", u"\u00B8"}, {u"\u0945", u"\u00F2"}, {u"\u093D", u"\u00F9"},
    {u"\u094D", u"\u00F7"}};
constexpr Pair CORRECTIONS[] = {
    {u"\u00FC\u00E8", u"\u00E8\u00FC"}, {u"\u00FC\u00F4", u"\u00F4\u00FC"}, {u"\u00FC\u00E6", u"\u00E6\u00FC"},
    {u"\u00FC\u00B4", u"\u011A"}, {u"\u00F7\u0020\u00FC", u"\u00F7\u00FC"}, {u"\u00C7\u00E7\u00B8", u"\u00E7\u00C7\u00B8"},
    {u"\u00C9\u00E7\u00B8", u"\u00E7\u00C9\u00B8"}, {u"\u00C8\u00A4\u00E7\u00B8", u"\u00E7\u00C8\u00B8\u00A4"},
    {u"\u010C\u00A4", u"\u010C\u0141"}};

// clang-format on

constexpr char16_t KA = u'\u0915', RA = u'\u0930', VA = u'\u0935', SSA = u'\u0937', VIRAMA = u'\u094D', SHORT_I = u'\u093F';
// The tables contain these two codes as literals, too. A change here has to be made in
// CLUSTERS_WITH_SHORT_I, CLUSTERS, GLYPHS and CORRECTIONS as well.
constexpr char16_t SHORT_I_GLYPH = u'\u00E7', REPH_GLYPH = u'\u00FC';

// The search goes on behind the inserted text, so a replacement that contains "from" is not
// replaced again. An empty "from" with a non-empty "to" would match forever.
void Replace(Text& text, std::u16string_view from, std::u16string_view to) {
    for (std::size_t i = text.find(from); i != text.npos; i = text.find(from, i + to.size())) text.replace(i, from.size(), to);
}
// Each pair goes over the whole text before the next one starts, and so it also sees what earlier
// pairs have written.
void Replace(Text& text, std::span<const Pair> pairs) {
    for (const Pair& pair : pairs) Replace(text, pair.from, pair.to);
}

bool IsConsonant(char16_t sign) {
    return (sign >= u'\u0915' && sign <= u'\u0939') || (sign >= u'\u0958' && sign <= u'\u095F');
}

// The short i is spoken after its consonants and written in front of them.
void MoveShortI(Text& text) {
    // The search begins at 1, as a short i at the very start has no consonant to pass. After a
    // move, index i holds the last consonant of the group, so going on from there misses nothing.
    for (std::size_t i = text.find(SHORT_I, 1); i != text.npos; i = text.find(SHORT_I, i)) {
        std::size_t start = i - 1;
        while (start >= 2 && text[start - 1] == VIRAMA) start -= 2;
        // Erasing first is fine for the other index: start lies before i and does not shift.
        text.erase(i, 1);
        text.insert(start, 1, SHORT_I_GLYPH);
    }
}

// A consonant without its vowel has half a glyph where another one follows. Only ka stays whole before three of
// them, so that GLYPHS can join it to these.
void WriteHalfConsonants(Text& text) {
    constexpr Pair HALVES[] = {
        {u"\u0915\u094D", u"\u0136"}, {u"\u092E\u094D", u"\u013B"}, {u"\u0916\u094D", u"\u0137"}, {u"\u092C\u094D", u"\u0139"}};
    for (const Pair& half : HALVES) {
        for (std::size_t i = text.find(half.from); i != text.npos; i = text.find(half.from, i + 1)) {
            const char16_t next = i + 2 < text.size() ? text[i + 2] : u'\0';
            const bool isJoined = half.from[0] == KA && (next == RA || next == VA || next == SSA);
            if (IsConsonant(next) && !isJoined) text.replace(i, 2, half.to);
        }
    }
}

// An r without its vowel is a hook over the end of the group that follows it. One at the very start of the text ends this: it and
// those behind it stay where they are.
void MoveReph(Text& text) {
    constexpr std::u16string_view REPH = u"\u0930\u094D",
                                  SIGNS = u"\u093E\u093F\u0940\u0941\u0942\u0943\u0947\u0948\u094B\u094C\u0902:\u0901\u0945";
    // Searches from the front again after each move. Every replacement makes the text one unit
    // shorter, so the loop comes to an end.
    for (std::size_t reph = text.find(REPH); reph != text.npos && reph > 0; reph = text.find(REPH)) {
        const std::size_t start = reph + REPH.size();
        std::size_t end = std::min(text.find_first_not_of(SIGNS, start), text.size());
        while (end + 1 < text.size() && text[end + 1] == VIRAMA) end += 2;
        // A copy and not a view, because Replace changes the text it is taken from.
        const Text cluster = text.substr(start, end + 1 - start);
        Replace(text, Text(REPH) + cluster, cluster + REPH_GLYPH);
    }
}

} // namespace

std::string UnicodeToChanakya(std::string_view source) {
    if (source.empty()) return {};
    Text text = utf8::ToUnits(source);
    // Must come first: the later tables and MoveShortI expect a letter and its dot as one sign.
    // Otherwise the short i would be set between the two.
    Replace(text, NUKTA_LETTERS);
    // These pairs end in the Unicode short i, which MoveShortI takes away.
    Replace(text, CLUSTERS_WITH_SHORT_I);
    MoveShortI(text);
    Replace(text, CLUSTERS);
    WriteHalfConsonants(text);
    text += u"  ";                                         // the end of the last group
    Replace(text, u"\u0936\u094D\u0930\u094D", u"\u0178"); // MoveReph would take the r of these for a hook
    Replace(text, u"\u0924\u094D\u0930\u094D\u092F", u"\u02DC\u00D8");
    // Before GLYPHS, which would write the r and its virama as separate glyphs.
    MoveReph(text);
    text.resize(text.size() - 2);
    Replace(text, GLYPHS);
    Replace(text, CORRECTIONS);
    return utf8::FromUnits(text);
}

} // namespace lumistra::text
