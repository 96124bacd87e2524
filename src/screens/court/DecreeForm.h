#pragma once
#include "data/Lookup.h"
#include "kit/Figures.h"
#include "kit/Help.h"
#include "kit/OrderForm.h"
#include "model/city/City.h"
#include "model/court/Agenda.h"
#include "model/court/Decree.h"
#include "model/hero/Hero.h"
#include "screens/court/StratagemLists.h"

/// The form of a decree (model/court/Decree.h). Its layout has a place for all that decrees ask for; each
/// window says in its constructor what it needs, and the order answers the rest.
///
///     struct TombWin : DecreeForm<TombOrder> {
///         TombWin() : DecreeForm(28) {
///             official("武艺 探索 天机", {"预计挖得", [](const TombOrder& order) { return order.yield();
///             }}); place("陵墓", &TombOrder::tomb, [this] { return order.tombs(); });
///         }
///     };
template <class Order> class DecreeForm : public FormOf<Order> {
  public:
    /// By its number on the agenda, which gives the title and the help page.
    explicit DecreeForm(int agendaNumber, Order proposal = Order::proposal(),
                        const std::string& layout = "DecreeForm")
        : FormOf<Order>(layout) {
        order = std::move(proposal);
        this->setText("mPanel", agendaItem(agendaNumber).label);
        this->onClick("mHelp", [agendaNumber] { showHelp(agendaItem(agendaNumber).window); });
        for (const char* name : {"mHero", "mPlaceRow", "mGoalRow", "mAmount"}) // a layout may lack some
            if (auto* part = this->template find<stage::DisplayObject>(name)) part->visible = false;
    }

  protected:
    using FormOf<Order>::order;
    using FormOf<Order>::take;
    struct Worth { ///< what the pickers say each of those offered would cost or bring
        std::string caption;
        std::function<Cell(const Order& trial)> cell;
    };
    using Then = OrderForm::Then;

    /// `official` of the order, from its `officials()`.
    void official(const char* figures, const Worth& worth = {}, Then then = nullptr,
                  const char* role = "执行官员") {
        this->setShown("mHero", true);
        this->officer("mHero", order.official);
        auto& slot = this->template part<OfficerSlot>("mHero");
        slot.setColumns(officialColumns(figures, role));
        slot.choose = [this, figures, worth, then] {
            chooseOfficial(order.officials(), order.official, figures,
                           achieved<Hero>(worth, &Order::official, &Hero::HeroID),
                           this->whileOpen([this, then](HeroId id) { take(order.official, id, then); }));
        };
    }
    /// A place: in the first row of buttons, or beside it.
    void place(const char* caption, CityId Order::*chosen, std::function<std::vector<City*>()> offered,
               const Worth& worth = {}, Then then = nullptr) {
        choice(
            caption,
            [this, chosen] {
                const City* place = getCity(order.*chosen);
                return place ? place->Name : std::string();
            },
            [this, chosen, offered, worth, then] {
                choosePlace(
                    offered(), order.*chosen, achieved<City>(worth, chosen, &City::CityID),
                    this->whileOpen([this, chosen, then](CityId id) { take(order.*chosen, id, then); }));
            });
    }
    /// Anything else that has a name and a picker of its own.
    void choice(const char* caption, std::function<std::string()> name, std::function<void()> choose) {
        const std::string row = buttons++ ? "Goal" : "Place";
        this->setShown("m" + row + "Row", true);
        this->setText("txt" + row, caption);
        this->onClick("m" + row, std::move(choose));
        shown.push_back([this, row, name = std::move(name)] {
            const std::string chosen = name();
            this->setText("m" + row, chosen.empty() ? "选择" : chosen);
        });
    }
    void number(const char* caption, const char* unit, int& value, std::function<int()> most) {
        this->setShown("mAmount", true);
        this->amount("mAmount", value, std::move(most)).setCaption(caption, unit);
    }
    void terms(int& chosen) { ///< of `decreeTerms`
        this->choices("mChoices", chosen, [] {
            std::vector<std::string> names;
            for (auto& term : decreeTerms) names.push_back(term.name);
            return names;
        });
    }

    void show() override {
        for (auto& write : shown) write();
        std::vector<Figure> figures;
        for (const Prospect& prospect : order.prospects())
            figures.push_back({prospect.caption, prospect.text, prospect.change, prospect.good});
        // Many stand in more columns, so that the form above them keeps its height.
        showFigures(this->template part<stage::Box>("mProspects"), figures, figures.size() > 8 ? 3 : across);
    }
    std::string advice() const override { return order.advice(); }

    int across = 2; ///< columns of figures

  private:
    template <class T> Achieved<T> achieved(const Worth& worth, auto member, auto id) const {
        if (!worth.cell) return {};
        return {worth.caption, [trial = order, cell = worth.cell, member, id](const T& record) {
                    Order other = trial;
                    other.*member = record.*id;
                    return cell(other);
                }};
    }
    int buttons = 0;
    std::vector<Then> shown;
};

/// Enters a form under the names that the agenda gives its orders; it takes the number.
template <class Form> bool enterDecrees(std::initializer_list<int> numbers) {
    for (int number : numbers)
        windows::enter(agendaItem(number).window, {{}, [number](const void* const*) -> stage::DisplayObject* {
                                                       return &openWindow<Form>(number);
                                                   }});
    return true;
}
