#include "CourtTest.h"
#include "model/court/ConfiscationOrder.h"
#include "model/court/Execution.h"
#include "model/court/Plot.h"
#include "model/court/Proposal.h"
#include "model/court/RegionOrder.h"
#include "model/court/Supervision.h"
#include "model/events/Requests.h"
#include <cmath>

struct Judgement : CourtMeeting {
    City& place = *getCity(CityId("C3"));
    Hero &governor = man(place, true), &official = man(seat), &accused = man(place);
    Judgement() {
        power.Money = 5000000, power.FoodPrice = 20;
        EXPECT_TRUE(Meeting::begin(seat.CityID, {governor.HeroID, official.HeroID, accused.HeroID}).done);
    }
    /// His nature gives a thief 25, who is far from the ruler is worse.
    void corrupt(Hero& hero, double wanted) {
        const bool thief = wanted >= 25;
        hero.PersonalityID = thief ? personality::Resolute : personality::Rash;
        hero.AmbitionID = thief ? ambition::Throne : ambition::None;
        hero.QualityID = thief ? quality::Treacherous : quality::Loyal;
        const double apart = wanted - 25 * thief;
        hero.Honor = 0, hero.Friendly = (ruler.Friendly + int(apart * apart)) % 1000;
        EXPECT_EQ(hero.getHeroCorruptedValue(), wanted);
    }
    void befriend(Hero& hero, const Hero& other, int closeness) {
        hero.ExtraContent.relations = {};
        if (closeness > 0) hero.addRelation(Relation(9 - std::min(closeness, 8)), other.HeroID);
        if (closeness > 8) hero.addRelation(Relation(9 - (closeness - 8)), other.HeroID);
    }
};

TEST_F(Judgement, whoSeesToAnExecutionMayLetTheCaptiveGo) {
    struct Case {
        int closeness;
        double corrupted;
        bool dies, isArrested;
    };
    for (const Case& c : std::initializer_list<Case>{{9, 0, false, true},
                                                     {9, 25, true, false},
                                                     {8, 25, false, false},
                                                     {8, 5, true, false},
                                                     {3, 25, true, false},
                                                     {3, 37, false, false}}) {
        Hero& captive = man(place);
        captive.addExtraContent(Holding::Money, seat.CityID, 700);
        captive.setSlave();
        Hero& supervisor = man(seat);
        corrupt(supervisor, c.corrupted);
        befriend(supervisor, captive, c.closeness);
        ASSERT_EQ(supervisor.getCloseValue(captive), c.closeness);
        const ExecutionOrder order{captive.HeroID, supervisor.HeroID};
        EXPECT_GE(order.days(), 11) << "his friends have time to plead";
        ASSERT_TRUE(order.carryOut().done);
        EXPECT_FALSE(supervisor.isAction) << "who isn't in the hall has his time for himself";
        EXPECT_NE(order.refusal(), "") << "one sentence is enough";
        pass(order.days());
        EXPECT_EQ(captive.HealthyID == health::Dead, c.dies) << c.closeness << " " << c.corrupted;
        EXPECT_EQ(supervisor.IdentityID == identity::Captive, c.isArrested);
        if (c.dies) continue;
        EXPECT_EQ(captive.IdentityID, identity::Free);
        EXPECT_FALSE(captive.getPosition()->isOfPlayer());
        EXPECT_EQ(supervisor.getExtraContent(Holding::Money, seat.CityID), c.isArrested ? 0 : 700);
    }
    Hero& captive = man(place);
    captive.setSlave();
    befriend(ruler, captive, 9), corrupt(ruler, 0);
    ASSERT_TRUE((ExecutionOrder{captive.HeroID, ruler.HeroID}.carryOut().done));
    pass(200);
    EXPECT_EQ(ruler.IdentityID, identity::Ruler) << "nobody jails the ruler";
}

TEST_F(Judgement, friendsPleadEveryTenthDay) {
    accused.setSlave();
    befriend(official, accused, 5);
    accused.addRelation(Relation::friend_, official.HeroID);
    official.addExtraContent(Holding::Money, official.Position, 5000);
    file(Execution{accused.HeroID, governor.HeroID}, 25);
    auto& pleas = game.world->reports<Request>();
    pass(4);
    EXPECT_EQ(pleas.size(), 0u);
    pass(1);
    ASSERT_EQ(pleas.size(), 1u);
    EXPECT_EQ(questionOf(pleas[0]), "陛下，请饶" + accused.getFullName() +
                                        "一命，臣愿奉出家产替其受刑！（应允则" + official.getFullName() +
                                        "代其入狱，家产5000两充公）");
    pass(10);
    EXPECT_EQ(pleas.size(), 2u);
    refuseRequest(pleas[0]);
    EXPECT_NE(questionOf(pleas[1]), "") << "one no doesn't silence him";
    Influence& court = *official.getInfluence();
    const int money = court.Money;
    acceptRequest(pleas[1]);
    EXPECT_EQ(court.Money, money + 5000) << "he gives what he owns";
    EXPECT_TRUE(running<Execution>().empty());
    EXPECT_EQ(official.IdentityID, identity::Captive) << "he takes his place";
    pleas[0].hero = man(seat).HeroID;
    EXPECT_EQ(questionOf(pleas[0]), "") << "who has been spared needs no second friend in his place";
}

TEST_F(Judgement, aSentenceLapsesWithWhomItNeeds) {
    Hero& supervisor = man(place);
    accused.setSlave();
    file(Execution{accused.HeroID, supervisor.HeroID}, 30);
    supervisor.setDeath();
    pass(1);
    EXPECT_TRUE(running<Execution>().empty());
    EXPECT_NE(game.world->reports<TurnResult>().back().content.find("可另派一人"), std::string::npos);

    file(Execution{accused.HeroID, governor.HeroID}, 30);
    accused.getEmployed(power.InfluenceID, place.CityID); // his lord has joined us, with all his people
    pass(1);
    EXPECT_NE(game.world->reports<TurnResult>().back().content.find("已不在狱中"), std::string::npos);
    accused.setSlave();

    file(Execution{accused.HeroID, governor.HeroID}, 30);
    accused.setDeath();
    const auto told = game.world->reports<TurnResult>().size();
    pass(30);
    EXPECT_TRUE(game.world->reports<Notice>().empty()) << "nobody dies twice";
    EXPECT_EQ(game.world->reports<TurnResult>().size(), told) << "his death has been told";
}

TEST_F(Judgement, nobodyJailsAManOfManyFriendsUnwarned) {
    for (int charge : {10, 20}) { // a true one, and a false one
        accused.getEmployed(power.InfluenceID, place.CityID);
        const Proposal proposal{charge, official.HeroID, accused.HeroID};
        befriend(governor, accused, 5), accused.ExtraContent.relations = {};
        accused.addRelation(Relation::brother, governor.HeroID);
        EXPECT_EQ(proposal.words().find("生变"), std::string::npos);
        befriend(governor, accused, 13);
        EXPECT_NE(proposal.words().find(governor.getFullName() + "恐怕为他生变"), std::string::npos);
        proposal.accept();
        EXPECT_EQ(running<Plot>(accused.HeroID).size(), 1u);
        endAll<Plot>(accused.HeroID);
    }
}

TEST_F(Judgement, aSentenceLapsesWhenThePrisonFalls) {
    accused.setSlave();
    file(Execution{accused.HeroID, governor.HeroID}, 25);
    pass(1);
    City& prison = *accused.getPosition();
    prison.InfluenceID = InfluenceId("C2"), prison.dealData();
    game.world->reports<TurnResult>().clear();
    pass(1);
    EXPECT_TRUE(running<Execution>().empty());
    ASSERT_EQ(game.world->reports<TurnResult>().size(), 1u);
    EXPECT_EQ(game.world->reports<TurnResult>()[0].content,
              "处斩" + accused.getFullName() + "中止：" + prison.Name + "已不归我方管辖。");
}

TEST_F(Judgement, theTreasuryGetsWhatATheftIsWorth) {
    official.TanSuo = official.GongXin = 1, official.QualityID = quality::Loyal;
    place.ExtraContent.boom = 10000;
    SupervisionOrder watch{official.HeroID, place.CityID, 0};
    EXPECT_EQ(watch.cost(), 18000);
    watch.term = 4;
    EXPECT_EQ(watch.cost(), 3000);
    const int purse = power.Money;
    power.Money = 2999;
    EXPECT_EQ(watch.refusal(), "金钱不足。");
    power.Money = purse;
    ASSERT_TRUE(watch.carryOut().done);
    EXPECT_EQ(power.Money, purse - 3000);
    EXPECT_EQ(ConfiscationOrder::targets(), place.getCityOffical());

    Hero& clean = *Meeting::held()->free().front();
    Hero& victim = &clean == &accused ? governor : accused;
    corrupt(victim, 30);
    place.ExtraContent.boom = 400;
    victim.ExtraContent.properties = {{place.CityID, {10, 5000, 2, 0, 4}},
                                      {CityId("C2"), {0, 9999, 0, 0, 0}}};
    City& abroad = *getCity(CityId("C2"));
    abroad.InfluenceID = InfluenceId("C2"), abroad.dealData();
    corrupt(clean, 5);
    clean.ExtraContent.properties = {{seat.CityID, {0, 100, 0, 0, 0}}};
    const double kept = clean.getHeroCorruptedValue(), share = victim.getProperty2HeroCorrupted();
    const ConfiscationOrder order{victim.HeroID, clean.HeroID};
    const double value = std::floor(1000 + 5000 + 2 * (20 - kept) + 4 * std::sqrt(20));
    EXPECT_EQ(order.amount(), std::floor(value * share + 0.5));
    const double amount = order.amount(), bribe = order.bribe(), before = power.Money;
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_EQ(power.Money, before + amount - bribe);
    EXPECT_EQ(victim.ExtraContent.properties.size(), 1u) << "what lies abroad stays his";
    const double taken = std::floor(victim.getHeroCorruptedValue() * 1000);
    EXPECT_NEAR(clean.getExtraContent(Holding::Money, seat.CityID), 100 + bribe + taken, 1);
    EXPECT_GE(clean.getCloseValue(victim), 0) << "nobody mourns a thief";
    pass(30);
    EXPECT_TRUE(running<Supervision>().empty());
}

TEST_F(Judgement, friendsOfTheJailedRiseWhenACounsellorSeesThem) {
    Hero& counsellor = man(seat);
    power.setCounsellor(counsellor.HeroID);
    Army& troops = army("C1", 3000);
    Hero& general = *troops.Leader();
    for (Hero* one : {&governor, &general}) {
        befriend(*one, accused, 5);
        one->addRelation(Relation::benefactor, accused.HeroID);
        accused.addRelation(Relation::brother, one->HeroID);
    }
    accused.Position = seat.CityID;
    accused.setSlave();
    for (int wits : {1, 150}) { // the same plot, unseen and seen
        counsellor.Intelligence = counsellor.Knowledge = wits, counsellor.Friendly = ruler.Friendly;
        if (wits > 1) counsellor.addRelation(Relation::benefactor, ruler.HeroID);
        governor.Friendly = general.Friendly = (ruler.Friendly + 400) % 1000;
        file(Plot{accused.HeroID}, 90);
        pass(10);
        EXPECT_EQ(place.isOfPlayer(), wits == 1);
        EXPECT_EQ(general.InfluenceID == power.InfluenceID, wits == 1);
        endAll<Plot>(accused.HeroID);
    }
    EXPECT_EQ(general.InfluenceID, place.InfluenceID) << "the army joins the first who breaks away";
    EXPECT_EQ(troops.InfluenceID, place.InfluenceID);
    EXPECT_EQ(accused.InfluenceID, place.InfluenceID);
    EXPECT_NE(game.world->reports<Notice>().back().content.find("所统领的部队纷纷加入"), std::string::npos);

    City& second = *getCity(CityId("C5"));
    Hero& wavering = man(second, true);
    accused.ExtraContent.relations = {};
    accused.addRelation(Relation::brother, wavering.HeroID); // not close enough to risk his head
    file(Plot{accused.HeroID}, 90);
    pass(10);
    ASSERT_EQ(game.world->arrMutingInfo.size(), 1u);
    EXPECT_NE(game.world->arrMutingInfo[0].content.find("结义"), std::string::npos);

    accused.getEmployed(power.InfluenceID, second.CityID);
    pass(1);
    EXPECT_TRUE(running<Plot>().empty()) << "he has been pardoned";
}
