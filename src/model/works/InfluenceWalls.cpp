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
    City* weakest = nullptr;
    int least = 0;
    for (const Wall& wall : walls) {
        if (randomReal() <= 0.6 || isEvent(wall.work().done)) continue;
        for (City* place : existing(wall.exposed)) {
            const int garrison = place->isOfPlayer() ? place->getArmyCount() : 0;
            if (place->isOfPlayer() && (!weakest || garrison < least)) weakest = place, least = garrison;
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

/// Builders, drafted for the season, leave their place stronger and more skilled. What that costs: only what
/// finds room.
static double improve(City& place) {
    double cost = (City::MAX_PROPERTY - place.ChengFang) * 500.0;
    place.ChengFang = City::MAX_PROPERTY;
    auto raise = [&cost](int& value, int by) {
        const int gain = std::clamp(City::MAX_PROPERTY - value, 0, by);
        value += gain, cost += 300 * gain;
    };
    raise(place.ShengYu, halfUp(1 + 2 * randomReal()));
    std::vector<int> crafts(12);
    for (int i = 0; i < 12; ++i) crafts[i] = i;
    crafts = randomSort(crafts);
    for (int i = 0; i < 4; ++i)
        raise(place.*City::DEVELOPMENT[crafts[i]].value, halfUp(2 + 3 * randomReal()));
    for (Speciality* goods : place.getCitySpeciality()) {
        const int more = std::clamp(goods->most() - goods->Count, 0, goods->Count / 5);
        cost += double(more) * goods->Buy;
        goods->Count += more;
        goods->dealData();
    }
    place.dealData();
    return cost;
}
/// The wages stay in the places that were served. What the treasury paid.
static int maintain(Influence& power, Cities places) {
    std::erase_if(places, [&](City* place) {
        return place->InfluenceID != power.InfluenceID || place->ChengFang >= City::MAX_PROPERTY;
    });
    double cost = 0;
    for (City* place : places) cost += improve(*place);
    const int paid = std::min(power.Money, cut(cost));
    if (paid <= 0) return 0;
    int rest = paid;
    const int share = (paid - 1) / int(places.size()) + 1;
    for (City* place : places) {
        const int wage = std::min(share, rest);
        place->addExtraContent(City::money, place->getExtraContent(City::money) + wage);
        rest -= wage;
    }
    power.setMoney(-paid);
    return paid;
}

void Influence::useResourceByConstruction() {
    if (!isPlayer()) return;
    double paid = 0;
    std::string works;
    for (const Wall& wall : walls) {
        if (!isEvent(wall.work().done) || Money <= 0) continue;
        works = "长城";
        paid += maintain(*this, existing(IdList<CityKind>(wall.served)));
    }
    if (stands(marker::Canal, *this) && Money > 0) {
        works += works.empty() ? "运河" : "和运河";
        Cities places;
        for (auto name : {"富春镇", "嘉兴港", "吴镇", "江都镇", "南昌亭", "武原镇", "泗水镇", "虹桥堤岸",
                          "清河镇", "阜城镇"})
            for (City* place : story().getCityByName(name)) places.push_back(place);
        paid += maintain(*this, places);
    }
    if (!works.empty())
        notify(notice::Upkeep, "本季度基建运营（" + works + "）消耗金钱" + std::to_string(cut(paid)) + "。");
}
