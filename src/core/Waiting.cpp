#include "core/Waiting.h"

std::function<void(const std::string&)> Waiting::show;
