#include "model/court/Capital.h"
#include "core/GlobalConstant.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Places.h"
#include "model/city/City.h"
#include "model/court/Meeting.h"
#include "model/court/Stores.h"
#include "model/goods/Speciality.h"
#include "model/influence/Announce.h"
#include <algorithm>

template <> const bool runs<CapitalWorks> = enterKind<CapitalWorks>();

static int stockOf(InfluenceId power, const char* goods) {
    return story().getCitySpecialityCountByName(power, {goods})[goods];
}

std::string CapitalWorks::missing() const {
    std::vector<std::string> all;
    for (auto& material : materials)
        if (payable(material.goods, power) < material.amount) all.emplace_back(material.goods);
    if (const City* city = getCity(place); !city || city->NormalSoldier < conscripts)
        all.emplace_back("兵役");
    return join(all, "、");
}
bool CapitalWorks::isLost() const {
    const City* city = getCity(place);
    return !city || !getInfluence(power) || !story().isOneHouse(city->InfluenceID, power);
}
void CapitalWorks::tellLoss() const { tellLapseOf(place, "兴建国都", "此地已不归我方管辖", "已用物料尽失"); }
bool CapitalWorks::onDay(Action& works) const {
    const City* city = getCity(place);
    Influence* builder = getInfluence(power);
    const int left = works.Days - 1;
    if (left % 10) return true;
    if (!missing().empty()) return works.Days += 10, true;
    std::string used;
    for (auto& material : materials) {
        builder->useSpecialitybyName(material.goods, material.amount);
        used += (used.empty() ? "" : "、") + std::string(material.goods) + material.text;
    }
    if (builder->isPlayer())
        tellDecree("兴建国都“" + city->Name + "”，每旬消耗" + used + "。预计" +
                       std::to_string((left + 29) / 30) + "月完工。",
                   place, news::CapitalGrows);
    return true;
}
void CapitalWorks::onLastDay() const {
    City& city = *getCity(place);
    city.LevelID = level::Capital;
    city.ExtraContent.need.emplace(), city.ExtraContent.nextboom = 0; // it can't rise any more
    city.dealData();
    const std::string words =
        "大兴土木，定都“" + city.Name + "”，建成于公元" + getYeartoString(story().nGameRounds) + "年。";
    if (GlobalConstant::isPlayer(power)) notify(notice::CapitalBuilt, words);
    story().addInformationVicissitude(words);
}
std::string CapitalWorks::line() const {
    const City* city = getCity(place);
    if (!city) return "";
    const std::string missing = this->missing();
    return city->Name + "兴建国都" + (missing.empty() ? "。" : "，尚缺" + missing + "。");
}

static constexpr struct {
    const LevelId& level;
    const char* term;
    int days;
} sizes[] = {{level::Five, "一年", 360}, {level::Six, "半年", 180}, {level::Seven, "一季", 90}};

static auto sizeOf(const City* city) {
    return city ? std::ranges::find(sizes, city->LevelID, [](auto& size) { return size.level; })
                : std::end(sizes);
}
static bool mayBeCapital(const City& city) {
    const LookId looks[] = {look::HarbourCity, look::City2, look::City3, look::WaterCity, look::City5};
    return sizeOf(&city) != std::end(sizes) && std::ranges::count(looks, city.LookID);
}
static std::vector<City*> largeCities(const Meeting& court) {
    auto all = court.places(Meeting::Governed, mayBeCapital);
    const auto taken = court.getPower()->getArea2Capital();
    std::erase_if(all, [&](const City* city) { return std::ranges::count(taken, city->AreaID); });
    return all;
}

std::string CapitalOrder::refusalAt(const Meeting& court) {
    if (!running<CapitalWorks>(court.power).empty()) return "陛下，已有兴建国都的任务执行中。";
    return largeCities(court).empty() ? "陛下，本势力没有5级 以上的城市适合建设国都。" : "";
}
CapitalOrder CapitalOrder::proposal() {
    CapitalOrder order;
    if (const City* best = bestOf(order.places(), [](const City& city) {
            return city.getValue2Level() * 1e8 + city.NormalSoldier; // the sooner done, then the more hands
        }))
        order.place = best->CityID;
    return order;
}
std::vector<City*> CapitalOrder::places() const {
    const Meeting* court = Meeting::held();
    return court ? largeCities(*court) : std::vector<City*>();
}
int CapitalOrder::days() const {
    const auto size = sizeOf(getCity(place));
    return size == std::end(sizes) ? 0 : size->days;
}
const char* CapitalOrder::term() const {
    const auto size = sizeOf(getCity(place));
    return size == std::end(sizes) ? "" : size->term;
}
CapitalWorks CapitalOrder::works() const {
    return {Meeting::held() ? Meeting::held()->power : InfluenceId(), place};
}

Prospects CapitalOrder::prospects() const {
    Prospects all{{"耗时", term()}};
    const City* city = getCity(place);
    const InfluenceId power = works().power;
    const int hands = city ? city->NormalSoldier : 0;
    all.push_back({"兵役", "十万", "现有" + doNumber(hands), hands >= CapitalWorks::conscripts});
    for (auto& [goods, text, amount] : CapitalWorks::materials) {
        const bool haveRoom = mostPayable(goods, power) >= amount;
        all.push_back({goods, text,
                       "现有" + doNumber(stockOf(power, goods)) +
                           (haveRoom ? "" : "，至多能存" + std::to_string(mostOf(goods, power))),
                       payable(goods, power) >= amount});
    }
    return all;
}
/// No waiting helps where the stores can't hold what ten days take.
static std::string placesWanted(InfluenceId power) {
    std::vector<std::string> all;
    for (auto& material : CapitalWorks::materials) {
        const int lacking = material.amount - mostPayable(material.goods, power);
        if (lacking <= 0) continue;
        const int have = int(story().getCitySpecialityByName(power, material.goods).size()),
                  more = (lacking + City::MAX_SPECIALITY) / (City::MAX_SPECIALITY + 1);
        all.push_back(std::to_string(have + more) + "处产" + material.goods + "的据点（现有" +
                      std::to_string(have) + "处）");
    }
    return all.empty() ? "" : "我方库房存不下一旬之用，等也无益：须先占得" + join(all, "、") + "。";
}
std::string CapitalOrder::advice() const {
    std::string words = "每旬消耗以上物料，兵役只须在城中待命。不足之时工程停顿，每次顺延十天。";
    if (const std::string wanted = placesWanted(works().power); !wanted.empty()) return wanted + words;
    if (const std::string missing = works().missing(); !missing.empty()) words += "眼下尚缺" + missing + "。";
    return words;
}
std::string CapitalOrder::refusal() const {
    const Meeting* court = Meeting::held();
    if (!court) return "朝会已经结束。";
    if (std::string why = refusalAt(*court); !why.empty()) return why;
    return std::ranges::count(places(), getCity(place)) ? "" : "请选择定都城市。";
}
Outcome CapitalOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    return file(works(), days()) ? done("陛下，臣必完成任务。") : refused("此令未能下达。");
}
