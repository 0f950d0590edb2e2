/*
 * Pins down what the small helpers return, above all at their edges: zero divisors, empty lists,
 * missing values, damaged streams and numbers that overflow. Most tests are tables of calls with
 * their results and build nothing that another test uses. A few depend on order within themselves,
 * where a list, a stream, a cache or a level object is changed by one call and read by the next.
 * Several results are conventions of the helpers and not of mathematics, so callers may rest on
 * them and a change here is a change of behaviour.
 */
#include "game/kit/Lib_Random.h"
#include "game/kit/spare/CacheArray.h"
#include "game/kit/spare/ExSecureNumber.h"
#include "game/kit/spare/FixFloat.h"
#include "game/kit/spare/Lib_Arrays.h"
#include "game/kit/spare/Lib_Development.h"
#include "game/kit/spare/Lib_Maths.h"
#include "game/kit/spare/Lib_Texts.h"
#include "game/kit/spare/LvupObject.h"
#include "world/ScoreRequests.h"

#include "base/Vector.h"
#include "graphics/context/Matrix.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

TEST(LibMathsTest, NumbersAndRatios) {
    // The exponent comes first: Pow(3, 2) is 2 * 2 * 2 = 8. A negative exponent gives the base
    // back unchanged and no fraction.
    EXPECT_EQ(Lib::Pow(0, 5), 1);
    EXPECT_EQ(Lib::Pow(3, 2), 8);
    EXPECT_EQ(Lib::Pow(-2, 5), 5);
    // Halves are rounded away from zero.
    EXPECT_EQ(Lib::Around(-2.5f), -3);
    EXPECT_EQ(Lib::GetPageMax(11, 10), 2);
    EXPECT_EQ(Lib::GetRatio(50, 200), 25);
    // 300 of 200 would be 150 percent, but the result stops at the scale. The scale is 100 unless
    // a third number is given, as in the next line, where 1500 stops at 1000.
    EXPECT_EQ(Lib::GetRatio(300, 200), 100);
    EXPECT_EQ(Lib::GetRatio(150, 100, 1000), 1000);
    // The shorter way round the circle, with its direction in the sign: from 350 to 10 is 20
    // forwards, and back again is -20.
    EXPECT_EQ(Lib::GetCircularDifference(350, 10, 360), 20);
    EXPECT_EQ(Lib::GetCircularDifference(10, 350, 360), -20);
    EXPECT_EQ(Lib::Bezier(0, 100, 0, 2048), 50);
    EXPECT_FALSE(Lib::Comp(1, 6, 2));
    EXPECT_EQ(Lib::Col(Lib::COL_DIV, 7, 0), 0);
    EXPECT_EQ(Lib::GetDir(0, -1), Lib::DIR_UP);
    // The square of the length, with no root taken. 100,000 squared is past the range of 32 bits,
    // so the sum has to be made in 64.
    EXPECT_EQ(Lib::Length(0, 0, 100'000, 0), 10'000'000'000);
}

TEST(LibMathsTest, WholeAnglesHaveATable) {
    // The table holds four decimals, so 181 degrees is -0.0175 and can be compared exactly. Angles
    // outside the circle are wrapped first: -90 reads as 270 and 450 as 90.
    const std::pair<int, float> cases[] = {{0, 0}, {30, 0.5f}, {90, 1}, {181, -0.0175f}, {270, -1}, {-90, -1}, {450, 1}};
    for (const auto& [angle, sin] : cases) EXPECT_EQ(Lib::Sin(angle), sin) << angle;
}

TEST(LibMathsTest, LinesMeetPointsAndArcs) {
    EXPECT_TRUE(Lib::CheckHitLinePoint(1, 1, 0, 0, 2, 2));
    EXPECT_FALSE(Lib::CheckHitLinePoint(1, 2, 0, 0, 2, 2));
    const PointF center(0, 0, 0), left(-10, 0, 0), right(10, 0, 0);
    // The line crosses the whole circle at -5 and at 5. Only 5 lies on this arc, which shows that
    // 0 degrees points up or down and not along x.
    const auto hit = Lib::CheckHitLineArc(left, right, center, 5, 0, 180); // the right half
    ASSERT_TRUE(hit);
    EXPECT_NEAR(hit->X, 5, 0.001f);
    // Ends at the centre, so it crosses the circle on the left side alone, where this arc is not.
    EXPECT_FALSE(Lib::CheckHitLineArc(left, PointF(0, 0, 0), center, 5, 0, 180));
    const PointF middle(1, 1, 0);
    // The line ends exactly on a centre that is not the origin, and a full circle must still be
    // hit.
    EXPECT_TRUE(Lib::CheckHitLineArc(PointF(-10, 1, 0), middle, middle, 5, 0, 360));
}

TEST(LibMathsTest, AMatrixAndItsInverseLeavePointsAlone) {
    Matrix matrix = Matrix::Scale(2, 3);
    matrix.PostTranslate(5, 7);
    const PointF mapped = matrix.MapPoint(4, 9), back = Lib::GetInvertMatrix(matrix).MapPoint(mapped.X, mapped.Y);
    EXPECT_NEAR(back.X, 4, 0.001f);
    EXPECT_NEAR(back.Y, 9, 0.001f);
}

TEST(LibDevelopmentTest, TimeIsTakenFromTheFirstSectionOn) {
    // No section has been opened before this call, and it must cope with that.
    EXPECT_NO_THROW(Lib::CheckCalTime("a"));
}

TEST(LibArraysTest, ListsShiftAndAreFound) {
    Array<int> list{1, 2, 3};
    EXPECT_EQ(Lib::ArrayShift(list, true, 9), (Array<int>{9, 1, 2}));
    // The call above has changed the list itself to {9, 1, 2}. Shifting the other way drops the 9
    // and appends the 4, hence {1, 2, 4} and not {2, 3, 4}.
    EXPECT_EQ(Lib::ArrayShift(list, false, 4), (Array<int>{1, 2, 4}));
    Array<int> none;
    EXPECT_THROW(Lib::ArrayShift(none, true, 1), OutOfRangeException);
    EXPECT_EQ(Lib::Search(Array<int>{4, 5, 6, 5}, 5, 2), 1);
    EXPECT_EQ(Lib::Search(Array<int>{4, 5}, 6, 1, 9), -1);
    EXPECT_EQ(Lib::SearchLast(Array<int>{4, 5, 6, 5}, 5), 3);
    // Whole numbers are divided: 3 / 2 = 1.
    EXPECT_EQ(Lib::Avg({1, 2}), 1);
    Vector<JInteger> numbers;
    numbers.Add(7);
    EXPECT_EQ(Lib::IntegerVectorToIntAry(numbers), Array<int>{7});
    const Array<Array<int>> rows = {{7}, {}};
    // Checks that the indexes exist, one for each level: the first row has a place 0, the second
    // is empty.
    EXPECT_TRUE(Lib::CheckLength(rows, 0, 0));
    EXPECT_FALSE(Lib::CheckLength(rows, 0, 1));
    EXPECT_FALSE(Lib::CheckLength(Vector<int>(), 0));
    // Three levels of separators: "@" parts the outermost, "&" the middle and "," the numbers.
    EXPECT_EQ(Lib::GetInt3Array("1,2&3@4"), (Array<Array<Array<int>>>{{{1, 2}, {3}}, {{4}}}));
}

TEST(LibArraysTest, StreamsMarkWhatIsMissing) {
    ByteArrayOutputStream out;
    Lib::WriteIntArray(out, Array<int>{5, -1});
    Lib::WriteIntArray(out, std::nullopt);
    // A 0 announces an array, followed by its length and numbers in four bytes each, highest
    // first. A missing array is the single byte 1 at the end.
    EXPECT_EQ(out.ToByteArray(), (Bytes{0, 0, 0, 0, 2, 0, 0, 0, 5, 255, 255, 255, 255, 1}));
    ByteArrayInputStream in(out.Data());
    // Two numbers were stored for three places, so the third keeps the 9 it had.
    EXPECT_EQ(Lib::ReadIntArrayLength(in, {7, 8, 9}), (Array<int>{5, -1, 9}));
    EXPECT_EQ(Lib::ReadIntArray(in), std::nullopt);
    // Announces 2,147,483,647 numbers with a single byte to follow. Reading must end in an
    // exception at the end of the data.
    const Bytes damaged = {0, 0x7F, 0xFF, 0xFF, 0xFF, 1};
    ByteArrayInputStream endless(damaged);
    EXPECT_THROW(Lib::ReadLongArray(endless), EOFException);
    const Bytes packed = Lib::BooleanToByteArray({true, false, true});
    // The packed bytes know their own count. Asking for 4 adds a false for the missing one, and -1
    // takes the stored 3.
    EXPECT_EQ(Lib::SbyteArrayToBoolean(packed, 4), (Array<bool>{true, false, true, false}));
    EXPECT_EQ(Lib::SbyteArrayToBoolean(packed, -1), (Array<bool>{true, false, true}));
}

TEST(LibRandomTest, ChoicesStayInTheirBounds) {
    Lib::Randomize(1);
    EXPECT_EQ(Lib::Random(0), 0);
    // The numbers are weights and the result is an index. With no weight at all there is nothing
    // to choose, which is -1; with 0 and 3 the second is certain.
    EXPECT_EQ(Lib::RandomChoice(std::vector{0, 0}), -1);
    EXPECT_EQ(Lib::RandomChoice(std::vector{0, 3}), 1);
    EXPECT_EQ(Lib::GetRatioValue(-1, 50, 50), -1);
    EXPECT_EQ(Lib::GetRatioValue(300, 50, 50), 150);
    std::vector<int> table = Lib::GetRandTable(4);
    // The table comes in random order. Sorted, it must hold each number from 0 to 3 exactly once.
    std::ranges::sort(table);
    EXPECT_EQ(table, (std::vector{0, 1, 2, 3}));
    for (int i = 0; i < 50; ++i) {
        // The upper bound is given first, and both bounds can be drawn.
        const int drawn = Lib::GetRand(7, 3);
        EXPECT_TRUE(drawn >= 3 && drawn <= 7);
    }
}

TEST(LibTextsTest, TagsTimesAndFiles) {
    // The closing bracket after the c belongs to no tag and is dropped as well. In the next line a
    // tag that is never closed swallows the rest of the text.
    EXPECT_EQ(Lib::GetEraseTagStr("a<co=FF0000>b</co>c>d", ""), "abcd");
    EXPECT_EQ(Lib::GetEraseTagStr("x<y", ""), "x");
    // A full-width letter counts as two, an ordinary one as one.
    EXPECT_EQ(Lib::GetStringLength("Ａb"), 3);
    EXPECT_EQ(Lib::GetNumFigures(-120), 3);
    // 3725 = 3600 + 2 * 60 + 5. A negative time, as in the next line, is shown as zero seconds.
    EXPECT_EQ(Lib::GetTimeStr(3725), "1時間02分05秒");
    EXPECT_EQ(Lib::GetTimeStr(-5), "00秒");
    EXPECT_EQ(Lib::GetLvParam(6, 10, 5, 50), 27);
    EXPECT_EQ(Lib::GetFileName("a\\b/c.txt"), "c.txt");
    EXPECT_EQ(Lib::GetDirectoryName("a/b"), std::nullopt);
    const std::vector<std::string> rows = {"3\td", "x"};
    // "3" and a tab put the d at index 3, the row without a number goes to the first place, and
    // the gap between them is filled with missing texts.
    EXPECT_EQ(Lib::AdjustIndexedFileList(rows), (std::vector<OptText>{"x", std::nullopt, std::nullopt, "d"}));
}

TEST(FixFloatTest, ComputesInDecimals) {
    const std::int64_t a = FixFloat::FloatToLong(1.5f), b = FixFloat::FloatToLong(0.25f);
    // A number is a numerator and a denominator joined in one long. 1.5 is brought to the
    // hundredths of 0.25, so 150 + 25 = 175 over 100.
    EXPECT_EQ(FixFloat::Add(a, b), BitUtil::Join(175, 100));
    // 150 * 25 = 3750 over 100 * 100. The fraction is not reduced.
    EXPECT_EQ(FixFloat::Mul(a, b), BitUtil::Join(3750, 10000));
    EXPECT_EQ(FixFloat::Div(a, b), BitUtil::Join(6, 1));
    EXPECT_EQ(FixFloat::ToFloat(a), 1.5f);
    // Even a whole number keeps one decimal, so its denominator is 10.
    EXPECT_EQ(FixFloat::FloatToLong(100000), BitUtil::Join(1000000, 10));
}

TEST(CacheArrayTest, PlacesAreUsedAgain) {
    CacheArray<std::string> list;
    for (const char* text : {"a", "b", "c"}) list.Add(text);
    list.RemoveElementAt(0);
    EXPECT_EQ(list.Size(), 2);
    // Removing moves the later elements up and leaves an emptied place at the end, which Size()
    // does not count. The next Add() fills that place and the list does not grow.
    EXPECT_EQ(list.ToVector(), (std::vector<std::string>{"b", "c", ""}));
    list.Add("d");
    EXPECT_EQ(list.ToVector(), (std::vector<std::string>{"b", "c", "d"}));
    EXPECT_THROW(list.ElementAt(3), OutOfRangeException);
}

TEST(ExSecureNumberTest, WrapsAtItsWidth) {
    ExByte number(127);
    number.Add(1);
    EXPECT_EQ(number.Get(), -128);
}

TEST(LvupObjectTest, LevelsEndAtTheHighest) {
    LvupObject object;
    object.SetLvMax([] { return 3; });
    // Level 1 needs 100 points, so 50 of them are half the way with 50 to go.
    object.SetLvExp([](int lv) { return std::int64_t{100} * lv; });
    object.AddExp(50);
    EXPECT_EQ(object.GetNextExpRatio(), 50);
    EXPECT_EQ(object.GetNextExp(), 50);
    // Returns the levels gained, from 1 to 3. Points beyond the highest level are cut off, so exp_
    // stays at 300 even after one more is added.
    EXPECT_EQ(object.AddExp(1000), 2);
    EXPECT_EQ(object.lv_, 3);
    EXPECT_EQ(object.AddExp(1), 0);
    EXPECT_EQ(object.exp_, 300);
}

TEST(ScoreRequestsTest, AddressesNameWhatIsAsked) {
    // A missing value drops its name too, so the address gets no empty parameter.
    EXPECT_EQ(ScoreRequests::MakeQuery("&m=", std::nullopt), "");
    // A space becomes %20, the tilde stays as it is, and é is written as its two bytes in UTF-8.
    EXPECT_EQ(ScoreRequests::MakeQuery("&s=", "1 2~é"), "&s=1%202~%C3%A9");
    EXPECT_TRUE(ScoreRequests::CgiRankingURL("1", std::nullopt, "2").ends_with("&ver=119&m=1&p=2"));
}

} // namespace
} // namespace lumistra
