/*
 * Serves every kind in CourtOrder::kinds() with one form, entered under the window name its agenda
 * item gives. The CourtOrder member holds what has been chosen: the constructor ties the controls
 * to it and shows or hides them by kind, pickers write into it and refresh, and refusal, advice
 * and execution are passed on to it. To compare candidates, the form tries each in a copy of the
 * order, so looking through a list changes nothing.
 */
#include "core/Text.h"
#include "data/Lookup.h"
#include "kit/Help.h"
#include "kit/OrderForm.h"
#include "model/army/Army.h"
#include "model/city/City.h"
#include "model/court/Agenda.h"
#include "model/court/CourtOrder.h"
#include "model/hero/Hero.h"
#include "screens/court/StratagemLists.h"

using namespace stage;

/// The forms of the nine orders of the meeting. What is asked in each stands in its `CourtKind`.
class CourtOrderWin : public OrderForm {
  public:
    explicit CourtOrderWin(int number);

  private:
    void show() override;
    std::string refusal() const override { return order.refusal(); }
    std::string advice() const override { return order.advice(); }
    Outcome carryOut() override { return order.carryOut(); }
    void chooseTarget();
    /// What the order would bring with another record in that place.
    template <class T> Achieved<T> achieved(auto member, auto id) const;
    CourtOrder order;
};

/// Each is entered under the name that the agenda gives it.
template <>
const bool entered<CourtOrderWin> = [] {
    for (const CourtKind* kind : CourtOrder::kinds())
        windows::enter(agendaItem(kind->number).window,
                       {{}, [number = kind->number](const void* const*) -> DisplayObject* {
                            // The number is captured by value, as the opener runs long after the
                            // loop has ended.
                            return &openWindow<CourtOrderWin>(number);
                        }});
    return true;
}();

CourtOrderWin::CourtOrderWin(int number) : OrderForm("CourtOrderWin"), order(CourtOrder::proposal(number)) {
    const CourtKind& kind = order.kind();
    setText("mPanel", agendaItem(number).label);
    setText("txtTarget", std::string("选择") + kind.wanted);
    officer("mHero", order.official);
    auto& slot = part<OfficerSlot>("mHero");
    slot.setColumns(officialColumns(kind.figures));
    slot.choose = [this, figures = kind.figures] {
        // Built at each click, so the merits are reckoned from the order as it then stands.
        chooseOfficial(order.officials(), order.official, figures,
                       achieved<Hero>(&CourtOrder::official, &Hero::HeroID),
                       whileOpen([this](HeroId id) { order.official = id, refresh(); }));
    };
    if (kind.target != CourtKind::Troops)
        speaker = nullptr; // the counsellor sums up, but an army's training is an officer's word
    onClick("mTarget", [this] { chooseTarget(); });
    amount("mAmount", order.money, [this] { return order.most(); });
    setShown("mAmount", kind.grants);
    choices(
        "mChoices", order.choice, [this] { return order.choices(); }, [this] { order.findTeacher(); });
    // A kind with a single term gives an empty list, as there is nothing to choose between.
    choices("mTerms", order.term, [&kind] {
        std::vector<std::string> names;
        if (kind.terms.size() > 1)
            for (auto& term : kind.terms) names.push_back(term.name);
        return names;
    });
    part<ValueField>("txtBrings").setCaption(kind.brings);
    // Looks at the first character: an empty caption hides the field, but the pointer itself must
    // not be null.
    setShown("txtBrings", *kind.brings);
    onClick("mHelp", [number] { showHelp(agendaItem(number).window); });
}

void CourtOrderWin::show() {
    const City* place = getCity(order.place);
    const Army* army = getArmy(order.army);
    const Hero* child = getHero(order.child);
    // The first record found names the button: place, then army, then child.
    setText("mTarget", place ? place->Name : army ? army->Name : child ? child->getFullName() : "选择");
    setText("txtBrings", order.expected());
}

// Captures a copy of the order, and each record is put into a further copy. For a Hero, `official`
// takes the record's HeroID and merit() is asked again; `ofPlace` is true only for a City.
template <class T> Achieved<T> CourtOrderWin::achieved(auto member, auto id) const {
    constexpr bool ofPlace = std::is_same_v<T, City>;
    return {order.merit(ofPlace).caption, [order = order, member, id](const T& record) {
                CourtOrder trial = order;
                trial.*member = record.*id;
                const auto merit = trial.merit(ofPlace);
                return Cell(merit.text, merit.value);
            }};
}

void CourtOrderWin::chooseTarget() {
    // Makes the callback for whichever id `member` points to, so the three pickers share one
    // ending.
    auto chosen = [this](auto member) {
        return whileOpen([this, member](auto id) {
            order.*member = id;
            // Another target may offer fewer choices. With two on offer, a choice of 3 falls back
            // to 0 while 1 stays; an empty list leaves it alone.
            if (!order.choices().empty() && order.choice >= int(order.choices().size())) order.choice = 0;
            refresh();
        });
    };
    switch (order.kind().target) {
    case CourtKind::Place:
        return choosePlace(order.places(), order.place, achieved<City>(&CourtOrder::place, &City::CityID),
                           chosen(&CourtOrder::place));
    case CourtKind::Troops: return chooseArmy(order.armies(), order.army, {}, chosen(&CourtOrder::army));
    case CourtKind::Pupil:
        return chooseOfficial(order.children(), order.child, "年龄 统帅 武艺 智谋 学识", {},
                              chosen(&CourtOrder::child));
    }
}
