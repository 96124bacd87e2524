#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "frontend/EnterGame.h"
#include "kit/Alerts.h"
#include "kit/PowerColumns.h"
#include "kit/Window.h"
#include "map/view/GameMap.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "model/influence/Throne.h"
#include "model/influence/TakeOver.h"

/// The player takes over another power; his own goes on by itself.
class ExchangeInfluenceWin : public Window {
  public:
    ExchangeInfluenceWin();
};

using G = GlobalConstant;

template <> const bool entered<ExchangeInfluenceWin> = enterWindow<ExchangeInfluenceWin>();

static void lead(InfluenceId id) {
    Influence* power = story().getInfluenceToShow(id);
    if (!power) return;
    takeOver(*power);
    refreshWarnings();
    windows::refresh();
    if (!G::myGameMap) return;
    G::myGameMap->refresh();
    if (City* seat = seatOf(*power)) G::myGameMap->centerOn(seat->CityID);
}

ExchangeInfluenceWin::ExchangeInfluenceWin() : Window("ExchangeInfluenceWin") {
    if (!G::dataStoryInfo) return;
    auto& list = part<SortedList>("mList");
    list.setColumns<Influence>(powerColumns());
    Influences powers = G::dataStoryInfo->getInfluenceList_Other(G::InfluenceID);
    std::erase_if(powers, [](Influence* power) { return power->isShow <= 0; });
    list.setRows(powers);
    list.sortBy(2);
    list.onRow<Influence>([this](Influence& power) {
        const auto ends = endedByLeaving();
        showConfirm("从现在起由您统领" + power.InfluenceName + "，原来的势力将自行其是" +
                        (ends.empty() ? "" : "：" + join(ends, "；")) + "。是否继续？",
                    whileOpen([this, id = power.InfluenceID] {
                        close();
                        lead(id);
                    }));
    });
}
