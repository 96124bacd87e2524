#include "model/army/ArmyTasks.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/codes/People.h"
#include "model/army/Army.h"
#include "model/army/Bound.h"
#include "model/army/Hostility.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/hero/Journeys.h"
#include "model/influence/Announce.h"
#include "model/influence/Influence.h"
#include "model/influence/Shelter.h"
#include "model/world/World.h"
#include <algorithm>
#include <cmath>

static bool onMap(const Army* army) {
    return army && GlobalConstant::world && GlobalConstant::world->isOnMap(army->ArmyID);
}
static void tell(const Army& army, const char* what) {
    if (GlobalConstant::world)
        GlobalConstant::world->addInformationItem(inYellow(army.Name) + what,
                                                  MapPoint{army.ArmyX, army.ArmyY}, army.InfluenceID);
}

bool Dismissal::onDay(Action& order) {
    order.deleteAction();
    if (Army* leaving = getArmy(army); onMap(leaving)) leaving->setArmyDismiss();
    return false;
}

bool Building::onDay(Action&) {
    Army* builder = getArmy(army);
    if (!onMap(builder) || !builder->isFieldWork()) return false;
    builder->buildRound(); // which ends the order once the work stands
    return true;
}

void Encouragement::onLastDay() {
    Army* ours = getArmy(army);
    if (!ours) return;
    ours->setArmyEncourage();
    ours->addRecoverAction(lasts);
    tell(*ours, "受到激励，全军士气高昂！");
}
void Recovery::onLastDay() {
    if (Army* calm = getArmy(army)) calm->setArmyNormal();
}
int recoversIn(const Army& army) {
    const auto calm = running<Recovery>(army.ArmyID);
    return calm.empty() ? 0 : calm.front()->Days;
}

void Ruse::report(const Army& victim, const std::string& outcome) const {
    if (GlobalConstant::isPlayer(by))
        announce({.type = news::Reminder,
                  .content = withOwner(victim.InfluenceID, victim.Name) + outcome,
                  .army = victim.ArmyID,
                  .influence2 = by});
}
bool Ruse::reaches(const Army& victim, const char* name) const {
    if (!by) return true;
    const Influence* sender = getInfluence(by);
    if (!sender || sender->isShow <= 0) return false;
    if (!isFriend(victim, by)) return true;
    report(victim,
           std::string(victim.InfluenceID == by ? "已归我方" : "已是友军") + "，“" + name + "”作罢。");
    return false;
}
void Confusion::onLastDay() {
    Army* victim = getArmy(army);
    if (!victim || !reaches(*victim, name)) return;
    if (victim->getLeaderSolo2Chaos()) return report(*victim, "主帅治军严整，“扰乱军心”未能得逞。");
    victim->setArmyChaos(lasts);
    tell(*victim, "不幸中了计谋，部队一片混乱。");
    report(*victim, "中计，全军混乱，约" + std::to_string(recoversIn(*victim)) + "日后方能再战。");
}
void FalseOrder::onLastDay() {
    Army* victim = getArmy(army);
    if (!onMap(victim) || !reaches(*victim, name)) return;
    if (victim->kind() != Army::Field) return report(*victim, "据守营垒，不听假令。");
    tell(*victim, "中计被迫撤退。");
    tellPlayer(*victim, "误信敌军假传的军令，撤了下来。");
    report(*victim, "误信假令，已经撤退。");
    victim->setRetreat();
}

template <class Kind> static bool sent(ArmyId army, InfluenceId by) {
    return std::ranges::any_of(running<Kind>(army),
                               [&](const Action* ruse) { return contentOf<Kind>(*ruse).by == by; });
}
bool isPlottedAgainst(ArmyId army, InfluenceId by) {
    return sent<Confusion>(army, by) || sent<FalseOrder>(army, by);
}
void foilRuses(const Army& army, const std::string& why) {
    auto foil = [&]<class Kind>(Kind) {
        for (Action* action : running<Kind>(army.ArmyID)) {
            const Kind ruse = contentOf<Kind>(*action);
            action->deleteAction();
            ruse.report(army, why + "，“" + Kind::name + "”落空。");
        }
    };
    foil(Confusion()), foil(FalseOrder());
}

std::string SafeConduct::line() const {
    const Army* sold = getArmy(army);
    const Influence* seller = getInfluence(by);
    return sold && sold->isPlayer() && sold->isOut && seller ? seller->InfluenceName + "放行" + sold->Name
                                                             : "";
}

/// Soldiers whose place has fallen go to the nearest that their power still holds; when there is none they
/// settle where they have come to. Says where they serve.
static City* quarter(Influence* owner, City* meant, City* end, int men, int reserves = 0) {
    City* place = meant;
    if (owner && (!place || place->InfluenceID != owner->InfluenceID))
        place = shelterFor(*owner, Guest::Official, place);
    if (owner && place) {
        place->takeSoldiers(men);
        place->NormalSoldier = sum(place->NormalSoldier, reserves);
        place->dealData();
        return place;
    }
    if (end) {
        end->People = sum(end->People, sum(men, reserves));
        end->dealData();
    }
    return nullptr;
}

void Reinforcement::goHome() const {
    const Army* ours = getArmy(army);
    City* home = getCity(from);
    Influence* owner = ours ? ours->getInfluence() : home ? home->getInfluence() : nullptr;
    const City* place = quarter(owner, home, home, total);
    if (place && ours) tellPlayer(*ours, "的援军未能会合，转往" + place->Name + "驻守。");
}
bool Reinforcement::onDay(Action& order) {
    Army* ours = getArmy(army);
    if (!ours) return goHome(), false;
    if (order.Days <= 0) return true;
    Influence* power = ours->getInfluence();
    const double food = std::ceil(total / 2.0);
    if (power && power->Food > food) {
        power->setFood(-food);
        if (power->isPlayer() && GlobalConstant::world) GlobalConstant::world->addUseFood("armyuse", food);
    }
    return true;
}
void Reinforcement::onLastDay() {
    Army* ours = getArmy(army);
    const Hero* leader = ours ? ours->Leader() : nullptr;
    if (!leader || !from || leader->ArmyCount < total + ours->getArmyCount()) return goHome();
    for (int i = 0; i < 5; ++i) ours->ArmyCount[i] += men[i];
    const double now = ours->getArmyCount(), half = ours->Experience / 2.0; // the newcomers know less
    if (now + total > 0) ours->Experience = cut(half + half * now / (now + total));
    if (lifts > 0) ours->setArmyMorale(10);
    ours->dealData();
}

void CaravanReturn::onLastDay() {
    if (Army* caravan = getArmy(army)) caravan->setArmyInside(caravan->RetreatCity);
}

void Transfer::onLastDay() {
    Hero* leader = getHero(officer);
    Influence* owner = getInfluence(power);
    if (leader && (!owner || owner->isShow <= 0))
        owner = leader->getInfluence(); // their lord gave up: whom he serves now
    City *target = getCity(to), *home = getCity(from);
    City* place =
        quarter(owner, target, target ? target : home, soldiers.value_or(0), conscripts.value_or(0));
    if (const int men = soldiers.value_or(0) + conscripts.value_or(0);
        men > 0 && place && target && place != target && owner->isPlayer())
        announce(news::Reminder,
                 target->Name + (target->isOfOurHouse() ? "已归军团" : "已不归我方") + "管辖，前往那里的" +
                     std::to_string(men) + "人转往" + place->Name + "。",
                 owner->InfluenceID, place->CityID);
    if (!leader || leader->HealthyID == health::Dead || !isNowhere(*leader)) return;
    if (const Influence* lord = leader->getInfluence(); lord && lord != owner) return; // he leads men of his
    const bool comesHome = returns > 0 && home && owner && home->InfluenceID == owner->InfluenceID;
    City* stay = place ? place : home;
    if (!owner || !place) leader->clearOffical2();
    if (stay) leader->Position = stay->CityID;
    leader->dealData();
    if (comesHome && place && home != place)
        leader->moveCity2(home->CityID, std::max(9, leader->getMoveDays(home, place)));
}

// What the player reads of them among pending actions: of his armies, and of plots that he has sent.

static std::string aboutArmy(ArmyId id, const char* before, const std::string& after) {
    const Army* army = getArmy(id);
    return army && army->isPlayer() ? before + army->Name + after : "";
}
std::string Encouragement::line() const { return aboutArmy(army, "即将对部队", "实施激励军心。"); }
std::string Ruse::line(const char* name) const {
    const Army* victim = getArmy(army);
    return victim && GlobalConstant::isPlayer(by) ? "即将对部队" + victim->Name + "实施" + name + "。" : "";
}
std::string Reinforcement::line() const { return aboutArmy(army, "即将对部队", "实施救援增兵。"); }
std::string Recovery::line() const {
    const Army* rests = getArmy(army);
    return rests && rests->kind() != Army::Caravan ? aboutArmy(army, "即将恢复部队", "的状态。") : "";
}
std::string Transfer::line() const {
    const City* place = getCity(to);
    if (!place || (!soldiers && !conscripts)) return "";
    std::string line = "往" + place->Name;
    if (soldiers) line += "输送兵力" + std::to_string(*soldiers) + (conscripts ? "，" : "");
    if (conscripts) line += "输送兵役" + std::to_string(*conscripts);
    return line + "。";
}

template <> const bool runs<March> = enterKind<March>();
template <> const bool runs<StrikePlace> = enterKind<StrikePlace>();
template <> const bool runs<StrikeArmy> = enterKind<StrikeArmy>();
template <> const bool runs<PlaceFires> = enterKind<PlaceFires>();
template <> const bool runs<HoldGround> = enterKind<HoldGround>();
template <> const bool runs<BuildCamp> = enterKind<BuildCamp>();
template <> const bool runs<BuildFortress> = enterKind<BuildFortress>();
template <> const bool runs<BuildTower> = enterKind<BuildTower>();
template <> const bool runs<LayTrap> = enterKind<LayTrap>();
template <> const bool runs<LieInAmbush> = enterKind<LieInAmbush>();
template <> const bool runs<Dismissal> = enterKind<Dismissal>();
template <> const bool runs<Exploring> = enterKind<Exploring>();
template <> const bool runs<Encouragement> = enterKind<Encouragement>();
template <> const bool runs<Confusion> = enterKind<Confusion>();
template <> const bool runs<Recovery> = enterKind<Recovery>();
template <> const bool runs<FalseOrder> = enterKind<FalseOrder>();
template <> const bool runs<Reinforcement> = enterKind<Reinforcement>();
template <> const bool runs<CaravanReturn> = enterKind<CaravanReturn>();
template <> const bool runs<SafeConduct> = enterKind<SafeConduct>();
template <> const bool runs<Transfer> = enterKind<Transfer>();
