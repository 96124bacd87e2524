#pragma once
#include <string>
#include <string_view>

namespace stage {

/// Broken bytes become U+FFFD, one each.
std::u32string fromUtf8(std::string_view text);
std::string toUtf8(std::u32string_view letters);

} // namespace stage
