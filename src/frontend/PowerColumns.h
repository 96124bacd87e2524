#pragma once
#include "kit/SortedList.h"

/// The columns of a list of powers; `hard` adds how hard each is to play. The last but one is its army.
std::vector<Column<Influence>> powerColumns(bool hard);
