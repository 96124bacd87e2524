#include "model/works/TreasureVoyage.h"
#include "core/GlobalConstant.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/hero/Hero.h"
#include "model/hero/Journeys.h"
#include "model/influence/Announce.h"
#include "model/influence/Granary.h"
#include "model/influence/Shelter.h"
#include "model/works/VoyageStages.h"
#include "model/works/WorkNeeds.h"
#include "model/world/World.h"
#include <algorithm>
#include <cmath>

static const CityId shipyard("C9999");
static const BoatId treasureShip("B7");

// The table's texts

static std::vector<std::pair<std::string, int>> goodsOf(const char* list) {
    std::vector<std::pair<std::string, int>> all;
    for (const std::string& one : split(list, ','))
        if (const auto gap = one.find(' '); gap != std::string::npos)
            all.push_back({one.substr(0, gap), std::atoi(one.c_str() + gap)});
    return all;
}
static std::vector<std::string> lackingFor(const VoyageStage::Price& price, const Influence& power) {
    auto missing = lackingFor(WorkPrice{price.money, goodsOf(price.goods)}, City(), power);
    // What the troops eat until the harvest doesn't go to sea.
    if (const double spare = price.food > 0 ? forecastOf(power).spare() : 0; spare < price.food)
        missing.push_back("军粮 " + doNumber(spare) + " / " + doNumber(price.food) + "（已留足将士口粮）");
    return missing;
}
static bool pay(const VoyageStage::Price& price, Influence& power) {
    if (!lackingFor(price, power).empty()) return false;
    payFor(WorkPrice{price.money, goodsOf(price.goods)}, power, nullptr);
    power.setFood(-price.food);
    return true;
}

// Its way over the map

/// The points that divide a line into steps of one length, its ends among them.
static std::vector<MapPoint> steps(const std::vector<MapPoint>& line, int count) {
    std::vector<double> reached{0};
    for (std::size_t i = 1; i < line.size(); ++i)
        reached.push_back(reached.back() + std::hypot(line[i].x - line[i - 1].x, line[i].y - line[i - 1].y));
    std::vector<MapPoint> points;
    for (int i = 0; i < count; ++i) {
        const double at = reached.back() * i / (count - 1);
        std::size_t next = 1;
        while (next + 1 < line.size() && reached[next] < at) ++next;
        const double part = (at - reached[next - 1]) / std::max(1.0, reached[next] - reached[next - 1]);
        const MapPoint a = line[next - 1], b = line[next];
        points.push_back(
            {int(std::lround(a.x + (b.x - a.x) * part)), int(std::lround(a.y + (b.y - a.y) * part))});
    }
    return points;
}

std::vector<MapPoint> TreasureVoyage::wayOf(int stage) {
    const auto stages = voyageStages();
    const City* yard = getCity(shipyard);
    if (stage < 0 || stage >= int(stages.size()) || !yard) return {};
    // From the mouth of the Min down the strait to where the map ends, as offsets from the yard.
    static constexpr MapPoint course[] = {{390, 570}, {275, 985},  {262, 1290}, {190, 1400},
                                          {20, 1480}, {-75, 1680}, {-925, 2600}};
    const ConfigRow& map = story().config();
    std::vector<MapPoint> line;
    for (MapPoint p : course)
        line.push_back({yard->nX + p.x, std::min(yard->nY + p.y, map.MapRows * map.MapUnitHeight - 150)});
    if (stage > 0 && stage + 1 < int(stages.size()))
        return std::vector<MapPoint>(std::size_t(stages[stage].days), line.back());
    if (stage > 0) std::reverse(line.begin(), line.end());
    return steps(line, stages[stage].days);
}
MapPoint TreasureVoyage::position() const {
    const auto way = wayOf(stage);
    return point >= 0 && point < int(way.size()) ? way[std::size_t(point)] : MapPoint{};
}

// Its days

/// Who has become ruler at sea steps ashore: a realm can't do without him. After him, and after a dead man,
/// the best sailor who is free takes over.
bool TreasureVoyage::relieve(const Influence& owner) {
    const Hero* old = getHero(admiral);
    Hero* next = nullptr;
    for (Hero* one : owner.getOffical())
        if (one->HeroID != admiral && one->Position && !one->isArmyJob() && !one->isCityLeader() &&
            one->IdentityID != identity::Consort && !story().isLeaving(one->HeroID) &&
            (!next || one->ShuiBing > next->ShuiBing))
            next = one;
    land();
    announce(news::Reminder,
             (old ? old->getFullName() : "主帅") +
                 (owner.LeaderID == admiral ? "继位，弃舟登岸，" : "在船上去世，") +
                 (next ? "船队由" + next->getFullName() + "接掌，继续远航。" : "船队无人统领，就此返航。"),
             owner.InfluenceID);
    if (!next) return false;
    admiral = next->HeroID;
    next->Position.clear();
    next->dealData();
    return true;
}

bool TreasureVoyage::onDay(Action& action) {
    Influence* owner = getInfluence(power);
    const Hero* leader = getHero(admiral);
    const bool isLost = !leader || leader->HealthyID == health::Dead;
    if (owner && (isLost || owner->LeaderID == admiral) && !relieve(*owner)) return false;
    const auto stages = voyageStages();
    const int days = int(wayOf(stage).size());
    if (!owner || !owner->isPlayer() || !days || point < 0) return land(), false;
    const bool ends = point + 1 >= days;
    const int next = stage + ends;
    if (ends) isPaid = 0;
    if (!isPaid && next < int(stages.size())) isPaid = pay(stages[next].price, *owner);
    if (ends && !isTold) isTold = 1, bringHome(*owner);
    if (next == int(stages.size())) return land(), false;
    if (isPaid) {
        if (ends) stage = next, point = isTold = 0;
        else ++point;
        if (World* world = GlobalConstant::world) world->uncover(position());
    }
    keep(action, *this);
    return true;
}

void TreasureVoyage::bringHome(Influence& owner) const {
    const auto& news = voyageStages()[std::size_t(stage)].news;
    const auto& yield = voyageStages()[std::size_t(stage)].yield;
    owner.setMoney(yield.money);
    owner.setFood(yield.food);
    std::string cargo = "库金" + doNumber(yield.money) + "，军粮" + doNumber(yield.food);
    City* store = getCity(CityId(yield.city));
    if (!store || store->InfluenceID != owner.InfluenceID)
        store = shelterFor(owner, Guest::Goods, getCity(shipyard)); // the yard's own people buy little
    if (store) {
        store->addExtraContent(City::money, store->getExtraContent(City::money) + yield.coins);
        for (auto& [name, count] : goodsOf(yield.goods)) {
            const Speciality* usual = story().getNewCitySpeciality(name);
            City::addSpeciality2Store(store->Store, name, count, usual ? usual->Sell : 300);
            cargo += "，" + name + std::to_string(count);
        }
        store->dealData();
        cargo += "（入" + store->Name + "库）";
    }
    notify({0, news.text + ("\n此程带回：" + cargo + "。"), news.title, news.picture});
}

/// It is over, wherever it lies: the admiral steps ashore in some place of his power.
void TreasureVoyage::land() const {
    Hero* hero = getHero(admiral);
    if (!hero || hero->HealthyID != health::Adult || !isNowhere(*hero)) return;
    const City* home = shelterFor(*hero, getCity(shipyard));
    if (!home) {
        hero->clearOffical2();
        return;
    }
    hero->Position = home->CityID;
    hero->dealData();
}

// What the player reads of it

std::vector<std::string> TreasureVoyage::lacking() const {
    const auto stages = voyageStages();
    const Influence* owner = getInfluence(power);
    const int next = stage + (point + 1 >= int(wayOf(stage).size()) && isTold);
    if (isPaid && next == stage) return {};
    return owner && next >= 0 && next < int(stages.size()) ? lackingFor(stages[next].price, *owner)
                                                           : std::vector<std::string>();
}
std::string TreasureVoyage::line() const {
    const auto missing = lacking();
    const Hero* leader = getHero(admiral);
    return (leader ? leader->getFullName() : "") + "率宝船下西洋" +
           (missing.empty() ? "" : "（尚缺" + join(missing, "，") + "）");
}
std::string TreasureVoyage::daysLeft(int) const { return "不限"; }

std::optional<TreasureVoyage> TreasureVoyage::underWay() {
    for (const Action* action : running<TreasureVoyage>())
        if (const auto voyage = contentOf<TreasureVoyage>(*action); GlobalConstant::isPlayer(voyage.power))
            return voyage;
    return std::nullopt;
}
template <> const bool runs<TreasureVoyage> = enterKind<TreasureVoyage>();

// How it begins

VoyageOrder VoyageOrder::proposal(const City& city) { return {city.CityID}; }
bool VoyageOrder::isYard(const City& place) { return place.CityID == shipyard; }

Army* VoyageOrder::fleet() const {
    const City* place = getCity(yard);
    if (!place) return nullptr;
    Army* found = nullptr;
    for (Army* army : place->getCityFightArmyList())
        if (army->BoatStyle == treasureShip && army->Leader() &&
            (!found || found->Leader()->isInfluenceLeader()))
            found = army;
    return found;
}
std::string VoyageOrder::refusalAt(const City& place) {
    if (!isYard(place)) return "这里造不出远洋的船。";
    if (TreasureVoyage::underWay()) return "船队正在海上，等它归来再说。";
    const Army* army = VoyageOrder{place.CityID}.fleet();
    if (!army)
        return "港中没有宝船。港中只驻一支部队，主帅、副将、参谋三人的水兵经验合计两万以上，且库金过亿，再来"
               "寻访，可重建宝船。";
    return army->Leader()->isInfluenceLeader() ? "国不可一日无君，请为船队另选主帅。" : "";
}
std::vector<VoyageOrder::Price> VoyageOrder::firstPrice() const {
    const City* place = getCity(yard);
    const Influence* power = place ? place->getInfluence() : nullptr;
    if (!power) return {};
    const auto& price = voyageStages().front().price;
    std::vector<Price> all{{"库金", double(price.money), double(power->Money)},
                           {"军粮", double(price.food), double(power->Food)}};
    for (auto& [goods, amount] : goodsOf(price.goods))
        all.push_back({goods, double(amount), double(payable(goods, power->InfluenceID))});
    return all;
}
std::string VoyageOrder::wholePrice() {
    double money = 0, food = 0;
    for (const VoyageStage& stage : voyageStages()) money += stage.price.money, food += stage.price.food;
    return "全程共需库金约" + doNumber(money) + "、军粮约" + doNumber(food) + "石";
}
std::string VoyageOrder::refusal() const {
    const City* place = getCity(yard);
    return !place || !place->isOfPlayer() ? "此地不归我方管辖。" : refusalAt(*place);
}
Outcome VoyageOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Army& army = *fleet();
    Hero& admiral = *army.Leader();
    if (!file(TreasureVoyage{army.InfluenceID, 0, 0, 0, 0, admiral.HeroID}, 0)) return refused("操作失败！");
    army.removeOfficer(admiral.HeroID);
    admiral.removeCityLeader();
    admiral.Position.clear();
    admiral.dealData();
    return done("臣这就升帆。纵有万里风涛，必把诸国的消息和宝货带回来！");
}
