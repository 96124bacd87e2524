#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <variant>

/// What one field of a database holds: nothing, a whole number, a real number or a text.
class Value {
  public:
    Value() = default;
    Value(int v) : held(std::int64_t(v)) {}
    Value(std::int64_t v) : held(v) {}
    Value(double v) : held(v) {}
    Value(std::string v) : held(std::move(v)) {}
    Value(const char* v) : held(std::string(v)) {}
    Value(std::shared_ptr<const std::string> v)
        : held(std::move(v)) {} ///< a long one that somebody keeps anyway
    bool null() const { return held.index() == 0; }
    bool isText() const { return words(); }
    bool isInteger() const { return held.index() == 1; }
    int integer() const; ///< cut toward zero; 0 for nothing and for text that is no number
    std::int64_t wide() const;
    double real() const;
    std::string text() const;         ///< numbers in plain digits; "" for nothing
    const std::string* words() const; ///< of a text; null for all else
    std::size_t hash() const;
    friend bool operator==(const Value& a, const Value& b) {
        return a.words() && b.words() ? *a.words() == *b.words() : a.held == b.held;
    }

  private:
    std::variant<std::monostate, std::int64_t, double, std::string, std::shared_ptr<const std::string>> held;
};
