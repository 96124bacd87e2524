#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Places.h"
#include "data/rules/RulesCity.h"
#include "kit/News.h"
#include "kit/Window.h"
#include "map/view/GameMap.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "model/world/Reports.h"
#include "model/world/World.h"

using namespace stage;

/// What the last ten days brought in, in five tabs: news, losses, places in an unusual state, scouts, and
/// plots that the counsellor suspects. A line that speaks of a spot leads there.
class BeAttackedInformationWin : public Window {
  public:
    BeAttackedInformationWin();

  private:
    std::vector<Information> unusual; ///< as it was when the window opened
    const std::vector<Information>& linesOf(int tab) const;
    void initInfoList();
};

template <> const bool entered<BeAttackedInformationWin> = enterWindow<BeAttackedInformationWin>();

BeAttackedInformationWin::BeAttackedInformationWin() : Window("BeAttackedInformationWin") {
    if (const Influence* player = getInfluence(GlobalConstant::InfluenceID))
        for (const City* city : player->getCityList())
            if (const CityEventRow* event =
                    city->EventID == state::Normal ? nullptr : story().getCityEvent(city->EventID))
                unusual.push_back({inGreen(city->Name) + "正处于" + inRed(event->Event) + "中。",
                                   World::getCenterPoint(*city),
                                   {},
                                   {}});
    if (const std::size_t attacks = linesOf(3).size())
        part<Button>("mBeAttacked").setBadge(std::to_string(attacks));
    auto& tabs = part<Tabs>("mTabs");
    static constexpr int byWeight[] = {1, 3, 4, 0, 2}; // it opens on the first with something to read
    const int* first = std::ranges::find_if(byWeight, [this](int tab) { return !linesOf(tab).empty(); });
    tabs.choose(first == std::end(byWeight) ? byWeight[0] : *first);
    tabs.on(Event::Change, [this](EventInfo&) { initInfoList(); });
    initInfoList();
}

const std::vector<Information>& BeAttackedInformationWin::linesOf(int tab) const {
    static const std::vector<Information> none;
    const World* world = GlobalConstant::world;
    if (tab == 2) return unusual;
    return !world     ? none
           : tab == 0 ? world->arrSelfInfo
           : tab == 1 ? world->arrSelfInfo2
           : tab == 3 ? world->arrBeAttackedInfo
                      : world->arrMutingInfo;
}

void BeAttackedInformationWin::initInfoList() {
    auto& rows = part<Box>("mRows");
    rows.clear();
    part<ScrollArea>("mContent").scrollTo(0);
    const int tab = std::clamp(part<Tabs>("mTabs").chosen(), 0, 4);
    const std::vector<Information>& list = linesOf(tab);
    int number = 0;
    for (const Information& line : list) {
        auto& row = dynamic_cast<Box&>(buildLayout(rows, "BeAttackedInformationListItem"));
        row.setSkin(number++ % 2 ? "row.deep" : "row");
        stage::part<TextField>(row, "txtContent").setMarkup(newsMarkup(line.content, ReadOn::Paper));
        stage::part(row, "txtGo").visible = bool(line.point);
        if (!line.point) continue;
        row.buttonMode = true;
        row.onClick([this, point = *line.point] {
            if (GameMap* map = GlobalConstant::myGameMap) map->centerOn(point);
            close();
        });
    }
    setShown("txtEmpty", list.empty());
    const bool current =
        tab == 2 || tab == 3; // what stands as it does now; the others tell of the last round
    static constexpr const char* nothing[] = {
        "本旬没有我方的消息。交战、上任、各地的大事都会记在这里。",
        "本旬没有据点失守、部队溃败或官员被俘。每一战的伤亡，见“我方情报”。",
        "各地平安无事。丰收、受灾或正在交战的据点都会列在这里。",
        "眼下没有敌军来犯。哪支部队要攻打我方，探子都会报到这里。",
        "军师没有发现异动。谁在暗中图谋，军师看破了就会写在这里。"};
    const World* world = GlobalConstant::world;
    setText("txtEmpty", world && world->resumed && !current ? "读取进度或切换势力后，此前的战报不再列出。"
                                                            : nothing[tab]);
}
