#include "core/Json.h"
#include "core/Numbers.h"
#include <cmath>
#include <nlohmann/json.hpp>

/// Whoever copies or writes such a value calls itself for each level.
static bool tooDeep(std::string_view text) {
    int depth = 0;
    bool quoted = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        if (c == '"') quoted = !quoted;
        else if (quoted) i += c == '\\';
        else if (c == '[' || c == '{') ++depth;
        else if (c == ']' || c == '}') --depth;
        if (depth > 100) return true;
    }
    return false;
}

Json decodeJSON(std::string_view text) {
    Json value = text.empty() || tooDeep(text) ? Json() : Json::parse(text, nullptr, false);
    return value.is_discarded() ? Json() : value;
}
std::string encodeJSON(const Json& value) {
    return value.is_null() ? "" : value.dump(-1, ' ', false, Json::error_handler_t::replace);
}

JsonText& JsonText::value(std::string_view words) {
    next();
    // Plain letters and Chinese signs stand as they are; the rest may need an escape, or be no text at all.
    bool plain = true;
    for (std::size_t i = 0; plain && i < words.size();) {
        auto byte = [&](std::size_t at) {
            return at < words.size() ? static_cast<unsigned char>(words[at]) : 0;
        };
        const int first = byte(i);
        const bool three = first > 0xe0 && first < 0xf0 && first != 0xed && (byte(i + 1) & 0xc0) == 0x80 &&
                           (byte(i + 2) & 0xc0) == 0x80;
        plain = three || (first >= ' ' && first < 0x7f && first != '"' && first != '\\');
        i += three ? 3 : 1;
    }
    if (plain) ((text += '"') += words) += '"';
    else text += encodeJSON(Json(words));
    return *this;
}
JsonText& JsonText::value(int number) { return next(), text += std::to_string(number), *this; }
JsonText& JsonText::value(double number) {
    next();
    bool whole = std::abs(number) < 1e15 && number != 0 && number == std::trunc(number);
    text += whole ? std::to_string((long long)number) + ".0" : encodeJSON(Json(number));
    return *this;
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
int jsonInt(const Json& object, const char* name, int otherwise) {
    return cut(jsonReal(object, name, otherwise));
}
std::string jsonText(const Json& object, const char* name, const std::string& otherwise) {
    const Json* v = member(object, name);
    if (!v || v->is_null()) return otherwise;
    return v->is_string() ? v->get<std::string>() : v->dump();
}
int memberOf(std::string_view text, const char* name, int otherwise) {
    return jsonInt(decodeJSON(text), name, otherwise);
}
