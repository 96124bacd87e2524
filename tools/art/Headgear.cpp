/*
 * Draws what a person wears or shows on the head, hair included, onto a Canvas in layers of vector
 * shapes. drawHeadgear looks up the headgear string, builds one Hat for the call and runs a single
 * drawing method on it; strings without an entry end in womensHair. The methods share the Hat's
 * colours, head measures and random source, and lean on drawCap, bun, pin and band for recurring
 * parts. Later strokes cover earlier ones, so the order of calls is the order of depth: what hangs
 * behind comes first, then the hair, then cloth, metal and jewels. Smaller y values lie higher on
 * the paper.
 */
#include "Skull.h"
#include <cmath>
#include <map>

namespace art {

/// The hair that lies on the head, without what is done with it on top.
static void drawCap(Canvas& c, const Looks& l, const Skull& s, double hairline, bool sideburns = true) {
    // Strands must stand out from the hair. Dark hair is mixed 22% towards a pale tone; hair with
    // a red part above 0.6 takes a fixed grey-brown instead, since mixing pale into pale would
    // hardly show.
    Color hair = hairOf(l), light = hair.r > 0.6 ? Color(0xaaa193) : hair.mixed(Color(0xd8c8a8), 0.22);
    double low = sideburns ? EyeLine + 16 : EyeLine - 24, f = s.feature;
    // The outer edge runs from the near side over the crown to the far side, where it stops 20
    // higher than it began.
    Line outer = curve({{s.near(1.03), low},
                        {s.near(1.09), EyeLine - 34},
                        {s.near(0.86), 86},
                        {Middle + 4, 68},
                        {s.far(0.84), 84},
                        {s.far(1.07), EyeLine - 36},
                        {s.far(1.01), low - 20}});
    // The inner edge runs back from far to near, so that joining the two gives one closed outline.
    // The hairline value is the y at the middle of the face; towards the temples the edge falls 16
    // or 17 lower.
    Line inner = curve({{s.far(0.95), low - 24},
                        {s.far(0.88), hairline + 16},
                        {f - 24, hairline + 2},
                        {f, hairline},
                        {f + 28, hairline + 1},
                        {s.near(0.82), hairline + 17},
                        {s.near(0.93), EyeLine - 16},
                        {s.near(0.965), low}});
    Line shape = joined(outer, inner);
    c.shape(shape, hair, 4.5);
    c.within(shape, [&] {
        // Ten strands fan out from the crown: they lie 16 apart at the hairline, 11 halfway and 5
        // at the top. They start below the hairline and end at y 62, above the cap's own top of
        // 68, so they depend on being drawn within the shape.
        for (int i = -4; i <= 5; ++i)
            c.stroke(
                curve({{f + i * 16, hairline + 8}, {Middle + i * 11, hairline - 14}, {Middle + i * 5, 62}}),
                2, light);
    });
}

// The three strands scale with the radii, so they stay inside the oval without clipping: the lower
// end of an outer one sits at 0.5 rx and 0.75 ry, and 0.25 + 0.56 is less than 1. Callers draw
// buns before the cap, which then hides their lower part.
static void bun(Canvas& c, const Looks& l, double x, double y, double rx, double ry) {
    Color hair = hairOf(l), light = hair.r > 0.6 ? Color(0xaaa193) : hair.mixed(Color(0xd8c8a8), 0.22);
    c.shape(oval({x, y}, rx, ry), hair, 4.5);
    for (int i = -1; i <= 1; ++i)
        c.stroke(curve({{x + i * rx * 0.5, y + ry * 0.75},
                        {x + i * rx * 0.62, y},
                        {x + i * rx * 0.3, y - ry * 0.8}}),
                 2.2, light);
}

// The length is given as half, measured from the middle, and the right end lies 6 higher than the
// left. The ink goes down first at 8.5, then the colour at 4.5, which leaves an outline of 2 on
// each side.
static void pin(Canvas& c, double x, double y, double half, Color color) {
    c.stroke({{x - half, y + 3}, {x + half, y - 3}}, 8.5, Ink, 0);
    c.stroke({{x - half, y + 3}, {x + half, y - 3}}, 4.5, color, 0);
}

/// A band around the brow, in the curve of the head.
static Line band(const Skull& s, double top, double bottom, double bulge = 10, double wider = 1.06) {
    // The top edge runs from far to near and the bottom edge back again, which closes the ring;
    // furHat relies on this order. The arguments top and bottom are heights at the sides, while
    // the middle sags by the bulge: 104 and 122 with a bulge of 10 become 114 and 132 at the
    // front.
    return joined(curve({{s.far(wider), top},
                         {s.far(0.5), top + bulge * 0.8},
                         {s.feature + 14, top + bulge},
                         {s.near(0.6), top + bulge * 0.75},
                         {s.near(wider), top}}),
                  curve({{s.near(wider), bottom},
                         {s.near(0.6), bottom + bulge * 0.75},
                         {s.feature + 14, bottom + bulge},
                         {s.far(0.5), bottom + bulge * 0.8},
                         {s.far(wider), bottom}}));
}

/// One person's hat on the way to paper: each kind is an operation of its own.
struct Hat {
    // The three references must outlive the Hat. They also have to stay ahead of the other fields,
    // because the initialisers below read l and s, and members are set up in the order they are
    // declared.
    Canvas& c;
    const Looks& l;
    const Skull& s;
    const std::string& h = l.headgear;
    // All methods take their picks from this one seeded source. An added, dropped or reordered
    // pick can therefore change the later ones for the same person, and so can a condition that
    // short-circuits past a pick.
    Chance chance{l.seed + "/hat"};
    Cloth cloth = clothOf(l);
    Color hair = hairOf(l), black{0x34302e}, blackLight{0x5d5750};
    // f is the x of the face's middle and m the x that crowns and hats are built around, so items
    // on the brow use f and items on top use m. The hairline starts 2 lower for women; methods add
    // to it to bring the hair lower under a hat.
    double f = s.feature, m = Middle + 2, line = l.woman ? 112 : 110;

    void tail(double x, double y, double dx, Color color); ///< the end of a cloth, blown back
    void ornament(double x, double y, bool dangles);       ///< a flower of gold in a woman's hair
    void bald();
    // Six headgear strings lead here. The bun and the cap are common to them, and h decides what
    // is added.
    void topknots();
    void ministerCap(); ///< a tall cap with beams over a band; the more beams, the higher the rank
    void gauzeCap();    ///< a stiff cap of black gauze whose flaps cover the ears
    void softCap(); ///< black cloth tied over a frame, its knot behind the crown and two tails that hang down
    void kerchief(); ///< folded cloth, two tails behind
    void scholarCap();
    void beadCrown();
    // Serves both helmet strings; the plumed one adds feathers and raises the chance of gilding
    // from 0.15 to 0.45.
    void helmet();
    void turban();
    void furHat();
    void feltHat();
    void strawHat();
    void hood();
    void feathers();
    void looseHair();
    void womensHair();
};

// The left edge goes down and the right edge comes back up, 14 wide at the root and 18 at the end.
// A positive dx carries the end to the right. The root is cut bare, so callers draw the cap or
// cloth that covers it afterwards.
void Hat::tail(double x, double y, double dx, Color color) {
    c.shape(joined(curve({{x, y}, {x + dx * 0.6, y + 40}, {x + dx, y + 96}}),
                   curve({{x + dx + 18, y + 92}, {x + dx * 0.6 + 20, y + 36}, {x + 14, y - 4}})),
            color, 4);
}

void Hat::ornament(double x, double y, bool dangles) {
    for (int i = 0; i < 5; ++i) {
        // Five petals stand 72 degrees apart on a circle of radius 8. Neighbouring centres are
        // about 9.4 apart, less than the petal width of 13, so the petals overlap and leave no
        // gaps.
        double a = i * 72 * M_PI / 180;
        // Each petal makes its own pick between gold and red, so one ornament uses up five picks.
        c.shape(oval({x + std::cos(a) * 8, y + std::sin(a) * 8}, 6.5, 6.5),
                chance.one(0.5) ? Color(0xd9ad52) : Color(0xc4574c), 2.6);
    }
    c.fill(oval({x, y}, 4.5, 4.5), Color(0xf5e8c0));
    if (dangles)
        for (int i = -1; i <= 1; ++i) {
            // The threads spread slightly on the way down, from 8 to 9 apart, and each bead is
            // centred just below its thread's end so that it covers it.
            c.stroke({{x + i * 8.0, y + 10}, {x + i * 9.0, y + 44}}, 2, Gold, 0);
            c.shape(oval({x + i * 9.0, y + 46}, 3.6, 4.6), Color(0xe9d9ae), 1.8);
        }
}

// No cap of hair is drawn here. The dome is filled with skin and then stroked as an open line, so
// that no ink runs across the brow where it meets the face.
void Hat::bald() {
    Line dome = curve({{s.near(1.0), EyeLine - 20},
                       {s.near(0.9), 104},
                       {m, 76},
                       {s.far(0.9), 104},
                       {s.far(0.98), EyeLine - 20}});
    Color skin = skinOf(l);
    c.fill(dome, skin);
    c.stroke(dome, 4.5, Ink, 0);
    // A shade on the near side, filled without an outline so that it reads as a tone of the skin
    // and not as a separate thing.
    c.fill(curve({{s.near(0.95), EyeLine - 30},
                  {s.near(0.85), 108},
                  {m + 10, 84},
                  {m + 30, 100},
                  {s.near(0.7), EyeLine - 40}},
                 true),
           skin.mixed(Color(0x7b8a80), 0.22));
    // Monks get six small marks, three across and two deep: x at f - 7, f + 6 and f + 19, y at 96
    // and 107.
    if (l.office == "monk")
        for (int i = -1; i <= 1; ++i)
            for (int k = 0; k < 2; ++k)
                c.fill(oval({f + 6 + i * 13.0, 96.0 + k * 11}, 2.6, 2.6), Color(0x8a5a3a));
}

void Hat::topknots() {
    // The plumes come before the bun and the cap so that their roots at y 62 disappear behind
    // both. The crown that goes with them is drawn near the end of the method, on top of the hair.
    if (h == "pheasant-plumes")
        for (int side : {-1, 1}) {
            // The two plumes are written out separately because they are not mirror images: the
            // left one ends at y 170, the right one at 160.
            Line plume =
                side < 0 ? curve({{m - 14, 62}, {m - 60, -8}, {m - 150, 8}, {m - 200, 90}, {m - 214, 170}})
                         : curve({{m + 14, 62}, {m + 56, -10}, {m + 146, 0}, {m + 196, 76}, {m + 216, 160}});
            // The same path twice, wide in ink and then narrower in brown, gives the plume its
            // outline.
            c.hair(plume, 21, Ink);
            c.hair(plume, 13, Color(0xb98a45));
            // Bars cross the plume at every seventh point, leaving root and tip free; with 30
            // points they fall on 6, 13 and 20. The bound is written as i + 3 because plume.size()
            // - 3 would wrap round on a line of fewer than three points.
            for (size_t i = 6; i + 3 < plume.size(); i += 7)
                c.stroke({plume[i] + Point{-5, -2}, plume[i] + Point{5, 2}}, 3.4, Color(0x5a2c1f), 0);
        }
    // The bun reaches down to y 79 and the cap's top is at 68, so drawing the cap second seats the
    // bun in the hair.
    bun(c, l, m, 56, 25, 23);
    drawCap(c, l, s, line);
    if (h == "topknot") {
        // The pick sets the share of the main colour to 0 or 0.9: the tie is either the plain trim
        // or close to the colour of the robe.
        c.shape(box(m - 21, 68, 42, 13, 5), cloth.trim.mixed(cloth.main, chance.one(0.5) ? 0 : 0.9), 4);
        if (chance.one(0.5)) pin(c, m, 60, 38, Gold);
    }
    if (h == "headband") {
        // The second pick is made only when the first fails, so the chances are 0.4 for red, 0.3
        // for cream and 0.3 for the robe's colour.
        Color color = chance.one(0.4) ? Color(0xa23a2e) : chance.one(0.5) ? Color(0xe6dcc4) : cloth.main;
        // The tail goes before the band, which then covers its root.
        tail(s.near(1.02), 128, 22, color.darker(0.15));
        c.shape(band(s, 104, 122), color, 4.5);
        if (chance.one(0.4)) c.shape(oval({f + 12, 123}, 9, 9), l.woman ? Jade : GoldLight, 3.5);
    }
    if (h == "hair-crown") {
        Color metal = chance.one(0.6) ? GoldLight : Iron;
        c.shape(
            curve(
                {{m - 28, 78}, {m - 33, 50}, {m - 18, 30}, {m, 40}, {m + 18, 30}, {m + 33, 50}, {m + 28, 78}},
                true),
            metal, 4.5);
        c.stroke(curve({{m - 14, 74}, {m - 10, 52}, {m, 44}, {m + 10, 52}, {m + 14, 74}}), 2.6,
                 metal.darker(0.5));
        pin(c, m, 62, 50, metal);
    }
    // The plumes share the gold crown, so both strings come through here. The band is narrower
    // than the usual 1.06, at 0.84, because it sits higher, where the head is slimmer.
    if (h == "gold-crown" || h == "pheasant-plumes") {
        c.shape(band(s, 88, 102, 8, 0.84), GoldLight, 4.5);
        Line crown = straight({{m - 46, 90},
                               {m - 56, 44},
                               {m - 34, 60},
                               {m - 22, 26},
                               {m, 46},
                               {m + 22, 26},
                               {m + 34, 60},
                               {m + 56, 44},
                               {m + 46, 90}},
                              true);
        c.shape(crown, GoldLight, 4.8);
        c.stroke(curve({{m - 40, 80}, {m, 88}, {m + 40, 80}}), 3, Color(0x8a5f1e));
        c.shape(oval({m, 68}, 10, 12), Color(0xa8322a), 3.6);
        c.fill(oval({m - 28, 76}, 4.5, 4.5), Jade);
        c.fill(oval({m + 28, 76}, 4.5, 4.5), Jade);
    }
    if (h == "taoist-crown") {
        // The outer petals come first and the middle one last, so each overlaps its outer
        // neighbour. The tips rise towards the middle, from y 38 through 30 to 22, and the
        // greenish share of the colour falls from 0.5 through 0.25 to 0.
        for (int i : {-2, 2, -1, 1, 0})
            c.shape(curve({{m + i * 9.0, 82},
                           {m + i * 20.0 - 10, 54},
                           {m + i * 22.0, 22 + std::abs(i) * 8.0},
                           {m + i * 20.0 + 10, 54}},
                          true),
                    Color(0xc9a562).mixed(Color(0x6f8b7a), std::abs(i) * 0.25), 4);
        pin(c, m, 72, 50, Jade);
    }
}

void Hat::ministerCap() {
    drawCap(c, l, s, line + 8);
    // The top is a y value, so 12 gives the tallest cap and 36 the lowest. Both outlines below are
    // built from it.
    double lean = 12, top = chance.real(12, 36);
    bool arched = chance.one(0.4); // the court's tall cap, bent back over the head
    // The arched outline is left open at the bottom, the straight one is closed. The raw lower
    // edge does not matter, as the band drawn later lies over it.
    Line tall =
        arched
            ? curve({{m - 48, 98},
                     {m - 50, 56},
                     {m - 26, top + 4},
                     {m + 22, top - 6},
                     {m + 56, 34},
                     {m + 60, 96}})
            : straight({{m - 46, 98}, {m - 40 + lean, top + 10}, {m + 46 + lean, top}, {m + 58, 96}}, true);
    c.shape(tall, black, 4.8);
    c.within(tall, [&] {
        c.fill(straight({{m - 36, 92}, {m - 31 + lean, top + 17}, {m - 14 + lean, top + 15}, {m - 16, 94}},
                        true),
               blackLight);
    });
    // Ministers and warlords have a fixed three beams and use no pick; others get one or two.
    int beams = l.office == "minister" || l.office == "warlord" ? 3 : 1 + chance.below(2);
    for (int i = 0; i < beams; ++i) {
        // The beams are centred on m + 6 at steps of 18: three stand at m - 12, m + 6 and m + 24,
        // two at m - 3 and m + 15. A new count needs no other change here.
        double x = m + 6 + (i - (beams - 1) / 2.0) * 18;
        c.stroke({{x, 94}, {x + lean - 2, top + 8}}, 5, GoldLight, 0);
    }
    // The band comes after the beams to hide their lower ends at y 94. For a minister the colour
    // is fixed and the pick is skipped.
    c.shape(band(s, 90, 112, 8, 1.03),
            l.office == "minister" ? Color(0x7c2a2a)
            : chance.one(0.5)      ? cloth.main.darker(0.3)
                                   : black,
            4.8);
    if (!arched) pin(c, m + 4, 72, 76, GoldLight);
}

void Hat::softCap() {
    for (int side : {-1, 1}) // the tails lie behind the head
        c.hair(curve({{m + side * 30.0, 70},
                      {m + side * 104.0, 96},
                      {m + side * 112.0, 150},
                      {m + side * 98.0, 196}}),
               13, black);
    drawCap(c, l, s, line + 10);
    // The knot stands behind the crown, so it is finished, seam included, before the dome goes
    // over its lower part.
    Line knot = curve({{s.far(0.62), 74},
                       {s.far(0.6), 34},
                       {m - 20, 16},
                       {m + 22, 16},
                       {s.near(0.66), 34},
                       {s.near(0.7), 76}});
    c.shape(joined(knot, curve({{s.near(0.7), 78}, {m, 88}, {s.far(0.62), 76}})), black, 4.8);
    c.stroke(curve({{m + 2, 20}, {m + 6, 44}, {m + 2, 78}}), 3, blackLight, 0);
    // The dome stays an open curve; the sagging edge joined to it below closes the shape and gives
    // the cloth its round lower rim.
    Line dome = curve({{s.far(1.0), 112},
                       {s.far(0.96), 80},
                       {s.far(0.6), 60},
                       {m, 56},
                       {s.near(0.66), 60},
                       {s.near(1.0), 80},
                       {s.near(1.04), 112}});
    c.shape(joined(dome, curve({{s.near(1.04), 114}, {m, 124}, {s.far(1.0), 114}})), black, 4.8);
    for (int i = -1; i <= 1; ++i)
        c.stroke(curve({{m + i * 44.0, 66}, {m + i * 52.0, 90}, {m + i * 50.0, 116}}), 2.4, blackLight, 0);
}

void Hat::gauzeCap() {
    drawCap(c, l, s, line + 10);
    // The pick is made only for people in armour; for others the test stops at the dress.
    bool plumes = l.dress == "armour" && chance.one(0.6); // the pheasant's feathers of the guards
    if (plumes)
        for (int side : {-1, 1}) {
            c.hair(curve({{m + side * 40.0, 60}, {m + side * 62.0, 20}, {m + side * 92.0, -6}}), 19, Ink);
            // The brown ends slightly short of the ink beneath it, which leaves a dark tip.
            c.hair(curve({{m + side * 40.0, 60}, {m + side * 62.0, 20}, {m + side * 90.0, -4}}), 12,
                   Color(0xb98a45));
        }
    // Plumes rule out the flaps. Someone in armour gets flaps with a chance of 0.4 times 0.55, or
    // 0.22, and others with 0.55. They are drawn before the cap, whose edge then covers their
    // upper ends.
    if (!plumes && chance.one(0.55))
        for (int side : {-1, 1}) {
            double x = side < 0 ? s.far(1.03) : s.near(1.05);
            c.shape(curve({{x - 10, 100}, {x - 13, 190}, {x, 204}, {x + 13, 190}, {x + 10, 100}}, true),
                    black, 4.2);
        }
    Line top = curve({{s.far(1.0), 110},
                      {s.far(0.98), 56},
                      {s.far(0.66), 30},
                      {m, 24},
                      {s.near(0.72), 30},
                      {s.near(1.02), 56},
                      {s.near(1.04), 110}});
    c.shape(joined(top, curve({{s.near(1.04), 112}, {m, 122}, {s.far(1.0), 112}})), black, 4.8);
    // Two sets of slanting lines, 16 apart and leaning opposite ways, cross into a mesh. They
    // start far outside the cap, at m - 196 on one side, so they have to be drawn within its
    // outline.
    c.within(top, [&] {
        for (int i = -6; i < 14; ++i) {
            c.stroke({{m - 100 + i * 16.0, 20}, {m - 60 + i * 16.0, 120}}, 1.5, blackLight, 0);
            c.stroke({{m + 100 - i * 16.0, 20}, {m + 60 - i * 16.0, 120}}, 1.5, blackLight, 0);
        }
    });
    // A eunuch's cord is gold without a pick. For others gold has a chance of 0.3, and the robe's
    // colour and red share the rest at 0.35 each.
    c.stroke(curve({{s.far(1.0), 104}, {m, 114}, {s.near(1.04), 104}}), 5,
             l.office == "eunuch" || chance.one(0.3) ? GoldLight
             : chance.one(0.5)                       ? cloth.main.lighter(0.2)
                                                     : Color(0x8c3a2e),
             0);
}

void Hat::kerchief() {
    // With a white or silver robe the cloth takes a fixed slate tone instead of following the
    // robe.
    Color color =
        l.color == "white-robe" || l.color == "silver-robe" ? Color(0x4c626b) : cloth.main.darker(0.12);
    tail(s.near(0.96), 96, 34, color.darker(0.2));
    drawCap(c, l, s, line + 10);
    // A strategist has fold 0, without a pick; others get 0, 1 or 2.
    int fold = l.office == "strategist" ? 0 : chance.below(3);
    // The three outlines differ in the crown but begin and end at the same points. One closing
    // edge further down therefore fits them all, and a new fold must keep these ends.
    Line top = fold == 0   ? curve({{s.far(1.04), 116},
                                    {s.far(1.0), 62},
                                    {m - 40, 24},
                                    {m + 10, 30},
                                    {m + 46, 16},
                                    {s.near(1.0), 56},
                                    {s.near(1.07), 114}})
               : fold == 1 ? curve({{s.far(1.04), 116},
                                    {s.far(1.02), 82},
                                    {m - 34, 56},
                                    {m + 10, 50},
                                    {m + 50, 58},
                                    {s.near(1.04), 84},
                                    {s.near(1.07), 114}})
                           : curve({{s.far(1.04), 116},
                                    {s.far(0.98), 70},
                                    {m - 30, 44},
                                    {m - 8, 14},
                                    {m + 22, 10},
                                    {m + 36, 42},
                                    {s.near(1.0), 72},
                                    {s.near(1.07), 114}});
    // Only fold 1 lies low enough, at y 50, for the knot to show: the oval reaches up to 29. Drawn
    // before the cloth, it looks like a lump pushing out from behind it.
    if (fold == 1)
        c.shape(oval({m + 8, 48}, 25, 19), color.darker(0.12), 4.5); // the knot of hair beneath the cloth
    c.shape(joined(top, curve({{s.near(1.07), 116}, {f + 14, 126}, {s.far(1.04), 116}})), color, 4.8);
    // The creases are the same for each fold and climb as high as y 26, above the crown of fold 1,
    // so they must be held within the outline.
    c.within(top, [&] {
        c.stroke(curve({{m - 30, 100}, {m - 22, 60}, {m + 8, 32}}), 3.4, color.darker(0.5));
        c.stroke(curve({{m + 34, 100}, {m + 34, 62}, {m + 44, 26}}), 3.4, color.darker(0.5));
        c.stroke(curve({{m - 62, 92}, {m - 52, 62}, {m - 36, 40}}), 2.8, color.darker(0.4));
    });
    c.shape(band(s, 94, 113, 10, 1.06), color.lighter(0.22), 4.5);
    c.shape(oval({f + 14, 114}, 9, 10), Color(0xe9e2d0), 3.4);
}

void Hat::scholarCap() {
    drawCap(c, l, s, line + 8);
    Color color = chance.one(0.55) ? black : cloth.main.darker(0.35);
    c.shape(
        straight({{s.far(1.0), 108}, {s.far(0.86), 38}, {m + 4, 22}, {s.near(0.92), 40}, {s.near(1.03), 108}},
                 true),
        color, 4.8);
    // The seam runs from the peak down to the brow, but the turned-up front drawn next covers its
    // lower part, from about y 84.
    c.stroke({{m + 4, 24}, {f + 14, 114}}, 3, color.lighter(0.3), 0);
    c.shape(joined(straight({{s.far(1.05), 114},
                             {s.far(0.98), 70},
                             {f + 12, 84},
                             {s.near(1.0), 70},
                             {s.near(1.08), 114}}),
                   curve({{s.near(1.06), 116}, {f + 14, 124}, {s.far(1.04), 116}})),
            color.lighter(0.1), 4.5);
}

void Hat::beadCrown() {
    drawCap(c, l, s, line + 8);
    c.shape(box(m - 58, 52, 118, 54, 12), black, 4.8);
    c.shape(band(s, 88, 110, 8, 1.02), GoldLight, 4.5);
    pin(c, m, 78, 82, GoldLight);
    // The board lies over the box, and the red strip that follows is its front edge. The strings
    // start at y 62, just beneath that strip.
    c.shape(straight({{m - 104, 52}, {m - 78, 26}, {m + 92, 26}, {m + 108, 52}}, true), black, 4.8);
    c.shape(box(m - 106, 50, 216, 11, 3), Color(0x8c2f27), 4);
    static const std::uint32_t beads[] = {0xf2ead6, 0xa8322a, 0x3f6f63, 0xf2ead6, 0xd9ad52, 0xa8322a};
    for (int i = 0; i < 9; ++i) {
        double x = m - 92 + i * 23.3;
        // The two outer strings on each side carry ten beads and end at y 157; the five in the
        // middle carry six and end at 119, so the long ones hang beside the face.
        int rows = i < 2 || i > 6 ? 10 : 6;
        c.stroke({{x, 62}, {x, 62 + rows * 9.5}}, 1.8, SoftInk, 0);
        // Adding i shifts the colours by one bead from string to string, which makes them run in
        // slanting rows. The 6 must match the length of the table.
        for (int k = 0; k < rows; ++k) c.shape(oval({x, 68 + k * 9.5}, 4, 4), Color(beads[(k + i) % 6]), 1.5);
    }
}

void Hat::helmet() {
    // The three values are set from left to right, and gilt reads plume, so plume has to stay
    // before it. No hair is drawn in this method; bowl, brow piece and side guards cover the head
    // instead.
    bool west = l.culture == 7 || l.culture == 10, plume = h == "plumed-helmet",
         gilt = chance.one(plume ? 0.45 : 0.15);
    Color metal = gilt              ? Color(0xc59a4c)
                  : chance.one(0.3) ? Color(0x6d7478)
                                    : Iron,
          dark = metal.darker(0.45);
    // the guard for neck and cheeks
    for (int side : {-1, 1}) {
        // d is the side as a factor of -1 or 1, so one set of points serves both guards: the
        // outermost point lies 24 away from the face on either side.
        double x = side < 0 ? s.far(1) : s.near(1), d = side;
        Line flap = curve({{x - d * 8, 104},
                           {x + d * 19, 130},
                           {x + d * 24, 200},
                           {x + d * 8, 222},
                           {x - d * 11, 196},
                           {x - d * 4, 150}},
                          true);
        c.shape(flap, west ? metal : cloth.main.darker(0.2), 4.5);
        if (!west)
            c.within(flap, [&] {
                // Seven sagging rows, 16 apart, and the upright lines after them divide the guard
                // into small plates. Both overrun the flap and need its outline to hold them.
                // Guards of bare metal go without.
                for (int k = 0; k < 7; ++k) {
                    c.stroke(curve({{x - 30, 120.0 + k * 16}, {x, 125.0 + k * 16}, {x + 34, 120.0 + k * 16}}),
                             2.4, Ink, 0);
                }
                for (int k = -2; k < 4; ++k)
                    c.stroke({{x + k * 11.0, 110}, {x + k * 11.0, 226}}, 1.5, Color(0x2b2620, 0.7), 0);
            });
    }
    // The feathers come before the bowl, so that the bowl and the knob added later hide the point
    // at m + 2, 30 where they all start.
    if (plume) {
        Color feather = chance.one(0.7)   ? Color(0xa8322a)
                        : chance.one(0.5) ? Color(0xe6dcc4)
                                          : Color(0x36404f);
        // One value in three gives the tuft, the other two both give the tail.
        int kind = chance.below(3);
        if (kind == 0) // a tuft that falls to all sides
            for (int i = -4; i <= 4; ++i)
                lock(c,
                     {{m + 2, 30},
                      {m + i * 9.0, 8.0 + std::abs(i) * 3},
                      {m + i * 15.0, 34.0 + std::abs(i) * 5}},
                     15, feather);
        else // a tail of horse hair, blown to the near side
            for (int i = 0; i < 6; ++i)
                lock(c,
                     {{m + 2, 30},
                      {m + 14, 2.0 + i * 2},
                      {m + 56, 4.0 + i * 7},
                      {m + 96 - i * 4, 30.0 + i * 14}},
                     15, feather.darker(i * 0.05));
    }
    Line bowl = curve({{s.far(1.07), 122},
                       {s.far(1.04), 78},
                       {m - 34, 42},
                       {m + 2, 32},
                       {m + 40, 42},
                       {s.near(1.05), 78},
                       {s.near(1.1), 122}});
    c.shape(joined(bowl, curve({{s.near(1.1), 122}, {f + 14, 130}, {s.far(1.07), 122}})), metal, 5);
    // The shade on the near side reaches out to 1.3, while the bowl ends at 1.1, so it must be
    // drawn within the bowl.
    c.within(bowl, [&] {
        c.fill(
            curve(
                {{m + 26, 30}, {s.near(0.6), 80}, {s.near(0.7), 134}, {s.near(1.3), 134}, {s.near(1.2), 30}},
                true),
            dark.faded(0.55));
        for (int i : {-2, -1, 1, 2})
            c.stroke(curve({{m + 2, 34}, {m + i * 23.0, 64}, {m + i * 33.0, 126}}), 2.8, dark, 0);
    });
    // The brow piece is 18 high at the sides and 46 in the middle, from y 96 to 142, and covers
    // the joint between bowl and face.
    Line brow = joined(
        curve({{s.far(1.12), 112}, {s.far(0.5), 104}, {f + 12, 96}, {s.near(0.6), 104}, {s.near(1.14), 112}}),
        curve(
            {{s.near(1.14), 130}, {s.near(0.6), 134}, {f + 12, 142}, {s.far(0.5), 134}, {s.far(1.12), 130}}));
    c.shape(brow, gilt ? metal.lighter(0.2) : chance.one(0.5) ? GoldLight : metal.lighter(0.2), 4.5);
    if (!west)
        c.shape(straight({{f + 12, 88}, {f + 25, 110}, {f + 12, 134}, {f - 1, 110}}, true),
                gilt ? Color(0xa8322a) : cloth.main, 4);
    c.shape(oval({m + 2, 30}, 9, 9), GoldLight, 4);
    // One set of points, mirrored by side, gives a pair of prongs that rise to y 14. They come
    // last, so their feet lie over the bowl and the brow piece.
    if (l.culture == 3)
        for (int side : {-1, 1})
            c.shape(curve({{m + side * 8.0, 92},
                           {m + side * 52.0, 70},
                           {m + side * 66.0, 14},
                           {m + side * 38.0, 62},
                           {m + side * 8.0, 76}},
                          true),
                    GoldLight, 4);
}

void Hat::turban() {
    // The tests run in order: the yellow turban keeps its colour whatever the robe, and a white
    // robe uses its trim. Only the remaining cases make a pick.
    Color color = h == "yellow-turban"      ? Color(0xd9ab3c)
                  : l.color == "white-robe" ? cloth.trim
                  : chance.one(0.5)         ? Color(0xe9e2d0)
                                            : cloth.main.lighter(0.15);
    // A man's plain turban brings the hairline down to 126; a yellow one leaves it at 118, and a
    // woman's is at 120.
    if (h == "turban" && !l.woman) drawCap(c, l, s, line + 16);
    else drawCap(c, l, s, line + 8);
    tail(s.near(0.98), 100, 26, color.darker(0.18));
    // A y value again: the plain turban rises to 30, the yellow one only to 46.
    double high = h == "turban" ? 30 : 46;
    c.shape(curve({{s.far(1.1), 112},
                   {s.far(1.12), 72},
                   {m - 46, high + 6},
                   {m, high},
                   {m + 48, high + 4},
                   {s.near(1.13), 72},
                   {s.near(1.12), 112},
                   {f + 14, 124}},
                  true),
            color, 4.8);
    // Four folds climb one way and three cross them the other way. Nothing clips them here, so the
    // far end moves in by 0.07 with each fold, from 1.1 to 0.89, to follow the cloth as it
    // narrows.
    for (int i = 0; i < 4; ++i) {
        c.stroke(curve({{s.far(1.1 - i * 0.07), 98.0 - i * 16},
                        {m - 12, 112.0 - i * 20},
                        {s.near(0.9), 66.0 - i * 8}}),
                 3, color.darker(0.45));
        if (i < 3)
            c.stroke(
                curve({{m + 2, 116.0 - i * 9}, {s.near(0.6), 108.0 - i * 13}, {s.near(1.1), 96.0 - i * 16}}),
                3, color.darker(0.45));
    }
    if (h == "turban" && l.culture == 4) {
        c.shape(oval({f + 14, 92}, 9, 12), Color(0xa8322a), 4);
        lock(c, {{f + 14, 78}, {f + 12, 40}, {f + 28, 14}}, 14, Color(0xe9e2d0));
    }
}

void Hat::furHat() {
    if (!l.woman)
        for (int side : {-1, 1}) { // braids before the ears
            double x = side < 0 ? s.far(1.04) : s.near(1.05);
            // Six ovals, 20 high and set 16 apart, overlap into a braid from y 160 to 240;
            // shifting every second one by 3 gives the plaited look.
            for (int k = 0; k < 6; ++k) c.shape(oval({x + (k % 2) * 3, 160.0 + k * 16}, 9, 10), hair, 3);
        }
    drawCap(c, l, s, line + 12);
    Color felt = cloth.main.darker(0.1), fur = chance.one(0.5)   ? Color(0x8a6a48)
                                               : chance.one(0.5) ? Color(0x5b4a3b)
                                                                 : Color(0xd9cdb4);
    double peak = chance.real(18, 44);
    c.shape(curve({{s.far(0.95), 96}, {m - 44, 56}, {m + 4, peak}, {m + 52, 56}, {s.near(0.98), 96}}, true),
            felt, 4.8);
    c.stroke(curve({{m + 4, peak + 4}, {m - 10, 60}, {m - 12, 92}}), 3, felt.darker(0.5));
    c.shape(oval({m + 4, peak}, 8, 8), Color(0xa8322a), 3.6);
    Line rim = band(s, 80, 118, 8, 1.14);
    Line bristly;
    // Every third point moves by 7, outwards from the rim: up in the first half and down in the
    // second. This rests on band giving its top edge first and on both edges having the same
    // number of points. With 60 points, 27 goes up and 30 goes down.
    for (size_t i = 0; i < rim.size(); ++i)
        bristly.push_back(rim[i] + Point{0, i % 3 ? 0.0 : (i < rim.size() / 2 ? -7.0 : 7.0)});
    c.shape(bristly, fur, 4.2);
    for (int i = -8; i <= 8; ++i)
        c.hair({{f + 10 + i * 9.5, 96}, {f + 8 + i * 10.3, 114}}, 4, fur.darker(0.4));
}

void Hat::feltHat() {
    drawCap(c, l, s, line + 12);
    Color felt = chance.one(0.5) ? Color(0xd9cdb4) : cloth.main.lighter(0.1);
    c.shape(curve({{s.far(1.02), 108},
                   {s.far(0.8), 58},
                   {m - 10, 14},
                   {m + 30, 8},
                   {m + 38, 34},
                   {s.near(0.88), 62},
                   {s.near(1.04), 108}},
                  true),
            felt, 4.8);
    c.shape(band(s, 92, 114, 9, 1.12), cloth.trim, 4.5);
    // The studs follow the sag of the band: the middle one is at y 111 and the outermost at 106.8.
    for (int i = -3; i <= 3; ++i) c.fill(oval({f + 12 + i * 21.0, 111 - std::abs(i) * 1.4}, 4, 4), GoldLight);
}

void Hat::strawHat() {
    drawCap(c, l, s, line + 8);
    c.shape(curve({{m - 158, 112},
                   {m - 80, 62},
                   {m, 10},
                   {m + 84, 62},
                   {m + 160, 112},
                   {m + 80, 126},
                   {m, 130},
                   {m - 80, 126}},
                  true),
            Color(0xd0ae68), 4.8);
    // Thirteen ribs spread from the tip towards the brim. The three rings after them sag in the
    // middle, by 10, 12 and 14, which makes the flat shape look like a cone.
    for (int i = -6; i <= 6; ++i)
        c.stroke(curve({{m, 14}, {m + i * 14.0, 70}, {m + i * 24.5, 116}}), 2, Color(0x8a6a35), 0);
    for (int k = 0; k < 3; ++k)
        c.stroke(
            curve(
                {{m - 46 - k * 38.0, 56 + k * 20.0}, {m, 66 + k * 22.0}, {m + 46 + k * 38.0, 56 + k * 20.0}}),
            2, Color(0x8a6a35), 0);
}

void Hat::hood() {
    drawCap(c, l, s, line + 4);
    Color color = l.office == "nun" ? Color(0x566066)
                  : l.woman         ? cloth.trim.lighter(0.15)
                                    : cloth.main.darker(0.2);
    // The outer edge goes from near to far and the opening comes back from far to near, so the
    // cloth is a ring that leaves the face free. The opening's top is near y 100, so the hair of
    // the cap below shows under it.
    Line hood = joined(curve({{s.near(0.98), 262},
                              {s.near(1.34), 236},
                              {s.near(1.28), 120},
                              {s.near(0.8), 54},
                              {m, 38},
                              {s.far(0.82), 54},
                              {s.far(1.26), 120},
                              {s.far(1.3), 236},
                              {s.far(0.98), 262}}),
                       curve({{s.far(1.02), 200},
                              {s.far(0.97), 130},
                              {f - 20, 100},
                              {f + 30, 100},
                              {s.near(0.97), 128},
                              {s.near(1.04), 200}}));
    c.shape(hood, color, 4.8);
    c.stroke(curve({{s.near(1.16), 220}, {s.near(1.14), 130}, {s.near(0.72), 72}}), 3.2, color.darker(0.4));
    c.stroke(curve({{s.far(1.14), 220}, {s.far(1.1), 130}}), 3.2, color.darker(0.4));
}

void Hat::feathers() {
    static const std::uint32_t colors[] = {0xa8322a, 0xe6dcc4, 0x3f6f63, 0xd9ad52, 0x36404f};
    // From the outside inwards, so that the middle feather, the tallest, lies on top of the rest.
    for (int i : {-4, 4, -3, 3, -2, 2, -1, 1, 0}) {
        Line feather = curve({{m + i * 15.0, 104},
                              {m + i * 23.0 - 9, 50},
                              {m + i * 29.0, 8 + std::abs(i) * 9.0},
                              {m + i * 25.0 + 10, 54}},
                             true);
        // The 10 keeps the index from going negative, as % keeps the sign of its left side in C++:
        // i = -4 gives 6 % 5 = 1.
        c.shape(feather, Color(colors[(i + 10 + chance.below(2) * 0) % 5]), 4);
        c.stroke({{m + i * 15.0, 100}, {m + i * 27.0, 24 + std::abs(i) * 9.0}}, 2, Ink);
    }
    // Hair and band follow the feathers to cover the quills, which start around y 104.
    drawCap(c, l, s, line + 6);
    c.shape(band(s, 96, 118, 9, 1.08), Color(0x7a5638), 4.5);
    for (int i = -4; i <= 4; ++i)
        c.shape(
            straight({{f + 12 + i * 17.0 - 6, 104}, {f + 12 + i * 17.0, 120}, {f + 12 + i * 17.0 + 6, 104}},
                     true),
            Color(0xf0e6cf), 2.4);
}

void Hat::looseHair() {
    bool cropped = l.culture == 7;
    // These locks fall behind the cap and so come before it. Each further pair ends 7 wider and 8
    // lower, which frays the ends; cropped hair skips them.
    if (!cropped)
        for (int i = 0; i < 5; ++i)
            for (int side : {-1, 1})
                lock(c,
                     {{m + side * (s.wide - 6), 110},
                      {m + side * (s.wide + 12), 190},
                      {m + side * (s.wide + 4 + i * 7), 262.0 + i * 8}},
                     22, hair);
    drawCap(c, l, s, line);
    // The fringe falls over the finished cap. Its ends alternate between y 122 and 130; for
    // negative odd i the remainder is -1, which still counts as true.
    for (int i = -3; i <= 4; ++i)
        lock(c, {{m + i * 6, 70}, {f + i * 20, 96}, {f + i * 23 - 6, 122.0 + (i % 2 ? 8 : 0)}}, 16, hair);
}

// Also the fallback for strings that drawHeadgear does not know, so it has to work for men and for
// an h that matches none of the tests. Such a person gets the plain cap and perhaps the parted
// hair and jewels below.
void Hat::womensHair() {
    if (h == "high-bun" || h == "phoenix-crown") {
        bun(c, l, m + 4, 46, 34, 36);
        bun(c, l, m + 30, 66, 22, 20);
    }
    if (h == "cloud-bun") {
        bun(c, l, m - 36, 60, 28, 25);
        bun(c, l, m + 42, 58, 28, 26);
        bun(c, l, m + 4, 40, 33, 27);
    }
    if (h == "twin-buns") {
        bun(c, l, m - 52, 66, 25, 27);
        bun(c, l, m + 58, 66, 25, 27);
    }
    if (h == "flower-bun") {
        bun(c, l, m + 44, 62, 36, 31);
        bun(c, l, m + 2, 54, 32, 25);
    }
    drawCap(c, l, s, line + 2, true);
    for (int side : {-1, 1}) { // a lock before each ear
        // Leaves the loop on its first round for anyone who is not a woman, so no locks are drawn.
        if (!l.woman) break;
        double x = side < 0 ? s.far(0.98) : s.near(1.0);
        // Long and loose hair reach 130 below the eye line, other styles 84; only long-hair also
        // gets the thicker lock.
        lock(c,
             {{x, EyeLine - 30},
              {x + side * 6.0, EyeLine + 34},
              {x - side * 2.0, EyeLine + (h == "long-hair" || h == "loose-hair" ? 130 : 84)}},
             h == "long-hair" ? 19 : 12, hair);
    }
    // At 14 or younger the pick is not made at all.
    if (l.age > 14 && chance.one(0.5)) { // hair parted in the middle, lying over the brow
        lock(c, {{f + 6, 96}, {f - 26, 112}, {s.far(0.95), EyeLine - 18}}, 17, hair);
        lock(c, {{f + 8, 96}, {f + 44, 112}, {s.near(0.97), EyeLine - 16}}, 17, hair);
    }
    if (h == "phoenix-crown") {
        Line crown = curve({{m - 62, 98},
                            {m - 74, 62},
                            {m - 40, 50},
                            {m - 24, 18},
                            {m + 4, 4},
                            {m + 32, 18},
                            {m + 48, 50},
                            {m + 80, 62},
                            {m + 68, 98},
                            {m + 4, 108}},
                           true);
        c.shape(crown, GoldLight, 4.6);
        for (int i = -2; i <= 2; ++i) {
            // The two minus signs cancel, so the stones sink towards the sides: y 78 in the
            // middle, then 82, then 86. Odd i, negative ones included, are jade.
            c.shape(oval({m + 4 + i * 24.0, 78 - std::abs(i) * -4.0}, 8, 9), i % 2 ? Jade : Color(0xa8322a),
                    3);
        }
        c.shape(oval({m + 4, 38}, 10, 14), Color(0xa8322a), 3.4);
        ornament(s.far(0.98), 108, true);
        // The crown brings its own pair of hanging ornaments and is worn at any age; the branch
        // after it leaves out people of 14 or younger.
        ornament(s.near(1.02), 108, true);
    } else if (l.age > 14) {
        if (h == "high-bun") pin(c, m + 6, 62, 56, chance.one(0.5) ? GoldLight : Color(0x8fb7a6));
        // Style 0 is a flower with pendants, 1 a flower without, 2 a row of beads. The pick is
        // made for twin-buns too, although they take ribbons instead of a flower.
        int style = chance.below(3);
        if (h == "twin-buns")
            for (int x : {-52, 58}) c.shape(box(m + x - 16, 80, 32, 9, 4), Color(0xb8423a), 3.2);
        else if (style < 2 || h == "flower-bun") ornament(s.near(0.72), 88, style == 0);
        // A test of its own and not an else: with style 2 a flower-bun carries both its flower and
        // the beads, and twin buns both ribbons and beads.
        if (style == 2)
            for (int i = -2; i <= 2; ++i)
                c.shape(oval({m + i * 15.0, 76 + std::abs(i) * 3.0}, 5.5, 5.5), Color(0xf2ead6), 2.6);
    }
}

void drawHeadgear(Canvas& c, const Looks& l, const Skull& s) {
    // Built once, on the first call. A new kind needs a method and an entry here; the women's buns
    // have none on purpose of the lookup below, which sends whatever is not found to womensHair.
    static const std::map<std::string, void (Hat::*)()> kinds = {{"bald", &Hat::bald},
                                                                 {"topknot", &Hat::topknots},
                                                                 {"headband", &Hat::topknots},
                                                                 {"hair-crown", &Hat::topknots},
                                                                 {"gold-crown", &Hat::topknots},
                                                                 {"taoist-crown", &Hat::topknots},
                                                                 {"pheasant-plumes", &Hat::topknots},
                                                                 {"minister-cap", &Hat::ministerCap},
                                                                 {"gauze-cap", &Hat::gauzeCap},
                                                                 {"soft-cap", &Hat::softCap},
                                                                 {"kerchief", &Hat::kerchief},
                                                                 {"scholar-cap", &Hat::scholarCap},
                                                                 {"bead-crown", &Hat::beadCrown},
                                                                 {"helmet", &Hat::helmet},
                                                                 {"plumed-helmet", &Hat::helmet},
                                                                 {"yellow-turban", &Hat::turban},
                                                                 {"turban", &Hat::turban},
                                                                 {"fur-hat", &Hat::furHat},
                                                                 {"felt-hat", &Hat::feltHat},
                                                                 {"straw-hat", &Hat::strawHat},
                                                                 {"hood", &Hat::hood},
                                                                 {"feathers", &Hat::feathers},
                                                                 {"loose-hair", &Hat::looseHair}};
    Hat hat{c, l, s};
    auto kind = kinds.find(l.headgear);
    // The end test has to come first, as kind->second may not be read without an entry. Loose hair
    // is in the map for men, while a woman with it goes to womensHair, which gives her the long
    // locks. The brackets around hat.*kind->second are needed because a call binds tighter than .*
    // does.
    if (kind == kinds.end() || (l.headgear == "loose-hair" && l.woman)) hat.womensHair();
    else (hat.*kind->second)();
}

} // namespace art
