// The game's settings of the framework, and what it offers without services.

#include "game/service/Offers.h"
#include "game/service/ZelunText.h"
#include "world/MyConfig.h"

#include "services/Config.h"

#include <gtest/gtest.h>

namespace lumistra {
namespace {

TEST(SystemTest, TheGameReplacesTheSwitchesOfTheFramework) {
    // Config's values are shared and keep what Apply sets, for later tests in this process, too.
    MyConfig::Apply();
    EXPECT_EQ(Config::PID, 111);
    EXPECT_EQ(Config::APPLI_NAME, "LumistraSp");
    EXPECT_EQ(Config::AD_SIZE, 4);
    EXPECT_FALSE(Config::LOCALIZE_FONT_SCALE);
    EXPECT_TRUE(Config::FORM_LANGUAGESELECT);
}

TEST(SystemTest, WithoutHostsNothingIsOffered) {
    for (const bool offered : {Offers::Site(), Offers::StorePage(), Offers::Support(), Offers::Adverts(), Offers::OfferWall()})
        EXPECT_FALSE(offered);
    // Without a host the address is empty, so there is nothing to share.
    EXPECT_EQ(MyConfig::GetShareUrl(), "");
}

TEST(SystemTest, TextsThatTheTablesLackStayAsTheyAre) {
    // The argument takes the place of <0>; an empty one counts as none, so the placeholder stays.
    EXPECT_EQ(ZelunText::LT("zzz <0>", "a"), "zzz a");
    EXPECT_EQ(ZelunText::LT("zzz <0>", ""), "zzz <0>");
}

} // namespace
} // namespace lumistra
