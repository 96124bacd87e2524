#include "core/GlobalConstant.h"
#include "core/Json.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/army/Army.h"
#include "model/city/Fall.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"
#include <nlohmann/json.hpp>

/// The pages that the history replay shows: which place passed from whom to whom, and how the realm stood
/// then.

static void addPerson(Json& page, const std::string& who, const Hero* h, bool withProfile = false) {
    if (!h) return;
    page[who + "_name"] = h->getFullName();
    page[who + "_icon"] = h->ThumbPath;
    if (withProfile) page[who + "_solo"] = h->SoloID.text();
}
static void addPower(Json& page, const std::string& side, const Influence* power) {
    if (!power) return;
    page[side + "_id"] = power->InfluenceID.text();
    page[side + "_name"] = power->InfluenceName;
    page[side + "_color"] = power->Color;
}
/// The realm at the start of the round, in the order of the powers' table, what nobody owns last.
static Json realm() {
    Json holdings = Json::object();
    World* world = GlobalConstant::world;
    if (!world) return holdings;
    auto add = [&](InfluenceId id) {
        auto found = world->objCity2Influence.find(id);
        if (found == world->objCity2Influence.end()) return;
        auto ids = [](auto& list) {
            Json texts = Json::array();
            for (auto item : list) texts.push_back(item.text());
            return texts;
        };
        auto& holding = found->second;
        holdings[id ? id.text() : "empty"] = {{"influence_id", id.text()},
                                              {"influence_name", holding.name},
                                              {"areas", ids(holding.areas)},
                                              {"color", holding.color},
                                              {"citys", ids(holding.citys)}};
    };
    for (Influence* power : story().getAllInfluenceList()) add(power->InfluenceID);
    add({});
    return holdings;
}

static Json pageOf(const City& place, int type) {
    Json page;
    page["type"] = type;
    page["city"] = place.CityID.text();
    page["city_name"] = place.Name;
    page["city_look"] = place.LookID.text();
    page["city_level"] = place.LevelID.text();
    page["citys"] = realm();
    return page;
}

void recordTaking(const City& place, const Army& attacker, const Influence* winner, const Influence* old) {
    Json page = pageOf(place, 1);
    for (auto [side, power] : {std::pair("attack_influence", winner), std::pair("defense_influence", old)}) {
        addPower(page, side, power);
        if (Hero* ruler = power ? power->Leader() : nullptr)
            page[std::string(side) + "_icon"] = ruler->ThumbPath;
    }
    addPerson(page, "army_leader", attacker.Leader(), true);
    addPerson(page, "army_lieutenant", attacker.Lieutenant());
    addPerson(page, "army_counsellor", attacker.Counsellor());
    addPerson(page, "city_leader", place.Leader());
    story().addInfluenceDevelopment(story().nGameRounds, encodeJSON(page));
}

void City::recordHandover(int type, const Influence& from, const Influence& to) const {
    Json page = pageOf(*this, type);
    for (auto [side, power] : {std::pair("influence", &from), std::pair("target_influence", &to)}) {
        addPower(page, side, power);
        addPerson(page, std::string(side) + "_leader", power->Leader());
    }
    story().addInfluenceDevelopment(story().nGameRounds, encodeJSON(page));
}
