/*
 * Feeds keys, pointer events and text to message boxes and line inputs, and checks which button
 * they choose. Handle returns the chosen index, CONFIRM, CANCEL or NONE, and Press and Point wrap
 * it for keys and for points on the screen. The pointer tests call Show first and then aim at
 * fixed pixels, so their numbers depend on the layout for a 270 x 480 screen.
 */
#include "engine/DialogBox.h"

#include "engine/Keys.h"
#include "engine/Screen.h"
#include "engine/Window.h"
#include "tests/support/TestHost.h"

#include <gtest/gtest.h>

namespace lumistra::engine {
namespace {

using Type = InputEvent::Type;

// On a screen of 270 x 480 pixels, where a message box lies at 13, 160 and is 244 x 160 pixels large.
class DialogBoxTest : public testing::Test {
protected:
    static void Show(DialogBox& box) {
        Window::Show([&] { box.Draw(); });
    }
    // What the last of the keys chooses.
    static int Press(DialogBox& box, std::initializer_list<int> keys) {
        int chosen = DialogBox::NONE;
        for (const int key : keys) chosen = box.Handle({.type = Type::KeyDown, .key = key});
        return chosen;
    }
    static int Point(DialogBox& box, Type type, float x, float y) {
        // Tests count y from the top, events from the bottom: y = 296 on a height of 480 is sent
        // as 184.
        return box.Handle({.type = type, .x = x, .y = static_cast<float>(Screen::Height()) - y});
    }

    test::TestHost host_;
};

TEST_F(DialogBoxTest, KeysMoveTheFocusAndChoose) {
    // Arrows stop at the ends: three times Right on three buttons stays at 2. Tab goes round, so
    // four of them pass 1, 2, 0 and end at 1. Escape takes the last button.
    const struct {
        std::initializer_list<int> keys;
        int chosen;
    } cases[] = {
        {{keys::Return}, 0},
        {{keys::Right, keys::Space}, 1},
        {{keys::Right, keys::Right, keys::Right, keys::KeypadEnter}, 2},
        {{keys::Right, keys::Left, keys::Left, keys::Return}, 0},
        {{keys::Tab, keys::Tab, keys::Tab, keys::Tab, keys::Return}, 1},
        {{keys::Escape}, 2},
        {{'a'}, DialogBox::NONE},
    };
    for (const auto& c : cases) {
        DialogBox box("", "", {"はい", "いいえ", "中止"});
        Show(box);
        EXPECT_EQ(Press(box, c.keys), c.chosen);
    }
    DialogBox box("", "", {"はい", "いいえ"});
    EXPECT_EQ(box.Handle({.type = Type::KeyDown, .key = keys::Return, .isRepeated = true}), DialogBox::NONE)
        << "the key was pressed before the question came";
}

TEST_F(DialogBoxTest, APointerChoosesWhereItWentDownAndUp) {
    DialogBox box("確認", "ゲームを終了します", {"はい", "いいえ"});
    Show(box);
    // The box reaches from x = 13 to 257, so its middle is 135 and the two points lie 44 pixels to
    // either side. Y lies inside its range of 160 to 320.
    constexpr float YES = 91, NO = 179, Y = 296;
    EXPECT_EQ(Point(box, Type::PointerUp, NO, Y), DialogBox::NONE) << "it went down before";
    Point(box, Type::PointerDown, YES, Y);
    EXPECT_EQ(Point(box, Type::PointerUp, NO, Y), DialogBox::NONE);
    Point(box, Type::PointerDown, NO, Y);
    EXPECT_EQ(Point(box, Type::PointerUp, NO + 5, Y), 1);
}

TEST_F(DialogBoxTest, LongMessagesScrollAndManyButtonsStack) {
    std::string message;
    for (int i = 0; i < 100; ++i) message += "書き込みに失敗しました。\n";
    DialogBox box("ｴﾗｰ", message, {"もう一度読み込んでみる", "もう一度はじめからやりなおす"});
    Show(box);
    // Two drawings without input between them must be equal, so that a difference after PageDown
    // can come from nothing but the key.
    const Picture first = Window::Read();
    Show(box);
    EXPECT_EQ(Window::Read().pixels, first.pixels);
    Press(box, {keys::PageDown});
    Show(box);
    EXPECT_NE(Window::Read().pixels, first.pixels);
    // The height comes to 448, close to the lower edge. The second of the stacked buttons lies
    // there, so the index is 1.
    constexpr float MIDDLE = 135, LAST_BUTTON = 480 - 8 - 8 - 16;
    Point(box, Type::PointerDown, MIDDLE, LAST_BUTTON);
    EXPECT_EQ(Point(box, Type::PointerUp, MIDDLE, LAST_BUTTON), 1);
}

TEST_F(DialogBoxTest, ALineIsWrittenAndConfirmedOrCancelled) {
    // The line has the focus first, so Left and Space edit it and choose nothing. Down or one Tab
    // leads to the cancel button, a second Tab to the confirm button, and Up leads back to the
    // line.
    const struct {
        std::initializer_list<int> keys;
        int chosen;
    } cases[] = {
        {{keys::Return}, DialogBox::CONFIRM},
        {{keys::Escape}, DialogBox::CANCEL},
        {{keys::Left, keys::Space}, DialogBox::NONE},
        {{keys::Down, keys::Return}, DialogBox::CANCEL},
        {{keys::Tab, keys::Tab, keys::Return}, DialogBox::CONFIRM},
        {{keys::Down, keys::Up, keys::Return}, DialogBox::CONFIRM},
    };
    for (const auto& c : cases) {
        DialogBox box("店の名前", "花屋", "", "戻る", "決定");
        Show(box);
        EXPECT_EQ(Press(box, c.keys), c.chosen);
    }
    DialogBox box("店の名前", "花屋", "", "戻る", "決定");
    Show(box);
    constexpr float LINE = 176.5f + 46 + 8 + 14, START = 40;
    Point(box, Type::PointerDown, START, LINE);
    Point(box, Type::PointerUp, START, LINE);
    box.Handle({.type = Type::Text, .text = "新"});
    EXPECT_EQ(box.Line()->WholeText(), "新花屋");
    Point(box, Type::PointerDown, START, LINE);
    // The pointer goes down before the first character and up 22 pixels further right, which
    // selects 新. The next text replaces it.
    Point(box, Type::PointerUp, START + 22, LINE);
    box.Handle({.type = Type::Text, .text = "古"});
    EXPECT_EQ(box.Line()->WholeText(), "古花屋") << "drawn over with the pointer";
    box.Handle({.type = Type::Composition, .text = "い"});
    EXPECT_EQ(box.Line()->WholeText(), "古い花屋") << "what a click on the button would take";
}

} // namespace
} // namespace lumistra::engine
