#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/Which.h"
#include "data/codes/Powers.h"
#include "data/rules/RulesCity.h"
#include "data/rules/RulesInfluence.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Throne.h"
#include "model/world/World.h"
#include <algorithm>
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

/// Where the ruler has to live. No city grows to the highest levels by itself, but a capital can be built.
static Condition residence(const Influence& power, int level) {
    const City* seat = power.Leader()->getPosition();
    const bool met = seat && seat->getValue2Level() >= level;
    const CityLevelRow* row = story().getCityLevel(City::getLevelStringName(level));
    const std::string asked = level && row ? row->Name + (level < 7 ? "以上大城" : "大城或国都") : "城中";
    std::string now = seat ? "现驻" + seat->Name + seat->getLevelName() : "现不在城中";
    if (!met && power.isPlayer()) {
        Cities great = which(power.getCityList(PlaceKind::AnyCity),
                             [=](const City& city) { return city.getValue2Level() >= level; });
        std::ranges::stable_sort(great, std::greater(), &City::People);
        if (great.size() > 2) great.resize(2);
        std::vector<std::string> names;
        for (const City* city : great) names.push_back(city->Name);
        now += !names.empty()              ? "，可移驻" + join(names, "、")
               : whyNoCourt(power).empty() ? "，可在朝会上兴建国都"
                                           : "，尚无这样的城池";
    }
    return {"君主须驻" + asked, now, met};
}
/// Who would be emperor must have the fallen one in his hands.
static Condition guardianship(const Influence& power) {
    std::string where;
    for (const Hero* emperor : story().getPastKing(power.CultureID))
        if (const City* place = emperor->getPosition(); place && where.empty())
            where = emperor->getFullName() + "现居" + place->Name;
    return {"旧帝须在我方城中", where.empty() ? "旧帝不知所在" : where, power.isExitPastKing()};
}
std::vector<Condition> nextRankAsks(const Influence& power) {
    const Hero* ruler = power.Leader();
    const int from = power.level();
    if (!ruler || from < 2) return {};
    const Step& step = steps[from];
    std::vector<Condition> all;
    auto figure = [&](const char* what, int asked, double ours, const char* unit) {
        if (asked > 0)
            all.push_back({what + doNumber(asked, 2, unit), "现有" + doNumber(ours, 2, unit), ours >= asked});
    };
    figure("人口", step.people, power.getPeopleCount(), "人");
    figure("金钱", step.money, power.Money, "两");
    figure("声望", step.fame, power.Famous, "");
    figure("城池", step.cities, power.getCityCount(), "座");
    if (step.areas) figure("统领整个区域", step.areas, double(power.getWholeArea().size()), "处");
    if (power.isPlayer()) figure("君主功绩", step.credit, ruler->Credit, "");
    if (step.placed) all.push_back(residence(power, power.isPlayer() ? step.seat : 0));
    if (from == 2 && !story().getPastKing(power.CultureID).empty()) all.push_back(guardianship(power));
    return all;
}
bool savesForNextRank(const Influence& power) {
    const double asked = power.level() < 2 ? 0 : steps[power.level()].money;
    return power.Money >= asked / 2 && power.Money * 0.75 < asked &&
           std::ranges::count(nextRankAsks(power), false, &Condition::met) == (power.Money < asked);
}
std::string priceOfNextRank(const Influence& power) {
    const int from = power.level();
    if (from < 2) return "";
    const int fee = steps[from].fee;
    const bool deposes = from == 2 && !story().getPastKing(power.CultureID).empty();
    return (fee ? "，届时缴纳" + doNumber(fee, 2, "两") : "") + (deposes ? "，城中旧帝废为庶民" : "");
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
    }
    const City* capital = power.getCapital();
    if (capital && (level == 7 || level == 8)) of = capital->Name;
    // A region's name takes the place of the 州 in 州牧: 兖州牧, 东海诸岛牧.
    const bool governs = !of.empty() && title.starts_with("州");
    const std::string text =
        level == 1 ? name + "称帝" : "册封" + name + "为" + of + title.substr(governs ? 3 : 0);
    ruler.setHistory2Offical(story().nGameRounds, power.InfluenceName, level == 1 ? "称帝" : "敕" + title);
    if (power.isPlayer()) story().addInformationVicissitude(text);
    announce(news::RankOfPower, text, power.InfluenceID, capital ? capital->CityID : CityId());
}

void Influence::updateInfluenceLevel() {
    const int from = level();
    const auto all = nextRankAsks(*this);
    const auto missing = std::ranges::find(all, false, &Condition::met);
    if (missing != all.end() && isPlayer() && std::ranges::count(all, false, &Condition::met) == 1)
        announce(news::RankOfPower, "我方晋升" + getNextLevelName() + "只差一项：" + missing->caption + "，" +
                                        missing->text + "。条件齐备，季初便自行晋升" +
                                        priceOfNextRank(*this) + "。");
    if (all.empty() || missing != all.end()) return;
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
    return place && story().isOneHouse(place->InfluenceID, power);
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
Heroes emperorsHeldBy(const Influence& power) {
    return which(story().getPastKing(power.CultureID),
                 [&](const Hero& emperor) { return isHeldBy(emperor, power.InfluenceID); });
}
void Influence::removePastKing() {
    for (Hero* emperor : emperorsHeldBy(*this)) {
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

std::string Influence::titleOf(RankId rank) const {
    auto* row = story().getInfluenceStyle(rank);
    return row ? row->Style.of(CultureID) : "";
}
std::string Influence::getInfluenceStyle() const { return titleOf(StyleID); }
std::string Influence::getNextLevelName() const {
    auto* rank = level() > 1 ? story().getInfluenceStyle(getInfluenceLevelID(level() - 1)) : nullptr;
    return rank ? rank->Style.exactly(CultureID) : "";
}
std::string Influence::getInfluenceCulture() const {
    auto* culture = story().getCulture(CultureID);
    return culture ? culture->Culture : "";
}

/// Nothing in the game calls it.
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
        if (isHeldBy(*emperor, InfluenceID) || friendly >= (rank == 4 ? 91 : asked)) return true;
    }
    return std::any_of(kingdoms.begin(), kingdoms.end(),
                       [&](Influence* p) { return getLeagueFriendly(p->InfluenceID) > asked - 10; });
}
