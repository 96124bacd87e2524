#include "model/works/WorkEnds.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "model/action/Action.h"
#include "model/city/City.h"
#include "model/influence/Announce.h"
#include "model/works/GreatWorks.h"

void strengthenPasses(const GreatWork& wall, InfluenceId) {
    for (auto& [id, building] : wall.passes) {
        City* pass = getCity(CityId(id));
        if (!pass) continue;
        pass->BuildingID = BuildingId("B" + std::to_string(building + 10));
        if (wall.kind != "R22") pass->SpecialArmy = ArmyStyleId("S18");
        for (auto craft : {&City::YiShu, &City::JianZhu, &City::GongYi, &City::JunShi, &City::WuQi})
            pass->*craft += product(pass->*craft, 0.1 + 0.1 * randomReal());
        pass->dealData();
    }
}

/// Where the canal meets the sea, whoever lives there.
void openHarbourOfCanal(const GreatWork&, InfluenceId) {
    City *harbour = getCity(CityId("C291")), *city = getCity(CityId("C5"));
    if (!harbour) return;
    harbour->Name = "嘉兴港";
    if (!harbour->isMatchCityLook(PlaceKind::AnyCity))
        harbour->LookID = look::PaintedPort; // a city stays one
    harbour->People = std::max(harbour->People, 250000);
    for (int i = 0; city && i < 12; ++i) {
        auto craft = City::DEVELOPMENT[i].value;
        harbour->*craft = std::max(harbour->*craft, product(city->*craft, 0.95 - 0.05 * randomReal()));
    }
    harbour->dealData();
    for (auto goods : {"玉器", "丝绸", "漆器", "铜器"}) harbour->setNewSpeciality2City(goods);
}

/// A flood that is still there ends with the works.
void endFloods(const GreatWork& dykes, InfluenceId) {
    for (Action* flood : story().getActionByStyle(ActionStyleId(dykes.kind == "R65" ? "R64" : "R66")))
        story().deleteAction(flood->ActionID);
}

bool isBehindDykes(const City& place) {
    for (const char* river : {"R65", "R67"}) {
        const GreatWork& dykes = *greatWork(ActionStyleId(river));
        const City* site = getCity(siteOf(dykes));
        if (site && site->isEvent(CityEventId(dykes.done.text())) &&
            IdList<CityKind>(dykes.places).has(place.CityID))
            return true;
    }
    return false;
}

void welcomeMonk(const GreatWork&, InfluenceId id) {
    Influence* power = getInfluence(id);
    if (!power) return;
    for (City* place : power->getCityList()) {
        place->ZongJiao += 30 + cut(70 * randomReal());
        place->XueShu += 10 + cut(40 * randomReal());
        place->dealData();
    }
    for (CultureId faithful : {culture::Japan, culture::SouthSeas})
        for (Influence* other : story().getInfluenceList_Culture(faithful))
            if (other != power) other->setAttached(*power);
    notify(notice::MonkReturns,
           "高僧玄奘回国，共带回佛舍利150粒、佛像7尊、经论657部。提高了中土的宗教与学术文明，"
           "日本和南洋诸国为求佛法，纷纷归附。");
}
