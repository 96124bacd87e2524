#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/SampleGame.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "model/action/Action.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/events/Events.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"
#include <gtest/gtest.h>

namespace {

/// Turns of history that other stories bring, in a realm made up for them: the player rules C5.
struct Scripted : testing::Test {
    RunningGame game{sampleGame(), InfluenceId("C5")};
    Influence& ours = *getInfluence(InfluenceId("C5"));
    void SetUp() override { setRandomSeed(7); }

    static City& place(const char* id, const char* owner) {
        City* city = getCity(CityId(id));
        if (!city) {
            City draft = *getCity(CityId("C1"));
            draft.CityID = CityId(id), draft.LeaderID.clear();
            city = draft.addCity();
        }
        city->InfluenceID = InfluenceId(owner), city->LookID = look::City2, city->LevelID = level::Three;
        city->ArmyCount = 150000, city->People = 500000, city->CultureID = culture::Han;
        city->dealData();
        return *city;
    }
    static Action& order(const char* kind, int days) {
        Action draft;
        draft.Style = ActionStyleId(kind), draft.Days = days;
        draft.addAction();
        return *getAction(draft.ActionID);
    }
    /// On which days, counted from the first, something happened; it ends by itself.
    static std::vector<int> live(const char* kind, int days, std::function<double()> figure) {
        const ActionId id = order(kind, days).ActionID;
        std::vector<int> happened;
        for (int day = 1; getAction(id) && day <= days + 1; ++day) {
            const double before = figure();
            getAction(id)->doAction();
            if (figure() != before) happened.push_back(day);
        }
        EXPECT_FALSE(getAction(id)) << kind;
        return happened;
    }
    static double volunteers(const char* power) {
        return double(story().getInfluenceArmyOutList(InfluenceId(power)).size());
    }
};
using Days = std::vector<int>;

TEST_F(Scripted, theCourtReturnsToItsCapital) {
    City& capital = place("C56", "C5");
    auto money = [&] { return double(ours.Money); };
    EXPECT_EQ(live("R88", 5, money), Days()) << "the ruler is elsewhere";
    ours.Leader()->Position = capital.CityID, ours.Leader()->dealData();
    EXPECT_EQ(live("R88", 1, money), Days()) << "its window closes on the first day";
    const int before = ours.Money;
    EXPECT_EQ(live("R88", 5, money), Days{1});
    EXPECT_EQ(ours.Money, before + before / 5);
    GlobalConstant::InfluenceID = InfluenceId("C1");
    EXPECT_EQ(live("R88", 5, money), Days()) << "another rules";
}

TEST_F(Scripted, anOldEmperorComesHome) {
    Hero& emperor = *getHero(HeroId("H169"));
    emperor.clearOffical2();
    City& town = place("C41", "C5");
    town.ShengYu = 200;
    auto repute = [&] { return double(town.ShengYu); };
    EXPECT_EQ(live("R89", 5, repute), Days());
    emperor.setOffical(ours.InfluenceID, town.CityID);
    EXPECT_EQ(live("R89", 5, repute), Days{1});
    EXPECT_TRUE(ours.isAttachedWithInfluence(InfluenceId("C6")));
}

TEST_F(Scripted, theLastIslandGetsHelpEveryTenDays) {
    place("C3002", "C5");
    Hero draft = *getHero(HeroId("H5"));
    draft.HeroID = HeroId("W001"), draft.IdentityID = identity::Official,
    draft.InfluenceID = ours.InfluenceID;
    story().addHero(draft);
    Influence friends = *getInfluence(InfluenceId("C2"));
    friends.InfluenceID = InfluenceId("C8"), friends.Money = 25000, friends.Food = 1000;
    Influence& giver = *story().addInfluence(friends);
    place("C1", "C1");
    const int money = ours.Money;
    EXPECT_EQ(live("R90", 30, [&] { return double(giver.Money); }), (Days{1, 11, 21}));
    EXPECT_EQ(ours.Money, money + 25000) << "he gives what he has, and no more";
    EXPECT_GE(volunteers("C5"), 3);
}

TEST_F(Scripted, townsRiseUnderTheBannersOfThoseWhoHoldOut) {
    place("C313", "C1");
    getInfluence(InfluenceId("C1"))->CultureID = culture::Nomad;
    auto pages = [&] { return double(game.world->reports<Notice>().size()); };
    int risings = 0;
    for (int i = 0; i < 20; ++i) {
        const Days days = live("R149", 180, pages);
        for (int day : days) EXPECT_TRUE(day == 1 || day == 91) << day;
        risings += int(days.size());
    }
    EXPECT_GT(risings, 10);
    EXPECT_LT(risings, 30) << "every second time";
    EXPECT_EQ(game.world->reports<Notice>().back().title, "义军围城");
    const ActionId over = order("R149", 180).ActionID;
    ours.StyleID = rank::Emperor;
    getAction(over)->doAction();
    EXPECT_FALSE(getAction(over)) << "the player is emperor";
}

TEST_F(Scripted, theMongolsUniteUnderTheirKhan) {
    GlobalConstant::InfluenceID = InfluenceId("C1");
    story().config().ID = "E00024";
    story().updateRound(43417 - story().nGameRounds);
    Influence& mongols = *getInfluence(InfluenceId("C2"));
    City& camp = *mongols.getCityList().front();
    camp.LookID = look::NomadCourt, camp.People = 100000, camp.ArmyCount = 20000, camp.dealData();
    doSpecialEvent();
    EXPECT_EQ(camp.ArmyCount, 20000) << "another leads them";
    getHero(HeroId("H1"))->getEmployed(mongols.InfluenceID, camp.CityID);
    mongols.LeaderID = HeroId("H1"), mongols.dealData();
    doSpecialEvent();
    EXPECT_EQ(camp.People, 120000);
    EXPECT_EQ(camp.ArmyCount, 40000);
    EXPECT_EQ(game.world->reports<Notice>().size(), 1u);
}

TEST_F(Scripted, aRiverTellsWhomItStruck) {
    GlobalConstant::InfluenceID = InfluenceId("C1");
    place("C157", "C2");
    City &city = place("C55", "C1"), &port = place("C208", "C1");
    Hero& official = *getHero(HeroId("H7"));
    official.getEmployed(city.InfluenceID, city.CityID);
    while (!story().isThirdRoundOfMonth() || story().nGameMonth != 6) story().updateRound(1);
    port.NongYe = 500;
    const int culture = city.KaiHua;
    for (int year = 0; year < 100 && game.world->reports<Notice>().empty(); ++year) doSpecialEvent();
    ASSERT_EQ(game.world->reports<Notice>().size(), 1u);
    EXPECT_GT(city.KaiHua, culture) << "cities suffer as from any flood";
    EXPECT_EQ(port.NongYe, 1);
    const std::string& news = game.world->reports<Notice>()[0].content;
    for (const std::string& word :
         {city.Name + "受灾", port.Name + "城防与各业尽毁", std::string("1名官员受伤")})
        EXPECT_NE(news.find(word), std::string::npos) << word;
}

TEST_F(Scripted, governorsRiseAgainstTheTang) {
    story().config().ID = "E00023";
    struct Case {
        int round;
        const char *officer, *place, *name;
    };
    for (auto& [round, officer, seatId, name] :
         {Case{27212, "T034", "C69", "大燕"}, {27216, "T035", "C56", "大周"}}) {
        City &seat = place(seatId, "C1"), &capital = place("C1800", "C1");
        Hero draft = *getHero(HeroId("H7"));
        draft.HeroID = HeroId(officer), draft.InfluenceID = InfluenceId("C1"), draft.Position = seat.CityID,
        draft.IdentityID = identity::Official, draft.HealthyID = health::Adult;
        Hero& rebel = *story().addHero(draft);
        story().updateRound(round - story().nGameRounds);
        doSpecialEvent();
        EXPECT_EQ(seat.InfluenceID, "C1") << "the capital still stands";
        capital.InfluenceID = InfluenceId("C2"), capital.dealData();
        doSpecialEvent();
        const Influence* empire = rebel.getInfluence();
        ASSERT_TRUE(empire);
        EXPECT_EQ(empire->InfluenceName, name);
        EXPECT_EQ(empire->StyleID, rank::Emperor);
        EXPECT_EQ(seat.InfluenceID, empire->InfluenceID);
        EXPECT_EQ(seat.ArmyCount, 300000);
    }
}

} // namespace
