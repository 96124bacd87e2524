#pragma once
#include "data/RuleLookups.h"
#include <memory>

/// What officers are made of: cultures, traits, skills, names and figures, as the first story's rule tables
/// have them. No story needs to be open. Read once, and kept while somebody holds them.
std::shared_ptr<const RuleLookups> officerRules();
