/*
 * Turns the rows of the story's station list into small cities beside their hosts. A station
 * starts as a full copy of its host, then gets its own identity, fixed starting values and random
 * shares of some host values. Its neighbours and speciality are worked out once the story holds
 * it. Rows without a host, or whose station already exists, are passed over, so a repeated call
 * doubles nothing.
 */
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/codes/Places.h"
#include "data/rules/RulesCity.h"
#include "model/world/WorldState.h"
#include <cmath>

static City stationOf(const CityStationRow& row, City& host) {
    City station = host; // what isn't named below it has from its host
    station.CityID = row.ID;
    station.Name = row.Name;
    station.nX = host.nX + row.nX;
    station.nY = host.nY + row.nY;
    station.LookID = look::PostStation;
    station.LevelID = level::One;
    station.InfluenceID.clear(), station.LeaderID.clear();
    station.People = station.NormalSoldier = station.HurtSoldier = station.ArmyCount = 0;
    station.Tax = 10;
    station.Area = 300000 + cut(randomReal() * 700000);
    station.ArmyStyle = IdList<ArmyStyleKind>("S1");
    station.BoatStyle = IdList<BoatKind>("B1");
    station.TechnologyID = IdList<TechnologyKind>("T1,T19");
    // The draw is made anew for each field: a host value of 100 and a draw of 0.5 give the factor
    // 0.5, and so 50.
    for (auto value :
         {&City::NongGeng, &City::XuMu, &City::GongYi, &City::JunShi, &City::WuQi, &City::YiShu,
          &City::JianZhu, &City::XueShu, &City::ZongJiao, &City::KaiHua, &City::HangHai, &City::YiXue})
        station.*value = cut(std::ceil(host.*value * (0.3 + randomReal() * 0.4)));
    station.MinZhong = station.NongYe = station.GongYe = station.ShangYe = station.ChengFang = station.ZhiAn =
        station.MinSheng = 80;
    station.ShengYu = 101;
    station.FoodPrice = host.getFoodPrice();
    station.EventID = state::Normal;
    station.isAutoBusiness = station.isRecruitSoldier = station.isModifyTax = 0;
    station.isAutoNormalSoldier = 1;
    station.Introduction.clear(), station.DefaultSpecialArmyIcon.clear();
    // These came with the copy and belong to the host; `setNearCity` works from the station's own
    // position later.
    station.NearCity.clear();
    station.ExtraContent = {}, station.Store = {};
    return station;
}

void World::foundStations() {
    StoryInfo& story = state->story;
    // Battles are fought on small maps without roads, and the realm's relay stations come with the first
    // empire.
    if (story.config().ID.find('S') != std::string::npos || terrain.columns * terrain.rows <= 100 ||
        story.nGameYear <= -210)
        return;
    for (auto* row : story.getCityStationList()) {
        City* host = story.getCity(row->CityID);
        if (!host || story.getCity(row->ID)) continue;
        // What follows must go through the returned pointer, as the temporary copy is gone after
        // this line.
        City* station = story.addCity(stationOf(*row, *host));
        station->setNearCity(station->nX, station->nY, 1000);
        station->setNewCityToNearCity();
        station->setNewCitySpeciality();
    }
}
