#include "PowerTest.h"
#include "model/world/Books.h"
#include "model/army/Army.h"
#include "model/city/HandOver.h"
#include "model/diplomacy/Counterparts.h"
#include "model/events/Neighbours.h"
#include "model/influence/Bonds.h"
#include "model/influence/Granary.h"
#include "model/influence/Kin.h"
#include "model/goods/Item.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "model/world/ReportKinds.h"

/// A lord and his corps are one house, whoever asks.
class CorpsTest : public PowerTest {
  protected:
    /// Some places of his without an army, and an officer who leads them.
    static Influence& found(Influence& lord, std::size_t places = 2, int money = 500, int food = 600) {
        Cities lands = lord.getCityList(PlaceKind::SettledPlace);
        std::erase_if(lands, [&](City* one) {
            return one == lord.Leader()->getPosition() || !one->getCityArmyList().empty();
        });
        lands.resize(places);
        Hero& leader = official(lord, lands.front()->CityID);
        EXPECT_TRUE(lord.addInfluenceCorps(leader, lands, money, food, {}));
        return *leader.getInfluence();
    }
};

TEST_F(CorpsTest, PeaceAndWarAreMadeByTheLords) {
    Influence &corps = found(player), &second = found(player), &theirs = found(other);
    const InfluenceId we = player.InfluenceID, id = corps.InfluenceID, they = other.InfluenceID;
    EXPECT_TRUE(corps.isLeagueWithInfluence(second.InfluenceID)) << "they have one lord";
    EXPECT_FALSE(corps.isLeagueWithInfluence(they));

    corps.setInfluenceEnemy(they);
    EXPECT_TRUE(other.isEnemyWithInfluence(id)) << "it may fight whom it likes";
    EXPECT_FALSE(other.isEnemyWithInfluence(we)) << "without drawing him in";
    ally(player, other, 36);
    for (const Influence* one : {&corps, &second})
        EXPECT_TRUE(one->isLeagueWithInfluence(they) && one->isLeagueWithInfluence(theirs.InfluenceID));
    part(player, other), player.setInfluenceEnemy(they);
    EXPECT_TRUE(second.isEnemyWithInfluence(they) && second.isEnemyWithInfluence(theirs.InfluenceID));

    other.setAttached(player);
    EXPECT_TRUE(second.isLeagueWithInfluence(they));
    EXPECT_EQ(story().getInfluenceList_Attach(we), Influences{&other}) << "his corps is no vassal of ours";
    EXPECT_TRUE(story().getInfluenceList_Attached(theirs.InfluenceID).empty());
}

TEST_F(CorpsTest, VassalsOfOneLordStandToEachOtherAsBefore) {
    Influence& fourth = *getInfluence(InfluenceId("C4"));
    other.setInfluenceEnemy(third.InfluenceID);
    for (Influence* vassal : {&other, &third, &fourth}) vassal->setAttached(player);
    EXPECT_TRUE(other.isEnemyWithInfluence(third.InfluenceID));
    const auto opponents = fourth.getNoLeagueInfluence();
    EXPECT_TRUE(std::ranges::any_of(opponents, [&](auto& one) { return one.power == &third; }));
}

TEST_F(CorpsTest, NobodyServesHisOwnCorps) {
    Influence &corps = found(player), &second = found(player);
    corps.StyleID = rank::King;
    EXPECT_FALSE(player.setAttached(corps) || corps.setAttached(player) || corps.setAttached(second));
    EXPECT_EQ(lordsOf(corps), Influences{&player});
    EXPECT_TRUE(lordsOf(player).empty());
}

TEST_F(CorpsTest, WhoeverGoesToACorpsAndComesBackLosesHisMeritAlone) {
    Cities lands = player.getCityList(PlaceKind::SettledPlace);
    std::erase(lands, hero("H1").getPosition());
    lands.resize(2);
    Hero &leader = official(player, lands[0]->CityID), &clerk = official(player, lands[1]->CityID),
         &idle = official(player, lands[0]->CityID);
    leader.setOffical2(player.InfluenceID, OfficeId("O2"));
    clerk.setOffical2(player.InfluenceID, OfficeId("O3"));
    leader.Honor = 45, clerk.Honor = 30, idle.Honor = 20;
    leader.Credit = 8000, clerk.Credit = 900;
    City& left = *hero("H1").getPosition();
    left.setLeader(official(player, lands[1]->CityID).HeroID); // from afar
    lands[0]->setLeader(idle.HeroID), lands[1]->setLeader(clerk.HeroID);
    leader.CultureID = culture::WesternRegions;
    Item& sword = *player.getItemList().front();
    ASSERT_EQ(leader.addItem(sword), "");
    const Heroes all{&leader, &clerk, &idle};
    auto states = [&] {
        std::vector<std::tuple<OfficeId, int, int, CityId, bool>> found;
        for (const Hero* one : all)
            found.emplace_back(one->OfficalID, one->Honor, one->Control, one->Position,
                               std::ranges::count(story().isSetItem2Hero(sword.ItemID), one));
        return found;
    };
    const auto before = states();
    ASSERT_TRUE(player.addInfluenceCorps(leader, lands, 500, 600, {}));
    Influence& corps = *leader.getInfluence();
    EXPECT_EQ(leader.Position, lands[0]->CityID) << "he rules from where he lives";
    EXPECT_EQ(lands[0]->LeaderID, idle.HeroID);
    EXPECT_EQ(story().isSetItem2Hero(sword.ItemID), Heroes{&leader});
    EXPECT_EQ(corps.CultureID, leader.CultureID);
    EXPECT_TRUE(leader.Credit == 8000 && clerk.Credit == 900);
    EXPECT_EQ(clerk.OfficalID, "O3");
    EXPECT_EQ(lands[1]->LeaderID, clerk.HeroID);
    EXPECT_TRUE(left.LeaderID.empty()) << "he serves another power now";
    corps.refreshInfluenceOfficalCommission();
    EXPECT_EQ(clerk.OfficalID, "O3") << "he has it from his lord";
    player.removeCorps(corps, lands[0]->CityID);
    EXPECT_EQ(states(), before);
    EXPECT_EQ(leader.IdentityID, identity::Official);
    for (const Hero* one : all) EXPECT_EQ(one->Credit, 0);

    // Meanwhile somebody else may get the office, and men may be captured.
    ASSERT_TRUE(player.addInfluenceCorps(leader, lands, 500, 600, {}));
    official(player, hero("H1").Position).setOffical2(player.InfluenceID, OfficeId("O3"));
    idle.setSlave(), idle.Position = other.getCityList().front()->CityID, idle.dealData();
    player.removeCorps(*leader.getInfluence(), lands[0]->CityID);
    EXPECT_TRUE(clerk.OfficalID.empty());
    EXPECT_EQ(idle.InfluenceID, player.InfluenceID);
    EXPECT_EQ(idle.IdentityID, identity::Captive) << "he waits in prison, and is ours";
}

TEST_F(CorpsTest, ItsMenFollowWhenNobodyAtHomeCan) {
    for (Hero* one : player.getOffical())
        if (one->HeroID != player.LeaderID) one->clearOffical2();
    Hero &clerk = official(player, hero("H1").Position), &last = official(player, clerk.Position);
    clerk.Name = "主簿", last.Name = "末座", last.Control = 10;
    last.ExtraContent.commission.office = OfficeId("O2"); // as he led a corps, which somebody else has now
    auto heirWithoutAll = [&](bool forCorps) {
        return heirWithout(
            player, [](const Hero& one) { return one.HeroID != HeroId("H1"); }, forCorps);
    };
    EXPECT_EQ(heirWithoutAll(true), "") << "they would come home";
    EXPECT_EQ(heirWithoutAll(false), "陛下身后无人继位，不再是" + clerk.getFullName() + "。");

    Influence& corps = found(player);
    Hero &general = *corps.Leader(), &talent = official(player, general.Position);
    general.Name = "都督", general.ExtraContent.commission.office = OfficeId("O2");
    talent.Control = 150, talent.setInfluence(corps.InfluenceID);
    EXPECT_EQ(heirWithoutAll(true),
              "陛下身后改由" + general.getFullName() + "继位，不再是" + clerk.getFullName() + "。")
        << "his office is his again";
    EXPECT_EQ(heirWithoutAll(false), heirWithoutAll(true));
    clerk.clearOffical2(), last.clearOffical2();
    hero("H1").setDeath();
    EXPECT_EQ(player.LeaderID, general.HeroID);
    EXPECT_EQ(talent.InfluenceID, player.InfluenceID);
}

TEST_F(CorpsTest, ItArmsItselfAsOthersDo) {
    Influence& corps = found(player, 1);
    City& place = *corps.getCityList().front();
    place.People = 100'000, place.ArmyCount = 90'000, place.dealData();
    corps.setFree2ArmyCount();
    EXPECT_EQ(place.ArmyCount, 30'000) << "its people can't feed more than three in ten";
    EXPECT_EQ(place.People, 160'000);
    place.MinZhong = 500, place.updateNormalSoldier();
    EXPECT_GT(place.ArmyCount, 30'000);
    place.ArmyCount = 0, place.ChengFang = 600, place.refreshCityDevelopment();
    EXPECT_EQ(place.DevelopmentID, plan::War);
}

TEST_F(CorpsTest, ItsLordReadsThatWhomItWasSentAgainstIsGone) {
    Influence& corps = found(player);
    auto timesTold = [&] {
        return std::ranges::count_if(game.world->reports<TurnResult>(), [&](const TurnResult& line) {
            return line.content.find("讨伐的" + corps.InfluenceName) != std::string::npos;
        });
    };
    auto send = [&](Influence& prey) {
        corps.setInfluenceEnemy(prey.InfluenceID), corps.setInfluenceFriendly(prey, 0);
    };
    send(third), third.setSurrender(other, {});
    EXPECT_EQ(timesTold(), 1) << "he serves another lord";
    ASSERT_TRUE(getInfluence(InfluenceId("C4"))->setInfluenceTerminal(""));
    EXPECT_EQ(timesTold(), 1) << "nobody was sent against that one";
    send(other);
    ASSERT_TRUE(other.setInfluenceTerminal(""));
    EXPECT_EQ(timesTold(), 2);
}

TEST_F(CorpsTest, NobodyIsLostWhenAPlaceGetsAnotherLord) {
    City& mine = *player.getCityList(PlaceKind::SettledPlace).back();
    mine.People = 9000, mine.ArmyCount = 100000, mine.dealData();
    const auto before = everybody();
    EXPECT_EQ(menWithoutRoom(mine), 82000);
    handOver(mine, other.InfluenceID);
    EXPECT_EQ(mine.ArmyCount, 18000);
    EXPECT_EQ(everybody(), before);
    const auto onTheWay = running<Transfer>();
    ASSERT_EQ(onTheWay.size(), 1u);
    EXPECT_EQ(getCity(contentOf<Transfer>(*onTheWay[0]).to)->InfluenceID, player.InfluenceID);
    mine.DevelopmentID = plan::War;
    handOver(mine, player.InfluenceID);
    EXPECT_EQ(mine.DevelopmentID, plan::War) << "until somebody changes it";
}

TEST_F(CorpsTest, WhoFindsNoRoomInAnyOfItsPlacesGoesToOneThatItsLordKeeps) {
    for (Army* army : player.getArmyList()) army->setArmyDismiss(); // who leads one can't be given away
    for (bool corps : {true, false}) {
        Cities lands = player.getCityList(PlaceKind::SettledPlace);
        std::erase_if(lands, [&](City* one) {
            return one == player.Leader()->getPosition() || !one->getCityArmyList().empty();
        });
        lands.resize(2);
        for (City* one : lands) one->People = 9000, one->ArmyCount = 100000, one->dealData();
        const auto before = everybody();
        Hero& leader = official(player, lands[0]->CityID);
        ASSERT_TRUE(corps ? player.addInfluenceCorps(leader, lands, 0, 0, {})
                          : player.addAttachInfluence(leader, lands, 0, 0));
        EXPECT_EQ(everybody(), before);
        for (const City* one : lands) EXPECT_EQ(one->ArmyCount, 18000);
        EXPECT_EQ(running<Transfer>().size(), 2u);
        for (Action* way : running<Transfer>()) {
            EXPECT_EQ(getCity(contentOf<Transfer>(*way).to)->InfluenceID, player.InfluenceID);
            way->deleteAction();
        }
    }
}

TEST_F(CorpsTest, WhoeverComesHomeAsHisJailerSubmitsIsNamed) {
    Hero &one = official(player, hero("H1").Position), &two = official(player, hero("H1").Position);
    for (Hero* lost : {&one, &two}) lost->setSlave(), lost->Position = hero("H2").Position, lost->dealData();
    other.restoreHero(player.InfluenceID, hero("H1").Position);
    EXPECT_EQ(game.world->reports<Freed>().size(), 2u);
    one.setSlave(), one.Position = hero("H2").Position, one.dealData();
    other.setSurrender(player, {}); // nobody says where he is to go, so he stays in what is ours now
    EXPECT_EQ(game.world->reports<Freed>().back().person, one.HeroID);
    EXPECT_EQ(game.world->reports<Freed>().size(), 2u) << "once in ten days";
    EXPECT_EQ(one.IdentityID, identity::Official);
}

TEST_F(CorpsTest, ItGivesItsLordNobodyWhomItHasnt) {
    Influence& corps = found(player);
    City &town = *player.getCityList(PlaceKind::SettledPlace).front(), &base = *corps.getCityList().front();
    for (City* place : corps.getCityList()) place->ArmyCount = 0;
    town.ArmyCount = 20000, base.ArmyCount = 8000;
    const std::int64_t all = everybody();
    Army siege = *other.getArmyList().front(); // a draft like one of theirs
    siege.ArmyID = {}, siege.LeaderID = official(other, other.getCityList().front()->CityID).HeroID;
    siege.ArmyCount = {}, siege.ArmyCount[0] = 90000, siege.isOut = 1, siege.AttackCity = town.CityID;
    game.world->addArmy(*story().addArmy(siege));
    ASSERT_TRUE(reinforce(player, corps, town, 0.3, "我方军团"));
    EXPECT_EQ(base.ArmyCount, 4000) << "half of them stay";
    EXPECT_EQ(town.ArmyCount, 24000);

    for (auto kind : {Counterparts::Partners, Counterparts::Others})
        EXPECT_FALSE(std::ranges::count(
            counterparts(kind, kind == Counterparts::Others ? player : other, &town), &corps));
    player.removeCorps(corps, town.CityID);
    EXPECT_EQ(everybody(), all + 90000 + siege.getHurtSoldier() + siege.Captive);
}

TEST_F(CorpsTest, ItGoesBackToItsLordWhenNobodyLeadsIt) {
    Influence& corps = found(player);
    const Cities lands = corps.getCityList();
    Hero& leader = *corps.Leader();
    for (Hero* one : corps.getHeroList())
        if (one != &leader) one->clearOffical2();
    leader.setDeath();
    for (const City* one : lands) EXPECT_EQ(one->InfluenceID, player.InfluenceID);
    EXPECT_EQ(leader.HealthyID, health::Dead);
    EXPECT_TRUE(leader.InfluenceID.empty());
    const auto& told = game.world->reports<TurnResult>();
    EXPECT_TRUE(std::ranges::count(
        told, corps.InfluenceName + "的军团无以为继，其据点、兵马和官员重归我方，官员功勋清零。",
        &TurnResult::content));
}

/// The report said that its places had come home, and counted the fall of the last one as foreign news.
TEST_F(CorpsTest, WhatItLosesHisLordReadsAsHisOwnLoss) {
    Influence& corps = found(player, 1);
    const std::string name = corps.InfluenceName;
    City& last = *corps.getCityList().front();
    last.ArmyCount = 1;
    ASSERT_TRUE(last.beAttacked(*other.getArmyList().front(), 1, 0));
    ASSERT_EQ(last.InfluenceID, other.InfluenceID);
    corps.setInfluenceTerminal();
    const auto& told = game.world->reports<TurnResult>();
    const auto fall = std::ranges::find(told, last.CityID, &TurnResult::city);
    ASSERT_TRUE(fall != told.end());
    EXPECT_EQ(fall->influence1, player.InfluenceID) << fall->content;
    EXPECT_TRUE(std::ranges::count(told, name + "的军团无以为继，据点尽失，余众重归我方，官员功勋清零。",
                                   &TurnResult::content));
}

TEST_F(CorpsTest, APurseInItsHandsPaysTributeToo) {
    at(3, 1);
    other.setAttached(player);
    player.Money = 0;
    other.Money = 50'000'000, other.Food = 90'000'000;
    const Tribute alone = tributeOf(other, player);
    ASSERT_TRUE(alone.money > 1000 && alone.food > 1000);
    found(other, 1, other.Money, other.Food - 100);
    other.Money = 0, other.Food = 100;
    const Tribute both = tributeOf(other, player);
    EXPECT_NEAR(both.money, alone.money, alone.money * 0.05);
    EXPECT_NEAR(both.food, alone.food, alone.food * 0.05);
    player.refreshAttachedInfluence();
    EXPECT_EQ(player.Money, both.money);
}

/// Full barns are no riches while an army lives on them.
TEST_F(CorpsTest, ItPaysWhatItsLordsOwnMenWillEat) {
    Influence& corps = found(player);
    corps.Food = 50'000'000;
    player.Leader()->getPosition()->ArmyCount = 300'000;
    player.Food = 0, player.Food = int(forecastOf(player).missing());
    const int stock = player.Food;
    ASSERT_GT(stock, 1200);
    drawOnCorps(player, 0, 1200);
    EXPECT_EQ(player.Food, stock + 1200);
    EXPECT_EQ(forecastOf(player).spare(), 1200);
    drawOnCorps(player, 0, 1200);
    EXPECT_EQ(player.Food, stock + 1200) << "that is enough";
    corps.getCityList().front()->ArmyCount = 300'000;
    corps.Food = 1'000'000, player.Food = stock;
    ASSERT_EQ(forecastOf(corps).spare(), 0);
    drawOnCorps(player, 0, 1200);
    EXPECT_EQ(player.Food, stock) << "its own men eat first";
}

TEST_F(CorpsTest, WhatItSendsInAYearIsForeseen) {
    at(0, 1);
    const double alone = forecastOf(player).income;
    other.Food = 90'000'000;
    other.setAttached(player);
    const double gift = tributeOf(other, player).food, left = 1 - gift / other.Food;
    ASSERT_GT(gift, 1000);
    EXPECT_NEAR(forecastOf(player).income - alone, gift * (1 + left + left * left + left * left * left), 4);
}

TEST_F(CorpsTest, AnEmperorInItsHandsIsTheGuestOfItsLord) {
    Influence& corps = found(player);
    player.StyleID = corps.StyleID = rank::Magistrate;
    Hero& emperor = official(player, corps.getCityList().front()->CityID);
    emperor.clearOffical2();
    emperor.IdentityID = identity::PastEmperor, emperor.CultureID = player.CultureID, emperor.dealData();
    EXPECT_TRUE(player.isExitPastKing());
    emperor.refreshPastKingFriendly();
    player.updateLevelByPastKing();
    EXPECT_EQ(player.level(), 4);
    player.removePastKing();
    EXPECT_EQ(emperor.IdentityID, identity::Free) << "when his host calls himself emperor";
}
