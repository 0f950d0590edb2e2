/*
 * Draws the framework's buttons in a played game, clicks them and looks at the outcome: pixels on
 * the screen, the page that was asked for, stored preferences and the form on top. The pictures
 * are replaced by red squares, so a button's presence and size can be read from single pixels.
 * Much of the state involved is static, so the tests restore what they change.
 */
#include "input/keys/SteamInputManager.h"

#include "app/AppEvent.h"
#include "engine/Input.h"
#include "graphics/context/Graphics.h"
#include "graphics/image/Image.h"
#include "services/Config.h"
#include "services/Preferences.h"
#include "services/Trophy.h"
#include "tests/input/PlayedGame.h"
#include "tests/input/Squares.h"

namespace lumistra::test {

namespace {

constexpr int AREA = 3;

// In the editor, which pretends to be a desktop.
class SteamInputManagerTest : public PlayedGameTest {
protected:
    SteamInputManagerTest() : PlayedGameTest(true) {
        // Static, so the destructor sets it back to -1 for the tests that follow.
        Config::editorPlatform_ = static_cast<int>(Platforms::x86);
        game.onEvent = [this](const AppEvent& event) {
            // Opening a page only sends an event to the form; its first argument is kept for the
            // test.
            if (event.Type == AppEventType::Browser) page = event.Args.at(0);
        };
    }
    ~SteamInputManagerTest() override { Config::editorPlatform_ = -1; }

    bool IsDrawn(int x, int y) {
        // A frame must pass first, or the pixel would still show the state before the last change.
        host->Frames();
        return host->PixelAt(x, y).r > 0;
    }

    const SteamInputManager::AddTouchDelegate addTouch = [](Graphics&, int id, int x, int y, int w, int h, int value,
                                                            Ptr<TouchOption> option) {
        return SurfaceManagerBase::CurrentSurface()->AddTouchComponent(id, x, y, w, h, value, option);
    };
    std::string page; // that was opened

private:
    // Created after the base class has started the host and removed before the base class takes it
    // down.
    const Squares pictures_;
};

} // namespace

TEST_F(SteamInputManagerTest, TheKeyboardButtonOpensThePageOfTheControls) {
    game.onDraw = [&](Graphics& g) {
        SteamInputManager::DrawButton(g, 50, 100, AREA, addTouch);
        SteamInputManager::DrawKeyboardButton(g, 150, 100, AREA, addTouch);
    };
    // At half size the square of 80 pixels reaches 20 to each side, so 19 is inside and 21
    // outside.
    EXPECT_TRUE(IsDrawn(50 + 19, 100));
    EXPECT_FALSE(IsDrawn(50 + 21, 100)) << "half as large";
    host->Click(50, 100);
    host->Frames();
    EXPECT_EQ(page, "");
    host->MoveMouse(150, 100);
    // Pressed and held instead of clicked, so that the grown button can be seen; the page opens
    // after the release.
    engine::Input::PushMouseButton(0, true);
    host->Frames(2);
    EXPECT_TRUE(IsDrawn(150 + 21, 100)) << "grows while it is touched";
    engine::Input::PushMouseButton(0, false);
    host->Frames(2);
    EXPECT_EQ(page, "/xbox/?_lh=ja-JP#controlmap");
    Config::editorPlatform_ = static_cast<int>(Platforms::NSwitch);
    EXPECT_FALSE(IsDrawn(50, 100));
}

TEST_F(SteamInputManagerTest, AReviewIsAskedForOnce) {
    Config::MAINPRODUCT_ID = "P1";
    game.onDraw = [&](Graphics& g) {
        constexpr float SCALE = 2; // 24 pixels wide
        SteamInputManager::DrawReviewButton(g, 100, 200, SCALE, Graphics::ANCHOR_LEFT_TOP, AREA, addTouch);
    };
    // The anchor puts the left upper corner at (100, 200), so the button covers 100 to 124 and a
    // click at (112, 212) hits its middle.
    EXPECT_TRUE(IsDrawn(101, 201));
    EXPECT_FALSE(IsDrawn(98, 201));
    host->Click(112, 212);
    host->Frames();
    EXPECT_EQ(page, "?productid=P1");
    EXPECT_FALSE(IsDrawn(101, 201));
    EXPECT_EQ(Preferences::GetInt("@STEAM_THANKS"), 1);
    // With -1 the state is read from the preferences again, so the button now stays hidden because
    // of the stored key.
    SteamInputManager::steamThanksState_ = -1; // in the next run
    EXPECT_FALSE(IsDrawn(101, 201));
    // Key and remembered state go together; with one of them left, the button would stay hidden
    // for later tests.
    Preferences::DeleteKey("@STEAM_THANKS");
    SteamInputManager::steamThanksState_ = -1;
}

TEST_F(SteamInputManagerTest, ALongPressShowsDevelopersTheAchievements) {
    constexpr int ROW = 18;
    Trophy::StartAchievementSystem({"first", "second"});
    Trophy::SetData(2);
    Config::DEBUG = true;
    game.onDraw = [&](Graphics& g) { SteamInputManager::DrawButton(g, 50, 100, AREA, addTouch); };
    host->Frames();
    host->MoveMouse(50, 100);
    engine::Input::PushMouseButton(0, true);
    host->Frames(55);
    // After 55 frames the press is still too short; the form opens within the next ten.
    EXPECT_EQ(game.forms.GetTopForm(), game.form);
    host->Frames(10);
    engine::Input::PushMouseButton(0, false);
    host->Frames(3);
    ASSERT_STREQ(game.forms.GetTopForm()->ClassName(), "TrophyManagementForm");
    // Needed only to open the form, which stays usable without it.
    Config::DEBUG = false;

    host->Press(keys::Down);
    host->Press(keys::Return);
    // The selection starts at the first row, so one step down unlocks index 1 alone.
    EXPECT_TRUE(Trophy::IsUnlock(1));
    EXPECT_FALSE(Trophy::IsUnlock(0));
    // The two rows of 18 end at y 46; this click at 56 and the later one at 96 hit the entries
    // below them.
    host->Click(60, 10 + 2 * ROW + 10); // unlocks all
    host->Frames();
    EXPECT_TRUE(Trophy::IsUnlock(0));
    Preferences::SetInt("@STEAM_THANKS", 1);
    host->Click(60, 10 + 2 * ROW + 50);
    host->Frames();
    EXPECT_FALSE(Preferences::HasKey("@STEAM_THANKS"));
    host->Press(keys::Escape);
    EXPECT_EQ(game.forms.GetTopForm(), game.form);
}

TEST_F(SteamInputManagerTest, WhiteButtonsBecomeBlack) {
    // Returns the first pixel after the image was changed in place. The second pixel is fully
    // transparent and red, which must not keep the image from counting as white.
    const auto shown = [](int color) {
        const Ref<Image> image = Image::CreateImage(2, 1, Image::Format::ARGB32);
        image->SetARGBPixels(0, 0, 2, 1, {color, 0x00ff0000});
        SteamInputManager::Button::CreateVisibility(*image);
        const int result = image->GetARGBPixels(0, 0, 1, 1)[0];
        image->Dispose();
        return result;
    };
    // A green of 0xe6 is just light enough: the colors are inverted, 0xff - 0xe6 = 0x19, and the
    // alpha of 0x80 stays. With 0xe5 nothing changes.
    EXPECT_EQ(shown(static_cast<int>(0x80ffe6ff)), static_cast<int>(0x80001900));
    EXPECT_EQ(shown(static_cast<int>(0x80ffe5ff)), static_cast<int>(0x80ffe5ff));
}

} // namespace lumistra::test
