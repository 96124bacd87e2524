#pragma once
#include <string>

/// How far two colours lie apart, written as powers keep them ("0x2f5597"): 0 the same, to 441.
double apart(const std::string& color, const std::string& other);
