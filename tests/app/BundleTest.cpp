/*
 * Checks how Bundle splits a text into names and values and how it reads the values as numbers.
 * Read flattens a bundle into pairs in the order of its keys, so that one comparison covers names,
 * values and order.
 */
#include "app/Bundle.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

using Pairs = std::vector<std::pair<std::string, std::string>>;

Pairs Read(std::string_view text) {
    const Bundle bundle(text);
    Pairs pairs;
    for (const std::string& key : bundle.Keys()) pairs.emplace_back(key, bundle.GetString(key));
    return pairs;
}

TEST(BundleTest, ReadsNamesAndValues) {
    // An ideographic space separates outside quotes but is kept inside them. A repeated name keeps
    // its last value.
    const std::pair<const char*, Pairs> cases[] = {
        {"a=1,b=2", {{"a", "1"}, {"b", "2"}}},
        {R"(a = "1" , b = "x y")", {{"a", "1"}, {"b", "x y"}}},
        {"a\u30001\u3000b\u30002", {{"a", "1"}, {"b", "2"}}},
        {R"(a = "say \"hi\" \\o")", {{"a", R"(say "hi" \o)"}}},
        {"a=\"\u3042\u3000\u3044\"", {{"a", "\u3042\u3000\u3044"}}},
        {"a=1,a=2", {{"a", "2"}}},
        {R"(a = "" , b = "x")", {{"a", ""}, {"b", "x"}}},
        {R"(a = "1" )", {{"a", "1"}, {"", ""}}},
        {"k", {{"k", ""}}},
        {"", {{"", ""}}},
    };
    for (const auto& [text, pairs] : cases) EXPECT_EQ(Read(text), pairs) << text;
}

TEST(BundleTest, ReadsNumbers) {
    const Bundle bundle("n=12,l=5000000000,f=1.5,t=abc");
    EXPECT_EQ(bundle.GetInt("n"), 12);
    EXPECT_EQ(bundle.GetLong("l"), 5000000000);
    EXPECT_EQ(bundle.GetFloat("f"), 1.5f);
    // A default covers an unreadable number as well as a missing name; without one, both throw.
    EXPECT_EQ(bundle.GetInt("t", 7), 7);
    EXPECT_EQ(bundle.GetLong("missing", 9), 9);
    EXPECT_THROW(bundle.GetInt("t"), Exception);
    EXPECT_THROW(bundle.GetString("missing"), Exception);
}

} // namespace
} // namespace lumistra
