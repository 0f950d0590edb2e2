/*
 * Checks the basic types that turn undefined behaviour into exceptions or fixed results: arrays
 * with checked indices, references that may be empty, integer arithmetic, packed colors and UTF-8
 * text.
 */
#include "core/Array.h"
#include "core/Color.h"
#include "core/IntMath.h"
#include "core/Ref.h"
#include "core/Utf8.h"

#include <gtest/gtest.h>

#include <cmath>

namespace lumistra {
namespace {

struct Animal : Object {
    int legs = 4;
};
struct Bird : Animal {
    Bird() { legs = 2; }
    Ref<Bird> Itself() { return ThisRef(this); }
};

TEST(Array, IsCheckedAndCopiesItsElements) {
    Array<int> numbers{7, 8, 9};
    const Array<int> copy = numbers;
    numbers[0] = 1;
    EXPECT_EQ(copy[0], 7);
    EXPECT_THROW(numbers[3], OutOfRangeException);
    EXPECT_THROW(numbers[-1], OutOfRangeException);
    EXPECT_THROW(Array<int>(-1), ArgumentException);
    EXPECT_EQ(Array<int>(2)[1], 0);
}

TEST(Ref, MissingObjectIsAFailureThatCanBeCaught) {
    EXPECT_THROW(Ref<Animal>()->legs = 1, NullReferenceException);
    EXPECT_THROW(Ptr<Animal>()->legs = 1, NullReferenceException);
    Weak<Animal> weak;
    {
        // This is the only owner, so the weak reference is empty once the block ends.
        const Ref<Animal> bird = New<Bird>();
        weak = bird;
        EXPECT_EQ(weak->legs, 2);
        EXPECT_EQ(Cast<Bird>(bird)->Itself(), bird);
    }
    EXPECT_FALSE(weak);
    EXPECT_THROW(weak->legs = 1, NullReferenceException);
    EXPECT_THROW(Cast<Bird>(New<Animal>()), InvalidCastException);
    EXPECT_NE(New<Animal>()->Serial(), New<Animal>()->Serial());
}

TEST(IntMath, DividesWithoutFaultingTheProcessor) {
    constexpr int LEAST = std::numeric_limits<int>::min();
    EXPECT_EQ(Div(-7, 2), -3);
    EXPECT_EQ(Mod(-7, 2), -1);
    // The quotient 2147483648 does not fit into an int, and plain C++ leaves that division
    // undefined. Div wraps round to the least value instead.
    EXPECT_EQ(Div(LEAST, -1), LEAST);
    EXPECT_EQ(Mod(LEAST, -1), 0);
    EXPECT_THROW(Div(1, 0), ArithmeticException);
    // Fractions are cut off towards zero, NaN becomes 0 and values too large stop at the limit.
    EXPECT_EQ(ToInt(-2.9f), -2);
    EXPECT_EQ(ToInt(std::nanf("")), 0);
    EXPECT_EQ(ToInt(1e20f), std::numeric_limits<int>::max());
}

TEST(Color, PackedFormSurvivesTheRoundTrip) {
    for (const std::int32_t argb : {0, -1, 0x7F102030, 0x00FFFFFF}) EXPECT_EQ(ColorToArgb(ArgbToColor(argb)), argb);
    // Channels are first limited to 0 to 1: 2 gives FF, -1 gives 00, and 0.5 * 255 = 127.5 is cut
    // to 7F.
    EXPECT_EQ(ColorToArgb({2, -1, 0.5f, 1}), static_cast<std::int32_t>(0xFFFF007F));
}

TEST(Utf8, ReplacesExactlyWhatIsInvalid) {
    const std::string text = "aｱ亜𠀋";
    EXPECT_TRUE(utf8::IsValid(text));
    EXPECT_EQ(utf8::FromUnits(utf8::ToUnits(text)), text);
    // The last character lies beyond 16 bits and takes two units, so four characters make five.
    EXPECT_EQ(utf8::ToUnits(text).size(), 5u);
    EXPECT_EQ(utf8::FromCodePoints(utf8::ToCodePoints(text)), text);
    // In order: an overlong form, a surrogate, a sequence cut short, a byte that UTF-8 never uses,
    // and a code point above 10FFFF.
    for (const char* invalid : {"\xC0\x80", "\xED\xA0\x80", "\xE3\x81", "\xFF", "\xF4\x90\x80\x80"}) {
        EXPECT_FALSE(utf8::IsValid(invalid));
        EXPECT_TRUE(utf8::IsValid(utf8::Clean(invalid)));
    }
    // The literal is split because b is a hex digit and would otherwise join the escape before it.
    EXPECT_EQ(utf8::Clean("a\xFF"
                          "b"),
              "a\xEF\xBF\xBD"
              "b");
}

} // namespace
} // namespace lumistra
