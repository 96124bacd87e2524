#include "core/Id.h"
#include <unordered_set>

const std::string* internId(std::string_view text) {
    struct Hash : std::hash<std::string_view> {
        using is_transparent = void;
    };
    static std::unordered_set<std::string, Hash, std::equal_to<>> texts; // nodes never move
    auto found = texts.find(text);
    return found != texts.end() ? &*found : &*texts.emplace(text).first;
}
