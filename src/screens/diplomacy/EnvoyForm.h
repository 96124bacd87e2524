#pragma once
#include "kit/OrderForm.h"
#include "model/diplomacy/EnvoyOrder.h"
#include "model/influence/Influence.h"
#include "screens/round/ReportQueue.h"

/// The words that follow an order, one after another; `then` what the rules have to report about it.
void sayAll(std::vector<Answer> answers, std::function<void()> then = showTurnResult);
/// The ruler of a power, and how it stands to us.
std::string describe(const Influence* power);
/// Buttons of which one is chosen: `chosen` counts them from 0.
void bindChoice(stage::Box& row, const std::vector<std::string>& names, int& chosen,
                std::function<void()> then);

/// The window of an errand. Its layout has a place for all that envoys take along; each window says what it
/// needs. The advice forecasts how it will end, and 确认 asks with the same words.
template <class Order> class EnvoyForm : public FormOf<Order> {
  public:
    EnvoyForm(const std::string& name, CityId city, Counterparts hosts,
              Offer::Source envoys = Offer::Ambassadors)
        : FormOf<Order>("EnvoyForm", city) {
        this->setText("mPanel", name);
        this->officer("mHero", order.envoy, {.source = envoys});
        this->power("mTarget", order.target, {.filter = hosts}, [this] { targetChosen(); });
        for (const char* part : {"mYears", "mGifts", "mMoney", "mFood", "mExtraRow"})
            this->setShown(part, false);
    }

  protected:
    using FormOf<Order>::order;
    void years() {
        std::vector<std::string> names;
        for (auto& term : treatyTerms) names.push_back(term.name);
        this->setShown("mYears", true);
        bindChoice(this->template part<stage::Box>("mYears"), names, order.term, [this] { this->refresh(); });
    }
    void gift(const char* part, int& amount, int Influence::*store) {
        this->setShown("mGifts", true), this->setShown(part, true);
        this->amount(part, amount, [this, store] { return order.we() ? order.we()->*store : 0; });
    }
    /// A place, a princess or allies: the window has its own way to choose them.
    void extra(const char* caption, std::function<void()> choose) {
        this->setShown("mExtraRow", true), this->setText("txtExtra", caption);
        this->onClick("mExtra", std::move(choose));
    }
    virtual void targetChosen() {} ///< what else follows from it
    void show() override { this->setText("txtTarget", describe(order.they())); }
    std::string advice() const override { return order.forecast(); }
    std::string question() override { return order.forecast(); }
    void answer(const std::string& words) override {
        this->finish(words, [answers = order.answers] { sayAll(answers); });
    }
};
