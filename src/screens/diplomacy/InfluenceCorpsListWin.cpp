#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/Alerts.h"
#include "kit/SortedList.h"
#include "kit/Window.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include "model/influence/Bonds.h"

/// "管理军团": our corps, where new ones are formed and old ones dissolved.
class InfluenceCorpsListWin : public Window {
  public:
    explicit InfluenceCorpsListWin(CityId city);
    void refresh() override;

  private:
    void dissolve(const Influence& corps);
    CityId city;
};
template <>
const bool entered<InfluenceCorpsListWin> = enterWindow<InfluenceCorpsListWin, CityId>({"管理军团"});

static std::vector<Influence*> ourCorps() {
    std::vector<Influence*> all;
    for (InfluenceId id : story().getInfluenceCorpsList(GlobalConstant::InfluenceID))
        all.push_back(getInfluence(id));
    return all;
}

/// Against whom it marches: those whom we have named, and who has made himself as hated since.
static std::string taskOf(const Influence& corps) {
    std::vector<std::string> names;
    for (const Influence* enemy : story().getInfluenceList_Enemy(corps.InfluenceID))
        if (corps.isSentAgainst(enemy->InfluenceID)) names.push_back(enemy->InfluenceName);
    return names.empty() ? "" : "　讨伐" + someOf(names, "家");
}

InfluenceCorpsListWin::InfluenceCorpsListWin(CityId id) : Window("InfluenceCorpsListWin"), city(id) {
    auto number = [](const char* title, auto value) {
        return Column<Influence>{title, 120,
                                 [value](const Influence& corps) {
                                     const double amount = value(corps);
                                     return Cell(doNumber(amount), amount);
                                 },
                                 nullptr, true};
    };
    auto& list = part<SortedList>("mList");
    list.setColumns<Influence>(
        {{"军团名称", 0,
          [](const Influence& corps) {
              return Cell(corps.InfluenceName + taskOf(corps)).sortedBy(corps.InfluenceName);
          }},
         {"统帅名", 160,
          [](const Influence& corps) {
              const Hero* leader = corps.Leader();
              return Cell(leader ? leader->getFullName() : "").sortedBy(corps.LeaderID.text());
          }},
         number("库金", [](const Influence& corps) { return corps.Money; }),
         number("军粮", [](const Influence& corps) { return corps.Food; }),
         number("兵力", [](const Influence& corps) { return corps.getArmyCount(); }),
         number("人口", [](const Influence& corps) { return corps.getPeopleCount(); }),
         number("官员", [](const Influence& corps) { return corps.getOffical().size(); }),
         number("领地", [](const Influence& corps) { return corps.getAllCityCount(); }),
         {"操作", 110, [](const Influence&) { return Cell("解散"); },
          [this](Influence& corps) { dissolve(corps); }}});
    list.sortBy(0);
    onClick("mAdd", [this] { windows::open("InfluenceAddCorpsWin", city); });
}

void InfluenceCorpsListWin::refresh() { part<SortedList>("mList").setRows(ourCorps()); }

void InfluenceCorpsListWin::dissolve(const Influence& corps) {
    showConfirm("陛下，" + endOfCorps(*getInfluence(GlobalConstant::InfluenceID), corps) + "是否执行？",
                whileOpen([this, id = corps.InfluenceID] {
                    Influence *we = getInfluence(GlobalConstant::InfluenceID), *gone = getInfluence(id);
                    if (we && gone && we->isCorpsByForInfluence(id)) we->removeCorps(*gone, city);
                    windows::refresh();
                }));
}
