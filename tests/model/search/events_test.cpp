#include "SearchTest.h"
#include "data/codes/Armies.h"
#include "model/army/Army.h"
#include "model/goods/Speciality.h"
#include "model/search/Encounters.h"
#include <map>

namespace {

struct CityEvents : SearchTest {
    CityEvents() {
        for (auto& value : City::DEVELOPMENT) place.*value.value = 400;
        place.People = 100000, place.NormalSoldier = 5000, place.ArmyCount = 20000, place.HurtSoldier = 700;
        place.Area = 50000, place.Tax = 21, place.TechnologyID.clear();
        place.dealData();
        power.Money = power.Food = 100000;
        for (Hero* hero : power.getHeroList())
            if (hero != &officer) hero->StatusID = condition::Inspired;
        for (Army* army : story().getAllArmyList()) story().deleteInfluenceArmy(army->ArmyID);
        Army draft;
        draft.Name = "军", draft.ArmyType = armyType::Field, draft.InfluenceID = power.InfluenceID;
        draft.LeaderID = HeroId("H121"), draft.Position = place.CityID;
        draft.ArmyCount[0] = 1000, draft.HurtSoldier[0] = 100;
        story().addArmy(draft);
    }
    /// All that an event could give or take, the whole realm's goods and people with it.
    std::vector<std::pair<std::string, double>> figures() const {
        std::vector<std::pair<std::string, double>> all{{"money", power.Money},
                                                        {"store", place.getExtraContent(City::money)},
                                                        {"food", power.Food},
                                                        {"fame", power.Famous}};
        for (auto& [value, name] : City::DEVELOPMENT) all.emplace_back(name, place.*value);
        double goods = 0, men = 0, hurt = 0, eager = 0;
        for (const Speciality* one : story().getAllCitySpecialityList()) goods += one->Count;
        for (const Army* army : story().getAllArmyList())
            men += army->getArmyCount(), hurt += army->getHurtSoldier();
        for (const Hero* hero : power.getHeroList()) eager += hero->StatusID == condition::Eager;
        for (auto& [name, value] : std::initializer_list<std::pair<const char*, double>>{
                 {"people", place.People},
                 {"reserve", place.NormalSoldier},
                 {"garrison", place.ArmyCount},
                 {"wounded", place.HurtSoldier},
                 {"land", place.Area},
                 {"tax", place.Tax},
                 {"techs", place.TechnologyID.size()},
                 {"control", officer.Control},
                 {"might", officer.Power},
                 {"wit", officer.Intelligence},
                 {"learning", officer.Knowledge},
                 {"medicine", officer.YiShu},
                 {"life", officer.DeathRound},
                 {"goods", goods},
                 {"men", men},
                 {"hurt", hurt},
                 {"eager", eager},
                 {"staff", double(power.getHeroList().size())},
                 {"persons", double(story().tHero.size())}})
            all.emplace_back(name, value);
        return all;
    }
};

/// Both answers of all events: exactly what changes, and nothing else.
TEST(CityEvent, doesWhatItSaysAndNothingElse) {
    struct Case {
        const char *event, *accepted, *declined;
    };
    static const char* const same = nullptr;
    const Case cases[] = {{"E1", "control+10 might+10 wit+10 learning+10 eager+1", same},
                          {"E2", "garrison+1000 wounded-700", same},
                          {"E3", "medicine+1", same},
                          {"E4", "fame+1", same},
                          {"E5", "wit-1 learning+2", "wit+1"},
                          {"E6", "might+1 learning-2", "wit+1 life+108"},
                          {"E7", "staff+1", ""},
                          {"E8", "staff+1 persons+1", ""},
                          {"E9", "food-30000 农耕+10 民忠+80 声誉+30", "food+10000 民忠-80"},
                          {"E10", "民忠+40 商业+40 声誉+20 tax-10", "商业-120 tax+29"},
                          {"E11", "money-5000 store+5000 农耕+20 民忠+40 农业+40", "治安+20"},
                          {"E12", "学术+20 techs+1", "农耕+10 学术-30"},
                          {"E13", "money-5000 store+5000 医学+20", "民忠-40"},
                          {"E14", "money-3000 store+3000 武器+10", ""},
                          {"E15", "农耕+20 农业+480 声誉+10 people+5000 reserve-5000", "农业-340"},
                          {"E16", "money-10000 store+10000 工艺+10 建筑+10 学术+10", ""},
                          {"E17", "医学+2", same},
                          {"E18", "people-10000 garrison+10000", "民忠+40"},
                          {"E19", "garrison+3000", same},
                          {"E20", "money+3000", same},
                          {"E21", "军事+30", same},
                          {"E22", "garrison-2000 staff-1", same},
                          {"E23", "money-10000 store+10000 工艺+10 艺术+10 开化+10 商业+59", ""},
                          {"E24", "民忠+40 治安+40", "wit+2 民忠-40 治安-40"},
                          {"E25", "food-50000 people+5000 land+20000", ""},
                          {"E26", "工艺+40 城防-100 治安-100 goods+300", ""},
                          {"E27", "food-10000 garrison+700 wounded-700 men+100 hurt-100", ""},
                          {"E28", "staff+1 persons+1", ""},
                          {"E29", "", ""}};
    struct Realm : CityEvents {
        void TestBody() override {}
    };
    auto inOrder = [](std::string text) { // the order of the words says nothing
        std::multiset<std::string> words;
        for (std::size_t at; !text.empty(); text = at == text.npos ? "" : text.substr(at + 1))
            at = text.find(' '), words.insert(text.substr(0, at));
        return words;
    };
    for (auto& one : cases)
        for (bool accepted : {true, false}) {
            Realm realm;
            const auto before = realm.figures();
            applyCityEvent(one.event, accepted, realm.officer, realm.officer);
            const auto after = realm.figures();
            std::string changes;
            for (std::size_t i = 0; i < before.size(); ++i)
                if (const int change = int(after[i].second - before[i].second))
                    changes += (changes.empty() ? "" : " ") + before[i].first + (change > 0 ? "+" : "") +
                               std::to_string(change);
            EXPECT_EQ(inOrder(changes), inOrder(accepted || !one.declined ? one.accepted : one.declined))
                << one.event << (accepted ? " accepted" : " declined");
        }
}

TEST_F(CityEvents, takesNoMoreThanThereIs) {
    power.Money = 1200, power.Food = 500;
    applyCityEvent("E11", true, officer, officer), applyCityEvent("E9", true, officer, officer);
    EXPECT_EQ(power.Money, 0);
    EXPECT_EQ(place.getExtraContent(City::money), 1200);
    EXPECT_EQ(power.Food, 0);
}

TEST_F(CityEvents, bringsPeopleWhoRememberTheirPatron) {
    const Hero& sponsor = *power.Leader();
    officer.Control = 100, officer.Power = 55, officer.Intelligence = 81, officer.Knowledge = 99;
    officer.dealData();
    const std::string note = applyCityEvent("E8", true, officer, sponsor);
    const Hero* pupil = nullptr;
    for (const Hero& hero : story().tHero) pupil = &hero; // the last
    EXPECT_EQ(note, "（" + pupil->getFullName() + "已拜门下）");
    EXPECT_EQ(pupil->Control, 90);
    EXPECT_EQ(pupil->Power, 49);
    EXPECT_EQ(pupil->Intelligence, 72);
    EXPECT_EQ(pupil->Knowledge, 89);
    EXPECT_EQ(pupil->InfluenceID, power.InfluenceID);
    EXPECT_EQ(pupil->Position, place.CityID);
    EXPECT_EQ(pupil->getHeroAge(), 15);
    EXPECT_NE(pupil->Introduction.find(sponsor.getFullName()), std::string::npos);
    EXPECT_EQ(pupil->getHeroRelation2ExtraContent(officer.HeroID), std::vector{Relation::bole});
    EXPECT_EQ(officer.getHeroRelation2ExtraContent(pupil->HeroID), std::vector{Relation::student});

    applyCityEvent("E28", true, officer, sponsor);
    for (const Hero& hero : story().tHero) pupil = &hero;
    EXPECT_EQ(pupil->Sex, "女");
    EXPECT_TRUE(pupil->Power >= 80 && pupil->Power <= 89) << pupil->Power;
    EXPECT_FALSE(pupil->isCity2ExtraContent(place.CityID)) << "she owns nothing but her bow";
}

} // namespace
