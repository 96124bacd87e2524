#include "model/search/Encounters.h"
#include "core/Distance.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/goods/Item.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/city/Treasury.h"
#include "model/search/PersonsMet.h"
#include <algorithm>
#include <cmath>
#include <functional>

namespace {

struct Case {
    Hero& officer;
    const Hero& sponsor;
    City* place;
    Influence* power; ///< his
    std::string note;
};
using Effect = std::function<void(Case&)>;
using Outcomes = std::vector<Effect>;

// Values

Effect place(int City::*value, int change) {
    return [=](Case& c) {
        if (c.place) c.place->*value = sum(c.place->*value, change), c.place->dealData();
    };
}
/// Times a factor, cut to a whole number or rounded up.
Effect times(int City::*value, double factor) {
    return [=](Case& c) {
        if (c.place) c.place->*value = product(c.place->*value, factor), c.place->dealData();
    };
}
Effect atLeast(int City::*value, double factor) {
    return [=](Case& c) {
        if (c.place) c.place->*value = cut(std::ceil(c.place->*value * factor)), c.place->dealData();
    };
}
Effect officer(int Hero::*value, int change) {
    return [=](Case& c) { c.officer.*value += change, c.officer.dealData(); };
}
/// Up to what the treasury holds; it stays with the people of the place.
Effect pays(int most) {
    return [=](Case& c) {
        if (c.power && c.place) spendOn(*c.place, std::min(most, c.power->Money));
    };
}
Effect food(int change) { ///< a loss is at most what there is
    return [=](Case& c) {
        if (c.power) c.power->setFood(change);
    };
}
/// It takes both, or nothing happens.
Effect together(Outcomes effects) {
    return [=](Case& c) {
        if (c.place && c.power)
            for (auto& effect : effects) effect(c);
    };
}

// What only one event does

void theHealer(Case& c) {
    if (!c.power) return;
    for (Hero* hero : c.power->getHeroList())
        if (hero->StatusID == condition::Wounded || hero->StatusID == condition::Hurt ||
            hero->StatusID == condition::Well)
            hero->setStatus(condition::Eager);
}
void theWoundedReturn(Case& c) {
    if (!c.place) return;
    c.place->ArmyCount = sum(c.place->ArmyCount, c.place->HurtSoldier);
    c.place->HurtSoldier = 0, c.place->dealData();
}
/// Whoever has books or tools of medicine at hand learns more of it.
void learnsMedicine(Case& c) {
    const Hero& h = c.officer;
    const auto carried = {h.BingShu, h.BingQi, h.JingShu, h.WuPin1, h.WuPin2};
    const bool helped = std::ranges::any_of(carried, [](ItemId id) {
        const Item* item = getItem(id);
        return item && item->YiShu > 0;
    });
    c.officer.YiShu = h.YiShu == 1 && helped ? 2 : 1;
    c.officer.dealData();
}
void by(Case& c) { c.note = "（" + c.officer.getFullName() + "触发）"; }

void joins(Case& c, Hero* person) {
    if (!person || !c.power) return;
    const City* home = person->getPosition();
    person->getEmployed(c.power->InfluenceID, c.place ? c.place->CityID : home ? home->CityID : CityId());
    c.note = "（" + person->getFullName() + "已拜门下）";
}
void theRecommended(Case& c) {
    Hero* person = c.place ? recommendedAt(*c.place) : nullptr;
    joins(c, person);
    if (!person) return;
    person->addRelation(Relation::bole, c.officer.HeroID);
    c.officer.addRelation(Relation::brother, person->HeroID);
}
void thePupil(Case& c) {
    Hero* person = addPupil(c.officer, c.sponsor);
    joins(c, person);
    if (!person) return;
    person->addRelation(Relation::bole, c.officer.HeroID);
    c.officer.addRelation(Relation::student, person->HeroID);
}
void theArcher(Case& c) { joins(c, addHeroine(c.officer, c.sponsor)); }

void halvesTax(Case& c) { c.place->updateCityTax((c.place->Tax + 1) / 2); }
void taxesHalf(Case& c) {
    if (c.place) c.place->updateCityTax(50);
}
void learnsToRead(Case& c) {
    if (c.place) c.place->TechnologyID.add(TechnologyId("T66")), c.place->dealData();
}
void backToThePlough(Case& c) {
    if (!c.place) return;
    c.place->People = sum(c.place->People, c.place->NormalSoldier);
    c.place->NormalSoldier = 0;
    c.place->dealData();
}
void volunteers(Case& c) {
    if (!c.place) return;
    const int men = std::min(c.place->People, 10000);
    c.place->People -= men, c.place->ArmyCount += men;
    c.place->dealData();
}
void deserts(Case& c) {
    if (c.place) c.place->ArmyCount -= std::min(c.place->ArmyCount, 2000), c.place->dealData();
    const std::string army = c.officer.fateOfArmy();
    c.officer.clearOffical2();
    c.officer.setHeroAction(true);
    c.note = "（" + c.officer.getFullName() + "已逃" + (army.empty() ? "" : "，" + army) + "）";
}
void refugees(Case& c) {
    if (!c.place) return;
    c.place->People = sum(c.place->People, c.place->People / 20);
    c.place->Area = sum(c.place->Area, 20000);
    c.place->dealData();
}
void workshops(Case& c) {
    if (!c.place) return;
    c.place->GongYi += cut(c.place->GongYi * 0.1), c.place->dealData();
    for (Speciality* goods : c.place->getCitySpeciality())
        goods->Count = sum(goods->Count, cut(goods->Count * 0.3)), goods->dealData();
}
void feast(Case& c) {
    if (!c.place) return;
    if (Influence* host = c.place->getInfluence()) host->setFood(-10000);
    theWoundedReturn(c);
    for (Army* army : c.place->getCityArmyList()) {
        for (int i = 0; i < 5; ++i) army->ArmyCount[i] += army->HurtSoldier[i], army->HurtSoldier[i] = 0;
        army->Experience += std::max(1, cut(getMathSQRT(army->Experience) * (0.1 + 0.2 * randomReal())));
        army->dealData();
    }
}

struct Row {
    const char* code;
    Outcomes accepted, declined;
};
const std::vector<Row>& rows() {
    using C = City;
    using H = Hero;
    auto same = [](const char* code, const Outcomes& effects) { return Row{code, effects, effects}; };
    static const std::vector<Row> all = {
        same("E1", {theHealer}),
        same("E2", {place(&C::ArmyCount, 300), theWoundedReturn}),
        {"E3", {learnsMedicine, by}, {learnsMedicine}},
        same("E4", {[](Case& c) {
                 if (c.power) c.power->setFamous(1);
             }}),
        {"E5",
         {officer(&H::Intelligence, -1), officer(&H::Knowledge, 2), by},
         {officer(&H::Intelligence, 1)}},
        {"E6",
         {officer(&H::Power, 1), officer(&H::Knowledge, -2), by},
         {officer(&H::Intelligence, 1), officer(&H::DeathRound, 108)}},
        {"E7", {theRecommended}, {}},
        {"E8", {thePupil}, {}},
        {"E9",
         {together(
             {food(-30000), times(&C::MinZhong, 1.2), place(&C::ShengYu, 30), place(&C::NongGeng, 10)})},
         {together({food(10000), atLeast(&C::MinZhong, 0.8)})}},
        {"E10",
         {together({halvesTax, times(&C::MinZhong, 1.1), times(&C::ShangYe, 1.1), place(&C::ShengYu, 20)})},
         {taxesHalf, atLeast(&C::ShangYe, 0.7)}},
        {"E11",
         {together({pays(5000), times(&C::MinZhong, 1.1), times(&C::NongYe, 1.1), place(&C::NongGeng, 20)})},
         {atLeast(&C::ZhiAn, 1.05)}},
        {"E12", {learnsToRead, place(&C::XueShu, 20)}, {place(&C::XueShu, -30), place(&C::NongGeng, 10)}},
        {"E13", {together({pays(5000), place(&C::YiXue, 20)})}, {atLeast(&C::MinZhong, 0.9)}},
        {"E14", {together({pays(3000), place(&C::WuQi, 10)})}, {}},
        {"E15",
         {backToThePlough, times(&C::NongYe, 2.2), place(&C::ShengYu, 10), place(&C::NongGeng, 20)},
         {times(&C::NongYe, 0.15)}},
        {"E16",
         {together({pays(10000), place(&C::GongYi, 10), place(&C::XueShu, 10), place(&C::JianZhu, 10)})},
         {}},
        same("E17", {place(&C::YiXue, 2)}),
        {"E18", {volunteers}, {times(&C::MinZhong, 1.1)}},
        same("E19", {place(&C::ArmyCount, 3000)}),
        same("E20", {[](Case& c) {
                 if (c.power) c.power->setMoney(3000);
             }}),
        same("E21", {place(&C::JunShi, 30)}),
        {"E22", {deserts}, {deserts}},
        {"E23",
         {pays(10000), times(&C::ShangYe, 1.15), place(&C::GongYi, 10), place(&C::YiShu, 10),
          place(&C::KaiHua, 10)},
         {}},
        {"E24",
         {times(&C::ZhiAn, 1.1), times(&C::MinZhong, 1.1)},
         {officer(&H::Intelligence, 2), atLeast(&C::ZhiAn, 0.9), atLeast(&C::MinZhong, 0.9)}},
        {"E25", {food(-50000), refugees}, {}},
        {"E26", {place(&C::ChengFang, -100), place(&C::ZhiAn, -100), workshops}, {}},
        {"E27", {feast}, {}},
        {"E28", {theArcher}, {}},
    };
    return all;
}

} // namespace

std::string applyCityEvent(const std::string& code, bool accepted, Hero& officer, const Hero& sponsor) {
    Case c{officer, sponsor, officer.getPosition(), officer.getInfluence(), ""};
    for (auto& row : rows())
        if (code == row.code)
            for (auto& effect : accepted ? row.accepted : row.declined) effect(c);
    return c.note;
}
