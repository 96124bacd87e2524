#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "kit/SortedList.h"
#include "kit/Window.h"
#include "model/city/City.h"
#include "model/court/Meeting.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include <cmath>
#include <map>

using namespace stage;

/// "官吏目录": the grown officials by stage of life, by culture and by the region of their birth.
class InfluenceHeroCatalogueWin : public Window {
  public:
    InfluenceHeroCatalogueWin();
    void refresh() override;
};
template <> const bool entered<InfluenceHeroCatalogueWin> = enterWindow<InfluenceHeroCatalogueWin>();

namespace {
struct Group {
    std::string name;
    int count;
    double share; ///< in per cent, of those who are in any
};
using Tally = std::map<std::string, int>;
} // namespace

static std::vector<Group> groupsOf(const Tally& tally) {
    double total = 0;
    for (auto& [name, count] : tally) total += count;
    std::vector<Group> groups;
    for (auto& [name, count] : tally) groups.push_back({name, count, std::round(count / total * 1000) / 10});
    return groups;
}

InfluenceHeroCatalogueWin::InfluenceHeroCatalogueWin() : Window("InfluenceHeroCatalogueWin") {
    for (auto& [list, caption] : {std::pair{"mAges", "职业"}, {"mCultures", "文化"}, {"mPlaces", "地域"}}) {
        auto& table = part<SortedList>(list);
        table.setColumns<Group>({{caption, 0, [](const Group& group) { return group.name; }},
                                 {"数量", 110, [](const Group& group) { return group.count; }, nullptr, true},
                                 {"占比", 130,
                                  [](const Group& group) {
                                      Cell cell(doNumber(group.share) + "%", group.share);
                                      cell.right = true;
                                      return cell;
                                  },
                                  nullptr, true}});
        table.empty = "没有官员。";
        table.sortBy(1);
    }
    closeOnBackdrop();
}

void InfluenceHeroCatalogueWin::refresh() {
    const Meeting* court = Meeting::held();
    const Influence* power = court ? court->getPower() : nullptr;
    if (!power) return close();
    std::map<std::string, std::string> regions; // persons know the place of their birth by its name
    for (const City& place : story().tCity)
        if (std::string region = place.getCityArea(); !region.empty()) regions[place.Name] = region;
    Tally ages, cultures, births;
    auto count = [](Tally& tally, const std::string& group) {
        if (!group.empty()) ++tally[group];
    };
    for (const Hero* official : power->getOffical()) {
        if (official->HealthyID != health::Adult) continue;
        count(ages, official->getHeroStatusName());
        count(cultures, official->getCultureName());
        if (auto home = regions.find(official->Place); home != regions.end()) count(births, home->second);
    }
    part<SortedList>("mAges").setRows(groupsOf(ages));
    part<SortedList>("mCultures").setRows(groupsOf(cultures));
    part<SortedList>("mPlaces").setRows(groupsOf(births));
}
