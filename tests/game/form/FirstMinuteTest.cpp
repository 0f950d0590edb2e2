// From the start of the program to a shop that lives, by keys and by touches.

#include "game/main/AppData.h"
#include "game/sim/GameClock.h"
#include "game/sim/player/UserData.h"
#include "game/sim/shop/Map.h"
#include "tests/game/form/GameRun.h"

namespace lumistra::test {
namespace {

class FirstMinuteTest : public GameRun {};

TEST_F(FirstMinuteTest, ShopOpensByKeys) {
    BeginGame();
    ASSERT_EQ(AppData::GetInstance().maps_.size(), 1u);
    EXPECT_FALSE(AppData::GetInstance().maps_[0]->clerkList_.Elements().empty());

    const std::int64_t before = GameClock::Minutes();
    for (int i = 0; i < 10; ++i) {
        host.Frames(15);
        CloseTalks();
    }
    EXPECT_GT(GameClock::Minutes(), before);
}

} // namespace
} // namespace lumistra::test
