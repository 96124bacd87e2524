#include "model/research/TechnologyEffects.h"
#include "core/Text.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/Armies.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "data/rules/RulesCity.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/works/WorkEnds.h"
#include "model/world/AskAbove.h"
#include <functional>

namespace {

struct Research {
    City& city;
    const Hero& researcher;
    std::string name; ///< of the technology
    std::string told;
    Influence* power() const { return city.getInfluence(); }
};
using Effect = std::function<void(Research&)>;

/// Every record that an effect reaches draws its own number.
struct Range {
    int least, most;
    int draw() const { return least + cut(randomReal() * (most - least + 1)); }
};
/// A share of what is there, in percent.
struct Share {
    double least, most;
    int of(int value) const { return product(value, (least + randomReal() * (most - least)) / 100); }
};
int growth(const Range& range, int) { return range.draw(); }
int growth(const Share& share, int value) { return share.of(value); }

template <class Record, class Field, class By> void raise(Record& record, int Field::*value, const By& by) {
    record.*value = sum(record.*value, growth(by, record.*value));
    record.dealData();
}

// Places. A neighbour gains whoever it belongs to.

constexpr int anyKind = 0;
Cities neighbours(const City& city, int kind) {
    Cities places = city.getNearCity();
    if (kind != anyKind) std::erase_if(places, [=](City* place) { return !place->isMatchCityLook(kind); });
    return places;
}
template <class By> Effect around(int kind, int City::*value, By by) {
    return [=](Research& r) {
        for (City* place : neighbours(r.city, kind)) raise(*place, value, by);
    };
}
template <class By> Effect here(int City::*value, By by) {
    return [=](Research& r) { raise(r.city, value, by); };
}
Effect inRegion(int City::*value, Range by) {
    return [=](Research& r) {
        for (City* place : story().getAllCityFromArea(r.city.AreaID))
            if (place != &r.city) raise(*place, value, by);
    };
}
Effect troopsAround(const char* style) {
    return [=](Research& r) {
        for (City* place : neighbours(r.city, PlaceKind::BusinessPlace))
            place->addArmyStyle(ArmyStyleId(style));
    };
}
Effect boatsAround(BoatId boat) {
    return [=](Research& r) {
        for (City* place : neighbours(r.city, PlaceKind::Port)) place->addBoatStyle(boat);
    };
}
/// It no longer happens there.
Effect spares(CityEventId event) {
    return [=](Research& r) { r.city.Events.remove(event), r.city.dealData(); };
}

// Goods

/// What lies in store there and around grows, up to what a place can hold.
Effect stocks(const char* good) {
    return [=](Research& r) {
        Cities places = r.city.getNearCity();
        places.insert(places.begin(), &r.city);
        for (City* place : places)
            for (Speciality* stock : place->getCitySpeciality())
                if (stock->Name == good) raise(*stock, &Speciality::Count, Share{20, 50});
    };
}
/// One small place nearby begins to make one of these goods.
Effect newGood(int kind, std::vector<std::string> names) {
    return [=](Research& r) {
        const Speciality* pattern = story().getNewCitySpeciality(*randomOf(names));
        Cities places = neighbours(r.city, kind);
        std::erase_if(places, [](City* place) { return !place->isMatchCityLook(PlaceKind::SmallPlace); });
        City* const* place = randomOf(places);
        if (!pattern || !place) return;
        Speciality goods = *pattern;
        goods.SpecialityID.clear(), goods.CityID = (*place)->CityID;
        story().addSpeciality(goods);
        r.told = "陛下，" + (*place)->Name + "通过" + r.name + "，可以生产" + goods.Name + "。";
    };
}

// People

void tellOf(Research& r, const Hero& official) { r.told = official.getFullName() + "受益于" + r.name + "。"; }
Hero* oneOf(const Heroes& people) {
    return people.empty() ? nullptr : people[std::size_t(randomNumber(0, int(people.size()) - 1))];
}
template <class By> Effect oneOfficial(int Hero::*value, By by) {
    return [=](Research& r) {
        if (Hero* official = oneOf(r.city.getCityOffical()))
            raise(*official, value, by), tellOf(r, *official);
    };
}
Effect oneOfficial(int Hero::*skill) { return oneOfficial(skill, Range{1, 1}); }

/// The arts form a character: what one of the officials becomes, whatever he was.
struct Art {
    TechnologyId technology;
    QualityId quality;
    AmbitionId ambition;
};
const Art* artOf(TechnologyId technology) {
    static const Art arts[] = {
        {TechnologyId("T46"), quality::Loyal, {}},   {TechnologyId("T47"), {}, ambition::Distinction},
        {TechnologyId("T48"), {}, ambition::Quiet},  {TechnologyId("T49"), {}, ambition::Distinction},
        {TechnologyId("T50"), quality::Upright, {}}, {TechnologyId("T51"), quality::Loyal, {}},
        {TechnologyId("T52"), {}, ambition::Quiet},  {TechnologyId("T53"), {}, ambition::Quiet},
        {TechnologyId("T54"), {}, ambition::Quiet}};
    const auto found = std::ranges::find(arts, technology, &Art::technology);
    return found == std::end(arts) ? nullptr : &*found;
}
void form(Research& r, const Art& art) {
    Hero* official = oneOf(r.city.getCityOfficalWithoutLeader());
    if (!official) return;
    if (art.quality) official->QualityID = art.quality;
    else official->AmbitionID = art.ambition;
    official->dealData();
    tellOf(r, *official);
}
Effect everyOfficial(int Hero::*value, Range by) {
    return [=](Research& r) {
        for (Hero* official : r.city.getCityOffical()) raise(*official, value, by);
    };
}
Effect governor(int Hero::*ability) {
    return [=](Research& r) {
        if (Hero* hero = r.city.Leader()) raise(*hero, ability, Range{1, 2});
    };
}
Effect governors(int Hero::*ability) {
    return [=](Research& r) {
        for (City* place : r.city.getNearCity())
            if (Hero* hero = place->Leader()) raise(*hero, ability, Range{1, 2});
        governor(ability)(r);
    };
}
/// Those of foreign mind come closer to the ruler, or pass him by.
void drawNearer(const Heroes& people, const Hero& ruler) {
    for (Hero* hero : people) {
        const int step = Range{1, 9}.draw();
        hero->Friendly += hero->Friendly > ruler.Friendly ? -step : step;
        hero->dealData();
    }
}

// Armies

Effect armies(int Army::*value, Range by) {
    return [=](Research& r) {
        for (Army* army : r.city.getCityFightArmyList()) raise(*army, value, by);
    };
}
Effect inArmies(Hero* (Army::*post)() const, int Hero::*value, Range by) {
    return [=](Research& r) {
        for (Army* army : r.city.getCityFightArmyList())
            if (Hero* hero = (army->*post)()) raise(*hero, value, by);
    };
}
Armies inTheField(const Influence* power) {
    Armies all = power ? power->getArmyList() : Armies();
    std::erase_if(all, [](Army* army) { return !army->isOutside(); });
    return all;
}

// What only one technology does

void earlyHarvest(Research& r) {
    if (r.power()) r.power()->setFood(r.city.getCityPerFood());
}
void sonsOfSoldiers(Research& r) {
    for (Hero* official : r.city.getCityOffical())
        for (Hero* child : story().getHeroBrother(official->HeroID))
            if (child->Sex == "男" && child->HealthyID == health::Child)
                raise(*child, &Hero::Control, Range{1, 2});
}
void captivesForget(Research& r) {
    if (!r.power()) return;
    const int less = Range{5, 19}.draw();
    for (Hero* captive : r.power()->getAllPrisoner()) captive->Honor -= less, captive->dealData();
}
void ladiesOfThePalace(Research& r) {
    if (!r.power() || r.power()->getCapital() != &r.city) return;
    for (Hero* wife : r.power()->getLeaderWife()) raise(*wife, &Hero::Intelligence, Range{1, 2});
}
void selectAgain(Research& r) {
    if (r.power() && r.power()->isSelectGenius) r.power()->setSelectGenius(false);
}
void translators(Research& r) {
    const Hero* ruler = r.power() ? r.power()->Leader() : nullptr;
    if (!ruler) return;
    Heroes foreigners = r.power()->getOffical();
    std::erase_if(foreigners, [&](Hero* h) { return h == ruler || h->CultureID == ruler->CultureID; });
    drawNearer(foreigners, *ruler);
}
void sutras(Research& r) {
    if (const Hero* ruler = r.power() ? r.power()->Leader() : nullptr)
        drawNearer(r.city.getCityOffical(), *ruler);
}
void guilds(Research& r) {
    for (Speciality* goods : r.city.getCitySpeciality()) raise(*goods, &Speciality::Sell, Share{5, 10});
}
void spells(Research& r) {
    for (Army* army : inTheField(r.power())) raise(*army, &Army::Morale, Range{20, 39});
}
void oathAtTheAltar(Research& r) {
    const double days = 10 + r.researcher.Intelligence / 10.0 * (r.researcher.JunXin > 0 ? 1.2 : 1) *
                                 (r.researcher.GongXin > 0 ? 1.2 : 1);
    for (Army* army : inTheField(r.power())) {
        army->Status = spirits::High;
        raise(*army, &Army::Morale, Range{10, 19});
        army->addRecoverAction(cut(days));
    }
}
void endOfDisasters(Research& r) {
    for (City* place : r.power() ? r.power()->getCityList() : Cities()) {
        const auto disasters = {state::Flood, state::Earthquake, state::Locusts,
                                state::Storm, state::Plague,     state::Riot};
        if (std::ranges::find(disasters, place->EventID) == disasters.end()) continue;
        place->EventID = state::Normal;
        for (auto value : {&City::ChengFang, &City::NongYe, &City::ShengYu})
            raise(*place, value, Share{3, 5});
    }
}
void helpForTheBesieged(Research& r) {
    City* besieged = &r.city;
    for (City* place : randomSort(r.power() ? r.power()->getCityList() : Cities()))
        if (place->EventID == state::War) {
            besieged = place;
            break;
        }
    raise(*besieged, &City::ArmyCount, Range{5000, 9999});
}
void oreMayBeFound(Research& r) {
    // Where it could be found already it is there twice, and so twice as likely.
    r.city.Events = IdList<CityEventKind>(state::Ore.text() + "," + r.city.Events.text()), r.city.dealData();
}
void theWoundedReturn(Research& r) {
    r.city.ArmyCount = sum(r.city.ArmyCount, r.city.HurtSoldier);
    r.city.HurtSoldier = 0, r.city.dealData();
}
void actAgain(Research& r) {
    for (Hero* official : r.power() ? r.power()->getOffical() : Heroes())
        if (official->isAction > 0) official->setHeroAction(false);
}
void readersLearn(Research& r) {
    for (Hero* official : r.power() ? r.power()->getOffical() : Heroes())
        if (official->BingShu || official->JingShu || official->ShiShu)
            raise(*official, &Hero::Knowledge, Range{1, 2});
}
void hospital(Research& r) {
    for (Hero* official : r.city.getCityOffical())
        if (official->StatusID != condition::Inspired) official->setStatus(condition::Eager);
}

/// By the number of the technology; several effects follow one another.
const std::vector<std::pair<int, Effect>>& effects() {
    using C = City;
    using H = Hero;
    using K = PlaceKind;
    constexpr int town = K::BusinessPlace;
    static const std::vector<std::pair<int, Effect>> all = {
        // Farming
        {2, around(town, &C::Area, Range{10000, 29999})},
        {3, around(town, &C::NongGeng, Range{5, 9})},
        {4, here(&C::Area, Share{5, 10})},
        {5, earlyHarvest},
        {6, around(town, &C::NongGeng, Range{3, 4})},
        {7, spares(state::Locusts)},
        {8, around(town, &C::XuMu, Range{3, 4})},
        {9, around(town, &C::Area, Range{10000, 29999})},
        {9, here(&C::Area, Share{5, 10})},
        // Animals
        {10, around(K::Village, &C::XuMu, Range{5, 19})},
        {10, newGood(K::Village, {"鸡肉"})},
        {11, around(K::Port, &C::HangHai, Range{5, 19})},
        {12, stocks("皮毛")},
        {13, around(K::TownOrVillage, &C::NongGeng, Range{5, 19})},
        {13, newGood(K::TownOrVillage, {"耕牛", "牛肉", "牛黄"})},
        {14, everyOfficial(&H::QiBing, {100, 299})},
        {15, stocks("战马")},
        {15, newGood(anyKind, {"战马"})},
        {16, stocks("战象")},
        {17, around(anyKind, &C::ShangYe, Range{5, 9})},
        {17, newGood(anyKind, {"骆驼"})},
        {18, oneOfficial(&H::BenShou)},
        // Crafts
        {19, oneOfficial(&H::TanSuo)},
        {20, oneOfficial(&H::JiLi)},
        {20, newGood(anyKind, {"黄酒", "曲酒", "清酒"})},
        {21, around(town, &C::XueShu, Range{5, 9})},
        {21, newGood(town, {"山茶", "香茶", "茶叶"})},
        {22, around(town, &C::YiXue, Range{5, 9})},
        {23, stocks("布匹")},
        {23, newGood(anyKind, {"棉花", "棉布", "麻席"})},
        {24, around(town, &C::KaiHua, Range{5, 9})},
        {25, oreMayBeFound},
        {26, oneOfficial(&H::ShenGong)},
        {27, everyOfficial(&H::GongCheng, {100, 299})},
        // War
        {28, sonsOfSoldiers},
        {29, around(town, &C::NormalSoldier, Share{2, 5})},
        {30, here(&C::ArmyCount, Range{3000, 7999})},
        {31, captivesForget},
        {32, armies(&Army::Experience, {50, 99})},
        {33, around(anyKind, &C::ZhiAn, Range{5, 9})},
        {34, armies(&Army::Experience, {100, 299})},
        {35, inArmies(&Army::Lieutenant, &H::Power, {1, 2})},
        {36, inArmies(&Army::Leader, &H::Control, {1, 2})},
        // Arms
        {37, troopsAround("S2")},
        {38, troopsAround("S6")},
        {39, troopsAround("S3")},
        {40, oneOfficial(&H::ShenSu)},
        {41, troopsAround("S7")},
        {42, everyOfficial(&H::GongCheng, {100, 299})},
        {43, oneOfficial(&H::TuJi)},
        {44, oneOfficial(&H::JuShi)},
        {45, around(town, &C::JunShi, Range{5, 9})},
        // Arts
        // Building
        {55, oneOfficial(&H::HuiQiang)},
        {56, around(town, &C::People, Share{1, 3})},
        {57, oneOfficial(&H::ShenGong)},
        {58, ladiesOfThePalace},
        {59, governor(&H::Control)},
        {60, oneOfficial(&H::KuangNu)},
        {61, around(town, &C::NormalSoldier, Share{1, 3})},
        {62, oneOfficial(&H::XianJing)},
        {63, around(town, &C::ChengFang, Share{1, 3})},
        // Learning
        {64, around(town, &C::KaiHua, Range{3, 4})},
        {65, selectAgain},
        {66, around(town, &C::XueShu, Range{3, 4})},
        {67, oneOfficial(&H::Control, Range{1, 2})},
        {68, [](Research& r) { for (Hero* h : r.city.getCityOffical()) h->setCredit(Range{100, 299}.draw()); }},
        {69, around(town, &C::ShangYe, Range{3, 4})},
        {70, translators},
        {71, guilds},
        {72, oneOfficial(&H::DeathRound, Range{36, 107})},
        // Faith
        {73, around(town, &C::ZongJiao, Range{3, 4})},
        {74, around(town, &C::KaiHua, Range{3, 4})},
        {75, inRegion(&C::ZongJiao, {5, 7})},
        {76, spells},
        {77, oathAtTheAltar},
        {78, inRegion(&C::XuMu, {10, 19})},
        {79, endOfDisasters},
        {80, sutras},
        {81, helpForTheBesieged},
        // Thought
        {82, spares(state::Riot)},
        {83, around(town, &C::KaiHua, Range{3, 4})},
        {84, around(town, &C::KaiHua, Range{3, 4})},
        {85, governors(&H::Knowledge)},
        {86, governors(&H::Control)},
        {87, governors(&H::Intelligence)},
        {88, actAgain},
        {89, spares(state::Storm)},
        {90, readersLearn},
        // Ships
        {91, boatsAround(boat::TowerShip)},
        {92, boatsAround(boat::Warship)},
        {93, boatsAround(boat::Gunship)},
        {94, boatsAround(boat::OceanSailer)},
        {95, oneOfficial(&H::TanSuo)},
        {96, around(K::Port, &C::XueShu, Range{5, 9})},
        {97, inArmies(&Army::Leader, &H::ShuiBing, {100, 199})},
        {98, inArmies(&Army::Leader, &H::ShuiBing, {100, 199})},
        {99, inArmies(&Army::Leader, &H::ShuiBing, {100, 199})},
        // Medicine
        {100, around(anyKind, &C::YiXue, Range{2, 6})},
        {101, spares(state::Plague)},
        {102, theWoundedReturn},
        {103, around(town, &C::People, Share{2, 5})},
        {104, here(&C::People, Share{2, 5})},
        {105, oneOfficial(&H::YiShu)},
        {106, hospital},
        {107, around(town, &C::YiXue, Range{2, 6})},
        {107, newGood(town, {"山药", "药材", "丹药", "草药"})},
        {108, here(&C::NormalSoldier, Share{2, 5})},
    };
    return all;
}

} // namespace

std::string applyTechnology(TechnologyId technology, City& city, const Hero& researcher) {
    const CityTechnologyRow* row = story().getCityTechnology(technology);
    // On the board a short name is spread with blanks.
    Research research{city, researcher, row ? ReplaceAll(row->Name, " ", "") : "", ""};
    for (auto& [number, effect] : effects())
        if (technology == "T" + std::to_string(number)) effect(research);
    if (const Art* art = artOf(technology)) form(research, *art);
    return research.told;
}

std::string missingIn(const City& city, TechnologyId technology) {
    if (artOf(technology) && city.getCityOfficalWithoutLeader().empty())
        return "本城眼下没有官员能由此受益。";
    const Influence* power = city.getInfluence();
    auto isOneOf = [&](std::initializer_list<int> numbers) {
        return std::ranges::any_of(numbers, [&](int n) { return technology == "T" + std::to_string(n); });
    };
    if (isOneOf({32, 34, 35, 36, 97, 98, 99}) && city.getCityFightArmyList().empty())
        return "城中眼下没有部队能由此受益。";
    if (isOneOf({11, 91, 92, 93, 94, 96}) && neighbours(city, PlaceKind::Port).empty())
        return "附近眼下没有港口能由此受益。";
    if (isOneOf({31}) && (!power || power->getAllPrisoner().empty())) return "我方眼下没有俘虏会由此动摇。";
    return isOneOf({76, 77}) && inTheField(power).empty() ? "我方眼下没有出征的部队能由此受益。" : "";
}

bool isProofAgainst(const City& city, CityEventId calamity) {
    static const std::pair<CityEventId, TechnologyId> remedies[] = {{state::Locusts, TechnologyId("T7")},
                                                                    {state::Riot, TechnologyId("T82")},
                                                                    {state::Storm, TechnologyId("T89")},
                                                                    {state::Plague, TechnologyId("T101")}};
    if (calamity == state::Flood) return isBehindDykes(city);
    return std::ranges::any_of(remedies, [&](auto& remedy) {
        return remedy.first == calamity && city.isHaveTechnologyByName(remedy.second);
    });
}
