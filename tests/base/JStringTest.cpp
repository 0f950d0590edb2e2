/*
 * Checks the way from bytes to text and back in UTF-8 and Shift JIS, and the text form of single
 * values. Input that cannot be decoded is mostly replaced by a character, while a bad range or an
 * unknown encoding throws. The names of encodings are accepted in either case.
 */
#include "base/JString.h"
#include "base/JLocale.h"
#include "base/StringEx.h"

#include <gtest/gtest.h>

#include <vector>

namespace lumistra {
namespace {

using namespace std::string_literals;

std::string Decode(std::vector<std::uint8_t> bytes, std::string_view encoding = "UTF-8") {
    return JString::New(bytes, encoding);
}

TEST(JString, DecodesUtf8) {
    // A mark at the start is dropped; one that breaks off becomes a single replacement character.
    EXPECT_EQ(Decode({0xEF, 0xBB, 0xBF}), "");
    EXPECT_EQ(Decode({0xEF, 0xBB, 0xBF, 'a'}), "a");
    EXPECT_EQ(Decode({0xEF, 0xBB}), "\uFFFD");
    EXPECT_EQ(Decode({0xE3, 0x81, 0x82, 0xFF}, "utf-8"), "あ\uFFFD");
    const std::vector<std::uint8_t> marked{'x', 0xEF, 0xBB, 0xBF, 'y'};
    // Given a start and a length, the mark is kept, even at the start of the range.
    EXPECT_EQ(JString::New(marked, 1, 3), "\uFEFF");
    EXPECT_THROW(JString::New(marked, 4, 2), OutOfRangeException);
    EXPECT_THROW(JString::New(marked, "EUC-JP"), ArgumentException);
}

TEST(JString, DecodesShiftJis) {
    struct Case {
        std::vector<std::uint8_t> bytes;
        std::string text;
    };
    // A code without a character becomes a NUL, and the s behind those literals keeps it in the
    // string. After 0x88 the second byte is used up with it, whereas 0xFA stands alone and 0x40 is
    // read as "@".
    const Case cases[] = {
        {{0x82, 0xA0}, "あ"},
        {{0x5C}, "\\"},
        {{0xB1}, "ｱ"},
        {{0x81, 0x60}, "～"},
        {{0x87, 0x40}, "①"},
        {{0x80}, "\0"s},
        {{0xFA, 0x40}, "\0@"s},
        {{0xEF, 0xBB, 0xBF}, "\0ｻｿ"s},
        {{'a', 0x88, 0x9F, 'b'}, "a亜b"},
        {{0x88, 0x20}, "\0"s},
    };
    for (const Case& c : cases) EXPECT_EQ(Decode(c.bytes, "shift_jis"), c.text);
    // A first byte with nothing behind it throws.
    EXPECT_THROW(Decode({'a', 0x82}, "Shift_JIS"), OutOfRangeException);
}

TEST(JString, KnowsEveryShiftJisCode) {
    int count = 0;
    // Goes through the whole 16-bit range and counts the codes that have a character, so one lost
    // or added entry shows.
    for (int code = 0; code < 0x10000; ++code) count += JString::GetUnicode(static_cast<std::uint16_t>(code)) != 0;
    EXPECT_EQ(count, 7914);
    EXPECT_EQ(JString::GetUnicode(0xF040), 0);
    EXPECT_EQ(JString::GetUnicode(0xED40), 0x7E8A);
    EXPECT_EQ(JString::GetUnicode(0xFC4B), u'黑');
}

TEST(JString, EncodesShiftJis) {
    const std::string text = "aあ～ｱソ纊";
    const Bytes bytes = StringEx::GetBytes(text, "shift_jis");
    // The second byte of ソ is 0x5C, the same as a backslash, so bytes have to be read in pairs.
    EXPECT_EQ(bytes, (Bytes{'a', 0x82, 0xA0, 0x81, 0x60, 0xB1, 0x83, 0x5C, 0xED, 0x40}));
    EXPECT_EQ(Decode({bytes.begin(), bytes.end() - 2}, "Shift_JIS"), "aあ～ｱソ");
    // What the encoding lacks becomes one question mark per character, also for one outside the
    // 16-bit range; NUL is kept.
    EXPECT_EQ(JString::ToSJIS("é😀\0"s), (Bytes{'?', '?', 0}));
    EXPECT_THROW(StringEx::GetBytes(text, "EUC-JP"), ArgumentException);
}

TEST(JString, TellsValues) {
    EXPECT_EQ(JString::ValueOf(true), "True");
    EXPECT_EQ(JString::ValueOf(-12), "-12");
    EXPECT_EQ(JString::ValueOf(u'あ') + JString::ValueOf('a') + JString::ValueOf("b") + JString::ValueOf(u"c"), "あabc");
    EXPECT_EQ(JString::ValueOf(0.1f), "0.1");
    EXPECT_EQ(JString::ValueOf(2.5), "2.5");
    EXPECT_EQ(JString::ValueOf(OptText()), "null");
    EXPECT_EQ(JString::ValueOf(New<JLocale>("en", "GB")), "en-GB");
    EXPECT_EQ(JString::ValueOf(Ref<JLocale>()), "null");
    // The numbers are a start and a count; 3 and 2 would reach past the fourth character.
    EXPECT_EQ(JString::ValueOf(u"abcd", 1, 2), "bc");
    EXPECT_THROW(JString::ValueOf(u"abcd", 3, 2), OutOfRangeException);
}

} // namespace
} // namespace lumistra
