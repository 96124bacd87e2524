#include "model/court/Meeting.h"
#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/influence/Throne.h"
#include "model/world/World.h"
#include <algorithm>

std::string Meeting::refusalAt(const City& place) {
    const Influence* power = place.getInfluence();
    const Hero* ruler = power ? power->Leader() : nullptr;
    if (!ruler || !place.isOfPlayer()) return "此地不归我方管辖。";
    if (ruler->Position != place.CityID) return "朝会须在君主所在的城市举行。";
    if (ruler->isAction > 0) return "陛下本回合已经行动过了。";
    if (std::string why = whyNoCourt(*power); !why.empty()) return why;
    if (quota(place) <= 0) return "势力初立，爵位与声望都不足以召集官员上朝。";
    return story().isFstRoundOfMonth() ? "" : "朝会只在每月上旬举行。";
}

/// By the power's rank: how many more it may call, and from how far away, in map pixels.
struct Court {
    double room;
    int reach;
};
static const Court& courtOf(const Influence& power) {
    static constexpr Court courts[] = {{0, 0},       {1.55, 4800}, {1.52, 4000}, {1.51, 3600}, {1.5, 3000},
                                       {1.48, 2400}, {1.45, 2000}, {1.4, 1600},  {1.35, 1200}, {1.3, 1000},
                                       {1.2, 800},   {1, 600},     {0, 0}};
    return courts[std::clamp(power.level(), 0, 12)];
}

static bool isNear(const City& seat, const City& city, const Influence& power) {
    const MapPoint here = World::getCenterPoint(seat), there = World::getCenterPoint(city);
    return isHit(here.x, here.y, there.x, there.y, courtOf(power).reach);
}

int Meeting::quota(const City& place) {
    static constexpr int seats[] = {0, 3, 5, 7, 10, 12, 15, 20, 25}; // by the place's level
    const Influence* power = place.getInfluence();
    if (!power) return 0;
    return cut(seats[place.getValue2Level()] * courtOf(*power).room + getMathSQRT(power->Famous));
}

std::vector<Hero*> Meeting::invited(const City& place) {
    const Influence* power = place.getInfluence();
    std::vector<Hero*> all;
    if (!power || quota(place) <= 0) return all;
    auto invite = [&](Hero* hero) {
        if (hero && !std::ranges::count(all, hero)) all.push_back(hero);
    };
    auto officers = [&](const City& city) {
        for (const Army* army : city.getCityFightArmyList())
            for (Hero* hero : army->officers()) invite(hero);
    };
    invite(place.Leader());
    for (Hero* hero : place.getCityOffical())
        if (hero->IdentityID != identity::Ruler && hero->OfficalID) invite(hero);
    officers(place);
    for (const City* city : power->getCityList()) {
        if (city == &place || !isNear(place, *city, *power)) continue;
        invite(city->Leader());
        officers(*city);
    }
    return all;
}

std::vector<Hero*> Meeting::fullHall(const City& place, std::vector<Hero*> offered) {
    struct Guest {
        Hero* hero;
        std::vector<City*> brings;
    };
    std::ranges::stable_sort(offered, std::greater(), &Hero::getHeroTotal);
    std::vector<Guest> guests;
    for (Hero* hero : offered)
        guests.push_back({hero, Meeting{place.CityID, place.InfluenceID, {hero->HeroID}}.places(Neighbours)});
    std::vector<Hero*> hall;
    while (int(hall.size()) < quota(place) && !guests.empty()) {
        const auto next = std::ranges::max_element(guests, {}, [](const Guest& guest) {
            return std::pair(guest.hero->isCityLeader(), guest.brings.size());
        });
        const std::vector<City*> brought = next->brings;
        hall.push_back(next->hero);
        guests.erase(next);
        for (Guest& guest : guests)
            std::erase_if(guest.brings, [&](City* one) { return std::ranges::count(brought, one) > 0; });
    }
    return hall;
}

static std::optional<Meeting>* kept() {
    return GlobalConstant::world ? &GlobalConstant::world->ofRound<std::optional<Meeting>>() : nullptr;
}
Meeting* Meeting::held() { return kept() && *kept() ? &**kept() : nullptr; }

Outcome Meeting::begin(CityId id, const std::vector<HeroId>& attendees) {
    const City* city = getCity(id);
    if (!city || !kept()) return refused("此地不归我方管辖。");
    if (std::string why = refusalAt(*city); !why.empty()) return refused(why);
    if (attendees.empty()) return refused("请选择与会人员。");
    if (int(attendees.size()) > quota(*city)) return refused("与会人员过多。");
    *kept() = Meeting{id, city->InfluenceID, attendees};
    return done();
}

void Meeting::end() {
    Meeting* meeting = held();
    if (!meeting) return;
    if (Hero* ruler = meeting->ruler()) ruler->setHeroAction(true);
    for (Hero* hero : meeting->present()) hero->setHeroAction(true);
    kept()->reset();
}

bool isNeededAtCourt(const Hero& person) {
    const City* seat = person.isInfluenceLeader() ? person.getPosition() : nullptr;
    return seat && Meeting::refusalAt(*seat).empty();
}
bool isInReachOfCourt(const City& place) {
    const Influence* power = place.getInfluence();
    const City* seat = power && power->Leader() ? power->Leader()->getPosition() : nullptr;
    if (!seat || !whyNoCourt(*power).empty()) return false;
    Meeting next{seat->CityID, power->InfluenceID};
    for (const Hero* guest : Meeting::invited(*seat)) next.attendees.push_back(guest->HeroID);
    return std::ranges::count(next.places(Meeting::NeighboursOfCities), &place) > 0;
}
Influence* courtPower() { return Meeting::held() ? Meeting::held()->getPower() : nullptr; }
std::vector<Hero*> freeAtCourt() { return Meeting::held() ? Meeting::held()->free() : std::vector<Hero*>(); }
std::vector<City*> governedAtCourt() {
    return Meeting::held() ? Meeting::held()->places() : std::vector<City*>();
}

City* Meeting::getPlace() const { return getCity(place); }
Influence* Meeting::getPower() const { return getInfluence(power); }
Hero* Meeting::ruler() const { return getPower() ? getPower()->Leader() : nullptr; }

std::vector<Hero*> Meeting::present() const {
    std::vector<Hero*> all;
    for (HeroId id : attendees)
        if (Hero* hero = getHero(id); hero && hero->InfluenceID == power && hero->HealthyID != health::Dead &&
                                      isOfficial(hero->IdentityID))
            all.push_back(hero);
    return all;
}
std::vector<Hero*> Meeting::free() const {
    auto all = present();
    std::erase_if(all, [](const Hero* hero) { return hero->isAction > 0; });
    return all;
}

bool Meeting::reaches(const City& city) const { return isNear(*getPlace(), city, *getPower()); }

std::vector<City*> Meeting::places(Reach reach, bool (*fits)(const City&), ActionStyleId unless) const {
    std::vector<City*> all;
    auto offer = [&](City* city) {
        if (city->InfluenceID == power && !std::ranges::count(all, city) && (!fits || fits(*city)) &&
            (!unless || runningOf(unless, city->CityID.text()).empty()))
            all.push_back(city);
    };
    for (const Hero* hero : present()) {
        if (!hero->isCityLeader()) continue;
        City& own = *hero->getPosition();
        offer(&own);
        if (reach == Neighbours || (reach == NeighboursOfCities && own.isMatchCityLook(PlaceKind::AnyCity)))
            for (City* near : own.getNearCity()) offer(near);
    }
    return all;
}

void Meeting::settle(HeroId official, City* to, double money) {
    if (Influence* payer = getPower(); payer && money > 0) {
        money = std::min(money, double(payer->Money)); // nobody gets more than there was
        payer->setMoney(-money);
        if (to) to->addExtraContent(City::money, to->getExtraContent(City::money) + money);
    }
    if (Hero* hero = getHero(official)) hero->setHeroAction(true);
}
