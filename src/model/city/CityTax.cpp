#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Powers.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Granary.h"
#include "model/influence/Influence.h"
#include "model/world/AskAbove.h"
#include "model/world/World.h"

/// What a place yields: money by its trades, food by its fields, recruits by its temper. The player's places
/// live by the farm-land system that his court has chosen, all others by one formula over their people.

static constexpr double incomeOfLevel[] = {1, 1, 1.2, 1.5, 1.8, 2.1, 2.2, 2.5, 2.8};
static constexpr double foodOfLevel[] = {1, 1, 1.05, 1.08, 1.12, 1.15, 1.2, 1.3, 1.5};

double City::getCityPerWithoutTax() const {
    return std::floor((getCityBusinessMan() + getCityWorker()) * incomeOfLevel[getValue2Level()]);
}

double City::tradeDuty() const { return (2 * getCityBusinessMan() + getCityWorker()) / 100; }
double City::getCityPerTax() const {
    return std::floor(overseenTax(*this, getCityPerWithoutTax() * Tax / 100 + tradeDuty()) + 0.5);
}
double City::getCityPerTaxForPeople() const {
    return std::floor(getCityPerWithoutTax() * (1 - Tax / 100.0) + 0.5);
}
double City::getCityPerWithoutTaxAvg() const {
    double income = getCityPerWithoutTax();
    return People == 0 ? income : std::ceil(income * 100 / People);
}

double City::getBusinessValue() const {
    double trade = 0;
    for (City* near : getNearCity())
        trade += std::floor(getMathSQRT(near->People) + getMathSQRT(near->getBoom()));
    double share = isMatchCityLook(PlaceKind::Pass) ? 30.0 / 1000 : 1.0 / 10000;
    return std::ceil(getCityPerTax() + trade * getMathSQRT(People) * share);
}

int City::getFoodPrice() {
    Influence* power = getInfluence();
    if (!power) return 1;
    return FoodPrice = std::max(1, power->FoodPrice);
}
double City::getLevelValue2Food() const { return foodOfLevel[getValue2Level()]; }
double City::useFoodPerTurn() const { return (double(ArmyCount) + HurtSoldier) * dailyRation; }

/// How much land a household of the player's places can work under the system: a factor of the harvest.
static double landShare(const City& city, PowerEventId system, double usable) {
    double hired = city.getExtraContent(City::hire_fields), own = city.getExtraContent(City::private_fields);
    double households = city.getExtraContent(City::household);
    if (system == farmland::TaxByLand || system == farmland::TaxByHead)
        return getMathSQRT((own + hired) / city.People);
    if (system == farmland::EqualField)
        return getMathSQRT(std::min(usable, own + 3 * households + hired) / city.People);
    if (system == farmland::Household)
        return getMathSQRT(std::min(usable, 5 * households + hired) / city.People);
    return getMathSQRT((double(city.Area) - city.NormalSoldier) / (city.People + 1.0));
}

static double harvestOfPlayer(const City& c, PowerEventId system) {
    if (c.People <= 0) return 0;
    int ripe = c.getCityRipe();
    double root = getMathSQRT(c.People);
    double households =
        c.getExtraContent(City::household) +
        std::floor(
            (c.isMatchCityLook(PlaceKind::TaxedFoodPlace) ? root * c.Tax : root * (100 - c.Tax) * 0.1) + 0.5);
    double governor = 0;
    if (Hero* leader = c.Leader())
        governor = std::max(0, leader->getHeroTotal() + (leader->ShenNong > 0 ? 100 : 0) +
                                   (leader->TianJi > 0 ? 50 : 0) - (leader->FenLiang > 0 ? 30 : 0));
    double usable = std::min(std::max(1.0, double(c.Area) - c.NormalSoldier), c.People * 20.0);
    double skill = governor + 0.5 * c.NongGeng + 0.5 * c.XuMu + c.NongYe + 0.2 * c.XueShu + 0.1 * c.ZongJiao +
                   0.3 * c.MinZhong + getMathSQRT(usable + c.People + c.getBoom());
    double initiative = Influence::getFarmlandValue(system).initiative;
    double base = (0.4 * c.getCityFarmer() + households) * initiative * c.getExtraContent(City::earth) *
                  skill * 0.001 * (1 - (ripe - 1) * 0.2);
    return std::max(0.0, std::ceil(base * landShare(c, system, usable) * c.getLevelValue2Food()));
}

double City::getCityPerFoodWithoutTax() const {
    Influence* power = getInfluence();
    if (power && isOfPlayer()) return harvestOfPlayer(*this, power->getFarmlandSystem());
    double fields = double(Area) - NormalSoldier;
    double people =
        std::max(std::min(double(People), 500000.0 + Area) - 3 * std::min(200000.0, getBoom()), 10000.0);
    double hungry = std::max(0.0, 2 * (People - fields)); // what those without land eat up
    double workers = people * (0.5 + 0.0003 * KaiHua + 0.0002 * MinSheng + 0.0001 * YiXue + 0.0001 * GongYi) +
                     0.25 * NormalSoldier;
    double skill = 2 * NongYe + getMathSQRT(fields) + 0.5 * ZhiAn + 0.5 * NongGeng + 0.5 * XuMu +
                   0.2 * ZongJiao + 0.1 * XueShu + 0.05 * GongYe + 0.05 * MinZhong;
    return std::max(0.0, std::floor(workers * skill * 0.0008 * getLevelValue2Food() + 0.5) - hungry);
}

double City::getCityPerFood() const {
    Influence* power = getInfluence();
    return getCityPerFood(power ? power->getFarmlandSystem() : PowerEventId());
}
double City::getCityPerFood(PowerEventId system) const {
    const bool ofPlayer = getInfluence() && isOfPlayer();
    const double harvest = ofPlayer ? harvestOfPlayer(*this, system) : getCityPerFoodWithoutTax();
    if (!ofPlayer || isMatchCityLook(PlaceKind::StateWork)) return std::floor(harvest * Tax / 100 + 0.5);
    static const TechnologyId militaryFarms("T9");
    double soldiers = isHaveTechnologyByName(militaryFarms) ? NormalSoldier * (1 - 0.15 * getCityRipe()) : 0;
    double own = getExtraContent(private_fields), levy = 0;
    if (system == farmland::TaxByLand || system == farmland::EqualField) levy = 0.2 * own;
    else if (system == farmland::Household) {
        double households = getExtraContent(household);
        double allotted = std::min(double(Area), 5 * households + getExtraContent(hire_fields));
        if (allotted <= 0) return 0;
        levy = harvest * 2.5 * households / allotted;
    } else if (system != farmland::TaxByHead) {
        if (Area <= 0) return 0;
        levy = harvest * (1 - own / Area) * 0.0919;
    }
    return std::max(0.0, std::ceil(levy + soldiers));
}
double City::getCityPerFoodForPeople() const {
    return std::max(0.0, getCityPerFoodWithoutTax() - getCityPerFood());
}
double City::getCityPerFoodWithoutTaxAvg() const {
    double harvest = getCityPerFoodWithoutTax();
    return People == 0 ? harvest : std::ceil(harvest * 100 / People);
}
double City::getFoodProduce() {
    return std::floor(getCityPerFoodWithoutTax() * (1 - Tax / 100.0) / getFoodPrice());
}

int City::getCityPerSoldier() const {
    if (NormalSoldier >= People) return 0;
    double free = 1 - double(NormalSoldier) / People;
    int recruits = cut(std::ceil(People * (0.00002 * MinZhong + 0.00003 * JunShi + 0.00001 * ZongJiao) *
                                 free * free * free * free * free));
    return isOfComputer() && getInfluence() ? cut(recruits * 1.5) : recruits;
}

void City::refreshMoney() {
    Influence* power = getInfluence();
    if (!power) return;
    double income = isMatchCityLook(PlaceKind::PortOrPass) ? getBusinessValue() : getCityPerTax();
    income = std::min(income, double(Influence::MAX_MONEY - power->Money));
    if (income <= 0) return;
    power->setMoney(income);
    if (isOfPlayer() && GlobalConstant::world) GlobalConstant::world->addUseMoney("tax", income);
}
void City::refreshFood() {
    Influence* power = getInfluence();
    if (!power) return;
    double levy = std::min(getCityPerFood(), double(Influence::MAX_FOOD - power->Food));
    if (levy <= 0) return;
    power->setFood(levy);
    if (isOfPlayer() && GlobalConstant::world) GlobalConstant::world->addUseFood("tax", levy);
}
