/*
 * Tests the four Unicode normalization forms against one table that holds a text and its expected
 * result in each form. C puts letters and marks together, D takes them apart, and KC and KD also
 * replace compatibility characters by their plain ones.
 */
#include "base/Normalizer.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

TEST(Normalizer, BringsTextsIntoEveryForm) {
    const struct {
        const char *text, *c, *d, *kc, *kd;
    } cases[] = {
        {"plain", "plain", "plain", "plain", "plain"},
        {"\u00E9", "\u00E9", "e\u0301", "\u00E9", "e\u0301"},
        {"\u304B\u3099", "\u304C", "\u304B\u3099", "\u304C", "\u304B\u3099"}, // a voiced kana
        {"\uFF76\uFF9E\u2460", "\uFF76\uFF9E\u2460", "\uFF76\uFF9E\u2460", "\u30AC1", "\u30AB\u30991"},
        {"\uD55C\uAC00", "\uD55C\uAC00", "\u1112\u1161\u11AB\u1100\u1161", "\uD55C\uAC00", "\u1112\u1161\u11AB\u1100\u1161"},
        {"a\u0315\u0300", "\u00E0\u0315", "a\u0300\u0315", "\u00E0\u0315", "a\u0300\u0315"}, // the mark above comes first
        {"\u01D5", "\u01D5", "U\u0308\u0304", "\u01D5", "U\u0308\u0304"},                    // two steps
        {"\u0958\u212B", "\u0915\u093C\u00C5", "\u0915\u093CA\u030A", "\u0915\u093C\u00C5", "\u0915\u093CA\u030A"},
        {"a\u0301\u0302", "\u00E1\u0302", "a\u0301\u0302", "\u00E1\u0302", "a\u0301\u0302"}, // no mark leaps over its like
    };
    for (const auto& [text, c, d, kc, kd] : cases) {
        EXPECT_EQ(Normalizer::Normalize(text, NormalizationForm::C), c) << text;
        EXPECT_EQ(Normalizer::Normalize(text, NormalizationForm::D), d) << text;
        EXPECT_EQ(Normalizer::Normalize(text, NormalizationForm::KC), kc) << text;
        EXPECT_EQ(Normalizer::Normalize(text, NormalizationForm::KD), kd) << text;
    }
}

} // namespace
} // namespace lumistra
