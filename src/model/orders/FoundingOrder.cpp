#include "model/orders/FoundingOrder.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "data/rules/RulesCity.h"
#include "model/city/City.h"
#include "model/city/Expedition.h"
#include "model/city/Foundation.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/influence/Kin.h"
#include "model/orders/Envoys.h"
#include "model/orders/MarchOrder.h"
#include "model/works/WorkOrder.h"
#include "model/world/World.h"
#include <algorithm>

std::span<const FoundingOrder::Work> FoundingOrder::works() {
    static const Work all[] = {
        {look::MilitaryFarm, "驻军和兵役每月垦田，所出约抵其口粮的四分之一。"},
        {look::RecruitingTown, "每月为邻近城市增加兵役，并能储粮。"},
        {look::SiegeSchool, "驻军和部队每月操练，官员精于攻城。出产弩炮与铁甲。"},
        {look::TroopSchool, "驻在此地的官员每月研习战法。出产刀枪与铁鞍。"},
        {look::NavalSchool, "驻军和部队每月操练，官员精于水战。出产弩炮与铁甲。"},
        {look::Academy, "驻在此地的官员每月研习探索、说客、神工等本领，每季有新的人才来投。"},
        {look::Pastures, "土地广阔，出产牛羊与鱼肉。"},
        {look::WeavingMill, "出产丝绸、瓷器与茶叶，邻近城市人口增长更快。"},
        {look::Kiln, "出产青砖，邻近城市人口增长更快。"},
        {look::Pottery, "出产粘土与陶瓷，邻近城市人口增长更快。"},
        {look::AncestralTemple,
         "供奉祖先，落成之时宗教、建筑便高。一旦失守，势力位阶下降，君主、后妃和子女折寿。"},
        {look::AltarOfHeaven,
         "天子祭祀土谷之所，落成之时宗教、建筑便高。一旦失守，帝号不保，君主、后妃和子女折寿。"}};
    return all;
}
std::string FoundingOrder::refusalOf(const Work& work, const City& city) {
    const Influence* power = city.getInfluence();
    const int level = power ? power->level() : 0; // 1 is the highest rank
    if (work.look == look::AncestralTemple && (level < 1 || level > 3)) return "公爵以上方可修建宗庙。";
    return work.look == look::AltarOfHeaven && level != 1 ? "天子方可修建社稷坛。" : "";
}
std::vector<CityId> FoundingOrder::missingStations(InfluenceId power) {
    std::vector<CityId> all;
    for (auto* row : story().getCityStationList())
        if (const City* host = getCity(row->CityID); host && host->InfluenceID == power && !getCity(row->ID))
            all.push_back(row->ID);
    return all;
}

std::string FoundingOrder::refusalAt(const City& city, Kind kind) {
    const Influence* power = city.getInfluence();
    if (!power) return "此地不归我方管辖。";
    if (kind == Station)
        return missingStations(power->InfluenceID).empty() ? "我方各城的驿站俱全，无须增建。" : "";
    if (kind == Town) {
        if (city.isMatchCityLook(PlaceKind::NoFlagCity)) return "此地不能分建新城。";
        if (!(city.isLevel(7) || city.isLevel(8)) || city.People <= 500000 || city.JianZhu <= 500)
            return "陛下，如需建设城市，需本城等级为七级，人口多于五十万，建筑文明大于五百，并带队武将必有神"
                   "农"
                   "和神工。队伍出发后，本城治理值（除声誉）会降低三成。新城取址不能与其他据点过近。";
        return story().tCity.size() < 2800 ? "" : "陛下，版图目前已经没有建造的区域了。";
    }
    if (kind == Facility) return "";
    const Foundation& terms = foundationOf(kind == Port ? look::Port : look::Pass);
    const bool supplied = power->Money >= terms.money &&
                          suppliesFor(terms.goods, power->InfluenceID, terms.money).bought.empty();
    if (supplied && (kind != Port || city.HangHai >= 800)) return "";
    std::string price = "金钱" + std::to_string(cut(terms.money)) + "两";
    for (auto& [name, count] : terms.goods) price += "，" + name + std::to_string(cut(count));
    return (kind == Port ? "陛下，如需建设港口，需本城航海值大于等于800，" : "陛下，如需建设关口，需") +
           price + "。";
}

/// Whose goods are worth most; a great work that waits for bricks comes first.
static LookId usefulWork(const City& city) {
    const Influence* power = city.getInfluence();
    const std::string bricks = "青砖";
    return power && mostPayable(bricks, power->InfluenceID) < goodsForWorks(*power)[bricks]
               ? look::Kiln
               : look::WeavingMill;
}
FoundingOrder FoundingOrder::proposal(const City& city, Kind kind) {
    FoundingOrder order{city.CityID, kind};
    if (kind == Station) {
        order.look = look::PostStation;
        if (const auto missing = missingStations(city.InfluenceID); !missing.empty())
            order.setStation(missing.front());
        return order;
    }
    order.leader = order.founder();
    order.setWork(kind == Port   ? look::Port
                  : kind == Pass ? look::Pass
                  : kind == Town ? city.LookID
                                 : usefulWork(city));
    order.people = std::min(LEAST, order.most());
    return order;
}
static bool isAmong(const std::vector<MapPoint>& sites, MapPoint site) {
    return std::ranges::any_of(sites, [&](MapPoint one) { return one.x == site.x && one.y == site.y; });
}
void FoundingOrder::setWork(LookId work) {
    look = work;
    auto near = sites();
    if (site && isAmong(near, *site)) return;
    site.reset();
    near.resize(std::min<std::size_t>(near.size(), 40)); // the player may look farther
    for (MapPoint one : near) {
        site = one;
        if (!path().empty() && !barredBy()) break;
    }
}
void FoundingOrder::setStation(CityId id) {
    const CityStationRow* row = story().getCityStation(id);
    if (!row) return;
    station = id, city = row->CityID, name = row->Name;
    site.reset();
    if (const auto all = sites(); !all.empty()) site = all.front();
    leader = founder();
    people = std::min(LEAST, most());
}

std::vector<Hero*> FoundingOrder::leaders() const {
    const City* place = getCity(city);
    auto all = place ? envoysAt(*place) : std::vector<Hero*>();
    if (kind == Town)
        std::erase_if(all, [](const Hero* hero) { return hero->ShenNong <= 0 || hero->ShenGong <= 0; });
    std::stable_sort(all.begin(), all.end(), [&](Hero* a, Hero* b) { // the governor stays if he can
        return std::pair(b->HeroID == place->LeaderID, a->ArmyCount) >
               std::pair(a->HeroID == place->LeaderID, b->ArmyCount);
    });
    return all;
}
HeroId FoundingOrder::founder() const {
    const auto all = leaders();
    auto spare = forErrands(all); // no princess lives in a kiln
    std::erase_if(spare, [this](const Hero* one) {
        return one->HeroID == getCity(city)->LeaderID || one->ArmyCount < LEAST;
    });
    if (kind == Town || spare.empty()) return all.empty() ? HeroId() : all.front()->HeroID;
    return (*std::ranges::min_element(spare, {}, &Hero::getHeroTotal))->HeroID;
}
std::vector<MapPoint> FoundingOrder::sites() const {
    const City* place = getCity(city);
    if (!place) return {};
    const CityStationRow* row = story().getCityStation(station);
    return row ? std::vector{MapPoint{place->nX + row->nX, place->nY + row->nY}}
               : foundingSites(*place, look);
}
int FoundingOrder::most() const {
    const City* place = getCity(city);
    const Hero* hero = getHero(leader);
    return place && hero ? std::max(0, std::min(place->People, hero->ArmyCount)) : 0;
}

Army FoundingOrder::party() const {
    const City* place = getCity(city);
    Army army = place ? place->makeArmyToBuild() : Army();
    army.Name = name + "建设队";
    army.LeaderID = leader;
    army.ArmyCount[0] = people;
    army.Business = look.text();
    if (place) {
        const MapPoint gate = World::getCenterPoint(*place);
        army.ArmyX = gate.x, army.ArmyY = gate.y;
    }
    setPlannedName(army, kind == Station ? station.text() : name);
    return army;
}
std::string FoundingOrder::path() const {
    return GlobalConstant::world && site && getCity(city)
               ? GlobalConstant::world->getPath(party(), *site).path
               : "";
}
const City* FoundingOrder::barredBy() const {
    Army army = party();
    army.MovePath = path();
    for (const City& place : story().tCity)
        if (isBarrier(place, *getCity(city)) && army.isPassCity(place)) return &place;
    return nullptr;
}
int FoundingOrder::days() const {
    if (!GlobalConstant::world || !site || !getCity(city)) return 0;
    return MarchOrder::along(party(), path()).days;
}
int FoundingOrder::worksFor() const { return foundationOf(look).days; }
Supplies FoundingOrder::cost() const {
    const City* place = getCity(city);
    const Foundation& terms = foundationOf(look);
    return suppliesFor(terms.goods, place ? place->InfluenceID : InfluenceId(), terms.money);
}

std::string FoundingOrder::refusal() const {
    const City* place = getCity(city);
    if (!place || !place->isOfPlayer()) return "此地不归我方管辖。";
    if (std::string why = refusalAt(*place, kind); !why.empty()) return why;
    for (auto& work : works())
        if (work.look == look)
            if (std::string why = refusalOf(work, *place); !why.empty()) return why;
    const auto all = leaders();
    if (all.empty())
        return kind == Town ? "本城没有兼具神农和神工、尚未行动的官员。" : envoyRefusal(*place, leader);
    if (std::none_of(all.begin(), all.end(), [&](Hero* hero) { return hero->HeroID == leader; }))
        return "请选择带队人物！";
    if (most() < LEAST)
        return place->People < LEAST ? "本地百姓不足一万人。" : "此人带不了一万百姓，请另选他人。";
    if (people < LEAST) return "至少要带一万百姓。";
    if (people > most()) return "此人至多能带" + std::to_string(most()) + "人。";
    if (name.empty() || name.find('|') != std::string::npos) return "请为新据点取名。";
    const auto free = sites();
    if (free.empty()) return "附近已没有可以建造的地方。";
    if (!site || !isAmong(free, *site)) return "请在地图上选址。";
    if (path().empty()) return "没有通往那里的道路。";
    if (const City* enemy = barredBy()) return "去路须经过" + enemy->Name + "，请另选一处。";
    const Supplies price = cost();
    if (place->getInfluence()->Money < price.money) return "金钱不足！";
    return price.bought.empty() || foundationOf(look).buysMissing ? "" : "物资不足！";
}

Outcome FoundingOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    City& place = *getCity(city);
    const std::string way = path();
    const int march = days();
    Army* settlers = raise(party(), place.getInfluence());
    if (!settlers) return refused("队伍未能成行。");
    setAside(*settlers, cost());
    place.People -= people;
    if (kind == Town)
        for (auto value : {&City::MinZhong, &City::NongYe, &City::GongYe, &City::ShangYe, &City::ChengFang,
                           &City::ZhiAn, &City::MinSheng})
            place.*value = place.*value * 7 / 10;
    place.dealData();
    Hero& hero = *getHero(leader);
    leaveSeats(hero);
    hero.setHeroAction(true);
    marchOut(*settlers, place, way, {});
    return done("遵命，臣即刻率百姓启程，约" + std::to_string(march) + "日后动工，再过" +
                std::to_string(worksFor()) + "日建成。");
}
