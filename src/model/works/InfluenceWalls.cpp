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
    if (settings().NomadAttack <= 0 || !isPlayer() || CultureID == culture::Nomad) return;
    City* weakest = nullptr; // of those with soldiers: no army comes to an empty one
    int least = 0;
    for (const Wall& wall : walls) {
        if (randomReal() <= 0.6 || stands(wall.work().done, *this)) continue;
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

static constexpr double dearestPlace = 8000; // in a season; weak walls take years to repair

/// Builders, drafted for the season, mend the walls of their place; when these are sound it also becomes more
/// skilled, as far as the money goes. What that costs.
static double improve(City& place, double budget) {
    double cost = 0;
    auto raise = [&](int& value, int by, int most, double price) {
        const int gain =
            cut(std::clamp<double>(std::min(by, most - value), 0, (budget - cost) / std::max(1.0, price)));
        value += gain, cost += price * gain;
    };
    auto lift = [&](int& value, int by, double price) { raise(value, by, City::MAX_PROPERTY, price); };
    lift(place.ChengFang, City::MAX_PROPERTY, 500);
    if (place.ChengFang >= City::MAX_PROPERTY) {
        lift(place.ShengYu, halfUp(1 + 2 * randomReal()), 300);
        std::vector<int> crafts(12);
        for (int i = 0; i < 12; ++i) crafts[i] = i;
        crafts = randomSort(crafts);
        for (int i = 0; i < 4; ++i)
            lift(place.*City::DEVELOPMENT[crafts[i]].value, halfUp(2 + 3 * randomReal()), 300);
        for (Speciality* goods : place.getCitySpeciality()) {
            raise(goods->Count, goods->Count / 5, goods->most(), goods->Buy);
            goods->dealData();
        }
    }
    place.dealData();
    return cost;
}
/// The wages stay in the places that were served. What the treasury paid: never more than a tenth of it.
static int maintain(Influence& power, const Cities& served) {
    double paid = 0;
    const double budget =
        std::min(dearestPlace, power.Money / 10.0 / std::max<double>(1, double(served.size())));
    for (City* place : served) {
        if (place->InfluenceID != power.InfluenceID || place->ChengFang >= City::MAX_PROPERTY) continue;
        const double wage = improve(*place, budget);
        place->addExtraContent(City::money, place->getExtraContent(City::money) + wage);
        paid += wage;
    }
    power.setMoney(-paid);
    return cut(paid);
}

void Influence::useResourceByConstruction() {
    if (!isPlayer()) return;
    int forWalls = 0, forCanal = 0;
    for (const Wall& wall : walls)
        if (isEvent(wall.work().done)) forWalls += maintain(*this, existing(IdList<CityKind>(wall.served)));
    if (stands(marker::Canal, *this)) {
        Cities places;
        for (auto name : {"富春镇", "嘉兴港", "吴镇", "江都镇", "南昌亭", "武原镇", "泗水镇", "虹桥堤岸",
                          "清河镇", "阜城镇"})
            for (City* place : story().getCityByName(name)) places.push_back(place);
        forCanal = maintain(*this, places);
    }
    if (!forWalls && !forCanal) return; // nothing was done
    notify(notice::Upkeep, std::string("本季度基建运营（") +
                               (!forCanal  ? "长城"
                                : forWalls ? "长城和运河"
                                           : "运河") +
                               "）消耗金钱" + std::to_string(forWalls + forCanal) + "。");
}
