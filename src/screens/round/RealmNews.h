#pragma once
#include "model/world/Reports.h"
#include <vector>

struct RealmFigures;

/// The lines that the player reads when ten days are over. Rules have told what happened; what no single rule
/// can know is added here, by looking at how the realm stood `before` and stands now: who threatens it, which
/// bonds began and ended, whom it has caught, where its armies are, where money and grain have gone.
std::vector<TurnResult> takeNews(const RealmFigures& before);
