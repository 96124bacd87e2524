#include "model/court/CourtOrder.h"
#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/Places.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/court/CourtActions.h"
#include "model/court/Meeting.h"
#include "model/court/Subjects.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"
#include <algorithm>
#include <cmath>

/// As the agenda numbers them.
enum { Produce = 2, Reclaim, Count, Teach, Refine, School, Supply, Spy, Train };

const std::vector<CourtOrder::Kind>& CourtOrder::kinds() {
    static const std::vector<Term> terms = {
        {"持续壹旬", 10}, {"持续两旬", 20}, {"持续壹月", 30}, {"持续两月", 60}, {"持续叁月", 90}};
    static const std::vector<Term> production = [] { // it must still run when the last ten days end
        std::vector<Term> longer = terms;
        for (Term& term : longer) ++term.days;
        return longer;
    }();
    static const char *busy = "堂下各人已有任务。", *nowhere = "与会太守所辖之地及其周边，都已在办此事。";
    static const std::vector<Kind> all = {
        {Produce, Place, "产地", "智谋 学识 神工", "需要库金", false, production, busy, nowhere},
        {Reclaim, Place, "地点", "统帅 学识 神工", "预计增加", true, terms, busy,
         "与会太守所辖之地及其周边，没有人多地少的据点。"},
        {Count, Place, "地点", "智谋 学识 探索", "预计增加", true, terms, busy,
         "与会太守所辖之地及其周边，没有地广人稀的据点。"},
        {Teach, Pupil, "子弟", "智谋 武艺 学识", "", false, {}, busy, "势力中没有未成年的男孩。"},
        {Refine, Place, "地点", "智谋 学识 神工", "预计提高", true, terms, busy, nowhere},
        {School, Place, "地点", "智谋 学识 天机", "预计增加", true, {{"", 90}}, busy, nowhere},
        {Supply, Place, "地点", "学识 商才 神速", "目前库存", false, {}, busy, "与会者中没有太守。"},
        {Spy,
         Place,
         "地点",
         "伏兵 探索 神速",
         "预计天数",
         false,
         {},
         "没有兼备伏兵与探索之才而未有任务的官员。",
         "附近没有尚待刺探的据点。"},
        {Train,
         Troops,
         "部队",
         "统帅 武艺 军心",
         "预计增加",
         true,
         {{"", 30}},
         busy,
         "与会者中没有部队的主帅、副将或参谋。"}};
    return all;
}
const CourtOrder::Kind& CourtOrder::kind() const {
    return *std::ranges::find(kinds(), number, &Kind::number);
}

// Whom and what it can be given

std::vector<Hero*> CourtOrder::officials() const {
    const Meeting* court = Meeting::held();
    if (!court) return {};
    auto all = court->free();
    if (number == Spy) std::erase_if(all, [](const Hero* h) { return h->FuBing <= 0 || h->TanSuo <= 0; });
    return all;
}

static double distance(const City& from, const City& to) {
    const MapPoint a = World::getCenterPoint(from), b = World::getCenterPoint(to);
    return getLineDistance(a.x - b.x, a.y - b.y);
}
/// Foreign places that a spy can reach, and where he has something to find out.
static std::vector<City*> foreignPlaces(const Meeting& court) {
    const City& seat = *court.getPlace();
    auto all = story().getAllCity();
    std::erase_if(all, [&](const City* city) {
        return story().isOneHouse(city->InfluenceID, court.power) || city->LevelID == level::Unknown ||
               distance(seat, *city) > 3000 || !running<Spying>(city->CityID).empty();
    });
    return GlobalConstant::world ? GlobalConstant::world->stillHidden(std::move(all)) : all;
}
std::vector<City*> CourtOrder::places() const {
    const Meeting* court = Meeting::held();
    if (!court || kind().target != Place) return {};
    auto near = [&]<class Order>(bool (*fits)(const City&) = nullptr) {
        return court->places(Meeting::Neighbours, fits, styleOf<Order>());
    };
    switch (number) {
    case Produce: return near.operator()<Boost>();
    case Reclaim: return near.operator()<Reclamation>([](const City& c) { return c.People > c.Area; });
    case Count: return near.operator()<Census>([](const City& c) { return c.Area * 0.5 > c.People; });
    case Refine: return near.operator()<Refinement>();
    case School: return near.operator()<Schooling>();
    case Supply: return court->places(Meeting::NeighboursOfCities);
    default: return foreignPlaces(*court);
    }
}

std::vector<Army*> CourtOrder::armies() const {
    std::vector<Army*> all;
    if (const Meeting* court = Meeting::held(); court && number == Train)
        for (const Hero* hero : court->present())
            if (hero->getMeetingOffical() > 1)
                if (Army* army = story().getArmyJob(hero->HeroID).front();
                    !std::ranges::count(all, army) && running<Drill>(army->ArmyID).empty())
                    all.push_back(army);
    return all;
}

std::vector<Hero*> CourtOrder::children() const {
    const Meeting* court = Meeting::held();
    return court && number == Teach ? court->getPower()->getInfluenceChildren() : std::vector<Hero*>();
}

// The third choice

static const std::pair<const char*, double> boosts[] = {
    {"增加壹成", 0.1}, {"增加两成", 0.2}, {"增加叁成", 0.3}};

/// The goods that a place lacks for its next level.
static std::vector<CityExtra::Need> lacking(const City* place) {
    std::vector<CityExtra::Need> all;
    if (place && place->risesByGoods())
        for (auto& need : *place->ExtraContent.need)
            if (cut(need.count) > 0) all.push_back(need);
    return all;
}
static int stockOf(const City& place, const std::string& good) {
    return story().getCitySpecialityCountByName(place.InfluenceID, {good})[good];
}

std::vector<std::string> CourtOrder::choices() const {
    std::vector<std::string> names;
    switch (number) {
    case Produce:
        for (auto& boost : boosts) names.push_back(boost.first);
        break;
    case Teach:
        for (auto& subject : subjects()) names.push_back(subject.name);
        break;
    case School:
        for (auto& lesson : schoolings()) names.push_back(lesson.name);
        break;
    case Train:
        for (auto& exercise : drills()) names.push_back(exercise.name);
        break;
    case Supply:
        for (auto& need : lacking(getCity(place)))
            names.push_back(need.name + "（缺：" + std::to_string(cut(need.count)) + "）");
    }
    return names;
}

// What it brings

int CourtOrder::days() const {
    if (number == Spy) return cut(gain());
    return kind().terms.empty() ? 0 : kind().terms[std::size_t(term)].days;
}
int CourtOrder::most() const {
    const Meeting* court = Meeting::held();
    return court ? std::clamp(court->getPower()->Money, 0, 1000000) : 0;
}
int CourtOrder::price() const { return number == Produce ? cut(gain()) : kind().grants ? money : 0; }

static double skillInProduction(const Hero& hero) {
    return 1.5 * hero.Intelligence + hero.Knowledge + (hero.ShenGong > 0 ? 50 : 0);
}
double CourtOrder::gain() const {
    const Hero* hero = getHero(official);
    City* city = getCity(place);
    const Meeting* court = Meeting::held();
    if (!court || !hero || (kind().grants && money <= 0) || (kind().target == Place && !city) ||
        (number == Train && !getArmy(army)))
        return 0;
    auto has = [](int level, double value) { return level > 0 ? value : 0; };
    switch (number) {
    case Produce: {
        double goods = 0;
        for (const Speciality* good : city->getCitySpeciality()) goods += good->Buy;
        const double share = 1 + boosts[choice].second;
        return std::ceil(goods * goods * share * share * days() * 10 / skillInProduction(*hero));
    }
    case Reclaim:
        return std::floor(std::sqrt(money) *
                          (1 + 0.02 * hero->Control + 0.01 * hero->Knowledge + has(hero->ShenGong, 0.5)) *
                          std::sqrt(200 + days()));
    case Count:
        return std::floor(getMathSQRT((double(money) + city->Area) * 0.05) *
                          (1 + hero->Intelligence * 0.02 + hero->Knowledge * 0.01 + has(hero->TanSuo, 0.5)) *
                          std::sqrt(200 + days()));
    case Refine:
        return std::round(std::sqrt(money * 0.0001 + days() * 0.1) *
                          (hero->Intelligence * 0.002 + hero->Knowledge * 0.001 + has(hero->ShenGong, 0.05)) *
                          0.1 * 1000) /
               1000;
    case School: {
        const double base =
            std::floor(std::sqrt(1 + money * 0.0001) *
                       (1 + hero->Intelligence * 0.02 + hero->Knowledge * 0.001 + has(hero->TianJi, 0.05)));
        const auto& values = schoolings()[std::size_t(choice)].values;
        double known = 0;
        for (auto value : values) known += city->*value;
        return std::floor(base * (double(values.size()) - known * 0.001));
    }
    case Supply: {
        const auto needs = lacking(city);
        if (choice < 0 || choice >= int(needs.size())) return 0;
        const auto& need = needs[std::size_t(choice)];
        return std::min(stockOf(*city, need.name), cut(need.count));
    }
    case Spy: return std::ceil(distance(*court->getPlace(), *city) / (hero->ShenSu > 0 ? 150 : 100));
    case Train:
        return std::floor(std::sqrt(1 + money * 0.0001) * (1 + hero->Control * 0.02 + hero->Power * 0.001 +
                                                           has(hero->JunXin, 0.05) + has(hero->JiLi, 0.03)));
    default: return subjects()[std::size_t(choice)].knows(*hero);
    }
}

std::string CourtOrder::gains() const {
    const double gain = this->gain();
    if (number == Refine) return inPercent(brings());
    if (number == Teach) return gain > 0 ? "能教" : "不能教";
    const char* unit = number == Produce   ? "两"
                       : number == Reclaim ? "亩"
                       : number == Count   ? "人"
                       : number == Supply  ? "份"
                       : number == Spy     ? "天"
                                           : "";
    return std::to_string(cut(gain)) + unit;
}

std::string CourtOrder::expected() const {
    const std::string gain = gains();
    if (number == School)
        return "90天后" + std::string(schoolings()[std::size_t(choice)].raises) + "增加" + gain;
    if (number == Train) return "30天后" + std::string(drills()[std::size_t(choice)].raises) + "增加" + gain;
    if (number != Supply) return gain;
    const auto needs = lacking(getCity(place));
    const Meeting* court = Meeting::held();
    if (!court || choice < 0 || choice >= int(needs.size())) return "0份";
    return std::to_string(court->getPower()->getStore2Station()[needs[std::size_t(choice)].name]) + "份";
}

/// What the goods are worth that a place makes in ten days.
static double madeIn(const City& city) {
    double worth = 0;
    for (const Speciality* good : city.getCitySpeciality())
        worth += double(good->getSpecialityAdd()) * good->Buy;
    return worth;
}
GoodsGain CourtOrder::goods() const {
    const City* city = getCity(place);
    return city ? gainedBy(boosts[choice].second, *city, days() / 10) : GoodsGain();
}
double CourtOrder::brings() const {
    if (number == Produce) return goods().worth;
    return number == Refine ? Refinement{place, gain()}.rise() : gain();
}

CourtOrder::Merit CourtOrder::merit(bool ofPlace) const {
    if (number == Produce && ofPlace) return {"所得共值", std::to_string(cut(brings())) + "两", brings()};
    const char* caption = number == Supply ? "可以调出" : number == Teach ? "能否胜任" : kind().brings;
    return {caption, gains(), number == Produce || number == Spy ? -gain() : brings()};
}

/// The figure alone doesn't tell where an order does most.
double CourtOrder::worth() const {
    const double gain = this->gain();
    if (const City* city = getCity(place)) {
        if (number == Produce)
            return gain <= Meeting::held()->getPower()->Money / 10.0 ? goods().ours - gain : 0;
        if (number == Reclaim) return gain + city->People / (1.0 + city->Area);
        if (number == Refine) return brings() * (1 + madeIn(*city));
        if (number == School) return gain * (1 + city->getCityFarmer());
        if (number == Spy) // the nearest city of another power rather than a mine
            return (city->InfluenceID && city->isMatchCityLook(PlaceKind::AnyCity) ? 1000 : 0) - gain;
    }
    const Army* troops = getArmy(army);
    return troops ? gain + troops->getArmyCount() / 1e7 : gain;
}

/// Where, how much and for how long it brings the state most beyond its price; nowhere when it never does.
CourtOrder CourtOrder::bestBoost() const {
    CourtOrder best = *this;
    if (const Hero* able = bestForErrand(officials(), skillInProduction)) best.official = able->HeroID;
    double most = 0;
    CourtOrder trial = best;
    for (const City* city : places())
        for (trial.choice = 0; trial.choice < int(std::size(boosts)); ++trial.choice)
            for (trial.term = 0; trial.term < int(kind().terms.size()); ++trial.term) {
                trial.place = city->CityID;
                if (const double worth = trial.worth(); worth > most) best = trial, most = worth;
            }
    return best;
}

/// What an order brings grows with the root of its grant at best: more than this never comes back.
static constexpr int enough = 1000;

CourtOrder CourtOrder::proposal(int number) {
    CourtOrder order;
    order.number = number;
    if (number == Produce) return order.bestBoost();
    if (order.kind().grants) order.money = std::min(order.most(), enough);
    const auto officials = order.officials();
    const auto places = order.places();
    const auto armies = order.armies();
    const auto children = order.children();
    auto choose = [&order](auto& member, const auto& offered, auto id) {
        auto best = member;
        double most = 0;
        for (const auto* record : offered) {
            member = record->*id;
            if (const double worth = order.worth(); !best || worth > most) best = member, most = worth;
        }
        member = best;
    };
    auto chooseAll = [&](int choice) {
        order = CourtOrder{.number = number, .money = order.money, .choice = choice};
        if (!officials.empty()) order.official = officials.front()->HeroID;
        choose(order.place, places, &City::CityID);
        choose(order.army, armies, &Army::ArmyID);
        choose(order.child, children, &Hero::HeroID);
        order.official.clear();
        choose(order.official, officials, &Hero::HeroID);
        return order.worth() > 0;
    };
    int choices = number == Teach || number == School ? int(order.choices().size()) : 1;
    if (number == Supply)
        for (City* city : places) choices = std::max(choices, int(lacking(city).size()));
    for (int choice = 0; choice < choices; ++choice)
        if (chooseAll(choice)) return order;
    chooseAll(0);
    return order;
}

void CourtOrder::findTeacher() {
    if (number != Teach || gain() > 0) return;
    const HeroId before = official;
    for (const Hero* hero : officials())
        if (official = hero->HeroID; gain() > 0) return;
    official = before;
}

std::string CourtOrder::vain() const {
    if (number == Produce && brings() < 1) return "这段时间里多产不出什么，请另选产地或时长。";
    if (number == Refine && brings() <= 0) return "当地特产的价格已到上限，不会再提高。";
    if (number == School && gain() < 1) return "当地这方面的文明已近顶峰，如此拨款不会再有增长。";
    if (number == Teach && gain() <= 0) return "此人不擅长这一科，孩子学不到东西。";
    return "";
}
std::string CourtOrder::advice() const {
    if (const std::string why = vain(); !why.empty()) return why;
    switch (number) {
    case Produce: {
        const GoodsGain more = goods();
        return (price() > more.worth ? "所费多于所得。" : "") + std::string("期内多产约值") +
               std::to_string(cut(more.worth)) + "两。" + more.surplus() + "库金留在当地百姓手中。";
    }
    case Reclaim: return "期满后耕地增加。拨款留在当地百姓手中，多拨则所增有限。";
    case Count: return "期满后人口增加。拨款留在当地百姓手中，多拨则所增有限。";
    case Refine: return "期满后当地特产的买价与卖价都会提高，直至上限。";
    case School: return "文明越高，增长越慢。据点若在期满前失守，便前功尽弃。";
    case Train: return "期满时在任的主帅、副将、参谋受训。";
    case Supply: return "各据点的存货可以调出" + std::to_string(cut(gain())) + "份。";
    case Spy:
        return story().config().ShowMask > 0 ? "到期后，该地周围的迷雾散去。"
                                             : "本局没有战争迷雾，探子只会带回完成任务的消息。";
    default: return "一位官员教一课，当场见效。";
    }
}

// Giving it

template <class Record, class Id, class List>
static bool isAmong(const List& list, Id Record::*id, const std::type_identity_t<Id>& wanted) {
    return std::ranges::any_of(list, [&](const auto* one) { return one->*id == wanted; });
}

std::string CourtOrder::refusal() const {
    const Meeting* court = Meeting::held();
    if (!court) return "朝会已经结束。";
    const Kind& kind = this->kind();
    const auto officials = this->officials();
    if (officials.empty()) return kind.noOfficial;
    if (!isAmong(officials, &HeroFields::HeroID, official)) return "请选择执行人物。";
    const auto places = this->places();
    const auto armies = this->armies();
    const auto children = this->children();
    if (places.empty() && armies.empty() && children.empty()) return kind.noTarget;
    if (!isAmong(places, &CityFields::CityID, place) && !isAmong(armies, &ArmyFields::ArmyID, army) &&
        !isAmong(children, &HeroFields::HeroID, child))
        return std::string("请选择选择") + kind.wanted + "。" +
               (number == Produce ? "眼下多产所得不抵所费，不如缓行。" : "");
    if (number == Supply) {
        const int count = int(choices().size());
        if (!count) return "此地不缺升级所需的物资。";
        if (choice < 0 || choice >= count) return "请选择调配物资。";
    }
    if (kind.grants && money <= 0) return "请选择拨款金额。";
    if (std::string why = vain(); !why.empty()) return why;
    return court->getPower()->Money < price() ? "金钱不足。" : "";
}

Outcome CourtOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Meeting& court = *Meeting::held();
    Hero& hero = *getHero(official);
    City* city = getCity(place);
    const int gain = cut(this->gain()), price = this->price(), days = this->days();
    const std::string where = city ? "陛下，" + city->Name : "", time = std::to_string(days) + "天";
    auto commission = [&](const auto& order, City* to, const std::string& words) {
        return court.commission(order, days, official, to, price) ? done(words) : refused("此令未能下达。");
    };
    switch (number) {
    case Produce:
        return commission(Boost{place, boosts[choice].second}, city,
                          where + "特产将在" + std::to_string(days - 1) + "天内增产" +
                              std::to_string(halfUp(boosts[choice].second * 100)) + "%。");
    case Reclaim:
        return commission(Reclamation{place, gain}, city,
                          where + "将" + time + "后耕地+" + std::to_string(gain) + "。");
    case Count:
        return commission(Census{place, gain}, city,
                          where + "将" + time + "后人口+" + std::to_string(gain) + "。");
    case Refine:
        return commission(Refinement{place, this->gain()}, city,
                          where + "将" + time + "后改进当地商品价格。");
    case School:
        return commission(Schooling{place, choice, gain}, city, where + "将" + time + "后完成育民兴教。");
    case Spy:
        return commission(Spying{place}, nullptr,
                          "陛下，已安排" + hero.getFullName() + "前往" + city->Name + "刺探敌情，并将于" +
                              time + "后完成。");
    case Train: {
        const Army& troops = *getArmy(army);
        return commission(Drill{army, choice, gain}, getCity(troops.Position),
                          "陛下，" + troops.Name + "将" + time + "后完成部队训练。");
    }
    case Supply: {
        const std::string good = lacking(city)[std::size_t(choice)].name;
        court.settle(official);
        if (gain <= 0) return done("陛下，各据点都没有“" + good + "”，无从调配。");
        court.getPower()->useSpecialitybyName(good, gain);
        city->setNeed(good, -gain);
        return done("陛下，已向" + city->Name + "调配物资“" + good + "”" + std::to_string(gain) + "份。");
    }
    default: {
        Hero& pupil = *getHero(child);
        court.settle(official);
        const std::string learned = teach(subjects()[std::size_t(choice)], hero, pupil);
        pupil.dealData();
        return done("陛下，" + pupil.getFullName() + "在" + hero.getFullName() + "教导下，学有所成。" +
                    learned);
    }
    }
}
