#include "model/family/AbdicationOrder.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/Which.h"
#include "data/codes/People.h"
#include "model/city/City.h"
#include "model/family/Household.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Influence.h"
#include "model/influence/Kin.h"
#include <algorithm>

AbdicationOrder AbdicationOrder::proposal(const City& city) { return {city.CityID}; }

std::string AbdicationOrder::refusalAt(const City& city) {
    if (std::string away = notAtCourt(city); !away.empty()) return away;
    return story().isInArmy(rulerOf(city)->HeroID) ? "陛下仍在部队中任职，不能进行退位让贤的操作。" : "";
}

/// A throne has no age: children too, once they are born.
static std::vector<Hero*> sonsOf(HeroId ruler) {
    return which(story().getHeroBrother(ruler), [](const Hero& one) {
        const bool isChild = one.HealthyID == health::Child && one.BirthRound <= story().nGameRounds;
        return one.Sex == "男" && (one.isShow > 0 || isChild);
    });
}

std::vector<Hero*> AbdicationOrder::heirs(const City& city) {
    const Influence* power = city.getInfluence();
    if (!power || !power->Leader()) return {};
    std::vector<Hero*> all;
    if (passesToSons(*power)) all = sonsOf(power->LeaderID);
    else {
        all = story().getInfluenceHeroRetire(power->InfluenceID, power->LeaderID);
        for (Hero* son : story().getHeroBrotherRetire(power->LeaderID))
            if (corpsOfHeir(*son, *power)) all.push_back(son);
    }
    return which(all, [&](const Hero& man) { return mayInherit(man, *power); });
}

bool AbdicationOrder::hasHeirs() const { return !sonsOf(heir).empty(); }

std::string AbdicationOrder::refusal() const {
    const City* place = getCity(city);
    if (!place) return "此地不归我方管辖。";
    if (std::string why = refusalAt(*place); !why.empty()) return why;
    const auto offered = heirs(*place);
    if (offered.empty())
        return passesToSons(*place->getInfluence()) ? "王公以上只能传位于子，而陛下没有可以继位的儿子。"
                                                    : "我方没有可以继位的男子。";
    return std::find(offered.begin(), offered.end(), getHero(heir)) == offered.end() ? "请选择继任！" : "";
}

Outcome AbdicationOrder::carryOut() {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Influence& power = *getCity(city)->getInfluence();
    Hero& old = *power.Leader();
    const Hero& next = *getHero(heir);
    if (!power.setSuccessionLeader(heir)) return refused("此人不能继位。");
    old.AmbitionID = ambition::None; // who lets go of a throne wants no other, and no master
    old.ExtraContent.retired = true;
    old.dealData();
    remember(old, "传位于" + next.getFullName() + "，归隐田园");
    const City* seat = next.getPosition();
    scene = {old.HeroID, heir,
             old.getFullName() + "交出印绶，归隐田园。" + next.getFullName() + "受百官朝贺，继承大业。"};
    const bool court = seat && seat->isMatchCityLook(PlaceKind::AnyCity);
    if (seat && !court)
        scene.text += next.getFullName() + "现驻" + seat->Name + "，须先移驾城市，方能设立宫廷。";
    scene.changes = {{"国号", power.InfluenceName}, {"宫廷", court ? seat->Name : seat ? "未设" : "随军"}};
    return done();
}
