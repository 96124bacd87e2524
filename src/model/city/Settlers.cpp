#include "model/city/Settlers.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Places.h"
#include "data/rules/RulesCity.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/world/World.h"
#include <cmath>

/// What a place knows and its people carry along when they move.
static constexpr int City::*crafts[] = {&City::NongGeng, &City::XuMu,   &City::GongYi,  &City::JunShi,
                                        &City::WuQi,     &City::YiShu,  &City::JianZhu, &City::XueShu,
                                        &City::ZongJiao, &City::KaiHua, &City::HangHai, &City::YiXue};

/// They join whoever lives there by then.
void Migration::onLastDay() {
    City *home = getCity(from), *place = getCity(to);
    if (!place)
        return announce(news::PlaceRises, "移民的去处已不复存在，" + std::to_string(people) + "人流散。");
    place->People = sum(place->People, std::max(0, people));
    for (auto craft : crafts)
        if (home && home->*craft > place->*craft) place->*craft += cut(people / 10000.0 * randomReal());
    place->dealData();
    if (!place->isOfOurHouse())
        announce(news::PlaceRises,
                 place->Name + "已不归我方管辖，" + std::to_string(people) + "名移民仍在那里落户。",
                 GlobalConstant::InfluenceID, to);
}

/// How a place that settlers found begins, by what it is to become.
struct NewPlace {
    LookId look;
    int leastArea, areaRange;
    const char* troops;
    const char* skill;
    const char* building;
    int autoBusiness;
    struct Raised {
        int City::*craft;
        int least, range;
    } raised[4];
    int others = 0; ///< the crafts not named begin here
};
static constexpr int range99 = 100;
static const NewPlace newPlaces[] = {
    {look::SiegeSchool, 50000, 50000, "S1,S9,S10,S11", "S9", "B107", 0, {{&City::WuQi, 900, 99}}},
    {look::TroopSchool, 50000, 50000, "S1", "S8", "B108", 0, {{&City::JunShi, 900, 99}}},
    {look::MilitaryFarm,
     180000,
     170000,
     "S1",
     "S5",
     "B109",
     1,
     {{&City::NongGeng, 600, 200},
      {&City::XuMu, 400, 200},
      {&City::JunShi, 200, 200},
      {&City::YiXue, 100, 200}}},
    {look::RecruitingTown,
     50000,
     50000,
     "S1,S6,S7",
     "S9",
     "B110",
     1,
     {{&City::JunShi, 800, 199},
      {&City::WuQi, 800, 199},
      {&City::JianZhu, 800, 100},
      {&City::YiXue, 100, 200}}},
    {look::Pastures,
     180000,
     120000,
     "S1",
     "S4",
     "B111",
     1,
     {{&City::NongGeng, 600, 200},
      {&City::XuMu, 400, 200},
      {&City::ZongJiao, 200, 200},
      {&City::YiXue, 100, 200}}},
    {look::WeavingMill,
     50000,
     50000,
     "S1",
     "S4",
     "B112",
     1,
     {{&City::GongYi, 600, 200}, {&City::YiShu, 500, 200}}},
    {look::Academy,
     50000,
     50000,
     "S1",
     "S4",
     "B113",
     1,
     {{&City::YiShu, 800, 199}, {&City::XueShu, 800, 199}, {&City::KaiHua, 800, 100}},
     200},
    {look::AncestralTemple,
     1000,
     1,
     "S1",
     "S4",
     "B114",
     1,
     {{&City::JianZhu, 500, 200}, {&City::ZongJiao, 600, 200}}},
    {look::Kiln, 50000, 50000, "S1", "S4", "B115", 1, {{&City::GongYi, 600, 200}, {&City::YiShu, 500, 200}}},
    {look::AltarOfHeaven,
     1000,
     1,
     "S1",
     "S4",
     "B116",
     0,
     {{&City::JianZhu, 800, 199}, {&City::ZongJiao, 800, 199}}},
    {look::Pottery,
     50000,
     50000,
     "S1",
     "S4",
     "B117",
     1,
     {{&City::GongYi, 600, 200}, {&City::YiShu, 500, 200}}},
    {look::NavalSchool, 50000, 50000, "S1,S6,S7", "S4", "B118", 0, {{&City::JunShi, 900, 99}}}};

static int within(int least, int range) { return least + cut(randomReal() * range); }

static void begin(City& place, const City& source) {
    for (auto& row : newPlaces)
        if (place.LookID == row.look) {
            for (auto craft : crafts)
                place.*craft = row.others ? within(row.others, 300) : within(0, range99);
            for (auto& r : row.raised)
                if (r.craft) place.*r.craft = within(r.least, r.range);
            place.Area = within(row.leastArea, row.areaRange);
            place.ArmyStyle = IdList<ArmyStyleKind>(row.troops);
            place.SpecialSkill = SkillId(row.skill);
            place.BuildingID = BuildingId(row.building);
            place.isAutoBusiness = row.autoBusiness;
            return;
        }
    for (auto craft : crafts) place.*craft = cut(std::ceil(source.*craft * (0.3 + 0.4 * randomReal())));
    place.Area = within(300000, 700000);
    place.ArmyStyle = IdList<ArmyStyleKind>("S1");
    place.SpecialArmy = source.SpecialArmy;
    place.SpecialSkill = source.SpecialSkill;
    place.Events = source.Events;
    place.BuildingID = source.BuildingID;
    place.DevelopmentID = source.DevelopmentID;
    place.TechnologyID = IdList<TechnologyKind>("T1,T19");
}

MapPoint cornerFor(LookId look, MapPoint site) {
    if (look == look::PostStation) return site;
    if (look == look::Port) return {site.x - 100, site.y - 44};
    if (look == look::Pass) return {site.x - 54, site.y - 35};
    return {site.x - 230, site.y - 93};
}

static void buildNewCity(Army& settlers, City& source, const std::string& name, AreaId area,
                         CityId neighbour) {
    City draft;
    draft.LookID = LookId(settlers.Business);
    draft.Name = name;
    bool station = draft.LookID == look::PostStation, port = draft.LookID == look::Port,
         pass = draft.LookID == look::Pass;
    if (station)
        if (auto* row = story().getCityStation(CityId(name))) draft.Name = row->Name, draft.CityID = row->ID;
    draft.InfluenceID = settlers.InfluenceID;
    draft.LevelID = level::One;
    draft.Tax = 10;
    draft.AreaID = area;
    draft.BoatStyle = IdList<BoatKind>("B1");
    begin(draft, source);
    draft.MinZhong = draft.NongYe = draft.GongYe = draft.ShangYe = draft.ChengFang = draft.ZhiAn =
        draft.MinSheng = 80;
    draft.ShengYu = 101;
    draft.NearCity.add(neighbour);
    if (port) draft.BuildingID = BuildingId("B4");
    if (pass) draft.BuildingID = BuildingId("B5");
    const MapPoint corner = cornerFor(draft.LookID, {settlers.ArmyX, settlers.ArmyY});
    draft.nX = corner.x, draft.nY = corner.y;
    draft.FoodPrice = source.getFoodPrice();
    draft.EventID = state::Normal;
    draft.isAutoNormalSoldier = 1;
    draft.CultureID = source.CultureID;
    City* place = draft.addCity();
    if (!place) return;
    World* world = GlobalConstant::world;
    if (port && world)
        world->changeMapMatrix(world->terrain.rowOf(settlers.ArmyY) * world->terrain.columns +
                                   world->terrain.columnOf(settlers.ArmyX),
                               '0');
    if (!place->isMatchCityLook(PlaceKind::Facility) && !pass && !port && !station) {
        place->LeaderID = settlers.LeaderID;
        place->dealData();
    }
    const Hero* founder = settlers.Leader();
    settlers.setArmyInside(place->CityID); // its first people
    place->setNearCity(place->nX, place->nY, 1000);
    place->setNewCityToNearCity();
    place->setNewCitySpeciality();
    if (!world || !place->isOfPlayer()) return;
    const std::string news = "已经建成" + (founder ? "，" + founder->getFullName() + "留在当地" : "") +
                             "。那里还没有守军，请及早输送兵力。";
    announceOf(news::PlaceRises, *place, news);
    world->addInformationItem(inYellow(place->Name) + news, MapPoint{place->nX, place->nY},
                              place->InfluenceID);
}

void Founding::onLastDay() {
    Army* army = getArmy(settlers);
    City* source = army && !army->isRetreat ? getCity(army->FromCity) : nullptr; // who flees builds nothing
    if (source && neighbour) buildNewCity(*army, *source, name, area, neighbour);
}

template <> const bool runs<Migration> = enterKind<Migration>();
template <> const bool runs<Founding> = enterKind<Founding>();
