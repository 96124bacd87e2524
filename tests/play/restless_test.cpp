#include "play/Restless.h"
#include <gtest/gtest.h>

/// Some players who never tire, each with his own luck; `./bench restless` lets hundreds play.
struct Anybody : testing::TestWithParam<unsigned> {};
INSTANTIATE_TEST_SUITE_P(Luck, Anybody, testing::Range(1u, 9u));

TEST_P(Anybody, findsNothingThatCantBeRight) {
    Restless player(GetParam());
    player.play(4);
    EXPECT_GT(player.ordersGiven, 0);
    for (auto& fault : player.faults) ADD_FAILURE() << fault;
}
