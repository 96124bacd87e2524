#include "core/Distance.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "data/rules/Rules.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/goods/Speciality.h"
#include "model/influence/Influence.h"

/// Who and what is in a place.

Heroes City::getCityOffical() const { return story().getCityOffical(InfluenceID, CityID); }
Heroes City::getCityOfficalWithoutLeader() const {
    Influence* power = getInfluence();
    if (!power) return {};
    Heroes officers = getCityOffical();
    std::erase(officers, power->Leader());
    return officers;
}
Heroes City::getCityHero() const { return story().getCityHero(InfluenceID, CityID); }
Heroes City::getCityNoOffical() const { return story().getCityNoOffical(CityID); }
Heroes City::getCityChildren() const { return story().getCityChildrenByCity(CityID); }
Heroes City::getCityPrisoner() const { return story().getHeroByPrisonerFromCity(CityID); }
Heroes City::getArmyOtherHero() const {
    Heroes officers = story().getArmyOtherHero(InfluenceID, CityID);
    std::erase_if(officers, [this](const Hero* one) { // the ruler's consorts stay at court
        return one->HeroID == LeaderID || one->IdentityID == identity::Consort;
    });
    return officers;
}

static Heroes withSkill(Heroes officers, int HeroFields::*skill) {
    std::erase_if(officers, [&](Hero* h) { return h->*skill <= 0; });
    return officers;
}
Heroes City::getHerobyYiShu() const { return withSkill(getCityOffical(), &HeroFields::YiShu); }
Heroes City::getHerobyShenNong() const { return withSkill(getCityOffical(), &HeroFields::ShenNong); }

/// The last of the best.
template <class Value> static Hero* best(const Heroes& officers, Value value) {
    Hero* found = nullptr;
    for (Hero* h : officers)
        if (!found || value(*h) >= value(*found)) found = h;
    return found;
}
Hero* City::getOfficalByMostControl() const {
    return best(getArmyOtherHero(), [](Hero& h) { return h.Control; });
}
Hero* City::getOfficalByMostPower() const {
    return best(getArmyOtherHero(), [](Hero& h) { return h.Power; });
}
Hero* City::getOfficalByMostIntelligence() const {
    return best(getArmyOtherHero(), [](Hero& h) { return h.Intelligence; });
}
Hero* City::getOfficalByMostKnowledge() const {
    return best(getArmyOtherHero(), [](Hero& h) { return h.Knowledge; });
}
Hero* City::getOfficalByMostTotal(bool withLeader) const {
    Heroes officers = getCityOffical();
    if (!withLeader) std::erase(officers, Leader());
    return best(officers, [](Hero& h) { return h.getHeroTotal(); });
}
Hero* City::getMaxControlHero() const {
    Hero* found = nullptr;
    for (Hero* h : getCityHero())
        if (h->Control > (found ? found->Control : 0)) found = h;
    return found;
}
Hero* City::getCommander() const {
    Hero* governor = Leader();
    return governor ? governor : getMaxControlHero();
}
/// Nothing in the game calls it.
Hero* City::getHero2Mutiny() const {
    Hero* strongest = getOfficalByMostPower();
    Influence* power = getInfluence();
    if (!strongest || (power && strongest->HeroID == power->LeaderID)) return nullptr;
    return strongest->AmbitionID == ambition::Throne || strongest->QualityID == quality::Treacherous
               ? strongest
               : nullptr;
}

Armies City::getCityArmyList() const { return story().getCityArmyList(CityID); }
Armies City::getCityFightArmyList() const { return story().getCityFightArmyList(CityID); }
int City::getArmyCount() const {
    int men = ArmyCount;
    for (Army* army : getCityArmyList()) men = sum(men, army->getArmyCount());
    return men;
}

Specialities City::getCitySpeciality() const { return story().getCitySpecialityList(CityID, GongYe); }
Speciality* City::getCitySpecialityByName(const std::string& name) const {
    for (Speciality* goods : getCitySpeciality())
        if (goods->Name == name) return goods;
    return nullptr;
}
bool City::isHaveSpeciality(SpecialityId id) const {
    Speciality* goods = getSpeciality(id);
    return goods && goods->CityID == CityID && goods->Upgrade <= GongYe;
}
bool City::isHaveSpecialityByName(const std::string& name) const { return getCitySpecialityByName(name); }
void City::clearCitySpeciality() {
    for (Speciality* goods : getCitySpeciality()) goods->Count = 0, goods->dealData();
}
bool City::isFree2Speciality() const {
    Influence* power = getInfluence();
    return power && isMatchCityLook(PlaceKind::StateWork) && power->level() >= 1 && power->level() <= 6;
}

std::string City::getCityLookName() const {
    auto* look = story().getCityLook(LookID);
    return look ? look->Level : "";
}
std::string City::getCityIcon() const {
    auto* look = story().getCityLook(LookID);
    return look ? look->IconPath : "";
}
std::string City::getCityArea() const {
    auto* area = story().getCityArea(AreaID);
    return area ? area->Area : "";
}
int City::getCityRipe() const {
    auto* area = story().getCityArea(AreaID);
    return area && area->Ripe ? area->Ripe : 1;
}
std::string City::getCityDevelopmentName() const {
    static constexpr const char* names[] = {"发展经济", "改善民生", "加固城防", "全力备战", "均衡发展"};
    const std::string& plan = DevelopmentID.text();
    return plan.size() == 2 && plan[0] == 'D' && plan[1] >= '1' && plan[1] <= '5' ? names[plan[1] - '1'] : "";
}

/// Proud, well paid, old and clever men who are close to their ruler resist; a clever, renowned, trusted
/// adviser of a famous power with a kind ruler and a wise counsellor persuades.
double City::getAdvisePrisonerSuccessful(const Hero* person, const Hero* adviser) const {
    if (!person || !adviser) return 0;
    const Hero &p = *person, &a = *adviser;
    Influence *own = getInfluence(), *their = p.getInfluence();
    Hero *ruler = own ? own->Leader() : nullptr, *counsellor = own ? own->Counsellor() : nullptr,
         *theirRuler = their ? their->Leader() : nullptr;
    auto famousVisitor = [](const Hero& h) {
        City* place = h.getPosition();
        return place && place->EventID == state::FamousGuest;
    };
    auto apart = [](const Hero& one, const Hero& other) { return std::abs(one.Friendly - other.Friendly); };

    double resists = getMathSQRT(p.Honor / 6.0) + 10.0 * p.Income + 3.0 * p.getHeroAge() + p.Knowledge +
                     (famousVisitor(p) ? p.Intelligence / 2 : p.Intelligence);
    if (theirRuler) resists += 150 - apart(p, *theirRuler);
    if (p.Honor == 100) resists += 100;
    if (p.CultureID != a.CultureID) resists += 30;
    if (p.ExtraContent.retired) resists += 1000;
    resists += p.IdentityID == identity::Free       ? -100
               : p.IdentityID == identity::Official ? 150
               : p.IdentityID == identity::Captive  ? -200
                                                    : 0;
    resists += p.QualityID == quality::Loyal      ? 300
               : p.QualityID == quality::Fickle   ? -30
               : p.QualityID == quality::Cautious ? 50
               : p.QualityID == quality::Upright  ? 80
                                                  : 0;

    double persuades = (famousVisitor(a) ? 2 * a.Intelligence : a.Intelligence) + 100 - apart(p, a) +
                       50 * (0.8 + 0.4 * randomReal()) + getMathSQRT(a.Credit);
    persuades += 100 - (ruler ? apart(p, *ruler) : 0);
    if (own) persuades += cut(getMathSQRT(own->Famous * 10.0));
    if (ruler && ruler->RenDe > 0) persuades += 100;
    if (counsellor)
        persuades += std::ceil(counsellor->Intelligence / 2.0) + std::ceil(counsellor->Knowledge / 4.0);
    if (a.GongXin > 0) persuades += 50;
    if (a.ShuiKe > 0) persuades += 30;
    if (a.IdentityID == identity::Ruler) persuades += 50;
    if (a.Sex == "女") persuades += 50;
    return resists - persuades;
}
