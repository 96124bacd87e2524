#include "screens/trade/CityAffairBusinessTeamWin.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "kit/Choose.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include <cmath>

template <> const bool entered<CityAffairBusinessTeamWin> = enterWindow<CityAffairBusinessTeamWin, CityId>();

CityAffairBusinessTeamWin::CityAffairBusinessTeamWin(CityId city)
    : FormOf("CityAffairBusinessTeamWin", city) {
    officer("mHero", order.leader, {.source = Offer::Travellers}, [this] { order.choosePlace(); });
    onClick("mTarget", [this] { choosePlace(); });
    amount("mEscort", order.escort, [this] { return order.most(); });
    choices("mEnding", order.ending, [] {
        std::vector<std::string> names;
        for (auto& ending : CaravanOrder::endings) names.push_back(ending.name);
        return names;
    });
    choices("mRoad", road, [this] {
        return order.hasPostRoad() ? std::vector<std::string>{"商路", "驿路快行"}
                                   : std::vector<std::string>();
    });
}
CityAffairBusinessTeamWin::CityAffairBusinessTeamWin(CityId city, CityId target)
    : CityAffairBusinessTeamWin(city) {
    order.target = target;
}
CityAffairBusinessTeamWin::CityAffairBusinessTeamWin(const Army& caravan)
    : CityAffairBusinessTeamWin(caravan.Position) {
    order = CaravanOrder::of(caravan);
    road = order.byPost;
    setText("mPanel", caravan.Name);
    part<OfficerSlot>("mHero").choose = nullptr; // he leads it already
}

/// The people buy slowly, those of a village for years.
static std::string soldOutIn(const CaravanRun& run) {
    return run.rounds > 36 ? std::to_string((run.rounds + 35) / 36) + "年"
                           : std::to_string(run.rounds) + "旬";
}

void CityAffairBusinessTeamWin::choosePlace() {
    auto of = [this](const City& place) { return order.loadFor(place); };
    const std::vector<Column<City>> columns{
        {"据点", 0, [](const City& c) { return Cell(c.Name); }},
        {"预计盈利", 200,
         [of](const City& c) {
             const CaravanRun run = of(c);
             const double gain = run.refusal.empty() ? run.income - run.value : -1e12;
             return run.refusal.empty() ? Cell(doNumber(gain), gain) : Cell("－", gain);
         },
         nullptr, true},
        {"售完", 150,
         [of](const City& c) {
             const CaravanRun run = of(c);
             return run.refusal.empty() ? Cell(soldOutIn(run), run.rounds) : Cell("－", 1e9);
         },
         nullptr, true},
        {"急需货物", 400, [of](const City& c) {
             std::string names;
             const CaravanRun run = of(c);
             for (auto& need : run.needs) names += (names.empty() ? "" : "、") + need.name;
             return Cell(names, double(run.needs.size()));
         }}};
    auto& picker = chooseFrom<City>("目的地", columns, order.targets(), {getCity(order.target)}, 1,
                                    whileOpen([this](const std::vector<City*>& chosen) {
                                        order.target = chosen.empty() ? CityId() : chosen.front()->CityID;
                                        refresh();
                                    }));
    picker.list().unsort(); // who gains most comes first
}

template <class List> static std::string listed(const char* title, const List& all) {
    std::string text;
    for (auto& one : all) text += (text.empty() ? title : "、") + one.name + doNumber(double(int(one.count)));
    return text;
}

void CityAffairBusinessTeamWin::show() {
    const City* place = getCity(order.target);
    setText("mTarget", place ? place->Name : "点此选择");
    order.byPost = road > 0;
    run = order.run();
    if (std::string why = order.refusal(); !why.empty()) run.refusal = why;
    setText("mDays", run.days ? std::to_string(run.days) + "日" : "－");
    setText("mCost", doNumber(run.cost, 2, "两"));
    setText("mIncome", doNumber(run.income, 2, "两"));
    setText("mBoom", doNumber(run.prosperity));
    setText("txtCargo", listed("货物：", run.loads));
    setText("txtNeeds", listed("当地升级所需：", run.needs));
}
std::string CityAffairBusinessTeamWin::advice() const {
    if (order.byPost && order.hasPostRoad()) return "驿路快行，不惧盗匪。";
    if (const std::string danger = order.warning(); !danger.empty()) return danger;
    std::string text = "当地百姓用自己的钱币买下货物，约" + soldOutIn(run) + "买完，收入归入库金。";
    const City *home = getCity(order.city), *market = getCity(order.target);
    if (!home || !market || CaravanOrder::endings[order.ending].mode != 1) return text;
    CaravanOrder back = order; // it buys there too, without asking
    back.city = order.target, back.target = order.city;
    const double cost = std::floor(back.loadFor(*home).value);
    return cost > 0 ? text + "返程再从" + market->Name + "采买，约" + doNumber(cost) + "两。" : text;
}
