#pragma once
#include "core/Id.h"
#include "data/RuleLookups.h"
#include "kit/Stepper.h"

// What form and gallery ask alike. Arrows and lists write the value and call `changed`; the answer is a
// function that shows what the value is now.

std::function<void()> bindSex(Stepper& box, std::string& sex, std::function<void()> changed);
std::function<void()> bindCulture(Stepper& box, std::shared_ptr<const RuleLookups> rules, CultureId& culture,
                                  std::function<void()> changed);
