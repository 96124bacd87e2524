#include "PowerTest.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "model/action/Remembered.h"
#include "model/influence/Kin.h"
#include "model/influence/Mutiny.h"
#include "model/world/ReportKinds.h"

TEST_F(PowerTest, HeirIsTheOldestSonInOffice) {
    Hero& ruler = hero("H2");
    CityId home = ruler.Position;
    Hero &younger = official(other, home), &older = official(other, home),
         &captive = official(other, home, "I3"), &daughter = official(other, home);
    for (Hero* child : {&younger, &older, &captive, &daughter})
        child->ParentID = ruler.HeroID, child->dealData();
    older.BirthRound -= 36, captive.BirthRound -= 72, daughter.BirthRound -= 72, daughter.Sex = "女";
    other.CounsellorID = older.HeroID;
    other.getCityList().back()->setLeader(ruler.HeroID);
    const std::string name = ruler.getFullName();
    ASSERT_TRUE(other.setSuccessionLeader());
    EXPECT_EQ(other.LeaderID, older.HeroID);
    EXPECT_EQ(older.IdentityID, "I5");
    EXPECT_TRUE(other.CounsellorID.empty());
    EXPECT_EQ(other.InfluenceName, "欧阳修");
    EXPECT_EQ(ruler.IdentityID, "I1");
    EXPECT_TRUE(ruler.InfluenceID.empty() && !story().isGovernor(ruler.HeroID));
}

TEST_F(PowerTest, TheCrownPrinceComesFirstAndWhoDiesWithTheRulerLast) {
    at(0, 0);
    Hero& ruler = hero("H2");
    Hero &elder = official(other, ruler.Position), &prince = official(other, ruler.Position);
    elder.BirthRound -= 36;
    for (Hero* son : {&elder, &prince}) son->ParentID = ruler.HeroID, son->dealData();
    prince.setOffical2(other.InfluenceID, OfficeId("O6"));
    prince.DeathRound = story().nGameRounds;
    ASSERT_TRUE(other.setSuccessionLeader());
    EXPECT_EQ(other.LeaderID, elder.HeroID) << "the prince's last year has ended, too";

    Hero& youngest = official(other, ruler.Position);
    youngest.ParentID = prince.ParentID = elder.HeroID;
    prince.DeathRound += 36, prince.BirthRound -= 36;
    youngest.setOffical2(other.InfluenceID, OfficeId("O6")), prince.dealData();
    ASSERT_TRUE(other.setSuccessionLeader());
    EXPECT_EQ(other.LeaderID, youngest.HeroID) << "whoever is older";
}

TEST_F(PowerTest, NamedHeirMustBeFitToRule) {
    const CityId home = other.getCityList().front()->CityID;
    Hero &free = official(other, home), &dead = official(other, home), &captive = official(other, home, "I3");
    dead.HealthyID = health::Dead;
    other.StyleID = RankId("S6");
    for (HeroId unfit :
         {dead.HeroID, captive.HeroID, third.LeaderID, third.getOffical().back()->HeroID, other.LeaderID})
        EXPECT_FALSE(other.setSuccessionLeader(unfit)) << unfit.text();
    other.StyleID = RankId("S2");
    EXPECT_FALSE(other.setSuccessionLeader(free.HeroID)) << "a throne stays in the family";
    const std::string state = other.InfluenceName;
    free.ParentID = other.LeaderID, free.HealthyID = health::Child;
    free.Position = third.getCityList().front()->CityID, free.dealData(); // it was ours when he moved there
    EXPECT_TRUE(other.setSuccessionLeader(free.HeroID));
    EXPECT_EQ(free.getPosition()->InfluenceID, other.InfluenceID);
    EXPECT_EQ(free.HealthyID, "H2");
    EXPECT_EQ(other.InfluenceName, state);
    other.InfluenceName = hero("H2").getFullName();
    Hero& grandson = official(other, home);
    grandson.ParentID = free.HeroID, grandson.FamilyName = "李", grandson.dealData();
    EXPECT_TRUE(other.setSuccessionLeader(grandson.HeroID));
    EXPECT_EQ(other.InfluenceName, "李修") << "no state is called after a man who doesn't rule it";

    City& post = *third.getCityList().back();
    Hero& abroad = official(third, post.CityID);
    abroad.ParentID = other.LeaderID, abroad.dealData();
    post.setLeader(abroad.HeroID);
    Hero& consort = official(other, home, "I6");
    consort.Sex = "女", consort.dealData();
    story().addHeroMarry(other.LeaderID, consort.HeroID);
    const CityId court = other.Leader()->Position;
    EXPECT_TRUE(other.setSuccessionLeader(abroad.HeroID));
    EXPECT_NE(post.LeaderID, abroad.HeroID) << "nobody rules here and serves there";
    EXPECT_EQ(abroad.Position, court);
    EXPECT_EQ(consort.IdentityID, identity::Official) << "she is no wife of the new ruler";
}

TEST_F(PowerTest, HighOfficeComesBeforeTalent) {
    for (Hero* h : other.getOffical())
        if (h->HeroID != other.LeaderID) h->clearOffical2();
    const CityId home = hero("H2").Position;
    Hero &talent = official(other, home), &general = official(other, home), &clerk = official(other, home),
         &another = official(other, home);
    talent.Control = 140, clerk.Control = 90, another.Control = 60;
    general.OfficalID = OfficeId("O2"), clerk.OfficalID = OfficeId("O3"); // O2 asks for the most merit
    another.OfficalID = OfficeId("O5");                                   // called like O2
    for (Hero* h : {&talent, &general, &clerk, &another}) h->dealData();
    for (const Hero* next : {&another, &general}) {
        EXPECT_TRUE(other.setSuccessionLeader());
        EXPECT_EQ(other.LeaderID, next->HeroID);
    }
    EXPECT_TRUE(other.setSuccessionLeader());
    EXPECT_EQ(other.LeaderID, talent.HeroID);
}

TEST_F(PowerTest, HeirTakesOverTiesButNoTitlesOfTheHouse) {
    Hero& ruler = hero("H2");
    const CityId home = ruler.Position;
    Hero &son = official(other, home), &friendOfHis = official(other, home),
         &stranger = official(other, home), &empress = official(other, home),
         &passedOver = official(other, home);
    son.ParentID = ruler.HeroID, son.dealData();
    friendOfHis.addRelation(Relation::friend_, ruler.HeroID);
    other.StyleID = RankId("S1");
    const auto titles = story().getInfluenceAllConfermentList(other.InfluenceID, {4, 5});
    ASSERT_GE(titles.size(), 2u);
    empress.OfficalID = titles.front()->ID, passedOver.OfficalID = titles.back()->ID;
    empress.dealData(), passedOver.dealData();
    ASSERT_TRUE(other.setSuccessionLeader(son.HeroID));
    EXPECT_TRUE(empress.OfficalID.empty() && passedOver.OfficalID.empty());
    EXPECT_GT(friendOfHis.getCloseValue(son), 1);
    EXPECT_LE(stranger.getCloseValue(son), 1);
}

TEST_F(PowerTest, LivesWhileSomebodyCarriesIt) {
    for (Hero* h : other.getOffical())
        if (h->HeroID != other.LeaderID) h->clearOffical2();
    EXPECT_FALSE(other.isTerminal());
    EXPECT_TRUE(other.isTerminal(true));
    Hero& woman = official(other, hero("H2").Position);
    woman.Sex = "女";
    EXPECT_TRUE(other.isTerminal(true));
    woman.Sex = "男";
    EXPECT_FALSE(other.isTerminal(true));
    hero("H2").Sex = "女";
    EXPECT_FALSE(other.isTerminal());
    other.LeaderID.clear();
    EXPECT_TRUE(other.isTerminal());
}

TEST_F(PowerTest, APlaceOfAnyKindKeepsItAlive) {
    for (Army* army : other.getArmyList()) army->removeArmy();
    const Cities lands = other.getCityList();
    for (City* place : lands) {
        EXPECT_FALSE(other.isTerminal());
        place->LookID = look::Mine;
        if (place != lands.front()) place->InfluenceID.clear();
        place->dealData();
    }
    EXPECT_FALSE(other.isTerminal()) << "a mine";
    lands.front()->InfluenceID.clear(), lands.front()->dealData();
    EXPECT_TRUE(other.isTerminal());
}

TEST_F(PowerTest, EndLeavesNothingBehind) {
    const Cities lands = other.getCityList();
    Hero &captive = official(other, player.getCityList().front()->CityID, "I3"),
         &abroad = official(other, third.getCityList().front()->CityID, "I3"),
         &commoner = official(other, lands.front()->CityID, "I1"), &traveller = official(other, {}),
         &prisoner = official(third, lands.front()->CityID, "I3");
    for (const char* id : {"I2", "I4"})
        getItem(ItemId(id))->InfluenceID = other.InfluenceID, getItem(ItemId(id))->dealData();
    other.getLeagueInfo(third.InfluenceID);
    const double men = soldiersOfAll();
    const InfluenceId gone = other.InfluenceID;
    const HeroId ruler = other.LeaderID;
    other.setInfluenceTerminal();
    EXPECT_FALSE(getInfluence(gone));
    EXPECT_EQ(traces(gone), "");
    EXPECT_EQ(soldiersOfAll(), men) << "soldiers go home";
    EXPECT_EQ(captive.IdentityID, "I3");
    EXPECT_EQ(abroad.IdentityID, "I1");
    EXPECT_EQ(getHero(ruler)->IdentityID, "I1");
    EXPECT_EQ(prisoner.IdentityID, "I2") << "nobody guards him any more";
    EXPECT_EQ(prisoner.InfluenceID, third.InfluenceID);
    EXPECT_TRUE(traveller.getPosition()) << "nobody is left nowhere";
    EXPECT_TRUE(commoner.getPosition());
    const Items hidden = story().getItemCityInside(getItem(ItemId("I2"))->CityID);
    for (const char* id : {"I2", "I4"})
        EXPECT_EQ(std::count(hidden.begin(), hidden.end(), getItem(ItemId(id))), 1)
            << id << " can be found again";
    EXPECT_FALSE(GlobalConstant::isGameOver);

    EXPECT_TRUE(player.setInfluenceTerminal());
    EXPECT_TRUE(GlobalConstant::isGameOver);
    GlobalConstant::isGameOver = false;
    ASSERT_TRUE(getInfluence(InfluenceId("C1")));
    player.refreshInfluence();
    EXPECT_TRUE(getInfluence(InfluenceId("C1"))) << "the game still speaks of it";
}

TEST_F(PowerTest, TreasuresAreHiddenWhereASearchFindsThem) {
    City& searched = *third.getCityList().front();
    for (City& place : story().tCity)
        if (&place != &searched)
            place.LookID = place.filed.serial % 2 ? look::PostStation : look::BorderMarket, place.dealData();
    Item& treasure = *getItem(ItemId("I2"));
    treasure.InfluenceID = other.InfluenceID, treasure.dealData();
    other.setInfluenceTerminal();
    EXPECT_EQ(treasure.CityID, searched.CityID);
}

TEST_F(PowerTest, WithoutAnHeirThePowerEnds) {
    for (Hero* h : other.getOffical()) h->clearOffical2();
    other.LeaderID.clear();
    const std::string name = other.InfluenceName;
    other.refreshInfluence();
    EXPECT_FALSE(getInfluence(InfluenceId("C2")));
    EXPECT_EQ(game.world->reports<TurnResult>().back().content,
              "君位无人继承，部众离散。" + name + "的势力灭亡了！");
}

/// For a year nobody advised 杜伏威, and nothing had told him.
TEST_F(PowerTest, TheRulerReadsThatHisCounsellorIsGone) {
    auto told = [this] {
        return std::ranges::count_if(std::exchange(game.world->reports<TurnResult>(), {}), [](auto& line) {
            return line.type == news::Reminder && line.content.starts_with("军师");
        });
    };
    const CityId seat = player.Leader()->Position;
    Hero &counsellor = official(player, seat), &clerk = official(player, seat);
    player.setCounsellor(counsellor.HeroID);
    clerk.clearOffical2();
    EXPECT_EQ(told(), 0);
    counsellor.clearOffical2();
    EXPECT_EQ(told(), 1);
    Hero& stranger = official(other, seat);
    other.setCounsellor(stranger.HeroID);
    stranger.clearOffical2();
    EXPECT_EQ(told(), 0) << "whom others lose is their matter";
}

TEST_F(PowerTest, TheRulerReadsInTimeThatHisThroneWouldLeaveHisHouse) {
    auto said = [this] {
        std::string text;
        for (auto& line : std::exchange(game.world->reports<TurnResult>(), {}))
            if (line.type == news::Reminder) text += line.content;
        return text;
    };
    Hero& ruler = *player.Leader();
    ruler.ParentID = HeroId("H999"), ruler.dealData();
    Hero &marshal = official(player, ruler.Position), &brother = official(player, ruler.Position);
    marshal.Name = "统帅", marshal.Control = marshal.Power = marshal.Knowledge = marshal.Intelligence = 110;
    brother.Name = "皇弟", brother.Control = brother.Power = brother.Knowledge = brother.Intelligence = 120;
    brother.ParentID = ruler.ParentID, brother.dealData();
    marshal.setOffical2(player.InfluenceID, OfficeId("O2"));
    player.StyleID = rank::King;
    Hero boy = ruler.makeChild(nullptr);
    boy.Sex = "男";
    ASSERT_TRUE(boy.addHero());
    player.setSuccession();
    const std::string text = said();
    EXPECT_TRUE(text.ends_with("退位让贤于" + boy.getFullName() + "。")) << text;
    EXPECT_NE(text.find("身后将由" + marshal.getFullName() + "继位"), std::string::npos) << text;
    EXPECT_NE(text.find("若封宗室" + brother.getFullName() + "为官O1，便由他继位"), std::string::npos)
        << text;
    player.setSuccession();
    EXPECT_EQ(said(), "") << "once a year";
    brother.setOffical2(player.InfluenceID, OfficeId("O1"));
    player.setSuccession();
    EXPECT_EQ(said(), "如今陛下身后将由" + brother.getFullName() + "继位，社稷不出本家。") << "it has helped";
    player.setSuccession();
    EXPECT_EQ(said(), "") << "it stays in the house";
    ruler.setDeath();
    EXPECT_EQ(player.LeaderID, brother.HeroID);
}

/// The first office of all made a weak officer the heir, and nobody said so.
TEST_F(PowerTest, WhoeverChangesHisOfficialsReadsWhoFollowsHimThen) {
    for (Hero* h : player.getOffical())
        if (h->HeroID != player.LeaderID) h->clearOffical2();
    Hero &clerk = official(player, player.Leader()->Position), &best = official(player, clerk.Position);
    clerk.Name = "主簿", best.Name = "名将", best.Control = 120;
    const std::string clerkFollows =
                          "陛下身后改由" + clerk.getFullName() + "继位，不再是" + best.getFullName() + "。",
                      bestFollows =
                          "陛下身后改由" + best.getFullName() + "继位，不再是" + clerk.getFullName() + "。";
    auto without = [&](const Hero& gone) {
        return heirWithout(player, [&](const Hero& one) { return &one == &gone; });
    };
    EXPECT_EQ(without(best), clerkFollows);
    EXPECT_EQ(without(clerk), "");
    EXPECT_EQ(heirAfterAppointing(player, best, OfficeId("O2")), "");
    EXPECT_EQ(heirAfterAppointing(player, clerk, OfficeId("O2")), clerkFollows);
    clerk.setOffical2(player.InfluenceID, OfficeId("O2"));
    EXPECT_EQ(heirAfterAppointing(player, clerk, {}), bestFollows);
    EXPECT_EQ(heirAfterAppointing(player, best, OfficeId("O1")), bestFollows);
    EXPECT_EQ(clerk.OfficalID, "O2");
    Hero& stranger = official(other, clerk.Position);
    stranger.Control = 150;
    EXPECT_EQ(heirAfterAppointing(player, stranger, {}), "") << "he has no office";
    clerk.clearOffical();
    EXPECT_NE(heirAfterAppointing(player, stranger, {}), "");
    clerk.setOffical2(player.InfluenceID, OfficeId("O2"));
    player.Leader()->setDeath();
    EXPECT_EQ(player.LeaderID, clerk.HeroID);
}

TEST_F(PowerTest, ThePlayerIsWarnedWhileNobodyCouldFollowHim) {
    auto warnings = [this] {
        auto& lines = game.world->reports<TurnResult>();
        const auto count = std::ranges::count_if(
            lines, [](auto& line) { return line.content.starts_with("我方没有可以继位的男子"); });
        lines.clear();
        return count;
    };
    player.setSuccession();
    EXPECT_EQ(warnings(), 0);
    for (Hero* h : player.getOffical())
        if (h->HeroID != player.LeaderID) h->Sex = "女";
    player.setSuccession(), other.setSuccession();
    EXPECT_EQ(warnings(), 1);
    player.setSuccession();
    EXPECT_EQ(warnings(), 0) << "once a year";
    Hero& ruler = *player.Leader();
    ruler.setDeath();
    const auto& lines = game.world->reports<TurnResult>();
    ASSERT_GE(lines.size(), 2u);
    EXPECT_EQ(lines[lines.size() - 2].content,
              ruler.getFullName() + "身后无人继位，部众离散。" + player.InfluenceName + "的势力灭亡了！");
    EXPECT_TRUE(std::exchange(GlobalConstant::isGameOver, false));
}

TEST_F(PowerTest, MutinyTakesThePlace) {
    City& place = *other.getCityList().back();
    for (Hero* h : other.getOffical())
        if (h->Position == place.CityID) h->clearOffical2();
    Hero &rebel = official(other, place.CityID), &loyal = official(other, place.CityID);
    rebel.Honor = 1, rebel.Friendly = 900, hero("H2").Friendly = loyal.Friendly = 100;
    rebel.Control = rebel.Power = 100;
    rebel.dealData();
    other.Famous = 0;
    Hero &friendly = official(other, hero("H1").Position),
         &jailed = official(other, hero("H1").Position, "I3"),
         &emperor = official(other, hero("H1").Position, "I7");
    friendly.clearOffical2();
    for (Hero* h : {&friendly, &jailed, &emperor}) {
        h->setInfluence({});
        rebel.addRelation(Relation::friend_, h->HeroID);
    }
    const double money = moneyOfAll();
    while (rebel.InfluenceID == other.InfluenceID && rebel.IdentityID == "I2") other.refreshHeroResign();
    Influence* founded = rebel.getInfluence();
    ASSERT_TRUE(founded && founded != &other);
    EXPECT_EQ(founded->LeaderID, rebel.HeroID);
    EXPECT_EQ(founded->StyleID, "S12");
    EXPECT_EQ(place.InfluenceID, founded->InfluenceID);
    EXPECT_EQ(moneyOfAll(), money + 30000);
    EXPECT_TRUE(loyal.IdentityID == "I3" || loyal.Position != place.CityID ||
                loyal.InfluenceID == founded->InfluenceID);
    EXPECT_EQ(game.world->reports<TurnResult>().back().type, 24);
    EXPECT_EQ(friendly.InfluenceID, founded->InfluenceID);
    EXPECT_EQ(jailed.IdentityID, "I3") << "the player's captive stays in his cell";
    EXPECT_EQ(emperor.IdentityID, "I7");
}

/// After a great victory half the realm is doubtful.
TEST_F(PowerTest, TheGravestSuspectsAreNamedFirst) {
    player.Famous = 0, hero("H1").Friendly = 100;
    for (City* place : player.getCityList()) {
        Hero& rebel = official(player, place->CityID);
        rebel.Control = rebel.Power = 150, rebel.Honor = 1, rebel.Friendly = 900, rebel.dealData();
    }
    City& large = *player.getCityList().back();
    large.ArmyCount = 90000, large.dealData();
    tellOfMutineers(player);
    const auto& told = game.world->reports<TurnResult>();
    ASSERT_EQ(told.size(), 4u);
    EXPECT_EQ(told.front().city, large.CityID);
}

TEST_F(PowerTest, OnlyWhoCouldRiseIsSuspected) {
    player.Famous = 0, hero("H1").Friendly = 100;
    City& place = *player.getCityList().back();
    for (Hero* other : place.getCityOffical()) other->clearOffical2();
    auto doubtful = [&] {
        Hero& h = official(player, place.CityID);
        h.Control = h.Power = 150, h.Honor = 1, h.Friendly = 900, h.dealData();
        return &h;
    };
    Hero *rebel = doubtful(), *woman = doubtful();
    woman->Sex = "女", woman->dealData();
    EXPECT_EQ(mutineersIn(place), Heroes{rebel});
    Hero& loyal = official(player, place.CityID);
    loyal.Control = loyal.Power = loyal.Intelligence = loyal.Knowledge = 150, loyal.dealData();
    EXPECT_EQ(mutineersIn(place), Heroes()) << "an abler man stands in his way";
}

TEST_F(PowerTest, WhoRisesInAMineRulesItAlone) {
    City& mine = *other.getCityList().back();
    for (Hero* h : other.getOffical())
        if (h->Position == mine.CityID) h->clearOffical2();
    mine.LookID = look::Mine, mine.dealData();
    Hero& rebel = official(other, mine.CityID);
    rebel.Honor = 1, rebel.Friendly = 900, hero("H2").Friendly = 100, rebel.dealData();
    other.Famous = 0;
    EXPECT_EQ(mutineersIn(mine), Heroes{&rebel});
    while (rebel.IdentityID == identity::Official) other.refreshHeroResign();
    EXPECT_EQ(rebel.IdentityID, identity::Ruler);
    EXPECT_EQ(mine.InfluenceID, rebel.InfluenceID);
    Influence& power = *rebel.getInfluence();
    EXPECT_TRUE(power.setSuccession()) << "and his power lasts";
}

/// The stars call governors to rise wherever they are.
TEST_F(PowerTest, AGovernorInTheFieldRisesInHisCity) {
    City& place = *other.getCityList().back();
    Hero& rebel = official(other, place.CityID);
    place.setLeader(rebel.HeroID);
    Army army = place.makeArmyToFight();
    army.LeaderID = rebel.HeroID, army.ArmyCount[0] = 9000;
    story().addArmy(army)->setArmyOutside(place.CityID);
    place.setLeader(rebel.HeroID);
    ASSERT_FALSE(rebel.Position);
    ASSERT_TRUE(other.doHeroMutiny(rebel, place));
    EXPECT_EQ(rebel.Position, place.CityID);
}

TEST_F(PowerTest, ThePlayerReadsWhatAMutinyHasCostHim) {
    City& place = *player.getCityList().back();
    for (Army* army : place.getCityArmyList()) army->removeArmy();
    Hero& rebel = official(player, place.CityID);
    std::vector<std::string> lost;
    for (const char* name : {"颜良军", "文丑军"}) {
        Army army = place.makeArmyToFight();
        army.Name = name, army.ArmyCount[0] = 9000;
        army.LeaderID = lost.empty() ? rebel.HeroID : official(player, place.CityID).HeroID;
        story().addArmy(army);
        lost.push_back(name);
    }
    const std::size_t officials = place.getCityOffical().size();
    ASSERT_TRUE(player.doHeroMutiny(rebel, place));
    std::string losses, fates;
    for (const TurnResult& line : game.world->reports<TurnResult>())
        if (line.influence1 == player.InfluenceID)
            (line.type == news::Mutiny ? losses : fates) += line.content;
    for (const std::string& text : {place.Name + "失守", lost[0], lost[1], std::string("18000人")})
        EXPECT_NE(losses.find(text), std::string::npos) << losses;
    EXPECT_EQ((losses + fates).find("就此解散"), std::string::npos) << "their end is told once";
    EXPECT_GT(officials, 1u);
    EXPECT_NE(fates, "") << "and what became of those who stood by him";
}

TEST_F(PowerTest, MutinyInTheLastPlaceUnseatsTheRuler) {
    Hero& ruler = hero("H2");
    City& seat = *ruler.getPosition();
    for (City* c : other.getCityList())
        if (c != &seat) c->InfluenceID.clear(), c->dealData();
    for (Army* a : other.getArmyList()) story().deleteInfluenceArmy(a->ArmyID);
    Hero& rebel = official(other, seat.CityID);
    ASSERT_TRUE(other.doHeroMutiny(rebel, seat));
    EXPECT_FALSE(getInfluence(InfluenceId("C2")));
    EXPECT_EQ(traces(InfluenceId("C2")), "");
    EXPECT_EQ(seat.getInfluence()->LeaderID, rebel.HeroID);
}

TEST_F(PowerTest, OfficesGoToTheAblestLargestCommandFirst) {
    for (Hero* h : other.getOffical())
        if (h->HeroID != other.LeaderID) h->clearOffical2();
    other.StyleID = RankId("S6");
    const CityId home = hero("H2").Position;
    Hero& only = official(other, home);
    other.refreshInfluenceOfficalCommission();
    EXPECT_EQ(only.OfficalID, "O2");
    Hero& better = official(other, home);
    better.Control = 120, better.Intelligence = 100;
    other.refreshInfluenceOfficalCommission();
    EXPECT_EQ(better.OfficalID, "O2");
    EXPECT_EQ(only.OfficalID, "O3");
    other.refreshInfluenceCounsellor();
    EXPECT_EQ(other.CounsellorID, better.HeroID);
    only.setOffical2(other.InfluenceID, OfficeId("O5"));
    other.refreshInfluenceOfficalCommission();
    EXPECT_EQ(only.OfficalID, "O5") << "it is as good as O3, so he keeps it";

    hero("H2").Friendly = 990, only.Friendly = 5, better.Friendly = 990;
    other.setFriendlyMatchLeader();
    EXPECT_EQ(only.Friendly, 6);
    EXPECT_EQ(better.Friendly, 990);
}
