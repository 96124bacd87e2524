#include "screens/army/StoryTest.h"

struct Profiles : StoryTest {};
INSTANTIATE_TEST_SUITE_P(Screens, Profiles, testing::Values(900, 1200));

/// Who leads well with certain troops says so on his page.
TEST_P(Profiles, tellWithWhatTroopsASkillWorks) {
    play("C1");
    Hero* leader = nullptr;
    for (Hero& one : story().tHero)
        if (one.getFullName() == "乐进") leader = &one;
    ASSERT_TRUE(leader);
    windows::open("InfluenceHeroWin", std::vector{leader->HeroID}, 0);
    player.wait(0.4);
    player.tap("技能物品");
    player.tap("★" + leader->getSoloName());
    EXPECT_TRUE(player.sees("任主帅则")) << "his figure";
    player.tap("★陷阵");
    look("InfluenceHeroWin-skills");
    EXPECT_TRUE(player.sees("陷阵营"));
}
