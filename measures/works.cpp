#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "data/rules/Rules.h"
#include "model/action/Timed.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/round/Round.h"
#include "model/works/GreatWorks.h"
#include "model/works/PlaceRules.h"
#include "model/works/WorkOrder.h"
#include "model/world/Game.h"
#include "stage/Files.h"
#include <algorithm>
#include <cstdio>
#include <map>
#include <string>

/// ./bench works [--story CODE] [--years N]: when a ruler who holds the places of a great work and keeps them
/// well can begin it, how long it takes, and what he waited for last. He begins each as soon as he can.

struct Course {
    std::string waitsFor;
    int begun = 0, done = 0; ///< rounds
};

static std::string nameOf(const GreatWork& work) {
    const PowerEventRow* row = story().getInfluenceEventByID(work.done);
    return row ? row->Event : work.kind;
}
static std::string firstLine(std::string text) { return text.substr(0, text.find('\n')); }
/// Without the officer's words: what is missing first.
static std::string missing(const WorkOrder& order) {
    const std::string refusal = order.refusal(), figures = refusal.substr(refusal.find('\n') + 1);
    return firstLine(figures);
}

/// What a good ruler's orders come to in a season: better government, goods for the next level, caravans.
static void keepWell(const Influence& power) {
    for (City* place : power.getCityList()) {
        for (int i = 12; i < 20; ++i) {
            int& value = place->*City::DEVELOPMENT[i].value;
            value = std::min(920, value + 15);
        }
        place->ArmyCount = std::max(place->ArmyCount, 40000);
        if (place->isMatchCityLook(PlaceKind::AnyCity)) {
            place->setBoom(1000);
            if (place->ExtraContent.need)
                for (auto& need : *place->ExtraContent.need) need.count = 0;
        }
        place->dealData();
    }
}
/// One more technology a year.
static void research(const Influence& power) {
    for (City* place : power.getCityList(PlaceKind::AnyCity))
        for (auto& row : story().rules().tCityTechnology)
            if (place->addTechnology(row.ID)) break;
}

/// The best people govern the largest places.
static void appoint(Influence& power) {
    Heroes idle;
    for (Hero& person : story().tHero)
        if (person.isShow > 0 && person.HealthyID == health::Adult && person.HeroID != power.LeaderID &&
            person.IdentityID != identity::Consort && person.IdentityID != identity::PastEmperor &&
            !person.isCityLeader())
            idle.push_back(&person);
    std::ranges::stable_sort(idle, std::greater(), [](const Hero* one) { return one->getHeroTotal(); });
    Cities vacant = power.getCityList();
    std::erase_if(vacant, [](const City* one) { return one->Leader(); });
    std::ranges::stable_sort(vacant, std::greater(), [](const City* one) { return one->People; });
    for (std::size_t i = 0; i < std::min(vacant.size(), idle.size()); ++i) {
        idle[i]->clearOffical2();
        idle[i]->setOffical(power.InfluenceID, vacant[i]->CityID);
        vacant[i]->setLeader(idle[i]->HeroID);
    }
}
/// The realm is his, with low taxes and land for everybody.
static void takeOver(Influence& power) {
    for (City& place : story().tCity) {
        place.removeLeader();
        place.InfluenceID = power.InfluenceID, place.Tax = 10;
        place.dealData();
    }
    power.removeEvents(power.getFarmlandSystem());
    power.setEvents(farmland::WellField);
}

int main(int count, char** words) {
    std::string code = "E00008";
    int years = 40;
    for (int i = 1; i + 1 < count; i += 2) {
        const std::string option = words[i], value = words[i + 1];
        if (option == "--story") code = value;
        if (option == "--years") years = std::stoi(value);
    }
    std::string error;
    if (!openGame(stage::files::programFolder() + "data/sqlite/new/" + code + ".sqlite", error))
        return std::fprintf(stderr, "%s\n", error.c_str()), 1;
    setRandomSeed(1);
    Influence& power = *getInfluence(GlobalConstant::InfluenceID);
    takeOver(power);
    const int first = story().nGameRounds;
    std::map<std::string, Course> all;
    for (int round = 0; round < years * 36; ++round) {
        if (round % 9 == 0) keepWell(power);
        if (round % 36 == 0) research(power), appoint(power);
        power.Money = std::max(power.Money, 20000000), power.Food = std::max(power.Food, 50000000);
        for (const GreatWork& work : greatWorks()) {
            Course& course = all[work.kind];
            if (course.begun && !course.done && runningOf(ActionStyleId(work.kind)).empty())
                course.done = story().nGameRounds;
            if (course.begun) continue;
            const City* site = getCity(siteOf(work));
            const WorkOrder order{siteOf(work), power.LeaderID};
            if (!site) course.waitsFor = "no place " + siteOf(work).text();
            else if (!order.work()) course.waitsFor = "another work, or its time";
            else if (!order.refusal().empty()) course.waitsFor = missing(order);
            else if (order.carryOut().done) course.begun = story().nGameRounds;
        }
        Round().finish();
        if (!getInfluence(power.InfluenceID)) return std::printf("the realm fell\n"), 1;
    }
    int never = 0;
    for (const GreatWork& work : greatWorks()) {
        const Course& course = all[work.kind];
        never += !course.begun;
        std::printf("%-5s %s  ", work.kind.c_str(), nameOf(work).c_str());
        if (course.begun) std::printf("%d", course.begun / 36);
        else std::printf("never");
        if (course.done) std::printf("  %d months", (course.done - course.begun) / 3);
        std::printf("  %s\n", course.waitsFor.c_str());
    }
    std::printf("works %d count\nnever %d count\nyears %d count\n", int(all.size()), never,
                (story().nGameRounds - first) / 36);
}
