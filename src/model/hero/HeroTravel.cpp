#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "data/Lookup.h"
#include "data/codes/People.h"
#include "model/hero/Journeys.h"
#include <algorithm>

static constexpr int LEAST_DAYS = 9; ///< nobody is back before the next round

int Hero::getMoveDays(const City* target, const City* from) const {
    if (!target || !from) return LEAST_DAYS;
    int days =
        cut(std::ceil(getDays4Distance(target->nX, from->nX, target->nY, from->nY) * (1 - Control * 0.004)));
    if (ShenSu > 0) days = (days + 1) / 2;
    return std::max(LEAST_DAYS, days);
}

bool Hero::moveCity(CityId target) {
    City *to = getCity(target), *from = getPosition();
    return to && moveCity2(target, from ? getMoveDays(to, from) : 0);
}
/// Nothing in the game calls it.
bool Hero::moveCityByPosition(CityId target, int x, int y) {
    City* to = getCity(target);
    return to && moveCity2(target, getDays4Distance(x, to->nX, y, to->nY));
}
bool Hero::moveCity2(CityId target, int days) {
    if (!target) return false;
    Position.clear();
    dealData();
    addMoveAction(target, days);
    return true;
}

void Hero::addMoveAction(CityId target, int days) {
    clearAction();
    file(Journey{HeroID, target}, days);
}
void Hero::deleteMoveAction() { endAll<Journey>(HeroID), endAll<TakingOffice>(HeroID); }
void Hero::clearAction() { deleteMoveAction(); }

void Hero::updateSimplePeoplePosition(const std::vector<City*>& cities) {
    if (HealthyID != health::Adult || IdentityID != identity::Free || story().isInArmy(HeroID) ||
        story().isLeaving(HeroID) || ExtraContent.retired || // he stays in the land that he has ruled
        GlobalConstant::isTrainingMode)                      // there he waits to be hired
        return;
    City* next = nullptr;
    if (City* here = getPosition()) {
        if (auto near = randomOf(here->NearCity)) next = getCity(*near);
    } else if (auto city = randomOf(cities)) next = *city;
    if (!next) return;
    Position = next->CityID;
    dealData();
}
