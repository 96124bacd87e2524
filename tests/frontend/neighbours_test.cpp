#include "frontend/Neighbours.h"
#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "model/world/Game.h"
#include "stage/Files.h"
#include <algorithm>
#include <gtest/gtest.h>

struct Stars : testing::TestWithParam<const char*> {
    void SetUp() override {
        std::string error;
        const std::string file = std::string("data/sqlite/new/") + GetParam() + ".sqlite";
        ASSERT_TRUE(openGame(stage::files::programFolder() + file, error)) << error;
    }
    void TearDown() override { closeGame(); }
};
INSTANTIATE_TEST_SUITE_P(Stories, Stars, testing::Values("E00008", "E00016"));

TEST_P(Stars, warnOfStrongNeighboursAndOfEmptyGranaries) {
    const InfluenceId seat = GlobalConstant::InfluenceID;
    int easy = 0;
    for (Influence* power : story().getInfluenceList()) {
        if (power->Selectable <= 0) continue;
        const Neighbours around(*power);
        const int places = power->getAllCityCount(), men = power->getArmyCount();
        const bool pressed = std::ranges::any_of(
            around.powers, [&](const Influence* other) { return other->getArmyCount() >= 4 * men; });
        if (places <= 3 && pressed) {
            EXPECT_GE(around.hardness, 4) << power->InfluenceName;
        }
        if (places > 7) {
            EXPECT_LE(around.hardness, 4) << power->InfluenceName << " is too large to be gone soon";
        }
        easy += around.hardness <= 2;
        if (around.hardness > 2) continue;
        power->Food = 0; // nobody can pay or feed his men any more
        for (City* place : power->getCityList()) place->Area = place->NongYe = place->People = 0;
        EXPECT_EQ(Neighbours(*power).hardness == 5, places <= 7) << power->InfluenceName;
    }
    EXPECT_GT(easy, 0) << "somebody for a beginner";
    EXPECT_EQ(GlobalConstant::InfluenceID, seat) << "nobody has taken a throne by being looked at";
}
