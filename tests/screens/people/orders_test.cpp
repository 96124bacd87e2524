#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/KitTest.h"
#include "kit/Pickers.h"
#include "kit/Window.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "stage/Files.h"

using namespace stage;

/// The first story, played by 曹操.
struct CaoCao : testing::Test {
    void SetUp() override {
        std::string error;
        ASSERT_TRUE(openGame(files::programFolder() + "data/sqlite/new/E00008.sqlite", error)) << error;
        ruler = getHero(HeroId("H1"));
        ASSERT_EQ(ruler->getFullName(), "曹操");
        GlobalConstant::InfluenceID = ruler->InfluenceID;
        seat = ruler->getPosition();
    }
    void TearDown() override { closeGame(); }
    void look(const std::string& name) {
        player.wait(0.3);
        EXPECT_EQ(player.textFaults(), std::vector<std::string>()) << name;
        player.picture(name + ".png");
    }
    /// What may stand further down in the list that is open.
    void tapInList(const std::string& list, const std::string& text) {
        for (int i = 0; i < 60 && !player.sees(text); ++i) player.scroll(list, -3);
        player.tap(text);
    }
    Hero* ruler = nullptr;
    City* seat = nullptr;
    Screen screen{1600, 900, Stage::Output::Offscreen};
    Driver& player = screen.player;
};

TEST_F(CaoCao, isBoundToLiuBeiChainByChain) {
    openHeroProfile({ruler}, *ruler);
    player.tap("关系");
    player.tap("查看关系");
    EXPECT_TRUE(player.sees("请先选择目标人物。"));
    player.tap("请先选择目标人物。");
    player.tap("选择人物");
    look("powers");
    tapInList("mContent", "刘备");
    player.tap("mConfirm");
    look("people");
    tapInList("mList", "刘备");
    player.tap("mConfirm");
    player.tap("查看关系");
    look("chains");
    EXPECT_TRUE(player.sees("双方关系图"));
    const HeroId other = getHero(HeroId("H196"))->HeroID;
    const auto chains = ruler->getHeroRelation(other);
    EXPECT_GT(chains.size(), 5u);
    for (auto& chain : chains) {
        EXPECT_LE(chain.size(), 5u);
        for (std::size_t i = 1; i < chain.size(); ++i)
            EXPECT_EQ(getHero(chain[i - 1])->getHeroRelation2ExtraContent(other).empty(), chain[i] != other);
    }
}
