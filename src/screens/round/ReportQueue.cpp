#include "screens/round/ReportQueue.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/Alerts.h"
#include "kit/Dialogue.h"
#include "model/court/Favour.h"
#include "model/diplomacy/Missions.h"
#include "model/events/Requests.h"
#include "model/influence/Shelter.h"
#include "model/trade/TradeEnvoys.h"
#include "model/city/City.h"
#include "model/city/Unrest.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"
#include <algorithm>
#include <map>

using namespace stage;

/// The next report follows when this one has left. False without a window: the entry no longer holds, or
/// nobody can show it.
static bool shown(DisplayObject* window) {
    if (window) window->on(Event::Removed, [](EventInfo&) { showTurnResult(); });
    return window;
}

template <class List> static auto takeFirst(List& list) {
    auto first = std::move(list.front());
    list.erase(list.begin());
    return first;
}

/// The first page; what befell other people in the same way stands on it too, by their fates.
static Notice nextPage(std::vector<Notice>& waiting) {
    Notice page = takeFirst(waiting);
    if (page.person.empty()) return page;
    std::vector<std::pair<std::string, std::vector<std::string>>> fates{{page.fate, {page.person}}};
    std::erase_if(waiting, [&](const Notice& other) {
        if (other.type != page.type || other.person.empty()) return false;
        auto same = std::ranges::find(fates, other.fate, [](auto& one) { return one.first; });
        if (same == fates.end()) same = fates.insert(same, {other.fate, {}});
        same->second.push_back(other.person);
        return true;
    });
    page.content.clear();
    for (auto& [fate, people] : fates)
        page.content += (page.content.empty() ? "" : "；") + someOf(people, "人") + fate;
    page.content += "。";
    return page;
}

static bool showEnvoy(const EnvoyArrival& arrival) {
    if (const std::string why = missedAudience(arrival.envoy, arrival.power); !why.empty())
        return showAlert(why, showTurnResult), true;
    const Influence& power = *getInfluence(arrival.power);
    City* place = power.Leader()->getPosition();
    if (!place) place = shelterFor(power, Guest::Ruler);
    return place &&
           shown(windows::open("ServeMission2InfluenceWin", arrival.envoy, arrival.power, place->CityID));
}

static void answer(const Reply& reply) {
    if (reply.line.empty()) return showTurnResult();
    const Influence* power = getInfluence(GlobalConstant::InfluenceID);
    getHeroFeedback(power ? power->Leader() : nullptr, reply.scene, reply.line, showTurnResult, reply.suffix);
}

static bool ask(const Request& request) {
    if (request.type == Request::Plain) return showAlert(request.content, showTurnResult), true;
    const std::string text = questionOf(request);
    if (text.empty()) return false;
    showPetition(
        text, [request] { answer(acceptRequest(request)); }, [request] { answer(refuseRequest(request)); },
        speakerOf(request));
    return true;
}

static void report(const std::string& outcome) {
    if (outcome.empty()) showTurnResult();
    else showAlert(outcome, showTurnResult);
}
static bool receive(const TradeCountryEvent& visit) {
    const Audience audience = receiveEnvoy(visit);
    if (audience.words.empty()) return false;
    auto refuse = [visit] { report(refuseEnvoy(visit)); };
    if (audience.asks)
        showPetition(
            audience.words, [visit] { report(acceptEnvoy(visit)); }, refuse);
    else showAlert(audience.words, refuse);
    return true;
}

namespace {
struct List {
    bool (*waits)(World&);
    bool (*show)(World&); ///< takes the next entry; false when there is nothing to see
};
template <class Report> bool waits(World& world) { return !world.reports<Report>().empty(); }

/// In the order in which they are read.
const List lists[] = {
    {waits<TurnResult>,
     [](World& w) {
         return shown(windows::open("ActionTurnResultListWin", std::exchange(w.reports<TurnResult>(), {})));
     }},
    {waits<CampaignPage>,
     [](World& w) {
         return shown(
             windows::open("CityAffairExploreEventWin", EventPage(takeFirst(w.reports<CampaignPage>()))));
     }},
    {waits<EncounterPage>,
     [](World& w) {
         return shown(
             windows::open("CityAffairExploreEventWin", EventPage(takeFirst(w.reports<EncounterPage>()))));
     }},
    {waits<BanditRaid>,
     [](World& w) {
         Notice bandits{.type = notice::Bandits};
         std::vector<std::string> places, won;
         std::map<std::string, std::vector<std::string>> strange; // by the decree that would win them
         for (auto& raid : std::exchange(w.reports<BanditRaid>(), {})) places.push_back(raid.place);
         for (const City& city : story().tCity)
             if (std::ranges::count(places, city.Name) && isUnderStrangers(city))
                 (isBeingWon(city) ? won : strange[favourFor(city)]).push_back(city.Name);
         bandits.content =
             "我方据点" + join(places, "、") + "正受到贼兵攻击。赋税轻、治安好、驻军足，才能绝了贼患。";
         if (!won.empty())
             bandits.content += join(won, "、") + "百姓与我异俗，尤易生乱，施恩期满便会从我之俗。";
         for (auto& [decree, names] : strange)
             bandits.content += join(names, "、") + "百姓与我异俗，赋税再轻也难太平" +
                                (decree.empty() ? "。" : "，可在朝会上命礼部“" + decree + "”。");
         return shown(windows::open("CityAffairHeroResignWin", bandits));
     }},
    {waits<Notice>,
     [](World& w) { return shown(windows::open("CityAffairHeroResignWin", nextPage(w.reports<Notice>()))); }},
    {waits<NewRank>,
     [](World& w) {
         const InfluenceId power = takeFirst(w.reports<NewRank>()).power;
         return getInfluence(power) && shown(windows::open("InfluenceNameListWin", power));
     }},
    {waits<NewKingdom>,
     [](World& w) {
         const auto [power, crownedHimself] = takeFirst(w.reports<NewKingdom>());
         return getInfluence(power) && shown(windows::open("InfluenceKingdomWin", power, crownedHimself));
     }},
    {waits<ChildNaming>,
     [](World& w) {
         const ChildNaming birth = takeFirst(w.reports<ChildNaming>());
         return getHero(birth.child) &&
                shown(windows::open("InfluenceLeaderChildGetNameWin", birth.child, birth.mother));
     }},
    {waits<EnvoyArrival>, [](World& w) { return showEnvoy(takeFirst(w.reports<EnvoyArrival>())); }},
    {waits<Request>, [](World& w) { return ask(takeFirst(w.reports<Request>())); }},
    {waits<TradeCountryEvent>, [](World& w) { return receive(takeFirst(w.reports<TradeCountryEvent>())); }},
};
} // namespace

void showTurnResult() {
    GlobalConstant::myActionStatus = false;
    World* world = GlobalConstant::world;
    if (!world || !GlobalConstant::InfluenceID || !GlobalConstant::winContainer)
        return; // the game is being left
    for (;;) {
        auto next = std::find_if(std::begin(lists), std::end(lists),
                                 [&](const List& list) { return list.waits(*world); });
        if (next == std::end(lists) && GlobalConstant::isGameOver) windows::open("GameOverWin");
        if (next == std::end(lists) || next->show(*world)) return;
    }
}
