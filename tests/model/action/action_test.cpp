#include "data/SampleGame.h"
#include "data/StoryInfo.h"
#include "model/action/Remembered.h"
#include "model/army/ArmyTasks.h"
#include "data/Lookup.h"
#include "model/city/City.h"
#include "model/city/Settlers.h"
#include "model/court/CourtActions.h"
#include "model/court/Focus.h"
#include "model/court/Overseers.h"
#include "model/events/Deadlines.h"
#include "model/hero/Journeys.h"
#include "model/trade/TradeActions.h"
#include <gtest/gtest.h>

template <class Kind> static std::string again(const std::string& object, const std::string& target) {
    Action stored;
    stored.ObjectID = object, stored.Target = target;
    const Kind content = contentOf<Kind>(stored);
    Action written;
    ActionWriter form(written);
    Kind(content).describe(form);
    form.finish();
    return written.ObjectID + " " + written.Target;
}

TEST(TimedActions, WhatGamesHaveStoredIsReadAndWrittenAlike) {
    struct Case {
        std::string (*again)(const std::string&, const std::string&);
        const char *object, *target;
    };
    const Case cases[] = {
        {again<Journey>, "H12", "C3"},
        {again<TakingOffice>, "H12", R"({"city":"C3","influence":"C1","replaces":""})"},
        {again<Encouragement>, "AH1", "7"},
        {again<Confusion>, "AH1", "7_C1"},
        {again<Reinforcement>, "AH1", "1_300,0,20,0,0_320_C5"},
        {again<Transfer>, "C7",
         R"({"armycount":500,"hero":"H1","back":1,"back_city":"C2","influence":"C1"})"},
        {again<Migration>, "C1,C2", "12000"},
        {again<Founding>, "AH1", "新野|A3|C9"},
        {again<Boost>, "C1", "0.2"},
        {again<Overseer>, "A1",
         R"({"days":90,"influence":"C1","hero":"H1","hero_corrupted":0.25,"hero_total":310})"},
        {again<Focus>, "C1", R"({"木材":0.1,"铁矿":1})"},
        {again<TributeDemand>, "C1", R"({"money":100,"food":2000})"},
        {again<Import>, "K1",
         R"({"total":9,"gain":0,"mode":1,"days":20,"country":"大宛","country_id":"K1",)"
         R"("speciality":[{"name":"战马","count":40}],"influence":"C1","city":"C4","from":"敦煌"})"}};
    for (auto& one : cases)
        EXPECT_EQ(one.again(one.object, one.target), std::string(one.object) + " " + one.target);
}

TEST(TimedActions, WhatCannotBeReadIsEmpty) {
    for (const char* target : {"", "{", "[1]", "7", R"({"speciality":7,"city":[1]})"}) {
        Action stored;
        stored.Target = target;
        const auto caravan = contentOf<Import>(stored);
        EXPECT_TRUE(caravan.cargo.empty() && !caravan.hub && !caravan.power) << target;
    }
}

TEST(TimedActions, AnOrderRunsOnItsLastDayAndIsGoneBefore) {
    RunningGame game;
    City& place = *getCity(CityId("C2"));
    const int people = place.People;
    file(Migration{CityId("C1"), CityId("C2"), 100}, 2);
    Action& order = *running<Migration>().front();
    order.doAction();
    EXPECT_EQ(place.People, people);
    order.doAction();
    EXPECT_EQ(place.People, people + 100);
    EXPECT_TRUE(running<Migration>().empty());
}

/// Who was called, and appointed fifty days later, could be called away ten days after that.
TEST(TimedActions, WhatIsHeardAgainIsRememberedAnew) {
    RunningGame game;
    remember("post H7", 60);
    for (int day = 0; day < 50; ++day) running<Remembered>().front()->doAction();
    remember("post H7", 60);
    ASSERT_EQ(running<Remembered>().size(), 1u);
    EXPECT_EQ(running<Remembered>().front()->Days, 60);
}

TEST(TimedActions, AnOrderThatSeveralPowersCanGiveNamesItsGiver) {
    RunningGame game;
    EXPECT_FALSE(file(Transfer{CityId("C7"), 500}, 3)) << "nobody's men would be the player's";
    const auto player = file(Transfer{CityId("C7"), 500, {}, {}, 0, {}, InfluenceId("C1")}, 3),
               other = file(Transfer{CityId("C2"), 500, {}, {}, 0, {}, InfluenceId("C2")}, 3);
    EXPECT_TRUE(isOfPlayer(*getAction(player)));
    EXPECT_FALSE(isOfPlayer(*getAction(other)));
}

TEST(TimedActions, ASignInANameDoesNotShiftWhatFollows) {
    RunningGame game;
    file(Founding{ArmyId("AH1"), "新|野", AreaId("A3"), CityId("C9")}, 5);
    const auto founding = current<Founding>(ArmyId("AH1"));
    ASSERT_TRUE(founding);
    EXPECT_EQ(founding->name, "新野");
    EXPECT_EQ(founding->neighbour, "C9");
}

namespace {
/// Its second day ends all orders of the place, its own too.
struct Quarrel {
    static constexpr auto kind = "R900";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    CityId place;
    int day = 0;
    static inline int ended = 0;
    void describe(auto& form) { form.object(place), form.target(day); }
    bool onDay(Action& order) {
        if (++day == 2) endAll<Quarrel>(place);
        else keep(order, *this);
        return true;
    }
    void onLastDay() { ++ended; }
};
} // namespace
template <> const bool runs<Quarrel> = enterKind<Quarrel>();

TEST(TimedActions, AnOrderThatItsOwnDayEndsHasNoLastDay) {
    RunningGame game;
    const CityId place("C1");
    file(Quarrel{place}, 2);
    Action& order = *running<Quarrel>(place).front();
    order.doAction();
    ASSERT_EQ(current<Quarrel>(place)->day, 1) << "what it remembered";
    order.doAction();
    EXPECT_TRUE(running<Quarrel>(place).empty());
    EXPECT_EQ(Quarrel::ended, 0);
}
