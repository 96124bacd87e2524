/*
 * Holds four long-running orders that watch the land day by day and step in when their conditions
 * are met. Each onDay answers whether its order goes on: two end once their event has happened,
 * one sends help at intervals until its days run out, and one can also end early because its cause
 * is gone. The helpers at the top are shared, and the first three orders act only while the player
 * leads the power they serve. People, places and powers are looked up anew at each check, since
 * nothing found on one day need exist on the next.
 */
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "model/action/Timed.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"
#include <cmath>

/// Turns of history that a story brings along as orders under way. Each waits for its hour for so many days,
/// and knows its people and places by their ids.

namespace {

const InfluenceId song("C5");
// Null also when the player leads another power, so one test settles both questions.
Influence* songOfPlayer() { return GlobalConstant::isPlayer(song) ? getInfluence(song) : nullptr; }
// A ruler or a captive does not count, even with the right power: the identity must be that of an
// official.
bool serves(const char* officer, InfluenceId power) {
    const Hero* hero = getHero(HeroId(officer));
    return hero && hero->IdentityID == identity::Official && hero->InfluenceID == power;
}
// A draw of 0 gives 3% and a draw of 1 gives 5%, so 10000 yields 300 to 500. Each call draws
// again, so towns grow unevenly.
int share(int value) { return product(value, 0.03 + randomReal() * 0.02); }
// The rising is as strong as the army it meets.
void riseAgainst(City& place, InfluenceId banner, int armies = 0) {
    place.makeVolunteer2City(banner, place.getArmyCount(), armies);
}

/// The court comes back to its old capital with a great army: the whole north takes heart.
struct CapitalRegained {
    static constexpr auto kind = "R88";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    void describe(auto&) {}
    // The countdown comes first, so on the day the time runs out the event is no longer tried. A
    // true from happens() ends the order, which keeps the gains from being given twice.
    bool onDay(Action& order) { return !order.countDown() && !happens(); }
    static bool happens() {
        Influence* power = songOfPlayer();
        const Hero* ruler = power ? power->Leader() : nullptr;
        const City* capital = getCity(CityId("C56"));
        // The ruler must stand in the capital himself, and exactly 100000 soldiers are not yet
        // enough.
        if (!ruler || !capital || ruler->Position != capital->CityID || capital->getArmyCount() <= 100000 ||
            capital->getValue2Level() < City::getLevelValue(level::Three))
            return false;
        // Both setters take a change, not a new total: with 50000 in the treasury, 10000 are
        // added.
        power->setMoney(power->Money * 0.2), power->setFood(power->Food * 0.3);
        for (City* place : story().getAllCity()) {
            if (!place->isMatchCityLook(PlaceKind::AnyCity)) continue;
            const Influence* owner = place->getInfluence();
            if (owner == power) {
                place->NormalSoldier = sum(place->NormalSoldier, share(place->NormalSoldier));
                place->dealData();
            } else if (place->CultureID == culture::Han && owner && owner->CultureID != culture::Han &&
                       chance(0.6))
                riseAgainst(*place, song);
        }
        return true;
    }
};

/// An old emperor's return is worth more than a victory.
struct EmperorReturns {
    static constexpr auto kind = "R89";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    void describe(auto&) {}
    bool onDay(Action& order) { return !order.countDown() && !happens(); }
    static bool happens() {
        Influence* power = songOfPlayer();
        if (!power || !serves("H169", song)) return false;
        // The comma keeps both steps inside the loop; a semicolon would leave the second outside
        // it.
        for (City* place : power->getCityList(PlaceKind::AnyCity))
            place->ShengYu += share(place->ShengYu), place->dealData();
        // If that neighbour is gone the return still counts, and the order ends.
        if (Influence* neighbour = getInfluence(InfluenceId("C6"))) neighbour->setAttached(*power);
        return true;
    }
};

/// While the last island holds out, others send what they have, and the enemy's towns rise.
struct LastIsland {
    static constexpr auto kind = "R90";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    void describe(auto&) {}
    bool onDay(Action& order) {
        // Zero is divisible by ten as well, hence the first test. Help comes at 30, 20 and 10 days
        // left, before the day is counted off.
        if (order.Days > 0 && order.Days % 10 == 0) help();
        return !order.countDown();
    }
    static void help() {
        Influence* power = songOfPlayer();
        const City* island = getCity(CityId("C3002"));
        // A failed condition only skips this turn; the order stays and asks again ten days later.
        if (!power || getArmy(ArmyId("AH131")) || !serves("W001", song) || !island ||
            island->InfluenceID != song)
            return;
        struct Friend {
            const char* power;
            int money, food;
        };
        // Each entry is copied into the loop, so the amounts can be cut down below without
        // touching the list. Naming the type once is enough for the second entry.
        for (auto [id, money, food] : {Friend{"C8", 10000, 50000}, {"C15", 20000, 80000}})
            if (Influence* giver = getInfluence(InfluenceId(id))) {
                // Nobody gives more than he has: a treasury of 6000 sends 6000 instead of 10000,
                // and the receiver gets that same amount.
                money = std::min(money, giver->Money), food = std::min(food, giver->Food);
                giver->setMoney(-money), giver->setFood(-food);
                power->setMoney(money), power->setFood(food);
            }
        // The shuffle makes the choice random, and the return after the first match lets at most
        // one town rise each time.
        for (City* place : randomSort(story().getAllCity()))
            if (place->InfluenceID == "C1" && place->CultureID == culture::Han &&
                place->EventID != state::War)
                return riseAgainst(*place, song, 1);
    }
};

/// Under foreign rule towns rise under the banners of those who still hold out.
struct Risings {
    static constexpr auto kind = "R149";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    void describe(auto&) {}
    bool onDay(Action& order) {
        // Every tenth day asks whether the cause is settled. Day 90 meets both tests, and this one
        // goes first, so no rising starts after the end.
        if (order.Days > 0 && order.Days % 10 == 0 && isOver()) return false;
        if (order.Days > 0 && order.Days % 90 == 0 && !rise()) return false;
        return !order.countDown();
    }
    static bool isOver() {
        const City* capital = getCity(CityId("C313"));
        const Influence *owner = capital ? capital->getInfluence() : nullptr,
                        *player = getInfluence(GlobalConstant::InfluenceID);
        // Either is enough: a Han lord in the capital, or a player who has become emperor. A
        // capital without an owner settles nothing.
        return (owner && owner->CultureID == culture::Han) || (player && player->StyleID == rank::Emperor);
    }
    static bool isForeign(InfluenceId power) { return power == "C1" || power == "C2"; }
    /// False when there is nobody left to rise against.
    static bool rise() {
        if (!getInfluence(InfluenceId("C1")) && !getInfluence(InfluenceId("C2"))) return false;
        // Half the turns pass quietly. True keeps the order alive for the next one.
        if (!chance(0.5)) return true;
        Influences banners = story().getAllInfluenceList();
        std::erase_if(banners, [](const Influence* power) {
            const Hero* ruler = power->Leader();
            // Both the power and its ruler must be Han, and a power without a ruler raises no
            // banner.
            return isForeign(power->InfluenceID) || power->CultureID != culture::Han || !ruler ||
                   ruler->CultureID != culture::Han;
        });
        Cities places = story().getNormalCityList();
        std::erase_if(places, [](const City* place) {
            return isForeign(place->InfluenceID) || place->CultureID != culture::Han;
        });
        std::vector<std::string> news;
        banners = randomSort(banners);
        // At most two banners. Without the minimum, a shorter list would be filled up with null
        // pointers, which the loop below would follow.
        banners.resize(std::min<std::size_t>(banners.size(), 2));
        for (const Influence* banner : banners)
            for (City* place : randomSort(places)) {
                if (place->InfluenceID == banner->InfluenceID) continue;
                // Between 1.2 and 1.8 times the garrison for draws from 0 to 1: 1000 defenders
                // face 1200 to 1800 men, rounded up.
                const double men = place->getArmyCount() * (1.2 + randomReal() * 0.6);
                place->makeVolunteer2City(banner->InfluenceID, cut(std::ceil(men)));
                news.push_back("义军以【" + banner->InfluenceName + "】旗号攻打" + place->Name + "城");
                break;
            }
        // With no banner or no target there is no news, yet the order goes on.
        if (!news.empty()) notify({.content = ::join(news, "，"), .title = "义军围城", .picture = "Ex19"});
        return true;
    }
};

} // namespace

// Each order type needs its line here to have its kind entered when the program starts.
template <> const bool runs<CapitalRegained> = enterKind<CapitalRegained>();
template <> const bool runs<EmperorReturns> = enterKind<EmperorReturns>();
template <> const bool runs<LastIsland> = enterKind<LastIsland>();
template <> const bool runs<Risings> = enterKind<Risings>();
