#include "core/Id.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesArmy.h"
#include "kit/Figures.h"
#include "kit/Window.h"
#include <cmath>

using namespace stage;

/// What a kind of troops is good for, what it costs and where it fights well.
class ArmyStyleDescriptionWin : public Window {
  public:
    explicit ArmyStyleDescriptionWin(ArmyStyleId style);
};

/// The same of a ship, in the words of the culture that builds it.
class ArmyBoatDescriptionWin : public Window {
  public:
    ArmyBoatDescriptionWin(BoatId boat, CultureId culture);
};

template <> const bool entered<ArmyStyleDescriptionWin> = enterWindow<ArmyStyleDescriptionWin, ArmyStyleId>();
template <>
const bool entered<ArmyBoatDescriptionWin> = enterWindow<ArmyBoatDescriptionWin, BoatId, CultureId>();

static std::string shortNumber(double value) {
    std::string text = std::to_string(std::round(value * 100) / 100);
    text.erase(text.find_last_not_of('0') + 1);
    if (text.ends_with('.')) text.pop_back();
    return text;
}

/// "每百人需 铁矿10，木材5。"
static std::string resources(const char* per, const Amounts& amounts, double times) {
    std::vector<std::string> goods;
    for (auto& [name, amount] : amounts.goods) goods.push_back(name + shortNumber(amount * times));
    return goods.empty() ? "不需要特产。" : std::string(per) + join(goods, "，") + "。";
}

ArmyStyleDescriptionWin::ArmyStyleDescriptionWin(ArmyStyleId id) : Window("ArmyStyleDescriptionWin") {
    const ArmyStyleRow* style = story().getArmyStyle(id);
    if (!style) return;
    setText("mPanel", style->Style);
    setText("txtIntroduction", style->Introduction);
    showFigures(part<Box>("mFigures"), {{"陆战", std::to_string(style->Attack)},
                                        {"水战", std::to_string(style->NavyAttack)},
                                        {"攻城", std::to_string(style->CityAttack)},
                                        {"防御", std::to_string(style->toughness())},
                                        {"射程", std::to_string(style->AttackRange)},
                                        {"军饷", shortNumber(style->Price) + "两每人"}});
    std::vector<Figure> grounds;
    for (auto& [name, factor] : {std::pair("平原", style->Plain),
                                 {"山地", style->Territory},
                                 {"水域", style->Water},
                                 {"沼泽", style->Swamp},
                                 {"沙漠", style->Desert},
                                 {"草原", style->Grassland},
                                 {"雪地", style->Snowland}})
        grounds.push_back(
            {name, std::to_string(int(std::round(factor * 100))) + "%", "", factor >= 1, factor, 1.5});
    showFigures(part<Box>("mGround"), grounds, 4);
    setText("txtResource", resources("每百人需", style->Resource, 100));
}

ArmyBoatDescriptionWin::ArmyBoatDescriptionWin(BoatId id, CultureId culture)
    : Window("ArmyStyleDescriptionWin") {
    const ArmyBoatRow* boat = story().getArmyBoat(id);
    if (!boat) return;
    setText("mPanel", boat->Boat);
    setText("txtIntroduction", boat->Introduction.of(culture));
    showFigures(part<Box>("mFigures"), {{"航速", shortNumber(boat->Speed)},
                                        {"造价", std::to_string(boat->Price) + "两"},
                                        {"攻击", shortNumber(boat->Attack)},
                                        {"防御", shortNumber(boat->Defense)}});
    setShown("mGroundHead", false), setShown("mGround", false);
    setText("txtResource", resources("每艘需", boat->Resource, 1));
}
