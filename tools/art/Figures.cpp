/*
 * Draws soldiers, beasts, war engines and costumed people as layered shapes on a canvas, where
 * later strokes cover earlier ones and y grows downwards. For armies, troop works out the places
 * of a group and calls fighter for each, which adds mount, cart or engine and leaves the human
 * body to person. Single costumed people go through actor instead, which looks up a row of the
 * costume table and builds robe, head, hat and held things from it. Figures are drawn facing right
 * with the feet at y = 0, and a negative horizontal scale mirrors them for the other side. Nearly
 * all of the upkeep lies in the order of drawing and in the clip boxes that hide legs.
 */
#include "Figures.h"
#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace art {

// The position of the name becomes the enum value, so "Horse" at index 3 gives Troop(3). The list
// must therefore keep the order in which Troop declares its kinds, and a new kind has to be
// entered at the same place in both. The match is exact, case included, and an unknown name
// throws.
Troop troopCalled(std::string_view name) {
    static constexpr std::string_view names[] = {
        "Foot",  "Spear",   "Chariot",  "Horse", "HorseBow", "Bow",    "Crossbow", "Elephant",
        "Ram",   "Thrower", "Armoured", "Guard", "Raider",   "Porter", "Worker",   "Merchant",
        "Scout", "Sabre",   "Camel",    "Tower", "Ladder",   "Wagon"};
    for (size_t i = 0; i < std::size(names); ++i)
        if (names[i] == name) return Troop(i);
    throw std::runtime_error("no kind of troop is called \"" + std::string(name) + "\"");
}

// The foot of the shaft is at (x, y). The blade adds 9 to high, so a spear of 50 reaches 59 above
// its foot. The tuft goes on last because it covers the joint between shaft and blade.
static void spear(Canvas& c, double x, double y, double high, Color tuft) {
    c.stroke({{x, y}, {x + 1, y - high}}, 2.6, Ink, 0);
    c.shape(straight({{x - 2.6, y - high}, {x + 1, y - high - 9}, {x + 4.4, y - high}}, true),
            Color(0xd5d8d0), 1.3);
    c.fill(oval({x + 1, y - high + 3}, 3, 3.4), tuft);
}

// One human on foot, also used for riders and crews, which fighter clips so that the legs vanish.
// The layers run from back to front: spear or load, legs, tunic, armour, head, headgear, then arms
// and weapons. The sign of step chooses the lifted leg and its size widens the stride.
void person(Canvas& c, double x, double y, double size, Troop t, Heading h, const Uniform& u, double step) {
    c.at(x, y, h.dx < 0 ? -size : size, size, 0, [&] {
        // These flags overlap: a diagonal heading away from the viewer is both back and turned,
        // but not side. Only side spreads the legs by the stride, while turned shifts the head and
        // the things held.
        bool back = h.dy < 0, side = h.dx != 0 && h.dy == 0, turned = h.dx != 0;
        bool armed = t != Troop::Porter && t != Troop::Worker && t != Troop::Merchant;
        // The size of step alone counts here, so 0.5 and -0.5 both give a stride of 4.
        double stride = 3 + std::abs(step) * 2;
        // what is behind the body
        if (t == Troop::Spear || t == Troop::Guard) spear(c, turned ? -8 : 10, 0, 50, u.plume);
        // Seen from the front or the side the load lies behind the body, so it comes first. Seen
        // from behind it must cover the tunic, and the Porter case below draws it then.
        if (t == Troop::Porter && !back) c.shape(box(-10, -27, 20, 15, 3), Color(0xb98a52), 1.8);
        for (int i : {-1, 1}) { // legs
            // A positive step lifts the leg with i = 1, a negative one the leg with i = -1, and at
            // 0 both stay on the ground. Callers make neighbours walk out of time by flipping the
            // sign.
            double px = side ? i * stride : i * 3.6, lift = step * i > 0 ? 2 : 0;
            // A wide ink stroke under a narrower coloured one leaves a rim of 1.3 on either side
            // (5.6 against 3). The same trick outlines limbs, poles and weapons throughout, so the
            // ink must come first and be the wider.
            c.stroke({{i * 2.4, -10}, {px, -1 - lift}}, 5.6, Ink, 0);
            c.stroke({{i * 2.4, -10}, {px, -1 - lift}}, 3, Color(0x5a4a3c), 0);
            c.stroke({{px - 1, -lift}, {px + 2.6, -lift}}, 4, Ink, 0);
        }
        Line tunic =
            curve({{-7, -24}, {-8, -15}, {-9, -6}, {0, -4.5}, {9, -6}, {8, -15}, {7, -24}, {0, -26}}, true);
        c.shape(tunic, u.coat, 2);
        if (armed) {
            // The armour is a plain box with four lines, and the clip gives it the shape of the
            // tunic. It paints over the inner half of the tunic's outline, which is why the
            // outline is stroked again afterwards.
            c.within(tunic, [&] {
                c.fill(box(-12, -26, 24, 13), u.metal.mixed(u.coat, 0.25));
                for (int k = 0; k < 4; ++k)
                    c.stroke({{-10, -23.0 + k * 3.6}, {10, -23.0 + k * 3.6}}, 1, Ink.faded(0.7), 0);
            });
            c.stroke(tunic, 2, Ink, 0);
        }
        c.stroke({{-8, -12.5}, {8, -12.5}}, 2, Ink, 0);
        // head
        double hx = turned ? 1.4 : 0;
        c.shape(oval({hx, -31}, 7, 7.4), back ? (armed ? u.metal.darker(0.2) : Color(0x2a2623)) : u.skin, 2);
        if (!back) {
            if (turned) {
                c.fill(oval({hx + 3.6, -30.6}, 1.1, 1.5), Ink);
                c.fill(oval({hx - 0.6, -30.6}, 1, 1.5), Ink);
            } else {
                c.fill(oval({-2.6, -30.6}, 1.1, 1.5), Ink);
                c.fill(oval({2.6, -30.6}, 1.1, 1.5), Ink);
            }
        }
        // The chain sorts all kinds into four: armed ones get a plumed helmet, Raider and Scout a
        // dark cap with a band, Merchant a red cap. What reaches the last branch is Porter and
        // Worker, with the wide hat. Since y grows downwards, the arc from 180 to 360 is the upper
        // half of the oval.
        if (armed && t != Troop::Raider && t != Troop::Scout) {
            c.shape(joined(oval({hx, -32.6}, 8.2, 8.6, 180, 360),
                           curve({{hx + 8.6, -31.5}, {hx, -33.5}, {hx - 8.6, -31.5}})),
                    u.metal, 2);
            c.hair(curve({{hx, -41}, {hx - 4, -46}, {hx - 9, -42}}), 5, Ink);
            c.hair(curve({{hx, -41}, {hx - 4, -45}, {hx - 8, -42}}), 3, u.plume);
        } else if (t == Troop::Raider || t == Troop::Scout) {
            c.shape(joined(oval({hx, -33}, 7.8, 7.6, 180, 360), {{hx + 7.8, -32}}), Color(0x2a2623), 1.8);
            c.stroke({{hx - 7.6, -33}, {hx + 7.6, -33}}, 2.8, u.plume, 0);
        } else if (t == Troop::Merchant)
            c.shape(curve({{hx - 9, -32}, {hx - 6, -41}, {hx + 6, -41}, {hx + 9, -32}}, true),
                    Color(0x8c2f27), 1.8);
        else c.shape(straight({{hx - 13, -33}, {hx, -43}, {hx + 13, -33}}, true), Color(0xd0ae68), 1.8);
        // arms and what they hold
        auto arm = [&](Point from, Point to) {
            c.stroke({from, to}, 5.4, Ink, 0);
            c.stroke({from, to}, 3, u.coat.lighter(0.1), 0);
            c.fill(oval(to, 2.2, 2.2), u.skin);
        };
        switch (t) {
        case Troop::Foot:
        case Troop::Guard:
        case Troop::Sabre:
        case Troop::Raider:
            arm({6, -21}, {12, -15});
            // Guard shares this case for the shield only, as his spear was already drawn behind
            // the body. Sabre is the reverse, with a blade and no shield, while Foot and Raider
            // have both.
            if (t != Troop::Guard) {
                c.stroke({{12, -14}, {19, -30}}, 3.6, Ink, 0);
                c.stroke({{12.6, -16}, {18.6, -29}}, 1.7, Color(0xe2e4dc), 0);
            }
            if (t != Troop::Sabre) {
                c.shape(back ? oval({-5, -16}, 6, 7) : oval({turned ? 4.0 : -6.0, -15}, 6.5, 7.5),
                        u.plume.mixed(u.coat, 0.3), 1.9);
                // Seen from behind, the boss gets a colour of zero opacity and so does not show on
                // the shield.
                c.fill(oval({turned ? 4.0 : -6.0, -15}, 1.8, 1.8), back ? Color(0, 0) : Gold);
            }
            break;
        case Troop::Bow:
        case Troop::Scout:
        case Troop::HorseBow:
            arm({6, -21}, {13, -19});
            c.stroke(oval({9, -19}, 7, 13, -78, 78), 2.6, Ink, 0);
            c.stroke({{10.5, -32}, {10.5, -6}}, 1, Ink, 0);
            c.shape(box(-11, -25, 5, 13, 1), Color(0x7a5638), 1.5);
            break;
        case Troop::Crossbow:
            arm({6, -21}, {12, -17});
            c.stroke({{6, -18}, {21, -18}}, 3.2, Ink, 0);
            c.stroke(oval({14, -18}, 5, 10, -85, 85), 2.4, Ink, 0);
            break;
        case Troop::Worker:
            arm({6, -21}, {11, -17});
            c.stroke({{8, -4}, {13, -32}}, 2.4, Ink, 0);
            c.shape(box(8, -36, 12, 5, 1), Color(0x8b918d), 1.5);
            break;
        case Troop::Porter:
            if (back) {
                c.shape(box(-9, -27, 18, 16, 3), Color(0xb98a52), 1.8);
                c.stroke({{-9, -19}, {9, -19}}, 1.6, Ink, 0);
            }
            arm({6, -21}, {9, -14});
            break;
        // The arm ends where the shaft stands, at x = -8 when turned and at x = 10 otherwise, so
        // the hand closes on the spear drawn at the start.
        case Troop::Spear: arm({turned ? -5.0 : 6.0, -21}, {turned ? -8.0 : 10.0, -15}); break;
        default: arm({6, -21}, {10, -15});
        }
    });
}

/// Four legs and a neck; from the side, from the front or from behind.
static void beast(Canvas& c, double x, double y, double size, Heading h, Color coat, double step, bool mane,
                  double humps) {
    // Only a diagonal heading tilts the beast: dy = 1 gives 9, dy = -1 gives -9, and a purely
    // sideways one stays level. The armour cover in fighter repeats this figure and must tilt
    // alike.
    double slope = h.dx && h.dy ? h.dy * 9.0 : 0;
    c.at(x, y, h.dx < 0 ? -size : size, size, 0, [&] {
        if (!h.dx) { // along the line of sight
            bool back = h.dy < 0;
            for (int i : {-1, 1}) {
                c.stroke({{i * 5.0, -14}, {i * 5.4, i * step > 0 ? -3.0 : 0.0}}, 5.6, Ink, 0);
                c.stroke({{i * 5.0, -14}, {i * 5.4, i * step > 0 ? -3.0 : 0.0}}, 3, coat, 0);
            }
            c.shape(oval({0, -19}, 9.4, 11), coat, 2.2);
            if (back) {
                c.hair(curve({{0, -24}, {3, -12}, {0, -2}}), 7, Ink);
                c.shape(oval({0, -33}, 5, 7), coat.darker(0.15), 2);
            } else {
                c.shape(curve({{-5, -32}, {-4.6, -20}, {0, -12}, {4.6, -20}, {5, -32}, {0, -37}}, true),
                        coat.lighter(0.08), 2.2);
                for (int i : {-1, 1}) {
                    c.fill(oval({i * 2.8, -27}, 1.2, 1.6), Ink);
                    c.shape(straight({{i * 2.0, -35}, {i * 4.4, -41}, {i * 5.4, -34}}, true), coat, 1.5);
                }
            }
            return;
        }
        // The origin moves up to the middle of the body so that the tilt turns around it. The leg
        // ends at y = 17 in here, which is ground level again when there is no tilt.
        c.at(0, -17, 1, 1, slope, [&] {
            // Each row holds the x of a leg's top and how far its foot swings. Outer and inner
            // legs swing against each other: at step 0.5 the outer feet move by -3 and the inner
            // ones by 3.
            double legs[4][2] = {{-15, -6 * step}, {-11, 6 * step}, {11, 6 * step}, {15, -6 * step}};
            for (int i = 0; i < 4; ++i) {
                Line leg = curve({{legs[i][0], 4},
                                  {legs[i][0] + legs[i][1] * 0.6 - 1, 10},
                                  {legs[i][0] + legs[i][1], 17}});
                c.stroke(leg, 5.4, Ink, 0);
                // Legs 0 and 2 are darker and read as those on the far side. The body is drawn
                // later and hides the tops of all four.
                c.stroke(leg, 2.8, i % 2 ? coat : coat.darker(0.25), 0);
            }
            c.hair(curve({{-19, -4}, {-27, 0}, {-26, 12}}), 7, Ink);
            Line body = curve({{-20, -5},
                               {-10, -9},
                               {6, -8},
                               {16, -12},
                               {23, -24},
                               {29, -27},
                               {36, -20},
                               {33, -16},
                               {27, -17},
                               {22, -2},
                               {12, 7},
                               {-8, 7},
                               {-19, 4}},
                              true);
            if (humps > 0)
                body = curve({{-20, -5},
                              {-12, -18},
                              {-5, -9},
                              {3, -19},
                              {11, -8},
                              {19, -8},
                              {23, -26},
                              {30, -31},
                              {37, -27},
                              {34, -23},
                              {28, -23},
                              {25, -2},
                              {12, 7},
                              {-8, 7},
                              {-19, 4}},
                             true);
            c.shape(body, coat, 2.2);
            if (mane) {
                c.hair(curve({{26, -28}, {17, -22}, {13, -10}}), 7, Ink);
                c.shape(straight({{25, -26}, {26, -33}, {30, -27}}, true), coat, 1.5);
            }
            c.fill(oval({humps > 0 ? 31.0 : 29.5, humps > 0 ? -28.0 : -23.0}, 1.2, 1.3), Ink);
        });
    });
}

void horse(Canvas& c, double x, double y, double s, Heading h, Color coat, double step) {
    beast(c, x, y, s, h, coat, step, true, 0);
}
void camel(Canvas& c, double x, double y, double s, Heading h) {
    beast(c, x, y, s, h, Color(0xc29a62), 0.3, false, 1);
}

static void wheel(Canvas& c, double x, double y, double r) {
    c.shape(oval({x, y}, r, r), Color(0xa9825a), 2.4);
    // Each line runs through the hub from rim to rim, so four lines at steps of 45 degrees make
    // eight spokes.
    for (int i = 0; i < 4; ++i) {
        double a = i * M_PI / 4;
        c.stroke({{x - std::cos(a) * r, y - std::sin(a) * r}, {x + std::cos(a) * r, y + std::sin(a) * r}},
                 1.5, Ink, 0);
    }
    c.fill(oval({x, y}, 2.4, 2.4), Ink);
}

// Turns a kind of troop into its full picture: mount or engine first, then the people belonging to
// it. Kinds without either fall through to person. The step given here reaches only those walkers
// and the horses of mounted troops; the others have fixed poses.
void fighter(Canvas& c, double x, double y, double s, Troop t, Heading h, const Uniform& u, double step) {
    double d = h.dx;
    // Puts a person on a mount and cuts off the lower legs. The feet stand at y - (lift - 9) * s
    // and the clip ends at y - (lift - 5) * s, so the lowest 4 units vanish whatever the lift.
    // With lift 24 that means feet at 15 and the cut at 19 above the ground. A negative forward
    // moves the rider towards the tail.
    auto rider = [&](Troop kind, double lift, double forward) {
        c.within(box(x - 60 * s, y - 120 * s, 120 * s, (120 - lift + 5) * s),
                 [&] { person(c, x + forward * d * s, y - (lift - 9) * s, s, kind, h, u); });
    };
    static const std::uint32_t coats[] = {0x6b4630, 0x8f6642, 0x3f352e, 0xb9a88a, 0x7a4a34};
    // The colour comes from the position, so the same picture always has the same horses: x = 10,
    // y = 20 gives 170, and 170 % 5 = 0 picks the first. A horse drawn elsewhere may change its
    // coat.
    Color coat(coats[std::abs(int(x * 3 + y * 7)) % 5]);
    switch (t) {
    case Troop::Horse:
    case Troop::HorseBow:
    case Troop::Armoured:
    case Troop::Sabre:
    case Troop::Camel: {
        // A camel has its own fixed stance. A horse takes a pale coat when the uniform is nearly
        // white, and a step of 0 is replaced by 0.5 so that it does not stand with straight legs.
        if (t == Troop::Camel) camel(c, x, y, s, h);
        else
            horse(c, x, y, s, h, u.coat.r > 0.85 && u.coat.b > 0.75 ? Color(0xeee8da) : coat,
                  step ? step : 0.5);
        // Lays the cover over the side view of the horse, with the same origin 17 above the ground
        // and the same tilt as in beast. Here d itself is the horizontal scale, so the heading
        // must be -1 or 1 for the cover to fit the horse.
        if (t == Troop::Armoured && h.dx)
            c.at(x, y - 17 * s, d * s, s, h.dy * 9.0, [&] {
                Line cover = curve(
                    {{-19, -5}, {-8, -8}, {8, -8}, {20, -10}, {22, 0}, {14, 11}, {-10, 11}, {-20, 6}}, true);
                c.shape(cover, u.metal, 2);
                c.within(cover, [&] {
                    for (int k = 0; k < 6; ++k)
                        c.stroke({{-24, -8.0 + k * 4}, {26, -8.0 + k * 4}}, 1.1, Ink, 0);
                });
            });
        // Drawn outside any scaled block, so the place, radii and outline width each carry s
        // themselves.
        if (t == Troop::Armoured && !h.dx) c.shape(oval({x, y - 17 * s}, 9 * s, 8 * s), u.metal, 2 * s);
        // Translates the mounted kind into the weapon of its rider: a bow for HorseBow and Camel,
        // a sabre for Sabre, and a spear for Horse and Armoured.
        rider(t == Troop::HorseBow || t == Troop::Camel ? Troop::HorseBow
              : t == Troop::Armoured                    ? Troop::Spear
              : t == Troop::Sabre                       ? Troop::Sabre
                                                        : Troop::Spear,
              24, -2);
        return;
    }
    case Troop::Elephant:
        c.at(x, y, h.dx < 0 ? -s : s, s, 0, [&] {
            Color grey(0x8d9093);
            if (h.dx) {
                for (double px : {-18.0, -8.0, 10.0, 19.0})
                    c.shape(box(px - 5, -16, 10, 16, 3), px > 0 ? grey : grey.darker(0.15), 2.2);
                c.shape(curve({{-25, -22}, {-16, -39}, {6, -41}, {24, -34}, {25, -16}, {0, -10}, {-22, -12}},
                              true),
                        grey, 2.4);
                c.shape(curve({{20, -40},
                               {34, -42},
                               {40, -32},
                               {40, -14},
                               {44, -4},
                               {39, -2},
                               {34, -12},
                               {31, -20},
                               {22, -24}},
                              true),
                        grey.lighter(0.08), 2.4);
                c.shape(curve({{18, -40}, {28, -36}, {26, -22}, {16, -24}}, true), grey.darker(0.15), 2.2);
                c.shape(curve({{34, -20}, {44, -16}, {49, -22}, {42, -14}, {34, -16}}, true), Color(0xf3ecd8),
                        1.6);
                c.fill(oval({33, -32}, 1.4, 1.6), Ink);
            } else {
                for (double px : {-9.0, 9.0}) c.shape(box(px - 5, -14, 10, 14, 3), grey.darker(0.1), 2.2);
                c.shape(oval({0, -26}, 18, 16), grey, 2.4);
                if (h.dy > 0) {
                    for (int i : {-1, 1}) {
                        c.shape(oval({i * 14.0, -32}, 9, 10), grey.darker(0.12), 2.2);
                        c.fill(oval({i * 4.6, -33}, 1.4, 1.6), Ink);
                    }
                    c.shape(curve({{-7, -38}, {7, -38}, {5, -22}, {4, -6}, {-4, -6}, {-5, -22}}, true),
                            grey.lighter(0.08), 2.2);
                } else c.stroke(curve({{0, -28}, {3, -18}, {1, -10}}), 3, Ink);
            }
            c.shape(box(-13, -54, 26, 15, 2), Color(0xa8553f), 2.2);
            c.stroke({{-13, -47}, {13, -47}}, 2, Gold, 0);
        });
        // Lift 54 matches the top edge of the box on the back. The clip ends 49 above the ground,
        // inside that box, which reaches from 54 down to 39.
        rider(Troop::Bow, 54, 0);
        return;
    case Troop::Chariot:
        if (h.dx) {
            horse(c, x + d * 20 * s, y, s * 0.9, h, coat, 0.6);
            c.at(x, y, d * s, s, 0, [&] {
                c.stroke({{-14, -12}, {18, -16}}, 3, Ink, 0);
                c.shape(box(-32, -24, 22, 14, 3), u.coat, 2.2);
            });
            c.at(x - d * 20 * s, y - 9 * s, s, [&] { wheel(c, 0, 0, 10); });
            // The clip ends 22 above the ground while the man stands at 12, so his lowest 10
            // units, the whole legs, are missing. The cut falls just below the upper edge of the
            // car at 24.
            c.within(box(x - 90 * s, y - 100 * s, 180 * s, 78 * s),
                     [&] { person(c, x - d * 21 * s, y - 12 * s, s, Troop::Spear, h, u); });
        } else {
            // A team heading up the picture is farther away and is drawn before the car and its
            // driver; one heading down is nearer and is drawn last. The car body follows the
            // driver because it must cover the cut edge of his clip.
            if (h.dy < 0) horse(c, x, y - 14 * s, s * 0.9, h, coat);
            for (int i : {-1, 1})
                c.shape(oval({x + i * 15 * s, y - 10 * s}, 3 * s, 11 * s), Color(0xa9825a), 2 * s);
            c.within(box(x - 90 * s, y - 100 * s, 180 * s, 82 * s),
                     [&] { person(c, x, y - 11 * s, s, Troop::Spear, h, u); });
            c.shape(box(x - 12 * s, y - 24 * s, 24 * s, 15 * s, 3 * s), u.coat, 2.2 * s);
            if (h.dy > 0) horse(c, x, y + 8 * s, s * 0.9, h, coat);
        }
        return;
    case Troop::Tower:
    case Troop::Ladder:
    case Troop::Wagon:
        c.at(x, y, h.dx < 0 ? -s : s, s, 0, [&] {
            for (double px : {-17.0, 17.0}) c.at(px, -7, 1, [&] { wheel(c, 0, 0, 8); });
            if (t == Troop::Wagon) {
                c.shape(box(-26, -20, 52, 8, 1), Color(0xa9825a), 2.2);
                for (int i = -1; i <= 1; ++i)
                    c.shape(curve({{i * 15.0 - 8, -20},
                                   {i * 15.0 - 9, -30},
                                   {i * 15.0, -36},
                                   {i * 15.0 + 9, -30},
                                   {i * 15.0 + 8, -20}},
                                  true),
                            Color(0xd9c08a), 2);
                // Leaves only the drawing block, not fighter, so the man walking beside the wagon
                // is still drawn below. The same holds for the ladder.
                return;
            }
            if (t == Troop::Ladder) {
                c.shape(box(-26, -20, 52, 9, 1), Color(0xa9825a), 2.2);
                // This d is the offset between the two rails and hides the outer d, which holds
                // the heading.
                for (double d : {0.0, 9.0}) {
                    c.stroke({{-22 + d, -18}, {26 + d, -70}}, 4.4, Ink, 0);
                    c.stroke({{-22 + d, -18}, {26 + d, -70}}, 2, Color(0xc29a62), 0);
                }
                // Rungs climb with the rails, which rise 52 over a width of 48: 7.6 up for each 7
                // across is nearly the same slope. Each rung is 9 long, the distance between the
                // rails, so a change to one needs the others changed too.
                for (int i = 1; i < 7; ++i)
                    c.stroke({{-22 + i * 7.0, -18 - i * 7.6}, {-13 + i * 7.0, -18 - i * 7.6}}, 2, Ink, 0);
                return;
            }
            c.shape(straight({{-21, -14}, {-16, -66}, {16, -66}, {21, -14}}, true), Color(0xa9825a), 2.4);
            for (int i = 1; i < 4; ++i)
                c.stroke({{-20 + i * 1.2, -14 - i * 13.0}, {20 - i * 1.2, -14 - i * 13.0}}, 2, Ink, 0);
            c.shape(box(-19, -76, 38, 12, 1), Color(0x8f6642), 2.4);
            c.shape(box(-6, -48, 12, 17), Ink, 1);
        });
        // The archer stands 66 above the ground, and the clip ends at 74, inside the parapet that
        // spans 64 to 76. His legs therefore seem to be behind it.
        if (t == Troop::Tower)
            c.within(box(x - 60 * s, y - 140 * s, 120 * s, 66 * s),
                     [&] { person(c, x, y - 66 * s, s * 0.85, Troop::Bow, h, u); });
        // The escort walks 34 behind a sideways or diagonal heading, and 32 to the left when there
        // is no horizontal part. He stands 2 lower and is drawn last, so he counts as nearer than
        // the engine.
        person(c, x - (d ? d * 34 : 32) * s, y + 2 * s, s * 0.92, Troop::Foot, h, u);
        return;
    case Troop::Ram:
    case Troop::Thrower:
        c.at(x, y, h.dx < 0 ? -s : s, s, 0, [&] {
            for (double px : {-17.0, 17.0}) c.at(px, -7, 1, [&] { wheel(c, 0, 0, 8); });
            if (t == Troop::Ram) {
                c.stroke({{-26, -20}, {36, -20}}, 8.5, Ink, 0);
                c.stroke({{-26, -20}, {34, -20}}, 5, Color(0x8f6642), 0);
                c.shape(oval({36, -20}, 6, 6), u.metal, 2);
                // The roof comes after the beam and hides its middle, so only the two ends stick
                // out.
                c.shape(straight({{-26, -14}, {-18, -40}, {18, -40}, {26, -14}}, true), Color(0x9a7a52), 2.4);
                for (int i = -2; i <= 2; ++i) c.stroke({{i * 8.0, -39}, {i * 10.0, -15}}, 1.5, Ink, 0);
            } else {
                c.stroke({{-25, -14}, {25, -14}}, 6, Ink, 0);
                c.stroke({{-25, -14}, {25, -14}}, 3, Color(0xa9825a), 0);
                for (int i : {-1, 1}) {
                    c.stroke({{i * 14.0, -12}, {0, -42}}, 5.4, Ink, 0);
                    c.stroke({{i * 14.0, -12}, {0, -42}}, 2.8, Color(0xa9825a), 0);
                }
                c.stroke({{-30, -24}, {30, -60}}, 5, Ink, 0);
                c.stroke({{-30, -24}, {30, -60}}, 2.6, Color(0xc29a62), 0);
                c.shape(oval({-30, -24}, 7, 6), Color(0x8b918d), 2);
                c.shape(box(20, -56, 12, 12, 2), Color(0x7a5638), 2);
            }
        });
        person(c, x - (d ? d * 34 : 32) * s, y + 2 * s, s * 0.92, Troop::Foot, h, u);
        return;
    default: person(c, x, y, s, t, h, u, step);
    }
}

// Decides in troop how far a group is thinned out, how widely it is spaced and how big its shadows
// are. A new engine or big beast needs an entry here as well as a case in fighter.
bool isLarge(Troop t) {
    return t == Troop::Elephant || t == Troop::Chariot || t == Troop::Ram || t == Troop::Thrower ||
           t == Troop::Tower || t == Troop::Ladder || t == Troop::Wagon;
}
// Must agree with the kinds that fighter seats on a horse or camel, since troop takes spacing and
// shadow size from it.
bool isMounted(Troop t) {
    return t == Troop::Horse || t == Troop::HorseBow || t == Troop::Armoured || t == Troop::Sabre ||
           t == Troop::Camel;
}

// Draws a group centred near (x, y). It thins the count by size, places a wedge along the heading,
// sorts by depth, then draws all shadows and after them all figures.
void troop(Canvas& c, double x, double y, double s, Troop kind, Heading h, int count, const Uniform& u,
           double step) {
    bool large = isLarge(kind), mounted = isMounted(kind);
    // Big figures stand for several: a count of 9 becomes 4 engines or 7 riders. Even a count of 0
    // leaves one engine or two riders, while foot soldiers keep the count as given and may be
    // none.
    if (large) count = std::max(1, count / 3 + 1);
    else if (mounted) count = std::max(2, count * 2 / 3 + 1);
    double wide = (large ? 40 : mounted ? 27 : 18) * s, deep = (large ? 20 : 12) * s;
    std::vector<Point> places;
    for (int i = 0; i < count; ++i) { // a leader in front, the others behind him in rows that widen
        // The rows hold one, up to two, and then all the rest. With 6 figures, indices 3 to 5 form
        // the last row, of is 3 and at runs from 0 to 2. With 2 figures the middle row has of = 1,
        // so its only man stands centred.
        int row = i == 0  ? 0
                  : i < 3 ? 1
                          : 2,
            of = row == 0   ? 1
                 : row == 1 ? std::min(2, count - 1)
                            : count - 3,
            at = row == 0   ? 0
                 : row == 1 ? i - 1
                            : i - 3;
        // Centres each row on its axis: three men get -1, 0 and 1, two get -0.5 and 0.5. The
        // leader has back = -1, which the minus signs below turn into one step ahead of the
        // centre.
        double across = at - (of - 1) / 2.0, back = (row - 1) * 1.0;
        // A sideways heading puts the rows along x and the men of a row along y; an upright one
        // does the reverse. On a diagonal a row runs across the march: for dx = dy = 1 each man to
        // the right also stands higher, by 0.6 of deep.
        Point p = h.dx && !h.dy ? Point{x - h.dx * back * wide, y + across * deep * 1.25}
                  : !h.dx       ? Point{x + across * wide, y - h.dy * back * deep * 1.3}
                                : Point{x - h.dx * back * wide * 0.75 + across * wide * 0.62,
                                  y - h.dy * back * deep * 0.8 + across * h.dx * h.dy * -deep * 0.6};
        places.push_back(p);
    }
    // Lower on the picture means nearer, so sorting by y lets near figures cover far ones. From
    // here on the index is the drawing order and no longer the rank.
    std::sort(places.begin(), places.end(), [](Point a, Point b) { return a.y < b.y; });
    // All shadows are laid in a loop of their own, otherwise the shadow of a later figure would
    // fall on one already drawn.
    for (Point p : places) shadow(c, p.x, p.y, (large ? 36 : mounted ? 25 : 14) * s, 6 * s);
    // Neighbours in drawing order get opposite steps, so they do not march with the same leg.
    for (size_t i = 0; i < places.size(); ++i)
        fighter(c, places[i].x, places[i].y, s, kind, h, u, i % 2 ? step : -step);
}

// One row per role, read only by actor. A letter that no switch there knows draws nothing, which
// is how '-' gives an empty hand.
struct Costume {
    std::string_view who;
    std::uint32_t robe, trim;
    char hat;
    bool woman;
    // s sword, l spear, h long-handled tool, t staff, p pole with two baskets, b bow, w upright
    // tablet, g box with a gold band, i three thin sticks, c board across the chest.
    char hand;
};
// hats: c crown, m minister's cap, h helmet, k kerchief, s straw, b bun, f fur, t turban, o bald, e bead
// crown, - topknot
static constexpr Costume costumes[] = {
    {"ruler", 0x8c2f27, 0xcf9f3c, 'c', false, '-'},     {"emperor", 0x35302d, 0xa8322a, 'e', false, '-'},
    {"minister", 0x36404f, 0xcfb26a, 'm', false, '-'},  {"official", 0x4f8072, 0xe9dcb8, 'm', false, 'w'},
    {"general", 0x7a5638, 0x8b918d, 'h', false, 's'},   {"soldier", 0x7a4a3a, 0x8b918d, 'h', false, 'l'},
    {"scholar", 0xe9e2d0, 0x51666b, 'k', false, 'w'},   {"peasant", 0xa98a5a, 0x5d3d25, 's', false, 'h'},
    {"woman", 0xd49a90, 0x8f3f45, 'b', true, '-'},      {"bride", 0xa8322a, 0xcf9f3c, 'b', true, '-'},
    {"queen", 0x7c2a2a, 0xcf9f3c, 'c', true, '-'},      {"nomad", 0x9c7a52, 0xe6dcc4, 'f', false, 'b'},
    {"envoy", 0x66486e, 0xd2b277, 't', false, 'g'},     {"monk", 0xbd8c42, 0x7c2a2a, 'o', false, 't'},
    {"merchant", 0x4d6b3f, 0xcfb26a, 't', false, 'g'},  {"prisoner", 0xcfc6b0, 0x5c5245, '-', false, 'c'},
    {"child", 0x4f8072, 0xe9dcb8, '-', false, '-'},     {"bandit", 0x5a4632, 0xa8322a, '-', false, 's'},
    {"elder", 0x7a5638, 0xe6dcc4, 'k', false, 't'},     {"priest", 0x36404f, 0xcfb26a, 'm', false, 'i'},
    {"foreigner", 0x3f617f, 0xdccfa8, 'o', false, 'g'}, {"sailor", 0x3f617f, 0xe6dcc4, 's', false, '-'},
    {"sick", 0xcfc6b0, 0x8a8379, '-', false, 't'},      {"worker", 0x7a6a52, 0x4f4436, 's', false, 'h'},
    {"carpenter", 0x4f6b72, 0xe6dcc4, '-', false, 'h'}, {"porter", 0xb09468, 0x5d3d25, 's', false, 'p'},
    {"archer", 0x4d6b3f, 0x8b918d, 'h', false, 'b'},    {"spy", 0x35302d, 0x8c2f27, '-', false, 's'},
    {"physician", 0x5f7f6a, 0xe6dcc4, 'k', false, 'g'}, {"eunuch", 0x36404f, 0xa9863f, 'm', false, 'w'},
    {"craftsman", 0x8a6a46, 0x3a2c22, '-', false, 'h'}, {"drummer", 0xd9b48a, 0x8c2f27, '-', false, 't'},
    {"heroine", 0x8f3f45, 0xa9aca4, 'h', true, 's'},    {"huntress", 0x4f6b72, 0xb3a98a, 'h', true, 'b'},
    {"lady", 0x4f8072, 0xe9dcb8, 'b', true, 'w'},       {"poetess", 0x66486e, 0xd2b277, 'b', true, 'g'},
    {"mourner", 0xf0ece0, 0xc9c2b0, 'k', false, '-'}};

// Draws one costumed person with the feet at (x, y), facing right unless left is set. The skirt of
// the robe stays on the ground, and everything above the waist sits in a nested block that leans
// for Bow and sinks for Kneel.
void actor(Canvas& c, double x, double y, double size, std::string_view who, Pose pose, bool left) {
    const Costume* k = nullptr;
    // The search does not stop at a match, so if two rows had the same name the later one would
    // win.
    for (const Costume& entry : costumes)
        if (entry.who == who) k = &entry;
    // An unknown role raises no error but is dressed as the first row of the table, so that row's
    // place matters.
    if (!k) k = &costumes[0];
    Color robe(k->robe), trim(k->trim),
        skin = k->woman ? Color(0xf3dcc0) : Color(0xe6bf95),
        hair = who == "elder" || who == "sick" ? Color(0xd9d2c4) : Color(0x2a2623);
    c.soft({x, y + 1}, 26 * size, 7 * size, Color(0x2b2620, 0.35));
    // A child is the same figure shrunk to 0.72. The shadow above was laid before this and keeps
    // its full width.
    double small = who == "child" ? 0.72 : 1;
    c.at(x, y, (left ? -size : size) * small, size * small, 0, [&] {
        double lean = pose == Pose::Bow ? 26 : 0, drop = pose == Pose::Kneel ? 20 : 0;
        // the robe falls to the feet; what stands above the waist leans and sinks
        if (pose == Pose::Kneel)
            c.shape(curve({{-20, 0}, {-17, -16}, {-4, -26}, {10, -24}, {19, -10}, {25, 0}, {2, 3}}, true),
                    robe, 2.6);
        else {
            c.shape(curve({{-9, -44}, {-13, -24}, {-17, -2}, {0, 1}, {17, -2}, {12, -24}, {8, -44}}), robe,
                    2.6);
            c.stroke(curve({{-3, -40}, {-6, -20}, {-7, -1}}), 1.8, robe.darker(0.5));
            c.stroke(curve({{4, -40}, {6, -20}, {8, -1}}), 1.8, robe.darker(0.5));
        }
        // From here the origin is the waist, 42 above the ground when standing and 22 when
        // kneeling. Ground level is thus y = 42 - drop in this block, and poles that should touch
        // the ground start near that value.
        c.at(0, -42 + drop, 1, 1, lean, [&] {
            Line chest = curve({{-10, 3}, {-13, -18}, {-6, -25}, {6, -25}, {13, -18}, {10, 3}}, true);
            // The helmet letter also stands for armour: the chest takes the trim colour and gets
            // bands clipped to it, while the robe colour remains on the sleeves. Other roles get a
            // crossed collar in the trim colour.
            c.shape(chest, k->hat == 'h' ? trim : robe, 2.6);
            if (k->hat == 'h')
                c.within(chest, [&] {
                    for (int i = 0; i < 7; ++i)
                        c.stroke({{-14, -22.0 + i * 4}, {14, -22.0 + i * 4}}, 1.2, Ink, 0);
                });
            else {
                c.stroke(curve({{5, -25}, {1, -12}, {-8, -1}}), 4.4, trim, 0);
                c.stroke(curve({{-5, -25}, {-2, -18}}), 4, trim, 0);
            }
            c.stroke({{-10, 1}, {10, 1}}, 4, trim.darker(0.25), 0);
            // head
            c.shape(oval({1, -35}, 9.4, 10.4), skin, 2.4);
            c.fill(oval({5.4, -35}, 1.2, 1.7), Ink);
            c.fill(oval({-0.6, -35}, 1.2, 1.7), Ink);
            c.stroke(curve({{3.2, -39}, {5.6, -39.6}, {7.8, -38.6}}), 1.3);
            c.stroke(curve({{-3, -38.6}, {-0.8, -39.6}, {1.4, -39}}), 1.3);
            c.stroke({{1.6, -29.6}, {4.4, -29.8}}, 1.5, Color(0x8c2f27), 0);
            bool beard = !k->woman && who != "child" && who != "monk";
            if (beard) {
                c.hair(
                    curve({{2.6, -27}, {3, -20}, {1.6, who == "elder" || who == "emperor" ? -10.0 : -16.0}}),
                    6, hair);
                c.hair(curve({{2, -30.6}, {-2, -30}, {-3.4, -26.4}}), 1.9, hair);
                c.hair(curve({{4, -30.6}, {7, -30}, {8.2, -26.6}}), 1.9, hair);
            }
            // Hair goes on before the hats so that they can cover it. The letter o skips it here
            // and has no case below, so that head stays bare.
            if (k->hat != 'o')
                c.shape(joined(curve({{10.4, -36}, {9, -45}, {1, -47}, {-8, -44}, {-9.6, -34}, {-8.4, -29}}),
                               curve({{-6.8, -33}, {-5, -40}, {2, -42}, {8.6, -40}})),
                        hair, 2);
            switch (k->hat) {
            case 'c':
                c.shape(oval({1, -49}, 5, 5), hair, 2);
                c.shape(straight({{-7, -44}, {-9, -54}, {-3, -50}, {1, -58}, {5, -50}, {11, -54}, {9, -44}},
                                 true),
                        Color(0xd9ad52), 2);
                break;
            case 'e':
                c.shape(box(-7, -54, 16, 11, 2), Color(0x35302d), 2);
                c.shape(straight({{-17, -54}, {-13, -59}, {15, -59}, {19, -54}}, true), Color(0x35302d), 2);
                // Two strings of four beads hang from the ends of the board at x = -15 and 17,
                // from y = -51 down to -39, in alternating colours.
                for (int i = 0; i < 4; ++i)
                    for (double px : {-15.0, 17.0})
                        c.fill(oval({px, -51 + i * 4.0}, 1.5, 1.6), i % 2 ? Seal : Color(0xf0e6cf));
                break;
            case 'm':
                c.shape(straight({{-8, -43}, {-6, -58}, {9, -60}, {11, -43}}, true), Color(0x35302d), 2);
                c.stroke({{-13, -48}, {15, -50}}, 2.6, Gold, 0);
                break;
            case 'h':
                c.shape(joined(oval({1, -38}, 11.4, 11.6, 180, 360),
                               curve({{12.4, -37}, {1, -40}, {-10.4, -37}})),
                        trim, 2.4);
                c.hair(curve({{1, -49}, {-4, -58}, {-13, -52}}), 8, Ink);
                c.hair(curve({{1, -49}, {-4, -57}, {-12, -52}}), 5.4, Seal);
                // Among the helmeted, women alone get a long strand of hair, drawn last so that it
                // hangs over the armour.
                if (k->woman) c.hair(curve({{-8, -33}, {-14, -22}, {-10, -6}}), 6.4, hair);
                break;
            case 'k':
                c.shape(curve({{-9, -41}, {-9, -52}, {0, -57}, {8, -54}, {11.6, -41}, {1, -43}}, true), trim,
                        2);
                break;
            case 's':
                c.shape(straight({{-19, -42}, {1, -57}, {21, -42}}, true), Color(0xd0ae68), 2);
                c.stroke({{1, -56}, {-8, -43}}, 1.2, Ink, 0);
                c.stroke({{1, -56}, {10, -43}}, 1.2, Ink, 0);
                break;
            case 'b':
                c.shape(oval({1, -51}, 6.6, 6.4), hair, 2);
                c.stroke({{-8, -47}, {11, -50}}, 2.2, Gold, 0);
                c.fill(oval({9, -44}, 2.6, 2.6), Seal);
                c.hair(curve({{-8, -38}, {-10, -26}, {-8, -14}}), 4.6, hair);
                break;
            case 'f':
                c.shape(curve({{-7, -43}, {-4, -52}, {1, -56}, {6, -52}, {9, -43}}, true), Color(0xa8322a),
                        2);
                c.shape(box(-11, -46, 24, 7, 3), Color(0x8a6a48), 2);
                break;
            case 't':
                c.shape(oval({1, -46}, 12, 7.6), trim, 2);
                c.stroke(curve({{-9, -46}, {1, -42}, {11, -48}}), 1.4);
                c.stroke(curve({{-7, -50}, {1, -46}, {9, -52}}), 1.4);
                break;
            case '-':
                c.shape(oval({1, -50}, 4.6, 4.6), hair, 2);
                c.stroke({{-3, -46}, {5, -46}}, 2.6, trim, 0);
                break;
            }
            // arms and hands
            auto sleeve = [&](Point from, Point to) {
                // The middle point is pushed off the straight line by (1, 2) to suggest an elbow:
                // from (7, -19) to (13, -6) the arm bends at (11, -10.5). The hand sits a tenth of
                // the arm's length beyond its end.
                c.stroke({from, from + (to - from) * 0.5 + Point{1, 2}, to}, 11, Ink, 0);
                c.stroke({from, from + (to - from) * 0.5 + Point{1, 2}, to}, 7,
                         k->hat == 'h' ? robe : robe.lighter(0.08), 0);
                c.shape(oval(to + (to - from) * 0.1, 3.2, 3.2), skin, 1.6);
            };
            // The pose moves the hand, and most held things are placed relative to it, so they
            // follow. Poses not named here rest the hand at the hip.
            Point hand = pose == Pose::Raise                        ? Point{19, -38}
                         : pose == Pose::Point                      ? Point{24, -18}
                         : pose == Pose::Bow || pose == Pose::Kneel ? Point{17, -13}
                                                                    : Point{13, -6};
            // Things drawn here lie behind the sleeve, so the hand closes over them. The second
            // switch on the same letter holds what must lie in front, and each letter belongs to
            // just one of the two.
            switch (k->hand) {
            case 's':
                c.stroke({hand + Point{-3, 5}, hand + Point{9, -26}}, 5, Ink, 0);
                c.stroke({hand + Point{0, -2}, hand + Point{8.6, -24}}, 2.6, Color(0xe2e4dc), 0);
                break;
            // The foot is at ground level for either pose: 42 standing, 22 kneeling. The length
            // stays 100, so the spear rises higher above someone who kneels.
            case 'l': spear(c, hand.x + 1, 42 - drop, 100, Seal); break;
            case 'h':
                c.stroke({{hand.x + 2, 40 - drop}, {hand.x + 6, -44}}, 3, Ink, 0);
                c.shape(box(hand.x + 2, -48, 15, 5, 1), Color(0x8b918d), 1.8);
                break;
            case 't':
                c.stroke({{hand.x + 3, 42 - drop}, {hand.x + 1, -36}}, 3.6, Ink, 0);
                c.stroke({{hand.x + 3, 41 - drop}, {hand.x + 1, -35}}, 1.6, Color(0xa9825a), 0);
                break;
            // The pole is fixed across the shoulders from -46 to 46 and does not follow the hand.
            case 'p': // two baskets on a pole
                c.stroke(curve({{-46, -20}, {0, -27}, {46, -20}}), 5, Ink, 0);
                c.stroke(curve({{-46, -20}, {0, -27}, {46, -20}}), 2.4, Color(0xc29a62), 0);
                for (double px : {-44.0, 44.0}) {
                    c.stroke({{px, -20}, {px - 7, 8}}, 1.4, Ink, 0);
                    c.stroke({{px, -20}, {px + 7, 8}}, 1.4, Ink, 0);
                    c.shape(curve({{px - 13, 6}, {px + 13, 6}, {px + 9, 24}, {px - 9, 24}}, true),
                            Color(0xb98a52), 2.2);
                }
                break;
            case 'b': c.stroke(oval(hand + Point{-2, 0}, 9, 21, -80, 80), 3, Ink, 0); break;
            }
            // Only the prisoner's row has both letters, so he alone lacks this arm; the board
            // drawn below lies across his chest instead.
            if (k->hat != '-' || k->hand != 'c') sleeve({7, -19}, hand);
            // The second arm appears only in these poses: raised on the other side, or brought to
            // within (-3, 2) of the first hand for Bow and Kneel. In the rest only one arm is
            // drawn.
            if (pose == Pose::Raise) sleeve({-8, -19}, {-17, -36});
            else if (pose == Pose::Bow || pose == Pose::Kneel) sleeve({-6, -18}, hand + Point{-3, 2});
            switch (k->hand) {
            case 'w': c.shape(box(hand.x - 1, hand.y - 15, 4.4, 17, 1), Color(0xe9dcb8), 1.7); break;
            case 'g':
                c.shape(box(hand.x - 4, hand.y - 11, 15, 11, 2), Color(0xa8322a), 1.9);
                c.stroke({{hand.x + 3.5, hand.y - 11}, {hand.x + 3.5, hand.y}}, 1.8, Gold, 0);
                break;
            case 'i':
                // The sticks stand 2 apart at the hand and 3 apart at the top, which spreads them
                // into a small fan.
                for (int i = -1; i <= 1; ++i)
                    c.stroke({{hand.x + i * 2.0, hand.y - 2}, {hand.x + i * 3.0, hand.y - 20}}, 1.5,
                             Color(0x8c2f27), 0);
                break;
            case 'c': c.shape(box(-20, -27, 42, 8, 2), Color(0xa9825a), 2.2); break;
            }
        });
    });
}

} // namespace art
