#include "model/court/ConfiscationOrder.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/codes/People.h"
#include "model/city/City.h"
#include "model/court/Errand.h"
#include "model/court/Meeting.h"
#include "model/court/Supervision.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include <algorithm>
#include <cmath>

std::vector<Hero*> ConfiscationOrder::targets() {
    std::vector<Hero*> all;
    if (!Meeting::held()) return all;
    for (const Action* watch : running<Supervision>())
        if (const City* place = getCity(contentOf<Supervision>(*watch).place);
            place && place->InfluenceID == Meeting::held()->power)
            for (Hero* official : place->getCityOffical()) // what the ruler owns is his own already
                if (official->IdentityID != identity::Ruler && !std::ranges::count(all, official))
                    all.push_back(official);
    return all;
}
std::vector<Hero*> ConfiscationOrder::officials() {
    return Meeting::held() ? Meeting::held()->free() : std::vector<Hero*>();
}

ConfiscationOrder ConfiscationOrder::proposal() {
    ConfiscationOrder order;
    if (const Hero* clean =
            bestForErrand(officials(), [](const Hero& hero) { return 100 - hero.getHeroCorruptedValue(); }))
        order.official = clean->HeroID;
    auto others = targets();
    std::erase(others, getHero(order.official));
    auto loot = [order](const Hero& hero) { return ConfiscationOrder{hero.HeroID, order.official}.amount(); };
    if (const Hero* richest = bestOf(others, loot)) order.target = richest->HeroID;
    return order;
}

double ConfiscationOrder::owned() const {
    const Hero *owner = getHero(target), *assessor = getHero(official);
    return owner && assessor && Meeting::held()
               ? owner->getAllProperty2Influence(Meeting::held()->power, assessor)
               : 0;
}
double ConfiscationOrder::amount() const {
    const Hero* owner = getHero(target);
    return owner ? std::floor(owned() * owner->getProperty2HeroCorrupted() + 0.5) : 0;
}
double ConfiscationOrder::bribe() const {
    const Hero* thief = getHero(official);
    return thief ? std::floor(amount() * thief->getProperty2HeroCorrupted() + 0.5) : 0;
}

Prospects ConfiscationOrder::prospects() const {
    const double gained = amount() - bribe();
    return {{"家产总值", doNumber(owned(), 2, "两")},
            {"收归国库", doNumber(gained, 2, "两")},
            {"其余散失", doNumber(owned() - gained, 2, "两")}};
}
std::string ConfiscationOrder::advice() const {
    const Hero* owner = getHero(target);
    if (!owner) return "";
    return std::string(owner->getHeroCorruptedValue() < 24 ? "此人并非巨贪：亲友将与执行官员结怨。"
                                                           : "此人贪墨成性，亲友无话可说。") +
           "他在我方境内的家产全失，国库只得其贪墨所得。";
}

std::string ConfiscationOrder::refusal() const {
    if (targets().empty()) return "没有受监察的官员。请先在吏部下令“地方监察”。";
    if (!std::ranges::count(targets(), target, &Hero::HeroID)) return "请选择目标人物。";
    if (!std::ranges::count(officials(), official, &Hero::HeroID) || official == target)
        return "请选择执行官员。";
    return "";
}

Outcome ConfiscationOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Meeting& court = *Meeting::held();
    Hero &owner = *getHero(target), &assessor = *getHero(official);
    const double all = owned(), kept = bribe(), gained = amount() - kept,
                 corrupted = owner.getHeroCorruptedValue();
    court.settle(official);
    if (corrupted < 24) owner.resent(official, Relation::dissident, Relation::deadly_enemy);
    const auto houses = assessor.getCity2ExtraContent();
    City* const* home = randomOf(houses);
    if (home && kept > 0)
        assessor.addExtraContent(Holding::Money, (*home)->CityID,
                                 assessor.getExtraContent(Holding::Money, (*home)->CityID) + kept);
    if (gained > 0) court.getPower()->setMoney(gained);
    owner.removeAllProperty2Influence(court.power);
    owner.dealData();
    if (home) graft(assessor, corrupted, nullptr);
    assessor.dealData();
    return done("臣，已查没" + owner.getFullName() + "家产" + doNumber(all) + "两，收归国库" +
                doNumber(gained) + "两，其余散失。");
}
