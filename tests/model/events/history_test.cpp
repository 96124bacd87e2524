#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/SampleGame.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/rules/Rules.h"
#include "data/rules/RulesEvents.h"
#include "model/action/Action.h"
#include "model/events/Events.h"
#include "model/events/Lessons.h"
#include "model/events/Requests.h"
#include "model/influence/Shelter.h"
#include "model/round/Round.h"
#include "model/city/City.h"
#include "model/city/HandOver.h"
#include "model/goods/Item.h"
#include "model/hero/Hero.h"
#include "model/influence/Bonds.h"
#include "model/world/Game.h"
#include "model/world/World.h"
#include "stage/Files.h"
#include <algorithm>
#include <functional>
#include <gtest/gtest.h>
#include <set>

/// The first story as it ships, played by the power that is named.
struct History : testing::Test {
    const std::string path = stage::files::programFolder() + "data/sqlite/new/E00008.sqlite";
    void play(const char* power) {
        std::string error;
        setRandomSeed(5);
        ASSERT_TRUE(openGame(path, error)) << error;
        GlobalConstant::InfluenceID = InfluenceId(power);
    }
    ~History() override { closeGame(); }
};

/// Every fourth round as a rule. One meeting may fall through, when a man has died before his hour.
TEST_F(History, hasAPageEveryFewRounds) {
    int late = 0;
    for (const char* power : {"C1", "C2", "C5", "C10", "C12", "C19"}) {
        play(power);
        for (int round = 0, quiet = 0; round < 24; ++round) {
            Round().finish();
            World& world = *GlobalConstant::world;
            quiet =
                world.reports<CampaignPage>().size() + world.reports<EncounterPage>().size() ? 0 : quiet + 1;
            EXPECT_LT(quiet, 6) << power << ", round " << round;
            late += quiet >= 4;
        }
    }
    EXPECT_LE(late, 4) << "of 144 rounds";
}

TEST_F(History, makesAnEmperorOfWhoHoldsTheSeal) {
    play("C1");
    story().updateRound(7096 - story().nGameRounds);
    doSpecialEvent();
    Influence& power = *getInfluence(InfluenceId("C12"));
    EXPECT_EQ(power.InfluenceName, "仲");
    const Item& seal = *getItem(ItemId("I104"));
    EXPECT_EQ(seal.InfluenceID, power.InfluenceID);
    EXPECT_EQ(story().isSetItem2Hero(seal.ItemID), std::vector{getHero(HeroId("H46"))});
    const Influence& rival = *getInfluence(InfluenceId("C11"));
    EXPECT_TRUE(power.isEnemyWithInfluence(InfluenceId("C11")));
    EXPECT_TRUE(rival.isLeagueWithInfluence(InfluenceId("C10")));
    EXPECT_FALSE(rival.isLeagueWithInfluence(InfluenceId("C1"))) << "the player decides for himself";
}

TEST_F(History, turnsTheFriendsOfThatEmperorAgainstHim) {
    play("C12");
    Influence &we = *getInfluence(InfluenceId("C12")), &vassal = *getInfluence(InfluenceId("C11"));
    vassal.setAttached(we);
    story().updateRound(7096 - story().nGameRounds);
    doSpecialEvent();
    EXPECT_TRUE(we.isEnemyWithInfluence(vassal.InfluenceID));
}

TEST_F(History, foretellsStrifeInThreeOfFiveYears) {
    play("C1");
    getInfluence(InfluenceId("C2"))->Leader()->FamilyID.clear(); // no clan stands behind him
    for (int year = 0; year < 200; ++year) doDivinationEvent();
    EXPECT_NEAR(double(story().getActionByStyle(ActionStyleId("R139")).size()), 120, 25);
}

TEST_F(History, sendsNoFloodIntoTheDesert) {
    play("C1");
    for (int year = 0; year < 100; ++year) doDivinationEvent();
    int struck = 0, told = 0;
    auto& forced = GlobalConstant::world->objCityStatus;
    auto& pages = GlobalConstant::world->reports<Notice>();
    for (Action* omen : story().getActionByStyle(ActionStyleId("R132"))) {
        forced.clear(), pages.clear();
        omen->Days = 1, omen->doAction();
        ASSERT_EQ(pages.size(), forced.empty() ? 0u : 1u);
        if (forced.empty()) continue;
        const bool whole = pages[0].content.find("全区") != std::string::npos;
        for (auto& [id, event] : forced) {
            const City& city = *getCity(id);
            EXPECT_TRUE(city.isEvent(event)) << city.Name;
            told += !whole && pages[0].content.find(city.Name) != std::string::npos;
            ++struck;
        }
        for (City* city : story().getAllCityFromArea(getCity(forced.begin()->first)->AreaID))
            if (whole && city->isMatchCityLook(PlaceKind::RegularCity)) {
                EXPECT_TRUE(forced.contains(city->CityID)) << pages[0].content;
            }
    }
    EXPECT_GT(struck, 5);
    EXPECT_GT(told, 5) << "where only some are struck, it names them";
}

TEST_F(History, givesToWhomItGave) {
    play("C2");
    const HeroId guoJia("H60");
    ASSERT_NE(getHero(guoJia)->InfluenceID, InfluenceId("C1"));
    story().updateRound(24); // in which he meets his lord
    refreshHeroEvent();
    EXPECT_EQ(getHero(guoJia)->InfluenceID, InfluenceId("C1"));
    const City* place = getHero(guoJia)->getPosition();
    ASSERT_TRUE(place);
    EXPECT_EQ(place->InfluenceID, InfluenceId("C1"));
}

TEST_F(History, takesNobodyFromThePlayer) {
    play("C2");
    Hero& guoJia = *getHero(HeroId("H60"));
    City* home = shelterFor(*getInfluence(InfluenceId("C2")), Guest::Official);
    guoJia.getEmployed(InfluenceId("C2"), home->CityID);
    story().updateRound(24); // in which he meets his lord
    refreshHeroEvent();
    EXPECT_EQ(guoJia.InfluenceID, InfluenceId("C2"));
    guoJia.clearOffical2(), guoJia.setSlave(); // nor from his prison
    guoJia.Position = home->CityID, guoJia.dealData();
    refreshHeroEvent();
    EXPECT_EQ(guoJia.IdentityID, identity::Captive);
}

TEST_F(History, tellsOfNoDefeatThatThePlayerIsSpared) {
    const InfluenceId loser("C21"), winner("C1");
    for (int vassal : {0, 1})
        for (const char* power : {"C2", "C21"}) {
            play(power);
            const bool spared = loser == power || vassal;
            if (vassal && loser != power) getInfluence(loser)->setAttached(*getInfluence(InfluenceId(power)));
            story().updateRound((205 * 12 + 3) * 3 - story().nGameRounds); // in which its lord submits
            refreshHeroEvent();
            EXPECT_EQ(getHero(HeroId("H555"))->InfluenceID, spared ? loser : winner);
            EXPECT_EQ(GlobalConstant::world->reports<EncounterPage>().size(), spared ? 0u : 1u);
            if (spared) continue;
            EXPECT_FALSE(getHero(HeroId("H555"))->Position) << "he has left for his lord's court";
            for (const char* follower : {"H555", "H559"})
                EXPECT_GE(getHero(HeroId(follower))->Honor, Hero::LOYAL) << "nobody rises at once";
        }
}

/// 张辽 would kill 蹋顿, whose people then submit to 曹操.
TEST_F(History, sparesTheRulerWhoIsBoundToThePlayer) {
    const InfluenceId wuhuan("C23");
    const HeroId ruler("H584");
    for (int bond : {0, 1, 2}) { // none, a vassal's, and the treaty of the first day
        play("C2");
        Influence &we = *getInfluence(InfluenceId("C2")), &they = *getInfluence(wuhuan);
        if (!bond) part(we, they);
        if (bond == 1) they.setAttached(we);
        const Influence& enemy = *getInfluence(InfluenceId("C1"));
        getHero(HeroId("H258"))->getEmployed(enemy.InfluenceID, enemy.Leader()->Position);
        story().updateRound((207 * 12 + 7) * 3 - story().nGameRounds);
        refreshHeroEvent();
        EXPECT_EQ(getHero(ruler)->HealthyID == health::Dead, !bond);
        EXPECT_EQ(they.isShow > 0, bond > 0);
        EXPECT_EQ(GlobalConstant::world->reports<EncounterPage>().size(), bond ? 0u : 1u);
    }
}

/// Games saved in former days have emperors who served a power and lost their dignity with it.
TEST_F(History, leavesAnEmperorWhatHeIs) {
    std::string error;
    auto saved = StoryInfo::open(path, error);
    ASSERT_TRUE(saved) << error;
    const HeroId emperor("H528");
    saved->tHero.find(emperor)->InfluenceID = InfluenceId("C18");
    openGame(std::move(saved));
    getInfluence(InfluenceId("C18"))->deleteInfluence();
    EXPECT_EQ(getHero(emperor)->IdentityID, identity::PastEmperor);
}

TEST_F(History, marriesNobodyTwice) {
    for (bool taken : {false, true}) {
        play("C2");
        Hero &groom = *getHero(HeroId("H196")), &bride = *getHero(HeroId("H202")); // as 刘备 in 196
        if (taken) story().addHeroMarry(HeroId("H1"), bride.HeroID);
        story().updateRound((196 * 12 + 11) * 3 + 1 - story().nGameRounds);
        refreshHeroEvent();
        EXPECT_EQ(story().getHeroHusband(bride.HeroID), Heroes{taken ? getHero(HeroId("H1")) : &groom});
    }
}

TEST_F(History, warnsBeforeTheFirstCampaignAgainstThePlayer) {
    play("C28");
    for (int round = 0; round < 3; ++round) Round().finish();
    auto& news = GlobalConstant::world->arrSelfInfo;
    auto warns = [](auto& line) { return line.content.find("可能在一个月内从") != std::string::npos; };
    EXPECT_TRUE(std::ranges::any_of(news, warns));
}

/// Whatever the player is asked and whatever he says, the realm holds together: nobody serves an ended power,
/// no soldier or coin is below nothing.
TEST_F(History, bearsAnyAnswer) {
    for (const char* power : {"C1", "C19"}) {
        play(power);
        std::set<int> asked;
        for (int round = 0; round < 360; ++round) {
            Round().finish();
            for (auto& request : std::exchange(GlobalConstant::world->reports<Request>(), {})) {
                if (request.type >= 0 && !questionOf(request).empty()) asked.insert(request.type);
                chance(0.6) ? acceptRequest(request) : refuseRequest(request);
            }
        }
        EXPECT_GT(asked.size(), 3u);
        for (City& city : story().tCity) {
            EXPECT_TRUE(!city.InfluenceID || getInfluence(city.InfluenceID)) << city.Name;
            EXPECT_GE(std::min({city.People, city.ArmyCount, city.NormalSoldier}), 0) << city.Name;
        }
        for (Hero& hero : story().tHero) {
            if (hero.HealthyID == "H3") continue;
            EXPECT_TRUE(!hero.InfluenceID || getInfluence(hero.InfluenceID)) << hero.getFullName();
            EXPECT_LE(story().getArmyJob2Leader(hero.HeroID).size(), 1u) << hero.getFullName();
        }
        for (Influence* one : story().getInfluenceList())
            EXPECT_GE(std::min(one->Money, one->Food), 0) << one->InfluenceName;
    }
}

TEST(Campaign, isPaidForAndToldOnlyWhenSomebodyMarches) {
    for (bool passable : {true, false}) {
        auto rules = std::make_shared<Rules>(*sampleRules());
        AttackEventRow row;
        row.GameRound = 196 * 36, row.FromInfluence = InfluenceId("C2"), row.Image = "1",
        row.Cost.Money = -500;
        row.Army.armies.resize(1);
        auto story = sampleGame({}, rules);
        row.FromCity = story->getInfluenceCity(InfluenceId("C2")).front()->CityID;
        row.TargetCity = story->getInfluenceCity(InfluenceId("C4")).front()->CityID;
        rules->tAttackEvent.push_back(row);
        if (!passable) story->config().MapMatrix.assign(story->config().MapMatrix.size(), '7');
        RunningGame game(std::move(story));
        Influence& power = *getInfluence(row.FromInfluence);
        power.Money = 1000;
        const std::size_t armies = power.getArmyList().size();
        refreshAttackEvent();
        EXPECT_EQ(power.getArmyList().size(), armies + passable);
        EXPECT_EQ(power.Money, passable ? 500 : 1000);
        EXPECT_EQ(game.world->reports<CampaignPage>().size(), std::size_t(passable));
    }
}

/// Whom a lesson names may have been hired, lost or killed before it comes. Then it thanks for no gift.
TEST(Tutorial, givesTenLessonsWhateverThePlayerHasDone) {
    const HeroId zhaoYun("H199"), guanYu("H197");
    const InfluenceId we("C1");
    const CityId school("C18");
    struct Before {
        const char* what;
        std::function<void()> happen;
        std::set<int> thankless;
    };
    const Before cases[] = {
        {"he has done nothing", [] {}, {}},
        {"he has hired whom the third brings", [&] { getHero(zhaoYun)->getEmployed(we, school); }, {3}},
        {"both officers are dead",
         [&] { getHero(zhaoYun)->bePutToDeath(we), getHero(guanYu)->bePutToDeath(we); },
         {3, 8}},
        {"he has lost the town", [&] { handOver(*getCity(school), {}); }, {}},
        {"he has abdicated", [&] { getInfluence(we)->LeaderID = guanYu, getInfluence(we)->dealData(); }, {}}};
    for (const Before& before : cases) {
        std::string error;
        ASSERT_TRUE(openGame(stage::files::programFile("data/sqlite/new/teaching.sqlite"), error)) << error;
        GlobalConstant::isTrainingMode = true;
        Lessons::current() = {.begun = story().nGameRounds};
        before.happen();
        for (int lesson = 1; lesson <= 10; ++lesson, ++Lessons::current().done) {
            Round().finish();
            const auto& pages = GlobalConstant::world->reports<EncounterPage>();
            ASSERT_EQ(pages.size(), 1u) << before.what << ": lesson " << lesson;
            EXPECT_EQ(pages[0].content.ends_with("）"), !before.thankless.contains(lesson))
                << before.what << ": " << pages[0].content;
        }
        closeGame();
        GlobalConstant::isTrainingMode = false;
    }
}
