#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/SampleGame.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/works/TreasureVoyage.h"
#include "model/works/VoyageStages.h"
#include "model/world/Game.h"
#include "model/world/World.h"
#include "stage/Files.h"
#include <algorithm>
#include <gtest/gtest.h>
#include <map>
#include <numeric>
#include <sstream>

/// The power C1 has treasure ships in its yard, and everything that the voyage takes.
class Voyage : public testing::Test {
  protected:
    Voyage() {
        setRandomSeed(7);
        City draft = *getCity(CityId("C1"));
        draft.CityID = CityId("C9999"), draft.LeaderID.clear();
        yard = story().addCity(draft);
        draft.CityID = CityId("C7777"), draft.LookID = look::LandTradeOffice; // nobody else stores so much
        story().addCity(draft);
        for (auto goods : {"铜器", "陶瓷", "瓷器", "木材", "铁剑", "药材", "丝绸", "布匹", "茶叶", "稻米"}) {
            Speciality store;
            store.Name = goods, store.CityID = draft.CityID, store.Count = 100000;
            story().addSpeciality(store);
        }
        for (Army* army : yard->getCityArmyList()) army->Position.clear(), army->dealData();
        for (Army* army : story().getInfluenceArmyList(power.InfluenceID))
            if (!army->Leader()->isInfluenceLeader()) fleet = army;
        for (Hero* official : power.getOffical())
            if (!official->isInfluenceLeader() && !story().isInArmy(official->HeroID))
                fleet->LieutenantID = official->HeroID;
        fleet->ArmyType = ArmyTypeId("T1"), fleet->Position = yard->CityID, fleet->isOut = 0;
        for (Hero* officer : fleet->officers()) officer->Position = yard->CityID, officer->dealData();
        fleet->dealData();
        power.Money = 100'000'000, power.Food = 100'000'000;
        power.dealData();
    }
    RunningGame game;
    Influence& power = *getInfluence(InfluenceId("C1"));
    City* yard = nullptr;
    Army* fleet = nullptr;
    std::vector<Notice>& news = GlobalConstant::world->reports<Notice>();

    static Action* order() {
        const auto all = running<TreasureVoyage>();
        return all.empty() ? nullptr : all.front();
    }
    static TreasureVoyage now() { return contentOf<TreasureVoyage>(*order()); }
};

TEST_F(Voyage, SailsItsWholeWayAndBringsTheAdmiralHome) {
    const VoyageOrder voyage{yard->CityID};
    EXPECT_NE(voyage.refusal(), "") << "no treasure ships yet";
    fleet->BoatStyle = BoatId("B7");
    ASSERT_EQ(voyage.refusal(), "");
    const HeroId admiral = fleet->LeaderID, lieutenant = fleet->LieutenantID;
    ASSERT_TRUE(voyage.carryOut().done);
    ASSERT_EQ(story().getArmyJob(lieutenant).size(), 1u);
    EXPECT_EQ(story().getArmyJob(lieutenant).front()->LeaderID, lieutenant) << "he has taken over";
    EXPECT_TRUE(story().getArmyJob(admiral).empty());
    EXPECT_FALSE(getHero(admiral)->Position);
    EXPECT_NE(voyage.refusal(), "") << "one fleet at a time";

    const auto stages = voyageStages();
    double money = power.Money;
    int days = 0, wanted = 0;
    for (const VoyageStage& stage : stages)
        money += stage.yield.money - stage.price.money, wanted += stage.days;
    MapPoint before = now().position();
    for (; order() && days < 5000; ++days) {
        order()->doAction();
        if (!order()) break;
        const MapPoint at = now().position();
        EXPECT_LT(std::hypot(at.x - before.x, at.y - before.y), 400) << "day " << days;
        before = at;
    }
    EXPECT_EQ(days + 1, wanted);
    EXPECT_EQ(power.Money, money);
    ASSERT_EQ(news.size(), stages.size());
    EXPECT_EQ(news.front().title, stages.front().news.title);
    EXPECT_EQ(news.back().picture, stages.back().news.picture);
    ASSERT_TRUE(getHero(admiral)->getPosition());
    EXPECT_EQ(getHero(admiral)->getPosition()->InfluenceID, power.InfluenceID);
    int loads = 0;
    for (const VoyageStage& stage : stages) loads += stage.yield.city == yard->CityID.text();
    EXPECT_GE(int(yard->Store.goods.size()), loads) << "its share of the cargo";
}

TEST_F(Voyage, WaitsUntilTheNextStageIsPaidAndTellsOnce) {
    fleet->BoatStyle = BoatId("B7");
    power.Money = 0;
    ASSERT_TRUE(VoyageOrder{yard->CityID}.carryOut().done);
    for (int day = 0; day < 5; ++day) order()->doAction();
    EXPECT_EQ(now().point, 0) << "it doesn't leave unpaid";
    EXPECT_NE(now().line().find("尚缺库金 0 / 500,000"), std::string::npos) << now().line();
    power.Money = voyageStages()[0].price.money;
    const int days = voyageStages()[0].days;
    for (int day = 0; day < days - 1; ++day) order()->doAction();
    EXPECT_EQ(now().point, days - 1);
    EXPECT_TRUE(news.empty());
    power.Money = 0;
    const int food = power.Food;
    for (int day = 0; day < 4; ++day) order()->doAction();
    EXPECT_EQ(news.size(), 1u);
    EXPECT_EQ(now().stage, 0);
    EXPECT_EQ(power.Food, food + voyageStages()[0].yield.food) << "nothing is taken in part";
    power.Money = 10'000'000;
    order()->doAction();
    EXPECT_EQ(now().stage, 1);
    EXPECT_EQ(news.size(), 1u);

    // A voyage that nobody can read, or whose power has gone, is over.
    const HeroId admiral = now().admiral;
    order()->Target = "{\"hero\":\"" + admiral.text() + "\"}";
    order()->saveAction();
    order()->doAction();
    EXPECT_FALSE(order());
    EXPECT_TRUE(getHero(admiral)->Position);
}

TEST_F(Voyage, LeavesTheTroopsTheirGrainAndTheRealmItsRuler) {
    fleet->BoatStyle = BoatId("B7");
    ASSERT_TRUE(VoyageOrder{yard->CityID}.carryOut().done);
    const int price = voyageStages()[0].price.food;
    power.Food = price + 1000;
    ASSERT_GT(power.getUseFood() * 30, 1000);
    order()->doAction();
    EXPECT_EQ(power.Food, price + 1000) << "it would just do, but who feeds the men?";
    EXPECT_NE(now().line().find("已留足将士口粮"), std::string::npos) << now().line();
    power.Food = 100'000'000;
    for (int day = 0; day < 5; ++day) order()->doAction();
    ASSERT_GT(now().point, 0);

    const HeroId heir = now().admiral;
    ASSERT_TRUE(power.setSuccessionLeader(heir));
    getHero(heir)->Position.clear(), getHero(heir)->dealData(); // he was still at sea
    order()->doAction();
    ASSERT_TRUE(getHero(heir)->getPosition());
    EXPECT_EQ(getHero(heir)->getPosition()->InfluenceID, power.InfluenceID);
    ASSERT_TRUE(order()) << "the fleet sails on";
    EXPECT_NE(now().admiral, heir);
    EXPECT_FALSE(getHero(now().admiral)->Position);

    const HeroId dead = now().admiral;
    getHero(dead)->setDeath();
    order()->doAction();
    ASSERT_TRUE(order());
    EXPECT_NE(now().admiral, dead);
}

/// Whatever a stage costs can be had: otherwise the fleet would lie off some coast for ever.
TEST(VoyagePrice, asksForGoodsThatManyPlacesMake) {
    for (const char* code : {"E00008", "E00016"}) {
        std::string error;
        ASSERT_TRUE(openGame(stage::files::programFolder() + "data/sqlite/new/" + code + ".sqlite", error))
            << error;
        std::map<std::string, int> makers;
        for (const Speciality& goods : story().tCitySpeciality)
            if (getCity(goods.CityID)) ++makers[goods.Name];
        for (const VoyageStage& stage : voyageStages()) {
            std::string price = stage.price.goods, name;
            std::ranges::replace(price, ',', ' ');
            int count = 0;
            for (std::istringstream words(price); words >> name >> count;)
                EXPECT_GE(makers[name], 10) << code << ", " << stage.port << ": " << name;
        }
        closeGame();
    }
}
