#include "model/works/PlaceRules.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/Rules.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/works/Deeds.h"
#include "model/works/GreatWorks.h"
#include "model/works/WorkOrder.h"
#include <algorithm>

static std::string nameOf(PowerEventId mark) {
    const PowerEventRow* row = story().getInfluenceEventByID(mark);
    return row ? row->Event : "";
}
PlaceRule placeRuleAt(const City& place) {
    if (const Deed* deed = deedAt(place)) {
        return {PlaceRule::Deed, nameOf(deed->marker),
                deed->leader == Deed::Anybody ? HeroId() : place.getInfluence()->LeaderID};
    }
    const WorkOrder order{place.CityID, {}};
    if (const GreatWork* work = order.work()) {
        const auto kind = work->isJourney() ? PlaceRule::Deed : PlaceRule::Work; // 可行, not 可建
        return {kind, nameOf(work->done), {}, order.waitsFor()};
    }
    return {};
}

static bool mayLead(const Deed& deed, HeroId ruler, const std::vector<HeroId>& party) {
    return deed.leader == Deed::Anybody || party.front() == ruler ||
           (deed.leader == Deed::RulerWithThem && std::ranges::find(party, ruler) != party.end());
}

Encounter meetAt(CityId id, const std::vector<HeroId>& party) {
    City* place = getCity(id);
    Influence* power = place ? place->getInfluence() : nullptr;
    Hero* speaker = party.empty() ? nullptr : getHero(party.front());
    if (!power || !speaker) return {};
    if (const Deed* deed = deedAt(*place); deed && mayLead(*deed, power->LeaderID, party)) {
        power->setEvents(deed->marker);
        Hero* doer = deed->leader == Deed::RulerWithThem ? power->Leader() : speaker;
        const std::string told = deed->act(*place, *power);
        doer->setHeroAction(true);
        return {Encounter::Done, "", {deed->picture, told}};
    }
    const WorkOrder order{id, party.front()};
    if (!order.work() || !order.waitsFor().empty()) return {};
    return {Encounter::Question, order.question(), {}};
}
