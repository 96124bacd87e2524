#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "model/city/City.h"
#include "screens/realm/LandWin.h"
#include "screens/realm/Lead.h"
#include <algorithm>
#include <cstdio>

using namespace stage;

/// How densely places are peopled: where labourers are to be found.
class PeopleDensityMapWin : public LandWin {
  public:
    PeopleDensityMapWin();

  private:
    void paint();
};

template <> const bool entered<PeopleDensityMapWin> = enterWindow<PeopleDensityMapWin>();

static constexpr Color shades[] = {0xefdcae, 0xe3b778, 0xd18a4f, 0xb25a36, 0x7d211c}; // from thin to dense

PeopleDensityMapWin::PeopleDensityMapWin() : LandWin("PeopleDensityMapWin", [this] { paint(); }) {
    map().placeTapped = [](CityId id) {
        if (City* place = getCity(id)) showPlace(*place);
    };
}

/// Each shade stands for a fifth of the places.
void PeopleDensityMapWin::paint() {
    std::vector<std::pair<double, const City*>> places;
    for (const City* place : story().getCityByCityLook(PlaceKind::TerritorialPlace))
        if (map().has(place->CityID.text())) places.push_back({place->getCityPeopleDensity(), place});
    std::ranges::sort(places);
    for (std::size_t i = 0; i < places.size(); ++i)
        map().paint(places[i].second->CityID.text(), shades[i * 5 / places.size()]);
    map().repaint();
    Box& legend = part<Box>("mLegend");
    legend.clear();
    for (std::size_t i = 0; i < 5 && !places.empty(); ++i) {
        legend.add<Plate>("", "badge").color = ColorTransform::solid(shades[i]);
        const double from = places[i * places.size() / 5].first;
        char text[32];
        std::snprintf(text, sizeof text, "%.0f起", from * 100);
        legend.add<Plate>(text, "plate");
    }
}
