/*
 * Turns a category and a measure, or a city measure alone, into the entries of a ranking. Captions
 * and figures live in parallel tables joined only by index: the caption at position n names the
 * figure at position n. rankingOf() checks both numbers, picks the records and the figure, and
 * lets ranked() sort them, while the two categories of years keep the order in which their rows
 * are stored. cityRanking() does the same for cities and, for its last two measures, first drops
 * those where no ruler stays.
 */
#include "screens/realm/Rankings.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include <algorithm>

// Shared by towns, villages and ports, whose figures stand in ofPlaces in the same order. A
// caption moved here needs its figure moved there.
#define TOWNS                                                                                                \
    "综合实力", "居住人口", "驻军兵力", "兵役数量", "城防能力", "治理程度", "粮食年产", "人均粮食",          \
        "工商月产", "人均工商", "特产总值", "军粮收入", "库金收入"
// A category's position is the number that the switch in rankingOf() and the advice for an empty
// ranking go by, so a new order here has to be followed there. The list is built at the first call
// and kept, so references to it stay valid.
const std::vector<RankCategory>& rankCategories() {
    static const std::vector<RankCategory> all = {
        {"政权情报",
         {"综合实力", "政权声望", "领地人口", "领地面积", "领地实力", "城市数目", "兵力总量", "兵役总量",
          "兵役月增", "军粮总量", "粮食年产", "库金总量", "工商月产"}},
        {"部队情报",
         {"政权战力", "综合实力", "部队兵力", "组建费用", "陆战能力", "水战能力", "攻城能力", "作战经验",
          "部队建制", "杀敌数量", "阵亡数量", "全歼敌方", "攻下城池"}},
        {"官员情报",
         {"综合能力", "统帅能力", "武艺能力", "智谋能力", "学识能力", "步兵经验", "骑兵经验", "弓兵经验",
          "骑射经验", "水兵经验", "攻城经验", "谋略经验", "政绩功勋"}},
        {"城镇情报", {TOWNS}},
        {"村落情报", {TOWNS}},
        {"港口情报", {TOWNS}},
        {"其他设施",
         {"关口驻军", "关口防御", "关口交易", "关口特产", "关口官员", "矿场驻军", "矿场规模", "矿场技术",
          "矿产产值", "矿产官员", "名胜驻军", "名胜官员", "校场驻军"}},
        {"全境情报",
         {"全境人口", "人口起伏", "全境兵力", "兵力起伏", "全境兵役", "粮食年产", "粮食起伏", "军粮总量",
          "军粮起伏", "工商月产", "工商起伏", "库金总量", "库金起伏"}},
        {"玩家成就",
         {"人口总量", "兵力总量", "势力声望", "官员总量", "官员功绩", "官员年龄", "军粮收纳", "治理均值",
          "文明均值", "军队战力", "招募兵员", "家族繁荣", "商贸交易"}}};
    return all;
}
#undef TOWNS

// A plain function pointer is enough, because the lambdas made by M capture nothing and convert to
// it.
template <class Record> using Measure = double (*)(const Record&);

template <class Record>
static std::vector<RankEntry> ranked(const std::vector<Record*>& all, Measure<Record> of) {
    std::vector<RankEntry> list;
    list.reserve(all.size());
    // The figure is worked out once per record, so the sort compares stored values instead of
    // running the rules again and again.
    for (const Record* one : all) list.emplace_back(*one, of(*one));
    // Stable, so equal figures keep the order of the source list: A, B, C with 5, 9, 5 come out as
    // B, A, C.
    std::ranges::stable_sort(list, std::greater(), &RankEntry::value);
    return list;
}

// A figure is a field of the record or an answer of its rules.
#define M(Record, figure) [](const Record& r) { return double(r.figure); }

static const Measure<Influence> ofPowers[] = {M(Influence, getInfluenceTotal()),
                                              M(Influence, Famous),
                                              M(Influence, getPeopleCount()),
                                              M(Influence, getArea()),
                                              M(Influence, getInfluencePower()),
                                              M(Influence, getAllCityCount()),
                                              M(Influence, getArmyCount()),
                                              M(Influence, getSoldierCount()),
                                              M(Influence, getInfluenceAddSoldier()),
                                              M(Influence, Food),
                                              M(Influence, getInfluenceFoodWithoutTax()),
                                              M(Influence, Money),
                                              M(Influence, getInfluenceAddMoney())};
// Stands apart from ofArmies because measure 0 of that category ranks powers, and that table takes
// only figures of an Army.
static const Measure<Influence> ofAllItsArmies = M(Influence, getArmyPower());
// The empty first slot keeps the indices level with the captions. It must not be called;
// rankingOf() branches off for measure 0 before using this table.
static const Measure<Army> ofArmies[] = {nullptr, // where powers are ranked
                                         M(Army, getArmyPower()),
                                         M(Army, getArmyCount()),
                                         M(Army, getArmyPrice()),
                                         M(Army, getLandAttack()),
                                         M(Army, getNavyAttack()),
                                         M(Army, getCityAttack()),
                                         M(Army, Experience),
                                         M(Army, getMonths()),
                                         M(Army, Kills),
                                         M(Army, Deaths),
                                         M(Army, Annihilation),
                                         M(Army, AnnihiationCity)};
static const Measure<Hero> ofOfficials[] = {
    M(Hero, getHeroTotal()), M(Hero, Control), M(Hero, Power),  M(Hero, Intelligence), M(Hero, Knowledge),
    M(Hero, BuBing),         M(Hero, QiBing),  M(Hero, GongNu), M(Hero, QiShe),        M(Hero, ShuiBing),
    M(Hero, GongCheng),      M(Hero, MouLue),  M(Hero, Credit)};
// Serves categories 3 to 5. Entries 2 and 10 are also picked by number for the facilities, so a
// new order here shifts those too.
static const Measure<City> ofPlaces[] = {M(City, getCityPower()),
                                         M(City, People),
                                         M(City, getArmyCount()),
                                         M(City, NormalSoldier),
                                         M(City, ChengFang),
                                         M(City, getCityManage()),
                                         M(City, getCityPerFoodWithoutTax()),
                                         M(City, getCityPerFoodWithoutTaxAvg()),
                                         M(City, getCityPerWithoutTax()),
                                         M(City, getCityPerWithoutTaxAvg()),
                                         M(City, getCitySpecialityPrice()),
                                         M(City, getCityPerFood()),
                                         M(City, getCityPerTax())};

// Two of these are copied out of ofPlaces and must be defined after it, since such objects are
// initialised in the order they stand in the source file.
static const Measure<City> tradeOf = M(City, getBusinessValue()), garrisonOf = ofPlaces[2],
                           goodsOf = ofPlaces[10], posted = M(City, getCityOffical().size());
using PlacesOf = const Cities& (StoryInfo::*)() const;
// The measures of category 6 don't all rank the same places, so a row names both the list to take
// and the figure to compare. Measure 6, for example, takes getAllOreList() and compares
// getCitySize().
static const struct {
    PlacesOf places;
    Measure<City> of;
} facilities[] = {{&StoryInfo::getAllPassList, garrisonOf},
                  {&StoryInfo::getAllPassList, M(City, ChengFang)},
                  {&StoryInfo::getAllPassList, tradeOf},
                  {&StoryInfo::getAllPassList, goodsOf},
                  {&StoryInfo::getAllPassList, posted},
                  {&StoryInfo::getAllOreList, garrisonOf},
                  {&StoryInfo::getAllOreList, M(City, getCitySize())},
                  {&StoryInfo::getAllOreList, M(City, TechnologyID.size())},
                  {&StoryInfo::getAllOreList, goodsOf},
                  {&StoryInfo::getAllOreList, posted},
                  {&StoryInfo::getAllViewList, garrisonOf},
                  {&StoryInfo::getAllViewList, posted},
                  {&StoryInfo::getAllTrainingList, garrisonOf}};

// The years

using Realm = StatisticsRow;
using Player = AchievementRow;
static const Measure<Realm> ofRealm[] = {M(Realm, AllPeople),
                                         M(Realm, PeopleFluctuate),
                                         M(Realm, AllArmyCount),
                                         M(Realm, ArmyCountFluctuate),
                                         M(Realm, AllNormalSoldier),
                                         M(Realm, AllFoodPerYear),
                                         M(Realm, FoodPerYearFluctuate),
                                         M(Realm, AllFood),
                                         M(Realm, FoodFluctuate),
                                         M(Realm, AllBusiness),
                                         M(Realm, BusinessFluctuate),
                                         M(Realm, AllMoney),
                                         M(Realm, MoneyFluctuate)};
// Pointers to members suffice here: these figures are int fields of the row and none needs a call.
static constexpr int Player::*ofPlayer[] = {
    &Player::People,         &Player::Soldier,    &Player::Famous,  &Player::Offical,
    &Player::Credit,         &Player::AverageAge, &Player::Food,    &Player::AverageManagement,
    &Player::AverageCulture, &Player::Attack,     &Player::Recruit, &Player::Family,
    &Player::Business};

// 0 gives “元年”, 5 gives “5年” and -3 gives “前3年”.
static std::string yearCaption(int year) {
    return !year ? "元年" : (year < 0 ? "前" : "") + std::to_string(std::abs(year)) + "年";
}

static std::vector<RankEntry> yearsOfRealm(int measure) {
    std::vector<RankEntry> list;
    // The caption decides the form: a measure whose name ends in “起伏” is shown as a percentage.
    // Without that ending the plain figure would appear.
    const bool isChange = std::string(rankCategories()[7].measures[measure]).ends_with("起伏");
    for (const Realm& row : story().getInformationStatistic()) {
        // A year has 36 rounds and the division drops the rest, so rounds 72 to 107 all belong to
        // year 2.
        RankEntry entry(yearCaption(row.GameRounds / 36), ofRealm[measure](row));
        // The figure is kept with 100 for no change: 112 reads “12%” and 95 reads “-5%”. Only the
        // text is altered; the entry's value remains 112.
        if (isChange) entry.text = std::to_string(int(ofRealm[measure](row)) - 100) + "%";
        list.push_back(std::move(entry));
    }
    return list;
}
// Here GameRounds goes into the caption as the year itself, without the division used for the
// realm.
static std::vector<RankEntry> yearsOfPlayer(int measure) {
    std::vector<RankEntry> list;
    for (const Player* row : story().getPlayerAchievement())
        list.emplace_back(yearCaption(row->GameRounds), row->*ofPlayer[measure]);
    return list;
}

std::vector<RankEntry> rankingOf(int category, int measure) {
    const StoryInfo& game = story();
    // Has to come before the switch: the tables are indexed without a check, and the default case
    // would take a stray category for the player's years. Numbers out of range give an empty list.
    if (category < 0 || category > 8 || measure < 0 || measure > 12) return {};
    switch (category) {
    case 0: return ranked(game.getInfluenceList(), ofPowers[measure]);
    case 1:
        return measure ? ranked(game.getAllArmyList(), ofArmies[measure])
                       : ranked(game.getInfluenceList(), ofAllItsArmies);
    case 2: return ranked(game.getAllOfficalList(), ofOfficials[measure]);
    case 3: return ranked(game.getAllTownList(), ofPlaces[measure]);
    case 4: return ranked(game.getAllCountryList(), ofPlaces[measure]);
    // Ports share the captions and figures of towns except for measure 8, which takes
    // getBusinessValue().
    case 5: return ranked(game.getAllPortList(), measure == 8 ? tradeOf : ofPlaces[measure]);
    case 6: return ranked((game.*facilities[measure].places)(), facilities[measure].of);
    case 7: return yearsOfRealm(measure);
    default: return yearsOfPlayer(measure);
    }
}

// Positions match the table in cityRanking(). The last two use the same figures as measures 0 and
// 8, but for seats alone.
const std::vector<const char*>& cityMeasures() {
    static const std::vector<const char*> all = {"综合实力", "城市规模", "城市经济", "城市战力", "城市文化",
                                                 "粮食年产", "人均粮产", "工商月产", "城市人口", "城市兵役",
                                                 "城市声誉", "主城综合", "主城人口"};
    return all;
}

std::vector<RankEntry> cityRanking(int measure) {
    static const Measure<City> of[] = {M(City, getCityPower()),
                                       M(City, getCitySize()),
                                       M(City, getCityEconomy()),
                                       M(City, getCityFighting()),
                                       M(City, getCityCulture()),
                                       M(City, getCityPerFoodWithoutTax()),
                                       M(City, getCityPerFoodWithoutTaxAvg()),
                                       M(City, getCityPerWithoutTax()),
                                       M(City, People),
                                       M(City, NormalSoldier),
                                       M(City, ShengYu),
                                       M(City, getCityPower()),
                                       M(City, People)};
    if (measure < 0 || measure > 12) return {};
    // A local copy, because entries may be erased from it below and the story's own list has to
    // stay whole.
    Cities places = story().getAllCityList();
    if (measure > 10) // where a ruler stays in a city of his own
        std::erase_if(places, [](const City* place) {
            // A city without an owner, an owner without a ruler and a ruler who is elsewhere all
            // drop the place. A power whose ruler is in none of its cities therefore has no entry
            // under measures 11 and 12.
            const Influence* owner = place->getInfluence();
            const Hero* ruler = owner ? owner->Leader() : nullptr;
            return !ruler || ruler->Position != place->CityID;
        });
    return ranked(places, of[measure]);
}
#undef M
