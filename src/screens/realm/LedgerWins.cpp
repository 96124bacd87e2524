#include "core/Text.h"
#include "data/Lookup.h"
#include "kit/Alerts.h"
#include "kit/Choose.h"
#include "kit/CityColumns.h"
#include "kit/Figures.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "model/orders/SurplusFoodOrder.h"
#include "model/works/GreatWorks.h"
#include "model/world/Ledger.h"
#include "model/world/Reports.h"
#include "model/world/World.h"
#include "screens/realm/BookWin.h"
#include <algorithm>

using namespace stage;

/// What the last round brought into the treasury or the granary, and what it took.
class LedgerWin : public Window {
  public:
    void refresh() override;

  protected:
    LedgerWin(const char* layout, Ledger book);

  private:
    struct Row {
        const LedgerHeading* heading;
        double amount;
    };
    double amountOf(const LedgerHeading& heading) const;
    Ledger book;
};

/// "本回合库金消耗": a tap on a row tells where the sum comes from.
class InfluenceMoneyInfomationWin : public LedgerWin {
  public:
    InfluenceMoneyInfomationWin() : LedgerWin("InfluenceMoneyInfomationWin", Ledger::Money) {}
};

/// "本回合库粮消耗", how long the food lasts, and what may become of more than the granaries hold.
class InfluenceFoodInfomationWin : public LedgerWin {
  public:
    InfluenceFoodInfomationWin();
    void refresh() override;

  private:
    void use(SurplusFoodOrder::Use use);
    void carryOut(const SurplusFoodOrder& order);
};

template <> const bool entered<InfluenceMoneyInfomationWin> = enterWindow<InfluenceMoneyInfomationWin>();
template <> const bool entered<InfluenceFoodInfomationWin> = enterWindow<InfluenceFoodInfomationWin>();

LedgerWin::LedgerWin(const char* layout, Ledger book) : Window(layout), book(book) {
    for (const char* name : {"mIn", "mOut"}) {
        auto& list = part<SortedList>(name);
        list.setColumns<Row>(
            {{name[1] == 'I' ? "收入" : "支出", 0,
              [this](const Row& row) {
                  const bool leads = this->book == Ledger::Money && pageAbout(row.heading->key);
                  Cell cell(std::string(row.heading->caption) + (leads ? " ›" : ""));
                  if (!row.amount) cell.color = "faint";
                  return cell;
              }},
             {"数额", 250,
              [](const Row& row) {
                  // What is only told stands below what was paid.
                  Cell cell(std::to_string(std::int64_t(row.amount)) + row.heading->unit,
                            row.heading->sign ? row.amount : 0);
                  cell.right = true;
                  cell.color = !row.amount ? "faint" : row.heading->sign > 0 ? "jade" : "ink";
                  return cell;
              },
              nullptr, true}});
        if (book == Ledger::Money)
            list.onRow<Row>([](Row& row) {
                if (auto* page = pageAbout(row.heading->key))
                    windows::open(page->window, GlobalConstant::InfluenceID);
            });
        list.sortBy(1); // the greatest on top
    }
}

/// The workers of the state are there also while none are paid.
double LedgerWin::amountOf(const LedgerHeading& heading) const {
    const double amount = bookedIn(book, heading.key);
    const Influence* power = getInfluence(GlobalConstant::InfluenceID);
    return !amount && power && std::string_view(heading.key) == "resourcepeople"
               ? power->getResourcePeopleCount()
               : amount;
}

void LedgerWin::refresh() {
    std::vector<Row> in, out;
    for (auto& heading : headingsOf(book))
        if (*heading.caption) (heading.sign > 0 ? in : out).push_back({&heading, amountOf(heading)});
    part<SortedList>("mIn").setRows(in), part<SortedList>("mOut").setRows(out);
    const double balance = balanceOf(book);
    part<ValueField>("txtTotal")
        .set(std::to_string(std::int64_t(balance)) + (book == Ledger::Money ? "两" : "石"));
    const World* world = GlobalConstant::world;
    const bool booked = world && !(book == Ledger::Money ? world->objUseMoney : world->objUseFood).empty();
    std::string advice = booked ? "" : "执行一旬后，这里列出这一旬的每一笔收支。";
    const Influence* power = getInfluence(GlobalConstant::InfluenceID);
    if (const double upkeep = power && book == Ledger::Money ? upkeepOf(*power) : 0; upkeep > 0)
        advice += "下次修缮长城、运河沿线城防，约需" + doNumber(upkeep, 2, "两") + "。";
    setText("txtAdvice", advice);
}

static constexpr std::pair<const char*, SurplusFoodOrder::Use> surplusButtons[] = {
    {"mUse2LostFood1", SurplusFoodOrder::Front},
    {"mUse2LostFood2", SurplusFoodOrder::Relief},
    {"mUse2LostFood3", SurplusFoodOrder::Farming},
    {"mUse2LostFood4", SurplusFoodOrder::Sale}};

InfluenceFoodInfomationWin::InfluenceFoodInfomationWin()
    : LedgerWin("InfluenceFoodInfomationWin", Ledger::Food) {
    for (auto& [button, kind] : surplusButtons) onClick(button, [this, kind = kind] { use(kind); });
}

void InfluenceFoodInfomationWin::refresh() {
    LedgerWin::refresh();
    const Influence* power = getInfluence(GlobalConstant::InfluenceID);
    setShown("mYear", power), setShown("mSurplus", false);
    if (!power) return;
    const double daily = power->UseFoodPerDay;
    const double surplus = power->surplusFood();
    showFigures(part<Box>("mYear"),
                {{"预估年末军粮消耗", doNumber(daily * Influence::getLastDays2Year(), 2, "石")},
                 {"当前军粮支撑天数", std::to_string(daily > 0 ? int(power->Food / daily) : 0) + "天"},
                 {"全国粮仓最大容量", doNumber(power->getInfluenceFoodCapacity(), 2, "石")},
                 {"岁末预计丢弃粮食", doNumber(std::max(0.0, surplus), 2, "石")}},
                1);
    if (surplus <= 0) return;
    setShown("mSurplus", true);
    setText("txtSurplus", "粮食已超过粮仓所能容纳。到岁末仍未用去的，才会丢弃；此前可以拨作他用：");
    for (auto& [button, kind] : surplusButtons) {
        if (kind == SurplusFoodOrder::Sale) continue; // what is sold is drawn by lot at each proposal
        const std::string why = SurplusFoodOrder::proposal(kind, *power).refusal();
        setOn(button, why.empty(), why);
    }
}

void InfluenceFoodInfomationWin::use(SurplusFoodOrder::Use kind) {
    const Influence* power = getInfluence(GlobalConstant::InfluenceID);
    if (!power) return;
    auto order = SurplusFoodOrder::proposal(kind, *power);
    if (std::string why = order.refusal(); !why.empty()) return showAlert(why);
    if (kind != SurplusFoodOrder::Front)
        return showConfirm(order.question(), whileOpen([this, order] { carryOut(order); }));
    std::vector<City*> besieged;
    for (CityId id : order.places) besieged.push_back(getCity(id));
    chooseFrom<City>("支援哪个据点", cityColumns("名称 驻军 人口"), besieged, {}, 1,
                     whileOpen([this, order](std::vector<City*> chosen) {
                         if (chosen.empty()) return close();
                         SurplusFoodOrder one = order;
                         one.places = {chosen[0]->CityID};
                         carryOut(one);
                     }));
}

void InfluenceFoodInfomationWin::carryOut(const SurplusFoodOrder& order) {
    const Outcome outcome = order.carryOut();
    if (outcome.done) close();
    if (!outcome.done || !order.notice) return showAlert(outcome.words);
    windows::open("CityAffairHeroResignWin", Notice{order.notice, outcome.words});
}
