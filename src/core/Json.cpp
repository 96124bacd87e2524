#include "core/Json.h"
#include "core/Numbers.h"
#include <nlohmann/json.hpp>

Json decodeJSON(std::string_view text) {
    Json value = text.empty() ? Json() : Json::parse(text, nullptr, false);
    return value.is_discarded() ? Json() : value;
}
std::string encodeJSON(const Json& value) {
    return value.is_null() ? "" : value.dump(-1, ' ', false, Json::error_handler_t::replace);
}

static const Json* member(const Json& object, const char* name) {
    if (!object.is_object()) return nullptr;
    auto found = object.find(name);
    return found == object.end() ? nullptr : &*found;
}
double jsonReal(const Json& object, const char* name, double otherwise) {
    const Json* v = member(object, name);
    if (!v) return otherwise;
    if (v->is_number()) return v->get<double>();
    if (v->is_boolean()) return v->get<bool>();
    return v->is_string() ? std::strtod(v->get_ref<const std::string&>().c_str(), nullptr) : otherwise;
}
int jsonInt(const Json& object, const char* name, int otherwise) { return cut(jsonReal(object, name, otherwise)); }
std::string jsonText(const Json& object, const char* name, const std::string& otherwise) {
    const Json* v = member(object, name);
    if (!v || v->is_null()) return otherwise;
    return v->is_string() ? v->get<std::string>() : v->dump();
}
