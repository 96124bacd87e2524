#pragma once
#include "Face.h"

// What the painters of faces, hair, hats and dress share. All measures are those of a sheet of 500 x 500. The
// head faces a little to the left; every second person is turned the other way by mirroring the head, never
// the dress: whose lapel lies on top tells the Han from their neighbours.
namespace art {

inline constexpr double Middle = 250, EyeLine = 168;
inline constexpr Color GoldLight{0xd9ad52}, Iron{0x8b918d};

/// The measures of one skull.
struct Skull {
    double wide = 76, jaw = 0.8, chin = 246, chinWide = 0.36, cheek = 0;
    double turn = 1;         // 0: from the front, 1: as far as faces turn here
    double feature = Middle; // the line on which nose and mouth lie
    explicit Skull(const Looks& l) {
        Chance chance(l.seed + "/skull");
        if (l.shape == "long-face") {
            wide -= 5;
            chin += 5;
            jaw = 0.78;
        }
        if (l.shape == "round-face") {
            wide += 4;
            jaw = 0.88;
            chin -= 4;
            chinWide = 0.42;
        }
        if (l.shape == "square-face") {
            wide += 1;
            jaw = 0.93;
            chinWide = 0.5;
        }
        if (l.shape == "narrow-face") {
            wide -= 3;
            jaw = 0.72;
            chinWide = 0.3;
        }
        if (l.build == "thin") {
            wide -= 6;
            jaw -= 0.05;
            cheek = -3;
        }
        if (l.build == "stout") {
            wide += 6;
            jaw += 0.05;
            cheek = 3;
        }
        if (l.build == "fat") {
            wide += 13;
            jaw = 0.99;
            chinWide = 0.6;
            cheek = 5;
            chin += 2;
        }
        if (l.build == "broad") {
            wide += 4;
            jaw += 0.06;
            chinWide += 0.06;
        }
        if (l.build == "handsome") {
            jaw = std::min(jaw, 0.8);
            chinWide = 0.34;
        }
        if (l.woman) {
            wide -= 6;
            jaw = std::clamp(jaw + 0.06, 0.83, 0.9);
            chinWide = 0.2;
            chin -= 1;
            cheek = 0;
        }
        if (l.age < 15) {
            wide += 3;
            chin -= 10;
            jaw = 0.9;
            chinWide = 0.34;
        }
        wide += chance.real(-2, 2);
        chin += chance.real(-3, 3);
        turn = chance.real(0.45, 1);
        feature = Middle - 13 * turn;
    }
    double near(double share) const { return Middle + wide * share; }
    double far(double share) const { return Middle - (wide - 5 * turn) * share; }
};

Color hairOf(const Looks& looks);
/// Hair that hangs: an outline in ink below, the strand above.
void lock(Canvas& c, const std::vector<Point>& line, double width, Color color);
void drawBeard(Canvas& c, const Looks& looks, const Skull& skull);
void drawHeadgear(Canvas& c, const Looks& looks, const Skull& skull); ///< with the hair that shows
void drawBehind(Canvas& c, const Looks& looks);                       ///< weapons that stand behind a person
void drawHeld(Canvas& c, const Looks& looks);                         ///< what a hand holds before the breast

} // namespace art
