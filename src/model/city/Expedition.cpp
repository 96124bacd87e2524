#include "model/city/Expedition.h"
#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/army/ArmyTasks.h"
#include "model/army/Army.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/world/World.h"
#include "model/world/AskAbove.h"
#include <cmath>
#include <functional>
#include <tuple>

std::vector<Officers> groupOfficers(Heroes free, int belowControl, bool byProfile) {
    std::vector<Officers> groups;
    auto take = [&](auto first, int HeroFields::*then, int below) {
        Hero* found = nullptr;
        auto merit = [&](Hero* h) {
            return std::tuple(byProfile ? std::string_view(h->SoloID.text()) : "", std::invoke(first, h),
                              h->*then);
        };
        for (Hero* h : free)
            if (h->Control < below && (!found || merit(h) > merit(found))) found = h;
        std::erase(free, found);
        return found;
    };
    constexpr int any = 1000;
    while (!free.empty()) {
        Officers group;
        group.leader = take(&HeroFields::ArmyCount, &HeroFields::Control, any);
        group.counsellor = take(&HeroFields::Intelligence, &HeroFields::Intelligence, any);
        group.lieutenant = take(&HeroFields::Power, &HeroFields::Control, belowControl);
        groups.push_back(group);
    }
    return groups;
}

void setOfficers(Army& draft, const Officers& officers) {
    auto id = [](const Hero* h) { return h ? h->HeroID : HeroId(); };
    draft.LeaderID = id(officers.leader);
    draft.LieutenantID = id(officers.lieutenant);
    draft.CounsellorID = id(officers.counsellor);
    if (!officers.leader) return;
    draft.Morale += int(officers.leader->Control / 10.0 + officers.leader->Power / 20.0);
    draft.Name = officers.leader->getFullName() + "军";
}

Hero* settle(const Hero& draft) { return story().addHero(draft); }
Hero* enlist(const Hero& draft, const City& place) {
    Hero* hero = settle(draft);
    if (hero) hero->setOffical(place.InfluenceID, place.CityID);
    return hero;
}

void rememberPosts(const Army& army, const Influence* power, const ArmyFields& before) {
    const std::string name = power ? power->InfluenceName : "无";
    static constexpr std::pair<HeroId ArmyFields::*, const char*> posts[] = {
        {&ArmyFields::LeaderID, "主帅"},
        {&ArmyFields::LieutenantID, "副将"},
        {&ArmyFields::CounsellorID, "参谋"}};
    for (auto& [post, title] : posts)
        if (Hero* officer = army.*post == before.*post ? nullptr : getHero(army.*post))
            officer->setHistory2Offical(story().nGameRounds, name, "任" + army.Name + title);
}

Army* raise(const Army& draft, const Influence* power) {
    Army* army = story().addArmy(draft);
    if (army) rememberPosts(*army, power);
    return army;
}

bool topUp(City& place, Army& army, int men, City::Composition mode) {
    if (men > place.ArmyCount || !place.autoSetUpArmy(army, men, mode)) return false;
    place.ArmyCount -= men;
    place.dealData();
    army.dealData();
    return true;
}
Army* raiseFromGarrison(City& place, const Officers& officers, int men, City::Composition mode) {
    Army draft = place.makeArmyToFight();
    if (men <= 0 || men > place.ArmyCount || !place.autoSetUpArmy(draft, men, mode, true)) return nullptr;
    setOfficers(draft, officers);
    Army* army = raise(draft, place.getInfluence());
    if (!army) return nullptr;
    army->setNewAIArmyExperience();
    place.ArmyCount -= men;
    place.dealData();
    return army;
}

int roomForSoldiers(const City& place) {
    int room = place.garrisonLimit() - place.ArmyCount;
    for (const Action* under : running<Transfer>(place.CityID))
        if (const auto convoy = contentOf<Transfer>(*under); convoy.power == place.InfluenceID)
            room -= convoy.soldiers.value_or(0);
    return std::max(0, room);
}
int marchingDays(const City& from, const City& to, const Hero* leader) {
    if (!GlobalConstant::world) return 0;
    const int cells = int(GlobalConstant::world->getPath2City(from, to).grid.size());
    return leader && leader->ShenSu > 0 ? cells / 2 : cells;
}
int daysOfRetreat(const City& from, const City& to) {
    const int march = marchingDays(from, to, nullptr);
    return march ? march : getDays4Distance(from.nX, to.nX, from.nY, to.nY);
}
int daysOnMap(Army party, MapPoint from, std::size_t cells) {
    if (!GlobalConstant::world) return 0;
    party.ArmyX = from.x, party.ArmyY = from.y;
    return int(std::ceil(double(cells) * GlobalConstant::world->terrain.cellWidth /
                         std::max(1.0, party.getArmySpeed(false, false))));
}
bool send(City& from, const City& to, const Convoy& convoy, int days) {
    auto some = [](int men) { return men > 0 ? std::optional(men) : std::nullopt; };
    Hero* leader = convoy.leader;
    if (!file(Transfer{to.CityID, some(convoy.soldiers), some(convoy.conscripts),
                       leader ? leader->HeroID : HeroId(), convoy.comesHome, from.CityID, from.InfluenceID},
              days))
        return false;
    from.ArmyCount -= convoy.soldiers, from.NormalSoldier -= convoy.conscripts;
    from.dealData();
    if (!leader) return true;
    leader->setHeroAction(true);
    leader->Position.clear();
    leader->dealData();
    return true;
}
int sendMen(City& from, const City& to, int men) {
    const Heroes free = from.getArmyOtherHero();
    if (men <= 0 || free.empty()) return 0;
    Hero& leader = **randomOf(free);
    men = std::min({men, leader.ArmyCount, from.ArmyCount});
    const int days = men > 0 ? marchingDays(from, to, &leader) : 0;
    return days > 0 && send(from, to, {men, 0, &leader, true}, days) ? men : 0;
}

std::vector<City*> seatsToLeave(const Hero& official) {
    std::vector<City*> seats;
    if (story().isGovernor(official.HeroID)) seats = story().getInfluenceCity(official.InfluenceID);
    std::erase_if(
        seats, [&](const City* seat) { return seat->LeaderID != official.HeroID || isBoundByLoan(*seat); });
    return seats;
}
void leaveSeats(const Hero& official) {
    for (City* seat : seatsToLeave(official)) seat->removeLeader();
}

/// Nobody governs from the saddle.
static void giveUpSeats(const Army& army) {
    for (const Hero* officer : army.officers())
        for (City* seat : seatsToLeave(*officer)) {
            seat->removeLeader();
            if (GlobalConstant::world)
                GlobalConstant::world->reports<SeatLeft>().push_back({officer->HeroID, seat->CityID});
        }
}
void marchOut(Army& army, const City& from, const std::string& path, CityId targetCity, ArmyId targetArmy) {
    army.saveMovePath(path);
    army.setStartPosition();
    if (army.isPlayer()) giveUpSeats(army); // computer powers would only appoint him anew
    if (targetCity) army.AttackCity = targetCity;
    if (targetArmy) army.AttackArmy = targetArmy;
    army.setArmyOutside(from.CityID);
    if (GlobalConstant::world) GlobalConstant::world->addArmy(army);
}
