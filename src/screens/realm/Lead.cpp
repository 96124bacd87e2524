#include "screens/realm/Lead.h"
#include "core/GlobalConstant.h"
#include "kit/Pickers.h"
#include "map/view/GameMap.h"
#include "model/army/Army.h"
#include "model/city/City.h"

void showPlace(City& city) {
    if (GameMap* map = GlobalConstant::myGameMap) map->centerOn(city.CityID);
    if (city.isOfPlayer() && !openPanelOf(city)) windows::open("CityDetailsWin", city.CityID);
}
void showArmy(Army& army) {
    if (GameMap* map = GlobalConstant::myGameMap) map->centerOn(army.ArmyID);
    if (army.isPlayer()) openPanelOf(army);
}
void showPerson(Hero& hero) { openHeroProfile({&hero}, hero); }
void switchTo(Window& from, const char* overview) {
    windows::openOverview(overview);
    from.close();
}
