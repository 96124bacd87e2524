#include "model/works/Deeds.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/Which.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/goods/Item.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Influence.h"
#include "model/works/GreatWorks.h"
#include <algorithm>
#include <span>

/// A whole number, each as likely as the others.
static int draw(int least, int most) { return least + cut(randomReal() * (most - least + 1)); }

static bool holds(const Influence& power, const char* places) {
    for (CityId id : IdList<CityKind>(places))
        if (const City* place = getCity(id);
            !place || !story().isOneHouse(place->InfluenceID, power.InfluenceID))
            return false;
    return true;
}
static bool isHan(const Influence& power) { return power.CultureID == culture::Han; }

// What they bring

static void grow(City& place, std::initializer_list<int City::*> crafts, int least, int most) {
    for (auto craft : crafts) place.*craft += draw(least, most);
    place.dealData();
}
static void growAll(const Influence& power, std::initializer_list<int City::*> crafts, int least, int most) {
    for (City* place : power.getCityList()) grow(*place, crafts, least, most);
}
/// New order on a border: more people come, and one more thing gets better.
static void settleBorder(const char* places, int City::*craft) {
    for (CityId id : IdList<CityKind>(places)) {
        City& place = *getCity(id);
        place.People += product(place.People, 0.05 + 0.15 * randomReal());
        grow(place, {craft}, 30, 59);
    }
}
static void gainAbilities(Hero& person, int least, int most) {
    for (auto ability : {&Hero::Control, &Hero::Power, &Hero::Intelligence, &Hero::Knowledge})
        person.*ability += draw(least, most);
    person.dealData();
}
static void blessHouse(Influence& power) {
    Hero& ruler = *power.Leader();
    ruler.DeathRound += draw(10, 19);
    gainAbilities(ruler, 0, 2);
    for (Hero* child : story().getHeroBrother(ruler.HeroID))
        if (child->HealthyID == health::Child) gainAbilities(*child, 1, 2);
        else if (child->HealthyID == health::Adult) gainAbilities(*child, 0, 1);
}
/// Who has the skill only from what he carries learns it himself.
static bool canLearnSwiftness(const Hero& officer) {
    if (officer.Control <= 80) return false;
    int carried = 0;
    for (ItemId id :
         {officer.BingShu, officer.BingQi, officer.JingShu, officer.ShiShu, officer.WuPin1, officer.WuPin2})
        if (const Item* item = getItem(id)) carried += item->ShenSu > 0;
    return officer.ShenSu == carried;
}
static Heroes pupilsOfTheCliffRoad(const Influence& power) {
    return which(power.getOffical(), [](const Hero& officer) { return canLearnSwiftness(officer); });
}

static Army* fleetAt(const City& place) {
    const auto armies = place.getCityFightArmyList();
    if (armies.size() != 1) return nullptr;
    int sailors = 0;
    for (HeroId id : {armies[0]->LeaderID, armies[0]->LieutenantID, armies[0]->CounsellorID})
        if (const Hero* officer = getHero(id)) sailors += officer->ShuiBing;
    return sailors >= 20000 ? armies[0] : nullptr;
}
static Influence* islanders() {
    const auto all = story().getInfluenceList_Culture(culture::Japan);
    return all.empty() ? nullptr : all.front();
}

// The princess who marries into the snow, and the power that asks for her
static const HeroId princess("N900");
static const InfluenceId suitor("C20");
static bool canMarry(const Hero* bride, const Influence* court) {
    const Hero* groom = court ? court->Leader() : nullptr;
    return bride && bride->isShow <= 0 && bride->HealthyID != health::Dead && bride->getHeroAge() >= 18 &&
           std::ranges::none_of(story().tHeroMarry,
                                [&](auto& pair) { return pair.WifeID == bride->HeroID; }) &&
           groom && groom->getHeroAge() >= 18;
}

/// Everybody who hears of it rises for the old capital.
static void callVolunteers(const Influence& power) {
    for (City* place : story().getAllCity())
        if (!story().isOneHouse(place->InfluenceID, power.InfluenceID) &&
            place->isMatchCityLook(PlaceKind::HanCity) && randomReal() > 0.8)
            place->makeVolunteer2City(power.InfluenceID, place->getArmyCount());
}

static std::span<const Deed> deeds() {
    static const Deed all[] = {
        {CityId("C232"), marker::TaishanSacrifice, notice::SacrificeAtTaishan, Deed::RulerFirst,
         [](const City&, const Influence& power) {
             return power.StyleID == rank::Emperor && holds(power, "C90,C153,C124,C232,C412");
         },
         [](City&, Influence& power) -> std::string {
             blessHouse(power);
             return "帝皇及皇族成员的寿命和能力有所增加。";
         }},
        {CityId("C732"), PowerEventId("E2"), notice::HexiOpened, Deed::Anybody,
         [](const City&, const Influence& power) {
             return isHan(power) && holds(power, "C601,C602,C603,C604");
         },
         [](City&, Influence&) -> std::string {
             settleBorder("C601,C602,C603,C604", &City::ShengYu);
             return "驱逐外敌，拓通河西走廊，凉州百姓得以安居乐业，人口和声誉大大提高。";
         }},
        {CityId("C740"), PowerEventId("E3"), notice::DragonCityTaken, Deed::Anybody,
         [](const City&, const Influence& power) { return isHan(power) && holds(power, "C621"); },
         [](City&, Influence& power) -> std::string {
             if (City* capital = power.getCapital()) capital->ArmyCount += 50000, capital->dealData();
             for (Hero* officer : power.getOffical())
                 officer->setCredit(product(officer->Credit, 0.2 + 0.2 * randomReal()));
             return "攻占匈奴圣地龙城，都城百姓大受鼓舞，踊跃参军。官员功绩增加。";
         }},
        {CityId("C664"), PowerEventId("E4"), notice::SouthwestOpened, Deed::Anybody,
         [](const City&, const Influence& power) {
             return isHan(power) && holds(power, "C20,C22,C605,C660,C231");
         },
         [](City&, Influence&) -> std::string {
             settleBorder("C20,C22,C605,C660", &City::KaiHua);
             return "拓通西南各夷，开通商道，南益州百姓得以安居乐业，人口和开化大大提高。";
         }},
        {CityId("C651"), PowerEventId("E5"), notice::CliffRoad, Deed::Anybody,
         [](const City&, const Influence& power) { return !pupilsOfTheCliffRoad(power).empty(); },
         [](City&, Influence& power) -> std::string {
             std::vector<std::string> names;
             for (Hero* officer : pupilsOfTheCliffRoad(power))
                 ++officer->ShenSu, officer->dealData(), names.push_back(officer->getFullName());
             return "发现栈道的精妙，" + someOf(names, "人") + "习得“神速”。";
         }},
        {CityId("C745"), PowerEventId("E6"), notice::SageOfShu, Deed::Anybody,
         [](const City&, const Influence&) { return true; },
         [](City&, Influence& power) -> std::string {
             if (City* capital = power.getCapital()) capital->JianZhu += 450, capital->dealData();
             return "发现蜀山寺的精妙，都城的建筑文明大大增加。";
         }},
        {CityId("C120"), PowerEventId("E7"), notice::JapaneseEnvoys, Deed::Anybody,
         [](const City&, const Influence& power) {
             return isHan(power) && power.Famous > 500 && islanders();
         },
         [](City&, Influence& power) -> std::string {
             islanders()->setAttached(power);
             return "东洋倭国，慑于中土皇威，遣使归附。";
         }},
        {CityId("C135"), PowerEventId("E8"), notice::DujiangWeir, Deed::Anybody,
         [](const City&, const Influence&) { return true; },
         [](City&, Influence& power) -> std::string {
             growAll(power, {&City::NongGeng}, 20, 49);
             return "发现都江堰的精妙，领地的农耕文明有所增加。";
         }},
        {CityId("C127"), marker::YellowEmperor, notice::YellowEmperor, Deed::RulerFirst,
         [](const City&, const Influence& power) { return isHan(power) && story().nGameMonth == 2; },
         [](City&, Influence& power) -> std::string {
             growAll(power, {&City::ZongJiao, &City::YiXue}, 10, 19);
             return "祭祀轩辕黄帝，领地的宗教和医学文明增加。";
         }},
        {CityId("C151"), marker::FlameEmperor, notice::FlameEmperor, Deed::RulerFirst,
         [](const City&, const Influence& power) { return isHan(power) && story().nGameMonth == 3; },
         [](City&, Influence& power) -> std::string {
             growAll(power, {&City::NongGeng, &City::XuMu}, 10, 19);
             return "祭祀炎帝，领地的农耕和畜牧文明增加。";
         }},
        {CityId("C115"), marker::Confucius, notice::Confucius, Deed::RulerFirst,
         [](const City&, const Influence& power) { return isHan(power) && story().nGameMonth == 7; },
         [](City&, Influence& power) -> std::string {
             growAll(power, {&City::XueShu, &City::KaiHua}, 10, 19);
             return "祭祀孔子，领地的学术和开化文明增加。";
         }},
        {CityId("C9999"), marker::TreasureShips, notice::TreasureShips, Deed::Anybody,
         [](const City& place, const Influence& power) { return power.Money > 100000000 && fleetAt(place); },
         [](City& place, Influence& power) -> std::string {
             Army& fleet = *fleetAt(place);
             constexpr int cost = 10000000;
             power.setMoney(-cost);
             place.addExtraContent(City::money, place.getExtraContent(City::money) + cost);
             fleet.BoatStyle = BoatId("B7");
             fleet.dealData();
             growAll(power, {&City::GongYi, &City::HangHai}, 10, 19);
             return "重建宝船，已装备到部队" + fleet.Name + "，本据点的航海和工艺文明增加。";
         }},
        {CityId("C600"), PowerEventId("E61"), notice::PrincessWencheng, Deed::Anybody,
         [](const City&, const Influence& power) {
             const int now = story().nGameRounds; // from 622 to 638, in the story that knows her
             return story().config().ID == "E00016" && now >= 22420 && now <= 22996 &&
                    power.StyleID == rank::Emperor && isHan(power) && power.Famous > 1500 &&
                    stands(marker::SkyRoad, power) && canMarry(getHero(princess), getInfluence(suitor));
         },
         [](City& place, Influence& power) -> std::string {
             Hero& bride = *getHero(princess);
             Influence& husband = *getInfluence(suitor);
             bride.setInfluence(suitor);
             bride.isShow = 0, bride.HealthyID = health::Adult;
             bride.dealData();
             constexpr int gift = 5000;
             power.setMoney(gift);
             place.addExtraContent(City::money, place.getExtraContent(City::money) + gift);
             husband.setAttached(power);
             const Hero* king = husband.Leader();
             return "吐蕃赞普" + (king ? king->getFullName() : "") +
                    "遣使，携黄金五千两为聘礼，请婚迎娶文成公主。";
         }},
        {CityId("C56"), PowerEventId("E101"), notice::ReturnToBianliang, Deed::RulerWithThem,
         [](const City&, const Influence& power) {
             const std::string& code = story().config().ID;
             return power.InfluenceID == "C5" &&
                    (code == "E00006" || code == "E00017" || code == "E00018" || code == "E00019");
         },
         [](City& place, Influence& power) -> std::string {
             place.LevelID = level::Capital;
             for (auto value : {&City::People, &City::ArmyCount, &City::NormalSoldier})
                 place.*value += product(place.*value, 0.1 * randomReal() + 0.1);
             place.Name = "东京";
             place.dealData();
             callVolunteers(power);
             return "宋朝皇帝还都汴梁，东京恢复了往日繁华，激发鼓舞各地民众组织义军。";
         }}};
    return all;
}

const Deed* deedAt(const City& place) {
    const Influence* power = place.getInfluence();
    for (const Deed& deed : deeds())
        if (deed.place == place.CityID && power && !power->isEvent(deed.marker) && deed.isTime(place, *power))
            return &deed;
    return nullptr;
}
