#pragma once
#include "kit/Menu.h"

class City;

/// The menus of orders behind the buttons of a place. What can't be ordered now is off and says why.
std::vector<MenuEntry> governanceMenu(const City& city);  ///< 城市治理
std::vector<MenuEntry> personnelMenu(const City& city);   ///< 人事任命
std::vector<MenuEntry> tradeMenu(const City& city);       ///< 外交贸易
std::vector<MenuEntry> explorationMenu(const City& city); ///< 探索研习
std::vector<MenuEntry> buildingMenu(const City& city);    ///< 城外建筑
std::vector<MenuEntry> militaryMenu(const City& city);    ///< 军事战略
std::vector<MenuEntry> palaceMenu(const City& city);      ///< 宫廷内务
