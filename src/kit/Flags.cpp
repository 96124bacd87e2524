#include "kit/Flags.h"
#include "model/influence/Influence.h"
#include "stage/Shape.h"
#include "stage/Text.h"
#include "stage/Theme.h"
#include <algorithm>
#include <cmath>
#include <cstdlib>

using namespace stage;

Color colorOf(const std::string& text) {
    const Color drawn = Color(std::strtoul(text.c_str(), nullptr, 0));
    const int parts[] = {int(drawn >> 16 & 255), int(drawn >> 8 & 255), int(drawn & 255)};
    const auto [least, most] = std::ranges::minmax(parts);
    const bool warm = parts[0] == most && parts[2] == least; // red to yellow, which may be stronger
    const int strongest = warm ? 174 : 110, middle = (least + most) / 2; // as the stories' own dyes are
    if (most - least <= strongest) return drawn;
    Color cloth = 0;
    for (int part : parts) cloth = cloth << 8 | Color(middle + (part - middle) * strongest / (most - least));
    return cloth;
}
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

Box& addSeal(Container& into, const Influence* power, const std::string& letter, double size) {
    auto& seal = into.add<Box>();
    seal.fixedWidth = seal.fixedHeight = size;
    seal.align = seal.valign = Box::Place::Middle;
    const Color color = colorOf(power ? power->Color : "0x5c5245");
    seal.add<Placed<Shape>>().rect({0, 0, size, size}, {.fill = color, .line = 0x2b2620u, .lineWidth = 2},
                                   size / 8);
    TextFormat format = Theme::current().text("seal");
    format.size = size * (letter.size() > 3 ? 0.42 : 0.66);
    format.color = legible(colorOf(power ? power->TextColor : "0xf3e8cd"), color);
    seal.add<Placed<TextField>>(letter, format).multiline = false;
    return seal;
}
