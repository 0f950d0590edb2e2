/*
 * Plays a game whose screen is half red and half blue, takes pictures of it through the form
 * manager, and decodes the written files to check their size and corner pixels. The fixture sends
 * the pictures to a folder of the host, and Capture stores the names that the callback brings. A
 * capture goes on over several frames, so a test calls AwaitEnd before it looks at the results.
 */
#include "engine/Files.h"
#include "graphics/context/Graphics.h"
#include "services/SNSShareUtil.h"
#include "services/ServiceHooks.h"
#include "tests/input/PlayedGame.h"

#include <atomic>
#include <cstdlib>

namespace lumistra::test {
namespace {

using engine::Files;
using Names = std::vector<std::string>;

constexpr engine::Pixel RED = {255, 0, 0, 255}, BLUE = {0, 0, 255, 255}, BLACK = {0, 0, 0, 255};

// A blue screen with a red upper half, photographed on a screen of 270 by 480 pixels.
class ScreenCaptureTest : public PlayedGameTest {
protected:
    ScreenCaptureTest() {
        ::setenv("XDG_PICTURES_DIR", Pictures().c_str(), 1);
        game.onDraw = [this](Graphics& g) {
            const auto width = static_cast<float>(g.GetWidth()), height = static_cast<float>(g.GetHeight());
            g.SetColor(0, 0, 255);
            g.FillRect(0, 0, width, height);
            g.SetColor(255, 0, 0);
            g.FillRect(0, 0, width, height / 2);
        };
    }
    // The environment belongs to the whole process, so the variable must not stay for later tests.
    ~ScreenCaptureTest() override { ::unsetenv("XDG_PICTURES_DIR"); }

    std::string Pictures() const { return host->folder.Path() + "/pictures"; }
    void Capture(const Names& entries) {
        const auto keep = [this](const Names& files) { saved = files, ++completed; };
        game.forms.Capture(canvas.GetSurfaceManager()->GetSurfaceList().front(), entries, keep, false, true);
    }
    bool AwaitEnd() {
        return host->Until([this] { return !game.forms.IsCapturing(); });
    }

    Names saved;
    std::atomic<int> completed = 0;
};

TEST_F(ScreenCaptureTest, SavesTheScreenInEverySize) {
    // An entry is a size, a comma and an ending for the name. Spaces around the parts do not
    // count, and without a size the capture chooses one, here 240 by 425.
    Capture({"135:118,_wide", " 90 : 320 , _tall ", ",_own"});
    EXPECT_TRUE(game.forms.IsPause());
    ASSERT_TRUE(AwaitEnd());
    EXPECT_FALSE(game.forms.IsPause());
    EXPECT_EQ(completed, 1);
    ASSERT_EQ(saved.size(), 3u);

    struct Case {
        const char* ending;
        int width, height;
        engine::Pixel top, bottom;
    };
    // A width of 135 is half the screen, so the red part is 120 rows high and a cut at 118 leaves
    // red at both ends. A width of 90 is a third, so the screen fills 160 of 320 rows and black
    // the rest.
    const Case cases[] = {
        {"_gm025_wide.png", 135, 118, RED, RED}, // the upper half of the screen
        {"_gm025_tall.png", 90, 320, RED, BLACK},
        {"_gm025_own.png", 240, 425, RED, BLUE},
    };
    for (std::size_t i = 0; i < saved.size(); ++i) {
        const Case& expected = cases[i];
        EXPECT_TRUE(saved[i].ends_with(expected.ending)) << saved[i];
        const auto picture = engine::DecodePicture(Files::Read(Pictures() + "/" + saved[i]).value());
        ASSERT_TRUE(picture);
        EXPECT_EQ(std::pair(picture->width, picture->height), std::pair(expected.width, expected.height)) << saved[i];
        // Rows run from the bottom up, so the first pixel lies in the lowest row and the last one
        // in the highest.
        EXPECT_EQ(picture->pixels[0], expected.bottom) << saved[i];
        EXPECT_EQ(picture->pixels[picture->pixels.Length() - 1], expected.top) << saved[i];
    }
    EXPECT_EQ(Files::List(Files::DataFolder()), Names{"lock"}); // and no temporary pictures
}

TEST_F(ScreenCaptureTest, SharesTheWholeScreen) {
    static std::string text, path;
    path.clear();
    serviceHooks.showShareChooser = [](const std::string& words, const std::string& url, const std::string& image) {
        text = words + "|" + url, path = image;
    };
    int answers = 0;
    SNSShareUtil::ShareScreenshot2("a<br>b", "http://x", [&] { ++answers; });
    ASSERT_TRUE(host->Until([] { return !path.empty(); }));
    EXPECT_EQ(answers, 1);
    EXPECT_EQ(text, "a\nb|http://x");
    const auto picture = engine::DecodePicture(Files::Read(path).value());
    EXPECT_EQ(std::pair(picture->width, picture->height), std::pair(270, 480));
    EXPECT_TRUE(AwaitEnd());
}

TEST_F(ScreenCaptureTest, LetsTheFormsGoOnWhenTheScreenCannotBeTaken) {
    const std::string folder = Files::DataFolder();
    // Nothing can be created below /dev/null, which is no folder, so writing the picture fails.
    Files::SetDataFolder("/dev/null/player");
    Capture({",_unwritten"});
    ASSERT_TRUE(AwaitEnd());
    Files::SetDataFolder(folder);
    EXPECT_EQ(host->TakeFailures(), 1);

    host->Resize(99, 99);
    // A pause set before the capture must survive it, while in the first test the capture lifts
    // its own.
    game.forms.SetPause(true);
    Capture({",_small"});
    ASSERT_TRUE(AwaitEnd());
    EXPECT_TRUE(game.forms.IsPause()); // as it was
    EXPECT_EQ(completed, 0);
}

} // namespace
} // namespace lumistra::test
