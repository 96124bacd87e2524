#include "core/Text.h"
#include "data/Lookup.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/influence/Wages.h"
#include "model/world/World.h"
#include "screens/realm/BookWin.h"
#include "screens/realm/Lead.h"

/// What stands behind the rows of the treasury. The round has written down most of it; the rest the rules say
/// again.

using Lines = std::vector<BookLine>;

static BookLine placeLine(CityId id, std::vector<Cell> cells) {
    const City* place = getCity(id);
    cells.insert(cells.begin(), Cell(place ? place->Name : "（已失守）"));
    return {std::move(cells), [id] {
                if (City* place = getCity(id)) showPlace(*place);
            }};
}
static BookLine armyLine(ArmyId id, std::vector<Cell> cells) {
    const Army* army = getArmy(id);
    cells.insert(cells.begin(), Cell(army ? army->Name : "（已解散）"));
    return {std::move(cells), [id] {
                if (Army* army = getArmy(id)) showArmy(*army);
            }};
}

/// Sums that the round has kept under an id.
static const std::map<std::string, double>& sums(const char* key) {
    static const std::map<std::string, double> none;
    const World* world = GlobalConstant::world;
    if (!world) return none;
    auto found = world->objUseInfo.find(key);
    return found == world->objUseInfo.end() ? none : found->second;
}
static double sumOf(const char* key, const std::string& id) {
    auto found = sums(key).find(id);
    return found == sums(key).end() ? 0 : found->second;
}
template <const char* key> static Lines byPlace(const Influence&) {
    Lines all;
    for (auto& [id, amount] : sums(key)) all.push_back(placeLine(CityId(id), {amount}));
    return all;
}

/// Records that it has kept: a caravan, a recruiting.
static Lines fromRecords(const char* key, BookLine (*line)(const World::UseRecord&)) {
    Lines all;
    const World* world = GlobalConstant::world;
    if (!world) return all;
    if (auto found = world->objUseRecords.find(key); found != world->objUseRecords.end())
        for (auto& record : found->second) all.push_back(line(record));
    return all;
}
static std::string textOf(const World::UseRecord& record, const char* field) {
    auto found = record.find(field);
    return found == record.end() ? "" : found->second.text();
}
static double numberOf(const World::UseRecord& record, const char* field) {
    auto found = record.find(field);
    return found == record.end() ? 0 : found->second.real();
}

static Lines paidOfficials(const Influence& power) {
    Lines all;
    for (Hero* one : power.getOffical())
        all.push_back({{one->getFullName(), one->getOffical(), one->Income, one->getCreditIncome(),
                        one->getAblityIncome(), one->getExperienceIncome(), -one->getFamilyIncome(),
                        one->getTotalIncome()},
                       [id = one->HeroID] {
                           if (Hero* hero = getHero(id)) showPerson(*hero);
                       }});
    return all;
}

static Lines stations(const Influence&) {
    Lines all;
    for (auto& [id, amount] : sums("station_support"))
        all.push_back(placeLine(CityId(id), {"作战支援", amount}));
    for (auto& [id, amount] : sums("station_transport"))
        all.push_back(placeLine(CityId(id), {"物资转运", amount}));
    return all;
}

static Lines stateWorks(const Influence& power) {
    Lines all;
    for (City* place : power.getCityList(PlaceKind::StateWork))
        all.push_back(placeLine(place->CityID, {place->getCityLookName(), place->People,
                                                paysWorkers(power) ? workersWage(power, *place) : 0.0}));
    return all;
}

/// What each field army costs by a rule.
template <double (Army::*cost)() const> static Lines fieldArmies(const Influence& power) {
    Lines all;
    for (Army* army : power.getArmyList())
        if (army->kind() == Army::Field)
            all.push_back(armyLine(army->ArmyID, {army->getArmyCount(), army->getMonths(), (army->*cost)()}));
    return all;
}

static Lines fallen(const Influence&) {
    Lines all;
    for (auto& [id, men] : sums("army_dead"))
        all.push_back(armyLine(ArmyId(id), {men, sumOf("army_dead_money", id)}));
    for (auto& [id, men] : sums("city_dead"))
        all.push_back(placeLine(CityId(id), {men, sumOf("city_dead_money", id)}));
    return all;
}
static Lines onWater(const Influence&) {
    Lines all;
    for (auto& [id, amount] : sums("army_water")) all.push_back(armyLine(ArmyId(id), {amount}));
    return all;
}

static Lines caravans(const Influence&) {
    return fromRecords("business_army", [](const World::UseRecord& r) {
        return BookLine{{textOf(r, "name"), textOf(r, "from"), textOf(r, "target"), numberOf(r, "money")},
                        [id = ArmyId(textOf(r, "id"))] {
                            if (Army* army = getArmy(id)) showArmy(*army);
                        }};
    });
}
static Lines recruits(const Influence&) {
    return fromRecords("city_recruit", [](const World::UseRecord& r) {
        return placeLine(CityId(textOf(r, "id")),
                         {textOf(r, "leader"), numberOf(r, "count"), numberOf(r, "money")});
    });
}
static Lines exportsSent(const Influence&) {
    return fromRecords("trade_sell", [](const World::UseRecord& r) {
        return BookLine{{textOf(r, "country"), textOf(r, "from"), numberOf(r, "days"), numberOf(r, "total")}};
    });
}
static Lines exportsReturned(const Influence&) {
    return fromRecords("trade_gain", [](const World::UseRecord& r) {
        const double cost = numberOf(r, "total"), gain = numberOf(r, "gain");
        return BookLine{{textOf(r, "country"), cost, gain, cost + gain}};
    });
}
static Lines imports(const Influence&) {
    return fromRecords("trade_import", [](const World::UseRecord& r) {
        return BookLine{{textOf(r, "country"), textOf(r, "from"), numberOf(r, "days"), numberOf(r, "total")}};
    });
}
static Lines rents(const Influence&) {
    return fromRecords("filed_hire", [](const World::UseRecord& r) {
        return placeLine(CityId(textOf(r, "id")), {numberOf(r, "field"), numberOf(r, "price"),
                                                   numberOf(r, "money"), numberOf(r, "use_money")});
    });
}

static constexpr char taxKey[] = "city_tax", developmentKey[] = "city_development", storeKey[] = "city_store";

static const bool entersTreasury =
    enterBooks({{"InfluenceMoney2OfficalIncomeWin",
                 "官员俸禄",
                 {"官员", "官职", "基本", "功勋", "能力", "经验", "家族", "俸禄"},
                 "两",
                 paidOfficials,
                 "我方没有官员。",
                 "officalincome"},
                {"InfluenceMoney2TaxDetailsWin",
                 "各地税赋",
                 {"据点", "入库"},
                 "两",
                 byPlace<taxKey>,
                 "税赋在每月下旬入库，到时列出各地所缴。",
                 "tax"},
                {"InfluenceMoney2StationUseDetailsWin",
                 "驿站消耗",
                 {"驿站", "用途", "花费"},
                 "两",
                 stations,
                 "上一旬没有驿站支援部队或转运物资。",
                 "stationuse"},
                {"InfluenceMoney2OfficalOreDetailsWin",
                 "官窖支出",
                 {"产业", "类型", "工人", "月俸"},
                 "两",
                 stateWorks,
                 "我方没有官营的矿场和作坊。",
                 "resourceincome"},
                {"InfluenceMoney2CityDevelopmentDetailsWin",
                 "太守内政",
                 {"据点", "花费"},
                 "两",
                 byPlace<developmentKey>,
                 "上一旬没有太守动用库金治理。",
                 "citydevelopment"},
                {"InfluenceMoney2ArmyBusinessDetailsWin",
                 "商队支出",
                 {"商队", "出发", "前往", "货款"},
                 "两",
                 caravans,
                 "上一旬没有商队出发。",
                 "businessbuy"},
                {"InfluenceMoney2CityRecruitDetailsWin",
                 "自动招兵",
                 {"据点", "太守", "兵员", "花费"},
                 "两",
                 recruits,
                 "上一旬没有太守自行招兵。",
                 "autosolider"},
                {"InfluenceMoney2TradeSellDetailsWin",
                 "出口采购",
                 {"国家", "出发", "行程（天）", "货款"},
                 "两",
                 exportsSent,
                 "上一旬没有商队出海或出关。",
                 "tradebuy"},
                {"InfluenceMoney2TradeGainDetailsWin",
                 "出口收入",
                 {"国家", "成本", "盈利", "收入"},
                 "两",
                 exportsReturned,
                 "上一旬没有出口商队归来。",
                 "tradesell"},
                {"InfluenceMoney2TradeImportDetailsWin",
                 "进口商品",
                 {"国家", "运往", "行程（天）", "货款"},
                 "两",
                 imports,
                 "上一旬没有订购外国商品。",
                 "tradeimport"},
                {"InfluenceMoney2UseFoodDetailsWin",
                 "军队粮饷",
                 {"部队", "兵力", "建制（旬）", "每旬粮饷"},
                 "两",
                 fieldArmies<&Army::useMoneyPerTurn>,
                 "我方没有部队。",
                 "armyuse"},
                {"InfluenceMoney2AddRoundDetailsWin",
                 "军队建制金",
                 {"部队", "兵力", "建制（旬）", "每旬建制金"},
                 "两",
                 fieldArmies<&Army::useMoneyByAddRound>,
                 "我方没有部队。",
                 "armysetup"},
                {"InfluenceMoney2ArmyDeadDetailsWin",
                 "军队抚恤",
                 {"部队与据点", "阵亡", "抚恤"},
                 "两",
                 fallen,
                 "上一旬没有将士阵亡。",
                 "armydead"},
                {"InfluenceMoney2NavyUseDetailsWin",
                 "水战消耗",
                 {"部队", "花费"},
                 "两",
                 onWater,
                 "上一旬没有部队在水上。",
                 "armywater"},
                {"InfluenceMoney2CityStoreUseDetailsWin",
                 "商品销售",
                 {"据点", "销售"},
                 "两",
                 byPlace<storeKey>,
                 "上一旬各地库存没有卖出商品。",
                 "storeuse"},
                {"InfluenceMoney2FieldHireDetailsWin",
                 "官田出租",
                 {"据点", "出租田亩", "每亩租金", "应收", "实收"},
                 "两",
                 rents,
                 "出租官田后，每三十天收一次租金。",
                 "field2hire"}});
