#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Powers.h"
#include "data/rules/RulesCity.h"
#include "data/rules/RulesInfluence.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/world/World.h"
#include <unordered_map>

/// The ladder of ranks, S12 to S1, and the deposed emperors, whom it pays to shelter.

/// What the next rank asks for. The columns after the seat hold for the player alone.
struct Step {
    int people = 0, money = 0, fame = 0, cities = 0, areas = 0;
    bool placed = false;               ///< the ruler must stand in a place
    int credit = 0, seat = 0, fee = 0; ///< seat: least level of the city where he stands, 0 for any
};
static constexpr Step steps[13] = { // by the rank that is left
    {},
    {},
    {40000000, 110000000, 1000, 25, 1, true, 30000, 7, 10000000},
    {35000000, 100000000, 900, 20, 1, true, 20000, 6, 9000000},
    {25000000, 90000000, 800, 15, 1, false, 15000, 0, 8000000},
    {10000000, 80000000, 600, 10, 1, true, 12000, 5, 7000000},
    {5000000, 60000000, 500, 5, 1, false, 8000, 0, 5000000},
    {3000000, 10000000, 400, 3, 1, true, 5000, 4, 500000},
    {500000, 1100000, 300, 1, 0, false, 3000, 0, 100000},
    {150000, 0, 200, 0, 0, false, 1000, 0, 0},
    {80000, 0, 100, 0, 0, false, 500, 0, 0},
    {30000},
    {3000}};

static bool isReady(const Influence& power, const Hero& ruler, const Step& step) {
    if (power.Money < step.money || power.Famous < step.fame || (step.placed && !ruler.Position))
        return false;
    if (power.isPlayer()) {
        City* seat = ruler.getPosition();
        if (ruler.Credit < step.credit || (step.seat && (!seat || seat->getValue2Level() < step.seat)))
            return false;
    }
    return power.getPeopleCount() >= step.people && power.getCityCount() >= step.cities &&
           (!step.areas || int(power.getWholeArea().size()) >= step.areas);
}

static void refreshCommand(Hero& ruler) {
    ruler.ArmyCount = ruler.getArmyCount();
    ruler.dealData();
}

/// The fee goes to the court, which sits where the old emperor lives; an emperor keeps it in his capital.
static void payCourt(Influence& power, int fee) {
    if (!power.isPlayer() || !fee) return;
    power.setMoney(-fee);
    City* court = power.level() == 1 ? nullptr : power.getPastKingCity();
    if (!court) court = power.getCapital();
    if (court) court->addExtraContent(City::money, court->getExtraContent(City::money) + fee);
    bookMoney(power, "influencelevel", fee);
}

static void tellPromotion(Influence& power, Hero& ruler) {
    if (!story().getInfluenceStyle(power.StyleID)) return;
    const int level = power.level();
    const std::string name = ruler.getFullName(), title = power.getInfluenceStyle();
    std::string of;
    if (level == 5 || level == 6) {
        const auto areas = power.getWholeArea();
        auto* area = randomOf(areas);
        auto* row = area ? story().getCityArea(*area) : nullptr;
        if (row) of = row->Area;
    } else if (level == 7 || level == 8) {
        if (City* capital = power.getCapital()) of = capital->Name;
    }
    const std::string text = level == 1 ? name + "称帝" : "册封" + name + "为" + of + title;
    ruler.setHistory2Offical(story().nGameRounds, power.InfluenceName, level == 1 ? "称帝" : "敕" + title);
    if (power.isPlayer()) story().addInformationVicissitude(text);
    announce(news::RankOfPower, text, power.InfluenceID);
}

void Influence::updateInfluenceLevel() {
    Hero* ruler = Leader();
    const int from = level();
    if (!ruler || from < 2 || !isReady(*this, *ruler, steps[from]) || (from == 2 && !isExitPastKing()))
        return;
    riseTo(from - 1);
    payCourt(*this, steps[from].fee);
    if (from == 2) removePastKing();
    dealData();
}

bool Influence::riseTo(int rank) {
    if (rank < 1 || (level() >= 1 && level() <= rank)) return false;
    StyleID = getInfluenceLevelID(rank);
    dealData();
    if (isPlayer() && rank <= 4 && GlobalConstant::world) {
        if (rank == 1) GlobalConstant::world->reports<NewKingdom>().push_back({InfluenceID});
        GlobalConstant::world->reports<NewRank>().push_back({InfluenceID});
    }
    if (Hero* ruler = Leader()) tellPromotion(*this, *ruler), refreshCommand(*ruler);
    return true;
}

// Deposed emperors

static bool isHeldBy(const Hero& emperor, InfluenceId power) {
    City* place = emperor.getPosition();
    return place && place->InfluenceID == power;
}
bool Influence::isExitPastKing() const {
    const Heroes emperors = story().getPastKing(CultureID);
    return emperors.empty() || std::any_of(emperors.begin(), emperors.end(),
                                           [this](Hero* emperor) { return isHeldBy(*emperor, InfluenceID); });
}
City* Influence::getPastKingCity() const {
    for (Hero* emperor : story().getPastKing(CultureID))
        if (City* place = emperor->getPosition()) return place;
    return nullptr;
}
void Influence::removePastKing() {
    for (Hero* emperor : story().getPastKing(CultureID)) {
        if (!isHeldBy(*emperor, InfluenceID)) continue;
        emperor->clearOffical2();
        if (GlobalConstant::world) GlobalConstant::world->touched(*emperor->getPosition());
    }
}
void Influence::updateLevelByPastKing() { riseTo(4); }

/// Historic capitals where a deposed emperor finds shelter, by the culture of the ruler who sends him there.
static const std::vector<const char*>& sheltersOf(CultureId culture) {
    static const std::unordered_map<CultureId, std::vector<const char*>> shelters = {
        {culture::Han, {"咸阳", "周",   "邯郸", "会稽", "大梁", "蜀",   "长安", "洛阳", "许昌", "成都",
                        "襄阳", "邺城", "建康", "汴梁", "京兆", "江宁", "北京", "南京", "西安", "开封"}},
        {culture::Nomad, {"胡", "辽西鲜卑", "单于庭", "可敦城"}},
        {culture::Japan, {"倭", "邪马台", "镰仓"}},
        {culture::India, {"龟兹", "焉耆"}},
        {culture::WesternRegions, {"华氏城", "占婆"}},
        {culture::Manchuria, {"建州卫"}},
        {culture::Europe, {"马尼拉", "雅加达"}},
        {culture::Tibet, {"成都"}},
        {culture::SouthSeas, {"马尼拉", "雅加达"}},
        {culture::Russia, {"察里津"}}};
    static const std::vector<const char*> none;
    auto found = shelters.find(culture);
    return found == shelters.end() ? none : found->second;
}
City* Influence::movePastKingMoveCity(int x, int y, CityId except) const {
    Hero* ruler = Leader();
    if (!ruler) return nullptr;
    City* nearest = nullptr;
    double least = 0;
    for (const char* name : sheltersOf(ruler->CultureID)) {
        const Cities cities = story().getCityByName(name);
        if (cities.empty() || cities.front()->CityID == except) continue;
        const double distance = getLineDistance(cities.front()->nX - x, cities.front()->nY - y);
        // The place that he is leaving lies nearest of all, and serves only when it comes last.
        if (least == 0 || distance < least) nearest = cities.front(), least = distance;
    }
    return nearest;
}

// Titles and standing

std::string Influence::getInfluenceStyle() const {
    auto* rank = story().getInfluenceStyle(StyleID);
    return rank ? rank->Style.of(CultureID) : "";
}
std::string Influence::getNextLevelName() const {
    auto* rank = level() > 1 ? story().getInfluenceStyle(getInfluenceLevelID(level() - 1)) : nullptr;
    return rank ? rank->Style.exactly(CultureID) : "";
}
std::string Influence::getInfluenceCulture() const {
    auto* culture = story().getCulture(CultureID);
    return culture ? culture->Culture : "";
}

bool Influence::isUpdateLevelEnabled() const {
    if (!isPlayer()) return true;
    const Heroes emperors = story().getPastKing(CultureID);
    const Influences kingdoms = story().getKingdom(CultureID);
    if (emperors.empty() && kingdoms.empty()) return true;
    // The higher the rank, the better the court must think of him.
    const int rank = level();
    const int asked = rank >= 3 && rank <= 11 ? 130 - rank * 10 : 1000;
    for (Hero* emperor : emperors) {
        City* place = emperor->getPosition();
        if (!place) continue;
        const int friendly = getLeagueFriendly(place->InfluenceID);
        if (place->InfluenceID == InfluenceID || friendly >= (rank == 4 ? 91 : asked)) return true;
    }
    return std::any_of(kingdoms.begin(), kingdoms.end(),
                       [&](Influence* p) { return getLeagueFriendly(p->InfluenceID) > asked - 10; });
}
