#include "model/family/VisitOrder.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "model/city/City.h"
#include "model/hero/Affinity.h"
#include "model/family/Household.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/influence/Kin.h"
#include <algorithm>

VisitOrder VisitOrder::proposal(const City& city) { return {city.CityID}; }

/// He himself, his wives and his children.
static bool isOfHisHouse(const Hero& hero, const Influence& power) {
    const Kin kin = kinOf(hero, power);
    return kin == Kin::Himself || kin == Kin::Spouse || kin == Kin::Child;
}
std::vector<Hero*> VisitOrder::hosts(const City& city) {
    const Influence* power = city.getInfluence();
    std::vector<Hero*> all;
    if (!power || !power->Leader()) return all;
    for (const City* place : power->getCityList())
        for (Hero* hero : story().getCityHero(place->CityID))
            if (hero->HealthyID == health::Adult && hero->isShow > 0 && !isOfHisHouse(*hero, *power))
                all.push_back(hero);
    return all;
}
int VisitOrder::distance(const Hero& ruler, const Hero& person) {
    return std::abs(ruler.Friendly - person.Friendly);
}

std::string VisitOrder::refusal() const {
    const City* place = getCity(city);
    if (!place) return "此地不归我方管辖。";
    if (std::string why = rulerActed(*place); !why.empty()) return why;
    const auto offered = hosts(*place);
    if (offered.empty()) return "我方境内没有可以拜访的人。";
    return std::find(offered.begin(), offered.end(), getHero(person)) == offered.end() ? "请选择拜访对象！"
                                                                                       : "";
}

/// His standing against the host's own gifts, as far as they are of one mind.
static int gain(const Influence& power, const Hero& ruler, const Hero& host) {
    const double standing = (power.Famous + ruler.getHeroTotal()) / 2.0 - host.getHeroTotal();
    const double sympathy = 0.15 * (ruler.AmbitionID == host.AmbitionID) +
                            0.07 * (ruler.PersonalityID == host.PersonalityID) +
                            0.10 * (ruler.QualityID == host.QualityID);
    return cut(std::ceil(std::abs(standing) * sympathy));
}

Outcome VisitOrder::carryOut() {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    const City& place = *getCity(city);
    Hero &ruler = *rulerOf(place), &host = *getHero(person);
    const int before = distance(ruler, host);
    scene = {ruler.HeroID, person};
    if (ruler.ParentID && ruler.ParentID == host.ParentID)
        scene.text = ruler.getHeroAge() >= host.getHeroAge() ? "兄长，若有所求，他日不妨直说。"
                                                             : "贤弟，若有所求，他日不妨直说。";
    else if (before < 10)
        scene.text = before < 5 ? "大人视吾如手足，他日若受邀请，必举家来投，义无返顾！"
                                : "君与吾惺惺相惜，若有所求，不妨直说。";
    else {
        const int steps = gain(*place.getInfluence(), ruler, host);
        approach(host, ruler, steps);
        scene.text = "（" + host.getFullName() +
                     (steps > 6   ? "感觉相见恨晚"
                      : steps > 3 ? "感觉相谈甚欢"
                      : steps > 0 ? "感觉增加好感"
                                  : "感觉话不投机") +
                     "）";
    }
    const int now = distance(ruler, host);
    scene.changes = {
        {"与陛下心意相距", std::to_string(now), now < before ? std::to_string(now - before) : ""}};
    ruler.setHeroAction(true), host.setHeroAction(true);
    return done();
}
