#include "model/court/Proposal.h"
#include "core/Distance.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/Armies.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/court/CourtActions.h"
#include "model/court/ProposalCase.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/world/Reports.h"
#include <algorithm>
#include <map>

using namespace proposals;

namespace {

// What the high offices wish to build

struct Granary {
    const char* name;
    const char* base;
    int x, y, picture;
};
const Granary granaries[] = {{"中阳仓", "C240", 168, 630, 41},   {"平凉仓", "C85", 393, -186, 42},
                             {"新安仓", "C244", -318, -277, 43}, {"新野仓", "C211", 279, 373, 44},
                             {"山都仓", "C187", -411, 311, 45},  {"安丰仓", "C207", -307, -481, 46}};
bool holds(const Case& c, std::map<std::string, int> goods, int money) {
    auto stock = story().getInfluenceResource(c.we.InfluenceID);
    return c.we.Money > money &&
           std::ranges::all_of(goods, [&](auto& good) { return stock[good.first] > good.second; });
}

Reply buildGranary(const Case& c) {
    const auto granary = std::ranges::find(granaries, c.p.name, &Granary::name);
    const City& base = *c.city;
    City draft;
    draft.Name = c.p.name, draft.InfluenceID = c.we.InfluenceID;
    draft.LevelID = level::One, draft.LookID = look::Town;
    draft.People = 30000, draft.AreaID = base.AreaID, draft.Area = 50000 + cut(randomReal() * 50000);
    draft.ArmyStyle = IdList<ArmyStyleKind>("S1"), draft.BoatStyle = IdList<BoatKind>("B1");
    draft.SpecialSkill = SkillId("S9"), draft.BuildingID = BuildingId("B7"), draft.isAutoNormalSoldier = 1;
    for (int i = 0; i < 20; ++i) { // the twelve of its culture, then those of its government
        const auto value = City::DEVELOPMENT[i].value;
        draft.*value = i < 12 ? cut(base.*value * (0.7 - randomReal() * 0.2)) : 100;
    }
    draft.nX = base.nX + granary->x, draft.nY = base.nY + granary->y;
    draft.FoodPrice = c.we.FoodPrice, draft.CultureID = base.CultureID, draft.EventID = state::Normal;
    City* place = draft.addCity(); // before it is paid
    if (!place) return poor;
    c.we.useSpecialitybyName("青砖", 10000), c.we.useSpecialitybyName("粘土", 5000);
    c.court.settle({}, c.city, 100000);
    place->setNearCity(place->nX, place->nY, 1000);
    place->setNewCityToNearCity();
    for (auto good : {"谷芽", "黍子", "稻米", "小麦"}) place->setNewSpeciality2City(good);
    story().setNewMapPath(granary->picture);
    return agreed;
}

bool findArmourers(Case& c, Proposal& p) {
    if (!holds(c, {{"铁矿", 10000}, {"皮革", 3000}}, 300000)) return false;
    static const std::vector<std::string> weapons = {"钢弩", "钢枪", "铁剑", "铁甲", "铁鞍", "盾牌", "弩炮"};
    for (City* city : randomSort(c.governed())) {
        const Hero* governor = city->Leader();
        if (!governor || city->getCitySpeciality().size() >= 5 ||
            city->WuQi + city->JunShi + city->GongYi + city->GongYe + governor->getHeroTotal() <= 2400)
            continue;
        for (const std::string& weapon : randomSort(weapons))
            if (!city->isHaveSpecialityByName(weapon)) return p.city = city->CityID, p.name = weapon, true;
    }
    return false;
}
Reply forge(const Case& c) {
    c.we.useSpecialitybyName("铁矿", 10000), c.we.useSpecialitybyName("皮革", 3000);
    c.court.settle({}, c.city, 100000);
    c.city->setNewSpeciality2City(c.p.name);
    return byRuler("爱卿乃吾之左膀右臂，就按卿家的意思去办。（" + c.city->Name + "增加特产“" + c.p.name +
                   "”）");
}

bool findCrowd(Case& c, Proposal& p) {
    for (City* city : randomSort(c.governed())) {
        const double people = city->People - 0.8 * city->Area;
        if (city->Area <= 0 || city->People <= 1.2 * city->Area || c.we.Money < 10 * people ||
            c.we.Food < people)
            continue;
        p.city = city->CityID;
        p.people = cut(people), p.money = cut(10 * people), p.food = cut(people);
        return true;
    }
    return false;
}
Reply resettle(const Case& c) {
    auto others = c.governed();
    std::erase(others, c.city);
    if (others.empty()) return {"陛下，此任务因城市数量不足，无法完成。"};
    c.city->People -= c.p.people;
    c.city->dealData();
    c.court.settle({}, c.city, c.p.money);
    c.we.setFood(-c.p.food);
    for (City* other : others) {
        other->People = sum(other->People, c.p.people / int(others.size()));
        other->dealData();
    }
    return agreed;
}

const char* const saltWorks[] = {"C1136", "C1142", "C1137", "C1531", "C1530", "C1138", "C1133", "C1607",
                                 "C1628", "C1135", "C1146", "C1134", "C1688", "C1495", "C1689", "C1132",
                                 "C1144", "C1529", "C1440", "C1407", "C1140", "C1441", "C1408", "C1439",
                                 "C1670", "C1409", "C1587", "C1671", "C1588", "C1143", "C1148", "C1145",
                                 "C1141", "C1442", "C1139", "C1604", "C1605", "C1606", "C1707"};
bool findSaltWorks(Case& c, Proposal& p) {
    for (const char* id : saltWorks) {
        const City* city = getCity(CityId(id));
        if (!city || city->InfluenceID != c.we.InfluenceID || city->getValue2Level() >= 6 ||
            city->getCityOffical().empty())
            continue;
        p.city = city->CityID;
        p.money = cut(std::ceil((city->GongYi + city->GongYe) * getMathSQRT(city->getCityWorker())));
        if (c.we.Money >= p.money) return true;
    }
    return false;
}
Reply enlarge(const Case& c) {
    c.court.settle({}, c.city, c.p.money);
    if (const int now = City::getLevelValue(c.city->LevelID); now < 6) {
        c.city->LevelID = City::getLevelStringName(now + 1);
        c.city->dealData();
        c.city->setNextNeed();
    }
    return agreed;
}

/// Works that change the map, whoever has begun them.
bool findWork(Case& c, Proposal& p) {
    std::vector<Action*> works;
    for (auto [from, to] : {std::pair{22, 34}, {38, 47}, {61, 61}, {65, 65}, {67, 67}, {75, 87}})
        for (int i = from; i <= to; ++i)
            for (Action* work : runningOf(ActionStyleId("R" + std::to_string(i))))
                if (work->Days > 30) works.push_back(work);
    if (works.empty() || c.we.Money < 100000) return false;
    p.work = (*randomOf(works))->ActionID;
    return true;
}

// The table

struct Gates { ///< who speaks up
    double draw;
    int total, credit, gap, closeness, corruption;
    bool (*who)(const Hero&);
};
struct Row {
    int type;
    Gates gates;
    bool (*find)(Case&, Proposal&);
    std::string (*words)(const Case&);
    Reply (*accept)(const Case&);
    Reply refused;
};
template <const char* office> bool holder(const Hero& hero) {
    return hero.PersonalityID == personality::Resolute && hero.OfficalID == office;
}
constexpr char O54[] = "O54", O55[] = "O55", O56[] = "O56", O57[] = "O57", O58[] = "O58", O59[] = "O59";
constexpr int any = -1;
constexpr Gates ofOffice(bool (*who)(const Hero&)) { return {0.7, 210, any, 40, 1, 20, who}; }

std::string speaks(const Case& c) { return plain(c.hero->getJobName()) + inYellow(c.hero->getFullName()); }
const Row rows[] = {
    {9,
     {0.7, 320, 3000, 20, 3, 20, [](const Hero& h) { return h.QualityID == quality::Loyal; }},
     [](Case&, Proposal&) { return true; },
     [](const Case&) { return std::string("陛下，臣有一族弟成年，望能谋职于陛下，立志报效陛下恩泽。 "); },
     [](const Case& c) {
         Hero cousin = c.hero->getFamilyBrother();
         if (!cousin.addHero()) return Reply();
         getHero(cousin.HeroID)->getEmployed(c.we.InfluenceID, c.court.place);
         return byRuler("爱卿献才于吾用人之际，求之不得，求之不得！（" + cousin.getFullName() + "已加入）");
     },
     byRuler("无论是寒门或是望族，都必须遵仕途逐层采录，如此堂上直荐颇为不妥。")},
    {10,
     {0.8, 320, 5000, 10, 6, 10, [](const Hero& h) { return h.QualityID == quality::Loyal; }},
     [](Case& c, Proposal& p) {
         return findThief(c, p, {-4, 30, 200000, false});
     },
     accusation,
     jailThief,
     inquiry},
    {10,
     {0.6, 240, 1000, 40, 1, 20, [](const Hero& h) { return h.isCityLeader(); }},
     [](Case& c, Proposal& p) {
         return findThief(c, p, {-1, 20, 300000, true});
     },
     accusation,
     jailThief,
     inquiry},
    {11,
     {0.7, 240, 2000, 20, 3, 20, [](const Hero& h) { return !isForeign(h); }},
     findForeigners,
     demandOfPurge,
     purge,
     inquiry},
    {12,
     {0.8, 240, any, 20, 1, 10, [](const Hero& h) { return h.PersonalityID == personality::Timid; }},
     [](Case& c, Proposal& p) {
         for (const City* city : c.we.getCityList(PlaceKind::AnyCity))
             if (const Hero* governor = city->Leader();
                 governor && governor != &c.ruler && mayAccuse(*governor) &&
                 governor->getHeroCorruptedValue() > 20 &&
                 governor->getAllProperty2Influence(c.we.InfluenceID) > 500000)
                 return p.accused = governor->HeroID, p.city = city->CityID, true;
         return false;
     },
     accusation,
     jailGovernor,
     inquiry},
    {13, ofOffice(holder<O54>),
     [](Case& c, Proposal& p) {
         std::size_t most = 0;
         for (const City* city : c.we.getCityList())
             if (const std::size_t count = city->getCityOffical().size(); !most || count > most)
                 most = count, p.city = city->CityID;
         return bool(p.city);
     },
     [](const Case& c) {
         return "陛下，据臣" + speaks(c) + " ，掌伎乐，掌国之祭祀，大享用乐之事。恳请陛下拨款在" +
                plain(c.city->Name) + "举办宴会，拉近关系。";
     },
     [](const Case& c) {
         for (Hero* official : c.city->getCityOffical()) draw(*official, c.ruler, cut(randomReal() * 5 + 5));
         return agreed;
     },
     later},
    {14, ofOffice(holder<O55>),
     [](Case& c, Proposal& p) {
         if (!holds(c, {{"青砖", 10000}, {"粘土", 5000}}, 300000)) return false;
         std::vector<Granary> all(std::begin(granaries), std::end(granaries));
         for (const Granary& granary : randomSort(all)) {
             const City* base = getCity(CityId(granary.base));
             if (!story().getCityByName(granary.name).empty() || !base ||
                 base->InfluenceID != c.we.InfluenceID)
                 continue;
             return p.city = base->CityID, p.name = granary.name, true;
         }
         return false;
     },
     [](const Case& c) {
         return "陛下，臣" + speaks(c) +
                " ，掌百姓口粮，平衡军民仓储。恳请陛下拨款十万，青砖一万，粘土五千，在" +
                plain(c.city->Name) + "附近建设储备粮仓，以备青黄不接之需。";
     },
     buildGranary, poor},
    {15, ofOffice(holder<O56>), findArmourers,
     [](const Case& c) {
         return "陛下，臣" + speaks(c) + " ，掌天下兵器、锻造调配。臣发现" + inYellow(c.city->Name) +
                "有大量武器工匠，恳请陛下拨款十万，铁矿一万，皮革三千，研发" + c.p.name + "，以备军需。";
     },
     forge, poor},
    {16, ofOffice(holder<O57>),
     [](Case& c, Proposal& p) {
         for (const Hero* hero : randomSort(c.court.getPlace()->getCityOffical()))
             if (mayAccuse(*hero) && hero->Power > 80 && hero->getCloseValue(c.ruler) < -3 &&
                 hero->getFriendlyDValue(&c.ruler) > 150)
                 return p.accused = hero->HeroID, true;
         return false;
     },
     [](const Case& c) {
         return "陛下，臣" + speaks(c) + " ，掌宫廷侍卫，保陛下安危。臣发现" +
                inYellow(c.accused->getFullName()) + "意图对陛下不利，必须立即收监。" + threat(c);
     },
     jailEnemy, later},
    {17, ofOffice(holder<O58>), findCrowd,
     [](const Case& c) {
         return "陛下，臣" + speaks(c) +
                " ，掌耕宗庙社稷之田，统算子民户口之数。臣合计堂上掌城太守之农亩比例，建议将" +
                inYellow(c.city->Name) + "的户民由其他太守接收。共迁徙 " + doNumber(c.p.people) +
                "人，花费金钱" + doNumber(c.p.money) + "两，粮食" + doNumber(c.p.food) + "石。";
     },
     resettle, poor},
    {18, ofOffice(holder<O59>), findSaltWorks,
     [](const Case& c) {
         return "陛下，臣" + speaks(c) + " ，掌域内食盐生产。臣发现" + inYellow(c.city->Name) +
                "可扩建升级，建议花费库金" + doNumber(c.p.money) + "两，扩建盐场。";
     },
     enlarge, poor},
    {19, ofOffice(holder<O59>), findWork,
     [](const Case& c) {
         return "陛下，臣" + speaks(c) + " ，掌作工程器械、青铜器、漆器及织绶诸事。闻境内正" +
                inYellow(c.work->getActionStyle()) + "，臣可提供宫廷器械，加快修筑。";
     },
     [](const Case& c) {
         c.work->Days = std::max(0, c.work->Days - 30);
         c.work->saveAction();
         return agreed;
     },
     poor},
    {20,
     {0.7, 210, any, 30, 1, 30, [](const Hero&) { return true; }},
     findScapegoat,
     accusation,
     jail,
     {}}}; // his accuser goes to prison

bool speaksUp(const Gates& gates, const Hero& hero, const Hero& ruler) {
    return randomReal() > gates.draw && gates.who(hero) && hero.getHeroTotal() > gates.total &&
           hero.getMinCredit2Offical() > gates.credit && hero.getFriendlyDValue(&ruler) < gates.gap &&
           hero.getCloseValue(ruler) > gates.closeness && hero.getHeroCorruptedValue() < gates.corruption;
}

const Row* rowOf(int type) {
    const auto row = std::ranges::find(rows, type, &Row::type);
    return row == std::end(rows) ? nullptr : row;
}

} // namespace

std::optional<Proposal> Proposal::next() {
    Meeting* court = Meeting::held();
    if (!court || !court->ruler() || court->isSilent) return std::nullopt;
    for (Hero* hero : court->free()) {
        Proposal found;
        found.hero = hero->HeroID;
        bool speaks = pleads(*hero, found);
        for (const Row& row : rows) {
            if (speaks) break;
            found = Proposal{row.type, hero->HeroID};
            Case c{found};
            speaks = speaksUp(row.gates, *hero, c.ruler) && row.find(c, found);
        }
        if (!speaks) continue;
        hero->setHeroAction(true);
        return found;
    }
    court->isSilent = true;
    return std::nullopt;
}

std::string Proposal::words() const {
    const Case c{*this};
    return !c.stands() ? "" : type <= 8 ? pleaOf(c) : rowOf(type)->words(c);
}
std::string Proposal::expected(int money, int food) const {
    return wantsGrant() ? expectedOf(Case{*this}, money, food) : "";
}

Proposal::Reply Proposal::accept(int money, int food) const {
    const Case c{*this};
    return !c.stands() ? Reply() : type <= 8 ? grantPlea(c, money, food) : rowOf(type)->accept(c);
}
Proposal::Reply Proposal::refuse() const {
    if (type <= 5) return byRuler("眼下财务紧缺，卿家再忍忍。");
    if (type <= 8) return byRuler(type == 6 ? "将军莫急，我另有安排。" : "卿家莫急，我另有安排。");
    const Case c{*this};
    if (c.accused) spare(*c.accused);
    if (type == 20) return jailAccuser(c);
    if (type == 16 && c.accused) draw(*c.accused, c.ruler, 10);
    return rowOf(type)->refused;
}

Prices Proposal::prices() const {
    const Case c{*this};
    if (!c.stands()) return {};
    return c.accused    ? pricesOfArrest(*c.accused)
           : type == 11 ? Prices{{Price::Official, namesOf(toBePurged(c)), "将{}革职"}}
                        : Prices();
}
