#include "native/InterstitialAd.h"

#include "core/Errors.h"
#include "native/ZelunPlugin.h"
#include "native/desktop/DesktopPlugin.h"
#include "services/Config.h"
#include "tests/support/DataFolder.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

class InterstitialAdTest : public testing::Test {
protected:
    InterstitialAdTest() {
        Config::HOST_EDITOR = Config::PRINT = false;
        native::DesktopPlugin::Install({});
        ZelunPlugin::Init(0, false);
    }
    test::DataFolder folder_;
    InterstitialAd advert;
};

TEST_F(InterstitialAdTest, TakesTheIdOfThePlayersLanguage) {
    for (const auto& [ids, expected] : {std::pair("plain", "plain"), {"@en Y @ja  X", "X"}, {"@ja X@en Y", "X"}, {"@en Y", ""}}) {
        EXPECT_EQ(InterstitialAd::UnitIdForLanguage(ids), expected) << ids;
    }
}

TEST_F(InterstitialAdTest, NeverLoadsOnADesktop) {
    EXPECT_THROW(advert.Load(), ArgumentException);
    advert.SetAdUnitId("unit");
    EXPECT_FALSE(advert.Load());
    EXPECT_EQ(advert.GetState(), InterstitialAd::State::None);
    advert.Show(); // nothing to wait for
}

TEST_F(InterstitialAdTest, IsShownUntilItIsClosed) {
    static int state, shows;
    state = 0, shows = 0;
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
    EXPECT_EQ(advert.GetState(), InterstitialAd::State::None);
}

} // namespace
} // namespace lumistra
