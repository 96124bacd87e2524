#include "screens/trade/CityAffairBusinessTeamWin.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "kit/Choose.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"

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
        {"急需货物", 460, [of](const City& c) {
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
    const std::string danger = order.warning();
    return danger.empty() ? "货物由百姓用自己的钱币买下，收入随后归入库金。" : danger;
}
