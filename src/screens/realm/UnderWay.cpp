#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/SortedList.h"
#include "kit/Window.h"
#include "model/action/Timed.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/hero/Journeys.h"
#include "screens/realm/Lead.h"

/// What is under way, the nearest end on top.
class UnderWayWin : public Window {
  protected:
    explicit UnderWayWin(const char* title) : Window("UnderWayWin") {
        setText("mPanel", title);
        closeOnBackdrop();
    }
    SortedList& list() const { return part<SortedList>("mList"); }
    static Cell days(int left, std::string text = "") {
        Cell cell(text.empty() ? std::to_string(left) + "天" : std::move(text), left);
        cell.right = true;
        return cell;
    }
};

/// "待办事务": what was ordered, promised or demanded, as each kind of order tells it.
class ActionInformationWin : public UnderWayWin {
  public:
    ActionInformationWin();
    void refresh() override;

  private:
    struct Row {
        std::string line, daysLeft;
        int days;
        ActionSubject about;
    };
};

/// "在途人员": who is on his way to a place.
class RoundInformationWin : public UnderWayWin {
  public:
    RoundInformationWin();
    void refresh() override;

  private:
    struct Row {
        HeroId hero;
        std::string name, place;
        int days;
    };
};

template <> const bool entered<ActionInformationWin> = enterWindow<ActionInformationWin>({"待办事务"});
template <> const bool entered<RoundInformationWin> = enterWindow<RoundInformationWin>({"在途人员"});

ActionInformationWin::ActionInformationWin() : UnderWayWin("任务信息") {
    list().setColumns<Row>(
        {{"任务内容", 0, [](const Row& row) { return Cell(row.line); }},
         {"剩余时间", 220, [](const Row& row) { return days(row.days, row.daysLeft); }, nullptr, true}});
    list().sortBy(1), list().sortBy(1); // the nearest first
    list().onRow<Row>([](Row& row) {
        if (auto* city = std::get_if<CityId>(&row.about.first); city && getCity(*city))
            showPlace(*getCity(*city));
        if (auto* army = std::get_if<ArmyId>(&row.about.first); army && getArmy(*army))
            showArmy(*getArmy(*army));
        if (auto* hero = std::get_if<HeroId>(&row.about.first); hero && getHero(*hero))
            showPerson(*getHero(*hero));
    });
    list().empty = "没有正在进行的事务。";
}

void ActionInformationWin::refresh() {
    std::vector<Row> rows;
    for (const Action* action : story().getActionList())
        if (auto* kind = actionKind(action->Style); kind && kind->line && isOfPlayer(*action))
            if (std::string line = kind->line(*action); !line.empty())
                rows.push_back({std::move(line), kind->daysLeft ? kind->daysLeft(*action) : "", action->Days,
                                kind->about(*action)});
    list().setRows(rows);
}

RoundInformationWin::RoundInformationWin() : UnderWayWin("在途信息") {
    list().setColumns<Row>({{"武将姓名", 0, [](const Row& row) { return Cell(row.name); }},
                            {"目标据点", 400, [](const Row& row) { return Cell(row.place); }},
                            {"到达时间", 220, [](const Row& row) { return days(row.days); }, nullptr, true}});
    list().sortBy(2), list().sortBy(2);
    list().onRow<Row>([](Row& row) {
        if (Hero* hero = getHero(row.hero)) showPerson(*hero);
    });
    list().empty = "没有人员在途。派遣人才、委任太守后，可在此查看他们何时到达。";
}

void RoundInformationWin::refresh() {
    std::vector<Row> rows;
    auto add = [&](HeroId id, CityId to, int days, bool appointed) {
        const Hero* hero = getHero(id);
        const City* place = getCity(to);
        if (hero && place && GlobalConstant::isPlayer(hero->InfluenceID) &&
            (!appointed || place->isOfPlayer()))
            rows.push_back({id, hero->getFullName() + (appointed ? "（委派）" : ""), place->Name, days});
    };
    for (const Action* action : running<Journey>()) {
        const auto way = contentOf<Journey>(*action);
        add(way.traveller, way.to, action->Days, false);
    }
    for (const Action* action : running<TakingOffice>()) {
        const auto way = contentOf<TakingOffice>(*action);
        add(way.governor, way.city, action->Days, true);
    }
    list().setRows(rows);
}
