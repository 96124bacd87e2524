#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/Which.h"
#include "data/codes/People.h"
#include "data/codes/Powers.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/city/HandOver.h"
#include "model/diplomacy/Counterparts.h"
#include "model/influence/Dealings.h"
#include "model/family/Household.h"
#include "model/family/ImperialAudience.h"
#include "model/family/Marriage.h"
#include "model/hero/Affinity.h"
#include "model/hero/SpecialSkills.h"
#include "model/influence/Influence.h"
#include "model/influence/Kin.h"
#include "model/influence/Shelter.h"
#include "model/influence/Throne.h"
#include "model/works/WorkActions.h"
#include "model/world/World.h"
#include <algorithm>

/// What becomes of the favours that an emperor grants.

/// How much his ambition, his temper and his sense of right weigh. Codes end in their number.
static int weigh(const std::string& code, std::initializer_list<int> values) {
    const std::size_t i = code.size() == 2 ? std::size_t(code[1] - '1') : values.size();
    return i < values.size() ? values.begin()[i] : 0;
}
static int ambitionOf(const Hero& emperor) { return weigh(emperor.AmbitionID.text(), {20, 16, 12, 8, 1}); }
static int temperOf(const Hero& emperor) { return weigh(emperor.PersonalityID.text(), {5, 4, 3, 2}); }
static int justiceOf(const Hero& emperor) { return weigh(emperor.QualityID.text(), {10, 8, 6, 4, 1}); }

static std::string goodwill(int nearer) {
    return std::string("君臣友好度") + (nearer < 0 ? "降低" : "提高") + "了“" +
           std::to_string(std::abs(nearer)) + "”。";
}
/// He turns away from the ruler, the more the more he wants to rule himself.
std::string ImperialAudience::cost(int steps) const {
    return goodwill(approach(*emperor(), *ruler(), -steps - ambitionOf(*emperor())));
}

std::string ImperialAudience::greet(Mood mood) {
    Hero& he = *emperor();
    auto nearer = [&](int steps) {
        return "陛下，" + goodwill(approach(he, *ruler(), steps - ambitionOf(he) + temperOf(he)));
    };
    switch (mood) {
    case Praise: return nearer(30);
    case WantsPower: return nearer(20);
    case Humble: return nearer(50);
    case Ill: return nearer(10 + justiceOf(he));
    case Rebuked: return "陛下，" + cost(50);
    case Formal: break;
    }
    return "陛下，" + goodwill(0);
}

std::string ImperialAudience::conclude(Favour favour, Mood mood) {
    if (!ruler() || !emperor()) return favour == Greeting ? "陛下，" + goodwill(0) : "";
    switch (favour) {
    case Greeting: return greet(mood);
    case RepairPalace: file(Palace{emperor()->HeroID, city}, 90); return "陛下，修建皇宫的事务已经进行中。";
    case DeclareWar: return getInfluence(power) ? declareWar() : "";
    case GiveTitle: return getInfluence(power) ? giveTitle() : "";
    case LendTroops: return escort() ? lendTroops() : "";
    case Arrest: return getHero(person) ? arrest() : "";
    case Marry: return getHero(person) ? marry() : "";
    case Honour: return getHero(person) ? honour() : "";
    case Move: return getCity(place) ? move() : "";
    case Restore: return getCity(place) ? restore() : "";
    case Depose: return depose();
    }
    return "";
}

/// Friends and allies, whatever else they were when `always`.
static void unite(Influence& one, Influence& other, int rounds, bool always) {
    one.setInfluenceFriendly(other, 100);
    if (always || !one.isLeagueWithInfluence(other.InfluenceID)) ally(one, other, rounds);
}

/// Whom the edict brings into the field, and by which way he marches.
struct Respondent {
    Influence* lord;
    City *from, *to;
    std::string path;
};
static std::vector<Respondent> respondents(const Influence& we, const Influence& target) {
    std::vector<Respondent> all;
    for (City* city : target.getCityList()) {
        if (city->isMatchCityLook(PlaceKind::Mine) || city->isMatchCityLook(PlaceKind::ScenicLook)) continue;
        for (City* near : city->getNearCity()) {
            Influence* owner = near->getInfluence();
            if (!owner || owner == &we || owner == &target ||
                target.isLeagueWithInfluence(owner->InfluenceID) ||
                std::ranges::count(all, owner, &Respondent::lord))
                continue;
            const std::string path = GlobalConstant::world->getPath2City(*near, *city).path;
            if (!path.empty()) all.push_back({owner, near, city, path});
        }
    }
    return all;
}

std::string ImperialAudience::declareWar() {
    Influence &target = *getInfluence(power), &home = *we();
    const std::string treaties = listed(prices(DeclareWar));
    const auto responding = respondents(home, target);
    std::vector<std::string> names;
    for (std::size_t i = 0; i < responding.size(); ++i) {
        const auto& [owner, near, city, path] = responding[i];
        for (City* place : owner->getCityList()) {
            place->MinZhong += 30 + cut(randomReal() * 20);
            place->dealData();
        }
        near->sendAllArmy2AttackCity(owner->getAllArmyCountFromInfluence(*city), *city, path);
        if (const Hero* lord = owner->Leader())
            names.push_back(owner->getInfluenceStyle() + lord->getFullName());
        unite(home, *owner, 72, false);
        for (std::size_t j = i + 1; j < responding.size(); ++j) unite(*owner, *responding[j].lord, 72, false);
    }
    Hero& he = *emperor();
    const int nearer = approach(*ruler(), he, -100 - ambitionOf(he));
    he.AmbitionID = AmbitionId("A" + std::to_string(1 + cut(randomReal() * 5)));
    he.dealData();
    return "陛下，天子已经下旨讨伐" + target.InfluenceName + "，檄文已经送出。" +
           (names.empty() ? "但无人响应。" : join(names, "、") + "愿意倾力讨伐。") +
           (treaties.empty() ? "" : "我方" + treaties + "。") + "但" + goodwill(nearer);
}

/// Who has received a title keeps the peace, and his people come home.
std::string ImperialAudience::giveTitle() {
    Influence &lord = *getInfluence(power), &home = *we();
    const std::string peace = listed(prices(GiveTitle));
    lord.riseTo(lord.level() - 1);
    if (home.isEnemyWithInfluence(power)) {
        unite(home, lord, 72, true);
        if (const City* refuge = shelterFor(lord, Guest::Captive, *getCity(city)))
            home.restoreHero(power, refuge->CityID);
    }
    return "陛下，天子已经下旨册封" + lord.InfluenceName + "为" + lord.getInfluenceStyle() + "。" +
           (peace.empty() ? "" : "我方" + peace + "。") + "但" + cost(50);
}

std::string ImperialAudience::lendTroops() {
    static constexpr int shares[5][5] = {
        {100}, {50, 50}, {50, 30, 20}, {40, 30, 20, 10}, {30, 20, 20, 20, 10}};
    Army& army = *escort();
    City& court = *getCity(city);
    std::vector<int> bodies;
    for (int i = 0; i < 5; ++i)
        if (army.ArmyStyle[i]) bodies.push_back(i);
    court.NormalSoldier -= 100000;
    court.dealData();
    for (std::size_t i = 0; i < bodies.size(); ++i)
        army.ArmyCount[bodies[i]] += 1000 * shares[bodies.size() - 1][i];
    army.dealData();
    we()->setMoney(-expedition());
    return "陛下，天子赋予我方十万兵力，但" + cost(80);
}

std::string ImperialAudience::arrest() {
    Hero& man = *getHero(person);
    man.clearAction(), man.removeArmyLeader(); // he is caught wherever he goes and whomever he leads
    man.Position = city, man.IdentityID = identity::Captive;
    man.dealData();
    return "陛下，" + cost(30);
}

std::string ImperialAudience::marry() {
    Hero &he = *emperor(), &daughter = *getHero(person);
    fileMarriage(he, daughter);
    daughter.clearAction(), daughter.clearOffical2();
    daughter.Position.clear(), daughter.isShow = 0; // she lives in the inner palace
    daughter.dealData();
    return "陛下，" + goodwill(approach(he, *ruler(), daughter.getHeroTotal()));
}

std::string ImperialAudience::honour() {
    Hero& official = *getHero(person);
    official.setCredit(2000 + cut(randomReal() * 1000));
    for (auto ability : abilities) official.*ability += 3 + cut(randomReal() * 5);
    official.dealData();
    return "陛下，" + official.getFullName() + "属性提升了，但" + cost(40);
}

std::string ImperialAudience::move() {
    Hero &he = *emperor(), &lord = *ruler();
    he.Position = place;
    he.dealData();
    return "陛下，天子已迁都" + getCity(place)->Name + "，但" +
           goodwill(approach(he, lord, -100 - ambitionOf(he)));
}

/// He rules again, with half of our stores and everybody whom the ruler leaves behind.
std::string ImperialAudience::restore() {
    Influence& home = *we();
    Hero &he = *emperor(), &lord = *ruler();
    City& court = *getCity(city);
    const std::string price = listed(prices(Restore));
    const int money = cut(home.Money * 0.5), food = cut(home.Food * 0.5);
    Influence* dynasty = story().addInfluence(Influence::founded(he, rank::Emperor, money, food));
    if (!dynasty) return "";
    he.HealthyID = health::Adult;
    he.dealData();
    dynasty->setLeader(he.HeroID);
    dynasty->InfluenceName = nameOfItsOwn(dynasty->getNewInfluenceName(), dynasty->InfluenceID);
    dynasty->FlagName = ReplaceAll(dynasty->InfluenceName, "朝", "");
    dynasty->dealData();
    home.setMoney(100000.0 - money), home.setFood(1000000.0 - food);

    if (court.LeaderID == lord.HeroID) court.removeLeader();
    lord.Position = place;
    lord.dealData();
    court.recordHandover(5, home, *dynasty);
    moveHousehold(court, place, Fate::JoinsEmperor);
    for (Hero* official : story().getCityHero(home.InfluenceID, city))
        official->getEmployed(dynasty->InfluenceID, city);
    handOver(court, dynasty->InfluenceID);
    for (City* one : home.getCityList()) {
        one->People = sum(one->People, cut(one->People * (0.05 + randomReal() * 0.05)));
        one->ShengYu += 30 + cut(50 * randomReal());
        one->dealData();
    }
    dynasty->refreshAllCityFlag();
    return "陛下，此举功德完满，所有据点属性有所提高。我方" + price + "。";
}

/// Who has all that an emperor needs takes the throne at once, and not everybody bears it.
static Prices pricesOfThrone(const Influence& power) {
    const Outcry outcry = outcryAt(power);
    Prices all{{Price::Friend, namesOf(outcry.friends)}};
    for (Price& price : pricesOfWar(power, outcry.enemies))
        if (price.kind == Price::War) all.push_back(std::move(price));
    all.push_back({Price::Official, namesOf(outcry.officials), "忠直之臣{}或将下野"});
    all.push_back(priceOfLeaders(outcry.officials));
    all.back().words = "他们若去，{}";
    return all;
}
static Prices pricesOfRestoring(const Influence& home, const City& court) {
    const auto staying = which(story().getCityHero(home.InfluenceID, court.CityID), [&](const Hero& one) {
        return isServing(one.IdentityID) && may(one, home, Fate::JoinsEmperor);
    });
    const double money = home.Money * 0.5 - 100000, food = home.Food * 0.5 - 1000000;
    std::vector<std::string> paid;
    if (money > 0) paid.push_back("金" + doNumber(cut(money), 2, "两"));
    if (food > 0) paid.push_back("粮" + doNumber(cut(food), 2, "石"));
    return {{Price::Place, {court.Name}},
            {Price::Official, namesOf(staying), "留下官员{}"},
            priceOfLeaving({court.CityID},
                           [&](const Hero& one) { return std::ranges::count(staying, &one) > 0; }),
            {Price::Money, paid, "净付{}"}};
}

Prices ImperialAudience::prices(Favour favour) const {
    const Influence *home = we(), *other = getInfluence(power);
    Hero* daughter = getHero(person);
    if (!home || !emperor()) return {};
    switch (favour) {
    case DeclareWar: {
        std::vector<Influence*> friends, enemies;
        if (other)
            for (const Respondent& one : respondents(*home, *other))
                if (home->isNoLeagueWithInfluence(one.lord->InfluenceID))
                    (home->isEnemyWithInfluence(one.lord->InfluenceID) ? enemies : friends)
                        .push_back(one.lord);
        return {{Price::Treaty, namesOf(friends), "与{}结盟两年"},
                {Price::Treaty, namesOf(enemies), "与{}停战结盟两年"}};
    }
    case GiveTitle:
        if (!other || !home->isEnemyWithInfluence(power)) return {};
        return {{Price::Treaty, {other->InfluenceName}, "与{}停战结盟两年"},
                {Price::Captive, shelterFor(*other, Guest::Captive, *getCity(city))
                                     ? namesOf(captivesOf(*home, power))
                                     : std::vector<std::string>()}};
    case LendTroops: return {{Price::Money, {"库金" + doNumber(expedition(), 2, "两")}}};
    case Marry:
        return !daughter ? Prices()
                         : Prices{{Price::Official, {daughter->getFullName()}, "送{}入宫"},
                                  priceOfLeaders({daughter})};
    case Restore: return pricesOfRestoring(*home, *getCity(city));
    case Depose: {
        Prices all = home->isReadyToKing()
                         ? pricesOfThrone(*home)
                         : pricesOfWar(*home, counterparts(Counterparts::SameCulture, *home));
        all.insert(all.begin(), {Price::Official, {emperor()->getFullName()}, "处死天子{}"});
        return all;
    }
    default: return {};
    }
}

std::string ImperialAudience::depose() {
    Influence& home = *we();
    Hero& he = *emperor();
    he.bePutToDeath(home.InfluenceID);
    if (home.isReadyToKing()) {
        home.setToKing();
        return "";
    }
    if (home.level() > 2) crown(home, 2);
    const std::vector<Influence*> others = counterparts(Counterparts::SameCulture, home);
    std::vector<std::string> names;
    for (std::size_t i = 0; i < others.size(); ++i) {
        names.push_back(others[i]->InfluenceName);
        home.setInfluenceFriendly(*others[i], 0);
        home.setInfluenceEnemy(others[i]->InfluenceID);
        for (std::size_t j = i + 1; j < others.size(); ++j) unite(*others[i], *others[j], 180, true);
    }
    return "陛下，已处决" + he.getFullName() +
           (names.empty() ? "" : "，但激起" + join(names, ",") + "联合讨伐。");
}
