#include "CourtTest.h"
#include "data/rules/Rules.h"
#include "model/city/City.h"
#include "model/court/Forging.h"
#include "model/court/Levy.h"
#include "model/goods/Speciality.h"
#include "model/influence/Influence.h"
#include "model/orders/ArmyOrder.h"
#include "model/orders/MarchOrder.h"
#include "model/world/Soundness.h"

/// S1 needs iron swords; S10 iron mail, which is made from ore and leather, and leather from furs.
static std::shared_ptr<const Rules> smiths() {
    auto rules = std::make_shared<Rules>(*sampleRules());
    rules->tArmyStyle[0].Resource = Amounts(R"({"铁剑":0.1})");
    rules->tArmyStyle[0].Price = 5;
    rules->tArmyStyle[9].Resource = Amounts(R"({"铁甲":0.1})");
    for (auto& boat : rules->tArmyBoat) boat.Price = 0;
    auto made = [&](const char* goods, const char* from) {
        SpecialityIconRow row;
        row.Name = goods, row.StyleID = "K9", row.Resource = Amounts(from);
        rules->tCitySpecialityIcon.push_back(row);
    };
    made("铁剑", "");
    made("铁甲", R"({"铁矿":6,"皮革":1})");
    made("皮革", R"({"皮毛":2})");
    return rules;
}

struct Smithy : HeldCourt {
    Smithy() : HeldCourt(smiths()) {
        place.ArmyCount = 30000, place.GongYe = 500, place.GongYi = 400, place.JunShi = 600, place.WuQi = 800;
        governor.Control = governor.Power = governor.Intelligence = governor.Knowledge = 75;
        place.dealData();
    }
    Speciality& store(const char* name, int count) {
        Speciality goods;
        goods.Name = name, goods.CityID = place.CityID, goods.Count = count, goods.Capacity = 10;
        return *story().addSpeciality(goods);
    }
    ForgingOrder order(const char* kind, int men, int term = 0) {
        ForgingOrder order = ForgingOrder::proposal();
        order.place = place.CityID, order.term = term;
        order.troops[0] = ArmyStyleId(kind), order.men[0] = men;
        return order;
    }
};

TEST_F(Smithy, worksForLessWhenItHasTime) {
    store("铁剑", 9000);
    EXPECT_EQ(order("S1", 20000).money(), 1679630);
    EXPECT_EQ(order("S1", 20000, 2).money(), 744881);
    EXPECT_EQ(order("S9", 0).money(), 0);
    power.Money = 744880;
    EXPECT_EQ(order("S1", 20000, 2).refusal(), "金钱不足。");
    power.Money = 744881;
    EXPECT_EQ(order("S1", 20000, 2).refusal(), "");
}

/// 1,000 suits of mail, of which 400 lie there: 600 take 3,600 ore and 600 hides; 500 of these take 1,000
/// furs.
TEST_F(Smithy, makesWhatIsMissingFromItsMaterials) {
    power.Money = Influence::MAX_MONEY;
    Speciality &mail = store("铁甲", 400), &hides = store("皮革", 100), &furs = store("皮毛", 999);
    store("铁矿", 3600);
    const ForgingOrder order = this->order("S10", 10000);
    std::string list;
    for (auto& need : order.needs())
        list += std::string(std::size_t(need.depth), '>') + need.goods + std::to_string(int(need.amount)) +
                (need.covered ? " " : "! ");
    EXPECT_EQ(list, "铁甲1000! >铁矿3600 >皮革600! >>皮毛1000! ");
    EXPECT_EQ(order.refusal(), "资源不足。");
    furs.Count = 1001;
    const int had = story().getInfluenceResource(power.InfluenceID).at("铁矿");
    ASSERT_EQ(order.carryOut().words, "臣，必完成任务。") << order.refusal();
    EXPECT_EQ(mail.Count + hides.Count, 0);
    EXPECT_EQ(furs.Count, 1);
    EXPECT_EQ(story().getInfluenceResource(power.InfluenceID).at("铁矿"), had - 3600);
}

TEST_F(Smithy, armsAnArmyThatWaitsForItsLeader) {
    store("铁剑", 9000);
    const double before = HeldCourt::store(place);
    ForgingOrder order = this->order("S1", 20000);
    order.name = "锐士";
    const int money = order.money();
    EXPECT_EQ(order.most(1), 10000);
    ASSERT_TRUE(order.carryOut().done);
    EXPECT_TRUE(governor.isAction);
    EXPECT_EQ(place.ArmyCount, 10000);
    EXPECT_EQ(HeldCourt::store(place), before + money);
    pass(29);
    EXPECT_TRUE(story().getAllArmyList().empty());
    pass(1);
    ASSERT_EQ(story().getAllArmyList().size(), 1u);
    EXPECT_TRUE(says("锻造兵器完成，锐士20000人")) << testing::PrintToString(told());
    Army* army = story().getAllArmyList().front();
    round();
    ASSERT_EQ(story().getAllArmyList(), std::vector{army}) << "nobody sends it home";
    EXPECT_EQ(findFaults(), std::vector<std::string>());
    EXPECT_FALSE((MarchOrder{army->ArmyID, CityId("C9")}).refusal().empty());

    Hero& general = man(place);
    ArmyOrder named = ArmyOrder::of(*army);
    EXPECT_EQ(named.refusal(), "请选择主帅。");
    named.leader = general.HeroID;
    ASSERT_TRUE(named.carryOut().done) << named.refusal();
    EXPECT_EQ(army->Leader(), &general);
    EXPECT_EQ(army->Name, "锐士");
    EXPECT_EQ(army->getArmyCount(), 20000);
    everythingHolds();
}

TEST_F(Smithy, leavesItsMenToAFriendWhoGetsThePlace) {
    store("铁剑", 9000);
    ASSERT_TRUE(order("S1", 20000).carryOut().done);
    file(Levy{place.CityID, official.HeroID, 0, 5000, 0, 1000, 1000, 2}, 81);
    const InfluenceId they("C2");
    story().updateInfluenceLeague(power.getLeagueInfo(they), 1, story().nGameRounds, 36);
    place.InfluenceID = they, place.dealData();
    pass(1);
    EXPECT_EQ(place.ArmyCount, 35000) << "those too who seized fields";
}

TEST_F(Smithy, losesEverythingWithItsPlace) {
    store("铁剑", 9000);
    ASSERT_TRUE(order("S1", 20000).carryOut().done);
    place.InfluenceID = InfluenceId("C2"), place.dealData();
    pass(1);
    EXPECT_TRUE(running<Forging>().empty());
    EXPECT_TRUE(says("20000人连同兵器尽失"));
    pass(30);
    EXPECT_TRUE(story().getAllArmyList().empty());
}
