#include "Pictures.h"

namespace art {

MovieText& MovieText::picture(int depth, const std::string& path, double x, double y,
                              const std::string& more) {
    auto whole = [](double v) { return std::to_string(int(v < 0 ? v - 0.5 : v + 0.5)); };
    return part(depth, "picture src=" + path + " x=" + whole(x) + " y=" + whole(y) +
                           (more.empty() ? "" : " " + more));
}

} // namespace art
