#pragma once
#include <string>
#include <vector>

struct SqlTable;

/// What a game's records hold, before and after.

/// Everything that a save holds of the people, the land and the powers.
std::vector<SqlTable> records();
/// "hero H12: Honor was 80 and is 75" for what differs first in each column; empty when all is the same.
std::vector<std::string> differences(const std::vector<SqlTable>& before, const std::vector<SqlTable>& after);
/// The same fault has the same words but for names and figures.
std::string kindOf(const std::string& words);
