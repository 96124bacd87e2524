#include "CourtTest.h"
#include "core/Numbers.h"
#include "data/codes/Armies.h"
#include "model/court/CourtActions.h"
#include "model/court/Proposal.h"
#include "model/goods/Speciality.h"
#include <cmath>

/// A meeting of two governors and some officials, with full stores.
struct Proposals : CourtMeeting {
    City &place = *getCity(CityId("C3")), &second = *getCity(CityId("C5"));
    Hero &governor = man(place, true), &neighbour = man(second, true), &official = man(seat),
         &rival = man(seat);
    Proposals() {
        power.Money = power.Food = 5000000;
        EXPECT_TRUE(
            Meeting::begin(seat.CityID, {governor.HeroID, neighbour.HeroID, official.HeroID, rival.HeroID})
                .done);
    }
    Proposal proposal(int type) {
        Proposal p{type, official.HeroID};
        p.city = place.CityID;
        return p;
    }
    double coins() {
        double all = power.Money;
        for (City& city : story().tCity) all += city.getExtraContent(City::money);
        return all;
    }
    int people() {
        int all = 0;
        for (City& city : story().tCity) all += city.People;
        return all;
    }
    int stock(const char* good) {
        return story().getCitySpecialityCountByName(power.InfluenceID, {good})[good];
    }
    /// So much of a good lies in places of the power.
    void lay(std::vector<std::pair<const char*, int>> goods) {
        const auto places = power.getCityList();
        auto city = places.begin();
        for (auto [name, count] : goods)
            for (; count > 0; count -= 9999) {
                Speciality& good = *(*city++)->getCitySpeciality().front();
                good.Name = name, good.Count = std::min(count, 9999);
                good.dealData();
            }
    }
    void isJailed(const Hero& hero) {
        EXPECT_EQ(hero.IdentityID, identity::Captive);
        EXPECT_FALSE(hero.isCityLeader() || hero.isArmyJob() || hero.OfficalID);
        EXPECT_EQ(hero.InfluenceID, power.InfluenceID);
    }
};

TEST_F(Proposals, theRulerDoesNotPleadWithHimself) {
    Proposal plea{4, governor.HeroID};
    plea.city = place.CityID;
    EXPECT_TRUE(plea.words().starts_with("臣" + place.Name + "太守")) << plea.words();
    EXPECT_EQ(plea.words().find("蔓延"), std::string::npos) << "it stays where it is";
    plea.hero = ruler.HeroID, plea.city = seat.CityID;
    EXPECT_TRUE(plea.words().starts_with("陛下，" + seat.Name + "爆发瘟疫")) << plea.words();
}

TEST_F(Proposals, aStrickenPlaceIsHelpedAsItsGovernorCan) {
    governor.Control = 80, governor.ShenGong = governor.RenDe = 1;
    City &town = *getCity(CityId("C2")), &foreign = *getCity(CityId("C4"));
    place.NearCity = IdList<CityKind>("C2,C4");
    for (City* near : {&town, &foreign}) near->LookID = LookId("L9");
    town.InfluenceID = power.InfluenceID, foreign.InfluenceID = InfluenceId("C2");
    place.dealData(), town.dealData(), foreign.dealData();
    struct Case {
        int type, money, food;
        std::vector<City*> gain;
        int CityFields::*first;
        int CityFields::*second;
        int byMoney, byFood;
    };
    const std::vector<City*> all{&place, &town, &foreign};
    for (auto& [type, money, food, gain, first, next, byMoney, byFood] :
         {Case{1, 40000, 4000, {&place}, &City::ChengFang, &City::ArmyCount, 240, 240},
          Case{1, 0, 0, {&place}, &City::ChengFang, &City::ArmyCount, 0, 0},
          Case{2, 40000, 4000, {&town}, &City::NongGeng, &City::Area, 8, 160},
          Case{3, 40000, 40000, {&town}, &City::JianZhu, &City::People, 12, 160},
          Case{4, 40000, 40000, {&town}, &City::YiXue, &City::People, 8, 160},
          Case{5, 40000, 40000, {&town}, &City::YiXue, &City::NormalSoldier, 8, 160}}) {
        std::vector<std::pair<int, int>> had;
        for (const City* one : all) had.push_back({one->*first, one->*next});
        const int granary = power.Food;
        const double before = coins();
        const auto reply = proposal(type).accept(money, food);
        for (std::size_t i = 0; i < all.size(); ++i) {
            const bool gains = std::ranges::count(gain, all[i]);
            EXPECT_EQ(all[i]->*first - had[i].first, gains ? byMoney : 0)
                << type << " " << all[i]->CityID.text();
            EXPECT_EQ(all[i]->*next - had[i].second, gains ? byFood : 0)
                << type << " " << all[i]->CityID.text();
        }
        EXPECT_EQ(coins(), before) << type;
        EXPECT_EQ(power.Food, granary - food) << type;
        EXPECT_NE(reply.words.find("+" + std::to_string(byMoney)), std::string::npos) << reply.words;
        EXPECT_TRUE(proposal(type).refuse().ofRuler);
        EXPECT_EQ(proposal(type).words().find("受惠的是邻近的" + town.Name + "，不是本城）") !=
                      std::string::npos,
                  type > 1);
    }
    place.EventID = state::Flood;
    EXPECT_TRUE(Proposal::next());
    governor.isAction = 0, Meeting::held()->isSilent = false;
    town.LookID = look::City2, town.dealData();
    const auto next = Proposal::next();
    EXPECT_FALSE(next && next->type == 2) << "nobody would be helped";
}

TEST_F(Proposals, anArmyGetsWhatItsOfficersAskFor) {
    Army& troops = army("C1", 3000);
    troops.Experience = 0, troops.HurtSoldier[0] = 500;
    auto asked = [&](int type) {
        Proposal p{type, troops.LeaderID};
        p.army = troops.ArmyID;
        return p;
    };
    const int food = power.Food, money = power.Money;
    asked(6).accept();
    EXPECT_EQ(troops.Experience, 1);
    EXPECT_EQ(power.Food, food - 3000);
    asked(7).accept();
    EXPECT_EQ(troops.ArmyCount[0], 4000);
    asked(8).accept();
    EXPECT_EQ(troops.ArmyCount[0], 4500);
    EXPECT_EQ(troops.HurtSoldier[0], 0);
    EXPECT_EQ(power.Money, money - 20000);
    power.Food = 2999;
    EXPECT_EQ(asked(6).accept().words, "将军莫急，我另有安排。");
    EXPECT_EQ(power.Food, 2999);
}

TEST_F(Proposals, whoIsAccusedGoesToPrison) {
    Army& troops = army("C1", 3000);
    troops.LieutenantID = governor.HeroID, troops.dealData();
    for (int type : {10, 12, 16, 20}) {
        governor.IdentityID = identity::Official, governor.isAction = 0;
        place.setLeader(governor.HeroID);
        governor.ExtraContent.relations = {};
        Proposal p = proposal(type);
        p.accused = governor.HeroID;
        const int friendly = governor.Friendly;
        const std::string name = governor.getFullName(), asked = p.words();
        EXPECT_NE(asked.find("准奏则将" + name + "革职下狱"), std::string::npos) << asked;
        EXPECT_EQ(asked.find(place.Name + place.Name), std::string::npos) << asked;
        const auto answer = p.accept();
        EXPECT_TRUE(answer.ofRuler && answer.words.ends_with("（" + name + "已革职下狱）")) << answer.words;
        isJailed(governor);
        EXPECT_EQ(governor.getCloseValue(official) < 0, type == 12 || type == 16) << type;
        EXPECT_EQ(governor.Friendly != friendly, type == 12);
        EXPECT_EQ(Meeting::held()->present().size(), 3u);
    }
    Army draft;
    draft.Name = "新军", draft.LeaderID = official.HeroID, draft.InfluenceID = power.InfluenceID;
    draft.ArmyType = armyType::Field, draft.Position = official.Position, draft.ArmyCount[0] = 9000;
    story().addArmy(draft);
    const int people = seat.People;
    const std::string fate = "新军9000人就此解散，归" + seat.Name + "为民";
    Proposal lie = proposal(20);
    lie.accused = official.HeroID;
    EXPECT_NE(lie.words().find("革职下狱，" + fate), std::string::npos) << "the ruler knows before he agrees";
    for (int type : {10, 12, 20}) {
        lie.type = type, lie.accused = rival.HeroID;
        const std::string asked = lie.words(), threat = "革职下狱；驳回而查明是诬告，则将";
        EXPECT_NE(asked.find(threat + official.getFullName() + "革职下狱，" + fate), std::string::npos)
            << "true or false, they sound alike: " << asked;
        if (type == 20) break;
        lie.refuse();
        EXPECT_EQ(official.IdentityID, identity::Official) << "a true one only waits";
    }
    const std::string words = lie.refuse().words;
    EXPECT_NE(words.find("给我拿下！（" + fate + "）"), std::string::npos) << words;
    isJailed(official);
    EXPECT_EQ(rival.IdentityID, identity::Official);
    EXPECT_TRUE(story().getArmyJob2Leader(official.HeroID).empty());
    EXPECT_EQ(seat.People, people + 9000);
}

TEST_F(Proposals, aPurgeSparesGovernorsAndAbleMen) {
    for (Hero* hero : {&governor, &rival, &official}) hero->CultureID = culture::India;
    governor.Control = rival.Control = 20, official.Control = 150;
    governor.Power = rival.Power = 20;
    Proposal p = proposal(11);
    p.hero = neighbour.HeroID;
    EXPECT_NE(p.words().find("准奏则将" + rival.getFullName()), std::string::npos) << p.words();
    EXPECT_TRUE(p.accept().words.ends_with("已革职）"));
    EXPECT_EQ(rival.IdentityID, identity::Free);
    EXPECT_LT(rival.getCloseValue(neighbour), 0);
    EXPECT_EQ(governor.IdentityID, identity::Official);
    EXPECT_EQ(official.IdentityID, identity::Official);
}

TEST_F(Proposals, greatOfficesBuildWithWhatThePowerHas) {
    lay({{"青砖", 12000}, {"粘土", 6000}, {"铁矿", 12000}, {"皮革", 4000}});
    const double before = coins();
    const int places = story().tCity.size(), bricks = stock("青砖"), clay = stock("粘土"),
              iron = stock("铁矿"), leather = stock("皮革");
    Proposal granary = proposal(14);
    granary.name = "中阳仓";
    EXPECT_TRUE(granary.accept().ofRuler);
    EXPECT_EQ(int(story().tCity.size()), places + 1);
    const City& built = *story().getCityByName("中阳仓").front();
    EXPECT_EQ(built.nX - place.nX, 168);
    EXPECT_EQ(built.People, 30000);
    EXPECT_EQ(stock("青砖"), bricks - 10000);
    EXPECT_EQ(stock("粘土"), clay - 5000);
    EXPECT_EQ(coins(), before);

    Proposal weapon = proposal(15);
    weapon.name = "铁甲";
    const int money = power.Money;
    weapon.accept();
    EXPECT_EQ(stock("铁矿"), iron - 10000);
    EXPECT_EQ(stock("皮革"), leather - 3000);
    EXPECT_EQ(power.Money, money - 100000);

    place.LevelID = level::Five;
    Proposal salt = proposal(18);
    salt.money = 5000;
    salt.accept();
    EXPECT_EQ(place.LevelID, level::Six);
    EXPECT_EQ(coins(), before);

    file(Boost{place.CityID, 0.1}, 31);
    Action& work = *running<Boost>(place.CityID).front();
    Proposal help = proposal(19);
    help.work = work.ActionID;
    help.accept();
    EXPECT_EQ(work.Days, 1);
    EXPECT_EQ(coins(), before) << "help is free";
}

TEST_F(Proposals, aCrowdedPlaceSharesItsPeople) {
    Proposal p = proposal(17);
    p.people = 10001, p.money = 100010, p.food = 10001;
    const int there = place.People, here = second.People, all = people(), food = power.Food;
    const double before = coins();
    p.accept();
    EXPECT_EQ(place.People, there - 10001);
    EXPECT_EQ(second.People, here + 10001);
    EXPECT_EQ(people(), all);
    EXPECT_EQ(coins(), before);
    EXPECT_EQ(power.Food, food - 10001);
    neighbour.setSlave();
    EXPECT_FALSE(p.accept().ofRuler) << "nobody is left who could take them in";
    EXPECT_EQ(people(), all);
}

TEST_F(Proposals, aCousinJoinsAndABanquetBringsPeopleCloser) {
    const auto heroes = story().tHero.size();
    EXPECT_NE(proposal(9).accept().words.find("已加入"), std::string::npos);
    EXPECT_EQ(story().tHero.size(), heroes + 1);
    governor.Friendly = 300, ruler.Friendly = 400;
    proposal(13).accept();
    EXPECT_GE(governor.Friendly, 305);
    Proposal p = proposal(16);
    p.accused = governor.HeroID, governor.Friendly = 500;
    p.refuse();
    EXPECT_EQ(governor.Friendly, 490);
}

/// Governors of stricken places speak first; others need a draw, an office and a good name.
TEST_F(Proposals, eachSpeaksOnceAndThenTheHallIsSilent) {
    place.EventID = state::Plague, place.NearCity = IdList<CityKind>("C2"), place.dealData();
    City& town = *getCity(CityId("C2"));
    town.InfluenceID = power.InfluenceID, town.LookID = look::Town, town.dealData();
    auto first = Proposal::next();
    ASSERT_TRUE(first);
    EXPECT_EQ(first->type, 4);
    EXPECT_TRUE(governor.isAction) << "whatever the ruler answers";
    official.PersonalityID = personality::Resolute, official.OfficalID = OfficeId("O54");
    official.Friendly = ruler.Friendly, official.Honor = 100;
    official.addRelation(Relation::benefactor, ruler.HeroID);
    int banquets = 0;
    for (int i = 0; i < 100; ++i) {
        official.isAction = 0, Meeting::held()->isSilent = false;
        if (auto p = Proposal::next(); p && p->type == 13) ++banquets;
    }
    EXPECT_NEAR(banquets, 30, 15);
    official.isAction = governor.isAction = neighbour.isAction = rival.isAction = 1;
    EXPECT_FALSE(Proposal::next());
    governor.isAction = 0;
    EXPECT_FALSE(Proposal::next()) << "he doesn't ask twice";
}
