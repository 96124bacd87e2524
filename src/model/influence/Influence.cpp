#include "model/influence/Influence.h"
#include "model/influence/FlagColor.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Powers.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/goods/Item.h"
#include "model/influence/Announce.h"
#include "model/influence/Mutiny.h"
#include "model/influence/Throne.h"
#include "model/world/AskAbove.h"
#include "model/world/World.h"
#include "stage/Utf8.h"
#include <algorithm>
#include <cmath>

void Influence::dealData() {
    Famous = std::max(Famous, 0);
    Money = std::clamp(Money, 0, MAX_MONEY);
    Food = std::clamp(Food, 0, MAX_FOOD);
    FoodPrice = std::max(FoodPrice, 1);
    story().changed(*this);
}

bool Influence::addInfluence() {
    InfluenceID.clear();
    Influence* filed = story().addInfluence(*this);
    if (filed) InfluenceID = filed->InfluenceID;
    return filed;
}

/// Nothing may name a power that is no more. The player's own stays, ended: the game still speaks of it.
void Influence::deleteInfluence() {
    if (isShow > 0 || isPlayer()) return;
    const InfluenceId id = InfluenceID;
    clearLeagueInfo();
    for (Hero* h : story().getAllHeroList())
        if (h->InfluenceID == id && !h->clearOffical2()) h->setInfluence({});
    for (Item& item : story().tItem)
        if (item.InfluenceID == id) item.InfluenceID.clear(), item.dealData();
    story().deleteInfluence(id);
}

bool Influence::isPlayer() const { return GlobalConstant::isPlayer(InfluenceID); }
Hero* Influence::Leader() const { return getHero(LeaderID); }
Hero* Influence::Counsellor() const { return getHero(CounsellorID); }

void Influence::setMoney(double change) {
    Money = clamped(Money + change, 0, MAX_MONEY);
    dealData();
}
void Influence::setFood(double change) {
    Food = clamped(Food + change, 0, MAX_FOOD);
    dealData();
}
void Influence::setFamous(int change) {
    Famous = sum(Famous, change);
    dealData();
}
std::string Influence::getMoney() const { return doNumber(Money, 2, "两"); }
std::string Influence::getFood() const { return doNumber(Food, 2, "石"); }

// Marks of deeds and works, and the farm-land system among them

void Influence::setEvents(PowerEventId code) {
    if (Events.add(code)) dealData();
}
void Influence::removeEvents(PowerEventId code) {
    if (Events.remove(code)) dealData();
}
bool Influence::isEvent(PowerEventId code) const { return code && Events.has(code); }
void Influence::refreshInfluenceEvents() {
    if (!story().isFstRoundOfYear()) return;
    for (PowerEventId deed : {marker::TaishanSacrifice, marker::YellowEmperor, marker::FlameEmperor,
                              marker::Confucius, marker::Ancestors, marker::TreasureShips})
        removeEvents(deed);
}

struct FarmlandSystem {
    const char* code;
    Influence::Farmland value;
};
static constexpr FarmlandSystem farmlands[] = {{"U1", {0.4, 0.5, 0.999}},
                                               {"U2", {0.6, 0.6, 0.9}},
                                               {"U3", {0.5, 0.8, 0.97}},
                                               {"U4", {0.8, 0.6, 0.94}},
                                               {"U5", {0.2, 0.2, 0.995}}};
static const FarmlandSystem* rowOf(PowerEventId code) {
    for (auto& system : farmlands)
        if (code == system.code) return &system;
    return nullptr;
}
PowerEventId Influence::getFarmlandSystem() const {
    for (PowerEventId code : Events)
        if (rowOf(code)) return code;
    return farmland::WellField;
}
Influence::Farmland Influence::getFarmlandValue(PowerEventId system) {
    auto* found = rowOf(system);
    return found ? found->value : Farmland();
}
void Influence::clearFarmlandSystem() {
    for (auto& system : farmlands) Events.remove(PowerEventId(system.code));
    dealData();
}

int Influence::getInfluenceLevel(RankId rank) {
    for (int level = 1; level <= 12; ++level)
        if (getInfluenceLevelID(level) == rank) return level;
    return -1;
}
RankId Influence::getInfluenceLevelID(int level) {
    static const RankId ranks[] = {rank::Emperor,      rank::King,     rank::Duke,
                                   rank::GreatGeneral, rank::General,  rank::RegionalGovernor,
                                   rank::Inspector,    rank::Governor, rank::Commander,
                                   rank::Magistrate,   rank::Chief,    rank::Lowest};
    return ranks[level >= 1 && level <= 12 ? level - 1 : 11];
}

void Influence::refreshCityTrainingCount() {
    CityTrainingCount = 0;
    dealData();
}
void Influence::refreshBuyFoodCount() {
    BuyFoodCount = 0;
    dealData();
}
void Influence::setFoodBusiness(bool on) {
    isFoodBusiness = on;
    dealData();
}
void Influence::setSelectGenius(bool on) {
    isSelectGenius = on;
    dealData();
}

void Influence::setLeader(HeroId ruler) {
    if (ruler == LeaderID) return;
    LeaderID = ruler;
    dealData();
    if (Hero* leader = Leader()) leader->beInfluenceLeader(InfluenceID), recallEnvoy(*leader);
}
void Influence::setCounsellor(HeroId counsellor) {
    if (counsellor == CounsellorID) return;
    CounsellorID = counsellor;
    dealData();
}
void Influence::updateLeaderCredit() {
    if (Hero* ruler = Leader())
        ruler->setCredit(cut(getAllCityCount() * 0.6 + double(getOffical().size()) * 0.3));
}

void Influence::refreshAllCityFlag() const {
    if (World* world = GlobalConstant::world)
        for (City* city : getCityList()) world->touched(*city);
}
int Influence::getLastDays2Year() { return 360 - (story().nGameMonth * 3 + story().nGameRound) * 10; }

static std::string randomColor() {
    char text[16];
    std::snprintf(text, sizeof text, "0x%x", unsigned(cut(randomReal() * 0xffffff)));
    return text;
}
double apart(const std::string& color, const std::string& other) {
    const long a = std::strtol(color.c_str(), nullptr, 16), b = std::strtol(other.c_str(), nullptr, 16);
    auto way = [&](int shift) { return double((a >> shift & 255) - (b >> shift & 255)); };
    return std::hypot(way(0), way(8), way(16));
}
/// Of some by chance the one that nobody's flag comes near.
static std::string newColor() {
    std::string best;
    double farthest = -1;
    for (int i = 0; i < 20; ++i) {
        const std::string color = randomColor();
        double nearest = 1000;
        for (const Influence* power : story().getInfluenceList())
            nearest = std::min(nearest, apart(color, power->Color));
        if (nearest > farthest) farthest = nearest, best = color;
    }
    return best;
}
Influence Influence::founded(const Hero& ruler, RankId rank, int money, int food) {
    Influence draft;
    draft.nameAfter(ruler);
    draft.StyleID = rank;
    draft.Money = money, draft.Food = food;
    draft.isShow = 1;
    draft.CultureID = ruler.CultureID;
    draft.TextColor = randomColor(), draft.Color = newColor();
    return draft;
}
bool isNamedAfterSomebody(const Influence& power) {
    for (const Hero& hero : story().tHero)
        if (hero.getFullName() == power.InfluenceName) return true;
    return false;
}
void Influence::nameAfter(const Hero& ruler) {
    InfluenceName = nameOfItsOwn(ruler.getFullName(), InfluenceID);
    const std::string& name = ruler.FamilyName.empty() ? ruler.Name : ruler.FamilyName;
    FlagName = stage::toUtf8(stage::fromUtf8(name).substr(0, 1));
}

/// The land is the player's, and those who are left serve him: once he reads so, and the chronicle keeps it.
static void tellOfUnity(const Influence& player) {
    if (!player.isPlayer() || GlobalConstant::isTrainingMode) return; // the lessons know nobody else
    for (const Influence* other : story().getInfluenceList_Other(player.InfluenceID))
        if (!player.isAttachedWithInfluence(other->InfluenceID) &&
            !story().isOneHouse(player.InfluenceID, other->InfluenceID))
            return;
    static const std::string unity = "天下一统";
    if (!story().getInformationVicissitudeByName(unity).empty()) return;
    const std::string words = player.InfluenceName + "扫平群雄，四海之内再无敌国，" + unity + "。";
    story().addInformationVicissitude(words);
    const int years = story().getPlayerYears();
    const std::string reign = years ? "陛下在位" + std::to_string(years) + "年，终成大业。" : "";
    if (World* world = GlobalConstant::world)
        world->reports<CampaignPage>().push_back(
            {{unity, "story/Roziz_IzaVav/images/events/unified.jpg", words + reign}});
}

void Influence::refreshInfluence() {
    const StoryInfo& date = story();
    if (isShow <= 0) return deleteInfluence();
    if (!setSuccession()) return;
    refreshInfluenceInfo();
    if (World* world = GlobalConstant::world) {
        auto& hosts = world->ofRound<std::vector<EmperorsHost>>();
        if (std::find(hosts.begin(), hosts.end(), EmperorsHost{InfluenceID}) != hosts.end())
            updateLevelByPastKing();
    }
    if (isFoodBusiness) setFoodBusiness(false);
    refreshFoodPrice();
    if (date.isLastRoundOfSeason()) refreshInfluenceFamous();
    if (date.isFstRoundOfYear()) {
        if (!isPlayer()) refreshFood2AI();
        refreshCityCulture2AI();
        refreshCityTrainingCount();
        refreshBuyFoodCount();
        refreshInfluenceLeague();
    }
    if (date.isLastRoundOfYear()) refreshLostFood();
    if (date.isSecRoundOfSeason()) {
        refreshAttachedInfluence();
        refreshChaoGong();
        setFree2ArmyCount();
        refreshInfluenceSellFoodBusiness();
        refreshInfluenceBuyFoodBusiness();      // after the surplus men went home
        if (isPlayer()) tellOfMutineers(*this); // they rise in the next ten days
    }
    if (date.isFstRoundOfSeason()) {
        setSelectGenius(false);
        getNewHero();
        updateInfluenceLevel();
        checkMoNanGreatWall();
        checkGuanZhongGreatWall();
        checkLiangZhouGreatWall();
        if (date.isWinter() && isPlayer() && date.getPlayerAchievement().size() > 1) setNomadAttack();
    }
    if (isPlayer() && date.isFstRoundOfMonth() &&
        (date.nGameMonth == 0 || date.nGameMonth == 4 || date.nGameMonth == 6 || date.nGameMonth == 9))
        refreshFood();
    if (date.isThirdRoundOfMonth()) {
        refreshMoney();
        refreshInfluenceCounsellor();
        refreshInfluenceOfficalCommission();
        takeBackPrisoner();
    }
    if (date.isSecRoundOfMonth()) {
        updateLeaderCredit();
        refreshQueen();
        setFriendlyMatchLeader();
        refreshInfluenceMoveHero();
        refreshInfluenceArmyDistribution();
    }
    if (date.isThirdRoundOfSeason()) {
        refreshSetItem2Hero();
        refreshHeroResign();
        refreshAttachedInfluenceResign();
        refreshGetWifebyOffical();
    }
    if (date.isFourthRoundOfSeason()) {
        addFoodByCanal();
        useResourceByConstruction();
        refreshTeacherAndStudent();
    }
    refreshInfluenceEvents();
    refreshFoodStatus();
    tellOfUnity(*this);
}
