#include "map/view/GetPath.h"
#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/Alerts.h"
#include "kit/Dialogue.h"
#include "map/view/LandView.h"
#include "map/view/MenuTool.h"
#include "map/view/RescourceTool.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "model/orders/MarchOrder.h"
#include "model/world/World.h"
#include "stage/Movie.h"
#include "stage/Shape.h"
#include "stage/Stage.h"
#include "stage/Theme.h"
#include <algorithm>
#include <cmath>

using namespace stage;

GetPath::GetPath(LandView& land, const GameMap::Picking& options,
                 std::function<void(const GameMap::Destination*)> answer)
    : land(land), options(options), answer(std::move(answer)) {
    name = "GetPath";
    bar = &buildLayout(*this, "GetPath");
    if (!options.advice.empty()) part<TextField>(*bar, "txtAdvice").setText(options.advice);
    part<Button>(*bar, "mConfirm").setOn(false, "请先点选目的地");
    part(*bar, "mConfirm").onClick([this] { confirm(); });
    part(*bar, "mRefuse").onClick([this] { leave(); });
    part(*bar, "mNear").visible = bool(options.nearby);
    part(*bar, "mNear").onClick([this] {
        const auto list = this->options.nearby;
        leave();
        list();
    });
}

/// Whose way is shown: null when only a spot is chosen, or when the army has gone.
const Army* GetPath::marcher() const { return options.draft ? options.draft.get() : getArmy(options.army); }

/// No round begins and no book opens while he chooses. The small map comes out, if it isn't there: it leads
/// to far goals.
void GetPath::showMenu(bool shown) {
    auto* bars = parent()->find<Container>("mMainTool");
    if (auto* books = bars ? bars->find<RescourceTool>("mRescourceTool") : nullptr) books->setOpen(shown);
    auto* menu = bars ? bars->find<MenuTool>("mMenuTool") : nullptr;
    if (!menu) return;
    menu->alpha = shown, menu->enabled = shown;
    menu->onFold(!shown || !menu->isFolded());
}

void GetPath::onAdded() {
    GlobalConstant::myArmyMoveStatus = true;
    GlobalConstant::winContainer->visible = false;
    showMenu(false);
    land.marks().clear();
    if (!options.sites.empty()) {
        markSites();
        land.lookAt({double(options.sites.front().x), double(options.sites.front().y)});
    }
    land.landTapped = [this](Point point) { tap(point); };
    auto place = [this] { // where the menu was, clear of the small map
        bar->moveTo(canvasWidth - bar->width() - 24, canvasHeight() - bar->height() - 24);
    };
    place();
    on(Event::Resize, [place](EventInfo&) { place(); });
}

void GetPath::onRemoved() {
    land.landTapped = nullptr;
    land.marks().clear();
    GlobalConstant::myArmyMoveStatus = false;
    if (GlobalConstant::winContainer) GlobalConstant::winContainer->visible = true;
    showMenu(true);
}

void GetPath::markSites() {
    const double cell = GlobalConstant::world->terrain.cellWidth;
    auto& squares = land.marks().add<Shape>();
    for (MapPoint site : options.sites)
        squares.rect(
            {site.x - cell / 2 + 3, site.y - cell / 2 + 3, cell - 6, cell - 6},
            {.fill = 0xfff3c8u, .line = 0xb8893au, .lineWidth = 3, .fillAlpha = 0.4, .lineAlpha = 0.8});
}

void GetPath::tapSite(Point point) {
    if (flag && flag->boundsIn(land).contains(land.fromStage(Stage::current()->pointer()))) return end(&goal);
    const double reach = GlobalConstant::world->terrain.cellWidth / 2.0;
    const auto site = std::ranges::find_if(options.sites, [&](MapPoint one) {
        return std::abs(one.x - point.x) <= reach && std::abs(one.y - point.y) <= reach;
    });
    land.marks().clear();
    markSites();
    const bool found = site != options.sites.end();
    part<Button>(*bar, "mConfirm").setOn(found, "请先点选亮处");
    part<TextField>(*bar, "txtAdvice")
        .setText(found ? "就选在这里？点旗帜或“确定”选定，点别处改选。" : "那里不能建造，请点选亮处。");
    if (!found) return;
    goal = {*site, {}, {}, ""};
    if (!marcher()) return plant({double(site->x), double(site->y)}, "");
    const Route& route = GlobalConstant::world->getPath(*marcher(), *site, 1);
    goal.path = route.path;
    showWay(route.grid);
}

void GetPath::plant(Point point, const std::string& words) {
    auto movie = loadMovie("asset/figures/target.movie");
    if (!movie) return;
    if (auto* number = movie->find<TextField>("txtNumber")) {
        number->format.color = 0xfffaf0u, number->format.size = 26, number->format.bold = true;
        number->setText(words);
    }
    movie->moveTo(point.x, point.y);
    movie->setScale(1.3 / land.zoom());
    flag = &land.marks().adopt(std::move(movie));
}

void GetPath::tap(Point point) {
    if (!options.sites.empty()) return tapSite(point);
    World& world = *GlobalConstant::world;
    const Army* army = marcher();
    if (options.army && !army) return leave();
    // The flag is hit where it is drawn.
    if (flag && flag->boundsIn(land).contains(land.fromStage(Stage::current()->pointer()))) return confirm();
    goal = {{int(point.x), int(point.y)}, {}, {}, ""};
    if (army && army->isFighting())
        for (const Army* other : world.armiesNear(goal.point.x, goal.point.y, 70))
            if (other->InfluenceID != army->InfluenceID) goal.otherArmy = other->ArmyID;
    if (!goal.otherArmy) goal.city = land.placeAt(Stage::current()->pointer());
    if (!goal.otherArmy && !goal.city)
        for (const City* city : world.citiesNear(goal.point.x, goal.point.y, 0)) goal.city = city->CityID;
    if (!army) return end(&goal); // nobody marches: a place is named, and that is all
    const Army* enemy = getArmy(goal.otherArmy);
    const City* city = getCity(goal.city);
    if (city) goal.point = World::getCenterPoint(*city);
    if (enemy) goal.point = {enemy->ArmyX, enemy->ArmyY};
    const Route& route = enemy  ? world.getPath(*army, *enemy, 1)
                         : city ? world.getPath(*army, *city, 1)
                                : world.getPath(*army, goal.point, 1);
    goal.path = route.path;
    show(route.grid);
}

/// The way and its flag, with the days that it takes.
int GetPath::showWay(const std::vector<MapPoint>& cells) {
    if (cells.empty()) return 0;
    const Terrain& terrain = GlobalConstant::world->terrain;
    std::vector<Point> way;
    for (MapPoint cell : cells)
        way.push_back({cell.x * double(terrain.cellWidth), cell.y * double(terrain.cellHeight)});
    auto& line = land.marks().add<Shape>();
    line.line(way, {.line = 0x2e2923u, .lineWidth = 13, .lineAlpha = 0.45});
    line.line(way, {.line = 0xf3e8cdu, .lineWidth = 7});
    for (Point p : way)
        line.ellipse({p.x - 9, p.y - 9, 18, 18}, {.fill = 0xa8322au, .line = 0xf3e8cdu, .lineWidth = 3});
    World& world = *GlobalConstant::world;
    const Army& army = *marcher();
    int days = 0;
    if (options.army && army.isFighting()) { // as its plan will say
        MarchOrder march{options.army, goal.city, goal.otherArmy};
        if (!goal.city && !goal.otherArmy) march.spot = {goal.point.x, goal.point.y};
        days = march.way().days;
    } else {
        const City* place = getCity(goal.city);
        const int skip = army.isOut ? 1 : 0; // from a place it first steps out of the gate
        const Route& route =
            place ? world.getPath(army, *place, skip) : world.getPath(army, goal.point, skip);
        days = MarchOrder::along(army, route.path, goal.city).days;
    }
    plant(way.back(), std::to_string(days));
    return days;
}

void GetPath::show(const std::vector<MapPoint>& cells) {
    land.marks().clear();
    const Army* army = marcher();
    if (cells.empty() || !army) return refuse("陛下，此路不可行！");
    part<Button>(*bar, "mConfirm").setOn(!goal.path.empty(), "请先点选别处");
    if (goal.path.empty()) return part<TextField>(*bar, "txtAdvice").setText("他们就在此地，请点选别处。");
    const int days = showWay(cells);
    const City* city = getCity(goal.city);
    const Army* enemy = getArmy(goal.otherArmy);
    std::string where = enemy ? enemy->Name : city ? city->Name : "所选之地";
    if (const Influence* owner =
            city && city->InfluenceID != army->InfluenceID ? city->getInfluence() : nullptr)
        where = owner->InfluenceName + "的" + where;
    part<TextField>(*bar, "txtAdvice")
        .setText("至" + where + "约" + std::to_string(days) + "天。点旗帜或“确定”出发，点别处改道。");
}

void GetPath::confirm() {
    if (!options.sites.empty()) return end(&goal);
    const Army* army = marcher();
    const Influence* power = army ? army->getInfluence() : nullptr;
    if (!power) return leave();
    if (const Army* enemy = getArmy(goal.otherArmy)) {
        if (power->isLeagueWithInfluence(enemy->InfluenceID))
            return refuse("陛下，不能攻击友军“ " + enemy->Name + " ”！");
        return ask("陛下，是否攻击部队“ " + enemy->Name + " ”！");
    }
    if (const City* city = getCity(goal.city)) {
        if (city->InfluenceID == army->InfluenceID) return ask("陛下，是否进入“ " + city->Name + " ”！");
        if (!army->isFighting()) return end(&goal);
        if (power->isLeagueWithInfluence(city->InfluenceID))
            return refuse("陛下，不能攻击友方“ " + city->Name + " ”！");
        return ask("陛下，是否攻击“ " + city->Name + " ”！");
    }
    end(&goal); // open land needs no second word
}

void GetPath::ask(const std::string& question) {
    showConfirm(
        question,
        [self = Ref<GetPath>(this)] {
            if (self) self->end(&self->goal);
        },
        [self = Ref<GetPath>(this)] {
            if (self) self->leave();
        },
        whoAnswers(marcher()->LeaderID)); // a ruler at the head of his men doesn't ask himself
}

void GetPath::refuse(const std::string& reason) {
    leave();
    showAlert(reason);
}

void GetPath::end(const GameMap::Destination* chosen) {
    auto then = std::move(answer);
    const GameMap::Destination copy = goal;
    const bool taken = chosen;
    remove();
    if (then) then(taken ? &copy : nullptr);
}
