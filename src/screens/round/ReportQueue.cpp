#include "screens/round/ReportQueue.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "kit/Alerts.h"
#include "kit/Dialogue.h"
#include "model/events/Requests.h"
#include "model/trade/TradeEnvoys.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"
#include <algorithm>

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

static bool showEnvoy(const EnvoyArrival& arrival) {
    Hero* envoy = getHero(arrival.envoy);
    Influence* power = getInfluence(arrival.power);
    if (!envoy || !power || !GlobalConstant::isPlayer(envoy->InfluenceID)) return false;
    Hero* host = power->Leader();
    City* place = host ? host->getPosition() : nullptr;
    if (!place) place = power->getInfluenceTargetCity();
    return place && shown(windows::open("ServeMission2InfluenceWin", envoy->HeroID, power->InfluenceID,
                                        place->CityID));
}

/// Whoever clicks reports away in a hurry decides nothing: a question hears no answer in its first moment.
static constexpr double deafFor = 400; // ms

static void answer(const Reply& reply) {
    if (reply.line.empty()) return showTurnResult();
    const Influence* power = getInfluence(GlobalConstant::InfluenceID);
    getHeroFeedback(power ? power->Leader() : nullptr, reply.scene, reply.line, showTurnResult, reply.suffix);
}

static void question(const std::string& text, std::function<void()> yes, std::function<void()> no,
                     const Hero* speaker = nullptr) {
    showConfirm(text, std::move(yes), std::move(no), speaker);
    if (auto* window = findWindow<ConfirmWin>()) {
        window->childrenEnabled = false;
        window->after(deafFor, [window] { window->childrenEnabled = true; });
    }
}

static bool ask(const Request& request) {
    if (request.type == -1) return showAlert(request.content, showTurnResult), true;
    const std::string text = questionOf(request);
    if (text.empty()) return false;
    question(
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
        question(
            audience.words, [visit] { report(acceptEnvoy(visit)); }, refuse);
    else showAlert(audience.words, refuse);
    return true;
}

namespace {
struct List {
    bool (*waits)(const World&);
    bool (*show)(World&); ///< takes the next entry; false when there is nothing to see
};
template <auto Entries> bool waits(const World& world) { return !(world.*Entries).empty(); }

/// In the order in which they are read.
const List lists[] = {
    {waits<&World::arrTurnResult>,
     [](World& w) {
         return shown(windows::open("ActionTurnResultListWin", std::exchange(w.arrTurnResult, {})));
     }},
    {waits<&World::arrAttackEvent>,
     [](World& w) { return shown(windows::open("CityAffairExploreEventWin", takeFirst(w.arrAttackEvent))); }},
    {waits<&World::arrHeroEvent>,
     [](World& w) { return shown(windows::open("CityAffairExploreEventWin", takeFirst(w.arrHeroEvent))); }},
    {waits<&World::arrThiefAttack>,
     [](World& w) {
         Notice bandits{.type = 58};
         bandits.content = "我方据点" + join(std::exchange(w.arrThiefAttack, {}), "、") + "正受到贼兵攻击。";
         return shown(windows::open("CityAffairHeroResignWin", bandits));
     }},
    {waits<&World::arrHeroResign>,
     [](World& w) { return shown(windows::open("CityAffairHeroResignWin", takeFirst(w.arrHeroResign))); }},
    {waits<&World::arrInfluenceName>,
     [](World& w) {
         const InfluenceId power = takeFirst(w.arrInfluenceName);
         return getInfluence(power) && shown(windows::open("InfluenceNameListWin", power));
     }},
    {waits<&World::arrInfluenceKingdom>,
     [](World& w) {
         const InfluenceId power = takeFirst(w.arrInfluenceKingdom);
         return getInfluence(power) && shown(windows::open("InfluenceKingdomWin", power));
     }},
    {waits<&World::arrChildGetName>,
     [](World& w) {
         const ChildNaming birth = takeFirst(w.arrChildGetName);
         return getHero(birth.child) &&
                shown(windows::open("InfluenceLeaderChildGetNameWin", birth.child, birth.mother));
     }},
    {waits<&World::arrServeMission>, [](World& w) { return showEnvoy(takeFirst(w.arrServeMission)); }},
    {waits<&World::arrPrisonerTakeBack>, [](World& w) { return ask(takeFirst(w.arrPrisonerTakeBack)); }},
    {waits<&World::arrTradeCountryEvent>,
     [](World& w) { return receive(takeFirst(w.arrTradeCountryEvent)); }},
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
