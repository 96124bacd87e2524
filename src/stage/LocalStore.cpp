/*
 * Keeps texts by key in one JSON file per store name, read when a store opens and none of that
 * name is open yet, and rewritten whole at a change. Stores of one name that are open together
 * share a `Shelf`, so each sees what the others set.
 */
#include "stage/Services.h"
#include <nlohmann/json.hpp>

namespace stage {

struct LocalStore::Shelf {
    std::string path;
    std::map<std::string, std::string> values;
    bool kept = true;   // the file says the same
    std::string broken; // where the file lies that couldn't be read

    explicit Shelf(std::string file) : path(std::move(file)) {
        auto text = files::readText(path);
        if (!text) return;
        // Parsed without exceptions: broken text gives a discarded value, which is no object
        // either.
        auto content = nlohmann::json::parse(*text, nullptr, false);
        if (!content.is_object()) { // somebody may still mend it by hand
            if (files::move(path, path + ".broken")) broken = path + ".broken";
            return;
        }
        for (auto& [key, value] : content.items())
            if (value.is_string()) values[key] = value.get<std::string>();
    }
    bool save() {
        // Invalid UTF-8 is replaced; otherwise `dump` would throw.
        std::string text =
            nlohmann::json(values).dump(1, ' ', false, nlohmann::json::error_handler_t::replace);
        return kept = files::write(path, text.data(), text.size(), true);
    }
};

LocalStore::LocalStore(std::string name) {
    // Weak, so that a shelf goes with its last store and the next one reads the file again.
    static std::map<std::string, std::weak_ptr<Shelf>> open;
    std::string path = files::userFolder() + name + ".json";
    shelf = open[path].lock();
    if (!shelf) open[path] = shelf = std::make_shared<Shelf>(path);
}

std::string LocalStore::takeBroken() { return std::exchange(shelf->broken, ""); }

std::optional<std::string> LocalStore::get(const std::string& key) const {
    auto found = shelf->values.find(key);
    return found == shelf->values.end() ? std::nullopt : std::optional(found->second);
}

bool LocalStore::set(const std::string& key, const std::string& value) {
    auto [place, added] = shelf->values.try_emplace(key, value);
    // After a failed write `kept` is false, so even an unchanged value is written again.
    if (!added && place->second == value && shelf->kept) return true;
    place->second = value;
    return shelf->save();
}

bool LocalStore::remove(const std::string& key) {
    return (!shelf->values.erase(key) && shelf->kept) || shelf->save();
}

} // namespace stage
