#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Powers.h" // the table that is read below needs its codes
#include "data/rules/RulesInfluence.h"
#include "model/action/Timed.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/influence/Announce.h"
#include "model/world/World.h"
#include "model/works/WorkNeeds.h"
#include "model/works/WorkOrder.h"
#include <algorithm>
#include <cmath>

/// How a great work goes on day by day, and ends.

struct WorkUnderWay {
    InfluenceId power;
    std::string begun; ///< the round, if anybody will ask for it
    enum Dues { NoneYet, Unpaid, Paid };
    int month = NoneYet; ///< how its dues have gone in this month: one that was paid will do
    int stopped = 0;     ///< and its builder has read what it waits for
    void describe(auto& form) { form.object(power), form.list(',', begun, month, stopped); }
};
static constexpr int lastDay = 1; ///< but one of a round, by the count of days that are left

void beginWork(const GreatWork& work, InfluenceId power) {
    Action order;
    order.Style = ActionStyleId(work.kind), order.Days = work.days;
    ActionWriter form(order);
    WorkUnderWay{power, work.begun ? std::to_string(story().nGameRounds) : ""}.describe(form);
    order.addAction();
}

// What it takes every ten days

static std::vector<std::string> lackingFor(const GreatWork& work, const Influence& power) {
    std::vector<std::string> missing;
    for (const Need& need : work.dues.needs)
        if (std::string why; !isMet(need, City(), power, &why)) missing.push_back(why);
    for (std::string& why : lackingFor(work.dues.price, City(), power)) missing.push_back(why);
    return missing;
}
std::vector<std::string> lackingNow(const Action& order) {
    const GreatWork* work = greatWork(order.Style);
    const Influence* power = getInfluence(contentOf<WorkUnderWay>(order).power);
    return work && power ? lackingFor(*work, *power) : std::vector<std::string>();
}
static bool payDues(const GreatWork& work, InfluenceId id) {
    Influence* power = getInfluence(id);
    if (!power || !lackingFor(work, *power).empty()) return false;
    const IdList<CityKind> places(work.dues.paidTo);
    const CityId* builders = randomOf(places);
    payFor(work.dues.price, *power, builders ? getCity(*builders) : nullptr);
    if (!work.dues.news.empty() && power->isPlayer())
        announce({work.dues.newsKind}, worded(work.dues.news, work, nullptr, power), id, siteOf(work));
    return true;
}

// The people who build it

/// What a work asks of its builder concerns nobody else.
static void tell(InfluenceId builder, int picture, const std::string& words) {
    if (GlobalConstant::isPlayer(builder)) notify(picture, words);
}

/// Their places suffer now and then; once a season the builder reads of it.
static void wearDown(const PowerEventRow& work, InfluenceId builder) {
    std::vector<std::string> names;
    for (CityId id : work.AchievementCity)
        if (City* place = getCity(id)) {
            if (randomReal() > 0.9) place->setEffect2Building();
            names.push_back(place->Name);
        }
    if (GlobalConstant::isPlayer(builder) && story().isFstRoundOfSeason() && !names.empty())
        notify(notice::CorveeLabour, "修建" + work.Event + "徭役繁重，" + someOf(names, "地") +
                                         "农田荒废、工商惨淡。祈望工程尽快完成，让百姓脱离苦海。");
}
/// How many labourers are asked of the places, for each whom they have.
static double burdenOf(const PowerEventRow& work) {
    double burden = 0;
    int places = 0;
    for (CityId id : work.AchievementCity)
        if (const City* place = getCity(id)) {
            const double have = place->getPeople2BuildingEvent() + place->getMovePeople2BuildingEvent();
            if (have > 0) burden += place->getNowPeople2BuildingEvent() / have;
            ++places;
        }
    return places ? burden / places : 1;
}
/// Days that it takes longer; below 0 those that it gains, if anything was paid for it. A work that stands
/// still needs as many days as before.
static int delay(const PowerEventRow& work, InfluenceId builder, int month) {
    if (!story().isFstRoundOfMonth() || month == WorkUnderWay::Unpaid) return 0;
    const double burden = burdenOf(work);
    if (burden > 1.2) {
        const int days = std::min(cut(std::ceil(burden * 5)), 20);
        const bool isRecorded = std::ranges::any_of(work.AchievementCity, [&](CityId id) {
            const City* place = getCity(id); // the book of labour lists the Han alone
            return place && place->InfluenceID == builder && place->CultureID == culture::Han;
        });
        tell(builder, notice::WorkDelayed,
             "由于徭役民夫不足，导致" + work.Event + "工程延误" + std::to_string(days) + "天" +
                 (isRecorded ? "，请到徭役窗口安排调拨劳动力。" : "。"));
        return days;
    }
    if (burden >= 0.8 || month != WorkUnderWay::Paid) return 0;
    const int days = std::min(cut(std::ceil((1 - burden) * 20)), 20);
    tell(builder, notice::WorkShortened,
         "由于徭役民夫充裕，" + work.Event + "工程将提前" + std::to_string(days) + "天完成。");
    return -days;
}

// Its end

static void changeGoods(const GreatWork::Goods& change, InfluenceId power) {
    std::vector<std::string> lost = split(change.lost, ','), gained = split(change.gained, ',');
    for (CityId id : IdList<CityKind>(change.places)) {
        City* place = getCity(id);
        if (!place || (change.ours && !story().isOneHouse(place->InfluenceID, power))) continue;
        std::vector<std::string> met; // the walk ends where the last name is met for the first time
        for (Speciality* goods : place->getCitySpeciality()) {
            if (met.size() == lost.size()) break;
            if (std::ranges::find(lost, goods->Name) == lost.end()) continue;
            const bool first = std::ranges::find(met, goods->Name) == met.end();
            if (!first && !change.everyOne) continue;
            goods->CityID.clear();
            goods->dealData();
            if (first) met.push_back(goods->Name);
        }
        for (auto& name : gained) place->setNewSpeciality2City(name);
    }
}

/// Behind its name.
static std::string whoseNow(const City& place) {
    const Influence* owner = place.getInfluence();
    return owner ? "现归" + owner->InfluenceName + "所有" : "现在无人主事";
}
static void tell(const GreatWork& work, const WorkUnderWay& order) {
    const PowerEventRow* row = story().getInfluenceEventByID(work.done);
    const int now = story().nGameRounds, begun = std::atoi(order.begun.c_str());
    const std::string text = (row ? row->Event : "") + "，始建于公元" + getYeartoString(begun) +
                             "年，建成于公元" + getYeartoString(now) + "年，历时" +
                             lengthOfTime(now - begun) + work.closing;
    const City* site = getCity(siteOf(work));
    const bool isLost =
        site && work.dues.needs.empty() && !story().isOneHouse(site->InfluenceID, order.power);
    notify(work.notice, text + (isLost ? "（" + site->Name + whoseNow(*site) + "）" : ""));
    if (GlobalConstant::isPlayer(order.power)) story().addInformationVicissitude(text);
}
static void finish(const GreatWork& work, const WorkUnderWay& order) {
    Influence& power = *getInfluence(order.power);
    power.removeEvents(work.begun);
    power.setEvents(work.done);
    City* site = getCity(siteOf(work));
    if (site && work.marksPlace) site->removeEvent(CityEventId(work.begun.text()));
    if (site && work.passes.empty()) site->setEvent(CityEventId(work.done.text())); // a wall may fall again
    if (work.tiles) story().setNewMapPath(work.tiles, true);
    if (site && (work.enlarges || !work.newName.empty())) {
        if (work.enlarges) site->ShengYu += 50 + cut(randomReal() * 30);
        if (!work.newName.empty()) site->Name = work.newName;
        site->dealData();
    }
    for (auto& change : work.goods) changeGoods(change, order.power);
    if (work.also) work.also(work, order.power);
    foundPlaces(work, order.power);
    if (work.notice) tell(work, order);
}
/// Nobody goes on with what a fallen power has begun, or with what somebody else has finished meanwhile;
/// whoever holds its place can begin anew.
static void abandon(Action& action, const GreatWork& work, const WorkUnderWay& order) {
    action.deleteAction();
    City* site = getCity(siteOf(work));
    if (site && work.marksPlace) site->removeEvent(CityEventId(work.begun.text()));
    if (Influence* power = getInfluence(order.power)) power->removeEvents(work.begun);
}
/// Once, until it goes on.
static void tellStandstill(const GreatWork& work, WorkUnderWay& order) {
    const PowerEventRow* row = story().getInfluenceEventByID(work.done);
    const Influence* power = getInfluence(order.power);
    if (order.stopped || !row || !power) return;
    order.stopped = 1;
    tell(order.power, notice::WorkDelayed,
         "“" + row->Event + (work.isJourney() ? "”受阻。" : "”停工。") +
             join(lackingFor(work, *power), "，") + "。");
}

static void live(Action& action, const GreatWork& work) {
    auto order = contentOf<WorkUnderWay>(action);
    if (!story().getInfluenceToShow(order.power) || isFinished(work)) return abandon(action, work, order);
    if (action.Days > 0) {
        --action.Days;
        if (action.Days % 10 == 0) {
            if (payDues(work, order.power)) order.month = WorkUnderWay::Paid, order.stopped = 0;
            else {
                action.Days += 10, order.month = std::max<int>(order.month, WorkUnderWay::Unpaid);
                tellStandstill(work, order);
            }
        }
        const PowerEventRow* row = story().getInfluenceEventByID(work.done);
        if (row && !row->AchievementCity.empty() && GlobalConstant::world &&
            GlobalConstant::world->nActionDays == lastDay) {
            if (!order.stopped) { // else nobody works there now
                wearDown(*row, order.power);
                action.Days += delay(*row, order.power, order.month);
            }
            if (story().isFstRoundOfMonth()) order.month = WorkUnderWay::NoneYet;
        }
        keep(action, order);
    }
    if (action.Days > 0) return;
    // Whoever holds its place meanwhile, it is finished; but a wall can't leave out a pass.
    if (!work.passes.empty() && !isMet({Need::Held, 1, work.places}, City(), *getInfluence(order.power))) {
        action.Days = 10;
        tellStandstill(work, order);
        return keep(action, order);
    }
    action.deleteAction();
    finish(work, order);
}

/// Among what is under way: also what would hold it up today.
static std::string lineOf(const Action& order) {
    if (!GlobalConstant::isPlayer(contentOf<WorkUnderWay>(order).power)) return "";
    const std::vector<std::string> missing = lackingNow(order);
    const std::string& line = greatWork(order.Style)->line;
    if (missing.empty()) return line;
    return line.substr(0, line.rfind("。")) + "，条件未齐（" + join(missing, "，") + "）";
}

static bool enterWorks() {
    for (const GreatWork& work : greatWorks())
        enterActionKind(work.kind, {[&work](Action& action) { live(action, work); },
                                    {}, // it belongs to its power
                                    lineOf,
                                    {},
                                    [&work](const Action&) { return ActionSubject{siteOf(work)}; }});
    return true;
}
static const bool entered = enterWorks();

// What a place says about it

const GreatWork* greatWork(ActionStyleId kind) {
    for (const GreatWork& work : greatWorks())
        if (kind == work.kind) return &work;
    return nullptr;
}
CityId siteOf(const GreatWork& work) {
    return CityId(!work.until || story().nGameYear <= work.until ? work.place : work.laterPlace);
}
bool stands(PowerEventId mark, const Influence& power) {
    const auto works = greatWorks();
    const auto work = std::ranges::find_if(works, [&](auto& one) { return mark == PowerEventId(one.done); });
    return work == works.end() ? power.isEvent(mark) : isFinished(*work);
}
bool isFinished(const GreatWork& work) {
    const City* site = getCity(siteOf(work));
    if (site && site->isEvent(CityEventId(work.done.text()))) return true;
    auto holds = [&](const Influence& power) { // a wall stands as long as its builder holds a pass
        for (CityId id : IdList<CityKind>(work.places))
            if (const City* pass = getCity(id);
                pass && story().isOneHouse(pass->InfluenceID, power.InfluenceID))
                return true;
        return work.passes.empty();
    };
    for (const Influence& power : story().tInfluence)
        if (power.isEvent(work.done) && holds(power)) return true;
    return false;
}
const City* officeOf(const GreatWork& work) {
    if (!work.office) return nullptr;
    const Cities& all = story().getCityByCityLook(work.office);
    return all.empty() ? nullptr : all.front();
}
static std::string aboutOffice(const City& office) {
    const Cities near = office.getNearCity();
    return "陛下，商路早已开通，外贸由" + (near.empty() ? "" : near.front()->Name + "旁的") + office.Name +
           "掌管，" + (office.isOfPlayer() ? "请到那里打理" : whoseNow(office)) + "。";
}
std::string underAnotherLord(const GreatWork& work, const City& site, const std::string& when) {
    if (!work.dues.needs.empty()) return ""; // it waits for its places
    const bool gains = work.enlarges || std::ranges::any_of(work.goods, [&](auto& change) {
                           return IdList<CityKind>(change.places).has(site.CityID);
                       });
    return site.Name + when + "易主，工程照旧，" + (gains ? "增益归新主，" : "") + "新建据点仍归我方。";
}
/// Somebody can speak of it in this age.
static bool isSpokenOf(const GreatWork& work) {
    return story().nGameYear > work.since && !work.button.empty();
}
const GreatWork* workOf(const City& place) {
    for (const GreatWork& work : greatWorks()) {
        if (!isSpokenOf(work)) continue;
        for (auto& [pass, building] : work.passes)
            if (place.CityID == pass) return &work;
        if (work.passes.empty() && place.CityID == siteOf(work)) return &work;
    }
    return nullptr;
}
const GreatWork* workOf(PowerEventId deed) {
    for (const GreatWork& work : greatWorks())
        if ((deed == work.done || deed == work.begun) && isSpokenOf(work) && getCity(siteOf(work)))
            return &work;
    return nullptr;
}
std::string aboutWork(const GreatWork& work, const City& place) {
    const Influence* power = getInfluence(GlobalConstant::InfluenceID);
    const bool begun = power && power->isEvent(work.begun);
    if (const City* office = officeOf(work); office && !begun) return aboutOffice(*office);
    if (begun)
        return worded(work.underWay, work, &place, power) +
               (place.isOfOurHouse() ? "" : underAnotherLord(work, place, "已"));
    if (isFinished(work)) return worded(work.finished, work, &place, power);
    std::string text = worded(work.offer, work, &place, power);
    if (place.isOfPlayer())
        for (const std::string& why : WorkOrder{place.CityID, {}}.missing()) text += "\n" + why;
    return text;
}
