#include "model/orders/PlaceNeeds.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Places.h"
#include "model/court/Execution.h"
#include "model/hero/Hero.h"
#include "model/hero/Journeys.h"
#include "model/influence/Mutiny.h"
#include "model/orders/EmployOrder.h"
#include "model/orders/Envoys.h"
#include "model/orders/GovernorOrder.h"
#include "model/orders/OfficeOrder.h"
#include "model/orders/RecruitOrder.h"
#include "model/orders/SelectionOrder.h"
#include "model/orders/TransferOrder.h"
#include <algorithm>

/// All officials have their posts: once a season somebody finds a new one, if not the ruler himself.
static Counsel findOfficial(const City& city, const std::string& text) {
    if (city.getInfluence()->Money >= SelectionOrder::PRICE * 10)
        for (const City* from : nearestOf(city.InfluenceID, city)) {
            const Hero* examiner = getHero(SelectionOrder::proposal(*from).examiner);
            if (examiner && !examiner->isInfluenceLeader() && canBeGiven<SelectionOrder>(*from))
                return {text + "，不如选拔新人。", Matter::Select, from->CityID};
        }
    return {text + "。"};
}

/// Free people and prisoners here who might say yes today, whom gifts can keep and no kinsman calls away.
static int winnable(const City& city) {
    int count = 0;
    for (const auto& people : {city.getCityNoOffical(), city.getCityPrisoner()})
        for (const Hero* person : people) {
            if (isCondemned(*person) || !EmployOrder::canBeKept(city, *person) ||
                EmployOrder::callOf(city, *person))
                continue;
            const Hero* adviser = getHero(EmployOrder::bestAdviser(city, person));
            count += adviser && EmployOrder::mood(city, *person, *adviser) != EmployOrder::Unwilling;
        }
    return count;
}

void PlaceNeeds::keepLoyal() {
    if (const std::string fear = fearOfMutiny(city); !fear.empty())
        suggest<TransferOrder>(fear + "。不如调到陛下身边。", Matter::Transfer);
}
void PlaceNeeds::appoint() {
    if (!isCity) return;
    const Hero* governor = city.Leader();
    if (!governor && !GovernorOrder::onHisWay(city)) {
        const std::string text = "此地没有太守，不会自行发展。";
        if (canBeGiven<GovernorOrder>(city))
            all.push_back({text + "先任命一位。", Matter::Appoint, city.CityID});
        else all.push_back(findOfficial(city, text + "眼下没有闲员可派"));
    }
    const DevelopmentId plan = GovernorOrder::planFor(city);
    if (governor && plan != city.DevelopmentID)
        suggest<GovernorOrder>(!city.DevelopmentID ? governor->getFullName() + "还没有发展方针，请陛下定夺。"
                               : plan == plan::War
                                   ? "此地旬旬招兵，不如让" + governor->getFullName() + "全力备战，自行征募。"
                               : keepsConscripts(city)
                                   ? "工程还缺兵役，" + governor->getFullName() + "却旬旬征募，可以另定方针。"
                                   : "战事已息，" + governor->getFullName() + "却仍在备战，可以另定方针。",
                               Matter::SetPlan);
}
void PlaceNeeds::employ() {
    if (const int free = winnable(city))
        suggest<EmployOrder>("此地有" + std::to_string(free) + "位人物愿意听听陛下的招揽。", Matter::Employ);
}
/// Who holds a greater office leads more men.
void PlaceNeeds::honour() {
    if (!isSeat()) return;
    const ConfermentOrder order = ConfermentOrder::proposal(city);
    if (order.isWorthwhile())
        suggest<ConfermentOrder>(getHero(order.official)->getFullName() + "受封后能多带" +
                                     doNumber(order.moreMen()) + "人。",
                                 Matter::Confer);
}
/// Once a season somebody new can be found, and small realms have few who could go anywhere.
void PlaceNeeds::findPeople() {
    if (isSeat() && SelectionOrder::isDue(*power) && canBeGiven<SelectionOrder>(city))
        all.push_back({"官员只有" + std::to_string(officialsOf(power->InfluenceID).size()) +
                           "人，各地都缺人手，不如选拔新人。",
                       Matter::Select, city.CityID});
}
