#include "screens/round/RealmNews.h"
#include "core/Distance.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/Which.h"
#include "data/codes/Armies.h"
#include "data/codes/People.h"
#include "model/army/Army.h"
#include "model/army/Conduct.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/hero/Journeys.h"
#include "model/influence/Announce.h"
#include "model/orders/ArmyOrder.h"
#include "model/orders/GovernorOrder.h"
#include "model/orders/MarchOrder.h"
#include "model/orders/Rescue.h"
#include "model/world/Ledger.h"
#include "model/world/World.h"
#include "screens/army/InfluenceArmyEditActionWin.h"
#include "screens/round/ActionTurnResultListWin.h"
#include "screens/round/BondNews.h"
#include "screens/round/RoundPlay.h"
#include <algorithm>
#include <cmath>
#include <map>
#include <set>
#include <unordered_map>

/// Armies by name, the first of a lord with his. A row has room for two; bands of robbers share a name.
struct Enemies {
    std::vector<std::pair<InfluenceId, std::string>> armies;
    void add(InfluenceId power, const std::string& name) {
        if (std::pair army(power, name); std::ranges::count(armies, army) == 0) armies.push_back(army);
    }
    std::string names(std::size_t shown = 2) const {
        std::string text;
        for (std::size_t i = 0; i < std::min(armies.size(), shown); ++i) {
            const auto& [power, name] = armies[i];
            text +=
                (i ? "、" : "") + (i && power && power == armies[0].first ? name : withOwner(power, name));
        }
        return text + (armies.size() > shown ? "等" + std::to_string(armies.size()) + "路" : "");
    }
};

/// What the player's places have been through.
struct Defence {
    Enemies struck, beaten;
    int losses = 0;
    std::string fallen() const { return losses > 0 ? "折损" + doNumber(losses, 2, "人") : ""; }
};
static std::unordered_map<CityId, Defence> takeAssaults() {
    std::unordered_map<CityId, Defence> all;
    for (const Assault& one : std::exchange(GlobalConstant::world->reports<Assault>(), {})) {
        Defence& place = all[one.place];
        (one.beaten ? place.beaten : place.struck).add(one.power, one.army);
        place.losses += one.losses;
    }
    for (auto& [id, place] : all)
        std::erase_if(place.struck.armies,
                      [&](auto& army) { return std::ranges::count(place.beaten.armies, army) > 0; });
    return all;
}

/// Who marches against the player's places, a line for each, since he still has these ten days to help it;
/// and who was beaten off. Where hardly anybody fell one line tells of all.
static std::vector<TurnResult> threats() {
    std::vector<TurnResult> results;
    auto defences = takeAssaults();
    Defence slight;
    std::vector<std::string> held;
    CityId first;
    auto tell = [&](const NewsKind& type, const City& place, const std::string& words, bool grave) {
        results.push_back({.type = type,
                           .content = place.Name + words + "。",
                           .city = place.CityID,
                           .influence1 = grave ? place.InfluenceID : InfluenceId(),
                           .influence2 = place.InfluenceID,
                           .alike = {.words = words + "。"}});
    };
    for (const City* place : story().getInfluenceCity(GlobalConstant::InfluenceID)) {
        const Threat threat = Threat::to(*place);
        Enemies coming;
        for (const Army* army : threat.armies) coming.add(army->InfluenceID, army->Name);
        Defence& past = defences[place->CityID];
        std::string fallen = past.fallen();
        if (!coming.armies.empty()) {
            const bool grave = threat.isGrave || past.losses >= 500;
            const auto help = Rescue::proposal(*place, threat);
            tell(news::Threat, *place,
                 (grave ? "告急！" : "遭到袭扰，") + coming.names() + "来犯，敌兵" +
                     doNumber(threat.men, 2, "人") + "，守军" + doNumber(place->getArmyCount(), 2, "人") +
                     (fallen.empty() ? "" : "，本旬" + fallen) +
                     (help ? "，" + getCity(help->from)->Name + "可派兵驰援，" + std::to_string(help->days) +
                                 "日可到"
                           : ""),
                 grave);
            past.struck = {}, past.losses = 0, fallen.clear();
        }
        if (past.beaten.armies.empty()) {
            if (past.struck.armies.empty()) continue;
            if (past.losses < 500) {
                for (auto& [power, army] : past.struck.armies) slight.struck.add(power, army);
                slight.losses += past.losses;
                if (held.empty()) first = place->CityID;
                held.push_back(place->Name);
                continue;
            }
        }
        std::string deeds;
        const std::size_t shown = past.struck.armies.empty() || past.beaten.armies.empty() ? 2 : 1;
        if (!past.struck.armies.empty()) deeds = "击退" + past.struck.names(shown);
        if (!past.beaten.armies.empty())
            deeds += (deeds.empty() ? "歼灭" : "，歼灭") + past.beaten.names(shown);
        tell(news::BattleWon, *place, deeds + (fallen.empty() ? "" : "，" + fallen), past.losses >= 500);
    }
    if (getCity(first))
        results.push_back(
            {.type = news::BattleWon,
             .content = someOf(held, "处据点") + "击退" + slight.struck.names() +
                        (!slight.losses ? "" : (held.size() > 1 ? "，共" : "，") + slight.fallen()) + "。",
             .city = first,
             .influence2 = GlobalConstant::InfluenceID});
    return results;
}

/// Names the three largest of these armies, and leads to the first.
static TurnResult lineOf(Armies armies, const std::string& words) {
    std::ranges::stable_sort(armies, std::greater(), [](auto* army) { return army->getArmyCount(); });
    TurnResult line{
        .type = news::Reminder, .army = armies.front()->ArmyID, .influence2 = GlobalConstant::InfluenceID};
    for (std::size_t i = 0; i < std::min<std::size_t>(armies.size(), 3); ++i)
        line.content += (i ? "、" : "") + getCity(armies[i]->Position)->Name + "的" + armies[i]->Name;
    line.content += (armies.size() > 3 ? "等" + std::to_string(armies.size()) + "支部队" : "") + words;
    return line;
}
static constexpr std::size_t MOST_ASKED = 8; ///< armies, at the end of a round that takes no longer
/// To look for goals takes time: the three that a line can name are sought where others rule nearby.
static Armies withGoals(const Armies& armies) {
    std::vector<std::pair<double, Army*>> nearest;
    for (Army* army : armies) {
        const City& home = *getCity(army->Position);
        double least = 1e9;
        for (const City& place : story().tCity)
            if (!place.isOfPlayer())
                least = std::min(least, getLineDistance(place.nX - home.nX, place.nY - home.nY));
        nearest.emplace_back(least, army);
    }
    std::ranges::stable_sort(nearest, {}, &std::pair<double, Army*>::first);
    if (nearest.size() > MOST_ASKED) nearest.resize(MOST_ASKED);
    Armies found;
    for (auto [distance, army] : nearest)
        if (found.size() < 3 && MarchOrder::proposal(*army).isDue()) found.push_back(army);
    return found;
}
/// The greatest of those who are of no use where they stand.
static Armies behindTheBorder(Armies armies) {
    std::erase_if(armies, [](const Army* army) { return menToHold(*getCity(army->Position)) > 0; });
    std::ranges::stable_sort(armies, std::greater(), &Army::getArmyCount);
    if (armies.size() > MOST_ASKED) armies.resize(MOST_ASKED);
    std::erase_if(armies, [](const Army* army) { return !MarchOrder::borderFor(*army); });
    return armies;
}
/// One line for all armies that wait in the player's places, so that none is forgotten. Most of a great realm
/// stand far behind its borders: it names those that have somewhere to go, be it to the border. While none
/// has, once a month will do.
static std::vector<TurnResult> waiting() {
    Armies resting;
    for (Army* army : story().getInfluenceArmyInsideList(GlobalConstant::InfluenceID)) {
        if (!getCity(army->Position) || army->kind() != Army::Field) continue;
        if (refusalToMarch(*army).empty()) resting.push_back(army);
    }
    const Armies sent = which(resting, [](const Army& army) {
        return std::ranges::count(armiesToSend(*getCity(army.Position)), &army) > 0;
    });
    const Armies ready = withGoals(sent), idle = ready.empty() ? behindTheBorder(sent) : Armies();
    const Armies& named = ready.empty() ? idle : ready;
    std::erase_if(resting, [&](const Army* army) { return std::ranges::count(named, army) > 0; });
    std::vector<TurnResult> lines;
    if (!named.empty())
        lines.push_back(lineOf(
            named, (ready.empty() ? "在后方无仗可打，可以移驻边境" : "整装待发，可以出征") +
                       (resting.empty() ? "" : "，另有" + std::to_string(resting.size()) + "支在各地待命") +
                       "。"));
    else if (!resting.empty() && story().isFstRoundOfMonth())
        lines.push_back(
            lineOf(resting, resting.size() <= MOST_ASKED ? "正在待命，眼下没有可取之处。" : "正在待命。"));
    return lines;
}

/// Places that a neighbour could take, though nobody marches against them yet. Whoever has a hundred places
/// doesn't look at each; they stay so for weeks, so once a month will do.
static std::vector<TurnResult> exposed() {
    if (!story().isFstRoundOfMonth()) return {};
    Cities places = story().getInfluenceCity(GlobalConstant::InfluenceID);
    std::erase_if(places, [](const City* place) {
        return !lurkingBeside(*place, place->getArmyCount()) || !Threat::to(*place).armies.empty();
    });
    if (places.empty()) return {};
    std::ranges::stable_sort(places, std::greater(), &City::People);
    std::vector<std::string> names;
    for (const City* place : places) names.push_back(place->Name);
    return {{.type = news::Reminder,
             .content = someOf(names, "处据点") + "守军单薄，邻近的敌军随时可能来犯。",
             .city = places.front()->CityID,
             .influence2 = GlobalConstant::InfluenceID}};
}

/// Whom the player has caught, a line for each place where they sit now.
static std::vector<TurnResult> newCaptives(const RealmFigures& before) {
    std::unordered_map<CityId, std::vector<std::string>> all;
    for (const Hero* captive : getInfluence(GlobalConstant::InfluenceID)->getAllPrisoner())
        if (std::ranges::count(before.captives, captive->HeroID) == 0)
            all[captive->Position].push_back(captive->getFullName());
    std::vector<TurnResult> results;
    for (auto& [prison, names] : all)
        results.push_back(
            {.type = news::Captives,
             .content = "俘获" + someOf(names, "人") + "，关押在" + getCity(prison)->Name + "。",
             .city = prison,
             .influence2 = GlobalConstant::InfluenceID});
    return results;
}

/// People of whom the same is told, in one line, and where.
struct Group {
    std::vector<std::string> names;
    CityId place;
    bool together = true; ///< all at one place
    void add(const Hero& person, CityId at) {
        together &= names.empty() || place == at;
        names.push_back(person.getFullName()), place = at;
    }
    std::string where(const char* otherwise) const {
        const City* one = together ? getCity(place) : nullptr;
        return one ? one->Name : otherwise;
    }
};
/// Who has come to the player, or back to him.
static std::vector<TurnResult> arrivals() {
    World& world = *GlobalConstant::world;
    auto ours = [](HeroId person, CityId place) {
        const Hero* hero = getCity(place) ? getHero(person) : nullptr;
        const bool serves = hero && GlobalConstant::isPlayer(hero->InfluenceID);
        return serves && hero->IdentityID != identity::Captive ? hero : nullptr; // he may be caught again
    };
    Group won, joined, fled, rescued;
    for (auto [person, place] : std::exchange(world.reports<WonOver>(), {}))
        if (const Hero* hero = ours(person, place)) won.add(*hero, place);
    for (auto [person, place] : std::exchange(world.reports<Joined>(), {}))
        if (const Hero* hero = ours(person, place)) joined.add(*hero, place);
    for (auto [person, prison] : std::exchange(world.reports<Freed>(), {}))
        if (const Hero* hero = ours(person, prison))
            (getCity(prison)->isOfPlayer() ? rescued : fled).add(*hero, prison);
    std::vector<TurnResult> results;
    auto tell = [&](const Group& who, const NewsKind& type, const std::string& deed) {
        if (!who.names.empty())
            results.push_back({.type = type,
                               .content = someOf(who.names, "人") + deed,
                               .city = who.place,
                               .influence2 = GlobalConstant::InfluenceID});
    };
    tell(won, news::NewBond, "受" + won.where("各地") + "官员劝说，投效我方。");
    tell(joined, news::NewBond, "到" + joined.where("各地学馆") + "投效。");
    tell(rescued, news::Captives, "在" + rescued.where("各地") + "获救。");
    tell(fled, news::Captives, "从" + fled.where("敌方牢狱") + "脱身，回到我方。");
    return results;
}

/// Everything else of a book, in one line, once there is something in it worth a word. What is small beside
/// the largest sum is told together.
static std::string otherBookings(Ledger book, const std::vector<std::string_view>& told) {
    std::vector<const LedgerHeading*> rows;
    double largest = 0, rest = 0;
    for (const LedgerHeading& heading : headingsOf(book))
        if (heading.sign && std::ranges::count(told, heading.key) == 0)
            rows.push_back(&heading), largest = std::max(largest, bookedIn(book, heading.key));
    if (largest < 10000) return "";
    std::vector<std::string> parts;
    const char* unit = book == Ledger::Money ? "两" : "石";
    auto tell = [&](const std::string& caption, double amount) {
        parts.push_back(caption + (amount > 0 ? "+" : "-") + doNumber(std::abs(amount), 2, unit));
    };
    for (const LedgerHeading* row : rows) {
        const double amount = bookedIn(book, row->key) * row->sign;
        if (*row->caption && std::abs(amount) * 50 >= largest)
            tell(row->key == std::string_view("event") ? "丰收" : row->caption, amount);
        else rest += amount;
    }
    if (std::abs(rest) * 50 >= largest) tell("其他", rest);
    return join(parts, "，");
}

/// Where much of his money and grain has gone or come from, and what a new season does to his people.
static std::vector<TurnResult> accounts() {
    const World* world = GlobalConstant::world;
    if (!world) return {};
    std::vector<TurnResult> results;
    const InfluenceId we = GlobalConstant::InfluenceID;
    auto tell = [&](const NewsKind& type, const std::string& text, bool isLoss = false) {
        results.push_back({.type = type,
                           .content = text + "。",
                           .influence1 = isLoss ? we : InfluenceId(),
                           .influence2 = we});
    };
    if (auto found = world->objUseInfo.find("season_people"); found != world->objUseInfo.end()) {
        auto people = found->second;
        tell(news::Birth, std::string("新的一季，各地人口自然") + (people["born"] < 0 ? "减少" : "增长") +
                              doNumber(std::abs(people["born"]), 2, "人") + "，应征服兵役" +
                              doNumber(people["called"], 2, "人"));
    }
    std::vector<std::string_view> told{"scottare", "tribute"}; // vassals have lines of their own
    for (auto [key, words] : {std::pair("armydead", "抚恤阵亡将士"),
                              {"businessbuy", "商队采买货物"},
                              {"resourceincome", "发放官营工匠月俸"},
                              {"armywater", "舟师水上作战"}})
        if (const double amount = bookedIn(Ledger::Money, key); amount >= 10000) {
            told.push_back(key);
            tell(news::Money, words + ("，用去" + doNumber(amount, 2, "两")),
                 key == std::string_view("armydead")); // below the losses that it is paid for
        }
    if (auto text = otherBookings(Ledger::Money, told); !text.empty()) tell(news::Money, "库金收支：" + text);
    // What the troops eat day by day is no news: the balance above tells it. Waste has a page of its own.
    if (auto text = otherBookings(Ledger::Food, {"armyuse", "scottare", "tribute", "lostfood"});
        !text.empty())
        tell(news::Money, "军粮收支：" + text);
    return results;
}

/// What blows have cost each army of the player, dead and wounded. It may be no more, or led by somebody
/// else.
class Losses {
  public:
    Losses() {
        for (Fallen& one : std::exchange(GlobalConstant::world->reports<Fallen>(), {})) {
            Fallen& sum = armies[one.serial];
            one.men += sum.men;
            sum = std::move(one);
        }
    }
    /// "折损3371人", once; "" when nobody fell.
    std::string take(const Army& army) {
        const auto lost = armies.extract(army.filed.serial);
        return lost ? words(lost.mapped()) : "";
    }
    /// Of those that are left: where their end is told, else in a line of their own.
    void tellEnds(std::vector<TurnResult>& told) {
        std::vector<std::string> others;
        for (auto& [serial, lost] : armies) {
            const auto end = std::ranges::find_if(told, [&](const TurnResult& one) {
                return one.type == news::ArmyBeaten && one.army == lost.army;
            });
            if (end != told.end()) end->content += "，" + words(lost);
            else others.push_back(lost.name + words(lost));
        }
        if (!others.empty())
            told.push_back({.type = news::ArmyDissolved,
                            .content = someOf(others, "支部队") + "，已不在编。",
                            .influence1 = GlobalConstant::InfluenceID});
    }

  private:
    static std::string words(const Fallen& lost) { return "折损" + doNumber(lost.men, 2, "人"); }
    std::map<unsigned, Fallen> armies;
};
/// What the armies have paid for a place that they took, and now stand in. The line names who got in first.
static void tellPrice(std::vector<TurnResult>& told, Losses& losses) {
    for (TurnResult& result : told) {
        const City* place = result.type == news::PlaceTaken ? getCity(result.city) : nullptr;
        if (!place || !place->isOfPlayer() || !GlobalConstant::isPlayer(result.influence2)) continue;
        auto isNamed = [&](const Army* army) { return army->ArmyID == result.army; };
        Armies armies = place->getCityFightArmyList();
        std::ranges::stable_partition(armies, isNamed); // his losses follow his name
        for (const Army* army : armies)
            if (const std::string lost = losses.take(*army); !lost.empty())
                result.content += "，" + (isNamed(army) ? "" : army->Name) + lost;
    }
}
/// Whose governor has marched out needs another, unless the player has thought of that already. Cities alone
/// miss one.
static std::vector<TurnResult> seatsLeft() {
    std::vector<TurnResult> results;
    for (auto [governor, place] : std::exchange(GlobalConstant::world->reports<SeatLeft>(), {})) {
        const Hero* officer = getHero(governor);
        const City* seat = getCity(place);
        if (!officer || !seat) continue;
        const bool isMissed = seat->isOfPlayer() && seat->isMatchCityLook(PlaceKind::AnyCity) &&
                              !seat->Leader() && !GovernorOrder::onHisWay(*seat);
        results.push_back({.type = news::Reminder,
                           .content = seat->Name + "太守" + officer->getFullName() + "率军出征" +
                                      (isMissed ? "，请另委太守。" : "。"),
                           .city = place,
                           .influence2 = GlobalConstant::InfluenceID});
    }
    return results;
}
/// Where the player's armies stand outside, with what a rule has said of each. Caravans go to and fro by
/// themselves: the accounts tell of them, unless they are in trouble. Whoever is at home has lost men.
static std::vector<TurnResult> marching(std::vector<TurnResult>& told, Losses& losses) {
    std::vector<TurnResult> results;
    for (const Army* army : story().getInfluenceArmyList(GlobalConstant::InfluenceID)) {
        const std::string lost = losses.take(*army);
        const bool isQuiet =
            !army->isOut || (army->kind() == Army::Caravan && !army->isRetreat && !army->AttackCity);
        if (isQuiet && lost.empty()) continue;
        TurnResult line{.type = news::Reminder, .army = army->ArmyID, .influence2 = army->InfluenceID};
        std::set<std::string> said;
        std::erase_if(told, [&](const TurnResult& result) {
            if (result.type != news::Reminder || result.army != army->ArmyID) return false;
            if (said.insert(result.content).second) line.content += result.content;
            return true;
        });
        if (line.content.empty()) line.content = army->Name;
        line.content += taskOf(*army);
        if (const int men = army->getArmyCount(); men > 0) // a party may have no escort
            line.content += (army->isOfPeople() ? "同行百姓" : "我军现有") + doNumber(men, 2, "人") +
                            (lost.empty() ? "" : "，本旬" + lost) + "。";
        if (army->Status == spirits::Chaos) line.influence1 = army->InfluenceID;
        results.push_back(line);
    }
    return results;
}

std::vector<TurnResult> takeNews(const RealmFigures& before) {
    World* world = GlobalConstant::world;
    if (!world) return {};
    std::vector<TurnResult> results, told = std::exchange(world->reports<TurnResult>(), {});
    auto add = [&](const std::vector<TurnResult>& more) {
        results.insert(results.end(), more.begin(), more.end());
    };
    if (Losses losses; getInfluence(GlobalConstant::InfluenceID)) {
        tellPrice(told, losses);
        add(threats()), add(bondNews(before)), add(newCaptives(before)), add(arrivals()),
            add(marching(told, losses)), add(seatsLeft());
        losses.tellEnds(told);
    }
    add(told), add(accounts()), add(exposed()), add(waiting());
    return results;
}
