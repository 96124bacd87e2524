#include "Icons.h"
#include "Jobs.h"
#include <stdexcept>

namespace art {

Icons::Icons(const std::string& folder) {
    for (const std::string& line : split(readFile(folder + "/game-icons.txt"), '\n'))
        if (auto cells = split(line, '\t'); cells.size() == 2)
            bodies[cells[0]] = "<path d=\"" + cells[1] + "\"/>";
    for (const std::string& line : split(readFile(folder + "/own-icons.txt"), '\n')) {
        auto cells = split(line, '\t');
        if (cells.size() < 2) continue;
        std::string cut = cells.size() > 2 ? cells[2] : "";
        bodies["*" + cells[0]] = "<mask id=\"m\"><rect width=\"512\" height=\"512\" fill=\"#fff\"/><g "
                                 "fill=\"none\" stroke=\"#000\" "
                                 "stroke-width=\"13\" stroke-linecap=\"round\">" +
                                 cut +
                                 "</g></mask><g mask=\"url(#m)\" stroke-linejoin=\"round\" "
                                 "stroke=\"currentColor\" stroke-width=\"6\">" +
                                 cells[1] + "</g>";
    }
}

const std::string& Icons::source(const std::string& name) const {
    auto found = bodies.find(name);
    if (found == bodies.end()) throw std::runtime_error("there is no icon \"" + name + "\"");
    return found->second;
}

void Icons::draw(Canvas& c, const std::string& name, double x, double y, double size, Color color) const {
    char shade[32];
    std::snprintf(shade, sizeof shade, "#%02x%02x%02x", int(color.r * 255 + 0.5), int(color.g * 255 + 0.5),
                  int(color.b * 255 + 0.5));
    c.svg("<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 512 512\" color=\"" + std::string(shade) +
              "\" fill=\"" + shade + "\" opacity=\"" + std::to_string(color.a) + "\">" + source(name) +
              "</svg>",
          x, y, size, size);
}

void card(Canvas& c, double x, double y, double w, double h) {
    double corner = std::min(w, h) * 0.07, edge = std::min(w, h) * 0.012 + 0.6;
    Line shape = box(x + edge * 2, y + edge * 2, w - edge * 4, h - edge * 4, corner);
    c.wash(shape, Color(0xecdfc1), Color(0xdac9a2));
    c.within(shape, [&] {
        Chance chance(std::uint64_t(w + h));
        for (int i = 0; i < 7; ++i)
            c.soft({x + chance.real(0, w), y + chance.real(0, h)}, w * 0.4, h * 0.25,
                   Color(i % 2 ? 0xfff8e8 : 0xa88f5c, 0.14));
    });
    c.stroke(joined(shape, {shape.front()}), edge * 1.6, Color(0x8a7650), 0);
    Line inner = box(x + edge * 6, y + edge * 6, w - edge * 12, h - edge * 12, corner * 0.7);
    c.stroke(joined(inner, {inner.front()}), edge * 0.6, Color(0xa48f66, 0.8), 0);
}

} // namespace art
