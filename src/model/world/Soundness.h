#pragma once
#include <string>
#include <vector>

/// What is broken in the running game, a line each, at most this many: records that name something which no
/// longer exists, people in two posts or nowhere, men, money and food out of their range. Empty for a sound
/// game. It walks all tables; ask it between rounds, not in a rule.
std::vector<std::string> findFaults(std::size_t most = 40);
