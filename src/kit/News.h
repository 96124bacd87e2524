#pragma once
#include <string>

/// News marks names, places and losses in three colours. On the ground on which it is read they become the
/// theme's.
enum class ReadOn { Dark, Paper };
std::string newsMarkup(std::string markup, ReadOn ground);
