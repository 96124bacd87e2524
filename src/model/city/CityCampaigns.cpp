#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Armies.h"
#include "model/army/Army.h"
#include "model/city/Expedition.h"
#include "model/hero/Hero.h"
#include "model/influence/Bonds.h"
#include "model/world/World.h"

/// Armies that a power throws at a city for reasons of state: their men and officers come with them, no
/// garrison shrinks.

/// New men for all three posts, in the service of the place's power. Without a leader there is nobody.
template <class Make> static Officers makeOfficers(const City& place, Make make) {
    Officers officers;
    officers.leader = enlist(make(City::leader), place);
    if (!officers.leader) return officers;
    officers.lieutenant = enlist(make(City::lieutenant), place);
    officers.counsellor = enlist(make(City::counsellor), place);
    return officers;
}
static int experienceOf(const Officers& officers) {
    return officers.leader->Control * 12 + (officers.lieutenant ? officers.lieutenant->Power * 10 : 0) +
           (officers.counsellor ? officers.counsellor->Intelligence * 8 : 0);
}

/// An army of the place with men who were not there before. Null when the place knows no troops.
static Army* raiseFromNowhere(const City& place, int men) {
    Army draft = place.makeArmyToFight();
    if (!place.autoSetUpArmy(draft, men, City::siege, true)) return nullptr;
    Officers officers =
        makeOfficers(place, [&](City::Post post) { return place.makeHero2GiveFriendly(post); });
    if (!officers.leader) return nullptr;
    setOfficers(draft, officers);
    return raise(draft, place.getInfluence());
}

/// Nothing in the game calls it.
void City::makeLargeBattle2City(int men, int armies, const std::string& path, CityId targetID) {
    City* target = getCity(targetID);
    Influence* power = getInfluence();
    if (men <= 0 || armies <= 0 || path.empty() || !target || !power || target->InfluenceID == InfluenceID)
        return;
    if (target->getInfluence() && power->isLeagueWithInfluence(target->InfluenceID))
        part(*power, *target->getInfluence());
    int each = cut(std::ceil(double(men) / armies));
    for (int i = 0; i < armies; ++i)
        if (Army* army = raiseFromNowhere(*this, each)) {
            army->setNewAIArmyExperience();
            marchOut(*army, *this, path, targetID);
        }
}

void City::sendAllArmy2AttackCity(int men, City& target, const std::string& path) {
    if (path.empty() || men <= 0) return;
    for (int i = 0; i < 5; ++i)
        if (Army* army = raiseFromNowhere(*this, men / 5)) {
            army->Experience = experienceOf({army->Leader(), army->Lieutenant(), army->Counsellor()});
            marchOut(*army, *this, path, target.CityID);
        }
}

bool City::sendArmyToCityByGiveFriendly(InfluenceId giver) {
    Influence *power = getInfluence(), *friendly = ::getInfluence(giver);
    World* world = GlobalConstant::world;
    Hero* ruler = power ? power->Leader() : nullptr;
    if (!friendly || !world || !ruler || ruler->ArmyCount <= 10000) return false;
    City* target = nullptr;
    int strongest = -1;
    for (City* near : getNearCity()) {
        if (!near->InfluenceID || !power->isEnemyWithInfluence(near->InfluenceID) ||
            !friendly->isEnemyWithInfluence(near->InfluenceID))
            continue;
        if (int strength = near->getArmyCount(); strength > strongest) strongest = strength, target = near;
    }
    const std::string path = target ? world->getPath2City(*this, *target).path : "";
    Army* army = path.empty() ? nullptr : raiseFromNowhere(*this, ruler->ArmyCount - 10000);
    if (!army) return false;
    army->setNewAIArmyExperience();
    marchOut(*army, *this, path, target->CityID);
    return true;
}

/// They take turns until enough men stand before the walls.
void City::setBesiegeToCity(std::vector<City*> senders) {
    World* world = GlobalConstant::world;
    if (!world || senders.empty()) return;
    const std::string gates = world->getPath2City(*this, *this).path;
    int budget = product(getArmyCount(), 0.6 + 0.5 * randomReal());
    for (int turn = 0; turn < 5 && budget > 0; ++turn) {
        City& sender = *senders[turn % senders.size()];
        const std::string path = gates.empty() ? world->getPath2City(sender, *this).path : gates;
        int men = cut(std::ceil(10000 * (1 + randomReal()))) + cut(std::ceil(5000 * (1 + randomReal()))) +
                  cut(std::ceil(5000 * (1 + randomReal())));
        budget -= men;
        Army draft = sender.makeArmyToFight();
        if (path.empty() || !autoSetUpArmy(draft, men, siege, true)) continue;
        Officers officers = makeOfficers(sender, [&](Post post) { return sender.makeBesiegeHero(post); });
        if (!officers.leader) continue;
        setOfficers(draft, officers);
        if (Army* army = raise(draft, sender.getInfluence())) {
            army->setNewAIArmyExperience();
            marchOut(*army, sender, path, CityID);
        }
    }
}

/// Raiders from the sea, in up to six fleets.
void City::setThiefArmyToJapan(int men, City& target, const std::string& path) {
    if (path.empty()) return;
    static constexpr const char* boats[] = {"B3", "B4", "B2"};
    int fleets = std::clamp(cut(std::ceil(men / 30000.0)), 3, 6);
    for (; fleets > 0 && men > 0; --fleets) {
        int crew = std::min(40000, men);
        men -= crew;
        Army draft = makeArmyToFight();
        if (!autoSetUpArmy(draft, crew, siege, true)) continue;
        draft.BoatStyle = BoatId(boats[cut(3 * randomReal())]);
        draft.ArmyStyle = ArmySlots<ArmyStyleId>("S24,S24,S24,S24,S24");
        draft.Status = spirits::High;
        draft.Morale = 100;
        Officers officers = makeOfficers(*this, [&](Post post) { return makeThiefHero(post); });
        if (!officers.leader) continue;
        setOfficers(draft, officers);
        if (Army* army = raise(draft, getInfluence())) {
            army->Experience = experienceOf(officers);
            marchOut(*army, *this, path, target.CityID);
        }
    }
}
