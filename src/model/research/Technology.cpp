#include "model/research/Technology.h"
#include "data/rules/RulesCity.h"
#include "model/city/City.h"
#include <algorithm>

bool isTechnologyReady(const CityTechnologyRow& technology, const City* city) {
    auto& needed = technology.Condition;
    return city && !needed.empty() && std::all_of(needed.begin(), needed.end(), [&](TechnologyId id) {
               return city->TechnologyID.has(id);
           });
}
