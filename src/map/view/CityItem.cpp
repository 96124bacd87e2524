#include "map/view/CityItem.h"
#include "core/GlobalConstant.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/codes/Armies.h"
#include "data/codes/Places.h"
#include "data/rules/RulesCity.h"
#include "map/view/Figures.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "stage/Movie.h"
#include "stage/Picture.h"
#include "stage/Theme.h"
#include "stage/Widgets.h"
#include <cmath>

using namespace stage;

int CityItem::rank(const City& city) {
    if (city.isMatchCityLook(PlaceKind::AnyCity)) return 3;
    for (int kind : {PlaceKind::Port, PlaceKind::Pass, PlaceKind::Town})
        if (city.isMatchCityLook(kind)) return 2;
    return city.isMatchCityLook(PlaceKind::Village) ? 1 : 0;
}

/// Where its name stands: below what is drawn. The figures of small places lie beside their point of
/// reference.
static Point footOf(const City& city, Point middle) {
    if (city.isMatchCityLook(PlaceKind::AnyCity)) return {middle.x, 206};
    if (city.isMatchCityLook(PlaceKind::Port)) return {middle.x + 12, middle.y + 62};
    if (city.isMatchCityLook(PlaceKind::Pass)) return {middle.x + 44, middle.y + 60};
    if (city.isMatchCityLook(PlaceKind::Mine)) return {middle.x + 44, middle.y + 94};
    if (city.isMatchCityLook(PlaceKind::ScenicLook)) return {middle.x + 44, middle.y + 42};
    return middle + Point{0, 38};
}

/// A place's name and its badges are one to a finger, with the gap between them.
struct Nameplate : Container {
    bool takesPointer(Point local) const override { return bounds().contains(local); }
};

CityItem::CityItem(const City& city, Container& names) : nCityID(city.CityID) {
    name = city.CityID.text();
    const PlaceShape& shape = shapeOf(city.LookID);
    middle = {shape.x, shape.y};
    foot = footOf(city, middle);
    moveTo(city.nX, city.nY);
    figure = &add<Container>();
    state = &add<Container>();
    figure->enabled = state->enabled = false;
    brand = &names.add<Nameplate>();
    brand->name = name;
    brand->buttonMode = buttonMode = true;
}

CityItem::~CityItem() {
    if (brand) brand->remove();
}

bool CityItem::takesPointer(Point local) const {
    bool walled = figure->childCount() > 0 && middle.x > 200;
    return (walled ? Rect{75, 65, 410, 130} : Rect{foot.x - 105, foot.y - 130, 210, 130}).contains(local);
}

void CityItem::setShown(bool shown, bool named) {
    visible = shown;
    brand->visible = shown && named;
}

static constexpr Point hearths[] = {{205, 110}, {350, 112}, {262, 92}};
/// Its flag moves in the wind, and smoke rises from its hearths, more of it where more people live.
void CityItem::wave(double seconds) {
    for (std::size_t i = 0; i < smoke.size(); ++i) {
        double sway = std::sin(seconds * 0.9 + double(i) * 2 + x * 0.01);
        smoke[i]->scaleX = 0.9 + 0.35 * sway;
        smoke[i]->scaleY = 1 + 0.08 * std::sin(seconds * 0.7 + double(i));
        smoke[i]->alpha = 0.75 + 0.25 * sway;
    }
    if (cloth) cloth->scaleX = 0.95 + 0.05 * std::sin(seconds * 2.6 + x * 0.01);
}

Point CityItem::getCenterPoint() const { return Point{x, y} + middle; }

void CityItem::setZoom(double zoom) {
    scale = 1 / zoom;
    brand->setScale(scale);
    if (flag) flag->setScale(scale);
}

void CityItem::showKingIcon(bool shown) {
    if (std::exchange(isSeat, shown) != shown && visible) setCityStatus();
}

/// The player knows the places of his house, and those under attack.
static bool isKnown(const City& city) { return city.isOfOurHouse() || city.EventID == state::War; }
static std::string menOf(const City& city) {
    if (!isKnown(city)) return "......";
    int men = city.getArmyCount();
    return men > 0 ? doNumber(men) : "";
}

/// Armies and caravans that a city houses or serves.
static std::string guestsOf(const City& city) {
    if (!isKnown(city)) return "";
    int armies = 0, caravans = 0;
    if (city.InfluenceID)
        caravans = int(story().getInfluenceBusinessArmyList(city.InfluenceID, city.CityID).size());
    for (const Army* army : city.getCityArmyList()) armies += army->ArmyType != armyType::Caravan;
    return (armies ? "军" + std::to_string(armies) : "") + (armies && caravans ? " " : "") +
           (caravans ? "商" + std::to_string(caravans) : "");
}

void CityItem::setCityStatus() {
    const City* city = getCity(nCityID);
    if (!city) return;
    const Influence* power = city->getInfluence();
    const CityEventRow* event = story().getCityEvent(city->EventID);
    std::string now = city->LookID.text() + city->LevelID.text() + (event ? event->ID.text() : "") +
                      city->Name + (power ? power->InfluenceID.text() + power->Color + power->FlagName : "") +
                      menOf(*city) + (rank(*city) == 3 ? guestsOf(*city) : "") +
                      (city->EventID == state::War ? std::to_string(city->ChengFang / 20) : "") +
                      city->DefaultSpecialArmyIcon + (isSeat ? "K" : "");
    if (now == drawn) return;
    drawn = now;
    std::string movie = "asset/figures/place/" + city->LookID.text() + ".movie";
    showFigure(*figure, movie, city->getLevelFrame(), "cityWaiGuan");
    showFigure(*state, movie, event ? event->EventFrame : 1, "cityZhuangTai");
    drawFlag(*city);
    drawSmoke(*city);
    drawBrand(*city);
    setZoom(1 / scale);
}

void CityItem::drawSmoke(const City& city) {
    std::size_t wanted =
        rank(city) < 3 || figure->childCount() == 0 ? 0 : std::clamp(city.People / 150000 + 1, 1, 3);
    while (smoke.size() > wanted) smoke.back()->remove(), smoke.pop_back();
    while (smoke.size() < wanted) {
        // A wisp that widens and pales as it rises, as over the kilns that are drawn in the land.
        auto& wisp = add<Shape>();
        for (int part = 0; part < 7; ++part) {
            auto edge = [&](double height, double side) {
                return Point{7 * std::sin(height * 5) + 5 * height + side * (1.5 + 6 * height), -52 * height};
            };
            double low = part / 7.0, high = (part + 1) / 7.0;
            wisp.polygon({edge(low, -1), edge(low, 1), edge(high, 1), edge(high, -1)},
                         {.fill = 0x857b6bu, .fillAlpha = 0.62 * (1 - low)});
        }
        Point hearth = hearths[smoke.size()];
        wisp.moveTo(hearth.x, hearth.y);
        wisp.enabled = false;
        smoke.push_back(&wisp);
    }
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
    Point pole = large ? Point{420, 217} : middle + Point{34, 8};
    flag->moveTo(pole.x, pole.y);
}

/// Its name; for the player's own and for places under attack what stands inside; a seal where a former
/// emperor lives.
void CityItem::drawBrand(const City& city) {
    brand->clear();
    const int importance = rank(city);
    const Theme& theme = Theme::current();
    const Influence* power = city.getInfluence();
    auto& ground = brand->add<Shape>();
    double width = importance == 3 ? 16 : 11, height = 0;
    std::vector<TextField*> words;
    auto say = [&](const std::string& text, double size, Color color, bool bold = false) {
        if (text.empty()) return;
        auto& word = brand->add<TextField>(
            text, TextFormat{.font = theme.text("text").font, .color = color, .size = size, .bold = bold});
        word.x = width;
        width += word.textSize().x + 12;
        height = std::max(height, word.textSize().y + 6);
        words.push_back(&word);
    };
    if (isSeat) say("帝", 28, 0xe3b95au, true);
    say(city.Name, importance == 3 ? 30 : importance == 2 ? 26 : 24, theme.color("light"), importance == 3);
    if (importance >= 2) say(menOf(city), 24, theme.color("light"));
    if (importance == 3 && !isSeat) say(guestsOf(city), 22, 0xd9b878u);
    width += (importance == 3 ? 16 : 11) - 12;
    for (TextField* word : words) word->x -= width / 2, word->y = (height - word->textSize().y) / 2 - 1;
    ground.rect({-width / 2, 0, width, height},
                {.fill = theme.color("night"),
                 .fillAlpha = importance == 0 ? 0.62 : 0.9,
                 .fillBottom = theme.color("nightDark")},
                6);
    if (power) ground.rect({-width / 2, height - 5, width, 5}, {.fill = colorOf(power->Color)}, 2);
    if (city.EventID == state::War) { // how long its walls will hold
        double full = std::max(width, 110.0), part = std::clamp(city.ChengFang / 999.0, 0.0, 1.0);
        ground.rect({-full / 2, -13, full, 9}, {.fill = theme.color("nightDark"), .fillAlpha = 0.9}, 4);
        ground.rect({-full / 2 + 2, -11, (full - 4) * part, 5}, {.fill = part < 0.3 ? 0xd0584au : 0x7fb5a4u},
                    2);
    }
    int badges = 0; // three in a row
    for (const std::string& title : split(city.DefaultSpecialArmyIcon, ',')) {
        Picture& icon = brand->add<Picture>("asset/figures/title-" + title + ".png");
        icon.size = {38, 38};
        icon.moveTo(-width / 2 + badges % 3 * 42, height + 5 + badges / 3 * 42);
        ++badges;
    }
    brand->moveTo(x + foot.x, y + foot.y);
}

void CityItem::showBlood(int value, bool green) {
    riseNumber(*this, middle - Point{0, 90}, value, green, 1 / scale);
}

void riseNumber(Container& over, Point from, int value, bool green, double zoom) {
    if (value == 0) return;
    auto& number = over.add<Container>();
    const std::string text = (green ? "+" : "-") + std::to_string(std::abs(value));
    // Land, walls and troops lie behind it: a pale rim keeps it legible.
    for (Point rim : {Point{-2.5, 0}, {2.5, 0}, {0, -2.5}, {0, 2.5}, {0, 0}}) {
        bool last = rim == Point{};
        number
            .add<TextField>(text, TextFormat{.font = Theme::current().text("text").font,
                                             .color = !last   ? 0xfffaf0u
                                                      : green ? 0x2f6355u
                                                              : 0xa8322au,
                                             .size = 36,
                                             .bold = true})
            .moveTo(rim.x, rim.y);
    }
    number.setScale(1 / zoom);
    number.moveTo(from.x - number.width() / 2, from.y);
    number.enabled = false;
    number.tween({.seconds = 0.9, .goals = {{stage::Motion::Y, from.y - 60 / zoom}}, .ease = Ease::QuadOut});
    number.tween({.seconds = 0.4, .goals = {{stage::Motion::Alpha, 0}}, .delay = 0.6, .done = [&number] {
                      number.remove();
                  }});
}

void CityItem::showFire() { playOnce(*this, "burst", {middle.x, middle.y - 30}); }
