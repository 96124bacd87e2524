#pragma once
#include "core/Id.h"
#include "model/army/Army.h"
#include <map>
#include <string>

class City;

/// What something costs: goods come from the power's stores, and what is missing there is bought.
struct Supplies {
    double money = 0;
    std::map<std::string, int> used, bought;
};
Supplies suppliesFor(const Army::Goods& need, InfluenceId power, double money);
void pay(City& place, const Supplies& cost, const char* ledger);
