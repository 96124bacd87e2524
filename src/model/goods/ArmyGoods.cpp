#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesArmy.h"
#include "model/army/Army.h"

/// Iron for swords, horses for riders: what an army needs of its power's stores.

static Army::Goods times(const Amounts& each, double count) {
    Army::Goods goods;
    for (auto& [name, amount] : each.goods) goods[name] += amount * count;
    return goods;
}
Army::Goods Army::addSpeciality(Goods a, const Goods& b) {
    for (auto& [name, amount] : b) a[name] += amount;
    return a;
}
Army::Goods Army::diffSpeciality(Goods a, const Goods& b) {
    for (auto& [name, amount] : b) a[name] -= amount;
    return a;
}

Army::Goods Army::getSpecialityCountByStyle(int slot) const {
    auto* row = story().getArmyStyle(ArmyStyle[slot]);
    return row ? times(row->Resource, ArmyCount[slot]) : Goods();
}
Army::Goods Army::getAllSpecialityCount() const {
    Goods need;
    for (int i = 0; i < 5; ++i) need = addSpeciality(std::move(need), getSpecialityCountByStyle(i));
    return need;
}
Army::Goods Army::getSpecialityCountByBoat() const {
    auto* row = story().getArmyBoat(BoatStyle);
    return row ? times(row->Resource, 1) : Goods();
}
Army::Goods Army::getArmySpecialityCount() const {
    return addSpeciality(getAllSpecialityCount(), getSpecialityCountByBoat());
}

/// Whole units count; what isn't needed need not be there.
static bool covers(const Army::Goods& stock, const Army::Goods& need) {
    for (auto& [name, amount] : need) {
        auto found = stock.find(name);
        if (amount > 0 && (found == stock.end() || cut(amount) > cut(found->second))) return false;
    }
    return true;
}
/// Nothing in the game calls it.
bool Army::checkArmyCondition(const Goods& stock) const { return covers(stock, getArmySpecialityCount()); }
/// Nothing in the game calls it.
bool Army::checkBoatCondition(const Goods& stock) const { return covers(stock, getSpecialityCountByBoat()); }
