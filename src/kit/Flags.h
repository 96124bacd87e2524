#pragma once
#include "stage/DisplayObject.h"

class Influence;

/// The colour that a power's record keeps as text, and white cloth in it.
stage::Color colorOf(const std::string& text);
stage::ColorTransform dyed(stage::Color color);
/// A flag's movie in the colours of a power, or of nobody; answers its cloth.
stage::DisplayObject* dyeFlag(stage::Container& flag, const Influence* power, const std::string& letter,
                              double size);
