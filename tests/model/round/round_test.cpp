#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lists.h"
#include "data/Lookup.h"
#include "data/SampleGame.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "data/rules/Rules.h"
#include "model/city/City.h"
#include "model/court/Relief.h"
#include "model/hero/Hero.h"
#include "model/influence/Bonds.h"
#include "model/round/Round.h"
#include "model/world/Books.h"
#include "model/world/Game.h"
#include "model/world/Soundness.h"
#include "model/world/World.h"
#include "stage/Files.h"
#include <gtest/gtest.h>
#include <numeric>

TEST(Calamity, staysWhereSomebodyFightsIt) {
    RunningGame game;
    setRandomSeed(7);
    City& place = *getCity(CityId("C2"));
    City& near = *place.getNearCity().front();
    place.LookID = near.LookID = look::City2, near.nX = place.nX + 1000, near.nY = place.nY;
    place.dealData(), near.dealData();
    Hero& governor = *getHero(HeroId("H7"));
    governor.Control = governor.Power = 50;
    place.LeaderID = governor.HeroID;
    auto spreads = [&] {
        int times = 0;
        for (int i = 0; i < 60; ++i) {
            place.EventID = state::Riot, near.EventID = state::Normal;
            dealCityDevelopment();
            times += game.world->objCityStatus.contains(near.CityID);
        }
        return times;
    };
    EXPECT_GT(spreads(), 0);
    file(RiotRelief{place.CityID}, 100);
    EXPECT_EQ(spreads(), 0);
}

/// The first story as it ships, watched.
struct WatchedRealm : testing::Test {
    const std::string path = stage::files::programFolder() + "data/sqlite/new/E00008.sqlite";
    void play(int seed) {
        std::string error;
        setRandomSeed(seed);
        ASSERT_TRUE(openGame(path, error)) << error;
        GlobalConstant::InfluenceID = InfluenceId("GOD");
    }
    ~WatchedRealm() override { closeGame(); }

    static std::string state() {
        std::string all = std::to_string(randomState());
        for (City& c : story().tCity)
            all += c.InfluenceID.text() + std::to_string(c.People) + "," + std::to_string(c.ArmyCount) + ";";
        for (Hero& h : story().tHero)
            all += h.HeroID.text() + h.Position.text() + h.InfluenceID.text() + std::to_string(h.Honor) + ";";
        for (Army& a : story().tArmy)
            all += a.ArmyID.text() + std::to_string(a.ArmyX) + "," + std::to_string(a.getArmyCount()) + ";";
        return all;
    }
};

TEST_F(WatchedRealm, isSoundForTenYears) {
    play(1);
    for (int round = 1; round <= 360; ++round) {
        Round().finish();
        if (round % 36) continue;
        for (auto& fault : findFaults()) ADD_FAILURE() << "year " << round / 36 << ": " << fault;
        if (HasFailure()) return;
    }
    const auto powers = story().getInfluenceList();
    EXPECT_GT(powers.size(), 3u);
}

TEST_F(WatchedRealm, createsNobodyOnAnyDay) {
    play(3);
    if (IsSkipped()) return;
    for (int number = 0; number < 72; ++number) {
        Round round;
        while (round.stage() == Round::Stage::Before) round.step();
        for (std::int64_t before = everybody(); round.stage() == Round::Stage::Days;) {
            const int day = round.day();
            const bool title =
                !story().getActionByStyle(ActionStyleId("R135")).empty(); // a famous city draws people
            round.step();
            const std::int64_t now = everybody();
            EXPECT_TRUE(title || now <= before) << "round " << number << ", after day " << day;
            before = now;
        }
        round.finish();
    }
}

TEST_F(WatchedRealm, goesTheSameWayWithTheSameSeed) {
    std::string ends[3];
    for (int game = 0; game < 3; ++game) {
        play(game == 2 ? 8 : 7);
        if (IsSkipped()) return;
        for (int round = 0; round < 40; ++round) Round().finish();
        ends[game] = state();
    }
    EXPECT_TRUE(ends[0] == ends[1]);
    EXPECT_FALSE(ends[0] == ends[2]);
}

/// Each month one of his neighbours binds itself to him, whatever stood between them.
TEST(Round, neighboursBindThemselvesToThePlayerButNobodyIsPutOverHim) {
    for (AmbitionId wish : {ambition::Throne, ambition::None}) {
        RunningGame game;
        Influence& we = *getInfluence(GlobalConstant::InfluenceID);
        we.Leader()->AmbitionID = wish;
        const std::string seat = we.Leader()->Position.text();
        const InfluenceId greater("C2"), corps("C3"), ally("C4"), enemy("C5");
        for (Influence* power : story().getInfluenceList()) {
            power->StyleID = Influence::getInfluenceLevelID(power->isPlayer()               ? 5
                                                            : power->InfluenceID == greater ? 4
                                                                                            : 6);
            for (City* place : power->getCityList()) place->NearCity = IdList<CityKind>(seat);
        }
        getInfluence(corps)->setCorps(we);
        story().updateInfluenceLeague(we.getLeagueInfo(ally), 1, story().nGameRounds, 180);
        we.setInfluenceEnemy(enemy);
        for (int month = 0; month < 36; ++month) {
            story().nGameRound = 1;
            refreshLeagues();
            ASSERT_TRUE(we.isCorpsByForInfluence(corps)) << month;
            ASSERT_TRUE(lordsOf(we).empty()) << month;
        }
        EXPECT_TRUE(we.isLeagueWithInfluence(enemy)) << "the war is over";
        EXPECT_EQ(we.isLeagueWithInfluence(greater), wish == ambition::Throne);
        EXPECT_EQ(we.isAttachedWithInfluence(ally), wish == ambition::Throne) << "the lower follow the proud";
    }
}

TEST(Round, treatiesThatEndTogetherAreOneLine) {
    RunningGame game;
    Influence& center = *getInfluence(InfluenceId("C2"));
    for (Influence* other : story().getInfluenceList())
        if (other != &center && !other->isPlayer())
            story().updateInfluenceLeague(center.getLeagueInfo(other->InfluenceID), 1,
                                          story().nGameRounds - 9, 9);
    refreshLeagues();
    const auto& told = game.world->reports<TurnResult>();
    ASSERT_EQ(told.size(), 1u);
    EXPECT_TRUE(told[0].content.starts_with(center.InfluenceName + "与")) << told[0].content;

    game.world->reports<TurnResult>().clear();
    for (Influence* one : story().getInfluenceList())
        for (Influence* two : story().getInfluenceList())
            if (one != two && !one->isPlayer() && !two->isPlayer())
                story().updateInfluenceLeague(one->getLeagueInfo(two->InfluenceID), 1,
                                              story().nGameRounds - 9, 9);
    refreshLeagues();
    EXPECT_EQ(told.size(), 1u) << "a coalition";
}

TEST(Round, whoCannotDieActsInEveryNewYear) {
    RunningGame game;
    story().config().NoDead = 1;
    Hero& old = *getHero(HeroId("H1")); // the player's, whom nobody else sends anywhere
    old.DeathRound = story().nGameRounds - 36;
    do {
        old.setHeroAction(true);
        Round().finish();
        EXPECT_FALSE(old.isAction) << "round " << story().nGameRounds;
    } while (!story().isFstRoundOfYear());
    EXPECT_EQ(old.HealthyID, health::Adult);
}

/// Who came to the throne at three ruled with the wits of a child of three for life.
TEST(Round, aBoyOnTheThroneGrowsUp) {
    RunningGame game;
    Hero& ruler = *getHero(HeroId("H1"));
    ruler.BirthRound = story().nGameRounds - 3 * 36, ruler.DeathRound = story().nGameRounds + 3600;
    ruler.Knowledge = 13;
    ruler.dealData();
    do Round().finish();
    while (!story().isFstRoundOfYear());
    EXPECT_GT(ruler.Knowledge, 13);
    ruler.BirthRound -= 30 * 36;
    const int learnt = ruler.Knowledge;
    ruler.beGrowing();
    EXPECT_EQ(ruler.Knowledge, learnt) << "a grown man learns by what he does";
}

/// Each case breaks one record of the sample realm, and the checker must tell.
TEST(Soundness, findsWhatIsBroken) {
    struct Case {
        const char* words;
        void (*harm)();
    };
    static constexpr Case cases[] = {
        {"stands nowhere", [] { getHero(HeroId("H20"))->Position.clear(); }},
        {"his place CX is gone", [] { getHero(HeroId("H20"))->Position = CityId("CX"); }},
        {"serves a power that has ended", [] { getHero(HeroId("H20"))->InfluenceID = InfluenceId("C99"); }},
        {"is on a journey, and has a place", [] { getHero(HeroId("H20"))->addMoveAction(CityId("C3"), 9); }},
        {"rules, and holds the office O1", [] { getHero(HeroId("H1"))->OfficalID = OfficeId("O1"); }},
        {"its people is -5", [] { getCity(CityId("C3"))->People = -5; }},
        {"its governor HX is gone", [] { getCity(CityId("C3"))->LeaderID = HeroId("HX"); }},
        {"its money is -1", [] { getInfluence(InfluenceId("C2"))->Money = -1; }},
        {"has no ruler", [] { getInfluence(InfluenceId("C2"))->LeaderID.clear(); }},
        {"the army it fights AX is gone", [] { (*story().tArmy.begin()).AttackArmy = ArmyId("AX"); }},
        {"C3: was changed without dealData", [] { getCity(CityId("C3"))->InfluenceID = InfluenceId("C2"); }},
        {"isn't named after its leader", [] { (*story().tArmy.begin()).LeaderID = HeroId("H1"); }}};
    for (const Case& test : cases) {
        RunningGame game;
        const auto before = findFaults();
        EXPECT_TRUE(before.empty()) << before.front();
        test.harm();
        const auto faults = findFaults();
        const std::string told = std::accumulate(faults.begin(), faults.end(), std::string());
        EXPECT_NE(told.find(test.words), std::string::npos) << test.words << " isn't told, but: " << told;
    }
}

TEST(Soundness, letsPeopleWaitForTheirTime) {
    RunningGame game;
    Hero& hidden = *getHero(HeroId("H20"));
    hidden.isShow = 0, hidden.InfluenceID = InfluenceId("C99"), hidden.dealData(); // it has ended since
    Hero newcomer = getCity(CityId("C3"))->makeHero2PastKingEffect();
    newcomer.addHero();
    const auto faults = findFaults();
    EXPECT_TRUE(faults.empty()) << faults.front();
}

TEST_F(WatchedRealm, whoComesOfAgeKeepsHisNameInTheTables) {
    play(1); // what he says, and who his children are, is written for H199
    const auto& rows = story().rules().tHeroShow;
    const auto zhaoYun = std::ranges::find(rows, HeroId("H199"), &HeroShowRow::HeroID);
    ASSERT_NE(zhaoYun, rows.end());
    story().nGameRounds = zhaoYun->ShowRound;
    showNewHero();
    ASSERT_TRUE(getHero(HeroId("H199")));
    EXPECT_EQ(getHero(HeroId("H199"))->getFullName(), "赵云");

    // In January 197 Cao Cao's newcomers are told as his, and stand in his places.
    story().nGameRounds = 197 * 36;
    GlobalConstant::world->reports<TurnResult>().clear();
    GlobalConstant::InfluenceID = InfluenceId("C1");
    showNewHero();
    int joined = 0;
    for (const HeroShowRow* row : story().getShowHero(story().nGameRounds)) {
        const Hero* hero = getHero(row->HeroID);
        if (!hero || !hero->isShow || !GlobalConstant::isPlayer(hero->InfluenceID)) continue;
        EXPECT_TRUE(hero->getPosition()->isOfPlayer()) << hero->getFullName();
        ++joined;
    }
    EXPECT_GT(joined, 1);
    EXPECT_EQ(
        std::ranges::count(GlobalConstant::world->reports<TurnResult>(), news::NewBond, &TurnResult::type),
        1);
}

/// A fault can be replayed from the save before it.
TEST_F(WatchedRealm, aLoadedGameGoesOnLikeTheOneThatWasSaved) {
    play(3);
    for (int round = 0; round < 8; ++round) Round().finish();
    const std::string file = testing::TempDir() + "replay.sqlite";
    std::string error;
    ASSERT_TRUE(story().saveNow(file, error)) << error;
    auto next = [] {
        setRandomSeed(11);
        for (int round = 0; round < 2; ++round) Round().finish();
        std::string all;
        for (Army& a : story().tArmy)
            all += a.ArmyID.text() + ' ' + a.ArmyCount.text() + ' ' + std::to_string(a.ArmyX) + '\n';
        for (City& c : story().tCity)
            all += c.Name + ' ' + c.InfluenceID.text() + ' ' + std::to_string(c.ArmyCount) + '\n';
        for (Hero& h : story().tHero) all += h.HeroID.text() + ' ' + h.Position.text() + '\n';
        return all;
    };
    const std::string there = next();
    ASSERT_TRUE(openGame(file, error)) << error;
    GlobalConstant::InfluenceID = InfluenceId("GOD");
    EXPECT_TRUE(next() == there);
}
