#pragma once
#include "core/Id.h"
#include "data/Lookup.h"
#include "kit/Entry.h"
#include "kit/Pickers.h"
#include "kit/SortedList.h"
#include "model/orders/Outcome.h"

/// `amount caption=买入数量` in a layout: a number that the player sets on the keypad.
class Amount : public stage::Box {
  public:
    explicit Amount(const std::string& caption, const std::string& unit = "");
    void setCaption(const std::string& text, const std::string& newUnit = "");
    void set(int number);
    int value() const { return number; }
    std::function<NumberRange()> range;   ///< asked when the keypad opens
    std::function<std::string()> refusal; ///< why it doesn't open yet
    std::function<void()> changed;

  private:
    stage::Placed<stage::TextField>*caption, *figure;
    std::string unit; ///< written behind the number
    int number = 0;
};

/// `choices caption=期限` in a layout: a row of buttons of which one is chosen. Without options it takes no
/// room.
class Choices : public stage::Box {
  public:
    explicit Choices(const std::string& caption = "");
    void set(const std::vector<std::string>& options, int chosen); ///< counted from 0; -1: none yet
    std::function<void(int)> changed;

  private:
    std::vector<std::string> options;
    stage::Box* buttons;
};

/// `officers figures="统帅 带兵 神速"` in a layout: who carries an order out, with the three figures that
/// matter for it. A tap opens the picker.
class OfficerSlot : public SortedList {
  public:
    explicit OfficerSlot(const std::string& figures);
    const std::string figures; ///< for the picker too
    std::function<void()> choose;
    void set(const std::vector<HeroId>& officers);
};

/// The ground of order windows: who, where, how much; what it costs; one line that says what can be done or
/// why not; and a 确认 that is off, with its reason, as long as something speaks against the order. The
/// layout "OrderForm" serves orders of one officer and one sum; others have their own, with the same names:
/// mConfirm, mCancel, txtAdvice. Parts are bound to the members of the order, which hold what the player has
/// chosen. A window is mostly a `FormOf` its order, see below; docs/screens.md shows a whole one.
class OrderForm : public Window {
  public:
    /// With a place the panel bears its name too, pickers offer what lies around it, and the form closes when
    /// the place is gone.
    explicit OrderForm(const std::string& layout = "OrderForm", CityId city = {});
    void refresh() final;
    /// Told of every order that a form has carried out, by the name of its window.
    static inline std::function<void(const std::string& window)> carriedOut;

  protected:
    virtual void show() {}                            ///< the figures that follow from what is chosen
    virtual std::string refusal() const = 0;          ///< why it can't be done now; empty when it can
    virtual std::string advice() const { return ""; } ///< what there is to know when it can
    /// Asked once more after 确认, for what can't be undone, or when the question itself costs something.
    virtual std::string question() { return ""; }
    virtual Outcome carryOut() = 0; ///< after 确认, when nothing speaks against it
    /// It is done. A form that stays open for the next order, or goes on elsewhere, says so here.
    virtual void answer(const std::string& words) { finish(words); }

    using Then = std::function<void()>;
    using Offered = std::function<std::vector<Hero*>()>;
    /// Each binds a part to a member: the player's choice lands there, `then` follows, the form refreshes.
    /// A slot opens the picker; a table offers its rows itself, in columns that the window describes.
    void officer(std::string_view slot, HeroId& chosen, const HeroWish& wish = {}, Then then = nullptr);
    void officers(std::string_view slot, std::vector<HeroId>& chosen, const HeroWish& wish,
                  Then then = nullptr);
    void officer(std::string_view table, HeroId& chosen, Offered offered, Then then = nullptr);
    void officers(std::string_view table, std::vector<HeroId>& chosen, Offered offered, Then then = nullptr);
    void place(std::string_view button, CityId& chosen, const CityWish& wish = {}, Then then = nullptr);
    void power(std::string_view button, InfluenceId& chosen, InfluenceWish wish, Then then = nullptr);
    Amount& amount(std::string_view part, int& number, std::function<int()> most, Then then = nullptr);
    /// The names may depend on the rest of the order.
    void choices(std::string_view part, int& chosen, std::function<std::vector<std::string>()> names,
                 Then then = nullptr);
    /// What `place` does at a tap, for a button with a text of its own.
    void pickPlace(CityId& chosen, CityWish wish = {}, Then then = nullptr);
    /// What the player has chosen; `then` follows when it is another than before.
    template <class Chosen> void take(Chosen& member, const Chosen& chosen, const Then& then = nullptr) {
        if (std::exchange(member, chosen) != chosen && then) then();
        refresh();
    }

    /// The order is given: the officer says so, and the window closes with his words, or at once when there
    /// are none. `then` follows once, however they were closed, and then what the order itself brings.
    void finish(const std::string& words, Then then = nullptr);
    /// Who says it: the officer bound first, unless the window names another. Null: the counsellor.
    std::function<HeroId()> speaker;
    bool rulerDecides = false; ///< his own words end it, and nobody says them for him
    const CityId city;

  private:
    template <class Chosen> void bindSlot(std::string_view, Chosen&, HeroWish, Then);
    template <class Chosen> void bindTable(std::string_view, Chosen&, Offered, int most, Then);
    void give();
    const Hero* voice() const;
    std::vector<Then> bound; ///< show what the members hold
    std::string title;
    bool given = false;
    Then afterwards; ///< what the order brings once its words have been read
};

/// The window of one order, which is proposed for the city, asked for its refusal and carried out as it
/// stands.
template <class Order> class FormOf : public OrderForm {
  public:
    explicit FormOf(const std::string& layout) : OrderForm(layout) {}
    FormOf(const std::string& layout, CityId city) : OrderForm(layout, city) {
        if (const City* place = getCity(city)) order = Order::proposal(*place);
    }
    /// For an order that is about more than the place.
    FormOf(const std::string& layout, CityId city, Order proposal)
        : OrderForm(layout, city), order(std::move(proposal)) {}

  protected:
    std::string refusal() const override { return order.refusal(); }
    Outcome carryOut() override { return order.carryOut(); }
    Order order;
};
