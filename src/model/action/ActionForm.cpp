#include "model/action/ActionForm.h"
#include "core/Numbers.h"
#include <nlohmann/json.hpp>
#include <unordered_map>

/// What an order carries is asked for on every day and seldom changes, so texts that were read stay at hand.
static std::shared_ptr<const Json> read(const std::string& text) {
    static std::unordered_map<std::string, std::shared_ptr<const Json>> known;
    if (known.size() > 4000) known.clear();
    auto& content = known[text];
    if (!content) content = std::make_shared<const Json>(decodeJSON(text));
    return content;
}

void ActionReader::open() {
    if (here) return;
    all = read(action.Target);
    here = all.get();
}
void ActionReader::members(std::map<std::string, double>& values) {
    open();
    if (here->is_object())
        for (auto& [name, value] : here->items()) values[name] = number(value);
}
const Json* ActionReader::find(const char* name) {
    open();
    if (!here->is_object()) return nullptr;
    auto found = here->find(name);
    return found == here->end() || found->is_null() ? nullptr : &*found;
}

double ActionReader::number(std::string_view text) { return std::atof(std::string(text).c_str()); }
double ActionReader::number(const Json& value) {
    if (value.is_number()) return value.get<double>();
    if (value.is_boolean()) return value.get<bool>();
    return value.is_string() ? number(std::string_view(value.get_ref<const std::string&>())) : 0;
}
std::string ActionReader::text(const Json& value) {
    return value.is_string() ? value.get<std::string>() : value.is_structured() ? "" : value.dump();
}
int ActionReader::size(const Json& list) { return list.is_array() ? int(list.size()) : 0; }
const Json& ActionReader::at(const Json& list, int i) { return list[std::size_t(i)]; }

std::string ActionWriter::shortest(double number) {
    char room[32];
    return {room, std::to_chars(room, room + sizeof room, number).ptr};
}
