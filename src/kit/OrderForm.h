#pragma once
#include "core/Id.h"
#include "kit/Entry.h"
#include "kit/SortedList.h"

/// `amount caption=买入数量` in a layout: a number that the player sets on the keypad.
class Amount : public stage::Box {
  public:
    explicit Amount(const std::string& caption, const std::string& unit = "");
    void setCaption(const std::string& text);
    void set(int number);
    int value() const { return number; }
    std::function<NumberRange()> range;   ///< asked when the keypad opens
    std::function<std::string()> refusal; ///< why it doesn't open yet
    bool anew = false;                    ///< it opens with 0 instead of the present number
    std::function<void()> changed;

  private:
    stage::Placed<stage::TextField>*caption, *figure;
    std::string unit; ///< written behind the number
    int number = 0;
};

/// `officers set=17 most=1` in a layout: who carries an order out, with the three figures that matter for it.
/// A tap opens the picker.
class OfficerSlot : public SortedList {
  public:
    explicit OfficerSlot(int set);
    std::function<void()> choose;
    void set(const std::vector<HeroId>& officers);
};

/// The ground of order windows: who, where, how much; what it costs; one line that says what can be done or
/// why not; and a 确认 that is off, with its reason, as long as something speaks against the order. The
/// layout "OrderForm" serves orders of one officer and one sum; others have their own, with the same names:
/// mConfirm, mCancel, txtAdvice.
class OrderForm : public Window {
  public:
    explicit OrderForm(const std::string& layout = "OrderForm");
    void refresh() final;

  protected:
    virtual void show() {}                            ///< the figures that follow from what is chosen
    virtual std::string refusal() const = 0;          ///< why it can't be done now; empty when it can
    virtual std::string advice() const { return ""; } ///< what there is to know when it can
    virtual void carryOut() = 0;                      ///< after 确认, when nothing speaks against it

    /// Sets up an amount: its bounds are asked for when the keypad opens.
    void amount(std::string_view part, std::function<NumberRange()> range);
    int amount(std::string_view part) const { return this->part<Amount>(part).value(); }
    /// The order is given: the officer says so, and the window closes with his words.
    void finish(const std::string& words, const Hero* officer = nullptr);

  private:
    bool given = false;
};
