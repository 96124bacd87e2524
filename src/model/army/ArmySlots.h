#pragma once
#include <array>
#include <charconv>
#include <string>
#include <string_view>
#include <type_traits>

/// One value for each of an army's five troop bodies; the database keeps it as a comma list of five items.
template <class T> struct ArmySlots {
    std::array<T, 5> slot{};

    ArmySlots() = default;
    explicit ArmySlots(std::string_view text) {
        for (auto& value : slot) {
            auto comma = text.find(',');
            std::string_view item = text.substr(0, comma);
            if constexpr (std::is_integral_v<T>)
                std::from_chars(item.data(), item.data() + item.size(), value);
            else value = T(item);
            text = comma == std::string_view::npos ? std::string_view() : text.substr(comma + 1);
        }
    }
    std::string text() const {
        std::string joined;
        for (auto& value : slot) {
            if (&value != slot.data()) joined += ',';
            if constexpr (std::is_integral_v<T>) joined += std::to_string(value);
            else joined += value.text();
        }
        return joined;
    }
    T& operator[](int i) { return slot[i]; }
    const T& operator[](int i) const { return slot[i]; }
    auto begin() const { return slot.begin(); }
    auto end() const { return slot.end(); }
};
