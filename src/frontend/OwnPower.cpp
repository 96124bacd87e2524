#include "frontend/OwnPower.h"
#include "core/Numbers.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "frontend/OwnOfficers.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/influence/Throne.h"
#include "stage/Utf8.h"
#include <algorithm>

std::vector<Hero*> OwnPowerOrder::candidates() {
    auto all = ownOfficers();
    std::erase_if(all, [](const Hero* officer) { return officer->IdentityID != identity::Free; });
    return all;
}
int OwnPowerOrder::room() { return mostOfficers - int(ownOfficers().size() - candidates().size()); }

std::vector<City*> OwnPowerOrder::places() {
    auto all = story().getCityByCityLook(PlaceKind::SettledPlace);
    std::erase_if(all, [](const City* city) { return city->InfluenceID || city->getValue2Level() < 1; });
    std::ranges::stable_sort(all, std::greater(), &City::People);
    return all;
}

OwnPowerOrder::Means OwnPowerOrder::means() {
    int fewest = 0, count = 0;
    double money = 0, food = 0, garrison = 0;
    for (const Influence* power : story().getInfluenceList()) {
        const int places = power->getAllCityCount();
        if (places <= 0 || (count && places > fewest)) continue;
        if (places < fewest || !count) fewest = places, count = 0, money = food = garrison = 0;
        ++count, money += power->Money, food += power->Food, garrison += power->getArmyCount();
    }
    if (!count) return {};
    return {cutDown(money / count), cutDown(food / count), cutDown(garrison / count)};
}

std::string OwnPowerOrder::refusalAt() {
    if (ownOfficers().empty()) return "还没有自建的武将，请先在设置里新建。";
    if (candidates().empty()) return "自建的武将都已有归属。";
    if (room() <= 0) return "自创的势力至多共有" + std::to_string(mostOfficers) + "名武将。";
    return places().empty() ? "这个剧本里没有无主的据点。" : "";
}
OwnPowerOrder OwnPowerOrder::proposal() {
    OwnPowerOrder order;
    const auto people = candidates();
    if (const auto free = places(); !free.empty()) order.place = free.front()->CityID;
    if (!people.empty()) order.setRuler((*std::ranges::max_element(people, {}, &Hero::getHeroTotal))->HeroID);
    return order;
}

/// The dye that stands out best among the neighbours of a place. The last one is as pale as nobody's flags.
static std::string ownDye(const City* place) {
    std::vector<std::string> taken;
    if (place)
        for (const City* near : place->getNearCity())
            if (const Influence* power = getInfluence(near->InfluenceID)) taken.push_back(power->Color);
    auto difference = [](const std::string& one, const std::string& other) {
        const auto a = std::strtoul(one.c_str(), nullptr, 0), b = std::strtoul(other.c_str(), nullptr, 0);
        double sum = 0;
        for (int part : {0, 8, 16}) {
            const double by = double(a >> part & 255) - double(b >> part & 255);
            sum += by * by;
        }
        return sum;
    };
    return *std::ranges::max_element(PowerLook::dyes.begin(), PowerLook::dyes.end() - 1, {},
                                     [&](const std::string& dye) {
                                         double nearest = 1e9;
                                         for (auto& color : taken)
                                             nearest = std::min(nearest, difference(dye, color));
                                         return nearest;
                                     });
}
void OwnPowerOrder::setRuler(HeroId officer) {
    ruler = officer;
    std::erase(followers, officer);
    const Hero* hero = getHero(officer);
    look = PowerLook(hero ? Influence::founded(*hero, rank::Lowest, 0, 0) : Influence());
    look.name = stage::toUtf8(stage::fromUtf8(look.name).substr(0, PowerLook::longestName));
    look.color = ownDye(getCity(place)), look.letter = "0xf3e8cd";
}
void OwnPowerOrder::setPlace(CityId city) {
    const bool isProposed = look.color == ownDye(getCity(place)); // else the player has chosen it
    place = city;
    if (isProposed) look.color = ownDye(getCity(place));
}

std::string OwnPowerOrder::refusal() const {
    if (std::string why = refusalAt(); !why.empty()) return why;
    const auto people = candidates();
    const auto free = places();
    if (!std::ranges::count(people, getHero(ruler))) return "请选择君主。";
    if (int(followers.size()) >= room())
        return "连同君主，至多还能用" + std::to_string(room()) + "名自建的武将。";
    if (!std::ranges::count(free, getCity(place))) return "请选择据点。";
    if (isNameTaken(look.name, {})) return "已有势力名为“" + look.name + "”，请另取名称。";
    return look.refusal();
}
Outcome OwnPowerOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    const Means means = this->means();
    Hero& leader = *getHero(ruler);
    Influence draft = Influence::founded(leader, rank::Lowest, means.money, means.food);
    look.applyTo(draft);
    Influence* power = story().addInfluence(draft);
    if (!power) return refused("势力未能建立。");
    City& seat = *getCity(place);
    std::vector<Hero*> people;
    for (HeroId id : followers)
        if (Hero* hero = getHero(id); hero && id != ruler) people.push_back(hero);
    power->takeSeat(leader, seat, people);
    for (Hero* follower : people) // they have chosen him, whatever their tempers
        follower->Honor = std::max(follower->Honor, Hero::LOYAL), follower->dealData();
    seat.ArmyCount = std::max(seat.ArmyCount, means.garrison);
    if (leader.CultureID) seat.CultureID = leader.CultureID; // he settles among his own people
    seat.dealData();
    return done("我等已在" + seat.Name + "立足，陛下可从名单里选中" + power->InfluenceName + "。");
}
