#include "data/Lookup.h"
#include "kit/Choose.h"
#include "kit/HeroColumns.h"
#include "kit/OrderForm.h"
#include "model/city/City.h"
#include "model/court/Meeting.h"
#include "model/hero/Hero.h"
#include "model/orders/GovernmentOrder.h"

using namespace stage;

/// The eight works of government: one official betters one side of a place at once.
struct CityAffairManageWin : FormOf<GovernmentOrder> {
    explicit CityAffairManageWin(CityId city, int field = -1); ///< without a field as proposed
    void show() override;
    std::string advice() const override;
    void answer(const std::string& words) override;
    bool fieldIsChosen = false; ///< by the player: all officials go there
    void chooseField(int field) {
        order.turnTo(field);
        fieldIsChosen = true;
    }
};
template <>
const bool entered<CityAffairManageWin> = [] {
    int number = 0;
    for (auto& field : GovernmentOrder::fields()) { // in the menu each work stands by itself
        windows::offer({field.name,
                        [value = field.work.value](const City& city) {
                            return city.*value < City::MAX_PROPERTY ? "" : "已经做到极致。";
                        },
                        windows::Places::Ours,
                        [number](CityId city) { openWindow<CityAffairManageWin>(city, number); }});
        ++number;
    }
    return enterWindow<CityAffairManageWin, CityId>();
}();

static std::string numbered(const char* name, std::size_t i) { return name + std::to_string(i + 1); }

static std::string range(const GovernmentOrder::Gain& gain) {
    return gain.least == gain.most ? "+" + std::to_string(gain.most)
                                   : "+" + std::to_string(gain.least) + "～" + std::to_string(gain.most);
}

CityAffairManageWin::CityAffairManageWin(CityId city, int field) : FormOf("CityAffairManageWin", city) {
    if (field >= 0) chooseField(field);
    const auto fields = GovernmentOrder::fields();
    for (std::size_t i = 0; i < fields.size(); ++i) {
        setText(numbered("mField", i), fields[i].name);
        part<ValueField>(numbered("mValue", i)).setCaption(fields[i].effect);
        onClick(numbered("mField", i), [this, i] { chooseField(int(i)), refresh(); });
    }
    for (std::size_t i = 0; i < GovernmentOrder::efforts().size(); ++i) {
        const auto& effort = GovernmentOrder::efforts()[i];
        setText(numbered("mEffort", i), std::string(effort.name) + " " + std::to_string(effort.cost) + "两");
        onClick(numbered("mEffort", i), [this, i] { order.effort = int(i), refresh(); });
    }
    officer("mHero", order.official);
    auto& slot = part<OfficerSlot>("mHero");
    slot.setColumns<Hero>(
        {heroNameColumn(), heroColumn("学识"), heroColumn("智谋"), heroColumn("统帅"), heroColumn("武艺")});
    slot.choose = [this] { // the picker says what each would bring about
        const City* place = getCity(order.city);
        if (!place) return;
        Column<Hero> gain{"预计", 200, [order = order](const Hero& hero) {
                              GovernmentOrder trial = order;
                              trial.official = hero.HeroID;
                              return Cell(range(trial.gain()), trial.gain().most);
                          }};
        chooseFrom<Hero>("选择人物",
                         {heroNameColumn(), gain, heroColumn("学识"), heroColumn("智谋"), heroColumn("统帅"),
                          heroColumn("武艺")},
                         heroesOffered(Offer::Idle, *place), {getHero(order.official)}, 1,
                         whileOpen([this](std::vector<Hero*> chosen) {
                             order.official = chosen.empty() ? HeroId() : chosen.front()->HeroID;
                             refresh();
                         }));
    };
}

void CityAffairManageWin::show() {
    const auto fields = GovernmentOrder::fields();
    for (std::size_t i = 0; i < fields.size(); ++i) {
        const int now = getCity(city)->*fields[i].work.value;
        const bool chosen = order.field == int(i);
        part<Button>(numbered("mField", i)).setChosen(chosen);
        auto& value = part<ValueField>(numbered("mValue", i));
        value.set(std::to_string(now));
        value.setBar(now, City::MAX_PROPERTY, now >= 300);
    }
    for (std::size_t i = 0; i < GovernmentOrder::efforts().size(); ++i)
        part<Button>(numbered("mEffort", i)).setChosen(order.effort == int(i));
}

std::string CityAffairManageWin::advice() const {
    const auto& field = GovernmentOrder::fields()[std::size_t(order.field)];
    const City& place = *getCity(order.city);
    const std::size_t idle = heroesOffered(Offer::Idle, place).size();
    const bool endsPlan = idle == 1 && growsByPlan(place);
    const bool costsCourt = isNeededAtCourt(*getHero(order.official));
    return std::string(field.effect) + "预计" + range(order.gain()) + "，" + field.ability + "高者为佳。" +
           (costsCourt ? "陛下若亲自治理，本月便不能举行朝会。" : "") + "本地" +
           (endsPlan ? "只剩此人未行动，他若行动，发展方针本旬便停。"
                     : "还有" + std::to_string(idle) + "人本旬未行动。");
}

/// Said in the window, not by an alert: a dozen officials may be sent out one after another.
void CityAffairManageWin::answer(const std::string& words) {
    const Hero* official = getHero(order.official);
    setText("txtDone", (official ? official->getFullName() + "：" : "") + words);
    if (fieldIsChosen) chooseField(order.field); // the next one who has time
    else if (const City* place = getCity(city)) {
        const GovernmentOrder next = GovernmentOrder::proposal(*place);
        order.field = next.field, order.official = next.official;
    }
    windows::refresh();
}
