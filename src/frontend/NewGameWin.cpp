#include "frontend/NewGameWin.h"
#include "core/Constants.h"
#include "core/Waiting.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "frontend/EnterGame.h"
#include "frontend/NewInfluenceInfoWin.h"
#include "frontend/Neighbours.h"
#include "kit/Alerts.h"
#include "kit/Music.h"
#include "kit/PowerColumns.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "model/world/Game.h"
#include "stage/Movie.h"
#include <algorithm>
#include <cmath>

using namespace stage;
using G = GlobalConstant;

NewGameWin::NewGameWin(const std::string& file, const std::string& music, bool isExtra)
    : Window("NewGameWin"), isExtra(isExtra) {
    Waiting::say("数据加载中");
    std::string error;
    bool opened = openGame(file, error);
    Waiting::end();
    if (!opened) {
        showAlert("数据读取出错！" + error);
        return;
    }
    StoryInfo& game = *G::dataStoryInfo;
    setText("mPanel", game.config().StoryName + " · 政权选择");

    auto& list = part<SortedList>("mList");
    auto columns = powerColumns();
    columns.push_back({"难易", 210, [](const Influence& power) {
                           Neighbours around(power);
                           return Cell(around.stars(), around.hardness);
                       }});
    list.setColumns(columns);
    Influences powers = game.getInfluenceList();
    std::erase_if(powers, [](Influence* power) { return power->Selectable <= 0; });
    std::sort(powers.begin(), powers.end(), [](const Influence* a, const Influence* b) {
        return a->InfluenceID.text() < b->InfluenceID.text();
    });
    list.setRows(powers);
    list.onRow<Influence>(
        [this](Influence& power) { openWindow<NewInfluenceInfoWin>(power.InfluenceID, this->isExtra); });
    showMap();
    onClick("mWatch", [this] { enterNewGame(GOD_MODE, this->isExtra); });
    if (!music.empty()) setGameMusicByURL(music);
}

bool NewGameWin::isReady() const { return G::dataStoryInfo && !removed(); }

void NewGameWin::showMap() {
    auto& place = part<Box>("mMap");
    auto movie = loadMovie(G::dataStoryInfo->config().InfluenceMap);
    setShown("txtNoMap", !movie);
    if (!movie) return;
    DisplayObject& map = place.adopt(std::move(movie), 0);
    Rect own = map.bounds();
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
    if (nearest) openWindow<NewInfluenceInfoWin>(nearest->InfluenceID, isExtra);
}

void NewGameWin::onRemoved() {
    Window::onRemoved();
    if (G::isNewGame || G::objContainer->childCount()) return;
    closeGame();
    setGameMusic(Music::Title);
}
