#include "text/language/HindiText.h"

#include "core/Utf8.h"

#include <gtest/gtest.h>

#include <random>

namespace lumistra::text {
namespace {

TEST(HindiText, IsWrittenInTheOrderOfItsFont) {
    const std::pair<const char16_t*, const char16_t*> CASES[] = {
        {u"\u0915\u093F", u"\u00E7\u00B7\u00A4"},             // a short i stands in front,
        {u"\u093F\u0915", u"\u093F\u00B7\u00A4"},             // unless it has no consonant
        {u"\u0938\u094D\u0925\u093F", u"\u00E7\u0113\u00CD"}, // and in front of all its consonants
        {u"\u0915\u094D\u0937", u"\u00FF\u00E6"},             // a group with a glyph of its own
        {u"\u0915\u094D\u0924", u"\u0136\u00CC"},             // half a consonant
        {u"\u0915\u094D", u"\u00B7\u00A4\u00F7"},             // with nothing behind it
        {u"\u0927\u0930\u094D\u092E", u"\u00CF\u00D7\u00FC"}, // the hook of an r
        {u"\u0930\u094D\u092E", u"\u00DA\u0115\u00F7\u00D7"}, // which never begins a text
        {u"\u0915\u093C", u"\u00B7\u00B8\u00A4"},
        {u"\u0958", u"\u00B7\u00B8\u00A4"},
        {u"12 abc", u"12 abc"},
    };
    for (const auto& [source, glyphs] : CASES)
        EXPECT_EQ(UnicodeToChanakya(utf8::FromUnits(source)), utf8::FromUnits(glyphs)) << utf8::FromUnits(source);
}

TEST(HindiText, EveryTextComesToItsEnd) {
    std::mt19937 random(1);
    const char16_t SIGNS[] = {u'\u0930', u'\u094D', u'\u093F', u'\u0915', u'\u0902', u'\u093C', u' '};
    for (int i = 0; i < 3000; ++i) {
        std::u16string text(1 + random() % 12, u' ');
        for (char16_t& sign : text) sign = SIGNS[random() % std::size(SIGNS)];
        EXPECT_EQ(UnicodeToChanakya(utf8::FromUnits(text)).find("\u0915"), std::string::npos);
    }
}

} // namespace
} // namespace lumistra::text
