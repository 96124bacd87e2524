#include "model/court/Supervision.h"
#include "core/Distance.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/codes/People.h"
#include "model/city/City.h"
#include "model/court/Meeting.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include <algorithm>
#include <cmath>

template <> const bool runs<Supervision> = enterKind<Supervision>();

std::string Supervision::line() const {
    const City* city = getCity(place);
    return city ? city->Name + "的官员正受监察。" : "";
}

std::vector<Hero*> SupervisionOrder::officials() {
    std::vector<Hero*> all = Meeting::held() ? Meeting::held()->free() : std::vector<Hero*>();
    std::erase_if(all, [](const Hero* hero) {
        return hero->TanSuo <= 0 || hero->GongXin <= 0 || hero->QualityID != quality::Loyal;
    });
    return all;
}
std::vector<City*> SupervisionOrder::places() {
    if (!Meeting::held()) return {};
    return Meeting::held()->places(Meeting::Governed, nullptr, styleOf<Supervision>());
}
SupervisionOrder SupervisionOrder::proposal() {
    SupervisionOrder order;
    if (const Hero* able = bestForErrand(officials(), [](const Hero& hero) { return hero.getHeroTotal(); }))
        order.official = able->HeroID;
    // Where most would be found
    auto hoard = [](const City& city) {
        double all = 0;
        for (const Hero* hero : city.getCityOffical())
            all += hero->getAllProperty2Influence(city.InfluenceID) * hero->getProperty2HeroCorrupted();
        return all;
    };
    if (const City* city = bestOf(places(), hoard)) order.place = city->CityID;
    return order;
}
int SupervisionOrder::cost() const {
    const City* city = getCity(place);
    return city ? cut(std::ceil(getMathSQRT(city->getBoom()) * days())) : 0;
}

Prospects SupervisionOrder::prospects() const {
    const City* city = getCity(place);
    return {{"消耗金钱", std::to_string(cost())},
            {"受监察官员", std::to_string(city ? city->getCityOffical().size() : 0) + "人"}};
}
std::string SupervisionOrder::advice() const {
    return "监察期间，可以查看此城官员的家产，并在刑部“查没家产”。";
}

std::string SupervisionOrder::refusal() const {
    if (!Meeting::held()) return "此事须在朝会上议定。";
    if (officials().empty()) return "监察官须有探索与攻心之才，且忠肝义胆。堂下没有这样的人。";
    if (!std::ranges::count(officials(), official, &Hero::HeroID)) return "请选择执行人物。";
    if (places().empty()) return "与会太守的城市都已在监察之中。";
    if (!std::ranges::count(places(), place, &City::CityID)) return "请选择城市。";
    return cost() > 0 && courtPower()->Money < cost() ? "金钱不足。" : "";
}
Outcome SupervisionOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    if (!Meeting::held()->commission(Supervision{place}, days(), official, nullptr, cost()))
        return refused("此事未能施行。");
    return done("臣，必完成任务。");
}
