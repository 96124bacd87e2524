/*
 * Draws the hair tone and the beard of a face from the words in its Looks. drawBeard() picks one
 * style by name and builds it from three means: single locks, a moustache and a closed mass along
 * the jaw. Positions come from the Skull, so a beard follows the shape and turn of the head, and
 * its chances come from the person's seed. Within a style the order counts: loose locks lie under
 * the mass, the moustache over it.
 */
#include "Skull.h"
#include <cmath>
#include <map>

namespace art {

// The words must match a key exactly: at throws std::out_of_range for an unknown one, and no
// default colour exists.
Color hairOf(const Looks& l) {
    static const std::map<std::string, std::uint32_t> tones = {
        {"black-hair", 0x2a2623},  {"brown-hair", 0x5a3d28}, {"red-hair", 0x8a4626},
        {"yellow-hair", 0xb58f4e}, {"grey-hair", 0x8a8379},  {"white-hair", 0xe6e0d2}};
    return Color(tones.at(l.hair));
}

// Draws the line twice, first 4.5 wider in the edge colour, which leaves a rim of 2.25 on both
// sides. Light hair gets a brown rim, as near black would look too hard.
void lock(Canvas& c, const std::vector<Point>& line, double width, Color color) {
    c.hair(curve(line), width + 4.5, color.r > 0.45 ? Color(0x5f554a) : Color(0x171412));
    c.hair(curve(line), width, color);
}

// A style name that matches no test below draws nothing. The tests exclude each other, since they
// compare one string.
void drawBeard(Canvas& c, const Looks& l, const Skull& s) {
    if (l.beard == "no-beard") return;
    // The suffix gives the beard a sequence of its own, so chances drawn elsewhere for this person
    // do not alter it.
    Chance chance(l.seed + "/beard");
    Color hair = hairOf(l), edge = hair.r > 0.45 ? Color(0x5f554a) : Color(0x171412),
          light = hair.r > 0.6 ? Color(0xa89e8e) : hair.mixed(Color(0xd8c8a8), 0.32);
    // f is the middle line of the features, which need not be that of the skull; y is the height
    // of the mouth.
    double f = s.feature, y = EyeLine + 54, chin = s.chin;
    const std::string& b = l.beard;
    auto moustache = [&](double spread, double drop, double thick) {
        for (int side : {-1, 1}) {
            // The far half is shortened and the near half lengthened, for the turned head: a
            // spread of 24 becomes 21.6 and 25.9. A negative drop lifts the tips.
            double k = side < 0 ? 0.9 : 1.08;
            lock(c,
                 {{f + side * 2, y - 10},
                  {f + side * spread * 0.5 * k, y - 8},
                  {f + side * spread * k, y + drop * 0.4},
                  {f + side * (spread + 4) * k, y + drop}},
                 thick, hair);
        }
    };
    // A mass along the jaw that runs out downward at `tip`; the cheeks and the mouth stay free.
    auto mass = [&](double tip, double wide, double high, bool curls) {
        // Drawn once for each mass, so that tip and strands swing to the same side.
        double drift = chance.real(-8, 8);
        std::vector<Point> outer{{s.near(0.985), EyeLine + high},
                                 {s.near(s.jaw + 0.05) + wide * 0.2, EyeLine + 54},
                                 {f + s.wide * 0.62 + wide * 0.3, chin + 6},
                                 {f + s.wide * 0.34 + wide * 0.2, (chin + tip) / 2 + 8},
                                 {f + 5 + drift, tip},
                                 {f - s.wide * 0.34 - wide * 0.1, (chin + tip) / 2 + 6},
                                 {f - s.wide * 0.62 - wide * 0.2, chin},
                                 {s.far(s.jaw + 0.08) - wide * 0.1, EyeLine + 50},
                                 {s.far(0.99), EyeLine + high}};
        // The outer line runs from the near cheek round the tip to the far cheek, and this one
        // runs back from far to near. Joined in that order they close into one ring; the same
        // direction twice would make it cross itself.
        std::vector<Point> inner{{s.far(0.86), EyeLine + 34},
                                 {f - 29, y - 5},
                                 {f - 12, y - 12},
                                 {f, y - 11},
                                 {f + 13, y - 12},
                                 {f + 33, y - 5},
                                 {s.near(0.86), EyeLine + 34}};
        std::vector<Point> all = outer;
        all.insert(all.end(), inner.begin(), inner.end());
        Line shape = curve(all, true);
        // Curls shift the outline by up to 4 before it is filled, so the filling and the limit for
        // the strands below use the same edge.
        if (curls) {
            Line bumps;
            for (size_t i = 0; i < shape.size(); ++i)
                bumps.push_back(shape[i] + Point{std::sin(i * 0.55) * 4, std::cos(i * 0.5) * 4});
            shape = bumps;
        }
        c.shape(shape, hair, 4.5, edge);
        c.within(shape, [&] {
            // Strands start 0.17 of the width apart and draw together, to 55 percent of that below
            // the chin and 20 percent at the tip.
            for (int i = -5; i <= 5; ++i) {
                double x = f + i * s.wide * 0.17;
                if (curls)
                    for (int k = 0; k < 5; ++k)
                        c.stroke(oval({x + k % 2 * 6, y + 12 + k * 15.0}, 6, 6, 20, 250), 2.4, light);
                else
                    c.stroke(curve({{x * 1.02 - f * 0.02, y + 6 + std::abs(i) * -5},
                                    {x, chin + 2},
                                    {f + (x - f) * 0.55 + drift * 0.5, (chin + tip) / 2 + 8},
                                    {f + (x - f) * 0.2 + drift, tip}}),
                             2.2, light);
            }
        });
        double m = f;
        // The mass has covered the mouth, so lip and line are painted again on top.
        c.fill(oval({m, y + 2}, 15, 7), skinOf(l).mixed(Color(0x9c3c30), 0.5));
        c.stroke(curve({{m - 14, y + 1}, {m, y + 1}, {m + 15, y + 1}}), 3.4);
    };
    if (b == "moustache") moustache(24, chance.one(0.5) ? -4 : 14, 8);
    if (b == "goatee") {
        moustache(22, chance.real(6, 14), 6);
        lock(c, {{f, chin - 14}, {f - 1, chin + 6}, {f + chance.real(-8, 2), chin + 32}}, 17, hair);
    }
    if (b == "three-beard") {
        // Above 45 years the locks hang 24 lower; 45 itself does not count.
        double more = l.age > 45 ? 24 : 0;
        for (int side : {-1, 1})
            lock(c,
                 {{side < 0 ? s.far(0.97) : s.near(0.98), EyeLine + 20},
                  {side < 0 ? s.far(0.9) : s.near(0.93), EyeLine + 60},
                  {f + side * 52, chin + 54 + more}},
                 9, hair);
        lock(c, {{f - 3, chin - 14}, {f - 3, chin + 24}, {f - 10, chin + 62 + more}}, 16, hair);
        lock(c, {{f + 4, chin - 14}, {f + 5, chin + 24}, {f + 2, chin + 74 + more}}, 15, hair);
        moustache(25, 42, 7);
    }
    if (b == "full-beard") {
        mass(chin + 44, 8, 6, false);
        moustache(30, 16, 10);
    }
    if (b == "curly-beard") {
        mass(chin + 26, 14, 4, true);
        moustache(27, 4, 11);
    }
    if (b == "long-beard") {
        mass(chin + 104, 4, 10, false);
        moustache(28, 38, 9);
    }
    if (b == "flowing-beard") {
        for (int i = -3; i <= 3; ++i) {
            // The sway lies between -21 and -7, so the ends all drift to the left. The middle lock
            // reaches 208 below the chin, the outer ones 166.
            double sway = -14 + std::sin(i * 1.7) * 7;
            lock(c,
                 {{f + i * s.wide * 0.17, chin - 8 - std::abs(i) * 4},
                  {f + i * s.wide * 0.2, chin + 50},
                  {f + i * 12 + sway * 0.3, chin + 130},
                  {f + i * 8 + sway, chin + 208 - std::abs(i) * 14}},
                 24, hair);
        }
        // Comes after the locks to hide their roots; the light strands then run on over both.
        mass(chin + 96, 4, 12, false);
        for (int i = -3; i <= 3; ++i)
            c.stroke(curve({{f + i * 15, chin + 2}, {f + i * 14, chin + 80}, {f + i * 8 - 8, chin + 170}}),
                     2.2, light);
        moustache(30, 64, 10);
    }
    if (b == "tiger-beard") {
        for (int i = 0; i <= 22; ++i) {
            // Spikes fan from -8 to 188 degrees, about 8.9 apart; number 11 points straight down
            // at 90. Odd ones are longer, 1.38 of the width against 1.24.
            double a = (-8 + i * 196.0 / 22) * M_PI / 180, r1 = s.wide * 0.84,
                   r2 = s.wide * (1.24 + (i % 2) * 0.14);
            Point from{f + 7 + std::cos(a) * r1, EyeLine + 30 + std::sin(a) * 58},
                to{f + 7 + std::cos(a) * r2, EyeLine + 30 + std::sin(a) * (96 + (i % 2) * 12)};
            lock(c, {from, (from + to) * 0.5 + Point{2, 3}, to}, 21, hair);
        }
        mass(chin + 22, 4, 0, false);
        // Three tufts a side in place of the moustache: the first tip rises to y - 22, the last
        // sinks to y + 6.
        for (int side : {-1, 1})
            for (int i = 0; i < 3; ++i)
                lock(c,
                     {{f + side * (4 + i * 6), y - 10},
                      {f + side * (22 + i * 4), y - 14 + i * 5},
                      {f + side * (44 - i * 4), y - 22 + i * 14}},
                     9, hair);
    }
}

} // namespace art
