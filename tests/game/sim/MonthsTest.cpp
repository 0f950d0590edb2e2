// A year of the game, played without a screen.

#include "game/main/AppData.h"
#include "tests/game/ScriptedPlayer.h"

#include <gtest/gtest.h>

#include <iostream>

namespace lumistra::test {
namespace {

TEST(MonthsTest, AYearPassesWithoutAFailure) {
    ScriptedPlayer player;
    player.OpenFirstShop();
    std::cout << ScriptedPlayer::Month::Head();
    int failures = 0, sales = 0;
    for (int i = 0; i < 12; ++i) {
        const ScriptedPlayer::Month month = player.PlayMonth();
        std::cout << month.ToString() << std::flush;
        failures += month.failures;
        sales += month.sales;
    }
    EXPECT_EQ(failures, 0);
    EXPECT_GT(sales, 0);
}

} // namespace
} // namespace lumistra::test
