#include "core/Json.h"
#include "data/Lookup.h"
#include "model/orders/Whereabouts.h"
#include "data/StoryInfo.h"
#include "kit/Alerts.h"
#include "kit/Portrait.h"
#include "kit/Window.h"
#include "map/view/GameMap.h"
#include "model/action/Action.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/influence/Throne.h"
#include <nlohmann/json.hpp>

using namespace stage;

/// The capital, and the places, armies and persons that the player has marked, to find them on the map. It is
/// there too while a goal is chosen, when other windows step aside.
class GetPositionWin : public Window {
  public:
    GetPositionWin();
    void refresh() override;
    static Container* layer() { return GlobalConstant::infoContainer; }

  private:
    Box& addItem(const char* list, const std::string& name, const class Hero* face,
                 std::function<bool()> locate);
};

/// The map goes to where this person is or where he is heading, and it is said how long he needs. False when
/// he is nowhere on the map.
bool locateHero(HeroId hero);

template <> const bool entered<GetPositionWin> = enterWindow<GetPositionWin>();

static bool locateCity(CityId id) {
    if (!getCity(id)) return false;
    if (GameMap* map = GlobalConstant::myGameMap) map->centerOn(id);
    return true;
}

static bool locateArmy(ArmyId id) {
    const Army* army = getArmy(id);
    if (!army || (!army->isOutside() && !getCity(army->Position))) return false;
    if (GameMap* map = GlobalConstant::myGameMap) map->centerOn(id);
    return true;
}

bool locateHero(HeroId id) {
    const Hero* hero = getHero(id);
    if (!hero) return false;
    const Whereabouts place = whereIs(*hero);
    if (!place.news.empty()) showAlert(place.news);
    return place.known && (place.army ? locateArmy(place.army) : !place.city || locateCity(place.city));
}

GetPositionWin::GetPositionWin() : Window("GetPositionWin") {}

Box& GetPositionWin::addItem(const char* list, const std::string& name, const Hero* face,
                             std::function<bool()> locate) {
    auto& item = dynamic_cast<Box&>(buildLayout(part<Container>(list), "GetPositionItem"));
    stage::part<Portrait>(item, "mHead").show(face);
    stage::part<TextField>(item, "txtName").setText(name);
    item.buttonMode = true;
    item.onClick([this, locate = std::move(locate)] {
        if (Button::clickSound) Button::clickSound();
        if (!locate()) showAlert("定位失败。");
        close();
    });
    return item;
}

void GetPositionWin::refresh() {
    StoryOpening& marks = story().config().StoryOpenning;
    for (const char* list : {"mCity", "mArmy", "mHero"}) part<Container>(list).clear();
    auto fill = [](auto& ids, auto find, auto add) {
        auto all = ids;
        for (auto id : all)
            if (auto* record = find(id)) add(*record);
            else ids.remove(id); // it is gone, and so is its mark
    };
    auto addCity = [this](City& city) {
        addItem("mCity", city.Name, city.Leader(), [id = city.CityID] { return locateCity(id); }).name =
            "to" + city.CityID.text();
    };
    const Influence* power = getInfluence(GlobalConstant::InfluenceID);
    if (City* seat = power ? seatOf(*power) : nullptr; seat && !seat->isGetPosition()) addCity(*seat);
    fill(marks.markedCities, getCity, addCity);
    fill(marks.markedArmies, getArmy, [this](Army& army) {
        addItem("mArmy", army.Name, army.Leader(), [id = army.ArmyID] { return locateArmy(id); });
    });
    fill(marks.markedHeroes, getHero, [this](Hero& hero) {
        addItem("mHero", hero.getFullName(), &hero, [id = hero.HeroID] { return locateHero(id); });
    });
    for (const char* list : {"mCity", "mArmy", "mHero"})
        setShown(std::string(list) + "Head", part<Container>(list).childCount() > 0);
}
