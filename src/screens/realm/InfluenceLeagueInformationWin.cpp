#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/SortedList.h"
#include "kit/Window.h"
#include "model/influence/Bonds.h"
#include "screens/realm/InfluenceMapWin.h"

/// How a power stands to all others.
class InfluenceLeagueInformationWin : public Window {
  public:
    explicit InfluenceLeagueInformationWin(InfluenceId power);
    void refresh() override;

  private:
    InfluenceId power;
};

template <>
const bool entered<InfluenceLeagueInformationWin> = enterWindow<InfluenceLeagueInformationWin, InfluenceId>();

/// What binds them, seen from the first.
static Cell bondOf(const Influence& one, const Influence& other) {
    const LeagueRow* relation = one.stance(other.InfluenceID);
    const int bond = relation ? relation->isLeague : 0;
    Cell cell = bond < 0                                         ? "交战"
                : bond == 1                                      ? "同盟"
                : !bond                                          ? "中立"
                : one.isAttachedWithInfluence(other.InfluenceID) ? "附庸"
                : one.isCorpsByForInfluence(other.InfluenceID)   ? "军团"
                : other.isAttachedWithInfluence(one.InfluenceID) ? "宗主"
                                                                 : "统属";
    cell.order = bond;
    cell.color = bond < 0 ? "seal" : bond > 0 ? "jade" : "";
    return cell;
}
static Cell timeLeft(const LeagueRow* relation) {
    if (!relation || relation->isLeague <= 0) return Cell("－", 0);
    const int rounds = roundsLeft(*relation);
    return Cell(rounds < noEnd ? lengthOfTime(rounds) : "不限", rounds);
}

InfluenceLeagueInformationWin::InfluenceLeagueInformationWin(InfluenceId id)
    : Window("InfluenceLeagueInformationWin"), power(id) {
    auto& list = part<SortedList>("mList");
    auto relationTo = [this](const Influence& other) {
        const Influence* one = getInfluence(power);
        return one ? one->stance(other.InfluenceID) : nullptr;
    };
    list.setColumns<Influence>(
        {{"国家", 0, [](const Influence& other) { return other.InfluenceName; }},
         {"关系", 200,
          [this](const Influence& other) {
              const Influence* one = getInfluence(power);
              return one ? bondOf(*one, other) : Cell("");
          }},
         {"友好", 160,
          [this](const Influence& other) {
              const Influence* one = getInfluence(power);
              return Cell(one ? one->getLeagueFriendly(other.InfluenceID) : 0);
          },
          nullptr, true},
         {"剩余时间", 240, [relationTo](const Influence& other) { return timeLeft(relationTo(other)); }}});
    list.sortBy(2);
    list.onRow<Influence>([this](Influence& other) {
        const InfluenceId id = other.InfluenceID;
        close();
        if (auto* map = findWindow<InfluenceMapWin>()) map->select(*getInfluence(id));
        else windows::open("InfluenceLeagueInformationWin", id);
    });
}

void InfluenceLeagueInformationWin::refresh() {
    const Influence* owner = getInfluence(power);
    if (!owner) return close();
    setText("mPanel", owner->InfluenceName + " · 外交");
    auto others = story().getInfluenceList();
    std::erase(others, getInfluence(power));
    part<SortedList>("mList").setRows(others);
}
