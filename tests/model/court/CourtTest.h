#pragma once
#include "../army/ArmyTest.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "model/court/Meeting.h"

/// The player holds court in C1, in the first ten days of a January.
struct CourtMeeting : ArmyTest {
    City& seat = *getCity(CityId("C1"));
    Influence& power = *getInfluence(InfluenceId("C1"));
    Hero& ruler = *power.Leader();
    explicit CourtMeeting(std::shared_ptr<const Rules> rules = sampleRules()) : ArmyTest(std::move(rules)) {
        power.CultureID = culture::Han, ruler.Sex = "男", seat.LevelID = level::Three;
        ruler.isAction = 0;
    }
    Hero& man(City& place, bool governs = false) {
        Hero& hero = officer("C1");
        hero.Position = place.CityID;
        hero.dealData();
        if (governs) place.setLeader(hero.HeroID);
        return hero;
    }
    /// Days of the orders alone; places and armies stand still.
    void pass(int days) {
        for (; days > 0; --days)
            for (Action* order : story().getActionList())
                if (getAction(order->ActionID) == order) order->doAction();
    }
};

/// The meeting runs: a governor and two officials attend, and the treasury is full.
struct HeldCourt : CourtMeeting {
    City& place = *getCity(CityId("C3"));
    Hero &governor = man(place, true), &official = man(seat), &other = man(seat);
    explicit HeldCourt(std::shared_ptr<const Rules> rules = sampleRules()) : CourtMeeting(std::move(rules)) {
        power.Money = power.Food = 10000000;
        EXPECT_TRUE(Meeting::begin(seat.CityID, {governor.HeroID, official.HeroID, other.HeroID}).done);
    }
    double store(const City& city) const { return city.getExtraContent(City::money); }
    bool says(const std::string& words) {
        for (auto& line : told())
            if (line.find(words) != std::string::npos) return true;
        return false;
    }
    std::vector<std::string> told() {
        std::vector<std::string> all;
        for (auto& line : game.world->reports<TurnResult>()) all.push_back(line.content);
        for (auto& page : game.world->reports<Notice>()) all.push_back(page.title + "：" + page.content);
        return all;
    }
};
