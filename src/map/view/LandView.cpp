#include "map/view/LandView.h"
#include "core/GlobalConstant.h"
#include "core/Member.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "data/rules/RulesCity.h"
#include "map/view/ArmyItem.h"
#include "map/view/CityItem.h"
#include "map/view/FleetItem.h"
#include "map/view/Figures.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/works/TreasureVoyage.h"
#include "model/works/GreatWorks.h"
#include "model/world/World.h"
#include "stage/Layout.h"
#include "stage/Movie.h"
#include "stage/Stage.h"
#include <algorithm>
#include <cmath>
#include <unordered_set>

using namespace stage;

LandView::LandView() {
    forgetFigures();
    ground = &add<Container>();
    for (Container** layer :
         {&tiles, &scenery, &cities, &armies, &fleets, &names, &plates, &effectLayer, &clouds, &markLayer})
        *layer = &ground->add<Container>();
    tiles->enabled = true;
    effectLayer->enabled = markLayer->enabled = false; // clouds take taps: nobody visits what he can't see
    const ConfigRow& header = story().config();
    mapSize = {double(header.MapColumns) * header.MapUnitWidth,
               double(header.MapRows) * header.MapUnitHeight};
    ground->setScale(1.4);
    drawTiles();
    drawScenery();
    listen();
    every(1000 / 60.0, [this] { step(); });
    every(100, [this] { wave(); });
}

void LandView::drawTiles() {
    const ConfigRow& header = story().config();
    const auto& list = story().getMapPath();
    if (tilePictures.empty())
        for (std::size_t i = 0; i < list.size() && header.MapColumns > 0; ++i) {
            Picture& tile = tiles->add<Picture>();
            tile.moveTo(double(i % header.MapColumns) * header.MapUnitWidth,
                        double(i / header.MapColumns) * header.MapUnitHeight);
            tilePictures.push_back(&tile);
        }
    for (std::size_t i = 0; i < tilePictures.size(); ++i) // a pixel of overlap closes the seams
        tilePictures[i]->showInView(list[i].MapPath, {header.MapUnitWidth + 1.0, header.MapUnitHeight + 1.0});
    mapChanges = story().nMapChanges;
}

/// Landmarks that move, for players who want them. In the tutorial they are the instructions.
static bool wantsScenery() { return settings().FullView > 0 || GlobalConstant::isTrainingMode; }
void LandView::drawScenery() {
    scenery->clear();
    scenes.clear();
    hasScenery = wantsScenery();
    if (!hasScenery) return;
    for (const ViewRow* row : story().getViewList()) {
        auto& item = scenery->add<Container>();
        item.moveTo(row->PositionX, row->PositionY);
        item.enabled = !row->Click.empty();
        item.visible = false; // its movie is read when it first comes into view
        if (item.enabled)
            item.onClick([this, &item, row] {
                if (!isTap() || GlobalConstant::myArmyMoveStatus || item.childCount() > 1) return;
                auto shown = loadMovie(row->Click);
                if (!shown) return;
                Movie& movie = *shown;
                startled = movie;
                item.adopt(std::move(shown));
                movie.onFrameReached(movie.frameCount(), [&movie] { movie.remove(); });
            });
        scenes.push_back({&item, row});
    }
}

/// Fog lies over what the player hasn't seen.
void LandView::drawClouds() {
    const ConfigRow& header = story().config();
    std::string now = header.ShowMask > 0 ? header.MaskArea : "";
    if (now == cloudsFor) return;
    cloudsFor = now;
    std::vector<int> covered;
    for (auto& index : split(now, ',')) covered.push_back(std::atoi(index.c_str()));
    auto at = [&](const DisplayObject& cloud) {
        return int(cloud.y / header.MapUnitHeight) * header.MapColumns + int(cloud.x / header.MapUnitWidth);
    };
    for (auto& cloud : clouds->children()) {
        auto still = std::find(covered.begin(), covered.end(), at(*cloud));
        if (still != covered.end()) covered.erase(still);
        else
            cloud->tween({.seconds = 0.5,
                          .goals = {{stage::Motion::Alpha, 0}},
                          .ease = Ease::SineInOut,
                          .done = [c = cloud.get()] { c->remove(); }});
    }
    for (int index : covered) {
        if (index < 0 || header.MapColumns <= 0) continue;
        Picture& cloud = clouds->add<Picture>("asset/figures/fog.png");
        cloud.moveTo(index % header.MapColumns * header.MapUnitWidth,
                     index / header.MapColumns * header.MapUnitHeight);
        cloud.size = {header.MapUnitWidth + 1.0, header.MapUnitHeight + 1.0};
    }
}

CityItem* LandView::getCityItem(CityId city) const {
    auto found = cityItems.find(city);
    return found == cityItems.end() ? nullptr : found->second;
}
CityId LandView::placeAt(Point onStage) const {
    for (const DisplayObject* at = Stage::current()->objectAt(onStage); at && at != this; at = at->parent())
        if (at->parent() == cities || at->parent() == names) return CityId(at->name);
    return {};
}
ArmyItem* LandView::getArmyItem(ArmyId army) const {
    auto found = armyItems.find(army);
    return found == armyItems.end() ? nullptr : found->second;
}

/// What stands farther south covers what stands behind it.
template <class Item> static void sortIn(Container& layer, Item& item, double foot) {
    int place = 0;
    for (auto& other : layer.children())
        if (other.get() != &item && other->y <= foot) ++place;
    layer.setChildIndex(item, place);
}

void LandView::takeArmies() {
    World* world = GlobalConstant::world;
    if (!world) return;
    for (ArmyId id : world->armiesOnMap()) {
        const Army* army = getArmy(id);
        if (!army || armyItems.contains(id)) continue;
        ArmyItem& item = armies->add<ArmyItem>(*army, *plates);
        item.visible = false;
        auto tapped = [this, id] {
            if (armyTapped && isTap() && !GlobalConstant::myArmyMoveStatus) armyTapped(id);
        };
        item.onClick(tapped);
        item.nameplate().onClick(tapped);
        armyItems[id] = &item;
    }
}

void LandView::showFleet() {
    const auto voyage = TreasureVoyage::underWay();
    if (!voyage) {
        if (fleet) fleet->remove();
        fleet = nullptr;
        return;
    }
    const MapPoint at = voyage->position();
    const Point point{double(at.x), double(at.y)};
    if (!fleet) {
        fleet = &fleets->add<FleetItem>(point);
        fleet->onClick([this] {
            if (fleetTapped && isTap() && !GlobalConstant::myArmyMoveStatus) fleetTapped();
        });
    }
    fleet->aim(point);
    if (!holdArmies) fleet->sail(1);
    fleet->setZoom(zoom());
}
void LandView::sailFleet(double progress) {
    if (fleet) fleet->sail(progress);
}

void LandView::refresh() {
    if (mapChanges != story().nMapChanges) drawTiles();
    if (hasScenery != wantsScenery()) drawScenery();
    drawClouds();
    for (City& city : story().tCity) {
        if (cityItems.contains(city.CityID)) continue;
        CityItem& item = cities->add<CityItem>(city, *names);
        item.setShown(false, false);
        auto tapped = [this, id = city.CityID] {
            if (cityTapped && isTap() && !GlobalConstant::myArmyMoveStatus) cityTapped(id);
        };
        item.onClick(tapped);
        item.nameplate().onClick(tapped);
        sortIn(*cities, item, item.y);
        cityItems[city.CityID] = &item;
    }
    std::erase_if(cityItems,
                  [](auto& entry) { return !getCity(entry.first) && (entry.second->remove(), true); });
    std::unordered_set<CityId> seats; // where former emperors live, unless an emperor rules there
    for (const Hero* king : story().getPastKing2())
        if (const City* city = getCity(king->Position)) {
            const Influence* power = city->getInfluence();
            if (!power || power->StyleID != rank::Emperor) seats.insert(city->CityID);
        }
    for (auto& [id, item] : cityItems) item->showKingIcon(seats.contains(id));
    if (!holdArmies) {
        World* world = GlobalConstant::world;
        std::erase_if(armyItems, [&](auto& entry) {
            if (world && world->isOnMap(entry.first) && getArmy(entry.first))
                return entry.second->setPosition(), false;
            if (entry.second->visible && !getArmy(entry.first) && !GlobalConstant::myActionStatus)
                playOnce(*effectLayer, "dismiss",
                         {entry.second->x, entry.second->y}); // the player has sent it home
            return entry.second->remove(), true;
        });
        takeArmies();
    }
    showFleet();
    if (World* world = GlobalConstant::world) world->changedCities.clear(), world->changedArmies.clear();
    itemsZoom = 0;
    showItems();
}

void LandView::refreshCity(CityId city) {
    CityItem* item = getCityItem(city);
    if (item && item->visible) item->setCityStatus();
}

void LandView::showItems() {
    // Sprites reach a screen's half beyond the view, so a short way needs no new ones.
    Rect view = seen(0.12);
    bool everything = itemsZoom != zoom();
    if (!everything && std::abs(view.x - itemsView.x) < 60 && std::abs(view.y - itemsView.y) < 60) return;
    itemsZoom = zoom(), itemsView = {view.x, view.y};
    if (fleet) fleet->setZoom(zoom());
    bool changed = everything;
    for (auto& [id, item] : cityItems) {
        bool near = view.touches({item->x, item->y - 60, 560, 400});
        if (near && (everything || !item->visible)) item->setZoom(zoom()), item->setCityStatus();
        changed |= item->visible != near;
        item->visible = near;
    }
    for (auto& [id, item] : armyItems) {
        bool was = item->visible;
        if (everything) item->visible = false;
        showArmy(*item);
        changed |= item->visible != was;
    }
    if (!scenes.empty()) {
        const Influence* player = getInfluence(GlobalConstant::InfluenceID);
        const Rect around = seen(0.5);
        for (Scene& scene : scenes) { // what set out in this room drifts on, wherever the view goes
            if (!around.contains({scene.item->x, scene.item->y})) continue;
            const auto& needs = scene.row->Events;
            bool fits =
                needs.empty() || (player && std::any_of(needs.begin(), needs.end(),
                                                        [&](PowerEventId e) { return stands(e, *player); }));
            scene.item->visible = fits;
            if (scene.item->visible && !std::exchange(scene.read, true))
                if (auto movie = loadMovie(scene.row->Path)) scene.item->adopt(std::move(movie));
        }
    }
    if (changed) placeNames();
}

void LandView::showArmy(ArmyItem& item) {
    bool near = seen(0.12).touches({item.x - 150, item.y - 150, 300, 300});
    if (near && !item.visible) item.setZoom(zoom()), item.setArmyStatus();
    item.visible = near;
}

void LandView::placeNames() {
    namesPlaced = Clock::main().now();
    std::vector<std::pair<int, CityItem*>> shown;
    for (auto& [id, item] : cityItems) {
        const City* city = item->visible ? getCity(id) : nullptr;
        if (city) // whose walls are under attack is named like a city
            shown.push_back({city->EventID == state::War ? 3 : CityItem::rank(*city), item});
        else item->setShown(false, false);
    }
    std::sort(shown.begin(), shown.end(), [](auto& a, auto& b) {
        return a.first != b.first ? a.first > b.first : a.second->nCityID.text() < b.second->nCityID.text();
    });
    std::vector<ArmyItem*> rows; // who stands farther south covers who stands behind him
    for (auto& [id, item] : armyItems)
        if (item->visible) rows.push_back(item);
        else item->takePlate();
    std::sort(rows.begin(), rows.end(), [](ArmyItem* a, ArmyItem* b) {
        return a->y != b->y ? a->y < b->y : a->nArmyID.text() < b->nArmyID.text();
    });
    for (ArmyItem* item : rows) item->bringToFront();

    std::vector<Rect> taken;
    auto isFree = [&](const Rect& room) {
        return std::none_of(taken.begin(), taken.end(),
                            [&](const Rect& other) { return other.touches(room); });
    };
    // Cities and whoever is under attack first. Then armies, the player's before others: their plates step
    // aside, where it can be without covering anybody. Smaller places have what is left.
    auto small = std::find_if(shown.begin(), shown.end(), [](auto& entry) { return entry.first < 3; });
    for (auto entry = shown.begin(); entry != small; ++entry) {
        entry->second->setShown(true, true);
        taken.push_back(entry->second->brandIn(*ground));
    }
    std::stable_partition(rows.begin(), rows.end(), [](ArmyItem* item) {
        const Army* army = getArmy(item->nArmyID);
        return army && GlobalConstant::isPlayer(army->InfluenceID);
    });
    for (ArmyItem* item : rows) {
        const auto before =
            holdArmies ? item->side : ArmyItem::Below; // on the march it stays where it is, if it can
        item->side = ArmyItem::Nowhere;
        for (bool overFigures : {false, true})
            for (auto side : {before, ArmyItem::Below, ArmyItem::Right, ArmyItem::Left, ArmyItem::Above}) {
                if (item->side != ArmyItem::Nowhere || side == ArmyItem::Nowhere) continue;
                const Rect room = item->plateAt(side);
                auto covered = [&](ArmyItem* other) {
                    return other != item && other->figureRoom().touches(room);
                };
                if (isFree(room) && (overFigures || std::none_of(rows.begin(), rows.end(), covered)))
                    item->side = side;
            }
        if (item->side != ArmyItem::Nowhere) taken.push_back(item->plateAt(item->side));
        item->takePlate();
    }
    for (auto entry = small; entry != shown.end(); ++entry) {
        entry->second->setShown(true, true);
        const Rect room = entry->second->brandIn(*ground);
        const bool free = isFree(room);
        entry->second->setShown(true, free);
        if (free) taken.push_back(room);
    }
}
