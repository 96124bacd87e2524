#include "model/orders/PlaceNeeds.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Places.h"
#include "model/army/ArmyTasks.h"
#include "model/hero/Hero.h"
#include "model/hero/Journeys.h"
#include "model/influence/Granary.h"
#include "model/orders/Development.h"
#include "model/orders/Envoys.h"
#include "model/orders/RecruitOrder.h"
#include "model/orders/SoldierOrder.h"
#include "model/orders/TransferOrder.h"
#include <algorithm>

/// Its governor sees to it himself.
static bool callsByPlan(const City& city) { return growsByPlan(city) && city.DevelopmentID == plan::War; }
int recruits(const City& city) {
    return city.isRecruitSoldier || keepsConscripts(city) ? 0 : RecruitOrder::proposal(city).men;
}

/// Who is left of the people's levy, and why they aren't all called.
static std::string leviesOf(const City& city) {
    const std::string left = "兵役尚有" + doNumber(city.NormalSoldier) + "人，";
    const int called = recruits(city);
    return city.NormalSoldier < 100 ? "此地已无兵可招。"
           : keepsConscripts(city)  ? left + "须留到工程完工。"
           : city.isRecruitSoldier  ? left + "但本旬已招过兵。"
           : callsByPlan(city)      ? left + "太守每旬自行征募。"
           : called > 0 ? left + getHero(RecruitOrder::proposal(city).officer)->getFullName() + "至多能招" +
                              doNumber(called) + "人。"
           : story().getCityOfficalNoAction(city.InfluenceID, city.CityID).empty()
               ? left + "但官员本旬都已行动。"
               : left + "但金钱不足以招募。";
}

/// A garrison that nobody here can strengthen: officials come to call its people to arms, or men from the
/// nearest place of ours that can spare some. Most often a governor leads them: he isn't sent away for
/// months.
static Counsel reinforce(const City& city, std::string text) {
    for (const Action* action : running<Transfer>(city.CityID))
        if (contentOf<Transfer>(*action).soldiers) return {text + "援兵已在路上。"};
    const bool deserted = city.getCityOffical().empty();
    if (deserted && city.NormalSoldier >= 500) {
        if (isSomebodyComingTo(city)) return {text + "派来招兵的官员正在路上。"};
        if (canBeGiven<SummonsOrder>(city)) return {text + "此地无人可以招兵。", Matter::Summon, city.CityID};
    }
    text += deserted ? "此地无人可以招兵。" : leviesOf(city);
    for (const City* from : nearestOf(city.InfluenceID, city)) {
        if (SoldierOrder::spareIn(*from) < 2000) continue;
        const SoldierOrder help = SoldierOrder::proposal(*from, city);
        if (help.refusal().empty() && help.days() <= 20 &&
            help.soldiers >= city.getArmyCount() / 10) // 300 more are no help to 50,000
            return {text, Matter::SendMen, from->CityID, city.CityID};
    }
    for (const City* from : nearestOf(city.InfluenceID, city)) // men whom nobody can lead there yet
        if (const int spare = SoldierOrder::spareIn(*from);
            spare >= std::max(2000, city.getArmyCount()) && officialsAt(*from).empty() &&
            !isSomebodyComingTo(*from) && canBeGiven<SummonsOrder>(*from))
            if (const int days = SoldierOrder{from->CityID, city.CityID}.days(); days > 0 && days <= 20)
                return {text + from->Name + "有" + doNumber(spare) + "人可以增援，却无人统领。",
                        Matter::Summon, from->CityID};
    return {text};
}

void PlaceNeeds::garrison() {
    const City* enemy = lurkingBeside(city, city.getArmyCount());
    const bool isCalling = city.isRecruitSoldier && city.NormalSoldier >= 2000; // and goes on next time
    const bool isWeak =
        !isCalling && city.getArmyCount() < SoldierOrder::wantedIn(city) * 0.9; // nobody sends for 300 men
    if ((!enemy && !isWeak) || isHungry) return;
    const std::string text = (enemy ? enemy->Name + "的敌军就在近旁，" : "") + "守军只有" + men + "人，";
    if (const int called = callsByPlan(city) ? 0 : recruits(city); called >= 500)
        suggest<RecruitOrder>(text + (called < city.NormalSoldier
                                          ? leviesOf(city)
                                          : "尚有" + doNumber(called) + "人可以应征。"),
                              Matter::Recruit);
    else all.push_back(reinforce(city, text));
}
void PlaceNeeds::recruitMore() {
    const bool isCalled = std::ranges::count(all, Matter::Recruit, &Counsel::matter) > 0; // said already
    if (const RecruitOrder more = RecruitOrder::proposal(city);
        power && !isHungry && city.isMatchCityLook(PlaceKind::SettledPlace) && !isCalled &&
        !city.isRecruitSoldier && !callsByPlan(city) && more.men >= 1000 && !keepsConscripts(city) &&
        more.cost() <= power->Money / 10 && !story().getInfluenceList_Enemy(power->InfluenceID).empty() &&
        more.men <= menToFeed(*power))
        suggest<RecruitOrder>("兵役尚有" + doNumber(city.NormalSoldier) + "人，钱粮充足，不妨再招。",
                              Matter::Recruit);
}
