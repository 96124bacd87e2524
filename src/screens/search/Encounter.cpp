#include "screens/search/Encounter.h"
#include "data/Lookup.h"
#include "kit/Alerts.h"
#include "model/hero/Hero.h"
#include "model/orders/OrderChance.h"
#include <memory>

using namespace stage;

/// Ends when the last window has gone that still knows of it. Until then the back key closes nothing.
static std::shared_ptr<void> begin(std::function<void()> then) {
    GlobalConstant::myActionEvent = true;
    return {nullptr, [then = std::move(then)](void*) {
                GlobalConstant::myActionEvent = false;
                if (then) then();
            }};
}

static void ask(const std::shared_ptr<ExploreInsideAction>& run, const std::shared_ptr<void>& end) {
    auto answer = [run, end](bool accepted) {
        const EventPage page = run->answer(accepted);
        windows::refresh();
        if (auto* window = windows::open("CityAffairExploreEventWin", page))
            window->on(Event::Removed, [end](EventInfo&) {});
    };
    const ExploreInsideAction::Question question = *run->question;
    Hero speaker; // who has no place in the game
    speaker.Name = question.speaker, speaker.ThumbPath = question.face;
    if (question.isOption)
        showPetition(
            question.words, [answer] { answer(true); }, [answer] { answer(false); }, &speaker, question.yes,
            question.no);
    else showAlert(question.words, &speaker, [answer] { answer(true); });
}

void showEncounter(const ExploreInsideAction& outcome, bool failureToo, std::function<void()> then) {
    const auto run = std::make_shared<ExploreInsideAction>(outcome);
    const auto end = begin(std::move(then));
    if (run->question) return ask(run, end);
    if (!run->finder && !failureToo) return;
    showAlert(run->words, getHero(run->finder ? run->finder : run->first()), [run, end] {
        if (!run->treasure) return;
        if (auto* window = windows::open("GetItemExploreWin", run->treasure))
            window->on(Event::Removed, [end](EventInfo&) {});
    });
}

/// Whoever meets something while he carries out another order.
static const bool connected = (
    cityEvents =
        [](const std::vector<HeroId>& officers, const std::string& scene) {
            showEncounter(ExploreInsideAction(ExploreInsideAction::Event, officers, scene));
        },
    true);
