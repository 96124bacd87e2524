#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/StoryInfo.h"
#include "data/Which.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/influence/Dealings.h"
#include "model/goods/Item.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/influence/Throne.h"
#include "data/Lookup.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "model/influence/Announce.h"
#include "model/influence/Codes.h"
#include "model/influence/Kin.h"
#include "model/world/World.h"
#include <unordered_map>
#include <algorithm>

/// Fame and culture, and whoever calls himself emperor or king.

// Fame and culture

void Influence::refreshInfluenceFamous() {
    const int before = Famous;
    static constexpr int byRank[] = {0, 640, 480, 360, 240, 180, 150, 120, 80, 50, 30, 20, 0};
    const Cities cities = getCityList(PlaceKind::AnyCity);
    double loyalty = 0;
    for (City* city : cities) loyalty += city->MinZhong;
    if (!cities.empty()) loyalty = std::trunc(loyalty / double(cities.size()));
    double fame = cut(getMathSQRT(getPeopleCount()) * loyalty / 5000) + 5.0 * double(cities.size()) +
                  2.0 * getCityCount(PlaceKind::ScenicPlace);
    if (Hero* ruler = Leader())
        fame += 2 * getMathSQRT(ruler->Credit) + (ruler->RenDe > 0 ? 100 : 0) + (ruler->TianJi > 0 ? 50 : 0) +
                byCode(ruler->QualityID.text(), {10, -50, 0, -30, -50}) +
                byCode(ruler->AmbitionID.text(), {-20, -10, 0, 10, 20});
    Famous = cut(std::max(0.0, fame)) + byRank[std::max(0, level())];
    dealData();
    if (isPlayer() && Famous != before)
        announce(news::RankOfPower, "季末重定声望：依百姓、民忠、城池与君主功绩，由" +
                                        std::to_string(before) + (Famous > before ? "升至" : "降至") +
                                        std::to_string(Famous) + "。");
}

City* seatOf(const Influence& power) {
    City* capital = power.getCapital();
    const Hero* ruler = power.Leader();
    return capital || !ruler ? capital : ruler->getPosition();
}
std::string whyNoCourt(const Influence& power) { return whyNoCourt(power.CultureID, power.Leader()); }
std::string whyNoCourt(CultureId ways, const Hero* ruler) {
    if (ways != culture::Han && ways != culture::Manchuria && ways != culture::Tibet)
        return "本势力的文化没有朝会之制。";
    return ruler && ruler->Sex != "男" ? "女主不设朝会。" : "";
}
/// The first round of a year.
void Influence::refreshCityCulture2AI() {
    if (isPlayer() || !CultureID || CultureID == culture::Han) return;
    static const std::unordered_map<::CultureId, LookId> looks = {
        {culture::Nomad, look::NomadCourt},       {culture::Japan, look::JapaneseCity},
        {culture::India, look::IndianCity},       {culture::WesternRegions, look::WesternCity},
        {culture::Manchuria, look::ManchuCity},   {culture::Europe, look::EuropeanCity},
        {culture::SouthSeas, look::SouthSeaCity}, {culture::Russia, look::RussianCity}};
    auto look = looks.find(CultureID);
    std::vector<std::string> won;
    CityId first;
    for (City* city :
         getCityList(PlaceKind::HanCity)) { // their people change first, their walls a year later
        if (city->CultureID != CultureID) {
            if (won.empty()) first = city->CityID;
            city->CultureID = CultureID, won.push_back(city->Name);
        } else if (look != looks.end()) city->LookID = look->second;
        else continue;
        city->dealData();
    }
    const Influence* lord = getInfluence(story().headOf(InfluenceID)); // a corps wins them for him
    if (!won.empty() && lord && lord->isPlayer() && lord->CultureID == CultureID)
        announce(news::Reminder, someOf(won, "城") + "的百姓已从我俗，不再易生贼患。", InfluenceID, first);
}

// Emperors and kings by their own word

static bool owns(const Influence& power, ItemId treasure) {
    Item* item = getItem(treasure);
    return item && item->DiscoverType == 0 && item->InfluenceID == power.InfluenceID;
}
static bool isFree(const Influence& power) { return lordsOf(power).empty(); }
Condition freedom(const Influence& power) {
    std::vector<std::string> lords;
    for (const Influence* lord : lordsOf(power)) lords.push_back(lord->InfluenceName);
    return {"不臣于人", lords.empty() ? "并无宗主" : "宗主" + join(lords, "、"), isFree(power)};
}
static bool hasCity(const Influence& power, int level) {
    for (City* city : power.getCityList(PlaceKind::AnyCity))
        if (city->getValue2Level() >= level) return true;
    return false;
}
/// Everybody must see it at once.
void crown(Influence& power, int level) {
    power.StyleID = Influence::getInfluenceLevelID(level);
    if (level == 1) power.removePastKing();
    power.dealData();
    if (Hero* ruler = power.Leader()) {
        ruler->ArmyCount = ruler->getArmyCount();
        ruler->dealData();
    }
    power.refreshAllCityFlag();
}

bool Influence::isReadyToKing() const {
    return owns(*this, ItemId("I104")) && level() != 1 && Famous > 1000 && isFree(*this) && hasCity(*this, 6);
}

static bool mayResign(const Hero& official, const Influence& power) {
    const City* place = official.getPosition();
    return official.QualityID == quality::Loyal && place && place->InfluenceID == power.InfluenceID &&
           may(official, power, Fate::Resigns);
}
Outcry outcryAt(const Influence& power) {
    Outcry all;
    const int fame = power.Famous;
    if (fame <= 1000 || fame > 5000) return all;
    for (Influence* other : story().getInfluenceList_Other(power.InfluenceID)) {
        if (power.isCorpsByForInfluence(other->InfluenceID)) continue;
        if (power.isLeagueWithInfluence(other->InfluenceID)) all.friends.push_back(other);
        if (other->CultureID == power.CultureID && fame <= 4000) all.enemies.push_back(other);
    }
    if (fame <= 3000)
        all.officials = which(story().getOfficalListWithoutLeader(power.InfluenceID),
                              [&](const Hero& one) { return mayResign(one, power); });
    return all;
}
static void losePowers(Influence& power, const Outcry& outcry) {
    for (Influence* other : outcry.friends) part(power, *other);
    for (Influence* other : outcry.enemies) {
        power.setInfluenceFriendly(*other, 0);
        power.setInfluenceEnemy(other->InfluenceID);
    }
    if (outcry.enemies.empty()) // he is too famous for a war, and nobody likes him for it
        for (Influence* other : story().getInfluenceList_Culture(power.CultureID))
            if (!story().isOneHouse(other->InfluenceID, power.InfluenceID) &&
                power.getLeagueFriendly(other->InfluenceID) > 30)
                power.setInfluenceFriendly(*other, 30);
}
/// His own house stands by him.
static void loseOfficials(Influence& power, int fame, int& disloyal, std::vector<std::string>& resigned) {
    Hero* ruler = power.Leader();
    for (Hero* h : story().getOfficalListWithoutLeader(power.InfluenceID)) {
        h->setHeroAction(true);
        if (!may(*h, power, Fate::Resigns)) continue;
        if (mayResign(*h, power) && randomReal() > (fame > 2000 ? 0.5 : 0.3)) {
            h->clearOffical2();
            remember(*h, h->getFullName() + "从" + power.InfluenceName + "下野了。");
            resigned.push_back(h->getFullName());
        } else if (h->QualityID != quality::Treacherous) {
            h->Honor = cut(h->Honor * 0.7);
            if (fame <= 2000 && ruler) h->Friendly += ruler->Friendly > h->Friendly ? -100 : 100;
            h->dealData();
            ++disloyal;
        }
    }
}

void Influence::setToKing() {
    const int fame = Famous;
    int disloyal = 0;
    std::vector<std::string> resigned;
    const Outcry outcry = outcryAt(*this);
    if (fame > 1000 && fame <= 5000) losePowers(*this, outcry);
    if (fame > 1000 && fame <= 3000) loseOfficials(*this, fame, disloyal, resigned);
    std::string text = InfluenceName + "已称帝。";
    if (!outcry.friends.empty()) text += "各势力纷纷与之解除盟约。";
    if (!outcry.enemies.empty()) text += "同族势力与之确认敌对关系。";
    if (disloyal) text += "官员忠诚有所下降。";
    if (!resigned.empty()) text += someOf(resigned, "人") + "请辞下野。";
    crown(*this, 1);
    notify(notice::EmperorCrowned, text);
    if (World* world = GlobalConstant::world) {
        world->reports<NewKingdom>().push_back({InfluenceID, true});
        world->reports<NewRank>().push_back({InfluenceID});
    }
}

std::string Influence::getNewInfluenceName() const {
    static const std::unordered_map<std::string, const char*> houses = {
        {"刘", "汉"},   {"曹", "魏"},   {"公孙", "燕"}, {"孙", "吴"}, {"李", "唐"}, {"赵", "宋"},
        {"司马", "晋"}, {"田", "齐"},   {"姬", "周"},   {"柴", "周"}, {"嬴", "秦"}, {"赢", "秦"},
        {"朱", "明"},   {"耶律", "辽"}, {"完颜", "金"}, {"陈", "陈"}, {"杨", "隋"}, {"萧", "梁"}};
    Hero* ruler = Leader();
    auto house = houses.find(ruler ? ruler->FamilyName : "");
    const int year = story().nGameYear;
    const char* name = house != houses.end() ? house->second
                       : year > 1300         ? "明"
                       : year > 970          ? "宋"
                       : year > 630          ? "唐"
                       : year > 580          ? "隋"
                       : year > -210         ? "汉"
                       : year > -220         ? "秦"
                                             : "周";
    return name + std::string("朝");
}

/// "唐朝" and "唐国" are both Tang.
static std::string withoutEnding(const std::string& name) {
    for (const std::string ending : {"皇朝", "王国", "朝", "国"})
        if (name.size() > ending.size() && name.ends_with(ending))
            return name.substr(0, name.size() - ending.size());
    return name;
}
bool isNameTaken(const std::string& name, InfluenceId whose) {
    return std::ranges::any_of(story().getInfluenceList(), [&](const Influence* other) {
        return other->InfluenceID != whose && withoutEnding(other->InfluenceName) == withoutEnding(name);
    });
}
std::string nameOfItsOwn(const std::string& wished, InfluenceId whose) {
    if (!isNameTaken(wished, whose)) return wished;
    for (const char* before : {"后", "新", "北", "南", "东", "西"})
        if (const std::string name = before + wished; !isNameTaken(name, whose)) return name;
    return wished;
}

/// An old kingdom: its capital, and the treasure that proves the claim.
struct Kingdom {
    const char *seat, *treasure, *name;
};
static const Kingdom* kingdomOf(const City& seat) {
    static constexpr Kingdom kingdoms[] = {
        {"C2", "TS01", "吴"},  {"C34", "TS02", "蜀"}, {"C53", "TS03", "徐"}, {"C52", "TS04", "魏"},
        {"C39", "TS05", "秦"}, {"C60", "TS06", "齐"}, {"C66", "TS07", "赵"}, {"C28", "I106", "楚"},
        {"C56", "I124", "宋"}, {"C9", "I103", "越"},  {"C64", "I107", "晋"}, {"C36", "I120", "凉"},
        {"C313", "I121", "燕"}};
    for (auto& kingdom : kingdoms)
        if (seat.CityID == kingdom.seat) return &kingdom;
    return nullptr;
}
Claim claimTo(const Influence& power, const City& seat) {
    auto* kingdom = kingdomOf(seat);
    const City* greatest = nullptr;
    for (const City* city : power.getCityList(PlaceKind::AnyCity))
        if (!greatest || city->getValue2Level() > greatest->getValue2Level()) greatest = city;
    return {kingdom && owns(power, ItemId(kingdom->treasure)), power.Famous > 1000, isFree(power),
            hasCity(power, 5), greatest ? greatest->Name + greatest->getLevelName() : "尚无城市"};
}
/// Nothing in the game calls it.
bool Influence::isReadyToKing2(const City& seat) const {
    const Claim claim = claimTo(*this, seat);
    return level() != 1 && level() != 2 && claim.treasure && claim.fame && claim.free && claim.city;
}
void Influence::setToKing2(City& seat) {
    Hero* ruler = Leader();
    const std::string claimant = ruler ? ruler->getFullName() : InfluenceName;
    if (const std::string name = getInfluenceNameToKing2(seat); !name.empty())
        InfluenceName = name + "国", FlagName = name;
    crown(*this, 2);
    notify(notice::KingProclaimed,
           claimant + "在" + seat.Name + "称王，改国号“" + InfluenceName + "”，旗号“" + FlagName + "”。");
}
std::string Influence::getItemNameToKing2(const City& seat) const {
    auto* kingdom = kingdomOf(seat);
    Item* treasure = kingdom ? getItem(ItemId(kingdom->treasure)) : nullptr;
    return treasure ? treasure->Name : "";
}
std::string Influence::getInfluenceNameToKing2(const City& seat) const {
    auto* kingdom = kingdomOf(seat);
    return kingdom ? nameOfItsOwn(kingdom->name, InfluenceID) : "";
}
