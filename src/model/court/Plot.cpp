#include "model/court/Plot.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Armies.h"
#include "data/codes/People.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Kin.h"
#include "model/world/World.h"
#include <algorithm>

template <> const bool runs<Plot> = enterKind<Plot>();

bool Plot::isLost() const {
    const Hero* captive = getHero(prisoner);
    const City* prison = captive ? captive->getPosition() : nullptr;
    return !prison || !prison->isOfPlayer() || captive->IdentityID != identity::Captive ||
           captive->HealthyID != health::Adult;
}
bool Plot::onDay(Action& order) {
    if ((order.Days - 1) % 10 == 0) stir();
    return true;
}

namespace {
/// Somebody who is close to the prisoner and has men behind him.
struct Suspect {
    HeroId hero;
    CityId city; ///< that he governs,
    ArmyId army; ///< or the army that he leads
    int closeness = 0;
    bool rises = false, isNoticed = false;
};

/// How much the counsellor sees, 0 to 3.
int insightOf(const Influence& power) {
    const Hero *counsellor = power.Counsellor(), *ruler = power.Leader();
    if (!counsellor) return 0;
    const int value = cut(counsellor->Intelligence + counsellor->Knowledge * 0.5 -
                          counsellor->getFriendlyDValue(ruler) + counsellor->getCloseValue(*ruler) * 10);
    return value > 300 ? 3 : value > 250 ? 2 : value > 200 ? 1 : 0;
}

void drift(Hero& hero, const Hero& ruler, double most) {
    const int by = cut(hero.Friendly * most * randomReal());
    hero.Friendly += hero.Friendly > ruler.Friendly ? by : -by;
    hero.dealData();
}

/// Those whom the prisoner calls brother, friend, student or his own man.
std::vector<HeroId> circleOf(const Hero& prisoner) {
    std::vector<HeroId> all;
    for (Relation kind : {Relation::brother, Relation::friend_, Relation::student, Relation::subordinate})
        for (HeroId id : prisoner.ExtraContent.related(kind))
            if (id && !std::ranges::count(all, id)) all.push_back(id);
    return all;
}

Army* fieldArmyOf(HeroId leader) {
    const auto armies = story().getArmyJob2Leader(leader);
    return armies.empty() || armies.front()->ArmyType != armyType::Field ? nullptr : armies.front();
}

std::vector<Suspect> findSuspects(const Influence& power, const Hero& prisoner) {
    const Hero& ruler = *power.Leader();
    std::vector<Suspect> all;
    for (Hero* hero : Plot::partisansOf(prisoner, power)) {
        Suspect suspect{hero->HeroID};
        suspect.closeness = hero->getCloseValue(prisoner);
        int limit = 120;
        if (hero->isCityLeader()) {
            suspect.city = hero->Position, limit = 100;
            drift(*hero, ruler, 0.15);
        } else {
            suspect.army = fieldArmyOf(hero->HeroID)->ArmyID;
            drift(*hero, ruler, 0.2);
        }
        const int apart = hero->getFriendlyDValue(&ruler);
        if (suspect.army || suspect.closeness > 9) {
            suspect.rises = suspect.city ? apart > limit : apart >= limit;
            suspect.isNoticed = !suspect.rises && apart * 1.15 > limit;
        }
        all.push_back(suspect);
    }
    return all;
}

/// What the counsellor has heard, the more exactly the wiser he is. `marked`: with the colours of news.
std::string warning(const Suspect& suspect, const Hero& prisoner, int insight, bool marked) {
    auto red = [=](const std::string& text) { return marked ? inRed(text) : text; };
    auto green = [=](const std::string& text) { return marked ? inGreen(text) : text; };
    auto yellow = [=](const std::string& text) { return marked ? inYellow(text) : text; };
    const City* city = getCity(suspect.city);
    const Army* army = getArmy(suspect.army);
    const std::string name = getHero(suspect.hero)->getFullName(), captive = prisoner.getFullName();
    if (insight == 1)
        return city ? red(city->getCityArea()) + "的城市有异动，具体情况有待查明。"
                    : "最近有部队异动，具体情况有待查明。";
    const std::string post =
        city ? red(city->Name) + "太守" + green(name) : red(army->Name) + "部队的主帅" + green(name);
    if (insight == 2) return post + "，最近经常会面陌生人。";
    std::string bond;
    for (Relation kind : prisoner.getHeroRelation2ExtraContent(suspect.hero))
        if (bond.empty() && (kind == Relation::brother || kind == Relation::friend_ ||
                             kind == Relation::student || kind == Relation::subordinate))
            bond = Hero::getRelationName(kind);
    return yellow(captive) + "的" + red(bond) + post + "，最近和" + yellow(captive) + "有密切来往。";
}
void warn(const Suspect& suspect, const Hero& prisoner, int insight) {
    World& world = *GlobalConstant::world;
    std::optional<MapPoint> point;
    if (const City* city = getCity(suspect.city)) point = World::getCenterPoint(*city);
    else if (const Army* army = getArmy(suspect.army)) point = MapPoint{army->ArmyX, army->ArmyY};
    world.arrMutingInfo.push_back({warning(suspect, prisoner, insight, true), point, {}, {}});
    if (!suspect.isNoticed) return;
    Request inPerson;
    inPerson.content = warning(suspect, prisoner, insight, false);
    world.reports<Request>().push_back(inPerson);
}

/// The armies of his friends join the first who breaks away. Answers the names of their leaders.
std::string joinRebels(std::vector<Suspect>& armies, InfluenceId rebels, CityId seat) {
    std::string names;
    for (auto& suspect : armies) {
        Army* army = suspect.rises ? getArmy(suspect.army) : nullptr;
        if (!army || std::ranges::any_of(army->officers(), &Hero::isInfluenceLeader)) continue;
        names += (names.empty() ? "" : ",") + getHero(suspect.hero)->getFullName();
        army->InfluenceID = rebels, army->RetreatCity = seat;
        army->dealData();
        for (Hero* officer : army->officers())
            officer->removeInfluenceCounsellor(), officer->setInfluence(rebels);
        army->setRetreat();
    }
    std::erase_if(armies, [](const Suspect& suspect) { return suspect.rises; });
    return names;
}
} // namespace

std::vector<Hero*> Plot::partisansOf(const Hero& prisoner, const Influence& power) {
    std::vector<Hero*> all;
    for (HeroId id : circleOf(prisoner))
        if (Hero* one = getHero(id); one && one->InfluenceID == power.InfluenceID && !staysTrue(*one) &&
                                     (one->isCityLeader() || fieldArmyOf(id)))
            all.push_back(one);
    return all;
}

void Plot::stir() const {
    Influence* power = getInfluence(GlobalConstant::InfluenceID);
    if (!power || !power->Leader()) return;
    Hero& captive = *getHero(prisoner);
    const int insight = insightOf(*power);
    std::vector<Suspect> armies = findSuspects(*power, captive), governors;
    if (!insight) return; // nobody knows, and nobody dares
    std::ranges::copy_if(armies, std::back_inserter(governors),
                         [](auto& suspect) { return bool(suspect.city); });
    std::erase_if(armies, [](auto& suspect) { return bool(suspect.city); });
    if (governors.empty()) return;
    std::ranges::stable_sort(governors, std::greater(),
                             [](auto& suspect) { return std::pair(suspect.closeness, suspect.rises); });
    bool first = true;
    for (auto& suspect : governors) {
        Hero& hero = *getHero(suspect.hero);
        City* city = getCity(suspect.city);
        if (hero.InfluenceID != power->InfluenceID || !city || city->LeaderID != suspect.hero)
            continue; // gone with another
        if (!suspect.rises) {
            warn(suspect, captive, insight);
            continue;
        }
        if (!power->doHeroMutiny(hero, *city)) continue;
        std::string news = "陛下，" + hero.getFullName() + "在" + city->Name + "叛变了，自立为“" +
                           hero.getFullName() + "”。";
        if (std::exchange(first, false)) {
            if (captive.Position == city->CityID)
                captive.getEmployed(hero.InfluenceID, city->CityID); // they open his cell
            else captive.setInfluence(hero.InfluenceID);
            if (const std::string names = joinRebels(armies, hero.InfluenceID, city->CityID); !names.empty())
                news += names + "所统领的部队纷纷加入。";
        }
        notify(notice::Mutiny, news);
    }
    for (auto& suspect : armies)
        if (getArmy(suspect.army)) warn(suspect, captive, insight);
}
