#include "model/court/CourtActions.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/world/World.h"

template <> const bool runs<Boost> = enterKind<Boost>();
template <> const bool runs<Reclamation> = enterKind<Reclamation>();
template <> const bool runs<Census> = enterKind<Census>();
template <> const bool runs<Refinement> = enterKind<Refinement>();
template <> const bool runs<Schooling> = enterKind<Schooling>();
template <> const bool runs<Spying> = enterKind<Spying>();
template <> const bool runs<Drill> = enterKind<Drill>();

std::string inPercent(double share) {
    const int tenths = halfUp(share * 1000);
    return std::to_string(tenths / 10) + "." + std::to_string(tenths % 10) + "%";
}

/// A row among pending actions; none for a place that is gone.
static std::string lineOf(CityId place, const std::string& what) {
    const City* city = getCity(place);
    return city ? city->Name + what : "";
}

std::string Boost::line(int days) const {
    const City* city = getCity(place);
    const bool isListed = days > 1 && city && city->isOfOurHouse();
    return isListed ? lineOf(place, "特产每旬增产" + std::to_string(halfUp(share * 100)) + "%。") : "";
}
std::string Boost::daysLeft(int days) const { return std::to_string(days - 1) + "天"; }

void Reclamation::onLastDay() {
    City* city = getCity(place);
    if (!city || land <= 0) return;
    city->Area = sum(city->Area, land);
    city->dealData();
    announceOf(news::PlaceRises, *city, "组织垦荒，耕地", land);
}
std::string Reclamation::line() const {
    return lineOf(place, "组织垦荒，预计耕地+" + std::to_string(land) + "。");
}

void Census::onLastDay() {
    City* city = getCity(place);
    if (!city || people <= 0) return;
    city->People = sum(city->People, people);
    city->dealData();
    announceOf(news::PlaceRises, *city, "清点民户，人口", people);
}
std::string Census::line() const {
    return lineOf(place, "清点民户，预计人口+" + std::to_string(people) + "。");
}

struct BothPrices {
    int buy, sell;
};
/// A good costs a little more than it is worth, and no more; what it brings rises further, or trade in it
/// wouldn't pay any longer. No price falls.
static BothPrices refined(const Speciality& goods, double share) {
    auto raised = [&](int price, double by, double most) {
        return std::max(price, std::min(cut(std::ceil(goods.Capacity * most)), cut(std::ceil(price * by))));
    };
    return {raised(goods.Buy, 1 + share, 1.1), raised(goods.Sell, 1.1 + share, 1.5)};
}
double Refinement::rise() const {
    const City* city = getCity(place);
    double before = 0, after = 0;
    if (city && share > 0)
        for (const Speciality* goods : city->getCitySpeciality()) {
            const BothPrices prices = refined(*goods, share);
            before += goods->Buy + goods->Sell, after += prices.buy + prices.sell;
        }
    return before > 0 ? std::max(0.0, after / before - 1) : 0;
}
void Refinement::onLastDay() {
    City* city = getCity(place);
    if (!city || share <= 0) return;
    const double rise = this->rise();
    for (Speciality* goods : city->getCitySpeciality()) {
        const BothPrices prices = refined(*goods, share);
        goods->Buy = prices.buy, goods->Sell = prices.sell;
        goods->dealData();
    }
    announceOf(news::PlaceRises, *city,
               rise > 0 ? "改进商品，当地价格提高" + inPercent(rise) + "。"
                        : "改进商品，当地价格已到上限，未能提高。");
}
std::string Refinement::line() const {
    return lineOf(place, "改进商品，预计提高" + inPercent(rise()) + "。");
}

std::span<const Lesson> schoolings() {
    static const Lesson all[] = {
        {"农牧文明", "农耕和畜牧", {&City::NongGeng, &City::XuMu}},
        {"工艺文明", "工艺和艺术", {&City::GongYi, &City::YiShu}},
        {"军事文明", "武器、军事和建筑", {&City::WuQi, &City::JunShi, &City::JianZhu}},
        {"学风研究", "学术和医学", {&City::XueShu, &City::YiXue}},
        {"商贸航海", "开化和航海", {&City::KaiHua, &City::HangHai}}};
    return all;
}
template <class Table> static auto rowOf(const Table& table, int field) {
    return field >= 0 && field < int(table.size()) ? &table[std::size_t(field)] : nullptr;
}
void Schooling::onLastDay() {
    City* city = getCity(place);
    if (!city || field < 0) return;
    std::string told = "完成育民兴教";
    if (const Lesson* lesson = rowOf(schoolings(), field)) {
        for (auto value : lesson->values) city->*value = sum(city->*value, gain);
        city->dealData();
        told += std::string("。") + lesson->raises + "各增加" + std::to_string(gain);
    }
    announceOf(news::PlaceRises, *city, told + "。");
}
std::string Schooling::line() const {
    const Lesson* lesson = rowOf(schoolings(), field);
    return lineOf(place,
                  "育民兴教，" +
                      (lesson ? std::string(lesson->raises) + "各增加" + std::to_string(gain) + "。" : ""));
}

bool Spying::onDay(Action&) {
    const City* city = getCity(place);
    return city && !city->isOfPlayer();
}
void Spying::onLastDay() {
    const City* city = getCity(place);
    if (!city || !GlobalConstant::world) return;
    GlobalConstant::world->uncover(*city);
    notify(notice::SharedScouting, "前往" + city->Name + "的刺探敌情已完成。", "刺探敌情");
}
std::string Spying::line() const {
    const City* city = getCity(place);
    return city ? "前往" + city->Name + "刺探军情。" : "";
}

std::span<const Exercise> drills() {
    static const Exercise all[] = {{"攻城拔寨", "部队官员攻城经验", {&Hero::GongCheng}},
                                   {"水战海战", "部队官员水兵经验", {&Hero::ShuiBing}},
                                   {"野战能力", "部队官员骑兵和步兵经验", {&Hero::QiBing, &Hero::BuBing}},
                                   {"远程攻击", "部队官员弓弩和骑射经验", {&Hero::GongNu, &Hero::QiShe}},
                                   {"综合训练", "部队经验", {}}};
    return all;
}
InfluenceId Drill::giver() const {
    const Army* troops = getArmy(army);
    return troops ? troops->InfluenceID : InfluenceId();
}
void Drill::onLastDay() {
    Army* troops = getArmy(army);
    if (!troops || field < 0) return;
    std::string told = troops->Name + "完成部队训练。";
    if (const Exercise* exercise = rowOf(drills(), field)) {
        for (Hero* officer : troops->officers()) {
            for (auto skill : exercise->skills) officer->*skill = sum(officer->*skill, gain);
            if (!exercise->skills.empty()) officer->dealData();
        }
        if (exercise->skills.empty()) troops->Experience = sum(troops->Experience, gain), troops->dealData();
        told += std::string(exercise->raises) + "增加" + std::to_string(gain) + "。";
    }
    if (troops->isPlayer()) notify(notice::Coalition, told, "训练部队");
}
std::string Drill::line() const {
    const Exercise* exercise = rowOf(drills(), field);
    const Army* troops = getArmy(army);
    if (!troops) return "";
    return troops->Name + "部队训练，" +
           (exercise ? std::string(exercise->raises) + "增加" + std::to_string(gain) + "。" : "");
}
