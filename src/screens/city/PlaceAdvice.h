#pragma once
#include <functional>
#include <string>
#include <vector>

class City;
struct Rescue;

/// Something that a place needs just now, in one line, and the order that gives it.
struct PlaceAdvice {
    std::string text, button = "";
    std::function<void()> action = nullptr; ///< none where there is nothing to press
};
std::vector<PlaceAdvice> adviceFor(const City& city); ///< the most urgent first; never empty
void openRescue(const Rescue& help);                  ///< the form that sends these men, filled in
