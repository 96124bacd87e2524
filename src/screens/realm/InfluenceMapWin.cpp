#include "screens/realm/InfluenceMapWin.h"
#include "core/Screen.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesCity.h"
#include "data/rules/RulesInfluence.h"
#include "kit/Alerts.h"
#include "kit/Flags.h"
#include "kit/PowerColumns.h"
#include "map/view/GameMap.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "screens/realm/ShareWins.h"
#include "stage/Theme.h"
#include <algorithm>

using namespace stage;

template <> const bool entered<InfluenceMapWin> = enterWindow<InfluenceMapWin>();

/// What the buttons of the details open for the chosen power.
static constexpr std::pair<const char*, const char*> detailWindows[] = {
    {"mCity", "InfluenceCityWin"},
    {"mOffical", "InfluenceOfficalWin"},
    {"mLeague", "InfluenceLeagueInformationWin"},
    {"mEconomy", "EconomyStatisticsWin"},
    {"mArmyDetail", "InfluenceArmyCountDetailWin"},
    {"mPeopleDetail", "InfluencePeopleDetailWin"}};

InfluenceMapWin::InfluenceMapWin()
    : LandWin("InfluenceMapWin", [this] {
          if (!sharing) map().keepClear(0, 0, part("mBar").height() + 24); // a shared picture has no bar
          map().show(sharing ? RealmMap::View::Whole : RealmMap::View::Covering);
          part<Button>("mZoom").setChosen(sharing);
          paint();
          writeNames();
          if (sharing) share();
      }) {
    map().placeTapped = [this](CityId city) {
        if (GameMap* land = GlobalConstant::myGameMap) land->centerOn(city);
        close();
    };

    auto& list = part<SortedList>("mPowers");
    auto columns = powerColumns();
    columns.pop_back(); // there is no room for the number of places
    list.setColumns(columns);
    list.setRows(powers());
    list.most = 1;
    list.onRow<Influence>([this](Influence& power) { select(power); });

    onClick("mZoom", [this] {
        const bool whole = map().view() != RealmMap::View::Whole;
        map().show(whole ? RealmMap::View::Whole : RealmMap::View::Covering);
        part<Button>("mZoom").setChosen(whole);
    });
    onClick("mNames", [this] {
        auto& button = part<Button>("mNames");
        button.setChosen(!button.chosen());
        writeNames();
    });
    onClick("mAreas", [this] {
        auto& button = part<Button>("mAreas");
        button.setChosen(!button.chosen());
        map().fade("AreaMark", button.chosen());
        map().repaint();
        writeNames();
    });
    onClick("mShare", [this] { share(); });
    onClick("mToggle", [this] { slide(!part("mList").visible); });
    setShown("mList", false), setShown("mDetails", false);
    part<Button>("mNames").setChosen(true); // whose land is whose comes first

    for (auto& [button, window] : detailWindows) {
        setOn(button, false, "请先在左边选择势力。");
        onClick(button, [this, window = window] { windows::open(window, chosen); });
    }
    onClick("mRank", [] { windows::open("InfluenceRankWin"); });
    setOn("mAreaDetail", false, "请先在左边选择势力。");
    onClick("mAreaDetail", [this] {
        const Influence* power = getInfluence(chosen);
        if (!power) return;
        std::vector<std::string> areas;
        for (AreaId id : power->getWholeArea())
            if (auto* area = story().getCityArea(id)) areas.push_back(area->Area);
        showAlert(areas.empty() ? "未统领任何区域。" : "已统领" + join(areas, ",") + "。");
    });
}

std::vector<Influence*> InfluenceMapWin::powers() const {
    auto all = story().getInfluenceList();
    std::ranges::sort(all, {}, [](const Influence* power) { return power->InfluenceID.text(); });
    std::ranges::stable_partition(all, [](const Influence* power) { return power->isPlayer(); });
    return all;
}

void InfluenceMapWin::paint() {
    const Influence* player = getInfluence(GlobalConstant::InfluenceID);
    if (player) // great works that we have finished: the other parts stay empty
        for (PowerEventId mark : player->Events) map().showFrame(mark.text(), "2");
    for (const Influence* power : powers())
        for (const City* place : power->getCityList(PlaceKind::TerritorialPlace))
            if (place->EventID) map().showFrame(place->CityID.text() + "E", place->EventID.text());
    lands = paintPowers(map(), player);
    map().repaint();
}

void InfluenceMapWin::select(const Influence& power) {
    chosen = power.InfluenceID;
    part<SortedList>("mPowers").setChosen<Influence>({getInfluence(chosen)});
    auto count = [&](int kind) { return std::to_string(power.getCityCount(kind)); };
    const AreaRow* first = nullptr;
    const auto areas = power.getWholeArea();
    if (!areas.empty()) first = story().getCityArea(areas[0]);
    double harvest = 0, business = 0, pay = 0;
    for (const City* place : power.getCityList())
        harvest += place->getCityPerFoodWithoutTax(), business += place->getCityPerWithoutTax();
    for (const Hero* official : power.getOffical()) pay += official->Income;
    setText("txtName", power.InfluenceName + " " + power.getInfluenceStyle());
    setShown("mRank", power.isPlayer() && power.level() > 1);
    setText("txtFamous", std::to_string(power.Famous) + " / " + power.getInfluenceCulture());
    setText("txtPeople", doNumber(power.getPeopleCount()));
    setText("txtCities", count(PlaceKind::AnyCity) + "郡 " + count(PlaceKind::Town) + "镇 " +
                             count(PlaceKind::Village) + "村");
    setText("txtOthers",
            count(PlaceKind::Port) + "港 " + count(PlaceKind::Pass) + "关 " + count(PlaceKind::Mine) + "矿");
    setText("txtArea", doNumber(power.getArea(), 2, "顷"));
    setText("txtOfficals", std::to_string(power.getOffical().size()) + "员");
    setText("txtArmy", doNumber(power.getArmyCount()));
    setText("txtSoldiers", doNumber(power.getSoldierCount()));
    setText("txtMoney", power.getMoney()), setText("txtFood", power.getFood());
    setText("txtHarvest", doNumber(harvest));
    setText("txtBusiness", doNumber(business) + "," + doNumber(pay));
    setText("txtWhole", !first ? "无" : first->Area + (areas.size() > 1 ? "等" : ""));
    for (auto& [button, window] : detailWindows) setOn(button, windows::exists(window), "尚未开放");
    setOn("mAreaDetail", true);

    std::vector<std::string> parts;
    Rect land;
    for (const City* place : power.getCityList()) {
        parts.push_back(place->CityID.text());
        land = land.around(map().boxOf(parts.back()));
    }
    for (AreaId area : areas) parts.push_back(area.text());
    map().bring(land);
    map().blink(std::move(parts));
}

void InfluenceMapWin::writeNames() {
    if (labels) labels->remove(), labels = nullptr;
    if (part<Button>("mNames").chosen())
        labels = &::writeNames(map(), lands, part<Button>("mAreas").chosen());
}

void InfluenceMapWin::share() {
    sharing = !map().isLoaded();
    if (sharing) return;
    if (!getInfluence(GlobalConstant::InfluenceID)) return showAlert("请选择所属势力。");
    const Point size = map().size();
    auto& named = part<Button>("mNames"); // a picture tells whose land it shows
    const bool before = named.chosen();
    named.setChosen(true), writeNames();
    const ImagePtr picture = getZoomDraw(map(), int(size.x), int(size.y));
    named.setChosen(before), writeNames();
    openWindow<ShareAchievement2InfluenceMapWin>(GlobalConstant::InfluenceID, picture);
}

/// Both panels come in from the sides, or leave. The land stays between them.
void InfluenceMapWin::slide(bool in) {
    if (std::exchange(sliding, true)) return;
    if (in) {
        setShown("mList", true), setShown("mDetails", true);
        arrange();
    }
    auto covered = [&](const char* name) { return in ? part(name).width() + 48 : 0; };
    map().keepClear(covered("mList"), covered("mDetails"), part("mBar").height() + 24);
    for (const char* name : {"mList", "mDetails"}) {
        auto& panel = part<Box>(name);
        const double home = panel.x, away = home + (name[1] == 'L' ? -1 : 1) * (panel.size().x + 60);
        if (in) panel.x = away, panel.alpha = 0;
        panel.tween({.seconds = 0.2,
                     .goals = {{Motion::X, in ? home : away}, {Motion::Alpha, in ? 1.0 : 0.0}},
                     .ease = Ease::CircIn,
                     .done = [this, &panel, in] {
                         panel.visible = in, sliding = false;
                         setText("mToggle", in ? "隐" : "显");
                     }});
    }
}
