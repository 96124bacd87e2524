#pragma once
#include <functional>
#include <string>

class City;

/// What a place needs most just now, in one line, and the order that gives it.
struct PlaceAdvice {
    std::string text, button = "";
    std::function<void()> action = nullptr; ///< none where there is nothing to press
};
PlaceAdvice adviceFor(const City& city);
