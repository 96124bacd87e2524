#pragma once
#include "data/RuleLookups.h"
#include <memory>

/// What officers are made of: cultures, traits, skills and figures, as the first story's rule tables have
/// them, and the given names of all stories. No story needs to be open. Read once, and kept while somebody
/// holds them.
std::shared_ptr<const RuleLookups> officerRules();
