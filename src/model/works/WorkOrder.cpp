#include "model/works/WorkOrder.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesInfluence.h"
#include "model/action/Remembered.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Influence.h"
#include "model/works/WorkNeeds.h"

/// Whoever thinks of it: nothing hidden is missing.
static bool isThoughtOf(const GreatWork& work, const City& place, const Influence& power) {
    const bool begun =
        work.marksPlace ? place.isEvent(CityEventId(work.begun.text())) : power.isEvent(work.begun);
    if (begun || isFinished(work) || officeOf(work)) return false;
    for (const Need& need : work.needs)
        if (need.missing == Need::Hidden && !isMet(need, place, power)) return false;
    return !work.isTime || work.isTime(place, power);
}
static const GreatWork* begunAt(CityId site) {
    for (const GreatWork& one : greatWorks())
        if (siteOf(one) == site) return &one;
    return nullptr;
}
const GreatWork* WorkOrder::work() const {
    const City* city = getCity(place);
    const Influence* power = city ? city->getInfluence() : nullptr;
    const GreatWork* one = begunAt(place);
    return power && one && isThoughtOf(*one, *city, *power) ? one : nullptr;
}

/// The first thing that is missing decides what he says.
static const Need* firstMissing(const GreatWork& work, const City& place, const Influence& power) {
    for (const Need& need : work.needs)
        if (!isMet(need, place, power)) return &need;
    return nullptr;
}
std::vector<std::string> WorkOrder::missing() const {
    std::vector<std::string> all;
    const GreatWork* what = work();
    if (!what) return all;
    const City& city = *getCity(place);
    const Influence& power = *city.getInfluence();
    for (const Need& need : what->needs)
        if (std::string why; !isMet(need, city, power, &why)) all.push_back(why);
    for (std::string& why : lackingFor(what->price, city, power, what->spare)) all.push_back(why);
    return all;
}
std::string WorkOrder::refusal() const {
    const GreatWork* what = work();
    if (!what) return "此地没有可以兴建的工程。";
    const City& city = *getCity(place);
    const Influence& power = *city.getInfluence();
    const auto missing = this->missing();
    if (missing.empty()) return "";
    const Need* first = firstMissing(*what, city, power);
    std::string words =
        worded(first && !first->words.empty() ? first->words : what->refusal, *what, &city, &power);
    for (const std::string& why : missing) words += "\n" + why;
    return words;
}
static std::string matterOf(const WorkOrder& order) { return "work " + order.place.text(); }
std::string WorkOrder::waitsFor() const {
    if (const auto all = missing(); !all.empty()) return "条件未齐（" + join(all, "，") + "）";
    return isRemembered(matterOf(*this)) ? "陛下已命暂缓，一年内不再奏请" : "";
}
void WorkOrder::putOff() const { remember(matterOf(*this), 360); }
std::string WorkOrder::question() const {
    const GreatWork* what = work();
    const City* city = getCity(place);
    if (!what) return "";
    std::string words = worded(what->question, *what, city, city->getInfluence());
    const PowerEventRow* row = story().getInfluenceEventByID(what->done);
    std::vector<std::string> labouring;
    for (CityId id : row ? row->AchievementCity : IdList<CityKind>())
        if (const City* one = getCity(id)) labouring.push_back(one->Name);
    if (!labouring.empty())
        addTerms(words, "工程期间，" + someOf(labouring, "地") + "须出徭役，农工商和民心将随之衰落。");
    addTerms(words, underAnotherLord(*what, *city, "若"));
    addTerms(words, "若命暂缓，一年内不再奏请。");
    return words;
}

Outcome WorkOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    const GreatWork& what = *work();
    City& city = *getCity(place);
    Influence& power = *city.getInfluence();
    if (Hero* asking = getHero(official)) asking->setHeroAction(true);
    beginWork(what, power.InfluenceID);
    payFor(what.price, power, &city);
    if (what.begun) power.setEvents(what.begun);
    if (what.marksPlace) city.setEvent(CityEventId(what.begun.text()));
    for (auto& [id, building] : what.passes)
        if (City* pass = getCity(CityId(id))) {
            pass->BuildingID = BuildingId("B" + std::to_string(building));
            pass->dealData();
        }
    return done(what.begins.empty() ? "臣立即办理，请陛下耐心等候。" : "");
}
Notice WorkOrder::news() const {
    const City* city = getCity(place);
    const Influence* power = city ? city->getInfluence() : nullptr;
    const GreatWork* what = begunAt(place);
    return power && what && what->beginsPicture
               ? Notice{what->beginsPicture, power->InfluenceName + what->begins}
               : Notice();
}

std::map<std::string, double> goodsForWorks(const Influence& power) {
    std::map<std::string, double> all;
    for (const GreatWork& work : greatWorks()) {
        for (const Action* order : runningOf(ActionStyleId(work.kind), power.InfluenceID.text()))
            for (auto& [goods, amount] : work.dues.price.goods) all[goods] += amount * (order->Days / 10);
        const City* site = getCity(siteOf(work));
        if (work.price.goods.empty() || !site || site->InfluenceID != power.InfluenceID ||
            WorkOrder{site->CityID}.work() != &work || firstMissing(work, *site, power))
            continue;
        for (auto& [goods, amount] : work.price.goods) all[goods] += amount + work.spare;
    }
    return all;
}
