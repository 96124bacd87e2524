#include "model/city/CityExtra.h"
#include "core/Json.h"
#include <nlohmann/json.hpp>
#include <utility>

/// The plain numbers, in the order in which they are written.
static constexpr std::pair<const char*, double CityExtra::*> numbers[] = {
    {"household_big", &CityExtra::household_big},
    {"household_farm", &CityExtra::household_farm},
    {"offical_fields", &CityExtra::offical_fields},
    {"private_fields", &CityExtra::private_fields},
    {"earth", &CityExtra::earth},
    {"per_food", &CityExtra::per_food},
    {"hire_fields", &CityExtra::hire_fields},
    {"employ_fields", &CityExtra::employ_fields},
    {"supervise", &CityExtra::supervise},
    {"money", &CityExtra::money},
    {"debit_coin", &CityExtra::debit_coin},
    {"credit_coin", &CityExtra::credit_coin}};
static constexpr std::pair<const char*, std::optional<double> CityExtra::*> optionals[] = {
    {"household", &CityExtra::household}, {"boom", &CityExtra::boom}, {"nextboom", &CityExtra::nextboom}};

CityExtra::CityExtra(std::string_view json) {
    Json all = decodeJSON(json);
    if (!all.is_object()) {
        others = json;
        return;
    }
    for (auto [name, member] : numbers)
        if (all.contains(name)) this->*member = jsonReal(all, name), all.erase(name);
    for (auto [name, member] : optionals)
        if (all.contains(name)) this->*member = jsonReal(all, name), all.erase(name);
    if (auto list = all.find("need"); list != all.end() && list->is_array()) {
        need.emplace();
        for (auto& entry : *list) need->push_back({jsonText(entry, "name"), jsonReal(entry, "count")});
        all.erase("need");
    }
    if (!all.empty()) others = encodeJSON(all);
}

std::string CityExtra::text() const {
    Json all = decodeJSON(others);
    bool unread = !others.empty() && !all.is_object(); // stays as it was until there is something to write
    if (!all.is_object()) all = Json::object();
    static const CityExtra plain;
    for (auto [name, member] : numbers)
        if (this->*member != plain.*member) all[name] = this->*member;
    for (auto [name, member] : optionals)
        if (this->*member) all[name] = *(this->*member);
    if (need) {
        Json list = Json::array();
        for (auto& entry : *need) list.push_back({{"name", entry.name}, {"count", entry.count}});
        all["need"] = std::move(list);
    }
    return unread && all.empty() ? others : all.empty() ? "" : encodeJSON(all);
}

CityStore::CityStore(std::string_view json) {
    Json all = decodeJSON(json);
    if (!all.is_object()) {
        unread = json;
        return;
    }
    for (auto& [name, entry] : all.items())
        goods.push_back({name, jsonInt(entry, "count"), jsonInt(entry, "sell")});
}
std::string CityStore::text() const {
    if (goods.empty()) return unread;
    Json all = Json::object();
    for (auto& g : goods) all[g.name] = {{"count", g.count}, {"sell", g.sell}};
    return encodeJSON(all);
}
const CityStore::Goods* CityStore::find(std::string_view name) const {
    for (auto& g : goods)
        if (g.name == name) return &g;
    return nullptr;
}
CityStore::Goods* CityStore::find(std::string_view name) {
    return const_cast<Goods*>(std::as_const(*this).find(name));
}
