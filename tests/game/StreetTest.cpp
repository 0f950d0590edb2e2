// Plays the street for minutes without a pause: the acceptance test of all that lies below the game.

#include "app/ApplicationHost.h"
#include "app/DialogForm.h"
#include "engine/Keys.h"
#include "engine/Resources.h"
#include "game/main/Main.h"
#include "native/desktop/DesktopPlugin.h"
#include "services/Preferences.h"
#include "tests/support/TestHost.h"
#include "text/language/Language.h"

#include <gtest/gtest.h>
#include <malloc.h>

#include <random>

// Being weak, the symbol has a null address when no sanitizer runtime is linked, and UsedMemory()
// tests for that before calling it.
extern "C" [[gnu::weak]] std::size_t __sanitizer_get_current_allocated_bytes();

namespace lumistra::test {
namespace {

namespace keys = engine::keys;

class StreetTest : public testing::Test {
protected:
    StreetTest() {
        JThread::abort_ = false; // another test has ended its program
        Language::InitStaticFields();
        native::DesktopPlugin::Install({"lumistra"});
        // content_ is initialised before this body runs, so it holds the folder from before
        // Install(), which is set again here.
        engine::Resources::SetFolder(content_);
        host.Start<ApplicationHost>(game);
        host.Frames(10);
    }

    std::string TopForm() { return game.GetFormManager()->GetTopForm()->ClassName(); }

private:
    const std::string content_ = engine::Resources::Folder(); // packed by the build

protected:
    TestHost host{{.width = 90, .height = 160}};
    // Declared after host, so it is destroyed first, while the host still exists.
    Main game;
};

TEST_F(StreetTest, OpensWhatItsButtonsSay) {
    // The middles of three equal columns in a view 90 wide, close to the bottom of its 160.
    constexpr float LEFT = 15, MIDDLE = 45, RIGHT = 75, BOTTOM = 153;
    host.Tap(LEFT, BOTTOM);
    EXPECT_EQ(TopForm(), "LanguageSelectForm");
    host.Press(keys::Down);
    host.Press(keys::Return);
    host.Frames(2);
    EXPECT_TRUE(Language::English());

    host.Tap(RIGHT, BOTTOM);
    EXPECT_EQ(TopForm(), "DialogForm");
    host.Press(keys::Right);
    host.Press(keys::Return);
    EXPECT_EQ(DialogForm::GetResult(), 1);

    // The answer must be waiting before the tap that asks for the text.
    host.AnswerText("Moon & Co");
    host.Tap(MIDDLE, BOTTOM);
    EXPECT_EQ(Preferences::GetString("street_name"), "Moon & Co\b");
}

// Does one thing after the other, whatever comes to its mind.
class Player {
public:
    explicit Player(TestHost& host) : host_(host) {}

    void Act() {
        using Move = void (Player::*)();
        // Each move is equally likely. Any() includes both ends, hence the size less one.
        constexpr Move MOVES[] = {&Player::Drag,   &Player::Pinch,       &Player::HoldKey,
                                  &Player::Choose, &Player::NameTheShop, &Player::TryToEnd};
        (this->*MOVES[Any(0, std::size(MOVES) - 1)])();
        // Turns the wheel by -1, 0 or 1. The cast comes before the subtraction, since an unsigned
        // 0 less 1 would wrap around.
        host_.Wheel(static_cast<float>(Any(0, 2)) - 1);
        host_.Frames(static_cast<int>(Any(5, 60)));
    }

private:
    std::size_t Any(std::size_t from, std::size_t to) { return std::uniform_int_distribution(from, to)(random_); }

    void Drag() { host_.Drag(45, 80, static_cast<float>(Any(0, 89)), static_cast<float>(Any(0, 139))); }
    void Pinch() {
        // The first finger rests at x 40 while the second jumps between 42 and 88, so the two
        // never meet.
        host_.Touch(0, 40, 80);
        for (int i = 0; i < 3; ++i) {
            host_.Touch(1, static_cast<float>(Any(42, 88)), 100);
            host_.Frames(2);
        }
        host_.Lift(0);
        host_.Lift(1);
    }
    void HoldKey() {
        constexpr int KEYS[] = {keys::Left, keys::Up, keys::Right, keys::Down, '1', '3'};
        const int key = KEYS[Any(0, std::size(KEYS) - 1)];
        host_.Hold(key);
        host_.Frames(static_cast<int>(Any(1, 60)));
        host_.Release(key);
    }
    void Choose() { // a language or a time
        host_.Press(Any(0, 1) == 0 ? keys::LeftShift : keys::RightShift);
        host_.Frames(2);
        host_.Press(Any(0, 1) == 0 ? keys::Down : keys::Right);
        host_.Press(keys::Return);
    }
    void NameTheShop() {
        host_.AnswerText(Any(0, 1) == 0 ? OptText("月と星") : std::nullopt);
        host_.Press(keys::F12);
    }
    void TryToEnd() {
        // With NO prepared, Escape asks but the program goes on; its end would fail the long test.
        host_.Answer(engine::DialogResult::NO);
        host_.Press(keys::Escape);
    }

    TestHost& host_;
    // The fixed seed makes a run repeat the same moves, so a failure can be played again.
    std::mt19937 random_{1};
};

std::size_t UsedMemory() {
    return __sanitizer_get_current_allocated_bytes ? __sanitizer_get_current_allocated_bytes() : ::mallinfo2().uordblks;
}

TEST_F(StreetTest, IsPlayedForMinutesInTheSameMemory) {
    constexpr int MINUTE = 60 * 60; // frames
    Player player(host);
    // The frame is a total since the start, not a duration: the second call goes on from minute 1
    // to minute 10.
    const auto playUntil = [&](int frame) {
        while (game.GetTotalFrames() < frame) {
            player.Act();
            ASSERT_TRUE(host.Frames()) << "the program has ended";
            ASSERT_EQ(TopForm(), "StreetForm");
        }
    };
    playUntil(MINUTE);
    // Measured after a minute of play, so that what is loaded once and kept does not count as
    // growth.
    const std::size_t used = UsedMemory();
    playUntil(10 * MINUTE);
    // Allows 2 percent more: from 50 MB, the use must stay below 51 MB after nine further minutes.
    EXPECT_LT(UsedMemory(), used + used / 50);
}

} // namespace
} // namespace lumistra::test
