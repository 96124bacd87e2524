#include "PalaceTest.h"
#include "model/army/Army.h"
#include "model/city/Expedition.h"
#include "model/court/CourtActions.h"
#include "model/court/Overseers.h"
#include "model/family/ImperialAudience.h"
#include "model/works/WorkActions.h"
#include <numeric>

namespace {
using A = ImperialAudience;

/// An emperor lives in the ruler's city. With the temper A5, P4, Q5 he weighs 1, 2 and 1.
struct AudienceTest : PalaceTest {
    Hero& emperor = person("男", 20, identity::PastEmperor);
    A audience{seat.CityID};

    AudienceTest() {
        emperor.AmbitionID = AmbitionId("A5"), emperor.PersonalityID = PersonalityId("P4"),
        emperor.QualityID = QualityId("Q5");
        emperor.Friendly = ruler.Friendly;
        emperor.dealData();
    }
    void stand(int apart) { emperor.Friendly = ruler.Friendly + apart, emperor.dealData(); }
    /// The ruler's own army of three bodies, inside the city.
    Army& bringArmy() {
        Army draft = seat.makeArmyToFight();
        setOfficers(draft, {&ruler});
        draft.ArmyStyle = ArmySlots<ArmyStyleId>("S1,,S2,S3,");
        draft.ArmyCount = ArmySlots<int>("1000,0,1000,1000,0");
        return *raise(draft, &we);
    }
    /// Everything that a favour may need is there.
    void fulfil() {
        we.Money = 1000000;
        seat.NormalSoldier = 150000;
        seat.dealData();
        Hero& daughter = person("女", 18, identity::Official, we.InfluenceID);
        daughter.ParentID = ruler.HeroID;
        daughter.dealData();
        City& capital = *we.getCityList()[1];
        capital.LevelID = LevelId("L9"), capital.CultureID = we.CultureID;
        capital.dealData();
        person("男", 30, identity::Free);
    }
};
} // namespace

TEST_F(AudienceTest, theMoreHeDislikesHimTheLessHeGrants) {
    fulfil();
    auto locked = [&](int apart) {
        stand(apart);
        std::string all;
        for (int favour = 0; favour < 11; ++favour)
            all += audience.refusal(A::Favour(favour)).empty() ? '-' : 'x';
        return all;
    };
    // Greeting, palace, war, title, troops, arrest, marriage, honour, move, restoration, deposition. No army
    // stands in the city, so nobody can take the emperor's troops, and he can be restored.
    const auto armies = story().getCityFightArmyList(seat.CityID);
    for (Army* army : armies) army->setArmyDismiss();
    EXPECT_EQ(locked(99), "----x------");
    EXPECT_EQ(locked(100), "--x-x------");
    EXPECT_EQ(locked(199), "--x-x------");
    EXPECT_EQ(locked(200), "--xxxx-----");
    EXPECT_EQ(locked(299), "--xxxx-----");
    EXPECT_EQ(locked(300), "--xxxx-xx--");
    bringArmy();
    EXPECT_EQ(locked(99), "---------x-");
    seat.NormalSoldier = 100000;
    EXPECT_FALSE(audience.refusal(A::LendTroops).empty()) << "that is all that he has";
    seat.NormalSoldier = 150000;

    emperor.BirthRound = story().nGameRounds - 17 * 36;
    EXPECT_FALSE(audience.refusal(A::Marry).empty()) << "he is a boy";
    audience.conclude(A::RepairPalace);
    EXPECT_FALSE(audience.refusal(A::RepairPalace).empty()) << "one palace at a time";
    EXPECT_EQ(running<Palace>().size(), 1u);
    {
        Hero& dead = person("男", 20, identity::PastEmperor);
        dead.setDeath();
        Action* works = getAction(file(Palace{dead.HeroID, seat.CityID}, 90));
        const ActionId id = works->ActionID;
        works->doAction();
        EXPECT_FALSE(getAction(id)) << "nobody builds for the dead";
    }
    emperor.Position = we.getCityList().back()->CityID, emperor.dealData();
    ASSERT_NE(emperor.Position, seat.CityID);
    running<Palace>().front()->doAction();
    EXPECT_TRUE(running<Palace>().empty()) << "nor where he no longer lives";
}

TEST_F(AudienceTest, twelveOfficialsSpendTheirTimeAtIt) {
    while (story().getCityHeroNoAction(we.InfluenceID, seat.CityID).size() > 11)
        story().getCityHeroNoAction(we.InfluenceID, seat.CityID).back()->setHeroAction(true);
    while (story().getCityHeroNoAction(we.InfluenceID, seat.CityID).size() < 11)
        person("男", 30, identity::Official, we.InfluenceID);
    EXPECT_EQ(A::refusalAt(seat), "本城未行动人员不足12人，不能进行觐见天子。");
    person("男", 30, identity::Official, we.InfluenceID);
    EXPECT_EQ(A::refusalAt(seat), "");
    const RankId before = std::exchange(we.StyleID, rank::Emperor);
    EXPECT_EQ(A::refusalAt(seat), "陛下已是天子，不必觐见旁人。");
    we.StyleID = before;
    audience.attend();
    EXPECT_TRUE(story().getCityHeroNoAction(we.InfluenceID, seat.CityID).empty());
    EXPECT_NE(A::refusalAt(seat), "");
}

TEST_F(AudienceTest, aGreetingIsTakenInSixWays) {
    const std::pair<int, A::Mood> rolls[] = {{99, A::Praise},     {61, A::Praise}, {60, A::WantsPower},
                                             {46, A::WantsPower}, {45, A::Formal}, {26, A::Formal},
                                             {25, A::Humble},     {16, A::Humble}, {15, A::Ill},
                                             {6, A::Ill},         {5, A::Rebuked}, {0, A::Rebuked}};
    for (auto [roll, mood] : rolls) EXPECT_EQ(A::moodOf(roll), mood) << roll;

    const struct {
        A::Mood mood;
        int apart, then;
        const char* report;
    } cases[] = {{A::Praise, 100, 69, "陛下，君臣友好度提高了“31”。"},
                 {A::Praise, 20, 0, "陛下，君臣友好度提高了“20”。"}, // nobody comes nearer than that
                 {A::WantsPower, 100, 79, "陛下，君臣友好度提高了“21”。"},
                 {A::Formal, 100, 100, "陛下，君臣友好度提高了“0”。"},
                 {A::Humble, -100, 49, "陛下，君臣友好度提高了“51”。"},
                 {A::Ill, 100, 88, "陛下，君臣友好度提高了“12”。"},
                 {A::Rebuked, 100, 151, "陛下，君臣友好度降低了“51”。"}};
    for (auto& one : cases) {
        stand(one.apart);
        EXPECT_EQ(audience.conclude(A::Greeting, one.mood), one.report);
        EXPECT_EQ(audience.aversion(), one.then) << one.report;
    }
    // Who is ill and wants to rule doesn't come nearer.
    emperor.AmbitionID = AmbitionId("A1");
    stand(100);
    EXPECT_EQ(audience.conclude(A::Greeting, A::Ill), "陛下，君臣友好度降低了“7”。");
    // The straight way from one end of the ring to the other leads apart.
    ruler.Friendly = 10, emperor.Friendly = 990, emperor.AmbitionID = AmbitionId("A5");
    EXPECT_EQ(audience.conclude(A::Greeting, A::Ill), "陛下，君臣友好度降低了“12”。");
}

/// Each favour in a realm of its own: what is said, and what becomes of it.
TEST_F(AudienceTest, everyFavourIsGranted) {
    fulfil();
    stand(50);
    const InfluenceId enemy = others.InfluenceID;
    we.setInfluenceEnemy(enemy);
    auto ask = [&](A::Favour favour, const char* plea, const char* reply) {
        we.Money = 1000000;
        EXPECT_EQ(audience.refusal(favour), "") << plea;
        EXPECT_NE(audience.plea(favour).find(plea), std::string::npos) << audience.plea(favour);
        EXPECT_NE(audience.reply(favour).words.find(reply), std::string::npos) << reply;
        return audience.conclude(favour);
    };
    auto has = [](const std::string& text, const std::string& part) {
        EXPECT_NE(text.find(part), std::string::npos) << text;
    };

    audience.power = enemy;
    const int level = others.level();
    has(ask(A::GiveTitle, "勤政爱民", "德才兼备"), "但君臣友好度降低了“51”。");
    EXPECT_EQ(others.level(), level - 1);
    EXPECT_TRUE(we.isLeagueWithInfluence(enemy)) << "he keeps the peace";

    Army& army = bringArmy();
    has(ask(A::LendTroops, "盗贼四起", "代朕出征"), "天子赋予我方十万兵力");
    EXPECT_EQ(army.ArmyCount.text(), "51000,0,31000,21000,0");
    EXPECT_EQ(seat.NormalSoldier, 50000);
    EXPECT_EQ(we.Money, 700000);
    seat.NormalSoldier = 150000, we.Money = 200000;
    army.ArmyCount = ArmySlots<int>("1000,0,1000,1000,0");
    EXPECT_EQ(audience.refusal(A::LendTroops), "");
    EXPECT_NE(audience.plea(A::LendTroops).find("用库金20万两"), std::string::npos) << "all that there is";
    audience.conclude(A::LendTroops);
    EXPECT_EQ(we.Money, 0);
    army.setArmyDismiss();

    stand(50);
    Hero& traitor = person("男", 30, identity::Free);
    traitor.Position = others.getCityList()[0]->CityID, traitor.dealData();
    audience.person = traitor.HeroID;
    has(ask(A::Arrest, "密谋造反", "谋反之心"), "“31”");
    EXPECT_EQ(traitor.IdentityID, identity::Captive);
    EXPECT_EQ(traitor.Position, seat.CityID);

    Hero& daughter = *audience.people(A::Marry).at(0);
    audience.person = daughter.HeroID;
    has(ask(A::Marry, "正值婚嫁之年", "天生丽质"), "提高了“81”");
    EXPECT_TRUE(story().getHeroMarry(emperor.HeroID, daughter.HeroID));
    EXPECT_EQ(daughter.isShow, 0);

    Hero& official = person("男", 30, identity::Official, we.InfluenceID);
    audience.person = official.HeroID;
    has(ask(A::Honour, "忠君报国", "的功绩"), "属性提升了，但君臣友好度降低了“41”。");
    EXPECT_GE(official.getHeroTotal(), 212);
    EXPECT_GE(official.Credit, 2000);

    // Everybody around the victim answers the edict, but his friends.
    stand(50);
    audience.power = InfluenceId("C3");
    const std::string war = ask(A::DeclareWar, "奢靡无度", "无道");
    has(war, "檄文已经送出。");
    EXPECT_TRUE(we.isLeagueWithInfluence(enemy));
    EXPECT_FALSE(we.isEnemyWithInfluence(audience.power)) << "he has only written it";
    const auto attacked = [&] {
        int armies = 0;
        for (Army& one : story().tArmy)
            if (const City* target = getCity(one.AttackCity)) armies += target->InfluenceID == audience.power;
        return armies;
    };
    EXPECT_EQ(war.find("无人响应") == std::string::npos, attacked() > 0) << war;

    stand(50);
    audience.place = audience.places(A::Move).at(0)->CityID;
    has(ask(A::Move, "四战之地", "早有安排"), "天子已迁都");
    EXPECT_EQ(emperor.Position, audience.place);
}

TEST_F(AudienceTest, heCanRuleAgain) {
    for (Army* army : story().getCityFightArmyList(seat.CityID)) army->setArmyDismiss();
    we.Money = 1'000'001, we.Food = 4'000'000;
    const Hero& overseer = person("男", 30, identity::Official, we.InfluenceID);
    const auto served = story().getOfficalListWithoutLeader(we.InfluenceID);
    const auto stayed =
        std::count_if(served.begin(), served.end(), [&](Hero* one) { return one->Position == seat.CityID; });
    Hero& captive = person("男", 30, identity::Captive, others.InfluenceID);
    emperor.FamilyName = "刘";
    Hero& wife = person("女", 30, identity::Official, we.InfluenceID);
    story().addHeroMarry(ruler.HeroID, wife.HeroID);
    Hero& son = person("男", 20, identity::Official, we.InfluenceID);
    son.ParentID = ruler.HeroID, son.dealData();
    City& refuge = *audience.places(A::Restore).at(0);
    audience.place = refuge.CityID;
    const int people = refuge.People;
    file(Reclamation{{seat.CityID}, 300}, 30);
    file(Overseer{Errand::of(overseer), refuge.AreaID, 30}, 30);
    EXPECT_TRUE(audience.conclude(A::Restore)
                    .ends_with("，中止" + seat.Name + "组织垦荒、监督" + nameOf(refuge.AreaID) +
                               "的官营产业，所费尽失，净付金40万两、粮100万石。"))
        << "the overseer stays there";
    const Influence& dynasty = *seat.getInfluence();
    EXPECT_EQ(dynasty.InfluenceName, "汉朝");
    EXPECT_EQ(dynasty.FlagName, "汉");
    EXPECT_EQ(dynasty.LeaderID, emperor.HeroID);
    EXPECT_EQ(dynasty.Money, 500'000);
    EXPECT_EQ(we.Money, 600'001);
    EXPECT_EQ(we.Food, 3'000'000);
    EXPECT_EQ(ruler.Position, refuge.CityID);
    EXPECT_EQ(captive.Position, refuge.CityID);
    EXPECT_EQ(wife.Position, refuge.CityID);
    EXPECT_EQ(wife.InfluenceID, we.InfluenceID) << "his wives go with him";
    EXPECT_EQ(son.InfluenceID, we.InfluenceID) << "and his children";
    EXPECT_EQ(son.Position, refuge.CityID);
    EXPECT_GT(refuge.People, people);
    EXPECT_EQ(std::int64_t(story().getOfficalListWithoutLeader(dynasty.InfluenceID).size()), stayed);
    EXPECT_NE(A::refusalAt(seat), "");
}

TEST_F(AudienceTest, whoDeposesHimStandsAlone) {
    for (Influence* power : story().getInfluenceList()) power->InfluenceName = "同名";
    Influence& corps = *getInfluence(InfluenceId("C6"));
    corps.setCorps(we), corps.InfluenceName = "我军", we.setInfluenceFriendly(corps, 90);
    const std::string report = audience.conclude(A::Depose);
    EXPECT_EQ(report.find("我军"), report.npos) << "our own corps stays with us";
    EXPECT_TRUE(we.isCorpsByForInfluence(corps.InfluenceID) && we.getLeagueFriendly(corps.InfluenceID) == 90);
    EXPECT_EQ(report.find("陛下，已处决" + emperor.getFullName() + "，但激起同名"), 0u) << report;
    EXPECT_EQ(emperor.HealthyID, health::Dead);
    EXPECT_EQ(we.StyleID, rank::King);
    for (Influence* power : story().getInfluenceList_Other(we.InfluenceID)) {
        if (power == &corps) continue;
        EXPECT_TRUE(we.isEnemyWithInfluence(power->InfluenceID));
        EXPECT_TRUE(corps.isEnemyWithInfluence(power->InfluenceID));
        for (Influence* friendly : story().getInfluenceList_Other(we.InfluenceID))
            EXPECT_TRUE(friendly == power || friendly == &corps ||
                        power->isLeagueWithInfluence(friendly->InfluenceID));
    }
}
