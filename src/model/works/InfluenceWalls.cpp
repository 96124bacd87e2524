#include "core/GlobalConstant.h"
#include "core/Member.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Powers.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/action/Timed.h"
#include "model/influence/Announce.h"
#include "model/influence/Bonds.h"
#include "model/works/GreatWorks.h"

/// The great walls against the northern nomads, and the canal. They belong to the player.

struct Wall {
    const char *kind, *name;
    const IdList<CityKind>& exposed; ///< it stands while one pass is held; without it these are raided
    const char* served;              ///< places that its upkeep improves
    const GreatWork& work() const { return *greatWork(ActionStyleId(kind)); }
};
static const Wall walls[] = {
    {"R22", "漠南长城", City::MONANCHANGCHENG_NOMAD_CITY, "C312,C311,C310,C2000,C2001,C392,C2002"},
    {"R23", "关中长城", City::GUANZHONGCHANGCHENG_NOMAD_CITY, "C2003,C2004"},
    {"R24", "凉州长城", City::LIANGZHOUCHANGCHENG_NOMAD_CITY, "C731,C732"}};

static Cities existing(const IdList<CityKind>& ids) {
    Cities places;
    for (CityId id : ids)
        if (City* place = getCity(id)) places.push_back(place);
    return places;
}

static void checkWall(Influence& power, const Wall& wall) {
    const GreatWork& work = wall.work();
    if (!power.isPlayer() || power.CultureID == culture::Nomad ||
        (!power.isEvent(work.begun) && !power.isEvent(work.done)))
        return;
    const Cities passes = existing(IdList<CityKind>(work.places));
    auto isGuarded = [&](const City* pass) { // by ourselves, a corps or a vassal
        const Influence* holder = pass->getInfluence();
        return holder && (holder == &power || std::ranges::count(lordsOf(*holder), &power));
    };
    if (passes.empty() || std::ranges::any_of(passes, isGuarded)) return;
    for (Action* order : runningOf(ActionStyleId(wall.kind), power.InfluenceID.text())) order->deleteAction();
    power.removeEvents(work.begun);
    power.removeEvents(work.done);
    for (City* pass : passes) {
        pass->BuildingID = BuildingId("B200"); // ruins
        pass->dealData();
    }
    story().setNewMapPath(work.tiles, false);
    notify(notice::WallDestroyed, wall.name + std::string("已被摧毁。"));
}
void Influence::checkMoNanGreatWall() { checkWall(*this, walls[0]); }
void Influence::checkGuanZhongGreatWall() { checkWall(*this, walls[1]); }
void Influence::checkLiangZhouGreatWall() { checkWall(*this, walls[2]); }

void Influence::setNomadAttack() {
    if (settings().NomadAttack <= 0 || !isPlayer()) return;
    City* weakest = nullptr; // of those with soldiers: no army comes to an empty one
    int least = 0;
    for (const Wall& wall : walls) {
        if (randomReal() <= 0.6 || isEvent(wall.work().done)) continue;
        for (City* place : existing(wall.exposed)) {
            const int garrison = place->isOfPlayer() ? place->getArmyCount() : 0;
            if (garrison > 0 && (!weakest || garrison < least)) weakest = place, least = garrison;
        }
    }
    if (!weakest) return;
    weakest->setThiefToCityByNomad();
    notify(notice::NomadsComeSouth, "北方游牧民族大举南侵，直扑" + weakest->Name + "，掠夺过冬物资。");
}

/// Each season a twentieth of a harvest comes north.
void Influence::addFoodByCanal() {
    if (!isPlayer() || !stands(marker::Canal, *this)) return;
    double harvest = 0;
    for (City* place : existing(City::DAYUNHE_FOOD_TO_CITY))
        if (place->isOfPlayer()) harvest += place->getCityPerFoodWithoutTax();
    const int before = Food;
    setFood(std::trunc(harvest / 20));
    if (Food > before)
        announce(news::GoodsArrive, "江南余粮经大运河运抵，入仓" + doNumber(Food - before, 2, "石") + "。");
}

// Upkeep

static constexpr double wallPrice = 500, skillPrice = 300; // of one point
static constexpr int usualGain = 16;                       // points of skill in a season
static const char* const alongTheCanal[] = {"富春镇", "嘉兴港", "吴镇",     "江都镇", "南昌亭",
                                            "武原镇", "泗水镇", "虹桥堤岸", "清河镇", "阜城镇"};

/// Once a season builders come to the places along a work whose walls aren't sound.
static Cities placesToMend(const GreatWork& work, const Influence& power) {
    Cities places;
    for (const Wall& wall : walls)
        if (work.kind == wall.kind) places = existing(IdList<CityKind>(wall.served));
    if (work.done == marker::Canal)
        for (auto name : alongTheCanal)
            for (City* place : story().getCityByName(name)) places.push_back(place);
    std::erase_if(places, [&](const City* place) {
        return place->InfluenceID != power.InfluenceID || place->ChengFang >= City::MAX_PROPERTY;
    });
    return places;
}
/// What the player keeps up: his walls, and the canal whoever has dug it.
static std::vector<const GreatWork*> keptUp(const Influence& power) {
    std::vector<const GreatWork*> all;
    for (const Wall& wall : walls)
        if (power.isEvent(wall.work().done)) all.push_back(&wall.work());
    if (stands(marker::Canal, power)) all.push_back(greatWork(ActionStyleId("R25")));
    return all;
}
/// What sound walls cost there, and a fifth more of all goods, whether or not it finds room.
static double materialsFor(const City& place) {
    double cost = wallPrice * (City::MAX_PROPERTY - place.ChengFang);
    for (const Speciality* goods : place.getCitySpeciality()) cost += double(goods->Count / 5) * goods->Buy;
    return cost;
}
double upkeepOf(const GreatWork& work, const Influence& power) {
    double cost = 0;
    for (const City* place : placesToMend(work, power)) cost += materialsFor(*place) + usualGain * skillPrice;
    if (work.done == marker::Canal && !isFinished(work))
        for (auto name : alongTheCanal) // those that it will found
            if (story().getCityByName(name).empty())
                cost += wallPrice * (City::MAX_PROPERTY - 100) + usualGain * skillPrice;
    return cost;
}
double upkeepOf(const Influence& power) {
    double cost = 0;
    for (const GreatWork* work : keptUp(power)) cost += upkeepOf(*work, power);
    return cost;
}
/// They also make the place more skilled. What all of it costs.
static double improve(City& place) {
    double cost = materialsFor(place);
    auto lift = [&](int& value, int by) { value += by, cost += by * skillPrice; };
    place.ChengFang = City::MAX_PROPERTY;
    lift(place.ShengYu, halfUp(1 + 2 * randomReal()));
    std::vector<int> crafts(12);
    for (int i = 0; i < 12; ++i) crafts[i] = i;
    crafts = randomSort(crafts);
    for (int i = 0; i < 4; ++i)
        if (int& craft = place.*City::DEVELOPMENT[crafts[i]].value; craft < City::MAX_PROPERTY)
            lift(craft, halfUp(2 + 3 * randomReal()));
    for (Speciality* goods : place.getCitySpeciality()) goods->Count += goods->Count / 5, goods->dealData();
    place.dealData();
    return cost;
}
/// The treasury pays what it has, and the places share it. What it paid.
static double maintain(Influence& power, const GreatWork& work) {
    const Cities places = placesToMend(work, power);
    if (places.empty() || power.Money <= 0) return 0;
    double cost = 0;
    for (City* place : places) cost += improve(*place);
    const double paid = std::min<double>(power.Money, cost), share = std::ceil(paid / double(places.size()));
    double left = paid;
    for (City* place : places) {
        const double wages = std::min(share, left);
        place->addExtraContent(City::money, place->getExtraContent(City::money) + wages);
        left -= wages;
    }
    power.setMoney(-paid);
    bookMoney(power, "upkeep", paid);
    return paid;
}

void Influence::useResourceByConstruction() {
    if (!isPlayer()) return;
    double forWalls = 0, forCanal = 0;
    for (const GreatWork* work : keptUp(*this))
        (work->passes.empty() ? forCanal : forWalls) += maintain(*this, *work);
    if (!forWalls && !forCanal) return; // nothing was done
    notify(notice::Upkeep, std::string("本季度基建运营（") +
                               (!forCanal  ? "长城"
                                : forWalls ? "长城和运河"
                                           : "运河") +
                               "）消耗金钱" + std::to_string(cut(forWalls + forCanal)) + "。");
}
