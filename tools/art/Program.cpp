/*
 * Paints the pictures shown around the game itself and writes the movie texts that play some of
 * them. addProgram is the way in: it queues each picture with a lambda that paints from the back
 * to the front, since later strokes cover earlier ones. The cover, story and battle pictures share
 * one landscape and add troops, titles or fire on top. Movie texts name the pictures by the same
 * path strings under which they are queued, so path and frame have to change together.
 */
#include "Figures.h"
#include "Pictures.h"
#include <cmath>

// What the program shows outside the map: title, start of a round, the court.
namespace art {

/// The river between the ranges, a capital on its bank: the world of the game in one picture, 2048 x 1152.
static void landscape(Canvas& c, bool evening) {
    // The hour changes the sky and the seeds of the ranges and the pines; everything else is the
    // same in both pictures.
    Color sky = evening ? Color(0xe8b98a) : Color(0xdfdccb), mist(0xf3ebd6);
    c.wash(box(0, 0, 2048, 1152), sky, Color(0xefe6d0));
    c.soft({1420, 290}, 460, 460, Color(0xf4d9a0, 0.9));
    c.fill(oval({1420, 290}, 104, 104), Color(0xb8402f));
    // Three ranges from far to near: feet at 580, 670 and 760, heights of 380, 300 and 220. Mist
    // goes over the feet of each before the next is painted, which keeps the rows apart.
    for (int row = 0; row < 3; ++row) {
        range(c, -100, 2150, 580 + row * 90, 380 - row * 80, std::uint64_t(row) * 5 + (evening ? 60 : 40),
              row == 0 ? Color(0x9aaaa6) : Rock);
        for (int i = 0; i < 7; ++i)
            c.soft({i * 340.0 + row * 120, 596 + row * 92.0}, 420, 60, mist.faded(0.9));
    }
    cloud(c, 1790, 250, 1.9);
    cloud(c, 1120, 180, 1.5);
    cloud(c, 1010, 560, 1.7);
    // The plain covers the feet of the last range. Its outline runs past the canvas on three
    // sides, so that only the upper edge shows.
    c.wash(curve({{-20, 800}, {500, 770}, {1100, 792}, {1600, 764}, {2070, 786}, {2070, 1180}, {-20, 1180}},
                 true),
           Color(0xcfc795), Color(0xb5ab74));
    for (int i = 0; i < 9; ++i) c.soft({i * 260.0, 784}, 300, 30, mist.faded(0.8));
    // A closed outline that leaves the canvas at the right and at the bottom; what remains in view
    // are the two banks.
    Line river = curve({{2100, 790},
                        {1760, 812},
                        {1500, 850},
                        {1290, 900},
                        {1120, 980},
                        {960, 1180},
                        {1640, 1180},
                        {1660, 1040},
                        {1820, 950},
                        {2100, 900}},
                       true);
    // The same shape, 8 higher, in the colour of sand. The water painted next covers all but a
    // narrow rim along the far bank.
    c.shape(moved(river, 0, -8), Color(0xd9cda0), 0);
    waves(c, river);
    c.stroke(joined(river, {river.front()}), 4, Bank, 0);
    Chance chance(evening ? 5u : 4u);
    // Feet go down from 800 to 899 while the size grows from 2 to about 2.25, so each pine stands
    // in front of the ones before it.
    for (int i = 0; i < 46; ++i) {
        double y = 800 + i * 2.2;
        pine(c, chance.real(0, 1100), y, y / 400);
    }
    // city() paints around x 280 with its front at 234. Scaled by 2.1 and moved, its middle comes
    // to 528 and its front to about 921.
    c.at(-60, 430, 2.1, [&] { city(c, Culture::Han, 10, false); });
    fields(c, 1700, 1020, 4, 3, 40, 4);
    boat(c, Boat::Junk, 1850, 850, 0.5); // all above the title's buttons
    boat(c, Boat::Tower, 1560, 878, 0.65);
    boat(c, Boat::Junk, 1400, 902, 0.8);
}

// Banners first, so that the troops stand before their poles. Only the first banner bears the
// sign; an empty one leaves the cloth plain.
static void march(Canvas& c, std::string_view realm) { // a high screen cuts 110 off on the left
    for (int i = 0; i < 4; ++i)
        banner(c, 150 + i * 180, 1076, 210, i % 2 ? Color(0x36404f) : Seal, i == 0 ? realm : "");
    for (int i = 0; i < 4; ++i)
        troop(c, 240 + i * 180, 1096 - i % 2 * 16, 1.9,
              i == 2  ? Troop::Horse
              : i % 2 ? Troop::Spear
                      : Troop::Foot,
              {1, 0}, 7, {}, 0.6);
}

// Painted as wall, window, floor, carpet, steps and columns, in that order. Ornament comes in by
// grade: carpet from 2, coloured blocks under the beam from 3, lanterns from 4, gold bands on the
// columns from 5.
static void
hallOf(Canvas& c,
       int grade) { // 2048 x 1152, richer with each grade; the throne stands in the middle at the back
    // The 8.0 matters: divided as whole numbers, grades 1 to 7 would all give 0 and look alike.
    Color wood = Color(0x9c3a2c).mixed(Color(0x8f6642), 1 - grade / 8.0),
          cloth = Color(0xd9c096).mixed(Color(0xe2c88a), grade / 8.0);
    c.wash(box(0, 0, 2048, 620), cloth.darker(0.2), cloth);
    for (int i = 0; i < 24; ++i) c.stroke({{i * 90.0, 0}, {i * 90.0, 60}}, 5, cloth.darker(0.45), 0);
    c.shape(box(-10, 54, 2070, 34), wood, 6);
    if (grade > 2)
        for (int i = 0; i < 23; ++i) c.shape(box(i * 90.0 + 20, 60, 50, 22, 3), i % 2 ? Jade : Gold, 3);
    c.shape(box(624, 130, 800, 470, 6), Color(0xebe1c6), 10, wood.darker(0.3));
    // Clipped to the inside of the window frame. The hills run beyond it on both sides, so no bare
    // edge shows, and the grade as seed gives every hall its own view.
    c.within(box(634, 140, 780, 450), [&] {
        range(c, 580, 1470, 570, 250, std::uint64_t(grade));
        c.fill(oval({1180, 260}, 46, 46), Color(0xb8402f));
        cloud(c, 860, 300, 1.7);
    });
    c.wash(straight({{0, 600}, {2048, 600}, {2048, 1152}, {0, 1152}}, true), Color(0xb58d62),
           Color(0x8a6844));
    // Floor boards 76 apart at the back and 190 at the front, spread evenly about the middle at
    // 1024, make the floor run towards the viewer.
    for (int i = -16; i <= 16; ++i)
        c.stroke({{1024 + i * 76.0, 602}, {1024 + i * 190.0, 1152}}, 3, Color(0x6b4a30, 0.6), 0);
    c.stroke({{0, 601}, {2048, 601}}, 7, Ink, 0);
    if (grade > 1) {
        c.shape(straight({{910, 640}, {1138, 640}, {1300, 1160}, {748, 1160}}, true), Color(0x8c2f27), 5);
        c.stroke({{926, 640}, {784, 1160}}, 8, Gold, 0);
        c.stroke({{1122, 640}, {1264, 1160}}, 8, Gold, 0);
    }
    // One step for grades 1 and 2, two for 3 to 5, three for 6 to 8. Each is 72 narrower and 22
    // higher than the last and stays centred on 1024.
    for (int i = 0; i < 1 + grade / 3; ++i)
        c.shape(box(744 + i * 36, 646 - i * 22.0, 560 - i * 72, 26, 3), Color(0xd9cfb4), 5);
    // Each further pair of columns stands 250 farther out, is wider and reaches 90 lower, and so
    // looks nearer.
    for (int side : {-1, 1})
        for (int i = 0; i < 2 + grade / 3; ++i) {
            double x = 1024 + side * (470 + i * 250.0), w = 34 + i * 8;
            c.shape(box(x - w, -10, 2 * w, 690 + i * 90), wood, 7);
            c.fill(box(x + w * 0.2, -6, w * 0.6, 680 + i * 90), wood.darker(0.2));
            c.shape(box(x - w - 16, 670 + i * 90, 2 * w + 32, 30, 8), Color(0xb5ad98), 6);
            if (grade > 4)
                for (int k = 0; k < 7; ++k)
                    c.stroke(curve({{x - w, 150 + k * 78.0}, {x, 120 + k * 78.0}, {x + w, 170 + k * 78.0}}),
                             9, Gold);
            if (grade > 3) {
                c.stroke({{x, 88}, {x, 150}}, 3, Ink, 0);
                c.soft({x, 190}, 90, 90, Color(0xf6dc94, 0.5));
                c.shape(oval({x, 186}, 32, 40), Color(0xb8402f), 5);
            }
        }
}

// The seat is half the width of the throne, and 0 leaves the throne out. Throne, mat and person
// are painted in this order around x 150, the middle of a picture 300 wide; an empty name leaves
// the place free.
static void seated(Canvas& c, std::string_view who, double seat,
                   Color cushion) { // someone on a mat, or on a throne behind him
    if (seat > 0) {
        c.shape(curve({{150 - seat, 250},
                       {150 - seat * 1.04, 90},
                       {150 - seat * 0.5, 44},
                       {150, 28},
                       {150 + seat * 0.5, 44},
                       {150 + seat * 1.04, 90},
                       {150 + seat, 250}},
                      true),
                Color(0xb98a3c), 6);
        c.shape(curve({{150 - seat * 0.74, 246},
                       {150 - seat * 0.76, 100},
                       {150, 62},
                       {150 + seat * 0.76, 100},
                       {150 + seat * 0.74, 246}},
                      true),
                cushion, 5);
    }
    c.shape(oval({150, 268}, 92, 22), cushion.darker(0.15), 5);
    if (!who.empty()) actor(c, 150, 268, 2.1, who, Pose::Kneel);
}

// Queues eight halls and two sets of seats. Each set builds its movie in the same loop, one frame
// for a picture, and the text is handed over only once all its frames are in.
static void addCourt(Jobs& jobs) {
    for (int grade = 1; grade <= 8; ++grade)
        jobs.picture("asset/court/" + std::to_string(grade) + ".jpg", 2048, 1152,
                     "hall" + std::to_string(grade), [=](Canvas& c) { hallOf(c, grade); });
    MovieText boss, seat;
    for (int rank = 1; rank <= 13; ++rank) {
        std::string picture = "asset/court/boss-" + std::to_string(rank) + ".png";
        boss.part(1, rank < 13 ? "frame #S" + std::to_string(rank) : "frame").picture(2, picture);
        jobs.picture(picture, 300, 300, std::to_string(rank), [=](Canvas& c) {
            // Rank 1 is the emperor, 2 to 6 rulers, 7 to 9 ministers, 10 to 13 generals. The wide
            // throne goes down to rank 3, the narrower one to rank 9, and generals sit on the mat
            // alone.
            seated(c,
                   rank == 1   ? "emperor"
                   : rank < 7  ? "ruler"
                   : rank < 10 ? "minister"
                               : "general",
                   rank < 4    ? 96
                   : rank < 10 ? 82
                               : 0,
                   rank < 4    ? Color(0x8c2f27)
                   : rank < 10 ? Color(0x36404f)
                               : Color(0x7a5638));
        });
    }
    // The place in this list is the number of the picture less one: the empty name gives seat-1, a
    // free mat. A new entry in the middle would shift every seat after it.
    static constexpr std::string_view people[] = {"",        "general",  "soldier", "archer",   "general",
                                                  "bandit",  "nomad",    "general", "official", "minister",
                                                  "scholar", "elder",    "eunuch",  "priest",   "merchant",
                                                  "heroine", "huntress", "lady",    "poetess"};
    for (int i = 0; i < int(std::size(people)); ++i) {
        std::string picture = "asset/court/seat-" + std::to_string(i + 1) + ".png";
        seat.part(1, "frame").picture(2, picture);
        // Entries 0 to 7, the heroine and the huntress get the brown cushion. These are indexes,
        // so they must follow any change of the list.
        bool leadsTroops = i < 8 || i == 15 || i == 16;
        jobs.picture(picture, 300, 300, std::string(people[i]), [=](Canvas& c) {
            seated(c, people[i], 0, leadsTroops ? Color(0x7a5638) : Color(0x4f6b72));
        });
    }
    jobs.text("asset/court/boss.movie", boss.str());
    jobs.text("asset/court/seat.movie", seat.str());
}

void addProgram(Jobs& jobs) {
    jobs.drawnBy({"Scenery.cpp", "Figures.cpp", "Program.cpp"});
    jobs.picture("asset/images/cover.jpg", 2048, 1152, "cover", [](Canvas& c) {
        landscape(c, false);
        march(c, "汉");
        // Two pale patches, the smaller on the larger, lift the title off the ranges behind it.
        c.soft({560, 280}, 620, 320, Color(0xf3ebd6, 0.95));
        c.soft({560, 280}, 500, 240, Color(0xf3ebd6, 0.9));
        c.text("山河", 560, 270, 340, Ink, true);
        c.seal("天下", 870, 400, 92);
    });
    jobs.picture(Story + "images/cover.jpg", 2048, 1152, "story", [](Canvas& c) {
        landscape(c, true);
        march(c, "汉");
    });
    jobs.picture(Story + "images/tang.jpg", 2048, 1152, "tang", [](Canvas& c) {
        landscape(c, false);
        march(c, "唐");
    });
    jobs.picture(Story + "images/battle.jpg", 2048, 1152, "battle", [](Canvas& c) {
        landscape(c, true);
        // Fire and smoke stand behind both armies, which are painted next and face each other: the
        // first troop of each pair looks right, the second left and in colours of its own.
        for (int i = 0; i < 5; ++i) {
            smoke(c, 300 + i * 330, 800, 3);
            flame(c, 260 + i * 360, 860, 2.4);
        }
        for (int i = 0; i < 4; ++i) {
            troop(c, 220 + i * 190, 1050 - i % 2 * 40, 2, i % 2 ? Troop::Horse : Troop::Spear, {1, 0}, 7);
            troop(c, 1200 + i * 210, 1060 - i % 2 * 40, 2, i % 2 ? Troop::Armoured : Troop::Guard, {-1, 0}, 7,
                  {Color(0x3f617f), Color(0x9aa39f), Color(0xe6dcc4)});
        }
    });
    jobs.picture("asset/images/company.jpg", 2048, 1536, "company", [](Canvas& c) {
        c.paper(Paper, 3);
        // what the nearer one hides ends at its flank, since its foot runs out into the paper
        c.within(straight({{500, 400}, {1150, 400}, {1150, 640}, {955, 812}, {500, 812}}, true),
                 [&] { mountain(c, 900, 800, 260, 300, 4); });
        mountain(c, 1150, 800, 210, 220, 9);
        c.stroke(curve({{620, 840}, {860, 820}, {1100, 856}, {1430, 826}}), 16, Color(0x5f7f86), 0.4);
        c.seal("山河", 1340, 660, 150);
    });

    // Before a round: a broad stroke of ink with the order, in from the left and out to the right.
    const std::string band = "asset/start-band.png";
    jobs.picture(band, 2048, 320, "start", [](Canvas& c) {
        // A fixed seed keeps the ragged ends of the stroke the same. Sixty thin lines, 4 apart,
        // start between 20 and 130 and end between 1840 and 2040.
        Chance chance(7u);
        for (int i = 0; i < 60; ++i) {
            double y = 40 + i * 4.0;
            c.stroke(curve({{chance.real(20, 130), y + 6},
                            {700, y - 8},
                            {1400, y + 5},
                            {chance.real(1840, 2040), y - 6}}),
                     9, Color(0x2b2620), 0.04);
        }
        c.text("号 令 已 出", 1024, 158, 150, Color(0xf3e8cd), true);
        c.seal("执行", 1610, 160, 140);
    });
    MovieText start;
    // The band slows down as it arrives: squares put it at -1666 in the first frame, -34 in the
    // seventh and 0 in the eighth. A height of 416 centres 320 within 1152. Alpha is glued
    // together from "0." and one digit, 2 to 9 here, so a longer run of frames would need another
    // way to write it.
    for (int i = 0; i < 8; ++i)
        start.part(1, "frame")
            .picture(2, band, -(7 - i) * (7 - i) * 34.0, 416, "alpha=0." + std::to_string(2 + i));
    start.part(1, "frame count=14").picture(2, band, 0, 416);
    // Leaves with growing speed, from 40 to 1440, while alpha falls from 0.7 to 0.2.
    for (int i = 1; i < 7; ++i)
        start.part(1, "frame").picture(2, band, i * i * 40.0, 416, "alpha=0." + std::to_string(8 - i));
    jobs.text("asset/start.movie", start.str());
    addCourt(jobs);
}

} // namespace art
