#include "model/army/Army.h"
#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "data/HistoryRecords.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/army/Bound.h"
#include "model/army/Haven.h"
#include "model/city/Expedition.h"
#include "model/city/Foundation.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/world/AskAbove.h"
#include <algorithm>
#include <charconv>
#include <numeric>

int Army::kind() const {
    const std::string& code = ArmyType.text();
    int number = 0;
    if (!code.empty()) std::from_chars(code.data() + 1, code.data() + code.size(), number);
    return number;
}
bool Army::isFieldWork() const { return kind() >= Camp && kind() <= Ambush; }
bool Army::isOfPeople() const { return kind() == Settlers || kind() == Migrants; }
bool Army::isFighting() const { return kind() == Field || kind() == Bandits || isFieldWork(); }

void Army::dealData() {
    Morale = std::clamp(Morale, 0, MAX_MORALE_PROPERTY);
    Experience = std::clamp(Experience, 0, MAX_EXPERIENCE);
    // Who is sent to fight builds nothing when he gets there.
    if (!Business.empty() && (AttackArmy || AttackCity) && kind() == Field) Business.clear();
    story().changed(*this);
}

bool Army::addArmy() {
    if (!LeaderID || !story().getArmyJob2Leader(LeaderID).empty()) return false;
    Army* army = story().addArmy(*this);
    if (army) ArmyID = army->ArmyID, army->dealData();
    return army;
}
bool Army::removeArmy() {
    if (getArmy(ArmyID) != this) return false;
    callOffHunters(*this, "已经溃散");
    clearAction();
    turnBackConvoys(*this);
    if (kind() == Settlers) giveBack(*this);
    return story().deleteInfluenceArmy(ArmyID);
}

bool Army::setLeader(HeroId leader) {
    if (leader == LeaderID) return true;
    for (Army* other : story().getArmyJob2Leader(leader))
        if (other != this) return false;
    if (!::getHero(leader)) return false;
    if (LieutenantID == leader) LieutenantID.clear();
    if (CounsellorID == leader) CounsellorID.clear();
    LeaderID = leader;
    if (isAlive()) story().renameArmy(*this);
    dealData();
    return true;
}
void Army::waitForLeader() {
    LeaderID = HeroId(ArmyID.text());
    dealData();
}

/// Where its men go when nobody leads it any more.
static City* homeWithoutLeader(Army army) {
    army.LeaderID.clear(); // a ruler may flee farther than his men
    return havenOf(army);
}
bool Army::removeOfficer(HeroId officer) {
    const ArmyFields before = *this;
    for (HeroId ArmyFields::*post : {&ArmyFields::LieutenantID, &ArmyFields::CounsellorID})
        if (this->*post == officer) (this->*post).clear();
    if (LeaderID != officer) return dealData(), true;
    for (HeroId deputy : {before.LieutenantID, before.CounsellorID})
        if (deputy && deputy != officer && setLeader(deputy))
            return rememberPosts(*this, getInfluence(), before), true;
    const Influence* power = getInfluence();
    const bool serves = power && power->Leader(); // the men of a power that ends go home
    const Hero* lost = Leader();
    if (const std::string fate = serves && lost ? fateWithout(officer) : ""; !fate.empty())
        announce({.type = news::ArmyDissolved,
                  .content = "主帅" + lost->getFullName() + "离任，" + fate + "。",
                  .city = Position,
                  .influence1 = InfluenceID});
    if (City* home = serves && isPlayer() ? homeWithoutLeader(*this) : nullptr) home->addBusinessStore(*this);
    LeaderID.clear();
    dealData();
    setArmyDismiss();
    return false;
}
std::string Army::fateWithout(HeroId officer) const {
    const bool trades = kind() == Caravan;
    if (LeaderID != officer || !isPlayer() || !(isFighting() || trades)) return "";
    for (HeroId deputy : {LieutenantID, CounsellorID})
        if (const Hero* next = deputy == officer ? nullptr : ::getHero(deputy))
            return Name + "由" + next->getFullName() + "接掌";
    const City* home = homeWithoutLeader(*this);
    return Name + std::to_string(getArmyCount()) + "人就此解散" +
           (!home ? ""
                  : "，归" + home->Name + "为民" + (trades && !Business.empty() ? "，货物运入其库" : ""));
}

Hero* Army::Leader() const { return ::getHero(LeaderID); }
Hero* Army::Lieutenant() const { return ::getHero(LieutenantID); }
Hero* Army::Counsellor() const { return ::getHero(CounsellorID); }
std::vector<Hero*> Army::officers() const {
    std::vector<Hero*> found;
    for (HeroId id : {LeaderID, LieutenantID, CounsellorID})
        if (Hero* officer = ::getHero(id)) found.push_back(officer);
    return found;
}
Influence* Army::getInfluence() const { return ::getInfluence(InfluenceID); }
bool Army::isPlayer() const { return GlobalConstant::isPlayer(InfluenceID); }

int Army::getArmyCount() const { return std::accumulate(ArmyCount.begin(), ArmyCount.end(), 0); }
int Army::getHurtSoldier() const { return std::accumulate(HurtSoldier.begin(), HurtSoldier.end(), 0); }
int Army::getMonths() const { return GlobalConstant::dataStoryInfo ? story().nGameRounds - AddRound + 1 : 0; }

int Army::getMaxArmyCount() const {
    Hero *leader = Leader(), *lieutenant = Lieutenant(), *counsellor = Counsellor();
    if (!leader) return 0;
    int men = leader->ArmyCount;
    if (lieutenant)
        men += std::min(10000, 1000 * cut(getMathSQRT(lieutenant->ArmyCount /
                                                      (leader->getFriendlyDValue(lieutenant) + 500.0))));
    Influence* power = getInfluence();
    Hero* ruler = power ? power->Leader() : nullptr;
    if (ruler && ruler->FamilyID) {
        if (lieutenant && lieutenant->FamilyID == ruler->FamilyID) men += 3000;
        if (counsellor && counsellor->FamilyID == ruler->FamilyID) men += 2000;
    }
    return men;
}

bool Army::isGetPosition() const { return story().config().StoryOpenning.markedArmies.has(ArmyID); }
void Army::setGetPosition(bool mark) {
    auto& marked = story().config().StoryOpenning.markedArmies;
    if (mark) marked.add(ArmyID);
    else marked.remove(ArmyID);
}
