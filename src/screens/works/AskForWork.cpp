#include "screens/works/AskForWork.h"
#include "core/WindowTable.h"
#include "data/Lookup.h"
#include "kit/Alerts.h"
#include "kit/Dialogue.h"
#include "model/works/WorkOrder.h"

static void tell(const Notice& notice) { windows::open("CityAffairHeroResignWin", notice); }

static void begin(const WorkOrder& order) {
    const Outcome outcome = order.carryOut();
    if (!outcome.words.empty()) showAlert(outcome.words, outcome.done ? nullptr : whoAnswers(order.official));
    if (outcome.done && order.news().type) tell(order.news());
    windows::refresh();
}

void tellOf(const Encounter& met, CityId place, HeroId speaker, std::function<void()> afterNo) {
    if (met.kind == Encounter::Done) tell(met.notice);
    const WorkOrder order{place, speaker};
    if (met.kind == Encounter::Question)
        showPetition(
            met.words, [order] { begin(order); }, [order, afterNo] { order.putOff(), afterNo(); },
            whoAnswers(speaker)); // a ruler who has gone himself doesn't petition himself
}
