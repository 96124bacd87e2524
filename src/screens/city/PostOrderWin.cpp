/*
 * Gives the orders that travel by post road their forms. One window class edits a PostOrder, and
 * the load handed to its constructor decides which rows are seen; four small subclasses fix that
 * load and the title. The pickers write ids into the order and then call refresh(), while show()
 * carries names, days and food from the order back to the controls. Places, armies, travellers and
 * the greatest number of men are asked of the order when needed, so they follow what was chosen
 * before.
 */
#include "core/Text.h"
#include "data/Lookup.h"
#include "kit/Choose.h"
#include "kit/HeroColumns.h"
#include "kit/OrderForm.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/orders/PostOrder.h"

/// What travels over the post roads: four windows with one layout.
struct PostOrderWin : FormOf<PostOrder> {
    PostOrderWin(CityId station, PostOrder::Load load, const std::string& title);
    void show() override;
    std::string advice() const override;

  private:
    // `where` points to the id to be set, `from` or `to`, so one picker serves both ends of the
    // road.
    void choosePlace(const std::string& title, std::vector<City*> places, CityId PostOrder::*where);
    void chooseWho();
};

struct CityAffairMoveHero2QuickWin : PostOrderWin {
    explicit CityAffairMoveHero2QuickWin(CityId id) : PostOrderWin(id, PostOrder::Officials, "人员急调") {}
};
struct CityAffairMoveArmy2QuickWin : PostOrderWin {
    explicit CityAffairMoveArmy2QuickWin(CityId id) : PostOrderWin(id, PostOrder::Troop, "部队急行") {}
};
struct CityAffairMoveArmyCount2QuickWin : PostOrderWin {
    explicit CityAffairMoveArmyCount2QuickWin(CityId id)
        : PostOrderWin(id, PostOrder::Soldiers, "兵源输送") {}
};
struct CityAffairMoveNormalSoldier2QuickWin : PostOrderWin {
    explicit CityAffairMoveNormalSoldier2QuickWin(CityId id)
        : PostOrderWin(id, PostOrder::Conscripts, "兵役输送") {}
};
// Initialising this constant enters the four windows from left to right; a false result would keep
// those after it from being entered.
template <>
const bool entered<PostOrderWin> = enterWindow<CityAffairMoveHero2QuickWin, CityId>({"人员急调"}) &&
                                   enterWindow<CityAffairMoveArmy2QuickWin, CityId>({"部队急行"}) &&
                                   enterWindow<CityAffairMoveArmyCount2QuickWin, CityId>({"兵源输送"}) &&
                                   enterWindow<CityAffairMoveNormalSoldier2QuickWin, CityId>({"兵役输送"});

PostOrderWin::PostOrderWin(CityId station, PostOrder::Load load, const std::string& title)
    : FormOf("PostOrderWin", station) {
    // A station that finds no city leaves the order as it was default-constructed.
    if (const City* place = getCity(station)) order = PostOrder::proposal(*place, load);
    setText("mPanel", title);
    onClick("mFrom", [this] { choosePlace("从何处出发", order.starts(), &PostOrder::from); });
    onClick("mTo", [this] { choosePlace("前往何处", order.goals(), &PostOrder::to); });
    onClick("mArmy", [this] {
        chooseFrom<Army>("选择部队",
                         {{"部队", 0, [](const Army& a) { return Cell(a.Name); }},
                          {"兵力", 160, [](const Army& a) { return Cell(a.getArmyCount()); }, nullptr, true},
                          {"士气", 130, [](const Army& a) { return Cell(a.Morale); }, nullptr, true}},
                         order.armies(), {getArmy(order.army)}, 1, whileOpen([this](auto chosen) {
                             // Closing the picker with nothing chosen clears the army, unlike the
                             // place picker, which then keeps the old id.
                             order.army = chosen.empty() ? ArmyId() : chosen.front()->ArmyID;
                             refresh();
                         }));
    });
    part<OfficerSlot>("mHero").choose = [this] { chooseWho(); };
    // The limit is a function because it changes with the order, and until a leader is set the
    // refusal asks for one.
    amount("mMen", order.men, [this] { return order.most(); }).refusal = [this] {
        return order.leader ? "" : "请先选择执行人物！";
    };
    // The army's leader speaks first, then the first of the officials, then the order's leader.
    // With officials 7 and 9 and no army, 7 speaks.
    speaker = [this] {
        const Army* army = getArmy(order.army);
        return army ? army->LeaderID : !order.officials.empty() ? order.officials.front() : order.leader;
    };
    const bool men = load == PostOrder::Soldiers || load == PostOrder::Conscripts;
    setShown("mArmyRow", load == PostOrder::Troop);
    setShown("mHero", load != PostOrder::Troop);
    setShown("mMen", men), setShown("mFood", men);
}

void PostOrderWin::choosePlace(const std::string& title, std::vector<City*> places,
                               CityId PostOrder::*where) {
    chooseFrom<City>(title,
                     {{"据点", 0, [](const City& c) { return Cell(c.Name); }},
                      {"驻军", 160, [](const City& c) { return Cell(c.ArmyCount); }, nullptr, true},
                      {"兵役", 160, [](const City& c) { return Cell(c.NormalSoldier); }, nullptr, true}},
                     places, {getCity(order.*where)}, 1, whileOpen([this, where](auto chosen) {
                         // Picking the same place again changes nothing, so the people and men
                         // already chosen stay.
                         if (!chosen.empty() && order.*where != chosen.front()->CityID) {
                             order.*where = chosen.front()->CityID;
                             // Only a new start empties these, since they were picked from what
                             // the old one had; a new goal keeps them.
                             if (where == &PostOrder::from) // others are there
                                 order.officials.clear(), order.leader.clear(), order.army.clear(),
                                     order.men = 0;
                         }
                         refresh();
                     }));
}
// Fills `officials` when the people themselves travel, otherwise the single `leader`. The picker
// opens with the present choice marked, and allows 100 or 1 to match.
void PostOrderWin::chooseWho() {
    const bool travel = order.load == PostOrder::Officials;
    std::vector<Hero*> chosen{getHero(order.leader)};
    if (travel) chosen.clear();
    for (HeroId id : order.officials) chosen.push_back(getHero(id));
    chooseFrom<Hero>("选择人物", heroColumns(part<OfficerSlot>("mHero").figures), order.travellers(), chosen,
                     travel ? 100 : 1, whileOpen([this, travel](const std::vector<Hero*>& heroes) {
                         // Both are cleared first, so the new pick replaces the old one and an
                         // empty pick leaves nobody.
                         order.officials.clear(), order.leader.clear();
                         for (const Hero* hero : heroes)
                             if (travel) order.officials.push_back(hero->HeroID);
                             else order.leader = hero->HeroID;
                         // Must follow the new choice, because most() is asked of the changed
                         // order: 500 men with a new limit of 300 become 300.
                         order.men = std::min(order.men, order.most());
                         refresh();
                     }));
}

void PostOrderWin::show() {
    auto nameOf = [](CityId id) {
        const City* place = getCity(id);
        return place ? place->Name : std::string("点此选择");
    };
    setText("mFrom", nameOf(order.from));
    setText("mTo", nameOf(order.to));
    const Army* army = getArmy(order.army);
    setText("mArmy", army ? army->Name : "点此选择");
    // A copy, so that adding the leader for display doesn't put him among the order's officials.
    std::vector<HeroId> who = order.officials;
    if (order.leader) who.push_back(order.leader);
    part<OfficerSlot>("mHero").set(who);
    setText("mDays", std::to_string(order.days()) + "日");
    setText("mFood", doNumber(order.convoy().food(), 2, "石"));
}
std::string PostOrderWin::advice() const {
    switch (order.load) {
    case PostOrder::Officials: return "驿站换马，人员昼夜兼程。";
    case PostOrder::Troop: return "部队沿驿道疾行，快一倍，但每日多损士气二点。";
    default: return "沿驿道输送，日数只要平常的三分之一。";
    }
}
