#pragma once
#include "core/Id.h"
#include <array>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// What a person owns in one place.
struct Property {
    double area = 0, money = 0, house = 0, people = 0, servant = 0;
    bool empty() const { return !area && !money && !house && !people && !servant; }
};

/// How one person stands to another, from the closest to the bitterest.
enum class Relation {
    benefactor = 1,
    teacher,
    bole,
    brother,
    friend_,
    student,
    leader,
    subordinate,
    colleague,
    avoidance,
    disagreement,
    dissident,
    political_enemy,
    deadly_enemy,
    old_enemy,
    family_hatred,
    family_feud
};
inline constexpr int relationCount = 17;

/// A person's property and relations, and whether he has done with the world. The database keeps them as JSON
/// text; what this program doesn't know is kept.
struct HeroExtra {
    std::vector<std::pair<CityId, Property>> properties; ///< in the order in which they were acquired
    std::vector<std::string> factions;
    std::array<std::vector<HeroId>, relationCount> relations; ///< index: Relation - 1
    bool retired = false; ///< he has handed on a throne, and serves nobody any more
    /// What he was to his lord before he got a corps.
    struct Commission {
        OfficeId office;
        int loyalty = 0;
    } commission;
    std::string others;

    HeroExtra() = default;
    explicit HeroExtra(std::string_view json);
    std::string text() const;
    const Property* property(CityId city) const;
    Property& propertyIn(CityId city); ///< made when missing
    std::vector<HeroId>& related(Relation kind) { return relations[int(kind) - 1]; }
    const std::vector<HeroId>& related(Relation kind) const { return relations[int(kind) - 1]; }
};
