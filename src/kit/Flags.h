#pragma once
#include "stage/Box.h"

class Influence;

/// The colour that a power's record keeps as text, and white cloth in it. Powers that rise in play draw
/// theirs by lot: a glaring one is shown milder.
stage::Color colorOf(const std::string& text);
stage::ColorTransform dyed(stage::Color color);
/// A flag's movie in the colours of a power, or of nobody; answers its cloth.
stage::DisplayObject* dyeFlag(stage::Container& flag, const Influence* power, const std::string& letter,
                              double size);
/// A square in a power's colour with a letter in it, for lists and small maps.
stage::Box& addSeal(stage::Container& into, const Influence* power, const std::string& letter,
                    double size = 54);
