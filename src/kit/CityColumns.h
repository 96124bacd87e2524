#pragma once
#include "kit/SortedList.h"

/// What lists say about places, by caption and parted by blanks: "名称 类型 政权 太守 人口 兵役 驻军 官员
/// 规模 综合实力". Every list that shows places takes its columns here. What other powers keep to themselves
/// reads
/// "......", though the list can be sorted by it.
std::vector<Column<City>> cityColumns(const std::string& captions);
