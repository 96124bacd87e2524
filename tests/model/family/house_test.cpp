#include "PalaceTest.h"
#include "data/codes/Places.h"
#include "model/family/AbdicationOrder.h"
#include "model/family/AmnestyOrder.h"
#include "model/family/EveningOrder.h"
#include "model/family/KingshipOrder.h"
#include "model/family/Marriage.h"
#include "model/family/MatchOrder.h"
#include "model/family/StateNameOrder.h"
#include "model/family/ServiceOrder.h"
#include "model/family/VisitOrder.h"
#include "model/family/WeddingOrder.h"
#include "model/goods/Item.h"
#include "model/army/Army.h"
#include "model/orders/EmployOrder.h"
#include "model/orders/GovernorOrder.h"
#include "model/world/ReportKinds.h"
#include <algorithm>

TEST_F(PalaceTest, aBrideFollowsHerHusbandAndNobodyElseMay) {
    Hero &woman = person("女", 20, identity::Official, others.InfluenceID),
         &man = person("男", 30, identity::Official, we.InfluenceID);
    woman.Position = others.getCityList()[0]->CityID, woman.Credit = 700, woman.dealData();
    getCity(woman.Position)->setLeader(woman.HeroID);
    Hero& child = person("女", 17, identity::Free);
    EXPECT_FALSE(wed(man, child)) << "she is seventeen";
    EXPECT_FALSE(wed(man, *others.Leader()));
    woman.ParentID = man.ParentID = ruler.HeroID;
    EXPECT_FALSE(wed(man, woman)) << "they are brother and sister";
    woman.ParentID.clear(), man.ParentID.clear();
    const CityId governed = woman.Position;
    ASSERT_TRUE(wed(man, woman));
    EXPECT_FALSE(getCity(governed)->LeaderID == woman.HeroID);
    EXPECT_EQ(woman.InfluenceID, we.InfluenceID);
    EXPECT_EQ(woman.Position, man.Position);
    EXPECT_EQ(woman.IdentityID, identity::Official);
    EXPECT_EQ(woman.Credit, 700);
    for (Hero* one : {&man, &woman})
        EXPECT_FALSE(story().getHeroHistory(one->HeroID).history.empty()) << one->getFullName();
}

TEST_F(PalaceTest, anOfficialsDaughterIsAConsortOnlyToARuler) {
    Hero &father = person("男", 50, identity::Official, we.InfluenceID),
         &son = person("男", 20, identity::Official, we.InfluenceID);
    son.ParentID = ruler.HeroID, son.dealData();
    for (Hero* husband : {&ruler, &son}) {
        we.getWifeByOffical(father, *husband, seat);
        const Hero& bride = *story().getHeroWife(husband->HeroID).back();
        EXPECT_EQ(bride.IdentityID, husband == &ruler ? identity::Consort : identity::Official);
        EXPECT_EQ(bride.InfluenceID, we.InfluenceID);
    }
    const std::string cousin = father.getFamilyBrother().Introduction;
    EXPECT_EQ(cousin.find("，人"), cousin.npos) << "nobody knows where they were born: " << cousin;
}

TEST_F(PalaceTest, herAnswerHangsOnHisNameAndTheirTempers) {
    auto order = WeddingOrder::proposal(seat);
    EXPECT_NE(order.carryOut().done, true) << "nobody is asked";
    Hero& woman = person("女", 20, identity::Free);
    order.bride = woman.HeroID;
    ruler.AmbitionID = AmbitionId("A5"), woman.AmbitionID = AmbitionId("A1");
    ruler.Control = ruler.Power = ruler.Intelligence = ruler.Knowledge = 100;
    we.Famous = 1000, we.StyleID = RankId("S9");
    EXPECT_EQ(order.score(), -260);
    EXPECT_TRUE(order.carryOut().done);
    EXPECT_EQ(ruler.isAction, 0) << "she said no";
    EXPECT_NE(order.scene.text.find("志向"), std::string::npos) << order.scene.text;
    EXPECT_EQ(order.scene.changes.back().text, "261");
    we.StyleID = rank::Emperor;
    EXPECT_EQ(order.score(), 510);
    Hero& late = person("女", 50, identity::Consort, we.InfluenceID);
    story().addHeroMarry(ruler.HeroID, late.HeroID);
    late.setDeath();
    EXPECT_EQ(order.sacrifice(), "");
    woman.setOffical(we.InfluenceID, seat.CityID);
    seat.setLeader(woman.HeroID);
    woman.OfficalID = OfficeId("O1"), woman.dealData();
    EXPECT_NE(order.sacrifice().find("仍任原职"), std::string::npos) << order.sacrifice();
    we.CultureID = culture::Nomad;
    EXPECT_TRUE(order.carryOut().done);
    EXPECT_EQ(order.scene.text.find("宫中"), std::string::npos) << "he lives in a tent";
    EXPECT_EQ(order.scene.changes.back().text, "1人") << "the dead don't count";
    EXPECT_TRUE(story().getHeroMarry(ruler.HeroID, woman.HeroID));
    EXPECT_EQ(woman.IdentityID, identity::Consort);
    EXPECT_EQ(ruler.isAction, 1);
    EXPECT_NE(order.refusal(), "");
    EXPECT_EQ(woman.OfficalID, "O1");
    EXPECT_EQ(seat.LeaderID, woman.HeroID);
}

TEST_F(PalaceTest, heGivesHisMenWives) {
    auto order = MatchOrder::proposal(seat);
    EXPECT_EQ(order.refusal(), "请选择男方！");
    Hero& man = person("男", 30, identity::Official, we.InfluenceID);
    order.groom = man.HeroID;
    Hero &captive = person("女", 25, identity::Captive, others.InfluenceID),
         &foreign = person("女", 25, identity::Official, others.InfluenceID);
    Hero &jailed = person("男", 30, identity::Captive, we.InfluenceID),
         &princess = person("女", 25, identity::Captive, we.InfluenceID);
    princess.ParentID = ruler.HeroID;
    for (City* prison : {others.getCityList()[0], &seat}) { // of captives he disposes who holds them
        jailed.Position = princess.Position = prison->CityID, jailed.dealData(), princess.dealData();
        const auto men = order.grooms(seat),
                   brides = story().getInfluenceSinglePrincess2(we.InfluenceID, we.LeaderID);
        EXPECT_EQ(std::count(men.begin(), men.end(), &jailed), prison == &seat);
        EXPECT_EQ(std::count(brides.begin(), brides.end(), &princess), prison == &seat);
    }
    jailed.clearOffical2(), princess.clearOffical2();
    captive.Friendly = man.Friendly;
    foreign.Position = others.getCityList()[0]->CityID;
    captive.dealData(), foreign.dealData();
    const auto women = order.brides();
    ASSERT_FALSE(women.empty());
    EXPECT_EQ(women.front(), &captive) << "who is nearest to him stands first";
    EXPECT_EQ(std::count(women.begin(), women.end(), &foreign), 0);
    EXPECT_EQ(order.refusal(), "请选择女方！");
    order.bride = captive.HeroID;
    man.Control = 148;
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_EQ(man.Control, 150);
    EXPECT_GE(man.Credit, 1000);
    EXPECT_EQ(captive.InfluenceID, we.InfluenceID);
    EXPECT_NE(captive.IdentityID, identity::Captive);
    EXPECT_EQ(ruler.isAction, 0) << "he can go on";
    EXPECT_NE(order.refusal(), "") << "he has a wife now";
}

TEST_F(PalaceTest, anEveningTeachesAndMayBringAChild) {
    auto order = EveningOrder::proposal(seat);
    EXPECT_NE(order.refusal(), "");
    Hero& wife = person("女", 20, identity::Consort, we.InfluenceID);
    story().addHeroMarry(ruler.HeroID, wife.HeroID);
    order.consort = wife.HeroID;
    auto& births = GlobalConstant::world->reports<ChildNaming>();
    const auto evenings = [&](int count) {
        for (int i = 0; i < count; ++i) {
            ruler.isAction = 0;
            EXPECT_TRUE(order.carryOut().done);
        }
        return births.size();
    };
    EXPECT_EQ(evenings(200), 3u) << "a fourth child she doesn't get";
    Hero& elder = person("女", 46, identity::Consort, we.InfluenceID);
    story().addHeroMarry(ruler.HeroID, elder.HeroID);
    order.consort = elder.HeroID;
    EXPECT_EQ(evenings(50), 3u);
}

TEST_F(PalaceTest, aVisitBringsLikeMindsTogether) {
    Hero& host = person("男", 30, identity::Free);
    auto visit = [&](int fame, int his, int theirs, int apart, const char* alike) {
        ruler.isAction = 0;
        we.Famous = fame;
        ruler.Control = his, ruler.Power = ruler.Intelligence = ruler.Knowledge = 1;
        host.Control = theirs, host.Power = host.Intelligence = host.Knowledge = 1;
        host.Friendly = ruler.Friendly + apart;
        const std::string traits = alike;
        auto code = [&](char trait, const std::string& own) {
            return traits.find(trait) != std::string::npos ? own : std::string(1, trait) + "9";
        };
        host.AmbitionID = AmbitionId(code('A', ruler.AmbitionID.text()));
        host.PersonalityID = PersonalityId(code('P', ruler.PersonalityID.text()));
        host.QualityID = QualityId(code('Q', ruler.QualityID.text()));
        VisitOrder order{seat.CityID, host.HeroID};
        EXPECT_TRUE(order.carryOut().done);
        return std::pair(VisitOrder::distance(ruler, host), order.scene.text);
    };
    const std::string name = "（" + host.getFullName() + "感觉";
    EXPECT_EQ(visit(500, 97, 117, 200, "AQ"), std::pair(155, name + "相见恨晚）")); // 180 x 0.25
    EXPECT_EQ(visit(303, 94, 97, 200, "P"), std::pair(192, name + "相见恨晚）"));   // 100 x 0.07, rounded up
    EXPECT_EQ(visit(303, 94, 97, -12, "APQ"), std::pair(0, name + "相见恨晚）"));
    EXPECT_EQ(visit(303, 94, 97, 200, ""), std::pair(200, name + "话不投机）"));
    EXPECT_EQ(visit(303, 94, 97, 9, "APQ"),
              std::pair(9, std::string("君与吾惺惺相惜，若有所求，不妨直说。")));
    EXPECT_EQ(visit(303, 94, 97, 4, "APQ").second, "大人视吾如手足，他日若受邀请，必举家来投，义无返顾！");
    ruler.ParentID = host.ParentID = HeroId("H9999");
    EXPECT_EQ(visit(303, 94, 97, 200, "APQ"), std::pair(200, std::string("兄长，若有所求，他日不妨直说。")));
    ruler.ParentID.clear(), host.ParentID.clear();
}

TEST_F(PalaceTest, aChildServesAtNineAndInherits) {
    Hero &son = person("男", 8, identity::Free),
         &teacher = person("男", 50, identity::Official, we.InfluenceID);
    son.ParentID = ruler.HeroID, son.TuJi = 1, son.Control = 145;
    son.dealData();
    auto order = ServiceOrder::proposal(seat);
    EXPECT_FALSE(order.child) << "he is eight";
    son.BirthRound -= 1;
    order = ServiceOrder::proposal(seat);
    ASSERT_EQ(order.child, son.HeroID);
    teacher.Control = 150, teacher.Power = 1, teacher.RenDe = teacher.GongXin = teacher.ShuiKe = 1;
    order.teacher = teacher.HeroID;
    const int power = son.Power;
    teacher.setSlave();
    EXPECT_NE(order.refusal(), "") << "nobody learns in a prison";
    teacher.IdentityID = identity::Official, teacher.isAction = 0, teacher.dealData();
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_EQ(son.Control, 150);
    EXPECT_EQ(son.Power, power + 1);
    EXPECT_EQ(son.TuJi, 0) << "he has forgotten it";
    EXPECT_EQ(son.IdentityID, identity::Official);
    EXPECT_EQ(teacher.isAction, 1);
    EXPECT_EQ(ruler.isAction, 0);

    City& land = *we.getCityList(PlaceKind::SettledPlace).back();
    for (Army* army : land.getCityArmyList()) army->setArmyDismiss();
    ASSERT_TRUE(we.addInfluenceCorps(son, {&land}, 0, 1000, {}));
    we.StyleID = rank::Duke;
    auto farewell = AbdicationOrder::proposal(seat);
    farewell.heir = teacher.HeroID;
    EXPECT_EQ(farewell.refusal(), "请选择继任！") << "a duke is followed by his son";
    Hero &child = person("男", 5, identity::Free), &unborn = person("男", -2, identity::Free);
    child.ParentID = unborn.ParentID = ruler.HeroID, child.dealData(), unborn.dealData();
    EXPECT_TRUE(std::ranges::count(AbdicationOrder::heirs(seat), &child)) << "a throne has no age";
    EXPECT_FALSE(std::ranges::count(AbdicationOrder::heirs(seat), &unborn));
    farewell.heir = son.HeroID;
    ASSERT_TRUE(farewell.carryOut().done);
    EXPECT_EQ(we.LeaderID, son.HeroID);
    EXPECT_EQ(land.InfluenceID, we.InfluenceID) << "his corps comes home with him";
    EXPECT_EQ(ruler.IdentityID, identity::Free);
    EXPECT_FALSE(ruler.InfluenceID);
    EXPECT_EQ(ruler.AmbitionID, ambition::None) << "no band of robbers gets him for its leader";
    EXPECT_GT(seat.getAdvisePrisonerSuccessful(&ruler, &teacher), 0) << "and nobody for an official";
    EXPECT_FALSE(std::ranges::count(EmployOrder::offered(seat), &ruler)) << "nor is he offered to anybody";
    EXPECT_FALSE(std::ranges::count(story().getHeroRecommend(seat.CityID), &ruler));
    EXPECT_TRUE(HeroExtra(ruler.ExtraContent.text()).retired);
    EXPECT_TRUE(story()
                    .getHeroHistory(ruler.HeroID)
                    .history.back()
                    .content.starts_with("传位于" + son.getFullName()));
}

TEST_F(PalaceTest, anAmnestyDoesWhatItAnnounces) {
    for (Hero* captive : we.getAllPrisoner()) captive->clearOffical2();
    City& town = *we.getCityList()[1];
    seat.People = 5'990'000, seat.NormalSoldier = 50'000;
    AmnestyOrder order{seat.CityID};
    EXPECT_EQ(order.carryOut().words, "陛下，请选择大赦天下的执行内容。");
    order.dismissReserves = 1;
    EXPECT_EQ(order.effects().lostReserves, 40'000);
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_EQ(seat.People, City::MAX_PEOPLE);
    EXPECT_EQ(seat.NormalSoldier, 0);
    EXPECT_EQ(ruler.isAction, 1);

    // Granaries that hold no more than is eaten in 400 days leave him his time.
    ruler.isAction = 0;
    order = {seat.CityID, 0, 0, 0, 1};
    we.UseFoodPerDay = 1000, we.Food = 400'000;
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_EQ(ruler.isAction, 0);
    for (City* place : we.getCityList()) place->People = 10'000, place->dealData();
    we.Food = 400'000 + int(20'000 * we.getCityList().size());
    EXPECT_NEAR(order.effects().growth, 0.2, 1e-9);
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_EQ(town.People, 12'000);
    EXPECT_EQ(we.Food, 400'000);

    ruler.isAction = 0;
    order = {seat.CityID, 0, 1, 1, 0};
    town.ArmyCount = 12'000, town.dealData();
    Hero &captive = person("男", 30, identity::Captive, others.InfluenceID),
         &stray = person("男", 30, identity::Captive),
         &wife = person("女", 30, identity::Captive, others.InfluenceID);
    story().addHeroMarry(others.LeaderID, wife.HeroID);
    EXPECT_EQ(order.effects().prisoners, 3);
    EXPECT_EQ(order.effects().homeless, 1);
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_EQ(town.ArmyCount, 10'000);
    EXPECT_EQ(captive.IdentityID, identity::Official);
    EXPECT_EQ(captive.getPosition()->InfluenceID, others.InfluenceID);
    EXPECT_EQ(stray.IdentityID, identity::Free);
    EXPECT_EQ(wife.IdentityID, identity::Consort);
    EXPECT_EQ(wife.Position, others.getCapital()->CityID);
}

TEST_F(PalaceTest, kingsNeedTheTreasureOfTheirSeat) {
    KingshipOrder order{seat.CityID};
    EXPECT_TRUE(order.conditions().empty()) << "no kings have sat here";
    City& old = *getCity(CityId("C2")); // the seat of Wu
    ruler.Position = old.CityID, ruler.dealData();
    order.city = old.CityID;
    auto met = [&] {
        std::string all;
        for (auto& one : order.conditions()) all += one.met ? '+' : '-';
        return all;
    };
    EXPECT_EQ(met().substr(0, 3), "--+");
    Item treasure;
    treasure.ItemID = ItemId("TS01"), treasure.Name = "吴王剑", treasure.InfluenceID = we.InfluenceID;
    story().changed(story().tItem.add(treasure.ItemID, std::make_unique<Item>(treasure)));
    we.Famous = 1001;
    seat.LookID = LookId("L1"), seat.LevelID = LevelId("L7"), seat.dealData();
    EXPECT_EQ(met(), "++++");
    Influence& rival = *getInfluence(InfluenceId("C2"));
    for (Influence& power : story().tInfluence) power.InfluenceName = power.InfluenceID.text();
    rival.InfluenceName = "吴";
    EXPECT_EQ(we.getInfluenceNameToKing2(old), "后吴") << "no two living powers bear one name";
    rival.InfluenceName = "越";
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_EQ(we.InfluenceName, "吴国");
    EXPECT_EQ(we.StyleID, rank::King);
    EXPECT_NE(order.refusal(), "");
}

TEST_F(PalaceTest, aFlagHasRoomForOneLetterOfTheStatesName) {
    for (auto [name, flag] : {std::pair("后唐", "唐"), {"楚", "楚"}}) {
        ASSERT_TRUE((StateNameOrder{we.InfluenceID, name}.carryOut().done));
        EXPECT_EQ(we.FlagName, flag);
    }
    EXPECT_FALSE((StateNameOrder{we.InfluenceID, "", "国"}.carryOut().done)) << "an ending is no name";
}

/// The empire of the Tang, as large as its story wants it.
TEST(Khagan, isHailedOnceByWhoeverIsMerciful) {
    RunningGame game(sampleGame({280, 600, 0, 2}), InfluenceId("C1"));
    Influence &we = *getInfluence(InfluenceId("C1")), &other = *getInfluence(InfluenceId("C2"));
    we.StyleID = rank::Emperor;
    for (City* place : we.getCityList())
        place->LookID = LookId("L1"), place->People = 900'000, place->AreaID = AreaId("A4"),
        place->dealData();
    int foreigners = 0;
    for (Hero* official : we.getOffical())
        if (++foreigners <= 31) official->CultureID = culture::Nomad;
    AmnestyOrder order{we.Leader()->Position, 1};
    auto& notices = GlobalConstant::world->reports<Notice>();
    auto proclaim = [&] {
        notices.clear();
        we.Leader()->isAction = 0;
        EXPECT_TRUE(order.carryOut().done);
        return notices.size();
    };
    EXPECT_EQ(proclaim(), 1u) << "another story";
    story().config().ID = "E00016";
    const auto cities = we.getCityList(PlaceKind::AnyCity);
    ASSERT_GT(cities.size(), 120u);
    for (std::size_t i = 120; i < cities.size(); ++i) cities[i]->LookID = look::Town, cities[i]->dealData();
    EXPECT_EQ(proclaim(), 1u) << "120 cities are too few";
    cities[120]->LookID = look::HarbourCity, cities[120]->dealData();
    ASSERT_EQ(proclaim(), 2u) << "121";
    EXPECT_EQ(notices.back().type, notice::HeavenlyKhagan);
    EXPECT_TRUE(we.isAttachedWithInfluence(other.InfluenceID));
    EXPECT_EQ(getCity(CityId("C72"))->Name, "饶乐都督府");
    EXPECT_EQ(we.Leader()->getPosition()->AreaID, AreaId("A1"));
    EXPECT_EQ(proclaim(), 1u);
}
