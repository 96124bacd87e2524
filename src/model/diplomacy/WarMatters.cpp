#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/Armies.h"
#include "model/army/Army.h"
#include "model/army/ArmyTasks.h"
#include "model/army/MovePath.h"
#include "model/city/Expedition.h"
#include "model/diplomacy/Agreements.h"
#include "model/influence/Dealings.h"
#include "model/diplomacy/Matters.h"
#include "model/goods/Item.h"
#include "model/world/World.h"
#include <algorithm>

/// "借兵列装": an army of theirs for a treasure of ours. The envoy leads it home; its officers stay.

static std::string troopsOf(const Army& army) {
    std::string list;
    int men = 0;
    for (int i = 0; i < 5; ++i) {
        const std::string style = army.getArmyStyleName(army.ArmyStyle[i]);
        if (style.empty() || army.ArmyCount[i] <= 0) continue;
        list += style + std::to_string(army.ArmyCount[i]) + "人，";
        men += army.ArmyCount[i];
    }
    return list + "共" + std::to_string(men) + "人";
}

/// It camps outside and waits for orders. For twice as long as its way home takes nobody there touches it.
static void takeOver(const Hall& hall, Army& army) {
    Hero& envoy = hall.envoy;
    for (Army* former : story().getArmyJob(envoy.HeroID)) former->removeOfficer(envoy.HeroID);
    envoy.clearAction(); // no other journey
    army.LieutenantID.clear(), army.CounsellorID.clear();
    army.InfluenceID = hall.we.InfluenceID;
    army.Position = hall.court.CityID;
    if (!army.setLeader(envoy.HeroID)) return army.setArmyDismiss();
    rememberPosts(army, &hall.we);
    const City* home = hall.home();
    World* world = GlobalConstant::world;
    const std::string path = home && world ? world->getPath2City(hall.court, *home).path : "";
    if (!path.empty()) {
        marchOut(army, hall.court, path, {});
        army.MovePath.clear(), army.TargetCity.clear(), army.AttackArmy.clear(), army.AttackCity.clear();
        army.ArmyType = armyType::Camp;
        world->uncover(MapPoint{army.ArmyX, army.ArmyY});
        const auto cells = std::size_t(std::ranges::count(path, '_')) + 1;
        file(SafeConduct{army.ArmyID, hall.they.InfluenceID},
             daysOnMap(army, {army.ArmyX, army.ArmyY}, cells) / 5 * 10 + 10);
    } else if (home) {
        army.Position = envoy.Position = home->CityID;
        envoy.dealData();
    }
    if (home) army.FromCity = army.RetreatCity = home->CityID;
    army.dealData();
    rememberPosts(army, &hall.we);
}

std::string refuseTroops(const Hall& hall) {
    return story().getItemListWithoutHero(hall.we.InfluenceID).size() <= 2
               ? "我方库中须有三件以上的宝物，方能换兵。"
           : story().getInfluenceArmyInsideList(hall.they.InfluenceID).empty()
               ? hall.they.InfluenceName + "没有可借的部队。"
               : "";
}
Verdict judgeTroops(const Hall& hall) {
    const auto treasures = story().getItemListWithoutHero(hall.we.InfluenceID);
    const Armies armies = story().getInfluenceArmyInsideList(hall.they.InfluenceID);
    Item* const* treasure = randomOf(treasures);
    Army* const* army = randomOf(armies);
    if (treasures.size() <= 2 || !army) return {"吾对此无能为力，请回。"};
    const std::string troops = troopsOf(**army), name = (*treasure)->Name;
    return {"我军有一支精锐，" + troops + "。如果贵军愿以" + name + "为交换，可以立即带走。",
            {{Price::Treasure, {name}, "以宝物“{}”换取一支精锐，" + troops}, priceOfLeaders({&hall.envoy})},
            [petition = hall.petition, item = (*treasure)->ItemID, id = (*army)->ArmyID] {
                const Hall hall(petition);
                hand(*getItem(item), hall.they);
                takeOver(hall, *getArmy(id));
                Answers answers{{hall.we.LeaderID, "非常好，立即执行！"}};
                for (const Army* bought : story().getArmyJob2Leader(hall.envoy.HeroID))
                    for (const Action* leave : running<SafeConduct>(bought->ArmyID))
                        answers.push_back({{},
                                           "陛下，" + hall.they.InfluenceName + "及其属下" +
                                               std::to_string(leave->Days) +
                                               "天内任此军通行，请即刻命其回国。若攻打对方，便不再放行。"});
                return answers;
            },
            "让吾考虑片刻。"};
}

/// "两军约战": both throw all they have into a battle between our capital and his place beside it.

static City* battleground(const City& capital, const Influence& enemy) {
    City* nearest = nullptr;
    std::size_t shortest = 0;
    for (City* near : capital.getNearCity2Influence(enemy.InfluenceID)) {
        if (!near->isMatchCityLook(PlaceKind::RegularCity)) continue;
        const std::size_t way = GlobalConstant::world->getPath2City(*near, capital).path.size();
        if (way > 0 && (!nearest || way < shortest)) nearest = near, shortest = way;
    }
    return nearest;
}

/// Free ground beside the first stretch of the way, where it has left the gate behind.
static std::vector<MapPoint> besideTheWay(const std::string& path) {
    const Terrain& land = GlobalConstant::world->terrain;
    std::vector<MapPoint> way, found;
    eachCell(path, [&](MapPoint cell) { return way.push_back(cell), false; });
    auto has = [](const std::vector<MapPoint>& list, MapPoint cell) {
        return std::any_of(list.begin(), list.end(),
                           [=](MapPoint one) { return one.x == cell.x && one.y == cell.y; });
    };
    for (std::size_t i = 2; i < std::min<std::size_t>(12, way.size()); ++i)
        for (auto [right, down] : {std::pair(-1, 0), {0, -1}, {1, 0}, {0, 1}}) {
            const MapPoint cell{way[i].x + right, way[i].y + down};
            if (cell.x >= 0 && cell.x < land.columns && cell.y >= 0 && cell.y < land.rows &&
                !has(way, cell) && !has(found, cell) && land.at(cell.x, cell.y).isRoad)
                found.push_back(cell);
        }
    return found;
}

static void buildTowers(City& city, const std::string& path) {
    auto places = randomSort(besideTheWay(path));
    places.resize(std::min<std::size_t>(8, places.size()));
    for (MapPoint cell : places) {
        Army draft = city.makeArmyToFight();
        Hero* leader = enlist(city.makeHero2GiveFriendly(City::leader), city);
        if (!leader) continue;
        draft.Name = "箭塔", draft.LeaderID = leader->HeroID;
        draft.ArmyType = armyType::Tower, draft.FormationID = FormationId("F6");
        draft.ArmyStyle = ArmySlots<ArmyStyleId>("S2,S7,S7,S7,S7");
        draft.ArmyCount = ArmySlots<int>("8000,4000,4000,4000,4000");
        const MapPoint corner = cornerOf(cell);
        draft.ArmyX = corner.x, draft.ArmyY = corner.y;
        if (Army* tower = raise(draft, city.getInfluence())) {
            tower->setArmyOutside(city.CityID);
            GlobalConstant::world->addArmy(*tower);
        }
    }
}

std::string refuseBattle(const Hall& hall) {
    const City* capital = hall.we.getCapital();
    const int cities = hall.they.getCityCount(PlaceKind::AnyCity), men = hall.they.getArmyCount();
    return !capital || !GlobalConstant::world                     ? "我方没有都城，无从约战。"
           : !running<PitchedBattle>(hall.we.InfluenceID).empty() ? "我方已与他国约定决战。"
           : cities < 6 || men <= 800000 ? "对方须有六城、八十万兵马，方敢应战。"
           : men <= cities * 50000.0
               ? "对方" + std::to_string(cities) + "城须有" + doNumber(cities * 50000.0) +
                     "兵马方敢应战，尚缺" + doNumber(cities * 50000.0 - men + 1) + "人。"
           : !battleground(*capital, hall.they) ? "对方没有城市与我方都城相邻。"
                                                : "";
}
Verdict judgeBattle(const Hall& hall) {
    if (!refuseBattle(hall).empty()) return {"吾对此并无兴趣，请回。"};
    const City* capital = hall.we.getCapital();
    const City* city = battleground(*capital, hall.they);
    return {"既然汝等有此雅兴，吾何乐不为。",
            {},
            [petition = hall.petition, from = city->CityID, to = capital->CityID] {
                const Hall hall(petition);
                City &city = *getCity(from), &capital = *getCity(to);
                const std::string path = GlobalConstant::world->getPath2City(city, capital).path;
                const int men = hall.they.getAllArmyCountFromInfluence(city);
                if (men <= 0) return Answers();
                city.sendAllArmy2AttackCity(men, capital, path);
                buildTowers(city, path);
                file(PitchedBattle{hall.we.InfluenceID, hall.they.InfluenceID, to, from}, 90);
                hall.sendHome();
                return report("陛下，" + hall.they.InfluenceName + "已答应双方决战于" + capital.Name + "和" +
                              city.Name + "两城之间。");
            }};
}
