#include "CourtScreen.h"
#include "core/Text.h"
#include "data/codes/People.h"
#include "data/codes/Powers.h"
#include "data/rules/RulesInfluence.h"
#include "model/action/Timed.h"
#include "model/court/HouseRank.h"
#include "model/court/Mourning.h"
#include "model/court/RegionOrder.h"
#include "model/orders/OfficeOrder.h"

using namespace stage;

struct Honours : CourtScreen {};
INSTANTIATE_TEST_SUITE_P(Screens, Honours, testing::Values(900, 1200));

TEST_P(Honours, aTitleForThreeAndARegionForOne) {
    holdCourt();
    order("吏部长史", "军功论赏");
    look("title");
    player.tap("mTitle");
    look("titles");
    player.tap("开国元勋 · 12人");
    hear("君主须位至");
    player.tap("潜龙 · 3人");
    player.wait(0.2);
    for (int row : {0, 1}) player.tap("row" + std::to_string(row));
    EXPECT_TRUE(player.sees("人数过少。"));
    player.tap("row2");
    look("title-chosen");
    player.tap("mConfirm");
    hear("臣等必鞠躬尽瘁");
    int titled = 0;
    for (const Hero* hero : power->getHeroList()) titled += hero->Name3 == "潜龙";
    EXPECT_EQ(titled, 3);
    order("吏部长史", "军功论赏");
    player.tap("mTitle");
    look("titles-given");
    EXPECT_TRUE(player.sees("已赐予")) << "it names its bearers";
    goBack(), goBack();

    order("吏部长史", "封疆大臣");
    look("region");
    const auto free = Meeting::held()->free().size();
    player.tap("mConfirm");
    player.wait(0.2);
    ASSERT_TRUE(findWindow<AlertWin>()) << "he has a line of his own";
    goBack();
    const auto holders = story().getOffical2Hero(power->InfluenceID, OfficeId("HA4"));
    ASSERT_EQ(holders.size(), 1u);
    EXPECT_EQ(holders[0]->getOffical(), "兖州牧");
    EXPECT_EQ(Meeting::held()->free().size(), free - 1);
}

/// "+41,600 men" were 9,900 for a general who had to give up another office.
TEST_P(Honours, aRegionSaysWhatItGivesToWhoHasAnOffice) {
    holdCourt();
    for (Hero* free : Meeting::held()->free()) {
        ConfermentOrder office;
        if (office.choose(free->HeroID); office.office) free->setOffical2(power->InfluenceID, office.office);
    }
    Hero& official = *getHero(RegionOrder::proposal().official);
    ASSERT_TRUE(official.OfficalID);
    const int before = official.getArmyCount();
    order("吏部长史", "封疆大臣");
    look("region-office");
    const std::string said = Window::open().back()->find<TextField>("txtAdvice")->text();
    player.tap("mConfirm");
    const int more = official.getArmyCount() - before;
    ASSERT_NE(more, 0);
    EXPECT_NE(said.find((more > 0 ? "多带" : "少带") + doNumber(std::abs(more), 2, "人")), std::string::npos)
        << said << more;
}

/// Abilities, loyalty and what an office adds to them.
static std::vector<int> figures(const Hero& hero) {
    return {hero.Control, hero.Power, hero.Intelligence, hero.Knowledge, hero.YiShu};
}

TEST_P(Honours, anEmperorNamesHisHouse) {
    power->StyleID = rank::Emperor;
    power->Leader()->Credit = 99999;
    holdCourt();
    auto consorts = HouseRank::candidates(HouseRank::Consort),
         sons = HouseRank::candidates(HouseRank::Prince);
    ASSERT_FALSE(consorts.empty() || sons.empty());
    Hero &wife = *consorts.front(), &son = *sons.front();
    const auto asWife = figures(wife);
    player.tap("封后立储");
    player.wait(0.2);
    player.tap("太子");
    hear("请先在礼部尚书处敕封皇族");
    goBack();
    order("礼部尚书", "册封妃嫔");
    look("consorts");
    player.tap("昭仪");
    look("consorts-choose");
    player.tap("row0");
    player.tap("mConfirm");
    hear("臣妾，谢主隆恩");
    player.tap("昭仪");
    hear("昭仪已被册封");
    goBack();
    order("礼部尚书", "敕封皇族");
    player.tap("齐王");
    player.tap("row0");
    player.tap("mConfirm");
    hear("儿臣，谢主隆恩");
    look("princes");
    goBack();

    player.tap("封后立储");
    player.wait(0.2);
    const int repute = seat->ShengYu;
    for (auto& [slot, answer] : {std::pair{"皇后", "册封皇后"}, {"太子", "册封太子"}}) {
        player.tap(slot);
        player.tap("row0");
        player.tap("mConfirm");
        hear("皇恩浩荡，谢主隆恩");
        EXPECT_TRUE(player.sees(answer)) << "the notice opens at once";
        look(std::string("notice-") + slot);
        goBack();
    }
    look("queen");
    EXPECT_GT(seat->ShengYu, repute);
    const auto* title = HouseRank::ranks(HouseRank::Heir).front();
    EXPECT_FALSE(HouseRank::isOpen(*title));
    HouseRank::holder(*title)->IdentityID = identity::Captive;
    EXPECT_TRUE(HouseRank::isOpen(*title)) << "another can be named when he is a captive";
    windows::refresh();
    look("heir-captive");
    HouseRank::holder(*title)->IdentityID = identity::Official;
    goBack();
    player.tap("朝会结束");

    const auto queens = story().getOffical2Hero(power->InfluenceID, OfficeId("O401"));
    ASSERT_EQ(queens.size(), 1u);
    Hero& queen = *queens.front();
    if (&queen == &wife) {
        EXPECT_NE(figures(queen), asWife);
    }
    Hero& heir = *story().getOffical2Hero(power->InfluenceID, OfficeId("O501")).front();
    const auto asHeir = figures(heir);
    heir.clearOffical();
    for (std::size_t i = 0; i < 4; ++i) EXPECT_EQ(figures(heir)[i], asHeir[i] - 3) << "as before";
    EXPECT_EQ(heir.HeroID, son.HeroID);

    queen.BirthRound = story().nGameRounds - 36 * 30;
    queen.setDeath();
    ASSERT_EQ(running<Mourning>(power->InfluenceID).size(), 1u);
    for (int day = 0; day < 90; ++day) {
        ASSERT_EQ(running<Mourning>(power->InfluenceID).size(), 1u) << day;
        running<Mourning>().front()->doAction();
    }
    EXPECT_TRUE(running<Mourning>(power->InfluenceID).empty()) << "the mourning ends";
}
