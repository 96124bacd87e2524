#pragma once
#include "core/Json.h"
#include "core/Numbers.h"
#include "model/action/Action.h"
#include <charconv>
#include <map>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>
#include <vector>

/// The two forms by which an order's struct describes how it is kept, so that reading and writing can't
/// differ:
///
///     form.object(place);                        // ObjectID: an id, a number or a text
///     form.objects(',', from, to);               // several, cut at a sign
///     form.target(people);  form.list('_', morale, men, home);
///     form.member("hero", officer), form.member("loads", loads);   // or Target is a JSON object
///     form.members(shares);                      // whose members are names of their own
///
/// A member may be a list, an optional, or a struct that describes itself.

template <class T> constexpr bool isVector = false;
template <class T> constexpr bool isVector<std::vector<T>> = true;
template <class T> constexpr bool isOptional = false;
template <class T> constexpr bool isOptional<std::optional<T>> = true;

class ActionReader {
  public:
    static constexpr bool reads = true;
    explicit ActionReader(const Action& action) : action(action) {}

    template <class T> void object(T& value) { take(action.ObjectID, value); }
    template <class T> void target(T& value) { take(action.Target, value); }
    template <class... T> void objects(char sign, T&... values) { split(action.ObjectID, sign, values...); }
    template <class... T> void list(char sign, T&... values) { split(action.Target, sign, values...); }
    template <class T> void member(const char* name, T& value) {
        if (const Json* there = find(name)) get(*there, value);
    }
    void members(std::map<std::string, double>& values);

  private:
    template <class T> static void take(std::string_view text, T& value) {
        if constexpr (std::is_arithmetic_v<T>) put(value, number(text));
        else value = T(text);
    }
    template <class... T> static void split(std::string_view text, char sign, T&... values) {
        auto next = [&] {
            const auto end = text.find(sign);
            const std::string_view part = text.substr(0, end);
            text = end == std::string_view::npos ? "" : text.substr(end + 1);
            return part;
        };
        (take(next(), values), ...);
    }
    template <class T> void get(const Json& from, T& value) {
        if constexpr (isVector<T>) {
            value.clear();
            for (int i = 0, count = size(from); i < count; ++i) get(at(from, i), value.emplace_back());
        } else if constexpr (isOptional<T>) get(from, value.emplace());
        else if constexpr (requires { value.describe(*this); }) {
            const Json* outer = std::exchange(here, &from);
            value.describe(*this);
            here = outer;
        } else if constexpr (std::is_arithmetic_v<T>) put(value, number(from));
        else value = T(text(from));
    }
    static void put(int& value, double number) { value = cut(number); }
    static void put(double& value, double number) { value = number; }
    void open();
    const Json* find(const char* name);
    static double number(std::string_view text);
    static double number(const Json& value);
    static std::string text(const Json& value);
    static int size(const Json& list);
    static const Json& at(const Json& list, int i);

    const Action& action;
    std::shared_ptr<const Json> all; ///< Target, taken apart when its first member is asked for
    const Json* here = nullptr;
};

class ActionWriter {
  public:
    static constexpr bool reads = false;
    explicit ActionWriter(Action& action) : action(action) {}
    void finish() {
        if (hasMembers) action.Target = json.end('}').text;
    }

    template <class T> void object(const T& value) { action.ObjectID = text(value); }
    template <class T> void target(const T& value) { action.Target = text(value); }
    template <class... T> void objects(char sign, const T&... values) {
        action.ObjectID = joined(sign, values...);
    }
    template <class... T> void list(char sign, const T&... values) {
        action.Target = joined(sign, values...);
    }
    template <class T> void member(const char* name, const T& value) {
        hasMembers = true;
        if constexpr (isOptional<T>) {
            if (value) json.name(name), put(*value);
        } else json.name(name), put(value);
    }

    void members(const std::map<std::string, double>& values) {
        for (auto& [name, value] : values) member(name.c_str(), value);
        hasMembers = true;
    }

  private:
    template <class T> static std::string text(const T& value) {
        if constexpr (std::is_same_v<T, double>) return shortest(value);
        else if constexpr (std::is_arithmetic_v<T>) return std::to_string(value);
        else if constexpr (requires { value.text(); }) return value.text();
        else return value;
    }
    template <class... T> static std::string joined(char sign, const T&... values) {
        std::string all;
        auto add = [&](std::string part) {
            std::erase(part, sign); // in a name that the player typed it would shift what follows
            all += part + sign;
        };
        (add(text(values)), ...);
        all.pop_back();
        return all;
    }
    template <class T> void put(const T& value) {
        if constexpr (isVector<T>) {
            json.begin('[');
            for (auto& one : value) put(one);
            json.end(']');
        } else if constexpr (requires { const_cast<T&>(value).describe(*this); }) {
            json.begin('{');
            const_cast<T&>(value).describe(*this); // a writer changes nothing
            json.end('}');
        } else if constexpr (std::is_same_v<T, double>) json.encoded(shortest(value));
        else if constexpr (std::is_arithmetic_v<T>) json.value(int(value));
        else json.value(text(value));
    }
    static std::string shortest(double number);

    Action& action;
    JsonText json;
    bool hasMembers = false;
};
