#include "core/Text.h"
#include "model/army/Army.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "frontend/Neighbours.h"
#include "kit/Portrait.h"
#include "kit/Window.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Influence.h"
#include "model/orders/ArmyOrder.h"
#include "model/orders/MarchOrder.h"
#include "model/orders/OfficeOrder.h"
#include "model/orders/TaxOrder.h"
#include <algorithm>

using namespace stage;
using G = GlobalConstant;

/// How a new game begins: who the player is, who stands beside him, and what to do first.
class StoryOpenningWin : public Window {
  public:
    StoryOpenningWin();
};

template <> const bool entered<StoryOpenningWin> = enterWindow<StoryOpenningWin>();

static std::string armyOf(const Influence& power) {
    return power.InfluenceName + "，据点" + std::to_string(power.getAllCityCount()) + "处，兵" +
           doNumber(power.getArmyCount());
}

/// What the first army of this place would be sent against, as the windows propose both, and who becomes an
/// enemy by it; "" when there is nothing.
static std::string aboutEasiestPrey(const City& seat) {
    const ArmyOrder order = ArmyOrder::proposal(seat);
    const Army army = order.draft();
    const MarchOrder march = MarchOrder::proposal(army);
    const City* first = order.refusal().empty() ? getCity(march.city) : nullptr;
    if (!first) return "";
    const int men = first->getArmyCount();
    std::vector<std::string> enemies;
    for (const Influence* one : march.newEnemies(march.way())) enemies.push_back(one->InfluenceName);
    return first->Name + (men ? "守军" + std::to_string(men) + "人" : "无人把守") +
           (enemies.empty() ? "，组建部队后，可以先从那里打开局面。"
                            : "，组建部队便可攻取，但要与" + someOf(enemies, "家") + "开战。");
}

/// What this power needs most, told with its own places and persons.
static std::vector<std::string> firstSteps(const Influence& power, const Neighbours& around) {
    std::vector<std::string> steps;
    City* seat = power.getCapital();
    Cities ungoverned = power.getCityList();
    std::erase_if(ungoverned, [](City* city) { // small places grow by themselves
        return getHero(city->LeaderID) || !city->isMatchCityLook(PlaceKind::AnyCity);
    });
    const bool mayTax = seat && TaxOrder::refusalAt(*seat).empty();
    if (seat)
        steps.push_back("点开都城" + seat->Name + "，看看钱粮和民心" +
                        (mayTax ? "，定下今年的税率。" : "。"));
    if (!ungoverned.empty()) steps.push_back(ungoverned.front()->Name + "还没有人主事，任命一位太守。");
    const Cities places = power.getCityList();
    if (!power.Counsellor() && !places.empty() && !CounsellorOrder::offered(*places.front()).empty())
        steps.push_back("身边还缺一位军师，从官员里选一位智谋出众的。");
    const auto rival = std::ranges::find_if(
        around.powers, [&](const Influence* one) { return !power.isLeagueWithInfluence(one->InfluenceID); });
    if (rival != around.powers.end() && (*rival)->getArmyCount() * 2 >= power.getArmyCount())
        steps.push_back("防着" + (*rival)->InfluenceName + "：边境的据点要有兵、有人守。");
    if (const std::string prey = seat ? aboutEasiestPrey(*seat) : ""; !prey.empty()) steps.push_back(prey);
    steps.push_back("命令下完后点开右下角的“现”，再点“执行”，十天之后看各地的回报。");
    steps.resize(std::min<std::size_t>(steps.size(), 3));
    return steps;
}

StoryOpenningWin::StoryOpenningWin() : Window("StoryOpenningWin") {
    if (!G::dataStoryInfo) return;
    const ConfigRow& story = G::dataStoryInfo->config();
    setText("mPanel", story.StoryName);
    setText("txtIntroduction", story.StoryIntroduction);
    Influence* power = getInfluence(G::InfluenceID);
    setShown("mPower", power);
    if (!power) setText("mCancel", "开始观战");
    setShown("txtWatching", !power);
    if (!power) return;
    Neighbours around(*power);
    Hero* ruler = power->Leader();
    part<Portrait>("mLeader").show(ruler);
    setText("txtLeader", ruler ? ruler->getFullName() : power->InfluenceName);
    setText("txtRank", power->getInfluenceStyle());
    setText("txtStrongest", around.powers.empty() ? "四邻无人" : armyOf(*around.powers.front()));
    setText("txtWeakest", around.powers.size() < 2 ? "没有第二家" : armyOf(*around.powers.back()));
    auto steps = firstSteps(*power, around);
    for (std::size_t i = 0; i < 3; ++i)
        setText("txtStep" + std::to_string(i + 1), i < steps.size() ? steps[i] : "");
}
