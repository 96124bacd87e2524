#include "PlaceTest.h"
#include "core/Json.h"
#include "data/codes/People.h"
#include "model/army/Army.h"
#include "model/hero/Hero.h"
#include "model/goods/Item.h"
#include "model/goods/Speciality.h"
#include "model/influence/Influence.h"
#include "model/world/ReportKinds.h"
#include <nlohmann/json.hpp>

class SiegeTest : public PlaceTest {
  protected:
    /// An army of the power before the gates. Its leader is new to the realm.
    Army& besieger(const City& target, const char* power, const char* type = "T1", int men = 20000) {
        Hero draft;
        draft.FamilyName = "韩", draft.Name = "信", draft.Control = draft.Power = 80;
        draft.HealthyID = HealthId("H2"), draft.isShow = 1, draft.InfluenceID = InfluenceId(power);
        draft.IdentityID = IdentityId(*power ? "I2" : "I1");
        Army army;
        army.LeaderID = story().addHero(draft)->HeroID;
        army.Name = "韩信军", army.ArmyType = ArmyTypeId(type), army.InfluenceID = InfluenceId(power);
        army.ArmyStyle[0] = ArmyStyleId("S10"), army.FormationID = FormationId("F1"),
        army.Status = ArmyStatusId("S1");
        army.Morale = 80;
        army.ArmyCount[0] = men, army.isOut = 1, army.ArmyX = target.nX, army.ArmyY = target.nY;
        army.AttackCity = target.CityID;
        Army& live = *story().addArmy(army);
        game.world->addArmy(live);
        return live;
    }
    Army& guard(City& place, int men, int hero) {
        Army army = place.makeArmyToFight();
        army.LeaderID = HeroId("H" + std::to_string(hero)), army.ArmyCount[0] = men;
        return *story().addArmy(army);
    }
    /// Nobody may stand where there is no place, unless he is on the road or in an army.
    static void everyoneIsSomewhere() {
        for (Hero& h : story().tHero) {
            if (h.HealthyID == "H3") continue;
            EXPECT_TRUE(getCity(h.Position) || story().isLeaving(h.HeroID) || story().isInArmy(h.HeroID))
                << h.HeroID.text() << " of " << h.InfluenceID.text() << " at " << h.Position.text();
            EXPECT_TRUE(!h.InfluenceID || getInfluence(h.InfluenceID)) << h.HeroID.text();
        }
        for (City& c : story().tCity) {
            EXPECT_TRUE(!c.InfluenceID || getInfluence(c.InfluenceID)) << c.Name;
            for (CityId id : c.NearCity) EXPECT_TRUE(getCity(id)) << c.Name;
        }
    }
};

TEST_F(SiegeTest, LossesFallOnTheGarrisonThenOnTheArmies) {
    for (Army* army : city.getCityArmyList()) army->removeArmy();
    city.ArmyCount = 300;
    ArmyId first = guard(city, 100, 200).ArmyID, second = guard(city, 5000, 201).ArmyID;
    Army& enemy = besieger(city, "C5");
    EXPECT_TRUE(city.beAttacked(enemy, 600, 400));
    EXPECT_EQ(city.ArmyCount, 0);
    EXPECT_EQ(city.HurtSoldier, 400);
    EXPECT_FALSE(getArmy(first));
    EXPECT_EQ(getArmy(second)->getArmyCount(), 4400);
    EXPECT_EQ(enemy.Kills, 600);
    EXPECT_EQ(city.InfluenceID, "C3") << "its army still holds it";
    EXPECT_LT(city.ChengFang, 200);
    EXPECT_TRUE(game.world->reports<TurnResult>().empty());

    Army& own = besieger(city, "C3");
    EXPECT_TRUE(city.beAttacked(own, 9999, 0));
    EXPECT_EQ(getArmy(second)->getArmyCount(), 4400) << "nobody attacks his own";

    plain("C2", "C1").ArmyCount = 100;
    City& ours = *getCity(CityId("C2"));
    for (Army* army : ours.getCityArmyList()) army->removeArmy();
    const Army weak = guard(ours, 100, 202);
    guard(ours, 5000, 203);
    EXPECT_TRUE(ours.beAttacked(enemy, 600, 0));
    const auto told = std::exchange(game.world->reports<TurnResult>(), {});
    ASSERT_EQ(told.size(), 1u) << "the player has lost an army, though not the place";
    EXPECT_EQ(told[0].content, weak.Name + "在" + ours.Name + "守城，全军覆没");
    EXPECT_EQ(told[0].army, weak.ArmyID) << "what it has lost is told there";
}

TEST_F(SiegeTest, AFirstBlowEndsAFriendship) {
    city.ArmyCount = 50000;
    Army& enemy = besieger(city, "C5");
    LeagueRow& relation = *city.getInfluence()->getLeagueInfo(enemy.InfluenceID);
    struct Case {
        int day, before, after;
    };
    for (auto& c : {Case{9, 80, 49}, Case{9, 30, 29}, Case{9, 0, 0}, Case{8, 80, 80}}) {
        game.world->nActionDays = c.day, relation.Friendly = c.before;
        city.beAttacked(enemy, 1, 0);
        EXPECT_EQ(relation.Friendly, c.after) << c.day << " " << c.before;
    }
}

TEST_F(SiegeTest, AFallenCityServesItsNewMasters) {
    city.LeaderID = HeroId("H200"), city.HurtSoldier = 1000, city.Tax = 5;
    getInfluence(InfluenceId("C5"))->Leader()->AmbitionID = AmbitionId("A3");
    Army& enemy = besieger(city, "C5");
    const ArmyId winner = enemy.ArmyID;
    EXPECT_TRUE(city.beAttacked(enemy, 1000, 0));
    EXPECT_EQ(city.InfluenceID, "C5");
    EXPECT_TRUE(city.LeaderID.empty());
    EXPECT_EQ(city.Tax, 25);
    EXPECT_EQ(city.EventID, "E2");
    EXPECT_LT(city.HurtSoldier, 700) << "some of the wounded got away";
    EXPECT_EQ(getArmy(winner)->Position, city.CityID);
    EXPECT_EQ(game.world->reports<TurnResult>()[0].type, 5);
    everyoneIsSomewhere();
}

TEST_F(SiegeTest, ACorpsTakesAPlaceForItsLord) {
    Influence &lord = *getInfluence(InfluenceId("C4")), &corps = *getInfluence(InfluenceId("C5"));
    corps.setCorps(lord);
    const auto person = [&](InfluenceId power, IdentityId identity) -> Hero& {
        Hero draft;
        draft.FamilyName = "田", draft.Name = "清", draft.HealthyID = HealthId("H2"), draft.isShow = 1;
        draft.CultureID = lord.CultureID, draft.InfluenceID = power, draft.IdentityID = identity;
        draft.Position = city.CityID;
        return *story().addHero(draft);
    };
    Hero &captive = person(lord.InfluenceID, identity::Captive), &emperor = person({}, identity::PastEmperor);
    EXPECT_TRUE(city.beAttacked(besieger(city, "C5"), 1000, 0));
    EXPECT_EQ(city.InfluenceID, corps.InfluenceID);
    EXPECT_EQ(captive.IdentityID, identity::Official) << "free on the same day";
    EXPECT_EQ(captive.InfluenceID, lord.InfluenceID);
    EXPECT_EQ(emperor.Position, city.CityID);
    auto hosts = [&] { return game.world->ofRound<std::vector<EmperorsHost>>(); };
    EXPECT_EQ(hosts(), std::vector{EmperorsHost{lord.InfluenceID}});
    game.world->beginRound();
    EXPECT_TRUE(hosts().empty()) << "he rises once for it";
}

TEST_F(SiegeTest, ThePlayerReadsWhatBecameOfHisOfficials) {
    plain("C2", "C1");
    Hero& ruler = *getInfluence(InfluenceId("C1"))->Leader();
    ruler.Position = city.CityID, ruler.dealData();
    const Heroes officials = city.getCityOffical();
    ASSERT_GT(officials.size(), 1u);
    city.beAttacked(besieger(city, "C5"), 1000, 0);
    auto& news = game.world->reports<TurnResult>();
    ASSERT_EQ(news.size(), 2u) << "right below the loss";
    EXPECT_NE(news[1].content.find(ruler.getFullName() + "逃往" + ruler.getPosition()->Name),
              std::string::npos)
        << news[1].content;
    for (const Hero* h : officials)
        EXPECT_TRUE(officials.size() > 4 || news[1].content.find(h->getFullName()) != std::string::npos)
            << news[1].content;
}

/// Leaves the power nothing but this place, its ruler and a few men in it.
static void cornerRuler(City& last) {
    Influence& power = *last.getInfluence();
    for (City* c : story().getInfluenceCity(power.InfluenceID))
        if (c != &last) c->InfluenceID.clear(), c->LeaderID.clear(), c->dealData();
    for (Army* a : story().getInfluenceArmyList(power.InfluenceID)) a->removeArmy();
    for (Hero* h : story().getHeroList(power.InfluenceID)) h->Position = last.CityID, h->dealData();
}

TEST_F(SiegeTest, APowerEndsWithItsLastPlace) {
    cornerRuler(city);
    Influence& old = *city.getInfluence();
    const InfluenceId oldID = old.InfluenceID;
    Hero& ruler = *old.Leader();
    old.Money = 700000, old.Food = 300000;
    Influence& victor = *getInfluence(InfluenceId("C5"));
    const int money = victor.Money, food = victor.Food;
    city.beAttacked(besieger(city, "C5"), 100000, 0);
    EXPECT_FALSE(getInfluence(oldID));
    EXPECT_EQ(victor.Money - money, 500000);
    EXPECT_EQ(victor.Food - food, 300000);
    EXPECT_EQ(ruler.IdentityID, "I1");
    EXPECT_TRUE(ruler.InfluenceID.empty());
    EXPECT_EQ(game.world->reports<TurnResult>().back().content, "李的势力灭亡了！");
    everyoneIsSomewhere();
}

TEST_F(SiegeTest, AnEmperorIsDeposedNotKilled) {
    cornerRuler(city);
    Influence& old = *city.getInfluence();
    old.StyleID = RankId("S1");
    Hero& emperor = *old.Leader();
    getCity(CityId("C31"))->Name = "洛阳"; // where old emperors find shelter
    city.beAttacked(besieger(city, "C5"), 100000, 0);
    EXPECT_EQ(emperor.IdentityID, "I7");
    EXPECT_NE(emperor.Position, city.CityID);
    ASSERT_FALSE(game.world->reports<Notice>().empty());
    EXPECT_EQ(game.world->reports<Notice>().back().type, 78);
    everyoneIsSomewhere();
}

TEST_F(SiegeTest, ThePlayersMenHuntAndTheWorldRemembers) {
    cornerRuler(city);
    const int pages = int(story().getInfluenceDevelopment().size());
    Heroes officers = city.getCityOfficalWithoutLeader();
    ASSERT_FALSE(officers.empty());
    Hero* ruler = city.getInfluence()->Leader();
    city.beAttacked(besieger(city, "C1"), 100000, 0);
    EXPECT_TRUE(city.isOfPlayer());
    for (Hero* h : officers)
        EXPECT_TRUE(h->IdentityID == "I3" || h->InfluenceID.empty()) << "nowhere to flee";
    EXPECT_EQ(ruler->IdentityID, "I3");
    ASSERT_EQ(int(story().getInfluenceDevelopment().size()), pages + 1);
    EXPECT_NE(story().getInfluenceDevelopment().back().Content.find("韩信"), std::string::npos);

    city.recordHandover(4, *getInfluence(InfluenceId("C1")), *getInfluence(InfluenceId("C5")));
    Json page = decodeJSON(story().getInfluenceDevelopment().back().Content);
    EXPECT_EQ(jsonText(page, "city"), "C2");
    EXPECT_EQ(jsonText(page, "influence_id"), "C1");
    EXPECT_EQ(jsonText(page, "target_influence_leader_name"),
              getInfluence(InfluenceId("C5"))->Leader()->getFullName());
}

TEST_F(SiegeTest, BanditsFoundAPowerAndBringTheirMen) {
    city.ArmyCount = 500;
    Army& first = besieger(city, "", "T12", 7000);
    Army& second = besieger(city, "", "T12", 5000);
    const HeroId chief = first.LeaderID, other = second.LeaderID;
    city.beAttacked(first, 500, 0);
    Influence* power = city.getInfluence();
    ASSERT_TRUE(power);
    EXPECT_EQ(power->LeaderID, chief);
    EXPECT_EQ(power->InfluenceName, "韩信");
    EXPECT_EQ(power->FlagName, "韩");
    EXPECT_EQ(power->StyleID, "S12");
    EXPECT_EQ(city.LeaderID, chief);
    EXPECT_EQ(city.ArmyCount, 12000);
    EXPECT_EQ(getHero(other)->InfluenceID, power->InfluenceID);
    EXPECT_TRUE(story().getThiefArmyList().empty());
    EXPECT_EQ(story().getHeroHistory(chief).offical.size(), 1u);
    EXPECT_TRUE(story().getHeroHistory(other).offical.empty()) << "only one of them ever governed it";
    everyoneIsSomewhere();
}

TEST_F(SiegeTest, ARazedPlaceLeavesNothingBehind) {
    city.LookID = LookId("L20"), city.dealData();
    for (Army* army : city.getCityArmyList()) army->removeArmy();
    const CityId id = city.CityID;
    ASSERT_FALSE(story().getCityHero(id).empty());
    Item& treasure = *story().tItem.begin();
    treasure.InfluenceID.clear(), treasure.DiscoverType = 1, treasure.CityID = id, treasure.dealData();
    Army& late = besieger(city, "C4");
    late.TargetCity = late.RetreatCity = id;
    EXPECT_FALSE(city.beAttacked(besieger(city, "C5"), 1000, 0));
    EXPECT_FALSE(getCity(id));
    EXPECT_TRUE(story().getCitySpecialityList(id, 999).empty());
    ASSERT_TRUE(getCity(treasure.CityID)) << "what was hidden there can be found elsewhere";
    EXPECT_TRUE(isSearched(*getCity(treasure.CityID)));
    EXPECT_TRUE(late.AttackCity.empty() && late.TargetCity != id && late.RetreatCity != id);
    everyoneIsSomewhere();
}

TEST_F(SiegeTest, SacredSitesTakeTheRankOfTheirPowerAlong) {
    struct Case {
        const char *look, *before, *after;
    };
    int place = 10;
    for (auto& c : {Case{"L27", "S8", "S4"}, Case{"L29", "S1", "S2"}, Case{"L29", "S3", "S3"},
                    Case{"L20", "S1", "S1"}}) {
        City& site = plain(("C" + std::to_string(++place)).c_str(), "C3");
        site.LookID = LookId(c.look), site.dealData();
        Influence& power = *site.getInfluence();
        power.StyleID = RankId(c.before);
        const int death = power.Leader()->DeathRound;
        site.beAttacked(besieger(site, "C5"), 1000, 0);
        EXPECT_EQ(power.StyleID, c.after) << c.look;
        const auto& lines = game.world->reports<TurnResult>();
        EXPECT_EQ(std::ranges::any_of(lines, [](auto& line) { return line.type == news::RankOfPower; }),
                  std::string_view(c.before) != c.after)
            << c.look;
        game.world->reports<TurnResult>().clear();
        EXPECT_EQ(power.Leader()->DeathRound < death, std::string(c.look) != "L20");
    }
}
