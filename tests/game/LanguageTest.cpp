// The player chooses another language on the title.

#include "text/language/Language.h"
#include "tests/game/GameRun.h"

namespace lumistra::test {
namespace {

class LanguageTest : public GameRun {
protected:
    // Whether the program starts anew.
    bool Choose(std::initializer_list<int> keys) {
        constexpr int RIGHT = 220, TOP = 20, ENOUGH = 30;
        GoToTitle();
        TapView(RIGHT, TOP);
        WaitFor("LanguageSelectForm");
        for (const int key : keys) host.Press(key);
        return host.Until([] { return TopForm() == "BootForm"; }, ENOUGH);
    }
};

TEST_F(LanguageTest, AnotherOneStartsTheProgramAnew) {
    EXPECT_FALSE(Choose({keys::Return}));
    EXPECT_TRUE(Choose({keys::Down, keys::Return}));
    GoToTitle();
    EXPECT_FALSE(Language::Japanese());
}

} // namespace
} // namespace lumistra::test
