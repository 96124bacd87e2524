#include "model/events/Requests.h"
#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "data/SampleGame.h"
#include "data/StoryInfo.h"
#include "data/codes/Armies.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "model/events/Deadlines.h"
#include "model/events/Events.h"
#include "model/events/Neighbours.h"
#include "model/action/Action.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/goods/Item.h"
#include "model/hero/Hero.h"
#include "model/influence/Bonds.h"
#include "model/world/Ledger.h"
#include "model/world/ReportKinds.h"
#include "model/world/World.h"
#include <gtest/gtest.h>
#include <unordered_set>

struct Requests : testing::Test {
    RunningGame game;
    Influence& we = *getInfluence(GlobalConstant::InfluenceID);
    Influence& they = *getInfluence(InfluenceId("C2"));
    City& place = *we.getCityList().front();
    City& theirs = *they.getCityList().front();

    Request from(int type) {
        Request request{.type = type};
        request.influence = they.InfluenceID;
        return request;
    }
    /// Somebody of theirs in our prison.
    Hero& captive() {
        for (Hero* hero : they.getOffical())
            if (!hero->isInfluenceLeader()) {
                hero->setSlave();
                hero->Position = place.CityID;
                hero->dealData();
                return *hero;
            }
        throw std::runtime_error("they have no officials");
    }
    static void pass(int days) {
        for (; days > 0; --days)
            for (Action* order : story().getActionList()) order->doAction();
    }
};

TEST_F(Requests, aRansomIsPaidOnceAndOnlyForWhomWeStillHold) {
    Hero& man = captive();
    Request offer = from(0);
    offer.hero = man.HeroID, offer.city = theirs.CityID, offer.money = 5000;
    they.Money = 4999;
    EXPECT_EQ(questionOf(offer), "") << "nobody offers what he hasn't got";
    they.Money = 20000;
    const int ours = we.Money;
    man.Control = 71, man.Power = 30, man.Intelligence = 40, man.Knowledge = 85;
    const std::string name = man.getFullName();
    EXPECT_EQ(questionOf(offer), "陛下，" + they.InfluenceName + "的使者来访，恳求带回" + name +
                                     "。赎金为：5000。（" + name + "学识85、统帅71；应允则得5000两，放" +
                                     name + "归去）");
    EXPECT_EQ(acceptRequest(offer).scene, "S87");
    EXPECT_EQ(we.Money - ours, 5000);
    EXPECT_EQ(they.Money, 15000);
    EXPECT_EQ(man.Position, theirs.CityID);
    EXPECT_EQ(man.IdentityID, IdentityId("I2"));
    EXPECT_EQ(acceptRequest(offer).line, "") << "he is free already";
    EXPECT_EQ(they.Money, 15000);
}

TEST_F(Requests, refusingAnAllianceCostsFriendshipAndThenWar) {
    Request offer = from(10);
    offer.city = place.CityID, offer.nearcity = theirs.CityID;
    offer.path = GlobalConstant::world->getPath2City(theirs, place).path;
    we.getLeagueInfo(they.InfluenceID)->isLeague = 0;
    we.setInfluenceFriendly(they, 30);
    EXPECT_EQ(refuseRequest(offer).suffix, "(双方友好度-10)");
    EXPECT_EQ(we.getLeagueFriendly(they.InfluenceID), 20);
    we.setInfluenceFriendly(they, 0);
    for (City* city : they.getCityList()) city->NormalSoldier = 100000, city->dealData();
    const std::size_t armies = they.getArmyList().size();
    refuseRequest(offer);
    ASSERT_EQ(GlobalConstant::world->reports<Notice>().size(), 1u);
    EXPECT_EQ(GlobalConstant::world->reports<Notice>()[0].type, 75);
    EXPECT_GT(they.getArmyList().size(), armies);
}

TEST_F(Requests, whatAnOverlordDemandsIsCarriedOut) {
    Request disband = from(8);
    EXPECT_EQ(questionOf(disband), "") << "only an overlord may demand that";
    we.setAttached(they);
    disband.city = place.CityID;
    place.ArmyCount = 10000, place.NormalSoldier = 500, place.People = 200000;
    acceptRequest(disband);
    EXPECT_EQ(place.ArmyCount, 3000);
    EXPECT_EQ(place.NormalSoldier, 0);
    EXPECT_EQ(place.People, 207500);

    Request tribute = from(9);
    tribute.money = 2000, tribute.food = 300;
    EXPECT_EQ(acceptRequest(tribute).line, "");
    we.Money = 500, we.Food = 1000;
    const int money = they.Money, food = they.Food;
    pass(29);
    EXPECT_EQ(we.Money, 500);
    pass(1);
    EXPECT_EQ(we.Money, 0) << "he pays what he has";
    EXPECT_EQ(they.Money - money, 500);
    EXPECT_EQ(they.Food - food, 300);
    we.Money = 500;
    acceptRequest(tribute);
    part(we, they);
    pass(1);
    EXPECT_TRUE(running<TributeDemand>().empty()) << "what he wanted ends with the bond";
    EXPECT_EQ(we.Money, 500);
    we.setAttached(they);

    Hero* governor = nullptr;
    for (Hero* hero : we.getOffical())
        if (!hero->isInfluenceLeader()) governor = hero;
    ASSERT_TRUE(governor);
    place.setLeader(governor->HeroID);
    Request exile = from(5);
    exile.hero = governor->HeroID, exile.city = place.CityID;
    acceptRequest(exile);
    EXPECT_FALSE(governor->Position);
    EXPECT_FALSE(place.LeaderID);
    pass(90);
    EXPECT_EQ(governor->Position, place.CityID);
}

TEST_F(Requests, whatCameOfAnOrderOrAPromiseIsTold) {
    const InfluenceId them = they.InfluenceID, gone("C999");
    const std::string name = they.InfluenceName;
    const City& strangers = *getInfluence(InfluenceId("C3"))->getCityList().front();
    we.StyleID = rank::Emperor, we.dealData(); // who could rise reads of it in a line of its own
    const struct {
        std::function<void()> ends;
        std::string says;
        bool lost = false;
    } cases[] = {{[&] {
                      EmperorsOrder{{them, place.CityID}}.onLastDay();
                  },
                  "如期奉命，陛下功绩+3000"},
                 {[&] {
                      EmperorsOrder{{them, strangers.CityID}}.onLastDay();
                  },
                  "未能奉命，陛下功绩-2000", true},
                 {[&] {
                      EmperorsOrder{{them, theirs.CityID}}.onLastDay();
                  },
                  "已归对方，此令作罢"},
                 {[&] {
                      EmperorsGift{{them, theirs.CityID}}.onLastDay();
                  },
                  "论功行赏，陛下功绩+3000"},
                 {[&] {
                      EmperorsGift{{them, place.CityID}}.onLastDay();
                  },
                  "此令作罢"},
                 {[&] {
                      EndOfPower{we.InfluenceID, gone}.onLastDay();
                  },
                  "已经灭亡，陛下功绩+3000"},
                 {[&] {
                      EndOfPower{we.InfluenceID, them}.onLastDay();
                  },
                  "我方奉命讨伐" + name + "，期满未能"},
                 {[&] {
                      Action order;
                      order.Days = 31;
                      for (const InfluenceId enemy : {them, gone})
                          EndOfPower{we.InfluenceID, enemy}.onDay(order);
                  },
                  "我方奉命讨伐" + name + "，还剩30天"},
                 {[&] {
                      CampaignForMoney{{them, {}, theirs.CityID, {}}}.onLastDay();
                  },
                  "依约付给我方"},
                 {[&] {
                      CampaignForMoney{{them, {}, place.CityID, {}}}.onLastDay();
                  },
                  "酬金作罢"},
                 {[&] {
                      PaidCampaign{{them, theirs.CityID, place.CityID, place.CityID}}.onLastDay();
                  },
                  "如约攻取"},
                 {[&] {
                      PaidCampaign{{them, theirs.CityID, theirs.CityID, place.CityID}}.onLastDay();
                  },
                  "其地已归对方"},
                 {[&] {
                      Action order;
                      order.Days = 31;
                      PaidCampaign{{them, theirs.CityID, strangers.CityID, place.CityID}}.onDay(order);
                  },
                  "还剩30天"},
                 {[&] {
                      they.setAttached(we);
                      PaidCampaign{{them, theirs.CityID, strangers.CityID, place.CityID}}.onLastDay();
                      part(we, they);
                  },
                  "对方已归附我方"},
                 {[&] {
                      PaidCampaign{{them, theirs.CityID, strangers.CityID, place.CityID}}.onLastDay();
                  },
                  "向我方开战", true},
                 {[&] {
                      FightBeside{them, place.CityID}.onLastDay();
                  },
                  "期满未能得到" + place.Name}};
    for (auto& one : cases) {
        one.ends();
        const auto told = std::exchange(GlobalConstant::world->reports<TurnResult>(), {});
        ASSERT_EQ(told.size(), 1u) << one.says;
        EXPECT_NE(told[0].content.find(one.says), std::string::npos) << told[0].content;
        EXPECT_EQ(told[0].influence1 == we.InfluenceID, one.lost) << told[0].content;
        EXPECT_EQ(told[0].influence2, we.InfluenceID);
    }
    we.StyleID = rank::King, we.dealData();
    EmperorsGift{{them, theirs.CityID}}.onLastDay();
    EXPECT_EQ(we.StyleID, rank::King) << "no emperor makes another";
}

TEST_F(Requests, nobodyIsRemindedOfWhatCannotBeDoneAnyMore) {
    const InfluenceId them = they.InfluenceID;
    const CityId strange = getInfluence(InfluenceId("C3"))->getCityList().front()->CityID;
    auto reminders = [](auto wish) {
        Action order;
        order.Days = 31;
        wish.onDay(order);
        return std::exchange(GlobalConstant::world->reports<TurnResult>(), {}).size();
    };
    EXPECT_EQ(reminders(SaveAlly{them, theirs.CityID}), 1u);
    EXPECT_EQ(reminders(SaveAlly{them, strange}), 0u) << "it has fallen";
    EXPECT_EQ(reminders(FightBeside{them, strange}), 1u);
    EXPECT_EQ(reminders(FightBeside{them, theirs.CityID}), 0u) << "he has taken it alone";
    EXPECT_EQ(reminders(FightBeside{them, place.CityID}), 0u) << "so have we";
}

TEST_F(Requests, aNeighbourPaysForAPlaceFromHisOwnTreasury) {
    we.Money = 0, they.Money = 1000, theirs.People = 100000;
    file(CampaignForMoney{{they.InfluenceID, {}, theirs.CityID, {}}}, 90);
    pass(89);
    EXPECT_EQ(we.Money, 0) << "he may lose it again";
    pass(1);
    EXPECT_EQ(we.Money, 1000);
    EXPECT_EQ(they.Money, 0);
}

TEST_F(Requests, anAllyCallsToHisSiegeWhereverWeCouldHelp) {
    City& goal = *getInfluence(InfluenceId("C3"))->getCityList().front();
    goal.NearCity.add(place.CityID), goal.dealData();
    for (Army* ours : we.getArmyList()) ours->removeArmy();
    ally(we, they, 36);
    Army& besieger = *they.getArmyList().front();
    besieger.ArmyType = armyType::Field, besieger.isOut = 1, besieger.Position.clear();
    besieger.AttackCity = goal.CityID, besieger.dealData();
    while (!story().isFstRoundOfMonth()) story().updateRound(1);
    approachPlayer();
    EXPECT_TRUE(running<FightBeside>().empty()) << "we have nobody there";
    Army coming;
    coming.LeaderID = we.LeaderID, coming.InfluenceID = we.InfluenceID, coming.ArmyType = armyType::Field;
    coming.isOut = 1, coming.ArmyCount[0] = 5000, coming.TargetCity = place.CityID;
    story().addArmy(coming);
    approachPlayer();
    EXPECT_EQ(running<FightBeside>().size(), 1u);
}

/// He is grateful when he holds the place, and knows who has come.
TEST_F(Requests, anAllyWhoAskedForHelpPaysWhenHeHoldsThePlace) {
    const int friendly = 40;
    auto& pages = GlobalConstant::world->reports<Notice>();
    auto ends = [&](auto wish, const char* says) {
        SCOPED_TRACE(says);
        pages.clear();
        we.setInfluenceFriendly(they, friendly);
        wish.onLastDay();
        EXPECT_EQ(we.getLeagueFriendly(they.InfluenceID), *says ? friendly + 30 : friendly);
        ASSERT_EQ(pages.size(), *says ? 1u : 0u);
        if (*says) {
            EXPECT_NE(pages[0].content.find(says), std::string::npos) << pages[0].content;
        }
    };
    const InfluenceId ally = they.InfluenceID;
    ends(SaveAlly{ally, theirs.CityID, 0}, "自行守住了");
    ends(SaveAlly{ally, theirs.CityID, 1}, "我方支援");
    ends(SaveAlly{ally, place.CityID, 1}, "");
    ends(FightBeside{ally, theirs.CityID, 0}, "自行攻取了");
    ends(FightBeside{ally, theirs.CityID, 1}, "合围攻击");
    ends(FightBeside{ally, place.CityID, 1}, "");
}

TEST_F(Requests, whoYieldsAsAnEmperorIsAKing) {
    Request demand = from(request::SubmitToEmperor);
    we.StyleID = rank::Emperor, we.dealData();
    EXPECT_NE(questionOf(demand).find("我方爵位降为"), std::string::npos) << questionOf(demand);
    acceptRequest(demand);
    EXPECT_EQ(we.StyleID, rank::King);
    EXPECT_TRUE(we.isAttachedWithInfluence2(they.InfluenceID));
}

/// Nobody is asked: his enemy is ours, and his friends are.
TEST_F(Requests, anEmperorsLeagueBindsAtOnce) {
    const InfluenceId enemy("C3"), ally("C4");
    they.StyleID = rank::Emperor, they.CultureID = we.CultureID, they.dealData();
    they.setInfluenceEnemy(enemy);
    for (int season = 0; season < 100 && running<EndOfPower>().empty(); ++season) doPastKingAction();
    ASSERT_EQ(running<EndOfPower>().size(), 1u);
    EXPECT_TRUE(we.isEnemyWithInfluence(enemy));
    EXPECT_TRUE(we.isLeagueWithInfluence(they.InfluenceID) && we.isLeagueWithInfluence(ally));
    EXPECT_NE(GlobalConstant::world->reports<Notice>().back().content.find("讨伐"), std::string::npos);
}

TEST_F(Requests, anOrderAgainstAFriendEndsWithTheTreaty) {
    Influence& third = *getInfluence(InfluenceId("C3"));
    const CityId target = third.getCityList().front()->CityID;
    we.setAttached(they);
    const TakeForOverlord order{{they.InfluenceID, target}};
    EXPECT_FALSE(order.isLost());
    ally(we, third, 36);
    EXPECT_TRUE(order.isLost());
}

TEST_F(Requests, nobodyWantsTheSameTwiceAtOnce) {
    we.setAttached(they);
    const Influence& enemy = *getInfluence(InfluenceId("C3"));
    they.setInfluenceEnemy(enemy.InfluenceID);
    place.NearCity = IdList<CityKind>(enemy.getCityList().front()->CityID.text());
    for (int month = 0; month < 100; ++month) order2AttackCity(we, {&they});
    std::unordered_set<CityId> places;
    const auto orders = running<TakeForOverlord>();
    for (const Action* order : orders) places.insert(contentOf<TakeForOverlord>(*order).place);
    EXPECT_GT(places.size(), 0u);
    EXPECT_EQ(places.size(), orders.size());
}

TEST_F(Requests, whatAnOverlordDemandsIsBookedAsTribute) {
    we.setAttached(they);
    we.Money = we.Food = 500000;
    openLedgers();
    file(TributeDemand{they.InfluenceID, 200000, 100000}, 1);
    pass(1);
    closeLedgers();
    EXPECT_EQ(bookedIn(Ledger::Money, "tribute"), 200000);
    EXPECT_EQ(bookedIn(Ledger::Food, "tribute"), 100000);
    EXPECT_EQ(bookedIn(Ledger::Money, "otherout") + bookedIn(Ledger::Food, "otherout"), 0);
}

TEST_F(Requests, whoHasSurrenderedIsGone) {
    Influence& third = *getInfluence(InfluenceId("C3"));
    Item& treasure = *getItem(ItemId("I2"));
    treasure.InfluenceID = we.InfluenceID, treasure.dealData();
    they.setSurrender(third, third.getCityList().front()->CityID);
    ASSERT_TRUE(getInfluence(they.InfluenceID)) << "its record stays until the round is over";
    const int credit = we.Leader()->Credit, money = we.Money;
    file(EndOfPower{we.InfluenceID, they.InfluenceID}, 1);
    file(TributeDemand{they.InfluenceID, 100, 100}, 1);
    file(TreasureDemand{they.InfluenceID, treasure.ItemID}, 1);
    pass(1);
    EXPECT_EQ(we.Leader()->Credit, credit + 3000);
    EXPECT_EQ(we.Money, money);
    EXPECT_EQ(treasure.InfluenceID, we.InfluenceID);
}

TEST_F(Requests, whoHasLostAllIsGivenACityWherePeopleLive) {
    for (City* home : we.getCityList()) home->InfluenceID.clear(), home->dealData();
    they.Leader()->AmbitionID = ambition::None;
    City& market = theirs;
    market.LookID = look::BorderMarket, market.People = 0, market.dealData();
    for (City* city : they.getCityList())
        if (city != &market) city->LookID = look::City2, city->dealData();
    giveCityAsGift(we, {&they});
    ASSERT_EQ(we.getCityList().size(), 1u);
    EXPECT_TRUE(we.getCityList()[0]->isMatchCityLook(PlaceKind::AnyCity));
}

TEST_F(Requests, vassalsShowWhereTheirArmiesStand) {
    auto& notices = GlobalConstant::world->reports<Notice>();
    shareMapMaskByAttachArmy(we, {&they});
    EXPECT_TRUE(notices.empty()) << "the land lies open";
    ConfigRow& header = story().config();
    header.ShowMask = 1;
    for (int tile = 0; tile < header.MapRows * header.MapColumns; ++tile)
        header.MaskArea += (tile ? "," : "") + std::to_string(tile);
    shareMapMaskByAttachArmy(we, {&they});
    ASSERT_EQ(notices.size(), 1u);
    EXPECT_EQ(notices[0].content, "附属国的部队向我方分享了情报。");
    shareMapMaskByAttachArmy(we, {&they});
    EXPECT_EQ(notices.size(), 1u) << "they stand where they stood";
}

TEST_F(Requests, aCorpsHelpsABesiegedPlace) {
    Army& enemy = *getInfluence(InfluenceId("C3"))->getArmyList().front();
    enemy.isOut = 1, enemy.ArmyCount[0] = 90000, enemy.AttackCity = place.CityID;
    enemy.Position.clear(), enemy.dealData();
    GlobalConstant::world->addArmy(enemy);
    while (!story().isThirdRoundOfMonth()) story().updateRound(1);
    place.ArmyCount = 5000, place.EventID = state::War, place.dealData();
    approachPlayer();
    EXPECT_EQ(place.ArmyCount, 5000) << "strangers don't";
    they.setCorps(we), we.setInfluenceFriendly(they, 100);
    approachPlayer();
    EXPECT_GT(place.ArmyCount, 5000);
}

TEST_F(Requests, aRingOfCampsStarvesAPlace) {
    const MapPoint middle = World::getCenterPoint(theirs);
    we.setInfluenceEnemy(they.InfluenceID);
    theirs.People = 300000, theirs.ArmyCount = 20000, theirs.dealData();
    const Heroes officers = we.getOffical();
    ASSERT_GE(officers.size(), 5u);
    auto camp = [&](Hero* leader, int x, int y) {
        Army draft = place.makeArmyToFight();
        draft.LeaderID = leader->HeroID, draft.ArmyType = ArmyTypeId("T5"), draft.isOut = 1;
        draft.ArmyX = middle.x + x, draft.ArmyY = middle.y + y;
        draft.ArmyCount = ArmySlots<int>("30000,0,0,0,0");
        story().addArmy(draft);
    };
    const std::pair<int, int> corners[] = {{-300, 0}, {300, 0}, {0, -300}, {0, 300}, {0, 0}};
    for (int i = 0; i < 4; ++i) camp(officers[i], corners[i].first, corners[i].second);
    refreshEncircleCity();
    EXPECT_EQ(theirs.People, 300000) << "four leave a gap";
    camp(officers[4], corners[4].first, corners[4].second);
    refreshEncircleCity();
    EXPECT_LT(theirs.People, 300000);
    EXPECT_LT(theirs.ArmyCount, 20000);
    ASSERT_EQ(GlobalConstant::world->reports<Notice>().size(), 1u);
    EXPECT_NE(GlobalConstant::world->reports<Notice>()[0].content.find("5路大军"), std::string::npos);
}

TEST_F(Requests, soldiersWhoDesertAreTheirPeopleAgainAndTheirOfficersFree) {
    Army draft = theirs.makeArmyToFight();
    draft.LeaderID = they.getOffical().back()->HeroID, draft.ArmyCount = ArmySlots<int>("3000,0,0,0,0");
    ASSERT_TRUE(story().addArmy(draft));
    auto all = [&] {
        double men = they.getPeopleCount() + they.getSoldierCount();
        for (City* city : they.getCityList()) men += city->ArmyCount;
        for (Army* army : they.getArmyList()) men += army->getArmyCount();
        return men;
    };
    const double before = all();
    Action omen;
    omen.Style = ActionStyleId("R133"), omen.ObjectID = they.InfluenceID.text(), omen.Days = 1;
    omen.addAction();
    pass(1);
    EXPECT_EQ(they.getArmyCount(), 0);
    EXPECT_TRUE(they.getArmyList().empty());
    EXPECT_FALSE(story().isInArmy(draft.LeaderID));
    EXPECT_EQ(all(), before);
}

/// The stars may give a power to its enemy, but not to a smaller one.
TEST_F(Requests, onlyTheSmallerAreSwallowed) {
    Influence& third = *getInfluence(InfluenceId("C3"));
    they.setInfluenceFriendly(third, 0);
    they.StyleID = rank::Magistrate;
    for (const bool small : {false, true}) {
        for (City* city : third.getCityList()) {
            city->People = small ? 300000 : 900000, city->ArmyCount = small ? 10000 : 50000;
            if (small && city != third.Leader()->getPosition()) city->InfluenceID = they.InfluenceID;
            city->dealData();
        }
        theirs.People = 900000, theirs.ArmyCount = 50000, theirs.dealData();
        Action omen;
        omen.Style = ActionStyleId("R136"), omen.ObjectID = they.InfluenceID.text(), omen.Days = 1;
        omen.addAction();
        pass(1);
        EXPECT_EQ(third.isShow > 0, !small);
    }
}

TEST_F(Requests, theStarsSpareWhatACorpsHoldsForThePlayer) {
    const auto deserted = [&] {
        theirs.ArmyCount = 50000, theirs.dealData();
        Action omen;
        omen.Style = ActionStyleId("R133"), omen.ObjectID = they.InfluenceID.text(), omen.Days = 1;
        omen.addAction();
        pass(1);
        return theirs.ArmyCount == 0;
    };
    EXPECT_TRUE(deserted());
    they.setCorps(we);
    EXPECT_FALSE(deserted());
}

TEST_F(Requests, fameLastsAYearAndThenOthersHaveTheirTurn) {
    updateCityFamous();
    std::vector<CityId> holders;
    for (City& city : story().tCity)
        if (!city.DefaultSpecialArmyIcon.empty()) holders.push_back(city.CityID);
    ASSERT_FALSE(holders.empty());
    updateCityFamous();
    for (CityId id : holders) EXPECT_TRUE(getCity(id)->DefaultSpecialArmyIcon.empty());
}
