#include "kit/Flags.h"
#include "model/influence/Influence.h"
#include "stage/Text.h"
#include <cmath>
#include <cstdlib>

using namespace stage;

Color colorOf(const std::string& text) { return Color(std::strtoul(text.c_str(), nullptr, 0)); }
ColorTransform dyed(Color c) { return {(c >> 16 & 255) / 255.f, (c >> 8 & 255) / 255.f, (c & 255) / 255.f}; }

/// Powers that rise in play draw both colours by lot: a letter that its flag would swallow is light or dark
/// instead.
static Color legible(Color letter, Color cloth) {
    auto light = [](Color c) { return 0.3 * (c >> 16 & 255) + 0.59 * (c >> 8 & 255) + 0.11 * (c & 255); };
    if (std::abs(light(letter) - light(cloth)) > 80) return letter;
    return light(cloth) > 130 ? 0x2e2923 : 0xf3e8cd;
}

DisplayObject* dyeFlag(Container& flag, const Influence* power, const std::string& letter, double size) {
    DisplayObject* cloth = flag.find("mColor");
    const Color color = colorOf(power ? power->Color : "0x5c5245");
    if (cloth) cloth->color = dyed(color);
    if (auto* text = flag.find<TextField>("txtName")) {
        text->format.color = legible(colorOf(power ? power->TextColor : "0xf3e8cd"), color);
        text->format.size = size, text->format.bold = true;
        text->setText(letter);
    }
    return cloth;
}
