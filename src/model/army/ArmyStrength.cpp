#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Distance.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesArmy.h"
#include "data/rules/RulesHero.h"
#include "model/army/Army.h"
#include "model/army/Hostility.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/world/World.h"
#include <cmath>
#include <string_view>

/// The numbers of war. What an army can do depends on its troops and the ground, on those who lead it and how
/// they get on, on its formation or boats, and on what it has been through.

const HeroSoloRow& Army::getLeaderSolo() const {
    static const HeroSoloRow nobody;
    Hero* leader = Leader();
    auto* row = leader ? story().getHeroSolo(leader->SoloID) : nullptr;
    return row ? *row : nobody;
}
bool Army::getLeaderSolo2Chaos() const { return getLeaderSolo().Chaos > 0; }
bool Army::getLeaderSolo2Excited() const { return getLeaderSolo().Excited > 0; }

static const Ground& groundUnder(const Army& army) {
    static const Ground& plain = groundOf('0');
    return GlobalConstant::world ? GlobalConstant::world->terrain.under(army.ArmyX, army.ArmyY) : plain;
}
/// How well these troops fight on this ground; not at all where the rules name no factor.
static double onGround(const ArmyStyleRow& style, const Ground& ground) {
    switch (ground.code) {
    case '0': return style.Plain;
    case '2': return style.Territory;
    case '4': return style.Water;
    case '9': return style.Swamp;
    case 'a': return style.Desert;
    case 'b': return style.Grassland;
    case 'd': return style.Snowland;
    case 'e': return style.Invisible;
    default: return ground.isRoad ? 0 : style.Plain; // it has halted between two cells of its way
    }
}
/// What the leader knows of fighting with such troops.
static double knowledge(const Hero* leader, ArmyStyleId style) {
    static const IdList<ArmyStyleKind> infantry("S1,S2"), cavalry("S3,S4,S8,S12"), archers("S5,S6,S7");
    if (!leader) return 1;
    return 1 + 0.00001 * (infantry.has(style)  ? leader->BuBing
                          : cavalry.has(style) ? leader->QiBing
                          : archers.has(style) ? leader->GongNu
                                               : 0);
}

/// An army's officers and their tables, looked up once for a calculation.
struct Staff {
    const Army& army;
    Hero *leader = army.Leader(), *lieutenant = army.Lieutenant(), *counsellor = army.Counsellor();
    const HeroSoloRow& profile = army.getLeaderSolo();
    const ArmyFormationRow* formation = story().getArmyFormation(army.FormationID);
    const ArmyBoatRow* boat = story().getArmyBoat(army.BoatStyle);

    static double of(const Hero* hero, int HeroFields::*value) { return hero ? hero->*value : 0; }
    double command() const {
        return 0.5 + 0.01 * of(leader, &Hero::Control) + 0.003 * of(leader, &Hero::Power) +
               0.005 * of(lieutenant, &Hero::Power) + 0.005 * of(counsellor, &Hero::Intelligence);
    }
    double service(double perRound) const {
        return std::pow(army.Experience, 0.05) + perRound * army.getMonths() + 0.01 * army.Morale +
               std::pow(std::max(0, army.Kills) / 10.0, 0.05) + 0.005 * army.AnnihiationCity;
    }
    double harmony() const {
        double value = 1;
        auto near = [&](const Hero& other) { return 1000.0 - std::abs(leader->Friendly - other.Friendly); };
        if (leader && lieutenant) value += near(*lieutenant) / 6000;
        if (leader && counsellor) value += near(*counsellor) / 10000;
        return value;
    }
    /// On land a clan that fights together counts as well.
    double landHarmony() const {
        double value = 1;
        auto add = [&](const Hero* other, int HeroFields::*ability, double per) {
            if (!leader || !other) return;
            double kin = leader->FamilyID == other->FamilyID ? leader->*ability + other->*ability : 0;
            value += (leader->getFriendlyDValue(other) + kin) / per;
        };
        add(lieutenant, &Hero::Power, 3000);
        add(counsellor, &Hero::Intelligence, 5000);
        return value;
    }
    /// The simple figures leave out the ground and everything that changes from day to day.
    int simple(int ArmyStyleRow::*value, double formation, double byProfile) const {
        double troops = 0;
        for (int i = 0; i < 5; ++i)
            if (auto* style = story().getArmyStyle(army.ArmyStyle[i]))
                troops += double(style->*value) * army.ArmyCount[i];
        double officers = of(leader, &Hero::Control) / 100 + of(lieutenant, &Hero::Power) / 200 +
                          of(counsellor, &Hero::Intelligence) / 200;
        return cut(std::ceil(officers * formation * troops * byProfile *
                             army.getAttackAmplification2Relation() / 10000));
    }
    double troops(int ArmyStyleRow::*value, bool known) const {
        const Ground& ground = groundUnder(army);
        double total = 0;
        for (int i = 0; i < 5; ++i)
            if (auto* style = army.ArmyCount[i] ? story().getArmyStyle(army.ArmyStyle[i]) : nullptr)
                total += double(style->*value) * army.ArmyCount[i] * onGround(*style, ground) *
                         (known ? knowledge(leader, army.ArmyStyle[i]) : 1);
        return total;
    }
    /// Shields count by the root of the men who hold them.
    double defense(bool known, double byFormation) const {
        int total = 0;
        for (int i = 0; i < 5; ++i)
            if (auto* style = story().getArmyStyle(army.ArmyStyle[i]))
                total = cut(total + double(style->Defense) * style->Blood * style->Hurt *
                                        getMathSQRT(army.ArmyCount[i]) * 0.025 *
                                        (known ? knowledge(leader, army.ArmyStyle[i]) : 1));
        return std::ceil(total *
                         (1 + 0.0001 * army.Experience + 0.01 * army.getMonths() + 0.01 * army.Morale) *
                         (1 + 0.01 * of(leader, &Hero::Control)) * byFormation) *
               profile.Defense;
    }
    double seamanship() const { return 1 + 0.00001 * of(leader, &Hero::ShuiBing); }
};

int Army::getArmyLandAttack() const {
    Staff staff{*this};
    return staff.simple(&ArmyStyleRow::Attack, staff.formation ? staff.formation->Attack : 0,
                        staff.profile.Attack);
}
int Army::getArmyNavyAttack() const {
    Staff staff{*this};
    return staff.simple(&ArmyStyleRow::NavyAttack, staff.boat ? staff.boat->Attack : 0,
                        staff.profile.NavyAttack);
}
int Army::getArmyCityAttack() const {
    Staff staff{*this};
    return staff.simple(&ArmyStyleRow::CityAttack, 10, staff.profile.CityAttack);
}

/// The formation of siege is made for walls. In the open it is worth what the first one is.
static const ArmyFormationRow* inOpenField(const Army& army) {
    static const FormationId siege("F7"), first("F1");
    return story().getArmyFormation(army.FormationID == siege ? first : army.FormationID);
}

double Army::getLandAttack() const {
    Staff staff{*this};
    staff.formation = inOpenField(*this);
    return std::ceil(staff.troops(&ArmyStyleRow::Attack, true) * staff.service(0.001) * staff.command() *
                     (0.5 + 0.1 * (staff.formation ? staff.formation->Attack : 0)) * staff.landHarmony() *
                     staff.profile.Attack * getAttackAmplification2Relation());
}
double Army::getNavyAttack() const {
    Staff staff{*this};
    return std::ceil(staff.troops(&ArmyStyleRow::NavyAttack, false) * staff.service(0.01) * staff.command() *
                     staff.seamanship() * (1 + 0.02 * (staff.boat ? staff.boat->Attack : 0)) *
                     staff.harmony() * staff.profile.NavyAttack * getAttackAmplification2Relation());
}
double Army::getCityAttack(bool inOpen) const {
    Staff staff{*this};
    if (inOpen) staff.formation = inOpenField(*this);
    return std::ceil(staff.troops(&ArmyStyleRow::CityAttack, false) * staff.service(0.01) * staff.command() *
                     (1 + 0.00001 * Staff::of(staff.leader, &Hero::GongCheng)) *
                     (0.5 + 0.1 * (staff.formation ? staff.formation->CityAttack : 0)) * staff.harmony() *
                     staff.profile.CityAttack * getAttackAmplification2Relation());
}
double Army::getFormationDefense(bool inOpen) const {
    auto* row = inOpen ? inOpenField(*this) : story().getArmyFormation(FormationID);
    return row ? row->Defense : 0;
}
double Army::getLandDefense(bool inOpen) const {
    return Staff{*this}.defense(true, 1 + 0.05 * getFormationDefense(inOpen));
}
double Army::getNavyDefense() const {
    Staff staff{*this};
    return staff.defense(false, staff.seamanship() * (1 + 0.02 * (staff.boat ? staff.boat->Defense : 0)));
}
int Army::getArmyPower() const {
    return cut(getLandAttack() + getNavyAttack() + getCityAttack() + getLandDefense() + getNavyDefense());
}

/// On a river; out at sea nobody can strike at all.
static bool afloat(const Army& army) { return groundUnder(army).code == '4'; }

/// Whoever is bound for a siege fights with what he has brought for it. Who only marches elsewhere is caught
/// on the road, unless he was told to fight.
double Army::getFightAttack() const {
    if (AttackCity) return 10 * getCityAttack(true);
    if (!AttackArmy && !isFieldWork() && EnemyClosed != 2) return 0;
    return 10 * (afloat(*this) ? getNavyAttack() : getLandAttack());
}
double Army::getFightCityAttack() const {
    if (AttackCity) return getCityAttack();
    if (AttackArmy) return afloat(*this) ? 10 * getNavyAttack() : getCityAttack();
    return 0;
}
double Army::getFightDefense(bool inOpen) const {
    return afloat(*this) ? getNavyDefense() : getLandDefense(inOpen);
}

/// Some of those who fall get up again.
static Army::Damage split(double casualties, double most, double leastDead, double mostDead) {
    Army::Damage damage;
    damage.casualties = clamped(casualties, 0, cut(most));
    damage.killed = std::ceil(damage.casualties * (leastDead + (mostDead - leastDead) * randomReal()));
    damage.wounded = damage.casualties - damage.killed;
    return damage;
}
/// Where neither side can do anything, nothing happens.
static double quotient(double attack, double defense) { return attack > 0 ? attack / defense : 0; }

/// The men whom a blow strikes down, without luck.
static double blow(const Army& army, const Army& target) {
    double casualties =
        std::ceil(quotient(army.getFightAttack(), target.getFightDefense(true)) + 0.02 * army.getArmyCount());
    if (army.kind() == Army::Trap) casualties += std::ceil(0.1 * target.getArmyCount());
    return clamped(casualties, 0, target.getArmyCount());
}
Army::Damage Army::getAttackArmyDamage(const Army& target) const {
    const int men = target.getArmyCount();
    return men > 0 ? split(blow(*this, target), men, 0.3, 1) : Damage();
}
bool Army::wouldBeat(const Army& enemy) const {
    double men = getArmyCount(), blows = blow(*this, enemy);
    if (const World* world = GlobalConstant::world)
        for (const Army* one : world->armiesNear(enemy.ArmyX, enemy.ArmyY, getAttackTotalRange()))
            if (one->ArmyID != ArmyID && isFriend(*this, one->InfluenceID) && aimAt(*one, enemy) != Aim::None)
                men += one->getArmyCount(), blows += blow(*one, enemy);
    return men * blows >= enemy.getArmyCount() * blow(enemy, *this);
}
Army::Damage Army::getAttackCityDamage(const City& target) const {
    const int men = target.getArmyCount();
    if (men <= 0) return {};
    double defense = cut(target.getCityDefense());
    if (!isPlayer() && !target.isOfPlayer()) defense = cut(0.3 * defense); // wars between computers shall end
    return split(std::ceil(quotient(getFightCityAttack(), defense) + 0.015 * getArmyCount()), men, 0.2, 0.8);
}

int Army::getAttackRange() const {
    int range = 1;
    for (ArmyStyleId style : ArmyStyle)
        if (auto* row = style ? story().getArmyStyle(style) : nullptr)
            range = std::max(range, row->AttackRange);
    return range;
}
int Army::getAttackTotalRange() const { return getAttackRange() * ATTACKRANGE_UNIT + 50; }

double Army::getAttackAmplification2Relation() const {
    Hero* leader = Leader();
    double factor = 1;
    if (leader)
        for (Hero* officer : {Lieutenant(), Counsellor()})
            if (officer) factor *= leader->getAttackAmplification2Relation(*officer);
    return factor;
}
