// The player chooses another language on the title.

#include "text/language/Language.h"
#include "engine/UrlOpener.h"
#include "services/ServiceSettings.h"
#include "tests/game/GameRun.h"
#include "world/AppData.h"
#include "world/GameConstants.h"

namespace lumistra::test {
namespace {

// Opens the choice of language by a touch on the title, presses the given keys and reports whether
// the boot screen follows. The test tries the current language first and then the next one, and
// checks the new language by the web address that the title opens.
class LanguageTest : public GameRun {
protected:
    // Whether the program starts anew.
    bool Choose(std::initializer_list<int> keys) {
        constexpr int RIGHT = 220, TOP = 20, ENOUGH = 30;
        GoToTitle();
        TapView(RIGHT, TOP);
        WaitFor("LanguageSelectForm");
        for (const int key : keys) host.Press(key);
        // Gives up after 30 frames, so choosing the language already in use returns false.
        return host.Until([] { return TopForm() == "BootForm"; }, ENOUGH);
    }
};

TEST_F(LanguageTest, AnotherOneStartsTheProgramAnew) {
    service_settings::SITE_ANDROID = "https://example.org/";
    EXPECT_FALSE(Choose({keys::Return}));
    AppData::GetInstance().sound.PlayJingle(GameConstants::RESSOUND_SND_SE_FANFARE); // ends while the sounds load again
    EXPECT_TRUE(Choose({keys::Down, keys::Return}));
    GoToTitle();
    EXPECT_FALSE(Language::Japanese());

    std::string opened;
    // Records the address instead of opening a browser. It refers to a local variable, so it is
    // removed again right after the key press.
    engine::UrlOpener::SetLauncher([&](const std::string& address) {
        opened = address;
        return true;
    });
    host.Press(keys::LeftShift);
    engine::UrlOpener::SetLauncher(nullptr);
    // The en in the path shows that the address follows the new language.
    EXPECT_TRUE(opened.starts_with("https://example.org/en/?pid=111&from=on50")) << opened;
}

} // namespace
} // namespace lumistra::test
