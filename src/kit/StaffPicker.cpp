#include "kit/StaffPicker.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/Which.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"

using People = std::vector<Hero*>;

static People without(const People& list, HeroId person) {
    return which(list, [=](const Hero& one) { return one.HeroID != person; });
}
static HeroId rulerOf(const City& place) {
    const Influence* power = place.getInfluence();
    return power ? power->LeaderID : HeroId();
}
static People freeIn(const City& place) {
    return without(story().getArmyOtherHero(place.InfluenceID, place.CityID), place.LeaderID);
}
static People subjectsOf(const City& place) {
    return place.getInfluence() ? without(story().getHeroList(place.InfluenceID), rulerOf(place)) : People();
}
static People builders(const City& place, int least) {
    return which(freeIn(place), [=](const Hero& one) {
        return one.Control > least && one.Knowledge > least && one.ShenGong > 0;
    });
}

People staffOffered(Staff::Source source, const City* at) {
    if (source == Staff::Commoners) return story().getSimpleHero();
    if (!at) return {};
    const City& place = *at;
    const InfluenceId power = place.InfluenceID;
    switch (source) {
    case Staff::Idle: return story().getCityHeroNoAction(power, place.CityID);
    case Staff::Acted: return story().getCityHeroAction(power, place.CityID);
    case Staff::Free:
    case Staff::Movable: return freeIn(place);
    case Staff::Subjects: return subjectsOf(place);
    case Staff::Titled: return story().getCityOffical2Conferment(power);
    case Staff::Prisoners: return story().getCityPrisoner(place.CityID);
    case Staff::Residents:
        return place.getInfluence() ? without(story().getCityHero(power, place.CityID), rulerOf(place))
                                    : People();
    case Staff::Elsewhere: {
        People all;
        if (const Influence* owner = place.getInfluence())
            for (const City* other : owner->getCityList())
                if (other != &place)
                    for (Hero* one : without(freeIn(*other), owner->LeaderID)) all.push_back(one);
        return all;
    }
    case Staff::Builders: return builders(place, 80);
    case Staff::Architects: return builders(place, 90);
    case Staff::Craftsmen: return builders(place, 70);
    case Staff::Overlooked:
        return which(subjectsOf(place), [](const Hero& one) { return one.getHeroTotal() < 300; });
    case Staff::Strategists:
        return which(subjectsOf(place), [](const Hero& one) { return one.Intelligence > 75; });
    default: return {};
    }
}

void pickStaff(const Staff& wish, std::function<void(std::vector<HeroId>)> then) {
    openWindow<CityHRHeroListWin>(wish, std::move(then));
}

CityHRHeroListWin::CityHRHeroListWin(const Staff& wish, std::function<void(std::vector<HeroId>)> then)
    : CityAffairHeroListWin(
          {.figures = "统帅 武艺 智谋 学识", .most = wish.most, .chosen = wish.chosen, .title = wish.title},
          std::move(then)) {
    list().sortBy(0), list().sortBy(0);
    list().setRows(wish.people.empty() ? staffOffered(wish.source, getCity(wish.city)) : wish.people);
}
