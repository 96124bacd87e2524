#include "screens/city/PlacePicture.h"
#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesCity.h"
#include "map/view/GameMap.h"
#include "model/city/City.h"
#include "model/works/TreasureVoyage.h"
#include "stage/Layout.h"
#include "stage/Movie.h"
#include "stage/Painter.h"
#include "stage/Skin.h"
#include <algorithm>

using namespace stage;

static constexpr double pictureWidth = 960, pictureHeight = 480;

/// Which state of a part a value brings: the first up to the first bound, and so on.
struct Banded {
    const char* part;
    int CityFields::*value;
    std::vector<int> bounds;
};
static const Banded banded[] = {{"chengFang", &City::ChengFang, {300, 500, 600, 700, 900}},
                                {"gongYe", &City::GongYe, {100, 200, 300, 500, 600, 700, 800}},
                                {"minSheng", &City::MinSheng, {200, 400, 600, 800}},
                                {"nongYe", &City::NongYe, {100, 200, 300, 400, 500, 600, 700, 800, 900}},
                                {"shangYe01", &City::ShangYe, {300, 700}},
                                {"shangYe02", &City::ShangYe, {200, 400, 600, 800}},
                                {"shangYe03", &City::ShangYe, {100, 200, 300, 500, 700, 800}},
                                {"renKou01", &City::People, {50000, 100000, 300000, 500000, 600000}},
                                {"renKou02", &City::People, {50000, 100000, 300000}},
                                {"renKou03", &City::People, {50000}}};

/// Troops that are seen in the streets.
static const std::pair<const char*, std::vector<const char*>> troops[] = {
    {"che", {"S3"}}, {"qibing", {"S4", "S5", "S12"}}, {"tounu", {"S10", "S11"}}, {"gongnu", {"S6", "S7"}}};

PlacePicture::PlacePicture() : holder(&add<Container>()) {
    independent = true;
    onClick([this] {
        const auto voyage = isChart ? TreasureVoyage::underWay() : std::nullopt;
        if (GameMap* map = GlobalConstant::myGameMap; voyage && map) map->centerOn(voyage->position());
    });
}

/// Two codes mean two kinds of place each.
static BuildingId viewOf(const City& city) {
    // Sights that works found, and all in older games, have the school's code: they show a shrine.
    if (city.BuildingID == "B113" && city.isMatchCityLook(PlaceKind::ScenicLook)) return BuildingId("B121");
    if (city.BuildingID == "B106" && city.Name.ends_with("牧场")) return BuildingId("B7"); // no salt works
    return city.BuildingID;
}

void PlacePicture::show(const City& city) {
    const CityBuildingRow* building = story().getCityBuildingView(viewOf(city));
    std::string path = building ? building->ViewPath : "";
    // The port from which the treasure fleet has sailed shows how far it has come.
    const auto voyage = city.CityID == "X01" ? TreasureVoyage::underWay() : std::nullopt;
    if (voyage) path = TreasureVoyage::chart;
    isChart = buttonMode = voyage.has_value();
    if (path != shown) {
        shown = path;
        holder->clear();
        picture = nullptr;
        if (auto movie = path.empty() ? nullptr : loadMovie(path)) {
            picture = movie.get();
            holder->adopt(std::move(movie));
        }
    }
    if (!picture) return;
    if (voyage) return picture->gotoAndStop(voyage->stage + 1);
    auto state = [this](const char* part, int number) {
        if (Movie* movie = picture->find<Movie>(part))
            movie->gotoAndStop(std::clamp(number, 1, movie->frameCount()));
    };
    int level = city.getValue2Level();
    state("lv", level > 0 ? level + 2 : 1);
    for (auto& part : banded)
        state(part.part, 1 + int(std::count_if(part.bounds.begin(), part.bounds.end(),
                                               [&](int bound) { return city.*part.value > bound; })));
    state("zhiAn", city.ZhiAn > 200 ? 1 : 2); // unrest is what is seen
    state("houGong", 2);
    for (auto& [part, styles] : troops)
        state(part, 1 + std::any_of(styles.begin(), styles.end(), [&](const char* style) {
                        return city.isHaveArmyStyle(ArmyStyleId(style));
                    }));
}

Point PlacePicture::naturalSize(double available) const {
    double width = fixedWidth > 0 ? fixedWidth : std::min(available, pictureWidth);
    return {width, width * pictureHeight / pictureWidth};
}

void PlacePicture::setSize(Point size) {
    mySize = size;
    holder->clip = Rect{0, 0, pictureWidth, pictureHeight};
    holder->scaleX = size.x / pictureWidth, holder->scaleY = size.y / pictureHeight;
}

void PlacePicture::draw(Painter& painter) const {
    Skin::named("portrait").draw(painter, bounds());
    Container::draw(painter);
    Skin::named("portrait.frame").draw(painter, bounds());
}
