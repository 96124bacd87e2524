#include "Story.h"
#include "data/PlaceKinds.h"
#include "data/codes/Powers.h"
#include "land/Holdings.h"
#include "land/TileNames.h"
#include <algorithm>
#include <cmath>
#include <fstream>
#include <map>

static const BuildingId cityView("B1"); ///< all cities share it

/// What the master list leaves to the rules: half of the people's goods and lands follow from their number.
static void settle(CityFields& place) {
    place.EventID = CityEventId("E2");
    place.DevelopmentID = DevelopmentId("D5");
    if (isMatchCityLook(place.LookID, PlaceKind::AnyCity)) place.BuildingID = cityView;
    if (place.TechnologyID.empty()) place.TechnologyID = IdList<TechnologyKind>("T1,T19");
    CityExtra& extra = place.ExtraContent;
    if (!extra.money) extra.money = std::round(place.People * 0.5);
    // Great places have their landowners; where few people live, most land is nobody's but the state's.
    if (!extra.private_fields)
        extra.private_fields =
            std::round(place.Area * 0.6 * std::min(1.0, std::pow(place.People / 150000.0, 2)));
    if (!extra.household_big) extra.household_big = std::round(place.People * 0.002);
    if (!extra.household_farm) extra.household_farm = std::round(place.People * 0.02);
}

/// Goods, and what a place copies when it gains one. They stand in the game's table under the places C0
/// (templates) and X0 (what concentrated production can favour).
static std::map<std::string, SpecialityFields> addTemplates(Story& story, const Texts& texts) {
    std::map<std::string, SpecialityFields> known;
    std::vector<SpecialityFields> favoured;
    Sheet sheet(texts.folder / "rules" / "city_speciality_icon.tsv", texts.problems);
    for (auto& line : sheet) {
        SpecialityFields good;
        line.fill(good, tableOf<Speciality>());
        for (auto& icon : story.rules.tCitySpecialityIcon)
            if (icon.Name == good.Name) good.IconPath = icon.IconPath;
        good.CityID = CityId("X0");
        if (line.number("Favoured")) favoured.push_back(good);
        good.CityID = CityId("C0");
        known[good.Name] = good;
        story.goods.push_back(good);
    }
    story.goods.insert(story.goods.end(), favoured.begin(), favoured.end());
    return known;
}

/// The money's worth of a good that lies in a place when the story begins, by level.
static int worthInStock(const CityFields& place) {
    static const std::map<std::string, int> worth = {{"L3", 4000},  {"L4", 7000},  {"L5", 12000},
                                                     {"L6", 18000}, {"L7", 26000}, {"L8", 36000},
                                                     {"L9", 50000}, {"L10", 60000}};
    auto found = worth.find(place.LevelID.text());
    return found == worth.end() ? 2000 : found->second;
}

static void addGoods(Story& story, const Sheet& places,
                     const std::map<std::string, SpecialityFields>& templates) {
    for (auto& place : story.places) {
        auto* line = places.find(place.CityID.text());
        for (auto& name : line->list("Goods")) {
            auto known = templates.find(name);
            if (known == templates.end()) {
                line->wrong("Goods", "no good is called " + name);
                continue;
            }
            SpecialityFields good = known->second;
            good.CityID = place.CityID;
            good.Count = std::min(9999, worthInStock(place) / std::max(1, good.Buy));
            good.Upgrade = std::min(good.Upgrade, place.GongYe); // what it has made so far it can make
            story.goods.push_back(std::move(good));
        }
    }
    int number = 0;
    for (auto& good : story.goods) good.SpecialityID = SpecialityId("S" + std::to_string(++number));
}

/// The whole sheet, or the tiles that the story cuts out of it: everything on the map moves with the cut.
static void spreadMap(Story& story, const Texts& texts) {
    constexpr int tile = 1000, cell = 100, cellsAcross = sheet::columns * tile / cell;
    int left = sheet::firstColumn, top = sheet::firstRow, columns = sheet::columns, rows = sheet::rows;
    if (auto cut = split(story.settings["Tiles"], ','); cut.size() == 4)
        left = std::stoi(cut[0]), top = std::stoi(cut[1]), columns = std::stoi(cut[2]),
        rows = std::stoi(cut[3]);

    std::string land;
    std::ifstream file(texts.terrain);
    for (std::string line; std::getline(file, line);) land += line;
    if (land.empty()) land.assign(cellsAcross * sheet::rows * tile / cell, '0');

    ConfigRow& config = story.config;
    const std::string folder = "story/Roziz_IzaVav/",
                      maps = folder + "images/map/" + story.code; // drawn by tools/land
    config.ThumbMapPath = maps + "-thumb.jpg", config.ArmyThumbMap = maps + "-army.jpg";
    config.CityThumbMap = maps + "-territory.movie", config.InfluenceMap = maps + "-powers.movie";
    const bool ownCountries =
        std::filesystem::exists(texts.folder / "stories" / story.code / "trade_country.tsv");
    config.CityRankFlagPath =
        folder + "swfs/rank/trade" + (ownCountries ? "." + story.code : "") + ".movie"; // by tools/art
    config.MapColumns = columns, config.MapRows = rows, config.MapUnitWidth = config.MapUnitHeight = tile;
    config.MoveColumns = columns * tile / cell, config.MoveRows = rows * tile / cell;
    config.MoveUnitWidth = config.MoveUnitHeight = cell;
    for (int row = 0; row < config.MoveRows; ++row)
        config.MapMatrix += land.substr(((top - sheet::firstRow) * tile / cell + row) * cellsAcross +
                                            (left - sheet::firstColumn) * tile / cell,
                                        config.MoveColumns);
    for (int row = top; row < top + rows; ++row)
        for (int column = left; column < left + columns; ++column)
            story.tiles.push_back(
                {int(story.tiles.size()), "story/Roziz_IzaVav/map/" + sheet::tileName(column, row) + ".jpg"});

    story.west = left * tile, story.north = top * tile;
    for (auto& place : story.places) place.nX -= story.west, place.nY -= story.north;
    std::erase_if(story.places, [&](const CityFields& place) {
        return place.nX < 0 || place.nY < 0 || place.nX >= columns * tile - 300 ||
               place.nY >= rows * tile - 150;
    });
    for (auto& place : story.places) {
        IdList<CityKind> near;
        for (auto id : place.NearCity)
            if (story.place(id)) near.add(id);
        place.NearCity = near;
    }
    CityFields* middle = story.place(CityId(story.settings["Opens"]));
    for (auto& power :
         story.powers) // the player's capital, by its ruler's place, is found when the persons stand
        if (!middle && power.InfluenceID == config.InfluenceID)
            for (auto& place : story.places)
                if (!middle && place.InfluenceID == power.InfluenceID &&
                    isMatchCityLook(place.LookID, PlaceKind::RegularCity))
                    middle = &place;
    if (middle) {
        config.MapX = middle->nX + 280; // the point in the middle of the screen
        config.MapY = middle->nY + 140;
    }
}

/// Places are called what they were called in the story's year.
static void name(Story& story, const Texts& texts) {
    Sheet names(texts.folder / "places" / "names.tsv", texts.problems);
    names.expect({"ID", "From", "Name", "Introduction"});
    for (auto& place : story.places) story.placeNames[place.Name] = place.CityID;
    for (auto& line : names) {
        CityFields* place = story.place(CityId(line.id()));
        if (!place) continue; // not on the map yet
        story.placeNames[line["Name"]] = place->CityID;
        if (line.number("From") > story.year()) continue;
        place->Name = line["Name"];
        if (line.has("Introduction")) place->Introduction = line["Introduction"];
    }
}

void addPlaces(Story& story, const Texts& texts) {
    Sheet places(texts.folder / "places" / "places.tsv", texts.problems);
    places.expect(tableOf<City>(), {"Goods", "Soil", "From"});
    for (auto& line : places) {
        if (line.number("From") > story.year()) continue;
        CityFields place;
        place.Tax = 25, place.FoodPrice = 5;
        place.isAutoBusiness = 1; // whom the land no longer feeds moves on
        line.fill(place, tableOf<City>());
        place.ExtraContent.earth = line.real("Soil", 1); // how rich the harvests of the player are
        settle(place);
        story.places.push_back(std::move(place));
    }
    name(story, texts);

    Sheet owners(texts.folder / "stories" / story.code / "city.tsv", texts.problems);
    owners.expect(tableOf<City>(), {"Soil"});
    auto speaksOf = [&](const CityFields& place, const std::string& id) {
        return place.CityID == id || (*places.find(place.CityID.text()))["AreaID"] == id;
    };
    for (auto& line : owners)
        if (std::ranges::none_of(story.places, [&](auto& place) { return speaksOf(place, line.id()); }))
            line.wrong("ID", "no place " + line.id());
    forEachHolding(owners, story.places, speaksOf, [&](const Sheet::Row& line, CityFields& place) {
        bool wasCity = isMatchCityLook(place.LookID, PlaceKind::AnyCity), one = place.CityID == line.id();
        if (one && line.has("Name") && line["Name"] != place.Name)
            line.wrong("Name", "is called " + place.Name);
        CityId id = place.CityID;
        std::string known = place.Name;
        line.fill(place, tableOf<City>());
        place.CityID = id, place.Name = known;
        place.ExtraContent.earth = line.real("Soil", place.ExtraContent.earth);
        // A town that has grown into a city keeps its middle.
        if (!wasCity && isMatchCityLook(place.LookID, PlaceKind::AnyCity))
            place.nX -= 137, place.nY -= 70, place.BuildingID = cityView;
    });
    for (auto& place : story.places) // who is at home there when the story begins counts as its people
        if (const InfluenceFields* power = story.power(place.InfluenceID)) place.CultureID = power->CultureID;
    for (auto& power : story.powers)
        if (power.Events.has(farmland::WellField) || power.Events.has(farmland::Household)) // owns all land
            for (auto& place : story.places)
                if (place.InfluenceID == power.InfluenceID) place.ExtraContent.private_fields = 0;
    spreadMap(story, texts);
    addGoods(story, places, addTemplates(story, texts));
    std::erase_if(story.rules.tArea, [&](const AreaRow& area) {
        return std::ranges::none_of(story.places, [&](auto& place) { return place.AreaID == area.ID; });
    });
}
