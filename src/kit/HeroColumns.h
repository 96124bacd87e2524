#pragma once
#include "kit/SortedList.h"

/// What lists say about officers, by caption: "学识", "年龄", "身份" … Every list that shows officers takes
/// its columns here.
Column<Hero> heroColumn(const std::string& caption, double width = 150);

/// The name with the face beside it; a tap on it calls `open`, when there is one.
Column<Hero> heroNameColumn(std::function<void(Hero&)> open = nullptr);

/// The name, and the columns of these captions, parted by blanks: what matters for an order.
std::vector<Column<Hero>> heroColumns(const std::string& figures,
                                      std::function<void(Hero&)> openProfile = nullptr);
