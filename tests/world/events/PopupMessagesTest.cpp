/*
 * Follows popup messages through their life, one UpdatePopupMessage per frame: waiting, sliding
 * in, staying, sliding out and removal. Position, queue and text are read back after a given
 * number of steps.
 */
#include "world/events/PopupMessages.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

class PopupMessagesTest : public testing::Test {
protected:
    void Step(int times) {
        for (; times > 0; --times) messages.UpdatePopupMessage();
    }
    // The top lies at a negative y once a message shows, so the sign is turned to get a height.
    int Height() const { return -messages.GetPopupMessageTopY(0); }

    PopupMessages messages;
};

TEST_F(PopupMessagesTest, OneWaitsSlidesInStaysAndGoes) {
    messages.AddPopupMessage(PopupMessages::PUPID_RECEIVE_SHOPGOODS, "", 10);
    // The steps add up: 10 waiting, 8 up to height 25, 80 staying, 8 down, and one more to remove
    // it, 107 in all.
    Step(10);
    EXPECT_EQ(Height(), 0);
    Step(8);
    EXPECT_EQ(Height(), 25);
    Step(80);
    EXPECT_EQ(Height(), 25);
    Step(8);
    EXPECT_EQ(Height(), 0);
    EXPECT_EQ(messages.GetPopupMessages().size(), 1u);
    Step(1);
    EXPECT_TRUE(messages.GetPopupMessages().empty());
}

TEST_F(PopupMessagesTest, OnlyTheFirstTwoMove) {
    for (int i = 0; i < 3; ++i) messages.AddPopupMessage(PopupMessages::PUPID_RECEIVE_SHOPGOODS, "");
    Step(50);
    // -1 means that its count has not started yet, as two others are ahead.
    EXPECT_EQ(messages.GetPopupMessages()[2].count, -1);
    // The last argument puts the message in front of those already waiting.
    messages.AddPopupMessage(PopupMessages::PUPID_GET_GOODS, "first", 0, 80, true);
    EXPECT_EQ(messages.GetPopupMessages()[0].text, "first");
    messages.RemovePopupMessages(PopupMessages::PUPID_RECEIVE_SHOPGOODS);
    EXPECT_EQ(messages.GetPopupMessages().size(), 1u);
}

TEST_F(PopupMessagesTest, TextsTakeTheirArguments) {
    // A tab separates the arguments.
    messages.AddPopupMessage(PopupMessages::PUPID_GET_ITEM_MULTIPLE, "A\t3");
    EXPECT_NE(messages.GetPopupMessages()[0].text.find("A</co>"), std::string::npos);
    EXPECT_NE(messages.GetPopupMessages()[0].text.find("3</co>"), std::string::npos);
}

} // namespace
} // namespace lumistra
