#include "core/Distance.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "model/works/WorkActions.h"
#include "data/StoryInfo.h"
#include "data/rules/Rules.h"
#include "model/action/Action.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"

/// The labour that great works call for, and what it does to a place.

int City::getPeople2BuildingEvent() const {
    return cut(10 * ExtraContent.household_big + 0.2 * getCityFarmer() + 0.1 * ExtraContent.household_farm);
}
int City::getMovePeople2BuildingEvent() const {
    if (!isOfPlayer()) return 0;
    double people = 0;
    for (Action* a : running<Labourers>(CityID)) people += contentOf<Labourers>(*a).people;
    return cut(people);
}

/// The works of the place's power that take labourers from it, each with the people it wants from one place.
static std::vector<std::pair<const PowerEventRow*, int>> worksOf(const City& city) {
    std::vector<std::pair<const PowerEventRow*, int>> works;
    if (Influence* power = city.getInfluence())
        for (PowerEventId code : power->Events)
            if (int people = City::getDataFarmer(code))
                if (auto* row = story().getInfluenceEventByID(code);
                    row && row->AchievementCity.has(city.CityID))
                    works.push_back({row, people / row->AchievementCity.size()});
    return works;
}
int City::getNowPeople2BuildingEvent() const {
    if (!getInfluence()) return 0;
    double people = 0;
    if (NongGeng > 0 && WuQi > 0)
        people = cut((ChengFang + MinSheng) * getMathSQRT(getValue2Level()) +
                     double(NongYe) / NongGeng * getMathSQRT(Area) + double(ArmyCount) / WuQi);
    for (auto& work : worksOf(*this)) people += work.second;
    return cut(people);
}
std::vector<std::string> City::getName2BuildingEvent() const {
    std::vector<std::string> names;
    for (auto& work : worksOf(*this)) names.push_back(work.first->Event);
    return names;
}
int City::getPeople2BuildingAction() const {
    int neighbours = 0;
    for (City* near : getNearCity()) neighbours += near->isMatchCityLook(PlaceKind::SmallPlace);
    return product(getPeople2BuildingEvent(), neighbours);
}

void City::setEffect2Building() {
    for (int CityFields::*value :
         {&CityFields::MinZhong, &CityFields::NongYe, &CityFields::GongYe, &CityFields::ShangYe,
          &CityFields::ChengFang, &CityFields::ZhiAn, &CityFields::MinSheng})
        this->*value = product(this->*value, 0.7 + 0.2 * randomReal());
    dealData();
}
