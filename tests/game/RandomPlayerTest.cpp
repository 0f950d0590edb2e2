// Some months of play at random, in each town. ./bench years plays on.

#include "tests/game/RandomPlayer.h"

#include <gtest/gtest.h>

namespace lumistra::test {
namespace {

class RandomPlayerTest : public testing::TestWithParam<int> {};

TEST_P(RandomPlayerTest, BreaksNoLaw) {
    constexpr int MONTHS = 12, TOWNS = 3;
    RandomPlayer player(GetParam(), GetParam() % TOWNS);
    player.tell = [](const std::string& finding) { ADD_FAILURE() << finding; };
    player.PlayAtRandom(MONTHS);
}

INSTANTIATE_TEST_SUITE_P(Seeds, RandomPlayerTest, testing::Range(0, 3));

} // namespace
} // namespace lumistra::test
