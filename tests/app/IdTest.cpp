/*
 * Checks how an Id joins a number with the name of its owner, and that ToString, Key, equality and
 * the stored form agree on it. The constants of CommonControl serve as registered ids, while ids
 * made on the spot show what happens without a known name or owner. Two globals copy ids during
 * static initialization, and a test reads them later.
 */
#include "app/Id.h"

#include "app/CommonControl.h"
#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

TEST(IdTest, TellsItsOwnerAndNumber) {
    EXPECT_EQ(CommonControl::EVT_HIDDEN.ToString(), "CommonControl.EVT_HIDDEN(1)");
    EXPECT_EQ(CommonControl::EVT_RESUME.Key(), "lumistra.CommonControl.5");
    // A fresh number lies above the built-in ones, and the next call must return its direct
    // successor.
    const std::int32_t next = CommonControl::RegistId().Value();
    EXPECT_GT(next, CommonControl::EVT_RESUME.Value());
    EXPECT_EQ(CommonControl::RegistId(), next + 1);
    EXPECT_EQ(Id(7, "game.Events").ToString(), "Events.Unknown(7)");
    EXPECT_EQ(Id(7).ToString(), "Unknown(7)");
    EXPECT_EQ(Id(7).Key(), "7");
    EXPECT_EQ(Id().Key(), "");
    // Equality looks at the number alone, not at the owner.
    EXPECT_EQ(Id(7, "a"), Id(7, "b"));
    EXPECT_EQ(Id(7, "a.B").Key().data(), Id(7, "a.B").Key().data()); // one text for all
}

TEST(IdTest, IsStored) {
    ByteArrayOutputStream output;
    CommonControl::EVT_EXIT.Serialize(output);
    ByteArrayInputStream input(output.ToByteArray());
    Id read;
    read.Deserialize(input);
    EXPECT_EQ(read.ToString(), "CommonControl.EVT_EXIT(4)");
    EXPECT_EQ(read.Key(), CommonControl::EVT_EXIT.Key());
}

// Made before the ids themselves, if the linker likes.
const Id earlyCopy = Id::Empty;
const int earlyEvent = CommonControl::EVT_EXIT;

TEST(IdTest, IsThereBeforeTheProgramRuns) {
    EXPECT_EQ(earlyCopy.Value(), Id::NONE);
    EXPECT_EQ(earlyEvent, 4);
}

TEST(CommonControlTest, RefusesAParameterThatComesTwice) {
    // The name "a" stands before 1 and again before 3.
    EXPECT_THROW(CommonControl::DoEvent(Id::Empty, 0, "a", 1, std::nullopt, 2, "a", 3), ArgumentException);
}

} // namespace
} // namespace lumistra
