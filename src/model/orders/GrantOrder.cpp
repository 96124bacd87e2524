#include "model/orders/GrantOrder.h"
#include "core/Distance.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/Places.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/city/Treasury.h"
#include <algorithm>
#include <cmath>

/// What the money raises, in the order in which it is worked out, and the ability of the official that
/// counts.
static const struct {
    int City::*value;
    const char* name;
    int HeroFields::*ability;
} fields[] = {{&City::ChengFang, "城防值", &HeroFields::Control},
              {&City::NongYe, "农业值", &HeroFields::Power},
              {&City::GongYe, "工业值", &HeroFields::Intelligence},
              {&City::ShangYe, "商业值", &HeroFields::Knowledge},
              {&City::MinZhong, "民忠值", &HeroFields::Intelligence},
              {&City::ZhiAn, "治安值", &HeroFields::Power},
              {&City::MinSheng, "民生值", &HeroFields::Knowledge}};

/// Kinds of place: how dear one point is, and which of the fields it has, as they are told.
struct GrantRule {
    std::vector<LookId> looks;
    int price;
    std::vector<int> fields;
};
static const GrantRule* ruleOf(const City& city) {
    using namespace look;
    static const std::vector<int> all{4, 5, 6, 0, 1, 2, 3}, works{0, 1, 2, 3}, gate{0, 3}, wall{0};
    static const GrantRule rules[] = {
        {{Town, Mine, RecruitingTown, LandTradeOffice, SeaTradeOffice, AlchemistsHall, Scenic}, 70, all},
        {{PaintedPort, Port,      Village,      TrainingGround, SiegeSchool, TroopSchool,
          NavalSchool, Academy,   MilitaryFarm, Pastures,       WeavingMill, Kiln,
          Pottery,     TeaGarden, HerbGarden,   SaltWorks,      IronWorks,   CopperWorks,
          HorseFarm,   Forestry,  Fishery,      PaperMill},
         40,
         works},
        {{PaintedPass, Pass, PostStation}, 20, gate},
        {{BorderMarket}, 20, wall},
        {{AncestralTemple, AltarOfHeaven}, 1, {}}};
    for (const GrantRule& rule : rules)
        if (std::ranges::count(rule.looks, city.LookID)) return &rule;
    return nullptr;
}

const char* GrantOrder::purpose(const City& city) {
    if (city.isMatchCityLook(PlaceKind::ScenicPlace)) return "向名胜捐献，能感动上苍，降福于你的子民。";
    if (city.isMatchCityLook(PlaceKind::Port))
        return "拨款将用于港口的商业建设，港口的收入取决于港口的商业值、人口、税率和周边城市的人口";
    if (city.isMatchCityLook(PlaceKind::Pass))
        return "拨款将用于关口的防御和繁荣建设，关口的收入取决于关口的繁荣值、关税税率和周边城市的人口";
    static const std::pair<LookId, const char*> texts[] = {
        {look::Town, "拨款将用于城镇的商业建设，城镇的收入取决于城镇的商业值、人口和税率"},
        {look::TrainingGround, "拨款将用于练习场的防御和繁荣建设"},
        {look::Mine, "拨款将用于矿场的防御和繁荣建设"},
        {look::BorderMarket, "拨款将用于互市的防御和繁荣建设"},
        {look::LandTradeOffice, "拨款将用于都护府的防御和繁荣建设"},
        {look::SeaTradeOffice, "拨款将用于船舶司的防御和繁荣建设"},
        {look::AlchemistsHall, "拨款将用于方士馆的防御和繁荣建设"},
        {look::PostStation, "拨款将用于驿站的防御和繁荣建设"}};
    for (auto& [look, text] : texts)
        if (look == city.LookID) return text;
    return city.isMatchCityLook(PlaceKind::Village)
               ? "拨款将用于村庄的农业建设，村庄的收入取决于村庄的农业值、人口和税率"
               : "拨款将用于当地的防御和繁荣建设";
}

static int roomIn(const City& city, int field) {
    return std::max(0, City::MAX_PROPERTY - city.*fields[field].value);
}

GrantOrder GrantOrder::proposal(const City& city) {
    GrantOrder order{city.CityID};
    order.money = std::min(order.most() / 10, 10000); // a tenth can always be spared
    return order;
}
std::string GrantOrder::refusalAt(const City& city) {
    const GrantRule* rule = ruleOf(city);
    if (!rule) return "此地没有可以拨款的工程。";
    if (!city.isMatchCityLook(PlaceKind::ScenicPlace) && !rule->fields.empty() &&
        std::ranges::all_of(rule->fields, [&](int i) { return roomIn(city, i) <= 0; }))
        return "此地各项建设都已到顶，无须再拨款。";
    return city.isMatchCityLook(PlaceKind::ScenicPlace) && city.isRecruitSoldier > 0 ? "每回合只能执行一次！"
                                                                                     : "";
}
int GrantOrder::most() const {
    const City* place = getCity(city);
    const Influence* power = place ? place->getInfluence() : nullptr;
    return power ? std::min(MOST, power->Money) : 0;
}

const Hero* GrantOrder::overseer() const {
    const City* place = getCity(city);
    const Hero* best = nullptr;
    if (place)
        for (const Hero* official : place->getCityOffical())
            if (!best || official->getHeroTotal() > best->getHeroTotal()) best = official;
    return best;
}

static int gain(double ability, int money, int price, double luck) {
    return cut(std::ceil(ability * 0.003 * (double(money) / price) * (0.3 + 0.7 * luck)));
}

std::vector<GrantOrder::Gain> GrantOrder::gains() const {
    const City* place = getCity(city);
    const GrantRule* rule = place ? ruleOf(*place) : nullptr;
    std::vector<Gain> all;
    if (!rule) return all;
    const Hero* hero = place->LookID == look::BorderMarket ? nullptr : overseer();
    for (int i : rule->fields) {
        const double ability = hero ? hero->*fields[i].ability : 0;
        const int room = roomIn(*place, i);
        all.push_back({fields[i].value, fields[i].name,
                       std::min(room, gain(hero ? ability : 1, money, rule->price, 0)),
                       std::min(room, gain(hero ? ability : 20, money, rule->price, 1))});
    }
    return all;
}

std::string GrantOrder::refusal() const {
    const City* place = getCity(city);
    if (!place) return "操作错误！";
    if (!place->isOfPlayer()) return "此地不归我方管辖。";
    if (std::string why = refusalAt(*place); !why.empty()) return why;
    if (money <= 0) return "请选择金额！";
    return money > most() ? "金钱不足！" : "";
}

// "天赐福泽"

static double some(double worth) { return std::trunc(getMathSQRT(worth * randomReal())); }

/// What heaven gives, in words; empty when there was nobody to give it to.
static std::string bless(City& place, int money) {
    Influence& power = *place.getInfluence();
    const std::string given = "为感谢您的虔诚，上天给予您，";
    auto anyPlace = [&] {
        const auto all = power.getCityList();
        return all[std::size_t(randomNumber(0, int(all.size()) - 1))];
    };
    place.setRecruitSoldier();
    switch (cut(randomReal() * 12) % 4) {
    case 0: {
        const double food =
            std::trunc(double(money) * power.FoodPrice *
                       getMathSQRT((place.NongGeng + place.XuMu + place.XueShu) * 0.001 * randomReal()));
        power.setFood(food);
        return given + "军粮" + std::to_string(cut(food));
    }
    case 1:
        for (Influence* other : randomSort(story().getInfluenceList()))
            if (other != &power) {
                const int nearer = cut(some(money * 0.1));
                power.setInfluenceFriendly(*other, power.getLeagueFriendly(other->InfluenceID) + nearer);
                return given + "与" + other->InfluenceName + "增加友好度" + std::to_string(nearer);
            }
        return "";
    case 2: {
        City& lucky = *anyPlace();
        const auto& field = City::DEVELOPMENT[cut(randomReal() * 24) % 12];
        const int more = cut(some((money * 0.1 + place.ZongJiao + place.KaiHua + place.XueShu) * 0.1));
        lucky.*field.value += more;
        lucky.dealData();
        return given + lucky.Name + "增加" + field.name + "值" + std::to_string(more);
    }
    default: {
        City& lucky = *anyPlace();
        const int more = cut(some((money * 0.1 + place.GongYi + place.YiShu + place.YiXue) * 0.1));
        lucky.ShengYu += more;
        lucky.dealData();
        return given + lucky.Name + "增加声誉值" + std::to_string(more);
    }
    }
}

Outcome GrantOrder::carryOut() {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    City& place = *getCity(city);
    const GrantRule& rule = *ruleOf(place);
    const Hero* hero = place.LookID == look::BorderMarket ? nullptr : overseer();
    spendOn(place, money);
    place.setCityData2UseMoney(money);

    int added[std::size(fields)] = {};
    for (std::size_t i = 0; i < std::size(fields); ++i)
        if (std::ranges::count(rule.fields, int(i))) {
            const double ability = hero ? hero->*fields[i].ability : 1 + 19 * randomReal();
            added[i] = std::min(roomIn(place, int(i)), gain(ability, money, rule.price, randomReal()));
            place.*fields[i].value += added[i];
        }
    place.dealData();
    std::string words = rule.fields.empty() ? "" : "陛下，" + place.Name + "的";
    for (int i : rule.fields)
        words += (i == rule.fields.front() ? "" : "，") + std::string(fields[i].name) + "+" +
                 std::to_string(added[i]);
    if (place.isMatchCityLook(PlaceKind::ScenicPlace)) blessing = bless(place, money);
    return done(words);
}
