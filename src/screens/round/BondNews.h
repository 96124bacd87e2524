#pragma once
#include "model/world/Reports.h"
#include <vector>

struct RealmFigures;

/// How the player's treaties, vassals and wars have changed since `before`, and which treaties run out in a
/// month.
std::vector<TurnResult> bondNews(const RealmFigures& before);
