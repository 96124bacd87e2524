#pragma once
#include "kit/SortedList.h"
#include "model/influence/Throne.h"

/// The columns of a list of powers: flag, name, army, places.
std::vector<Column<Influence>> powerColumns();
/// Of what a higher title asks for: the condition, how it stands, and whether that will do.
std::vector<Column<Condition>> conditionColumns(int width);
