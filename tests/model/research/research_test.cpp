#include "core/Random.h"
#include "data/Lookup.h"
#include "data/SampleGame.h"
#include "data/codes/Armies.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "data/rules/Rules.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/research/ResearchOrder.h"
#include "model/research/TechnologyEffects.h"
#include <algorithm>
#include <gtest/gtest.h>
#include <set>

namespace {

std::shared_ptr<const Rules> rulesWithTechnologies() {
    static const auto made = [] {
        auto rules = std::make_shared<Rules>(*sampleRules());
        for (int i = 1; i <= 108; ++i) {
            CityTechnologyRow row;
            row.ID = TechnologyId("T" + std::to_string(i)), row.Name = "技" + std::to_string(i);
            row.Money = 5000, row.Knowledge = 60, row.NongGeng_City = 10;
            if (i > 1) row.Condition = IdList<TechnologyKind>("T1");
            rules->tCityTechnology.push_back(row);
        }
        return rules;
    }();
    return made;
}

/// The player's capital C1 with a town, a village, a port and a pass around it; five officials, one army in
/// the place and one in the field.
struct Realm {
    RunningGame game{sampleGame({}, rulesWithTechnologies())};
    City &city = place(1), &town = place(2), &village = place(3), &port = place(4), &pass = place(5);
    const std::vector<City*> around{&town, &village, &port, &pass};
    Influence& power = *getInfluence(InfluenceId("C1"));
    Hero &ruler = person(1), &general = person(61), &second = person(121), &scholar = person(241),
         &marcher = person(181);

    static City& place(int n) { return *getCity(CityId("C" + std::to_string(n))); }
    static Hero& person(int n) { return *getHero(HeroId("H" + std::to_string(n))); }
    static Army& army(const Hero& leader, HeroId lieutenant) {
        Army draft;
        draft.Name = "军", draft.ArmyType = armyType::Field, draft.InfluenceID = leader.InfluenceID;
        draft.LeaderID = leader.HeroID, draft.LieutenantID = lieutenant, draft.Position = leader.Position;
        draft.Morale = 50, draft.ArmyCount[0] = 1000;
        return *story().addArmy(draft);
    }
    static Speciality& goods(const char* place, const char* name, int count) {
        Speciality draft;
        draft.Name = name, draft.CityID = CityId(place), draft.Count = count, draft.Sell = 1000;
        return *story().addSpeciality(draft);
    }
    static int stock(const char* name) {
        int all = 0;
        for (const Speciality* goods : story().getAllCitySpecialityList2())
            if (goods->Name == name) all += goods->Count;
        return all;
    }
    Realm() {
        setRandomSeed(7);
        for (Army* army : story().getAllArmyList()) story().deleteInfluenceArmy(army->ArmyID);
        for (City* one : {&city, &town, &village, &port, &pass}) {
            one->People = one->Area = 100000, one->NormalSoldier = one->ArmyCount = 10000;
            one->ArmyStyle = IdList<ArmyStyleKind>("S1");
            for (auto& value : City::DEVELOPMENT) one->*value.value = 200;
            one->NearCity.clear();
            if (one != &city) city.NearCity.add(one->CityID);
            one->dealData();
        }
        for (Hero* hero : city.getCityOffical()) {
            for (auto value : {&Hero::Control, &Hero::Power, &Hero::Intelligence, &Hero::Knowledge})
                hero->*value = 80;
            hero->StatusID = condition::Well, hero->Friendly = 500, hero->QualityID = quality::Fickle,
            hero->AmbitionID = ambition::Throne, hero->isAction = 0;
            hero->dealData();
        }
        city.TechnologyID = IdList<TechnologyKind>("T1");
    }
};

/// Disasters, a siege, armies, a family, captives and goods, so that every effect finds something to work on.
struct FullRealm : Realm {
    FullRealm() {
        for (const char* name :
             {"鸡肉", "耕牛", "牛肉", "牛黄", "战马", "骆驼", "黄酒", "曲酒", "清酒", "山茶", "香茶", "茶叶",
              "棉花", "棉布", "麻席", "山药", "药材", "丹药", "草药"})
            goods("C0", name, 100);
        for (const char* name : {"皮毛", "战马", "战象", "布匹"})
            goods("C1", name, 1000), goods("C2", name, 1000);
        city.Events = IdList<CityEventKind>("E2,E7,E8,E9,E10"), city.HurtSoldier = 700;
        town.EventID = state::Flood, village.EventID = state::War;
        power.isSelectGenius = 1;
        army(general, second.HeroID);
        Army& field = army(marcher, {});
        field.isOut = 1, field.Position.clear(), field.dealData();
        marcher.Position.clear(), marcher.dealData();
        scholar.CultureID = CultureId("C2"), scholar.Friendly = 600, scholar.BingShu = ItemId("I1"),
        scholar.isAction = 1, scholar.dealData();
        Hero &captive = person(298), &son = person(299), &wife = person(300);
        captive.IdentityID = identity::Captive, captive.Position = town.CityID, captive.Honor = 50,
        captive.dealData();
        son.HealthyID = health::Child, son.ParentID = general.HeroID, son.dealData();
        story().addHeroMarry(ruler.HeroID, wife.HeroID);
    }
};

/// Every technology that does something of its own: which sum it changes, and by how much.
TEST(Research, eachTechnologyDoesSomethingOfItsOwn) {
    struct Case {
        int technology;
        std::function<double(FullRealm&)> sum;
        double least, most;
    };
    using C = City;
    using H = Hero;
    using R = FullRealm;
    auto near = [](int C::*value) {
        return [=](R& r) {
            double sum = 0;
            for (const City* place : r.around) sum += place->*value;
            return sum;
        };
    };
    auto here = [](int C::*value) { return [=](R& r) { return double(r.city.*value); }; };
    auto officials = [](int H::*value) {
        return [=](R& r) {
            double sum = 0;
            for (const Hero* hero : r.city.getCityOffical()) sum += hero->*value;
            return sum;
        };
    };
    auto who = [](int n, int H::*value) { return [=](R& r) { return double(r.person(n).*value); }; };
    auto count = [](auto id, auto HeroFields::*value) {
        return [=](R& r) {
            return double(
                std::ranges::count_if(r.city.getCityOffical(), [&](Hero* h) { return h->*value == id; }));
        };
    };
    auto troops = [](const char* style) {
        return [=](R& r) {
            return double(std::ranges::count_if(r.around, [&](City* c) { return c->ArmyStyle.has(style); }));
        };
    };
    auto boats = [](BoatId boat) { return [=](R& r) { return double(r.port.BoatStyle.has(boat)); }; };
    auto event = [](CityEventId id) { return [=](R& r) { return double(r.city.Events.has(id)); }; };
    auto made = [](std::vector<std::string> names) { // stocks of such goods around
        return [=](R&) {
            double all = 0;
            for (const Speciality* goods : story().getAllCitySpecialityList2())
                all += std::ranges::count(names, goods->Name);
            return all;
        };
    };
    auto store = [](const char* name) { return [=](R& r) { return double(r.stock(name)); }; };
    auto field = [](int Army::*value) {
        return [=](R&) { return double(getArmy(ArmyId("AH181"))->*value); };
    };
    auto garrison = [](int Army::*value) {
        return [=](R&) { return double(getArmy(ArmyId("AH61"))->*value); };
    };
    const Case cases[] = {
        {2, near(&C::Area), 30000, 89997},
        {3, near(&C::NongGeng), 15, 27},
        {4, here(&C::Area), 5000, 10000},
        {5, [](R& r) { return double(r.power.Food); }, 1, 1e6},
        {6, near(&C::NongGeng), 9, 12},
        {7, event(state::Locusts), -1, -1},
        {8, near(&C::XuMu), 9, 12},
        {9, near(&C::Area), 30000, 89997},
        {9, here(&C::Area), 5000, 10000},
        {10, near(&C::XuMu), 5, 19},
        {10, made({"鸡肉"}), 1, 1},
        {11, near(&C::HangHai), 5, 19},
        {12, store("皮毛"), 400, 1000},
        {13, near(&C::NongGeng), 10, 38},
        {13, made({"耕牛", "牛肉", "牛黄"}), 1, 1},
        {14, officials(&H::QiBing), 400, 1196},
        {15, store("战马"), 500, 1100},
        {15, made({"战马"}), 1, 1},
        {16, store("战象"), 400, 1000},
        {17, near(&C::ShangYe), 20, 36},
        {17, made({"骆驼"}), 1, 1},
        {18, officials(&H::BenShou), 1, 1},
        {19, officials(&H::TanSuo), 1, 1},
        {20, officials(&H::JiLi), 1, 1},
        {20, made({"黄酒", "曲酒", "清酒"}), 1, 1},
        {21, near(&C::XueShu), 15, 27},
        {21, made({"山茶", "香茶", "茶叶"}), 1, 1},
        {22, near(&C::YiXue), 15, 27},
        {23, store("布匹"), 400, 1000},
        {23, made({"棉花", "棉布", "麻席"}), 1, 1},
        {24, near(&C::KaiHua), 15, 27},
        {25, event(state::Ore), 1, 1},
        {26, officials(&H::ShenGong), 1, 1},
        {27, officials(&H::GongCheng), 400, 1196},
        {28, who(299, &H::Control), 1, 2},
        {29, near(&C::NormalSoldier), 600, 1500},
        {30, here(&C::ArmyCount), 3000, 7999},
        {31, who(298, &H::Honor), -19, -5},
        {32, garrison(&Army::Experience), 50, 99},
        {33, near(&C::ZhiAn), 20, 36},
        {34, garrison(&Army::Experience), 100, 299},
        {35, who(121, &H::Power), 1, 2},
        {36, who(61, &H::Control), 1, 2},
        {37, troops("S2"), 3, 3},
        {38, troops("S6"), 3, 3},
        {39, troops("S3"), 3, 3},
        {40, officials(&H::ShenSu), 1, 1},
        {41, troops("S7"), 3, 3},
        {42, officials(&H::GongCheng), 400, 1196},
        {43, officials(&H::TuJi), 1, 1},
        {44, officials(&H::JuShi), 1, 1},
        {45, near(&C::JunShi), 15, 27},
        {46, count(quality::Loyal, &H::QualityID), 1, 1},
        {47, count(ambition::Distinction, &H::AmbitionID), 1, 1},
        {48, count(ambition::Quiet, &H::AmbitionID), 1, 1},
        {49, count(ambition::Distinction, &H::AmbitionID), 1, 1},
        {50, count(quality::Upright, &H::QualityID), 1, 1},
        {51, count(quality::Loyal, &H::QualityID), 1, 1},
        {52, count(ambition::Quiet, &H::AmbitionID), 1, 1},
        {53, count(ambition::Quiet, &H::AmbitionID), 1, 1},
        {54, count(ambition::Quiet, &H::AmbitionID), 1, 1},
        {55, officials(&H::HuiQiang), 1, 1},
        {56, near(&C::People), 3000, 9000},
        {57, officials(&H::ShenGong), 1, 1},
        {58, who(300, &H::Intelligence), 1, 2},
        {59, who(1, &H::Control), 1, 2},
        {60, officials(&H::KuangNu), 1, 1},
        {61, near(&C::NormalSoldier), 300, 900},
        {62, officials(&H::XianJing), 1, 1},
        {63, near(&C::ChengFang), 6, 18},
        {64, near(&C::KaiHua), 9, 12},
        {65, [](R& r) { return double(r.power.isSelectGenius); }, -1, -1},
        {66, near(&C::XueShu), 9, 12},
        {67, officials(&H::Control), 1, 2},
        {68, officials(&H::Credit), 400, 1196},
        {69, near(&C::ShangYe), 9, 12},
        {70, who(241, &H::Friendly), -9, -1},
        {71, [](R& r) { return double(r.city.getCitySpecialityByName("皮毛")->Sell); }, 50, 100},
        {72, officials(&H::DeathRound), 36, 107},
        {73, near(&C::ZongJiao), 9, 12},
        {74, near(&C::KaiHua), 9, 12},
        {75, [](R& r) { return double(r.place(11).ZongJiao); }, 5, 7},
        {75, here(&C::ZongJiao), 0, 0},
        {76, field(&Army::Morale), 20, 39},
        {77, field(&Army::Morale), 10, 19},
        {78, [](R& r) { return double(r.place(11).XuMu); }, 10, 19},
        {79, [](R& r) { return double(r.town.EventID == state::Normal); }, 1, 1},
        {79, [](R& r) { return double(r.town.NongYe); }, 6, 10},
        {80, who(241, &H::Friendly), -9, -1},
        {81, [](R& r) { return double(r.village.ArmyCount); }, 5000, 9999},
        {82, event(state::Riot), -1, -1},
        {83, near(&C::KaiHua), 9, 12},
        {84, near(&C::KaiHua), 9, 12},
        {85, who(1, &H::Knowledge), 1, 2},
        {85, who(62, &H::Knowledge), 1, 2},
        {86, who(62, &H::Control), 1, 2},
        {87, who(62, &H::Intelligence), 1, 2},
        {88, officials(&H::isAction), -1, -1},
        {89, event(state::Storm), -1, -1},
        {90, officials(&H::Knowledge), 1, 2},
        {91, boats(boat::TowerShip), 1, 1},
        {92, boats(boat::Warship), 1, 1},
        {93, boats(boat::Gunship), 1, 1},
        {94, boats(boat::OceanSailer), 1, 1},
        {95, officials(&H::TanSuo), 1, 1},
        {96, near(&C::XueShu), 5, 9},
        {97, who(61, &H::ShuiBing), 100, 199},
        {98, who(61, &H::ShuiBing), 100, 199},
        {99, who(61, &H::ShuiBing), 100, 199},
        {100, near(&C::YiXue), 8, 24},
        {101, event(state::Plague), -1, -1},
        {102, here(&C::ArmyCount), 700, 700},
        {102, here(&C::HurtSoldier), -700, -700},
        {103, near(&C::People), 6000, 15000},
        {104, here(&C::People), 2000, 5000},
        {105, officials(&H::YiShu), 1, 1},
        {106, count(condition::Eager, &H::StatusID), 4, 4},
        {107, near(&C::YiXue), 6, 18},
        {107, made({"山药", "药材", "丹药", "草药"}), 1, 1},
        {108, here(&C::NormalSoldier), 200, 500}};

    std::set<int> seen;
    for (auto& one : cases) {
        seen.insert(one.technology);
        FullRealm fresh;
        const double before = one.sum(fresh);
        applyTechnology(TechnologyId("T" + std::to_string(one.technology)), fresh.city, fresh.ruler);
        const double change = one.sum(fresh) - before;
        EXPECT_TRUE(change >= one.least && change <= one.most) << "T" << one.technology << ": " << change;
    }
    EXPECT_EQ(seen.size(), 107U);
}

TEST(Research, worksAlsoWhereItsGainIsThereAlready) {
    Realm realm;
    const Heroes pupils = realm.city.getCityOfficalWithoutLeader();
    for (Hero* one : pupils) one->QualityID = quality::Loyal;
    applyTechnology(TechnologyId("T50"), realm.city, realm.ruler);
    EXPECT_EQ(std::ranges::count(pupils, quality::Upright, &Hero::QualityID), 1) << "also the loyal learn";
    for (int time = 0; time < 2; ++time) applyTechnology(TechnologyId("T25"), realm.city, realm.ruler);
    EXPECT_GE(std::ranges::count(realm.city.Events, state::Ore), 2) << "found more often";
}

TEST(Research, costsMoneyGoodsAndAnOfficersTurn) {
    Realm realm;
    City& city = realm.city;
    auto learn = [&](const char* id) { return ResearchOrder::proposal(city, TechnologyId(id)); };
    EXPECT_FALSE(learn("T12").officer) << "nobody can search";
    EXPECT_NE(learn("T12").refusal().find("无人学识达到"), std::string::npos);
    realm.general.TanSuo = realm.general.TianJi = 1, realm.general.Knowledge = 120;
    realm.second.TanSuo = realm.second.TianJi = 1, realm.second.Knowledge = 90;
    realm.scholar.TianJi = 1, realm.scholar.Knowledge = 60;
    realm.marcher.TanSuo = realm.marcher.TianJi = 1, realm.marcher.Knowledge = 59;
    EXPECT_EQ(learn("T12").officer, realm.second.HeroID) << "both skills, and no more learned than it takes";

    realm.power.Money = 5000;
    for (Speciality* goods : story().getAllCitySpecialityList()) goods->Count = 0;
    Speciality &here = realm.goods("C1", "皮毛", 60), &there = realm.goods("C2", "皮毛", 50);
    realm.goods("C1", "铜矿", 150), realm.goods("C2", "铁矿", 50);
    city.HangHai = 399, city.LevelID = level::Two;
    struct Case {
        const char *why, *technology;
        std::function<void(ResearchOrder&)> spoil;
    };
    for (auto& [why, id, spoil] : std::vector<Case>{
             {"请选择执行人物！", "T12", [](ResearchOrder& o) { o.officer.clear(); }},
             {"请选择执行人物！", "T12", [&](ResearchOrder& o) { o.officer = realm.marcher.HeroID; }},
             {"铁矿数量不足！", "T26", nullptr},
             {"硫磺数量不足！", "T22", nullptr},
             {"本城航海值不足400且城市级别不低于二级！", "T92", nullptr},
             {"", "T93", nullptr}, // which a small place may try
             {"操作错误！", "T1", nullptr}}) {
        ResearchOrder order = learn(id);
        if (spoil) spoil(order);
        EXPECT_EQ(order.refusal(), why) << id;
    }

    ASSERT_TRUE(learn("T12").carryOut().done);
    EXPECT_EQ(realm.power.Money, 0);
    EXPECT_EQ(city.getExtraContent(City::money), 5000);
    EXPECT_TRUE(city.TechnologyID.has("T12"));
    EXPECT_EQ(city.NongGeng, 212) << "a fifth more through who has both skills";
    EXPECT_LE(here.Count + there.Count, 15) << "ten are left, and grow by what was learned";
    EXPECT_EQ(realm.second.isAction, 1);
    EXPECT_GT(realm.second.KnowledgeExperience, 0);
    EXPECT_EQ(learn("T13").refusal(), "研发费用不足！");
    realm.power.Money = 100000;
    EXPECT_EQ(learn("T13").officer, realm.general.HeroID);
    const Heroes idle = story().getCityOfficalNoAction(city.InfluenceID, city.CityID);
    for (Hero* one : idle) one->isAction = 1;
    EXPECT_EQ(learn("T13").refusal(), "本地官员本旬都已行动过了。") << "there is nobody to choose";
    for (Hero* one : idle) one->isAction = 0;
    ASSERT_TRUE(learn("T88").carryOut().done);
    EXPECT_EQ(realm.general.isAction, 0) << "who frees all officials frees himself";
}

} // namespace
