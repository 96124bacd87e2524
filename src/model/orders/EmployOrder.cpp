#include "model/orders/EmployOrder.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/court/Execution.h"
#include "model/hero/Hero.h"
#include "model/hero/Affinity.h"
#include "model/influence/Influence.h"
#include "model/influence/Kin.h"
#include "model/orders/Envoys.h"
#include <algorithm>
#include <cmath>
#include <tuple>

std::vector<Hero*> EmployOrder::offered(const City& city) {
    const Influence* power = city.getInfluence();
    auto all = power ? power->getAllSimpleHeroAndPrisoner() : std::vector<Hero*>();
    std::erase_if(all, [&](const Hero* one) { return !may(*one, *power, Fate::IsHired); });
    return all;
}

std::string EmployOrder::refusalAt(const City& city) {
    return offered(city).empty() ? "我方境内目前没有在野之士，也没有俘虏。" : "";
}

double EmployOrder::reluctance(const City& city, const Hero& person, const Hero& adviser) {
    const auto luck = randomState(); // a look must not change what will happen
    double sum = 0;
    for (int i = 0; i < 16; ++i) {
        setRandomSeed(std::uint64_t(i));
        sum += city.getAdvisePrisonerSuccessful(&person, &adviser);
    }
    setRandomState(luck);
    return sum / 16;
}
static EmployOrder::Mood moodAt(double reluctance) {
    return reluctance < -10  ? EmployOrder::Willing
           : reluctance < 10 ? EmployOrder::Wavering
                             : EmployOrder::Unwilling;
}
EmployOrder::Mood EmployOrder::mood(const City& city, const Hero& person, const Hero& adviser) {
    return moodAt(reluctance(city, person, adviser));
}
int EmployOrder::loyalty(const City& city, const Hero& person) {
    const Influence* power = city.getInfluence();
    const Hero* ruler = power ? power->Leader() : nullptr;
    return ruler ? std::max(0, person.loyaltyTo(*ruler)) : 0;
}
bool EmployOrder::canBeKept(const City& city, const Hero& person) {
    constexpr int gifts = 20; // what a season's worth of them adds
    return loyalty(city, person) >= Hero::LOYAL - gifts;
}
const Hero* EmployOrder::callOf(const City& city, const Hero& person) {
    const Hero* head = person.getHeroFamilyLeader();
    return head && head != &person && head->callsKin() &&
                   !story().isOneHouse(head->InfluenceID, city.InfluenceID) && !story().isWife(person.HeroID)
               ? head
               : nullptr;
}
const char* EmployOrder::name(Mood mood) {
    static constexpr const char* names[] = {"无意", "犹豫", "愿意"};
    return names[mood];
}

HeroId EmployOrder::bestAdviser(const City& city, const Hero* person) {
    const Hero* best = nullptr;
    std::tuple<int, double, double> most;
    for (const Hero* one : story().getCityOfficalNoAction(city.InfluenceID, city.CityID)) {
        const double value = person ? -reluctance(city, *person, *one) : one->Intelligence;
        const std::tuple worth(person ? moodAt(-value) : 0, readinessOf(*one), value);
        if (!best || worth > most) best = one, most = worth;
    }
    return best ? best->HeroID : HeroId();
}

EmployOrder EmployOrder::proposal(const City& city) {
    EmployOrder order{city.CityID, {}, bestAdviser(city)};
    const Hero* adviser = getHero(order.adviser);
    if (!adviser) return order;
    std::tuple<bool, bool, bool, int, double> least;
    for (const Hero* person : offered(city)) {
        const double doubt = reluctance(city, *person, *adviser);
        const Mood mood = moodAt(doubt); // of those who come at once the ablest
        const std::tuple value(isCondemned(*person), callOf(city, *person) != nullptr,
                               !canBeKept(city, *person), -int(mood),
                               mood == Willing ? -person->getHeroTotal() : doubt);
        if (!order.person || value < least) least = value, order.person = person->HeroID;
    }
    if (const Hero* person = getHero(order.person)) order.adviser = bestAdviser(city, person);
    return order;
}

std::string EmployOrder::refusal() const {
    const City* place = getCity(city);
    if (!place || !place->isOfPlayer()) return "此地不归我方管辖。";
    if (std::string nobody = refusalAt(*place); !nobody.empty()) return nobody;
    const auto all = offered(*place), idle = story().getCityOfficalNoAction(place->InfluenceID, city);
    if (idle.empty()) return nobodyFree(*place);
    auto has = [](const std::vector<Hero*>& list, HeroId id) {
        return std::any_of(list.begin(), list.end(), [=](Hero* one) { return one->HeroID == id; });
    };
    if (!has(all, person)) return "请选择要录用的人。";
    return has(idle, adviser) ? "" : "请选择执行人物！";
}

Outcome EmployOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    City& place = *getCity(city);
    Hero &wanted = *getHero(person), &official = *getHero(adviser);
    official.setHeroAction(true);
    if (place.getAdvisePrisonerSuccessful(&wanted, &official) < 0) {
        wanted.getEmployed(place.InfluenceID, city);
        wanted.setHeroAction(true);
        official.updateHeroExperience(Ability::Intelligence, 100);
        official.setCredit(wanted.getHeroTotal() / 10);
        return done("蒙主公不弃，愿效犬马之劳。");
    }
    // Talking brings them closer; another day he may say yes.
    const Influence* power = place.getInfluence();
    if (const Hero* ruler = power ? power->Leader() : nullptr) {
        const int nearer = (1000 - std::abs(wanted.Friendly - official.Friendly)) / 100;
        approach(wanted, *ruler, nearer);
        official.setCredit(nearer);
    }
    return done("盛情心领，容我再思量些时日。");
}
