#include "model/family/MatchOrder.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/Which.h"
#include "data/codes/People.h"
#include "model/city/City.h"
#include "model/family/Household.h"
#include "model/family/Marriage.h"
#include "model/influence/Influence.h"
#include <algorithm>

MatchOrder MatchOrder::proposal(const City& city) { return {city.CityID}; }

std::vector<Hero*> MatchOrder::grooms(const City& city) {
    const Hero* ruler = rulerOf(city);
    return ruler ? story().getInfluenceMaleHero(city.InfluenceID, ruler->HeroID) : std::vector<Hero*>();
}

std::vector<Hero*> MatchOrder::brides() const {
    const City* place = getCity(city);
    const Hero* man = getHero(groom);
    if (!place || !man) return {};
    const InfluenceId we = place->InfluenceID;
    auto ours = [we](const Hero& woman) {
        if (woman.IdentityID == identity::Free || woman.IdentityID == identity::Captive) {
            const City* home = woman.getPosition();
            return home && home->InfluenceID == we;
        }
        return woman.InfluenceID == we;
    };
    auto all = which(story().getAllAdultHeroList(), [&](const Hero& woman) {
        return woman.Sex == "女" && woman.isShow > 0 && ours(woman) && !story().isWife(woman.HeroID) &&
               mayWed(*man, woman);
    });
    auto gap = [man](const Hero* woman) { return std::abs(woman->Friendly - man->Friendly); };
    std::stable_sort(all.begin(), all.end(), [&](Hero* a, Hero* b) { return gap(a) < gap(b); });
    return all;
}

std::string MatchOrder::refusal() const {
    const City* place = getCity(city);
    if (!place) return "此地不归我方管辖。";
    if (std::string why = rulerActed(*place); !why.empty()) return why;
    auto has = [](const std::vector<Hero*>& list, HeroId id) {
        return std::find(list.begin(), list.end(), getHero(id)) != list.end();
    };
    const auto men = grooms(*place);
    if (men.empty()) return "我方没有未婚的男子可以赐婚。";
    if (!has(men, groom)) return "请选择男方！";
    const auto women = brides();
    if (women.empty()) return "我方境内没有可以许配给" + getHero(groom)->getFullName() + "的女子。";
    return has(women, bride) ? "" : "请选择女方！";
}

/// What a happy match brings one of them.
static PalaceScene::Change rejoice(Hero& hero) {
    const int abilities = hero.getHeroTotal(), merit = hero.Credit;
    delight(hero);
    hero.setHeroAction(true);
    return {hero.getFullName(), "能力+" + std::to_string(hero.getHeroTotal() - abilities),
            "功勋+" + std::to_string(hero.Credit - merit)};
}

Outcome MatchOrder::carryOut() {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Hero &man = *getHero(groom), &woman = *getHero(bride);
    wed(man, woman);
    scene = {groom, bride,
             "蒙陛下赐婚，" + man.getFullName() + "与" + woman.getFullName() +
                 "喜结连理。二人叩谢圣恩，愿同心报效。"};
    scene.changes = {rejoice(man), rejoice(woman)};
    return done();
}
