#include "screens/works/AskForWork.h"
#include "core/WindowTable.h"
#include "data/Lookup.h"
#include "kit/Alerts.h"
#include "model/works/WorkOrder.h"

static void tell(const Notice& notice) { windows::open("CityAffairHeroResignWin", notice); }

static void begin(const WorkOrder& order) {
    const Outcome outcome = order.carryOut();
    if (!outcome.words.empty()) showAlert(outcome.words, outcome.done ? nullptr : getHero(order.official));
    if (outcome.done && order.news().type) tell(order.news());
    windows::refresh();
}

void tellOf(const Encounter& met, CityId place, HeroId speaker, std::function<void()> afterNo) {
    const Hero* officer = getHero(speaker);
    if (met.kind == Encounter::Done) tell(met.notice);
    const WorkOrder order{place, speaker};
    if (met.kind == Encounter::Question)
        showPetition(
            met.words, [order] { begin(order); }, [order, afterNo] { order.putOff(), afterNo(); }, officer);
}
