#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/Figures.h"
#include "kit/Portrait.h"
#include "kit/Window.h"
#include "model/family/PalaceScene.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "screens/round/ReportQueue.h"

using namespace stage;

/// What followed from an order of the ruler's house: one or two faces, what is said, what has changed.
/// Reports that the order brought about come next.
class PalaceSceneWin : public Window {
  public:
    PalaceSceneWin(const std::string& title, const PalaceScene& scene);
};

/// One window, which every order knows by the name of its own result.
static constexpr struct {
    const char *window, *title;
} results[] = {{"InfluenceLeaderMarryResultWin", "娶妻纳妾"},
               {"InfluenceHeroMarryResultWin", "喜结良缘"},
               {"InfluenceLeaderVisitResultWin", "拜访会友"},
               {"InfluenceLeaderRetireResultWin", "退位让贤"},
               {"InfluenceLeaderCallWifeResultWin", "宫中夜话"}};

static PalaceScene sample() {
    const Influence& we = *getInfluence(GlobalConstant::InfluenceID);
    const auto people = story().getOfficalListWithoutLeader(we.InfluenceID);
    return {we.LeaderID,
            people.empty() ? HeroId() : people.front()->HeroID,
            "她不会下棋，却偏要对弈，落子如落雨。输了不认，赢了更不认。",
            {{"智谋经验", "1010", "+60"}, {"忠诚", "85"}}};
}
static const bool enteredResults = [] {
    for (auto& result : results) {
        auto open = [&result](const PalaceScene& scene) {
            return &openWindow<PalaceSceneWin>(result.title, scene);
        };
        windows::enter(result.window, {{typeid(PalaceScene)},
                                       [open](const void* const* with) {
                                           return open(*static_cast<const PalaceScene*>(with[0]));
                                       },
                                       windows::Places::All,
                                       [open] { return open(sample()); }});
    }
    return true;
}();

PalaceSceneWin::PalaceSceneWin(const std::string& title, const PalaceScene& scene)
    : Window("PalaceSceneWin") {
    setText("mPanel", title);
    setText("txtContent", scene.text);
    part<Portrait>("mOne").show(getHero(scene.one));
    part<Portrait>("mOther").show(getHero(scene.other));
    setShown("mOther", bool(scene.other));
    std::vector<Figure> figures;
    for (auto& change : scene.changes)
        figures.push_back({change.caption, change.text, change.change, change.good});
    showFigures(part<Box>("mChanges"), figures, 1, 1);
    closeOnBackdrop();
    onClosed(showTurnResult);
}
