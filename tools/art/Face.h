#pragma once
#include "Ink.h"
#include <set>
#include <string>

namespace art {

/// What the words of `content/faces/README.md` say of a person, and what follows from the rest of his row.
struct Looks {
    bool woman = false;
    int age = 40, culture = 1;
    std::string office, temper, build, shape, skin, beard, hair, brows, eyes, headgear, dress, color, hand;
    std::set<std::string> marks;
    std::string seed;
};

/// Reads the words; whatever they leave open is chosen by the seed so that it fits. Throws at an unknown
/// word.
Looks looksFrom(const std::string& words, bool woman, int culture, int age, bool soldier,
                const std::string& seed);

/// The same person at another age: hair and beard grow and turn grey, children have neither cap nor beard.
Looks atAge(Looks looks, int age);

struct Cloth {
    Color main, trim;
};
Cloth clothOf(const Looks& looks);
Color skinOf(const Looks& looks);

void drawPortrait(Canvas& canvas, const Looks& looks); ///< 500 x 500, with its ground
void drawGround(Canvas& canvas, int number);
void drawDress(Canvas& canvas, const Looks& looks);
void drawHead(Canvas& canvas, const Looks& looks);

} // namespace art
