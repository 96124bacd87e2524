/*
 * Decides which kinds a place's look belongs to and how much room it takes on the map. The text
 * list is unfolded once at start-up into one 64-bit mask for each look, so that a question costs
 * an index and a shift. Both public functions first turn the look into a number; 0 stands for a
 * look that is malformed or out of range and has no bits, so it belongs to no kind and gets the
 * small shape.
 */
#include "data/PlaceKinds.h"
#include <array>
#include <charconv>

/// The looks of each kind, from kind 1 on: "1-3,7" are L1, L2, L3 and L7.
static constexpr const char* looks[] = {
    "1-12,15-26,28,30-35,38,39,42-51,61-66", // 1
    "1-7,15-19,33-35,61-66",
    "1-6,15-19,33-35,61-66",
    "13,14,27,29",
    "8-12,20-26,28,30,31,38,39,42-51",
    "9",
    "10",
    "8",
    "11",
    "14", // 10
    "12",
    "13",
    "1-10,15-19,22-25,28,30,33-35,38,39,61-66",
    "8,11,39,42",
    "1-10,15-26,28,30,31,33-35,38,39,43-51,61-66",
    "11-13,20,21,26,27,29,31,42",
    "7",
    "9,10,22-25,28,30,38,43-51",
    "20",
    "21", // 20
    "22",
    "23",
    "24",
    "25",
    "26",
    "27",
    "28",
    "29",
    "30",
    "31", // 30
    "10,22,24,25,28,30,43-51",
    "9,23,38",
    "12,20,21,26,31,38",
    "13,27,29",
    "20-31,43-51",
    "32",
    "22-25,27,28,30,43-51",
    "1-12,14-19,32-35,38,39,42,61-66",
    "35",
    "36", // 40
    "37",
    "38",
    "20,21,24,25,28,30,31,43-51",
    "14,24,25,28,30,38,43-51",
    "1,4",
    "32,36,37,38",
    "11,12,14,20-26,28,30,31,38,42-51",
    "14,22,24",
    "1-11,15-19,32-35,39,42,61-66",
    "11,42", // 50
    "8,39",
    "42",
    "39",
    "40",
    "41",
    "8-11,39,42",
    "1-5,61-66",
    "15-19,33-35",
    "43-51",
    "17", // 60
};

/// For each look the kinds it belongs to, one bit each.
static const std::array<std::uint64_t, 67> kindsOfLook = [] {
    std::array<std::uint64_t, 67> bits{};
    std::uint64_t kind = 1;
    for (const char* at : looks) {
        // Shifted before the entry is read, so kind 1 is bit 1 and bit 0 stays unused; the 60th
        // entry takes bit 60, which still fits.
        kind <<= 1;
        // Steps over a comma but stays on the closing zero, which ends the loop.
        for (; *at; at += *at == ',') {
            int from = 0, to = 0;
            // Reads two digits at most. In "1-3,7" this gives 1, the dash brings 3 as the end, and
            // looks 1 to 3 get the bit; the next turn reads 7 alone.
            at = std::from_chars(at, at + 2, from).ptr;
            to = from;
            if (*at == '-') at = std::from_chars(at + 1, at + 3, to).ptr;
            for (int look = from; look <= to; ++look) bits[look] |= kind;
        }
    }
    return bits;
}();

/// A look is "L" and a number without leading zeros; 0 for anything else.
static std::size_t numberOf(LookId look) {
    const std::string& text = look.text();
    // "L7" passes; "L", "L07" and "L123" don't.
    if (text.size() < 2 || text.size() > 3 || text[0] != 'L' || text[1] == '0') return 0;
    std::size_t number = 0;
    auto end = std::from_chars(text.data() + 1, text.data() + text.size(), number).ptr;
    // The number must fill the rest of the text, which "L1x" fails, and must have a mask, which
    // "L67" lacks.
    return end == text.data() + text.size() && number < kindsOfLook.size() ? number : 0;
}
bool isMatchCityLook(LookId look, int kind) {
    // The range is tested first, because a shift by a negative count or by 64 and more is
    // undefined.
    return kind >= 1 && kind <= 60 && kindsOfLook[numberOf(look)] >> kind & 1;
}

const PlaceShape& shapeOf(LookId look) {
    static constexpr PlaceShape city{560, 285, 280, 167.5}, camp{560, 285, 280, 172.5},
        small{286, 145, 143, 97.5}, harbour{286, 145, 93, 62.5}, scenic{286, 145, 93, 97.5},
        mine{286, 145, 93, 47.5}, works{286, 145, 286, 170}, hall{286, 145, 143, 122.5},
        station{286, 145, 113, 102.5};
    switch (std::size_t n = numberOf(look)) {
    case 8:
    case 39:
    case 11:
    case 42: return harbour;
    case 13: return scenic;
    case 14: return mine;
    case 20:
    case 21:
    case 22:
    case 24:
    case 26:
    case 31: return camp;
    case 23: return city;
    case 25:
    case 28:
    case 30:
    case 36:
    case 37: return works;
    case 38: return hall;
    case 40: return station;
    default:
        if (n >= 43 && n <= 51) return station;
        // L7 is a city and gets the large box; L9 is none and gets the small one. L23 needs its
        // own case above, since it has the city's shape without being of that kind.
        return isMatchCityLook(look, PlaceKind::AnyCity) ? city : small;
    }
}
