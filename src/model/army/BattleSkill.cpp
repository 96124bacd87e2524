#include "model/army/BattleSkill.h"
#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Armies.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "data/rules/RulesArmy.h"
#include "model/army/ArmyTasks.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/world/World.h"
#include <cmath>

InfluenceId Fighter::power() const { return army ? army->InfluenceID : city->InfluenceID; }
const std::string& Fighter::name() const { return army ? army->Name : city->Name; }
int Fighter::men() const { return army ? army->getArmyCount() : city->getArmyCount(); }
Hero* Fighter::leader() const { return army ? army->Leader() : city->Leader(); }
MapPoint Fighter::point() const {
    return army ? MapPoint{army->ArmyX, army->ArmyY} : World::getCenterPoint(*city);
}

bool Fighter::isBold() const {
    if (army) return army->Morale * 0.004 + 0.8 * randomReal() > 0.7;
    return city->isMatchCityLook(PlaceKind::SettledPlace) && randomReal() > 0.6 &&
           !city->getCityHero().empty();
}

// What a skill does stands in its number; whatever is not listed does damage.
static const IdList<SkillKind> ownArmy("S20,S21,S22,S32,S57,S58"), stratagems("S17,S18,S19,S31,S34"),
    confusing("S18,S31,S34"), lasting("S21,S32,S57,S58"), sniping("S3,S4,S7,S12,S25,S27,S41,S43,S47");

namespace {
class Use {
  public:
    Use(const Fighter& by, const Fighter& at) : by(by), at(at) {}
    bool choose();
    void apply();
    int losses() const;
    void spread(const Fighter& to) const;
    bool isSpreading() const { return skill->isRange > 0; }
    bool isForOwn() const;
    bool doesDamage() const;

  private:
    void choosePair();
    bool works() const;
    void tell() const;
    void shout() const;
    const char* snipe();
    void learn() const;
    void helpOwn();
    bool outwit();
    const char* strike();
    int base() const;
    int bonus() const;
    double more(double n) const { return isUnion ? cut(n * 1.2) : n; }
    double userPower(double nobody) const { return user ? user->Power : nobody; }

    Fighter by, at;
    const ArmySkillRow* skill = nullptr;
    Hero* user = nullptr;
    int known = 0;         ///< skills that they could choose from
    bool ofTroops = false; ///< the troops know it, not one of the officers
    bool isUnion = false;  ///< two officers act together
    bool isSecondary = false;
};

bool Use::isForOwn() const { return ownArmy.has(skill->ID); }
bool Use::doesDamage() const { return !isForOwn() && !stratagems.has(skill->ID); }

bool Use::choose() {
    std::vector<SkillId> pool, troops;
    auto add = [](std::vector<SkillId>& list, const std::vector<SkillId>& more) {
        list.insert(list.end(), more.begin(), more.end());
    };
    if (by.army) {
        for (Hero* officer : by.army->officers()) {
            add(pool, officer->getHeroSkill());
            add(pool, story().getHeroArmySkill(officer->SoloID));
        }
        for (int i = 0; i < 5; ++i)
            if (by.army->ArmyCount[i] > 1000) add(troops, story().getArmyStyle2Skill(by.army->ArmyStyle[i]));
    } else if (!by.city->getCityOffical().empty()) {
        if (by.city->SpecialSkill) pool.push_back(by.city->SpecialSkill);
        if (by.city->SpecialArmy) add(troops, story().getArmyStyle2Skill(by.city->SpecialArmy));
    }
    add(pool, troops);
    known = int(pool.size());
    if (!known) return false;
    const SkillId id = pool[std::size_t(randomNumber(0, known - 1))];
    skill = story().getArmySkill(id);
    if (!skill) return false;
    ofTroops = std::find(troops.begin(), troops.end(), id) != troops.end();
    if (isForOwn()) at = by;
    choosePair();
    return works();
}

/// Who uses it, and whether another officer joins in.
void Use::choosePair() {
    user = by.leader();
    Hero* partner = nullptr;
    if (by.city) {
        if (!user) user = by.city->getMaxControlHero();
        if (auto officials = randomSort(by.city->getCityOffical()); officials.size() > 1)
            partner = officials[officials[0] == user];
    } else if (!ofTroops) {
        Hero* staff[] = {by.army->Leader(), by.army->Lieutenant(), by.army->Counsellor()};
        user = nullptr;
        for (Hero* officer : staff) {
            if (user && officer && !partner) partner = officer;
            if (!user && officer && officer->isMatchHeroSkill(skill->ID)) user = officer;
        }
    }
    if (isSecondary || ofTroops || skill->Damage == 0 || !user || !partner) return;
    isUnion = cut(user->getAttackAmplification2Relation(*partner) * 60 + randomReal() * 40 + 20) > 100;
}

bool Use::works() const {
    if (randomReal() < 1 - skill->Success) return false;
    if (by.city)
        return getMathSQRT(double(by.city->getCityOffical().size())) * 0.01 +
                   (by.city->JunShi + by.city->WuQi + by.city->ChengFang + by.city->MinZhong) / 10000.0 +
                   0.7 * randomReal() >
               0.6;
    const Army& army = *by.army;
    const bool favoured = army.FormationID && skill->FormationID.has(army.FormationID);
    if (randomReal() * (favoured ? 0.5 : 1) >= 0.5 + 0.1 * getMathSQRT(known)) return false;
    if ((at.city ? skill->City : army.checkWater() ? skill->Water : skill->Land) <= 0) return false;
    return skill->ArmyStyleID.empty() ||
           std::any_of(army.ArmyStyle.begin(), army.ArmyStyle.end(),
                       [&](ArmyStyleId style) { return style && skill->ArmyStyleID.has(style); });
}

void Use::tell() const {
    World& world = *GlobalConstant::world;
    world.addInformationItem(inYellow(by.name()) + "向" + inGreen(at.name()) + "发动兵法“" +
                                 inRed(skill->Name) + "”",
                             by.point(), by.power(), at.power());
}

/// Which of its lines is heard no dice decide: a war must end the same whether it is watched or not.
void Use::shout() const {
    const auto cries = story().getArmySkillDialog(skill->ID);
    if (!by.army || isSecondary || cries.empty()) return;
    Happening cry{Happening::Speak};
    cry.army = by.army->ArmyID;
    cry.text = cries[std::size_t(by.men() + story().nGameRounds) % cries.size()]->Content;
    GlobalConstant::world->happenings.push_back(std::move(cry));
}

void Use::apply() {
    tell();
    World& world = *GlobalConstant::world;
    const std::size_t place = world.happenings.size(); // before what follows from it
    if (world.watched) {
        Happening seen{Happening::Skill};
        if (by.army) seen.army = by.army->ArmyID;
        if (at.army) seen.otherArmy = at.army->ArmyID;
        if (by.city || at.city) seen.city = (by.city ? by.city : at.city)->CityID;
        seen.skill = skill->ID, seen.spread = isSecondary;
        if (user) seen.hero = user->HeroID;
        world.happenings.push_back(std::move(seen));
        shout();
    }
    const int men = at.men();
    const ArmyId army = at.army ? at.army->ArmyID : ArmyId();
    const InfluenceId owner = at.power();
    const char* shot = "";
    bool works = true;
    if (doesDamage()) shot = strike();
    else if (isForOwn()) helpOwn();
    else works = outwit();
    if (!world.watched) return;
    // In a place that has fallen stand the winner's men.
    const bool stands = at.city ? at.power() == owner : getArmy(army) == at.army;
    world.happenings[place].amount = men - (stands ? at.men() : 0);
    world.happenings[place].outwitted = !works;
    world.happenings[place].text = shot;
}

void Use::spread(const Fighter& to) const {
    Use use(by, to);
    use.skill = skill, use.isSecondary = true;
    use.choosePair();
    use.apply();
}

void Use::learn() const {
    if (!user) return;
    user->BuBing += skill->ExpBuBing, user->QiBing += skill->ExpQiBing, user->GongNu += skill->ExpGongNu;
    user->QiShe += skill->ExpQiShe, user->ShuiBing += skill->ExpShuiBing,
        user->GongCheng += skill->ExpGongCheng;
    user->MouLue += skill->ExpMouLue, user->GongYi += skill->ExpGongYi;
    user->dealData();
}

void Use::helpOwn() {
    Army* army = at.army;
    if (!army) return;
    army->setArmyMorale(cut(skill->SelfMorale));
    army->setArmyCountFromHurtSoldier(
        cut(more(army->getHurtSoldier() * 0.5 + std::abs(skill->SelfDeadSoldier))));
    if (army->Status == spirits::Chaos) {
        if (lasting.has(skill->ID)) endAll<Recovery>(army->ArmyID), army->setArmyNormal();
    } else if (user && lasting.has(skill->ID))
        army->addRecoverAction(
            std::max(1, cut(more(10 + user->Intelligence / 10.0 * (user->JunXin > 0 ? 1.2 : 1) *
                                          (user->GongXin > 0 ? 1.2 : 1)))));
    learn();
}

/// Above 0 wounded return to the ranks, below men fall. The last man stays, so that there is an army to beat.
static void changeMen(Army& army, int men) {
    if (men > 0) army.recoverSoldiers(men);
    else if (men < 0) army.setArmyCountKill(std::min(std::max(0, army.getArmyCount() - 1), -men), true);
}

/// Wits against wits: it takes a cleverer man than the one who leads the other side.
bool Use::outwit() {
    Army* army = at.army;
    Hero* other = at.leader();
    if (!army || !user ||
        user->Intelligence + user->Knowledge / 2.0 <=
            (other ? other->Control / 3.0 + other->Intelligence : 0))
        return false;
    if (!isSecondary) {
        const int men = cut(more(skill->SelfDeadSoldier));
        if (by.army) by.army->setArmyMorale(cut(skill->SelfMorale)), changeMen(*by.army, men);
        else by.city->ArmyCount = sum(by.city->ArmyCount, men), by.city->dealData();
    }
    army->setArmyMorale(cut(skill->EnemyMorale));
    changeMen(*army, cut(more(skill->EnemyDeadSoldier)));
    if (confusing.has(skill->ID) && !army->getLeaderSolo2Chaos()) army->setArmyChaos(5);
    if (skill->ID == "S19") {
        const int before = army->getArmyCount();
        army->setArmyCountKill(cut(before / 10.0 * (isUnion ? 1.2 : 1)), false);
        if (by.army)
            by.army->Captive = sum(by.army->Captive, before - army->getArmyCount()), by.army->dealData();
    }
    learn();
    return true;
}

/// An arrow for one of their officers, and how it ended; "" when nobody shot. News of it reach the player
/// when it concerns him.
const char* Use::snipe() {
    static const IdList<HeroStatusKind> healthy("S4,S5,S6");
    if (isSecondary || ofTroops || !user || !sniping.has(skill->ID) || randomReal() <= 0.7) return "";
    Heroes marks = at.army ? at.army->officers() : at.city->getCityOffical();
    std::erase_if(marks, [](Hero* h) { return !healthy.has(h->StatusID); });
    Hero* const* mark = randomOf(marks);
    if (!mark) return "";
    Hero& victim = **mark;
    auto works = [](const City& city) { return (city.ChengFang + city.JunShi + city.WuQi) * 0.1; };
    const double attack = std::pow(user->Power * 0.1, 2) + getMathSQRT(user->GongNu) +
                          (user->BingQi ? 30 : 0) + (by.army ? by.army->Morale : works(*by.city));
    const double defense = victim.Power + getMathSQRT(victim.GongNu) + 10 * victim.getHeroServant() -
                           (victim.QualityID == quality::Loyal ? 50 : 0) +
                           (at.army ? getMathSQRT(at.men()) : works(*at.city));
    const double score = attack / std::max(1.0, defense + 1);
    struct Wound {
        double least;
        const char *status, *end, *words;
    };
    static constexpr Wound wounds[] = {{4, "S1", "dying", "的射击，已经不省人事，伤重弥留。"},
                                       {2, "S2", "badly", "的射击，身受重伤。"},
                                       {1, "S3", "wounded", "的射击，受了伤。"}};
    const bool concerns = GlobalConstant::isPlayer(by.power()) || GlobalConstant::isPlayer(at.power());
    for (int i = 0; i < 3; ++i)
        if (score >= wounds[i].least) {
            victim.setStatus(HeroStatusId(wounds[i].status));
            GlobalConstant::world->objHeroStatus[victim.HeroID] =
                victim.StatusID; // he heals from the next round on
            if (concerns)
                notify(notice::ShotDeadly - i, victim.getFullName() + "受到" + by.name() + wounds[i].words);
            return wounds[i].end;
        }
    if (concerns) notify(notice::ShotAvoided, victim.getFullName() + "躲过了" + by.name() + "的射击。");
    return "missed";
}

static double strength(const Hero* h) { return h ? h->Control + h->Power : 0; }

int Use::base() const {
    const double lead = strength(by.city ? user : by.leader()) - strength(at.leader());
    const double value = lead <= 0 ? skill->Min : lead <= 50 ? skill->Damage : skill->Max;
    double spirit = 1;
    if (by.army) spirit += 0.01 * (by.army->Morale - (at.army ? at.army->Morale : 0));
    return cut(value * 100 * (0.1 * randomReal() + skill->Success) *
               (at.army ? 1 - 0.01 * at.army->getFormationDefense(by.army) : 1) * (1 + 0.0001 * by.men()) *
               spirit * userPower(1) * 0.01);
}
int Use::bonus() const {
    auto craft = [](const Hero* h) {
        return h ? h->BuBing + h->QiBing + h->GongNu + h->QiShe + h->ShuiBing + h->GongCheng : 0;
    };
    const Hero *leader = by.leader(), *second = by.army ? by.army->Lieutenant() : nullptr;
    const double officers = (leader ? leader->Power * (by.army ? 0.5 : 1) : 0) +
                            (second ? second->Power : 0) + getMathSQRT(double(craft(leader)) + craft(second));
    return cut(std::ceil(randomNumber(cut(skill->Min), cut(skill->Max)) * (100 + officers)));
}

/// Of the target, dead and wounded.
int Use::losses() const {
    double total = std::max(0, base());
    if (!isSecondary) total = sum(cut(total), bonus());
    if (by.army) total = more(total);
    return clamped(total, 0, isSecondary ? at.men() / 2 : at.men());
}

/// Answers how a shot at an officer ended that came with it.
const char* Use::strike() {
    const char* shot = snipe();
    const int men = at.men(), fallen = losses();
    const double spared = user ? cut(skill->EnemyDeadSoldier * user->Power / 120) : skill->EnemyDeadSoldier;
    const int dead = clamped(fallen * (0.6 + 0.4 * randomReal()) - spared, 0, men),
              wounded = std::max(0, fallen - dead);

    // What it does to the user comes first: the blow may bring him into the place.
    if (by.army) {
        by.army->setArmyMorale(cut(skill->SelfMorale));
        if (at.city) changeMen(*by.army, cut(skill->SelfDeadSoldier));
    }
    learn();
    if (user && !isSecondary) user->setHistory2Skill(skill->ID, dead);
    if (at.city) {
        at.city->beAttacked(*by.army, dead, wounded);
        return shot;
    }
    if (by.army ? at.army->beAttackedByArmy(*by.army, dead, wounded)
                : at.army->beAttackedByCity(*by.city, dead, wounded))
        if (at.army->isAlive()) at.army->setArmyMorale(cut(skill->EnemyMorale));
    return shot;
}
} // namespace

bool useBattleSkill(const Fighter& by, const Fighter& at, const std::vector<Fighter>& others) {
    Use use(by, at);
    if (!use.choose()) return false;
    use.apply();
    if (!use.isSpreading()) return true;
    if (use.isForOwn()) { // friends nearby take heart as well
        if (by.army)
            for (Army* friends : GlobalConstant::world->armiesNear(by.army->ArmyX, by.army->ArmyY,
                                                                   by.army->getAttackTotalRange()))
                if (friends != by.army && friends->InfluenceID == by.army->InfluenceID) use.spread({friends});
    } else
        for (auto& other : others) {
            if (by.army && !GlobalConstant::world->isOnMap(by.army->ArmyID))
                break; // it has entered the place, or fell
            if (other.army ? other.army->isAlive() : getCity(other.city->CityID) == other.city)
                use.spread(other);
        }
    return true;
}
int battleSkillLosses(const Fighter& by, const Fighter& at) {
    Use use(by, at);
    return use.choose() && use.doesDamage() ? use.losses() : 0;
}
