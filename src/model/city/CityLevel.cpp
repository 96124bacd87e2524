#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Places.h"
#include "data/rules/Rules.h"
#include "model/influence/Announce.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/world/World.h"

/// How a place rises: by its development, and the player's cities also by prosperity and goods delivered.

static const LevelId levels[] = {level::Unknown, level::Empty, level::One, level::Two,   level::Three,
                                 level::Four,    level::Five,  level::Six, level::Seven, level::Capital};
static constexpr const char* levelNames[] = {"未发现", "空地", "一级", "二级", "三级",
                                             "四级",   "五级", "六级", "七级", "都城"};

static int indexOf(LevelId level) {
    for (int i = 0; i < 10; ++i)
        if (levels[i] == level) return i;
    return -1;
}

bool City::isLevel(int n) const { return n >= -1 && n <= 8 && LevelID == levels[n + 1]; }
int City::getValue2Level() const { return std::max(0, indexOf(LevelID) - 1); }
int City::getLevelValue(LevelId level) {
    int i = indexOf(level);
    return i < 0 ? 1 : i - 1;
}
LevelId City::getLevelStringName(int n) { return n >= -1 && n <= 8 ? levels[n + 1] : levels[2]; }
const char* City::getLevel2Name(LevelId level) {
    int i = indexOf(level);
    return levelNames[i < 0 ? 2 : i];
}

int City::getLevelFrame() const {
    if (auto* row = story().getCityLevel(LevelID)) return row->Frame;
    if (!isLevel(8)) return 0;
    return LookID == look::HarbourCity || LookID == look::City2 || LookID == look::City3 ||
                   LookID == look::WaterCity || LookID == look::City5
               ? 10
               : 9;
}
/// Nothing in the game calls it.
bool City::isTopLevel() const {
    auto* look = story().getCityLook(LookID);
    return !look || look->MaxFrame <= getLevelFrame();
}
std::string City::getLevelName() const {
    auto* row = story().getCityLevel(LevelID);
    return row ? row->Name : "";
}

double City::getBoom() const { return isOfPlayer() ? ExtraContent.boom.value_or(0) : 0; }

void City::setBoom(int delta) {
    if (!isOfPlayer()) return;
    ExtraContent.boom =
        std::clamp(std::trunc(ExtraContent.boom.value_or(0) + delta), 0.0, double(MAX_NEED_VALUE));
    dealData();
}
/// Nothing in the game calls it.
void City::resetBoom() {
    if (!isOfPlayer() || !ExtraContent.boom) return;
    ExtraContent.boom = 0;
    dealData();
}

void City::setNeed(const std::string& goods, int delta) {
    if (!isOfPlayer() || !ExtraContent.need) return;
    for (auto& need : *ExtraContent.need)
        if (need.name == goods) {
            need.count = clamped(need.count + delta, 0, MAX_NEED_VALUE);
            return dealData();
        }
}

void City::getNeedBySelf() {
    if (!isOfPlayer() || !ExtraContent.need) return;
    for (Speciality* goods : getCitySpeciality())
        for (auto& need : *ExtraContent.need)
            if (need.name == goods->Name) need.count -= std::min<double>(need.count, goods->Count);
    dealData();
}

bool City::risesByGoods() const {
    const int level = getLevelValue(LevelID);
    return isOfPlayer() && isMatchCityLook(PlaceKind::RegularCity) && level > 0 && level < 7 &&
           ExtraContent.need;
}
bool City::isNeedOK() const {
    if (!isOfPlayer() || !ExtraContent.boom || !ExtraContent.nextboom) return true;
    if (*ExtraContent.boom < *ExtraContent.nextboom) return false;
    if (ExtraContent.need)
        for (auto& need : *ExtraContent.need)
            if (need.count > 0) return false;
    return true;
}

void City::setNextNeed() {
    int level = getValue2Level();
    if (!isOfPlayer() || level < 1 || level > 6) return;
    double factor = 1 + People / 500000.0;
    std::vector<CityExtra::Need> needs;
    ExtraContent.nextboom = 0;
    if (auto* next = story().getCityLevel(getLevelStringName(level + 1))) {
        for (auto& need : next->Need.goods)
            needs.push_back({need.name, double(clamped(need.count * factor, 0, MAX_NEED_VALUE))});
        ExtraContent.nextboom = next->Boom;
    }
    ExtraContent.need = std::move(needs);
    if (!ExtraContent.boom) ExtraContent.boom = 0; // what was gathered before carries over
    dealData();
}

/// Told only while a round runs: otherwise the player has raised the place himself.
static void reportRise(const City& city) {
    World* world = GlobalConstant::world;
    if (!world || !GlobalConstant::myActionStatus) return;
    announceOf(news::PlaceRises, city, "升级了！");
    world->addInformationItem(inYellow(city.Name) + "升级了", World::getCenterPoint(city), city.InfluenceID);
}

void City::updateLevel() {
    struct Step {
        int from, chengFang, average, people;
    };
    static constexpr Step steps[] = {{1, 300, 300, 0},      {2, 400, 400, 100000},  {3, 500, 500, 300000},
                                     {4, 600, 600, 500000}, {5, 900, 700, 1000000}, {6, 900, 800, 2000000}};
    int level = getLevelValue(LevelID);
    if (isMatchCityLook(PlaceKind::SettledPlace) && level >= 0 && level <= 6) {
        int average =
            cut(std::ceil((MinZhong + NongYe + GongYe + ShangYe + ZhiAn + MinSheng + ShengYu) / 7.0));
        bool rises = level == 0 && average >= 200;
        if (level > 0 && (!risesByGoods() || isNeedOK())) {
            const Step& step = steps[level - 1];
            rises = ChengFang >= step.chengFang && average >= step.average && People >= step.people;
        }
        if (rises) {
            reportRise(*this);
            LevelID = getLevelStringName(level + 1);
            dealData();
            if (isOfPlayer()) setNextNeed();
            else addNewArmyStyle2AI();
            return;
        }
    }
    getNeedBySelf();
}
