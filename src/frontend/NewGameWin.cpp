#include "frontend/NewGameWin.h"
#include "core/Constants.h"
#include "core/Waiting.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "frontend/EnterGame.h"
#include "frontend/Neighbours.h"
#include "frontend/OwnOfficers.h"
#include "frontend/OwnPower.h"
#include "frontend/StoryPowerWin.h"
#include "kit/Alerts.h"
#include "kit/Flags.h"
#include "kit/Music.h"
#include "kit/PowerColumns.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/world/Game.h"
#include "stage/Movie.h"
#include <algorithm>
#include <cmath>

using namespace stage;
using G = GlobalConstant;

NewGameWin::NewGameWin(const std::string& file, const std::string& music, bool isExtra)
    : Window("NewGameWin"), isExtra(isExtra), file(file) {
    if (!openStory()) return;
    setText("mPanel", story().config().StoryName + " · 政权选择");
    auto& list = part<SortedList>("mList");
    auto columns = powerColumns();
    columns.push_back({"难易", 210, [](const Influence& power) {
                           Neighbours around(power);
                           return Cell(around.stars(), around.hardness);
                       }});
    list.setColumns(columns);
    list.onRow<Influence>(
        [this](Influence& power) { openWindow<StoryPowerWin>(power.InfluenceID, this->isExtra); });
    showMap();
    resetInfluenceList();
    onClick("mAdd", [] { windows::open("NewInfluenceInfoWin"); });
    onClick("mEdit", [] { windows::open("NewGame2EditInfluenceWin"); });
    onClick("mWatch", [this] { enterNewGame(GOD_MODE, this->isExtra); });
    if (!music.empty()) setGameMusicByURL(music);
}

bool NewGameWin::openStory() {
    Waiting::say("数据加载中");
    std::string error;
    const bool opened = openGame(file, error);
    Waiting::end();
    if (opened) addOwnOfficers(), story().markSaved(); // that was no order
    else showAlert("数据读取出错！" + error);
    return opened;
}

void NewGameWin::resetInfluenceList() {
    Influences powers = story().getInfluenceList();
    std::erase_if(powers, [](Influence* power) { return power->Selectable <= 0; });
    std::ranges::sort(powers, {}, [](const Influence* power) { // what he has founded himself is on top
        return std::pair(!isOwnOfficer(power->LeaderID), power->InfluenceID.text());
    });
    part<SortedList>("mList").setRows(powers);
    allow("mAdd", OwnPowerOrder::refusalAt());
    showFounded();
}

/// The painted map knows the story's own powers; those that the player has founded stand on it as their
/// seals.
void NewGameWin::showFounded() {
    if (!founded) return;
    founded->clear();
    const ConfigRow& land = story().config();
    for (const Influence* power : part<SortedList>("mList").shown<Influence>()) {
        const City* seat = isOwnOfficer(power->LeaderID) ? getCity(power->Leader()->Position) : nullptr;
        if (!seat) continue;
        constexpr double size = 40;
        Box& seal = addSeal(*founded, power, power->FlagName, size);
        seal.setSize({size, size});
        seal.moveTo(mapSize.x * seat->nX / (land.MapColumns * land.MapUnitWidth) - size / 2,
                    mapSize.y * seat->nY / (land.MapRows * land.MapUnitHeight) - size / 2);
    }
}
void NewGameWin::takeChanges() {
    isChanged = true;
    resetInfluenceList();
}
void NewGameWin::restore() {
    if (!openStory()) return close();
    isChanged = false;
    resetInfluenceList();
}
void NewGameWin::leave() {
    if (!isChanged) return close();
    showConfirm("对剧本所作的改动不会保留，是否离开？", whileOpen([this] { close(); }));
}

bool NewGameWin::isReady() const { return G::dataStoryInfo && !removed(); }

void NewGameWin::showMap() {
    auto& place = part<Box>("mMap");
    auto movie = loadMovie(G::dataStoryInfo->config().InfluenceMap);
    setShown("txtNoMap", !movie);
    if (!movie) return;
    founded = &movie->add<Container>();
    DisplayObject& map = place.adopt(std::move(movie), 0);
    Rect own = map.bounds();
    mapSize = {own.width, own.height};
    double scale = std::min(place.fixedWidth / own.width, place.fixedHeight / own.height);
    map.setScale(scale);
    map.moveTo((place.fixedWidth - own.width * scale) / 2, (place.fixedHeight - own.height * scale) / 2);
    place.buttonMode = true;
    map.on(Event::Click, [this, shown = &map, own](EventInfo& info) {
        tapMap(shown->fromStage(info.stage), {own.width, own.height});
    });
}

/// The power whose place lies nearest.
void NewGameWin::tapMap(Point at, Point size) {
    const ConfigRow& land = G::dataStoryInfo->config();
    double width = land.MapColumns * land.MapUnitWidth, height = land.MapRows * land.MapUnitHeight;
    City* nearest = nullptr;
    auto distance = [&](const City& c) {
        return std::hypot(c.nX - at.x / size.x * width, c.nY - at.y / size.y * height);
    };
    for (City* city : G::dataStoryInfo->getAllCity()) {
        Influence* owner = G::dataStoryInfo->getInfluenceToShow(city->InfluenceID);
        if (owner && owner->Selectable > 0 && (!nearest || distance(*city) < distance(*nearest)))
            nearest = city;
    }
    if (nearest) openWindow<StoryPowerWin>(nearest->InfluenceID, isExtra);
}

void NewGameWin::onRemoved() {
    Window::onRemoved();
    if (G::isNewGame || G::objContainer->childCount()) return;
    closeGame();
    setGameMusic(Music::Title);
}
