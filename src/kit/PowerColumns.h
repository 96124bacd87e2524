#pragma once
#include "kit/SortedList.h"

/// The columns of a list of powers: flag, name, army, places.
std::vector<Column<Influence>> powerColumns();
