#include "model/diplomacy/LandOrders.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/codes/Powers.h"
#include "data/rules/RulesInfluence.h"
#include "model/action/Timed.h"
#include "model/city/City.h"
#include "model/city/HandOver.h"
#include "model/court/Forging.h"
#include "model/family/Household.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Granary.h"
#include "model/influence/Kin.h"
#include "model/influence/Shelter.h"
#include "model/influence/Wages.h"
#include "model/world/AskAbove.h"
#include <algorithm>
#include <tuple>

Influence* LandOrder::we() const {
    const City* place = getCity(from);
    return place ? place->getInfluence() : nullptr;
}

std::vector<Hero*> LandOrder::officers(const City& city) {
    const Influence* power = city.getInfluence();
    if (!power) return {};
    auto all = story().getAllOtherHero_NoArmy_NoLeader(power->InfluenceID);
    std::erase_if(all, [&](const Hero* one) {
        const Kin kin = kinOf(*one, *power);
        return kin == Kin::Himself || kin == Kin::Spouse;
    });
    return all;
}
void LandOrder::propose(const City& city) {
    from = city.CityID;
    const Influence* power = we();
    auto merit = [&](const Hero& one) { // who may leave gets no land; the counsellor would lose his post
        return std::tuple(one.Honor >= Hero::LOYAL, one.HeroID != power->CounsellorID, one.Control);
    };
    const Hero* best = nullptr;
    for (const Hero* one : forErrands(officers(city)))
        if (!best || merit(*one) > merit(*best)) best = one;
    if (best) officer = best->HeroID;
}

int LandOrder::returning() const {
    int men = 0;
    for (CityId id : places)
        if (const City* place = getCity(id)) men += menWithoutRoom(*place);
    return men;
}
double LandOrder::eaten() const {
    double all = -returning() * dailyRation; // they eat at home
    for (CityId id : places)
        if (const City* place = getCity(id)) all += place->useFoodPerTurn();
    return all;
}
double LandOrder::budget() const {
    const Influence& power = *we();
    double monthly = 0;
    for (const Hero* official : power.getOffical())
        if (goesAlong(*official)) monthly += official->getTotalIncome();
    for (CityId id : places)
        if (const City* place = getCity(id)) monthly -= monthlyTax(*place);
    return 12 * std::max(0.0, monthly) + 360 * eaten() / std::max(1, power.FoodPrice);
}
void LandOrder::choose(std::vector<CityId> chosen) {
    places = std::move(chosen);
    const Influence* power = we();
    money = power ? cut(std::min(budget(), power->Money / 10.0)) : 0;
    const double ours = power ? power->getUseFood() : 0;
    if (ours <= 0) return;
    const double share = std::min(1.0, eaten() / ours); // who stays with us isn't to starve for it
    food = cut(std::min(eaten() * (Influence::getLastDays2Year() + 20), power->Food * share));
}
std::string LandOrder::provisions() const {
    const double each = eaten();
    if (each < 1) return "";
    const int days = cut(food / each);
    return days < 10 ? "所赐军粮不足十日之用，守军将会散去。"
                     : "所赐军粮够守军食用" + std::to_string(days) + "天，每年正月收粮。";
}

std::string LandOrder::advice() const {
    const int men = returning();
    return (men ? "当地容不下" + std::to_string(men) + "名守军，将返回我方其他据点。" : "") + provisions();
}

std::vector<Hero*> LandOrder::followers() const {
    const Influence& power = *we();
    std::vector<Hero*> all;
    for (CityId id : places)
        for (Hero* one : story().getCityHero(id)) {
            const Kin kin = kinOf(*one, power);
            const bool isGuest = kin == Kin::Founder || kin == Kin::Emperor,
                       serves = one->InfluenceID == power.InfluenceID && isOfficial(one->IdentityID) &&
                                !story().isLeaving(one->HeroID);
            if (one->HeroID != officer && (isGuest || serves) && may(kin, Fate::IsGivenAway))
                all.push_back(one);
        }
    std::ranges::stable_partition(all, [&](auto* one) { return may(*one, power, Fate::IsNamedFirst); });
    return all;
}
bool LandOrder::goesAlong(const Hero& official) const {
    return official.HeroID == officer || std::ranges::count(followers(), &official);
}
Prices LandOrder::prices() const {
    if (!we()) return {};
    Prices all{{Price::Official, namesOf(followers()), "使{}一并归其麾下"}};
    if (const Hero* counsellor = we()->Counsellor(); counsellor && goesAlong(*counsellor))
        all.push_back({Price::Official, {counsellor->getFullName()}, "免去{}的军师之职"});
    return all;
}

std::string LandOrder::refusal() const {
    const City* here = getCity(from);
    if (!here || !here->isOfPlayer()) return "此地不归我方管辖。";
    const Influence& power = *we();
    const auto able = officers(*here);
    if (able.empty()) return "我方官员都在任太守或在军中，请先为一人卸任！";
    if (!std::ranges::count(able, getHero(officer))) return "请选择赐封对象！";
    if (places.empty()) return "请选择赐封地点！";
    std::vector<std::string> manned;
    for (CityId id : places) {
        const City* place = getCity(id);
        if (!place || place->InfluenceID != power.InfluenceID || id == from) return "请选择赐封地点！";
        if (const auto inside = place->getCityArmyList().size()) // the map shows no caravans
            manned.push_back(place->Name +
                             (inside == story().getCityBusinessArmyList(id).size() ? "（商队）" : ""));
    }
    if (!manned.empty())
        return someOf(manned, "处", 24) + "驻有我方部队，请先转移部队、将其解散，或不选此地！";
    return money > power.Money || food > power.Food ? "库中没有这么多钱粮。" : "";
}

bool LandOrder::grant(const std::function<bool(Influence&, Hero&, const std::vector<City*>&)>& found) const {
    Influence& power = *we();
    const Hero* ruler = power.Leader();
    const CityId court = ruler && ruler->Position ? ruler->Position : from;
    std::vector<City*> land;
    for (CityId id : places) {
        land.push_back(getCity(id));
        moveHousehold(*land.back(), court, Fate::IsGivenAway, officer);
    }
    recallEnvoy(*getHero(officer));
    if (!found(power, *getHero(officer), land)) return false;
    power.setMoney(-money), power.setFood(-food);
    return true;
}

FiefOrder FiefOrder::proposal(const City& city) {
    FiefOrder order;
    order.propose(city);
    return order;
}
std::string FiefOrder::refusalAt(const City& city) {
    const Influence* owner = city.getInfluence();
    return owner && (owner->Famous > 500 || (owner->level() >= 1 && owner->level() <= 4))
               ? ""
               : "陛下，目前您的势力规模尚不足以执行赐地封侯。";
}
Prices FiefOrder::prices() const {
    Prices all = LandOrder::prices();
    all.push_back(priceOfLeaving(places, [this](const Hero& official) { return goesAlong(official); }));
    return all;
}
std::string FiefOrder::advice() const {
    const Hero* lord = getHero(officer);
    const std::string heir = heirWithout(*we(), [this](const Hero& one) { return goesAlong(one); });
    if (!lord || lord->Sex != "男" || kinOf(*lord, *we()) != Kin::Child) return LandOrder::advice() + heir;
    const OfficeRow* title = story().getOffical(lord->OfficalID);
    return lord->getFullName() + "受封之后" +
           (title && title->Type == 5 ? "不再是" + lord->getOffical() + "，也" : "") + "不能继位。" + heir +
           LandOrder::advice();
}
Outcome FiefOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    const std::string name = getHero(officer)->getFullName();
    if (!grant([this](Influence& power, Hero& officer, auto& land) {
            return power.addAttachInfluence(officer, land, money, food);
        }))
        return refused("操作失败！");
    notify(notice::Fief, we()->InfluenceName + "赐" + name + "封地" + getCity(places[0])->Name +
                             (places.size() > 1 ? "等" : "") + "，立国“" + name + "”。");
    return done("谢陛下赏赐，吾必势死追随！");
}

CorpsOrder CorpsOrder::proposal(const City& city) {
    CorpsOrder order;
    order.propose(city);
    return order;
}
Prices CorpsOrder::prices() const {
    Prices all = LandOrder::prices();
    Price ended{Price::Errand, {}, "中止{}，所费尽失"};
    for (CityId id : places)
        if (!running<Forging>(id).empty()) ended.names.push_back(getCity(id)->Name + "锻造兵器");
    all.push_back(ended);
    return all;
}
std::string CorpsOrder::advice() const {
    const Hero* commander = getHero(officer);
    const CultureId ways = commander ? commander->CultureID : CultureId();
    std::vector<std::string> won;
    if (ways && ways != culture::Han && ways != we()->CultureID)
        for (CityId id : places)
            if (const City* place = getCity(id); place && place->isMatchCityLook(PlaceKind::HanCity))
                won.push_back(place->Name);
    auto joins = [&](const Hero& one) { // a son who leads it still comes first
        return goesAlong(one) && (&one != commander || kinOf(one, *we()) != Kin::Child);
    };
    return (won.empty() ? ""
                        : someOf(won, "城") + "的百姓将改从" + commander->getFullName() +
                              "之俗，日后收回易生贼患。") +
           LandOrder::advice() + heirWithout(*we(), joins, true);
}
Outcome CorpsOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    if (!grant([this](Influence& power, Hero& officer, auto& land) {
            return power.addInfluenceCorps(officer, land, money, food, enemy);
        }))
        return refused("操作失败！");
    return done("臣领命，必为陛下守土开疆！");
}
