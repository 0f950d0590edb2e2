/*
 * Drives a keypad frame by frame without a game. Input is handed over first, then DecideKeyState
 * turns it into the state of the frame, and only then are questions asked. The tests for repeats
 * and double presses write the held keys and the answers as texts of equal length, so that each
 * character is one frame.
 */
#include "input/keys/Keypad.h"
#include "input/keys/KeyCodes.h"

#include <gtest/gtest.h>

#include <string>

namespace lumistra {

namespace {

constexpr int KEY = Keys::Select, OTHER = Keys::Left;

// What the question answers in each frame: "1" yes, "." no. The frames tell what is held: K the key, O the other, B both.
template <class Question>
std::string Answers(const std::string& frames, Question question) {
    Keypad keypad;
    std::string answers;
    for (const char held : frames) {
        // Letting go and holding again before the state is decided counts as one uninterrupted
        // press.
        keypad.Release(KEY | OTHER);
        if (held == 'K' || held == 'B') keypad.Hold(KEY, true);
        if (held == 'O' || held == 'B') keypad.Hold(OTHER, true);
        keypad.DecideKeyState();
        answers += question(keypad) ? '1' : '.';
    }
    return answers;
}

} // namespace

TEST(KeypadTest, TellsRepeatsByTheTimeThatAKeyIsHeld) {
    const auto repeat = [](int interval) { return [=](const Keypad& keypad) { return keypad.CheckKeyRepeat(KEY, interval); }; };
    // Yes on the first held frame, index 1, and on every frame from index 1 + 10 = 11 on.
    EXPECT_EQ(Answers(".KKKKKKKKKKKKK.", repeat(10)), ".1.........111.");
    // The count starts afresh after the other key: yes at index 6, then again from 6 + 4 = 10.
    EXPECT_EQ(Answers(".KKKKBKKKKKKK.", repeat(4)), ".1...11...111."); // another key interrupts it
    EXPECT_EQ(Answers(".KKK", repeat(1)), ".111");
}

TEST(KeypadTest, TellsDoublePressesWithinAnInterval) {
    const auto isDouble = [](const Keypad& keypad) { return keypad.CheckKeyDouble(KEY, 4); };
    // Up to four free frames may lie between two presses: index 8 follows 4 to 7, but index 14
    // follows five. The press at 18 is near enough, yet the other key at 16 spoils it.
    EXPECT_EQ(Answers("KK.K....K.....K.O.K", isDouble), "...1....1..........");
}

TEST(KeypadTest, APressIsToldOnceAndAClickLastsOneFrame) {
    Keypad keypad;
    keypad.Click(KEY, false);
    keypad.DecideKeyState();
    EXPECT_TRUE(keypad.GetKeyPulse(KEY));
    EXPECT_TRUE(keypad.CheckKeyPulse(KEY));
    EXPECT_FALSE(keypad.CheckKeyPulse(KEY));
    EXPECT_TRUE(keypad.CheckKeyState(KEY));
    keypad.DecideKeyState();
    EXPECT_FALSE(keypad.CheckKeyState(KEY));

    keypad.PressBack();
    keypad.DecideKeyState();
    // For this key GetKeyPulse itself uses up the pulse, whereas above it left the pulse for
    // CheckKeyPulse.
    EXPECT_TRUE(keypad.GetKeyPulse(Keys::Back));
    EXPECT_FALSE(keypad.GetKeyPulse(Keys::Back));
}

TEST(KeypadTest, HoldsKeysUntilTheirReleaseButNotTheFirstTwoSoftKeys) {
    Keypad keypad;
    keypad.Hold(Keys::Soft1 | Keys::Soft2 | Keys::Soft3 | Keys::BBack, true);
    keypad.SetPulseEnable(Keys::Soft3, false);
    keypad.DecideKeyState();
    EXPECT_EQ(keypad.GetKeyState(), Keys::Soft1 | Keys::Soft2 | Keys::Soft3 | Keys::BBack);
    EXPECT_FALSE(keypad.GetKeyPulse(Keys::Soft3));
    EXPECT_TRUE(keypad.IsPhysicalInput());
    keypad.DecideKeyState();
    EXPECT_EQ(keypad.GetKeyState(), Keys::Soft3 | Keys::BBack);
    keypad.ClearKeyBuffer();
    keypad.DecideKeyState();
    EXPECT_EQ(keypad.GetKeyState(), 0);
    EXPECT_EQ(keypad.ToString(), "[default] 0");
}

} // namespace lumistra
