#pragma once
#include "model/action/ActionForm.h"
#include <functional>
#include <variant>

/// A kind of order that takes days is one struct. It says what it holds, what happens, and what the player
/// reads of it:
///
///     struct Reclamation {                                  // "组织垦荒"
///         static constexpr auto kind = "R69";               // the only place where the code stands
///         static constexpr Ending ending{Then::Ends, Then::Ends};
///         CityId place;
///         int land = 0;
///         void describe(auto& form) { form.object(place), form.target(land); }
///         void onLastDay() { … }                           // the order is already gone
///         std::string line() const { return … }            // optional: its row among pending actions; ""
///         for none
///     };
///     template <> const bool runs<Reclamation> = enterKind<Reclamation>();
///
///     file(Reclamation{place, 3000}, 30);                   // thirty days from now
///
/// `onDay(Action&)` is for those that work every day: when it answers false the order ends at once. With
/// `onLastDay` the days are counted after it, without one the order runs until something ends it. What
/// changed in the struct meanwhile is kept by `keep(action, *this)`.

/// What becomes of an order once it has lost what it rests on: its place has fallen or was given away, its
/// power has ended, the bond for which somebody asked is gone; and when the player leads another power. Every
/// kind answers both. An order that goes on without him knows who gave it (`Action::InfluenceID`).
enum class Then {
    GoesOn,    ///< nobody minds, or its own days see to it
    Arrives,   ///< today, as if its time were over
    ComesHome, ///< and ends; `void comeHome() const` says who and what returns
    Ends
};
struct Ending {
    Then lost; ///< unless it goes on: `bool isLost() const` (or `isLost(const Action&)`) tells when, `void
               ///< tellLoss() const` the player
    Then left;
};

/// The places and people that an order names. The first of them, or an army, is where its line leads.
struct ActionSubject {
    std::variant<std::monostate, CityId, ArmyId, HeroId> first;
    std::vector<CityId> places;
    std::vector<HeroId> people;
    void object(const auto& value) { take(value); }
    void target(const auto& value) { take(value); }
    void member(const char*, const auto& value) { take(value); }
    void objects(char, const auto&... values) { (take(values), ...); }
    void list(char, const auto&... values) { (take(values), ...); }
    void members(const auto&) {}

  private:
    template <class T> void take(const T& value) {
        if constexpr (std::is_same_v<T, CityId> || std::is_same_v<T, ArmyId> || std::is_same_v<T, HeroId>)
            if (!first.index() && value) first = value;
        if constexpr (std::is_same_v<T, CityId>) places.push_back(value);
        if constexpr (std::is_same_v<T, HeroId>) people.push_back(value);
    }
};

struct ActionKindEntry {
    std::function<void(Action&)> day;
    std::function<void(Action&)> leave;                       ///< the player leads another power
    std::function<std::string(const Action&)> line, daysLeft; ///< may be empty
    std::function<ActionSubject(const Action&)> about = {};   ///< stands beside the line
    bool endsWhenLeft = false;                                ///< when the player leads another power
    /// What is lost when a place that it names, or an official whom it has sent, goes to another power.
    bool endsWithPlace = false, endsWithOfficial = false;
};
const ActionKindEntry*
actionKind(ActionStyleId kind); ///< null for a kind that nobody has written: the order waits
bool enterActionKind(std::string_view kind, ActionKindEntry entry);
bool isOfPlayer(const Action& action); ///< he gave it, as the ruler of the power that he leads today

template <class Kind> ActionStyleId styleOf() {
    static const ActionStyleId style(Kind::kind);
    return style;
}

/// What an order holds. Whatever can't be read is empty, so a struct finds no record and does nothing.
template <class Kind> Kind contentOf(const Action& action) {
    Kind order;
    ActionReader form(action);
    order.describe(form);
    return order;
}
template <class Kind> void keep(Action& action, Kind order) {
    ActionWriter form(action);
    order.describe(form);
    form.finish();
    action.saveAction();
}
/// Files the order; the empty id when no game runs. `giver`: the power that gives it, where that matters
/// later. A kind that several powers can give knows it by itself (`InfluenceId giver() const`), and is
/// refused when it doesn't: nobody's order would count as the player's.
template <class Kind> ActionId file(Kind order, int days, InfluenceId giver = {}) {
    Action action;
    action.Style = styleOf<Kind>(), action.Days = days, action.InfluenceID = giver;
    if constexpr (requires { order.giver(); })
        if (!giver && !(action.InfluenceID = order.giver())) return {};
    ActionWriter form(action);
    order.describe(form);
    form.finish();
    return action.addAction() ? action.ActionID : ActionId();
}

/// Those that run, of one kind: all, or what one place, power, person or army has.
std::vector<Action*> runningOf(ActionStyleId kind);
std::vector<Action*> runningOf(ActionStyleId kind, const std::string& object);
template <class Kind> std::vector<Action*> running() { return runningOf(styleOf<Kind>()); }
template <class Kind, class Object> std::vector<Action*> running(Object object) {
    return runningOf(styleOf<Kind>(), object.text());
}
/// The content of the one that runs there; nothing when none does.
template <class Kind, class Object> std::optional<Kind> current(Object object) {
    const auto all = running<Kind>(object);
    return all.empty() ? std::nullopt : std::optional(contentOf<Kind>(*all.front()));
}
template <class Kind, class Object> void endAll(Object object) {
    for (Action* action : running<Kind>(object)) action->deleteAction();
}

template <class Kind> void workDay(Action& action) {
    Kind order = contentOf<Kind>(action);
    if constexpr (requires { order.onDay(action); })
        if (!order.onDay(action)) return action.deleteAction();
    if (!action.filed.serial) return; // the day's work has ended the order
    if constexpr (requires { order.onLastDay(); })
        if (action.countDown()) {
            action.deleteAction(); // first, so that what follows may file the next one
            order.onLastDay();
        }
}

template <class Kind, Then then> void meetFate(Action& action) {
    if constexpr (then == Then::Arrives) action.Days = 1, workDay<Kind>(action);
    else if constexpr (then != Then::GoesOn) {
        const Kind order = contentOf<Kind>(action);
        action.deleteAction();
        if constexpr (then == Then::ComesHome) order.comeHome();
    }
}
template <class Kind> bool hasLostItsGround(const Action& action) {
    if constexpr (Kind::ending.lost == Then::GoesOn) return false;
    else if constexpr (requires(const Kind& order) { order.isLost(action); })
        return contentOf<Kind>(action).isLost(action);
    else return contentOf<Kind>(action).isLost();
}
template <class Kind> void liveDay(Action& action) {
    if constexpr (Kind::ending.lost != Then::GoesOn)
        if (hasLostItsGround<Kind>(action)) {
            const Kind order = contentOf<Kind>(action);
            const bool isPlayers = isOfPlayer(action);
            meetFate<Kind, Kind::ending.lost>(action);
            if (isPlayers) order.tellLoss();
            return;
        }
    workDay<Kind>(action);
}
/// The player leads another power. What has lost its ground already can't arrive any more.
template <class Kind> void leaveOrder(Action& action) {
    if (hasLostItsGround<Kind>(action)) meetFate<Kind, Kind::ending.lost>(action);
    else meetFate<Kind, Kind::ending.left>(action);
}

template <class Kind> bool enterKind(std::string_view kind = Kind::kind) {
    ActionKindEntry entry{liveDay<Kind>, leaveOrder<Kind>};
    constexpr Ending ending = Kind::ending;
    entry.endsWhenLeft = ending.left != Then::GoesOn;
    constexpr bool outlivesPlace = requires { Kind::outlivesPlace; }; // a promise that only names it
    entry.endsWithPlace =
        !outlivesPlace &&
        (ending.lost == Then::Ends ||
         (ending.lost == Then::GoesOn && (ending.left == Then::Ends || ending.left == Then::ComesHome)));
    entry.endsWithOfficial = requires(const Kind& order) { order.official(); };
    constexpr bool untilItEnds = requires(const Kind& order) { order.line(); };
    constexpr bool byItsDays = requires(const Kind& order) { order.line(0); }; // not listed to the last day
    if constexpr (untilItEnds)
        entry.line = [](const Action& action) { return contentOf<Kind>(action).line(); };
    if constexpr (byItsDays)
        entry.line = [](const Action& action) { return contentOf<Kind>(action).line(action.Days); };
    if constexpr (untilItEnds || byItsDays)
        entry.about = [](const Action& action) {
            ActionSubject about;
            Kind order = contentOf<Kind>(action);
            order.describe(about);
            return about;
        };
    if constexpr (requires(const Kind& order) { order.daysLeft(0); })
        entry.daysLeft = [](const Action& action) { return contentOf<Kind>(action).daysLeft(action.Days); };
    return enterActionKind(kind, std::move(entry));
}
template <class Kind> const bool runs = false;
