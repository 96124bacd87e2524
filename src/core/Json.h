#pragma once
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>

/// Members keep the order in which they were written, so that a text that was only read comes out as it was.
using Json = nlohmann::ordered_json;

Json decodeJSON(std::string_view text); ///< null for an empty text, one that is not JSON, or too deep a one
std::string encodeJSON(const Json& value); ///< "" for null; bytes that are no text are replaced, never thrown

/// What a record needs to read a member that may be missing or of another type.
int jsonInt(const Json& object, const char* member, int otherwise = 0);
double jsonReal(const Json& object, const char* member, double otherwise = 0);
std::string jsonText(const Json& object, const char* member, const std::string& otherwise = "");

/// One member of a text that holds an object, for sources that need no more of JSON.
int memberOf(std::string_view text, const char* member, int otherwise = 0);

/// Writes an object straight into a text, as `encodeJSON` would; for what a save writes thousands of times.
/// `JsonText out; out.name("round").value(3); std::string all = out.end('}').text;`
class JsonText {
  public:
    explicit JsonText(std::string object = "{}") : text(std::move(object)) {
        text.pop_back();
    } ///< goes on with this one
    JsonText& name(std::string_view name) { return value(name), text += ':', *this; }
    JsonText& begin(char bracket) { return next(), text += bracket, *this; }
    JsonText& end(char bracket) { return text += bracket, *this; }
    JsonText& value(std::string_view words);
    JsonText& value(int number);
    JsonText& value(double number);
    JsonText& encoded(std::string_view json) { return next(), text += json, *this; }
    std::string text;

  private:
    void next() {
        if (char last = text.back(); last != '{' && last != '[' && last != ':') text += ',';
    }
};
