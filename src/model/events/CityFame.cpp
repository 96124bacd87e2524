#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/influence/Announce.h"
#include "model/events/Events.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/goods/Speciality.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"
#include <array>

/// Once a year each of twelve titles goes to the most remarkable city of its kind. Whoever holds one sits out
/// a year.

namespace {

constexpr double out = -1; ///< doesn't compete

double share(double part, double whole) { return whole > 0 ? cut(part / whole) : 0; }
bool full(int value) { return value >= 999; }

void scholars(City& c) {
    for (Hero* hero : c.getCityOffical()) hero->Knowledge += chance(0.5) ? 1 : 2, hero->dealData();
}
void merchants(City& c) {
    for (Speciality* goods : c.getCitySpeciality())
        if (goods->Count < City::MAX_SPECIALITY) goods->Count = City::MAX_SPECIALITY, goods->dealData();
}
void longLives(City& c) {
    for (Hero* hero : c.getCityOffical()) hero->DeathRound += 10 + cut(randomReal() * 62), hero->dealData();
}
void builders(City& c) {
    Heroes officials = randomSort(c.getCityOffical());
    std::erase_if(officials, [](Hero* hero) { return hero->ShenGong > 0; });
    if (officials.size() > 2) officials.resize(2);
    for (Hero* hero : officials) hero->ShenGong = 1, hero->dealData();
}

struct Gain {
    int CityFields::*value;
    int amount;
};
struct Title {
    double (*score)(const City&);
    int growth; ///< people, in percent
    std::array<Gain, 2> gains;
    void (*blessing)(City&);
    int report;
    const char* news;
};
constexpr Gain nothing{nullptr, 0};

const Title titles[] = {
    {[](const City& c) { return full(c.MinZhong) && full(c.ZhiAn) ? double(c.People) : out; },
     0,
     {{{&City::ShengYu, 20}, nothing}},
     nullptr,
     17,
     "获得“大治之城”的称号"},
    {[](const City& c) { return c.getCityPerFoodWithoutTaxAvg() > 200 ? c.getCityPerFoodForPeople() : out; },
     0,
     {{{&City::ShengYu, 20}, nothing}},
     nullptr,
     18,
     "获得“富饶之城”的称号"},
    {[](const City& c) { return full(c.ShangYe) && full(c.GongYe) ? c.getCityPerTaxForPeople() : out; },
     0,
     {{{&City::ShengYu, 15}, nothing}},
     nullptr,
     19,
     "获得“财富之城”的称号"},
    {[](const City& c) {
         return full(c.MinZhong) && full(c.ChengFang) ? c.ArmyCount + c.NormalSoldier / 4 : out;
     },
     0,
     {{{&City::ShengYu, 15}, nothing}},
     nullptr,
     20,
     "获得“金汤之城”的称号"},
    {[](const City& c) { return c.People < 100000 ? c.ZhiAn + c.MinSheng + c.ChengFang : out; },
     20,
     {{{&City::GongYe, 10}, {&City::YiShu, 10}}},
     nullptr,
     28,
     "城民风淳朴、百废待兴，被誉为“新兴之城”，能工巧匠纷纷涌入"},
    {[](const City& c) {
         return c.People > 100000 && c.People < 300000 && c.ChengFang < 600
                    ? c.ZhiAn + c.MinSheng + c.MinZhong
                    : out;
     },
     10,
     {{{&City::YiXue, 10}, {&City::NongGeng, 10}}},
     nullptr,
     29,
     "城经历战火、百废待兴，被誉为“中兴之城”，流浪的民众纷纷回到家园"},
    {[](const City& c) {
         return full(c.NongYe)
                    ? share(c.NongGeng + c.XuMu + c.NongYe, c.GongYe + c.ShangYe + c.GongYi + c.YiShu)
                    : out;
     },
     5,
     {{{&City::GongYi, 10}, {&City::YiShu, 10}}},
     nullptr,
     30,
     "城的农垦开荒已经饱和，被誉为“农耕之城”，人们纷纷转业为手工艺者"},
    {[](const City& c) {
         return full(c.GongYe) ? share(c.GongYe + c.GongYi + c.YiShu, c.NongGeng + c.NongYe + c.XuMu) : out;
     },
     5,
     {{{&City::NongGeng, 10}, {&City::XuMu, 10}}},
     nullptr,
     31,
     "城的工业繁荣，被誉为“工业之城”，外地的民众纷纷涌入寻找工作"},
    {[](const City& c) {
         return full(c.MinZhong) ? share(c.XueShu + c.ZongJiao + c.KaiHua, c.NongYe + c.GongYe + c.ShangYe)
                                 : out;
     },
     3,
     {{{&City::ShengYu, 10}, nothing}},
     scholars,
     32,
     "城的学府林立、香火鼎盛、百家争鸣，被誉为“神圣之城”，外地的民众纷纷入城朝拜"},
    {[](const City& c) { return c.ShangYe + c.KaiHua + c.GongYe > 2000 ? double(c.HangHai) : out; },
     3,
     {{{&City::ShengYu, 10}, nothing}},
     merchants,
     33,
     "城的海商繁荣，被誉为“航海之城”，外地的民众纷纷入城经商"},
    {[](const City& c) { return c.MinZhong + c.MinSheng + c.ZhiAn > 2000 ? double(c.YiXue) : out; },
     5,
     {{{&City::ShengYu, 10}, nothing}},
     longLives,
     34,
     "城的山青水秀，被誉为“养生之城”，市民长寿"},
    {[](const City& c) { return c.ChengFang + c.MinSheng + c.GongYe > 2000 ? double(c.JianZhu) : out; },
     2,
     {{{&City::ShengYu, 10}, nothing}},
     builders,
     35,
     "城的建筑美轮美奂，被誉为“建筑之城”，城内一些官员习得“神工”"}};
constexpr int titleCount = int(std::size(titles));

void award(int number, City& city) {
    const Title& title = titles[number - 1];
    city.People = sum(city.People, product(city.People, title.growth / 100.0));
    for (auto& gain : title.gains)
        if (gain.value) city.*gain.value += gain.amount;
    city.saveCityTitle(number);
    if (title.blessing) title.blessing(city);
    const std::string news = city.Name + title.news;
    announceOf({title.report}, city, title.news);
    if (city.isOfPlayer()) story().addInformationVicissitude(news);
}

} // namespace

void updateCityFamous() {
    std::array<City*, titleCount> best{};
    std::array<double, titleCount> scores;
    scores.fill(out);
    for (City* city : story().getAllCity()) {
        if (!city->isMatchCityLook(PlaceKind::RegularCity)) continue;
        if (!city->DefaultSpecialArmyIcon.empty()) {
            city->saveCityTitle(0);
            continue;
        }
        for (int i = 0; i < titleCount; ++i)
            if (const double score = titles[i].score(*city); score > scores[i])
                best[i] = city, scores[i] = score;
        const Influence* owner = city->getInfluence();
        const Hero* ruler = owner ? owner->Leader() : nullptr;
        if (ruler && ruler->Position == city->CityID) city->ShengYu += 3, city->dealData();
    }
    for (int i = 0; i < titleCount; ++i)
        if (best[i]) award(i + 1, *best[i]);
}
