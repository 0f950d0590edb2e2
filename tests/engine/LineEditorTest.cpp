/*
 * Feeds LineEditor with hand-made events and compares text, cursor and selection as one string.
 * Small functions build the events, and Show writes the state down. The cases cover editing by
 * whole characters, an input method that is still composing, and the clipboard, whose test runs on
 * the DrawingTest fixture.
 */
#include "engine/LineEditor.h"

#include "engine/Clipboard.h"
#include "engine/Keys.h"
#include "tests/engine/DrawingTest.h"

#include <vector>

namespace lumistra::engine {
namespace {

using Type = InputEvent::Type;

InputEvent Key(int key, bool isShift = false) {
    return {.type = Type::KeyDown, .key = key, .isShift = isShift};
}
InputEvent Shortcut(int key) {
    return {.type = Type::KeyDown, .key = key, .isCtrl = true};
}
InputEvent Text(const char* text) {
    return {.type = Type::Text, .text = text};
}
InputEvent Composition(const char* text) {
    return {.type = Type::Composition, .text = text};
}

// The text with "|" at the cursor and "^" at the other end of the selection.
std::string Show(const LineEditor& editor) {
    std::string text = editor.Text();
    const std::size_t start = editor.SelectionStart(), end = editor.SelectionEnd();
    if (start == end) return text.insert(start, "|");
    const bool isAtStart = editor.Cursor() == start;
    // The later mark goes in first, because an insertion at the start would shift the end.
    return text.insert(end, isAtStart ? "^" : "|").insert(start, isAtStart ? "|" : "^");
}

TEST(LineEditor, WritesMovesAndDeletesWholeCharacters) {
    const InputEvent left = Key(keys::Left), right = Key(keys::Right), back = Key(keys::Backspace), del = Key(keys::Delete);
    const InputEvent home = Key(keys::Home), end = Key(keys::End), selectLeft = Key(keys::Left, true);
    // か with U+3099 is two code points but one step for the cursor and for deleting. An arrow
    // without Shift ends a selection at its own side and moves no further: "a|bc^d" becomes
    // "abc|d" or "a|bcd". With Ctrl, Left and Backspace still take a single character. A newline
    // becomes a space, and \b is dropped.
    const struct {
        const char* text;
        std::vector<InputEvent> events;
        const char* expected;
    } cases[] = {
        {"花屋", {}, "花屋|"},
        {"花屋", {left, Text("の"), Text("ab")}, "花のab|屋"},
        {"花屋", {back, back, back}, "|"},
        {"花𠮷屋", {left, back}, "花|屋"},
        {"か\u3099き", {home, right, right, left, del}, "か\u3099|"},
        {"か\u3099き", {left, back}, "|き"},
        {"abc", {home, del, end, right}, "bc|"},
        {"abcd", {left, selectLeft, selectLeft}, "a|bc^d"},
        {"abcd", {left, selectLeft, selectLeft, Text("x")}, "ax|d"},
        {"abcd", {left, selectLeft, selectLeft, right}, "abc|d"},
        {"abcd", {left, selectLeft, selectLeft, left}, "a|bcd"},
        {"abcd", {Shortcut('a'), back}, "|"},
        {"abcd", {Shortcut(keys::Left), Shortcut(keys::Backspace)}, "ab|d"},
        {"two\nlines\b", {}, "two lines|"},
    };
    for (const auto& c : cases) {
        // A new editor has its cursor at the end, where the events of each case begin.
        LineEditor editor(c.text);
        for (const InputEvent& event : c.events) editor.Handle(event);
        EXPECT_EQ(Show(editor), c.expected) << c.text;
    }
}

TEST(LineEditor, LeavesTheKeysToTheInputMethodUntilItIsFinished) {
    LineEditor editor("花屋");
    editor.Handle(Key(keys::Left));
    editor.Handle(Composition("ほん"));
    EXPECT_TRUE(editor.Handle(Key(keys::Return))) << "chooses a candidate, not the button";
    // Handled, but 花 stays: while a composition is open, the key belongs to the input method.
    EXPECT_TRUE(editor.Handle(Key(keys::Backspace)));
    EXPECT_EQ(Show(editor) + editor.Composition(), "花|屋ほん");
    // The finished text comes before the empty composition that closes it. It must go in at the
    // cursor, once.
    editor.Handle(Text("本"));
    editor.Handle(Composition(""));
    EXPECT_EQ(Show(editor) + editor.Composition(), "花本|屋");
    // Not handled any more, so the caller may use Return for itself.
    EXPECT_FALSE(editor.Handle(Key(keys::Return)));
}

using LineEditorWithWindow = DrawingTest;

TEST_F(LineEditorWithWindow, SharesTheClipboard) {
    LineEditor editor("花屋");
    // The newline and the tab turn into spaces and the control character disappears, for a line
    // has no room for them.
    Clipboard::SetText("一行\n二行\t\x01");
    editor.Handle(Shortcut('v'));
    EXPECT_EQ(Show(editor), "花屋一行 二行 |");
    editor.Handle(Shortcut('a'));
    editor.Handle(Shortcut('x'));
    EXPECT_EQ(Show(editor), "|");
    // The cut text has the spaces, so it comes from the editor and is not what was on the
    // clipboard before.
    EXPECT_EQ(Clipboard::GetText(), "花屋一行 二行 ");
    // About a million letters are refused as a whole, not shortened.
    Clipboard::SetText(std::string(1 << 20, 'a'));
    editor.Handle(Shortcut('v'));
    EXPECT_EQ(Show(editor), "|") << "nobody wants to write that much";
}

} // namespace
} // namespace lumistra::engine
