#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "map/view/GameMap.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "screens/city/PlaceWindow.h"
#include <algorithm>

/// A city: what opens when the player taps one on the map, and where most orders begin. Arrows lead through
/// his cities.
class CityAffairWin : public PlaceWindow {
  public:
    explicit CityAffairWin(CityId city);
    void refresh() override;

  private:
    void leaf(int step);
};

template <> const bool entered<CityAffairWin> = enterWindow<CityAffairWin, CityId>();

CityAffairWin::CityAffairWin(CityId id) : PlaceWindow(id) {
    auto ours = [this] { return notOurs(); };
    addMenu("城市治理", ours);
    addMenu("人事任命");
    addMenu("外交贸易", ours);
    addMenu("探索研习", ours);
    addMenu("城外建筑", ours);
    addMenu("军事战略");
    addMenu("宫廷内务", [this]() -> std::string {
        if (std::string refusal = notOurs(); !refusal.empty()) return refusal;
        const Influence* power = place()->getInfluence();
        const Hero* ruler = power ? power->Leader() : nullptr;
        if (ruler && ruler->Position == city) return "";
        const City* seat = ruler ? ruler->getPosition() : nullptr;
        return "宫廷设在君主所在的城市，" + (seat ? "他现在" + seat->Name + "。" : "他正领军在外。");
    });
    onClick("mLast", [this] { leaf(-1); });
    onClick("mNext", [this] { leaf(1); });
}

/// The player's cities by name; none for a city of somebody else.
static std::vector<City*> citiesToLeaf(const City* city) {
    if (!city || !city->isOfPlayer()) return {};
    auto all = city->getInfluence()->getCityList(PlaceKind::AnyCity);
    std::stable_sort(all.begin(), all.end(), [](const City* a, const City* b) { return a->Name < b->Name; });
    return all;
}

void CityAffairWin::refresh() {
    PlaceWindow::refresh();
    bool several = citiesToLeaf(place()).size() > 1;
    setShown("mLast", several), setShown("mNext", several);
}

void CityAffairWin::leaf(int step) {
    auto all = citiesToLeaf(place());
    auto found = std::find(all.begin(), all.end(), place());
    if (found == all.end()) return;
    int count = int(all.size());
    city = all[(int(found - all.begin()) + step + count) % count]->CityID;
    refresh();
    if (GameMap* map = GlobalConstant::myGameMap) map->centerOn(city);
}
