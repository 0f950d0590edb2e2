/*
 * Checks a registry in which methods and fields are found by name at run time, and the recorder
 * that takes the place of such a class in tests. Values pass as variants, so the kind asked for
 * has to match the kind given.
 */
#include "engine/NativeClass.h"

#include "tests/support/NativeRecorder.h"

#include <gtest/gtest.h>

namespace lumistra::engine {
namespace {

TEST(NativeClass, AnswersByNameAndKind) {
    NativeClass::Define("a.Class")
        .Method("add",
                [](NativeArguments numbers) -> NativeValue {
                    // std::get throws for another kind, so both numbers must arrive as 32-bit
                    // integers.
                    return std::get<std::int32_t>(numbers[0]) + std::get<std::int32_t>(numbers[1]);
                })
        .Method("nothing", [](NativeArguments) { return NativeValue(); })
        .Field("NAME", "text");
    const Ptr<NativeClass> found = NativeClass::Find("a.Class");
    EXPECT_EQ(found->Ask<std::int32_t>("add", 1, 2), 3);
    EXPECT_EQ(found->Get<std::string>("NAME"), "text");
    // Ask reaches a field as well. An optional text accepts both a text and no value; a plain one
    // refuses the latter.
    EXPECT_EQ(found->Ask<OptText>("NAME"), "text");
    EXPECT_EQ(found->Ask<OptText>("nothing"), std::nullopt);

    EXPECT_THROW(found->Ask<std::string>("nothing"), InvalidCastException);
    // The 32-bit sum is not widened to 64 bits.
    EXPECT_THROW(found->Ask<std::int64_t>("add", 1, 2), InvalidCastException);
    EXPECT_THROW(found->Call("missing"), ArgumentException);
    EXPECT_THROW(NativeClass::Find("a.Missing"), ArgumentException);
    // The handle from before sees the new, empty definition, so its old methods are gone.
    NativeClass::Define("a.Class");
    EXPECT_THROW(found->Call("nothing"), ArgumentException) << "defined anew";
}

TEST(NativeRecorder, KeepsWhatWasAsked) {
    test::NativeRecorder recorder("a.Class");
    recorder.Answer("answer", Bytes{1});
    const Ptr<NativeClass> recorded = NativeClass::Find("a.Class");
    EXPECT_EQ(recorded->Ask<OptBytes>("answer", "text", std::int64_t(-1), true, OptText(), Bytes{1, 2}), Bytes{1});
    recorded->Call("other", std::vector<OptText>{"a", std::nullopt});
    EXPECT_EQ(recorder.TakeCalls(),
              (std::vector<std::string>{"answer(\"text\", -1L, true, none, {1, 2})", "other({\"a\", none})"}));
    // Taking the calls also empties the list.
    EXPECT_TRUE(recorder.TakeCalls().empty());
}

} // namespace
} // namespace lumistra::engine
