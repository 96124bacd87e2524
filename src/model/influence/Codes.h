#pragma once
#include <string>

/// What a code such as "Q3" is worth, of the values for 1 to 5; 0 for any other.
inline int byCode(const std::string& code, const int (&values)[5]) {
    return code.size() == 2 && code[1] >= '1' && code[1] <= '5' ? values[code[1] - '1'] : 0;
}
