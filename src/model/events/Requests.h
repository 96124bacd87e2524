#pragma once
#include "model/world/Reports.h"

class Hero;

/// What other powers, officials and allies ask of the player after a round. A request keeps ids and is tested
/// again when it is asked and when it is answered: people die, captives escape, powers fall. What no longer
/// holds has no question, and an answer to it changes nothing and is followed by silence.

std::string questionOf(const Request& request); ///< "" when nobody can ask that any more
const Hero* speakerOf(const Request& request);  ///< null: the steward brings the question

/// What the player's ruler tells the envoy.
struct Reply {
    std::string line;  ///< "" when nothing is said
    std::string scene; ///< he may have words of his own for it
    std::string suffix;
};
Reply acceptRequest(const Request& request);
Reply refuseRequest(const Request& request);
