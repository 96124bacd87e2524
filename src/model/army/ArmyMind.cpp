#include "core/Constants.h"
#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "model/army/ArmyTasks.h"
#include "data/StoryInfo.h"
#include "model/army/Army.h"
#include "model/city/Expedition.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"
#include <cmath>

/// What an army does when nobody tells it. Its switches answer yes or no; at 0 the leader's nature decides,
/// from the reckless (0) to the careful (3).

static int nature(const Army& army) {
    Hero* leader = army.Leader();
    const std::string& code = leader ? leader->PersonalityID.text() : "";
    return code.size() == 2 && code[0] == 'P' && code[1] >= '1' && code[1] <= '4' ? code[1] - '1' : -1;
}
/// The enemies that a man of each nature thinks one of ours can face: he fights when we are at least that
/// many.
static bool dares(const Army& army, int setting, int yes, const double (&needed)[4], double enemies) {
    if (setting != 0) return setting == yes;
    const int n = nature(army);
    return n >= 0 && army.getArmyCount() >= enemies * needed[n];
}
bool Army::whenEnemyClosed(int enemies) const {
    return dares(*this, EnemyClosed, 2, {1 / 2.0, 1 / 1.5, 1, 1}, enemies);
}
bool Army::whenBeBeated(int enemies) const {
    return getArmyCount() > 5000 || dares(*this, BeBeated, 2, {0, 1, 1.2, 1.5}, enemies);
}
bool Army::whenFollowEnemy(int enemies) const {
    return dares(*this, FollowEnemy, 1, {1 / 2.0, 1 / 1.5, 1, 1}, enemies);
}
bool Army::whenTaskCompleted(int enemies) const {
    return dares(*this, TaskCompleted, 2, {1, 2, 3, 4}, enemies);
}
bool Army::whenFriendAttacked(int enemies) const {
    if (FriendAttacked != 0) return FriendAttacked == 1;
    const int men = getArmyCount(), needed[] = {enemies / 4, enemies / 2, enemies, enemies * 2},
              n = nature(*this);
    return n >= 0 && men > needed[n];
}

bool Army::isLeagueWithInfluence(InfluenceId other) const {
    Influence* power = other ? getInfluence() : nullptr;
    return power && power->isLeagueWithInfluence(other);
}

/// Looks for a new way to what the army is after: the first target that it has counts. False when that has
/// lost its point or can't be reached.
static bool planAgain(Army& army) {
    World* world = GlobalConstant::world;
    Influence* power = army.getInfluence();
    if (!power || !world) return false;
    std::string way;
    if (army.AttackArmy) {
        Army* enemy = getArmy(army.AttackArmy);
        if (!enemy || army.isLeagueWithInfluence(enemy->InfluenceID) ||
            getLineDistance(army.ArmyX - enemy->ArmyX, army.ArmyY - enemy->ArmyY) >= ATTACK_STANDARD_RANGE)
            return false;
        way = world->getPath(army, *enemy).path;
    } else {
        City* city = getCity(army.AttackCity ? army.AttackCity : army.TargetCity);
        if (!city || (army.AttackCity ? army.isLeagueWithInfluence(city->InfluenceID)
                                      : city->InfluenceID != army.InfluenceID))
            return false;
        way = world->getPath(army, *city).path;
    }
    army.isRetreat = 0;
    return army.saveMovePath(way) && !way.empty();
}

/// The player's caravan goes on while its market is his.
static bool caravanGoesOn(Army& caravan) {
    City* market = getCity(caravan.TargetCity);
    const bool ordered = !running<March>(caravan.ArmyID).empty();
    if (!caravan.MovePath.empty()) return ordered || (market && market->isOfPlayer());
    return market && market->isOfPlayer() &&
           caravan.saveMovePath(GlobalConstant::world->getPath(caravan, *market).path) &&
           !caravan.MovePath.empty();
}

static void marchHome(Army& army) {
    World* world = GlobalConstant::world;
    City *home = getCity(army.FromCity), *here = getCity(army.Position);
    if (!home || !here || home == here || !home->isOfPlayer() || !here->isOfPlayer()) return;
    const std::string way = world->getPath(army, *home).path;
    if (way.empty()) return;
    army.setArmyReturnMode(0); // home is where it stays
    army.MovePath = way;
    army.TargetCity = home->CityID;
    army.setStartPosition();
    army.setArmyOutside(here->CityID);
    world->addArmy(army);
}

void Army::refreshAction() {
    const int type = kind();
    if (!GlobalConstant::world) return;
    const bool aimless = !AttackArmy && !AttackCity && !TargetCity;
    if (!isPlayer()) {
        if (!isOut || type == Bandits) return;
        if (MovePath.empty() ? aimless || !planAgain(*this)
                             : type == Caravan || type == Explorers || type == Settlers)
            setRetreat();
    } else if (!isOut) {
        if (type == Field && Morale >= 100 && getArmyReturnMode() > 0) marchHome(*this);
    } else if (type == Field && MovePath.empty()) {
        if (aimless) setRetreat();
        else planAgain(*this);
    } else if (type == Caravan && getBusinessQuickMode() <= 0 && !caravanGoesOn(*this)) setRetreat();
}

void Army::setNewAIArmyExperience() {
    auto& years = story().getInformationStatistic();
    double age =
        years.empty() ? 1 : std::max(1.0, std::ceil((story().nGameRounds - years.back().GameRounds) / 36.0));
    auto of = [](Hero* officer, int HeroFields::*ability) { return officer ? officer->*ability : 0; };
    Experience = cut((100 + 100 * randomReal() + of(Leader(), &Hero::Control) +
                      of(Lieutenant(), &Hero::Power) + of(Counsellor(), &Hero::Intelligence)) *
                     (1 + 0.3 * age));
    dealData();
}

void Army::sendRescueArmyToCity() {
    City* besieged = isOut && AttackCity ? getCity(AttackCity) : nullptr;
    if (!GlobalConstant::world || !besieged || !besieged->isOfComputer() ||
        besieged->InfluenceID == InfluenceID)
        return;
    const int attackers = getArmyCount();
    for (City* near : besieged->getNearCity2Influence(besieged->InfluenceID))
        if (near->getArmyCount() > attackers) sendMen(*near, *besieged, attackers / 2);
}

/// Nothing in the game calls it.
void Army::setArmySupportAI() {
    City* home = getCity(FromCity);
    if (isPlayer() || !home || getLineDistance(ArmyX - home->nX, ArmyY - home->nY) >= 1500) return;
    bool commander = false;
    int spirit = 0;
    for (Hero* official : home->getCityOffical()) {
        if (official->Control > 80) commander = true;
        if (official->JiLi > 0)
            spirit =
                std::max(spirit, cut(10 + official->Intelligence / 10.0 * (official->JunXin > 0 ? 1.2 : 1) *
                                              (official->GongXin > 0 ? 1.2 : 1)));
        if (commander && spirit > 0) break;
    }
    auto tell = [&](const char* what) {
        if (GlobalConstant::world)
            GlobalConstant::world->addInformationItem(inYellow(Name) + what, MapPoint{ArmyX, ArmyY},
                                                      InfluenceID);
    };
    if (const int spare = home->ArmyCount - 10000; commander && spare > 0) {
        static constexpr double parts[] = {0.3, 0.2, 0.2, 0.2, 0.1};
        int left = spare;
        for (int i = 4; i >= 0; --i) {
            const int men = i ? cut(spare * parts[i]) : left; // nobody gets lost on the way
            ArmyCount[i] += men, left -= men;
        }
        home->ArmyCount = 10000;
        home->dealData();
        dealData();
        tell("受到兵力支援，战力大涨！");
    }
    if (spirit > 0) {
        setArmyEncourage();
        addRecoverAction(spirit);
        tell("受到激励，全军士气高昂！");
    }
}
