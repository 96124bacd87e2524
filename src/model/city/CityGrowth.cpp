#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Member.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Powers.h"
#include "data/rules/Rules.h"
#include "model/influence/Announce.h"
#include "model/city/City.h"
#include "model/city/Season.h"
#include "model/hero/Hero.h"
#include "model/hero/Affinity.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"
#include <utility>

/// How people multiply, become recruits, and learn: technologies, and the troops and boats that come with
/// them.

int City::getPeopleLimit2AI() const {
    static constexpr int limits[] = {100000, 100000, 200000, 300000, 400000, 500000, 600000, 800000, 1000000};
    return limits[getValue2Level()];
}

double City::getCityAddPeople() const {
    Influence* power = getInfluence();
    double officers = double(getCityOffical().size());
    if (power && isOfPlayer()) {
        if (People <= 0 || Area <= 0) return 0;
        double grow = Influence::getFarmlandValue(power->getFarmlandSystem()).grow;
        double soil = std::min(1.0, ExtraContent.earth);
        if (soil > 0) grow /= soil;
        double food = getCityPerFoodWithoutTax() * (grow - Tax / 100.0) / People;
        double comfort = (YiXue + MinSheng + MinZhong + ZhiAn + ShengYu + ZongJiao / 2.0 + KaiHua / 2.0 +
                          ShangYe / 2.0 + GongYe / 2.0 + getMathSQRT(0.1 * getBoom() + 0.1 * Area)) /
                         (6000 - getMathSQRT(power->Famous));
        Hero* governor = Leader();
        double care = governor ? governor->getHeroTotal() / 1000.0 : 0;
        double price = std::max(1, power->FoodPrice) * 0.02;
        double born = std::floor(
            (food + comfort + care + getMathSQRT(0.01 * officers) + price - 1 - double(People) / Area) / 100 *
                People +
            0.5);
        return std::min(born, double(cut(0.1 * People)));
    }
    if (People <= 0 || (power && power->Famous <= 0)) return 0;
    double envy = 0; // a famous player draws people into the realm's cities
    if (power)
        if (Influence* player = ::getInfluence(GlobalConstant::InfluenceID))
            envy = getMathSQRT(double(player->Famous) / power->Famous) * 0.01;
    double development = 0;
    for (auto& d : DEVELOPMENT) development += this->*d.value;
    double born = std::floor(People * (0.0001 * officers + 0.000001 * development + envy) +
                             1000 * getMathSQRT(double(Area) / People) + 0.5);
    return std::min({born, double(getPeopleLimit2AI()), std::max(0.0, double(Area) - People)});
}

/// What the season does to the player's people, for the report.
static void count(const City& place, const char* change, int people) {
    if (place.isOfPlayer() && GlobalConstant::world)
        GlobalConstant::world->addUseInfo("season_people", change, people);
}

static bool canGrow(const City& place) {
    if (!place.isMatchCityLook(PlaceKind::SettledPlace)) return false;
    const int people = place.People, renown = place.ShengYu, level = place.getValue2Level();
    if (people > (renown <= 120 ? 300000 : 1200000 * (1 + renown / 1000.0))) return false;
    if (settings().PeopleLimit <= 0) return true;
    return people <
           (place.isMatchCityLook(PlaceKind::AnyCity) ? 100000 : 30000) * level; // what fits its size
}
int bornIn(const City& place) { return canGrow(place) ? cut(place.getCityAddPeople()) : 0; }
int calledUpFrom(const City& place) {
    if (place.isAutoNormalSoldier <= 0 || !place.isMatchCityLook(PlaceKind::SettledPlace) ||
        !place.InfluenceID || place.People < 30000)
        return 0;
    int recruits = std::min(place.People, place.getCityPerSoldier());
    if (settings().PeopleLimit > 0)
        recruits = std::min(cutDown(0.2 * place.People) - place.NormalSoldier - place.ArmyCount, recruits);
    if (place.isOfPlayer()) recruits = std::min(recruits, City::MAX_NORMALSOLDIER - place.NormalSoldier);
    return std::max(0, recruits);
}
int growthOf(const City& place) {
    City left = place;
    const int men = calledUpFrom(place); // they go first, and no longer till the fields
    left.People -= men, left.NormalSoldier = sum(left.NormalSoldier, men);
    left.People += bornIn(left);
    auto movers = [](const City& from) { return newHomeOf(from) ? 0.15 * landless(from) : 0; };
    double change = left.People - place.People - movers(left);
    for (const City* near : place.getNearCity2Influence(place.InfluenceID))
        if (const City* home = newHomeOf(*near); home && home->CityID == place.CityID)
            change += SETTLING * movers(*near);
    return cut(change);
}

void City::updatePeople() {
    if (!canGrow(*this)) return;
    int born = bornIn(*this);
    People = sum(People, born);
    dealData();
    count(*this, "born", born);
    Influence* power = getInfluence();
    if (!power) return;
    PowerEventId system = power->getFarmlandSystem();
    double third = std::floor(born / 3.0 + 0.5);
    bool tenants =
        system == farmland::TaxByHead || (system == farmland::EqualField && 3.0 * born <= getOfficalField());
    bool free = system == farmland::TaxByLand || system == farmland::EqualField;
    Extra kind = tenants ? household_farm : household;
    double founded = tenants || free ? third : std::floor(born * 0.25 + 0.5);
    // Recruits and settlers leave no word of their households, and after decades there would be more than
    // people.
    addExtraContent(kind, std::min(getExtraContent(kind) + founded, std::floor(People / 3.0)));
}

void City::updateNormalSoldier() {
    const int recruits = calledUpFrom(*this);
    if (recruits <= 0) return;
    if (isOfPlayer()) NormalSoldier = sum(NormalSoldier, recruits), People -= recruits;
    else {
        // Beyond what the place can hold together the men run off.
        Influence* power = getInfluence();
        Hero* governor = Leader();
        double skill = governor ? governor->getHeroTotal() : 0;
        double strength = 0.1 * People + (power ? 100.0 * power->Famous : 0) + 0.05 * Area + skill * skill +
                          100.0 * MinZhong + 50.0 * ChengFang;
        if (strength >= ArmyCount) ArmyCount = sum(ArmyCount, recruits);
        People -= recruits; // who are left feed fewer: the others run off, but for the player's own
        if (isOfOurHouse()) takeSoldiers(std::exchange(ArmyCount, 0));
    }
    dealData();
    count(*this, "called", recruits);
}

/// Nothing in the game calls it.
void City::updateHurtSoldier2Army() {
    int healed = std::clamp(10 * YiXue + 3 * MinSheng, 0, std::max(0, HurtSoldier));
    HurtSoldier -= healed;
    ArmyCount = sum(ArmyCount, healed);
}

void City::updateLeaderCredit() {
    int level = getValue2Level();
    if (level == 0 || level == 8) return;
    if (Hero* governor = Leader()) governor->setCredit(cut(People / 30000.0 * level / 10));
}

void City::setFriendlyMatchLeader() {
    Hero* governor = Leader();
    if (!governor) return;
    for (Hero* officer : getCityOffical()) {
        if (officer != governor) approach(*officer, *governor, 1);
    }
}

bool City::addTechnology(TechnologyId id, int bonusPercent) {
    auto* technology = story().getCityTechnology(id);
    if (!technology || !TechnologyID.add(id)) return false;
    using Row = CityTechnologyRow;
    static constexpr std::pair<int CityFields::*, int Row::*> gains[] = {
        {&CityFields::NongGeng, &Row::NongGeng_City}, {&CityFields::XuMu, &Row::XuMu_City},
        {&CityFields::GongYi, &Row::GongYi_City},     {&CityFields::JunShi, &Row::JunShi_City},
        {&CityFields::WuQi, &Row::WuQi_City},         {&CityFields::YiShu, &Row::YiShu_City},
        {&CityFields::JianZhu, &Row::JianZhu_City},   {&CityFields::XueShu, &Row::XueShu_City},
        {&CityFields::ZongJiao, &Row::ZongJiao_City}, {&CityFields::KaiHua, &Row::KaiHua_City},
        {&CityFields::HangHai, &Row::HangHai_City},   {&CityFields::YiXue, &Row::YiXue_City}};
    for (auto& [value, gain] : gains)
        this->*value = sum(this->*value, cut(technology->*gain * (100.0 + bonusPercent) / 100));
    dealData();

    struct Unlock {
        const char *technology, *troops, *boat;
    };
    static constexpr Unlock unlocks[] = {
        {"T14", "S4", ""}, {"T37", "S2", ""},  {"T38", "S6", ""}, {"T39", "S3", ""},  {"T41", "S7", ""},
        {"T42", "S9", ""}, {"T43", "S12", ""}, {"T43", "S5", ""}, {"T44", "S10", ""}, {"T44", "S11", ""},
        {"T45", "S8", ""}, {"T91", "", "B2"},  {"T92", "", "B3"}, {"T93", "", "B4"},  {"T94", "", "B5"}};
    for (auto& unlock : unlocks)
        if (id == unlock.technology)
            addArmyStyle(ArmyStyleId(unlock.troops)), addBoatStyle(BoatId(unlock.boat));
    return true;
}

void City::getNongGengZhiTao(bool skip) {
    if (skip || !isOfPlayer() || !isMatchCityLook(PlaceKind::SettledPlace)) return;
    static const TechnologyId farming("T1"), pottery("T19");
    if (TechnologyID.has(farming) && TechnologyID.has(pottery)) return;
    for (Hero* h : getCityOffical()) {
        if (h->Intelligence <= 100 || h->Knowledge <= 100 || h->TianJi <= 0 || h->ShenGong <= 0 ||
            h->ShenNong <= 0 || h->TanSuo <= 0 || h->Credit <= 10000)
            continue;
        TechnologyID.add(farming), TechnologyID.add(pottery);
        dealData();
        notify(notice::Pottery, "经过" + h->getFullName() + "教导，" + Name + "的人们学会了农耕和制陶。");
        return;
    }
}

void City::addBoatStyle(BoatId boat) {
    if (BoatStyle.add(boat)) dealData();
}
void City::addArmyStyle(ArmyStyleId style) {
    if (!ArmyStyle.empty() && style == SpecialArmy) return;
    if (ArmyStyle.add(style)) dealData();
}
void City::addNewArmyStyle2AI() {
    if (isOfComputer()) addArmyStyle(ArmyStyleId("S" + std::to_string(clamped(13 * randomReal(), 1, 12))));
}
bool City::isHaveArmyStyle(ArmyStyleId style) const {
    return style && (ArmyStyle.has(style) || style == SpecialArmy);
}
/// Nothing in the game calls it.
std::string City::getSpecialArmyName() const {
    auto* row = story().getArmyStyle(SpecialArmy);
    return row ? row->Style : "";
}
