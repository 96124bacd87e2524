#pragma once
#include <functional>
#include <string>
#include <vector>

class City;
struct Rescue;

/// What a place needs just now (model/orders/Counsel.h), as its panel shows it.
struct PlaceAdvice {
    std::string text, button = "";
    std::function<void()> action = nullptr; ///< none where there is nothing to press
};
std::vector<PlaceAdvice> adviceFor(const City& city); ///< the most urgent first; never empty
void openRescue(const Rescue& help);                  ///< the form that sends these men, filled in
