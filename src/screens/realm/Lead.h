#pragma once

class Army;
class City;
class Hero;
class Window;

/// Where a tap on a row of the realm's lists leads.

void showPlace(City& city); ///< the map goes there, and one of our own takes orders
void showArmy(Army& army);  ///< the map goes there, and one of our own takes orders
void showPerson(Hero& hero);
/// One overview takes the other's place.
void switchTo(Window& from, const char* overview);
