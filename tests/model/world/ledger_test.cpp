#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/influence/Influence.h"
#include "model/round/Round.h"
#include "model/world/Game.h"
#include "model/world/Ledger.h"
#include "model/world/World.h"
#include "stage/Files.h"
#include <gtest/gtest.h>

/// Ten years of a great power: what the books say of a round is what treasury and granary have gained or lost
/// in it, and nearly all of it stands under the heading of a rule.
TEST(Ledger, agreesWithTreasuryAndGranary) {
    const std::string path = stage::files::programFolder() + "data/sqlite/new/E00008.sqlite";
    for (std::uint64_t seed : {1, 2, 3}) {
        std::string error;
        ASSERT_TRUE(openGame(path, error)) << error;
        setRandomSeed(seed);
        GlobalConstant::InfluenceID = InfluenceId("C1");
        story().setInfluenceID(GlobalConstant::InfluenceID);
        double turnover = 0, others = 0;
        for (int i = 0; i < 360; ++i) {
            const Influence* power = getInfluence(GlobalConstant::InfluenceID);
            if (!power) break;
            const double money = power->Money, food = power->Food;
            Round().finish();
            if (!(power = getInfluence(GlobalConstant::InfluenceID)) || power->isShow <= 0)
                break; // with the realm its treasury is gone, which no heading explains
            ASSERT_NEAR(balanceOf(Ledger::Money), power->Money - money, 1)
                << "seed " << seed << ", round " << i;
            ASSERT_NEAR(balanceOf(Ledger::Food), power->Food - food, 1) << "seed " << seed << ", round " << i;
            for (Ledger book : {Ledger::Money, Ledger::Food}) {
                for (auto& heading : headingsOf(book)) turnover += bookedIn(book, heading.key);
                others += bookedIn(book, "otherin") + bookedIn(book, "otherout");
            }
        }
        EXPECT_LT(others, turnover * 0.02) << "seed " << seed;
    }
    closeGame();
}

/// A row that nothing could ever fill would be a misspelt key.
TEST(Ledger, takesNoKeyThatItLacks) {
    RunningGame game;
    game.world->addUseMoney("tax", 7), game.world->addUseFood("farm", 5),
        game.world->addUseFood("armyuse", 8);
    EXPECT_EQ(balanceOf(Ledger::Money), 7);
    EXPECT_EQ(balanceOf(Ledger::Food), -3);
    EXPECT_DEATH(game.world->addUseMoney("taxes", 1), "taxes");
}
