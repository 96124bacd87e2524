#include "map/view/ArmyItem.h"
#include "core/GlobalConstant.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Armies.h"
#include "data/rules/RulesInfluence.h"
#include "map/view/CityItem.h"
#include "map/view/Figures.h"
#include "model/army/Army.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/world/World.h"
#include "stage/Layout.h"
#include "stage/Movie.h"
#include "stage/Theme.h"
#include "stage/Widgets.h"
#include <cmath>

using namespace stage;

int headingOf(Point from, Point to) {
    double dx = to.x - from.x, dy = to.y - from.y, across = std::abs(dx), down = std::abs(dy);
    if (down > 2.4 * across) return dy < 0 ? 5 : 6;
    if (across > 2.4 * down) return dx < 0 ? 8 : 7;
    return dy < 0 ? (dx < 0 ? 2 : 1) : dx < 0 ? 3 : 4;
}

ArmyItem::ArmyItem(const Army& army, Container& plates) : nArmyID(army.ArmyID) {
    name = army.ArmyID.text();
    figure = &add<Container>(), marks = &add<Container>(), flag = &add<Container>();
    figure->enabled = marks->enabled = false;
    brand = &plates.add<Container>();
    brand->buttonMode = buttonMode = true;
    setPosition();
    auto way = army.getArmyPath();
    if (!way.empty()) turnTo({double(way.front().x), double(way.front().y)});
}

ArmyItem::~ArmyItem() {
    if (brand) brand->remove();
}

Rect ArmyItem::figureRoom() const { return {x - 36, y - 58, 74, 80}; }

Rect ArmyItem::plateAt(Side at) const {
    const Point size = plate * scale;
    switch (at) {
    case Right: return {x + 76, y - 20 - size.y / 2, size.x, size.y}; // past the flag
    case Left: return {x - 42 - size.x, y - 20 - size.y / 2, size.x, size.y};
    case Above: return {x - size.x / 2, y - 84 - size.y, size.x, size.y};
    default: return {x - size.x / 2, y + 34, size.x, size.y};
    }
}

void ArmyItem::takePlate() {
    brand->visible = visible && side != Nowhere;
    if (!brand->visible) return;
    const Rect room = plateAt(side);
    brand->moveTo(room.x, room.y);
    brand->alpha = alpha;
}

void ArmyItem::setPosition() {
    if (const Army* army = getArmy(nArmyID)) moveTo(army->ArmyX, army->ArmyY);
    alpha = 1;
}

void ArmyItem::setZoom(double zoom) {
    scale = 1 / zoom;
    brand->setScale(scale);
}

void ArmyItem::turnTo(Point target) {
    if (std::abs(target.x - x) + std::abs(target.y - y) < 1) return;
    int heading = headingOf({x, y}, target);
    if (std::exchange(nDirection, heading) != heading) drawFigure();
}

void ArmyItem::stride(double walked) { figure->y = -5 * std::abs(std::sin(walked * 0.06)); }

/// The movie for what it is, where it stands and who leads it.
static std::string movieOf(const Army& army) {
    const std::string folder = "asset/figures/army/";
    auto there = [&](const std::string& file) {
        return !file.empty() && hasFigure(folder + file + ".movie");
    };
    const bool water = army.checkWater();
    switch (army.kind()) {
    case Army::Caravan: return folder + (water ? "caravan-boat" : "caravan") + ".movie";
    case Army::Explorers:
    case Army::Settlers: return folder + (water ? "team-boat" : "team") + ".movie";
    case Army::Camp: return folder + "camp.movie";
    case Army::Tower: return folder + "tower.movie";
    case Army::Fortress: return folder + "fortress.movie";
    case Army::Trap: return folder + "trap.movie";
    case Army::Ambush: return folder + "ambush.movie";
    case Army::Mission: return folder + "T10.movie";
    case Army::Migrants: return folder + "T13.movie";
    default: break;
    }
    if (water) return folder + (there(army.BoatStyle.text()) ? army.BoatStyle.text() : "boat") + ".movie";
    const int men = army.getArmyCount();
    const std::string strength = men >= 50000 ? "-1" : men >= 30000 ? "-2" : men >= 20000 ? "-3" : "-4";
    if (army.kind() == Army::Transport) return folder + "Send01" + strength + ".movie";
    if (const Hero* leader = army.Leader()) {
        if (std::string own = leader->getHeroSolo(); there(own)) return folder + own + ".movie";
        const OfficeRow* office = leader->Sex == "男" ? story().getOffical(leader->OfficalID) : nullptr;
        if (const Influence* power = army.getInfluence(); office && power)
            if (std::string ofOffice = office->SoloID.exactly(power->CultureID); there(ofOffice))
                return folder + ofOffice + ".movie";
    }
    int slot = 0;
    while (slot < 4 && army.ArmyCount.slot[slot] == 0) ++slot;
    const std::string style = army.ArmyStyle.slot[army.ArmyCount.slot[slot] ? slot : 0].text() + strength;
    return folder + (there(style) ? style : "S1" + strength) + ".movie";
}

void ArmyItem::drawFigure() {
    if (!movie.empty()) showFigure(*figure, movie, nDirection);
}

void ArmyItem::setArmyStatus() {
    const Army* army = getArmy(nArmyID);
    if (!army) return; // it has gone, and the day that shows it isn't over
    const Influence* power = army->getInfluence();
    const std::string file = movieOf(*army), men = doNumber(army->getArmyCount());
    const bool unseen =
        GlobalConstant::world && !GlobalConstant::world->terrain.under(army->ArmyX, army->ArmyY).isVisible;
    std::string now = file + men + army->Name + army->Status.text() + (unseen ? "-" : "+") +
                      std::to_string(army->Morale / 10) + std::to_string(army->StartDays > 0) +
                      (power ? power->InfluenceID.text() + power->Color : "");
    if (now == drawn) return;
    drawn = now;
    const bool wasWork = movie.empty();
    if (army->kind() >= Army::Camp && army->kind() <= Army::Ambush) {
        movie.clear(); // a field work has no heading: being built, standing
        showFigure(*figure, file, army->StartDays > 0 ? 1 : 2);
    } else if (std::exchange(movie, file) != file || figure->childCount() == 0) {
        if (wasWork && figure->childCount()) playOnce(*this, "dismiss", {}); // the work is taken down
        drawFigure();
    }
    figure->alpha = unseen ? 0 : 1;
    marks->clear();
    const char* mark = army->Status == spirits::High    ? "asset/figures/cheer.movie"
                       : army->Status == spirits::Chaos ? "asset/figures/chaos.movie"
                                                        : nullptr;
    if (mark && (army->isFighting() || army->kind() == Army::Transport))
        if (auto sign = loadMovie(mark)) // some generals are tall
            sign->moveTo(0, std::min(-70.0, figure->bounds().y - 6)), marks->adopt(std::move(sign));
    drawBrand(*army);
    setZoom(1 / scale);
}

void ArmyItem::drawBrand(const Army& army) {
    flag->clear();
    brand->clear();
    const Theme& theme = Theme::current();
    const Influence* power = army.getInfluence();
    const Hero* leader = army.Leader();
    if (auto banner = army.kind() == Army::Caravan ? nullptr : loadMovie("asset/figures/flag-small.movie")) {
        const std::string family = leader ? leader->FamilyName : "";
        dyeFlag(*banner, power, family, family.size() > 3 ? 18 : 24);
        banner->moveTo(38, -12);
        flag->adopt(std::move(banner));
    }
    // Whose it is, how many men, and how they feel. The name says who leads it; "军" only takes room.
    std::string title = army.Name;
    if (title.size() > 6 && title.ends_with("军")) title.resize(title.size() - 3);
    auto& text = brand->add<TextField>(
        title, TextFormat{.font = theme.text("text").font, .color = theme.color("light"), .size = 24});
    auto& men = brand->add<TextField>(
        doNumber(army.getArmyCount()),
        TextFormat{.font = theme.text("text").font, .color = 0xe3c98au, .size = 24, .bold = true});
    plate = {text.textSize().x + men.textSize().x + 30, text.textSize().y + 8};
    auto& ground = brand->add<Shape>();
    ground.rect({0, 0, plate.x, plate.y}, {.fill = 0x3b342bu, .fillAlpha = 0.88}, 5);
    ground.rect({0, plate.y - 4, plate.x * std::clamp(army.Morale, 0, 100) / 100.0, 4},
                {.fill = theme.color(army.Morale < 40 ? "seal" : "jade")});
    brand->setChildIndex(ground, 0);
    text.moveTo(10, 2);
    men.moveTo(plate.x - 10 - men.textSize().x, 2);
}

void ArmyItem::showBlood(int value, bool green) { riseNumber(*this, {0, -90}, value, green, 1 / scale); }

void ArmyItem::speak(const std::string& text) {
    auto& words = add<Plate>(text, "hint");
    words.setSize(measure(words, 420));
    words.setScale(scale);
    words.moveTo(-words.width() / 2, -268 - words.height()); // above his face and the name of his skill
    words.enabled = false;
    words.tween({.seconds = 0.3, .goals = {{stage::Motion::Alpha, 0}}, .delay = 0.9, .done = [&words] {
                     words.remove();
                 }});
}
