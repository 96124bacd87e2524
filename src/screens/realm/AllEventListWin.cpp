#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesInfluence.h"
#include "kit/Alerts.h"
#include "kit/Cards.h"
#include "kit/Window.h"
#include "map/view/GameMap.h"
#include "model/city/City.h"
#include "model/influence/Achievements.h"
#include "model/influence/Influence.h"
#include "model/works/GreatWorks.h"
#include "screens/realm/ShareWins.h"
#include "stage/Theme.h"

using namespace stage;

/// "历史事件": great works and other deeds of state, and which of them we have achieved.
class AllEventListWin : public Window {
  public:
    AllEventListWin();
};

template <> const bool entered<AllEventListWin> = enterWindow<AllEventListWin>({"历史事件"});

AllEventListWin::AllEventListWin() : Window("AllEventListWin") {
    const auto events = story().getInfluenceEvent();
    const Influence* power = getInfluence(GlobalConstant::InfluenceID);
    showCards(part<ListView>("mContent"), int(events.size()), 2, [this, events, power](Box& card, int i) {
        const PowerEventRow& event = *events[std::size_t(i)];
        const Theme& theme = Theme::current();
        const bool achieved = power && isAchieved(*power, event.ID);
        card.padLeft = card.padRight = card.padTop = card.padBottom = theme.size("rowPad");
        card.gap = theme.size("tight");
        Box& head = card.add<Box>();
        head.flow = Box::Flow::Row, head.valign = Place::Middle, head.gap = theme.size("gap");
        auto& name = head.add<Placed<TextField>>(event.Event, theme.text("heading"));
        name.grow = 1, name.multiline = false, name.shrinkToFit = true;
        if (const GreatWork* work = workOf(event.ID))
            head.add<Button>("始于" + getCity(siteOf(*work))->Name, "mark").onClick([this, work] {
                const City& site = *getCity(siteOf(*work));
                if (GameMap* map = GlobalConstant::myGameMap) map->centerOn(site.CityID);
                showAlert(aboutWork(*work, site));
                close();
            });
        if (achieved) head.add<Plate>("已达成", "badge");
        if (achieved && !event.AchievementName.empty())
            head.add<Button>("分享", "mark").onClick([this, id = event.ID] {
                close();
                openWindow<ShareAchievement2InfluenceEventWin>(GlobalConstant::InfluenceID, id);
            });
        auto& text = card.add<Placed<TextField>>(event.Content, theme.text("note"));
        text.grow = 1;
        if (!achieved) name.alpha = 0.75;
    });
}
