#pragma once
#include "core/Id.h"
#include <functional>
#include <string>

class Hero;

/// What an officer says in a scene ("S20" …): a line of his own, else one for people like him, else the
/// fallback. His voice is heard with it.
std::string getHeroDialog(const Hero* hero, const std::string& scene, const std::string& fallback = "");

/// The same in an alert that he speaks, with a consequence behind it such as "(双方友好度-10)".
void getHeroFeedback(const Hero* hero, const std::string& scene, const std::string& fallback,
                     std::function<void()> then = nullptr, const std::string& suffix = "");

/// Who answers when an order is given: the officer. Null, which is the counsellor, where the player's ruler
/// does it himself: he says no "遵命" to his own command.
const Hero* whoAnswers(HeroId officer);
