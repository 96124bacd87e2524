#include "model/search/PersonsMet.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/StoryInfo.h"
#include "data/Lookup.h"
#include "model/city/City.h"
#include "model/city/YoungOfficers.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"

Hero* recommendedAt(const City& place) {
    const Heroes people = story().getHeroRecommend(place.CityID);
    return people.empty() ? nullptr : people[std::size_t(randomNumber(0, int(people.size()) - 1))];
}

/// Where he stands; else the first place of his power.
static const City* homeFor(const Hero& officer) {
    if (const City* place = officer.getPosition()) return place;
    const Influence* power = officer.getInfluence();
    const Cities places = power ? power->getCityList() : Cities();
    return places.empty() ? nullptr : places.front();
}

Hero* addPupil(const Hero& mentor, const Hero& sponsor) {
    const City* home = homeFor(mentor);
    const Influence* power = mentor.getInfluence();
    if (!home || !power) return nullptr;
    Hero pupil = youngOfficer(*home, power, chance(0.5) ? "男" : "女");
    takeAfter(pupil, mentor);
    present(pupil, *home, sponsor);
    return story().addHero(pupil);
}

Hero* addHeroine(const Hero& officer, const Hero& sponsor) {
    const City* home = homeFor(officer);
    const Influence* power = officer.getInfluence();
    if (!home || !power) return nullptr;
    Hero girl = youngOfficer(*home, power, "女");
    auto from = [](int least) { return least + cut(randomReal() * 10); };
    girl.Control = from(60), girl.Power = from(80), girl.Intelligence = from(70), girl.Knowledge = from(50);
    present(girl, *home, sponsor, false);
    return story().addHero(girl);
}
