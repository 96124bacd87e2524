/*
 * Checks dated turning points, river floods and sea raids against the calendar and the present
 * state of the land, and changes towns, officials and powers where they still fit. doSpecialEvent
 * tries the dated events first and the two rivers last, while doJapanThief is an entry of its own.
 * Dated events compare the round for equality, so one call a round is needed: a skipped round
 * loses its event, and a second call in the same round could give its gains twice. A flood
 * outlasts its round as a filed order, which takes the map change back on its last day.
 */
#include "core/GlobalConstant.h"
#include "core/Member.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "model/action/Timed.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "model/influence/Dealings.h"
#include "model/events/Events.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/goods/Item.h"
#include "model/influence/Announce.h"
#include "model/world/World.h"
#include <algorithm>

/// History that the rules fix by themselves, as long as the land still allows it.

static bool isHour(const char* story, int round) {
    // The parameter hides the function of the same name, hence the leading colons. Rounds run 36
    // to a year, three to a month: 1206 * 36 + 1 = 43417 is the first round of 1206.
    return ::story().config().ID == story && ::story().nGameRounds == round;
}

/// The tribes of the steppe choose one lord, the first month of 1206.
static void uniteMongols() {
    static const InfluenceId mongols("C2");
    // The power is looked up only at the right hour, so the one null test below covers a wrong
    // story, a wrong round and a power that is gone.
    Influence* power = isHour("E00024", 43417) ? getInfluence(mongols) : nullptr;
    if (!power || power->LeaderID != "H1") return;
    for (City* place : power->getCityList()) {
        if (!place->isMatchCityLook(PlaceKind::TownLook) && !place->isMatchCityLook(PlaceKind::CityL17))
            continue;
        // A fifth more people and twice the soldiers: 50000 people become 60000, and 8000 soldiers
        // become 16000.
        place->People = sum(place->People, place->People / 5);
        place->ArmyCount = sum(place->ArmyCount, place->ArmyCount);
        place->dealData();
    }
    for (Hero* official : power->getOffical()) {
        official->Control += 3 + cut(randomReal() * 2), official->Power += 3 + cut(randomReal() * 2);
        official->Intelligence += 5 + cut(randomReal() * 3);
        official->dealData();
    }
    notify(notice::MongolsUnited,
           "经过一系列战争，铁木真统一蒙古高原诸部，在斡难河源即汗位，称成吉思汗，建立大蒙古国。");
}

/// Governors of the frontier rise against the Tang and call themselves emperors.
static void rebel(int round, const char* officer, const char* place, const char* flag, const char* name) {
    static const InfluenceId tang("C1");
    Hero* rebel = isHour("E00023", round) ? getHero(HeroId(officer)) : nullptr;
    const City* capital = getCity(CityId("C1800"));
    City* seat = getCity(CityId(place));
    Influence* power = getInfluence(tang);
    // doHeroMutiny stands last because it acts as well as answers: it must not start before every
    // other condition has held. If it refuses, neither the troops nor the titles below are given.
    if (!rebel || rebel->HealthyID == health::Dead || !capital || capital->InfluenceID == tang || !seat ||
        seat->InfluenceID != tang || !power || !power->doHeroMutiny(*rebel, *seat))
        return;
    seat->ArmyCount += 150000, seat->dealData();
    // Asked again after the mutiny, since the titles belong to the power the rebel has now; the
    // variable power still points to the one he left.
    if (Influence* empire = rebel->getInfluence()) {
        empire->StyleID = rank::Emperor, empire->FlagName = flag, empire->InfluenceName = name;
        empire->dealData();
    }
    notify(notice::Mutiny,
           "陛下，" + rebel->getFullName() + "在" + seat->Name + "叛变了，自立为“" + name + "”。");
}

/// Who holds the seal of Qin and thinks himself emperor has all his neighbours against him.
static void proclaimEmperor() {
    static const HeroId pretender("H46");
    // 197 * 36 + 4 = 7096, the first of the three rounds of that month.
    if (story().nGameRounds != 7096) return; // the second month of 197
    Item* seal = getItem(ItemId("I104"));
    Hero* hero = getHero(pretender);
    Influence* power = hero ? hero->getInfluence() : nullptr;
    // A power was found only through the hero, so once it is not null the hero is not null either.
    if (!seal || !power || hero->IdentityID != identity::Ruler || power->LeaderID != pretender) return;
    // Above 1 the seal is out of reach. At 0 it must already belong to his power, and at 1 its
    // owner does not matter.
    if (seal->DiscoverType > 1 || (seal->DiscoverType == 0 && seal->InfluenceID != power->InfluenceID))
        return;
    // He must be the one and only holder. If the list is empty or names another, the seal goes to
    // his power first and then to him; the comma keeps both calls under the condition.
    if (story().isSetItem2Hero(seal->ItemID) != Heroes{hero}) hand(*seal, *power), hero->addItem(*seal);
    power->StyleID = rank::Emperor;
    power->InfluenceName = power->FlagName = "仲";
    power->dealData();

    Influences league;
    // Powers that are gone, not shown or led by the player stay out, and so does the pretender
    // himself. The league may end up empty; the title stands all the same, and only the last
    // sentence of the news is dropped.
    for (const char* id : {"C10", "C11", "C19", "C1"}) {
        Influence* one = getInfluence(InfluenceId(id));
        if (one && one != power && one->isShow > 0 && !one->isPlayer()) league.push_back(one);
    }
    for (std::size_t i = 0; i < league.size(); ++i) {
        power->setInfluenceEnemy(league[i]->InfluenceID);
        power->setInfluenceFriendly(*league[i], 0);
        // Starting behind i takes each pair once: four members make six alliances. The last member
        // finds no partner here but has already become an enemy above.
        for (std::size_t j = i + 1; j < league.size(); ++j) {
            league[i]->setInfluenceFriendly(*league[j], 60);
            ally(*league[i], *league[j], 9);
        }
    }
    notify(notice::SealEmperor,
           std::string("公元197年春，袁术持传国玉玺，逆天而行，叛汉称帝，建国号为“仲”。") +
               (league.empty() ? "" : "引发各路群雄群起攻之。"));
}

/// A river in summer, until its dykes are built.
struct River {
    const char *guard, *dyke; ///< the place whose great work ends the floods
    // Picks the one round of the month in which this river can rise; rainOn calls it on the
    // story's date.
    bool (Calendar::*when)() const;
    double chance;
    std::vector<const char*> ruined, flooded;
    int tiles;
    const char* news;
};
// With one try in each of three summer months, 0.16 comes to about 41% a year and 0.2 to about
// 49%, as long as the dyke is missing.
static const River rivers[] = {{"C144",
                                "E64",
                                &Calendar::isSecRoundOfMonth,
                                0.16,
                                {"C170", "C171", "C272", "C289", "C192", "C173", "C174", "C193"},
                                {"C27", "C26", "C11", "C10", "C25"},
                                24,
                                "荆江中游暴雨成灾，沿岸城市和港口受到波及损毁严重。"},
                               {"C157",
                                "E66",
                                &Calendar::isThirdRoundOfMonth,
                                0.2,
                                {"C510", "C511", "C157", "C208"},
                                {"C55", "C54", "C45", "C44"},
                                26,
                                "淮河中游暴雨成灾，沿岸城市和港口受到波及损毁严重。"}};

/// Until the water falls the land is shown flooded.
template <int river> struct Flood {
    // Each river has a type and a kind of its own, so that a running flood on one does not hold
    // back the other. The choice tells just two rivers apart.
    static constexpr auto kind = river ? "R66" : "R64";
    static constexpr Ending ending{Then::GoesOn, Then::GoesOn};
    InfluenceId power;
    void describe(auto& form) { form.object(power); }
    // Undoes the map change rainOn made, so both must use the same tiles.
    void onLastDay() { story().setNewMapPath(rivers[river].tiles, false); }
};

template <int number> static void rainOn() {
    const River& river = rivers[number];
    const StoryInfo& date = story();
    City* guard = getCity(CityId(river.guard));
    if (!(date.*river.when)() || date.nGameMonth < 5 || date.nGameMonth > 7 || !guard) return;
    // The finished dyke ends the floods for good, a running flood only for its own days. Without
    // the second test the first flood to end would clear the map under a later one.
    if (guard->isEvent(CityEventId(river.dyke)) || !running<Flood<number>>().empty()) return;
    if (!chance(river.chance)) return;
    int hurt = 0; // officials of the player
    // Applies the change to each place that exists and returns the names of the player's own,
    // joined for the news. Officials are wounded whoever owns the town, but only the player's are
    // counted: the bool adds 1 or 0.
    auto visit = [&](const std::vector<const char*>& places, auto change) {
        std::vector<std::string> ours;
        for (const char* id : places)
            if (City* city = getCity(CityId(id))) {
                change(*city);
                city->dealData();
                if (city->isOfPlayer()) ours.push_back(city->Name);
                for (Hero* hero : city->getCityOffical()) {
                    hero->setStatus(condition::Wounded);
                    hurt += city->isOfPlayer();
                }
            }
        return join(ours, "、");
    };
    const std::string ruined =
        visit(river.ruined, [](City& c) { c.ChengFang = c.GongYe = c.NongYe = c.ShangYe = 1; });
    const std::string flooded = visit(river.flooded, [](City& c) { c.updateEvent(state::Flood); });
    story().setNewMapPath(river.tiles);
    // Filed for 50 days, longer than a month, so next month's try can still find it running.
    file(Flood<number>{GlobalConstant::InfluenceID}, 50);
    std::vector<std::string> losses;
    if (!ruined.empty()) losses.push_back(ruined + "城防与各业尽毁");
    if (!flooded.empty()) losses.push_back(flooded + "受灾");
    // The count covers both visits, so it can be read only after the second.
    if (hurt) losses.push_back(std::to_string(hurt) + "名官员受伤");
    // The rain is reported even when the player lost nothing; then only the river's own sentence
    // is sent.
    notify(notice::RainFloods, river.news + (losses.empty() ? "" : "我方" + join(losses, "，") + "。"));
}

// Enters the order's kind when the program starts. A further river needs such a line, a kind of
// its own and a call in doSpecialEvent.
template <> const bool runs<Flood<0>> = enterKind<Flood<0>>();
template <> const bool runs<Flood<1>> = enterKind<Flood<1>>();

void doSpecialEvent() {
    uniteMongols();
    rebel(27212, "T034", "C69", "燕", "大燕");
    rebel(27216, "T035", "C56", "周", "大周");
    proclaimEmperor();
    rainOn<0>(), rainOn<1>();
}

/// From the islands in the east, in a later age: ships against the coast, where it is least defended.
void doJapanThief() {
    const StoryInfo& date = story();
    if (settings().JapanThief <= 0 || date.nGameYear <= 600 || !date.isFstRoundOfMonth()) return;
    // Together with the first round of the month this leaves two chances a year.
    if (date.nGameMonth != 5 && date.nGameMonth != 7) return;
    if (date.getOtherInfluenceArmyOutList(GlobalConstant::InfluenceID).size() >= 100) return;
    if (date.getPlayerAchievement().size() <= 1) return;
    City *home = nullptr, *target = nullptr;
    std::vector<InfluenceId> raiders;
    for (const char* id : {"C324", "C325", "C323"}) {
        City* city = getCity(CityId(id));
        Influence* owner = city ? city->getInfluence() : nullptr;
        if (!owner || owner->isPlayer() || owner->CultureID != culture::Japan) continue;
        // Every owner that qualifies is kept, not just the one who sends the ships, because the
        // target must be no friend of any of them.
        raiders.push_back(owner->InfluenceID);
        // The most populous port sends the fleet; on a tie the earlier in the list stays.
        if (!home || city->People > home->People) home = city;
    }
    if (!home) return;
    for (const char* id : {"C2", "C104", "C94", "C291", "C319", "C321", "C320"}) {
        City* city = getCity(CityId(id));
        if (!city || city->CultureID == culture::Japan) continue;
        if (std::any_of(raiders.begin(), raiders.end(), [&](InfluenceId raider) {
                // The raider needs no null test: its id was taken from a living power in the loop
                // above.
                return city->InfluenceID == raider ||
                       getInfluence(raider)->isLeagueWithInfluence(city->InfluenceID);
            }))
            continue;
        // The smallest army wins, and a tie again keeps the earlier town.
        if (!target || city->getArmyCount() < target->getArmyCount()) target = city;
    }
    if (!target) return;
    const std::string path = GlobalConstant::world->getPath2City(*home, *target).path;
    // Tested before anybody is taken from the town, so a raid without a way costs no people.
    if (path.empty()) return;
    // One in twenty: 200000 people send 10000 men and 190000 stay.
    const int men = home->People / 20; // so many grow up again until the next summer
    home->People -= men;
    home->dealData();
    home->setThiefArmyToJapan(men, *target, path);
    notify(notice::Pirates, "大量倭寇从" + home->Name + "出发，攻打" + target->Name + "。");
}
