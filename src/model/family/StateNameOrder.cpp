#include "model/family/StateNameOrder.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/Powers.h"
#include "data/rules/RulesCity.h"
#include "data/rules/RulesInfluence.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "model/influence/Throne.h"
#include "stage/Utf8.h"
#include <algorithm>

/// Who holds none whole speaks for the two in which most of his cities lie.
static std::vector<const AreaRow*> regionsOf(InfluenceId id) {
    const Influence* power = getInfluence(id);
    if (!power) return {};
    std::vector<AreaId> areas = power->getWholeArea();
    if (areas.empty()) {
        areas = power->getInfluenceArea();
        std::ranges::stable_sort(areas, std::greater(), [&](AreaId area) {
            return std::ranges::count(power->getCityList(PlaceKind::AnyCity), area, &City::AreaID);
        });
        areas.resize(std::min<std::size_t>(areas.size(), 2));
    }
    std::vector<const AreaRow*> rows;
    for (AreaId area : areas)
        if (const AreaRow* row = story().getCityArea(area)) rows.push_back(row);
    return rows;
}

StateNameOrder StateNameOrder::proposal(const Influence& power) {
    StateNameOrder order{power.InfluenceID};
    if (power.level() == 1 && isNamedAfterSomebody(power)) // an empire isn't called after its ruler
        if (const auto names = order.names(); !names.empty()) order.name = names.front();
    return order;
}

std::vector<std::string> StateNameOrder::regions() const {
    std::vector<std::string> all;
    for (const AreaRow* region : regionsOf(power)) all.push_back(region->Area);
    return all;
}
std::vector<std::string> StateNameOrder::names() const {
    std::vector<std::string> all;
    auto add = [&](const std::string& candidate) {
        if (!candidate.empty() && !std::ranges::count(all, candidate) && !isNameTaken(candidate, power))
            all.push_back(candidate);
    };
    for (const AreaRow* region : regionsOf(power))
        for (auto& candidate : region->Reigning.items) add(candidate);
    if (const Influence* ours = getInfluence(power); ours && ours->CultureID == culture::Han) {
        const std::string dynasty = ours->getNewInfluenceName();
        add(dynasty.substr(0, dynasty.rfind("朝")));
    }
    std::ranges::stable_sort(all, {}, [](auto& one) { return stage::fromUtf8(one).size(); });
    return all;
}
std::vector<std::string> StateNameOrder::endings() const {
    std::vector<std::string> all{""};
    const Influence* ours = getInfluence(power);
    if (const RankRow* rank = ours ? story().getInfluenceStyle(ours->StyleID) : nullptr)
        for (auto& one : rank->NameStyle.items)
            if (!one.empty()) all.push_back(one);
    return all;
}

std::string StateNameOrder::chosen() const {
    const Influence* ours = getInfluence(power);
    return ours && name.empty() && ending.empty() ? ours->InfluenceName : name + ending;
}
std::string StateNameOrder::refusal() const {
    return !getInfluence(power) || chosen().empty() || (name.empty() && !ending.empty()) ? "请选择国号！"
                                                                                         : "";
}
Outcome StateNameOrder::carryOut() const {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    Influence& ours = *getInfluence(power);
    const std::string chosen = this->chosen();
    const std::u32string letters = stage::fromUtf8(chosen);
    ours.InfluenceName = chosen;
    ours.FlagName = stage::toUtf8(letters.substr(letters.size() > 1, 1)); // the second, or the only one
    ours.dealData();
    ours.refreshAllCityFlag();
    return done("国号已定为" + chosen + "！");
}
