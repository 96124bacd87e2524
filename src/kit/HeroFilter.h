#pragma once
#include <functional>
#include <set>
#include <string>
#include <vector>

class Hero;

/// The marks by which lists of officers are narrowed, in the order of the form "人物筛选". The form builds
/// its buttons from this table.
struct HeroMark {
    std::string key, label;
    std::function<bool(const Hero&)> fits;
};
struct HeroMarkGroup {
    std::string title;
    bool several; ///< any number can be chosen, and an officer must fit all of them; elsewhere one is enough
    std::vector<HeroMark> marks;
};
const std::vector<HeroMarkGroup>& heroMarks();

using HeroFilter = std::set<std::string>; ///< the keys that are chosen; none lets everybody pass

bool fitsHeroFilter(const Hero& hero, const HeroFilter& filter);
std::vector<Hero*> getHeroFilter(const std::vector<Hero*>& officers,
                                 const HeroFilter& filter); ///< in their order
