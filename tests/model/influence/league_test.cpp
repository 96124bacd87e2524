#include "PowerTest.h"
#include "model/influence/Bonds.h"
#include "model/world/Ledger.h"
#include <cmath>

TEST_F(PowerTest, RelationsAreSeenFromBothSides) {
    const InfluenceId a = player.InfluenceID, b = other.InfluenceID;
    EXPECT_EQ(player.getLeagueFriendly(b), 49);
    EXPECT_EQ(player.getLeagueFriendly(a), 0);
    EXPECT_FALSE(player.getLeagueInfo(a));
    EXPECT_TRUE(player.isNoLeagueWithInfluence(b) && !player.isEnemyWithInfluence(b));
    EXPECT_EQ(player.getNoLeagueInfluence().size(), 5u);
    player.setInfluenceFriendly(other, 130);
    EXPECT_EQ(other.getLeagueFriendly(a), 100);
    EXPECT_EQ(player.getNoLeagueInfluence().size(), 4u);
    other.setInfluenceEnemy(a);
    player.setInfluenceEnemy(b);
    EXPECT_EQ(player.getLeagueInfo(b)->isLeague, player.getLeagueInfo(b)->InfluenceID1 == b ? -1 : -2)
        << "who declared it first stands";

    other.setAttached(player);
    EXPECT_TRUE(player.isAttachedWithInfluence(b) && other.isAttachedWithInfluence2(a));
    EXPECT_FALSE(player.isAttachedWithInfluence2(b) || other.isAttachedWithInfluence(a));
    other.setAttached(third);
    EXPECT_TRUE(player.isEnemyWithInfluence(b));
    EXPECT_EQ(player.getLeagueFriendly(b), 0);
    EXPECT_EQ(third.getLeagueFriendly(b), 100);
    other.setCorps(player);
    EXPECT_TRUE(player.isCorpsByForInfluence(b));
    EXPECT_FALSE(other.isCorpsByForInfluence(a));
}

TEST_F(PowerTest, ACloserBondAndALongerTreatyStay) {
    const InfluenceId id = other.InfluenceID;
    const LeagueRow& bond = *player.getLeagueInfo(id);
    EXPECT_TRUE(ally(player, other, 180));
    EXPECT_FALSE(ally(player, other, 36));
    EXPECT_EQ(bond.Rounds, 180) << "a favour doesn't cut it short";
    EXPECT_TRUE(other.setAttached(player));
    EXPECT_FALSE(ally(player, other, 360) || ally(other, player, 360));
    EXPECT_TRUE(player.isAttachedWithInfluence(id));

    part(player, other), other.setCorps(player);
    EXPECT_FALSE(other.setAttached(player));
    other.setInfluenceEnemy(player.InfluenceID);
    EXPECT_TRUE(player.isCorpsByForInfluence(id)) << "only who dissolves it or leaves ends it";
    EXPECT_EQ(lordsOf(other), Influences{&player});
    other.setAttached(third);
    EXPECT_TRUE(player.isEnemyWithInfluence(id)) << "who follows another has left";
}

TEST_F(PowerTest, WhoTakesOverAPowerDoesNotTakeOverItsWars) {
    other.setCorps(player);
    Army& army = *other.getArmyList().front();
    City& place = *third.getCityList().front();
    other.setInfluenceEnemy(third.InfluenceID), ally(player, third, 36);
    army.isOut = 1, army.AttackCity = place.CityID, army.dealData();
    player.removeCorps(other, player.getCityList().front()->CityID);
    EXPECT_EQ(army.InfluenceID, player.InfluenceID);
    EXPECT_NE(army.AttackCity, place.CityID);
}

TEST_F(PowerTest, SurrenderHandsOverEverything) {
    Hero& held = official(other, player.getCityList().front()->CityID, "I3");
    const CityId cells = third.getCityList().front()->CityID; // the player's, from here on
    Hero &ours = official(player, cells, "I3"),
         &his = official(player, other.getCityList().front()->CityID, "I3"),
         &elsewhere = official(player, power("C4").getCityList().front()->CityID, "I3");
    const double money = moneyOfAll(), food = foodOfAll();
    const std::size_t places = player.getCityList().size() + other.getCityList().size();
    const std::size_t armies = player.getArmyList().size() + other.getArmyList().size();
    const HeroId ruler = player.LeaderID;
    const InfluenceId gone = player.InfluenceID;
    GlobalConstant::InfluenceID = third.InfluenceID;
    player.setSurrender(other, other.getCityList().front()->CityID);
    EXPECT_EQ(moneyOfAll(), money);
    EXPECT_EQ(foodOfAll(), food);
    EXPECT_EQ(other.getCityList().size(), places);
    EXPECT_EQ(other.getArmyList().size(), armies);
    EXPECT_EQ(held.IdentityID, "I2") << "captives of the victor come home";
    for (const Hero* released : {&ours, &elsewhere}) EXPECT_EQ(released->IdentityID, identity::Free);
    EXPECT_EQ(his.InfluenceID, other.InfluenceID) << "whom the victor himself has follows his lord";
    EXPECT_EQ(his.IdentityID, identity::Official);
    EXPECT_EQ(getHero(ruler)->InfluenceID, other.InfluenceID);
    EXPECT_EQ(getHero(ruler)->IdentityID, "I2");
    ASSERT_EQ(game.world->reports<TurnResult>().size(), 1u);
    EXPECT_NE(game.world->reports<TurnResult>()[0].content.find("囚禁的" + ours.getFullName()),
              std::string::npos)
        << "the player reads whom he had and has no more";
    game.world->reports<TurnResult>().clear();
    third.Money = Influence::MAX_MONEY - 1000, power("C4").Money = 5000;
    power("C4").setSurrender(third, third.getCityList().front()->CityID);
    EXPECT_EQ(bookedIn(Ledger::Money, "surrender"), 1000) << "what finds no room is no income";
    ASSERT_EQ(game.world->reports<TurnResult>().size(), 1u) << "the player reads what he has won";
    EXPECT_TRUE(
        game.world->reports<TurnResult>()[0].content.starts_with(power("C4").InfluenceName + "归顺我方，得"));
    player.refreshInfluence(); // its turn after the ten days
    EXPECT_FALSE(getInfluence(gone));
    EXPECT_EQ(traces(gone), "");
}

TEST_F(PowerTest, PlayersSurrenderEndsTheGame) {
    Hero& held = official(other, player.getCityList().front()->CityID, "I3");
    player.setSurrender(other, {});
    player.refreshInfluence();
    EXPECT_EQ(held.IdentityID, "I2") << "nobody is a captive of his own power";
    EXPECT_TRUE(GlobalConstant::isGameOver);
    ASSERT_TRUE(getInfluence(InfluenceId("C1")));
    EXPECT_EQ(player.isShow, 0);
    GlobalConstant::isGameOver = false;
}

TEST_F(PowerTest, VassalsPayByTheirFriendship) {
    other.setAttached(player);
    struct Case {
        int friendly, paid;
    };
    const int needed = int(std::ceil(other.getUseFood() * Influence::getLastDays2Year()));
    ASSERT_GT(needed, 0);
    for (auto& c : {Case{100, 40000}, Case{49, 24700}, Case{0, 10000}}) {
        player.setInfluenceFriendly(other, c.friendly);
        other.Money = 100000, player.Money = player.Food = 0;
        other.Food = 100000 + needed;
        player.refreshAttachedInfluence();
        EXPECT_EQ(player.Money, c.paid);
        EXPECT_NEAR(player.Food, c.paid, 1);
        EXPECT_EQ(other.Money, 100000 - c.paid);
    }
    other.Food = needed, player.Food = 0;
    player.refreshAttachedInfluence();
    EXPECT_EQ(player.Food, 0) << "his men have to eat until the harvest";
    auto& told = game.world->reports<TurnResult>();
    const std::size_t lines = told.size();
    EXPECT_EQ(told.back().content.find("军粮"), std::string::npos) << told.back().content;
    other.Money = 0;
    player.refreshAttachedInfluence();
    EXPECT_EQ(told.size(), lines) << "nothing is no gift";

    GlobalConstant::InfluenceID = other.InfluenceID; // who pays reads what became of it
    other.Money = 100000, player.setInfluenceFriendly(other, 0);
    player.refreshAttachedInfluence();
    EXPECT_EQ(game.world->objUseMoney["tribute"], 10000);
}

TEST_F(PowerTest, RansomIsOfferedWhenItCanBePaid) {
    Hero& captive = official(other, player.getCityList().front()->CityID, "I3");
    captive.Control = captive.Power = captive.Intelligence = captive.Knowledge = 75;
    captive.PersonalityID = PersonalityId("P2");
    for (Hero* h : player.getAllPrisoner())
        if (h != &captive) h->clearOffical2();
    other.Money = 264315;
    player.takeBackPrisoner();
    EXPECT_TRUE(game.world->reports<Request>().empty());
    other.Money = 264316;
    player.takeBackPrisoner();
    ASSERT_EQ(game.world->reports<Request>().size(), 1u);
    EXPECT_EQ(game.world->reports<Request>()[0].money, 164316);
    player.takeBackPrisoner();
    EXPECT_EQ(game.world->reports<Request>().size(), 1u) << "one question at a time";
}

TEST_F(PowerTest, GrantedLandsServeTheirNewRuler) {
    Cities lands = player.getCityList();
    std::erase(lands, hero("H1").getPosition());
    lands.resize(3);
    const int now = story().nGameRounds;
    story().updateInfluenceLeague(player.getLeagueInfo(other.InfluenceID), 1, now - 6, 36);
    Hero &leader = official(player, lands[0]->CityID), &clerk = official(player, lands[1]->CityID);
    clerk.Credit = 700;
    lands[0]->removeLeader();
    const InfluenceId enemy = third.InfluenceID;
    ASSERT_TRUE(player.addInfluenceCorps(leader, lands, 500, 600, enemy));
    Influence& corps = *leader.getInfluence();
    EXPECT_EQ(corps.InfluenceName, "欧阳修");
    EXPECT_EQ(corps.FlagName, "欧");
    EXPECT_EQ(corps.getCityList(), lands);
    EXPECT_EQ(clerk.InfluenceID, corps.InfluenceID);
    EXPECT_EQ(clerk.Credit, 700);
    EXPECT_TRUE(player.isCorpsByForInfluence(corps.InfluenceID) && corps.isEnemyWithInfluence(enemy));
    const LeagueRow& treaty = *corps.stance(other.InfluenceID);
    EXPECT_EQ(treaty.BeginRound + treaty.Rounds, now + 30);
    int governed = 0;
    for (City* c : lands) governed += c->LeaderID == leader.HeroID;
    EXPECT_EQ(governed, 1) << "where nobody else does";
    for (auto [power, friendly] : {std::pair(&other, 0), {&third, 40}}) {
        story().updateInfluenceLeague(player.getLeagueInfo(power->InfluenceID), -1);
        player.setInfluenceFriendly(*power, friendly);
        power->setInfluenceEnemy(corps.InfluenceID); // one after the other they attack it
    }
    EXPECT_EQ(corps.getAttackCityByInfluence(), enemy)
        << "it was sent against him, whom else its lord fights";

    const double money = moneyOfAll();
    const InfluenceId gone = corps.InfluenceID;
    player.removeCorps(corps, lands[0]->CityID);
    EXPECT_EQ(moneyOfAll(), money);
    EXPECT_EQ(traces(gone), "");
    EXPECT_EQ(leader.InfluenceID, player.InfluenceID);
}

TEST_F(PowerTest, ACorpsStandsAsItsLordDoesAndComesHomeBeforeHeFalls) {
    Cities lands = player.getCityList();
    City& seat = *hero("H1").getPosition();
    std::erase(lands, &seat);
    Hero& leader = official(player, lands[0]->CityID);
    ASSERT_TRUE(player.addInfluenceCorps(leader, lands, 500, 600, {}));
    Influence& corps = *leader.getInfluence();
    EXPECT_EQ(story().headOf(corps.InfluenceID), player.InfluenceID);
    corps.setInfluenceEnemy(third.InfluenceID);
    EXPECT_FALSE(player.isEnemyWithInfluence(third.InfluenceID)) << "it fights without drawing him in";
    ally(player, third, 36), player.setInfluenceEnemy(other.InfluenceID);
    EXPECT_TRUE(corps.isLeagueWithInfluence(third.InfluenceID) &&
                third.isLeagueWithInfluence(corps.InfluenceID));
    EXPECT_TRUE(corps.isEnemyWithInfluence(other.InfluenceID));
    EXPECT_TRUE(story().getInfluenceList_Attached(corps.InfluenceID).empty());

    for (Army* army : player.getArmyList()) army->removeArmy();
    seat.InfluenceID = other.InfluenceID, seat.dealData(); // his last place falls
    const InfluenceId gone = corps.InfluenceID;
    EXPECT_FALSE(player.isTerminal());
    EXPECT_EQ(player.getCityList(), lands);
    EXPECT_EQ(traces(gone), "");
    EXPECT_EQ(leader.InfluenceID, player.InfluenceID);
}

TEST_F(PowerTest, ManyEnemiesBandTogether) {
    auto hate = [&](int count) {
        for (int i = 2; i <= 6; ++i)
            player.setInfluenceFriendly(power(("C" + std::to_string(i)).c_str()), i < 2 + count ? 10 : 60);
    };
    for (int i = 2; i <= 6; ++i) hero(("H" + std::to_string(i)).c_str()).Friendly = i * 160;
    hate(3), player.refreshInfluenceLeague();
    EXPECT_FALSE(other.isLeagueWithInfluence(third.InfluenceID));
    for (City* c : player.getCityList()) c->NearCity.clear(); // no sieges here
    hate(4), player.refreshInfluenceLeague();
    EXPECT_TRUE(other.isLeagueWithInfluence(third.InfluenceID));
    EXPECT_FALSE(other.isLeagueWithInfluence(InfluenceId("C6")));
    EXPECT_EQ(other.getLeagueInfo(third.InfluenceID)->Rounds, 36);
    EXPECT_EQ(story().getInfluenceList().size(), 6u) << "nobody swallows a realm as large as his own";
    hero("H2").Control = 1, hero("H3").Control = 150;
    for (City* place : other.getCityList()) place->People = 1000, place->dealData();
    hate(4), player.refreshInfluenceLeague();
    EXPECT_EQ(story().getInfluenceList().size(), 5u) << "but a smaller one";
}
