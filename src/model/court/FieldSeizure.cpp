#include "model/court/FieldSeizure.h"
#include "core/Distance.h"
#include "core/Numbers.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "model/city/City.h"
#include "model/court/Meeting.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/influence/Kin.h"
#include <algorithm>
#include <cmath>

std::vector<Hero*> FieldSeizure::officials() {
    return Meeting::held() ? Meeting::held()->free() : std::vector<Hero*>();
}

/// Who would lead a place against its ruler: the most commanding of the men who serve there.
static const Hero* rebelIn(const City& place) {
    const Hero* found = nullptr;
    for (const Hero* hero : place.getCityHero())
        if (hero->HealthyID == health::Adult &&
            (hero->IdentityID == identity::Official || hero->IdentityID == identity::Retainer) &&
            !staysTrue(*hero) && (!found || hero->Control > found->Control))
            found = hero;
    return found;
}

FieldSeizure::Verdict FieldSeizure::verdictOf(const City& place) const {
    const int factor = levels[level].factor;
    const double land = place.getExtraContent(City::private_fields),
                 earth = place.getExtraContent(City::earth), ripe = place.getCityRipe();
    const Influence* owner = place.getInfluence();
    const double price = ripe * earth * (place.NongYe + place.NongGeng + getMathSQRT(place.getBoom())) /
                         (1 + (owner ? owner->FoodPrice : 0));
    Verdict verdict{place.CityID, land, std::ceil(price * factor * land)};

    const double stake = land * ripe * earth / (1 + factor),
                 hold = place.ArmyCount + place.NormalSoldier * 0.2 + place.MinZhong * 3 +
                        500.0 * double(place.getCityOffical().size()) +
                        100.0 * (place.Leader() ? place.Leader()->getHeroTotal() : 0) +
                        10 * place.getExtraContent(City::household_farm);
    const double ratio = hold > 0 ? stake / hold : 5;
    const Hero* rebel = ratio > 4 ? rebelIn(place) : nullptr;
    if (rebel) verdict.rebel = rebel->HeroID;
    verdict.answer = land <= 0     ? HasNone
                     : rebel       ? Rebels
                     : ratio > 4   ? Flees
                     : ratio > 2   ? Fights
                     : ratio > 1   ? Protests
                     : ratio > 0.6 ? Refuses
                     : ratio > 0.1 ? Obeys
                                   : Rejoices;
    return verdict;
}
const char* FieldSeizure::Verdict::words() const {
    static constexpr const char* all[] = {"叛变自立", "民变逃亡", "交出一半，民变逃亡", "交出一半，暴乱",
                                          "抗命不交", "没有私田", "全部交出",           "全部交出，人口来归"};
    return all[answer];
}
std::vector<FieldSeizure::Verdict> FieldSeizure::verdicts() const {
    std::vector<Verdict> all;
    if (courtPower())
        for (const City* place : courtPower()->getCityList()) all.push_back(verdictOf(*place));
    return all;
}

FieldSeizure FieldSeizure::proposal() {
    FieldSeizure order;
    if (const Hero* first = bestForErrand(officials(), [](const Hero& hero) { return hero.getHeroTotal(); }))
        order.official = first->HeroID;
    return order;
}
double FieldSeizure::land() const {
    double all = 0;
    for (auto& verdict : verdicts()) all = std::floor(all + verdict.land);
    return all;
}
double FieldSeizure::cost() const {
    double all = 0;
    for (auto& verdict : verdicts()) all += verdict.compensation;
    return all;
}

Prospects FieldSeizure::prospects() const {
    if (!courtPower()) return {};
    const PowerEventId system = courtPower()->getFarmlandSystem();
    return {{"私田面积", doNumber(land(), 2, "亩")},
            {"预计花费", doNumber(cost(), 2, "两")},
            {"每次收成", doNumber(courtPower()->harvestUnder(system, false), 2, "石")},
            {"全部收回后", doNumber(courtPower()->harvestUnder(system, true), 2, "石")}};
}
/// Nobody can be sure: whoever flees from one place changes the answer of the next.
std::string FieldSeizure::advice() const {
    int rebels = 0, riots = 0;
    for (auto& verdict : verdicts())
        rebels += verdict.answer == Rebels, riots += verdict.answer > Rebels && verdict.answer < Refuses;
    std::string words = "补偿留在当地百姓手中。";
    if (rebels) words += "恐有" + std::to_string(rebels) + "地叛变自立！";
    if (riots) words += "恐有" + std::to_string(riots) + "地发生暴乱。";
    return words;
}

std::string FieldSeizure::refusal() const {
    if (!courtPower()) return "朝会已经结束。";
    if (!std::ranges::count(officials(), getHero(official))) return "请选择执行人物。";
    if (land() <= 0) return "未有可征私田。";
    return courtPower()->Money < cost() ? "金钱不足。" : "";
}

static void riot(City& place, double peopleLeft) {
    place.People = cutDown(place.People * peopleLeft);
    place.dealData();
    place.updateEvent(state::Riot);
}

Outcome FieldSeizure::carryOut() {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Meeting& court = *Meeting::held();
    court.settle(official);
    const InfluenceId we = court.power;
    std::string lost;
    for (City* place : courtPower()->getCityList()) {
        if (place->InfluenceID != we) continue; // gone with its neighbour
        const Verdict verdict = verdictOf(*place);
        if (verdict.compensation > 0) {
            courtPower()->setMoney(-verdict.compensation);
            place->addExtraContent(City::money, place->getExtraContent(City::money) + verdict.compensation);
        }
        auto keep = [place](double land) { place->addExtraContent(City::private_fields, std::floor(land)); };
        switch (verdict.answer) {
        case Rebels:
            if (courtPower()->doHeroMutiny(*getHero(verdict.rebel), *place))
                lost += (lost.empty() ? "" : ",") + place->Name;
            break;
        case Flees: riot(*place, 0.9); break;
        case Fights: keep(verdict.land / 2), riot(*place, 0.9); break;
        case Protests: keep(verdict.land / 2), riot(*place, 1); break;
        case Refuses:
        case HasNone: break;
        case Obeys: keep(0); break;
        case Rejoices: // who gives up everything draws a tenth more people, who has one field hardly anybody
            keep(0);
            place->People =
                cutDown(place->People * (1 + 0.1 * std::min(1.0, verdict.land / std::max(1, place->Area))));
            place->dealData();
            break;
        }
        if (!courtPower() || courtPower()->isShow <= 0) break; // with the ruler's seat the realm was lost
    }
    if (!lost.empty()) notice = lost + "因强征私田而叛变自立了。";
    return done("臣，必完成任务。");
}
