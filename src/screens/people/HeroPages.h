#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

class Hero;
struct HeroSkillRow;

namespace stage {
class Box;
class Container;
} // namespace stage

/// The pages of a person's window. Each fills the parts that its page has in the layout.
void showHeroData(const stage::Container& window, const Hero& hero);
void showHeroSkills(const stage::Container& window, const Hero& hero); ///< and what he carries
void showHeroLife(const stage::Container& window, const Hero& hero);
void showHeroClan(const stage::Container& window, const Hero& hero);
void showHeroFamily(const stage::Container& window, const Hero& hero);

/// What he is gifted in, with its level.
std::vector<std::pair<const HeroSkillRow*, int>> skillsOf(const Hero& hero);

/// His face and name, with a note below; a tap opens what is said.
void addPersonCard(stage::Box& into, const Hero& hero, const std::string& note, std::function<void()> open);
