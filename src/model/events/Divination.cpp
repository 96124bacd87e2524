#include "core/GlobalConstant.h"
#include "core/Member.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "model/action/Timed.h"
#include "data/StoryInfo.h"
#include "data/Which.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "data/rules/RulesCity.h"
#include "data/rules/RulesHero.h"
#include "model/influence/Dealings.h"
#include "model/events/Events.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Kin.h"
#include "model/influence/Shelter.h"
#include "model/research/TechnologyEffects.h"
#include "model/world/World.h"
#include "model/world/AskAbove.h"
#include <algorithm>

/// At the start of a year the stars foretell what will strike whole regions and single powers months later.
/// Until then it waits as an order that nobody sees.

namespace {

struct Omen {
    const char* order;
    double chance;
    int first, range; ///< days: (first + up to range) x 10
};
void foretell(const Omen& omen, const std::string& whom) {
    Action fate;
    fate.Style = ActionStyleId(omen.order), fate.ObjectID = whom;
    fate.Days = (omen.first + cut(randomReal() * omen.range)) * 10;
    fate.addAction();
}

// Regions

struct RegionOmen : Omen {
    CityEventId event;
    int picture;
    const char* news;
};
const RegionOmen regionOmens[] = {
    {{"R126", 0.6, 16, 9}, state::Harvest, notice::Harvest, "粮食丰收。"},
    {{"R127", 0.5, 7, 23}, state::Locusts, notice::Locusts, "遭受蝗虫灾害。"},
    {{"R128", 0.3, 0, 35}, state::Riot, notice::Riot, "发生暴动。"},
    {{"R129", 0.1, 0, 35}, state::Plague, notice::Plague, "发生瘟疫。"},
    {{"R130", 0.05, 0, 35}, state::Earthquake, notice::Earthquake, "发生地震。"},
    {{"R131", 0.2, 16, 9}, state::Storm, notice::Storm, "遭受风暴。"},
    {{"R132", 0.2, 16, 9}, state::Flood, notice::Flood, "遭受洪水。"}};

Cities citiesOf(AreaId area) {
    return which(story().getAllCityFromArea(area),
                 [](const City& city) { return city.isMatchCityLook(PlaceKind::RegularCity); });
}
/// The cities of a region that such a thing can befall: no flood reaches the desert.
Cities exposed(AreaId area, const RegionOmen& omen) {
    return which(citiesOf(area), [&](const City& city) { return city.isEvent(omen.event); });
}

template <int index> struct RegionFate {
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    AreaId area;
    void describe(auto& form) { form.object(area); }
    void onLastDay() {
        if (settings().StarEvent <= 0) return; // switched off meanwhile
        const RegionOmen& omen = regionOmens[index];
        auto& forced = GlobalConstant::world->objCityStatus; // what struck earlier in the round stays
        std::vector<std::string> struck;
        for (City* city : exposed(area, omen))
            if (!isProofAgainst(*city, omen.event) &&
                forced.try_emplace(city->CityID, omen.event).first->second == omen.event)
                struck.push_back(city->Name);
        const AreaRow* row = story().getCityArea(area);
        if (!row || row->Area.empty() || struck.empty()) return;
        const bool isWhole = struck.size() == citiesOf(area).size();
        notify(omen.picture, row->Area + (isWhole ? "全区" : "的" + someOf(struck, "城")) + omen.news);
    }
};

// Powers

void desert(Influence& power) {
    for (City* city : power.getCityList()) {
        city->People = sum(city->People, sum(city->ArmyCount, city->NormalSoldier));
        city->ArmyCount = city->NormalSoldier = 0;
        city->dealData();
    }
    for (Army* army : power.getArmyList())
        army->setArmyDismiss(); // no officer waits for years in an empty camp
    notify(notice::GreatPowerFalls, power.InfluenceName + "军中流言四起，士兵一夜溃散，各归田里。");
}
void sicken(Influence& power) {
    for (Hero* official : power.getOffical()) {
        official->setStatus(condition::Wounded);
        GlobalConstant::world->objHeroStatus[official->HeroID] = condition::Wounded;
    }
    notify(notice::StrangeDisease, power.InfluenceName + "的官场出现怪病，官员纷纷病倒。");
}
void flourish(Influence& power) {
    for (Hero* official : power.getOffical()) {
        for (auto ability : {&Hero::Control, &Hero::Power, &Hero::Intelligence, &Hero::Knowledge})
            official->*ability = product(official->*ability, 0.95 + randomReal() * 0.15);
        official->dealData();
    }
    for (Army* army : power.getArmyList())
        if (army->kind() == Army::Field || army->isFieldWork()) {
            army->Experience += product(army->Experience, 0.03 + randomReal() * 0.07);
            army->dealData();
        }
    for (City* city : power.getCityList()) city->ArmyCount = product(city->ArmyCount, 2), city->dealData();
    notify(notice::PowerRises, power.InfluenceName + "迅速成长，雄霸一方。");
}
void absorb(Influence& power) {
    const Influences all = story().getInfluenceList();
    if (all.size() <= 2 || power.level() < 3) return;
    Influence* weakest = nullptr;
    for (Influence* other : all) {
        if (other == &power || other->isPlayer() || isPledged(*other) ||
            power.getLeagueFriendly(other->InfluenceID) != 0)
            continue;
        if (!weakest || other->getArmyCount() < weakest->getArmyCount()) weakest = other;
    }
    if (!weakest || !canSwallow(power, *weakest)) return;
    const City* seat = shelterFor(power, Guest::Ruler);
    const std::string name = weakest->InfluenceName;
    weakest->setSurrender(power, seat ? seat->CityID : CityId());
    notify(notice::WeakSwallowed, power.InfluenceName + "蚕食周边，" + name + "被收编。");
}
/// Nobody gives himself to a lord who is smaller than he.
bool wouldSurrender(const Influence& power) {
    const Influence* player = getInfluence(GlobalConstant::InfluenceID);
    return player && canSwallow(*player, power);
}
template <int type> void sendEnvoy(Influence& power) {
    if (type == request::TheySurrender && !wouldSurrender(power)) return;
    Request offer{.type = type};
    offer.influence = power.InfluenceID;
    GlobalConstant::world->reports<Request>().push_back(offer);
}
void fallApart(Influence& power) {
    const Hero* ruler = power.Leader();
    if (!ruler) return;
    const CityId court = ruler->Position;
    bool split = false;
    for (City* city : power.getCityList()) {
        Hero* governor = city->Leader();
        if (!governor || staysTrue(*governor) || city->CityID == court || !chance(0.5)) continue;
        if (city->InfluenceID == power.InfluenceID && governor->InfluenceID == power.InfluenceID)
            split |= power.doHeroMutiny(*governor, *city);
    }
    if (split) notify(notice::RealmSplits, power.InfluenceName + "发生内乱，各地太守纷纷独立。");
}

/// The stars spare the player, and what he has entrusted to a corps.
bool isSpared(const Influence& power) {
    return power.isPlayer() || story().isOneHouse(power.InfluenceID, GlobalConstant::InfluenceID);
}

template <void (*fate)(Influence&)> struct PowerFate {
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    InfluenceId power;
    void describe(auto& form) { form.object(power); }
    void onLastDay() {
        Influence* meant = getInfluence(power);
        if (settings().StarEvent > 0 && meant && meant->isShow > 0 && !isSpared(*meant)) fate(*meant);
    }
};

const bool foretold = enterKind<RegionFate<0>>("R126") && enterKind<RegionFate<1>>("R127") &&
                      enterKind<RegionFate<2>>("R128") && enterKind<RegionFate<3>>("R129") &&
                      enterKind<RegionFate<4>>("R130") && enterKind<RegionFate<5>>("R131") &&
                      enterKind<RegionFate<6>>("R132") && enterKind<PowerFate<desert>>("R133") &&
                      enterKind<PowerFate<sicken>>("R134") && enterKind<PowerFate<flourish>>("R135") &&
                      enterKind<PowerFate<absorb>>("R136") &&
                      enterKind<PowerFate<sendEnvoy<request::Alliance>>>("R137") &&
                      enterKind<PowerFate<sendEnvoy<request::TheySurrender>>>("R138") &&
                      enterKind<PowerFate<fallApart>>("R139");

// Whom an omen means: the power with the highest value; none is below `none`.

constexpr double none = -1;

double unfed(const Influence& p) { // the most troops for its people
    const double people = p.getPeopleCount(), ratio = people > 0 ? p.getArmyCount() / people : 0;
    return ratio > 0 ? ratio : none;
}
double unhealthy(const Influence& p) { return 1000000 - p.getYiXueAvg(); }
double promising(const Influence& p) { // small, under an able ruler
    const Hero* ruler = p.Leader();
    const int cities = p.getCityCount();
    return ruler && cities >= 1 && cities <= 3 ? ruler->getHeroTotal() : none;
}
bool isStranger(const Influence& p) {
    const Influence* player = getInfluence(GlobalConstant::InfluenceID);
    return player && player->getLeagueFriendly(p.InfluenceID) == 0;
}
double strongStranger(const Influence& p) {
    return isStranger(p) && p.getArmyCount() > 0 ? p.getArmyCount() : none;
}
double weakStranger(const Influence& p) {
    return isStranger(p) && wouldSurrender(p) ? 1e9 - p.getArmyCount() : none;
}
double divided(const Influence& p) {
    const Hero* ruler = p.Leader();
    if (!ruler || p.StyleID == rank::Emperor) return none;
    if (ruler->FamilyID) {
        const HeroFamilyRow* clan = story().getFamily(ruler->FamilyID);
        if (!clan || clan->HeroID == ruler->HeroID) return none;
    }
    return 1e9 - p.getDivisionValue();
}

struct PowerOmen : Omen {
    double (*value)(const Influence&);
};
constexpr PowerOmen powerOmens[] = {
    {{"R133", 0.6, 22, 13}, unfed},         {{"R134", 0.4, 7, 23}, unhealthy},
    {{"R135", 0.7, 22, 13}, promising},     {{"R136", 0.3, 7, 20}, sizeOf},
    {{"R137", 0.2, 31, 4}, strongStranger}, {{"R138", 0.1, 22, 5}, weakStranger},
    {{"R139", 0.6, 22, 13}, divided}};

} // namespace

void doDivinationEvent() {
    if (settings().StarEvent <= 0 || !getCity(CityId("C248"))) return; // where the observatory looks out
    for (auto& omen : regionOmens) {
        auto areas = story().getAllArea();
        std::erase_if(areas, [&](const AreaRow* area) { return exposed(area->ID, omen).empty(); });
        if (!areas.empty() && chance(omen.chance)) foretell(omen, (*randomOf(areas))->ID.text());
    }
    for (auto& omen : powerOmens) {
        const Influence* meant = nullptr;
        double highest = none;
        for (const Influence* power : story().getInfluenceList()) {
            if (isSpared(*power)) continue;
            if (const double value = omen.value(*power); value > highest) meant = power, highest = value;
        }
        if (meant && chance(omen.chance)) foretell(omen, meant->InfluenceID.text());
    }
}
