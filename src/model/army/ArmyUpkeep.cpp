#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Armies.h"
#include "data/rules/RulesArmy.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/hero/Affinity.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"
#include <cmath>

/// What an army eats and costs, and what it learns on the way.

double Army::useFoodPerTurn() const {
    if (!isOut) return std::ceil((getArmyCount() + getHurtSoldier()) * 0.01);
    double food = 0;
    for (int i = 0; i < 5; ++i)
        if (auto* style = story().getArmyStyle(ArmyStyle[i]))
            food += std::ceil(style->Food * 0.01 * (ArmyCount[i] + HurtSoldier[i]));
    return food;
}
double Army::useMoneyPerTurn() const { return std::ceil(useFoodPerTurn() * 0.2 * 10); }
double Army::useMoneyByAddRound() const {
    Influence* power = getInfluence();
    if (!power) return 0;
    return std::ceil(getArmyCount() / (500.0 + power->Famous) * getMathSQRT(story().nGameRounds - AddRound));
}

double Army::spend(double money, const char* ledger) {
    Influence* power = getInfluence();
    if (power) money = std::min(money, double(power->Money)); // only what is paid is booked
    if (!power || money <= 0) return 0;
    power->setMoney(-money);
    if (!isPlayer()) return money;
    City* city = getCity(isOut ? FromCity : Position);
    if (city && city->InfluenceID == InfluenceID)
        city->addExtraContent(City::money, city->getExtraContent(City::money) + money);
    if (ledger && GlobalConstant::world) GlobalConstant::world->addUseMoney(ledger, money);
    return money;
}

void Army::useMoneyForArmy() {
    Influence* power = getInfluence();
    if (kind() != Field || !isPlayer() || !power) return;
    const double upkeep = useMoneyPerTurn(), standing = useMoneyByAddRound();
    spend(upkeep, "armyuse");
    spend(standing, "armysetup");
}

int Army::useMoneyPerTurnByMapCode(char ground) const {
    auto skill = [](Hero* officer) { return officer ? officer->ShuiBing : 0; };
    const double men =
        getArmyCount() - (skill(Leader()) * 2.0 + skill(Lieutenant()) + cut(skill(Counsellor()) * 1.5));
    const double water = ground == '4' ? 0.1 : ground == 'h' ? 10 : 0;
    if (men <= 0 || water <= 0) return 0;
    double size = BoatStyle == boat::TowerShip || BoatStyle == boat::TreasureShip ? 2
                  : BoatStyle == boat::Warship                                    ? 3
                  : BoatStyle == boat::Gunship                                    ? 5
                  : BoatStyle == boat::OceanSailer                                ? 10
                                                                                  : 1;
    return cut(men / 500 * (men / 500) * size * water);
}
void Army::useMoneyPerTurnForNavy() {
    World* world = GlobalConstant::world;
    if (!world || !isOut || !isPlayer() || kind() != Field) return;
    const int cost = useMoneyPerTurnByMapCode(world->terrain.under(ArmyX, ArmyY).code);
    if (cost <= 0) return;
    world->addUseInfo("army_water", ArmyID.text(), spend(cost, "armywater"));
}

void Army::addArmyExp() {
    if (!isOut) return;
    Experience += getArmyCount() / 3000;
    dealData();
}

int Army::isMatchArmyStyle(ArmyStyleId style) const {
    for (int i = 0; i < 5; ++i)
        if (ArmyStyle[i] == style) return i;
    return -1;
}

/// A thousand men of a kind teach the leader one point of how to lead them.
void Army::addTroopExperience(bool siege) {
    struct Lesson {
        int HeroFields::*skill;
        std::vector<ArmyStyleId> styles;
    };
    static const auto S = [](const char* code) { return ArmyStyleId(code); };
    static const Lesson lessons[] = {{&Hero::BuBing, {S("S1"), S("S2")}},
                                     {&Hero::QiBing, {S("S3"), S("S4"), S("S8"), S("S12")}},
                                     {&Hero::GongNu, {S("S6"), S("S7"), S("S5")}},
                                     {&Hero::QiShe, {S("S5")}},
                                     {&Hero::GongCheng, {S("S9"), S("S10"), S("S11")}}};
    Hero *leader = Leader(), *lieutenant = Lieutenant();
    bool learned = false;
    auto teach = [&](int HeroFields::*skill, int men) {
        if (men < 1000) return;
        learned = true;
        if (leader) leader->*skill += men / 1000;
        if (lieutenant) lieutenant->*skill += men / 2000;
    };
    if (checkWater()) teach(&Hero::ShuiBing, getArmyCount());
    else
        for (auto& lesson : lessons) {
            if (lesson.skill == &Hero::GongCheng && !siege) continue;
            int men = 0;
            for (ArmyStyleId style : lesson.styles)
                if (int slot = isMatchArmyStyle(style); slot >= 0) men += ArmyCount[slot];
            teach(lesson.skill, men);
        }
    if (!learned) return;
    for (Hero* officer : {leader, lieutenant})
        if (officer) officer->dealData();
}
void Army::addGongYiExp() {
    static constexpr int points[][3] = {
        {10, 6, 3}, {15, 10, 6}, {20, 15, 10}, {15, 10, 6}, {0, 0, 0}}; // camp to ambush
    if (!isFieldWork()) return;
    Hero* staff[] = {Leader(), Lieutenant(), Counsellor()};
    for (int i = 0; i < 3; ++i)
        if (staff[i]) staff[i]->GongYi += points[kind() - Camp][i], staff[i]->dealData();
}

void Army::setFriendlyMatchLeader() {
    Hero* leader = Leader();
    if (!leader) return;
    for (Hero* officer : {Lieutenant(), Counsellor()})
        if (officer) approach(*officer, *leader, 1);
}
