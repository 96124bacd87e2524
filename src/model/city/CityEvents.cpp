#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Places.h"
#include "data/rules/Rules.h"
#include "model/influence/Announce.h"
#include "model/city/City.h"
#include "model/city/Unrest.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"
#include "model/world/AskAbove.h"

/// What befalls a city: one state at a time, drawn anew each round from what can strike it.

struct CityDisaster {
    CityEventId event;
    double unlikely; ///< it comes when the draw is above this
    int season;      ///< 0: in any
    int report;      ///< kind of turn result
    const char* text;
    std::vector<const char*> lessons; ///< skills that a child may learn from it
};
static const CityDisaster* disasterOf(CityEventId event) {
    static const CityDisaster disasters[] = {
        {state::Harvest, 0.8, 3, 14, "粮食丰收，百姓欢腾", {"S19", "S24"}},
        {state::Flood, 0.8, 2, 15, "遭遇洪水，百姓受灾，民众团结救灾，城市文明有所增加。", {}},
        {state::Earthquake,
         0.99,
         0,
         16,
         "发生地震，百姓受灾，民众团结救灾，城市文明有所增加。",
         {"S11", "S9", "S20", "S31"}},
        {state::Locusts, 0.8, 3, 37, "发生蝗灾，百姓受灾，民众团结救灾，城市文明有所增加。", {}},
        {state::Storm, 0.95, 0, 38, "发生风暴，百姓受灾，民众团结救灾，城市文明有所增加。", {}},
        {state::Plague,
         0.95,
         0,
         39,
         "发生瘟疫，百姓受灾，民众团结救灾，城市文明有所增加。",
         {"S23", "S27", "S28"}},
        {state::Riot,
         0.95,
         0,
         40,
         "发生暴动，百姓受灾，民众团结救灾，城市文明有所增加。",
         {"S1", "S2", "S3", "S4"}},
        {state::Relief, 0.95, 0, 41, "开仓济民，人口和声誉增加。", {}},
        {state::FamousGuest,
         0.95,
         0,
         42,
         "有名士造访，民众慕名而来。",
         {"S21", "S22", "S26", "S27", "S28", "S29", "S30", "S31", "S32"}},
        {state::Ore, 0.95, 0, 43, "发现大矿，工业和声誉增加。", {"S9", "S31", "S32"}},
        {state::Temple,
         0.95,
         0,
         44,
         "建造庙宇，治理值和声誉增加。",
         {"S5", "S6", "S8", "S12", "S15", "S23"}}};
    for (auto& disaster : disasters)
        if (event == disaster.event) return &disaster;
    return nullptr;
}

void City::setCityEvent() {
    if (!isMatchCityLook(PlaceKind::RegularCity)) return;
    if (World* world = GlobalConstant::world) {
        auto forced = world->objCityStatus.find(CityID);
        if (forced != world->objCityStatus.end() && forced->second) return updateEvent(forced->second);
    }
    if (EventID == state::War || EventID == state::Calm) return;
    auto* drawn = randomOf(Events);
    auto* disaster = drawn ? disasterOf(*drawn) : nullptr;
    if (disaster && (!disaster->season || disaster->season == story().season()) &&
        randomReal() > disaster->unlikely && !isProofAgainst(*this, *drawn))
        updateEvent(*drawn);
    else recoverFromAttackStatus();
}

/// A rich harvest, more of it the better the place farms and keeps animals.
static void bringIn(City& city, const CityEventRow& row) {
    Influence* power = city.getInfluence();
    if (!power) return;
    double rest = (row.Food - 1) / 2;
    double food =
        std::ceil(city.getCityPerFood() * (row.Food + rest * city.NongGeng / 1000 + rest * city.XuMu / 1000));
    power->setFood(food);
    if (!city.isOfPlayer() || !GlobalConstant::world) return;
    GlobalConstant::world->addUseFood("event", food);
    GlobalConstant::world->addPlayerAchievement(World::Achievement::Food, food, power->InfluenceID);
}

/// What a child of the place has seen may make him good at it.
static void teachChild(City& city, const std::vector<const char*>& lessons) {
    Heroes children = city.getCityChildren();
    if (lessons.empty() || children.empty()) return;
    Hero& child = **randomOf(children);
    SkillId skill(*randomOf(lessons));
    if (!child.isMatchHeroSkill(skill)) child.getHeroSkillByID(skill);
}

static void change(City& city, const CityEventRow& row) {
    // A good governor, sound houses and doctors soften a blow; it stays a blow.
    const Hero* governor = city.Leader();
    const double relief =
        0.001 * (governor ? governor->Control : 0) + 0.0001 * city.JianZhu + 0.0001 * city.YiXue;
    using Row = CityEventRow;
    static constexpr std::pair<int CityFields::*, double Row::*> factors[] = {
        {&CityFields::MinZhong, &Row::MinZhong},   {&CityFields::NongYe, &Row::NongYe},
        {&CityFields::GongYe, &Row::GongYe},       {&CityFields::ShangYe, &Row::ShangYe},
        {&CityFields::ChengFang, &Row::ChengFang}, {&CityFields::ZhiAn, &Row::ZhiAn},
        {&CityFields::MinSheng, &Row::MinSheng},   {&CityFields::ShengYu, &Row::ShengYu},
        {&CityFields::People, &Row::People}};
    for (auto& [value, factor] : factors) {
        const double f = row.*factor;
        city.*value = product(city.*value, f >= 1 ? f : std::min(0.99, f + relief));
    }
}

void City::updateEvent(CityEventId event) {
    auto* row = story().getCityEvent(event);
    if (!row) return;
    const int before = People;
    change(*this, *row);
    if (event == state::Harvest) bringIn(*this, *row);
    EventID = event;

    World* world = GlobalConstant::world;
    if (auto* disaster = world ? disasterOf(event) : nullptr) {
        std::string text = disaster->text;
        if (isOfPlayer() && People < before) // the dead are named first
            text.insert(text.find("，"), "，人口-" + std::to_string(before - People) + "人");
        announceOf({disaster->report}, *this, text);
        if (event != state::Harvest)
            for (int CityFields::*value : {&CityFields::ZongJiao, &CityFields::KaiHua, &CityFields::YiXue})
                this->*value += 5 + cut(5 * randomReal());
        teachChild(*this, disaster->lessons);
    }
    dealData();
}

void City::recoverFromAttackStatus() {
    if (EventID == state::Normal) return;
    EventID = state::Normal;
    dealData();
}
void City::setEvent(CityEventId event) {
    if (Events.add(event)) dealData();
}
void City::removeEvent(CityEventId event) {
    if (Events.remove(event)) dealData();
}
