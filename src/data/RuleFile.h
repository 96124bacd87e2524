#pragma once
#include <memory>
#include <string>

struct Rules;

/// Reads a story's rule database, a path below the program's data folder. Null when it can't be read whole;
/// `error` then says why.
std::shared_ptr<const Rules> openRules(const std::string& relative, std::string& error);
