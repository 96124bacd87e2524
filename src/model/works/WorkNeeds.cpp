#include "model/works/WorkNeeds.h"
#include "core/Numbers.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesInfluence.h"
#include "model/action/Timed.h"
#include "model/city/City.h"
#include "model/court/Capital.h"
#include "model/court/Stores.h"
#include "model/goods/Speciality.h"
#include "model/influence/Influence.h"
#include "model/works/WorkOrder.h"
#include <algorithm>
#include <cmath>

/// 12400 is "12,400".
static std::string figure(double amount) {
    std::string digits = std::to_string(std::int64_t(amount));
    for (int at = int(digits.size()) - 3; at > 0; at -= 3) digits.insert(std::size_t(at), 1, ',');
    return digits;
}
static std::string lacking(const std::string& what, double have, double need) {
    return what + " " + figure(have) + " / " + figure(need);
}
static Cities existing(const std::string& places) {
    Cities all;
    for (CityId id : IdList<CityKind>(places))
        if (City* place = getCity(id)) all.push_back(place);
    return all;
}
/// What a corps holds is held for its lord.
static bool isOurs(const City& place, const Influence& power) {
    return story().isOneHouse(place.InfluenceID, power.InfluenceID);
}
static double sumOf(const std::string& places, const Influence& power, auto valueOf) {
    double sum = 0;
    for (const City* place : existing(places))
        if (isOurs(*place, power)) sum += valueOf(*place);
    return sum;
}
static double garrisons(const std::string& places, const Influence& power) {
    return sumOf(places, power, [](const City& place) { return place.ArmyCount; });
}
static double harvest(const std::string& places, const Influence& power) {
    return sumOf(places, power, [](const City& place) {
        return std::trunc(place.getCityPerFoodWithoutTax() * place.getCityRipe());
    });
}
static double people(const std::string& places, const Influence& power) {
    return sumOf(places, power, [](const City& place) { return place.People; });
}
static std::string namesOf(const Cities& places, const std::string& comma) {
    std::string names;
    for (const City* place : places) names += (names.empty() ? "" : comma) + place->Name;
    return names;
}

bool isMet(const Need& need, const City& own, const Influence& power, std::string* why) {
    const City* place = need.of.empty() || need.what == Need::Mark ? &own : getCity(CityId(need.of));
    auto more = [&](const std::string& what, double have) {
        if (why) *why = lacking(place != &own && place ? place->Name + what : what, have, need.amount);
        return have > need.amount;
    };
    auto atLeast = [&](const std::string& what, double have) {
        if (why) *why = lacking(what, have, need.amount);
        return have >= need.amount;
    };
    switch (need.what) {
    case Need::Level: {
        const int level = place ? place->getValue2Level() : 0;
        if (why)
            *why = (place && place != &own ? place->Name : "") + "城市等级 " +
                   City::getLevel2Name(City::getLevelStringName(level)) + " / " +
                   City::getLevel2Name(City::getLevelStringName(need.amount));
        return level >= need.amount;
    }
    case Need::People: return more("人口", place ? place->People : 0);
    case Need::Boom: return more("繁荣值", place ? place->getBoom() : 0);
    case Need::Sailing: return more("航海", place ? place->HangHai : 0);
    case Need::Caravans: return more("商队年利润", place ? place->getFund4BusinessTeam() : 0);
    case Need::Fame: return more("势力声望", power.Famous);
    case Need::Year:
        if (why) *why = "须在" + getYearFormation(need.amount) + "以后";
        return story().nGameYear > need.amount;
    case Need::Mark: {
        const PowerEventRow* row = story().getInfluenceEventByID(PowerEventId(need.of));
        if (why) *why = "尚未完成：" + (row ? row->Event : need.of);
        return stands(PowerEventId(need.of), power);
    }
    case Need::Held: {
        Cities places = existing(need.of);
        const bool enough = int(places.size()) >= need.amount;
        std::erase_if(places, [&](City* one) { return isOurs(*one, power); });
        if (why) *why = "尚未占据：" + (places.empty() ? "沿线据点" : namesOf(places, "、"));
        return enough && places.empty();
    }
    case Need::Garrison: return atLeast("驻军", need.of.empty() ? own.ArmyCount : garrisons(need.of, power));
    case Need::Reserves:
        return atLeast("兵役", sumOf(need.of, power, [](const City& one) { return one.NormalSoldier; }));
    case Need::Harvest: place = &own; return more("全年粮产", harvest(need.of, power));
    case Need::Farmers: place = &own; return more("粮区人口", people(need.of, power));
    case Need::Friends: {
        Cities places = existing(need.of);
        const bool all = int(places.size()) == IdList<CityKind>(need.of).size();
        std::erase_if(places, [&](City* one) {
            return isOurs(*one, power) ||
                   (one->InfluenceID && power.getLeagueFriendly(one->InfluenceID) > need.amount);
        });
        if (why) *why = "关系不睦：" + namesOf(places, "、");
        return all && places.empty();
    }
    }
    return false;
}

/// A dyke needs men in all its places together: what the others there leave to this one.
static int conscriptsForDyke(const City& place, const Influence& power, const GreatWork& work) {
    double men = 0;
    for (const Need& need : work.dues.needs)
        if (need.what == Need::Reserves && IdList<CityKind>(need.of).has(place.CityID))
            men = need.amount + place.NormalSoldier -
                  sumOf(need.of, power, [](const City& one) { return one.NormalSoldier; });
    const bool isOpen =
        men > 0 && !isFinished(work) &&
        std::ranges::all_of(work.needs, [&](const Need& need) { return isMet(need, place, power); });
    return isOpen ? int(men) : 0;
}
int conscriptsForWorks(const City& place) {
    const Influence* power = place.getInfluence();
    if (!power) return 0;
    int men = 0;
    for (const Action* works : running<CapitalWorks>(power->InfluenceID))
        if (contentOf<CapitalWorks>(*works).place == place.CityID)
            men = std::max(men, CapitalWorks::conscripts);
    for (const GreatWork& work : greatWorks())
        if (power->isEvent(work.begun)) men = std::max(men, conscriptsForDyke(place, *power, work));
    return men;
}

static int stockOf(const Influence& power, const std::string& goods) {
    return story().getCitySpecialityCountByName(power.InfluenceID, {goods})[goods];
}
/// No waiting helps where the stores can't hold what a work takes.
static std::string storesWanted(const std::string& goods, int most) {
    return "，库房至多能存" + figure(most) + "，须" +
           (goods == "青砖"   ? "另建砖窑"
            : goods == "粘土" ? "另建陶坊"
                              : "多占产地");
}
std::vector<std::string> lackingFor(const WorkPrice& price, const City& place, const Influence& power,
                                    int spare) {
    std::vector<std::string> all;
    if (power.Money < price.money) all.push_back(lacking("库金", power.Money, price.money));
    for (auto& [goods, amount] : price.goods) {
        const int most = mostPayable(goods, power.InfluenceID);
        const int wanted = most < amount ? amount : std::min(amount + spare, most);
        if (payable(goods, power.InfluenceID) < wanted)
            all.push_back(lacking(goods, stockOf(power, goods), amount + spare) +
                          (most < amount ? storesWanted(goods, mostOf(goods, power.InfluenceID)) : ""));
    }
    if (place.ArmyCount < price.soldiers) all.push_back(lacking("驻军", place.ArmyCount, price.soldiers));
    return all;
}
void payFor(const WorkPrice& price, Influence& power, City* builders) {
    if (price.money) power.setMoney(-price.money);
    for (auto& [goods, amount] : price.goods) power.useSpecialitybyName(goods, amount);
    if (!builders) return;
    builders->addExtraContent(City::money, builders->getExtraContent(City::money) + price.money);
    builders->ArmyCount -= price.soldiers;
    builders->dealData();
}

static std::string meaningOf(const std::string& word, const GreatWork& work, const City* place,
                             const Influence* power) {
    auto number = [](double value) { return std::to_string(std::int64_t(value)); };
    if (word == "place") return place ? place->Name : "";
    if (word == "cost") return work.cost;
    if (word == "names") return namesOf(existing(work.places), work.comma);
    if (word == "days" || word == "months") {
        const auto orders =
            power ? runningOf(ActionStyleId(work.kind), power->InfluenceID.text()) : Actions();
        const int days = orders.empty() ? 0 : orders.front()->Days;
        return std::to_string(word == "days" ? days : (days + 29) / 30);
    }
    if (word == "tribes") {
        const int year = story().nGameYear;
        return year <= 600 ? "羌族部落" : year <= 1260 ? "吐蕃诸部" : "乌思藏";
    }
    if (word == "princess") return story().config().ID == "E00016" ? "（公元622年-638年间除外）" : "";
    if (word == "caravans") return number(place ? place->getFund4BusinessTeam() : 0);
    if (std::isdigit(word.back())) {
        const City* other = getCity(CityId(word));
        return other ? other->Name : "";
    }
    if (!power) return "0";
    if (word == "upkeep") {
        const double cost = upkeepOf(work, *power);
        return cost > 0 ? doNumber(cost, 2, "两") : "";
    }
    if (word == "garrison") return number(garrisons(work.places, *power));
    for (const Need& need : work.needs)
        if (word == "harvest" && need.what == Need::Harvest) return number(harvest(need.of, *power));
        else if (word == "farmers" && need.what == Need::Farmers) return number(people(need.of, *power));
    return number(stockOf(*power, word));
}
std::string worded(const std::string& text, const GreatWork& work, const City* place,
                   const Influence* power) {
    std::string all;
    std::size_t optional = std::string::npos; // where a part begins that may be left out
    bool isEmpty = false;
    for (std::size_t at = 0; at < text.size(); ++at)
        if (text[at] == '[') optional = all.size(), isEmpty = false;
        else if (text[at] == ']') {
            if (isEmpty) all.resize(optional);
        } else if (text[at] == '{') {
            const std::size_t end = text.find('}', at);
            const std::string value = meaningOf(text.substr(at + 1, end - at - 1), work, place, power);
            isEmpty = isEmpty || value.empty();
            all += value;
            at = end;
            if (const std::string wall = "城";
                value.ends_with(wall) && text.compare(at + 1, wall.size(), wall) == 0)
                at += wall.size(); // nobody says "平城城"
        } else all += text[at];
    return all;
}
void addTerms(std::string& question, const std::string& terms) {
    const std::string stop = "。";
    const std::size_t last = question.rfind(stop);
    question.insert(last == std::string::npos ? 0 : last + stop.size(), terms);
}
