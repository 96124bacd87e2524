#include "model/world/Books.h"
#include "OrdersTest.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "model/goods/Speciality.h"
#include "model/influence/Granary.h"
#include "model/orders/ClearanceOrder.h"
#include "data/rules/Rules.h"
#include "model/orders/FoodOrder.h"
#include "model/orders/GrantOrder.h"
#include "model/orders/TrainingOrder.h"

struct Wealth : Orders {
    static std::shared_ptr<const Rules> withSkills() {
        auto rules = std::make_shared<Rules>(*sampleRules());
        for (const char* id : {"S2", "S30"})
            rules->tArmySkill.emplace_back().ID = SkillId(id), rules->tArmySkill.back().Name = "突击";
        return rules;
    }
    Wealth() : Orders(withSkills()) {}
    void SetUp() override {
        power.Money = 500000, power.Food = 1000000, power.FoodPrice = 20;
        place.addExtraContent(City::money, 100000);
        place.EventID = state::Normal;
        before = everybodysMoney();
    }
    double before = 0;
};

TEST_F(Wealth, foodIsBoughtAndSoldAtThePriceThatTheTraderGets) {
    Hero& trader = *getHero(man());
    trader.Knowledge = 100, trader.ShangCai = trader.GongXin = 1;
    struct Case {
        FoodOrder::Side side;
        CityEventId event;
        int price, least, most;
    };
    for (auto [side, event, price, least, most] :
         std::vector<Case>{{FoodOrder::Buy, state::Normal, 26, 100000, 100000},
                           {FoodOrder::Buy, state::Harvest, 52, 300000, 400000},
                           {FoodOrder::Sell, state::Normal, 16, 60000, 60000},
                           {FoodOrder::Sell, state::Locusts, 5, 180000, 180000}}) {
        place.EventID = event;
        FoodOrder order{place.CityID, side, trader.HeroID};
        order.haggle();
        EXPECT_EQ(order.price, price);
        EXPECT_TRUE(order.most() >= least && order.most() <= most) << order.most();
        EXPECT_NE(order.refusal(), "") << "nothing is traded";
        order.food = order.most();
        const int money = power.Money, food = power.Food, paid = order.food / price;
        const int count = power.BuyFoodCount;
        ASSERT_TRUE(order.carryOut().done) << order.refusal();
        const int sign = side == FoodOrder::Buy ? 1 : -1;
        EXPECT_EQ(power.Money, money - sign * paid);
        EXPECT_EQ(power.Food, food + sign * order.food);
        EXPECT_EQ(power.BuyFoodCount, count + (side == FoodOrder::Buy));
        EXPECT_EQ(everybodysMoney(), before);
        EXPECT_EQ(FoodOrder::refusalAt(place), "每回合只能交易一次！");
        power.setFoodBusiness(false), trader.setHeroAction(false);
    }
    // All bounds hold again when the trader or the market has changed.
    FoodOrder order{place.CityID, FoodOrder::Sell, trader.HeroID};
    power.FoodPrice = 2, place.EventID = state::Normal, order.haggle();
    EXPECT_EQ(order.price, 2);
    order.food = 1000, place.addExtraContent(City::money, 10);
    EXPECT_NE(order.refusal(), "") << "the people can't pay";
    place.EventID = state::Locusts, order.haggle();
    EXPECT_EQ(order.price, 0);
    EXPECT_EQ(order.most(), 0);
    EXPECT_FALSE(order.carryOut().done);
}

/// The realm buys but once in ten days, so it matters who does.
TEST_F(Wealth, foodIsBoughtByWhoGetsMostOfIt) {
    auto trader = [&](const City& at, int knowledge) -> Hero& {
        Hero& hero = *getHero(man());
        hero.Position = at.CityID, hero.Knowledge = knowledge, hero.dealData();
        return hero;
    };
    for (Hero* one : story().getOfficalList(power.InfluenceID)) one->setHeroAction(true);
    Hero &here = trader(place, 70), &there = trader(second, 75), &smooth = trader(place, 50);
    smooth.ShangCai = smooth.GongXin = 1; // a better price, but less grain
    auto missing = [&](int food) {
        power.Food = 1000000, power.Food -= int(forecastOf(power).least) + food;
        return FoodOrder::bestFor(place);
    };
    EXPECT_EQ(missing(10000000).trader, here.HeroID) << "a little more isn't worth the way";
    there.Knowledge = 100;
    const FoodOrder far = missing(10000000);
    EXPECT_EQ(far.city, second.CityID);
    EXPECT_GT(far.food, FoodOrder::proposal(place).food);
    EXPECT_EQ(FoodOrder::proposal(second).food, far.food) << "what is told is what the form proposes";
    EXPECT_EQ(missing(100).trader, smooth.HeroID) << "anybody gets so little";
    EXPECT_EQ(FoodOrder::proposal(place, FoodOrder::Sell).trader, smooth.HeroID) << "nothing can be spared";
    there.setHeroAction(true);
    EXPECT_EQ(missing(10000000).trader, here.HeroID);
    here.setHeroAction(true), smooth.setHeroAction(true);
    EXPECT_FALSE(missing(10000000).trader);
}

TEST_F(Wealth, aLessonIsPaidToThePlaceAndMakesTheNextDearer) {
    Hero& pupil = *getHero(man());
    place.SpecialSkill = SkillId("S2"), place.XueShu = 500;
    pupil.Intelligence = 60, pupil.Control = 130;
    TrainingOrder order{place.CityID, 2, pupil.HeroID};
    EXPECT_EQ(order.cost(), 5000);
    const int learned = pupil.IntelligenceExperience, merit = pupil.Credit;
    const auto gain = order.gain();
    ASSERT_TRUE(order.carryOut().done) << order.refusal();
    EXPECT_TRUE(pupil.IntelligenceExperience >= learned + gain.least &&
                pupil.IntelligenceExperience <= learned + gain.most);
    EXPECT_GT(pupil.Credit, merit);
    EXPECT_EQ(order.cost(), 6250);
    EXPECT_NE(order.refusal(), "") << "he has acted";

    pupil.setHeroAction(false), order.lesson = 0; // beyond what training can give
    EXPECT_EQ(order.gain().most, 0);
    EXPECT_NE(order.refusal(), "");

    pupil.setHeroAction(false), order.lesson = TrainingOrder::BATTLE_SKILL, pupil.TuJi = 0;
    ASSERT_TRUE(order.carryOut().done) << order.refusal();
    EXPECT_EQ(pupil.TuJi, 1);
    pupil.setHeroAction(false);
    EXPECT_EQ(order.refusal(), pupil.getFullName() + "已经有该技能！");
    place.SpecialSkill = SkillId("S30"); // nobody can have that for himself
    EXPECT_NE(TrainingOrder::refusalOf(place, order.lesson), "");
    order.lesson = 6;
    EXPECT_NE(order.refusal(), "") << "the place hasn't found it out";
    place.TechnologyID.add(TechnologyId("T83")), pupil.RenDe = 0;
    ASSERT_TRUE(order.carryOut().done) << order.refusal();
    EXPECT_EQ(pupil.RenDe, 1);
    EXPECT_EQ(everybodysMoney(), before);
    everythingHolds();
}

TEST_F(Wealth, aGrantBuildsWhatThePlaceLivesOn) {
    man(100);
    struct Case {
        LookId look;
        int price;
        std::vector<int City::*> grows;
    };
    for (auto& [look, price, grows] : std::vector<Case>{
             {look::Town, 70, {&City::ChengFang, &City::NongYe, &City::ShangYe, &City::MinZhong}},
             {look::Village, 40, {&City::ChengFang, &City::NongYe, &City::GongYe, &City::ShangYe}},
             {look::HorseFarm, 40, {&City::ChengFang, &City::NongYe, &City::GongYe, &City::ShangYe}},
             {look::Pass, 20, {&City::ChengFang, &City::ShangYe}}}) {
        place.LookID = look;
        for (auto& value : City::DEVELOPMENT) place.*value.value = 100;
        GrantOrder order{place.CityID, 7000};
        ASSERT_EQ(order.refusal(), "") << look.text();
        const auto gains = order.gains();
        ASSERT_TRUE(order.carryOut().done);
        for (auto value : grows) EXPECT_GT(place.*value, 100) << look.text();
        for (auto& gain : gains)
            EXPECT_TRUE(place.*gain.value >= 100 + gain.least && place.*gain.value <= 100 + gain.most)
                << gain.name << " " << place.*gain.value;
        EXPECT_EQ(place.MinSheng > 100, look == look::Town);
    }
    place.LookID = look::Village;
    for (auto value : {&City::ChengFang, &City::NongYe, &City::GongYe}) place.*value = City::MAX_PROPERTY;
    place.ShangYe = City::MAX_PROPERTY - 1;
    GrantOrder last{place.CityID, 7000};
    for (auto& gain : last.gains()) EXPECT_EQ(gain.most, gain.value == &City::ShangYe);
    EXPECT_NE(last.carryOut().words.find("商业值+1"), std::string::npos);
    EXPECT_NE(last.refusal(), "") << "all is done";
    place.LookID = look::City2;
    EXPECT_FALSE((GrantOrder{place.CityID, 7000}).carryOut().done);
    EXPECT_EQ(everybodysMoney(), before);

    place.LookID = look::AncestralTemple; // heaven answers once a round
    for (int i = 0; i < 20; ++i) {
        GrantOrder gift{place.CityID, 5000};
        const Outcome outcome = gift.carryOut();
        ASSERT_TRUE(outcome.done);
        EXPECT_EQ(outcome.words, "");
        EXPECT_TRUE(gift.blessing.starts_with("为感谢您的虔诚，上天给予您，")) << gift.blessing;
        EXPECT_EQ(gift.refusal(), "每回合只能执行一次！");
        place.setRecruitSoldier(false);
    }
    EXPECT_EQ(everybodysMoney(), before);
}

TEST_F(Wealth, aMineSendsItsGoodsToTheRichestNeighbour) {
    City &mine = place, &rich = second;
    mine.LookID = look::Mine, rich.LookID = look::Town, rich.AreaID = mine.AreaID;
    power.StyleID = rank::RegionalGovernor;
    mine.dealData(), rich.dealData(), power.dealData();
    rich.addExtraContent(City::money, 900000);
    before = everybodysMoney();
    int made = 0;
    for (Speciality* goods : mine.getCitySpeciality())
        made += goods->Count = 4, goods->Sell = 8, goods->dealData();
    ASSERT_GT(made, 0);
    const std::string name = mine.getCitySpeciality().front()->Name;
    mine.Store = rich.Store = {};
    City::addSpeciality2Store(mine.Store, "瓷器", 7, 0);
    City::addSpeciality2Store(rich.Store, name, 10, 5);

    const ClearanceOrder order = ClearanceOrder::proposal(mine);
    EXPECT_EQ(order.to, rich.CityID);
    EXPECT_EQ(order.cost(), made + 7);
    const int treasury = power.Money;
    ASSERT_TRUE(order.carryOut().done) << order.refusal();
    EXPECT_EQ(power.Money, treasury - made - 7);
    EXPECT_EQ(everybodysMoney(), before);
    EXPECT_EQ(rich.Store.find(name)->count, 14);
    EXPECT_EQ(rich.Store.find(name)->sell, 6);
    EXPECT_EQ(rich.Store.find("瓷器")->count, 7);
    EXPECT_EQ(order.cost(), 0);
    power.StyleID = rank::Inspector;
    EXPECT_NE(ClearanceOrder::refusalAt(mine), "");
    power.StyleID = rank::RegionalGovernor, rich.AreaID = AreaId("A99"), rich.dealData();
    for (City* other : story().getAllCityFromArea2Influence(mine.AreaID, power.InfluenceID))
        other->LookID = look::Scenic, other->dealData();
    EXPECT_EQ(ClearanceOrder::refusalAt(mine), "陛下，暂无合适地点可转移本地的特产。");
}
