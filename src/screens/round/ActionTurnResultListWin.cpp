#include "screens/round/ActionTurnResultListWin.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/LookAtMap.h"
#include "map/view/GameMap.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/orders/Rescue.h"
#include "screens/city/PlaceAdvice.h"
#include "stage/Picture.h"
#include "stage/Stage.h"
#include "stage/Theme.h"
#include <algorithm>
#include <array>
#include <map>
#include <optional>
#include <unordered_map>
#include <unordered_set>

using namespace stage;

template <>
const bool
    entered<ActionTurnResultListWin> = enterWindow<ActionTurnResultListWin, std::vector<TurnResult>>({}, [] {
        TurnResult near{.type = news::Threat}, far{.type = news::ArmyDissolved};
        near.content = "濮阳告急！汝南黄巾的何仪军、刘辟军等十二路来犯，敌兵十二万八千人，守军六千"
                       "四百人，城中存粮尚可支撑两月，援军须在三十日之内赶到。",
        near.influence1 = GlobalConstant::InfluenceID;
        if (const Influence* we = getInfluence(near.influence1); we && we->getCapital())
            near.city = we->getCapital()->CityID;
        far.content = "两支远方的军队在河边相遇，天黑后各自收兵。";
        return &openWindow<ActionTurnResultListWin>(std::vector{near, far});
    });

namespace {

/// How near to the player a report is. Whoever made it has said whose matter it is; names in its text say
/// nothing, since a realm changes its own.
class Surroundings {
  public:
    Surroundings() {
        const InfluenceId player = GlobalConstant::InfluenceID;
        if (!getInfluence(player)) return;
        for (City* place : story().getInfluenceCity(player))
            for (City* near : place->getNearCity())
                if (near->InfluenceID && near->InfluenceID != player) neighbours.insert(near->InfluenceID);
    }
    int of(InfluenceId power) const {
        return !power ? 2 : GlobalConstant::isPlayer(power) ? 0 : neighbours.contains(power) ? 1 : 2;
    }
    int of(const TurnResult& result) const {
        int nearest = std::min(of(result.influence1), of(result.influence2));
        if (City* city = getCity(result.city)) nearest = std::min(nearest, of(city->InfluenceID));
        if (Army* army = getArmy(result.army)) nearest = std::min(nearest, of(army->InfluenceID));
        return nearest;
    }

  private:
    std::unordered_set<InfluenceId> neighbours;
};

/// The player has lost a place, an army or his ruler, or is about to.
bool isAlarm(const TurnResult& result) { return GlobalConstant::isPlayer(result.influence1); }

/// Who holds a relay station, a mine or a tomb concerns nobody but its owner.
int rankOf(const City& place) {
    return place.isMatchCityLook(PlaceKind::AnyCity)        ? 0
           : place.isMatchCityLook(PlaceKind::SettledPlace) ? 1
           : place.isMatchCityLook(PlaceKind::PortOrPass)   ? 1
                                                            : 2;
}

/// First what he has lost or may lose, then what he has won, the greatest places first, and what else has
/// happened.
int orderOfOwn(const TurnResult& result) {
    if (isAlarm(result)) return result.type.alarm;
    if (result.type == news::PowerEnds) return 5; // whom he has ended
    const City* place = result.type == news::PlaceTaken ? getCity(result.city) : nullptr;
    return 5 + (place ? rankOf(*place) : 3);
}

int weightOf(const TurnResult& result) {
    if (result.type != news::PlaceTaken) return result.type.abroad;
    const City* place = getCity(result.city);
    return place && rankOf(*place) < 2 ? result.type.abroad : NewsKind::Folded;
}
bool concernsNeighbours(const TurnResult& result) { return weightOf(result) < NewsKind::Folded; }

/// Only who took a place last still holds it, and two bands of robbers beaten at one place are one line. What
/// the player has lost stays his loss, whoever has it now: he may be a friend, and robbed nobody.
void dropOvertaken(std::vector<TurnResult>& results) {
    std::unordered_map<CityId, TurnResult*> last, lost;
    for (TurnResult& result : results)
        if (result.type == news::PlaceTaken && getCity(result.city)) {
            last[result.city] = &result;
            if (GlobalConstant::isPlayer(result.influence2)) lost.erase(result.city);
            else if (isAlarm(result)) lost[result.city] = &result;
        }
    for (auto [place, loss] : lost) {
        TurnResult& end = *last[place];
        const Influence* holder = getInfluence(end.influence2);
        const bool isBack = story().isOneHouse(end.influence2, loss->influence1); // by his corps
        if (holder && end.influence2 != loss->influence2)
            end.content = loss->content + "，又被" + holder->InfluenceName + (isBack ? "的军团夺回" : "夺去");
        (isBack ? end.influence2 : end.influence1) = loss->influence1; // his gain, or his loss
    }
    std::vector<TurnResult> kept;
    std::unordered_set<std::string> said;
    for (const TurnResult& result : results)
        if (auto taken = last.find(result.city);
            result.type != news::PlaceTaken || taken == last.end() || taken->second == &result)
            if (said.insert(result.content).second) kept.push_back(result);
    results = std::move(kept);
}

/// What is told of several places or people in one line: what stands before and behind their names.
struct Shared {
    std::string before, behind, power, unit;
    auto operator<=>(const Shared&) const = default;
};
struct Named {
    std::string name;
    const City* place;
    int rank; ///< below 0: he is named in any case
    int gain = 0;
};
/// What another power has taken, what has risen, and what happens to many places or people alike.
std::optional<std::pair<Shared, Named>> sharedBy(const TurnResult& result) {
    const City* place = getCity(result.city);
    const Alike& alike = result.alike;
    if (isAlarm(result)) return {};
    if (!alike.person.empty())
        return std::pair(Shared{alike.whose, alike.words, "", "人"},
                         Named{alike.person, place, alike.isKnown ? -1 : 0});
    if (!place) return {};
    const Named named{place->Name, place, rankOf(*place), alike.gain};
    if (result.type == news::PlaceTaken) {
        const Influence* taker = getInfluence(result.influence2);
        if (!taker || taker->isPlayer()) return {};
        return std::pair(Shared{taker->InfluenceName + "占领了", "", taker->InfluenceID.text(), "处据点"},
                         named);
    }
    if (alike.words.empty()) return {};
    return std::pair(Shared{"", alike.words, place->InfluenceID.text(), "处据点"}, named);
}
/// Such reports of these ten days are one line, the greatest places first, and it leads there.
std::vector<TurnResult> joinAlike(std::vector<TurnResult> results) {
    dropOvertaken(results);
    std::map<Shared, std::vector<Named>> alike;
    for (const TurnResult& result : results)
        if (auto shared = sharedBy(result)) alike[shared->first].push_back(shared->second);
    std::vector<TurnResult> joined;
    for (TurnResult& result : results) {
        const auto shared = sharedBy(result);
        auto* all = shared ? &alike[shared->first] : nullptr;
        if (all && all->empty()) continue; // told already
        if (all && all->size() > 1) {
            std::ranges::stable_sort(*all, {}, &Named::rank);
            std::vector<std::string> names;
            double gain = 0;
            for (const Named& one : *all) names.push_back(one.name), gain += one.gain;
            const Shared& text = shared->first;
            const auto first =
                std::size_t(std::ranges::count_if(*all, [](auto& one) { return one.rank < 0; }));
            result.content = text.before + someOf(names, text.unit, first) + text.behind +
                             (gain > 0 ? "共+" + doNumber(gain) + "。" : "");
            if (const City* first = all->front().place) result.city = first->CityID;
            all->clear();
        }
        joined.push_back(std::move(result));
    }
    return joined;
}

/// A line of one sentence has no full stop, whoever wrote it; of several each ends with its own.
std::string asLine(const std::string& text) {
    constexpr std::string_view stop = "。";
    if (!text.ends_with(stop)) return text;
    const std::string sentence = text.substr(0, text.size() - stop.size());
    const bool alone = std::ranges::none_of(std::array{"。", "！", "？"}, [&](const char* end) {
        return sentence.find(end) != std::string::npos;
    });
    return alone ? sentence : text;
}

} // namespace

ActionTurnResultListWin::ActionTurnResultListWin(std::vector<TurnResult> results)
    : ActionTurnResultListWin("ActionTurnResultListWin", std::move(results)) {}

ActionTurnResultListWin::ActionTurnResultListWin(const std::string& layout, std::vector<TurnResult> results)
    : Window(layout) {
    const Surroundings surroundings;
    const bool watching = !getInfluence(GlobalConstant::InfluenceID); // everybody is as near as anybody
    for (TurnResult& result : joinAlike(std::move(results))) {
        if (result.type == news::ArmyBeaten) result.content = withOwner(result.influence1, result.content);
        int distance = watching ? 1 : surroundings.of(result);
        if (distance == 1 && !watching && !concernsNeighbours(result)) distance = 2;
        lines.push_back({std::move(result), distance});
    }
    std::stable_sort(lines.begin(), lines.end(), [](const Line& a, const Line& b) {
        if (a.distance != b.distance) return a.distance < b.distance;
        return a.distance == 0 ? orderOfOwn(a.result) < orderOfOwn(b.result)
                               : weightOf(a.result) < weightOf(b.result);
    });
    near = int(std::count_if(lines.begin(), lines.end(), [](const Line& line) { return line.distance < 2; }));
    auto& list = part<ListView>("mList");
    list.makeRow = [this](Box& row, int index) { makeRow(row, index); };
    list.rowClicked = [this](int index) { tap(index); };
    fill();
}

void ActionTurnResultListWin::fill() {
    const int all = int(lines.size());
    part<ListView>("mList").setCount(near == all ? all : unfolded ? all + 1 : near + 1);
    setShown("mList", all), setShown("txtQuiet", !all);
}

static bool leadsToMap(const TurnResult& result) {
    return getArmy(result.army) || getCity(result.city) || result.point;
}
/// Who can still save the place that a line says to be in danger.
static std::optional<Rescue> rescueFor(const TurnResult& result) {
    const City* place = result.type == news::Threat ? getCity(result.city) : nullptr;
    return place && place->isOfPlayer() ? Rescue::proposal(*place) : std::nullopt;
}

void ActionTurnResultListWin::makeRow(Box& row, int index) {
    auto& made = buildLayout(row, "TurnResultRow");
    auto& text = stage::part<TextField>(made, "txtContent");
    if (index == near) { // the fold
        stage::part(made, "mIcon").visible = stage::part(made, "txtGo").visible = false;
        text.setText(std::string(unfolded ? "▲ 收起远方的消息" : "▼ 其他势力的消息") + "（" +
                     std::to_string(lines.size() - near) + "条）");
        text.applyFormat(Theme::current().text("caption"));
        return;
    }
    const Line& line = lines[index > near ? index - 1 : index];
    stage::part<Picture>(made, "mIcon")
        .load("asset/icons/result-" + std::to_string(line.result.type.icon) + ".png");
    text.setText(asLine(line.result.content));
    if (line.distance == 0) text.applyFormat({.bold = true});
    if (isAlarm(line.result)) text.applyFormat({.color = Theme::current().color("seal")});
    auto& go = stage::part<TextField>(made, "txtGo");
    const bool canHelp = rescueFor(line.result).has_value();
    if (canHelp) go.setText("驰援");
    go.visible = canHelp || (GlobalConstant::myGameMap && leadsToMap(line.result));
}

void ActionTurnResultListWin::tap(int index) {
    if (index == near) {
        unfolded = !unfolded;
        fill();
        return arrange(); // the window grows with its list
    }
    const Line& line = lines[index > near ? index - 1 : index];
    if (const auto help = rescueFor(line.result)) openRescue(*help);
    else showPlace(line.result);
}

void ActionTurnResultListWin::showPlace(const TurnResult& result) {
    GameMap* map = GlobalConstant::myGameMap;
    if (!map || !leadsToMap(result)) return;
    if (getCity(result.city)) map->centerOn(result.city);
    else if (result.point) map->centerOn(*result.point);
    else map->centerOn(result.army);
    lookAtMap();
}
