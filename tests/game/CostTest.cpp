/*
 * Checks that a Cost of money, hearts and coins is paid as a whole or not at all. A refused Pay
 * returns false and sets off the event that names what is lacking.
 */
#include "world/company/Cost.h"
#include "EventIds.h"
#include "tests/game/WindowTest.h"
#include "world/AppData.h"
#include "world/UserData.h"

namespace lumistra::test {
namespace {

class CostTest : public WindowTest {};

TEST_F(CostTest, IsPaidWholeOrRefusedWithTheRightWords) {
    AppData& game = AppData::GetInstance();
    UserData& player = UserData::GetInstance();
    const std::int64_t money = game.save.Long(GameSave::SAVEL_MONEY);
    player.purse.researchPoint_ = {5, 7}; // coins, hearts
    // The purse holds 5 coins and 7 hearts, so 6 or 8 is one too many. Lacking both gives one
    // common event instead of two.
    const std::pair<Cost, int> cases[] = {
        {{.money = money + 1}, EventIds::EVENT_NONE_MONEY},
        {{.hearts = 8}, EventIds::EVENT_NONE_HEART},
        {{.money = money, .coins = 6}, EventIds::EVENT_NONE_COIN},
        {{.hearts = 8, .coins = 6}, EventIds::EVENT_NONE_POINT},
    };
    for (const auto& [cost, event] : cases) {
        EXPECT_FALSE(game.events.CheckAlreadyEvent(event));
        EXPECT_FALSE(cost.Pay(Purse::RECORD_ID_ELSE));
        EXPECT_TRUE(game.events.CheckAlreadyEvent(event));
    }
    // The third case could have paid its money, but its missing coin kept that from being taken,
    // too.
    EXPECT_EQ(game.save.Long(GameSave::SAVEL_MONEY), money);
    EXPECT_TRUE((Cost{.money = 100, .hearts = 7, .coins = 5}.Pay(Purse::RECORD_ID_ELSE)));
    EXPECT_EQ(game.save.Long(GameSave::SAVEL_MONEY), money - 100);
    EXPECT_EQ(player.purse.researchPoint_, (std::array<std::int32_t, Purse::RP_MAX>{0, 0}));
}

} // namespace
} // namespace lumistra::test
