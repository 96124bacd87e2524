#include "model/search/ExploreOrder.h"
#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/city/Expedition.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/OrderChance.h"
#include "model/world/World.h"
#include <algorithm>

static Heroes leadersAt(const City& city) {
    Heroes free = story().getArmyOtherHero(city.InfluenceID, city.CityID);
    std::erase_if(free, [&](Hero* hero) { return hero->HeroID == city.LeaderID; });
    return free;
}

static bool findsAnything(const Hero& leader) { return wholePercent(exploringChance(leader)) > 0; }

ExploreOrder ExploreOrder::proposal(const City& city) {
    ExploreOrder order{city.CityID};
    const Heroes free = leadersAt(city);
    const auto best = std::ranges::max_element(
        free, {}, [](const Hero* hero) { return std::pair(exploringChance(*hero), hero->Knowledge); });
    if (best != free.end()) order.leader = (*best)->HeroID;
    return order;
}

Army ExploreOrder::draft() const {
    if (const Army* out = getArmy(party)) return *out;
    const City* place = getCity(city);
    if (!place) return {};
    Army army = place->makeArmyToExplore();
    const MapPoint gate = World::getCenterPoint(*place);
    army.ArmyX = gate.x, army.ArmyY = gate.y;
    army.LeaderID = leader, army.ArmyCount[0] = escort;
    return army;
}
int ExploreOrder::most() const {
    const City* place = getCity(city);
    const Hero* hero = getHero(leader);
    return place && hero ? std::max(0, std::min(place->ArmyCount, hero->ArmyCount)) : 0;
}
int ExploreOrder::price() const { return party ? 0 : draft().getArmyPrice(); }

MarchOrder::Way ExploreOrder::way() const {
    World* world = GlobalConstant::world;
    const City* place = getCity(target);
    if (!world || (!place && !spot)) return {};
    const Army army = draft();
    const int skip = party ? 1 : 0;
    return MarchOrder::along(
        army, (place ? world->getPath(army, *place, skip) : world->getPath(army, *spot, skip)).path, target);
}

std::string ExploreOrder::warning() const {
    const Hero* hero = getHero(leader);
    if (!hero || findsAnything(*hero)) return "";
    return story().config().ShowMask > 0 ? "此人难有发现，但沿途可驱散迷雾。"
                                         : "此人难有发现。宜选饱学而淡泊、又通探索或天机之人。";
}
std::string ExploreOrder::refusal() const {
    if (party) {
        const Army* out = getArmy(party);
        if (!out || !out->isPlayer() || !out->isOut) return "此队不听我方号令。";
    } else {
        const City* place = getCity(city);
        if (!place || !place->isOfPlayer()) return "此地不归我方管辖。";
        if (std::ranges::count(leadersAt(*place), getHero(leader)) == 0) return "请选择执行人物！";
        if (escort > most()) return "护卫至多" + std::to_string(most()) + "人。";
    }
    if (!spot && !getCity(target)) return "请选择目的地";
    const MarchOrder::Way road = way();
    if (road.path.empty()) return "此地不可选。";
    if (road.closed) return getCity(road.barrier)->Name + "不许我方队伍通行，请另选去处。";
    return !party && getCity(city)->getInfluence()->Money < price() ? "组建部队费用不足！" : "";
}

Outcome ExploreOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    const std::string path = way().path;
    Army* out = getArmy(party);
    if (!out) {
        City& place = *getCity(city);
        Influence& power = *place.getInfluence();
        const int cost = price();
        out = raise(draft(), &power);
        if (!out) return refused("操作错误！");
        power.setMoney(-cost);
        place.ArmyCount -= out->getArmyCount();
        place.dealData();
        marchOut(*out, place, path, {});
    }
    out->isRetreat = 0, out->StartDays = 0;
    out->saveMovePath(path);
    out->TargetCity = target;
    out->addMoveAction();
    out->dealData();
    return done(party ? "遵命，臣等即刻改道。" : "遵命，本次旅途定必满载而归", party ? "" : "S37");
}
