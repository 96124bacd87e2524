#include "model/court/Tombs.h"
#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "model/city/City.h"
#include "model/court/Errand.h"
#include "model/court/Meeting.h"
#include "model/influence/Dealings.h"
#include "model/goods/Item.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/influence/Shelter.h"
#include "model/world/World.h"
#include <algorithm>
#include <cmath>

template <> const bool runs<TombDig> = enterKind<TombDig>();

/// Where somebody great lies, and the families that come from him.
struct Tomb {
    const char* place;
    std::array<std::string_view, 2> families = {};
    bool revered = false; ///< by all who were born in that region
};
static constexpr Tomb tombs[] = {{"C124", {"赵", "公孙"}},
                                 {"C132", {}, true},
                                 {"C117", {"张", "刘"}},
                                 {"C97"},
                                 {"C140", {"魏"}},
                                 {"C111", {"黄"}},
                                 {"C149"},
                                 {"C98"},
                                 {"C123", {"赵", "公孙"}},
                                 {"C107", {"项"}},
                                 {"C101", {"孙"}},
                                 {"C137", {"李"}},
                                 {"C143"},
                                 {"C95"},
                                 {"C139"},
                                 {"C113", {"韩"}},
                                 {"C130"},
                                 {"C114", {"田"}}};

// Ten days of digging

int TombDig::yield(double luck) const {
    const City* place = getCity(tomb);
    const Hero* leader = getHero(hero);
    if (!place || !leader || place->ShengYu <= 1) return 0;
    const double skill = 1 + 0.8 * (leader->TianJi > 0) + 0.4 * (leader->TanSuo > 0) +
                         0.6 * (leader->AmbitionID == ambition::None);
    return std::max(0, cutDown((leader->getHeroTotal() * skill + men * (0.05 + 0.04 * luck)) *
                               getMathSQRT(place->ZongJiao + place->ShengYu)));
}
int TombDig::lost(double luck) const {
    if (!getCity(tomb)) return 0;
    const Hero* leader = getHero(hero);
    const double care = leader ? 2 - leader->Control * 0.01 : 2;
    return std::min(men, std::max(100, cutDown(men * (0.01 + 0.02 * luck) * care)));
}
void TombDig::wear(City& place) const {
    const double care = getHero(hero)->TanSuo > 0 ? 0.6 : 1;
    place.ChengFang -= 500;
    place.ZongJiao -= std::max(10, cut(men * (0.002 + 0.003 * randomReal()) * care));
    place.ShengYu -= std::max(5, cut(men * (0.001 + 0.002 * randomReal()) * care));
    place.dealData();
}
/// Some come back in high spirits, others hurt.
static void stir(Hero& hero) {
    static const HeroStatusId then[] = {condition::Hurt, condition::Hurt, condition::Wounded,
                                        condition::Eager, condition::Inspired};
    const int luck = int(10 * randomReal());
    if (hero.StatusID != condition::Well || luck < 5) return;
    if (hero.setStatus(then[luck - 5])) GlobalConstant::world->objHeroStatus[hero.HeroID] = then[luck - 5];
}
std::string TombDig::treasure() const {
    Hero& finder = *getHero(hero);
    const auto hidden = story().getItemCityInside(tomb);
    if (hidden.empty() || !finder.hasRoomFor(*hidden.front())) return "";
    hand(*hidden.front(), *finder.getInfluence());
    finder.addItem(*hidden.front());
    return finder.getFullName() + "得宝物“" + hidden.front()->Name + "”。";
}
std::string TombDig::comeHome() const {
    if (men <= 0) return "";
    City* home = getCity(from);
    if (const City* place = getCity(tomb); !home || !home->isOfPlayer())
        if (const Influence* power = getInfluence(GlobalConstant::InfluenceID))
            home = shelterFor(*power, Guest::Official, place);
    if (!home) return std::to_string(men) + "名士兵散去";
    home->ArmyCount = sum(home->ArmyCount, men);
    home->dealData();
    return std::to_string(men) + "名士兵回到" + home->Name;
}

std::string TombDig::whyEnded() const {
    const City* place = getCity(tomb);
    if (!place) return "此地已不复存在";
    if (!place->isOfOurHouse()) return "此地已不归我方管辖";
    if (std::string lost = Errand{GlobalConstant::InfluenceID, hero}.whyLost(); !lost.empty()) return lost;
    return place->ShengYu <= 1 ? "墓中已空" : "";
}
bool TombDig::onDay(Action& dig) {
    City* place = getCity(tomb);
    if (place && !dig.countDown()) return true;
    if (const std::string why = whyEnded(); !why.empty())
        return tellLapseOf(tomb, "盗墓摸金", why, comeHome()), false;
    Hero& leader = *getHero(hero);
    const int money = yield(randomReal()), fallen = lost(randomReal());
    getInfluence(GlobalConstant::InfluenceID)->setMoney(money);
    wear(*place);
    stir(leader);
    men -= fallen;
    const bool goesOn = place->ShengYu > 1 && men > 0;
    std::string words = "从" + place->Name + "挖掘金钱" + std::to_string(money) + "两。";
    if (goesOn) dig.Days = 10, keep(dig, *this);
    else {
        words += "（已结束）" + treasure();
        if (const std::string home = comeHome(); !home.empty()) words += home + "。";
    }
    tellDecree(words, tomb, news::TreasureFound);
    return goesOn;
}
std::string TombDig::line() const {
    const City* place = getCity(tomb);
    return place ? "在" + place->Name + "盗墓摸金，尚有" + std::to_string(men) + "人。" : "";
}

// The order

TombOrder TombOrder::proposal() {
    TombOrder order;
    if (const City* fullest = bestOf(order.tombs(), [](const City& c) { return c.ShengYu + c.ZongJiao; }))
        order.tomb = fullest->CityID;
    if (const Hero* able = bestForErrand(order.officials(), [order](const Hero& hero) mutable {
            order.official = hero.HeroID;
            return hero.isInfluenceLeader() ? -1 : order.dig().yield(0); // it isn't for a ruler's hands
        }))
        order.official = able->HeroID;
    return order;
}
std::vector<Hero*> TombOrder::officials() const { return freeAtCourt(); }
std::vector<City*> TombOrder::tombs() const {
    std::vector<City*> all;
    const Meeting* court = Meeting::held();
    for (const Tomb& tomb : ::tombs)
        if (City* place = getCity(CityId(tomb.place));
            court && place && place->InfluenceID == court->power && place->ShengYu > 0)
            all.push_back(place);
    return all;
}
int TombOrder::most() const {
    const Meeting* court = Meeting::held();
    const Hero* hero = getHero(official);
    return court && hero ? std::max(0, std::min(court->getPlace()->ArmyCount, hero->ArmyCount)) : 0;
}
TombDig TombOrder::dig() const {
    const Meeting* court = Meeting::held();
    return {tomb, official, soldiers, court ? court->place : CityId()};
}

std::vector<TombOrder::Grudge> TombOrder::grudges() const {
    std::vector<Grudge> all;
    const City* place = getCity(tomb);
    const Tomb* buried = std::ranges::find(::tombs, tomb.text(), &Tomb::place);
    const Hero* robber = getHero(official);
    if (!place || !robber || buried == std::end(::tombs)) return all;
    auto isThere = [&](const City* city) { return city && city->AreaID == place->AreaID; };
    for (Hero* hero : story().getAllShowHeroList()) {
        const bool ours = hero->InfluenceID == robber->InfluenceID;
        if (!hero->FamilyName.empty() && std::ranges::count(buried->families, hero->FamilyName))
            all.push_back({hero, Relation::family_feud, Relation::deadly_enemy});
        else if (ours) {
            const auto born = story().getCityByName(hero->Place);
            if (!born.empty() && isThere(born.front()))
                all.push_back({hero, buried->revered ? std::optional(Relation::family_feud) : std::nullopt,
                               Relation::deadly_enemy});
        } else if (isThere(hero->getPosition()))
            all.push_back({hero, Relation::deadly_enemy, Relation::dissident});
    }
    std::erase_if(all, [robber](const Grudge& grudge) { return grudge.hero == robber; });
    return all;
}

Prospects TombOrder::prospects() const {
    const TombDig dig = this->dig();
    const auto offended = grudges();
    const auto ours = std::ranges::count_if(
        offended, [](const Grudge& grudge) { return GlobalConstant::isPlayer(grudge.hero->InfluenceID); });
    auto between = [](int least, int most, const char* unit) {
        return std::to_string(least) + (most > least ? "至" + std::to_string(most) : "") + unit;
    };
    return {{"首旬挖得", soldiers > 0 ? between(dig.yield(0), dig.yield(1), "两") : "0两"},
            {"首旬折损", between(dig.lost(0), dig.lost(1), "人")},
            {"结怨", std::to_string(offended.size()) + "人"},
            {"其中我方", std::to_string(ours) + "人"}};
}
std::string TombOrder::advice() const {
    const City* place = getCity(tomb);
    return (place && place->ShengYu <= 1 ? place->Name + "已被掘空，再去也是徒劳。" : "") +
           std::string("士兵出自朝会所在的城市，每旬挖掘一次，直到墓中已空，余者回城。"
                       "墓主的后人与当地人士会记恨陛下和执行官员。");
}

/// Nobody holds one yet: the nearest is named, for an army to take.
static std::string noTomb(const City& seat) {
    std::vector<City*> all;
    for (const Tomb& tomb : tombs) all.push_back(getCity(CityId(tomb.place)));
    std::erase(all, nullptr);
    const City* near =
        bestOf(all, [&](const City& city) { return -getLineDistance(city.nX - seat.nX, city.nY - seat.nY); });
    return "我方没有古人陵墓。" + (near ? "最近的是" + near->Name + "，须先派兵占领。" : "");
}
std::string TombOrder::refusal() const {
    const Meeting* court = Meeting::held();
    if (!court) return "朝会已经结束。";
    const auto tombs = this->tombs();
    if (tombs.empty()) return noTomb(*court->getPlace());
    if (!std::ranges::count(tombs, getCity(tomb))) return "请选择陵墓。";
    const auto officials = this->officials();
    if (officials.empty()) return "堂下各人已有任务。";
    if (!std::ranges::count(officials, getHero(official))) return "请选择官员。";
    if (soldiers <= 0) return most() > 0 ? "请选择执行士兵。" : "此城没有驻军可派。";
    return soldiers > most() ? "至多能派出" + std::to_string(most()) + "人。" : "";
}
Outcome TombOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Meeting& court = *Meeting::held();
    if (!court.commission(dig(), 10, official)) return refused("此令未能下达。");
    City& seat = *court.getPlace();
    seat.ArmyCount -= soldiers;
    seat.dealData();
    for (const Grudge& grudge : grudges()) {
        if (const Hero* ruler = court.ruler(); ruler && grudge.ruler)
            grudge.hero->addRelation(*grudge.ruler, ruler->HeroID);
        grudge.hero->addRelation(grudge.official, official);
    }
    return done("臣，必完成任务。");
}
