#include "model/court/CourtOrder.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include <algorithm>

const std::vector<const CourtKind*>& CourtOrder::kinds() {
    static const std::vector<const CourtKind*> all = [] {
        std::vector<const CourtKind*> both = ordersAtPlaces(), others = ordersForPeople();
        both.insert(both.end(), others.begin(), others.end());
        std::ranges::sort(both, {}, &CourtKind::number);
        return both;
    }();
    return all;
}
const CourtKind& CourtOrder::kind() const { return **std::ranges::find(kinds(), number, &CourtKind::number); }

// What most of them have in common

std::vector<CourtKind::Term> CourtKind::usualTerms() {
    return {{"持续壹旬", 10}, {"持续两旬", 20}, {"持续壹月", 30}, {"持续两月", 60}, {"持续叁月", 90}};
}
int CourtKind::days(const CourtOrder& order) const {
    return terms.empty() ? 0 : terms[std::size_t(order.term)].days;
}
int CourtKind::price(const CourtOrder& order) const { return grants ? order.money : 0; }
double CourtKind::effect(const CourtOrder& order) const { return order.gain(); }
std::string CourtKind::gains(const CourtOrder& order) const {
    return std::to_string(cut(order.gain())) + unit;
}
CourtKind::Merit CourtKind::merit(const CourtOrder& order, bool) const {
    return {brings, gains(order), effect(order)};
}
double CourtKind::worth(const CourtOrder& order) const { return order.gain(); }

// Whom and what it can be given

std::vector<Hero*> CourtOrder::officials() const {
    const Meeting* court = Meeting::held();
    auto all = court ? court->free() : std::vector<Hero*>();
    std::erase_if(all, [&kind = kind()](const Hero* hero) { return !kind.suits(*hero); });
    return all;
}
std::vector<City*> CourtOrder::places() const {
    return Meeting::held() ? kind().places(*Meeting::held()) : std::vector<City*>();
}
std::vector<Army*> CourtOrder::armies() const {
    return Meeting::held() ? kind().armies(*Meeting::held()) : std::vector<Army*>();
}
std::vector<Hero*> CourtOrder::children() const {
    return Meeting::held() ? kind().children(*Meeting::held()) : std::vector<Hero*>();
}

int CourtOrder::most() const {
    const Meeting* court = Meeting::held();
    return court ? std::clamp(court->getPower()->Money, 0, 1000000) : 0;
}
double CourtOrder::gain() const {
    const Hero* hero = getHero(official);
    const CourtKind& kind = this->kind();
    if (!Meeting::held() || !hero || (kind.grants && money <= 0) ||
        (kind.target == CourtKind::Place && !getCity(place)) ||
        (kind.target == CourtKind::Troops && !getArmy(army)))
        return 0;
    return kind.gain(*this, *hero);
}

// What is proposed

/// What an order brings grows with the root of its grant at best: more than this never comes back.
static constexpr int enough = 1000;

CourtOrder CourtKind::propose(CourtOrder order) const {
    const int money = grants ? std::min(order.most(), enough) : 0;
    const auto officials = order.officials();
    const auto places = order.places();
    const auto armies = order.armies();
    const auto children = order.children();
    auto choose = [&](auto& member, const auto& offered, auto id) {
        auto best = member;
        double most = 0;
        for (const auto* record : offered) {
            member = record->*id;
            if (const double worth = this->worth(order); !best || worth > most) best = member, most = worth;
        }
        member = best;
    };
    auto chooseAll = [&](int choice) {
        order = CourtOrder{.number = number, .money = money, .choice = choice};
        if (!officials.empty()) order.official = officials.front()->HeroID;
        choose(order.place, places, &City::CityID);
        choose(order.army, armies, &Army::ArmyID);
        choose(order.child, children, &Hero::HeroID);
        order.official.clear();
        choose(order.official, officials, &Hero::HeroID);
        return worth(order) > 0;
    };
    for (int choice = 0; choice < choicesToTry(places); ++choice)
        if (chooseAll(choice)) return order;
    chooseAll(0);
    return order;
}
void CourtOrder::findTeacher() {
    if (kind().target != CourtKind::Pupil || gain() > 0) return;
    const HeroId before = official;
    for (const Hero* hero : officials())
        if (official = hero->HeroID; gain() > 0) return;
    official = before;
}

// Giving it

std::string CourtOrder::advice() const {
    const std::string why = vain();
    return why.empty() ? kind().advice(*this) : why;
}

template <class Record, class Id, class List>
static bool isAmong(const List& list, Id Record::*id, const std::type_identity_t<Id>& wanted) {
    return std::ranges::any_of(list, [&](const auto* one) { return one->*id == wanted; });
}
std::string CourtOrder::refusal() const {
    const Meeting* court = Meeting::held();
    if (!court) return "朝会已经结束。";
    const CourtKind& kind = this->kind();
    const auto officials = this->officials();
    if (officials.empty()) return kind.noOfficial;
    if (!isAmong(officials, &HeroFields::HeroID, official)) return "请选择执行人物。";
    const auto places = this->places();
    const auto armies = this->armies();
    const auto children = this->children();
    if (places.empty() && armies.empty() && children.empty()) return kind.noTarget;
    if (!isAmong(places, &CityFields::CityID, place) && !isAmong(armies, &ArmyFields::ArmyID, army) &&
        !isAmong(children, &HeroFields::HeroID, child))
        return std::string("请选择") + kind.wanted + "。" + kind.noneProposed;
    if (std::string why = kind.refusal(*this); !why.empty()) return why;
    if (kind.grants && money <= 0) return "请选择拨款金额。";
    if (std::string why = vain(); !why.empty()) return why;
    return court->getPower()->Money < price() ? "金钱不足。" : "";
}
Outcome CourtOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    return kind().carryOut(*this, *Meeting::held());
}
