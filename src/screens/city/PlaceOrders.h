#pragma once
#include "kit/Menu.h"

class City;

/// The order with that caption as menus and panels offer it. What can't be ordered now is off and says why.
MenuEntry placeOrder(const std::string& caption, const City& city);
/// The menu behind the button of that caption.
std::vector<MenuEntry> placeMenu(const std::string& caption, const City& city);
