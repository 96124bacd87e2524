#include "model/orders/ArmyOrder.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/rules/RulesArmy.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/city/Expedition.h"
#include "model/hero/Hero.h"
#include "model/goods/Speciality.h"
#include "model/influence/Announce.h"
#include "model/orders/Envoys.h"
#include "model/orders/Rescue.h"
#include "model/orders/SoldierOrder.h"
#include "model/city/Treasury.h"
#include "model/world/World.h"
#include <algorithm>
#include <numeric>

std::vector<Hero*> ArmyOrder::officers() const {
    const City* place = getCity(city);
    if (!place) return {};
    auto all = story().getArmyOtherHero(place->InfluenceID, city);
    if (const Army* army = getArmy(regrouped))
        for (Hero* officer : army->officers()) all.push_back(officer);
    return all;
}
std::vector<ArmyStyleId> ArmyOrder::troopsAt(const City& city) {
    std::vector<ArmyStyleId> all;
    for (auto& style : city.getTargetArmyStyle())
        if (std::find(all.begin(), all.end(), style.style) == all.end()) all.push_back(style.style);
    return all;
}

FormationId ArmyOrder::stormingFormation() {
    const ArmyFormationRow* best = nullptr;
    for (auto* row : story().getArmyFormationList())
        if (!best || row->CityAttack + row->Attack > best->CityAttack + best->Attack) best = row;
    return best ? best->ID : FormationId("F1");
}

/// Shields in front, then what strikes men, then what breaks walls: as the generals of other powers do.
static ArmySlots<ArmyStyleId> goodMix(const City& city) {
    ArmySlots<ArmyStyleId> mix;
    const auto styles = city.getTargetArmyStyle();
    if (styles.empty()) return mix;
    auto best = [&](double City::TroopStyle::*value) {
        return std::max_element(styles.begin(), styles.end(),
                                [=](auto& a, auto& b) { return a.*value < b.*value; })
            ->style;
    };
    mix[0] = best(&City::TroopStyle::defense);
    mix[1] = mix[2] = best(&City::TroopStyle::attack);
    mix[3] = mix[4] = best(&City::TroopStyle::cityattack);
    return mix;
}

/// For each post whoever makes the army strongest, with as many men as `gather` gives it then. The governor,
/// the ruler and his consorts stay at home unless nobody else can lead it, and deputies leave somebody there.
template <class Gather>
static void appointOfficers(ArmyOrder& order, const City& city, const Heroes& free, Gather gather) {
    const Influence* power = city.getInfluence();
    Hero* governor = city.Leader();
    auto isOfCourt = [&](const Hero* hero) {
        return (power && power->LeaderID == hero->HeroID) || hero->IdentityID == identity::Consort;
    };
    auto isGeneral = [](const Hero* hero) { return ArmyOrder::isGeneral(*hero); };
    Heroes going = free, leaders;
    std::erase_if(going, [&](const Hero* hero) { return hero == governor || isOfCourt(hero); });
    const bool isGovernorFree = std::ranges::count(free, governor) && !isOfCourt(governor);
    if (isGovernorFree && isGeneral(governor) && std::ranges::none_of(going, isGeneral)) leaders = {governor};
    else leaders = going.empty() ? free : going;
    auto appoint = [&](HeroId ArmyOrder::*post, const Heroes& candidates) {
        std::pair<int, int> most;
        const Hero* best = nullptr;
        for (const Hero* hero : candidates) {
            ArmyOrder trial = order;
            trial.*post = hero->HeroID;
            gather(trial);
            const std::pair merit(trial.draft().getArmyPower(), hero->Intelligence);
            if (!best || merit > most) best = hero, most = merit;
        }
        if (best) order.*post = best->HeroID, std::erase(going, best);
    };
    appoint(&ArmyOrder::leader, leaders);
    if (free.size() > 2) appoint(&ArmyOrder::lieutenant, going);
    if (free.size() > 3) appoint(&ArmyOrder::counsellor, going);
}

ArmyOrder ArmyOrder::proposal(const City& city, HeroId coming) {
    ArmyOrder order{city.CityID};
    order.formation = stormingFormation(); // a first army is raised to take something
    order.troops = goodMix(city);
    auto free = order.officers();
    if (Hero* general = getHero(coming)) free.push_back(general);
    auto gather = [&](ArmyOrder& one) {
        one.share(std::min(one.most(), city.ArmyCount / 3 * 2) / 100 * 100);
    };
    appointOfficers(order, city, free, gather);
    gather(order);
    return order;
}

bool ArmyOrder::hasMenFor(const City& city) {
    return city.ArmyCount >= std::max(5000, SoldierOrder::wantedIn(city));
}
bool ArmyOrder::isGeneral(const Hero& hero) { return hero.Control >= 60; }
bool ArmyOrder::hasGeneral(const City& city, bool isFree) {
    const ArmyOrder order = proposal(city);
    const Hero* leader = getHero(order.leader);
    if (!leader || leader->isInfluenceLeader() || !std::ranges::count(city.getArmyOtherHero(), leader))
        return false;
    if (isGeneral(*leader)) return true;
    return isFree ||
           (order.total() * 2 <= city.ArmyCount &&
            std::ranges::none_of(officialsOf(city.InfluenceID), [](auto* one) { return isGeneral(*one); }));
}
bool ArmyOrder::isOnlyGeneral(const City& city, const Hero& hero) {
    return isGeneral(hero) && hasMenFor(city) &&
           std::ranges::none_of(city.getArmyOtherHero(), [&](const Hero* one) {
               return one != &hero && isGeneral(*one) && !one->isInfluenceLeader();
           });
}

ArmyOrder ArmyOrder::of(const Army& army) {
    const Hero* leader = army.Leader(); // nobody yet, perhaps
    ArmyOrder order{army.Position,     leader ? leader->HeroID : HeroId(),
                    army.LieutenantID, army.CounsellorID,
                    army.ArmyStyle,    army.ArmyCount,
                    army.FormationID,  army.BoatStyle};
    order.regrouped = army.ArmyID;
    if (const City* place = getCity(army.Position)) { // who joins fills the ranks that are empty
        const auto mix = goodMix(*place);
        for (int i = 0; i < 5; ++i)
            if (!army.ArmyCount[i]) order.troops[i] = mix[i];
    }
    if (!leader || army.Name != leader->getFullName() + "军") order.name = army.Name;
    return order;
}

ArmyOrder ArmyOrder::filledUp(const Army& army) {
    ArmyOrder order = of(army);
    const City* place = getCity(army.Position);
    if (place && army.awaitsLeader()) {
        auto gather = [](ArmyOrder& one) {
            if (one.total() > one.most()) one.share(one.most()); // whom he can't lead stay here
        };
        appointOfficers(order, *place, order.officers(), gather);
        const Hero* leader = getHero(order.leader);
        if (!leader || !isGeneral(*leader) || leader->isInfluenceLeader()) return of(army);
        gather(order);
    }
    const ArmyOrder asItStands = order;
    const int staying = place ? std::max(SoldierOrder::wantedIn(*place), menToHold(*place)) : 0,
              spare = place ? std::max(0, place->ArmyCount - staying) : 0, men = order.total();
    order.join(std::min(order.most(), men + spare) / 100 * 100 - men);
    const Influence* power = place ? place->getInfluence() : nullptr;
    return power && power->Money < order.cost().money ? asItStands : order;
}

Army ArmyOrder::draft() const {
    const City* place = getCity(city);
    const Army* before = getArmy(regrouped);
    Army army = before ? *before : place ? place->makeArmyToFight() : Army();
    army.ArmyStyle = troops, army.ArmyCount = men;
    army.FormationID = formation, army.BoatStyle = boat;
    setOfficers(army, {getHero(leader), getHero(lieutenant), getHero(counsellor)});
    if (before) army.Morale = before->Morale; // only a new army takes heart from its leader
    army.Morale = std::min(army.Morale, Army::MAX_MORALE_PROPERTY);
    if (!name.empty()) army.Name = name;
    if (place) {
        const MapPoint gate = World::getCenterPoint(*place);
        army.ArmyX = gate.x, army.ArmyY = gate.y;
    }
    return army;
}
int ArmyOrder::total() const { return std::accumulate(men.begin(), men.end(), 0); }
int ArmyOrder::garrison() const {
    const City* place = getCity(city);
    const Army* army = getArmy(regrouped);
    return (place ? place->ArmyCount : 0) + (army ? army->getArmyCount() : 0);
}
int ArmyOrder::most() const { return std::max(0, std::min(garrison(), draft().getMaxArmyCount())); }
std::vector<ArmyStyleId> ArmyOrder::troopsToChoose() const {
    const City* place = getCity(city);
    auto all = place ? troopsAt(*place) : std::vector<ArmyStyleId>();
    if (const Army* army = getArmy(regrouped))
        for (int i = 0; i < 5; ++i)
            if (army->ArmyCount[i] > 0 && std::ranges::find(all, army->ArmyStyle[i]) == all.end())
                all.push_back(army->ArmyStyle[i]);
    return all;
}
bool ArmyOrder::isBoatToHave(BoatId kind) const {
    const City* place = getCity(city);
    const Army* before = getArmy(regrouped);
    return kind == boat::Skiff || (place && place->isBoatStyle(kind)) ||
           (before && before->BoatStyle == kind);
}
int ArmyOrder::mostOf(ArmyStyleId troop) const {
    const City* place = getCity(city);
    const auto offered = place ? troopsAt(*place) : std::vector<ArmyStyleId>();
    if (std::ranges::find(offered, troop) != offered.end()) return garrison();
    int kept = 0;
    if (const Army* army = getArmy(regrouped))
        for (int i = 0; i < 5; ++i) kept += army->ArmyStyle[i] == troop ? army->ArmyCount[i] : 0;
    return kept;
}
void ArmyOrder::share(int total) {
    std::vector<int> used;
    for (int i = 0; i < 5; ++i) {
        men[i] = 0;
        if (troops[i]) used.push_back(i);
    }
    const int even = used.empty() ? 0 : total / int(used.size());
    std::erase_if(used, [&](int i) { // who can't be recruited here stays as he is
        int left = mostOf(troops[i]);
        if (left >= garrison()) return false;
        for (int j = 0; j < i; ++j) left -= troops[j] == troops[i] ? men[j] : 0;
        men[i] = std::min(left, even);
        total -= men[i];
        return true;
    });
    if (used.empty()) return;
    for (int i : used) men[i] = total / int(used.size());
    men[used.front()] += total % int(used.size());
}
/// They fill the thinnest ranks, and nobody who serves already goes home for them.
void ArmyOrder::join(int more) {
    std::vector<int*> ranks;
    for (int i = 0; i < 5; ++i)
        if (troops[i] && mostOf(troops[i]) >= garrison()) ranks.push_back(&men[i]);
    for (int joining; more > 0 && !ranks.empty(); more -= joining) {
        joining = std::min(more, 100);
        **std::ranges::min_element(ranks, {}, [](const int* rank) { return *rank; }) += joining;
    }
}
void ArmyOrder::leaveRams() {
    troops[3] = troops[4] = troops[1];
    share(total());
}

ArmyOrder::Cost ArmyOrder::cost() const {
    const City* place = getCity(city);
    return place ? costOf(draft(), *place, getArmy(regrouped)) : Cost();
}
ArmyOrder::Cost ArmyOrder::costOf(const Army& army, const City& place, const Army* before) {
    if (!before) return suppliesFor(army.getArmySpecialityCount(), place.InfluenceID, army.getArmyPrice());
    return suppliesFor(Army::diffSpeciality(army.getArmySpecialityCount(), before->getArmySpecialityCount()),
                       place.InfluenceID, std::max(0, army.getArmyPrice() - before->getArmyPrice()));
}

std::string ArmyOrder::refusal() const {
    const City* place = getCity(city);
    if (!place || !place->isOfPlayer()) return "此地不归我方管辖。";
    const Army* army = getArmy(regrouped);
    if (regrouped && (!army || army->isOut || army->Position != city)) return "部队已经离开此地。";
    const auto free = officers();
    auto isFree = [&](HeroId id) {
        return std::any_of(free.begin(), free.end(), [=](Hero* h) { return h->HeroID == id; });
    };
    if (free.empty())
        return std::ranges::all_of(place->getCityFightArmyList(), &Army::awaitsLeader)
                   ? "此地没有可以领兵的官员，请先派人前来。"
                   : "此地的将领都已领兵，可以整编他们的部队，或另派人前来。";
    if (!leader) return "请选择主帅。";
    for (HeroId officer : {leader, lieutenant, counsellor}) {
        if (!officer) continue;
        const Hero* hero = getHero(officer);
        if (!isFree(officer)) return (hero ? hero->getFullName() : "此人") + "已另有任用。";
    }
    if (leader == lieutenant || leader == counsellor || (lieutenant && lieutenant == counsellor))
        return "一人不能身兼两职。";
    for (int i = 0; i < 5; ++i) {
        if (men[i] < 0 || (men[i] > 0 && !troops[i])) return "请选择兵种。";
        int same = 0;
        for (int j = 0; j < 5; ++j) same += troops[j] == troops[i] ? men[j] : 0;
        const int most = mostOf(troops[i]);
        if (!troops[i] || most >= garrison() || (most > 0 && same <= most)) continue;
        const auto* row = story().getArmyStyle(troops[i]);
        return "此地征募不到" + (row ? row->Style : "这一兵种") +
               (most ? "，军中只有" + std::to_string(most) + "人。" : "。");
    }
    if (!isBoatToHave(boat)) return "此地不能建造这种船只。";
    if (total() <= 0) return garrison() > 0 ? "请选择兵力。" : "此地没有驻军，请先招募兵员。";
    if (total() > garrison()) return "驻军只有" + std::to_string(garrison()) + "人。";
    if (total() > most()) return "以此主帅的官爵和功勋，至多统领" + std::to_string(most()) + "人。";
    const Influence* power = place->getInfluence();
    return power && power->Money >= cost().money ? "" : "金钱不足！";
}

/// The army keeps its experience and its spirits. Wounded of troops that it gives up stay in the place.
Army* ArmyOrder::regroup() const {
    Army& army = *getArmy(regrouped);
    const Army now = draft();
    const ArmyFields before = army;
    City& place = *getCity(city);
    for (int i = 0; i < 5; ++i)
        if (army.ArmyStyle[i] != troops[i]) place.HurtSoldier += std::exchange(army.HurtSoldier[i], 0);
    army.LieutenantID.clear(), army.CounsellorID.clear(); // one of them may lead from now on
    if (!army.setLeader(leader)) return nullptr;
    army.LieutenantID = lieutenant, army.CounsellorID = counsellor;
    army.ArmyStyle = troops, army.ArmyCount = men;
    army.FormationID = formation, army.BoatStyle = boat, army.Name = now.Name;
    army.dealData();
    rememberPosts(army, place.getInfluence(), before);
    return &army;
}

Outcome ArmyOrder::carryOut() {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    City& place = *getCity(city);
    Influence& power = *place.getInfluence();
    const Cost price = cost();
    const int before = garrison();
    Army* army = regrouped ? regroup() : raise(draft(), &power);
    if (!army) return refused("未能成军。");
    raised = army->ArmyID;
    pay(place, price, "armysetup");
    place.ArmyCount = 0, place.takeSoldiers(before - total());
    for (const Hero* officer : army->officers()) leaveSeats(*officer); // nobody governs from the saddle
    place.dealData();
    return done(army->Name + "整装完毕，听候号令！");
}
