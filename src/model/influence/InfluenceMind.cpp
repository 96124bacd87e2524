#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Member.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/StoryInfo.h"
#include "data/Which.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/goods/Item.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "data/Lookup.h"
#include "data/codes/Armies.h"
#include "data/codes/Places.h"
#include "model/city/Expedition.h"
#include "model/world/World.h"
#include <algorithm>

/// What a computer power does with its troops, officers and treasures, and which places and powers it thinks
/// of.

static int aiLevel() { return GlobalConstant::world ? GlobalConstant::world->getAILevel() : 3; }

// Places

/// The first of the nearest.
static City* nearest(const Cities& cities, int x, int y) {
    City* found = nullptr;
    double least = 1e8;
    for (City* city : cities) {
        const double distance = getLineDistance(city->nX - x, city->nY - y);
        if (distance < least) least = distance, found = city;
    }
    return found;
}
City* Influence::getNearestOtherCity(int x, int y) const {
    return nearest(which(story().getNormalCityList(),
                         [this](City& c) { return !story().isOneHouse(c.InfluenceID, InfluenceID); }),
                   x, y);
}

// War

/// A corps fights its lord's wars; only whom he has sent it against it hates itself (`addInfluenceCorps`),
/// and that as long as the war lasts.
bool Influence::isSentAgainst(InfluenceId enemy) const {
    const LeagueRow* own = story().tInfluenceLeague.find({InfluenceID, enemy});
    return own && own->isLeague < 0 && own->Friendly <= 0 && story().headOf(InfluenceID) != InfluenceID &&
           isEnemyWithInfluence(enemy); // its lord may have made peace
}
InfluenceId Influence::getAttackCityByInfluence() const {
    InfluenceId chosen;
    int best = 100;
    bool enemy = false;
    for (auto [other, relation] : getNoLeagueInfluence()) {
        const bool atWar = relation->isLeague < 0;
        if (isSentAgainst(other->InfluenceID)) return other->InfluenceID;
        if (relation->Friendly > best || (enemy && !atWar)) continue;
        chosen = other->InfluenceID, best = relation->Friendly, enemy = atWar;
    }
    return chosen;
}

int Influence::canCallUp(const City& target) const {
    const int need = cut(std::ceil(std::clamp(target.People, 100000, 200000) * aiLevel() * 0.2));
    const double people = getPeopleCount();
    return people > 0 && getSoldierCount() + people * 0.5 >= need ? need : 0;
}
int Influence::getAllArmyCountFromInfluence(const City& target) {
    const int need = canCallUp(target);
    const Cities places = getCityList();
    const double people = getPeopleCount();
    int missing = need;
    for (City* place : places) {
        const int men = std::min(missing, place->NormalSoldier);
        place->NormalSoldier -= men, missing -= men;
    }
    const int fromPeople = missing;
    for (City* place : places) {
        const int men = std::min({missing, place->People, halfUp(place->People / people * fromPeople)});
        place->People -= men, missing -= men;
        place->dealData();
    }
    return need;
}

/// A place is in as much danger as the strongest enemy near it: were all added up, a long border would draw
/// every man away from the small lords in the middle of a realm.
std::vector<Influence::Danger> Influence::getInfluenceDangerousCity() const {
    std::vector<InfluenceId> hostile; // whoever threatens one place is watched at all of them
    auto isHostile = [&](InfluenceId other, int friendlyEnough, bool attacks = false) {
        if (std::find(hostile.begin(), hostile.end(), other) != hostile.end()) return true;
        if (!attacks && (isLeagueWithInfluence(other) || getLeagueFriendly(other) >= friendlyEnough))
            return false;
        hostile.push_back(other);
        return true;
    };
    std::vector<Danger> places;
    double allDanger = 0, allTroops = 0;
    for (City* place : getCityList(PlaceKind::SettledPlace)) {
        Danger entry{place, 0, double(place->getArmyCount())};
        for (City* near : place->getNearCity())
            if (near->InfluenceID != InfluenceID && isHostile(near->InfluenceID, 50))
                entry.danger = std::max(entry.danger, double(near->getArmyCount()));
        if (World* world = GlobalConstant::world)
            for (Army* army : world->armiesNear(place->nX, place->nY, 1000))
                if (army->InfluenceID != InfluenceID &&
                    (army->ArmyType == armyType::Field || army->ArmyType == armyType::Bandits) &&
                    isHostile(army->InfluenceID, 5, army->AttackCity == place->CityID))
                    entry.danger = std::max(entry.danger, double(army->getArmyCount()));
        allDanger += entry.danger, allTroops += entry.surplus;
        places.push_back(entry);
    }
    for (Danger& entry : places)
        entry.surplus = allDanger > 0 ? entry.surplus - cut(allTroops * entry.danger / allDanger) : 0;
    std::stable_sort(places.begin(), places.end(), [](auto& a, auto& b) { return a.danger > b.danger; });
    return places;
}

/// An army of the place fills up and marches. The number of men it took along; -1 when nothing could set out.
static int sendArmy(City& from, City& to, int men) {
    const Armies armies = from.getCityFightArmyList();
    Army& army = **randomOf(armies);
    if (Hero* leader = army.Leader()) men = std::clamp(leader->ArmyCount - army.getArmyCount(), 0, men);
    men = std::min(men, from.ArmyCount);
    if (men <= 0 && army.getArmyCount() <= 0) return -1; // officers alone guard no border
    const std::string path = GlobalConstant::world->getPath2City(from, to).path;
    if (path.empty() || (men > 0 && !topUp(from, army, men, City::field))) return -1;
    army.TargetCity = to.CityID;
    marchOut(army, from, path, {});
    return men;
}
void Influence::refreshInfluenceArmyDistribution() {
    if (isPlayer() || !InfluenceID || !GlobalConstant::world) return;
    std::vector<Danger> needy, donors;
    for (Danger& entry : getInfluenceDangerousCity())
        if (entry.surplus < 0) needy.push_back(entry);
        else if (entry.surplus > 0 && entry.danger <= 0 && entry.city->EventID != state::War)
            donors.push_back(entry);
    std::stable_sort(needy.begin(), needy.end(), [](auto& a, auto& b) { return a.surplus < b.surplus; });
    for (Danger& place : needy) {
        std::stable_sort(donors.begin(), donors.end(),
                         [](auto& a, auto& b) { return a.surplus > b.surplus; });
        for (Danger& donor : donors) {
            City &from = *donor.city, &to = *place.city;
            const int troops = from.getArmyCount();
            const int room = roomForSoldiers(to),
                      men = std::min({cut(std::min(donor.surplus, -place.surplus)), troops, room});
            if (room <= 0 || men < 0 || troops - men < 10000 ||
                getLineDistance(from.nX - to.nX, from.nY - to.nY) >= 6000)
                continue;
            const int sent =
                from.getCityFightArmyList().empty() ? sendMen(from, to, men) : sendArmy(from, to, men);
            if (sent < 0) continue;
            donor.surplus -= sent, place.surplus += sent;
            if (place.surplus >= 0) break;
        }
    }
}

void Influence::setFree2ArmyCount() {
    if (isPlayer()) return;
    const double people = getPeopleCount();
    double troops = 0;
    for (const City* place : getCityList()) troops += place->ArmyCount;
    static constexpr double rates[] = {0.2, 0.1, 0.2, 0.3, 0.6, 0.8}; // of its people are kept under arms
    const int level = aiLevel();
    const double excess = std::floor(troops - people * rates[level >= 1 && level <= 5 ? level : 0]);
    if (excess <= 0 || people <= 0) return;
    for (City* place : getCityList()) {
        const int men = std::min(place->ArmyCount, cutDown(place->People / people * excess));
        if (men <= 0) continue;
        place->ArmyCount -= men;
        place->People = sum(place->People, men);
        place->dealData();
    }
}

// Officers

static void moveTo(Hero& officer, const City& place) {
    officer.Position = place.CityID;
    officer.dealData();
}

/// A ruler who has fled into a pass or a village doesn't stay there while he has a city.
static void returnToCity(const Influence& power) {
    Hero* ruler = power.Leader();
    City* refuge = ruler ? ruler->getPosition() : nullptr;
    if (!refuge || refuge->InfluenceID != power.InfluenceID || refuge->EventID == state::War ||
        refuge->isMatchCityLook(PlaceKind::AnyCity) || ruler->isArmyJob())
        return;
    City* seat = nullptr;
    for (City* city : power.getCityList(PlaceKind::AnyCity))
        if (city->EventID != state::War && (!seat || city->getArmyCount() > seat->getArmyCount()))
            seat = city;
    if (!seat) return;
    if (refuge->LeaderID == ruler->HeroID) refuge->removeLeader();
    moveTo(*ruler, *seat);
}

void Influence::refreshInfluenceMoveHero() {
    if (isPlayer() || !InfluenceID) return;
    returnToCity(*this);
    struct Staff {
        City* city;
        Heroes free;
        int balance = 0;
    };
    std::vector<Staff> cities, outposts;
    double officers = 0, troops = 0;
    for (City* place : getCityList()) {
        Staff staff{place, place->getArmyOtherHero()};
        if (!place->isMatchCityLook(PlaceKind::SettledPlace)) {
            if (!staff.free.empty()) outposts.push_back(std::move(staff));
            continue;
        }
        officers += double(staff.free.size()), troops += place->ArmyCount;
        cities.push_back(std::move(staff));
    }
    if (cities.empty()) return;
    for (Staff& s : cities)
        s.balance = troops > 0 ? int(s.free.size()) - cut(officers * s.city->ArmyCount / troops) : 0;
    for (Staff& needing : cities) {
        if (needing.balance >= 0) continue;
        for (Staff& giving : cities) {
            if (giving.balance <= 0) continue;
            for (int passes = std::min(-needing.balance, giving.balance); passes > 0 && !giving.free.empty();
                 --passes) {
                Hero* officer = giving.free.front();
                if (officer->HeroID == LeaderID) break; // the ruler stays, and keeps the others with him
                moveTo(*officer, *needing.city);
                giving.free.erase(giving.free.begin());
                ++needing.balance;
            }
            if (needing.balance >= 0) break;
        }
    }
    for (Staff& outpost : outposts) {
        City& city = *randomOf(cities)->city;
        for (Hero* officer : outpost.free) moveTo(*officer, city);
    }
}

void Influence::getNewHero() {
    if (settings().AINewHero <= 0 || isPlayer() || !InfluenceID || !Leader()) return;
    const int places = getCityCount(PlaceKind::SettledPlace);
    const Cities cities = getCityList(PlaceKind::AnyCity);
    if (!places || cities.empty()) return;
    const double each = double(getHeroList().size()) / places;
    for (int count = each < 3 ? 3 : each < 5 ? 2 : each < 10 ? 1 : 0; count > 0; --count)
        (*randomOf(cities))->makeNewHero();
}

// Treasures

/// What somebody needs most to use a treasure of this kind, and where he carries it.
struct Use {
    int HeroFields::*ability;
    ItemId HeroFields::*slot;
    ItemId HeroFields::*secondSlot = nullptr;
};
static const Use* useOf(ItemStyleId kind) {
    static constexpr Use uses[] = {{&HeroFields::Control, &HeroFields::BingShu},
                                   {&HeroFields::Power, &HeroFields::BingQi},
                                   {&HeroFields::Intelligence, &HeroFields::JingShu},
                                   {&HeroFields::Control, &HeroFields::ShiShu},
                                   {&HeroFields::Control, &HeroFields::WuPin1, &HeroFields::WuPin2}};
    const std::string& code = kind.text();
    return code.size() == 2 && code[0] == 'S' && code[1] >= '1' && code[1] <= '5' ? &uses[code[1] - '1']
                                                                                  : nullptr;
}

void Influence::refreshSetItem2Hero() {
    if (isPlayer()) return;
    const Items items = getItemList();
    if (items.empty()) return;
    const Heroes officials = getOffical();
    for (Item* item : items) {
        bool carried = false;
        for (Hero* carrier : story().isSetItem2Hero(item->ItemID))
            if (carrier->InfluenceID == InfluenceID) carried = true;
            else carrier->removeItem(*item);
        const Use* use = useOf(item->StyleID);
        if (carried || !use) continue;
        Hero* best = nullptr;
        for (Hero* h : officials) {
            const bool room = !(h->*use->slot) || (use->secondSlot && !(h->*use->secondSlot));
            if (room && (!best || h->*use->ability > best->*use->ability)) best = h;
        }
        if (best) best->addItem(*item);
    }
}
