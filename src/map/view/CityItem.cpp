#include "map/view/CityItem.h"
#include "core/GlobalConstant.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesCity.h"
#include "map/view/Figures.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "stage/Movie.h"
#include "stage/Theme.h"
#include "stage/Widgets.h"
#include <cmath>

using namespace stage;

Color colorOf(const std::string& text) { return Color(std::strtoul(text.c_str(), nullptr, 0)); }
ColorTransform dyed(Color c) { return {(c >> 16 & 255) / 255.f, (c >> 8 & 255) / 255.f, (c & 255) / 255.f}; }

DisplayObject* dyeFlag(Container& flag, const Influence* power, const std::string& letter, double size) {
    DisplayObject* cloth = flag.find("mColor");
    if (cloth) cloth->color = dyed(colorOf(power ? power->Color : "0x5c5245"));
    if (auto* text = flag.find<TextField>("txtName")) {
        text->format.color = colorOf(power ? power->TextColor : "0xf3e8cd");
        text->format.size = size, text->format.bold = true;
        text->setText(letter);
    }
    return cloth;
}

int CityItem::rank(const City& city) {
    if (city.isMatchCityLook(PlaceKind::AnyCity)) return 3;
    for (int kind : {PlaceKind::Port, PlaceKind::Pass, PlaceKind::Town})
        if (city.isMatchCityLook(kind)) return 2;
    return city.isMatchCityLook(PlaceKind::Village) ? 1 : 0;
}

CityItem::CityItem(const City& city, Container& names) : nCityID(city.CityID) {
    name = city.CityID.text();
    const PlaceShape& shape = shapeOf(city.LookID);
    middle = {shape.x, shape.y};
    moveTo(city.nX, city.nY);
    figure = &add<Container>();
    state = &add<Container>();
    figure->enabled = state->enabled = false;
    brand = &names.add<Container>();
    brand->name = name;
    brand->buttonMode = buttonMode = true;
}

CityItem::~CityItem() {
    if (brand) brand->remove();
}

bool CityItem::takesPointer(Point local) const {
    bool walled = figure->childCount() > 0 && middle.x > 200;
    return (walled ? Rect{75, 65, 410, 130} : Rect{middle.x - 100, middle.y - 75, 200, 120}).contains(local);
}

void CityItem::setShown(bool shown, bool named) {
    visible = shown;
    brand->visible = shown && named;
}

void CityItem::wave(double seconds) {
    if (cloth) cloth->scaleX = 0.95 + 0.05 * std::sin(seconds * 2.6 + x * 0.01);
}

Point CityItem::getCenterPoint() const { return Point{x, y} + middle; }

void CityItem::setZoom(double zoom) {
    scale = 1 / zoom;
    brand->setScale(scale);
    if (flag) flag->setScale(scale);
}

void CityItem::showKingIcon(bool shown) {
    if (std::exchange(isSeat, shown) != shown) setCityStatus();
}

/// Men inside, as the player may know them: his own, and those of a place under attack.
static std::string menOf(const City& city) {
    if (!city.isOfPlayer() && city.EventID != "E3") return "";
    int men = city.getArmyCount();
    return men > 0 ? doNumber(men) : "";
}

void CityItem::setCityStatus() {
    const City* city = getCity(nCityID);
    if (!city) return;
    const Influence* power = city->getInfluence();
    const CityEventRow* event = story().getCityEvent(city->EventID);
    std::string now = city->LookID.text() + city->LevelID.text() + (event ? event->ID.text() : "") + city->Name +
                      (power ? power->InfluenceID.text() + power->Color + power->FlagName : "") + menOf(*city) +
                      city->DefaultSpecialArmyIcon + (isSeat ? "K" : "");
    if (now == drawn) return;
    drawn = now;
    std::string movie = "asset/figures/place/" + city->LookID.text() + ".movie";
    showFigure(*figure, movie, city->getLevelFrame(), "cityWaiGuan");
    showFigure(*state, movie, event ? event->EventFrame : 1, "cityZhuangTai");
    drawFlag(*city);
    drawBrand(*city);
    setZoom(1 / scale);
}

void CityItem::drawFlag(const City& city) {
    if (flag) flag->remove(), flag = nullptr, cloth = nullptr;
    const Influence* power = city.getInfluence();
    int importance = rank(city);
    if (!power || importance == 0) return;
    bool large = importance == 3;
    flag = &add<Container>();
    auto movie = loadMovie(large ? "asset/figures/flag.movie" : "asset/figures/flag-small.movie");
    if (!movie) return;
    cloth = dyeFlag(*movie, power, power->FlagName, large ? 34 : 24);
    flag->adopt(std::move(movie));
    Point foot = large ? Point{420, 217} : middle + Point{34, 8};
    flag->moveTo(foot.x, foot.y);
}

void CityItem::drawBrand(const City& city) {
    brand->clear();
    int importance = rank(city);
    const Theme& theme = Theme::current();
    TextFormat letters = theme.text("plate");
    letters.size = importance == 3 ? 30 : importance == 2 ? 26 : 24;
    letters.bold = importance == 3;
    auto& text = brand->add<TextField>(city.Name, letters);
    std::string men = menOf(city);
    TextField* count = men.empty() || importance < 2 ? nullptr : &brand->add<TextField>(men, TextFormat{.color = theme.color("light"), .size = 24});
    double inner = text.textSize().x + (count ? 12 + count->textSize().x : 0);
    double height = text.textSize().y + 6, pad = importance == 3 ? 16 : 11, width = inner + 2 * pad;
    auto& ground = brand->add<Shape>();
    ground.rect({-width / 2, 0, width, height},
                {.fill = theme.color("night"), .fillAlpha = importance == 0 ? 0.62 : 0.9, .fillBottom = theme.color("nightDark")}, 6);
    if (const Influence* power = city.getInfluence())
        ground.rect({-width / 2, height - 5, width, 5}, {.fill = colorOf(power->Color)}, 2);
    brand->setChildIndex(ground, 0);
    text.moveTo(-inner / 2, 2);
    if (count) count->moveTo(inner / 2 - count->textSize().x, height / 2 - count->textSize().y / 2 - 1);
    brand->moveTo(x + middle.x, y + (importance == 3 ? 206 : middle.y + (city.isMatchCityLook(PlaceKind::Mine) ? 70 : 36)));
}

void CityItem::showBlood(int value, bool green) { riseNumber(*this, middle - Point{0, 90}, value, green, 1 / scale); }

void riseNumber(Container& over, Point from, int value, bool green, double zoom) {
    if (value == 0) return;
    auto& number = over.add<Container>();
    const std::string text = (green ? "+" : "-") + std::to_string(std::abs(value));
    // Land, walls and troops lie behind it: a pale rim keeps it legible.
    for (Point rim : {Point{-2.5, 0}, {2.5, 0}, {0, -2.5}, {0, 2.5}, {0, 0}}) {
        bool last = rim == Point{};
        number.add<TextField>(text, TextFormat{.color = !last ? 0xfffaf0u : green ? 0x2f6355u : 0xa8322au, .size = 36, .bold = true})
            .moveTo(rim.x, rim.y);
    }
    number.setScale(1 / zoom);
    number.moveTo(from.x - number.width() / 2, from.y);
    number.enabled = false;
    number.tween({.seconds = 0.9, .goals = {{stage::Property::Y, from.y - 60 / zoom}}, .ease = Ease::QuadOut});
    number.tween({.seconds = 0.4, .goals = {{stage::Property::Alpha, 0}}, .delay = 0.6, .done = [&number] { number.remove(); }});
}

void CityItem::showFire() {
    auto burst = loadMovie("asset/figures/burst.movie");
    if (!burst) return;
    Movie& movie = *burst;
    movie.moveTo(middle.x, middle.y - 30);
    movie.enabled = false;
    adopt(std::move(burst));
    movie.play();
    movie.onFrameReached(movie.frameCount(), [&movie] { movie.remove(); });
}
