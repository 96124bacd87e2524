#include "Check.h"
#include "Tiles.h"
#include <algorithm>
#include <gtest/gtest.h>

using namespace land;

static const std::string content = SOURCE_FOLDER "/content";

/// The whole sheet, laid out once for all tests.
struct Sheet {
    Texts texts{content};
    Ground ground{texts};
    Scene scene{ground};
    static Sheet& get() {
        static Sheet sheet;
        return sheet;
    }
};

TEST(Land, EveryPlaceStandsWellAndCanBeReached) {
    Sheet& sheet = Sheet::get();
    for (const std::string& problem : check(sheet.texts, sheet.ground.terrain())) ADD_FAILURE() << problem;
}

TEST(Land, WaterKeepsOffPlaces) {
    Sheet& sheet = Sheet::get();
    for (const Place& place : sheet.texts.places) {
        if (place.look == "L8") continue; // ports reach into it
        Box core{place.box.left + 30, place.box.top + 30, place.box.right - 30, place.box.bottom - 30};
        EXPECT_TRUE(sheet.ground.mask.free(core, Water)) << place.name;
    }
}

TEST(Land, WhoStandsOnDryGroundIsNoShip) {
    Sheet& sheet = Sheet::get();
    const std::string terrain = sheet.ground.terrain();
    int water = 0, dry = 0;
    for (int row = 1; row < cellsDown; row++)
        for (int column = 1; column < cellsAcross; column++) {
            if (terrain[size_t(row) * cellsAcross + column] != '4') continue;
            const double x = west + column * cell, y = north + row * cell; // where the army is drawn
            water++;
            dry += sheet.ground.mask.free({x - 20, y - 20, x + 20, y + 20}, Water);
        }
    EXPECT_GT(water, 1000);
    EXPECT_LT(dry, water / 10);
}

TEST(Land, PostStationsFindFreeGroundBesideTheirCities) {
    Sheet& sheet = Sheet::get();
    for (const Row& row : readTable(content + "/rules/city_station.tsv")) {
        const Place* host = sheet.texts.place(row["CityID"]);
        ASSERT_TRUE(host) << row["Name"];
        const Point at{host->box.left + std::stod(row["nX"]), host->box.top + std::stod(row["nY"])};
        const Box seen{at.x + 43, at.y + 60, at.x + 200, at.y + 160}; // its houses and its name
        EXPECT_TRUE(sheet.ground.mask.free(seen, Water)) << row["Name"];
        for (const Place& place : sheet.texts.places)
            EXPECT_FALSE(place.box.meets(seen)) << row["Name"] << " lies on " << place.name;
    }
}

TEST(Land, NothingShowsWhereTwoTilesMeet) {
    Sheet& sheet = Sheet::get();
    for (Point corner :
         {Point{5000, 5000}, {9000, 3000}, {13000, 4000}, {12000, 13000}}) { // peaks, fields, coast
        art::Canvas whole(240, 120), left(120, 120), right(120, 120);
        double top = corner.y - 60;
        paintMap(whole, sheet.scene, {corner.x - 120, top, corner.x + 120, top + 120});
        paintMap(left, sheet.scene, {corner.x - 120, top, corner.x, top + 120});
        paintMap(right, sheet.scene, {corner.x, top, corner.x + 120, top + 120});
        auto pixel = [](art::Canvas& canvas, int x, int y) {
            cairo_surface_t* surface = cairo_get_target(canvas.cairo());
            cairo_surface_flush(surface);
            return cairo_image_surface_get_data(surface) + y * cairo_image_surface_get_stride(surface) +
                   x * 4;
        };
        int worst = 0;
        for (int y = 0; y < 120; y++)
            for (int x = 100; x < 140; x++)
                for (int part = 0; part < 3; part++)
                    worst = std::max(
                        worst, std::abs(pixel(whole, x, y)[part] -
                                        (x < 120 ? pixel(left, x, y) : pixel(right, x - 120, y))[part]));
        EXPECT_LE(worst, 8) << "at " << corner.x << ", " << corner.y;
    }
}

namespace {
struct Mistake {
    const char* name;
    void (*make)(Texts& texts, std::string& terrain);
    const char *who, *what; ///< what the complaint must name
};
void PrintTo(const Mistake& mistake, std::ostream* out) { *out << mistake.name; }
class Mistakes : public testing::TestWithParam<Mistake> {};

Place& named(Texts& texts, const std::string& name) {
    return *std::find_if(texts.places.begin(), texts.places.end(),
                         [&](const Place& place) { return place.name == name; });
}
void close(std::string& terrain, Point at, int around) {
    for (int y = -around; y <= around; y++)
        for (int x = -around; x <= around; x++)
            if (std::max(std::abs(x), std::abs(y)) == around)
                terrain[cellAt(at + Point{double(x), double(y)} * cell)] = '7';
}
} // namespace

TEST_P(Mistakes, AreFoundAndNamed) {
    const Mistake& mistake = GetParam();
    Texts texts(content);
    std::string terrain(size_t(cellsAcross) * cellsDown, '0');
    ASSERT_TRUE(check(texts, terrain).empty());
    mistake.make(texts, terrain);
    std::vector<std::string> found = check(texts, terrain);
    EXPECT_TRUE(std::any_of(found.begin(), found.end(),
                            [&](const std::string& problem) {
                                return problem.find(mistake.who) != std::string::npos &&
                                       problem.find(mistake.what) != std::string::npos;
                            }))
        << found.size() << " problems, the first: " << (found.empty() ? "" : found.front());
}

INSTANTIATE_TEST_SUITE_P(
    Land, Mistakes,
    testing::Values(
        Mistake{"overlap", [](Texts& t, std::string&) { named(t, "孟津").box = named(t, "洛阳").box; },
                "洛阳", "overlaps 孟津"},
        Mistake{"edge", [](Texts& t, std::string&) { named(t, "番禺").box.bottom = south + 20; }, "番禺",
                "edge"},
        Mistake{"ground", [](Texts& t, std::string& land) { close(land, named(t, "宛").stand, 0); }, "宛",
                "no army"},
        Mistake{"walledIn", [](Texts& t, std::string& land) { close(land, named(t, "汉中").stand, 3); },
                "汉中", "cannot be reached"},
        Mistake{"oneSided", [](Texts& t, std::string&) { named(t, "邺").near.clear(); }, "邺",
                "does not name it"},
        Mistake{"stranger", [](Texts& t, std::string&) { named(t, "许昌").near.push_back("C7777"); }, "许昌",
                "C7777"},
        Mistake{"twice",
                [](Texts& t, std::string&) {
                    auto& near = named(t, "谯").near;
                    near.push_back(near[0]);
                },
                "谯", "twice"},
        Mistake{"sight", [](Texts& t, std::string&) { named(t, "泰山").near = {"C50"}; }, "泰山", "sight"},
        Mistake{"region", [](Texts& t, std::string&) { t.areas["A99"] = "瀛洲"; }, "瀛洲", "no place"},
        Mistake{"cutOff",
                [](Texts& t, std::string&) {
                    for (Place& site : t.founded)
                        if (site.name == "句章") site.box.left += 40, site.box.right += 40;
                },
                "句章", "no picture mingzhou"},
        Mistake{"noPicture", [](Texts& t, std::string&) { t.drawn.erase("97"), t.drawn.erase("98"); },
                "新都农场", "no picture chengdu"}),
    [](auto& info) { return std::string(info.param.name); });
