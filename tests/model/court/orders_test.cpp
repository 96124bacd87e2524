#include "CourtTest.h"
#include "model/court/CourtActions.h"
#include "model/court/CourtOrder.h"
#include "model/goods/Speciality.h"

struct CourtOrders : HeldCourt {
    CourtOrder order(int number, int money = 0, int term = 0, int choice = 0) {
        CourtOrder order;
        order.number = number, order.official = official.HeroID, order.place = place.CityID;
        order.money = money, order.term = term, order.choice = choice;
        return order;
    }
    void abilities(int control, int might, int wits, int knowledge) {
        official.Control = control, official.Power = might, official.Intelligence = wits,
        official.Knowledge = knowledge;
    }
};

TEST_F(CourtOrders, skillMoneyAndTimeDecideWhatAnOrderBrings) {
    for (Speciality* good : place.getCitySpeciality()) good->Buy = 150; // two goods
    place.Area = 30000, place.NongGeng = 300, place.XuMu = 200;
    place.WuQi = 300, place.JunShi = 200, place.JianZhu = 100;
    abilities(80, 70, 80, 70);
    auto gain = [&](int number, int money, int term, int choice = 0) {
        return order(number, money, term, choice).gain();
    };
    EXPECT_EQ(gain(2, 0, 2, 1), 211453);
    EXPECT_EQ(gain(2, 0, 0, 0), 63048);
    EXPECT_EQ(gain(2, 0, 4, 2), 728479);
    EXPECT_EQ(gain(3, 10000, 4), 5619);
    EXPECT_EQ(gain(3, 10000, 0), 4782);
    EXPECT_EQ(gain(3, 0, 4), 0);
    official.ShenGong = 1;
    EXPECT_EQ(gain(2, 0, 2, 1), 167400);
    EXPECT_EQ(gain(3, 10000, 4), 6471);
    official.Knowledge = 60;
    EXPECT_EQ(gain(6, 10000, 2), 0.054);
    official.ShenGong = 0;
    EXPECT_EQ(gain(6, 10000, 2), 0.044);
    for (Speciality* good : place.getCitySpeciality()) good->Buy = good->Sell = 10000, good->Capacity = 90000;
    EXPECT_EQ(order(6, 10000, 2).expected(), "9.4%") << "a tenth more of the selling price";
    EXPECT_EQ(gain(4, 10000, 2), 2170);
    EXPECT_EQ(gain(4, 10000, 4), 2437);
    official.TanSuo = official.TianJi = 1;
    EXPECT_EQ(gain(4, 10000, 2), 2509);
    EXPECT_EQ(gain(7, 30000, 0, 0), 7);
    EXPECT_EQ(order(7, 30000, 0, 2).expected(), "90天后武器、军事和建筑增加12");
}

TEST_F(CourtOrders, whatWasOrderedComesTrueAndIsTold) {
    place.Area = 1000, place.People = 5000, place.NongGeng = 995, place.XuMu = 200;
    auto give = [&](int number, int term = 0) {
        official.isAction = 0;
        const CourtOrder given = order(number, 100000, term);
        const int purse = power.Money, store = cut(place.getExtraContent(City::money));
        const Outcome outcome = given.carryOut();
        EXPECT_TRUE(outcome.done) << number << outcome.words;
        EXPECT_EQ(power.Money, purse - given.price());
        EXPECT_EQ(cut(place.getExtraContent(City::money)), store + given.price());
        EXPECT_TRUE(official.isAction);
        official.isAction = 0;
        EXPECT_NE(given.refusal(), "") << "one of a kind at a time";
        return given;
    };
    const int land = cut(give(3).gain());
    Speciality& good = *place.getCitySpeciality().front();
    good.Capacity = good.Buy = good.Sell = 100;
    const double rise = give(6).gain();
    const int learned = cut(give(7).gain());
    give(2);
    place.Area = 1000000;
    const int people = cut(give(4).gain());
    place.Area = 1000;
    pass(10);
    EXPECT_EQ(place.Area, 1000 + land);
    EXPECT_EQ(place.People, 5000 + people);
    EXPECT_EQ(good.Buy, std::min(111, cut(std::ceil(100 * (1 + rise)))));
    EXPECT_EQ(good.Sell, std::min(120, cut(std::ceil(100 * (1.1 + rise)))));
    EXPECT_EQ(running<Boost>(place.CityID).size(), 1u) << "still there when the ten days bring their goods";
    pass(1);
    EXPECT_TRUE(running<Boost>(place.CityID).empty());
    pass(79);
    EXPECT_EQ(place.NongGeng, 999);
    EXPECT_EQ(place.XuMu, 200 + learned);
    EXPECT_EQ(told().size(), 4u);
    EXPECT_EQ(told().back(), place.Name + "完成育民兴教。农耕和畜牧各增加" + std::to_string(learned) + "。");

    official.isAction = 0, place.Area = 1000;
    ASSERT_TRUE(order(3, 1000).carryOut().done);
    ::file(Boost{place.CityID, 0.1}, 31);
    place.InfluenceID = InfluenceId("C2"), place.dealData();
    pass(10);
    EXPECT_EQ(place.Area, 1000) << "a lost place gains nothing";
    EXPECT_EQ(running<Boost>(place.CityID).size(), 1u) << "its workshops go on for their new lord";
    EXPECT_TRUE(says("组织垦荒中止"));
}

TEST_F(CourtOrders, aSpyLiftsTheFogAndAnArmyIsDrilled) {
    EXPECT_EQ(order(9).refusal(), order(9).kind().noOfficial);
    official.FuBing = official.TanSuo = 1;
    story().config().ShowMask = 1;
    game.world->layFog();
    CourtOrder spy = CourtOrder::proposal(9);
    ASSERT_EQ(spy.refusal(), "");
    City& target = *getCity(spy.place);
    target.nX = seat.nX + 250, target.nY = seat.nY, target.LookID = seat.LookID;
    EXPECT_EQ(spy.days(), 3);
    official.ShenSu = 1;
    EXPECT_EQ(spy.days(), 2);
    ASSERT_TRUE(spy.carryOut().done);
    pass(2);
    EXPECT_EQ(told(), std::vector<std::string>{"刺探敌情：前往" + target.Name + "的刺探敌情已完成。"});
    EXPECT_EQ(std::ranges::count(spy.places(), &target), 0) << "there is nothing left to see";

    Army& troops = army("C1", 3000);
    troops.LieutenantID = other.HeroID, troops.Experience = 99990, troops.dealData();
    abilities(90, 70, 1, 1);
    other.isAction = 1; // he can't lead it, but his army is there
    official.isAction = 0;
    CourtOrder drill = order(10, 990000, 0, 2);
    drill.place.clear(), drill.army = troops.ArmyID;
    EXPECT_EQ(drill.gain(), 28);
    ASSERT_TRUE(drill.carryOut().done);
    pass(30);
    EXPECT_EQ(other.QiBing, 28);
    EXPECT_EQ(troops.Leader()->BuBing, 28);
    EXPECT_EQ(told().back(), "训练部队：" + troops.Name + "完成部队训练。部队官员骑兵和步兵经验增加28。");
}

TEST_F(CourtOrders, goodsCoverWhatAPlaceLacksAsFarAsTheyReach) {
    place.LookID = look::City2, place.LevelID = level::Three, place.dealData();
    place.ExtraContent.need.reset();
    EXPECT_TRUE(order(8).choices().empty());
    EXPECT_FALSE(place.ExtraContent.need) << "a look gives no city a list";
    place.ExtraContent.need = {{"木材", 0}, {"玉器", 120}, {"丝绸", 30}};
    for (City* city : power.getCityList())
        for (Speciality* good : city->getCitySpeciality()) good->Name = "瓷器", good->dealData();
    Speciality& stock = *place.getCitySpeciality().front();
    stock.Name = "玉器", stock.Count = 80, stock.dealData();
    EXPECT_EQ(order(8).choices(), (std::vector<std::string>{"玉器（缺：120）", "丝绸（缺：30）"}));
    EXPECT_EQ(order(8).carryOut().words, "陛下，已向" + place.Name + "调配物资“玉器”80份。");
    EXPECT_EQ(stock.Count, 0);
    EXPECT_EQ((*place.ExtraContent.need)[1].count, 40);
    official.isAction = 0;
    EXPECT_NE(order(8, 0, 0, 1).carryOut().words.find("丝绸"), std::string::npos) << "there is none";
    EXPECT_TRUE(official.isAction);
    place.LookID = look::Port, place.dealData();
    EXPECT_TRUE(order(8).choices().empty()) << "it rises without";
}

TEST_F(CourtOrders, aBoyLearnsWhatHisTeacherKnows) {
    Hero& boy = man(seat);
    boy.HealthyID = health::Child, boy.Sex = "男", boy.ParentID = governor.HeroID, boy.ChongFeng = 1;
    boy.dealData();
    official.AmbitionID = ambition::Quiet, official.ChongFeng = official.FeiShe = 1;
    CourtOrder lesson = order(5, 0, 0, 1);
    lesson.place.clear(), lesson.child = boy.HeroID;
    EXPECT_EQ(lesson.carryOut().words, "此人不擅长这一科，孩子学不到东西。");
    EXPECT_FALSE(official.isAction);
    lesson.choice = 3;
    EXPECT_NE(lesson.carryOut().words.find("习得技能"), std::string::npos);
    EXPECT_EQ(boy.FeiShe, 1);
    EXPECT_LE(std::abs(boy.Power - 80), 2);
}

/// A second governor attends, so that there is a choice.
struct CourtProposals : CourtOrders {
    City& town = *getCity(CityId("C4"));
    CourtProposals() {
        town.InfluenceID = power.InfluenceID, town.dealData();
        Meeting::held()->attendees.push_back(man(town, true).HeroID);
        for (City* city : {&place, &town})
            for (Speciality* good : city->getCitySpeciality())
                good->Capacity = 100, good->Buy = 80, good->Sell = 90, good->Count = 0, good->dealData();
    }
    void exhaust(const City& city) { ///< its stores are full, its prices at their limits
        for (Speciality* good : city.getCitySpeciality())
            good->Buy = 111, good->Sell = 150, good->Count = City::MAX_SPECIALITY, good->dealData();
    }
};

TEST_F(CourtProposals, goWhereSomethingCanStillBeGained) {
    for (City* city : CourtOrder::proposal(2).places())
        if (city != &town) exhaust(*city);
    CourtOrder best = CourtOrder::proposal(6);
    EXPECT_EQ(best.place, town.CityID);
    EXPECT_LE(best.money, 10000) << "a million would bring hardly more";
    EXPECT_GT(best.merit(true).value, 0);
    best.place = place.CityID;
    EXPECT_EQ(best.merit(true).value, 0);
    EXPECT_NE(best.advice().find("已到上限"), std::string::npos);
    // The report tells the rise that came.
    const int sum = town.getCitySpeciality().front()->Buy + town.getCitySpeciality().front()->Sell;
    CourtOrder refine = order(6, 10000);
    refine.place = town.CityID;
    const std::string promised = refine.expected();
    ASSERT_TRUE(refine.carryOut().done);
    official.isAction = 0;
    EXPECT_FALSE(order(6, 10000).carryOut().done) << "it would bring nothing";
    place.getCitySpeciality().front()->Sell = 90;
    ASSERT_TRUE(order(6, 10000).carryOut().done);
    exhaust(place);
    pass(10);
    const Speciality& good = *town.getCitySpeciality().front();
    EXPECT_EQ(inPercent(double(good.Buy + good.Sell) / sum - 1), promised);
    EXPECT_TRUE(says(town.Name + "改进商品，当地价格提高" + promised)) << testing::PrintToString(told());
    EXPECT_TRUE(says(place.Name + "改进商品，当地价格已到上限"));
}

TEST_F(CourtProposals, hastenOnlyWhatIsWorthItsPrice) {
    auto priced = [](int price) {
        for (City* city : CourtOrder::proposal(2).places())
            for (Speciality* good : city->getCitySpeciality()) good->Buy = price, good->Capacity = 1;
    };
    priced(1000000);
    EXPECT_FALSE(CourtOrder::proposal(2).place) << "dear goods cost more than comes of them";
    priced(1);
    for (Speciality* good : place.getCitySpeciality()) good->Count = City::MAX_SPECIALITY;
    EXPECT_FALSE(CourtOrder::proposal(2).place) << "nobody lacks anything";
    seat.LookID = look::City2, seat.LevelID = level::Three, seat.dealData();
    seat.ExtraContent.need = std::vector<CityExtra::Need>();
    for (Speciality* good : town.getCitySpeciality()) seat.ExtraContent.need->push_back({good->Name, 1e9});
    const CourtOrder best = CourtOrder::proposal(2);
    EXPECT_TRUE(best.place && best.place != place.CityID);
    for (Speciality* good : place.getCitySpeciality()) good->Count = 0;
    seat.ExtraContent.need->clear();
    const std::string goods = town.getCitySpeciality().front()->Name;
    seat.ExtraContent.need = {{goods, 1}};
    EXPECT_FALSE(CourtOrder::proposal(2).place) << "the stores will have it anyway";
    for (Speciality* good : place.getCitySpeciality()) good->Count = City::MAX_SPECIALITY;
    EXPECT_GT(best.merit(true).value, best.price());

    // In a full store what the people get is foretold, and comes.
    const CourtOrder full = order(2, 0, 0, 2);
    EXPECT_EQ(full.refusal(), "");
    auto earned = [&] {
        const double before = store(place);
        place.refreshSpeciality();
        return store(place) - before;
    };
    const double usual = earned(), promised = full.merit(true).value;
    EXPECT_GT(promised, 0);
    EXPECT_NE(full.advice().find("百姓多得" + std::to_string(cut(promised)) + "两"), std::string::npos);
    ASSERT_TRUE(full.carryOut().done);
    EXPECT_EQ(earned() - usual, promised);
    place.People = 0, place.dealData();
    EXPECT_NE(full.vain(), "") << "nothing is made";
}

TEST_F(CourtProposals, nameALessonAndGoodsThatHelp) {
    place.NongGeng = place.XuMu = 999;
    EXPECT_NE(order(7, 1000).refusal(), "") << "they know all";
    for (City* city : CourtOrder::proposal(7).places()) city->People = 1000, city->dealData();
    town.People = 500000, town.Area = 500000, town.NongGeng = town.XuMu = 500, town.dealData();
    EXPECT_EQ(CourtOrder::proposal(7).place, town.CityID) << "most farmers";

    Hero& boy = man(seat);
    boy.HealthyID = health::Child, boy.Sex = "男", boy.ParentID = governor.HeroID, boy.dealData();
    for (Hero* hero : Meeting::held()->present())
        hero->QualityID = quality::Fickle, hero->QualityID = QualityId("Q5"),
        hero->AmbitionID = ambition::Quiet, hero->GiftID = GiftId("G4");
    other.ChongFeng = 1;
    const CourtOrder lesson = CourtOrder::proposal(5);
    EXPECT_EQ(lesson.official, other.HeroID);
    EXPECT_EQ(lesson.gains(), "能教");

    for (City* city : power.getCityList()) {
        city->LookID = look::City2, city->LevelID = level::Three, city->dealData();
        city->ExtraContent.need = std::vector<CityExtra::Need>();
        for (Speciality* good : city->getCitySpeciality()) good->Name = "瓷器", good->dealData();
    }
    place.ExtraContent.need = {{"玉器", 120}}, town.ExtraContent.need = {{"丝绸", 30}, {"瓷器", 50}};
    town.getCitySpeciality().front()->Count = 80;
    EXPECT_GT(CourtOrder::proposal(8).gain(), 0);
}
