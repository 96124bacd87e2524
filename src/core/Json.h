#pragma once
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>

/// Members keep the order in which they were written, so that a text that was only read comes out as it was.
using Json = nlohmann::ordered_json;

Json decodeJSON(std::string_view text);    ///< null for an empty text or one that is not JSON
std::string encodeJSON(const Json& value); ///< "" for null; bytes that are no text are replaced, never thrown

/// What a record needs to read a member that may be missing or of another type.
int jsonInt(const Json& object, const char* member, int otherwise = 0);
double jsonReal(const Json& object, const char* member, double otherwise = 0);
std::string jsonText(const Json& object, const char* member, const std::string& otherwise = "");
