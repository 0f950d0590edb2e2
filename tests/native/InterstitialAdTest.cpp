/*
 * Tests full-screen adverts from the choice of their id to the moment they are closed. As a
 * desktop has no adverts, the tests replace the platform's startInterstitialAd with an object of
 * their own, whose getState drives the advert through loading, showing and closing. The last test
 * runs the advert on a second thread and looks at the drawn picture for the notice the player sees
 * meanwhile.
 */
#include "native/InterstitialAd.h"

#include "base/JThread.h"
#include "core/Errors.h"
#include "graphics/context/Graphics.h"
#include "native/ZelunPlugin.h"
#include "native/desktop/DesktopPlugin.h"
#include "services/Config.h"
#include "tests/input/PlayedGame.h"
#include "tests/support/DataFolder.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <atomic>

namespace lumistra {
namespace {

class InterstitialAdTest : public testing::Test {
protected:
    // Members are built before this body runs, so the data folder is in place when the plugin is
    // installed.
    InterstitialAdTest() {
        Config::HOST_EDITOR = Config::PRINT = false;
        native::DesktopPlugin::Install({});
        ZelunPlugin::Init(0, false);
    }
    test::DataFolder folder_;
    InterstitialAd advert;
};

TEST_F(InterstitialAdTest, TakesTheIdOfThePlayersLanguage) {
    // A text without "@" serves all languages. Otherwise the part behind the player's language
    // counts, here ja, in either order and without its blanks; a language that is not listed gives
    // an empty id.
    for (const auto& [ids, expected] : {std::pair("plain", "plain"), {"@en Y @ja  X", "X"}, {"@ja X@en Y", "X"}, {"@en Y", ""}}) {
        EXPECT_EQ(InterstitialAd::UnitIdForLanguage(ids), expected) << ids;
    }
}

TEST_F(InterstitialAdTest, NeverLoadsOnADesktop) {
    // Loading without an id is an error of the caller, unlike loading where there are no adverts,
    // which just answers false.
    EXPECT_THROW(advert.Load(), ArgumentException);
    advert.SetAdUnitId("unit");
    EXPECT_FALSE(advert.Load());
    EXPECT_EQ(advert.GetState(), InterstitialAd::State::None);
    advert.Show(); // nothing to wait for
}

TEST_F(InterstitialAdTest, IsShownUntilItIsClosed) {
    // Static, so that the functions below can use them without a capture. They outlive the test
    // and are therefore set again on the next line.
    static int state, shows;
    state = 0, shows = 0;
    // getState answers 0, 1 and 2 in turn and then stays at 3.
    const Ref<engine::NativeObject> object = New<engine::NativeObject>(engine::NativeMethods{
        {"getState", [](engine::NativeArguments) { return engine::NativeValue(std::int32_t(state == 3 ? 3 : state++)); }},
        {"show", [](engine::NativeArguments) { return ++shows, engine::NativeValue(); }}});
    AdMobPlugin::Interstitial->Method("startInterstitialAd",
                                      [object](engine::NativeArguments) { return engine::NativeValue(object); });
    InterstitialAd::SetEnabledCountDown(false);
    advert.SetAdUnitId("unit");
    EXPECT_TRUE(advert.Load());
    advert.Show();
    EXPECT_EQ(shows, 1);
    EXPECT_EQ(state, 3);
    // Once closed, the advert is back where it began.
    EXPECT_EQ(advert.GetState(), InterstitialAd::State::None);
}

class AdvertNoticeTest : public test::PlayedGameTest {
protected:
    struct Area {
        int left, top, right = 0, bottom = 0;
    };
    // Where the picture is not white.
    Area Darkened() const {
        // The rows come lowest first, so y is turned round: index 0 of a picture 480 high is y
        // 479. Right and bottom lie one past the last dark pixel. If there is none, both stay 0,
        // which the test uses as "nothing is drawn".
        const engine::Picture picture = host->Picture();
        Area area{picture.width, picture.height};
        for (int i = 0; i < picture.pixels.Length(); ++i) {
            if (picture.pixels[i].r > 200) continue;
            const int x = i % picture.width, y = picture.height - 1 - i / picture.width;
            area = {std::min(area.left, x), std::min(area.top, y), std::max(area.right, x + 1), std::max(area.bottom, y + 1)};
        }
        return area;
    }
};

TEST_F(AdvertNoticeTest, TellsThatAnAdvertLoadsAndWhenItComes) {
    // A white ground, so that whatever is darker belongs to the notice.
    game.onDraw = [](Graphics& g) { g.FillRect(0, 0, 1000, 1000, Graphics::WHITE); };
    // Set by the test and read from the advert's thread.
    std::atomic<int> state{0};
    const Ref<engine::NativeObject> object = New<engine::NativeObject>(
        engine::NativeMethods{{"getState", [&](engine::NativeArguments) { return engine::NativeValue(std::int32_t(state)); }},
                              {"show", [&](engine::NativeArguments) { return state = 3, engine::NativeValue(); }}});
    AdMobPlugin::Interstitial->Method("startInterstitialAd",
                                      [object](engine::NativeArguments) { return engine::NativeValue(object); });
    host->Frames();
    EXPECT_EQ(Darkened().right, 0);

    std::atomic<bool> isShown{false};
    // Show returns only when the advert is over, so it needs a thread of its own while this one
    // keeps the frames going.
    JThread([&] {
        InterstitialAd advert;
        advert.SetAdUnitId("unit");
        advert.Load();
        advert.Show();
        isShown = true;
    }).Start();
    ASSERT_TRUE(host->Until([&] { return Darkened().right > 0; }, 100));
    const Area loading = Darkened();
    // Left and right add up to the width of 270 when the notice is centred, whatever its size; the
    // height of 480 works the same way.
    EXPECT_NEAR(loading.left + loading.right, 270, 2) << "in the middle";
    EXPECT_NEAR(loading.top + loading.bottom, 480, 2);
    state = 1;
    ASSERT_TRUE(host->Until([&] { return Darkened().right == 270; }, 100)) << "at the right edge";
    // 480 - 5.625 = 474.375, a small margin above the lower edge.
    EXPECT_NEAR(Darkened().bottom, 480 - 5 * 1.125, 2);
    // show sets the state to 3, which ends the wait in the thread.
    EXPECT_TRUE(host->Until([&] { return isShown.load(); }));
    host->Frames();
    EXPECT_EQ(Darkened().right, 0);
}

} // namespace
} // namespace lumistra
